#!/usr/bin/python3
"""Draws the slot "Dragon Pearls": 5 x 4 cells of 128 x 124."""

import math

import parts
from cards import dragon_head
from drawing import number, sector, star
from lettering import Lettering
from palette import BLUE, EMERALD, GOLD, GREEN, PINK, PURPLE, RED
from slot_parts import banner, dark, enamel, halo, symbol

PACKAGE = "theme_loading/theme103"
CELL = (128, 124)
CRIMSON = ("#ffc0a0", "#ff6a42", "#e4202a", "#9c0f2a", "#4a0418")


def letter(d, lettering, text, colors):
    top, bottom = lettering.reach(text, 1)
    height = min(84, 96 / (bottom - top))
    enamel(d, lettering.word(text, 0, (top + bottom) / -2 * height - 2, height), colors, GOLD, 84)


def fan(d):
    """Opens over its pivot at (0, 40)."""
    for x, length in ((-6, 15), (7, 18)):
        d.path(f"M0 42Q{x} 46 {x} {42 + length}", fill="none", stroke=RED[2], stroke_width=4, stroke_linecap="round")
    leaf = sector(0, 42, 30, 92, -160, -20)
    with d.at(0, 8, 0.72):
        sticks = "".join(f"M0 42L{number(34 * math.cos(math.radians(a)))} {number(42 + 34 * math.sin(math.radians(a)))}" for a in range(-158, -20, 14))
        for width, color in ((9, GOLD[4]), (5, GOLD[1])):
            d.path(sticks, stroke=color, stroke_width=width, stroke_linecap="round")
        d.path(leaf, fill=PINK[4], **dark(PINK, 7))
        with d.group(filter=d.relief(2.4, 0.7)):
            d.path(leaf, fill=d.down(PINK[1], PINK[2], PINK[3]))
        for a in range(-160, -20, 14):
            d.path(sector(0, 42, 30, 92, a, a + 7), fill="#fff", opacity=0.16)
        for inner, outer in ((84, 92), (30, 36)):
            with d.group(filter=d.relief(1.4, 0.9)):
                d.path(sector(0, 42, inner, outer, -160, -20), fill=d.down(GOLD[0], GOLD[1], GOLD[2]), stroke=GOLD[4], stroke_width=1.2)
        for a, size in ((-130, 0.95), (-90, 1.2), (-50, 0.95)):
            with d.at(60 * math.cos(math.radians(a)), 42 + 60 * math.sin(math.radians(a)), size, a + 90):
                for i in range(5):
                    with d.at(0, 0, 1, i * 72):
                        d.circle(0, -7.5, 6, fill="#fff", stroke=PINK[4], stroke_width=1.2)
                d.circle(0, 0, 4, fill=GOLD[2], stroke=GOLD[4], stroke_width=1)
        d.circle(0, 42, 7, fill=d.glow(GOLD[0], GOLD[2], GOLD[3]), **dark(GOLD, 2))


def lantern(d):
    halo(d, 61, "#ff9a4a", 0.85)
    d.path("M0 -60V-46", stroke=GOLD[1], stroke_width=3.5, stroke_linecap="round")
    tassel = "".join(f"M{x} 42L{number(x * 1.5)} 60" for x in range(-9, 10, 3))
    for width, color in ((5, GOLD[4]), (2.2, GOLD[1])):
        d.path(tassel, stroke=color, stroke_width=width, stroke_linecap="round")
    body = "M-22 -38Q-62 -30 -60 1Q-62 32 -22 38H22Q62 32 60 1Q62 -30 22 -38Z"
    d.path(body, fill=CRIMSON[4], transform="translate(0 2)", **dark(CRIMSON, 5))
    with d.group(filter=d.relief(4, 0.6)):
        d.path(body, fill=d.glow("#ffd24a", "#ff5a2a", "#dc1424", "#9c0f2a", r=0.62))
    d.path("M-10 -37Q-30 0 -10 37M10 -37Q30 0 10 37M-20 -37Q-58 0 -20 37M20 -37Q58 0 20 37", fill="none", stroke="#7a0618", stroke_width=2.4, opacity=0.55)
    for y in (-42, 38):
        with d.group(filter=d.relief(1.8, 0.9)):
            d.rect(-26, y - 5, 52, 12, 5, fill=d.down(GOLD[0], GOLD[1], GOLD[3]), **dark(GOLD, 2))
    with d.group(filter=d.relief(1.8, 0.9)):
        d.path("M0 -22A22 22 0 1 1 -0.100 -22ZM-7 -7V7H7V-7Z", fill=d.down(GOLD[0], GOLD[1], GOLD[2]), fill_rule="evenodd", **dark(GOLD, 2))
    d.path("M-44 -16Q-38 -28 -24 -31", fill="none", stroke="#fff", stroke_width=6, stroke_linecap="round", opacity=0.85)


