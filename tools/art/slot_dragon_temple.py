#!/usr/bin/python3
"""Draws what surrounds the reels of "Dragon Pearls": the frame, the lucky wheel, the place among the clouds, lying and upright."""

import math

import parts
from cards import cloud, dragon_head, pearl, serpent
from drawing import Drawing, sector
from lettering import Lettering
from palette import EMERALD, GOLD, PURPLE, RED
from scenery import rays
from slot_dragon import CELL, CRIMSON, PACKAGE, lantern
from slot_parts import dark, enamel, key_art, line, logo, machine, reel, win_frame

ROWS = 4
JADE = ("#d8fff0", "#52e0b0", "#0f9a7a", "#06605a", "#02302e")


def frame():
    """With a knot of gold on each corner."""
    d = machine((5, ROWS), CELL, JADE, lamps=False)
    studs = [(34 + 128 * i, y) for i in range(1, 5) for y in (14, d.height - 18)]
    studs += [(x, 30 + 124 * i) for i in range(1, ROWS) for x in (17, d.width - 17)]
    for x, y in studs:
        d.circle(x, y, 6.5, fill=d.glow("#fff", "#f4eaff", "#b8a8e0", cx=0.38, cy=0.3, r=0.8), stroke=GOLD[4], stroke_width=1.6)
    knot = "M-8 46V16Q-8 -8 16 -8H46V2H18Q2 2 2 18V46ZM12 38V22Q12 12 22 12H38V21H24Q21 21 21 24V38Z"
    for x, y, sx, sy in ((9, 9, 1, 1), (d.width - 9, 9, -1, 1), (9, d.height - 13, 1, -1), (d.width - 9, d.height - 13, -1, -1)):
        with d.group(filter=d.relief(1.8, 0.9)):
            with d.group(transform=f"translate({x} {y}) scale({sx} {sy})"):
                d.path(knot, fill=GOLD[2], **dark(GOLD, 1.8))
    return d


def title(d):
    d.ellipse(0, 0, 208, 44, fill=d.glow((0, "#8affe0", 0.55), (0.6, "#2ac8b0", 0.3), (1, "#2ac8b0", 0)))
    enamel(d, Lettering().word("DRAGON PEARLS", 0, 0, 41, 1.5, width=392), (GOLD[0], "#fff8c0", "#ffd23a", "#f09a12", "#4a0418"), CRIMSON, 48)
    for x, y, size in ((-190, -22, 10), (190, 22, 9), (-4, -30, 7)):
        parts.sparkle(d, x, y, size)


def caption():
    """Lies on a pearl, below its amount."""
    d = Drawing(112, 36)
    d.rect(3, 4, 106, 30, 15, fill="#000", opacity=0.4)
    with d.group(filter=d.relief(1.6, 0.9)):
        d.rect(2, 1, 108, 31, 15, fill=d.down(GOLD[0], GOLD[2], GOLD[3]))
    d.rect(6, 5, 100, 23, 11.5, fill=d.down("#5a0418", "#a8122c"), stroke=CRIMSON[4], stroke_width=1.5)
    return d


def held():
    """Below a pearl that stays: the reel turns behind it."""
    width, height = CELL
    d = Drawing(width, height)
    d.rect(0, 0, width, height, fill="#2a0210")
    with d.group(filter=d.relief(1.8, 0.9)):
        d.rect(2, 2, width - 4, height - 4, 14, fill=d.down(GOLD[1], GOLD[2], GOLD[3]))
    d.rect(6, 6, width - 12, height - 12, 10, fill=d.glow((0, "#ffb06a"), (0.45, "#d8303a"), (1, "#6a061c")), stroke=CRIMSON[4], stroke_width=2)
    return d


def slice_light(slices=12):
    """Over the slice that has won; the wheel's middle is that of its lower edge."""
    width, half = 1680 // slices, 180 / slices - 1
    d = Drawing(width, 240)
    with d.at(width / 2, 240):
        d.path(sector(0, 0, 34, 234, -90 - half, half - 90), fill=d.glow((0.2, "#fff6c0", 0.3), (1, "#ffffff", 0.95), gradientUnits="userSpaceOnUse", cx=0, cy=0, r=238), stroke="#fffbe0", stroke_width=5)
    return d


