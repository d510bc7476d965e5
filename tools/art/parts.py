"""Things that appear on many drawings. Each is drawn around (0, 0) at its natural size; Drawing.at places and scales it."""

import math

from drawing import number, polygon, sector, star
from palette import EMERALD, GOLD, PURPLE, RED


def coin(d, shadow=True):
    """A gold coin with a star, 66 wide."""
    if shadow:
        d.shadow(0, 3, 35)
        d.circle(0, 2, 33, fill=GOLD[4])
    d.circle(0, 0, 33, fill=d.slant(GOLD[0], GOLD[1], GOLD[2], GOLD[3]))
    ridges = ""
    for i in range(30):
        x, y = math.cos(math.radians(i * 12)), math.sin(math.radians(i * 12))
        ridges += f"M{number(29.5 * x)} {number(29.5 * y)}L{number(32 * x)} {number(32 * y)}"
    d.path(ridges, stroke=GOLD[3], stroke_width=1.6, opacity=0.7)
    d.circle(0, 0, 28, fill=GOLD[3])
    d.circle(0, 0.8, 26.8, fill=d.down("#f79f0c", GOLD[2], GOLD[1]))
    d.path(star(0, 2.4, 19, 9.2), fill=GOLD[4], opacity=0.7, stroke=GOLD[4], stroke_width=3, stroke_linejoin="round")
    d.path(star(0, 0.4, 19, 9.2), fill=d.down(GOLD[0], GOLD[1], "#ffb91f"), stroke=d.down(GOLD[0], GOLD[1]), stroke_width=2.4,
           stroke_linejoin="round")
    d.path("M-24 -8A26 26 0 0 1 14 -22.2A32 32 0 0 0 -24 -8Z", fill="#fff", opacity=0.75)


def gem(d, colors=EMERALD):
    """A cut stone seen from above, 40 x 34."""
    light, upper, middle, lower, edge = colors
    outer = [(-12, -17), (12, -17), (20, -8), (20, 8), (12, 17), (-12, 17), (-20, 8), (-20, -8)]
    inner = [(x * 0.58, y * 0.56) for x, y in outer]
    d.path(polygon(outer), fill=edge, stroke=edge, stroke_width=3, stroke_linejoin="round", transform="translate(0 1)")
    shades = [light, upper, middle, lower, lower, middle, middle, upper]
    for i in range(8):
        d.path(polygon([outer[i], outer[(i + 1) % 8], inner[(i + 1) % 8], inner[i]]), fill=shades[i])
    d.path(polygon(inner), fill=d.slant(light, upper, middle))
    d.path(polygon([inner[7], inner[0], (2, inner[0][1]), (-7, 7), (inner[6][0], 4)]), fill="#fff", opacity=0.55)


def emerald(d):
    """The second currency, 66 wide."""
    d.shadow(0, 3, 33, 28)
    with d.at(0, 0, 1.5):
        gem(d)


def chip(d, colors=EMERALD, stone=True):
    """A casino chip, 66 wide."""
    light, upper, middle, lower, edge = colors
    d.shadow(0, 3, 35)
    d.circle(0, 2.4, 33, fill=edge)
    d.circle(0, 0, 33, fill=d.down(upper, middle, lower))
    marks = "".join(sector(0, 0, 24, 33, i * 60 - 11, i * 60 + 11) for i in range(6))
    d.path(marks, fill=d.down("#fff", "#dfe6f5"))
    d.circle(0, 0, 32, fill="none", stroke="#fff", stroke_opacity=0.45, stroke_width=1.6)
    d.circle(0, 0, 24, fill=edge, opacity=0.6)
    d.circle(0, 0.6, 22.6, fill=d.down("#fff", "#d5dcf0"))
    d.circle(0, 0.6, 20, fill=d.down(lower, middle, upper))
    if stone:
        with d.at(0, 0.6, 0.72):
            gem(d, colors)
    d.path("M-24 -8A26 26 0 0 1 14 -22.2A32 32 0 0 0 -24 -8Z", fill="#fff", opacity=0.6)


