#!/usr/bin/python3
"""Draws the motifs of single activities, so that those of one day are told apart. posters.py has the general ones."""

import cards
import emblems
import icons
import parts
import posters
import studio
from drawing import star
from emblems import letters, solid
from lettering import Lettering
from palette import BLUE, BRONZE, EMERALD, GOLD, GRAY, GREEN, NIGHT, PINK, PURPLE, RED, SILVER, TEAL, YELLOW
from posters import ORANGE, box, oval, shapes, small, stroke

BLACK = ("#8d86b8", "#5a5288", "#3a3364", "#241e48", "#100c26")
WHITE = ("#ffffff", "#ffffff", "#eef2ff", "#cdd6f2", "#4b5480")
SPADE = "M0 -14Q16 0 14 7Q10 14 3 9L6 16H-6L-3 9Q-10 14 -14 7Q-16 0 0 -14Z"
HEART = "M0 14Q-16 3 -15 -6Q-12 -15 0 -7Q12 -15 15 -6Q16 3 0 14Z"


def eyes(d, x, y, apart, r=4):
    for side in (-1, 1):
        d.circle(x + side * apart, y, r, fill="#fff").circle(x + side * apart, y + r * 0.15, r * 0.55, fill="#120820")


# ---- Play ----

def balloons(d):
    for x, bend in ((-22, -8), (23, 8), (0, 0)):
        stroke(d, f"M{x} 8Q{bend} 24 0 42", "#fff", 2)
    for x, y, colors, turn in ((-23, -8, BLUE, -14), (23, -8, YELLOW, 14), (0, -14, RED, 0)):
        with d.at(x, y, 1, turn):
            shapes(d, ("M0 22L-5 29H5Z", colors), ("M0 24Q-21 8 -20 -8A20 20 0 0 1 20 -8Q21 8 0 24Z", colors))
            d.ellipse(-8, -12, 4, 7, fill="#fff", opacity=0.7, transform="rotate(25 -8 -12)")


def aces(d):
    for x, y, turn, suit, colors in ((-19, 0, -22, SPADE, BLACK), (0, -6, 0, HEART, RED), (19, 0, 22, SPADE, BLACK)):
        with d.at(x, y, 0.9, turn):
            shapes(d, (box(-18, -30, 36, 56, 5), WHITE))
            letters(d, "A", -10, -21, 10, colors=colors)
            with d.at(2, 3, 0.85):
                d.path(suit, fill=colors[2])
    small(d, parts.chip, 0, 28, 0.42, RED, False)


def eggs(d):
    for x, y, turn, colors in ((-19, -2, -14, PINK), (19, -2, 14, TEAL), (0, -8, 0, GOLD)):
        with d.at(x, y, 1, turn):
            shapes(d, ("M0 -29Q17 -24 20 5Q20 24 0 24Q-20 24 -20 5Q-17 -24 0 -29Z", colors))
            d.ellipse(-7, -12, 4, 8, fill="#fff", opacity=0.6, transform="rotate(20 -7 -12)")
    small(d, parts.gold_star, 0, -4, 0.4, RED)
    shapes(d, ("M-42 10Q0 24 42 10Q38 38 0 39Q-38 38 -42 10Z", BRONZE))
    stroke(d, "M-34 20Q-10 32 14 26M-26 30Q4 36 34 19M-14 22Q8 26 28 30", BRONZE[0], 2, opacity=0.7)


def pinata(d):
    """A donkey of paper fringes."""
    stroke(d, "M2 -44V-14", "#fff", 2)
    for x, colors in ((-26, PINK), (-13, YELLOW), (8, TEAL), (20, PINK)):
        shapes(d, (box(x, 14, 11, 26), colors))
    shapes(d, ("M-30 -10H18L26 -36L31 -24L37 -36L39 -18L46 -6Q44 4 32 2L30 20H-32Q-36 0 -30 -10Z", PINK))
    for y, color in ((-6, YELLOW[1]), (2, TEAL[1]), (10, YELLOW[1])):
        d.path(f"M-31 {y}H28l-3 6l-4 -4l-4 4l-4 -4l-4 4l-4 -4l-4 4l-4 -4l-4 4l-4 -4l-4 4l-4 -4l-4 4l-4 -4l-4 4Z", fill=color)
    stroke(d, "M-32 -6Q-42 0 -39 14", YELLOW[2], 5)
    d.circle(33, -14, 3.2, fill="#fff").circle(33.6, -14, 1.8, fill="#200")


def pinball(d):
    shapes(d, ("M-34 40V-14Q-34 -41 0 -41Q34 -41 34 -14V40Z", BLUE))
    d.path("M-26 34V-12Q-26 -33 0 -33Q26 -33 26 -12V34Z", fill=d.down(NIGHT[0], NIGHT[2]))
    for x, y, colors in ((-11, -14, RED), (12, -10, YELLOW), (0, 5, GREEN)):
        shapes(d, (oval(x, y, 7), colors))
    for side in (-1, 1):
        stroke(d, f"M{side * 21} 19L{side * 6} 27", GOLD[1], 6)
    shapes(d, (oval(17, 8, 4.5), SILVER))


def matrix(d):
    shapes(d, (box(-40, -40, 80, 80, 9), GOLD))
    for row in range(3):
        for column in range(3):
            x, y = -24 + column * 24, -24 + row * 24
            d.rect(x - 10.5, y - 10.5, 21, 21, 4, fill=d.down("#fff", SILVER[1]), stroke=GOLD[4], stroke_width=1.2)
            if row == column:
                letters(d, "7", x, y, 14, 12, RED)
            else:
                small(d, parts.gem, x, y, 0.42, (EMERALD, BLUE, PURPLE)[(row + column) % 3])


def repeat(sign, colors):
    """Two arrows that chase each other round a letter or a part."""
    def draw(d):
        for turn in (0, 180):
            with d.at(0, 0, 1, turn):
                solid(d, "M-41 4A41 41 0 0 1 22 -35L28 -44L39 -18L11 -17L16 -26A30 30 0 0 0 -30 4Z", colors, 4)
        if isinstance(sign, str):
            letters(d, sign, 0, 0, 36, 34, RED)
        else:
            small(d, sign, 0, 0, 1, PINK)
    return draw


def gauge(d):
    shapes(d, ("M-43 22A43 43 0 1 1 43 22Q0 34 -43 22Z", GOLD))
    for start, end, colors in ((180, 240, GREEN), (240, 300, YELLOW), (300, 360, RED)):
        d.path(emblems.sector(0, 16, 14, 35, start, end), fill=d.down(colors[1], colors[3]), stroke="#fff", stroke_width=1.5)
    with d.at(0, 16, 1, 52):
        shapes(d, ("M-4 0L0 -34L4 0Z", WHITE))
    shapes(d, (oval(0, 16, 8), BLUE))


def shop(d):
    shapes(d, (box(-34, -8, 68, 46, 3), YELLOW), (box(-27, 4, 25, 22, 2), BLUE), (box(7, 4, 19, 34, 2), BRONZE))
    for index in range(6):
        x = -42 + index * 14
        shapes(d, (f"M{x} -10L{x * 0.8 + 0.5} -36H{(x + 14) * 0.8 - 0.5}L{x + 14} -10A7 8 0 0 1 {x} -10Z", (RED, WHITE)[index % 2]))


def film(d):
    with d.at(0, -16, 1, -14):
        shapes(d, (box(-38, -10, 76, 14, 3), BLACK))
        for x in (-30, -10, 10):
            d.path(f"M{x} -10h10l8 14h-10Z", fill="#fff")
    shapes(d, (box(-38, -8, 76, 46, 5), BLACK))
    shapes(d, ("M-10 2L16 15L-10 28Z", GOLD))


