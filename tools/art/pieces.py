#!/usr/bin/python3
"""Draws the package `kit`: the ready pieces of layouts in every family of colours. What stretches does so at its middle."""

import emblems
import kit
import parts
import studio
from drawing import Drawing, polygon, star
from palette import BLUE, BUTTONS, FAMILIES, GOLD, GREEN, RED
from scenery import rays
from skeletons import save_animations


def frame(ground, metal):
    """Around a window, open in the middle: two rails of metal, a band between them, a stone on each corner."""
    d = Drawing(160, 160)

    def rail(inset, width, paint, drop=0, **more):
        d.rect(inset, inset + drop, 160 - 2 * inset, 160 - 2 * inset, 50 - inset, fill="none", stroke=paint, stroke_width=width, **more)

    shine = d.down((0, metal[0]), (0.15, metal[1]), (0.45, metal[2]), (0.55, metal[2]), (0.85, metal[2]), (1, metal[3]))
    rail(21, 30, "#000", 2, opacity=0.4, filter=d.blur(2.5))
    rail(20, 26, metal[4])
    rail(13, 9, shine)
    rail(10.5, 1.5, "#fff", opacity=0.7)
    rail(23, 8, ground[3])
    rail(29, 3.5, shine)
    for x in (27, 133):
        for y in (27, 133):
            with d.at(x, y, 1, 45):
                emblems.solid(d, star(0, 0, 21, 13, 4), metal, 3)
            d.circle(x, y, 8, fill=d.glow("#fff", ground[1], ground[3], cx=0.38, cy=0.3, r=0.8), stroke=metal[4], stroke_width=1.5)
    return d


def ribbon(colors, metal):
    light, upper, middle, lower, edge = colors
    d = Drawing(240, 104)
    for transform in (None, "translate(240 0) scale(-1 1)"):
        with d.group(transform=transform):
            d.path(polygon([(4, 28), (84, 28), (84, 98), (4, 98), (26, 63)]), fill=d.across(middle, lower, edge), stroke=metal[2],
                   stroke_width=3, stroke_linejoin="round")
            d.path(polygon([(52, 80), (84, 80), (84, 97)]), fill=edge)
    d.rect(50, 8, 140, 80, 9, fill="#000", opacity=0.35)
    d.rect(48, 2, 144, 81, 9, fill=d.down(metal[0], metal[1], metal[2], metal[3]), stroke=metal[4], stroke_width=1.5)
    d.rect(53, 7, 134, 71, 5, fill=d.down(upper, middle, lower, lower), stroke=edge, stroke_width=1.5)
    d.rect(56, 10, 128, 24, 4, fill=d.down((0, light, 0.55), (1, light, 0.05)))
    return d


def panel(ground):
    """Sunk into the window."""
    d = Drawing(64, 64)
    d.rect(1, 1, 62, 62, 18, fill=ground[4], fill_opacity=0.72, stroke_width=2,
           stroke=d.down((0, ground[4]), (0.45, ground[1], 0.6), (0.55, ground[1], 0.6), (1, ground[0], 0.7)))
    return d


def plaque(top, middle, bottom, rim, edge):
    """Stands out of the window: a row, a cell."""
    d = Drawing(72, 72)
    d.rect(1, 3, 70, 69, 17, fill=edge, opacity=0.8)
    d.rect(2.5, 2.5, 67, 65, 15, fill=d.down((0, top), (0.48, middle), (0.56, middle), (1, bottom)), stroke_width=3,
           stroke=d.down((0, rim[0]), (0.45, rim[1]), (0.58, rim[1]), (1, rim[2])))
    return d


def tab(top, bottom, rim):
    d = Drawing(72, 64)
    outline = "M2 63V22Q2 2 22 2H50Q70 2 70 22V63Z"
    d.path(outline, fill=d.down(top, bottom), stroke=rim, stroke_width=3)
    d.path("M8 26V22Q8 8 22 8H50Q64 8 64 22V26Z", fill=d.down((0, "#fff", 0.3), (1, "#fff", 0.02)))
    return d


def family(name, ground, accent, metal):
    light, upper, middle, lower, edge = ground
    studio.backdrop(name, 640, 640).save(f"kit/nopack/ground_{name}")
    drawings = {
        "frame": frame(ground, metal),
        "ribbon": ribbon(accent, metal),
        "panel": panel(ground),
        "row": plaque(upper, middle, lower, (light, upper, middle), edge),
        "row_lit": plaque("#ffd45c", "#f09a1a", "#c9690a", GOLD, GOLD[4]),
        "cell": plaque(middle, lower, edge, metal[1:], edge),
        "tab": tab(lower, edge, middle),
        "tab_on": tab(accent[1], accent[3], metal[1]),
    }
    for piece, drawing in drawings.items():
        drawing.save(f"kit/textures/{name}/{piece}")


def pill(width, height, colors, rim=None):
    d = Drawing(width, height)
    inset = 3 if rim else 0
    if rim:
        d.rect(0, 0, width, height, height / 2, fill=d.down(*rim))
    d.rect(inset, inset, width - 2 * inset, height - 2 * inset, height / 2 - inset, fill=d.down(*colors))
    return d


