#!/usr/bin/python3
"""Draws the slot "Golden Reels": 3 x 3 cells of 200 x 160."""

import math

import parts
from drawing import Drawing, number
from lettering import Lettering
from palette import GOLD, RED
from scenery import lights, rays
from slot_parts import SERIF, dark, enamel, halo, key_art, line, logo, machine, reel, symbol, win_frame

PACKAGE = "theme_loading/theme101"
CELL = (200, 160)
LEAF = ("#e4ffb0", "#8fe83a", "#3aa81a", "#1a7a12", "#0a3f0a")
PLUM = ("#f0c8ff", "#b86af0", "#7a2ac8", "#4a1290", "#22064a")


def leaf(d, length):
    with d.group(filter=d.relief(1.8, 0.6)):
        d.path(f"M0 0Q{number(length * 0.3)} {number(-length * 0.42)} {length} {number(-length * 0.1)}Q{number(length * 0.45)} {number(length * 0.36)} 0 0Z", fill=d.down(LEAF[1], LEAF[2], LEAF[3]), **dark(LEAF, 2.6))
    d.path(f"M4 0Q{number(length * 0.5)} {number(-length * 0.12)} {number(length * 0.85)} {number(-length * 0.09)}", fill="none", stroke=LEAF[0], stroke_width=2, stroke_linecap="round", opacity=0.7)


def fruit(d, outline, colors, shine):
    """A juicy body: the light comes from the upper left, and again from the table below."""
    d.path(outline, fill=colors[4], transform="translate(0 3)", **dark(colors, 6))
    with d.group(filter=d.relief(4.5, 0.35, 0.45)):
        d.path(outline, fill=d.glow(colors[1], colors[2], colors[3], cx=0.38, cy=0.3, r=0.8))
    with d.group(clip_path=d.clip(f'<path d="{outline}"/>')):
        d.path(outline, fill=d.glow((0.6, colors[4], 0), (1, colors[4], 0.7), cx=0.42, cy=0.36, r=0.68))
    x, y, size, turn = shine
    d.ellipse(x, y, size, size * 0.56, fill=d.down((0, "#fff", 1), (1, "#fff", 0.3)), transform=f"rotate({turn} {x} {y})")


def cherry(d):
    for width, color in ((10, LEAF[4]), (5.5, LEAF[1])):
        d.path("M-34 12Q-26 -34 18 -62Q24 -24 38 12", fill="none", stroke=color, stroke_width=width, stroke_linecap="round", stroke_linejoin="round")
    with d.at(18, -60, 1, 8):
        leaf(d, 62)
    with d.at(16, -60, 1, 166):
        leaf(d, 44)
    for x, y, r in ((-36, 30, 37), (40, 33, 37)):
        with d.at(x, y):
            fruit(d, f"M0 {-r + 6}Q{r * 0.5} {-r - 3} {r * 0.9} {-r * 0.4}Q{r * 1.1} {r * 0.5} {r * 0.45} {r * 0.88}Q0 {r * 1.08} {-r * 0.45} {r * 0.88}Q{-r * 1.1} {r * 0.5} {-r * 0.9} {-r * 0.4}Q{-r * 0.5} {-r - 3} 0 {-r + 6}Z",
                  ("#ffc0a8", "#ff5a4a", "#e8121f", "#a8061a", "#4b0410"), (-14, -15, 11, -35))
            d.path(f"M-8 {-r + 8}Q0 {-r + 14} 8 {-r + 8}", fill="none", stroke="#4b0410", stroke_width=3, stroke_linecap="round")


def plum(d):
    for width, color in ((11, "#3a1a06"), (6, "#b8722e")):
        d.path("M4 -44Q4 -62 16 -70", fill="none", stroke=color, stroke_width=width, stroke_linecap="round")
    with d.at(6, -50, 1.1, -6):
        leaf(d, 62)
    fruit(d, "M2 -46Q40 -64 58 -26Q74 20 40 54Q12 76 -22 64Q-68 44 -62 -4Q-54 -56 2 -46Z", PLUM, (-30, -18, 17, -42))
    d.path("M2 -46Q-20 -10 -4 34", fill="none", stroke=PLUM[4], stroke_width=4.5, stroke_linecap="round", opacity=0.55)