def flag(d):
    """Of a race's finish."""
    with d.at(-28, 0, 1, 8):
        shapes(d, (box(-3, -40, 6, 82, 2), GOLD), ("M4 -38Q22 -48 38 -38T66 -38V2Q52 12 36 2T4 2Z", WHITE))
        for row in range(4):
            for column in range(6):
                if (row + column) % 2:
                    d.rect(6 + column * 9.6, -37 + row * 9.6 + (-2, -4, -2, 1, 3, 1)[column], 9.6, 9.6, fill="#1a1630")


def ferris(d):
    for side in (-1, 1):
        stroke(d, f"M0 -4L{side * 24} 40", BLUE[4], 8)
        stroke(d, f"M0 -4L{side * 24} 40", BLUE[1], 4)
    d.circle(0, -4, 31, fill="none", stroke=GOLD[4], stroke_width=7).circle(0, -4, 31, fill="none", stroke=GOLD[1], stroke_width=4)
    for turn, colors in enumerate((RED, YELLOW, GREEN, BLUE, PURPLE, PINK)):
        with d.at(0, -4, 1, turn * 60):
            stroke(d, "M0 0V-30", GOLD[1], 2.5)
            with d.at(0, -31, 1, -turn * 60):
                shapes(d, ("M-9 -3H9Q9 11 0 11Q-9 11 -9 -3Z", colors), ("M-10 -3Q0 -13 10 -3Z", WHITE))
    shapes(d, (oval(0, -4, 7), GOLD))


def bingo_card(d):
    with d.at(0, 0, 1, 8):
        shapes(d, (box(-33, -40, 66, 80, 6), PURPLE))
        letters(d, "BINGO", 0, -29, 13, 54)
        for row in range(4):
            for column in range(4):
                x, y = -22.5 + column * 15, -11 + row * 14
                d.rect(x - 6.5, y - 6, 13, 12, 2, fill="#fff")
                if row == column or row == 2:
                    d.circle(x, y, 5, fill=RED[2], stroke=RED[4], stroke_width=1)


def bingo_cage(d):
    shapes(d, ("M-26 42L-18 22H18L26 42Z", GOLD), (oval(0, -6, 34), BLUE))
    d.circle(0, -6, 29, fill=d.glow("#f4fbff", BLUE[0], BLUE[1]))
    for x, y, colors in ((-14, 8, RED), (1, 11, YELLOW), (15, 7, GREEN), (-7, -4, PURPLE), (9, -6, PINK), (-3, -21, ORANGE)):
        shapes(d, (oval(x, y, 7.5), colors))
        d.circle(x, y, 4, fill="#fff")
    stroke(d, "M-34 -6H34M0 -40Q-24 -6 0 28M0 -40Q24 -6 0 28", GOLD[1], 2, opacity=0.8)
    stroke(d, "M34 -6H42V-20", GOLD[2], 5)


def seven(d):
    """On fire."""
    shapes(d, ("M-4 -46Q8 -34 20 -40Q17 -30 32 -22Q44 -2 34 18Q28 41 0 41Q-30 41 -36 14Q-38 -4 -27 -16Q-25 -8 -19 -9Q-20 -32 -4 -46Z", ORANGE))
    letters(d, "7", 0, 5, 52, 44, RED)


def double_seven(d):
    shapes(d, (star(0, 0, 44, 32, 12), PURPLE))
    letters(d, "77", 0, 0, 44, 62)


def slot_machine(d):
    with d.at(-3, 1, 0.36):
        cards.slot_machine(d, Lettering())


def gloves(d):
    """Two boxing gloves that meet."""
    for side, colors in ((-1, RED), (1, BLUE)):
        with d.at(side * 20, 2, 0.86):
            with d.group(transform=f"scale({-side} 1) rotate(-18)"):
                shapes(d, (box(-26, -13, 13, 26, 3), WHITE), ("M-14 -14Q-10 -25 6 -24Q25 -22 24 -2Q24 18 6 18H-14Z", colors), ("M-8 -8Q0 -18 9 -10Q13 -2 4 1H-8Z", colors))
    shapes(d, (star(0, -32, 12, 5, 7), YELLOW))


def multiplier(d):
    shapes(d, (star(0, 0, 44, 33, 9), RED), (star(0, 0, 35, 27, 9), YELLOW))
    letters(d, "X10", 0, 0, 30, 60, PURPLE)


def bow(d):
    with d.at(-2, 0, 1, -35):
        stroke(d, "M-8 -40L-8 40", "#fff", 2)
        stroke(d, "M-8 -41Q30 -24 22 0Q30 24 -8 41", BRONZE[4], 10)
        stroke(d, "M-8 -41Q30 -24 22 0Q30 24 -8 41", BRONZE[1], 5)
        shapes(d, (box(-34, -2.5, 66, 5, 1), YELLOW), ("M30 -9L46 0L30 9Z", SILVER), ("M-40 -9H-28L-22 0L-28 9H-40L-34 0Z", RED))


def rising_wheel(d):
    small(d, icons.wheel, -5, -1, 0.94)
    small(d, emblems.arrow, 27, 20, 0.5)


