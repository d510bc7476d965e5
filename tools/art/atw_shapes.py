"""Around the World: its goods, shops and bags as parts, each around (0, 0) within 90 x 90, and the seasons' colours."""

import emblems
import parts
from drawing import star
from emblems import solid
from palette import BLUE, BRONZE, EMERALD, GOLD, GREEN, PINK, PURPLE, RED, SILVER, TEAL, YELLOW

WHEEL = (RED, BLUE, GREEN, PINK, TEAL, YELLOW, PURPLE, EMERALD)
# Season -> (family of its backdrop, turn of the colour wheel), for the first round and the plus round.
SEASONS = {15: (("blue", 0), ("purple", 3)), 12: (("teal", 5), ("red", 2)), 7: (("amber", 1), ("pink", 6))}
BAGS = {"common": GREEN, "rare": BLUE, "deluxe": PURPLE, "epic": RED, "premium": GOLD}


def oval(x, y, rx, ry=None):
    ry = ry or rx
    return f"M{x - rx} {y}a{rx} {ry} 0 1 0 {2 * rx} 0a{rx} {ry} 0 1 0 {-2 * rx} 0Z"


def box(x, y, width, height):
    return f"M{x} {y}h{width}v{height}h{-width}Z"


# A shape is its outlines from back to front, each in the goods' own colour (None) or a fixed one.
SHAPES = {
    "cup": [(oval(26, 2, 14), SILVER), (oval(-4, 30, 38, 8), SILVER), ("M-34 -20H26Q26 28 -4 28Q-34 28 -34 -20Z", None), (oval(-4, -20, 30, 7), BRONZE)],
    "teapot": [(oval(30, 4, 13), GOLD), ("M-22 18L-44 -16L-34 -16L-18 0Z", GOLD), (oval(0, 8, 30, 27), None), (oval(0, -19, 16, 6), GOLD), (oval(0, -28, 5), None)],
    "cake": [(oval(0, 33, 42, 7), SILVER), (box(-33, 2, 66, 28), None), (box(-22, -20, 44, 22), None), (box(-35, -2, 70, 7), SILVER), (oval(0, -28, 8), RED)],
    "cone": [("M-19 -2H19L0 43Z", BRONZE), (oval(0, -10, 23, 15), None), (oval(0, -27, 16, 13), SILVER), (oval(4, -39, 4), RED)],
    "hat": [(oval(0, 18, 43, 14), None), ("M-23 16Q-26 -28 0 -28Q26 -28 23 16Q0 24 -23 16Z", None), ("M-23 4Q0 12 23 4V15Q0 23 -23 15Z", GOLD)],
    "dress": [("M-16 -40L-7 -40L0 -30L7 -40L16 -40L12 -10L38 36Q0 46 -38 36L-12 -10Z", None), (box(-14, -13, 28, 7), GOLD)],
    "boot": [("M-28 -36H4V2Q38 12 38 30H-28Z", None), (box(-30, 29, 70, 8), BRONZE), (box(-31, -40, 38, 11), SILVER)],
    "case": [(box(-14, -36, 28, 16), GOLD), (box(-39, -24, 78, 58), None), (box(-26, -25, 8, 60), BRONZE), (box(18, -25, 8, 60), BRONZE), (star(0, 5, 12, 5), GOLD)],
    "bottle": [("M-6 -30H6V-16Q18 -8 18 4V40H-18V4Q-18 -8 -6 -16Z", None), (box(-7, -42, 14, 13), GOLD), (box(-14, 8, 28, 20), SILVER)],
    "flask": [(box(-8, -24, 16, 14), GOLD), (oval(0, -31, 11), SILVER), ("M-16 -12H16L34 12L18 39H-18L-34 12Z", None), (oval(0, 13, 11), GOLD)],
    "vase": [("M-16 -38H16L10 -22Q38 -4 26 22L14 40H-14L-26 22Q-38 -4 -10 -22Z", None), (box(-28, 2, 56, 8), GOLD), (box(-19, -42, 38, 7), GOLD)],
    "lantern": [(box(-3, 28, 6, 16), GOLD), (box(-14, -38, 28, 70), GOLD), (oval(0, -3, 35, 28), None), (oval(0, -3, 16, 28), None)],
    "fan": [("M0 32L-43 -8Q0 -56 43 -8Z", None), ("M0 32L-15 -30Q0 -34 15 -30Z", SILVER), (oval(0, 30, 7), GOLD)],
    "umbrella": [("M-2 -40H3V38Q-4 46 -16 36L-13 32Q-6 38 -2 35Z", BRONZE), ("M-42 2Q-38 -34 0 -34Q38 -34 42 2Q28 -8 14 2Q0 -8 -14 2Q-28 -8 -42 2Z", None)],
    "camera": [(box(-16, -32, 32, 12), SILVER), (box(-40, -22, 80, 52), None), (oval(0, 4, 21), SILVER), (oval(0, 4, 12), BLUE), (box(26, -16, 9, 6), GOLD)],
    "guitar": [(box(-4, -40, 8, 40), BRONZE), (box(-7, -44, 14, 11), GOLD), ("M0 -12Q22 -12 16 8Q36 42 0 42Q-36 42 -16 8Q-22 -12 0 -12Z", None), (oval(0, 12, 7), BRONZE)],
    "drum": [("M-34 -16V24Q0 44 34 24V-16Z", None), ("M-35 18Q0 38 35 18V26Q0 46 -35 26Z", GOLD), (oval(0, -16, 35, 13), SILVER)],
    "bell": [(oval(0, 32, 8), GOLD), (oval(0, -35, 7), GOLD), ("M-36 28Q-22 16 -22 -8Q-22 -32 0 -32Q22 -32 22 -8Q22 16 36 28Z", None), (box(-36, 23, 72, 7), GOLD)],
    "boat": [("M4 -42V14H36Z", SILVER), ("M-3 -34V14H-32Z", None), ("M-42 20H42L28 38H-28Z", BRONZE)],
    "balloon": [(box(-9, 28, 18, 14), BRONZE), ("M-9 24Q-36 2 -33 -16Q-28 -42 0 -42Q28 -42 33 -16Q36 2 9 24Z", None), ("M-3 24Q-24 -24 0 -42Q24 -24 3 24Z", GOLD)],
    "tower": [("M0 -44L7 -6L30 40H14Q0 14 -14 40H-30L-7 -6Z", None), (box(-13, -8, 26, 5), GOLD), (box(-22, 14, 44, 6), GOLD)],
    "mask": [("M10 -8Q14 -44 38 -42Q38 -18 22 -6Z", GOLD), ("M-43 -12Q-20 -18 0 -6Q20 -18 43 -12Q40 30 0 16Q-40 30 -43 -12Z", None), (oval(-20, 4, 10, 6), SILVER), (oval(20, 4, 10, 6), SILVER)],
}
EMBLEMS = {"gem": emblems.gem, "clock": emblems.clock, "heart": emblems.heart, "key": emblems.key, "dice": emblems.dice,
           "medal": emblems.medal, "shield": emblems.shield, "cards": emblems.cards}

