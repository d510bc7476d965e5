#!/usr/bin/python3
"""Draws the pictures of the later slot games; their size and frame are those of cards.py."""

import math

import parts
from cards import HEIGHT, WIDTH, cherries, clipped, ground
from drawing import Drawing, number, star
from palette import BLUE, GOLD, GREEN, PINK, PURPLE, RED, YELLOW
from scenery import rays


def round_fruit(d, colors, radius):
    """An orange, a plum or a lemon, by its colours."""
    light, upper, middle, lower, edge = colors
    d.circle(0, 0, radius, fill=d.glow(light, upper, middle, lower, cx=0.36, cy=0.3, r=0.8), stroke=edge, stroke_width=2.5)
    d.ellipse(-radius * 0.38, -radius * 0.46, radius * 0.26, radius * 0.15, fill="#fff", opacity=0.8, transform=f"rotate(-30 {number(-radius * 0.38)} {number(-radius * 0.46)})")
    d.path(f"M0 {number(-radius)}Q14 {number(-radius - 22)} 32 {number(-radius - 12)}Q22 {number(-radius + 6)} 0 {number(-radius)}Z", fill=d.down(GREEN[1], GREEN[3]), stroke=GREEN[4], stroke_width=2)


def melon(d):
    """A slice with a smile, 170 wide."""
    for radius, color in ((85, "#0f5a1c"), (80, "#3fae36"), (73, "#f2ffd8")):
        d.path(f"M{-radius} 0A{radius} {radius} 0 0 0 {radius} 0Z", fill=color)
    d.path("M-67 0A67 67 0 0 0 67 0Z", fill=d.down("#ff7a6a", "#f2304a", "#c8123a"))
    for x, y in ((-50, 13), (50, 13), (-37, 36), (37, 36), (-14, 52), (14, 52)):
        d.path(f"M{x} {y - 6}q5 7 0 11q-5 -4 0 -11Z", fill="#3a0a12")
    for side in (-1, 1):
        d.ellipse(side * 21, 13, 8.5, 11, fill="#fff", stroke="#5a0a1c", stroke_width=2)
        d.circle(side * 19, 15, 5.4, fill="#2a0a12")
        d.circle(side * 19 - 2, 12.6, 2, fill="#fff")
    d.path("M-13 29Q0 45 13 29Q0 33 -13 29Z", fill="#5a0a1c", stroke="#5a0a1c", stroke_width=2.5, stroke_linejoin="round")
    d.path("M-85 0H85", stroke="#fff", stroke_width=2, opacity=0.5)


def grapes(d):
    d.path("M0 -30Q4 -44 14 -48", fill="none", stroke="#5a3a12", stroke_width=5, stroke_linecap="round")
    d.path("M2 -34Q-26 -54 -34 -34Q-18 -22 2 -34Z", fill=d.down(GREEN[1], GREEN[3]), stroke=GREEN[4], stroke_width=2)
    for row, count in enumerate((3, 4, 3, 2, 1)):
        for i in range(count):
            x, y = (i - (count - 1) / 2) * 19, -20 + row * 15
            d.circle(x, y, 11.5, fill=d.glow("#f0c8ff", "#a850e8", "#5a1a9e", cx=0.35, cy=0.3, r=0.8), stroke="#2f0a5a", stroke_width=1.8)
            d.circle(x - 3.5, y - 4, 2.6, fill="#fff", opacity=0.8)


def fruit_party():
    d = Drawing(WIDTH, HEIGHT)
    with clipped(d):
        ground(d, "#0a7a5a", "#3fc46a", "#d8f06a", "#f0a42a")
        rays(d, 125, 150, 260, 18, "#fffbd0", 0.7, 4)
        d.circle(125, 160, 120, fill=d.glow((0, "#fffbe0", 0.85), (1, "#ffe27a", 0)))
        with d.at(196, 84, 1.0, 12):
            grapes(d)
        with d.at(54, 88, 1.45, -8):
            cherries(d)
        for x, y, colors, radius in ((40, 228, YELLOW, 36), (212, 222, ("#ffe0b0", "#ffa83a", "#f27a12", "#c24a06", "#6a2402"), 38)):
            with d.at(x, y):
                round_fruit(d, colors, radius)
        with d.at(125, 152, 1.18, -5):
            melon(d)
        coin = d.stamp(parts.coin)
        for x, y, turn, scale in ((28, 292, -14, 0.78), (76, 302, 10, 0.86), (126, 298, -6, 0.9), (176, 304, 12, 0.86), (224, 292, -18, 0.78)):
            d.put(coin, x, y, scale, turn)
        for x, y, size in ((122, 46, 12), (20, 150, 7), (230, 150, 8), (100, 110, 6)):
            parts.sparkle(d, x, y, size)
    return d