def wheel(slices=12, colors=(CRIMSON, GOLD, JADE, PURPLE)):
    """The middle of the first stands at the top, the others follow clockwise."""
    d = Drawing(560, 560)
    with d.at(280, 280):
        d.circle(0, 4, 272, fill="#000", opacity=0.4)
        step = 360 / slices
        for i in range(slices):
            light, upper, middle, lower, edge = colors[i % len(colors)]
            slice_ = sector(0, 0, 30, 238, (i - 0.5) * step - 90, (i + 0.5) * step - 90)
            d.path(slice_, fill=d.glow((0.1, lower), (0.7, middle), (1, upper), gradientUnits="userSpaceOnUse", cx=0, cy=0, r=238), stroke=GOLD[4], stroke_width=5)
            d.path(slice_, fill="none", stroke=GOLD[1], stroke_width=2.6)
            d.path(sector(0, 0, 214, 232, (i - 0.5) * step - 87, (i + 0.5) * step - 93), fill="#fff", opacity=0.22)
        with d.group(filter=d.relief(4, 0.9)):
            d.path("M0 -270A270 270 0 1 1 -0.100 -270ZM0 -236A236 236 0 1 0 0.100 -236Z", fill=d.slant(GOLD[0], GOLD[1], GOLD[2], GOLD[3]))
        d.circle(0, 0, 253, fill="none", stroke=CRIMSON[4], stroke_width=17)
        d.circle(0, 0, 253, fill="none", stroke=d.down(CRIMSON[2], CRIMSON[3]), stroke_width=13)
        for i in range(24):
            a = math.radians(i * 15 + 7.5)
            x, y = 253 * math.cos(a), 253 * math.sin(a)
            d.circle(x, y, 13, fill=d.glow((0, "#d8f6ff", 0.8), (1, "#8fe8ff", 0)))
            d.circle(x, y, 6.4, fill=d.glow("#ffffff", "#f4eaff", "#b8a8e0", cx=0.38, cy=0.3, r=0.8), stroke=GOLD[4], stroke_width=1.2)
    return d


def hub():
    d = Drawing(150, 150)
    with d.at(75, 74):
        d.circle(0, 4, 70, fill="#000", opacity=0.45)
        with d.group(filter=d.relief(3.4, 0.9)):
            d.circle(0, 0, 69, fill=d.slant(GOLD[0], GOLD[1], GOLD[2], GOLD[3]), **dark(GOLD, 2.5))
        d.circle(0, 0, 57, fill=d.glow("#12588e", "#0a3a66", "#041830"), stroke=GOLD[4], stroke_width=3)
        with d.at(0, 4, 0.74):
            with d.group(filter=d.relief(2.2, 0.7)):
                dragon_head(d, CRIMSON)
    return d


def pointer():
    """Stands above the wheel; its tip is 8 above the lower edge."""
    d = Drawing(84, 108)
    with d.at(42, 42):
        shape = "M0 56L-27 6Q-38 -34 0 -36Q38 -34 27 6Z"
        d.path(shape, fill=GOLD[4], transform="translate(0 4)", **dark(GOLD, 6))
        with d.group(filter=d.relief(3.4, 0.9)):
            d.path(shape, fill=d.down(GOLD[0], GOLD[1], GOLD[2], GOLD[3]))
        with d.group(filter=d.relief(3, 0.9)):
            d.circle(0, -8, 18, fill=d.glow(RED[1], RED[2], RED[3]), **dark(CRIMSON, 3))
        d.ellipse(-6, -15, 7, 4, fill="#fff", opacity=0.85, transform="rotate(-30 -6 -15)")
    return d


