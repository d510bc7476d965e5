#!/usr/bin/python3
"""Draws what surrounds the reels of "Night Circus": the machine, the places it stands at, the drums of its bonus game."""

import math

import parts
from cards import big_top
from drawing import Drawing, number, star
from lettering import Lettering
from palette import BLUE, GOLD, GREEN, PINK, PURPLE, RED, YELLOW
from scenery import bulbs, lights, rays
from slot_circus import CELL, PACKAGE, acrobat, drum, hat, juggling_balls, lion
from slot_parts import SERIF, dark, enamel, key_art, line, logo, machine, reel, win_frame

COLUMNS, ROWS = 5, 3


def title(d):
    """The slot's name, 400 wide."""
    d.ellipse(0, 0, 208, 44, fill=d.glow((0, "#ff9ae8", 0.55), (0.6, "#b04af0", 0.3), (1, "#b04af0", 0)))
    lettering = Lettering(SERIF)
    enamel(d, lettering.word("NIGHT CIRCUS", 0, 0, 43, 1, width=398), (GOLD[0], "#ffffff", "#fff2b0", GOLD[1], "#2a0648"), ("#ff6ac0", "#d81c84", "#a00c68", "#80084e", "#2a0648"), 50)
    for x, y, size in ((-190, -23, 10), (188, 25, 9), (4, -31, 7)):
        parts.sparkle(d, x, y, size)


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
        d.path("M0 0H300Q284 300 160 430V720H0Z", fill="#5a0418")
        for i in range(6):
            x, u = i * 50, i * 26
            d.path(f"M{x} 0H{x + 52}Q{x + 40} 300 {u + 28} 430Q{u + 34} 560 {u + 50} 720H{u}Q{u - 4} 560 {u} 430Q{x} 300 {x} 0Z", fill=d.across("#5a0418", "#e0243c", "#a80c28", "#4a0214"))
        d.path("M-4 414Q80 452 168 424L166 446Q80 474 -4 436Z", fill=d.down(GOLD[0], GOLD[2], GOLD[3]), stroke=GOLD[4], stroke_width=2)


def drawn_curtain():
    """The left half of a closed curtain; it hides the whole scene while that changes."""
    d = Drawing(800, 720)
    d.rect(0, 0, 800, 720, fill="#5a0418")
    for i in range(13):
        x = i * 62 - 10
        d.path(f"M{x} 0Q{x + 9} 360 {x - 5} 720H{x + 60}Q{x + 68} 360 {x + 64} 0Z", fill=d.across("#4a0214", "#c81a34", "#ee3a4c", "#a80c28", "#4a0214"))
    d.rect(0, 0, 800, 720, fill=d.down((0, "#1a0210", 0.55), (0.25, "#1a0210", 0), (0.75, "#1a0210", 0), (1, "#1a0210", 0.5)))
    d.rect(772, 0, 26, 720, fill=d.across(GOLD[4], GOLD[2], GOLD[0], GOLD[2], GOLD[3]))
    d.path("".join(f"M772 {y}l-14 9l14 9Z" for y in range(0, 720, 18)), fill=GOLD[2], stroke=GOLD[4], stroke_width=1.2)
    for y in range(70, 720, 145):
        with d.at(680, y, 1.1):
            parts.gold_star(d)
    return d


def stage():
    d = Drawing(1560, 720)
    d.rect(0, 0, 1560, 720, fill=d.down("#2a0a5e", "#6a1f9e", "#c23a8a"))
    rays(d, 780, 330, 900, 28, "#ffd0f0", 0.5)
    d.circle(780, 380, 520, fill=d.glow((0, "#fff0c0", 0.7), (0.5, "#ff9ad0", 0.3), (1, "#ff9ad0", 0)))
    lights(d, 7, 24, (240, 60, 1320, 420), (12, 40))
    d.rect(0, 330, 1560, 390, fill=d.down("#8a3a14", "#d07a30", "#e09a4a"))
    d.path("".join(f"M{780 + i * 62} 330L{780 + i * 190} 720" for i in range(-14, 15)), stroke="#4a1a06", stroke_width=3, opacity=0.45)
    d.rect(0, 322, 1560, 12, fill=d.down(GOLD[1], GOLD[3]), stroke=GOLD[4], stroke_width=2)
    d.ellipse(780, 530, 640, 190, fill=d.glow((0, "#fff0c0", 0.8), (1, "#fff0c0", 0)))
    for side in (-1, 1):
        curtain(d, side)
    for i in range(10):
        x = i * 156
        d.path(f"M{x} -4H{x + 156}V40Q{x + 78} 128 {x} 40Z", fill=d.down("#7a0620", "#e0243c", "#8a0a22"), stroke="#3a0210", stroke_width=2)
        d.path(f"M{x} 40Q{x + 78} 128 {x + 156} 40", fill="none", stroke=d.down(GOLD[1], GOLD[3]), stroke_width=8)
    bulbs(d, [(39 + i * 78, 706) for i in range(20)], 9)
    return d


