"""Things that appear on many drawings. Each is drawn around (0, 0) at its natural size; Drawing.at places and scales it."""

import math

from drawing import number, polygon, sector, star
from palette import EMERALD, GOLD, RED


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
