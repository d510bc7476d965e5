#!/usr/bin/python3
"""Draws what surrounds the reels of "Night Circus": the machine, the places it stands at, the drums of its bonus game."""

import math

import parts
from cards import big_top
from drawing import Drawing, number, sector, star
from lettering import Lettering
from palette import BLUE, GOLD, GREEN, PINK, PURPLE, RED, YELLOW
from scenery import bulbs, lights, rays
from slot_circus import CELL, PACKAGE, drum, sticks
from slot_parts import SERIF, dark, enamel, line, machine, opening, win_frame

COLUMNS, ROWS = 5, 3


def reel():
    width, height = CELL[0], CELL[1] * ROWS
    d = Drawing(width, height)
    d.rect(0, 0, width, height, fill=d.down((0, "#150844"), (0.16, "#32188a"), (0.5, "#4a2ab0"), (0.84, "#32188a"), (1, "#150844")))
    d.rect(0, 0, width, height, fill=d.across((0, "#0a0428", 0.55), (0.12, "#0a0428", 0), (0.88, "#0a0428", 0), (1, "#0a0428", 0.55)))
    for x in (0, width - 2):
        d.rect(x, 0, 2, height, fill=d.down(GOLD[3], GOLD[1], GOLD[3]))
    return d


def logo(text="NIGHT CIRCUS"):
    d = Drawing(420, 90)
    lettering = Lettering(SERIF)
    d.ellipse(210, 45, 208, 44, fill=d.glow((0, "#ff9ae8", 0.55), (0.6, "#b04af0", 0.3), (1, "#b04af0", 0)))
    colors = (GOLD[0], GOLD[0], GOLD[1], GOLD[2], "#3a0a5e")
    enamel(d, lettering.word(text, 210, 45, 40, 1, width=396), colors, ("#ffffff", "#ff9ad8", "#f0439f", "#c01c78", "#3a0a5e"), 46)
    for x, y, size in ((20, 22, 10), (398, 70, 9), (214, 14, 7)):
        parts.sparkle(d, x, y, size)
    return d


def wheel(d, radius, colors):
    """A big wheel with lamps, on its legs; (0, 0) is its hub."""
    line = {"fill": "none", "stroke": colors[3], "stroke_linecap": "round"}
    d.path(f"M0 0L{number(-radius * 0.5)} {number(radius * 1.35)}M0 0L{number(radius * 0.5)} {number(radius * 1.35)}", stroke_width=9, **line)
    at = [(math.cos(math.radians(i * 30 + 8)), math.sin(math.radians(i * 30 + 8))) for i in range(12)]
    d.path("".join(f"M0 0L{number(x * radius)} {number(y * radius)}" for x, y in at), stroke_width=3, **line)
    for r, width in ((1, 7), (0.8, 3), (0.3, 4)):
        d.circle(0, 0, radius * r, stroke_width=width, **line)
    for i, (x, y) in enumerate(at):
        cabin = (RED, YELLOW, BLUE, PINK)[i % 4]
        with d.at(x * radius, y * radius + 9):
            d.path("M-13 -6Q0 -20 13 -6V4Q13 13 0 13Q-13 13 -13 4Z", fill=d.down(cabin[1], cabin[3]), stroke=cabin[4], stroke_width=2)
            d.path("M-9 -5H9V2H-9Z", fill="#fff6c8", opacity=0.9)
    bulbs(d, [(x * radius * k, y * radius * k) for x, y in at for k in (0.42, 0.62, 0.8)], 2.6)
    d.circle(0, 0, 15, fill=d.glow(GOLD[0], GOLD[2], GOLD[3]), stroke=GOLD[4], stroke_width=2)


def garland(d, x0, y0, x1, y1, sag, count, size=4.0):
    """Lamps on a wire."""
    points = [(x0 + (x1 - x0) * i / count, y0 + (y1 - y0) * i / count + sag * 4 * (i / count) * (1 - i / count)) for i in range(count + 1)]
    d.path("M" + "L".join(f"{number(x)} {number(y - size)}" for x, y in points), fill="none", stroke="#0a0428", stroke_width=2)
    bulbs(d, points, size)


