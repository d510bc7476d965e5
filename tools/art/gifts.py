#!/usr/bin/python3
"""Draws the package "deeplink", gifts that come from outside the game, and the paper ribbons that greet a prize."""

import math

import parts
from drawing import Drawing, star
from kit import gold_rim, popup_panel
from lettering import gilded, translated
from palette import BLUE, GOLD, GREEN, PINK, PURPLE, RED, YELLOW
from scenery import rays
from skeletons import save_skeleton

PACKAGE = "deeplink"


def frame(size, radius=34):
    """The box of a gift: as the popups', in the colours of a party."""
    d = gold_rim(size, radius)
    d.rect(11, 10, size - 22, size - 26, radius - 9, fill=PINK[4])
    d.rect(13, 13, size - 26, size - 31, radius - 11, fill=d.down((0, "#ff7ac4"), (0.42, "#c42c9a"), (0.58, "#c42c9a"), (1, "#7d1a86")))
    d.rect(14, 14, size - 28, size - 33, radius - 12, fill="none", stroke_width=2,
           stroke=d.down((0, "#ffe0f4", 0.95), (0.42, "#ffb0e0", 0.35), (0.58, "#ffb0e0", 0.35), (1, "#ffb0e0", 0.2)))
    return d


# ---- What is given ----

def on_light(width, height, part, scale=1.0, color="#ffe9a6"):
    d = Drawing(width, height)
    rays(d, width / 2, height / 2, min(width, height) / 2, 14, color, 0.6)
    d.circle(width / 2, height / 2, min(width, height) / 2, fill=d.glow((0, "#fff3b8", 0.6), (0.5, "#ffb51f", 0.2), (1, "#ffb51f", 0)))
    with d.at(width / 2, height / 2, scale):
        part(d)
    return d


def token(d):
    """A medal with an arrow on a target, 80 wide."""
    with d.at(0, 0, 1.2):
        d.shadow(0, 3, 35)
        d.circle(0, 2.4, 33, fill=GOLD[4])
        d.circle(0, 0, 33, fill=d.slant(GOLD[0], GOLD[1], GOLD[2], GOLD[3]))
        for radius, color in ((27, RED[3]), (26, RED[2]), (19, "#fff6e8"), (12, RED[2]), (5, GOLD[1])):
            d.circle(0, 0, radius, fill=color)
        for color, width in ((GOLD[4], 7), (GOLD[1], 4)):
            d.path("M0 0L27 -27M18 -28L18 -18L28 -18M23 -33V-23H33", fill="none", stroke=color, stroke_width=width, stroke_linecap="round",
                   stroke_linejoin="round")


def coupon(d):
    """A ticket with a star, 170 x 96."""
    edge = "M-80 -42H80V-14A14 14 0 0 0 80 14V42H-80V14A14 14 0 0 0 -80 -14Z"
    with d.group(transform="rotate(-7)"):
        d.path(edge, fill="#000", opacity=0.35, transform="translate(0 6)", stroke="#000", stroke_width=6, stroke_linejoin="round")
        d.path(edge, fill=d.down(GOLD[0], GOLD[1], GOLD[2]), stroke=GOLD[4], stroke_width=5, stroke_linejoin="round")
        d.path("M-70 -32H26V32H-70V22A24 24 0 0 0 -70 -22Z", fill=d.down(PINK[1], PINK[2], PINK[3]))
        d.path("M38 -34V34", stroke=GOLD[4], stroke_width=3, stroke_dasharray="6 6")
        with d.at(-16, 0, 0.85):
            parts.gold_star(d)
        with d.at(58, 0, 0.5):
            parts.gem(d)


def parcel(d):
    with d.at(0, 0, 1.25):
        parts.gift(d, BLUE)


# ---- No gift ----

def emptied(d):
    """A parcel that was opened before, and the tick of who had it."""
    d.shadow(0, 74, 96, 12)
    with d.at(64, 34, 1.3, 24):
        parts.gift_lid(d)
    with d.at(-16, 14, 1.55):
        d.ellipse(0, -8, 34, 9, fill="#1c0640", stroke=PURPLE[4], stroke_width=2.4)
        parts.gift_box(d)
    with d.at(-16, -46):
        d.circle(0, 3, 35, fill=GREEN[4])
        d.circle(0, 0, 35, fill=d.down("#fff", GREEN[0]))
        d.circle(0, 0, 30, fill=d.down(GREEN[1], GREEN[2], GREEN[3]))
        for color, width, drop in ((GREEN[4], 13, 2), ("#fff", 9, 0)):
            d.path("M-14 1L-4 11L15 -10", fill="none", stroke=color, stroke_width=width, stroke_linecap="round", stroke_linejoin="round",
                   transform=f"translate(0 {drop})")


