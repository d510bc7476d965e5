#!/usr/bin/python3
"""Draws the package "daily_share": the list, its tasks, their words in each language, the title and the gift box that move."""

import math

import parts
from cards import slot_machine
from drawing import Drawing, rect, star
from kit import cross, round_button
from lettering import Lettering, gilded, translated
from palette import BLUE, GOLD, GREEN, PINK, PURPLE, RED
from scenery import bulbs, rays
from skeletons import save_animations, save_skeleton
from tips import letter_f

PACKAGE = "daily_share"
SHEET = "textures/daily_share"


def frame():
    """The list's board, 620 x 560: a marquee with lamps."""
    d = Drawing(620, 560)
    d.rect(8, 14, 604, 542, 44, fill="#000", opacity=0.4, filter=d.blur(4))
    d.rect(8, 6, 604, 542, 44, fill=GOLD[4])
    d.rect(8, 4, 604, 538, 44, fill=d.down((0, GOLD[0]), (0.04, GOLD[1]), (0.5, GOLD[2]), (1, GOLD[3])))
    d.rect(30, 26, 560, 494, 28, fill="#2a0a5e")
    d.rect(33, 29, 554, 488, 26, fill=d.down("#a553f5", "#6a2bcf", "#43178f", "#2d0e6b"))
    with d.group(clip_path=d.clip(rect(33, 29, 554, 488, 26))):
        rays(d, 310, 30, 520, 18, "#ffd9ff", 0.25)
    lamps = [(70 + i * 480 / 14, y) for i in range(15) for y in (15, 531)] + [(x, 66 + i * 414 / 12) for i in range(13) for x in (19, 601)]
    bulb = d.stamp(lambda d: bulbs(d, [(0, 0)], 5))
    for x, y in lamps:
        d.put(bulb, round(x, 1), round(y, 1))
    return d


def row():
    """A task's ground, 520 x 82: it ends in a plate for the gift box."""
    d = Drawing(520, 82)
    d.rect(2, 4, 516, 76, 20, fill="#14053e", opacity=0.7)
    d.rect(2, 1, 516, 76, 20, fill=d.down("#e6c6ff", "#9c5df0", "#5b28b4"))
    d.rect(5, 4, 510, 70, 17, fill=d.down("#5a2bc0", "#3a1792", "#2a0f74"))
    d.rect(394, 4, 121, 70, 17, fill=d.down("#ffd6f0", PINK[2], PINK[3]), opacity=0.55)
    d.rect(9, 7, 502, 22, 11, fill=d.down((0, "#fff", 0.28), (1, "#fff", 0.02)))
    return d


# ---- The tasks' pictures, 140 x 76, each on its own light ----

def scene(part, colors):
    d = Drawing(140, 76)
    inside = d.clip(rect(3, 3, 134, 70, 15))
    d.rect(0, 0, 140, 76, 18, fill=d.down(GOLD[0], GOLD[2], GOLD[3]))
    d.rect(3, 3, 134, 70, 15, fill=d.glow(colors[1], colors[2], colors[3], colors[4], cy=0.45, r=0.8))
    with d.group(clip_path=inside):
        rays(d, 70, 38, 90, 14, "#fff", 0.35)
        with d.at(70, 38):
            part(d)
    return d


def cards(d):
    for x, turn, sign, color in ((-26, -18, "M0 -12L10 2L0 16L-10 2Z", RED[2]), (26, 18, "M0 -12L10 2L0 16L-10 2Z", RED[2]),
                                 (0, 0, "M0 -14Q16 -2 9 7Q4 11 1 6L4 15H-4L-1 6Q-4 11 -9 7Q-16 -2 0 -14Z", "#22184a")):
        with d.at(x, 2 + abs(x) * 0.16, 1, turn):
            d.rect(-21, -29, 42, 58, 6, fill="#1a0b45", opacity=0.5, transform="translate(0 2)")
            d.rect(-21, -29, 42, 58, 6, fill=d.down("#fff", "#e6e0f7"), stroke="#6f64a0", stroke_width=1.2)
            d.path(sign, fill=color)


def the_game(d):
    with d.at(0, 2, 0.2):
        slot_machine(d, Lettering())
    for side in (-1, 1):
        with d.at(side * 45, 14, 0.62):
            parts.coin(d)


def new_level(d):
    with d.at(0, 0, 1.05):
        parts.gold_star(d)
    for side in (-1, 1):
        with d.at(side * 42, 8):
            arrow = "M0 -20L17 -1H8V18H-8V-1H-17Z"
            d.path(arrow, fill=GREEN[4], stroke=GREEN[4], stroke_width=5, stroke_linejoin="round")
            d.path(arrow, fill=d.down(GREEN[0], GREEN[1], GREEN[3]), stroke="#fff", stroke_width=1.4, stroke_linejoin="round")


