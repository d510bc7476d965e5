"""What the activities' posters are made of: general motifs, white backdrops that the game tints, and the plain popup's plates."""

import math
import random

import emblems
import icons
import parts
import studio
from drawing import Drawing, polygon, star
from emblems import letters, solid
from palette import BLUE, BRONZE, EMERALD, GOLD, GREEN, PINK, PURPLE, RED, SILVER, TEAL, YELLOW
from scenery import rays

ORANGE = ("#ffe0b0", "#ffab45", "#f57a14", "#c44f08", "#632402")
BLACK = ("#8d86b8", "#5a5288", "#3a3364", "#241e48", "#100c26")
WHITE = ("#ffffff", "#ffffff", "#eef2ff", "#cdd6f2", "#4b5480")


def box(x, y, width, height, r=3):
    return (f"M{x + r} {y}h{width - 2 * r}q{r} 0 {r} {r}v{height - 2 * r}q0 {r} {-r} {r}"
            f"h{2 * r - width}q{-r} 0 {-r} {-r}v{2 * r - height}q0 {-r} {r} {-r}Z")


def oval(x, y, rx, ry=None):
    return f"M{x - rx} {y}a{rx} {ry or rx} 0 1 1 {2 * rx} 0a{rx} {ry or rx} 0 1 1 {-2 * rx} 0Z"


def shapes(d, *pieces):
    """Each piece is (outline, colours), the last on top."""
    for outline, colors in pieces:
        solid(d, outline, colors, 3)


def small(d, part, x, y, scale, *options, turn=0):
    with d.at(x, y, scale, turn):
        part(d, *options)


def stroke(d, outline, color, width, **more):
    d.path(outline, fill="none", stroke=color, stroke_width=width, stroke_linecap="round", stroke_linejoin="round", **more)


def windows(d, columns, rows, width=6, height=7):
    for x in columns:
        for y in rows:
            d.rect(x, y, width, height, 1.2, fill=d.down(GOLD[0], GOLD[2]), stroke=GOLD[4], stroke_width=0.8)


def eyes(d, x, y, apart, r=4):
    for side in (-1, 1):
        d.circle(x + side * apart, y, r, fill="#fff").circle(x + side * apart, y + r * 0.15, r * 0.55, fill="#120820")


def coins(d):
    for x, y in ((0, -22), (-17, -5), (17, -5), (-28, 17), (28, 17), (0, 18)):
        small(d, parts.coin, x, y, 0.54)


def emeralds(d):
    for x, y, scale, turn in ((-23, -14, 1, -20), (23, -14, 1, 20), (0, 10, 1.7, 0)):
        small(d, parts.gem, x, y, scale, EMERALD, turn=turn)


def coupon(d):
    with d.at(0, 0, 1, -12):
        shapes(d, ("M-40 -25H40V-7A7 7 0 0 0 40 7V25H-40V7A7 7 0 0 0 -40 -7Z", RED))
        d.rect(-28, -19, 56, 38, 4, fill="none", stroke="#fff", stroke_width=1.5, stroke_dasharray="4 3")
        letters(d, "%", 0, 0, 25)


def booster(d):
    shapes(d, (oval(0, 0, 35), GOLD), (oval(0, 0, 29), BLUE))
    emblems.bolt(d)


def train(d):
    for x, y, r in ((22, -33, 6), (11, -38, 5), (1, -39, 3.5)):
        d.circle(x, y, r, fill="#fff", opacity=0.9)
    shapes(d, ("M17 -6L13 -24H31L27 -6Z", GOLD), (box(-14, -8, 50, 28, 10), BLUE), (box(-38, -22, 28, 42), RED),
           (box(-42, -28, 36, 7), GOLD), ("M28 16H36L44 31H28Z", GOLD))
    windows(d, [-31], [-15], 14, 13)
    for x, y, r in ((-23, 23, 13), (3, 27, 9), (21, 27, 8)):
        shapes(d, (oval(x, y, r), GOLD))
        d.circle(x, y, r * 0.45, fill=RED[3])


def sevens(d):
    shapes(d, (box(-44, -26, 88, 54, 9), GOLD))
    for x in (-26, 0, 26):
        d.rect(x - 12, -19, 24, 40, 4, fill=d.down(SILVER[2], "#fff", "#fff", SILVER[2]), stroke=GOLD[4], stroke_width=1.4)
        letters(d, "7", x, 1, 22, 16, RED)
    small(d, parts.crown, 0, -34, 0.45)


def calendar(d):
    shapes(d, (box(-34, -30, 68, 68, 7), SILVER), (box(-34, -32, 68, 20, 6), RED), (box(-20, -40, 6, 15), GOLD),
           (box(14, -40, 6, 15), GOLD))
    small(d, emblems.check, 0, 13, 0.52)


