#!/usr/bin/python3
"""Draws the slot "Night Circus": 5 x 3 cells of 170 x 160."""

import math

import parts
from drawing import number, star
from lettering import Lettering
from palette import BLUE, GOLD, GREEN, PINK, PURPLE, RED, YELLOW
from slot_parts import SERIF, banner, dark, enamel, halo, petals, symbol

PACKAGE = "theme_loading/theme102"
CELL = (170, 160)
PEARL = ("#ffffff", "#ffffff", "#d9dff0", "#a9b4d0", "#3b2f6f")
FUR = ("#fff0c0", "#ffd982", "#ffb648", "#e88a20", "#4a1408")


def letter(d, lettering, text, colors):
    top, bottom = lettering.reach(text, 1)
    height = min(108, 124 / (bottom - top))
    enamel(d, lettering.word(text, 0, (top + bottom) / -2 * height - 3, height), colors, PEARL, 108)


def juggling_balls(d):
    for x, y, r, turn, colors, mark in ((0, -39, 34, 8, YELLOW, RED), (-41, 32, 38, -14, RED, YELLOW), (42, 32, 38, 20, BLUE, YELLOW)):
        with d.at(x, y):
            d.circle(0, 2.5, r + 2.5, fill=colors[4])
            with d.group(clip_path=d.clip(f'<circle r="{r}"/>')):
                d.circle(0, 0, r, fill=d.glow(colors[0], colors[1], colors[2], colors[3], cx=0.36, cy=0.28, r=0.85))
                with d.at(0, 3, 1, turn):
                    d.path(star(0, 1, r * 0.55, r * 0.26), fill=d.down(mark[0], mark[1], mark[2]), stroke=mark[4], stroke_width=2.2, stroke_linejoin="round")
                    d.path(f"M{-2 * r} {number(-r * 1.02)}Q0 {number(-r * 0.52)} {2 * r} {number(-r * 1.02)}M{-2 * r} {number(r * 1.02)}Q0 {number(r * 0.52)} {2 * r} {number(r * 1.02)}",
                           fill="none", stroke="#fff", stroke_width=5, opacity=0.9)
                d.circle(0, 0, r, fill=d.glow((0.62, colors[4], 0), (1, colors[4], 0.75), cx=0.4, cy=0.34, r=0.72))
                d.path(f"M{number(-r * 0.5)} {number(r * 0.86)}Q{number(r * 0.5)} {number(r * 0.95)} {number(r * 0.84)} {number(r * 0.3)}", fill="none", stroke="#fff", stroke_width=3.5, stroke_linecap="round", opacity=0.45)
            d.ellipse(-r * 0.36, -r * 0.52, r * 0.36, r * 0.2, fill=d.down((0, "#fff", 1), (1, "#fff", 0.35)), transform=f"rotate(-32 {number(-r * 0.36)} {number(-r * 0.52)})")
    parts.sparkle(d, 26, -62, 9)


def kernel(d):
    """A popped one, 30 wide."""
    d.path("M-13 4Q-20 -6 -9 -10Q-8 -19 2 -16Q13 -18 13 -7Q20 2 10 8Q4 17 -4 11Q-14 13 -13 4Z", fill=d.glow("#ffffff", "#fff6cf", "#ffd877", cx=0.4, cy=0.3, r=0.8), stroke="#a8600c", stroke_width=2.2)
    d.path("M-5 -2Q0 -8 5 -2M-2 5Q4 6 7 0", fill="none", stroke="#f0a52c", stroke_width=2.4, stroke_linecap="round")