def balloons(d, colors):
    for x, y, size, (light, upper, middle, lower, edge) in colors:
        d.path(f"M{x} {y + size}Q{x + 14} {y + size * 3} {x - 6} {y + size * 5}", fill="none", stroke="#fff", stroke_width=1.6, opacity=0.5)
        d.path(f"M{x - 6} {number(y + size * 1.3)}L{x} {number(y + size * 1.08)}L{x + 6} {number(y + size * 1.3)}Z", fill=lower)
        d.ellipse(x, y, size, number(size * 1.18), fill=d.glow(light, upper, middle, lower, cx=0.35, cy=0.28, r=0.8))
        d.ellipse(x - size * 0.35, y - size * 0.5, size * 0.2, size * 0.3, fill="#fff", opacity=0.6)


def fairground():
    d = Drawing(1560, 720)
    d.rect(0, 0, 1560, 720, fill=d.down("#080636", "#22148a", "#6a2cc0", "#b8439a"))
    d.circle(1290, 120, 170, fill=d.glow((0, "#fff6cc", 0.75), (0.4, "#fff0b0", 0.3), (1, "#fff0b0", 0)))
    d.circle(1290, 120, 62, fill=d.glow("#fffdf0", "#ffeeb0", "#f5cf78", cx=0.4, cy=0.35, r=0.7))
    for x, y, r in ((1270, 104, 11), (1310, 132, 15), (1288, 150, 7)):
        d.circle(x, y, r, fill="#e8bd62", opacity=0.4)
    seed = 11
    for i in range(60):
        seed = (seed * 1103515245 + 12345) % 2**31
        parts.sparkle(d, (seed >> 8) % 1560, (seed >> 4) % 330, 2 + (seed >> 12) % 6, 0.8)
    for x, turn in ((120, 20), (420, -14), (1140, 14), (1440, -20)):
        with d.at(x, 720, 1, turn):
            d.path("M-10 0L-110 -900H110L10 0Z", fill=d.down((0, "#ffd9f4", 0), (1, "#ffd9f4", 0.3)))
    with d.at(1392, 372):
        wheel(d, 168, PURPLE)
    d.path("M0 560Q390 500 780 560Q1170 500 1560 560V720H0Z", fill=d.down("#5a1f96", "#1c0a4e"))
    for x, y, scale in ((175, 590, 1.9), (400, 600, 1.1), (1180, 600, 1.15)):
        d.ellipse(x, y - 60 * scale, 170 * scale, 130 * scale, fill=d.glow((0, "#ffb04a", 0.5), (1, "#ff7a8a", 0)))
        with d.at(x, y, scale):
            big_top(d)
    d.path("M0 610Q390 570 780 620Q1170 570 1560 610V720H0Z", fill=d.down("#7a2a9e", "#2a0e5e"))
    garland(d, -10, 70, 780, 40, 90, 26, 5)
    garland(d, 780, 40, 1570, 70, 90, 26, 5)
    balloons(d, ((60, 250, 26, RED), (104, 214, 24, YELLOW), (330, 190, 22, BLUE), (1500, 560, 26, PINK), (1462, 596, 24, BLUE), (1228, 268, 20, GREEN)))
    return d


def ring():
    """Inside the big top, with all lamps on."""
    d = Drawing(1560, 720)
    d.rect(0, 0, 1560, 720, fill=d.down("#04103a", "#0c3a8e", "#1478b8"))
    for i in range(-9, 9):
        d.path(f"M780 -160L{780 + i * 130} 470H{780 + (i + 1) * 130}Z", fill=d.down("#0a2a7a", "#1a58b8") if i % 2 else d.down("#0f4a9e", "#3aa8e8"), opacity=0.75)
    seats = "".join(f"M{x} {y}a13 15 0 1 1 26 0v24h-26Z" for row, y in enumerate((446, 474, 502)) for x in range(-10 + row % 2 * 17, 1570, 34))
    d.rect(0, 430, 1560, 130, fill=d.down((0, "#03082a", 0), (0.4, "#03082a", 0.8), (1, "#03082a", 0.9)))
    d.path(seats, fill="#071450", stroke="#2a6ac8", stroke_width=1.4)
    d.path("M0 520Q780 470 1560 520V720H0Z", fill=d.down("#b8123f", "#5a0430"))
    d.path("M0 520Q780 470 1560 520", fill="none", stroke=GOLD[4], stroke_width=14)
    d.path("M0 520Q780 470 1560 520", fill="none", stroke=d.down(GOLD[0], GOLD[2]), stroke_width=8)
    for i in range(13):
        x = 60 + i * 120
        with d.at(x, 556 - 50 * 4 * (x / 1560) * (1 - x / 1560) * 0.5, 0.62):
            parts.gold_star(d)
    d.path("M0 600Q780 540 1560 600V720H0Z", fill=d.down("#ffb84a", "#b8541a"))
    for x, turn, color in ((60, -26, "#fff3b0"), (330, -10, "#8ff0ff"), (1230, 10, "#8ff0ff"), (1500, 26, "#fff3b0")):
        with d.at(x, -30, 1, turn):
            d.path("M-16 0L-150 800H150L16 0Z", fill=d.down((0, color, 0.75), (0.5, color, 0.3), (1, color, 0.05)))
        d.ellipse(x + turn * -13, 660, 190, 40, fill=d.glow((0, "#fff6d0", 0.7), (1, "#fff6d0", 0)))
    for x in (60, 330, 1230, 1500):
        d.circle(x, -4, 34, fill=d.glow("#fff", "#fff3b0", "#ffb52a"), stroke="#04103a", stroke_width=7)
    garland(d, -10, 36, 780, 20, 60, 26, 5)
    garland(d, 780, 20, 1570, 36, 60, 26, 5)
    return d


