"""The daily slot: a sapphire machine and a golden one, their paytable, multipliers and lights."""

import math

import emblems
import parts
import studio
from drawing import Drawing, star
from palette import BLUE, EMERALD, GOLD, GREEN, PINK, PURPLE, RED, SILVER
from scenery import bulbs, rays
from skeletons import save_animations
from slot_parts import opening
from wheel_parts import (RUBY, SAPPHIRE, SMOOTH, SYMBOLS, centred, gold_box, logo, row_of_bulbs, stage, words)

MAIN, SPINES = "wheel/textures/main", "wheel/spines"
REELS = (-194, 0, 194)
# Around the middle of the reels, y downwards.
MARQUEE = "M-330 -190V-250Q-330 -290 -280 -306Q0 -420 280 -306Q330 -290 330 -250V-190Z"
LINES = ("diamond " * 3, "crown " * 3, "red_seven " * 3, "blue_seven " * 3, "red_seven blue_seven red_seven", "bar3 " * 3, "bar2 " * 3,
         "bar1 " * 3, "bar1 bar2 bar3", "bell " * 3, "plum " * 3, "cherry " * 3)


def lamp_places():
    arch = []
    for i in range(15):
        t = i / 14
        arch.append((round(-272 + 544 * t, 1), round(-292 - 216 * t * (1 - t), 1)))
    side = [(324, y) for y in range(-150, 170, 44)]
    return [(-x, y) for x, y in reversed(side)] + [(-312, -214), (-308, -258)] + arch + [(308, -258), (312, -214)] + side


def cabinet(d, colors, body):
    """Stands behind the reels."""
    d.shadow(0, 318, 400, 26)
    d.path(MARQUEE, fill=GOLD[4], stroke=GOLD[4], stroke_width=20, stroke_linejoin="round")
    d.path(MARQUEE, fill=d.glow(colors[1], colors[2], colors[4], cy=0.75, r=0.7), stroke=d.down(GOLD[0], GOLD[2], GOLD[3]), stroke_width=14, stroke_linejoin="round")
    with d.group(clip_path=d.clip(f'<path d="{MARQUEE}"/>')):
        rays(d, 0, -200, 340, 30, colors[0], 0.55)
    d.rect(350, -44, 34, 120, 12, fill=d.down(GOLD[3], GOLD[0], GOLD[2], GOLD[4]), stroke=GOLD[4], stroke_width=3)
    gold_box(d, -354, -196, 708, 410, 40, d.across(body[3], body[1], body[2], body[2], body[1], body[3]), 10)
    for x in REELS:
        d.rect(x - 97, -164, 194, 328, fill=d.down("#6d6880", "#e4e0ee", "#fff", "#fff", "#e4e0ee", "#6d6880"))
    deck = "M-346 196H346L382 290Q386 316 358 316H-358Q-386 316 -382 290Z"
    d.path(deck, fill=GOLD[4], stroke=GOLD[4], stroke_width=14, stroke_linejoin="round")
    d.path(deck, fill=d.down(colors[1], colors[2], colors[3], colors[4]), stroke=d.down(GOLD[0], GOLD[2], GOLD[3]), stroke_width=9, stroke_linejoin="round")
    d.path("M-338 204H338L350 236H-350Z", fill="#fff", opacity=0.16)
    for way in (-1, 1):
        for x, size in ((250, 0.8), (312, 0.58)):
            with d.at(way * x, 258, size):
                parts.gold_star(d)
    bulbs(d, lamp_places(), 7)


def glass(d, colors):
    """Lies over the reels."""
    d.rect(-291, -164, 582, 328, fill=d.down((0, "#05021a", 0.75), (0.24, "#05021a", 0), (0.76, "#05021a", 0), (1, "#05021a", 0.75)))
    for x in (-97, 97):
        d.rect(x - 5, -164, 10, 328, fill=d.across(GOLD[4], GOLD[0], GOLD[2], GOLD[4]))
    with d.group(filter=d.relief(2.5, 0.9)):
        d.path(opening((-304, -177, 608, 354, 26), (-288, -161, 576, 322, 14)), fill=d.down(GOLD[1], GOLD[2], GOLD[3], GOLD[2]), stroke=GOLD[4], stroke_width=2)
    for way in (-1, 1):
        emblems.solid(d, f"M{way * 304} -22L{way * 272} 0L{way * 304} 22Z", colors)