def popcorn(d):
    with d.at(0, 6, 0.9):
        pop = d.stamp(kernel)
        for x, y, turn, scale in ((-56, -66, 20, 0.75), (52, -70, -40, 0.75), (-2, -70, 0, 1.1), (-28, -58, 40, 1.2), (27, -58, -30, 1.2), (-48, -36, 10, 1.2), (48, -36, 70, 1.2), (0, -44, 90, 1.3),
                                  (-25, -32, 150, 1.25), (25, -32, -10, 1.25)):
            d.put(pop, x, y, scale, turn)
        body = "M-58 -24L-44 66Q0 80 44 66L58 -24Q0 -4 -58 -24Z"
        d.path(body, fill="#5a0413", transform="translate(0 4)", **dark(RED, 7))
        d.path(body, fill="#fff", **dark(RED, 6))
        with d.group(filter=d.relief(3, 0.5)):
            d.path(body, fill=d.down("#fff", "#ffe9dc"))
            for i in range(4):
                u, v = -0.86 + i * 0.5, -0.6 + i * 0.5
                low, high = (14, 3) if i in (1, 2) else (8, -2)
                d.path(f"M{number(u * 58)} {-17 + (6 if i in (1, 2) else 0)}L{number(u * 44)} {72 - (0 if i in (1, 2) else 3)}H{number(v * 44)}L{number(v * 58)} {-16 + (6 if i in (1, 2) else 0)}Z", fill=d.down(RED[1], RED[2], RED[3]))
        d.ellipse(0, 29, 27, 23, fill=d.down(GOLD[0], GOLD[2]), **dark(RED, 3.5))
        with d.at(0, 27, 0.68):
            parts.gold_star(d)


def lion(d):
    halo(d, 79, "#ffb63a", 0.7)
    for count, inner, outer, width, colors, turn in ((14, 30, 80, 25, ("#f2601e", "#c2301a"), 0), (14, 26, 70, 23, ("#ff9a2a", "#f0641a"), 13), (14, 22, 60, 21, ("#ffd24a", "#ff9a1e"), 0)):
        with d.group(filter=d.relief(2, 0.4, 0.4)):
            d.path(petals(count, inner, outer, width, turn), fill=d.down(*colors), **dark(FUR, 2.4))
    with d.at(0, 8, 1.24):
        for side in (-1, 1):
            d.circle(side * 31, -31, 12, fill=FUR[2], **dark(FUR, 2.5))
            d.circle(side * 30, -29, 6.5, fill="#d9506a")
        face = "M-37 -6Q-38 -38 0 -38Q38 -38 37 -6Q38 32 0 38Q-38 32 -37 -6Z"
        d.path(face, fill=FUR[3], **dark(FUR, 4.5))
        with d.group(filter=d.relief(3.4, 0.5)):
            d.path(face, fill=d.down("#ffe08a", "#ffc252", "#f79a2e"))
        for side in (-1, 1):
            with d.group(transform=f"scale({side} 1)"):
                d.path("M5 -4Q12 -16 27 -10Q26 2 15 4Q8 3 5 -4Z", fill="#fffdf0", **dark(FUR, 2.2))
                d.circle(15.5, -4.5, 6, fill=d.glow("#ffe45c", "#f08a12", "#7a2a04"))
                d.circle(15, -4.5, 3, fill="#1c0412")
                d.circle(13, -7, 1.9, fill="#fff")
                d.path("M3 -9Q13 -23 30 -15L28 -10Q14 -15 5 -5Z", fill="#8a3612", **dark(FUR, 1.5))
        d.path("M-13 22Q0 30 13 22Q15 43 0 45Q-15 43 -13 22Z", fill="#7a0a1c", **dark(FUR, 2.2))
        d.path("M-7 39Q0 33 7 39Q4 43.5 0 43.5Q-4 43.5 -7 39Z", fill="#ff7a8a")
        for side in (-1, 1):
            d.path(f"M{side * 9} 23L{side * 7} 32L{side * 4} 25Z", fill="#fff")
        with d.group(filter=d.relief(2.4, 0.4)):
            for side in (-1, 1):
                d.circle(side * 10.5, 16, 12.5, fill=d.down("#fffdf4", "#ffe6b8"))
        for side in (-1, 1):
            for x, y in ((10, 15), (15, 19), (8, 20)):
                d.circle(side * x, y, 1.2, fill="#a4521a")
        d.path("M-11 3Q0 -3 11 3Q9 13 0 15Q-9 13 -11 3Z", fill=d.down("#a8323a", "#4a0c14"), **dark(FUR, 1.5))
        d.ellipse(-3, 5, 4, 1.9, fill="#fff", opacity=0.7)
    with d.at(0, -52, 1.06):
        parts.crown(d)


