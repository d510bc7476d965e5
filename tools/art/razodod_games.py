#!/usr/bin/python3
"""Draws the three mini-games of Razodod Uzederezu: the gift boxes, the pick board and the climb to the top."""

import math
import random

import emblems
import parts
import studio
from drawing import Drawing, polygon, star
from emblems import ICONS
from palette import BLUE, BRONZE, EMERALD, GOLD, GRAY, GREEN, NIGHT, PINK, PURPLE, RED, SILVER, TEAL, YELLOW
from razodod_parts import CHEST, PACKAGE, PICK, PRIZE_COLORS, TOP, flame
from scenery import bulbs, rays
from skeletons import save_animations
from studio import SMOOTH

TIER_NAMES = ("MINI", "MINOR", "MAJOR", "MEGA", "GRAND")
TIER_SIGNS = (emblems.heart, lambda d, colors: emblems.solid(d, star(0, 3, 42, 21), colors), emblems.bolt,
              ICONS["diamond"], ICONS["crown"])
TIERS = list(zip(range(5, 0, -1), TIER_NAMES, PRIZE_COLORS))  # level, name, colours: the lowest first
WHITE = ("#fff", "#fff", "#f1ecff", "#d9d0f5", NIGHT[3])
WIN_WINDOW = (820, 440)


def save(drawing, package, name):
    drawing.save(f"{package}/textures/main/{name}")


def tier_sign(d, tier):
    """Heart, star, bolt, diamond or crown."""
    if tier < 3:
        TIER_SIGNS[tier](d, SILVER if tier else YELLOW)
    else:
        TIER_SIGNS[tier](d)


def slab(d, x, y, width, height, radius, colors, rim=GOLD, border=4):
    """A glossy plate in a metal rim."""
    d.rect(x, y, width, height, radius, fill=d.down(rim[0], rim[2], rim[3]), stroke=rim[4], stroke_width=2)
    x, y, width, height = x + border, y + border, width - 2 * border, height - 2 * border
    d.rect(x, y, width, height, radius - border, fill=d.down(*colors[1:4]), stroke=colors[4], stroke_width=1.5)
    d.rect(x + 4, y + 3, width - 8, min(height * 0.4, 34), radius - border - 3, fill=d.down((0, "#fff", 0.45), (1, "#fff", 0.03)))


def around(x, y, width, height, step):
    """Points along the edge of a box, clockwise."""
    across, down = round(width / step), round(height / step)
    top = [(x + width * i / across, y) for i in range(across)]
    right = [(x + width, y + height * i / down) for i in range(down)]
    return top + right + [(2 * x + width - px, 2 * y + height - py) for px, py in top + right]


def cabinet(width, height, colors):
    """The frame of a board, with bulbs."""
    d = Drawing(width, height)
    d.rect(6, 10, width - 12, height - 12, 34, fill="#000", opacity=0.35)
    d.rect(6, 4, width - 12, height - 12, 34, fill=d.slant(GOLD[0], GOLD[2], GOLD[3], GOLD[1], GOLD[3]), stroke=GOLD[4], stroke_width=3)
    d.rect(11, 9, width - 22, height - 22, 30, fill=d.down(colors[2], colors[3]), stroke=GOLD[4], stroke_width=1.5)
    d.rect(28, 26, width - 56, height - 56, 16, fill=d.glow(colors[3], colors[4], NIGHT[3], cy=0.35, r=0.85), stroke=GOLD[1], stroke_width=3)
    bulbs(d, around(20.0, 18.0, width - 40, height - 40, 44), 4.6)
    return d


def prize_row(width, name, colors):
    """A tier's name over the window for its amount."""
    d = Drawing(width, 98)
    slab(d, 2, 2, width - 4, 94, 20, colors)
    emblems.letters(d, name, width / 2, 27, 24, width - 60, WHITE[:4] + colors[4:])
    d.rect(12, 48, width - 24, 39, 14, fill=d.down(NIGHT[4], NIGHT[2]), stroke=colors[0], stroke_width=1.5)
    return d


def spark(size=48):
    d = Drawing(size, size)
    d.circle(size / 2, size / 2, size * 0.45, fill=d.glow((0, GOLD[0]), (0.35, GOLD[1], 0.6), (1, GOLD[2], 0)))
    parts.sparkle(d, size / 2, size / 2, size * 0.46)
    return d


