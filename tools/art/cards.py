#!/usr/bin/python3
"""Draws the pictures of the slot games, 250 x 340 each, and what lies over them: frame, lock, signs."""

import math

import parts
from drawing import Drawing, number, polygon, star
from lettering import Lettering
from palette import BLUE, GOLD, GREEN, RED, YELLOW
from scenery import bulbs, rays

WIDTH, HEIGHT, RADIUS = 250, 340, 24


def seven(d, lettering):
    """70 high."""
    outline = lettering.word("7", 0, 0, 62)
    d.path(outline, fill="#4b0410", stroke="#4b0410", stroke_width=8, stroke_linejoin="round", transform="translate(0 2)")
    d.path(outline, fill=d.down("#ff9a6a", "#f0281e", "#a80c14"), stroke=d.down(GOLD[0], GOLD[2]), stroke_width=3, stroke_linejoin="round")


def bell(d):
    d.path("M-26 18Q-18 10 -17 -6Q-15 -25 0 -26Q15 -25 17 -6Q18 10 26 18Z", fill=d.slant(GOLD[0], GOLD[1], GOLD[2], GOLD[3]),
           stroke=GOLD[4], stroke_width=3, stroke_linejoin="round")
    d.circle(0, 23, 6.5, fill=GOLD[3], stroke=GOLD[4], stroke_width=2.5)
    d.rect(-27, 15, 54, 7, 3.5, fill=d.down(GOLD[0], GOLD[2]), stroke=GOLD[4], stroke_width=2.5)
    d.circle(0, -29, 4.5, fill=GOLD[2], stroke=GOLD[4], stroke_width=2.5)
    d.path("M-10 8Q-9 -14 0 -19", fill="none", stroke="#fff", stroke_width=4, stroke_linecap="round", opacity=0.8)


def cherries(d):
    d.path("M-12 12Q-8 -14 12 -26Q14 -8 16 10", fill="none", stroke="#2f7a16", stroke_width=4, stroke_linecap="round")
    d.path("M12 -26Q-6 -38 -18 -24Q-4 -14 12 -26Z", fill=d.down(GREEN[1], GREEN[3]), stroke="#14520c", stroke_width=2)
    for x, y in ((-13, 15), (16, 17)):
        d.circle(x, y, 14, fill=d.glow("#ff9d8a", "#ee2430", "#8c0716", cx=0.38, cy=0.32, r=0.75), stroke="#5a0410", stroke_width=2.5)
        d.ellipse(x - 4, y - 5, 4, 3, fill="#fff", opacity=0.85)


def slot_machine(d, lettering):
    """A golden machine, 190 wide, 240 high."""
    d.ellipse(0, 118, 108, 16, fill=d.glow((0.5, "#000", 0.5), (1, "#000", 0)))
    d.path("M88 -6H104V-58", fill="none", stroke="#6c7390", stroke_width=9, stroke_linejoin="round")
    d.path("M88 -6H104V-58", fill="none", stroke="#dfe5f5", stroke_width=4, stroke_linejoin="round")
    d.circle(104, -66, 12, fill=d.glow("#ffb09a", "#ee2430", "#86061a", cx=0.35, cy=0.3, r=0.8), stroke="#4b0410", stroke_width=2)
    d.path("M-62 -70A62 52 0 0 1 62 -70Z", fill=d.down(GOLD[0], GOLD[2], GOLD[3]), stroke=GOLD[4], stroke_width=3)
    d.path("M-50 -71A50 41 0 0 1 50 -71Z", fill=d.down(RED[1], RED[2], RED[3]), stroke=GOLD[4], stroke_width=1.5)
    with d.at(0, -89, 0.62):
        parts.gold_star(d)
    d.path("M-84 -60Q-84 -74 -70 -74H70Q84 -74 84 -60V54H-84Z", fill=d.across(GOLD[4], GOLD[2], GOLD[0], GOLD[2], GOLD[3], GOLD[4]), stroke=GOLD[4], stroke_width=3)
    d.path("M-84 54H84L94 112Q94 118 88 118H-88Q-94 118 -94 112Z", fill=d.down("#c22a69", "#8d1450", "#4c0a33"), stroke=GOLD[4], stroke_width=3)
    d.rect(-74, -62, 148, 104, 10, fill="#3b0a12")
    for x, symbol in ((-47, 0), (0, 0), (47, 0)):
        d.rect(x - 21.5, -55, 43, 90, 5, fill=d.down("#8f86a8", "#fff", "#fff", "#8f86a8"))
        with d.at(x, -10, 0.68):
            seven(d, lettering)
    d.rect(-74, -62, 148, 40, 10, fill=d.down((0, "#fff", 0.5), (1, "#fff", 0.05)))
    d.path("M-74 -10H74", stroke="#ff3b2a", stroke_width=1.6, opacity=0.7)
    for x, colors in ((-52, YELLOW), (-17, GREEN), (18, BLUE)):
        d.rect(x - 13, 62, 27, 12, 5, fill=d.down(colors[1], colors[2], colors[4]), stroke=GOLD[4], stroke_width=1.5)
    d.circle(58, 68, 12, fill=d.glow("#ffc0a8", RED[2], RED[3], cx=0.4, cy=0.3, r=0.7), stroke=d.down(GOLD[0], GOLD[3]), stroke_width=3)
    d.rect(-58, 84, 116, 24, 8, fill="#1c0412", stroke=GOLD[3], stroke_width=2.5)
    bulbs(d, [(-79, -56 + i * 21) for i in range(6)] + [(79, -56 + i * 21) for i in range(6)], 2.8)