def mask(d):
    """A golden king with a striped cloth, 150 wide."""
    line = {"stroke": "#3a1a02", "stroke_width": 3, "stroke_linejoin": "round"}
    cloth = "M0 -86Q62 -84 66 -18L82 74Q60 92 40 84L34 30H-34L-40 84Q-60 92 -82 74L-66 -18Q-62 -84 0 -86Z"
    d.path(cloth, fill=d.down("#3a8df0", "#1c50c2", "#102a78"), **line)
    inside = d.clip(f'<path d="{cloth}"/>')
    with d.group(clip_path=inside):
        stripes = ""
        for i in range(13):
            y = -74 + i * 14
            stripes += f"M-90 {y + 26}Q0 {y - 22} 90 {y + 26}"
        d.path(stripes, fill="none", stroke=d.down(GOLD[1], GOLD[2], GOLD[3]), stroke_width=6)
    d.path(cloth, fill="none", **line)
    d.path("M-40 -22Q-36 -50 0 -52Q36 -50 40 -22Q42 22 24 42Q0 62 -24 42Q-42 22 -40 -22Z", fill=d.slant(GOLD[0], GOLD[1], GOLD[2], GOLD[3]), **line)
    d.path("M-44 -32Q0 -62 44 -32L42 -18Q0 -46 -42 -18Z", fill=d.down(GOLD[1], GOLD[3]), **line)
    for side in (-1, 1):
        with d.group(transform=f"scale({side} 1)"):
            d.path("M7 -8Q18 -19 33 -8Q20 0 7 -8Z", fill="#fffbe8", stroke="#12062a", stroke_width=3)
            d.circle(19, -8.5, 4.6, fill="#12408a")
            d.path("M33 -8L42 -2M5 -20Q18 -30 36 -19", fill="none", stroke="#12062a", stroke_width=4, stroke_linecap="round")
    d.path("M-3 -4L-7 15Q0 20 7 15L3 -4", fill="none", stroke=GOLD[4], stroke_width=2.6, stroke_linecap="round", stroke_linejoin="round")
    d.path("M-14 27Q0 22 14 27Q0 37 -14 27Z", fill="#b8500e", stroke=GOLD[4], stroke_width=1.8)
    d.path("M-8 53L-6 84Q0 92 6 84L8 53Z", fill=d.across("#1c50c2", "#6ab4ff", "#1c50c2"), **line)
    d.path("M-6 -50Q-18 -76 0 -90Q16 -76 6 -50Z", fill=d.down(GREEN[1], GREEN[3]), **line)
    for side in (-1, 1):
        d.circle(side * 3.4, -76, 1.9, fill="#fff")
    d.path("M-30 -16Q-30 -40 -6 -43Q-22 -34 -24 -14Z", fill="#fff", opacity=0.5)


def pharaoh_gold():
    d = Drawing(WIDTH, HEIGHT)
    with clipped(d):
        ground(d, "#3a1480", "#b03a8a", "#ff8a3a", "#ffd36a")
        rays(d, 125, 150, 260, 20, "#fff0b0", 0.55)
        d.circle(125, 128, 84, fill=d.glow((0, "#fffbe0", 1), (0.6, "#ffe27a", 0.85), (1, "#ffb52a", 0)))
        for x, base, height in ((40, 150, 96), (216, 160, 112)):
            top = 262 - height
            d.path(f"M{x} {top}L{x - base / 2} 262H{x + base / 2}Z", fill=d.down("#ffe29a", "#e89a3a"))
            d.path(f"M{x} {top}L{x + base / 2} 262H{x + base * 0.14}Z", fill="#a8521e", opacity=0.65)
            lines = "".join(f"M{number(x - base / 2 * k)} {number(top + height * k)}H{number(x + base / 2 * k)}" for k in (0.25, 0.45, 0.65, 0.85))
            d.path(lines, stroke="#8a4212", stroke_width=1.6, opacity=0.45)
        d.path("M0 252Q70 232 130 254Q190 236 250 250V340H0Z", fill=d.down("#ffd27a", "#c9782a", "#7a3a12"))
        with d.at(125, 166, 1.28):
            mask(d)
        coin = d.stamp(parts.coin)
        for x, y, turn, scale in ((24, 286, -20, 0.74), (64, 300, 10, 0.84), (186, 300, 14, 0.84), (228, 286, -14, 0.74), (125, 310, -8, 0.92)):
            d.put(coin, x, y, scale, turn)
        for x, y, colors in ((94, 296, RED), (156, 298, GREEN)):
            with d.at(x, y, 0.7):
                parts.gem(d, colors)
        for x, y, size in ((36, 40, 9), (214, 34, 11), (78, 74, 6)):
            parts.sparkle(d, x, y, size)
    return d