def koi(d):
    """Leaps over a wave."""
    line = {"stroke": "#6a1a08", "stroke_width": 2.4, "stroke_linejoin": "round"}
    halo(d, 61, "#8fe8ff", 0.6)
    fin = d.down("#fff0c8", "#ffa04a", "#e8401a")
    with d.at(0, -1):
        with d.group(filter=d.relief(1.8, 0.6)):
            d.path("M28 20Q28 42 10 56Q28 60 42 48Q54 56 62 48Q60 30 44 16Z", fill=fin, **line)
            d.path("M-4 -46Q26 -62 44 -36Q34 -36 34 -24Z", fill=fin, **line)
            d.path("M-20 4Q-44 12 -46 36Q-26 36 -6 18Z", fill=fin, **line)
        d.path("M34 24L20 52M40 24L54 46M8 -44L36 -38M-18 12L-38 30", stroke="#fff", stroke_width=2, stroke_linecap="round", opacity=0.75)
        body = "M-54 -28Q-42 -56 -6 -52Q34 -46 46 -8Q52 12 44 26Q34 30 28 22Q12 10 -10 8Q-48 2 -54 -28Z"
        d.path(body, fill="#6a1a08", **dict(line, stroke_width=6))
        with d.group(filter=d.relief(3.8, 0.7)):
            with d.group(clip_path=d.clip(f'<path d="{body}"/>')):
                d.path(body, fill=d.down("#ffffff", "#fff2e0"))
                d.path("M-60 -60H-24Q-14 -40 -26 -28Q-44 -20 -60 -30ZM-12 -60H20Q34 -30 14 -18Q-12 -14 -14 -36ZM20 -14Q36 -34 60 -10V32H26Q14 4 20 -14ZM-36 -4Q-18 -18 0 -4L-6 12H-36Z", fill=d.down("#ff9a2a", "#fa5a1a", "#e02c12"))
                scales = "".join(f"M{x} {y}q7 5 0 11" for i, x in enumerate(range(-14, 52, 8)) for y in range(-60 + i % 2 * 5, 34, 11))
                d.path(scales, fill="none", stroke="#7a1e06", stroke_width=1.5, opacity=0.45)
        d.path("M-22 -48Q-12 -28 -24 0", fill="none", stroke="#7a1e06", stroke_width=2.6, stroke_linecap="round")
        d.circle(-36, -32, 7, fill="#fff", **line)
        d.circle(-37, -32, 4.2, fill="#12062a")
        d.circle(-38.500, -34, 1.6, fill="#fff")
        d.path("M-53 -22Q-46 -18 -40 -20M-50 -18Q-52 -6 -61 -6", fill="none", stroke="#6a1a08", stroke_width=2.6, stroke_linecap="round")
    d.path("M-60 50Q-46 30 -26 42Q-8 54 8 44Q20 38 30 48Q46 54 58 44Q52 62 0 62Q-50 62 -60 50Z", fill=d.down("#d8fbff", "#4ab8ff", "#0f5fcb"), stroke="#0a357e", stroke_width=2.4, stroke_linejoin="round")
    for x, y, r in ((-56, 24, 4.5), (56, 8, 4), (-10, 30, 4), (-44, -58, 3)):
        d.circle(x, y, r, fill=d.glow("#fff", "#8fe0ff", "#2f9af0"), stroke="#0a357e", stroke_width=1.4)