def ground(d, *colors):
    d.rect(0, 0, WIDTH, HEIGHT, RADIUS, fill=d.down(*colors))


def clipped(d):
    return d.group(clip_path=d.clip(f'<rect width="{WIDTH}" height="{HEIGHT}" rx="{RADIUS}"/>'))


def golden_reels(lettering):
    d = Drawing(WIDTH, HEIGHT)
    with clipped(d):
        ground(d, "#7a0d2a", "#d6321e", "#ff9c1c", "#8f1530")
        rays(d, 125, 150, 260, 16, "#fff0a0", 0.75, 6)
        d.circle(125, 150, 130, fill=d.glow((0, "#fff6c0", 0.9), (1, "#ffb52a", 0)))
        with d.at(122, 142, 0.98):
            slot_machine(d, lettering)
        coin = d.stamp(parts.coin)
        for x, y, turn, scale in ((20, 262, -20, 0.7), (62, 276, 10, 0.8), (112, 282, -8, 0.85), (163, 279, 14, 0.85), (210, 268, -14, 0.8),
                                  (240, 252, 20, 0.6), (36, 300, 12, 0.95), (90, 308, -12, 1), (146, 310, 8, 1), (202, 303, -18, 0.95),
                                  (34, 52, -18, 0.52), (216, 40, 16, 0.6), (222, 176, 30, 0.42), (24, 170, -30, 0.4)):
            d.put(coin, x, y, scale, turn)
        for x, y, size in ((70, 30, 10), (188, 74, 8), (40, 120, 7), (150, 22, 6)):
            parts.sparkle(d, x, y, size)
    return d