def sunburst(size, colors=GOLD, opacity=0.95):
    d = Drawing(size, size)
    rays(d, size / 2, size / 2, size / 2, 14, colors[1], opacity)
    d.circle(size / 2, size / 2, size * 0.36, fill=d.glow((0, colors[0], opacity), (0.5, colors[1], opacity / 2), (1, colors[2], 0)))
    return d


def rigged(folder, pictures, shown, animations, scale=1):
    """A skeleton with a bone for each slot. shown: {slot: (picture, place)}, the one at the back first."""
    for name, picture in pictures.items():
        picture.save(f"{folder}/{name}")
    bones = [{"name": "root", "scale": [scale, scale]}] + [{"name": slot, "parent": "root", "at": list(at)} for slot, (_, at) in shown.items()]
    slots = [{"name": slot, "bone": slot, "image": image} for slot, (image, _) in shown.items()]
    save_animations(f"{folder}/spine", bones, slots, animations)


def turning(seconds, sectors=1):
    """Rays that end where they began."""
    return {"rotate": [[0, 0], [seconds, round(360 * sectors / 14, 2)]]}


def swelling(seconds, low, high):
    return {"scale": [[0, low, low, SMOOTH], [seconds / 2, high, high, SMOOTH], [seconds, low, low]]}


def heading(folder, width, height, ribbon):
    """Its words are a text of the layout."""
    studio.skeleton(folder, studio.title("", width, height, ribbon=ribbon), {"animation": ("breathe", 2)})


def row_lights(folder, widths):
    """A rim of light that flashes round the prize row of each level."""
    pictures, played = {}, {}
    for level, width in enumerate(widths, 1):
        d = pictures[f"rim{level}"] = Drawing(width + 36, 134)
        for reach in range(26, 0, -4):
            d.rect(20, 20, width - 4, 94, 20, fill="none", stroke=GOLD[1] if reach > 8 else "#fff", stroke_width=reach, opacity=0.14 if reach > 8 else 0.6)
        flash = [[0, "#ffffffff"], [0.3, "#ffffff50"], [0.6, "#ffffffff"]]
        played[f"animation{level}"] = (0.6, {}, {"rim": {"image": [[0, f"rim{level}"]], "color": flash}})
    rigged(folder, pictures, {"rim": ("rim1", (0, 0))}, played)


def running_lights(folder):
    """Lights that chase each other round a win window."""
    width, height = WIN_WINDOW[0] - 14, WIN_WINDOW[1] - 14
    places = around(-width / 2, -height / 2, width, height, 52)
    shown = {f"light{i}": ("light", (round(x), round(y))) for i, (x, y) in enumerate(places)}
    tracks = {name: swelling(0.8, *((0.35, 1) if i % 2 else (1, 0.35))) for i, name in enumerate(shown)}
    rigged(folder, {"light": spark()}, shown, {"animation": (0.8, tracks, {})})


def coin_fountain(folder):
    """Rays, and coins that leap out from behind a win window."""
    seconds, shown, tracks = 2.4, {"rays": ("rays", (0, 0))}, {}
    tracks["rays"] = turning(seconds) | {"scale": [[0, 3.4, 3.4]]}
    for i in range(18):
        side, start = (-1) ** i, round(i * 0.37 % 1.1, 2)
        reach, top, end = side * (470 + i * 53 % 170), 150 + i * 71 % 190, round(start + 1.3, 2)
        way = [[round(start + 1.3 * k / 8, 2), round(reach * (0.35 + 0.65 * k / 8)), round(top * (1 - (k / 3.2 - 1) ** 2))] for k in range(9)]
        shown[f"coin{i}"] = ("coin", (0, 0))
        tracks[f"coin{i}"] = {"move": way, "rotate": [[start, 0], [end, side * 300]], "scale": [[round(end - 0.25, 2), 1, 1], [end, 0, 0]]}
    rigged(folder, {"rays": sunburst(400, opacity=0.7), "coin": studio.icon(ICONS["coin"], 60)}, shown, {"animation": (seconds, tracks, {})})


def click_burst():
    shown, tracks = {"flash": ("flash", (0, 0))}, {"flash": {"scale": [[0, 0.3, 0.3], [0.15, 1.3, 1.3], [0.5, 0, 0]]}}
    for i in range(12):
        angle, reach = math.pi * i / 6, (125, 85)[i % 2]
        shown[f"spark{i}"] = ("spark", (0, 0))
        tracks[f"spark{i}"] = {"move": [[0, 0, 0, [0.1, 0.7, 0.4, 1]], [0.7, round(reach * math.cos(angle)), round(reach * math.sin(angle))]],
                               "scale": [[0, 0.4, 0.4], [0.3, 1.1, 1.1], [0.7, 0, 0]]}
    rigged(f"{PACKAGE}/spines/pick_bonus_click_1", {"flash": sunburst(180), "spark": spark()}, shown, {"animation": (0.7, tracks, {})})