def pagoda(d, floors):
    """Its foot at y = 0, 150 wide, 66 a floor."""
    for i in range(floors):
        y, w = -i * 58, 56 - i * 8
        d.rect(-w, y - 42, 2 * w, 42, fill=d.down("#8a0a22", "#d8303a"), stroke=CRIMSON[4], stroke_width=2)
        for x in (-0.62, 0, 0.62):
            d.rect(round(x * w - 8), y - 34, 16, 34, 7, fill=d.down("#fff3a8", "#ffb02e"), stroke=GOLD[4], stroke_width=2)
        r = w + 24
        d.path(f"M{-w + 8} {y - 62}H{w - 8}Q{w + 4} {y - 46} {r + 6} {y - 52}Q{r - 4} {y - 36} {w} {y - 36}H{-w}Q{-r + 4} {y - 36} {-r - 6} {y - 52}Q{-w - 4} {y - 46} {-w + 8} {y - 62}Z", fill=d.down(JADE[1], JADE[2], JADE[3]), stroke=JADE[4], stroke_width=2.5, stroke_linejoin="round")
        d.path(f"M{-w} {y - 37}H{w}", stroke=GOLD[2], stroke_width=4)
    y = -floors * 58
    d.path(f"M0 {y - 34}V{y - 4}", stroke=GOLD[2], stroke_width=5, stroke_linecap="round")
    d.circle(0, y - 36, 6, fill=GOLD[1], stroke=GOLD[4], stroke_width=1.5)


def mountain(d, x, y, width, height, colors):
    d.path(f"M{x - width / 2} {y}Q{x - width * 0.32} {y - height * 0.3} {x - width * 0.2} {y - height * 0.74}Q{x - width * 0.1} {y - height * 1.04} {x + width * 0.04} {y - height * 0.96}"
           f"Q{x + width * 0.2} {y - height * 0.8} {x + width * 0.24} {y - height * 0.5}Q{x + width * 0.36} {y - height * 0.2} {x + width / 2} {y}Z", fill=d.down(*colors))


def sea_of_clouds(d, width, y, height, scale):
    """Rows of clouds, the nearest in front."""
    for row, color in enumerate(("#7ad8d0", "#3aa8b0", "#1a7a92", "#0c5478")):
        step = 118 * scale * (1 + row * 0.16)
        d.rect(0, y + row * height / 4 + 12 * scale, width, height, fill=color)
        for i in range(int(width / step) + 3):
            cloud(d, round((i - 0.5 + row * 0.37) * step), round(y + row * height / 4 + (i * 37 % 5 - 2) * 5 * scale), round(scale * (1.25 + row * 0.2), 2), color)


def heaven(width, height):
    """Pagodas, lanterns and a dragon above the clouds."""
    d = Drawing(width, height)
    upright = height > width
    cx, cy = width / 2, height * (0.3 if upright else 0.42)
    d.rect(0, 0, width, height, fill=d.down("#052848", "#0a5a7a", "#1aa8a0", "#a8f0c8"))
    d.circle(cx, cy, 560, fill=d.glow((0, "#fffbe0", 0.95), (0.3, "#ffeeb0", 0.55), (1, "#8affd8", 0)))
    rays(d, cx, cy, 900, 30, "#f4ffe8", 0.4)
    ground = height - (330 if upright else 150)
    if upright:
        for x, w, h in ((90, 360, 420), (640, 400, 480), (350, 420, 300)):
            mountain(d, x, ground + 40, w, h, ("#58ccc0", "#a0f0d4"))
        for x, y, floors, scale in ((104, ground + 20, 4, 1.05), (632, ground + 30, 4, 1.15)):
            with d.at(x, y, scale):
                pagoda(d, floors)
        serpent(d, [(760, 665), (620, 585), (690, 465), (600, 375), (480, 445), (360, 385)], 74, CRIMSON, d.down(GOLD[0], GOLD[2]))
        for x, y, size in ((96, 445, 30), (190, 525, 22), (246, 325, 17)):
            with d.at(x, y):
                pearl(d, size)
        with d.at(360, 355, 1.75):
            dragon_head(d, CRIMSON)
    else:
        for x, w, h in ((150, 420, 420), (420, 360, 300), (1180, 380, 330), (1420, 420, 460)):
            mountain(d, x, ground + 40, w, h, ("#58ccc0", "#a0f0d4"))
        # The board hides the middle, and a short window the outer 140 at each side.
        for x, y, floors, scale in ((206, ground + 16, 4, 0.9), (1354, ground + 16, 4, 0.9)):
            with d.at(x, y, scale):
                pagoda(d, floors)
        serpent(d, [(-60, 400), (60, 330), (150, 400), (230, 520), (390, 500), (420, 360), (320, 268)], 62, CRIMSON, d.down(GOLD[0], GOLD[2]))
        with d.at(306, 262, 1.4):
            dragon_head(d, CRIMSON)
        serpent(d, [(1620, 400), (1500, 330), (1410, 400), (1330, 520), (1170, 500), (1140, 360), (1240, 268)], 62, JADE, d.down(GOLD[0], GOLD[2]))
        with d.at(1254, 262, 1.4):
            dragon_head(d, JADE)
    for x, y, scale in ((width * 0.16, 92, 0.8), (width * 0.84, 74, 0.9), (width * 0.4, 40, 0.6), (width * 0.66, 128, 0.5)):
        cloud(d, round(x), y, scale, "#bff6e8", 0.75)
    sea_of_clouds(d, width, ground, 330 if upright else 150, 1.0)
    lamps = ((58, 300, 0.85), (142, 250, 0.55), (664, 262, 0.72)) if upright else ((186, 158, 0.62), (1374, 158, 0.62), (70, 190, 0.8), (1490, 190, 0.8))
    for x, y, scale in lamps:
        d.path(f"M{x} -5V{y - 50 * scale:.0f}", stroke=GOLD[3], stroke_width=3)
        with d.at(x, y, scale):
            lantern(d)
    return d