def lion(d):
    """A lion's head with a top hat, 130 wide."""
    for count, radius, colors, turn in ((13, 60, ("#b3461a", "#7a2410"), 0), (13, 50, ("#f58a2a", "#c2501a"), 14)):
        petals = ""
        for i in range(count):
            a = math.radians(turn + i * 360 / count)
            x, y = math.cos(a), math.sin(a)
            petals += (f"M{number(18 * -y)} {number(18 * x)}Q{number(radius * x + 16 * -y)} {number(radius * y + 16 * x)} {number(radius * 1.12 * x)} {number(radius * 1.12 * y)}"
                       f"Q{number(radius * x - 16 * -y)} {number(radius * y - 16 * x)} {number(-18 * -y)} {number(-18 * x)}Z")
        d.path(petals, fill=d.down(*colors), stroke="#4a1408", stroke_width=2, stroke_linejoin="round")
    for side in (-1, 1):
        d.circle(side * 31, -30, 13, fill="#f2a24a", stroke="#4a1408", stroke_width=2.5)
        d.circle(side * 31, -29, 7, fill="#d9607a")
    d.path("M-38 -6Q-38 -38 0 -38Q38 -38 38 -6Q38 34 0 38Q-38 34 -38 -6Z", fill=d.down("#ffdf8e", "#ffbf55", "#f29a35"), stroke="#4a1408", stroke_width=2.5)
    for side in (-1, 1):
        d.ellipse(side * 15, -5, 8.5, 10, fill="#fff", stroke="#4a1408", stroke_width=2)
        d.circle(side * 13.5, -3, 5.6, fill=d.down("#4a1408", "#a4521a"))
        d.circle(side * 13.5 - 2, -5.4, 2.2, fill="#fff")
        d.path(f"M{side * 5} -20Q{side * 15} -26 {side * 26} -17", fill="none", stroke="#8a3612", stroke_width=4.5, stroke_linecap="round")
        d.circle(side * 29, 12, 6, fill="#ff8a6a", opacity=0.55)
    d.path("M-9 27Q0 33 9 27Q10 41 0 42Q-10 41 -9 27Z", fill="#6a1020", stroke="#4a1408", stroke_width=2)
    d.ellipse(0, 38, 5, 3.2, fill="#ff7a8a")
    for side in (-1, 1):
        d.circle(side * 10, 19, 12.5, fill=d.down("#fff8e6", "#ffe3b0"), stroke="#c98238", stroke_width=1.2)
        for x, y in ((9, 17), (14, 21), (8, 23)):
            d.circle(side * x, y, 1.1, fill="#a4521a")
    d.path("M-10 7Q0 2 10 7Q8 15 0 17Q-8 15 -10 7Z", fill="#6a1f1a")
    d.ellipse(-3, 8, 3.5, 1.8, fill="#fff", opacity=0.6)
    with d.at(8, -42, 1, 9):
        d.ellipse(0, 2, 36, 8.5, fill="#2a0a5e", stroke="#16053a", stroke_width=2)
        d.path("M-23 0L-27 -38Q0 -46 27 -38L23 0Q0 8 -23 0Z", fill=d.across("#4b1d9e", "#9a5cf0", "#5a25b8", "#3a1180"), stroke="#16053a", stroke_width=2)
        d.path("M-23.6 -5L-25 -17Q0 -9 25 -17L23.6 -5Q0 3 -23.6 -5Z", fill=d.down(GOLD[0], GOLD[2], GOLD[3]))
        d.path(star(0, -8, 8, 3.8), fill="#fff", stroke=GOLD[4], stroke_width=1.2)


def podium(d):
    """A drum to sit on, with the lion's paws on its edge; 130 wide."""
    d.path("M-60 -12L-70 40H70L60 -12Z", fill=d.across("#8d0f2c", "#ee3b46", "#c21a3a", "#7a0c28"))
    for x in (-42, 0, 42):
        d.path(star(x, 16, 13, 6), fill=d.down(GOLD[0], GOLD[2]))
    d.ellipse(0, -12, 62, 10, fill=d.down("#ffe9a0", "#f2a522"), stroke=GOLD[4], stroke_width=2)
    for side in (-1, 1):
        d.path(f"M{side * 18} -8Q{side * 16} -30 {side * 30} -30Q{side * 45} -30 {side * 42} -8Q{side * 30} -1 {side * 18} -8Z", fill=d.down("#ffdf8e", "#f29a35"), stroke="#4a1408", stroke_width=2.5)
        d.path(f"M{side * 26} -6V-14M{side * 34} -6V-14", stroke="#4a1408", stroke_width=2, stroke_linecap="round")


def big_top(d):
    """A striped tent, 230 wide, 190 high; (0, 0) is its middle on the ground."""
    stripes = 9
    for i in range(stripes):
        u, v = -1 + 2 * i / stripes, -1 + 2 * (i + 1) / stripes
        light = i % 2 == 0
        d.path(f"M{number(u * 112)} 0L{number(u * 104)} -84H{number(v * 104)}L{number(v * 112)} 0Z",
               fill=d.down("#f2e2ff", "#b79ae8") if light else d.down("#8a2fd0", "#4a128c"))
        d.path(f"M0 -178Q{number(u * 46)} -112 {number(u * 114)} -88Q{number((u + v) * 57)} -66 {number(v * 114)} -88Q{number(v * 46)} -112 0 -178Z",
               fill=d.down("#ffffff", "#d9c2ff") if light else d.down("#c255ff", "#7423c4"), stroke="#3a0f78", stroke_width=1)
    edge = "".join(f"{'M' if i == 0 else ''}{number(-114 + i * 228 / stripes)} -88Q{number(-114 + (i + 0.5) * 228 / stripes)} -66 " for i in range(stripes))
    d.path(edge + "114 -88", fill="none", stroke=d.down(GOLD[0], GOLD[2]), stroke_width=4)
    d.path("M-30 0Q-26 -46 0 -66Q26 -46 30 0Z", fill=d.glow("#fff3b0", "#ffb02e", "#d9481c", cy=0.7, r=0.7), stroke=GOLD[3], stroke_width=3)
    d.path("M0 -176V-204", stroke=GOLD[2], stroke_width=3.5, stroke_linecap="round")
    d.path("M1 -204Q14 -212 30 -201Q16 -196 1 -190Z", fill=d.down(RED[1], RED[3]))