def paytable(d, colors):
    """The rows' middles are those of the layout's anchors."""
    gold_box(d, -184, -246, 368, 500, 24, d.down(colors[3], colors[4]), 8)
    shade = d.down((0, colors[2], 0.85), (1, colors[3], 0.5))
    for y in (-204, -144, -84):
        d.rect(-170, y - 28, 340, 56, 12, fill=shade, stroke=GOLD[2], stroke_width=1.5)
    for y in (-24, 36, 96, 156, 214):
        for x in (-170, 2):
            d.rect(x, y - 27, 168, 54, 12, fill=shade, stroke=colors[1], stroke_width=1, stroke_opacity=0.6)


def jackpot_plate(d, colors):
    gold_box(d, -184, -66, 368, 140, 30, d.glow(colors[1], colors[2], colors[4], cy=0.2, r=0.8), 8)
    d.rect(-140, 8, 280, 52, 16, fill=d.down("#000", colors[4]), stroke=GOLD[2], stroke_width=2.5)
    for x in (-158, 158):
        bulbs(d, [(x, 18), (x, 46)], 5)
    words(d, "JACKPOT", -54, 42, 290)
    line(d, "jackpot " * 3, 0.2, 44, -11)


def line(d, names, scale, step, y=0):
    for index, name in enumerate(names.split()):
        d.put(d.stamp(SYMBOLS[name]), (index - 1) * step, y, scale)


def button(d, width, colors):
    gold_box(d, -width / 2, -50, width, 100, 50, d.down(colors[0], colors[1], colors[2], colors[3]), 8)
    d.rect(-width / 2 + 34, -37, width - 68, 26, 13, fill=d.down((0, "#fff", 0.6), (1, "#fff", 0.05)))


def multiplier_plate(d, colors, part):
    """560 x 300; the words come from the layout."""
    gold_box(d, -190, -92, 460, 184, 44, d.glow(colors[1], colors[2], colors[4], cy=0.3, r=0.8), 9)
    for y in (-87, 87):
        row_of_bulbs(d, -90, 230, y, 9, 4.5)
    d.circle(-180, 0, 96, fill=d.down(GOLD[0], GOLD[2], GOLD[3]), stroke=GOLD[4], stroke_width=4)
    d.circle(-180, 0, 84, fill=d.glow(colors[2], colors[4]), stroke=GOLD[4], stroke_width=2)
    if part:
        with d.at(-180, 0, 1.5):
            part(d)


def burst(d, colors):
    d.path(star(0, 0, 190, 152, 18), fill=d.down(GOLD[0], GOLD[2], GOLD[3]), stroke=GOLD[4], stroke_width=5, stroke_linejoin="round")
    d.circle(0, 0, 142, fill=d.glow(colors[1], colors[2], colors[4]), stroke=GOLD[4], stroke_width=4)
    bulbs(d, [(round(151 * math.sin(i * math.pi / 9), 1), round(151 * math.cos(i * math.pi / 9), 1)) for i in range(18)], 5.5)


def win_plate(d, colors):
    gold_box(d, -440, -72, 880, 144, 72, d.down(colors[4], colors[3], colors[2]), 10)
    for y in (-67, 67):
        row_of_bulbs(d, -360, 360, y, 17)
    with d.at(-372, 0, 1.5):
        parts.coin(d)


def win_title(d):
    """Its words are a text of the layout."""
    with d.at(0, 118):
        parts.heap(d, 640, 6, 5)
    for x, turn, name in ((-200, -16, "red_seven"), (200, 16, "diamond"), (0, 0, "crown")):
        with d.at(x, -84 if x else -104, 0.75, turn):
            SYMBOLS[name](d)