def level(d):
    small(d, emblems.arrow, 0, 0, 1.05)
    small(d, parts.gold_star, 0, 10, 0.75)


def archer(d):
    shapes(d, *((oval(-3, 3, r), colors) for r, colors in ((37, RED), (28, SILVER), (18, RED), (8, GOLD))))
    with d.at(-3, 2, 1, -42):
        shapes(d, (box(0, -1.5, 46, 3, 1), BRONZE), ("M34 0L41 -8H54L47 0L54 8H41Z", BLUE))


def bingo(d):
    for x, y, r, colors, text in ((-19, -16, 20, BLUE, "B"), (21, -11, 19, GREEN, "7"), (-1, 16, 24, RED, "21")):
        shapes(d, (oval(x, y, r), colors))
        d.circle(x, y, r * 0.64, fill="#fff")
        letters(d, text, x, y, r * 0.6, r * 0.85, colors)


def blast(d):
    stroke(d, "M16 -19Q20 -36 31 -30", BRONZE[1], 3.5)
    with d.at(-5, 9, 1, 36):
        shapes(d, (box(-8, -38, 16, 12), GOLD))
    shapes(d, (oval(-5, 9, 30), PURPLE), (star(32, -30, 12, 5, 7), YELLOW))
    small(d, parts.gold_star, -5, 10, 0.55)


def pusher(d):
    shapes(d, (box(-32, -38, 64, 56, 8), RED), (box(-25, -30, 50, 36), BLUE), ("M-28 4H28L41 27H-41Z", SILVER),
           (box(-41, 26, 82, 9), RED))
    for x, y in ((4, -17), (-15, 7), (2, 6), (17, 9), (-23, 18), (-5, 19), (19, 27)):
        small(d, parts.coin, x, y, 0.29)


def cooking(d):
    shapes(d, ("M-22 22V4A18 18 0 1 1 -17 -27A20 20 0 0 1 17 -27A18 18 0 1 1 22 4V22Z", SILVER), (box(-25, 20, 50, 17), RED))
    stroke(d, "M-10 2V14M0 -1V14M10 2V14", SILVER[3], 2)
    small(d, parts.gold_star, 0, 28, 0.24)


def journey(d):
    shapes(d, ("M-40 -24L-14 -32L14 -24L40 -32V26L14 34L-14 26L-40 34Z", YELLOW))
    d.path("M-14 -32L14 -24V34L-14 26Z", fill=YELLOW[4], opacity=0.18)
    stroke(d, "M-30 20Q-24 -8 -8 8T20 2", RED[3], 3, stroke_dasharray="2 6")
    shapes(d, ("M20 2Q6 -16 8 -26A12 12 0 0 1 32 -26Q34 -16 20 2Z", RED))
    d.circle(20, -24, 5, fill="#fff")


def makeover(d):
    with d.at(0, 0, 1, -16):
        stroke(d, "M26 -24H36V-3H0V12", SILVER[4], 7)
        stroke(d, "M26 -24H36V-3H0V12", SILVER[1], 4)
        shapes(d, (box(-34, -36, 62, 24, 7), PINK), (box(-6, 10, 12, 31, 5), GOLD))


def mow(d):
    stroke(d, "M-16 4L-32 -32H-41", SILVER[4], 7)
    stroke(d, "M-16 4L-32 -32H-41", SILVER[1], 4)
    shapes(d, ("M-42 37L-38 22L-30 32L30 32L36 16L39 28L44 22L42 37Z", GREEN), (box(-6, -15, 26, 18, 5), SILVER),
           ("M-26 22V6Q-26 0 -18 0H22Q35 4 36 22Z", RED))
    for x in (-16, 22):
        shapes(d, (oval(x, 24, 10), BLUE), (oval(x, 24, 3), GOLD))


def rocket(d):
    with d.at(0, 0, 1, 40):
        shapes(d, ("M-9 24Q-12 38 0 52Q12 38 9 24Z", YELLOW), ("M-12 0L-27 18V32L0 20L27 32V18L12 0Z", RED),
               ("M0 -50Q26 -22 12 24H-12Q-26 -22 0 -50Z", SILVER), ("M0 -50Q10 -39 13 -27H-13Q-10 -39 0 -50Z", RED),
               (oval(0, -8, 8), BLUE))


def tower(d):
    shapes(d, ("M0 -30V-44L15 -40L2 -36Z", GOLD), ("M-17 -6H17L22 40H-22Z", SILVER), ("M0 -34L25 -6H-25Z", RED),
           ("M-8 40V28A8 8 0 0 1 8 28V40Z", BRONZE))
    windows(d, [-10, 4], [3], 6, 10)