def too_late(d):
    """A parcel behind a clock."""
    d.shadow(0, 74, 96, 12)
    with d.at(-34, 4, 1.5):
        parts.gift(d)
    with d.at(48, 26):
        d.circle(0, 4, 47, fill=GOLD[4])
        d.circle(0, 0, 47, fill=d.down(GOLD[0], GOLD[1], GOLD[3]))
        d.circle(0, 0, 38, fill=BLUE[4])
        d.circle(0, 1, 36, fill=d.down("#fff", "#dbe8ff"))
        marks = "".join(f"M{30 * math.sin(a):.1f} {1 - 30 * math.cos(a):.1f}L{34 * math.sin(a):.1f} {1 - 34 * math.cos(a):.1f}"
                        for a in (math.radians(i * 30) for i in range(12)))
        d.path(marks, stroke=BLUE[4], stroke_width=3)
        d.path("M0 1L0 -23", stroke=BLUE[4], stroke_width=5.5, stroke_linecap="round")
        d.path("M0 1L-14 -8", stroke=RED[2], stroke_width=5.5, stroke_linecap="round")
        d.circle(0, 1, 5, fill=BLUE[4])


def on_cushion(part):
    d = Drawing(280, 190)
    d.ellipse(140, 95, 138, 92, fill=d.glow((0, "#c79bff", 0.55), (0.6, "#8634dc", 0.3), (1, "#8634dc", 0)))
    with d.at(140, 96):
        part(d)
    return d


# ---- What moves ----

def balloons():
    """Two bunches that tug at their strings, right and left of the middle."""
    folder = f"{PACKAGE}/spines/qiqiu"
    colors = {"red": RED, "blue": BLUE, "yellow": YELLOW, "green": GREEN, "pink": PINK}
    for name, shades in colors.items():
        d = Drawing(76, 190)
        d.path("M38 92Q30 130 40 150T36 188", fill="none", stroke="#fff", stroke_width=2, opacity=0.7)
        d.path("M32 94L38 84L44 94Z", fill=shades[3], stroke=shades[3], stroke_width=3, stroke_linejoin="round")
        d.path("M38 87C10 76 4 50 4 37A34 34 0 0 1 72 37C72 50 66 76 38 87Z", fill=d.glow((0, shades[0]), (0.3, shades[1]), (0.75, shades[2]), (1, shades[3]),
                                                                                    cx=0.36, cy=0.3, r=0.75), stroke=shades[4], stroke_width=1.4)
        d.path("M15 33Q17 16 32 12Q26 22 22 36Q16 40 15 33Z", fill="#fff", opacity=0.75)
        d.save(f"{folder}/{name}")
    bones, slots, moves = [], [], {}
    swell = [0.45, 0, 0.55, 1]
    bunch = [("green", 212, -22, 0.8, -8), ("blue", 330, -18, 0.85, 16), ("yellow", 244, 6, 0.95, -3), ("red", 300, 8, 1, 9), ("pink", 272, -18, 0.9, 3)]
    other = ("blue", "green", "pink", "yellow", "red")
    for side in (-1, 1):
        for i, (color, x, y, size, turn) in enumerate(bunch):
            name = f"{'left' if side < 0 else 'right'}{i + 1}"
            bones.append({"name": name, "at": [side * x, y], "rotation": side * turn, "scale": [size, size]})
            slots.append({"name": name, "bone": name, "image": other[i] if side < 0 else color})
            way, lean = (i * 7 + side) % 5 - 2 or 2, side * turn
            moves[name] = {"move": [[0, side * x, y, swell], [1.6 + 0.2 * i, side * x + way * 1.5, y + 9, swell], [4, side * x, y]],
                           "rotate": [[0, lean - 2.5, swell], [2 + 0.1 * i, lean + 2.5, swell], [4, lean - 2.5]]}
    save_skeleton(f"{folder}/spine", bones, slots, 4, moves)