def hammer(d):
    with d.at(0, 0, 1, 35):
        emblems.solid(d, "M-6 -14H6V44H-6Z", RED)
        emblems.solid(d, "M-30 -40H30V-10H-30Z", GOLD)


def video(d):
    emblems.solid(d, "M-40 -30H40V30H-40Z", SILVER, 7)
    emblems.solid(d, "M-12 -17L18 0L-12 17Z", RED, 3)


def offer_hall():
    d = studio.backdrop("red", 820, 560, floor=True)
    for x, turn, name in ((92, -14, "red_seven"), (728, 14, "diamond")):
        with d.at(x, 440, 0.8, turn):
            SYMBOLS[name](d)
    gold_box(d, 130, 262, 560, 88, 30, d.down("#000", RUBY[3]), 6)
    return d


# ---- Skeletons ----

def pulse(seconds, low="#ffffff55", high="#ffffffff"):
    return {"color": [[0, low, SMOOTH], [seconds / 2, high, SMOOTH], [seconds, low]]}


def light_frame(width, height, radius, colors=GOLD):
    def draw(d):
        box = (-width / 2, -height / 2, width, height, radius)
        d.rect(*box, fill=colors[1], opacity=0.16)
        with d.group(filter=d.blur(6)):
            d.rect(*box, fill="none", stroke=colors[2], stroke_width=16)
        d.rect(*box, fill="none", stroke=colors[1], stroke_width=7)
        d.rect(*box, fill="none", stroke="#fff", stroke_width=2.5)
    return centred(width + 44, height + 44, draw)


def frames(name, animations):
    """A light that pulses. An animation is (picture's name, picture, x, seconds)."""
    played = {}
    for animation, (image, picture, x, seconds) in animations.items():
        picture.save(f"{SPINES}/{name}/{image}")
        played[animation] = (seconds, {"light": {"move": [[0, x, 0]]}}, {"light": {"image": [[0, image]], **pulse(seconds, "#ffffff80")}})
    save_animations(f"{SPINES}/{name}/spine", [{"name": "light"}], [{"name": "light", "bone": "light"}], played)


def lever(name, colors):
    def arm(d):
        d.rect(-8, -90, 16, 180, 8, fill=d.across(SILVER[3], SILVER[0], SILVER[2], SILVER[4]), stroke=SILVER[4], stroke_width=2)

    def knob(d):
        d.circle(0, 0, 32, fill=d.glow(colors[0], colors[2], colors[4], cx=0.35, cy=0.3, r=0.8), stroke=colors[4], stroke_width=3)
        d.ellipse(-10, -14, 10, 6, fill="#fff", opacity=0.8)

    def hub(d):
        d.rect(-22, -30, 44, 60, 14, fill=d.down(GOLD[3], GOLD[0], GOLD[2], GOLD[4]), stroke=GOLD[4], stroke_width=3)

    for image, size, draw in (("arm", (24, 188), arm), ("knob", (72, 72), knob), ("hub", (52, 68), hub)):
        centred(*size, draw).save(f"{SPINES}/{name}/{image}")
    bones = [{"name": "hub"}, {"name": "pivot"}, {"name": "arm", "parent": "pivot", "at": [0, 90]}, {"name": "knob", "at": [0, 185]}]
    slots = [{"name": image, "bone": image, "image": image} for image in ("hub", "arm", "knob")]
    idle = {"knob": {"scale": [[0, 1, 1, SMOOTH], [0.8, 1.08, 1.08, SMOOTH], [1.6, 1, 1]]}}
    pull = {"pivot": {"scale": [[0, 1, 1, SMOOTH], [0.25, 1, -0.7, SMOOTH], [0.7, 1, 1]]},
            "knob": {"move": [[0, 0, 185, SMOOTH], [0.25, 0, -130, SMOOTH], [0.7, 0, 185]], "scale": [[0, 1, 1], [0.25, 1.3, 1.3], [0.7, 1, 1]]}}
    save_animations(f"{SPINES}/{name}/spine", bones, slots, {"animation1": (1.6, idle, {}), "animation2": (0.7, pull, {})})