# The gift boxes

GIFT_ROWS = (256, 243, 224, 212, 200)


def gift_cabinet():
    d = cabinet(1010, 530, PINK)
    for row in range(5):
        y = 120 + 88 * row
        d.rect(30, y - 60, 950, 60, fill=d.down((0, PINK[1], 0), (1, PINK[1], 0.22)))
        d.rect(30, y + 9, 950, 16, fill=d.down((0, "#000", 0.45), (1, "#000", 0)))
        d.rect(29, y, 952, 10, 3, fill=d.down(GOLD[0], GOLD[2], GOLD[3]), stroke=GOLD[4], stroke_width=1)
    return d


def open_gift():
    d = Drawing(130, 110)
    with d.at(65, 52, 1.05):
        parts.gift_box(d, BLUE, GOLD)
        d.ellipse(0, -8, 33, 7, fill=d.glow("#fff", GOLD[1], GOLD[3]))
    return d


def gift_game():
    studio.backdrop("pink", motifs=(ICONS["gift"], flame), floor=True).save(f"{CHEST}/nopack/ground")
    gift_cabinet().save(f"{CHEST}/nopack/cabinet")
    save(studio.icon(parts.gift, 92, BLUE, GOLD), CHEST, "box_use")
    gone = Drawing(92, 92)
    with gone.at(46, 46, 92 / 96, opacity=0.22):
        parts.gift(gone, NIGHT, GRAY)
    save(gone, CHEST, "box_add")

    texts, played = {}, {}
    for tier, (level, name, colors) in enumerate(TIERS):
        width = GIFT_ROWS[level - 1]
        save(prize_row(width, name, colors), CHEST, f"row{level}")
        save(Drawing(width, 98).rect(2, 2, width - 4, 94, 20, fill=NIGHT[4], opacity=0.68), CHEST, f"row{level}_out")
        save(studio.icon(emblems.medal, 78, PURPLE if tier == 4 else colors, lambda d, tier=tier: tier_sign(d, tier)), CHEST, f"reward{tier}")
        # The game enlarges the lower tiers' names more: here each is shrunk by as much.
        shrink = 1 / (1.2, 1.3, 1.5, 1.7, 1.9)[level - 1]
        texts[name.lower()] = studio.title(name, 170, 62, colors)
        played[f"animation{level}"] = (1, {"text": swelling(1, round(shrink, 3), round(shrink * 1.08, 3)) | {"move": [[0, 0, round(-30 * shrink)]]}},
                                       {"text": {"image": [[0, name.lower()]]}})
    rigged(f"{CHEST}/spines/gift_box_bonus_text", texts, {"text": ("mini", (0, 0))}, played)
    save(studio.icon(lambda d: emblems.solid(d, star(0, 0, 46, 14, 4, -45), RED), 70), CHEST, "cross")

    row_lights(f"{CHEST}/spines/gift_box_bonus_prize", GIFT_ROWS)
    running_lights(f"{CHEST}/spines/gift_box_bonus_frame")
    coin_fountain(f"{CHEST}/spines/gift_box_bonus_gold")
    heading(f"{CHEST}/spines/gift_box_bonus_title", 760, 130, BLUE)
    save(studio.hero(parts.gift, 300, 210, BLUE, GOLD), CHEST, "hero")
    twinkle = {"one": {"scale": [[0, 0, 0], [0.3, 0.9, 0.9], [0.7, 0, 0]], "rotate": [[0, 0], [0.7, 90]]},
               "two": {"scale": [[0.4, 0, 0], [0.7, 0.6, 0.6], [1.1, 0, 0]]}}
    rigged(f"{CHEST}/spines/gift_box_bonus_blink", {"spark": spark()}, {"one": ("spark", (-26, 20)), "two": ("spark", (24, -16))},
           {"animation": (2.2, twinkle, {})})
    rigged(f"{CHEST}/spines/gift_box_bonus_icon", {"rays": sunburst(260), "box": open_gift()},
           {"rays": ("rays", (0, 20)), "box": ("box", (0, 0))}, {"animation": (1, {"rays": turning(1)}, {})})


# The pick board

PICK_ROWS = (290, 276, 262, 245, 228)