def globe(d):
    shapes(d, (oval(0, 0, 38), BLUE), ("M-27 -21Q-14 -34 -3 -29L-7 -15L-16 -8L-4 2Q0 14 -12 29L-19 10L-21 -3Q-32 -8 -27 -21Z", GREEN),
           ("M10 -27Q28 -24 33 -4L26 2Q28 16 17 24L12 4Q0 -2 8 -11L15 -16Z", GREEN))
    small(d, parts.gold_star, 28, -29, 0.4)


def building(d):
    shapes(d, (box(-39, -8, 26, 46), PINK), (box(13, -17, 26, 55), TEAL), ("M-12 -30L0 -43L12 -30Z", GOLD),
           (box(-16, -31, 32, 69), BLUE))
    windows(d, [-10, 4], range(-23, 30, 12))
    windows(d, [-31, 24], range(0, 30, 12))


def stamp(d):
    with d.at(0, 0, 1, -9):
        teeth = "M-30 -36" + "h3a3 3 0 0 0 6 0h3" * 5 + "v3a3 3 0 0 0 0 6v3" * 6 + "h-3a3 3 0 0 0 -6 0h-3" * 5
        shapes(d, (teeth + "v-3a3 3 0 0 0 0 -6v-3" * 6 + "Z", SILVER), (box(-21, -27, 42, 53), PURPLE))
        small(d, parts.crown, 0, 0, 0.58)


def badge(d):
    shapes(d, ("M-18 8L-29 38L-16 35L-9 44L0 16L9 44L16 35L29 38L18 8Z", RED))
    small(d, emblems.medal, 0, -9, 0.8)


def mansion(d):
    shapes(d, (box(-38, -2, 76, 36), YELLOW), ("M-43 -1L-33 -18H33L43 -1Z", RED), (box(-16, -16, 32, 50), SILVER),
           ("M-23 -14L0 -37L23 -14Z", RED), ("M-7 34V20A7 7 0 0 1 7 20V34Z", BRONZE))
    for x, y in ((-32, 9), (22, 9), (-5, -7)):
        d.rect(x, y, 10, 13, 2, fill=d.down(BLUE[0], BLUE[2]), stroke=BLUE[4], stroke_width=1.2)


def pumpkin(d):
    shapes(d, ("M-5 -20Q-5 -34 4 -39L11 -33Q5 -30 6 -20Z", GREEN), (oval(-17, 7, 23, 29), ORANGE), (oval(17, 7, 23, 29), ORANGE),
           (oval(0, 7, 19, 31), ORANGE))
    d.path("M-24 3L-15 -10L-7 3ZM24 3L15 -10L7 3ZM-25 12L-12 16L-7 12L0 18L7 12L12 16L25 12Q16 30 0 29Q-16 30 -25 12Z",
           fill=GOLD[0], stroke=ORANGE[4], stroke_width=2, stroke_linejoin="round")


def turkey(d):
    for turn, colors in ((-78, RED), (78, RED), (-52, ORANGE), (52, ORANGE), (-26, YELLOW), (26, YELLOW), (0, RED)):
        with d.at(0, 8, 1, turn):
            shapes(d, (oval(0, -24, 10, 20), colors))
    shapes(d, (oval(0, 19, 21, 20), BRONZE), (oval(0, -4, 12, 14), BRONZE), (oval(4, 8, 2.5, 5), RED), ("M-4 -2H4L0 5Z", YELLOW))
    for x in (-5, 5):
        d.circle(x, -8, 3.4, fill="#fff").circle(x, -7.5, 1.8, fill="#200")


def tree(d):
    shapes(d, (box(-7, 28, 14, 13), BRONZE), ("M0 -10L35 30Q0 37 -35 30Z", GREEN), ("M0 -22L27 10Q0 17 -27 10Z", GREEN),
           ("M0 -33L18 -8Q0 -3 -18 -8Z", GREEN))
    for x, y, colors in ((-17, 25, RED), (4, 23, GOLD), (20, 26, BLUE), (-9, 5, GOLD), (11, 4, RED), (-1, -13, PINK)):
        d.circle(x, y, 3.6, fill=d.glow(*colors[:4], cx=0.35, cy=0.3, r=0.8))
    small(d, parts.gold_star, 0, -34, 0.36)


def clover(d):
    shapes(d, ("M-2 0Q0 28 10 42L16 38Q5 24 3 0Z", GREEN))
    for turn in (45, 135, 225, 315):
        with d.at(0, -4, 1, turn):
            shapes(d, ("M0 0Q-20 -14 -18 -27Q-14 -40 0 -31Q14 -40 18 -27Q20 -14 0 0Z", GREEN))
    small(d, parts.coin, 0, -4, 0.26)


def egg(d):
    shapes(d, ("M0 -40Q26 -36 31 8Q31 39 0 39Q-31 39 -31 8Q-26 -36 0 -40Z", PINK))
    stroke(d, "M-27 2L-18 -6L-9 2L0 -6L9 2L18 -6L27 2", GOLD[1], 5)
    stroke(d, "M-26 16Q0 25 26 16M-17 -21Q0 -16 17 -21", TEAL[1], 5)


