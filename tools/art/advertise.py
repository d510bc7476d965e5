#!/usr/bin/python3
"""Draws the ad wheel, its entry in the lobby's footer, and the multiplier reel."""

import math

import emblems
import parts
import studio
from drawing import Drawing
from palette import BLUE, GOLD, GREEN, PINK, PURPLE, YELLOW
from scenery import rays

WHEEL = "advertise_marquee/textures/main"
REEL = "advertise_set/advertise_mul/textures/main"


def video(d):
    emblems.solid(d, "M-32 -30H32Q42 -30 42 -20V20Q42 30 32 30H-32Q-42 30 -42 20V-20Q-42 -30 -32 -30Z", PINK)
    emblems.solid(d, "M-11 -16L18 0L-11 16Z", GOLD, 4)


def cell(colors, rim=GOLD):
    d = Drawing(176, 148)
    d.rect(2, 2, 172, 144, 20, fill=d.down(rim[0], rim[2], rim[3]))
    d.rect(7, 7, 162, 134, 16, fill=d.glow(*colors[:3], r=0.75))
    return d


def cover():
    d = Drawing(176, 148)
    d.rect(2, 2, 172, 144, 20, fill="#0e0a2e", opacity=0.68)
    return d


def board():
    """The cabinet behind the cells, with a row of bulbs round it."""
    d = Drawing(780, 510)
    d.rect(2, 2, 776, 506, 38, fill=d.down(GOLD[1], GOLD[3], GOLD[2]))
    d.rect(7, 7, 766, 496, 34, fill=d.down(PINK[3], PINK[4]))
    d.rect(27, 25, 726, 460, 22, fill=d.glow(PURPLE[2], PURPLE[4], "#171046"))
    bulbs = [(40 + 35 * i, y) for i in range(21) for y in (16, 494)]
    bulbs += [(x, 45 + 35 * i) for i in range(13) for x in (17, 763)]
    for x, y in bulbs:
        d.circle(x, y, 6, fill=d.glow("#ffffff", GOLD[1], GOLD[2]))
    return d


def burst():
    d = Drawing(240, 240)
    rays(d, 120, 120, 118, 14, GOLD[0], 1)
    for x, y in ((60, 70), (180, 90), (100, 190), (150, 40)):
        parts.sparkle(d, x, y, 20)
    return d


def dial():
    """Three zones round the pointer's pivot, which lies in the middle of the lower edge."""
    d = Drawing(380, 260)

    def point(radius, degrees):
        return 190 + radius * math.sin(math.radians(degrees)), 260 - radius * math.cos(math.radians(degrees))

    for start, end, colors, text in ((-46, -22.5, BLUE, "x2"), (-22.5, 22.5, PINK, "x5"), (22.5, 46, GREEN, "x3")):
        corners = [f"{x:.1f} {y:.1f}" for x, y in (point(250, start), point(250, end), point(130, end), point(130, start))]
        d.path("M{}A250 250 0 0 1 {}L{}A130 130 0 0 0 {}Z".format(*corners), fill=d.down(*colors[1:4]), stroke=GOLD[1],
               stroke_width=6, stroke_linejoin="round")
        emblems.letters(d, text, *point(200, (start + end) / 2), 44 if text == "x5" else 28)
    return d


def pointer():
    d = Drawing(60, 340)
    with d.at(30, 170):
        emblems.solid(d, "M0 -162L18 0A18 18 0 0 1 -18 0Z", GOLD)
    return d


studio.backdrop("purple", 1160, 620, motifs=(video, emblems.coins)).save("advertise_marquee/nopack/hall")
studio.backdrop("purple", 690, 1120, motifs=(video, emblems.coins)).save("advertise_marquee/nopack/hall_v")
board().save("advertise_marquee/nopack/board")
cell(BLUE[1:]).save(f"{WHEEL}/cell_odd")
cell(PURPLE[1:]).save(f"{WHEEL}/cell_even")
cell(YELLOW, ("#ffffff",) * 4).save(f"{WHEEL}/cell_lit")
cover().save(f"{WHEEL}/cell_cover")
studio.icon(video, 64).save(f"{WHEEL}/video")
studio.icon(emblems.check, 96).save(f"{WHEEL}/tick")
studio.skeleton("advertise_marquee/spines/boom", burst(), {"*": ("appear", 0.6)})
studio.icon(video, 104).save("lobby/textures/lobby/icon_ad")
dial().save(f"{REEL}/dial")
pointer().save(f"{REEL}/pointer")