def tile(size, tier=None):
    """Face-down without a tier."""
    d = Drawing(size, size)
    with d.at(size / 2, size / 2, size / 92):
        d.rect(-43, -39, 86, 83, 16, fill="#000", opacity=0.4)
        if tier is None:
            slab(d, -43, -43, 86, 83, 16, RED)
            d.path(star(0, -2, 35, 27, 12), fill=RED[4], opacity=0.3)
            emblems.letters(d, "?", 0, -2, 44)
        else:
            slab(d, -43, -43, 86, 83, 16, PRIZE_COLORS[tier], SILVER)
            with d.at(0, -12, 0.52):
                tier_sign(d, tier)
            emblems.letters(d, TIER_NAMES[tier], 0, 23, 15, 68, WHITE)
    return d


def pick_game():
    studio.backdrop("purple", motifs=(ICONS["cards"], flame), floor=True).save(f"{PICK}/nopack/ground")
    cabinet(850, 546, PURPLE).save(f"{PICK}/nopack/cabinet")
    save(tile(184), PICK, "icon0")
    pictures, played = {"rays": sunburst(280)}, {}
    for tier, (level, name, colors) in enumerate(TIERS):
        save(tile(184, tier), PICK, f"icon{tier + 1}")
        save(prize_row(PICK_ROWS[level - 1], name, colors), PICK, f"row{level}")
        pictures[name.lower()] = tile(150, tier)
        flip = [[0, 0.6, 0.6, SMOOTH], [0.15, 0, 0.8, SMOOTH], [0.4, 1.05, 1.05, SMOOTH], [0.6, 0.9, 0.9], [1.1, 0.9, 0.9, SMOOTH], [1.4, 0.66, 0.66]]
        played[f"animation1_{level}"] = (1.4, {"tile": {"scale": flip}, "rays": turning(1.4, 2) | {"scale": [[0, 0, 0], [0.4, 1.1, 1.1], [1.4, 0.7, 0.7]]}},
                                         {"tile": {"image": [[0, name.lower()]]}})
    rigged(f"{PICK}/spines/pick_bonus_click_2", pictures, {"rays": ("rays", (0, 0)), "tile": ("mini", (0, 0))}, played)

    counter = Drawing(290, 76)
    slab(counter, 2, 2, 286, 72, 34, NIGHT)
    save(counter, PICK, "counter")
    save(studio.hero(ICONS["bag"], 300, 210), PICK, "hero")
    row_lights(f"{PICK}/spines/pick_bonus_prize", PICK_ROWS)
    running_lights(f"{PICK}/spines/pick_bonus_frame")
    coin_fountain(f"{PICK}/spines/pick_bonus_gold")
    heading(f"{PICK}/spines/pick_bonus_take", 740, 120, PINK)
    heading(f"{PICK}/spines/pick_bonus_reward", 640, 124, PINK)


# The climb

ROCK = ("#f7cfa0", "#c98d63", "#96604a", "#5d3a3f", "#2c1b30")
PIPS = {1: [(0, 0)], 2: [(-1, -1), (1, 1)], 4: [(-1, -1), (1, 1), (-1, 1), (1, -1)]}
PIPS |= {3: PIPS[1] + PIPS[2], 5: PIPS[1] + PIPS[4], 6: PIPS[4] + [(-1, 0), (1, 0)]}


def cloud(d, x, y, scale, opacity):
    with d.at(x, y, scale, opacity=opacity):
        d.path("M-90 20Q-112 20 -110 2Q-106 -16 -82 -12Q-78 -44 -42 -38Q-24 -70 14 -54Q40 -52 46 -26Q78 -36 86 -8Q112 -8 110 8Q108 20 90 20Z",
               fill=d.down("#fff", "#fff", "#cfe6ff"))