def bell(d):
    halo(d, 79, "#ffe27a", 0.6)
    body = "M-66 42Q-44 24 -42 -8Q-40 -52 0 -55Q40 -52 42 -8Q44 24 66 42Z"
    with d.group(filter=d.relief(3, 0.9)):
        d.circle(0, 56, 16, fill=d.down(GOLD[1], GOLD[3]), **dark(GOLD, 4))
        d.circle(0, -58, 10, fill=d.down(GOLD[0], GOLD[2]), **dark(GOLD, 4))
    d.path(body, fill=GOLD[4], transform="translate(0 3)", **dark(GOLD, 7))
    with d.group(filter=d.relief(5, 0.8)):
        d.path(body, fill=d.across(GOLD[3], GOLD[1], GOLD[0], GOLD[2], GOLD[3], "#a85a06"))
    with d.group(filter=d.relief(2.6, 0.9)):
        d.rect(-71, 36, 142, 17, 8.5, fill=d.down(GOLD[0], GOLD[2], GOLD[3]), **dark(GOLD, 3))
    for width, color in ((11, RED[4]), (6.5, RED[2])):
        d.path("M-46 12Q0 26 46 12", fill="none", stroke=color, stroke_width=width, stroke_linecap="round")
    d.path("M-24 2Q-26 -32 -6 -42", fill="none", stroke="#fff", stroke_width=9, stroke_linecap="round", opacity=0.85)
    parts.sparkle(d, 34, -42, 14)


BARS = (("#dff4ff", "#5cc4ff", "#1f6fe0", "#123f9e", "#06143f"), ("#dcffb0", "#6ad83a", "#1f9a1a", "#0c5f12", "#04300a"), ("#ffd0b8", "#ff7a3a", "#e0281e", "#960c1c", "#3f040c"))


def bars(d, lettering, count):
    """One to three signs, one over the other; each count has its colour."""
    colors = BARS[count - 1]
    height = (78, 62, 46)[count - 1]
    width = (168, 168, 164)[count - 1]
    for i in range(count):
        with d.at(0, (i - (count - 1) / 2) * (height + 3)):
            w, h = width / 2, height / 2 - 3
            d.rect(-w, -h + 3, 2 * w, 2 * h, 12, fill=colors[4], **dark(colors, 4))
            with d.group(filter=d.relief(2.4, 0.9)):
                d.rect(-w, -h, 2 * w, 2 * h, 12, fill=d.down(GOLD[0], GOLD[1], GOLD[2], GOLD[3]))
            d.rect(-w + 7, -h + 6, 2 * w - 14, 2 * h - 13, 7, fill=d.down(colors[3], colors[2], colors[3]), stroke=colors[4], stroke_width=2)
            d.rect(-w + 9, -h + 8, 2 * w - 18, (2 * h - 14) * 0.42, 5, fill=d.down((0, "#fff", 0.45), (1, "#fff", 0.05)))
            letters = height * 0.5
            outlines = lettering.word("BAR", 0, -1, letters, height * 0.06, width=134)
            d.path(outlines, fill=colors[4], stroke=colors[4], stroke_width=letters * 0.17, stroke_linejoin="round", transform="translate(0 1.500)")
            with d.group(filter=d.relief(letters * 0.03, 0.7)):
                d.path(outlines, fill=d.down("#fff", GOLD[0], GOLD[1], GOLD[2]))


GILT = ((GOLD[0], "#ffee8a", "#ffba14", "#e0780a", "#6a2402"), ("#ffffff", "#ffb0a0", "#ee2430", "#a8061a"))
SEVEN = "M-50 -62H52V-34Q18 4 6 64H-34Q-24 6 14 -28H-22V-16H-50Z"