def crown(d, colors=GOLD, jewel=RED):
    """Three points and a band, 60 x 42."""
    light, upper, middle, lower, edge = colors
    shape = "M-27 17L-31 -11L-14 1L0 -22L14 1L31 -11L27 17Q0 23 -27 17Z"
    d.path(shape, fill=edge, stroke=edge, stroke_width=4, stroke_linejoin="round", transform="translate(0 1.5)")
    d.path(shape, fill=d.down(light, upper, middle, lower), stroke=d.down(light, middle), stroke_width=1.5, stroke_linejoin="round")
    d.path("M0 -14L9 3Q0 8 -9 3Z", fill="#fff", opacity=0.45)
    d.path("M-26 9Q0 15 26 9L27 17Q0 23 -27 17Z", fill=lower)
    for x, y in ((-31, -12), (0, -23), (31, -12)):
        d.circle(x, y, 4, fill=d.glow(light, middle, lower, cx=0.35, cy=0.3, r=0.75), stroke=edge, stroke_width=1)
    for x, y in ((-15, 14.4), (0, 16), (15, 14.4)):
        d.circle(x, y, 2.8, fill=d.glow(jewel[0], jewel[2], cx=0.35, cy=0.3, r=0.8), stroke=edge, stroke_width=0.8)


def gold_star(d, colors=GOLD):
    """A plump star with a lit upper edge, 60 wide."""
    light, upper, middle, lower, edge = colors
    d.path(star(0, 4.5, 25, 13.5), stroke_linejoin="round", stroke_width=12, stroke="#000", opacity=0.25)
    d.path(star(0, 3, 25, 13.5), fill=edge, stroke=edge, stroke_width=11, stroke_linejoin="round")
    d.path(star(0, 0.5, 25, 13.5), fill=lower, stroke=d.down(light, upper, lower), stroke_width=10, stroke_linejoin="round")
    d.path(star(0, 0.5, 24, 13), fill=d.down(upper, middle, lower), stroke=d.down(upper, middle, lower), stroke_width=4, stroke_linejoin="round")
    d.path("M-20 -5L-6 -7L0 -20Q4 -14 5 -8Q-6 -2 -20 -5Z", fill="#fff", opacity=0.5)


def padlock(d, colors=GOLD):
    """44 x 56."""
    light, upper, middle, lower, edge = colors
    bow = "M-12 -2V-12A12 12 0 0 1 12 -12V-2"
    d.path(bow, fill="none", stroke="#3a3558", stroke_width=10, stroke_linecap="round")
    d.path(bow, fill="none", stroke=d.across("#fff", "#b9bfd6", "#e9ecf7"), stroke_width=6, stroke_linecap="round")
    d.rect(-22, -3, 44, 31, 8, fill=edge)
    d.rect(-21, -4, 42, 29, 7, fill=d.down(light, upper, middle, lower))
    d.rect(-19, -2, 38, 25, 5, fill="none", stroke="#fff", stroke_opacity=0.5)
    d.path("M0 5A4.5 4.5 0 0 1 2.4 13.2L3.4 19H-3.4L-2.4 13.2A4.5 4.5 0 0 1 0 5Z", fill=edge)


def sparkle(d, x, y, size, opacity=1.0):
    k, s = 0.12 * size, size
    d.path(f"M{number(x)} {number(y - s)}Q{number(x + k)} {number(y - k)} {number(x + s)} {number(y)}Q{number(x + k)} {number(y + k)} "
           f"{number(x)} {number(y + s)}Q{number(x - k)} {number(y + k)} {number(x - s)} {number(y)}Q{number(x - k)} {number(y - k)} "
           f"{number(x)} {number(y - s)}Z", fill="#fff", opacity=opacity)


_GIFT = {"stroke_width": 2.4, "stroke_linejoin": "round"}


