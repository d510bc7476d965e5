"""The daily slot's symbols and lettering, which its machine, loading screen and sale share."""

import parts
import slot_reels
from drawing import Drawing
from lettering import Lettering
from palette import BLUE, GOLD, PURPLE, RED, SILVER
from scenery import bulbs, lights, rays
from slot_parts import SERIF, banner, enamel, halo

DISPLAY = Lettering()
SAPPHIRE = ("#bfe6ff", "#3f9bff", "#1a55d6", "#12288f", "#070d3d")
RUBY = ("#ffc9b0", "#ff4f45", "#c9122b", "#7d0620", "#33020f")
GILT = (GOLD[0], "#fff8c0", "#ffd23a", "#f09a12", "#3a1002")
SMOOTH = [0.45, 0, 0.55, 1]


def blue_seven(d):
    halo(d, 79, "#8ad4ff", 0.75)
    slot_reels.seven(d, ("#dff4ff", "#4ab8ff", "#1668e8", "#0c329e", "#06143f"), SILVER)


def crown(d):
    halo(d, 79, "#ffe27a", 0.8)
    with d.at(0, 4, 2.5):
        parts.crown(d)
    parts.sparkle(d, 52, -44, 13)


def diamond(d):
    halo(d, 79, "#9fe8ff", 0.9)
    outline = "M-44 -52H44L76 -14L0 68L-76 -14Z"
    d.path(outline, fill=BLUE[4], stroke=BLUE[4], stroke_width=10, stroke_linejoin="round")
    facets = (("M-44 -52L-76 -14H-34Z", BLUE[1]), ("M-44 -52H0L-34 -14Z", "#e8fbff"), ("M0 -52L-34 -14H34Z", "#a8e6ff"),
              ("M0 -52H44L34 -14Z", "#e8fbff"), ("M44 -52L76 -14H34Z", BLUE[2]), ("M-76 -14H-34L0 68Z", BLUE[2]),
              ("M-34 -14H34L0 68Z", d.down(BLUE[0], BLUE[1], BLUE[2])), ("M34 -14H76L0 68Z", BLUE[3]))
    for facet, paint in facets:
        d.path(facet, fill=paint, stroke="#fff", stroke_width=1.6, stroke_linejoin="round")
    parts.sparkle(d, -40, -44, 18)
    parts.sparkle(d, 40, 10, 11)


def jackpot(d):
    rays(d, 0, 0, 80, 14, GOLD[2], 1)
    with d.at(0, -12, 1.85):
        parts.coin(d)
    with d.at(0, 46):
        banner(d, DISPLAY, "JACKPOT", 164, 40, PURPLE)


def bars(count):
    return lambda d: slot_reels.bars(d, Lettering(SERIF), count)


SYMBOLS = {"cherry": slot_reels.cherry, "plum": slot_reels.plum, "bell": slot_reels.bell, "bar1": bars(1), "bar2": bars(2),
           "bar3": bars(3), "blue_seven": blue_seven, "red_seven": slot_reels.red_seven, "crown": crown, "diamond": diamond,
           "jackpot": jackpot}


def centred(width, height, draw, *options, scale=1):
    """A drawing of what `draw` puts around (0, 0)."""
    d = Drawing(width, height)
    with d.at(width / 2, height / 2, scale):
        draw(d, *options)
    return d


def words(d, text, y, height, width, rim=RED, face=GILT, letters=DISPLAY):
    enamel(d, letters.word(text, 0, y, height, 2, width=width), face, rim, height * 1.25)


def logo(d, is_deluxe, letters=DISPLAY, name="DAILY SLOT", prize="FREE COINS"):
    """520 x 170."""
    with d.at(0, 26):
        words(d, "DELUXE" if is_deluxe else name, 0, 70, 470, RUBY if is_deluxe else SAPPHIRE, letters=letters)
    with d.at(0, -46):
        banner(d, letters, name if is_deluxe else prize, 250, 40, PURPLE if is_deluxe else RED)
    for x, y, size in ((-222, -6, 15), (214, 58, 12), (128, -62, 10)):
        parts.sparkle(d, x, y, size)


def gold_box(d, x, y, width, height, radius, fill, rim=8):
    """A lacquered plate in a golden rim."""
    d.rect(x - 2, y + 1, width + 4, height + 5, radius + 2, fill="#1a0600", opacity=0.75)
    d.rect(x, y, width, height, radius, fill=d.down(GOLD[0], GOLD[2], GOLD[3], GOLD[1], GOLD[3]), stroke=GOLD[4], stroke_width=2)
    d.rect(x + rim, y + rim, width - 2 * rim, height - 2 * rim, max(2, radius - rim), fill=fill, stroke=GOLD[4], stroke_width=2)


def row_of_bulbs(d, left, right, y, count, size=5):
    bulbs(d, [(round(left + (right - left) * i / (count - 1), 1), y) for i in range(count)], size)


def stage(colors, centre=780):
    """A show stage with curtains, spotlights and heaps of coins."""
    d = Drawing(1560, 720)
    d.rect(0, 0, 1560, 720, fill=d.glow(colors[2], colors[3], colors[4], cx=centre / 1560, cy=0.42, r=0.75))
    rays(d, centre, 320, 1000, 26, colors[0], 0.4)
    lights(d, 11, 46, (0, 20, 1560, 560), (8, 34))
    for x, way in ((0, 1), (1560, -1)):
        for fold in range(4, -1, -1):
            top, waist = x + way * (fold + 1) * 50, x + way * (fold + 1) * 24
            d.path(f"M{x} 0H{top}Q{top} 300 {waist} 430Q{waist + way * 26} 560 {waist + way * 18} 720H{x}Z",
                   fill=d.across(colors[4], colors[2], colors[3]), stroke=colors[4], stroke_width=2)
        d.path(f"M{x} 446Q{x + way * 70} 456 {x + way * 124} 426", fill="none", stroke=d.down(GOLD[1], GOLD[3]), stroke_width=14, stroke_linecap="round")
    d.ellipse(780, 770, 1100, 150, fill=d.across(GOLD[4], GOLD[1], GOLD[4]))
    d.ellipse(780, 776, 1100, 150, fill=d.glow(colors[2], colors[3], colors[4], cy=0.05, r=0.6))
    for x in (130, 1420):
        with d.at(x, 716):
            parts.heap(d, 340, 5, x)
    return d


def loading_bar(colors):
    d = Drawing(600, 26)
    d.rect(0, 0, 600, 26, 13, fill=d.down(colors[0], colors[1], colors[2], colors[3]))
    d.rect(10, 3, 580, 7, 3.5, fill="#fff", opacity=0.55)
    return d


def loading_track():
    d = Drawing(628, 54)
    gold_box(d, 4, 5, 620, 44, 22, d.down("#05031a", "#221a5e"), 6)
    return d
