#!/usr/bin/python3
"""Draws the motifs of single offers, coupons and boosters."""

import emblems
import holiday_motifs
import icons
import parts
import posters
from drawing import star
from emblems import letters, solid
from palette import BLUE, BRONZE, EMERALD, GOLD, GREEN, NIGHT, PINK, PURPLE, RED, SILVER, TEAL, YELLOW
from posters import BLACK, ORANGE, WHITE, box, eyes, oval, save_motifs, shapes, small, stroke


def twins(d):
    """Two parcels, one of them free."""
    small(d, parts.gift, -19, -6, 0.62, PURPLE, GOLD, turn=-8)
    small(d, parts.gift, 19, 2, 0.62, TEAL, PINK, turn=8)
    letters(d, "1+1", 0, 17, 24, 64)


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


def boosted(part):
    def draw(d):
        small(d, part, -5, -3, 0.92)
        small(d, emblems.bolt, 27, 20, 0.52)
    return draw


MOTIFS = {part.__name__: part for part in (
    twins, shopping_bag, cart, podium, packs, pick, cups, hourglass, suitcase, megaphone, torch, jack, carousel,
    infinity, conveyor, fountain, sprout, safe, scales, mystery, basket, stairs, magnet, bulb, jar, laptop, plug, cash,
    price_tag, battery, airship, coin_globe, plane, backpack, passport, compass, ship, dynamite, cannon, burst, swords,
    volcano, speech, alarm, laurel, rosette, pot, horseshoe, scissors, emerald_jar)}
MOTIFS |= {"friends": icons.friends, "bag": emblems.bag, "winged_coin": winged(parts.coin, 0.72),
           "winged_star": winged(parts.gold_star, 0.82), "winged_wheel": winged(icons.wheel, 0.74)}
MOTIFS |= {f"coupon_{name}": voucher(*options) for name, options in {
    "helmet": (BLUE, holiday_motifs.helmet), "emerald": (GREEN, parts.gem, 1.35), "pumpkin": (PURPLE, posters.pumpkin), "star": (PURPLE, parts.gold_star, 0.95),
    "sprout": (TEAL, sprout), "piggy": (PINK, icons.piggy), "bingo": (ORANGE, posters.bingo)}.items()}
MOTIFS |= {f"boosted_{name}": boosted(posters.MOTIFS[name]) for name in (
    "archer", "bingo", "blast", "pusher", "cooking", "dice", "journey", "makeover", "mow", "rocket", "tower", "globe", "coins")}


if __name__ == "__main__":
    save_motifs(MOTIFS)