def acrobat(d):
    halo(d, 79, "#ff7ad0", 0.75)
    with d.at(0, 9, 0.9):
        skin = ("#ffe9d2", "#ffcfa8", "#f5a97c", "#e08a5c", "#6a2a1a")
        d.circle(0, 2, 69, fill="none", stroke=GOLD[4], stroke_width=15)
        with d.group(filter=d.relief(2.2, 0.8)):
            d.circle(0, 2, 69, fill="none", stroke=d.slant(GOLD[0], GOLD[1], GOLD[2], GOLD[3]), stroke_width=10)
        for turn, length, colors in ((-56, 62, PINK), (56, 62, PINK), (-38, 72, BLUE), (38, 72, BLUE), (-19, 78, PINK), (19, 78, PINK), (0, 82, BLUE)):
            with d.at(0, -16, 1, turn):
                with d.group(filter=d.relief(2, 0.5)):
                    d.path(f"M-4 0Q-19 {number(-length * 0.62)} -7 {number(-length * 0.93)}Q0 {-length - 2} 7 {number(-length * 0.93)}Q19 {number(-length * 0.62)} 4 0Z", fill=d.down(colors[0], colors[1], colors[2], colors[3]), **dark(colors, 2.2))
                d.path(f"M0 -10V{number(-length * 0.9)}", stroke="#fff", stroke_width=1.8, opacity=0.7)
                d.circle(0, -length + 9, 4.6, fill=d.glow(GOLD[0], GOLD[2], GOLD[3]), stroke=colors[4], stroke_width=1.2)
        for width, color in ((21, skin[4]), (16, skin[1])):
            for side in (-1, 1):
                d.path(f"M{side * 21} 50Q{side * 54} 58 {side * 65} 22", fill="none", stroke=color, stroke_width=width, stroke_linecap="round", stroke_linejoin="round")
        d.path("M-32 80Q-34 46 -20 42Q0 56 20 42Q34 46 32 80Z", fill=d.down(PINK[1], PINK[2], PINK[3]), **dark(PINK, 3))
        for x, y in ((-20, 58), (-7, 66), (8, 60), (21, 66), (-16, 74), (2, 76), (17, 55)):
            parts.sparkle(d, x, y, 4.5, 0.9)
        d.path("M-9 26H9V44Q0 56 -9 44Z", fill=skin[2], **dark(skin, 2))
        d.path("M-19 44Q0 60 19 44", fill="none", stroke=GOLD[2], stroke_width=5, stroke_linecap="round")
        for side in (-1, 1):
            d.rect(side * 65 - 10, 10, 20, 19, 8, fill=skin[1], **dark(skin, 2.4))
            d.path("".join(f"M{side * 65 - 9} {y}H{side * 65 + 4}" for y in (15, 19.5, 24)), stroke=skin[4], stroke_width=1.5, opacity=0.6)
            d.rect(side * 60 - 7, 34, 15, 9, 4, fill=d.down(GOLD[0], GOLD[2]), transform=f"rotate({side * -24} {side * 60} 38)", **dark(GOLD, 1.6))
        with d.at(0, 3, 1.22):
            d.path("M-27 4Q-31 -32 0 -33Q31 -32 27 4Q24 14 19 10H-19Q-24 14 -27 4Z", fill=d.down("#7a3ac8", "#2f0f6a"), stroke="#1c0648", stroke_width=2.4)
            d.path("M-23 -8Q-22 -29 0 -29Q22 -29 23 -8Q23 17 0 27Q-23 17 -23 -8Z", fill=d.down(skin[0], skin[1], skin[2]), **dark(skin, 2.2))
            for side in (-1, 1):
                with d.group(transform=f"scale({side} 1)"):
                    d.path("M4.500 -3Q11 -11 18 -4Q12 2.500 4.500 -3Z", fill="#fff")
                    d.circle(11.3, -4, 3.9, fill=d.down("#12307a", "#2f9af0"))
                    d.circle(10.2, -5.4, 1.4, fill="#fff")
                    d.path("M4 -3.500Q11 -12 19 -4.500L23 -8M17 -6.500L21 -11", fill="none", stroke="#1c0648", stroke_width=2.5, stroke_linecap="round", stroke_linejoin="round")
                    d.path("M5 -13Q12 -18 19 -12", fill="none", stroke="#4a1a8a", stroke_width=2.3, stroke_linecap="round")
                    d.ellipse(15.5, 6, 5, 3.3, fill="#ff5a8a", opacity=0.5)
            d.path("M-2 3.500Q0 6 2 3.500", fill="none", stroke=skin[4], stroke_width=1.6, stroke_linecap="round")
            d.path("M-8.500 11Q-3 8.500 0 10Q3 8.500 8.500 11Q0 21 -8.500 11Z", fill="#e0123f", stroke="#7a0420", stroke_width=1.4, stroke_linejoin="round")
            d.path("M-6 11.500Q0 14 6 11.500Q0 12.500 -6 11.500Z", fill="#fff")
            d.path("M-25 -13Q-22 -29 0 -36Q22 -29 25 -13Q12 -25 0 -24Q-12 -25 -25 -13Z", fill=d.down(GOLD[0], GOLD[1], GOLD[2], GOLD[3]), **dark(GOLD, 2))
            d.ellipse(0, -29.5, 4.6, 5, fill=d.glow(PINK[0], PINK[2], PINK[3], cx=0.35, cy=0.3, r=0.8), **dark(PINK, 1.4))
            for x, y in ((-12, -25), (12, -25), (-19, -19.5), (19, -19.5)):
                d.circle(x, y, 2.2, fill=BLUE[0], stroke=BLUE[4], stroke_width=0.9)


