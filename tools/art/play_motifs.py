#!/usr/bin/python3
"""Draws the motifs of single games and missions, so that the activities of a day are told apart."""

import cards
import emblems
import icons
import parts
from drawing import star
from emblems import letters, solid
from lettering import Lettering
from palette import BLUE, BRONZE, EMERALD, GOLD, GREEN, NIGHT, PINK, PURPLE, RED, SILVER, TEAL, YELLOW
from posters import BLACK, ORANGE, WHITE, box, oval, save_motifs, shapes, small, stroke

SPADE = "M0 -14Q16 0 14 7Q10 14 3 9L6 16H-6L-3 9Q-10 14 -14 7Q-16 0 0 -14Z"
HEART = "M0 14Q-16 3 -15 -6Q-12 -15 0 -7Q12 -15 15 -6Q16 3 0 14Z"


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


def balls(d):
    """Three balls, each above its pocket."""
    for x, y, colors in ((-28, -6, RED), (0, -26, YELLOW), (28, 2, GREEN)):
        stroke(d, f"M{x} {y - 12}V{y - 22}", "#fff", 3)
        shapes(d, (box(x - 13, 18, 26, 22, 4), colors), (oval(x, y, 12), SILVER))
        d.ellipse(x - 4, y - 5, 4, 2.6, fill="#fff", opacity=0.8)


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


MOTIFS = {part.__name__: part for part in (
    balloons, aces, eggs, pinata, pinball, balls, matrix, gauge, shop, film, flag, ferris, bingo_card, bingo_cage, seven,
    double_seven, slot_machine, gloves, multiplier, bow, rising_wheel, sunflower, pencil)}
MOTIFS |= {"shield": emblems.shield, "repeat": repeat("7", GREEN), "repeat_gem": repeat(parts.gem, PURPLE), "repeat_plus": repeat("+", ORANGE)}


if __name__ == "__main__":
    save_motifs(MOTIFS)