def jackpot(d):
    letters = Lettering()
    d.rect(-56, -25, 112, 50, 10, fill=GOLD[4])
    d.rect(-56, -27, 112, 50, 10, fill=d.down(GOLD[0], GOLD[1], GOLD[3]))
    d.rect(-51, -22, 102, 40, 7, fill=d.down("#d9d3ea", "#fff", "#fff", "#cfc8e4"))
    for x in (-34, 0, 34):
        gilded(d, letters.word("7", x, -2, 27), 27, (RED[1], RED[2], RED[3], RED[2]), "#5a0710")


def vip(d):
    with d.at(0, -2, 1.15):
        parts.crown(d)
    for side in (-1, 1):
        with d.at(side * 46, 10, 0.7):
            parts.gem(d, PINK if side > 0 else BLUE)


ICONS = {"solitaire_icon01": (cards, GREEN), "solitaire_icon02": (the_game, PURPLE), "solitaire_icon03": (new_level, BLUE),
         "solitaire_icon04": (jackpot, RED), "solitaire_icon05": (vip, PURPLE)}


# ---- Words ----

def words(text, letters, height, width, colors, edge):
    """As wide as they are, at most `width`."""
    length = min(width, letters.length(text, height, 0.6))
    d = Drawing(math.ceil(length) + 12, round(height * 1.5) + 8)
    gilded(d, letters.word(text, d.width / 2, d.height / 2, height, 0.6, width), height, colors, edge)
    return d


NAME, NOTE = (23, 196, ("#fff", "#fff", "#e7d6ff", "#fff"), "#2a0a5e"), (17, 190, GOLD[:4], "#4a1c00")
# Of every language, as its pictures are named there; "" is English.
TEXTS = {
    "": {"solitaire_lbl04": ("SOLITAIRE", NAME), "FX_lbl_5": ("LUMITRA", NAME), "FX_lbl_1": ("NEW LEVEL", NAME), "FX_lbl_3": ("JACKPOT", NAME),
         "FX_lbl_7": ("VIP", NAME), "FX_lbl_6": ("YOUR REWARD!", NOTE), "FX_lbl_2": ("SHARE NOW!", NOTE),
         "FX_lbl_4": ("THANK YOU!", NOTE)},
    "_german": {"ad_lbl01": ("NEUES LEVEL", NAME), "ad_lbl07": ("DEINE BELOHNUNG!", NOTE), "ad_lbl02": ("JETZT TEILEN!", NOTE),
                "ad_lbl04": ("DANKE SCHÖN!", NOTE)},
    "_chinese": {"ad_lbl01": ("升級", NAME), "ad_lbl03": ("頭彩", NAME), "ad_lbl07": ("領取好禮！", NOTE), "ad_lbl02": ("分享得好禮！", NOTE),
                 "ad_lbl04": ("感謝分享！", NOTE)},
    "_japanese": {"ad_lbl01": ("レベルアップ", NAME), "ad_lbl03": ("ジャックポット", NAME), "ad_lbl07": ("ごほうびをどうぞ！", NOTE),
                  "ad_lbl02": ("シェアしてゲット！", NOTE), "ad_lbl04": ("シェアありがとう！", NOTE)},
}
TITLES = {"": ("ebt", "DAILY SHARE"), "_german": ("dbt", "TÄGLICH TEILEN"), "_chinese": ("zbt", "天天分享"), "_japanese": ("rbt", "毎日シェア")}


# ---- Signs that need no words: the first rows speak every language ----

def arrow_right(d, x):
    arrow = "M-10 -4H1V-10L12 0L1 10V4H-10Z"
    with d.at(x, 0):
        d.path(arrow, fill=GOLD[4], stroke=GOLD[4], stroke_width=4, stroke_linejoin="round")
        d.path(arrow, fill=d.down(GOLD[0], GOLD[1], GOLD[2]))


def sign(left, right):
    d = Drawing(116, 36)
    with d.at(58, 18):
        for x, (part, scale) in ((-32, left), (32, right)):
            with d.at(x, 0, scale):
                part(d)
        arrow_right(d, 0)
    return d


def heart(d):
    shape = "M0 14C-24 -2 -16 -18 -7 -18C-3 -18 0 -15 0 -12C0 -15 3 -18 7 -18C16 -18 24 -2 0 14Z"
    d.path(shape, fill=RED[4], stroke=RED[4], stroke_width=4, stroke_linejoin="round")
    d.path(shape, fill=d.down(PINK[1], RED[2], RED[3]), stroke="#fff", stroke_width=1.4)


def hearts():
    d = Drawing(116, 36)
    for x, scale in ((34, 0.7), (58, 0.95), (82, 0.7)):
        with d.at(x, 20, scale):
            heart(d)
    return d


# ---- What moves ----