def spurting_coins():
    """Coins that leap up from the middle and fall to both sides; they come out of the box behind its upper edge."""
    folder, seconds, life, steps = f"{PACKAGE}/spines/jinbi", 3, 1.3, 8
    d = Drawing(72, 72)
    with d.at(36, 36):
        parts.coin(d, False)
    d.save(f"{folder}/coin")
    bones, slots, moves, lights = [], [], {}, {}
    for i in range(16):
        name, start = f"coin{i + 1}", round(i * 0.1, 2)
        reach, height, size = ((i * 97) % 11 - 5) * 30 or 20, 85 + (i * 41) % 60, 0.5 + (i * 13) % 5 * 0.07
        path = [[round(start + life * k / steps, 3), round(reach * k / steps), round(4 * height * (k / steps) * (1 - k / steps))] for k in range(steps + 1)]
        bones.append({"name": name, "scale": [round(size, 2), round(size, 2)]})
        slots.append({"name": name, "bone": name, "image": "coin", "color": "#ffffff00"})
        moves[name] = {"move": path, "rotate": [[start, 0], [round(start + life, 2), 200 if reach > 0 else -200]]}
        lights[name] = {"color": [[start, "#ffffff00"], [round(start + 0.15, 2), "#ffffff"], [round(start + life - 0.3, 2), "#ffffff"],
                                  [round(start + life, 2), "#ffffff00"]]}
    save_skeleton(f"{folder}/spine", bones, slots, seconds, moves, lights)


def ribbons():
    """Paper that flutters down over the whole screen, 1560 x 720, once."""
    folder, seconds = "commonEffect/ribbons", 4
    strip = Drawing(18, 30)
    strip.rect(1, 1, 16, 28, 3, fill=strip.slant("#fff", "#e4e0ee", "#fff", "#cfc8de"))
    strip.save(f"{folder}/strip")
    curl = Drawing(30, 84)
    for x, color in ((2, "#b9b2cc"), (0, "#fff")):
        curl.path("M8 6Q30 16 14 28T12 50T16 78", fill="none", stroke=color, stroke_width=8, stroke_linecap="round", transform=f"translate({x} 0)")
    curl.save(f"{folder}/curl")
    dot = Drawing(22, 22)
    dot.path(star(11, 12, 10, 5), fill="#fff", stroke="#fff", stroke_width=2, stroke_linejoin="round")
    dot.save(f"{folder}/star")
    bones, slots, moves, lights = [], [], {}, {}
    colors = [PINK[1], YELLOW[1], GREEN[1], BLUE[1], PURPLE[1], RED[1]]
    seed = 11
    for i in range(60):
        seed = (seed * 1103515245 + 12345) % 2**31
        x, drift, start = (seed >> 4) % 1500 - 750, (seed >> 9) % 160 - 80, (seed >> 15) % 120 / 100
        name, color, fall = f"paper{i + 1}", colors[i % len(colors)], 1.9 + (seed >> 7) % 80 / 100
        end, turn = round(start + fall, 2), 260 if seed & 64 else -260
        image = ("strip", "curl", "strip", "star")[i % 4]
        bones.append({"name": name, "at": [x, 410]})
        slots.append({"name": name, "bone": name, "image": image, "color": color})
        moves[name] = {"move": [[start, x, 410], [round(start + fall / 3, 2), x + drift, 150], [round(start + fall * 2 / 3, 2), x - drift // 2, -130],
                                [end, x + drift, -410]],
                       "rotate": [[start, 0], [end, turn]]}
        if image == "strip":
            flips = [[round(start + fall * k / 6, 2), 1, (1, 0.15)[k % 2]] for k in range(7)]
            moves[name]["scale"] = flips
        lights[name] = {"color": [[start, color], [round(end - 0.4, 2), color], [end, color + "00"]]}
    save_skeleton(f"{folder}/spine", bones, slots, seconds, moves, lights)


def main():
    sheet = f"{PACKAGE}/textures"
    frame(160).save(f"{sheet}/system/common_tip_bg")
    popup_panel(80).save(f"{sheet}/system/common_tip_panel")
    on_light(190, 190, token, 1.05).save(f"{sheet}/system/token")
    on_light(230, 190, coupon, 1.1).save(f"{sheet}/system/coupon")
    on_light(190, 190, parcel).save(f"{sheet}/system/parcel")
    on_cushion(emptied).save(f"{sheet}/noreward/popup_img08")
    on_cushion(too_late).save(f"{sheet}/noreward/popup_img09")
    bonus = {"": "VIP BONUS", "_german": "VIP-BONUS", "_chinese": "VIP 加成", "_japanese": "VIPボーナス"}
    for suffix, letters in translated("Bold"):
        d = Drawing(math.ceil(letters.length(bonus[suffix], 26, 0.6)) + 14, 46)
        gilded(d, letters.word(bonus[suffix], d.width / 2, 21, 26, 0.6), 26, ("#fff", "#fff", "#ffd6f0", "#fff"), "#5a0a4a")
        d.save(f"{PACKAGE}{suffix}/textures/broadcast/img_mul")
    balloons()
    spurting_coins()
    ribbons()


if __name__ == "__main__":
    main()