def seven(d, colors, rim):
    d.path(SEVEN, fill=colors[4], transform="translate(0 6)", **dark(colors, 20))
    d.path(SEVEN, fill=colors[4], **dark(colors, 20))
    with d.group(filter=d.relief(2.6, 0.9)):
        d.path(SEVEN, fill=rim[2], stroke=d.down(rim[0], rim[1], rim[2], rim[3]), stroke_width=14, stroke_linejoin="round")
    d.path(SEVEN, fill=colors[4], **dark(colors, 4.5))
    with d.group(filter=d.relief(4, 0.5)):
        d.path(SEVEN, fill=d.down(colors[1], colors[2], colors[3]))
    d.path("M-43 -55H45V-41H-43Z", fill="#fff", opacity=0.35)


def red_seven(d):
    halo(d, 79, "#ff8a5a", 0.75)
    seven(d, ("#ffd0b8", "#ff4a2a", "#e00c18", "#9a0416", "#4b0410"), GOLD)
    parts.sparkle(d, -46, -52, 12)


def golden_seven(d, lettering):
    halo(d, 79, "#fff6c0", 1)
    flames = "".join(f"M0 0L{number(100 * math.cos(a - 0.07))} {number(76 * math.sin(a - 0.07))}L{number(100 * math.cos(a + 0.07))} {number(76 * math.sin(a + 0.07))}Z" for a in (i * math.pi / 9 for i in range(18)))
    d.path(flames, fill=d.glow((0.2, "#fff3a8", 0.9), (1, "#ffc02e", 0), gradientUnits="userSpaceOnUse", cx=0, cy=0, r=95))
    with d.at(0, -10, 0.88):
        seven(d, *GILT)
    with d.at(0, 53):
        d.rect(-66, -19, 132, 42, 13, fill="#4b0410", **dark(RED, 4))
        with d.group(filter=d.relief(2, 0.9)):
            d.rect(-66, -21, 132, 42, 13, fill=d.down(GOLD[0], GOLD[1], GOLD[3]))
        d.rect(-60, -16, 120, 31, 9, fill=d.down("#ff5a3a", "#d8101f", "#8a0616"), stroke=RED[4], stroke_width=1.5)
        outlines = lettering.word("WILD", 0, -0.5, 22, 2)
        d.path(outlines, fill=RED[4], stroke=RED[4], stroke_width=5, stroke_linejoin="round", transform="translate(0 1.5)")
        d.path(outlines, fill=d.down("#fff", GOLD[0], GOLD[1]))
    parts.sparkle(d, -46, -58, 15)
    parts.sparkle(d, 54, -24, 11)


def title(d):
    d.ellipse(0, 0, 208, 44, fill=d.glow((0, "#ffe27a", 0.6), (0.6, "#ff8a2a", 0.3), (1, "#ff8a2a", 0)))
    enamel(d, Lettering().word("GOLDEN REELS", 0, 0, 42, 2, width=392), (GOLD[0], "#fff8c0", "#ffd23a", "#f09a12", "#5a0a10"), ("#ffffff", "#ff9a7a", "#e0202a", "#a00a1a", "#5a0a10"), 48)
    for x, y, size in ((-188, -22, 10), (190, 22, 9), (6, -30, 7)):
        parts.sparkle(d, x, y, size)