def clover(d, leaves=4):
    """60 wide."""
    d.path("M0 4Q6 26 -4 40", fill="none", stroke=GREEN[4], stroke_width=6, stroke_linecap="round")
    for i in range(leaves):
        with d.at(0, 0, 1, i * 360 / leaves + 45):
            d.path("M0 0Q-25 -14 -17 -28Q-8 -38 0 -27Q8 -38 17 -28Q25 -14 0 0Z", fill=d.down(GREEN[0], GREEN[1], GREEN[3]), stroke=GREEN[4], stroke_width=2.4, stroke_linejoin="round")
            d.path("M0 -4V-20", stroke=GREEN[0], stroke_width=2, stroke_linecap="round", opacity=0.7)


def pot(d):
    """A black pot, 150 wide, running over with coins."""
    coin = d.stamp(parts.coin)
    for x, y, turn in ((-46, -42, -20), (-16, -52, 10), (18, -52, -12), (48, -42, 16), (-30, -68, 8), (4, -76, -6), (34, -66, 20), (-62, -26, 0), (62, -26, 0), (-20, -32, 12), (20, -34, -8)):
        d.put(coin, x, y, 0.66, turn)
    d.path("M-66 -14Q-86 50 -44 70H44Q86 50 66 -14Z", fill=d.across("#0d0b1e", "#4b4470", "#2a2448", "#0d0b1e"), stroke="#07051a", stroke_width=3)
    d.rect(-74, -28, 148, 22, 11, fill=d.down("#6a6298", "#2a2448"), stroke="#07051a", stroke_width=3)
    d.path("M-52 0Q-62 38 -42 56", fill="none", stroke="#fff", stroke_width=6, stroke_linecap="round", opacity=0.3)
    for side in (-1, 1):
        d.path(f"M{side * 40} 66L{side * 48} 82H{side * 28}L{side * 24} 68Z", fill="#1a1634", stroke="#07051a", stroke_width=2.5)
    with d.at(0, 30, 0.86):
        clover(d)


def lucky_clover():
    d = Drawing(WIDTH, HEIGHT)
    with clipped(d):
        ground(d, "#1f6fe0", "#6ac4ff", "#d8f6ff", "#8fe07a")
        for i, color in enumerate(("#ff4a4a", "#ff9a2e", "#ffe14a", "#5ad84a", "#3aa8ff", "#a05af0")):
            d.circle(96, 250, 190 - i * 13, fill="none", stroke=color, stroke_width=13.5, opacity=0.9)
        d.circle(96, 250, 160, fill="none", stroke="#fff", stroke_width=3, opacity=0.35)
        for x, y, scale in ((206, 44, 0.6), (26, 90, 0.45)):
            with d.at(x, y, scale, opacity=0.95):
                d.path("M-60 16Q-74 16 -70 4Q-64 -8 -50 -4Q-46 -24 -26 -20Q-14 -38 8 -28Q26 -32 32 -14Q52 -18 56 0Q72 2 66 16Z", fill="#fff")
        d.path("M0 236Q70 204 150 226Q206 208 250 226V340H0Z", fill=d.down("#8ff05a", "#2fa82a", "#0a5a1c"))
        d.path("M0 270Q90 242 250 274V340H0Z", fill=d.down("#5ad83a", "#1a8a1c", "#0a4a14"))
        with d.at(132, 216, 1.26):
            pot(d)
        leaf = d.stamp(clover)
        for x, y, scale, turn in ((30, 262, 0.78, -14), (226, 270, 0.7, 16), (40, 40, 0.62, 20), (214, 122, 0.5, -20), (60, 304, 0.5, 8)):
            d.put(leaf, x, y, scale, turn)
        for x, y, size in ((132, 92, 12), (84, 128, 8), (186, 108, 9), (132, 34, 6)):
            parts.sparkle(d, x, y, size)
    return d