def curtain(d, side):
    """Hangs at one side of a stage, 300 wide at its top."""
    with d.group(transform=f"translate({780 + side * 780} 0) scale({-side} 1)"):
        for i in range(6):
            x, u = i * 50, i * 26
            d.path(f"M{x} 0H{x + 52}Q{x + 40} 300 {u + 28} 430Q{u + 34} 560 {u + 50} 720H{u}Q{u - 4} 560 {u} 430Q{x} 300 {x} 0Z", fill=d.across("#5a0418", "#e0243c", "#a80c28", "#4a0214"))
        d.path("M-4 414Q80 452 168 424L166 446Q80 474 -4 436Z", fill=d.down(GOLD[0], GOLD[2], GOLD[3]), stroke=GOLD[4], stroke_width=2)


def stage():
    d = Drawing(1560, 720)
    d.rect(0, 0, 1560, 720, fill=d.down("#2a0a5e", "#6a1f9e", "#c23a8a"))
    rays(d, 780, 420, 900, 28, "#ffd0f0", 0.5)
    d.circle(780, 380, 520, fill=d.glow((0, "#fff0c0", 0.7), (0.5, "#ff9ad0", 0.3), (1, "#ff9ad0", 0)))
    lights(d, 7, 24, (240, 60, 1320, 420), (12, 40))
    d.path("M0 560H1560V720H0Z", fill=d.down("#c9702a", "#6a2a0c"))
    d.path("".join(f"M{780 + i * 90} 560L{780 + i * 190} 720" for i in range(-12, 13)), stroke="#4a1a06", stroke_width=3, opacity=0.6)
    d.ellipse(780, 640, 620, 70, fill=d.glow((0, "#fff0c0", 0.65), (1, "#fff0c0", 0)))
    for side in (-1, 1):
        curtain(d, side)
    for i in range(10):
        x = i * 156
        d.path(f"M{x} -4H{x + 156}V40Q{x + 78} 128 {x} 40Z", fill=d.down("#7a0620", "#e0243c", "#8a0a22"), stroke="#3a0210", stroke_width=2)
        d.path(f"M{x} 40Q{x + 78} 128 {x + 156} 40", fill="none", stroke=d.down(GOLD[1], GOLD[3]), stroke_width=8)
    bulbs(d, [(39 + i * 78, 706) for i in range(20)], 9)
    return d


def main():
    fairground().save(f"{PACKAGE}/nopack/bg")
    ring().save(f"{PACKAGE}/nopack/bg_free")
    stage().save(f"{PACKAGE}/nopack/bonus_bg")
    machine((COLUMNS, ROWS), CELL, RED).save(f"{PACKAGE}/textures/board/frame")
    reel().save(f"{PACKAGE}/textures/board/reel")
    logo().save(f"{PACKAGE}/textures/board/logo")
    win_frame(*CELL).save(f"{PACKAGE}/textures/board/win_frame")
    line(GOLD).save(f"{PACKAGE}/textures/board/line")


if __name__ == "__main__":
    main()