# The shops' goods; their names are in the string table "ATW".
SHOPS = [
    "cup cake tower",
    "teapot umbrella hat clock",
    "cone boot vase shield",
    "boat mask bottle bell heart",
    "cup lantern balloon flask key",
    "fan teapot camera lantern drum",
    "drum guitar mask hat cone medal",
    "case boat boot umbrella guitar gem",
    "cake dress camera case tower clock",
    "dice cards bottle dress flask medal gem",
]


def colors_of(shop, index, turn):
    return WHEEL[(shop * 3 + index + turn) % len(WHEEL)]


def goods(d, shape, colors):
    if shape in EMBLEMS:
        return EMBLEMS[shape](d, colors)
    for outline, fixed in SHAPES[shape]:
        solid(d, outline, fixed or colors, 3)


ROOFS = ("M-40 -20L-30 -40H30L40 -20Z", "M-42 -20L0 -44L42 -20Z", "M-36 -20Q-34 -42 0 -43Q34 -42 36 -20Z",
         "M-44 -20Q-22 -24 -16 -41H16Q22 -24 44 -20Z", "M-38 -20V-30H-24V-37H-10V-43H10V-37H24V-30H38V-20Z")


def shop(d, number, turn):
    """A shop front; its last goods stands in the window."""
    colors, roof = colors_of(number, 0, turn), colors_of(number, 3, turn)
    solid(d, box(-35, -20, 70, 59), ("#fff", "#fff6e2", "#f7e2bd", "#dcb987", BRONZE[4]), 2)
    solid(d, ROOFS[number % len(ROOFS)], roof, 2)
    d.rect(-30, -2, 38, 34, 2, fill=d.down("#0e2a6b", "#3fa2f5"), stroke=GOLD[3], stroke_width=1.6)
    shapes = SHOPS[number - 1].split()
    with d.at(-11, 16, 0.31):
        goods(d, shapes[-1], colors_of(number, len(shapes), turn))
    solid(d, "M14 38V8Q22 -2 30 8V38Z", roof, 1.5)
    for stripe in range(6):
        x = -39 + stripe * 13
        solid(d, f"M{x} -19h13v12q-6.5 8 -13 0Z", colors if stripe % 2 == 0 else SILVER, 1)
    solid(d, box(-41, 38, 82, 4), SILVER, 2)
    with d.at(0, -30, 0.2):
        parts.gold_star(d)


def shopping_bag(d, colors, sign=None):
    for width, color in ((8, GOLD[4]), (4.5, GOLD[1])):
        d.path("M-14 -18Q-15 -40 0 -40Q15 -40 14 -18", fill="none", stroke=color, stroke_width=width, stroke_linecap="round")
    solid(d, "M-29 -20H29L35 39H-35Z", colors, 4)
    solid(d, "M-29 -20H29L30 -12H-30Z", GOLD, 2)
    if sign:
        return emblems.letters(d, sign, 0, 13, 20, 56)
    with d.at(0, 13, 0.42):
        globe(d)


def globe(d):
    solid(d, oval(0, 0, 40), BLUE, 4)
    for land in ("M-26 -26Q-8 -36 -4 -24Q-16 -14 -12 -6Q2 0 -4 14L-14 32Q-24 16 -20 4Q-38 -8 -26 -26Z",
                 "M10 -32Q34 -24 37 -4Q26 -6 28 10L18 26Q8 12 12 2Q0 -8 12 -16Z"):
        solid(d, land, GREEN, 1.5)