def fireworks(d):
    for x, y, r, colors in ((-22, 19, 19, BLUE), (24, 21, 17, PINK), (0, -12, 30, GOLD)):
        for turn in range(0, 360, 30):
            with d.at(x, y, r / 30, turn):
                solid(d, "M0 -10L3 -27A3 3 0 0 0 -3 -27Z", colors, 2)
        small(d, parts.gold_star, x, y, r / 110)


def cake(d):
    shapes(d, (box(-41, 33, 82, 6), SILVER), (box(-34, 8, 68, 26, 5), PINK), (box(-23, -14, 46, 23, 5), PINK),
           ("M-34 8H34V15" + "a5.67 5 0 0 1 -11.33 0" * 6 + "Z", SILVER), ("M-23 -14H23V-8" + "a5.75 5 0 0 1 -11.5 0" * 4 + "Z", SILVER))
    for x in (-13, 0, 13):
        shapes(d, (box(x - 2, -28, 4, 13, 1), BLUE), (f"M{x} -42q6 9 0 10q-6 -1 0 -10Z", YELLOW))


def sun(d):
    shapes(d, (star(0, 0, 43, 29, 12), ORANGE), (oval(0, 0, 27), YELLOW))
    d.path("M-21 -9H21L19 0Q11 8 3 -2H-3Q-11 8 -19 0Z", fill=PURPLE[4])
    stroke(d, "M-10 12Q0 20 10 12", YELLOW[4], 2.6)


MOTIFS = {part.__name__: part for part in (
    coins, emeralds, coupon, booster, train, sevens, calendar, level, archer, bingo, blast, pusher, cooking, journey, makeover,
    mow, rocket, tower, globe, building, stamp, badge, mansion, pumpkin, turkey, tree, clover, egg, fireworks, cake, sun)}
MOTIFS |= {name: emblems.ICONS[name] for name in ("gift", "piggy", "chest", "wheel", "trophy", "ticket", "crown", "dice", "heart")}
MOTIFS |= {"mission": icons.missions, "letter": icons.inbox}

SIDE = 768


def scattered(draw, columns):
    """One thing in each square of a grid, somewhere in it."""
    d, chance, step = Drawing(SIDE, SIDE), random.Random(7), SIDE / columns
    for index in range(columns * columns):
        row, column = divmod(index, columns)
        draw(d, (column + chance.random()) * step, (row + chance.random()) * step, chance.random())
    return d


def backdrops():
    beams = Drawing(SIDE, SIDE)
    rays(beams, SIDE / 2, SIDE / 2, SIDE / 2, 18, "#fff", 0.8)
    stripes = Drawing(SIDE, SIDE)
    for x in range(0, 2 * SIDE, 72):
        stripes.path(polygon([(x, 0), (x + 32, 0), (x + 32 - SIDE, SIDE), (x - SIDE, SIDE)]), fill="#fff", opacity=0.16)
    return {"rays": beams, "stripes": stripes,
            "stars": scattered(lambda d, x, y, k: d.path(star(x, y, 3 + 9 * k * k, 1 + 2 * k * k, 4), fill="#fff", opacity=0.2 + k / 4), 14),
            "bubbles": scattered(lambda d, x, y, k: d.circle(x, y, 7 + 26 * k, fill=d.glow((0.7, "#fff", 0.2), (0.92, "#fff", 0.34), (1, "#fff", 0))), 10)}


def plate(fill, opacity, edge, edge_opacity):
    return Drawing(64, 64).rect(2, 2, 60, 60, 16, fill=fill, fill_opacity=opacity, stroke=edge, stroke_opacity=edge_opacity, stroke_width=2.5)


def save_motifs(motifs):
    for name, part in motifs.items():
        studio.icon(part, 352).save(f"poster/nopack/motif_{name}")


def main():
    save_motifs(MOTIFS)
    for name, drawing in backdrops().items():
        drawing.save(f"poster/nopack/{name}")
    glow = Drawing(256, 256)
    fading = ((step / 8, "#fff", (1 + math.cos(math.pi * step / 8)) / 2) for step in range(9))
    glow.circle(128, 128, 128, fill=glow.glow(*fading)).save("poster/nopack/glow")
    heap = Drawing(420, 130)
    with heap.at(210, 112, 0.92):
        parts.heap(heap, 400, 3)
    heap.save("poster/nopack/heap")
    plate("#0a0420", 0.5, "#fff", 0.28).save("poster/nopack/plate")
    plate("#c97a08", 0.75, GOLD[1], 1).save("poster/nopack/plate_lit")


if __name__ == "__main__":
    main()
