#!/usr/bin/python3
"""Draws what surrounds the reels of every slot: the deck with its buttons and meter, the shows and the dialogs."""

import math

import parts
from drawing import Drawing, number
from kit import GOLD_LETTERS, button, round_button, save_font
from palette import BLUE, GOLD, GRAY, GREEN, PINK, PURPLE, RED, YELLOW
from scenery import bulbs, rays


# ---- The deck ----

def deck(width, height, brow):
    """Across the lower edge: gold above, dark wood below, raised in its middle by `brow` where the meter stands."""
    d = Drawing(width, height)
    top, middle, reach = 14, width / 2, 330
    edge = (f"M0 {top}H{number(middle - reach - 60)}C{number(middle - reach - 20)} {top} {number(middle - reach - 20)} {number(top - brow)} "
            f"{number(middle - reach + 20)} {number(top - brow)}H{number(middle + reach - 20)}C{number(middle + reach + 20)} {number(top - brow)} "
            f"{number(middle + reach + 20)} {top} {number(middle + reach + 60)} {top}H{width}") if brow else f"M0 {top}H{width}"
    d.path(edge + f"V{height}H0Z", fill=d.down((0, "#6a35c8"), (0.16, "#431a94"), (0.6, "#260d63"), (1, "#13063a")))
    d.path(edge, fill="none", stroke="#000", stroke_opacity=0.35, stroke_width=12)
    d.path(edge, fill="none", stroke=GOLD[4], stroke_width=10)
    d.path(edge, fill="none", stroke=GOLD[2], stroke_width=7)
    d.path(edge, fill="none", stroke=GOLD[0], stroke_width=2.2, transform="translate(0 -1.6)")
    d.path(edge, fill="none", stroke="#c79aff", stroke_opacity=0.5, stroke_width=2, transform="translate(0 11)")
    return d


def sunken(width, height, radius):
    """A groove in a gold rim, for a number."""
    d = Drawing(width, height)
    d.rect(0, 1, width, height - 1, radius, fill="#000", opacity=0.35)
    d.rect(1, 0, width - 2, height - 2, radius, fill=d.down(GOLD[4], GOLD[2], GOLD[0]))
    d.rect(3.5, 2.5, width - 7, height - 7, radius - 2.5, fill="#05021a")
    d.rect(4.5, 4.5, width - 9, height - 10, radius - 3.5, fill=d.down("#0a0429", "#1c0e55", "#32187f"))
    return d


def win_plate(width, height):
    """The meter's window: a thick golden frame with lamps, black glass inside. It stretches in its middle."""
    d = Drawing(width, height)
    radius = height / 2 - 6
    d.rect(1, 5, width - 2, height - 6, radius + 4, fill="#000", opacity=0.45, filter=d.blur(1.5))
    d.rect(2, 1, width - 4, height - 6, radius + 3, fill=GOLD[4])
    d.rect(3, 1, width - 6, height - 9, radius + 2, fill=d.down(GOLD[0], GOLD[1], GOLD[2], GOLD[3]))
    d.rect(12, 9, width - 24, height - 25, radius - 7, fill="#3c0a2e")
    d.rect(14, 11, width - 28, height - 29, radius - 9, fill=d.down("#0c0322", "#2c0b4e", "#6d1a6a"))
    d.rect(20, 13, width - 40, (height - 29) * 0.42, radius - 14, fill=d.down((0, "#fff", 0.28), (1, "#fff", 0.02)))
    for side in (12, width - 12):
        with d.at(side + (9 if side < 20 else -9), height / 2 - 3.5, 0.62):
            parts.gem(d, PINK)
    return d


def minus(d, edge):
    for width, color, drop in ((11, edge, 1.5), (7.5, "#fff", 0)):
        d.path("M-10 -1.5H10", stroke=color, stroke_width=width, stroke_linecap="round", transform=f"translate(0 {drop})")


def plus(d, edge):
    for width, color, drop in ((11, edge, 1.5), (7.5, "#fff", 0)):
        d.path("M-10 -1.5H10M0 -11.5V8.5", stroke=color, stroke_width=width, stroke_linecap="round", transform=f"translate(0 {drop})")