def tiger(d):
    halo(d, 61, "#ffb63a", 0.75)
    fur = ("#ffe29a", "#ffb33a", "#fa8a1c", "#dc5a0e", "#3a1204")
    with d.at(0, 1, 1.02):
        for side in (-1, 1):
            with d.group(transform=f"scale({side} 1)"):
                d.circle(38, -39, 16, fill=d.down(fur[2], fur[3]), **dark(fur, 3))
                d.circle(37, -36, 8.5, fill="#ffe0d0")
        head = "M0 -50Q34 -52 46 -26Q62 4 56 18Q50 20 50 26Q42 28 40 36Q26 54 0 54Q-26 54 -40 36Q-42 28 -50 26Q-50 20 -56 18Q-62 4 -46 -26Q-34 -52 0 -50Z"
        d.path(head, fill=fur[4], **dark(fur, 6))
        with d.group(filter=d.relief(3.6, 0.5)):
            d.path(head, fill=d.down(fur[1], fur[2], fur[3]))
        for side in (-1, 1):
            with d.group(transform=f"scale({side} 1)"):
                d.path("M56 18Q50 20 50 26Q42 28 40 36Q28 46 16 44Q14 22 40 8Q52 4 57 8Z", fill="#fff8ec")
                d.path("M57 -2Q44 -4 36 4Q46 4 57 6ZM54 14Q44 12 38 18Q46 18 52 22ZM43 -30Q34 -26 32 -18Q40 -22 49 -20ZM0 -24Q10 -22 14 -26Q8 -29 0 -29ZM0 -36Q12 -34 17 -38Q9 -42 0 -42ZM-3.500 -46H3.500L2.500 -16H-2.500Z", fill=fur[4])
                d.path("M8 -8Q18 -18 32 -11Q30 2 19 3Q11 2 8 -8Z", fill="#fffde8", **dark(fur, 2.4))
                d.circle(19, -5.500, 6.400, fill=d.glow("#e8ff8a", "#4ac81a", "#0f5a12"))
                d.ellipse(19, -5.500, 2.400, 5, fill="#0a0620")
                d.circle(17, -8.400, 1.900, fill="#fff")
                d.path("M6 -12Q18 -24 36 -15L34 -10Q18 -17 8 -7Z", fill=fur[4])
        d.path("M-14 32Q0 38 14 32Q14 50 0 51Q-14 50 -14 32Z", fill="#8a0a1c", **dark(fur, 2.2))
        d.path("M-7 46Q0 40 7 46Q4 50 0 50Q-4 50 -7 46Z", fill="#ff8a9a")
        for side in (-1, 1):
            d.path(f"M{side * 11} 33L{side * 8.5} 43L{side * 5} 35Z", fill="#fff")
        with d.group(filter=d.relief(2.2, 0.4)):
            for side in (-1, 1):
                d.circle(side * 11, 25, 13, fill=d.down("#fff", "#ffeccf"))
        for side in (-1, 1):
            for x, y in ((9, 25), (15, 22), (15, 29)):
                d.circle(side * x, y, 1.3, fill=fur[4])
        d.path("M-11 10Q0 5 11 10Q9 20 0 22Q-9 20 -11 10Z", fill=d.down("#ff8a8a", "#b8303a"), **dark(fur, 1.8))
        d.ellipse(-3, 12, 4, 1.8, fill="#fff", opacity=0.8)


def dragon(d):
    halo(d, 61, "#ffe27a", 1)
    with d.at(0, 2, 0.87):
        with d.group(filter=d.relief(2.4, 0.7)):
            dragon_head(d, CRIMSON)