def glossy(d):
    return d.rect(8, d.height * 0.13, d.width - 16, d.height * 0.3, d.height * 0.15, fill=d.down((0, "#fff", 0.6), (1, "#fff", 0.1)))


def small_button(colors):
    large = kit.button(110, 76, colors, 26)
    d = Drawing(88, 61)
    d.add(f'<g transform="scale(0.8)">{large.text()}</g>')
    return d


def strokes(lines):
    """The sign of a round button."""
    def sign(d, edge):
        for color, width, drop in ((edge, 9.5, 1.4), ("#fff", 6.4, 0)):
            with d.at(0, drop):
                d.path(lines, fill="none", stroke=color, stroke_width=width, stroke_linecap="round", stroke_linejoin="round")
    return sign


ROUND = {"close": (RED, kit.cross), "info": (BLUE, kit.letter_i), "help": (BLUE, kit.question),
         "left": (GREEN, strokes("M4 -12L-7 -1L4 10")), "right": (GREEN, strokes("M-4 -12L7 -1L-4 10")),
         "up": (GREEN, strokes("M-11 3L0 -8L11 3")), "down": (GREEN, strokes("M-11 -5L0 6L11 -5")),
         "plus": (GREEN, strokes("M-11 -1H11M0 -12V10")), "minus": (RED, strokes("M-11 -1H11")),
         "check": (GREEN, strokes("M-11 0L-3 8L11 -9")), "back": (BLUE, strokes("M-1 -11L-11 -1L-1 9M-10 -1H12"))}


def common():
    paper, line = "#fff8e6", GOLD[3]
    light = Drawing(96, 96)
    light.circle(48, 48, 47, fill=light.glow((0, GOLD[0], 0.6), (0.5, GOLD[1], 0.22), (1, GOLD[1], 0)))
    drawings = {
        "light": light,
        "track": pill(64, 40, ("#0b0624", "#1d1247"), GOLD[:4]),
        "badge": glossy(pill(42, 40, RED[1:4], ("#fff", "#ffd9cf"))),
        "bubble": Drawing(64, 64).rect(2, 2, 60, 60, 20, fill=paper, stroke=line, stroke_width=3),
        "tail": Drawing(36, 24).path("M2 7L18 22L34 7V2H2Z", fill=paper).path("M2 7L18 22L34 7", fill="none", stroke=line, stroke_width=3,
                                                                              stroke_linejoin="round"),
    }
    for name, colors in BUTTONS.items():
        drawings[f"fill_{name}"] = glossy(pill(48, 28, colors[1:4]))
        drawings[f"button_{name}"] = small_button(colors)
    for name, (colors, sign) in ROUND.items():
        drawings[f"round_{name}"] = kit.round_button(96, colors, sign)
    for name, drawing in drawings.items():
        drawing.save(f"kit/textures/common/{name}")
    for name, part in emblems.ICONS.items():
        studio.icon(part, 160).save(f"kit/textures/icons/{name}")
    kit.save_font("kit/fonts/gold", kit.GOLD_LETTERS | {"size": 72, "outline": {"color": "#5b1e00", "width": 4}})
    kit.save_font("kit/fonts/white", kit.caption_font(("#f1ecff", "", "", "", "#1c0d3c"), 48))


def skeletons():
    """Decoration that plays under any name, a second long, and has any slot."""
    studio.skeleton("kit/spines/blank", None, {"*": ("still", 1)}, {"*": (0, 0)})

    wheel = Drawing(400, 400)
    rays(wheel, 200, 200, 198, 18, GOLD[1], 0.85)
    wheel.circle(200, 200, 130, fill=wheel.glow((0, GOLD[0], 0.9), (0.4, GOLD[1], 0.4), (1, GOLD[2], 0)))
    wheel.save("kit/spines/glow/rays")
    for name, bones, slots, tracks in (
            ("glow", [{"name": "rays"}], [{"name": "rays", "bone": "rays", "image": "rays"}], {"rays": {"rotate": [[0, 0], [1, 20]]}}),
            ("sparkle", [], [], {})):
        spark = Drawing(48, 48)
        spark.circle(24, 24, 16, fill=spark.glow((0, GOLD[1], 0.8), (1, GOLD[2], 0)))
        parts.sparkle(spark, 24, 24, 22)
        spark.save(f"kit/spines/{name}/spark")
        for index, at in enumerate(([-84, 52], [76, -40], [-30, -72], [58, 78], [-96, -22], [8, 20])):
            bone, start = f"spark{index + 1}", index / 10
            bones.append({"name": bone, "at": at, "scale": [0, 0]})
            slots.append({"name": bone, "bone": bone, "image": "spark"})
            tracks[bone] = {"scale": [[start, 0, 0], [round(start + 0.25, 2), 1, 1], [round(start + 0.5, 2), 0, 0]]}
        save_animations(f"kit/spines/{name}/spine", bones, slots + [{"name": "*", "bone": "spark1"}], {"*": (1, tracks, {})})


if __name__ == "__main__":
    for name, colors in FAMILIES.items():
        family(name, *colors)
    common()
    skeletons()