def house(d, edge):
    roof, walls = "M-17 -2L0 -17L17 -2", "M-11 -4V11H11V-4L0 -14Z"
    for color, width, drop in ((edge, 8, 1.6), ("#fff", 4.6, 0)):
        with d.at(0, drop):
            d.path(walls, fill=color, stroke=color, stroke_width=width - 3, stroke_linejoin="round")
            d.path(roof, fill="none", stroke=color, stroke_width=width, stroke_linecap="round", stroke_linejoin="round")
    d.path("M-3.8 12V3H3.8V12Z", fill=PURPLE[3])


def bubble(width, height):
    """It hangs below what it speaks of. It stretches."""
    d = Drawing(width, height)
    shape = f"M22 18H{width / 2 - 14}L{width / 2} 3L{width / 2 + 14} 18H{width - 22}Q{width - 4} 18 {width - 4} 36V{height - 24}Q{width - 4} {height - 6} {width - 22} {height - 6}H22Q4 {height - 6} 4 {height - 24}V36Q4 18 22 18Z"
    d.path(shape, fill="#000", opacity=0.4, filter=d.blur(1.6), transform="translate(0 3)")
    d.path(shape, fill=d.down("#fff", "#fff6dc", "#ffe3a6"), stroke=GOLD[3], stroke_width=3, stroke_linejoin="round")
    return d


BOLT = "M7 -27L-15 4H-2L-8 27L16 -7H2Z"


def turbo(on):
    """A key with a bolt and a lamp, lit or dark: it is on from the start, and must not read as an offer."""
    d = button(84, 80, YELLOW if on else GRAY, 20)
    with d.at(42, 30, 0.84):
        if on:
            d.circle(0, 0, 33, fill=d.glow((0, "#fff", 0.9), (1, "#fff3a0", 0)))
        d.path(BOLT, fill="#1a0633", stroke="#1a0633", stroke_width=9, stroke_linejoin="round", opacity=0.8, transform="translate(0 2)")
        d.path(BOLT, fill=d.down("#fff", GOLD[0], GOLD[2]) if on else d.down(GRAY[0], GRAY[1]), stroke=GOLD[4] if on else GRAY[4],
               stroke_width=2.5, stroke_linejoin="round")
    with d.at(66, 17):
        if on:
            d.circle(0, 0, 15, fill=d.glow((0, "#7dff5a", 0.95), (1, "#7dff5a", 0)))
        d.circle(0, 0, 8, fill=d.down("#d9ffb8", "#3fe02a", "#159a12") if on else GRAY[4], stroke="#1a0633", stroke_width=2)
    return d


# ---- The spin button: a ring of lamps, and a body for each thing that it can do ----

SPIN = (264, 132)
LAMPS = 26


def along(width, height, radius, share):
    """A point on the outline of a rounded box around (0, 0), clockwise from its top."""
    straight, side, corner = width - 2 * radius, height - 2 * radius, math.pi * radius / 2
    pieces = ((straight / 2, None), (corner, (1, -1, -90)), (side, None), (corner, (1, 1, 0)), (straight, None), (corner, (-1, 1, 90)), (side, None),
              (corner, (-1, -1, 180)), (straight / 2, None))
    ways = (((0, -1), (1, 0)), None, ((1, 0), (0, 1)), None, ((0, 1), (-1, 0)), None, ((-1, 0), (0, -1)), None, ((0, -1), (1, 0)))
    starts = ((0, -height / 2), None, (width / 2, -side / 2), None, (straight / 2, height / 2), None, (-width / 2, side / 2), None, (-straight / 2, -height / 2))
    left = share * sum(length for length, _ in pieces)
    for (length, turn), way, start in zip(pieces, ways, starts):
        if left > length:
            left -= length
        elif turn:
            angle = math.radians(turn[2] + 90 * left / length)
            return turn[0] * straight / 2 + radius * math.cos(angle), turn[1] * side / 2 + radius * math.sin(angle)
        else:
            return start[0] + way[1][0] * left, start[1] + way[1][1] * left
    return 0, -height / 2