def sky():
    d, chance = Drawing(1560, 720), random.Random(4)
    d.rect(0, 0, 1560, 720, fill=d.down("#1558c4", "#35a6f2", "#a9e6ff", "#ffe9c0"))
    rays(d, 1230, 200, 1000, 16, "#fff", 0.3)
    d.circle(1230, 200, 260, fill=d.glow((0, "#fffbd0", 0.95), (0.3, "#fff3b0", 0.5), (1, "#fff3b0", 0)))
    for base, tall, color in ((520, 230, "#86b6ea"), (640, 190, "#5f92d6")):
        for x in range(-40, 1700, 230):
            peak, high = x + chance.randint(-50, 50), tall * chance.uniform(0.6, 1)
            top = base - high
            d.path(polygon([(peak - 330, base + 200), (peak, top), (peak + 330, base + 200)]), fill=d.down(color, "#c6e6ff"))
            side = 330 * 48 / (high + 200)
            d.path(polygon([(peak, top), (peak + side, top + 48), (peak + 14, top + 36), (peak, top + 56), (peak - 16, top + 38), (peak - side, top + 48)]),
                   fill="#fff", opacity=0.85)
    for x, y, scale, opacity in ((130, 300, 1, 0.8), (760, 90, 0.8, 0.7), (1450, 330, 0.9, 0.85), (1330, 690, 1.9, 1), (1520, 640, 1.5, 0.95)):
        cloud(d, x, y, scale, opacity)
    return d


def cliff():
    """The stairs of rock. Its upper left corner lies at (-900, 200) of the ladder; the token stands 44 above a step."""
    d, chance = Drawing(1460, 740), random.Random(7)
    for step in range(13):
        x, top = 363 + 85 * step, 410 - 29 * step
        left, right = (x - 43 if step else 0), x + 43
        foot = right - 60 if step == 12 else right
        d.path(polygon([(left, top), (right, top), (right, top + 110), (foot, top + 330), (foot, 740), (left, 740)]), stroke=ROCK[4], stroke_width=2,
               fill=d.down(ROCK[1], ROCK[2], ROCK[3], ROCK[4]))
        d.rect(left + 2, top, 12, 740 - top, fill=d.down((0, ROCK[0], 0.5), (0.7, ROCK[0], 0)))
        if step % 2:
            d.rect(left, top, 85, 740 - top, fill="#000", opacity=0.09)
        for y in range(top + 95, 730, 58):
            start = left + chance.randint(8, 30) if step else chance.randint(150, 340)
            if step < 12 or y < top + 200:
                d.path(f"M{start} {y + chance.randint(-14, 14)}l16 5l14 -6l12 4", fill="none", stroke=ROCK[4], stroke_width=3, stroke_linecap="round", opacity=0.35)
        grass = GOLD if step == 12 else GREEN
        tufts = "q-7.5 14 -15 0" * round((right - left + 4) / 15)
        d.path(f"M{left - 2} {top - 2}q0 -8 8 -8H{right - 6}q8 0 8 8v10{tufts}Z", fill=d.down(*grass[:4]), stroke=grass[4], stroke_width=2, stroke_linejoin="round")
    for x, y, scale in ((70, 404, 1.2), (170, 404, 0.9), (262, 404, 1.1)):
        with d.at(x, y, scale):
            d.rect(-5, -16, 10, 16, fill=BRONZE[3])
            for tier in range(3):
                emblems.solid(d, polygon([(-34 + tier * 7, -14 - tier * 24), (0, -56 - tier * 22), (34 - tier * 7, -14 - tier * 24)]), EMERALD, 3)
    emblems.letters(d, "START", 352, 456, 20, 80, WHITE)
    for x, y, scale in ((620, 640, 1.5), (900, 700, 1.8), (1330, 690, 1.3), (250, 720, 1.7)):
        cloud(d, x, y, scale, 0.92)
    return d


def dice_face(pips):
    d = Drawing(136, 140)
    d.rect(8, 16, 120, 118, 28, fill=d.down(SILVER[2], SILVER[3]), stroke=SILVER[4], stroke_width=3)
    d.rect(8, 4, 120, 116, 28, fill=d.glow("#fff", "#fff", SILVER[1], cx=0.35, cy=0.3, r=0.9), stroke=SILVER[4], stroke_width=3)
    for x, y in PIPS[pips]:
        d.circle(68 + 31 * x, 62 + 31 * y, 19 if pips == 1 else 12, fill=d.glow(RED[1], RED[2], RED[3], cy=0.7, r=0.7), stroke=RED[4], stroke_width=1.5)
    return d