def title(suffix, letters):
    """The words on a ribbon; they swell in turn with the stars that twinkle on them."""
    folder = f"{PACKAGE}{suffix}/spines/title"
    name, text = TITLES[suffix]
    banner = Drawing(560, 120)
    with banner.at(280, 62):
        parts.ribbon(banner, 548, RED)
    banner.save(f"{folder}/banner")
    word = Drawing(480, 90)
    gilded(word, letters.word(text, 240, 42, 46, 2, 410), 46)
    word.save(f"{folder}/word")
    glint = Drawing(64, 64)
    glint.circle(32, 32, 22, fill=glint.glow((0, GOLD[1], 0.9), (0.4, GOLD[2], 0.4), (1, GOLD[2], 0)))
    glint.path(star(32, 32, 31, 4.5, 4), fill=glint.glow((0, "#fff"), (0.35, GOLD[0]), (1, GOLD[1])))
    glint.save(f"{folder}/glint")
    bones = [{"name": "banner"}, {"name": "word", "at": [0, 13]}]
    slots = [{"name": "banner", "bone": "banner", "image": "banner"}, {"name": "word", "bone": "word", "image": "word"}]
    swell = [0.45, 0, 0.55, 1]
    moves = {"word": {"scale": [[0, 1, 1, swell], [0.3, 1.06, 1.06, swell], [0.6, 1, 1], [3, 1, 1]]}}
    for index, (x, y, start) in enumerate(((-196, 30, 0.3), (-70, 34, 1.1), (64, 2, 0.7), (190, 32, 1.6))):
        bone = f"glint{index + 1}"
        bones.append({"name": bone, "at": [x, y], "scale": [0, 0]})
        slots.append({"name": bone, "bone": bone, "image": "glint", "blend": "add"})
        moves[bone] = {"scale": [[start, 0, 0], [start + 0.3, 0.9, 0.9], [start + 0.8, 0, 0]], "rotate": [[start, -30], [start + 0.8, 45]]}
    save_skeleton(f"{folder}/{name}", bones, slots, 3, moves)


def gift_that_opens():
    """closed: it waits. ready: it can hardly hold what is in it. open: it has been emptied."""
    folder = f"{PACKAGE}/spines/gift"
    for name, part in (("box", parts.gift_box), ("lid", parts.gift_lid)):
        d = Drawing(92, 104)
        with d.at(46, 54):
            part(d, BLUE)
        d.save(f"{folder}/{name}")
    light = Drawing(160, 160)
    light.circle(80, 80, 78, fill=light.glow((0, "#fff"), (0.3, GOLD[1], 0.75), (0.65, GOLD[2], 0.25), (1, GOLD[2], 0)))
    light.save(f"{folder}/light")
    swell = [0.45, 0, 0.55, 1]
    bones = [{"name": "light"}, {"name": "gift", "at": [0, -31], "scale": [0.78, 0.78]}, {"name": "box", "parent": "gift", "at": [0, 43]},
             {"name": "lid", "parent": "gift", "at": [0, 43]}]
    slots = [{"name": "light", "bone": "light", "image": "light", "color": "#ffffff00", "blend": "add"},
             {"name": "box", "bone": "box", "image": "box"}, {"name": "lid", "bone": "lid", "image": "lid"}]
    still = {"gift": {"rotate": [[0, 0]]}, "lid": {"move": [[0, 0, 43]], "rotate": [[0, 0]]}}
    shake = [[0, 0], [0.08, -7], [0.16, 7], [0.24, -6], [0.32, 6], [0.4, -3], [0.48, 0], [1.4, 0]]
    hop = [[0, 0, 43], [0.1, 0, 50], [0.2, 0, 43], [0.3, 0, 49], [0.42, 0, 43], [1.4, 0, 43]]
    save_animations(f"{folder}/spine", bones, slots, {
        "closed": (1, still, {"light": {"color": [[0, "#ffffff00"]]}}),
        "ready": (1.4, {"gift": {"rotate": shake}, "lid": {"move": hop, "rotate": [[0, 0]]},
                        "light": {"scale": [[0, 0.8, 0.8, swell], [0.7, 1.05, 1.05, swell], [1.4, 0.8, 0.8]]}}, {"light": {"color": [[0, "#ffffffff"]]}}),
        "open": (0.5, {"gift": {"rotate": [[0, 0]]}, "lid": {"move": [[0, 0, 43, swell], [0.25, 14, 92, swell], [0.5, 30, 58]], "rotate": [[0, 0], [0.5, 32]]}},
                 {"light": {"color": [[0, "#ffffffff"], [0.5, "#ffffff50"]]}})})


def main():
    frame().save(f"{PACKAGE}/{SHEET}/FX_bg")
    row().save(f"{PACKAGE}/{SHEET}/FX_img_11")
    for name, (part, colors) in ICONS.items():
        scene(part, colors).save(f"{PACKAGE}/{SHEET}/{name}")
    sign((letter_f, 0.5), (parts.gift, 0.38)).save(f"{PACKAGE}/{SHEET}/FX_img_share")
    sign((parts.gift, 0.38), (parts.coin, 0.5)).save(f"{PACKAGE}/{SHEET}/FX_img_reward")
    round_button(64, RED, cross).save(f"{PACKAGE}/{SHEET}/FX_btn_close")
    hearts().save(f"{PACKAGE}/{SHEET}/FX_img_thank")
    for suffix, letters in translated("Bold"):
        for name, (text, style) in TEXTS[suffix].items():
            words(text, letters, *style).save(f"{PACKAGE}{suffix}/{SHEET}/{name}")
    for suffix, letters in translated():
        title(suffix, letters)
    gift_that_opens()


if __name__ == "__main__":
    main()