def octopus(d):
    """150 wide, with a pearl in each hand."""
    line = {"stroke": "#4a0a52", "stroke_width": 3, "stroke_linejoin": "round"}
    arms = ((-26, 20, -86, 10, -70, -36), (26, 20, 86, 10, 70, -36), (-30, 30, -96, 60, -84, 30), (30, 30, 96, 60, 84, 30),
            (-16, 36, -60, 96, -88, 74), (16, 36, 60, 96, 88, 74), (-6, 38, -24, 100, -44, 92), (6, 38, 24, 100, 44, 92))
    for width, color in ((27, "#4a0a52"), (21, "#d84ac2"), (7, "#ffb0ea")):
        for x, y, cx, cy, ex, ey in arms:
            shift = 5 if width == 7 else 0
            d.path(f"M{x} {y}Q{cx} {cy} {ex} {ey + shift}", fill="none", stroke=color, stroke_width=width, stroke_linecap="round", opacity=0.75 if width == 7 else None)
    d.path("M0 -76Q54 -76 54 -26Q54 4 38 22Q28 44 0 44Q-28 44 -38 22Q-54 4 -54 -26Q-54 -76 0 -76Z", fill=d.glow("#ffc4f2", "#f070d8", "#c03ab4", "#8a1f96", cx=0.4, cy=0.25, r=0.85), **line)
    for x, y, r in ((-30, -54, 7), (-12, -64, 5), (34, -48, 6), (20, -62, 4)):
        d.circle(x, y, r, fill="#ffd8f6", opacity=0.6)
    for side in (-1, 1):
        d.ellipse(side * 19, -8, 13.5, 16, fill="#fff", stroke="#4a0a52", stroke_width=2.5)
        d.circle(side * 16, -5, 8.4, fill=d.down("#1a0a52", "#4a5af0"))
        d.circle(side * 16 - 3, -8.6, 3.2, fill="#fff")
        d.circle(side * 34, 13, 6.5, fill="#ff8ac8", opacity=0.8)
    d.path("M-13 16Q0 34 13 16Q0 21 -13 16Z", fill="#5a0a3a", stroke="#4a0a52", stroke_width=2.5, stroke_linejoin="round")


def chest(d):
    """Open, 140 wide."""
    wood = d.down("#c9783a", "#8a4212", "#5a2408")
    line = {"stroke": "#3a1402", "stroke_width": 3, "stroke_linejoin": "round"}
    d.path("M-66 -8Q-62 -54 0 -56Q62 -54 66 -8Z", fill=wood, **line)
    d.path("M-56 -10Q-52 -44 0 -46Q52 -44 56 -10Z", fill="#2a0e04")
    coin = d.stamp(parts.coin)
    for x, y, turn in ((-38, -14, 8), (-12, -20, -10), (14, -20, 14), (40, -14, -8), (-26, -4, 0), (0, -6, 20), (28, -4, -14)):
        d.put(coin, x, y, 0.54, turn)
    d.rect(-70, 2, 140, 50, 6, fill=wood, **line)
    for x in (-56, 44):
        d.rect(x, 2, 12, 50, fill=d.down(GOLD[1], GOLD[2], GOLD[3]), stroke=GOLD[4], stroke_width=1.6)
    d.rect(-72, -2, 144, 12, 4, fill=d.down(GOLD[0], GOLD[2], GOLD[3]), stroke=GOLD[4], stroke_width=2)
    d.rect(-12, 0, 24, 26, 6, fill=d.down(GOLD[0], GOLD[2], GOLD[3]), stroke=GOLD[4], stroke_width=2)
    d.path("M0 9A3.6 3.6 0 0 1 2 15.6L3 20H-3L-2 15.6A3.6 3.6 0 0 1 0 9Z", fill="#3a1402")