def pick_drum(d):
    """A closed drum of the bonus game; 136 wide, its skin at y = -38."""
    d.ellipse(0, 66, 82, 17, fill=d.glow((0, "#000", 0.6), (1, "#000", 0)))
    drum(d, PURPLE)
    with d.at(0, 26, 0.95):
        parts.gold_star(d)


def torn(d):
    """The skin, after the stick went through."""
    d.ellipse(0, -34, 51, 13, fill=d.down("#1c0640", "#4a1a8a"))
    for i in range(10):
        a, b, c = (math.radians(i * 36 + k) for k in (-17, 0, 17))
        d.path(f"M{number(54 * math.cos(a))} {number(-34 + 14.5 * math.sin(a))}L{number(30 * math.cos(b))} {number(-36 + 7 * math.sin(b))}L{number(54 * math.cos(c))} {number(-34 + 14.5 * math.sin(c))}Z",
               fill="#fff0d0", stroke="#c98f45", stroke_width=1.2, stroke_linejoin="round")


def won_drum(d):
    """Light and gold come out of it."""
    pick_drum(d)
    torn(d)
    d.path("M-44 -36L-92 -128H92L44 -36Q0 -22 -44 -36Z", fill=d.down((0, "#fff3a8", 0), (0.7, "#ffe45c", 0.75), (1, "#fff", 1)))
    coin = d.stamp(parts.coin, False)
    for x, y, turn, scale in ((-46, -74, -24, 0.42), (44, -80, 30, 0.46), (-18, -58, 12, 0.46), (20, -52, -16, 0.44), (-70, -52, 8, 0.34), (68, -50, -30, 0.36)):
        d.put(coin, x, y, scale, turn)
    for x, y, size in ((-60, -100, 9), (62, -106, 11), (0, -90, 8)):
        parts.sparkle(d, x, y, size)


def clown(d):
    """A head on a spring, 74 wide."""
    for width, color in ((9, "#3b2f6f"), (5, "#d9dff0")):
        d.path("M0 62Q-24 56 0 50Q24 44 0 40Q-22 34 0 28", fill="none", stroke=color, stroke_width=width, stroke_linecap="round")
    for side in (-1, 1):
        for x, y, r in ((31, -12, 12), (35, 4, 12), (27, 16, 9)):
            d.circle(side * x, y, r, fill=d.glow(RED[0], RED[1], RED[2], RED[3], cx=0.4, cy=0.3, r=0.8), **dark(RED, 2.2))
    with d.group(filter=d.relief(2.4, 0.4)):
        d.circle(0, 0, 29, fill=d.down("#ffffff", "#ffeede"), **dark(PURPLE, 2.6))
    d.path("M-15 -26L0 -60L15 -26Q0 -34 -15 -26Z", fill=d.across(BLUE[1], BLUE[2], BLUE[3]), **dark(BLUE, 2.4))
    d.circle(0, -60, 6, fill=d.glow(GOLD[0], GOLD[2], GOLD[3]), **dark(GOLD, 1.6))
    for side in (-1, 1):
        d.path(f"M{side * 11} -19L{side * 17} -6L{side * 11} 5L{side * 5} -6Z", fill=BLUE[1])
        d.ellipse(side * 11, -7, 4, 5.5, fill="#1c0640")
        d.circle(side * 11 - 1.4, -9, 1.6, fill="#fff")
    d.path("M-17 9Q0 16 17 9Q13 26 0 26Q-13 26 -17 9Z", fill="#fff", stroke=RED[2], stroke_width=4, stroke_linejoin="round")
    d.circle(0, 3, 8, fill=d.glow(RED[0], RED[1], RED[2], RED[3], cx=0.35, cy=0.3, r=0.8), **dark(RED, 1.8))


def last_drum(d):
    """A clown jumps out: no more picks."""
    pick_drum(d)
    torn(d)
    with d.at(0, -88, 0.92):
        clown(d)


def stick():
    """Strikes a drum with its red head, which is the lower end."""
    d = Drawing(56, 190)
    for width, color in ((19, "#4a1c04"), (12, d.across("#ffd08a", "#f2b566", "#a8621e", gradientUnits="userSpaceOnUse", x1=22, x2=34))):
        d.path("M28 14V150", stroke=color, stroke_width=width, stroke_linecap="round")
    d.ellipse(28, 160, 22, 25, fill=d.glow("#fff", RED[1], RED[2], RED[3], cx=0.35, cy=0.3, r=0.8), **dark(RED, 3.4))
    return d


def bonus_drum(draw):
    d = Drawing(200, 230)
    with d.at(100, 150):
        draw(d)
    return d


def star_of_the_show(draw, scale):
    """A symbol as large as a jackpot wants it."""
    d = Drawing(round(172 * scale), round(172 * scale))
    with d.at(86 * scale, 86 * scale, scale):
        draw(d)
    return d