def ring(lit):
    """Dark: the metal and its sleeping lamps. Lit: what is laid over it while the button is held."""
    width, height = SPIN
    d = Drawing(width, height)
    if lit:
        d.rect(9, 7, width - 18, height - 18, 50, fill="none", stroke="#ffd65a", stroke_width=13, opacity=0.5, filter=d.blur(3))
        d.rect(10, 8, width - 20, height - 20, 49, fill="none", stroke=d.down("#fff", "#fff0a0", "#ffd24a"), stroke_width=9)
    else:
        d.rect(2, 7, width - 4, height - 8, 56, fill="#000", opacity=0.5, filter=d.blur(2))
        d.rect(3, 1, width - 6, height - 6, 55, fill=GOLD[4])
        d.rect(4, 1, width - 8, height - 9, 54, fill=d.down(GOLD[0], GOLD[1], GOLD[2], GOLD[3]))
        d.rect(16, 14, width - 32, height - 32, 43, fill="#1a0633")
    bulb = d.stamp(lambda d: bulbs(d, [(0, 0)], 3.4) if lit else d.circle(0, 0, 3.2, fill=d.glow("#fff6c8", "#f0a020", "#9a4c04"), stroke=GOLD[4], stroke_width=0.7))
    for i in range(LAMPS):
        x, y = along(width - 20, height - 20, 49, (i + 0.5) / LAMPS)
        d.put(bulb, round(width / 2 + x, 1), round(height / 2 - 2 + y, 1))
    return d


def body(colors):
    light, upper, middle, lower, edge = colors
    width, height = SPIN[0] - 34, SPIN[1] - 34
    d = Drawing(width, height)
    radius = height / 2 - 6
    d.rect(0, 1, width, height - 1, radius + 4, fill=edge)
    d.rect(1, 0, width - 2, height - 9, radius + 1, fill=d.down((0, upper), (0.5, middle), (1, lower)))
    d.rect(2.2, 1.2, width - 4.4, height - 11.4, radius, fill="none", stroke_width=2.4, stroke=d.down((0, light), (0.45, light, 0.1), (0.7, light, 0), (1, light, 0.65)))
    d.ellipse(width / 2, height * 0.8, width * 0.4, height * 0.24, fill=d.glow((0, light, 0.6), (1, light, 0)))
    d.rect(14, 5, width - 28, height * 0.36, height * 0.18, fill=d.down((0, "#fff", 0.62), (1, "#fff", 0.05)))
    return d


def sheet():
    images = {"deck": deck(1560, 114, 0), "deck_v": deck(1560, 240, 0), "bet_plate": sunken(100, 76, 30), "win_plate": win_plate(200, 92),
              "btn_minus": round_button(64, BLUE, minus), "btn_plus": round_button(64, BLUE, plus), "btn_max": button(130, 80, PINK, 20),
              "turbo_off": turbo(False), "turbo_on": turbo(True), "spin_ring": ring(False), "spin_charge": ring(True),
              "btn_lobby": round_button(64, PURPLE, house), "bubble": bubble(120, 84)}
    for name, colors in (("go", GREEN), ("stop", RED), ("auto", BLUE), ("free", YELLOW), ("off", GRAY)):
        images[f"spin_{name}"] = body(colors)
    for name, drawing in images.items():
        drawing.save(f"slot/textures/bar/{name}")


# ---- Shows and dialogs ----

def beams(size):
    d = Drawing(size, size)
    middle = size / 2
    rays(d, middle, middle, middle, 16, "#ffe27a", 0.95)
    rays(d, middle, middle, middle * 0.8, 16, "#ff8fe0", 0.6, 11)
    return d


def halo(size):
    d = Drawing(size, size)
    d.circle(size / 2, size / 2, size / 2, fill=d.glow((0, "#fff6c8", 0.95), (0.25, "#ffc93a", 0.7), (0.6, "#e0409a", 0.3), (1, "#7a1fd0", 0)))
    return d