def hall():
    """A casino in red and gold."""
    d = Drawing(1560, 720)
    d.rect(0, 0, 1560, 720, fill=d.down("#3a0414", "#8a0c22", "#c8321e", "#5a0818"))
    rays(d, 780, 330, 1000, 32, "#ffd88a", 0.5, 4)
    d.circle(780, 330, 640, fill=d.glow((0, "#ffe9a0", 0.7), (0.5, "#ffa02e", 0.3), (1, "#ffa02e", 0)))
    lights(d, 5, 36, (0, 40, 1560, 460), (12, 44))
    for x in (70, 300, 1260, 1490):
        d.rect(x - 42, 60, 84, 580, fill=d.across("#5a0414", "#d83a2a", "#ff8a5a", "#b81a22", "#4a0210"))
        for k in (-24, -8, 8, 24):
            d.rect(x + k - 2, 60, 4, 580, fill="#3a0210", opacity=0.35)
        for y, height in ((40, 46), (610, 54)):
            d.rect(x - 56, y, 112, height, 8, fill=d.down(GOLD[0], GOLD[2], GOLD[3]), stroke=GOLD[4], stroke_width=3)
            d.rect(x - 50, y + height * 0.6, 100, 4, fill=GOLD[4], opacity=0.5)
        d.circle(x, 190, 90, fill=d.glow((0, "#fff3b0", 0.8), (1, "#ffc02e", 0)))
        d.path(f"M{x - 17} 214Q{x} 226 {x + 17} 214L{x + 23} 168H{x - 23}Z", fill=d.glow("#fff", "#fff3b0", "#ffc24a"), stroke=GOLD[4], stroke_width=2.5)
        d.path(f"M{x - 8} 222H{x + 8}L{x} 248Z", fill=d.down(GOLD[1], GOLD[3]), stroke=GOLD[4], stroke_width=2)
    for i in range(9):
        x = i * 174 - 3
        d.path(f"M{x} -4H{x + 174}V20Q{x + 87} 104 {x} 20Z", fill=d.down("#5a0414", "#c8182a", "#6a0618"), stroke="#2a020a", stroke_width=2)
        d.path(f"M{x} 20Q{x + 87} 104 {x + 174} 20", fill="none", stroke=d.down(GOLD[1], GOLD[3]), stroke_width=8)
    d.path("M0 634H1560V720H0Z", fill=d.down("#8a1020", "#2a020c"))
    d.path("M0 634H1560", stroke=d.across(GOLD[3], GOLD[1], GOLD[3], GOLD[1], GOLD[3]), stroke_width=6)
    for x, scale in ((168, 1.0), (1392, 1.0)):
        with d.at(x, 700, scale):
            parts.heap(d, 330, 6, x)
    return d


def lucky_symbols(d):
    d.rect(0, 0, 900, 420, fill=d.down("#7a0d2a", "#d6321e", "#ff9c1c", "#8f1530"))
    rays(d, 450, 240, 640, 28, "#fff0a0", 0.7, 6)
    d.circle(450, 240, 300, fill=d.glow((0, "#fff6c0", 0.95), (1, "#ffb52a", 0)))
    for x, y, scale, turn, part in ((118, 226, 0.95, -14, cherry), (786, 232, 0.95, 12, bell), (270, 252, 1.35, -8, red_seven), (630, 252, 1.35, 8, red_seven)):
        with d.at(x, y, scale, turn):
            part(d)
    d.circle(450, 230, 170, fill=d.glow((0, "#fff", 0.9), (1, "#ffe27a", 0)))
    with d.at(450, 236, 1.72):
        seven(d, *GILT)
    with d.at(450, 418):
        parts.heap(d, 960, 3, 9)
    with d.at(450, 58, 1.5):
        title(d)


def main():
    display, serif = Lettering(), Lettering(SERIF)
    for name, draw, *options in ((1, cherry), (2, plum), (3, bell), (4, bars, serif, 1), (5, bars, serif, 2), (6, bars, serif, 3), (7, red_seven), (8, golden_seven, display)):
        symbol(PACKAGE, name, CELL, draw, *options)
    hall().save(f"{PACKAGE}/nopack/bg")
    key_art(lucky_symbols).save(f"{PACKAGE}/nopack/loading")
    machine((3, 3), CELL, ("#ffd0b8", "#ff7a3a", "#c8182a", "#7a0616", "#2a020a")).save(f"{PACKAGE}/textures/board/frame")
    ivory = ((0, "#7a6a58"), (0.13, "#d8cbb0"), (0.32, "#fffaea"), (0.68, "#fffaea"), (0.87, "#d8cbb0"), (1, "#7a6a58"))
    reel(CELL, 3, ivory, ("#4a2408", 0.5, 0.07), (3, GOLD[4], GOLD[2])).save(f"{PACKAGE}/textures/board/reel")
    logo(title).save(f"{PACKAGE}/textures/board/logo")
    win_frame(*CELL, RED).save(f"{PACKAGE}/textures/board/win_frame")
    line(RED).save(f"{PACKAGE}/textures/board/line")


if __name__ == "__main__":
    main()