def dice():
    tumble, settle = round(43 / 30, 3), round(22 / 30, 3)
    still = {"move": [[0, 0, 0]], "rotate": [[0, 0]], "scale": [[0, 1, 1]]}
    rise, drop = [0.2, 0.7, 0.5, 1], [0.5, 0, 0.8, 0.3]
    flight = {"move": [[0, 0, 0, rise], [0.45, -30, 150, drop], [0.85, 10, 0, rise], [1.15, 16, 70, drop], [tumble, 0, 0]], "rotate": [[0, 0], [tumble, 1080]]}
    faces = [[round(i * 0.09, 2), f"face{(3, 5, 1, 4, 6, 2)[i % 6]}"] for i in range(16)]
    played = {"animation7": (tumble, {"dice": still | flight}, {"dice": {"image": faces}})}
    for pips in PIPS:
        face = {"dice": {"image": [[0, f"face{pips}"]]}}
        bounce = {"move": [[0, 0, 0, rise], [0.18, 0, 26, drop], [0.36, 0, 0]], "rotate": [[0, 0], [0.18, 20], [0.4, -9], [settle, 0]],
                  "scale": [[0.36, 1, 1, SMOOTH], [0.55, 1.2, 1.2, SMOOTH], [settle, 1, 1]]}
        played[f"animation{pips}_1"] = (settle, {"dice": bounce}, face)
        played[f"animation{pips}_2"] = (1.6, {"dice": still | swelling(1.6, 1, 1.05)}, face)
    rigged(f"{TOP}/spines/reach_the_top_dice", {f"face{pips}": dice_face(pips) for pips in PIPS}, {"dice": ("face6", (0, 0))}, played)


def bubble(name, width, height, tail, colors):
    """A sign whose tail points down, at `tail` from its left edge."""
    d = Drawing(width, height + 36)
    emblems.solid(d, f"M{tail - 14} {height + 10}h28l-14 20Z", GOLD, 3)
    slab(d, 2, 18, width - 4, height, 20, colors)
    studio.skeleton(f"{TOP}/spines/{name}", d, {"animation": ("float", 1.8)}, slots={"label1": (0, 0)})


def token():
    """A pin; the player's picture lies 9 above its middle."""
    d = Drawing(96, 108)
    emblems.solid(d, "M20 74L48 100L76 74Z", GOLD, 4)
    d.circle(48, 45, 42, fill=d.down(GOLD[0], GOLD[2], GOLD[3]), stroke=GOLD[4], stroke_width=3)
    return d


def round_plate(size, colors, rim):
    d = Drawing(size, size)
    slab(d, 2, 2, size - 4, size - 4, size / 2 - 2, colors, rim, 3)
    return d


def halo(colors):
    """Tall enough for a multiplier at rest and a raised one."""
    d = Drawing(120, 160)
    return d.ellipse(60, 80, 58, 78, fill=d.glow((0, colors[2], 0.9), (0.55, colors[2], 0.6), (1, colors[1], 0)))


def climb_game():
    sky().save(f"{TOP}/nopack/ground")
    cliff().save(f"{TOP}/nopack/cliff")
    save(token(), TOP, "head_board")
    save(round_plate(54, NIGHT, BRONZE), TOP, "number")
    save(round_plate(60, RED, GOLD), TOP, "number_lit")
    start = Drawing(340, 104)
    slab(start, 2, 2, 336, 100, 26, PURPLE)
    start.rect(14, 44, 312, 48, 18, fill=start.down(NIGHT[4], NIGHT[2]), stroke=PURPLE[0], stroke_width=1.5)
    save(start, TOP, "start_prize")
    tray = Drawing(230, 220)
    slab(tray, 2, 2, 226, 216, 40, TEAL, GOLD, 6)
    tray.rect(18, 16, 194, 146, 28, fill=tray.glow(TEAL[3], TEAL[4], r=0.75), stroke=TEAL[0], stroke_width=2)
    tray.rect(30, 168, 170, 38, 19, fill=NIGHT[3], stroke=TEAL[0], stroke_width=1.5)
    save(tray, TOP, "tray")
    heap = Drawing(360, 110)
    with heap.at(180, 98, 0.8):
        parts.heap(heap, 400, 3)
    save(heap, TOP, "heap")

    dice()
    bubble("reach_the_top_tip", 250, 84, 205, RED)
    bubble("reach_the_top_tip2", 190, 56, 95, BLUE)
    running_lights(f"{TOP}/spines/reach_the_top_frame")
    coin_fountain(f"{TOP}/spines/reach_the_top_bg")
    pictures = {"rays": sunburst(190), "top": halo(RED), "step": halo(PINK)}
    played = {name: (1, {"rays": turning(1)}, {"halo": {"image": [[0, image]]}}) for name, image in (("animation1", "top"), ("animation2", "step"))}
    rigged(f"{TOP}/spines/reach_the_top_times_2", pictures, {"rays": ("rays", (0, 0)), "halo": ("step", (0, 0))}, played)


click_burst()
gift_game()
pick_game()
climb_game()