def amount_plate(width, height):
    """Where a large amount stands: red lacquer in a golden frame, a stone at each end. It stretches."""
    d = Drawing(width, height)
    top, body, radius = 14, height - 34, (height - 34) / 2
    d.rect(22, top + 8, width - 44, body, radius, fill="#000", opacity=0.45, filter=d.blur(3))
    d.rect(22, top, width - 44, body, radius, fill=GOLD[4])
    d.rect(24, top, width - 48, body - 5, radius - 2, fill=d.down(GOLD[0], GOLD[1], GOLD[2], GOLD[3]))
    d.rect(38, top + 13, width - 76, body - 31, radius - 15, fill="#3c0520")
    d.rect(40, top + 15, width - 80, body - 35, radius - 17, fill=d.down("#5e0a34", "#a0124a", "#d8285a"))
    d.rect(52, top + 18, width - 104, (body - 35) * 0.36, 14, fill=d.down((0, "#fff", 0.35), (1, "#fff", 0.03)))
    for x in (30, width - 30):
        with d.at(x, height / 2 - 5, 1.15):
            d.circle(0, 0, 25, fill=GOLD[4])
            d.circle(0, -1, 23.5, fill=d.down(GOLD[0], GOLD[1], GOLD[3]))
            parts.gem(d, PINK)
    return d


def marquee(width, height):
    """The board of the slots' dialogs: lamps all around, a ribbon for the title above, coins at its feet."""
    d = Drawing(width, height)
    left, top, w, h, radius = 50, 56, width - 100, height - 112, 46
    d.rect(left, top + 10, w, h, radius, fill="#000", opacity=0.5, filter=d.blur(7))
    d.rect(left, top, w, h, radius, fill=GOLD[4])
    d.rect(left + 2, top, w - 4, h - 6, radius - 2, fill=d.down((0, GOLD[0]), (0.1, GOLD[1]), (0.5, GOLD[2]), (1, GOLD[3])))
    d.rect(left + 24, top + 22, w - 48, h - 50, radius - 20, fill="#1a0640")
    d.rect(left + 27, top + 25, w - 54, h - 56, radius - 23, fill=d.glow("#a04af0", "#6a24c4", "#3a1088", "#220860", cy=0.4, r=0.75))
    clip = d.clip(f'<rect x="{left + 27}" y="{top + 25}" width="{w - 54}" height="{h - 56}" rx="{radius - 23}"/>')
    with d.group(clip_path=clip):
        rays(d, width / 2, height * 0.44, width * 0.6, 22, "#f0b8ff", 0.32, 4)
    bulb = d.stamp(lambda d: bulbs(d, [(0, 0)], 5))
    count = 56
    for i in range(count):
        x, y = along(w - 24, h - 28, radius - 12, (i + 0.5) / count)
        d.put(bulb, round(width / 2 + x, 1), round(top + h / 2 - 2 + y, 1))
    for side in (-1, 1):
        with d.group(transform=f"translate({width / 2 + side * (w / 2 - 64)} {height - 34})"):
            parts.heap(d, 190, 4, 5 if side < 0 else 11, RED)
    with d.at(width / 2, top + 12):
        parts.ribbon(d, w * 0.76)
    return d


def shows():
    images = {"board": marquee(860, 500), "rays": beams(512), "glow": halo(256), "plate": amount_plate(240, 150)}
    for name, drawing in images.items():
        drawing.save(f"slot/textures/show/{name}")


def fonts():
    save_font("slot/fonts/spin_fnt", {"font": "fonts/display.ttf", "size": 52, "fill": ["#ffffff", "#ffffff", "#e6f3ff"],
                                      "outline": {"color": "#1a0633", "width": 4}, "shadow": {"color": "#1a0633c0", "y": 3, "blur": 1}})
    save_font("slot/fonts/win_fnt", GOLD_LETTERS | {"size": 50, "outline": {"color": "#4a0d2c", "width": 3.5}})
    save_font("slot/fonts/amount_fnt", GOLD_LETTERS | {"size": 84, "outline": {"color": "#4a0418", "width": 5}, "shadow": {"color": "#1a0633b0", "y": 5, "blur": 2}})
    save_font("slot/fonts/show_fnt", GOLD_LETTERS | {"size": 130, "fill": ["#ffffff", "#fff3a0", "#ffc21f", "#ff8a1a"], "outline": {"color": "#a3103c", "width": 9},
                                                     "highlight": 0.9, "shadow": {"color": "#1a0633d0", "y": 9, "blur": 3}})


if __name__ == "__main__":
    sheet()
    shows()
    fonts()
