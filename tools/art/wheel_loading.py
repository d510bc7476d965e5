"""The loading screens of the daily slot and the pachinko, and the sale of slot blast."""

import emblems
import parts
import studio
from lettering import translated
from palette import BLUE, GOLD, GREEN, PINK, PURPLE, RED, TEAL
from scenery import bulbs, rays
from wheel_parts import RUBY, SAPPHIRE, SYMBOLS, centred, gold_box, loading_bar, loading_track, logo, row_of_bulbs, stage, words


def three_reels(d, colors, names):
    gold_box(d, -316, -116, 632, 232, 40, d.down(colors[1], colors[2], colors[3]), 9)
    for y in (-96, 96):
        row_of_bulbs(d, -270, 270, y, 13, 5.5)
    for x, name in zip((-192, 0, 192), names):
        d.rect(x - 92, -82, 184, 164, 14, fill=d.down("#9a94ac", "#fff", "#fff", "#9a94ac"), stroke=GOLD[4], stroke_width=3)
        with d.at(x, 0, 0.88):
            SYMBOLS[name](d)


def slot_scene(d, is_special, *names):
    rays(d, 0, 0, 280, 18, GOLD[0], 0.8)
    with d.at(0, 250):
        parts.heap(d, 860, 6, 4)
    with d.at(0, 50):
        three_reels(d, RUBY if is_special else SAPPHIRE, ["diamond" if is_special else "red_seven"] * 3)
    with d.at(0, -146, 1.3):
        logo(d, False, *names)


def pachinko_scene(d, colors):
    gold_box(d, -250, -190, 500, 430, 90, d.glow(colors[2], colors[3], colors[4]), 12)
    bulbs(d, [(x * 56 + row % 2 * 28 - 196, row * 46 - 90) for row in range(6) for x in range(8 - row % 2)], 5)
    for index, family in enumerate((RED, BLUE, GOLD, BLUE, RED)):
        d.rect(index * 80 - 196, 172, 72, 44, 10, fill=d.down(family[1], family[3]), stroke=family[4], stroke_width=3)
    for x, y in ((-112, -66), (56, 22), (-28, 116)):
        with d.at(x, y, 0.62):
            parts.coin(d)
    words(d, "PACHINKO", -184, 82, 660, colors)


def dot(d):
    d.circle(0, 0, 3, fill="#fff")


def sale_hall():
    d = studio.backdrop("purple", 900, 580, floor=True)
    with d.at(236, 440):
        parts.heap(d, 380, 4, 2)
    with d.at(236, 306, 0.56, -6):
        three_reels(d, SAPPHIRE, ["red_seven"] * 3)
    with d.at(96, 226, 1.5, -10):
        emblems.bolt(d)
    return d


stage(PURPLE[:2] + ("#5a22b8", "#2a0c6e", "#0d0330")).save("wheel_loading/nopack/bg")
loading_bar(GREEN).save("wheel_loading/images/wheel_loading_2")
loading_track().save("wheel_loading/textures/main/track")
centred(10, 10, dot).save("wheel_loading/textures/main/dot")
sale_hall().save("wheel_loading/nopack/sale")
NAMES = {"": ("DAILY SLOT", "FREE COINS"), "_german": ("TAGES-SLOT", "GRATIS-MÜNZEN"), "_chinese": ("現金老虎機", "免費金幣"),
         "_japanese": ("デイリースロット", "無料コイン")}
for suffix, letters in translated():
    scenes = {name: centred(920, 570, slot_scene, name == "special", letters, *NAMES[suffix]) for name in ("normal", "special")}
    studio.skeleton(f"wheel_loading{suffix}/spines/loading", scenes,
                    {"animation1_1": ("appear", 0.6), "animation1_2": ("breathe", 2), "animation1_3": ("vanish", 0.3),
                     "animation2_1": ("appear", 0.6, "special"), "animation2_2": ("breathe", 2, "special")})

stage(TEAL).save("vedivere_loading/nopack/bg")
loading_bar(GOLD).save("vedivere_loading/images/vedivere_loading03")
loading_track().save("vedivere_loading/textures/main/track")
centred(10, 10, dot).save("vedivere_loading/textures/main/dot")
studio.skeleton("vedivere_loading/spines/loading", {"normal": centred(740, 520, pachinko_scene, PINK), "special": centred(740, 520, pachinko_scene, PURPLE)},
                {"animation3": ("appear", 0.6), "animation4": ("breathe", 2), "animation1": ("appear", 0.6, "special"), "animation2": ("breathe", 2, "special")})