def sunflower(d):
    for turn in range(0, 360, 30):
        with d.at(0, 0, 1, turn):
            shapes(d, (oval(0, -31, 9, 13), (YELLOW, PINK, TEAL)[turn // 30 % 3]))
    shapes(d, (oval(0, 0, 21), BRONZE), ("M-8 -22H8L0 -6Z", RED))


def pencil(d):
    shapes(d, (box(-34, -38, 58, 76, 5), WHITE))
    for y, width in ((-24, 36), (-10, 28), (4, 34), (18, 18)):
        d.circle(-25, y, 3.6, fill=BLUE[2]).rect(-17, y - 2, width, 4, 2, fill="#9fb2d6")
    with d.at(20, 12, 1, 38):
        shapes(d, ("M-7 22L0 38L7 22Z", YELLOW), (box(-7, -28, 14, 51, 1), ORANGE), (box(-7, -38, 14, 12, 3), PINK))


# ---- Deals ----

def twins(d):
    """Two parcels, one of them free."""
    small(d, parts.gift, -19, -6, 0.62, PURPLE, GOLD, turn=-8)
    small(d, parts.gift, 19, 2, 0.62, TEAL, PINK, turn=8)
    letters(d, "1+1", 0, 32, 22, 60)


def shopping_bag(d):
    stroke(d, "M-14 -18V-28A14 14 0 0 1 14 -28V-18", BRONZE[4], 7)
    stroke(d, "M-14 -18V-28A14 14 0 0 1 14 -28V-18", BRONZE[1], 3.5)
    shapes(d, ("M-32 -20H32L37 40H-37Z", PINK))
    letters(d, "1+2", 0, 12, 26, 58)


def cart(d):
    small(d, parts.gift, -5, -20, 0.4, RED, GOLD, turn=-10)
    small(d, parts.gift, 19, -20, 0.4, TEAL, PINK, turn=10)
    stroke(d, "M-43 -27H-32L-20 22H30", BLUE[4], 8)
    stroke(d, "M-43 -27H-32L-20 22H30", SILVER[1], 4.5)
    shapes(d, ("M-28 -10H42L33 16H-21Z", BLUE))
    letters(d, "3+1", 6, 3, 16, 42)
    for x in (-13, 24):
        shapes(d, (oval(x, 33, 7), RED))


def podium(d):
    shapes(d, (box(-43, 10, 29, 30), PINK), (box(14, 16, 29, 24), BLUE), (box(-15, -2, 30, 42), GOLD))
    for x, y, text in ((-29, 26, "2"), (0, 20, "1"), (29, 29, "3")):
        letters(d, text, x, y, 16)
    for x, y, colors in ((-29, -5, GREEN), (0, -19, RED), (29, 1, PURPLE)):
        small(d, parts.gift, x, y, 0.36, colors)


def packs(d):
    for x, turn, colors in ((-20, -18, GREEN), (20, 18, PURPLE), (0, 0, RED)):
        with d.at(x, abs(turn) * 0.2, 0.92, turn):
            shapes(d, ("M-17 -36" + "l4.25 4l4.25 -4" * 4 + "V34" + "l-4.25 -4l-4.25 4" * 4 + "Z", colors))
            d.rect(-17, -25, 34, 3, fill=GOLD[1]).rect(-17, 22, 34, 3, fill=GOLD[1])
            small(d, parts.gold_star, 0, 0, 0.42)


def pick(d):
    """A hand that points at one of two cards."""
    for x, colors in ((-20, BLUE), (20, RED)):
        shapes(d, (box(x - 17, -40, 34, 48, 5), colors))
        letters(d, "?", x, -17, 24)
    small(d, emblems.hand, 22, 18, 0.62)


def cups(d):
    """Three cups; under one lies the prize."""
    small(d, parts.gem, 0, 28, 0.62)
    for x, y, turn in ((-30, 18, 0), (30, 18, 0), (4, -14, 14)):
        with d.at(x, y, 0.84, turn):
            shapes(d, ("M-10 -26H10L15 20H-15Z", RED), (box(-16, 13, 32, 9), GOLD))


def hourglass(d):
    d.path("M-23 -33H23Q22 -12 5 0Q22 12 23 33H-23Q-22 12 -5 0Q-22 -12 -23 -33Z", fill=d.across("#dff4ff", "#fff", "#b6dcf5"),
           stroke=BLUE[4], stroke_width=4)
    d.path("M-16 -17H16Q12 -8 0 0Q-12 -8 -16 -17ZM-19 31Q-14 14 0 12Q14 14 19 31Z", fill=d.down(ORANGE[1], ORANGE[2]))
    d.path("M0 -2V20", stroke=ORANGE[2], stroke_width=2.5)
    shapes(d, (box(-30, -43, 60, 11, 4), RED), (box(-30, 32, 60, 11, 4), RED))


def suitcase(d):
    stroke(d, "M-13 -20V-34H13V-20", BRONZE[4], 9)
    stroke(d, "M-13 -20V-34H13V-20", GOLD[1], 4.5)
    shapes(d, (box(-41, -22, 82, 60, 9), BRONZE), (box(-28, -22, 9, 60, 1), GOLD), (box(19, -22, 9, 60, 1), GOLD))
    small(d, emblems.heart, 0, 8, 0.36)


def megaphone(d):
    with d.at(0, 0, 1, -16):
        shapes(d, ("M-22 8L-14 34H-2L-8 8Z", SILVER), ("M-36 -12H-14L22 -34V30L-14 10H-36Q-42 -1 -36 -12Z", TEAL), (oval(22, -2, 8, 33), YELLOW))
        stroke(d, "M36 -20L44 -26M38 -2H48M36 16L44 22", GOLD[1], 4.5)


def torch(d):
    with d.at(0, 4, 1, 14):
        shapes(d, ("M-7 2H7L4 42H-4Z", BRONZE), ("M-15 -4H15L10 9H-10Z", GOLD))
        shapes(d, ("M2 -48Q6 -34 16 -26Q26 -8 10 -2H-10Q-26 -10 -13 -28Q-11 -20 -6 -20Q-8 -36 2 -48Z", RED))
        d.path("M1 -26Q14 -12 8 -4H-7Q-12 -14 1 -26Z", fill=d.down(GOLD[0], YELLOW[2]))


def jack(d):
    """In the box."""
    stroke(d, "M0 8L-9 3L9 -3L-9 -8L6 -13", GOLD[2], 4.5)
    with d.at(0, -24):
        shapes(d, ("M-12 -6Q-28 -20 -20 -2ZM12 -6Q28 -20 20 -2ZM-8 -8L0 -22L8 -8Z", PURPLE), (oval(0, 0, 14), ("#fff3dc", "#ffe0b8", "#ffc894", "#e89a5a", "#5a2c14")))
        eyes(d, 0, -2, 5, 3.2)
        d.circle(0, 3, 3.4, fill=RED[2])
        stroke(d, "M-6 7Q0 12 6 7", RED[3], 2)
    with d.at(-34, 2, 1, -62):
        shapes(d, (box(-2, -5, 36, 8), PINK))
    shapes(d, (box(-30, 8, 60, 33), PINK), (box(-30, 8, 60, 8), YELLOW))
    small(d, parts.gold_star, 0, 29, 0.36)


def carousel(d):
    shapes(d, (box(-4, -20, 8, 52), GOLD), (box(-40, 29, 80, 11), PURPLE))
    for x, colors in ((-25, PINK), (25, BLUE)):
        stroke(d, f"M{x} -14V30", GOLD[1], 3)
        with d.at(x, 10, 0.5 if x < 0 else 0.5):
            shapes(d, ("M-24 2Q-10 8 4 2L8 -20L14 -26L26 -12L18 -8L16 14L22 28H14L8 18H-14L-20 28H-26L-22 12Z", colors))
    for index in range(6):
        x = -42 + index * 14
        shapes(d, (f"M0 -44L{x} -16A7 6 0 0 0 {x + 14} -16Z", (RED, WHITE)[index % 2]))


def infinity(d):
    """A loop without an end, a coin in each eye."""
    line = "M0 0C14 -26 40 -24 40 0S14 26 0 0S-40 -24 -40 0S-14 26 0 0Z"
    with d.at(0, 0, 1, -8):
        for color, width, drop in ((TEAL[4], 17, 2.5), (TEAL[4], 17, 0), (TEAL[2], 12, 0), (TEAL[0], 4, -2.5)):
            d.path(line, fill="none", stroke=color, stroke_width=width, transform=f"translate(0 {drop})")
        small(d, parts.coin, -22, 0, 0.3)
        small(d, parts.coin, 22, 0, 0.3)


def conveyor(d):
    small(d, parts.gift, -24, -5, 0.5, YELLOW, RED)
    small(d, parts.gift, 20, -5, 0.5, BLUE, GOLD)
    shapes(d, (box(-44, 17, 88, 20, 10), BLACK))
    for x in (-33, -11, 11, 33):
        shapes(d, (oval(x, 27, 6), SILVER))
    solid(d, "M-14 -38H6V-44L20 -33L6 -22V-28H-14Z", GREEN, 3)


def fountain(d):
    """Of coins."""
    for side in (-1, 1):
        stroke(d, f"M0 -30Q{side * 20} -46 {side * 27} 8M0 -30Q{side * 9} -38 {side * 12} 8", BLUE[0], 5, opacity=0.85)
    shapes(d, ("M-7 -24H7L11 30H-11Z", SILVER), ("M-43 6H43Q38 27 12 29L18 41H-18L-12 29Q-38 27 -43 6Z", BLUE))
    for x, y in ((-31, 5), (31, 5), (-17, 3), (17, 3), (0, 5), (0, -32), (-22, -20), (22, -20)):
        small(d, parts.coin, x, y, 0.34)


def sprout(d):
    """A plant that bears coins."""
    stroke(d, "M0 14Q-2 -8 0 -26M0 0Q14 -4 20 -14M0 4Q-14 0 -21 -8", GREEN[3], 5)
    shapes(d, ("M0 -4Q12 -20 26 -8Q14 4 0 -4Z", GREEN), ("M0 0Q-12 -16 -26 -2Q-14 8 0 0Z", GREEN))
    for x, y in ((0, -31), (25, -20), (-25, -16)):
        small(d, parts.coin, x, y, 0.38)
    shapes(d, ("M-22 16H22L16 41H-16Z", ORANGE), (box(-26, 11, 52, 10), ORANGE))


def safe(d):
    shapes(d, (box(-30, 34, 12, 8), BLACK), (box(18, 34, 12, 8), BLACK), (box(-40, -38, 80, 74, 8), SILVER), (box(-31, -29, 62, 56, 5), BLUE))
    shapes(d, (oval(0, -1, 17), GOLD))
    for turn in range(0, 180, 45):
        with d.at(0, -1, 1, turn):
            stroke(d, "M0 -13V13", GOLD[4], 3)
    shapes(d, (oval(0, -1, 6), RED))


def scales(d):
    shapes(d, (box(-4, -36, 8, 66), GOLD), ("M-20 40Q-18 28 0 28Q18 28 20 40Z", GOLD))
    stroke(d, "M-32 -24L0 -32L32 -24", GOLD[4], 8)
    stroke(d, "M-32 -24L0 -32L32 -24", GOLD[1], 4)
    for x, part in ((-29, lambda d: parts.gift(d, RED)), (29, lambda d: parts.gift(d, BLUE))):
        stroke(d, f"M{x} -24L{x - 13} 10M{x} -24L{x + 13} 10", GOLD[3], 1.8)
        small(d, part, x, -2, 0.27)
        shapes(d, (f"M{x - 15} 9H{x + 15}Q{x + 10} 20 {x} 20Q{x - 10} 20 {x - 15} 9Z", GOLD))


def mystery(d):
    """A cube with a question mark."""
    shapes(d, ("M0 -42L38 -24L0 -6L-38 -24Z", YELLOW), ("M-38 -24L0 -6V42L-38 22Z", ORANGE), ("M38 -24L0 -6V42L38 22Z", YELLOW))
    for side in (-1, 1):
        with d.group(transform=f"matrix(1 {0.5 * side * -1} 0 1 {side * 19} 9)"):
            letters(d, "?", 0, 0, 30, colors=WHITE)


def basket(d):
    stroke(d, "M-32 0Q-28 -40 0 -40Q28 -40 32 0", BRONZE[4], 8)
    stroke(d, "M-32 0Q-28 -40 0 -40Q28 -40 32 0", BRONZE[1], 4)
    for x, y, part in ((-17, -7, parts.coin), (17, -7, parts.coin)):
        small(d, part, x, y, 0.5)
    small(d, parts.gold_star, 0, -13, 0.6)
    shapes(d, ("M-40 0H40L30 39H-30Z", BRONZE), (box(-43, -4, 86, 11), YELLOW))
    stroke(d, "M-35 17H35M-32 28H32M-18 8L-14 38M0 8V38M18 8L14 38", BRONZE[4], 2, opacity=0.6)


def stairs(d):
    shapes(d, ("M-42 40V20H-21V4H0V-12H21V-28H42V40Z", BLUE))
    stroke(d, "M-41 20H-21M-20 4H0M1 -12H21M22 -28H41", BLUE[0], 3)
    small(d, parts.coin, -31, 7, 0.34)
    small(d, parts.coin, -10, -10, 0.4)
    small(d, parts.gold_star, 16, -31, 0.55)


def magnet(d):
    with d.at(0, 8, 1, 0):
        shapes(d, ("M-33 -8V4A33 33 0 0 0 33 4V-8H14V4A14 14 0 0 1 -14 4V-8Z", RED), (box(-34, -16, 21, 13, 2), SILVER), (box(13, -16, 21, 13, 2), SILVER))
    for x, y in ((-23, -24), (23, -24), (0, -34), (0, -12)):
        small(d, parts.coin, x, y, 0.36)


def bulb(d):
    for turn in range(-80, 81, 40):
        with d.at(0, -8, 1, turn):
            stroke(d, "M0 -36V-42", GOLD[1], 4.5)
    shapes(d, (box(-11, 18, 22, 18, 4), SILVER), ("M-12 21Q-12 10 -22 2A28 28 0 1 1 22 2Q12 10 12 21Z", YELLOW))
    stroke(d, "M-6 18V-2L0 4L6 -2V18", ORANGE[3], 3)
    d.ellipse(-12, -18, 4, 8, fill="#fff", opacity=0.7, transform="rotate(30 -12 -18)")


def jar(d):
    d.path("M-30 -14Q-34 -8 -34 0V28Q-34 40 -22 40H22Q34 40 34 28V0Q34 -8 30 -14Z", fill=d.across("#bfe6ff", "#f4fbff", "#a8d4f5"), stroke=BLUE[4], stroke_width=4)
    for x, y in ((-19, 4), (1, 0), (19, 5), (-20, 24), (20, 24), (0, 25), (-9, 14), (10, 14)):
        small(d, parts.coin, x, y, 0.36)
    shapes(d, (box(-31, -26, 62, 14, 5), PINK))
    small(d, parts.coin, 0, -35, 0.32)


def laptop(d):
    shapes(d, (box(-33, -32, 66, 48, 5), BLACK))
    d.rect(-27, -26, 54, 36, 2, fill=d.down(BLUE[1], BLUE[3]))
    small(d, parts.coin, 0, -8, 0.44)
    shapes(d, ("M-33 17H33L44 32Q44 36 38 36H-38Q-44 36 -44 32Z", SILVER))


def plug(d):
    """Two ends that find each other."""
    with d.at(0, 0, 1, -24):
        for side, colors in ((-1, BLUE), (1, GREEN)):
            with d.group(transform=f"scale({side} 1)"):
                stroke(d, "M30 0H48", colors[4], 11)
                stroke(d, "M30 0H48", colors[1], 6)
                shapes(d, ("M9 -22H18Q36 -18 36 0Q36 18 18 22H9Z", colors))
        for y in (-11, 11):
            d.rect(-8, y - 3.5, 13, 7, 1, fill=GOLD[1], stroke=GOLD[4], stroke_width=1.6)
    for turn in (40, 66, 92, 220, 246, 272):
        with d.at(0, 0, 1, turn - 90):
            stroke(d, "M0 -33V-41", GOLD[1], 4)


def winged(part, scale):
    def draw(d):
        for side in (-1, 1):
            with d.group(transform=f"scale({side} 1)"):
                shapes(d, ("M12 14Q34 20 38 4Q28 8 22 5Q42 4 45 -13Q32 -5 24 -7Q42 -14 44 -32Q18 -26 10 -6Z", WHITE))
        small(d, part, 0, 2, scale)
    return draw


def cash(d):
    for y, turn in ((16, -3), (2, 4), (-14, -5)):
        with d.at(0, y, 1, turn):
            shapes(d, (box(-41, -18, 82, 36, 4), GREEN))
            d.rect(-35, -12, 70, 24, 2, fill="none", stroke="#fff", stroke_width=1.8, opacity=0.8)
    small(d, parts.coin, 0, -14, 0.36)


def price_tag(d):
    with d.at(0, 0, 1, 32):
        stroke(d, "M-30 0Q-50 -8 -40 -26", "#fff", 2.5)
        shapes(d, ("M-40 0L-22 -24H38Q42 -24 42 -20V20Q42 24 38 24H-22Z", GREEN))
        d.circle(-26, 0, 5, fill="#fff", stroke=GREEN[4], stroke_width=2)
    letters(d, "$", 9, 6, 32)


def battery(d):
    """Full of coins."""
    shapes(d, (box(-12, -44, 24, 12), SILVER), (box(-25, -34, 50, 75, 8), GREEN))
    d.rect(-18, -26, 36, 60, 4, fill=d.down(NIGHT[1], NIGHT[3]))
    for y in (25, 10, -5, -19):
        small(d, parts.coin, 0, y, 0.38)


def airship(d):
    """A balloon with a basket of coins."""
    stroke(d, "M-18 8L-9 24M18 8L9 24", BRONZE[1], 2.4)
    shapes(d, ("M-12 14Q-34 -2 -32 -18A32 27 0 0 1 32 -18Q34 -2 12 14Z", BLUE), ("M-6 14Q-16 -4 -13 -24Q-9 -44 0 -45Q9 -44 13 -24Q16 -4 6 14Z", YELLOW))
    small(d, parts.coin, -5, 22, 0.2)
    small(d, parts.coin, 5, 22, 0.2)
    shapes(d, (box(-12, 25, 24, 16, 4), BRONZE))


def coin_globe(d):
    small(d, posters.globe, 0, 0, 0.76)
    stroke(d, "M-41 13Q-30 33 6 22T43 -13", GOLD[1], 3.5)
    for x, y in ((-37, 18), (-8, 26), (22, 14), (39, -9)):
        small(d, parts.coin, x, y, 0.31)


def plane(d):
    with d.at(0, 0, 1, -24):
        shapes(d, ("M-6 -6L-20 -34H-10L14 -6Z", RED), ("M-38 -4L-44 -24H-34L-24 -6Z", RED), ("M-42 -6H22Q44 -4 44 6Q42 13 24 13H-24Q-38 12 -42 -6Z", WHITE), ("M-8 6L-26 34H-15L14 6Z", RED))
        for x in (-20, -8, 4, 16):
            d.circle(x, 0, 2.8, fill=BLUE[2])


def backpack(d):
    stroke(d, "M-10 -30V-36A10 8 0 0 1 10 -36V-30", BRONZE[2], 5)
    shapes(d, (box(-40, 4, 14, 28), GREEN), (box(26, 4, 14, 28), GREEN), ("M-30 38V-12Q-30 -33 0 -33Q30 -33 30 -12V38Z", TEAL), (box(-21, 10, 42, 26), ORANGE), ("M-30 -4Q0 12 30 -4V-12Q30 -33 0 -33Q-30 -33 -30 -12Z", TEAL))
    shapes(d, (box(-5, -4, 10, 14, 3), GOLD))
    small(d, parts.gold_star, 0, 25, 0.28)


def passport(d):
    with d.at(0, 0, 1, -8):
        shapes(d, (box(-30, -40, 60, 80, 6), RED))
        d.circle(0, -9, 18, fill="none", stroke=GOLD[1], stroke_width=3)
        stroke(d, "M-18 -9H18M0 -27Q-15 -9 0 9M0 -27Q15 -9 0 9", GOLD[1], 2.4)
        d.rect(-18, 19, 36, 4, 2, fill=GOLD[1]).rect(-12, 27, 24, 4, 2, fill=GOLD[1])


def compass(d):
    shapes(d, (oval(0, -38, 7, 6), GOLD), (oval(0, 3, 37), GOLD))
    d.circle(0, 3, 28, fill=d.down("#fff", "#dbe8ff"), stroke=GOLD[4], stroke_width=2)
    with d.at(0, 3, 1, 38):
        shapes(d, ("M-7 0L0 -25L7 0Z", RED), ("M-7 0L0 25L7 0Z", BLUE))
    d.circle(0, 3, 3.4, fill=GOLD[1], stroke=GOLD[4], stroke_width=1)


def ship(d):
    shapes(d, (box(-2, -42, 5, 62, 1), BRONZE), ("M3 -42L18 -37L3 -32Z", RED), ("M-2 -32Q-34 -20 -34 10H-2Q-12 -12 -2 -32Z", WHITE), ("M6 -28Q34 -22 34 10H6Q16 -10 6 -28Z", WHITE),
           ("M-44 14H44Q38 36 26 37H-26Q-38 36 -44 14Z", BRONZE))
    stroke(d, "M-42 38q7 -6 14 0t14 0t14 0t14 0t14 0t14 0", BLUE[1], 5)


def dynamite(d):
    stroke(d, "M0 -26Q2 -40 16 -38", BRONZE[1], 3.5)
    for x in (-21, 21, 0):
        shapes(d, (box(x - 11, -27, 22, 66, 5), RED))
    shapes(d, (box(-35, 0, 70, 13, 3), YELLOW), (star(20, -37, 11, 5, 7), YELLOW))


def cannon(d):
    with d.at(0, 0, 1, -28):
        shapes(d, ("M-30 -16L30 -12V14L-30 18Q-40 14 -40 1Q-40 -12 -30 -16Z", BLACK), (box(24, -17, 13, 36, 4), GOLD))
    small(d, parts.coin, 38, -32, 0.26)
    small(d, parts.coin, 23, -38, 0.22)
    shapes(d, (oval(-8, 23, 18), BRONZE), (oval(-8, 23, 5), GOLD))
    for turn in range(0, 180, 45):
        with d.at(-8, 23, 1, turn):
            stroke(d, "M0 -14V-7M0 7V14", BRONZE[4], 3)


def burst(d):
    """A parcel that bursts open."""
    shapes(d, (star(0, -3, 42, 22, 11), YELLOW), (star(0, -3, 29, 17, 11), ORANGE))
    small(d, parts.gift_lid, 20, -14, 0.54, BLUE, GOLD, turn=28)
    for x, y in ((-18, -12), (-3, -24), (2, -4)):
        small(d, parts.coin, x, y, 0.32)
    small(d, parts.gift_box, 0, 10, 0.72, BLUE, GOLD)


def swords(d):
    """Crossed before a flame."""
    shapes(d, ("M2 -44Q10 -24 24 -10Q36 12 22 26Q0 40 -22 26Q-36 8 -18 -16Q-14 -4 -8 -4Q-14 -26 2 -44Z", ORANGE))
    for turn in (-42, 42):
        with d.at(0, 4, 1, turn):
            shapes(d, ("M-5 16V-34L0 -44L5 -34V16Z", SILVER), (box(-4, 18, 8, 20, 3), BRONZE), (box(-14, 14, 28, 7), GOLD), (oval(0, 39, 5), GOLD))


def volcano(d):
    """That spits coins."""
    for x, y, scale in ((-26, -25, 0.3), (0, -36, 0.38), (26, -25, 0.3), (-13, -17, 0.26), (13, -17, 0.26)):
        small(d, parts.coin, x, y, scale)
    shapes(d, ("M-16 -8H16L43 39H-43Z", PURPLE), ("M-16 -8Q0 -15 16 -8L22 4Q18 20 12 8Q6 2 4 16Q0 30 -6 14Q-10 4 -14 12Q-20 16 -21 2Z", ORANGE))


def speech(d):
    shapes(d, ("M-34 -36H34Q43 -36 43 -27V9Q43 18 34 18H2L-18 38V18H-34Q-43 18 -43 9V-27Q-43 -36 -34 -36Z", BLUE))
    for x in (-20, 0, 20):
        d.circle(x, -9, 6, fill="#fff")


def alarm(d):
    for side in (-1, 1):
        stroke(d, f"M{side * 19} 28L{side * 28} 40", RED[3], 7)
        with d.at(side * 24, -29, 1, side * 38):
            shapes(d, ("M-14 6A14 14 0 0 1 14 6Z", GOLD))
    shapes(d, (box(-3, -43, 6, 12, 2), GOLD), (oval(0, 4, 33), RED))
    d.circle(0, 4, 24, fill="#fff", stroke=RED[4], stroke_width=2)
    stroke(d, "M0 -11V4L11 10", BLUE[4], 5)


def laurel(d):
    for side in (-1, 1):
        with d.group(transform=f"scale({side} 1)"):
            stroke(d, "M4 38Q40 26 32 -28", GREEN[3], 3.5)
            for x, y, turn in ((13, 31, 70), (27, 18, 42), (34, 1, 16), (34, -17, -6), (29, -32, -28)):
                with d.at(x, y, 1, turn):
                    shapes(d, ("M0 8Q-10 -4 0 -15Q10 -4 0 8Z", GREEN))
    letters(d, "1", 0, 0, 44)


def rosette(d):
    shapes(d, ("M-14 8L-22 42L-10 36L0 42L4 10Z", BLUE), ("M14 8L22 42L10 36L0 42L-4 10Z", BLUE), (star(0, -9, 33, 27, 14), BLUE), (oval(0, -9, 21), WHITE))
    small(d, parts.crown, 0, -9, 0.58)


def pot(d):
    """Of gold, under its rainbow."""
    for radius, color in ((42, RED[2]), (36, YELLOW[1]), (30, GREEN[2]), (24, BLUE[1])):
        d.path(f"M{-radius} 4A{radius} {radius} 0 0 1 {radius} 4", fill="none", stroke=color, stroke_width=6.5)
    for x, y in ((-17, 2), (17, 2), (0, -5), (-8, 5), (9, 5)):
        small(d, parts.coin, x, y, 0.36)
    shapes(d, ("M-27 8Q-38 41 0 41Q38 41 27 8Z", BLACK), (box(-32, 4, 64, 9, 4), BLACK))


def horseshoe(d):
    shapes(d, ("M-22 40H-38Q-46 -40 0 -41Q46 -40 38 40H22V30H27Q32 -24 0 -24Q-32 -24 -27 30H-22Z", GOLD))
    for x, y in ((-34, 20), (-35, 0), (-26, -20), (26, -20), (35, 0), (34, 20)):
        d.circle(x * 0.97, y, 2.6, fill=GOLD[4])
    small(d, posters.clover, 0, 10, 0.48)


def scissors(d):
    """They cut a coupon out."""
    shapes(d, (box(-40, -36, 80, 44, 4), TEAL))
    d.rect(-33, -29, 66, 30, 3, fill="none", stroke="#fff", stroke_width=2, stroke_dasharray="5 4")
    letters(d, "%", -12, -14, 22)
    with d.at(14, 12, 1, 22):
        shapes(d, ("M-4 6L10 -40Q13 -30 6 8Z", SILVER), ("M4 6L-10 -40Q-13 -30 -6 8Z", SILVER))
        for side in (-1, 1):
            d.circle(side * 11, 18, 9, fill="none", stroke=RED[4], stroke_width=8).circle(side * 11, 18, 9, fill="none", stroke=RED[2], stroke_width=5)


def voucher(colors, part, scale=0.72):
    """A coupon, and large before it what it is for."""
    def draw(d):
        with d.at(0, -8, 1, -12):
            shapes(d, ("M-42 -26H42V-7A7 7 0 0 0 42 7V26H-42V7A7 7 0 0 0 -42 -7Z", colors))
            d.rect(-32, -20, 64, 40, 4, fill="none", stroke="#fff", stroke_width=1.5, stroke_dasharray="4 3")
            letters(d, "%", -15, 0, 24)
        small(d, part, 15, 12, scale)
    return draw


def emerald_jar(d):
    d.path("M-28 -10Q-36 0 -34 16Q-32 40 -18 40H18Q32 40 34 16Q36 0 28 -10Z", fill=d.across("#b8ffe0", "#f0fff8", "#9cecc8"), stroke=EMERALD[4], stroke_width=4)
    for x, y, turn in ((-17, 10, -10), (16, 9, 12), (0, 2, 0), (-14, 27, 8), (13, 27, -8)):
        small(d, parts.gem, x, y, 0.62, turn=turn)
    shapes(d, (box(-30, -19, 60, 11, 4), GOLD))
    small(d, parts.gem, 0, -32, 0.7)


# ---- The boosters: what they speed up, and a bolt ----

def boosted(part):
    def draw(d):
        small(d, part, -5, -3, 0.92)
        small(d, emblems.bolt, 27, 20, 0.52)
    return draw


# ---- Holidays ----

def witch(d):
    shapes(d, ("M-43 25Q0 8 43 25Q40 39 0 39Q-40 39 -43 25Z", PURPLE), ("M-25 23Q-14 -8 -8 -28L12 -43L30 -36L14 -28Q16 0 25 23Q0 33 -25 23Z", PURPLE))
    d.path("M-23 15Q0 25 23 15L25 23Q0 33 -25 23Z", fill=d.down(ORANGE[1], ORANGE[3]))
    shapes(d, (box(-8, 16, 16, 14, 2), GOLD))
    d.rect(-3.5, 20, 7, 6, fill=ORANGE[3])


def cauldron(d):
    for x, y, r in ((-17, -21, 7), (4, -31, 9), (20, -19, 6), (-4, -16, 5)):
        shapes(d, (oval(x, y, r), GREEN))
    shapes(d, (box(-27, 30, 10, 11), BLACK), (box(17, 30, 10, 11), BLACK), ("M-32 -6Q-44 36 0 37Q44 36 32 -6Z", BLACK), (oval(0, -7, 36, 9), BLACK))
    d.ellipse(0, -8, 29, 5.5, fill=d.across(GREEN[1], GREEN[0], GREEN[2]))
    d.path("M-19 -6V8Q-15 14 -11 8V-4ZM8 -4V14Q12 20 16 14V-5Z", fill=GREEN[1])


def ghost(d):
    shapes(d, ("M-30 38V-8A30 34 0 0 1 30 -8V38L20 29L10 38L0 29L-10 38L-20 29Z", WHITE), ("M-30 2Q-44 -4 -42 12Q-38 20 -29 14Z", WHITE), ("M30 2Q44 -4 42 12Q38 20 29 14Z", WHITE))
    for x in (-10, 10):
        d.ellipse(x, -10, 5.5, 8, fill="#241e48").circle(x - 1.5, -13, 2, fill="#fff")
        d.circle(x * 1.8, 2, 4, fill=PINK[1], opacity=0.7)
    d.ellipse(0, 8, 6, 8, fill="#241e48")
    shapes(d, (box(31, -8, 10, 24, 2), RED), ("M36 -27q9 13 0 17q-9 -4 0 -17Z", YELLOW))


def bat(d):
    for side in (-1, 1):
        with d.group(transform=f"scale({side} 1)"):
            shapes(d, ("M8 -6Q16 -30 44 -26Q36 -14 43 8Q32 2 28 13Q20 6 8 18Z", PURPLE))
            stroke(d, "M14 0Q26 -16 40 -23M14 2Q28 -6 38 0", PURPLE[4], 2, opacity=0.6)
    shapes(d, ("M-14 -8L-13 -27L-4 -18H4L13 -27L14 -8Q16 24 0 28Q-16 24 -14 -8Z", BLACK))
    eyes(d, 0, -6, 6, 4.5)
    d.path("M-6 4H6L3.5 10L1 4H-1L-3.5 10Z", fill="#fff")


def spider(d):
    for turn in range(0, 180, 45):
        with d.at(0, 0, 1, turn):
            stroke(d, "M0 -43V43", "#fff", 1.6, opacity=0.85)
    for r in (18, 30, 41):
        d.path(star(0, 0, r, r * 0.8, 8), fill="none", stroke="#fff", stroke_width=1.6, opacity=0.85)
    for side in (-1, 1):
        for y, reach, fall in ((-7, 29, -17), (0, 33, -1), (7, 32, 15), (13, 26, 29)):
            stroke(d, f"M{side * 10} {y}Q{side * 24} {y + fall * 0.2 - 9} {side * reach} {y + fall * 0.7}", BLACK[4], 4.5)
    shapes(d, (oval(0, 9, 18), ORANGE), (oval(0, -11, 12), BLACK))
    eyes(d, 0, -13, 5, 4.2)


def candy(d):
    with d.at(0, 0, 1, -22):
        for side in (-1, 1):
            with d.group(transform=f"scale({side} 1)"):
                shapes(d, ("M20 0L44 -18L39 -6L46 0L39 6L44 18Z", GREEN))
        shapes(d, (oval(0, 0, 26), ORANGE))
        d.path("M-20 -14Q0 -2 -12 22Q-24 14 -20 -14ZM4 -24Q22 -2 10 22Q26 14 24 -8Q18 -22 4 -24Z", fill="#fff", opacity=0.85)


def coffin(d):
    with d.at(0, 0, 1, 10):
        shapes(d, ("M-14 -43H14L28 -18L16 42H-16L-28 -18Z", BRONZE))
        d.path("M-10 -36H10L21 -17L11 35H-11L-21 -17Z", fill=d.down(PURPLE[3], PURPLE[4]), stroke=GOLD[2], stroke_width=2)
        letters(d, "?", 0, -6, 34, colors=GREEN)


def snowman(d):
    for side in (-1, 1):
        stroke(d, f"M{side * 18} 4L{side * 40} -10M{side * 33} -6L{side * 36} -16", BRONZE[3], 4)
    shapes(d, (oval(0, 21, 24, 20), WHITE), (oval(0, -9, 17), WHITE), (box(-21, -26, 42, 6), BLACK), (box(-13, -44, 26, 20), BLACK))
    d.rect(-13, -31, 26, 5, fill=RED[2])
    eyes(d, 0, -13, 6, 3)
    shapes(d, ("M0 -9L18 -5L0 -3Z", ORANGE), ("M-18 1Q0 11 18 1L19 8Q0 18 -19 8Z", RED), (box(6, 8, 9, 18), RED))
    for y in (20, 30):
        d.circle(-2, y, 2.6, fill=BLACK[3])


def wreath(d):
    for turn in range(0, 360, 30):
        with d.at(0, 0, 1, turn):
            shapes(d, ("M-13 -24Q-4 -44 14 -39Q12 -20 -13 -24Z", GREEN))
    for turn in range(15, 360, 60):
        with d.at(0, 0, 1, turn):
            shapes(d, (oval(0, -31, 4.5), RED))
    with d.at(0, 30):
        shapes(d, ("M0 0L-12 14L-4 14ZM0 0L12 14L4 14Z", RED), ("M0 0Q-22 -16 -23 1Q-20 13 0 0ZM0 0Q22 -16 23 1Q20 13 0 0Z", RED), (oval(0, 0, 5), GOLD))


def sleigh(d):
    small(d, parts.gift, -15, -17, 0.5, GREEN, RED, turn=-8)
    small(d, parts.gift, 9, -13, 0.44, BLUE, GOLD, turn=8)
    stroke(d, "M-40 38H30Q46 36 42 22M-24 24V37M16 24V37", GOLD[4], 7)
    stroke(d, "M-40 38H30Q46 36 42 22M-24 24V37M16 24V37", GOLD[1], 3.5)
    shapes(d, ("M-42 -18Q-30 -20 -27 -4H18Q26 -4 28 -16Q36 -26 42 -16Q36 -14 36 -2Q34 25 14 26H-20Q-38 24 -42 -18Z", RED))
    stroke(d, "M-30 8Q0 14 30 6", GOLD[1], 3)


def sack(d):
    """Santa's."""
    small(d, parts.gift, 14, -23, 0.4, GREEN, GOLD, turn=16)
    with d.at(-13, -22, 1, -12):
        stroke(d, "M0 10V-10A8 8 0 0 1 15 -10", "#fff", 7)
        stroke(d, "M0 10V-10A8 8 0 0 1 15 -10", RED[2], 7, stroke_dasharray="5 9")
    shapes(d, ("M-24 -10Q-46 14 -36 34Q-30 41 0 41Q30 41 36 34Q46 14 24 -10Z", RED), (box(-29, -16, 58, 13, 6), WHITE))
    small(d, parts.gold_star, 0, 18, 0.6)


def rose(d):
    stroke(d, "M0 -2Q6 20 0 43", GREEN[4], 7)
    stroke(d, "M0 -2Q6 20 0 43", GREEN[2], 4)
    shapes(d, ("M3 24Q14 6 30 13Q24 28 3 24Z", GREEN), ("M2 32Q-12 16 -27 24Q-18 38 2 32Z", GREEN))
    shapes(d, ("M-23 -22Q-30 4 0 6Q30 4 23 -22Q10 -12 0 -24Q-10 -12 -23 -22Z", RED), ("M-16 -30Q-18 -6 0 -5Q18 -6 16 -30Q8 -40 0 -41Q-8 -40 -16 -30Z", PINK))
    stroke(d, "M-9 -27Q0 -36 8 -27Q8 -17 0 -17Q-6 -18 -4 -24Q0 -28 3 -24", RED[3], 2.5)


def love_letter(d):
    shapes(d, (box(-40, -22, 80, 56, 5), WHITE))
    stroke(d, "M-36 30L-9 6M36 30L9 6", PINK[3], 2.4)
    shapes(d, ("M-40 -20H40L4 13Q0 16 -4 13Z", PINK))
    small(d, emblems.heart, 0, 6, 0.46)
    for x, y, scale in ((-26, -34, 0.2), (0, -38, 0.28), (27, -33, 0.2)):
        small(d, emblems.heart, x, y, scale)


def cupcake(d):
    shapes(d, ("M-27 6H27L19 40H-19Z", TEAL))
    stroke(d, "M-14 10L-10 38M0 10V38M14 10L10 38", TEAL[4], 2, opacity=0.6)
    shapes(d, (oval(-17, 0, 15, 11), PINK), (oval(17, 0, 15, 11), PINK), (oval(0, -7, 21, 12), PINK), (oval(0, -19, 13, 10), PINK), (oval(0, -32, 7), RED))
    for x, y, color in ((-20, 0, YELLOW[1]), (-6, -8, BLUE[1]), (9, -4, YELLOW[1]), (21, 1, BLUE[1]), (4, -19, GREEN[1])):
        d.rect(x, y, 6, 2.6, 1.3, fill=color, transform=f"rotate({x * 4} {x} {y})")


def party_hat(d):
    with d.at(0, 0, 1, 10):
        shapes(d, ("M0 -34L32 32Q0 44 -32 32Z", BLUE))
        for x, y, color in ((-2, -10, YELLOW[1]), (-12, 12, PINK[1]), (9, 9, GREEN[1]), (-1, 29, YELLOW[1]), (20, 27, PINK[1]), (-20, 29, GREEN[1])):
            d.circle(x, y, 4.2, fill=color)
        shapes(d, (star(0, -35, 12, 7, 9), RED))


def helmet(d):
    """A builder's."""
    shapes(d, ("M-34 16Q-34 -28 0 -28Q34 -28 34 16Z", YELLOW), ("M-7 -33H7L9 14H-9Z", YELLOW), ("M-43 13Q0 2 43 13Q46 24 38 25Q0 16 -38 25Q-46 24 -43 13Z", ORANGE))


def pie(d):
    for x in (-14, 0, 14):
        stroke(d, f"M{x} -18q5 -6 0 -11q-5 -6 0 -11", "#fff", 3, opacity=0.8)
    shapes(d, ("M-38 2Q-34 -17 0 -17Q34 -17 38 2Z", ORANGE), ("M-36 8H36L26 34H-26Z", SILVER), ("M-43 2" + "a7.2 7 0 0 0 14.33 0" * 6 + "Q40 -6 0 -4Q-40 -6 -43 2Z", YELLOW))
    stroke(d, "M-12 -10L-8 -4M0 -12V-5M12 -10L8 -4", BRONZE[4], 3)


def cornucopia(d):
    shapes(d, ("M-43 -26Q-40 -40 -30 -36Q-22 -10 22 -20L24 34Q-30 36 -43 -26Z", BRONZE))
    stroke(d, "M-34 -16Q-26 -14 -22 -22M-28 6Q-14 -2 -8 -16M-12 24Q2 8 6 -18", BRONZE[0], 3)
    shapes(d, (oval(22, 7, 12, 29), BRONZE))
    for x, y, r, colors in ((20, -10, 9, RED), (31, 2, 9, YELLOW), (17, 8, 9, PURPLE), (30, 19, 11, ORANGE), (13, 25, 8, GREEN)):
        shapes(d, (oval(x, y, r), colors))


def top_hat(d):
    """With stars and stripes."""
    shapes(d, ("M-24 20L-30 -40Q0 -47 30 -40L24 20Z", WHITE))
    for x in (-21, -3, 15):
        d.path(f"M{x * 0.85} 14L{x} -41h9L{(x + 9) * 0.85} 14Z", fill=RED[2])
    shapes(d, (oval(0, 24, 43, 11), BLUE), ("M-25 4Q0 12 25 4L24 20Q0 28 -24 20Z", BLUE))
    for x, y in ((-14, 14), (0, 16), (14, 14)):
        d.path(star(x, y, 5, 2.2), fill="#fff")


def bell(d):
    """Of liberty."""
    shapes(d, (box(-33, -42, 66, 10), BRONZE), (oval(0, 33, 8), GOLD), ("M-36 28Q-24 16 -23 -8Q-21 -33 0 -33Q21 -33 23 -8Q24 16 36 28Z", GOLD), (box(-38, 24, 76, 9), GOLD))
    stroke(d, "M6 28L3 19L9 12L5 4", GOLD[4], 3)
    d.path(star(-3, -8, 9, 4), fill=GOLD[4], opacity=0.6)


def champagne(d):
    for side in (-1, 1):
        with d.at(side * 17, 4, 1, side * 13):
            shapes(d, (box(-3, 8, 6, 26), SILVER), (oval(0, 35, 13, 4), SILVER))
            d.path("M-12 -32H12Q14 10 0 11Q-14 10 -12 -32Z", fill=d.down("#fff", YELLOW[1], YELLOW[2]), stroke=GOLD[4], stroke_width=3)
            for x, y in ((-4, -4), (4, -12), (-2, -20)):
                d.circle(x, y, 2, fill="#fff")
    for x, y, size in ((0, -38, 10), (-20, -40, 6), (20, -40, 6)):
        parts.sparkle(d, x, y, size)


def crystal_ball(d):
    shapes(d, ("M-24 18H24L32 40H-32Z", GOLD), (oval(0, -7, 33), PURPLE))
    d.circle(0, -7, 28, fill=d.glow(PINK[0], PURPLE[1], PURPLE[3], cx=0.4, cy=0.35, r=0.75))
    letters(d, "?", 0, -6, 30, colors=WHITE)
    for x, y, size in ((-17, -22, 6), (17, 6, 5)):
        parts.sparkle(d, x, y, size)


def stocking(d):
    small(d, parts.gift, 4, -29, 0.34, GREEN)
    shapes(d, ("M-16 -18H20L17 8Q16 22 2 32L-10 39Q-28 44 -35 32Q-38 22 -24 16L-15 8Z", RED), (box(-21, -27, 46, 14, 6), WHITE))
    shapes(d, ("M-33 22Q-40 40 -16 41Q-16 26 -33 22Z", WHITE))
    small(d, parts.gold_star, 3, -1, 0.34)


def candy_cane(d):
    line = "M-10 40V-14A16 16 0 0 1 24 -14V-6"
    with d.at(-4, 0, 1, 10):
        stroke(d, line, RED[4], 21)
        stroke(d, line, "#fff", 16)
        d.path(line, fill="none", stroke=RED[2], stroke_width=16, stroke_dasharray="9 10")
        with d.at(-10, 14):
            shapes(d, ("M0 0L-14 18H-4ZM0 0L14 18H4Z", GREEN), ("M0 0Q-22 -16 -24 0Q-20 13 0 0ZM0 0Q22 -16 24 0Q20 13 0 0Z", GREEN), (oval(0, 0, 5), GOLD))


def candles(d):
    """Four, one for each week before Christmas."""
    for x, top_, lit in ((-27, -6, True), (-9, -16, True), (9, -16, True), (27, -6, False)):
        shapes(d, (box(x - 6, top_, 12, 36 - top_, 2), RED))
        if lit:
            shapes(d, (f"M{x} {top_ - 20}q9 13 0 17q-9 -4 0 -17Z", YELLOW))
    shapes(d, *((oval(x, 27 + abs(x) * -0.06, 9, 8), GREEN) for x in (-36, -24, -12, 0, 12, 24, 36)))
    for x in (-30, -6, 18, 34):
        d.circle(x, 26, 3.4, fill=d.glow(*RED[:4], cx=0.35, cy=0.3, r=0.8))


def birthday_candles(d):
    for x, top_, colors in ((-24, -8, BLUE), (24, -8, GREEN), (0, -20, PINK)):
        d.circle(x, top_ - 10, 19, fill=d.glow((0, "#fff3b0", 0.9), (0.5, "#ffc02e", 0.35), (1, "#ffc02e", 0)))
        shapes(d, (box(x - 8, top_, 16, 40 - top_, 3), colors))
        for y in range(top_ + 6, 32, 12):
            d.path(f"M{x - 8} {y + 7}L{x + 8} {y}v5L{x - 8} {y + 12}Z", fill="#fff")
        shapes(d, (f"M{x} {top_ - 23}q11 15 0 20q-11 -5 0 -20Z", YELLOW))


def popper(d):
    """A cracker that throws paper."""
    for x, y, color, turn in ((-4, -36, YELLOW[1], 10), (14, -38, TEAL[1], 40), (32, -31, PINK[1], 70), (38, -12, GREEN[1], 20), (8, -20, BLUE[1], 55),
                              (25, -14, YELLOW[1], 100), (36, 6, RED[1], 30), (-16, -27, RED[1], 120)):
        d.rect(x - 4, y - 2.5, 9, 5, 1.5, fill=color, transform=f"rotate({turn} {x} {y})")
    stroke(d, "M4 -6Q12 -16 6 -26M14 4Q26 0 30 -6", YELLOW[1], 3.5)
    shapes(d, ("M-38 40L-14 -12Q6 -4 16 18Z", PURPLE), ("M-14 -12Q-4 -16 9 -3Q22 12 16 18Q6 18 -5 6Q-16 -6 -14 -12Z", YELLOW))
    stroke(d, "M-26 15L-10 30M-20 2L4 23", YELLOW[1], 4)


MOTIFS = {part.__name__: part for part in (
    balloons, aces, eggs, pinata, pinball, matrix, gauge, shop, film, flag, ferris, bingo_card, bingo_cage,
    twins, shopping_bag, cart, podium, packs, pick, cups, hourglass, suitcase, megaphone, torch, jack, carousel, infinity,
    conveyor, fountain, sprout, safe, scales, mystery, basket, stairs, magnet, bulb, jar,
    witch, cauldron, ghost, bat, spider, candy, coffin, snowman, wreath, sleigh, sack, rose, love_letter, cupcake,
    party_hat, helmet, pie, cornucopia, top_hat, bell, champagne, crystal_ball, stocking, candy_cane, candles, birthday_candles, popper,
    seven, double_seven, slot_machine, gloves, multiplier, bow, sunflower, pencil, laptop, plug, cash, price_tag,
    battery, airship, coin_globe, plane, backpack, passport, compass, ship, dynamite, cannon, burst, swords, volcano, speech, alarm,
    laurel, rosette, pot, horseshoe, scissors, emerald_jar)}
MOTIFS |= {"friends": icons.friends, "bag": emblems.bag, "shield": emblems.shield}
MOTIFS |= {"winged_coin": winged(parts.coin, 0.72), "winged_star": winged(parts.gold_star, 0.82),
           "winged_wheel": winged(icons.wheel, 0.74), "rising_wheel": rising_wheel}
MOTIFS |= {"repeat": repeat("7", GREEN), "repeat_gem": repeat(parts.gem, PURPLE), "repeat_plus": repeat("+", ORANGE)}
MOTIFS |= {f"coupon_{name}": voucher(*options) for name, options in {
    "helmet": (BLUE, helmet), "emerald": (GREEN, parts.gem, 1.35), "pumpkin": (PURPLE, posters.pumpkin), "star": (PURPLE, parts.gold_star, 0.95),
    "sprout": (TEAL, sprout), "piggy": (PINK, icons.piggy), "bingo": (ORANGE, posters.bingo)}.items()}
MOTIFS |= {f"boosted_{name}": boosted(posters.MOTIFS[name]) for name in (
    "archer", "bingo", "blast", "pusher", "cooking", "dice", "journey", "makeover", "mow", "rocket", "tower", "globe", "coins")}


def main():
    for name, part in MOTIFS.items():
        studio.icon(part, 352).save(f"poster/nopack/motif_{name}")


if __name__ == "__main__":
    main()
