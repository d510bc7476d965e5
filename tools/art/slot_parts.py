"""What the slots' drawings share: symbols and their smeared twins, letters of thick enamel, frames, win lights."""

import math

import parts
from drawing import Drawing, number
from palette import GOLD
from scenery import bulbs

SERIF = "/usr/share/fonts/truetype/dejavu/DejaVuSerif-Bold.ttf"  # of fonts-dejavu-core
SMEAR = 1.3  # a smeared symbol is this much higher than its cell


def symbol(package, name, size, draw, *options):
    """Saves what `draw` draws around (0, 0), once sharp and once as it rushes by."""
    width, height = size
    d = Drawing(width, height)
    with d.at(width / 2, height / 2):
        draw(d, *options)
    d.save(f"{package}/textures/symbols/{name}")
    d = Drawing(width, round(height * SMEAR))
    with d.group(filter=d.blur(f"0 {round(height * 0.09)}")):
        with d.at(width / 2, height * SMEAR / 2):
            draw(d, *options)
    d.save(f"{package}/textures/symbols/{name}_blur")


def dark(colors, width=3.0):
    """The line around a shape."""
    return {"stroke": colors[4], "stroke_width": width, "stroke_linejoin": "round", "stroke_linecap": "round"}


def enamel(d, outlines, colors, rim, height, drop=0.05):
    """Thick letters: a dark foot, a polished rim, a coloured face."""
    edge = colors[4]
    for y in (height * drop, 0):
        d.path(outlines, fill=edge, stroke=edge, stroke_width=height * 0.19, stroke_linejoin="round", transform=f"translate(0 {number(y)})" if y else None)
    with d.group(filter=d.relief(height * 0.018, 0.8)):
        d.path(outlines, fill=rim[2], stroke=d.down(rim[0], rim[1], rim[2], rim[1]), stroke_width=height * 0.125, stroke_linejoin="round")
    d.path(outlines, fill=edge, stroke=edge, stroke_width=height * 0.035, stroke_linejoin="round")
    with d.group(filter=d.relief(height * 0.026, 0.75)):
        d.path(outlines, fill=d.down(colors[1], colors[2], colors[3]))


def banner(d, lettering, text, width, height, colors):
    """A curved sign with golden letters."""
    w, h = width / 2, height / 2
    body = f"M{-w} {-h}Q0 {number(-h - 10)} {w} {-h}L{number(w - 5)} {h}Q0 {number(h - 8)} {number(-w + 5)} {h}Z"
    d.path(body, fill=colors[4], transform="translate(0 4)", **dark(colors, 8))
    with d.group(filter=d.relief(2, 0.9)):
        d.path(body, fill=GOLD[2], stroke=d.down(GOLD[0], GOLD[1], GOLD[3]), stroke_width=7, stroke_linejoin="round")
    d.path(body, fill=d.down(colors[2], colors[3], colors[4]), stroke=colors[4], stroke_width=1.5, stroke_linejoin="round")
    outlines = lettering.word(text, 0, -4, height * 0.62, 1.5, width=width - 16)
    d.path(outlines, fill=colors[4], stroke=colors[4], stroke_width=7, stroke_linejoin="round", transform="translate(0 2.5)")
    with d.group(filter=d.relief(1.2, 0.7)):
        d.path(outlines, fill=d.down("#fff", GOLD[0], GOLD[1], GOLD[2]))


def halo(d, radius, color, opacity=0.8, x=0, y=0):
    """What shines behind the precious symbols."""
    d.circle(x, y, radius, fill=d.glow((0, color, opacity), (0.55, color, opacity * 0.6), (1, color, 0)))


def petals(count, inner, outer, width, turn=0.0):
    """Pointed leaves around (0, 0)."""
    leaves = ""
    for i in range(count):
        a = math.radians(turn + i * 360 / count)
        x, y = math.cos(a), math.sin(a)
        p = [(inner * x - width * y * 0.5, inner * y + width * x * 0.5), (outer * 0.8 * x - width * y, outer * 0.8 * y + width * x), (outer * x, outer * y),
             (outer * 0.8 * x + width * y, outer * 0.8 * y - width * x), (inner * x + width * y * 0.5, inner * y - width * x * 0.5)]
        p = [f"{number(round(u, 1))} {number(round(v, 1))}" for u, v in p]
        leaves += f"M{p[0]}Q{p[1]} {p[2]}Q{p[3]} {p[4]}Z"
    return leaves


def win_frame(width, height, colors=GOLD):
    """Glows around a winning cell, and a little over its edge."""
    d = Drawing(width + 24, height + 24)
    with d.group(filter=d.blur(5)):
        d.rect(12, 12, width, height, 16, fill="none", stroke=colors[2], stroke_width=16)
    d.rect(12, 12, width, height, 16, fill="none", stroke=colors[4], stroke_width=9)
    with d.group(filter=d.relief(1.6, 0.9)):
        d.rect(12, 12, width, height, 16, fill="none", stroke=d.slant(GOLD[0], GOLD[1], GOLD[2], GOLD[1], GOLD[0]), stroke_width=6)
    for x, y in ((16, 16), (width + 8, height + 8)):
        parts.sparkle(d, x, y, 14)
    return d