def octopus_treasure():
    d = Drawing(WIDTH, HEIGHT)
    with clipped(d):
        ground(d, "#3ad8f0", "#1480d8", "#0a3a9e", "#06145a")
        rays(d, 125, -30, 380, 26, "#e8ffff", 0.6)
        for x, height, color in ((18, 120, "#1fa88a"), (40, 80, "#38d07a"), (232, 130, "#1fa88a"), (210, 86, "#38d07a")):
            wave = f"M{x} 320"
            for i in range(1, 5):
                wave += f"Q{x + (14 if i % 2 else -14)} {320 - (i - 0.5) * height / 4:.0f} {x} {320 - i * height / 4:.0f}"
            d.path(wave, fill="none", stroke=color, stroke_width=13, stroke_linecap="round")
        d.path("M0 278Q60 258 130 276Q196 260 250 276V340H0Z", fill=d.down("#ffe6a0", "#d8a24a", "#8a5a1c"))
        with d.at(125, 254, 0.98):
            chest(d)
        with d.at(125, 128, 1.14):
            octopus(d)
        for x, y, r in ((34, 60, 9), (54, 36, 6), (212, 56, 11), (196, 26, 5), (226, 96, 6), (22, 130, 5), (125, 20, 5)):
            d.circle(x, y, r, fill=d.glow((0, "#fff", 0.05), (0.75, "#fff", 0.2), (1, "#fff", 0.7)), stroke="#fff", stroke_width=1, stroke_opacity=0.8)
            d.ellipse(x - r * 0.35, y - r * 0.4, r * 0.28, r * 0.18, fill="#fff")
        with d.at(28, 286, 0.7, -12):
            d.path(star(0, 0, 26, 13), fill=d.glow("#ffe0b0", "#ff8a4a", "#d8421c"), stroke="#8a1f0a", stroke_width=5, stroke_linejoin="round")
    return d


def lollipop(d, colors, turn=0):
    """A swirl on a stick, 80 wide."""
    d.path("M0 30V118", stroke="#c9b8d8", stroke_width=10, stroke_linecap="round")
    d.path("M-1.5 30V118", stroke="#fff", stroke_width=5, stroke_linecap="round")
    d.circle(0, 0, 42, fill="#fff", stroke=colors[4], stroke_width=3)
    for i in range(6):
        a = [math.radians(turn + i * 60 + k) for k in (0, 42, 84, 30)]
        p = [(math.cos(t), math.sin(t)) for t in a]
        d.path(f"M0 0Q{number(24 * p[0][0])} {number(24 * p[0][1])} {number(40.5 * p[1][0])} {number(40.5 * p[1][1])}"
               f"A40.5 40.5 0 0 1 {number(40.5 * math.cos(a[1] + 0.52))} {number(40.5 * math.sin(a[1] + 0.52))}Q{number(24 * p[3][0])} {number(24 * p[3][1])} 0 0Z", fill=d.glow(colors[1], colors[2], colors[3]))
    d.circle(0, 0, 39, fill="none", stroke="#fff", stroke_width=2, stroke_opacity=0.6)
    d.path("M-30 -12A32 32 0 0 1 -2 -32Q-20 -24 -30 -12Z", fill="#fff", opacity=0.9)