def wild(d, lettering):
    halo(d, 61, "#8affc8", 1)
    with d.group(filter=d.relief(3, 0.9)):
        d.circle(0, -3, 55, fill=d.slant(GOLD[0], GOLD[1], GOLD[2], GOLD[3]), **dark(GOLD, 2.5))
    d.circle(0, -3, 47, fill=EMERALD[4])
    with d.group(filter=d.relief(3.6, 0.8)):
        d.circle(0, -3, 45, fill=d.glow("#c8ffe2", "#3ae09a", "#0aa864", "#04694a", cx=0.4, cy=0.3, r=0.8))
    curl = "M0 -12Q-18 -10 -16 -26Q-12 -38 0 -34Q10 -28 4 -20Q-4 -16 -6 -24"
    for turn in (-52, 0, 52):
        with d.at(0, -3, 1, turn):
            d.path(curl, fill="none", stroke=EMERALD[4], stroke_width=5.5, stroke_linecap="round", opacity=0.75)
            d.path(curl, fill="none", stroke="#d8ffec", stroke_width=2.5, stroke_linecap="round", transform="translate(0 -1)")
    with d.at(0, 26):
        banner(d, lettering, "WILD", 116, 42, CRIMSON)


def pearl_symbol(d):
    """Its middle stays calm: the amount stands there."""
    halo(d, 62, "#bff6ff", 1)
    with d.group(filter=d.relief(2.4, 0.9)):
        d.path("M-58 30Q-66 14 -50 10Q-52 54 0 54Q52 54 50 10Q66 14 58 30Q62 42 46 44Q40 58 22 55Q10 64 -4 57Q-22 64 -32 52Q-50 54 -48 42Q-60 42 -58 30Z", fill=d.down(GOLD[0], GOLD[1], GOLD[2], GOLD[3]), **dark(GOLD, 2.5))
    d.circle(0, -2, 50, fill="#3a3a8a")
    d.circle(0, -2, 48, fill=d.glow("#ffffff", "#fdf3ff", "#d4e8ff", "#c0a0ea", "#6a68b8", cx=0.4, cy=0.34, r=0.72))
    d.path("M-32 24A42 42 0 0 0 38 12", fill="none", stroke="#ffc8ec", stroke_width=5, stroke_linecap="round", opacity=0.85)
    d.ellipse(-20, -28, 14, 8, fill="#fff", transform="rotate(-36 -20 -28)")
    parts.sparkle(d, 34, -38, 12)


def compass(d, lettering):
    halo(d, 61, "#ffe27a", 1)
    with d.at(0, -4):
        with d.group(filter=d.relief(3, 0.9)):
            d.circle(0, 0, 55, fill=d.slant(GOLD[0], GOLD[1], GOLD[2], GOLD[3]), **dark(GOLD, 2.5))
        for i in range(8):
            d.path(sector(0, 0, 12, 45, i * 45 - 22.5, i * 45 + 22.5), fill=(d.glow(RED[1], RED[2], RED[3]), d.glow(BLUE[1], BLUE[2], BLUE[3]), d.glow(PURPLE[1], PURPLE[2], PURPLE[3]), d.glow(GREEN[1], GREEN[2], GREEN[3]))[i % 4],
                   stroke=GOLD[1], stroke_width=2.4)
        for i in range(8):
            a = math.radians(i * 45 + 22.5)
            d.circle(50 * math.cos(a), 50 * math.sin(a), 3.2, fill=d.glow("#fff", "#fff2b0", "#ffb52a"), stroke=GOLD[4], stroke_width=0.8)
        with d.group(filter=d.relief(2, 0.9)):
            d.path(star(0, 0, 43, 11, 4), fill=d.down(GOLD[0], GOLD[1], GOLD[2]), **dark(GOLD, 2.4))
        d.circle(0, 0, 9, fill=d.glow("#fff", RED[1], RED[3], cx=0.35, cy=0.3, r=0.8), **dark(GOLD, 2.4))
    with d.at(0, 38):
        banner(d, lettering, "WHEEL", 118, 35, PURPLE)


def main():
    display = Lettering()
    for name, (text, colors) in enumerate((("J", GREEN), ("Q", BLUE), ("K", PURPLE), ("A", RED)), 1):
        symbol(PACKAGE, name, CELL, letter, display, text, colors)
    for name, draw in ((5, fan), (6, lantern), (7, koi), (8, tiger), (9, dragon), (11, pearl_symbol)):
        symbol(PACKAGE, name, CELL, draw)
    symbol(PACKAGE, 10, CELL, wild, display)
    symbol(PACKAGE, 12, CELL, compass, display)


if __name__ == "__main__":
    main()