def hat(d):
    halo(d, 79, "#ffd24a", 0.85)
    with d.at(4, 0, 0.95, 52):
        d.path("M0 -78V80", stroke="#07051a", stroke_width=13, stroke_linecap="round")
        d.path("M0 -78V80", stroke=d.across("#2a2448", "#8a82b8", "#1a1634", gradientUnits="userSpaceOnUse", x1=-4, x2=4), stroke_width=8, stroke_linecap="round")
        d.path("M0 66V81", stroke="#fff", stroke_width=8, stroke_linecap="round")
        with d.group(filter=d.relief(2.4, 0.9)):
            d.circle(0, -80, 12, fill=d.glow(GOLD[0], GOLD[2], GOLD[3], cx=0.4, cy=0.3, r=0.8), **dark(GOLD, 2))
    with d.at(-3, 6, 1.05, -10):
        d.ellipse(0, 38, 72, 21, fill=RED[4])
        with d.group(filter=d.relief(3, 0.9)):
            d.ellipse(0, 34, 70, 20, fill=d.down(GOLD[0], GOLD[2], GOLD[3]), stroke=GOLD[4], stroke_width=2)
        d.ellipse(0, 32, 63, 15.5, fill=d.across("#7a0616", "#ff4a3a", "#c8121f", "#5a0413"), stroke=RED[4], stroke_width=2)
        crown = "M-41 30L-49 -48Q0 -64 49 -48L41 30Q0 46 -41 30Z"
        d.path(crown, fill=RED[4], **dark(RED, 5))
        with d.group(filter=d.relief(3.6, 0.6)):
            d.path(crown, fill=d.across("#8a0818", "#ff5a44", "#e8202a", "#b00f1f", "#6a0514"))
        d.ellipse(0, -48.5, 48, 10.5, fill=d.down("#b81420", "#ff7a5a"), stroke=RED[4], stroke_width=2)
        with d.group(filter=d.relief(1.8, 0.9)):
            d.path("M-42.500 14L-45 -9Q0 7 45 -9L42.500 14Q0 30 -42.500 14Z", fill=d.down(GOLD[0], GOLD[1], GOLD[2], GOLD[3]), stroke=GOLD[4], stroke_width=2)
        d.path("M-34 -40L-28 -4", stroke="#fff", stroke_width=7, stroke_linecap="round", opacity=0.55)
        with d.at(0, 9, 0.82):
            d.path(star(0, 1, 25, 12), fill="#fff", stroke="#2a0a5e", stroke_width=9, stroke_linejoin="round")
            d.path(star(0, 1, 25, 12), fill=d.down("#fff", "#bfe8ff", "#5cc4ff"), stroke="#fff", stroke_width=3, stroke_linejoin="round")
    parts.sparkle(d, 46, -50, 13)
    parts.sparkle(d, -60, 22, 9)