def gift_box(d, box=PURPLE, band=GOLD):
    """The lower part of a gift, 68 x 52."""
    d.path("M-34 -8H34L31 38Q30 43 25 43H-25Q-30 43 -31 38Z", fill=d.across(box[3], box[1], box[2], box[3]), stroke=box[4], **_GIFT)
    d.path("M-9 -8H9L8 43H-8Z", fill=d.across(band[2], band[0], band[2]), stroke=band[4], stroke_width=1.6)
    d.path("M-34 -6H34L33.6 2H-33.6Z", fill=box[4], opacity=0.45)


def gift_lid(d, box=PURPLE, band=GOLD):
    """Its lid with the bow, 80 x 46."""
    d.rect(-40, -24, 80, 20, 5, fill=d.down(box[0], box[1], box[2]), stroke=box[4], **_GIFT)
    d.rect(-10, -24, 20, 20, 1, fill=d.across(band[2], band[0], band[2]), stroke=band[4], stroke_width=1.6)
    for side in (-1, 1):
        with d.group(transform=f"scale({side} 1)"):
            d.path("M0 -25Q8 -50 28 -46Q38 -38 26 -29Q14 -24 0 -25Z", fill=d.slant(band[0], band[1], band[3]), stroke=band[4], **_GIFT)
            d.path("M8 -28Q14 -40 25 -40Q24 -32 8 -28Z", fill=band[3], opacity=0.7)
    d.ellipse(0, -27, 8, 7, fill=d.glow(band[0], band[1], band[3], cx=0.4, cy=0.3, r=0.8), stroke=band[4], stroke_width=2)


def gift(d, box=PURPLE, band=GOLD):
    """A parcel with a bow, 84 x 92."""
    d.shadow(0, 40, 46, 10)
    gift_box(d, box, band)
    gift_lid(d, box, band)


def heap(d, width, rows, seed=3, stone=None):
    """Coins in a heap that stands on y = 0, chips and stones among them."""
    token, disc = d.stamp(coin), d.stamp(chip, RED, False)
    jewel = d.stamp(gem, stone or EMERALD)
    for row in reversed(range(rows)):
        reach = width / 2 * (1 - (row / rows) ** 1.6) - 26
        count = max(1, round(reach / 17))
        for i in range(count + 1):
            seed = (seed * 1103515245 + 12345) % 2**31
            jitter, pick, turn = (seed >> 8) % 13 - 6, (seed >> 14) % 19, (seed >> 19) % 70 - 35
            x = -reach + 2 * reach * i / count if count > 1 else (i - 0.5) * 30
            piece, scale = {0: (disc, 0.8), 1: (jewel, 1.0)}.get(pick, (token, 0.8))
            d.put(piece, round(x + jitter), round(-22 - row * 19 - jitter * 0.5), scale, turn)


def ribbon(d, width, colors=RED):
    """A banner that bends a little, its ends folded back; 84 high."""
    light, upper, middle, lower, edge = colors
    w = width / 2
    line = {"stroke": GOLD[2], "stroke_width": 3, "stroke_linejoin": "round"}
    for side in (-1, 1):
        with d.group(transform=f"scale({side} 1)"):
            d.path(f"M{number(w - 58)} -12L{number(w)} -18L{number(w - 20)} 14L{number(w)} 44L{number(w - 58)} 42Z", fill=d.across(edge, lower), **line)
            d.path(f"M{number(w - 58)} 42L{number(w - 58)} 28L{number(w - 30)} 28Z", fill="#000", opacity=0.5)
    body = f"M{number(-w + 30)} -30Q0 -52 {number(w - 30)} -30V30Q0 8 {number(-w + 30)} 30Z"
    d.path(body, fill="#000", opacity=0.35, transform="translate(0 5)")
    d.path(body, fill=d.down(upper, middle, lower), **line)
    d.path(f"M{number(-w + 34)} -25Q0 -47 {number(w - 34)} -25V-12Q0 -34 {number(-w + 34)} -12Z", fill=light, opacity=0.4)