def dragon_over_clouds(d):
    d.rect(0, 0, 900, 420, fill=d.down("#032b4a", "#0a6a7c", "#1cb3a0", "#064a5e"))
    rays(d, 450, 250, 640, 28, "#e8fff6", 0.5)
    d.circle(450, 250, 300, fill=d.glow((0, "#fffbe0", 0.95), (0.5, "#8affd8", 0.4), (1, "#8affd8", 0)))
    for x, y, scale in ((96, 350, 0.95), (804, 350, 0.95)):
        with d.at(x, y, scale):
            pagoda(d, 3)
    serpent(d, [(250, 300), (160, 330), (150, 400), (330, 420), (560, 420), (740, 390), (760, 300), (650, 230), (520, 220)], 84, CRIMSON, d.down(GOLD[0], GOLD[2]))
    with d.at(450, 238, 1.75):
        with d.group(filter=d.relief(2.6, 0.6)):
            dragon_head(d, CRIMSON)
    for x, y, size in ((262, 286, 46), (642, 300, 46)):
        with d.at(x, y):
            pearl(d, size)
    with d.at(450, 372):
        pearl(d, 38)
    for x, y, scale in ((30, 400, 1.1), (190, 412, 1), (340, 418, 0.9), (560, 418, 0.9), (716, 412, 1), (872, 400, 1.1)):
        cloud(d, x, y, scale, "#1f9aa0")
    with d.at(450, 58, 1.5):
        title(d)


def main():
    heaven(1560, 720).save(f"{PACKAGE}/nopack/bg")
    heaven(720, 1560).save(f"{PACKAGE}/nopack/bg_v")
    key_art(dragon_over_clouds).save(f"{PACKAGE}/nopack/loading")
    for draw in (wheel, slice_light, hub, pointer):
        draw().save(f"{PACKAGE}/textures/wheel/{draw.__name__}")
    for draw in (frame, caption, held):
        draw().save(f"{PACKAGE}/textures/board/{draw.__name__}")
    light = ((0, "#041830"), (0.14, "#0a3a66"), (0.5, "#12588e"), (0.86, "#0a3a66"), (1, "#041830"))
    reel(CELL, ROWS, light, ("#020e24", 0.5, 0.12)).save(f"{PACKAGE}/textures/board/reel")
    logo(title).save(f"{PACKAGE}/textures/board/logo")
    win_frame(*CELL, EMERALD).save(f"{PACKAGE}/textures/board/win_frame")
    line(GOLD).save(f"{PACKAGE}/textures/board/line")


if __name__ == "__main__":
    main()