def cupcake(d):
    """With a face and a cherry, 130 wide."""
    line = {"stroke": "#6a1a3a", "stroke_width": 3, "stroke_linejoin": "round"}
    d.path("M-50 6L-38 70Q0 80 38 70L50 6Z", fill=d.across("#c24a8a", "#ff9ad0", "#e86ab0", "#a83a7a"), **line)
    d.path("M-34 8L-26 73M-12 8L-9 77M12 8L9 77M34 8L26 73", stroke="#a83a7a", stroke_width=3, opacity=0.6)
    d.path("M-62 10Q-74 -10 -54 -22Q-58 -44 -34 -48Q-30 -70 0 -74Q30 -70 34 -48Q58 -44 54 -22Q74 -10 62 10Q46 24 30 12Q14 26 0 13Q-14 26 -30 12Q-46 24 -62 10Z",
           fill=d.down("#ffffff", "#fff0d8", "#ffd0a8"), **line)
    d.path("M-52 -22Q-8 -4 54 -22M-34 -48Q0 -34 34 -48", fill="none", stroke="#f0a87a", stroke_width=3.5, stroke_linecap="round", opacity=0.75)
    for x, y, turn, color in ((-44, -6, 20, "#ff4a7a"), (-22, -36, -30, "#3aa8ff"), (40, -6, 50, "#5ad84a"), (26, -58, 10, "#ffb52a"), (-8, -60, 60, "#a05af0"), (46, -34, -20, "#ff4a7a")):
        with d.at(x, y, 1, turn):
            d.rect(-7, -2.4, 14, 4.8, 2.4, fill=color)
    with d.at(0, -84):
        d.path("M2 -10Q4 -26 16 -30", fill="none", stroke="#3a7a1c", stroke_width=4, stroke_linecap="round")
        d.circle(0, 0, 15, fill=d.glow("#ff9d8a", "#ee2430", "#8c0716", cx=0.38, cy=0.32, r=0.75), stroke="#5a0410", stroke_width=2.5)
        d.ellipse(-5, -5, 4, 3, fill="#fff", opacity=0.85)
    for side in (-1, 1):
        d.ellipse(side * 17, 38, 6.5, 8.5, fill="#3a0a1c")
        d.circle(side * 17 - 2, 35, 2.6, fill="#fff")
        d.circle(side * 29, 50, 5.5, fill="#ff5a8a", opacity=0.7)
    d.path("M-8 50Q0 60 8 50", fill="none", stroke="#3a0a1c", stroke_width=3.6, stroke_linecap="round")


def candy_castle():
    d = Drawing(WIDTH, HEIGHT)
    with clipped(d):
        ground(d, "#6a4af0", "#c07af8", "#ffb0e0", "#ff7ab0")
        rays(d, 125, 170, 270, 16, "#fff", 0.45, 8)
        for x, width, top in ((52, 54, 134), (198, 54, 134), (125, 70, 92)):
            w = width / 2
            d.rect(x - w, top, width, 190, fill=d.across("#ff9ac8", "#fff0f8", "#ffb8dc", "#e86aa8"), stroke="#9a2a6a", stroke_width=2.5)
            d.path(f"M{x - w - 7} {top + 4}L{x} {top - width * 1.15:.0f}L{x + w + 7} {top + 4}Q{x} {top + 14} {x - w - 7} {top + 4}Z", fill=d.across(PURPLE[3], PURPLE[1], PURPLE[2], PURPLE[3]), stroke="#36096f", stroke_width=2.5, stroke_linejoin="round")
            d.path(star(x, top - width * 1.15 - 5, 10, 4.6), fill=d.down(GOLD[0], GOLD[2]), stroke=GOLD[4], stroke_width=1.6)
            d.path(f"M{x - 9} {top + 46}V{top + 30}A9 9 0 0 1 {x + 9} {top + 30}V{top + 46}Z", fill="#5a1a7a", stroke="#fff", stroke_width=2.5)
        d.path("M0 262Q36 236 70 258Q98 238 125 256Q154 238 182 258Q214 236 250 262V340H0Z", fill=d.down("#ffffff", "#ffe0f2", "#ffa8d8"))
        for x, y, colors, turn, scale in ((38, 196, RED, -12, 0.82), (214, 196, BLUE, 12, 0.82)):
            with d.at(x, y, scale, turn):
                lollipop(d, colors)
        with d.at(125, 222, 1.12):
            cupcake(d)
        for x, y, colors in ((22, 300, YELLOW), (62, 312, GREEN), (190, 312, PINK), (230, 298, YELLOW)):
            light, upper, middle, lower, edge = colors
            d.path(f"M{x - 17} {y + 11}Q{x - 19} {y - 17} {x} {y - 17}Q{x + 19} {y - 17} {x + 17} {y + 11}Z", fill=d.glow(light, upper, middle, lower, cx=0.4, cy=0.25, r=0.85), stroke=edge, stroke_width=2.2)
            d.ellipse(x - 6, y - 8, 4.5, 3, fill="#fff", opacity=0.85)
        for x, y, size in ((36, 40, 9), (212, 44, 10), (92, 60, 6), (160, 30, 7)):
            parts.sparkle(d, x, y, size)
    return d


if __name__ == "__main__":
    for draw in (fruit_party, pharaoh_gold, lucky_clover, octopus_treasure, candy_castle):
        draw().save(f"lobby/textures/cards/{draw.__name__}")
