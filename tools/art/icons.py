#!/usr/bin/python3
"""Draws the lobby's icons, 96 x 96 each, around (0, 0) within 84."""

import math

import parts
from drawing import Drawing, sector, star
from palette import BLUE, EMERALD, GOLD, GREEN, PINK, PURPLE, RED, YELLOW

LINE = {"stroke_width": 2.6, "stroke_linejoin": "round", "stroke_linecap": "round"}


def gift(d):
    d.path("M-30 -4H30V32Q30 38 24 38H-24Q-30 38 -30 32Z", fill=d.across(RED[3], RED[1], RED[2], RED[3]), stroke=RED[4], **LINE)
    d.rect(-35, -16, 70, 17, 5, fill=d.down(RED[0], RED[1], RED[2]), stroke=RED[4], **LINE)
    d.path("M-7 -16H7V38H-7Z", fill=d.across(GOLD[2], GOLD[0], GOLD[2]), stroke=GOLD[4], stroke_width=1.6)
    for side in (-1, 1):
        d.path(f"M0 -17Q{side * 8} -42 {side * 27} -38Q{side * 36} -24 0 -17Z", fill=d.down(GOLD[0], GOLD[1], GOLD[3]), stroke=GOLD[4], **LINE)
        d.path(f"M{side * 8} -23Q{side * 14} -33 {side * 23} -32", fill="none", stroke=GOLD[3], stroke_width=2.4, stroke_linecap="round")
    d.circle(0, -18, 7, fill=d.glow(GOLD[0], GOLD[2], GOLD[3], cx=0.4, cy=0.3, r=0.8), stroke=GOLD[4], **LINE)


def inbox(d):
    d.rect(-39, -26, 78, 56, 8, fill=d.down("#ffffff", "#e6ddfb", "#b9a4e6"), stroke="#3d2a7a", **LINE)
    d.path("M-36 28L-8 2M36 28L8 2", stroke="#8a74c4", stroke_width=2.6, stroke_linecap="round")
    d.path("M-38 -20Q-38 -26 -31 -26H31Q38 -26 38 -20L6 7Q0 12 -6 7Z", fill=d.down("#ffffff", "#d8c8f7"), stroke="#3d2a7a", **LINE)
    with d.at(0, 5, 0.52):
        parts.gold_star(d)


def wheel(d):
    d.shadow(0, 4, 43)
    d.circle(0, 0, 40, fill=d.down(GOLD[0], GOLD[1], GOLD[2], GOLD[3]), stroke=GOLD[4], **LINE)
    for i, colors in enumerate((RED, YELLOW, GREEN, BLUE, PURPLE, PINK, EMERALD, BLUE)):
        d.path(sector(0, 0, 0, 32, i * 45 - 112.5, i * 45 - 67.5), fill=d.glow(colors[1], colors[2], colors[3], cx=0.5, cy=0.5, r=0.8), stroke="#fff", stroke_width=1.4)
    for i in range(12):
        a = math.radians(i * 30 + 15)
        d.circle(36 * math.cos(a), 36 * math.sin(a), 2.2, fill="#fff", stroke=GOLD[4], stroke_width=0.6)
    d.circle(0, 0, 10.5, fill=d.glow(GOLD[0], GOLD[2], GOLD[3], cx=0.4, cy=0.3, r=0.8), stroke=GOLD[4], **LINE)
    d.path("M-10 -46H10L0 -25Z", fill=d.down(RED[1], RED[2], RED[3]), stroke=RED[4], **LINE)


def trophy(d):
    for side in (-1, 1):
        d.path(f"M{side * 22} -27H{side * 37}Q{side * 40} -2 {side * 15} 4", fill="none", stroke=GOLD[4], stroke_width=9.5, stroke_linejoin="round")
        d.path(f"M{side * 22} -27H{side * 37}Q{side * 40} -2 {side * 15} 4", fill="none", stroke=GOLD[2], stroke_width=5, stroke_linejoin="round")
    d.path("M-6 8H6L9 26H-9Z", fill=d.across(GOLD[3], GOLD[1], GOLD[3]), stroke=GOLD[4], **LINE)
    d.path("M-26 -38H26Q26 12 0 14Q-26 12 -26 -38Z", fill=d.across(GOLD[3], GOLD[1], GOLD[0], GOLD[2], GOLD[3]), stroke=GOLD[4], **LINE)
    d.rect(-23, 25, 46, 14, 4, fill=d.down(PURPLE[1], PURPLE[2], PURPLE[3]), stroke=PURPLE[4], **LINE)
    d.path(star(0, -14, 12, 5.8), fill="#fff", stroke=GOLD[3], stroke_width=2, stroke_linejoin="round")
    d.path("M-17 -33Q-17 -10 -9 2", fill="none", stroke="#fff", stroke_width=4, stroke_linecap="round", opacity=0.8)


