#!/usr/bin/python3
"""Draws the package "commontips/userguide_facebook": friends who play together, what they give each other, its headlines."""

import math

import parts
from drawing import Drawing, star
from heads import face
from lettering import Lettering, gilded, translated
from palette import BLUE, GOLD, GREEN, PINK, PURPLE, RED
from scenery import lights, rays
from skeletons import save_animations
from tips import letter_f

PACKAGE = "commontips/userguide_facebook"


def backdrop(width, height, cx, cy):
    """A warm hall, at 80 % of its size on the screen."""
    d = Drawing(width, height)
    d.rect(0, 0, width, height, fill=d.glow("#ffb43c", "#f2642c", "#b81f3c", "#5a0c3a", cx=cx, cy=cy, r=0.75))
    rays(d, width * cx, height * cy, max(width, height), 24, "#ffe9a6", 0.22, 5)
    lights(d, 17, 40, (20, 20, width - 20, height - 60), (4, 20))
    floor = height * 0.84
    d.path(f"M0 {floor:.0f}Q{width / 2:.0f} {floor - 40:.0f} {width} {floor:.0f}V{height}H0Z", fill=d.down("#8a1a3c", "#4a0a34"), opacity=0.75)
    return d


def board(width, height):
    """What the list stands on: red velvet in a gold frame, at 80 % of its size."""
    d = Drawing(width, height)
    d.rect(5, 9, width - 10, height - 12, 30, fill="#000", opacity=0.35, filter=d.blur(3))
    d.rect(4, 2, width - 8, height - 10, 30, fill=GOLD[4])
    d.rect(4, 1, width - 8, height - 13, 30, fill=d.down((0, GOLD[0]), (0.05, GOLD[1]), (0.5, GOLD[2]), (1, GOLD[3])))
    d.rect(14, 11, width - 28, height - 33, 22, fill="#5a0c1e")
    d.rect(16, 13, width - 32, height - 37, 20, fill=d.down("#ff7a3c", "#e2402e", "#b81f34", "#8c1434"))
    d.rect(18, 15, width - 36, height - 41, 18, fill="none", stroke="#ffd9a0", stroke_opacity=0.6, stroke_width=1.6)
    return d


def friends(d):
    """520 x 520: three players behind a gift that pours out coins."""
    d.circle(0, -20, 250, fill=d.glow((0, "#fff3b8", 0.9), (0.45, "#ffd24a", 0.45), (1, "#ffb51f", 0)))
    people = ((-142, 0, 2.0, -7, (PINK, 0, "blond", "long")), (142, 0, 2.0, 7, (GREEN, 2, "black", "curls", "glasses")),
              (0, -84, 2.3, 0, (BLUE, 1, "brown", "short")))
    for x, y, scale, turn, person in people:
        with d.at(x, y, scale, turn):
            face(d, *person)
    with d.at(0, 236):
        parts.heap(d, 510, 6, 27, PINK)
    with d.at(0, 118, 2.15):
        parts.gift(d, PURPLE)
    with d.at(0, 246):
        parts.heap(d, 300, 2, 8)
    coin = d.stamp(parts.coin)
    for x, y, scale, turn in ((-226, -150, 0.9, -20), (222, -166, 0.95, 22), (-118, -214, 0.7, 14), (122, -220, 0.65, -16), (-236, 40, 0.7, 30), (238, 30, 0.7, -24)):
        d.put(coin, x, y, scale, turn)
    for x, y, size in ((-70, 60, 13), (84, 92, 11), (-196, -84, 10), (190, -92, 12)):
        parts.sparkle(d, x, y, size)


def bubble(part, scale):
    """A thought, 150 x 140, for what they tell each other."""
    d = Drawing(150, 140)
    shape = "M75 8C118 8 142 30 142 60C142 92 114 112 78 112L52 132L56 110C26 104 8 86 8 60C8 30 32 8 75 8Z"
    d.path(shape, fill="#6e1a2a", opacity=0.5, transform="translate(0 4)")
    d.path(shape, fill=d.down("#fff", "#fff6dc", "#ffe1a0"), stroke=GOLD[3], stroke_width=4, stroke_linejoin="round")
    with d.at(75, 62, scale):
        part(d)
    return d


def ticket(d):
    """Of the lottery."""
    letters = Lettering()
    with d.at(0, 0, 1, -14):
        shape = "M-44 -26H44V-9A9 9 0 0 0 44 9V26H-44V9A9 9 0 0 0 -44 -9Z"
        d.path(shape, fill=GOLD[4], stroke=GOLD[4], stroke_width=5, stroke_linejoin="round")
        d.path(shape, fill=d.down(GOLD[0], GOLD[1], GOLD[2]), stroke="#fff", stroke_width=1.6)
        d.rect(-32, -17, 64, 34, 4, fill="none", stroke=RED[3], stroke_width=2, stroke_dasharray="5 4")
        gilded(d, letters.word("777", 0, 0, 20, 1), 20, (RED[1], RED[2], RED[3], RED[2]), "#5a0710")