def night_circus():
    d = Drawing(WIDTH, HEIGHT)
    with clipped(d):
        ground(d, "#0a0a3c", "#2a1a86", "#7a2fb8", "#3a1070")
        d.circle(196, 58, 56, fill=d.glow((0, "#fff6cc", 0.8), (0.45, "#fff0b0", 0.35), (1, "#fff0b0", 0)))
        d.circle(196, 58, 26, fill=d.glow("#fffdf0", "#ffeeb0", "#f5cf78", cx=0.4, cy=0.35, r=0.7))
        for x, y, r in ((188, 50, 5), (204, 64, 6.5), (196, 72, 3)):
            d.circle(x, y, r, fill="#e8bd62", opacity=0.45)
        for x, y, size in ((24, 30, 5), (58, 62, 3), (92, 24, 4), (130, 44, 3), (150, 18, 5), (232, 108, 3.5), (18, 96, 4), (44, 128, 3), (236, 22, 3)):
            parts.sparkle(d, x, y, size, 0.9)
        for x, turn in ((10, 24), (240, -24)):
            with d.at(x, 250, 1, turn):
                d.path("M-5 0L-34 -280H34L5 0Z", fill=d.down((0, "#ffe9a0", 0), (1, "#ffe9a0", 0.5)))
        with d.at(125, 236, 1.02):
            big_top(d)
        for y, sag in ((96, 26), (82, 34)):
            points = [(x, y + 20 + sag * 4 * (x / 250) * (1 - x / 250)) for x in range(6, 250, 24)]
            d.path("M" + "L".join(f"{x} {number(py)}" for x, py in points), fill="none", stroke="#16053a", stroke_width=1.5)
            bulbs(d, points, 3.2)
            break
        d.path("M0 228Q125 206 250 228V340H0Z", fill=d.down("#5a1f96", "#2a0a5e"))
        d.ellipse(125, 306, 120, 34, fill=d.down("#ff6a5a", "#a8123a"), stroke=d.down(GOLD[0], GOLD[3]), stroke_width=5)
        d.ellipse(125, 302, 102, 24, fill=d.glow((0, "#ffe9a0", 0.65), (1, "#ffb84a", 0)))
        with d.at(125, 208, 1.08):
            lion(d)
        with d.at(125, 292):
            podium(d)
        for x, y, colors in ((28, 190, RED), (46, 166, YELLOW), (222, 186, BLUE)):
            d.path(f"M{x} {y + 17}Q{x + 6} {y + 50} {x - 2} {y + 80}", fill="none", stroke="#fff", stroke_width=1.2, opacity=0.6)
            d.path(f"M{x - 4} {y + 22}L{x} {y + 15}L{x + 4} {y + 22}Z", fill=colors[3])
            d.ellipse(x, y, 14, 17, fill=d.glow(colors[0], colors[1], colors[2], colors[3], cx=0.35, cy=0.28, r=0.8))
    return d


def curve(points, steps=14):
    """A smooth line through the points, as a list of (x, y)."""
    result = []
    padded = [points[0], *points, points[-1]]
    for p0, p1, p2, p3 in zip(padded, padded[1:], padded[2:], padded[3:]):
        for i in range(steps):
            t = i / steps
            result.append(tuple(0.5 * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - e) * t * t + (3 * b - a - 3 * c + e) * t ** 3)
                                for a, b, c, e in zip(p0, p1, p2, p3)))
    return result + [points[-1]]


