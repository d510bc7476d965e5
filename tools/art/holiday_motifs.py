#!/usr/bin/python3
"""Draws the motifs of single holiday activities: Halloween alone has seven on a day."""

import emblems
import parts
from drawing import star
from emblems import letters
from palette import BLUE, BRONZE, GOLD, GREEN, PINK, PURPLE, RED, SILVER, TEAL, YELLOW
from posters import BLACK, ORANGE, WHITE, box, eyes, oval, save_motifs, shapes, small, stroke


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
    witch, cauldron, ghost, bat, spider, candy, coffin, snowman, wreath, sleigh, sack, rose, love_letter, cupcake,
    party_hat, helmet, pie, cornucopia, top_hat, bell, champagne, crystal_ball, stocking, candy_cane, candles,
    birthday_candles, popper)}


if __name__ == "__main__":
    save_motifs(MOTIFS)