def point():
    """The box of a line in the list, and the hook that fills it."""
    box, hook = Drawing(32, 32), Drawing(40, 36)
    box.rect(1, 2, 30, 30, 8, fill="#5a0c1e")
    box.rect(1, 0, 30, 30, 8, fill=box.down(GOLD[0], GOLD[2], GOLD[3]))
    box.rect(4, 3, 24, 24, 5, fill=box.down("#7a0f2a", "#a81f38"))
    for width, color in ((13, GREEN[4]), (8, None)):
        hook.path("M8 18L17 27L33 8", fill="none", stroke=color or hook.down("#f4ffd8", GREEN[1], GREEN[2]), stroke_width=width, stroke_linecap="round",
                  stroke_linejoin="round")
    return box, hook


HEADLINES = {"": "PLAY WITH FRIENDS!", "_german": "SPIEL MIT FREUNDEN!", "_chinese": "與好友同樂！", "_japanese": "友だちと遊ぼう！"}


def headline(text, letters, width, height):
    d = Drawing(width, height)
    with d.at(width / 2, height / 2 + 6):
        parts.ribbon(d, width - 12, PURPLE)
        gilded(d, letters.word(text, 0, -11, 38, 1, width - 150), 38)
    return d


def drifting_stars():
    """Lights that rise and go out, over the wide hall (animation1) or the tall one (animation2)."""
    folder, seconds = f"{PACKAGE}/spines/bgg", 6
    for name, colors in (("star", GOLD), ("dot", PINK)):
        d = Drawing(64, 64)
        d.circle(32, 32, 30, fill=d.glow((0, colors[0], 0.95), (0.3, colors[1], 0.6), (1, colors[1], 0)))
        if name == "star":
            d.path(star(32, 32, 30, 4.5, 4), fill=d.glow((0, "#fff"), (0.35, GOLD[0]), (1, GOLD[1])))
        d.save(f"{folder}/{name}")
    bones, slots, wide, tall = [], [], {}, {}
    for i in range(22):
        name = f"light{i + 1}"
        bones.append({"name": name, "scale": [0, 0]})
        slots.append({"name": name, "bone": name, "image": "star" if i % 3 else "dot", "blend": "add"})
        u, v = (i * 0.618) % 1 - 0.5, (i * 0.382 + 0.13) % 1 - 0.5  # spread evenly, with no pattern to be seen
        start, size = round((i * 0.71) % (seconds - 3), 2), 0.45 + 0.5 * ((i * 0.37) % 1)
        for tracks, width, height in ((wide, 1400, 620), (tall, 700, 1200)):
            x, y = round(u * width), round(v * height)
            tracks[name] = {"move": [[start, x, y], [start + 3, x + 12, y + 70]], "rotate": [[start, 0], [start + 3, 90]],
                            "scale": [[start, 0, 0], [start + 1.2, size, size], [start + 3, 0, 0]]}
    save_animations(f"{folder}/spine", bones, slots, {"animation1": (seconds, wide, {}), "animation2": (seconds, tall, {})})


def sun():
    """The wheel of light behind the friends."""
    folder, seconds = f"{PACKAGE}/spines/sun", 12
    ray = Drawing(150, 330)
    ray.path("M75 330L4 0H146Z", filter=ray.blur(2.5),
             fill=ray.glow((0, "#fff", 0.9), (0.3, GOLD[0], 0.7), (0.7, GOLD[1], 0.3), (1, GOLD[2], 0), cx=75, cy=330, r=330, gradientUnits="userSpaceOnUse"))
    ray.save(f"{folder}/ray")
    bones, slots = [{"name": "wheel"}], []
    for i in range(10):
        angle = 2 * math.pi * i / 10
        bones.append({"name": f"ray{i + 1}", "parent": "wheel", "rotation": 36 * i, "at": [round(165 * math.sin(angle), 2), round(165 * math.cos(angle), 2)]})
        slots.append({"name": f"ray{i + 1}", "bone": f"ray{i + 1}", "image": "ray", "blend": "add"})
    save_animations(f"{folder}/spine", bones, slots, {"animation2": (seconds, {"wheel": {"rotate": [[0, 0], [seconds, 72]]}}, {})})


def main():
    for suffix, letters in translated():
        headline(HEADLINES[suffix], letters, 640, 112).save(f"{PACKAGE}{suffix}/textures/main_ui/ad_lbl01")
        headline(HEADLINES[suffix], letters, 600, 112).save(f"{PACKAGE}{suffix}/textures/main_ui_v/ad_lbl01_v")
    wide, tall, common = (f"{PACKAGE}/textures/{sheet}" for sheet in ("main_ui", "main_ui_v", "common"))
    backdrop(1248, 576, 0.3, 0.42).save(f"{wide}/ad_bg01_80")
    board(640, 424).save(f"{wide}/ad_bg02_80")
    bubble(parts.gift, 0.86).save(f"{wide}/ad_img02")
    bubble(ticket, 1).save(f"{wide}/ad_img04")
    backdrop(936, 1248, 0.5, 0.3).save(f"{tall}/ad_bg01_80_v")
    board(552, 424).save(f"{tall}/ad_bg02_80_v")
    picture = Drawing(520, 520)
    with picture.at(260, 262):
        friends(picture)
    picture.save(f"{common}/ad_img01")
    for name, drawing in zip(("ad_img07", "ad_img08"), point()):
        drawing.save(f"{common}/{name}")
    sign = Drawing(64, 64)
    with sign.at(32, 32):
        letter_f(sign)
    sign.save(f"{common}/ad_img09")
    drifting_stars()
    sun()


if __name__ == "__main__":
    main()