def serpent(d, points, thick, colors, belly):
    """A scaly body along a line, thin at its start, with a comb on its back."""
    line = curve(points)
    sides = []
    for i, (x, y) in enumerate(line):
        x0, y0 = line[max(0, i - 1)]
        x1, y1 = line[min(len(line) - 1, i + 1)]
        length = math.hypot(x1 - x0, y1 - y0) or 1
        nx, ny = (y0 - y1) / length, (x1 - x0) / length
        w = thick * min(1, 0.12 + 1.5 * i / len(line)) / 2
        sides.append((x, y, nx, ny, w))

    def band(low, high):
        return polygon([(x + nx * w * low, y + ny * w * low) for x, y, nx, ny, w in sides] +
                       [(x + nx * w * high, y + ny * w * high) for x, y, nx, ny, w in reversed(sides)])

    comb = ""
    for i in range(2, len(sides) - 4, 4):
        x, y, nx, ny, w = sides[i]
        u, v = sides[i + 4][:2]
        comb += polygon([(x + nx * w * 0.8, y + ny * w * 0.8), (x + nx * w * 1.75 - (u - x) * 0.5, y + ny * w * 1.75 - (v - y) * 0.5), (u + nx * w * 0.8, v + ny * w * 0.8)])
    d.path(comb, fill=d.down(GOLD[0], GOLD[2], GOLD[3]), stroke=colors[4], stroke_width=1.6, stroke_linejoin="round")
    d.path(band(-1, 1), fill=d.slant(colors[1], colors[2], colors[3]), stroke=colors[4], stroke_width=3, stroke_linejoin="round")
    scales = ""
    for i in range(4, len(sides) - 2, 3):
        x, y, nx, ny, w = sides[i]
        for k in ((0.05, 0.62) if i % 2 else (0.34, 0.85)):
            scales += f"M{number(x + nx * w * (k - 0.26))} {number(y + ny * w * (k - 0.26))}Q{number(x + nx * w * k + ny * w * 0.34)} {number(y + ny * w * k - nx * w * 0.34)} {number(x + nx * w * (k + 0.26))} {number(y + ny * w * (k + 0.26))}"
    d.path(scales, fill="none", stroke=colors[4], stroke_width=1.3, opacity=0.5)
    d.path(band(-0.9, -0.3), fill=belly)
    ribs = "".join(f"M{number(x - nx * w * 0.9)} {number(y - ny * w * 0.9)}L{number(x - nx * w * 0.3)} {number(y - ny * w * 0.3)}" for x, y, nx, ny, w in sides[::3])
    d.path(ribs, stroke=colors[4], stroke_width=1.3, opacity=0.55)


def dragon_head(d, colors):
    """Seen from the front, 130 wide."""
    light, upper, middle, lower, edge = colors
    line = {"stroke": edge, "stroke_width": 2.5, "stroke_linejoin": "round"}
    for side in (-1, 1):
        with d.group(transform=f"scale({side} 1)"):
            d.path("M20 -10Q58 -40 66 -14Q56 -16 52 -6Q74 -8 72 14Q60 6 52 14Q66 22 56 38Q44 24 26 26Z", fill=d.down(GOLD[0], GOLD[2], "#f2701a"), **line)
            d.path("M12 -34Q18 -62 46 -70Q40 -56 42 -46Q52 -52 58 -50Q44 -32 26 -26Z", fill=d.down("#fffbe8", "#f5d9a0", "#c98f45"), **line)
            d.path("M28 -18Q46 -30 60 -24Q52 -8 32 -4Z", fill=d.down(upper, lower), **line)
    d.path("M-34 -22Q-30 -42 0 -42Q30 -42 34 -22Q38 0 28 12Q34 32 20 40Q0 50 -20 40Q-34 32 -28 12Q-38 0 -34 -22Z", fill=d.down(upper, middle, lower), **line)
    d.path("M-9 -40Q0 -58 9 -40Q6 -24 0 -20Q-6 -24 -9 -40Z", fill=d.down(GOLD[0], GOLD[2], GOLD[3]), **line)
    d.path("M-27 20Q0 4 27 20Q30 36 18 39Q0 46 -18 39Q-30 36 -27 20Z", fill=d.down(light, upper, middle), stroke=edge, stroke_width=2)
    for side in (-1, 1):
        with d.group(transform=f"scale({side} 1)"):
            d.path("M6 -6Q14 -20 30 -16Q32 -2 20 3Q10 4 6 -6Z", fill="#fffbe0", **line)
            d.circle(18, -7, 6.6, fill=d.glow("#ffe45c", "#ff8a1a", "#b03a08"))
            d.ellipse(17.6, -7, 2.2, 5.4, fill="#1c0412")
            d.circle(15.6, -9.6, 1.8, fill="#fff")
            d.path("M4 -10Q14 -28 35 -22L33 -15Q16 -20 5 -5Z", fill=d.down(GOLD[0], GOLD[2], GOLD[3]), stroke=edge, stroke_width=2, stroke_linejoin="round")
            d.path("M7 20Q12 13 18 19Q14 25 8 24Z", fill=edge)
            d.path("M14 33L18 44L22 31Z", fill="#fff", stroke=edge, stroke_width=1.5, stroke_linejoin="round")
            d.path("M25 24Q52 22 62 44Q68 60 56 66", fill="none", stroke=edge, stroke_width=5.5, stroke_linecap="round")
            d.path("M25 24Q52 22 62 44Q68 60 56 66", fill="none", stroke=GOLD[1], stroke_width=2.8, stroke_linecap="round")
    d.path("M-22 31Q-10 37 0 32Q10 37 22 31", fill="none", stroke=edge, stroke_width=2.5, stroke_linecap="round")
    d.path("M-20 -34Q-8 -39 -10 -30Q-20 -26 -27 -18Q-27 -28 -20 -34Z", fill="#fff", opacity=0.45)