def tent(d):
    """70 to each side, its floor at y = 0, 128 high."""
    count = 7
    for i in range(count):
        u, v = -1 + 2 * i / count, -1 + 2 * (i + 1) / count
        light = i % 2 == 1
        d.path(f"M{number(u * 66)} 0L{number(u * 62)} -56H{number(v * 62)}L{number(v * 66)} 0Z", fill=d.down("#fff6da", "#e8b878") if light else d.down(RED[2], "#8a0a1c"), stroke=RED[4], stroke_width=1.4)
    with d.group(filter=d.relief(3, 0.5)):
        for i in range(count):
            u, v = -1 + 2 * i / count, -1 + 2 * (i + 1) / count
            light = i % 2 == 1
            d.path(f"M0 -116Q{number(u * 26)} -76 {number(u * 72)} -58Q{number((u + v) * 36)} -40 {number(v * 72)} -58Q{number(v * 26)} -76 0 -116Z",
                   fill=d.down("#ffffff", "#ffe9b8") if light else d.down("#ff7a4a", RED[2], RED[3]), stroke=RED[4], stroke_width=1.6)
    edge = "M-72 -58" + "".join(f"Q{number((-1 + (2 * i + 1) / count) * 72)} -40 {number((-1 + 2 * (i + 1) / count) * 72)} -58" for i in range(count))
    d.path(edge, fill="none", stroke=GOLD[4], stroke_width=7, stroke_linejoin="round")
    d.path(edge, fill="none", stroke=d.down(GOLD[0], GOLD[2]), stroke_width=4, stroke_linejoin="round")
    d.path("M0 -114V-138", stroke=GOLD[4], stroke_width=6, stroke_linecap="round")
    d.path("M0 -114V-138", stroke=GOLD[1], stroke_width=3, stroke_linecap="round")
    d.path("M1 -138Q12 -146 28 -136Q14 -131 1 -125Z", fill=d.down(BLUE[1], BLUE[3]), **dark(BLUE, 1.8))


def wild(d, lettering):
    halo(d, 79, "#ffe27a", 1)
    with d.at(0, 64, 1.02):
        tent(d)
    with d.at(0, 46):
        banner(d, lettering, "WILD", 148, 50, PURPLE)


def ticket(d, width, height, paint, edge):
    """With a bite out of each end."""
    w, h = width / 2, height / 2
    shape = f"M{-w} {-h}H{w}V-12A12 12 0 0 0 {w} 12V{h}H{-w}V12A12 12 0 0 0 {-w} -12Z"
    d.path(shape, fill=edge, stroke=edge, stroke_width=7, stroke_linejoin="round", transform="translate(0 3.500)")
    with d.group(filter=d.relief(2.6, 0.8)):
        d.path(shape, fill=paint, stroke=paint, stroke_width=3, stroke_linejoin="round")


