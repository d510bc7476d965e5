"""Things that stand for something: icons of prizes and features. Each is drawn around (0, 0), within about 90 x 90."""

import icons
import parts
from drawing import sector, star
from lettering import Lettering, gilded
from palette import BLUE, EMERALD, GOLD, GREEN, PINK, PURPLE, RED, SILVER, YELLOW


def solid(d, outline, colors, edge=5):
    """Any outline as a thick, glossy piece: the quickest way to an icon in the game's manner."""
    light, upper, middle, lower, dark = colors
    d.path(outline, fill=dark, stroke=dark, stroke_width=edge, stroke_linejoin="round", transform="translate(0 2.5)")
    d.path(outline, fill=dark, stroke=dark, stroke_width=edge, stroke_linejoin="round")
    d.path(outline, fill=d.down((0, light), (0.22, upper), (0.6, middle), (1, lower)), stroke_width=1.6, stroke_linejoin="round",
           stroke=d.down((0, "#fff", 0.9), (0.6, upper, 0.3), (1, upper, 0.7)))


def letters(d, text, x, y, height, width=None, colors=GOLD, lettering=None):
    """A word or a number in thick letters."""
    gilded(d, (lettering or Lettering()).word(text, x, y, height, width=width), height, (*colors[:3], colors[1]), colors[4])


def medal(d, colors=BLUE, inside=parts.gold_star, metal=GOLD):
    """A round plaque; `inside` is a part or a short text."""
    solid(d, star(0, 0, 42, 37, 16), metal, 4)
    d.circle(0, 0, 32, fill=d.glow(colors[1], colors[2], colors[3], cy=0.3, r=0.8), stroke=metal[4], stroke_width=2)
    if isinstance(inside, str):
        letters(d, inside, 0, 0, 28, 48)
    else:
        with d.at(0, 0, 0.7):
            inside(d)


def shield(d, colors=BLUE):
    outline = "M0 -42L34 -32Q36 2 28 18Q20 34 0 43Q-20 34 -28 18Q-36 2 -34 -32Z"
    solid(d, outline, GOLD)
    with d.at(0, 0, 0.76):
        solid(d, outline, colors, 3)
    with d.at(0, -3, 0.58):
        parts.gold_star(d)


def clock(d, colors=GOLD):
    solid(d, "M-9 -43H9V-30H-9Z", colors, 4)
    solid(d, star(0, 4, 36, 36, 24), colors)
    d.circle(0, 4, 27, fill=d.down("#fff", "#dbe8ff"), stroke=colors[4], stroke_width=2)
    d.path(sector(0, 4, 0, 24, -90, 30), fill=RED[1], opacity=0.45)
    d.path("M0 -14V4L13 12", fill="none", stroke=BLUE[4], stroke_width=5, stroke_linecap="round", stroke_linejoin="round")


def check(d, colors=GREEN):
    solid(d, "M-38 2L-24 -12L-10 4L26 -34L40 -20L-10 34Z", colors, 7)


def arrow(d, colors=GREEN):
    """Points upwards."""
    solid(d, "M0 -40L36 0H16V38H-16V0H-36Z", colors, 7)


def bolt(d, colors=YELLOW):
    solid(d, "M14 -42L-28 6H-5L-14 42L28 -10H5Z", colors)


def heart(d, colors=RED):
    solid(d, "M0 36Q-40 8 -39 -15Q-37 -35 -19 -35Q-6 -35 0 -21Q6 -35 19 -35Q37 -35 39 -15Q40 8 0 36Z", colors)
    d.ellipse(-20, -20, 10, 6, fill="#fff", opacity=0.55)


def key(d, colors=GOLD):
    with d.at(0, 0, 1, 40):
        solid(d, "M-6 -12H6V22H20V30H6V35H17V44H-6Z", colors)
        solid(d, star(0, -26, 21, 21, 16), colors)
        d.circle(0, -27, 8, fill=colors[4])


def ticket(d, colors=PINK):
    with d.at(0, 0, 1, -14):
        solid(d, "M-40 -24H40V-8A8 8 0 0 0 40 8V24H-40V8A8 8 0 0 0 -40 -8Z", colors)
        d.rect(-27, -17, 54, 34, 4, fill="none", stroke="#fff", stroke_width=2, stroke_dasharray="5 3")
        with d.at(0, 0, 0.46):
            parts.gold_star(d)


def cards(d, colors=BLUE):
    for x, turn, shades in ((-13, -16, SILVER), (9, 10, colors)):
        with d.at(x, 0, 1, turn):
            solid(d, "M-19 -34H19Q25 -34 25 -28V28Q25 34 19 34H-19Q-25 34 -25 28V-28Q-25 -34 -19 -34Z", shades, 4)
    with d.at(9, 0, 0.6, 10):
        parts.gold_star(d)


def dice(d, colors=RED):
    with d.at(0, 0, 1, 14):
        solid(d, "M-20 -32H20Q32 -32 32 -20V20Q32 32 20 32H-20Q-32 32 -32 20V-20Q-32 -32 -20 -32Z", colors)
        for x, y in ((-16, -16), (16, -16), (0, 0), (-16, 16), (16, 16)):
            d.circle(x, y, 6.5, fill="#fff", stroke=colors[4], stroke_width=1.2)


def bag(d, colors=PURPLE, piece=parts.coin):
    solid(d, "M-12 -22L-22 -40Q0 -33 22 -40L12 -22Q40 -2 37 22Q35 40 0 40Q-35 40 -37 22Q-40 -2 -12 -22Z", colors)
    solid(d, "M-16 -25H16V-18H-16Z", GOLD, 3)
    with d.at(0, 12, 0.56):
        piece(d)


def hand(d):
    solid(d, "M-14 -34Q-14 -42 -7 -42Q0 -42 0 -34V-10Q12 -14 14 -5Q24 -8 26 1Q35 0 35 10Q35 30 24 41H-6"
             "Q-16 26 -32 10Q-28 -2 -14 10Z", SILVER, 4)


def coins(d):
    for x, y in ((0, -17), (-19, 8), (19, 8), (0, 19)):
        with d.at(x, y, 0.68):
            parts.coin(d)


def _enlarged(part, scale, y=0):
    def draw(d, *options):
        with d.at(0, y, scale):
            part(d, *options)
    return draw


coin, chip, gem = _enlarged(parts.coin, 1.2), _enlarged(parts.emerald, 1.2), _enlarged(parts.gem, 1.9)
gold_star, crown, lock = _enlarged(parts.gold_star, 1.35), _enlarged(parts.crown, 1.25, 2), _enlarged(parts.padlock, 1.4)
gift = _enlarged(parts.gift, 0.88, 2)

ICONS = {"coin": coin, "coins": coins, "chip": chip, "emerald": lambda d: gem(d, EMERALD), "diamond": lambda d: gem(d, BLUE),
         "star": gold_star, "crown": crown, "lock": lock, "gift": gift, "clock": clock, "check": check, "arrow": arrow,
         "bolt": bolt, "heart": heart, "key": key, "ticket": ticket, "cards": cards, "dice": dice, "bag": bag, "medal": medal,
         "shield": shield, "mail": icons.inbox, "wheel": icons.wheel, "trophy": icons.trophy, "missions": icons.missions,
         "chest": icons.chest, "piggy": icons.piggy, "friends": icons.friends}