def glint(size):
    def draw(d):
        d.circle(0, 0, size / 2, fill=d.glow((0, "#fff"), (0.3, GOLD[1], 0.7), (1, GOLD[2], 0)))
        parts.sparkle(d, 0, 0, size * 0.45)
    return centred(size, size, draw)


def twinkles(name, places, size, seconds, phases):
    """Lights that come on in turn."""
    glint(size).save(f"{SPINES}/{name}/glint")
    bones = [{"name": f"l{i}", "at": [x, -y]} for i, (x, y) in enumerate(places)]
    slots = [{"name": bone["name"], "bone": bone["name"], "image": "glint", "blend": "add"} for bone in bones]
    tracks = {}
    for i, bone in enumerate(bones):
        levels = [max(0, 255 - 170 * ((step - i) % phases)) for step in range(phases + 1)]
        tracks[bone["name"]] = {"color": [[round(seconds * step / phases, 3), f"#ffffff{level:02x}"] for step, level in enumerate(levels)]}
    save_animations(f"{SPINES}/{name}/spine", bones, slots, {"animation": (seconds, {}, tracks)})


def flash(name, width):
    glint(96).save(f"{SPINES}/{name}/glint")
    grow = {"light": {"scale": [[0, 0.2, 0.2, SMOOTH], [0.2, width / 96, 1, SMOOTH], [0.55, width / 70, 0]]}}
    save_animations(f"{SPINES}/{name}/spine", [{"name": "light"}], [{"name": "light", "bone": "light", "image": "glint", "blend": "add"}],
                    {"animation": (0.55, grow, {})})


def coin_fountain():
    seconds, count = 2.0, 20
    centred(76, 76, parts.coin).save(f"{SPINES}/coins/coin")
    bones, tracks = [], {}
    for i in range(count):
        reach, height = (260 + i * 53 % 330) * (1 if i % 2 else -1), 220 + i * 71 % 170
        keys, sizes = [], []
        for step in range(count + 1):
            t = (step + i * 7) % count / count
            way = "step" if (step + i * 7) % count == count - 1 else None
            time = round(seconds * step / count, 2)
            keys.append([time, round(reach * t), round(height * 4 * t * (1 - t) - 330 * t ** 3)] + ([way] if way else []))
            size = round(min(1, 8 * t, 5 * (0.95 - t)), 2)
            sizes.append([time, round(size * (0.35 + 0.65 * abs(math.cos(t * 9 + i))), 2), size])
        bones.append({"name": f"c{i}"})
        tracks[f"c{i}"] = {"move": keys, "scale": sizes}
    slots = [{"name": bone["name"], "bone": bone["name"], "image": "coin"} for bone in bones]
    save_animations(f"{SPINES}/coins/spine", bones, slots, {"animation2": (seconds, tracks, {})})


def sale_mark(d):
    d.path(star(0, 0, 46, 37, 14), fill=d.down(RED[1], RED[3]), stroke=GOLD[1], stroke_width=3, stroke_linejoin="round")
    with d.at(0, 0, 1, -14):
        emblems.letters(d, "SALE", 0, 0, 20, 62)