def scatter(d, lettering):
    halo(d, 79, "#7affea", 0.85)
    with d.at(4, -30, 1, 16):
        ticket(d, 126, 66, d.down(PINK[1], PINK[2], PINK[3]), PINK[4])
    with d.at(0, 9, 1, -8):
        ticket(d, 152, 92, d.slant(GOLD[0], GOLD[1], GOLD[2], GOLD[1], GOLD[2], GOLD[3]), GOLD[4])
        d.path("M-60 -36H60V36H-60Z", fill="none", stroke=RED[3], stroke_width=2.6, stroke_dasharray="7 4")
        outlines = lettering.word("FREE", 0, -8, 39, 1, width=118)
        d.path(outlines, fill="#fff", stroke=RED[4], stroke_width=9, stroke_linejoin="round", transform="translate(0 2)")
        with d.group(filter=d.relief(1.4, 0.6)):
            d.path(outlines, fill=d.down("#ff7a4a", RED[2], "#c8121f"), stroke="#fff", stroke_width=2.4, stroke_linejoin="round")
        d.path(lettering.word("SPINS", 0, 25, 14, 2), fill=RED[4])
        for side in (-1, 1):
            d.path(star(side * 45, 25, 9, 4.2), fill=RED[2], stroke=RED[4], stroke_width=1.5)
    parts.sparkle(d, 58, -44, 14)
    parts.sparkle(d, -62, 38, 10)


def drum(d, colors=BLUE):
    """60 to each side, 92 high, seen a little from above."""
    d.path("M-60 -30V36A60 19 0 0 0 60 36V-30Z", fill=colors[4], **dark(colors, 7))
    with d.group(filter=d.relief(3, 0.5)):
        d.path("M-60 -30V36A60 19 0 0 0 60 36V-30Z", fill=d.across(colors[3], colors[1], colors[2], colors[3], colors[4]))
    zigzag = "M-60 -20"
    for i in range(1, 9):
        x = -60 + i * 15
        zigzag += f"L{x} {number((26 if i % 2 else -24) + 17 * math.sqrt(max(0, 1 - (x / 60) ** 2)))}"
    d.path(zigzag, fill="none", stroke=colors[4], stroke_width=6.5, stroke_linejoin="round")
    d.path(zigzag, fill="none", stroke="#fff", stroke_width=3.4, stroke_linejoin="round")
    for y, start in ((36, "M-62"), (-26, "M-62")):
        band = f"{start} {y - 8}V{y + 4}A62 19 0 0 0 62 {y + 4}V{y - 8}A62 19 0 0 1 -62 {y - 8}Z"
        with d.group(filter=d.relief(1.8, 0.9)):
            d.path(band, fill=d.across(GOLD[3], GOLD[1], GOLD[0], GOLD[2], GOLD[3]), stroke=GOLD[4], stroke_width=2)
    d.ellipse(0, -34, 62, 19, fill=d.down(GOLD[1], GOLD[3]), stroke=GOLD[4], stroke_width=2.4)
    d.ellipse(0, -34, 54, 14.5, fill=d.glow("#ffffff", "#fff4d8", "#e8c890", cy=0.4), stroke=GOLD[4], stroke_width=1.6)


def sticks(d):
    for side in (-1, 1):
        with d.at(side * 4, -40, 1, side * 52):
            for width, color in ((11, "#4a1c04"), (6.5, "#f2b566")):
                d.path("M0 12V-45", stroke=color, stroke_width=width, stroke_linecap="round")
            d.ellipse(0, 12, 9, 11, fill=d.glow("#fff", RED[1], RED[3], cx=0.35, cy=0.3, r=0.8), stroke=RED[4], stroke_width=2.4)


def bonus(d, lettering):
    halo(d, 79, "#6ac8ff", 0.95)
    with d.at(0, 4, 1.1):
        drum(d)
        sticks(d)
    with d.at(0, 53):
        banner(d, lettering, "BONUS", 152, 42, RED)


def symbols():
    serif, display = Lettering(SERIF), Lettering()
    for number_, (text, colors) in enumerate((("J", GREEN), ("Q", BLUE), ("K", YELLOW), ("A", PINK)), 1):
        symbol(PACKAGE, number_, CELL, letter, serif, text, colors)
    for number_, draw in enumerate((juggling_balls, popcorn, lion, acrobat, hat), 5):
        symbol(PACKAGE, number_, CELL, draw)
    for number_, draw in enumerate((wild, scatter, bonus), 10):
        symbol(PACKAGE, number_, CELL, draw, display)


if __name__ == "__main__":
    symbols()