def missions(d):
    d.rect(-31, -36, 62, 76, 8, fill=d.down(BLUE[1], BLUE[2], BLUE[3]), stroke=BLUE[4], **LINE)
    d.rect(-24, -27, 48, 60, 4, fill=d.down("#fff", "#e3ecfb"))
    d.rect(-14, -42, 28, 14, 5, fill=d.down(GOLD[0], GOLD[2], GOLD[3]), stroke=GOLD[4], **LINE)
    for i, done in enumerate((True, True, False)):
        y = -14 + i * 17
        d.rect(0, y - 2.5, 19, 5, 2.5, fill="#9fb2d6")
        if done:
            d.path(f"M-18 {y}L-13 {y + 5}L-5 {y - 6}", fill="none", stroke=GREEN[3], stroke_width=5, stroke_linecap="round", stroke_linejoin="round")
        else:
            d.circle(-12, y, 5, fill="none", stroke="#9fb2d6", stroke_width=3)


def chest(d, piece=parts.coin):
    wood, dark = d.down("#e08a3c", "#a4511c", "#6d2e0e"), "#3d1606"
    d.circle(0, -12, 40, fill=d.glow((0, "#fff3b0", 0.9), (0.5, "#ffc02e", 0.45), (1, "#ffc02e", 0)))
    d.path("M-38 -8Q-40 -36 -24 -38H24Q40 -36 38 -8Z", fill=wood, stroke=dark, **LINE)
    stamp = d.stamp(piece)
    for x, y, scale in ((-20, -8, 0.3), (20, -9, 0.3), (0, -13, 0.34), (-10, -4, 0.3), (11, -4, 0.32)):
        d.put(stamp, x, y, scale)
    d.path("M-40 -2H40L36 34Q36 38 31 38H-31Q-36 38 -36 34Z", fill=wood, stroke=dark, **LINE)
    d.rect(-42, -5, 84, 10, 4, fill=d.down(GOLD[0], GOLD[2], GOLD[3]), stroke=GOLD[4], stroke_width=2)
    for x in (-31, 23):
        d.path(f"M{x} 4H{x + 8}V37H{x}Z", fill=d.down(GOLD[1], GOLD[2], GOLD[3]), stroke=GOLD[4], stroke_width=1.6)
    d.rect(-9, -1, 18, 20, 5, fill=d.down(GOLD[0], GOLD[1], GOLD[3]), stroke=GOLD[4], **LINE)
    d.path("M0 5A3.4 3.4 0 0 1 1.6 11L2.4 15H-2.4L-1.6 11A3.4 3.4 0 0 1 0 5Z", fill=dark)


def piggy(d):
    skin, dark = d.down(PINK[0], PINK[1], "#e8559f"), PINK[4]
    for x in (-20, 15):
        d.rect(x, 20, 12, 17, 4, fill="#e8559f", stroke=dark, **LINE)
    d.path("M-35 -2Q-44 -8 -39 -14Q-33 -13 -35 -7", fill="none", stroke=dark, stroke_width=3, stroke_linecap="round")
    d.ellipse(-1, 6, 36, 26, fill=skin, stroke=dark, **LINE)
    d.path("M14 -16Q14 -32 28 -31Q32 -20 26 -10Z", fill=d.down(PINK[1], "#e8559f"), stroke=dark, **LINE)
    d.ellipse(33, 6, 9, 11, fill=PINK[1], stroke=dark, **LINE)
    for y in (2, 10):
        d.ellipse(34, y, 2, 2.6, fill=dark)
    d.circle(19, -2, 4.2, fill="#2a0416")
    d.circle(17.8, -3.4, 1.5, fill="#fff")
    d.path("M-18 -17Q-6 -22 8 -19", stroke=dark, fill="none", stroke_width=4.5, stroke_linecap="round")
    d.ellipse(-12, -6, 12, 5, fill="#fff", opacity=0.45, transform="rotate(-18 -12 -6)")
    with d.at(-5, -30, 0.42, -8):
        parts.coin(d)


def friends(d):
    for x, y, scale, colors, hair in ((17, -4, 0.86, BLUE, "#5a2c14"), (-12, 2, 1, PURPLE, "#f2a522")):
        with d.at(x, y, scale):
            d.path("M-27 37Q-28 10 0 10Q28 10 27 37Z", fill=d.down(colors[1], colors[2], colors[3]), stroke=colors[4], **LINE)
            d.circle(0, -10, 19, fill=d.down("#ffe6c4", "#ffc894"), stroke="#5a2c14", **LINE)
            d.path("M-19 -12Q-20 -33 1 -33Q22 -31 19 -10Q12 -22 -4 -21Q-14 -20 -19 -12Z", fill=hair, stroke="#5a2c14", **LINE)
            for side in (-1, 1):
                d.circle(side * 6.5, -9, 2.4, fill="#2a1208")
            d.path("M-5 -2Q0 3 5 -2", fill="none", stroke="#5a2c14", stroke_width=2.2, stroke_linecap="round")


def a_set(d):
    """The collections share a button."""
    import emblems  # which are made of these icons

    with d.at(-14, -7, 0.7):
        emblems.cards(d)
    with d.at(16, 1, 0.7):
        emblems.bag(d)


def main():
    for icon in (gift, inbox, wheel, trophy, missions, chest, piggy, friends, a_set):
        d = Drawing(96, 96)
        with d.at(48, 49):
            if icon is not wheel:
                d.ellipse(0, 39, 38, 6, fill=d.glow((0.3, "#000", 0.45), (1, "#000", 0)))
            icon(d)
        d.save(f"lobby/textures/lobby/icon_{icon.__name__}")


if __name__ == "__main__":
    main()