def skeletons():
    for name, is_deluxe in (("logo_normal", False), ("logo_deluxe", True)):
        studio.skeleton(f"{SPINES}/{name}", centred(520, 170, logo, is_deluxe), {"animation": ("breathe", 2.4)})
    lever("pull_normal", RED)
    lever("pull_deluxe", EMERALD)
    twinkles("machine_normal", lamp_places(), 44, 1.2, 3)
    twinkles("machine_deluxe", lamp_places(), 50, 0.7, 3)
    twinkles("machine_deluxe_2", [(-340, -186), (250, 250), (330, -280), (-310, 256), (120, -350), (344, 190), (-200, -330)], 110, 2.8, 7)
    frames("spin_normal", {"animation": ("glow", light_frame(320, 100, 50, GREEN), 0, 1.0)})
    frames("spin_deluxe", {"animation": ("glow", light_frame(380, 100, 50), 0, 1.0)})
    frames("reel", {"animation1": ("tall", light_frame(184, 320, 14, PINK), 0, 0.3), "animation2": ("cell", light_frame(182, 160, 18), 0, 0.7)})
    half = light_frame(168, 54, 12)
    frames("paytable", {"animation1": ("jackpot", light_frame(364, 138, 30), 0, 0.5), "animation2": ("wide", light_frame(340, 56, 12), 0, 0.6),
                        "animation3": ("half", half, -86, 0.6), "animation4": ("half", half, 86, 0.6)})
    studio.skeleton(f"{SPINES}/light", centred(560, 560, rays, 0, 0, 280, 14, GOLD[0], 1), {"animation": ("turn", 10)})
    studio.skeleton(f"{SPINES}/marked", centred(100, 100, sale_mark), {"animation": ("breathe", 0.9)})
    flash("jackpot_change", 380)
    flash("coin_change", 120)
    coin_fountain()


def main():
    for name, draw in SYMBOLS.items():
        centred(190, 160, draw, scale=0.92).save(f"wheel/images/{name}")
    for form, colors, body in (("normal", SAPPHIRE, SAPPHIRE), ("gold", RUBY, (GOLD[0], GOLD[1], GOLD[2], GOLD[3], GOLD[4]))):
        stage(PURPLE[:2] + ("#5a22b8", "#2a0c6e", "#0d0330") if form == "normal" else RUBY, 920).save(f"wheel/nopack/bg_{form}")
        centred(820, 760, cabinet, colors, body).save(f"wheel/nopack/cabinet_{form}")
        centred(630, 370, glass, RED if form == "normal" else EMERALD).save(f"{MAIN}/glass_{form}")
        centred(380, 524, paytable, colors).save(f"{MAIN}/paytable_{form}")
        centred(380, 180, jackpot_plate, colors).save(f"{MAIN}/jackpot_{form}")
        centred(900, 170, win_plate, colors).save(f"{MAIN}/win_plate_{form}")
        centred(740, 340, win_title).save(f"wheel/nopack/win_title_{form}")
        centred(96, 44, lambda d: d.rect(-43, -17, 86, 34, 9, fill=d.down(colors[1], colors[3]), stroke=GOLD[2], stroke_width=2)).save(f"{MAIN}/any_{form}")
    for row, names in enumerate(LINES, 1):
        is_wide = row <= 3
        centred(*((190, 60) if is_wide else (104, 48)), line, names, *((0.34, 58) if is_wide else (0.2, 31))).save(f"{MAIN}/line{row}")
    centred(332, 116, button, 320, GREEN).save(f"{MAIN}/btn_spin")
    centred(392, 116, button, 380, GREEN).save(f"{MAIN}/btn_green")
    centred(392, 116, button, 380, BLUE).save(f"{MAIN}/btn_blue")
    for name, colors, part in (("blast", PURPLE, emblems.bolt), ("lounge", EMERALD, emblems.crown), ("tour", RED, emblems.ICONS["trophy"]), ("vip", PINK, None)):
        centred(570, 210, multiplier_plate, colors, part).save(f"{MAIN}/mul_{name}")
    centred(400, 400, burst, RUBY).save(f"{MAIN}/burst_deluxe")
    centred(400, 400, burst, BLUE).save(f"{MAIN}/burst_spin")
    studio.icon(hammer, 100).save(f"{MAIN}/hammer")
    studio.icon(video, 64).save(f"{MAIN}/video")
    offer_hall().save("wheel/nopack/offer")
    skeletons()


if __name__ == "__main__":
    main()