def pearl(d, size=30):
    d.circle(0, 0, size * 2.1, fill=d.glow((0, "#ffffff", 0.9), (0.45, "#bff6ff", 0.4), (1, "#8fe8ff", 0)))
    d.circle(0, 0, size, fill=d.glow("#ffffff", "#fdf3ff", "#cfe4ff", "#c9a8e8", "#8a86c9", cx=0.38, cy=0.32, r=0.78), stroke="#7a74b8", stroke_width=1.2)
    d.ellipse(-size * 0.36, -size * 0.42, size * 0.28, size * 0.17, fill="#fff", transform="rotate(-35 -10 -12)")
    d.path(f"M{number(-size * 0.6)} {number(size * 0.5)}A{number(size * 0.8)} {number(size * 0.8)} 0 0 0 {number(size * 0.75)} {number(size * 0.2)}", fill="none",
           stroke="#ffd9f0", stroke_width=size * 0.09, stroke_linecap="round", opacity=0.8)


def cloud(d, x, y, scale, color, opacity=1.0):
    with d.at(x, y, scale, opacity=opacity if opacity < 1 else None):
        d.path("M-60 16Q-74 16 -70 4Q-64 -8 -50 -4Q-46 -24 -26 -20Q-14 -38 8 -28Q26 -32 32 -14Q52 -18 56 0Q72 2 66 16Z", fill=color)
        d.path("M-60 16Q-74 16 -70 4Q-64 -8 -50 -4Q-46 -24 -26 -20Q-14 -38 8 -28Q26 -32 32 -14Q52 -18 56 0Q72 2 66 16", fill="none", stroke="#fff",
               stroke_opacity=0.5, stroke_width=2)
        d.path("M-50 4Q-40 -6 -34 4Q-34 12 -42 10M-12 -8Q2 -22 12 -8Q14 4 2 4Q-4 0 0 -6M36 4Q46 -6 52 6", fill="none", stroke="#fff", stroke_opacity=0.7, stroke_width=2.4, stroke_linecap="round")


def dragon_pearls():
    d = Drawing(WIDTH, HEIGHT)
    crimson = ("#ffb59a", "#ff6a48", "#e0282c", "#9c0f2a", "#4a0418")
    with clipped(d):
        ground(d, "#032b4a", "#0a6a7c", "#1cb3a0", "#064a5e")
        d.circle(125, 200, 190, fill=d.glow((0, "#d8fff2", 0.75), (0.4, "#7af0d0", 0.3), (1, "#7af0d0", 0)))
        rays(d, 125, 200, 250, 18, "#e8fff6", 0.35)
        for x, y, scale in ((36, 44, 0.62), (216, 74, 0.7), (20, 180, 0.5)):
            cloud(d, x, y, scale, "#3fb8b4", 0.65)
        serpent(d, [(22, 228), (8, 262), (14, 304), (58, 324), (116, 312), (172, 316), (216, 290), (230, 236), (220, 182), (186, 144), (130, 128)], 46,
                crimson, d.down(GOLD[0], GOLD[2]))
        with d.at(125, 218):
            pearl(d, 46)
        for x, y, size in ((44, 226, 13), (206, 186, 10), (60, 176, 8)):
            with d.at(x, y):
                pearl(d, size)
        with d.at(125, 104, 1.32):
            dragon_head(d, crimson)
        for x, y, scale in ((30, 322, 0.75), (224, 326, 0.8), (130, 336, 0.85)):
            cloud(d, x, y, scale, "#1f9aa0")
        for x, y, size in ((150, 196, 9), (92, 250, 6), (200, 30, 6), (60, 90, 5)):
            parts.sparkle(d, x, y, size)
    return d