def jackpot(name, colors):
    """A plate 172 x 92. The amount's window is 148 x 36, its middle 20 below that of the plate."""
    light, upper, middle, lower, edge = colors
    d = Drawing(172, 92)
    d.rect(3, 5, 166, 86, 20, fill="#000", opacity=0.45)
    with d.group(filter=d.relief(2.2, 0.9)):
        d.rect(2, 2, 168, 85, 20, fill=d.down(GOLD[1], GOLD[2], GOLD[3]))
    d.rect(7.5, 7, 157, 75, 15, fill=d.down(upper, middle, lower), stroke=edge, stroke_width=2)
    d.path("M11 22Q11 10 23 10H149Q161 10 161 22V24Q86 34 11 24Z", fill=d.down((0, "#fff", 0.55), (1, "#fff", 0.08)))
    d.rect(12, 48, 148, 36, 10, fill=edge)
    d.rect(12, 48, 148, 36, 10, fill="none", stroke=d.down(GOLD[3], GOLD[1]), stroke_width=2.5)
    lettering = Lettering()
    enamel(d, lettering.word(name, 86, 27, 21, 1.5), (GOLD[0], "#ffffff", GOLD[0], GOLD[1], edge), (edge,) * 5, 23)
    for side in (-1, 1):
        d.path(star(86 + side * (lettering.length(name, 21, 1.5) / 2 + 13), 28, 6.5, 3), fill=GOLD[1], stroke=edge, stroke_width=1.6)
    return d


def troupe(d):
    d.rect(0, 0, 900, 420, fill=d.down("#0c0840", "#3a1a9e", "#a83ab8", "#ff8a6a"))
    rays(d, 450, 270, 620, 26, "#ffe0f4", 0.5)
    for x, y, scale in ((130, 330, 1.15), (770, 330, 1.15)):
        with d.at(x, y, scale):
            big_top(d)
    d.circle(450, 260, 240, fill=d.glow((0, "#fff0c0", 0.95), (0.5, "#ffb84a", 0.4), (1, "#ffb84a", 0)))
    d.path("M0 350Q450 270 900 350V420H0Z", fill=d.down("#e0243c", "#5a0430"))
    d.path("M0 350Q450 270 900 350", fill="none", stroke=d.down(GOLD[0], GOLD[2]), stroke_width=8)
    balloons(d, ((44, 120, 22, RED), (262, 148, 20, YELLOW), (636, 150, 20, BLUE), (858, 122, 22, PINK)))
    for x, y, scale, part in ((250, 306, 1.15, acrobat), (650, 306, 1.15, hat), (450, 262, 1.75, lion)):
        with d.at(x, y, scale):
            part(d)
    for x, y, scale, turn in ((88, 372, 0.9, -12), (812, 372, 0.9, 12)):
        with d.at(x, y, scale, turn):
            juggling_balls(d)
    coin = d.stamp(parts.coin)
    for i in range(15):
        d.put(coin, 30 + i * 60, 408 - 10 * (i % 2), 0.72, i * 37 % 50 - 25)
    with d.at(450, 62, 1.5):
        title(d)


def main():
    key_art(troupe).save(f"{PACKAGE}/nopack/loading")
    for name, draw in (("drum", pick_drum), ("drum_open", won_drum), ("drum_end", last_drum)):
        bonus_drum(draw).save(f"{PACKAGE}/textures/bonus/{name}")
    stick().save(f"{PACKAGE}/textures/bonus/stick")
    for name, draw, scale in (("lion", lion, 2.3), ("acrobat", acrobat, 1.5)):
        star_of_the_show(draw, scale).save(f"{PACKAGE}/textures/jackpot/{name}")
    for name, colors in (("grand", RED), ("major", PURPLE), ("minor", BLUE), ("mini", GREEN)):
        jackpot(name.upper(), colors).save(f"{PACKAGE}/textures/board/jackpot_{name}")
    fairground().save(f"{PACKAGE}/nopack/bg")
    ring().save(f"{PACKAGE}/nopack/bg_free")
    stage().save(f"{PACKAGE}/nopack/bonus_bg")
    drawn_curtain().save(f"{PACKAGE}/nopack/curtain")
    machine((COLUMNS, ROWS), CELL, RED).save(f"{PACKAGE}/textures/board/frame")
    light = ((0, "#150844"), (0.16, "#32188a"), (0.5, "#4a2ab0"), (0.84, "#32188a"), (1, "#150844"))
    reel(CELL, ROWS, light, ("#0a0428", 0.55, 0.12)).save(f"{PACKAGE}/textures/board/reel")
    logo(title).save(f"{PACKAGE}/textures/board/logo")
    win_frame(*CELL).save(f"{PACKAGE}/textures/board/win_frame")
    line(GOLD).save(f"{PACKAGE}/textures/board/line")


if __name__ == "__main__":
    main()