def opening(outer, inner):
    """The path of a frame: a round box with a round hole. Each is (x, y, width, height, radius)."""
    def box(x, y, width, height, r, way):
        if way:
            return (f"M{x + r} {y}H{x + width - r}A{r} {r} 0 0 1 {x + width} {y + r}V{y + height - r}A{r} {r} 0 0 1 {x + width - r} {y + height}"
                    f"H{x + r}A{r} {r} 0 0 1 {x} {y + height - r}V{y + r}A{r} {r} 0 0 1 {x + r} {y}Z")
        return (f"M{x + r} {y}A{r} {r} 0 0 0 {x} {y + r}V{y + height - r}A{r} {r} 0 0 0 {x + r} {y + height}H{x + width - r}"
                f"A{r} {r} 0 0 0 {x + width} {y + height - r}V{y + r}A{r} {r} 0 0 0 {x + width - r} {y}Z")
    return box(*outer, True) + box(*inner, False)


def reel(cell, rows, light, shade, edge=(2, GOLD[3], GOLD[1])):
    """What a column's symbols stand on. `shade` lies over both sides: its colour, how dark it is, how far it reaches."""
    width, height = cell[0], cell[1] * rows
    d = Drawing(width, height)
    d.rect(0, 0, width, height, fill=d.down(*light))
    color, opacity, reach = shade
    d.rect(0, 0, width, height, fill=d.across((0, color, opacity), (reach, color, 0), (1 - reach, color, 0), (1, color, opacity)))
    thick, dull, bright = edge
    for x in (0, width - thick):
        d.rect(x, 0, thick, height, fill=d.down(dull, bright, dull))
    return d


def logo(title):
    """The slot's name, on the frame's upper edge."""
    d = Drawing(420, 90)
    with d.at(210, 45):
        title(d)
    return d


def key_art(draw):
    """What the player sees while the slot loads: the picture that `draw` makes, in a golden frame."""
    d = Drawing(900, 420)
    with d.group(clip_path=d.clip('<rect x="6" y="6" width="888" height="408" rx="34"/>')):
        draw(d)
    d.rect(6, 6, 888, 408, 34, fill="none", stroke=GOLD[4], stroke_width=11)
    with d.group(filter=d.relief(2, 0.9)):
        d.rect(6, 6, 888, 408, 34, fill="none", stroke=d.down(GOLD[0], GOLD[1], GOLD[2], GOLD[3]), stroke_width=8)
    return d


def machine(board, cell, colors, lamps=True):
    """A lacquered frame with golden edges: 34 wide at the sides, 30 above and below. Its middle is that of the reels."""
    inner = (board[0] * cell[0], board[1] * cell[1])
    width, height = inner[0] + 68, inner[1] + 60
    d = Drawing(width, height)
    hole = (34, 30, *inner, 10)
    d.path(opening((2, 3, width - 4, height - 4, 34), hole), fill="#000", opacity=0.45)
    with d.group(filter=d.relief(3, 0.9)):
        d.path(opening((1, 0, width - 2, height - 4, 34), (28, 24, inner[0] + 12, inner[1] + 12, 14)), fill=d.down(GOLD[1], GOLD[2], GOLD[3], GOLD[2]))
    with d.group(filter=d.relief(3.5, 0.7)):
        d.path(opening((7, 6, width - 14, height - 16, 28), (26, 22, inner[0] + 16, inner[1] + 16, 16)), fill=d.down(colors[2], colors[3], colors[2]), stroke=colors[4], stroke_width=1.5)
    with d.group(filter=d.relief(1.5, 0.9)):
        d.path(opening((27, 23, inner[0] + 14, inner[1] + 14, 15), hole), fill=d.down(GOLD[0], GOLD[1], GOLD[2]), stroke=GOLD[4], stroke_width=1)
    if lamps:
        across, down = round(inner[0] / 42), round(inner[1] / 42)
        top, bottom = 14, height - 18
        points = [(34 + inner[0] * i / across, y) for i in range(across + 1) for y in (top, bottom)]
        points += [(x, 30 + inner[1] * (i + 0.5) / down) for i in range(down) for x in (17, width - 17)]
        bulbs(d, [(round(x, 1), round(y, 1)) for x, y in points], 5)
    d.path(opening(hole, (hole[0] + 7, hole[1] + 7, hole[2] - 14, hole[3] - 14, 6)), fill="#000", opacity=0.28)
    return d


def line(colors):
    """A beam of light, the same in all its columns, so that it stretches from cell to cell."""
    d = Drawing(32, 22)
    d.rect(0, 0, 32, 22, fill=d.down((0, colors[2], 0), (0.3, colors[2], 0.75), (0.5, colors[1], 1), (0.7, colors[2], 0.75), (1, colors[2], 0)))
    d.rect(0, 8.5, 32, 5, fill=d.down(colors[1], "#fff", colors[1]))
    return d