def frame():
    """Lies over a card: a gold border, and at its foot the plate for the name."""
    d = Drawing(WIDTH, HEIGHT)
    d.rect(3, 3, WIDTH - 6, HEIGHT - 6, RADIUS - 2, fill="none", stroke="#3a1502", stroke_width=6)
    d.path(f"M5 293Q125 279 245 293V{HEIGHT - 26}Q245 {HEIGHT - 5} 224 {HEIGHT - 5}H26Q5 {HEIGHT - 5} 5 {HEIGHT - 26}Z", fill=d.down("#7a3bd8", "#3d1390", "#240a5e"))
    d.path("M5 293Q125 279 245 293", fill="none", stroke=GOLD[4], stroke_width=7, transform="translate(0 1)")
    d.path("M5 293Q125 279 245 293", fill="none", stroke=d.down(GOLD[0], GOLD[2]), stroke_width=4.5)
    d.path("M14 303Q125 290 236 303", fill="none", stroke="#d9a8ff", stroke_width=2, opacity=0.7)
    d.rect(4, 3.5, WIDTH - 8, HEIGHT - 8, RADIUS - 3, fill="none", stroke=d.down(GOLD[0], GOLD[1], GOLD[2], GOLD[3]), stroke_width=5)
    d.rect(2.5, 2, WIDTH - 5, HEIGHT - 5, RADIUS - 1, fill="none", stroke="#fff", stroke_opacity=0.5, stroke_width=1)
    return d


def shade():
    """Darkens a card that can't be played yet."""
    return Drawing(WIDTH, HEIGHT).rect(0, 0, WIDTH, HEIGHT, RADIUS, fill="#0a0528", opacity=0.62)


def lock():
    d = Drawing(72, 80)
    with d.at(36, 41, 1.25):
        parts.padlock(d)
    return d


def jackpot():
    """The window in which a card's jackpot runs."""
    d = Drawing(216, 46)
    d.rect(2, 4, 212, 41, 20, fill="#000", opacity=0.4)
    d.rect(2, 1, 212, 42, 21, fill=d.down(GOLD[0], GOLD[1], GOLD[2], GOLD[3]), stroke=GOLD[4], stroke_width=1.5)
    d.rect(7, 6, 202, 32, 16, fill=d.down("#2c0512", "#7d0f24", "#a3182b"), stroke=GOLD[4], stroke_width=1.5)
    d.rect(12, 8, 192, 10, 5, fill="#fff", opacity=0.13)
    for x in (10, 206):
        parts.sparkle(d, x, 8, 7)
    return d


def download():
    """A round badge with an arrow into a tray."""
    d = Drawing(64, 64)
    with d.at(32, 32):
        d.circle(0, 2, 28, fill="#000", opacity=0.45, filter=d.blur(1.6))
        d.circle(0, 0, 28, fill=d.down("#fff", "#c9dcf5"))
        d.circle(0, 0, 24.5, fill=d.down(BLUE[1], BLUE[2], BLUE[3]))
        arrow = "M-4.5 -15H4.5V-3H11L0 8L-11 -3H-4.5Z"
        d.path(arrow, fill="#fff", stroke="#fff", stroke_width=2.5, stroke_linejoin="round")
        d.path("M-13 6V14H13V6", fill="none", stroke="#fff", stroke_width=4.5, stroke_linecap="round", stroke_linejoin="round")
    return d


def main():
    frame().save("lobby/textures/cards/frame")
    shade().save("lobby/textures/cards/shade")
    lock().save("lobby/textures/cards/lock")
    download().save("lobby/textures/cards/download")
    jackpot().save("lobby/textures/cards/jackpot")
    lettering = Lettering()
    golden_reels(lettering).save("lobby/textures/cards/golden_reels")
    night_circus().save("lobby/textures/cards/night_circus")
    dragon_pearls().save("lobby/textures/cards/dragon_pearls")


if __name__ == "__main__":
    main()
