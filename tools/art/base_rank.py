#!/usr/bin/python3
"""Draws the popups of received items, a league's rows and gifts, and the VIP screens' own pieces."""

import emblems
import parts
import studio
from drawing import Drawing
from lettering import translated
from palette import BLUE, BRONZE, GOLD, GREEN, NIGHT, PINK, PURPLE, RED, SILVER, TEAL
from scenery import rays

RECEIVED = {"": "YOU RECEIVED", "_german": "DU ERHÄLTST", "_chinese": "恭喜獲得", "_japanese": "ゲット！"}
CONVERTED = {"": "TURNED INTO COINS", "_german": "IN MÜNZEN GETAUSCHT", "_chinese": "已換成金幣", "_japanese": "コインに交換"}


def plate(width, height, fill, edge, radius=None):
    d = Drawing(width, height)
    d.rect(2, 2, width - 4, height - 4, radius or height / 2 - 2, fill=d.down(*fill), stroke=edge, stroke_width=3)
    return d


def light(width, height, color, beams=0):
    d = Drawing(width, height)
    d.ellipse(width / 2, height / 2, width / 2, height / 2, fill=d.glow((0, "#fff", 0.9), (0.35, color, 0.6), (1, color, 0)))
    if beams:
        rays(d, width / 2, height / 2, width / 2, beams, color, 0.8)
    return d


def titles():
    for suffix, letters in translated():
        converted = "collectreward_lbl01" if suffix else "Collectreward_common01"
        for name, words in (("collect_reward/rewards_title01", RECEIVED), (f"convert_coins/{converted}", CONVERTED)):
            studio.title(words[suffix], 640, 130, GOLD, ribbon=PURPLE, letters=letters).save(f"base_rank{suffix}/textures/{name}")


def received_items():
    folder = "base_rank/textures/collect_reward"
    plate(630, 130, (NIGHT[2], NIGHT[3]), GOLD[2], 26).save(f"{folder}/plate")
    plate(356, 36, (NIGHT[4], NIGHT[4]), GOLD[1]).save(f"{folder}/img_01")
    fill = Drawing(342, 22)
    fill.rect(0, 0, 342, 22, 11, fill=fill.down(PINK[1], PURPLE[1], PURPLE[2]))
    fill.save(f"{folder}/img_02")

    glows = {name: light(560, 560, colors[1], 16) for name, colors in (("gold", GOLD), ("blue", BLUE), ("green", GREEN))}
    studio.skeleton("base_rank/spines/collect_reward_bg", glows,
                    {f"animation{n}": ("turn", 14, name) for n, name in enumerate(glows, 1)}, name="peize_idle")
    folder = "base_rank/spines/collect_reward_jdt"
    studio.skeleton(folder, {"flash": light(440, 90, GOLD[1])}, {"animation": ("vanish", 0.6)}, name="vip_jdt")
    studio.skeleton(folder, {"tip": light(44, 60, PINK[0])}, {"animation": ("breathe", 0.6)}, name="gh_jdt")


def tooltip(height, tail):
    """Its tail points up, at the gift."""
    d = Drawing(460, height)
    bottom = height - 3
    d.path(f"M20 {tail}H324L340 3L356 {tail}H440Q457 {tail} 457 {tail + 17}V{bottom - 17}Q457 {bottom} 440 {bottom}H20Q3 {bottom} 3 {bottom - 17}"
           f"V{tail + 17}Q3 {tail} 20 {tail}Z", fill=d.down(PURPLE[3], PURPLE[4]), stroke=GOLD[1], stroke_width=4, stroke_linejoin="round")
    return d


def board():
    folder = "base_rank/textures/board"
    for rank, (metal, face) in enumerate(((GOLD, RED), (SILVER, BLUE), (BRONZE, GREEN)), 1):
        studio.icon(emblems.medal, 76, face, str(rank), metal).save(f"{folder}/medal_{rank}")
    for name, colors, outline in (("up", GREEN, "M0 -36L36 4H16V34H-16V4H-36Z"), ("down", RED, "M0 36L36 -4H16V-34H-16V-4H-36Z")):
        studio.icon(emblems.solid, 42, outline, colors).save(f"{folder}/{name}")
    split = Drawing(400, 2)
    split.rect(0, 0, 400, 2, fill="#fff", opacity=0.25)
    split.save(f"{folder}/split")
    plate(170, 42, (NIGHT[4], NIGHT[3]), NIGHT[2]).save(f"{folder}/score")
    plate(850, 88, (PURPLE[2], PURPLE[3]), GOLD[1], 16).save(f"{folder}/row_self")
    tooltip(200, 26).save(f"{folder}/tip_big")
    tooltip(104, 14).save(f"{folder}/tip_small")

    wraps = {"gold": (GOLD, RED), "red": (RED, GOLD), "purple": (PURPLE, GOLD), "pink": (PINK, GOLD), "teal": (TEAL, SILVER)}
    for skeleton, size, suffix in (("gift", 320, ""), ("gift_10", 80, "_1")):
        gifts = {name: studio.icon(parts.gift, size, *colors) for name, colors in wraps.items()}
        levels = {f"animation{n}{suffix}": ("breathe", 2, name) for n, name in enumerate(wraps, 1)}
        studio.skeleton(f"base_rank/spines/{skeleton}", gifts, levels | {"*": ("breathe", 2, "teal")})


def vip_screens():
    studio.title("NEW VIP LEVEL!", 660, 130, GOLD, ribbon=PURPLE).save("vipcard/nopack/level_up")
    ring = Drawing(92, 92)
    ring.rect(3, 3, 86, 86, 18, fill="none", stroke=GOLD[1], stroke_width=4)
    ring.save("vipcard/nopack/mine")


if __name__ == "__main__":
    titles()
    received_items()
    board()
    vip_screens()
