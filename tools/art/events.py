#!/usr/bin/python3
"""Draws the hall of events and offers: its room, the column of tabs, the weekly box, and the button of a page's video."""

import math

import parts
from drawing import Drawing, star
from kit import cross, letter_i, round_button
from lettering import Lettering, gilded, translated
from palette import BLUE, GOLD, GRAY, PINK, PURPLE, RED
from scenery import bulbs, lights, rays
from skeletons import save_animations, save_skeleton
from tips import picture

PACKAGE = "event_and_offer"
HALL = f"{PACKAGE}/textures/hall"

NEXT_BOX = {"": "NEXT BOX IN", "_german": "NÄCHSTE BOX IN", "_chinese": "下個寶箱", "_japanese": "次のボックスまで"}
TIP = {"": ("WEEKLY BOX", "ONE BOX EVERY WEEK,", "FULL OF PRIZES!"),
       "_german": ("WOCHENBOX", "JEDE WOCHE EINE BOX", "VOLLER PREISE!"),
       "_chinese": ("每週寶箱", "每週一個寶箱", "裝滿獎品!"),
       "_japanese": ("ウィークリーボックス", "毎週ひとつ", "賞品がいっぱい!")}


# ---- The room ----

def room():
    """780 x 360, shown at twice its size: a far hall in violet light."""
    d = Drawing(780, 360)
    d.rect(0, 0, 780, 360, fill=d.glow("#7a35c9", "#4a1f9c", "#241060", "#120a3a", cx=0.58, r=0.72))
    rays(d, 455, 190, 470, 24, "#e6b8ff", 0.22)
    lights(d, 7, 22, (210, 50, 770, 330), (5, 16))
    d.ellipse(455, 362, 420, 60, fill=d.glow((0, "#ff9fe0", 0.5), (1, "#ff9fe0", 0)))
    return d


def waiting():
    """1560 x 720, in place of a page that is still to come: a spotlight on chips, coins and a parcel."""
    d = Drawing(1560, 720)
    d.rect(0, 0, 1560, 720, fill=d.glow("#8a3fd8", "#50229f", "#26115f", "#140a3c", r=0.6))
    rays(d, 780, 360, 620, 22, "#f4c8ff", 0.35)
    lights(d, 19, 30, (30, 60, 1530, 600), (8, 28))
    d.ellipse(780, 500, 330, 62, fill=d.glow((0, "#ffe9a6", 0.75), (0.6, "#ffb51f", 0.2), (1, "#ffb51f", 0)))
    with d.at(780, 508):
        parts.heap(d, 420, 4)
    with d.at(780, 348, 2.3):
        parts.gift(d, PINK)
    for x, y, size in ((610, 250, 22), (950, 230, 26), (905, 420, 15), (655, 400, 14)):
        parts.sparkle(d, x, y, size)
    return d


def column():
    """Behind the tabs; stretches both ways. Its right edge is gold."""
    d = Drawing(60, 60)
    d.rect(0, 0, 60, 60, fill="#170b45", opacity=0.82)
    d.rect(52, 0, 8, 60, fill=d.across(GOLD[4], GOLD[1], GOLD[0], GOLD[3], GOLD[4]))
    return d


def bar():
    """Behind the categories; stretches in width. Its lower edge is gold."""
    d = Drawing(60, 80)
    d.rect(0, 0, 60, 74, fill=d.down("#3a1a86", "#25105f", "#170b45"))
    d.rect(0, 72, 60, 8, fill=d.down(GOLD[4], GOLD[1], GOLD[0], GOLD[3], GOLD[4]))
    return d


def category(colors):
    d = Drawing(150, 58)
    d.rect(2, 3, 146, 54, 27, fill="#000", opacity=0.35)
    d.rect(2, 1, 146, 53, 26, fill=d.down(colors[0], colors[2], colors[4]))
    d.rect(4.5, 3.5, 141, 48, 24, fill=d.down(colors[1], colors[2], colors[3]))
    d.rect(14, 6, 122, 17, 8.5, fill=d.down((0, "#fff", 0.45), (1, "#fff", 0.04)))
    return d


def arrow():
    """Upwards, 72 x 32."""
    d = Drawing(72, 32)
    for color, width, drop in ((GOLD[4], 13, 1.5), (GOLD[1], 7.5, 0)):
        d.path("M14 22L36 9L58 22", fill="none", stroke=color, stroke_width=width, stroke_linecap="round", stroke_linejoin="round",
               transform=f"translate(0 {drop})")
    return d


# ---- A tab ----

def plate():
    """The selected tab, 308 x 87: it comes in from the left and fades there."""
    d = Drawing(308, 87)
    d.rect(0, 0, 308, 87, fill=d.across((0, PINK[3], 0), (0.2, PINK[3]), (0.7, PINK[2]), (1, "#ff9ad2")))
    for y in (0, 84):
        d.rect(0, y, 308, 3, fill=d.across((0, GOLD[1], 0), (0.25, GOLD[1]), (1, GOLD[0])))
    d.rect(0, 4, 308, 34, fill=d.across((0, "#fff", 0), (1, "#fff", 0.28)))
    return d


def marker():
    """At the selected tab's right end, 34 x 122: it points to the page."""
    d = Drawing(34, 122)
    shape = "M7 6L29 61L7 116Z"
    d.path(shape, fill=GOLD[4], stroke=GOLD[4], stroke_width=8, stroke_linejoin="round")
    d.path(shape, fill=d.down(GOLD[0], GOLD[1], GOLD[2], GOLD[3]), stroke=GOLD[1], stroke_width=3, stroke_linejoin="round")
    with d.at(14, 61, 0.42):
        parts.gem(d, RED)
    return d


def mark():
    d = Drawing(200, 4)
    d.rect(0, 0, 200, 2, fill=d.across((0, "#c79bff", 0), (0.5, "#c79bff", 0.8), (1, "#c79bff", 0)))
    return d


# ---- The weekly box ----

def base():
    d = Drawing(259, 47)
    d.rect(0, 0, 259, 47, 23.5, fill=GOLD[4])
    d.rect(1, 0, 257, 45, 22.5, fill=d.down(GOLD[0], GOLD[1], GOLD[2], GOLD[3]))
    d.rect(5, 5, 249, 36, 18, fill=d.down("#0d0630", "#24115f"))
    return d


def fill():
    d = Drawing(249, 36)
    d.rect(1, 1, 247, 34, 17, fill=d.down(PINK[1], PINK[2], PINK[3]))
    d.rect(12, 4, 225, 11, 5.5, fill=d.down((0, "#fff", 0.6), (1, "#fff", 0.05)))
    return d


def sign(colors):
    d = Drawing(37, 47)
    with d.at(18.5, 23.5, 0.62):
        d.circle(0, 2, 29, fill=GOLD[4])
        d.circle(0, 0, 29, fill=d.down(GOLD[0], GOLD[1], GOLD[3]))
        d.circle(0, 0, 23, fill=d.down(colors[1], colors[2], colors[3]))
        letter_i(d, colors[4])
    return d


def box(shades, band):
    d = Drawing(92, 100)
    d.shadow(46, 88, 38, 8)
    with d.at(46, 50, 0.98):
        parts.gift(d, shades, band)
    return d


def clock():
    d = Drawing(34, 34)
    d.circle(17, 17.5, 16, fill=GOLD[4])
    d.circle(17, 16.5, 15.5, fill=d.down(GOLD[0], GOLD[1], GOLD[3]))
    d.circle(17, 16.5, 11.5, fill=d.down("#fff", "#dbe8ff"))
    d.path("M17 9V17L22 20", fill="none", stroke=BLUE[4], stroke_width=2.8, stroke_linecap="round", stroke_linejoin="round")
    return d


def bubble():
    """Stretches both ways."""
    d = Drawing(90, 90)
    d.rect(2, 4, 86, 85, 24, fill="#000", opacity=0.45)
    d.rect(2, 2, 86, 84, 24, fill=d.down(GOLD[0], GOLD[2], GOLD[3]))
    d.rect(6, 6, 78, 76, 20, fill="#2a0a5e")
    d.rect(8, 8, 74, 72, 18, fill=d.down("#6a2fc4", "#4a1f9c", "#3a1680"))
    return d


def strip():
    d = Drawing(300, 44)
    d.rect(0, 0, 300, 44, 22, fill="#140a3c", opacity=0.75)
    for i in range(7):
        d.path(star(24 + i * 17, 22, 7.5, 3.6), fill=d.down(GOLD[0], GOLD[2]), stroke=GOLD[4], stroke_width=1)
    return d


def tip(letters, words, bolder):
    d = Drawing(344, 296)
    rays(d, 172, 164, 130, 16, "#ffe9a6", 0.55)
    with d.at(172, 206):
        parts.heap(d, 210, 2)
    with d.at(172, 146, 1.25):
        parts.gift(d, PINK)
    parts.sparkle(d, 92, 116, 13)
    parts.sparkle(d, 254, 132, 11)
    gilded(d, letters.word(words[0], 172, 32, 28, 1, 310), 28, bolder=bolder)
    for line, y in zip(words[1:], (240, 272)):
        outlines = letters.word(line, 172, y, 18, 0.5, 320)
        d.path(outlines, fill="#2a0a5e", stroke="#2a0a5e", stroke_width=5, stroke_linejoin="round")
        d.path(outlines, fill="#fff", stroke="#fff" if bolder else None, stroke_width=18 * bolder or None)
    return d


# ---- What moves ----

def video():
    """The button of a page's video. 1: it invites; 2: pressed; 3: the film is on its way; 4: at rest."""
    folder = f"{PACKAGE}/spines/btn_video"
    disc = Drawing(124, 124)
    disc.shadow(62, 66, 58)
    for radius, paint in ((56, GOLD[4]), (54.5, disc.slant(GOLD[0], GOLD[1], GOLD[2], GOLD[3])), (45, PURPLE[4]),
                          (43.5, disc.glow(PINK[1], PURPLE[2], PURPLE[3], cy=0.3, r=0.8))):
        disc.circle(62, 61, radius, fill=paint)
    disc.path("M22 52A41 41 0 0 1 102 52Q62 64 22 52Z", fill=disc.down((0, "#fff", 0.55), (1, "#fff", 0.05)))
    bulbs(disc, [(62 + 50 * math.cos(math.radians(a)), 61 + 50 * math.sin(math.radians(a))) for a in range(0, 360, 30)], 2.4)
    disc.save(f"{folder}/disc")
    play = Drawing(60, 64)
    for color, drop in ((PURPLE[4], 3), ("#fff", 0)):
        play.path("M17 13L47 30L17 47Z", fill=color, stroke=color, stroke_width=8, stroke_linejoin="round", transform=f"translate(0 {drop})")
    play.save(f"{folder}/play")
    ring = Drawing(80, 80)
    for i in range(8):
        angle = math.radians(i * 45)
        ring.circle(round(40 + 28 * math.cos(angle), 1), round(40 + 28 * math.sin(angle), 1), 2.5 + i * 0.5, fill="#fff", opacity=0.25 + i * 0.1)
    ring.save(f"{folder}/ring")
    glow = Drawing(170, 170)
    glow.circle(85, 85, 84, fill=glow.glow((0.5, "#ffe27a", 0.9), (0.75, "#ff8fcb", 0.35), (1, "#ff8fcb", 0)))
    glow.save(f"{folder}/glow")

    swell, ready = [0.45, 0, 0.55, 1], {"ring": {"image": [[0, None]]}, "play": {"color": [[0, "#ffffff"]]}}
    dark, lit = "#ffffff00", "#ffffff"
    save_animations(
        f"{folder}/spine",
        [{"name": "all"}, {"name": "play", "parent": "all", "at": [0, 0]}, {"name": "ring", "parent": "all"}],
        [{"name": "glow", "bone": "all", "image": "glow", "color": dark, "blend": "add"}, {"name": "disc", "bone": "all", "image": "disc"},
         {"name": "play", "bone": "play", "image": "play"}, {"name": "ring", "bone": "ring", "image": "ring"}],
        {"animation1": (1.2, {"all": {"scale": [[0, 1, 1, swell], [0.3, 1.1, 1.1, swell], [0.6, 0.98, 0.98, swell], [0.9, 1.05, 1.05, swell], [1.2, 1, 1]]},
                              "play": {"scale": [[0, 1, 1, swell], [0.3, 1.2, 1.2, swell], [0.7, 1, 1]]}},
                        ready | {"glow": {"color": [[0, dark], [0.3, lit], [1.2, dark]]}}),
         "animation2": (0.8, {"all": {"scale": [[0, 0.92, 0.92, swell], [0.4, 0.95, 0.95, swell], [0.8, 0.92, 0.92]]}},
                        ready | {"glow": {"color": [[0, "#ffffffa0"]]}}),
         "animation3": (1.2, {"all": {"scale": [[0, 1, 1]]}, "ring": {"rotate": [[0, 0], [1.2, 360]]}},
                        {"ring": {"image": [[0, "ring"]]}, "play": {"color": [[0, "#ffffff50"]]}, "glow": {"color": [[0, dark]]}}),
         "animation4": (2, {"all": {"scale": [[0, 1, 1, swell], [1, 1.02, 1.02, swell], [2, 1, 1]]}}, ready | {"glow": {"color": [[0, dark]]}})})


def leaving():
    """A page that leaves shrinks into a star, and the star bursts where it lands."""
    images = {}
    for name in ("close", "close_collect"):
        folder = images[name] = f"{PACKAGE}/spines/{name}"
        d = Drawing(120, 120)
        d.circle(60, 60, 58, fill=d.glow((0, "#fff"), (0.2, GOLD[0], 0.9), (0.5, GOLD[2], 0.4), (1, GOLD[2], 0)))
        d.path(star(60, 60, 50, 6, 4), fill=d.glow((0, "#fff"), (1, GOLD[1], 0.3)))
        d.save(f"{folder}/star")
    save_skeleton(f"{images['close']}/spine", [{"name": "star", "scale": [0, 0]}], [{"name": "star", "bone": "star", "image": "star", "blend": "add"}], 0.5,
                  {"star": {"scale": [[0, 0, 0, [0.2, 0.8, 0.4, 1]], [0.2, 2.6, 2.6], [0.5, 1, 1]], "rotate": [[0, -90], [0.5, 90]]}})
    bones, slots, moves, colors = [], [], {}, {}
    for i in range(9):
        name, angle = f"star{i + 1}", math.radians(i * 45)
        reach = 0 if i == 8 else 90
        size = 1.6 if i == 8 else 0.45
        bones.append({"name": name, "scale": [0, 0]})
        slots.append({"name": name, "bone": name, "image": "star", "blend": "add"})
        moves[name] = {"scale": [[0, size / 2, size / 2], [0.2, size, size], [0.7, 0, 0]],
                       "move": [[0, 0, 0, [0.2, 0.8, 0.4, 1]], [0.7, round(reach * math.cos(angle)), round(reach * math.sin(angle))]]}
        colors[name] = {"color": [[0, "#ffffff"], [0.7, "#ffffff00"]]}
    save_skeleton(f"{images['close_collect']}/spine", bones, slots, 0.7, moves, colors)


def main():
    room().save(f"{PACKAGE}/nopack/eventoffer_main_bg02")
    waiting().save(f"{PACKAGE}/nopack/defualt_loading")
    fill().save(f"{PACKAGE}/nopack/eventoffer_bar01")
    picture(f"{PACKAGE}/nopack/eventoffer_main_img014", 30, 32, lambda d: d.put(d.stamp(parts.gold_star), 0, 0, 0.45))
    for name, part in {"column": column, "bar": bar, "arrow": arrow, "tab_plate": plate, "tab_marker": marker, "tab_mark": mark,
                       "eventoffer_main_prize_img05": base, "clock": clock, "tip_bubble": bubble, "tip_strip": strip}.items():
        part().save(f"{HALL}/{name}")
    category(PURPLE).save(f"{HALL}/category")
    category(PINK).save(f"{HALL}/category_on")
    sign(BLUE).save(f"{HALL}/info")
    sign(PINK).save(f"{HALL}/info_on")
    box(PINK, GOLD).save(f"{HALL}/box")
    box(GRAY, GRAY).save(f"{HALL}/box_off")
    round_button(60, RED, cross).save(f"{HALL}/close")
    for suffix, letters in translated():
        thin = suffix == "_chinese"  # its letters are missing in the thick font
        if thin:
            letters = Lettering("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc")  # of fonts-wqy-microhei
        words = f"{PACKAGE}{suffix}/textures/festival"
        tip(letters, TIP[suffix], 0.08 if thin else 0).save(f"{words}/tip_text")
        d = Drawing(144, 30)
        gilded(d, letters.word(NEXT_BOX[suffix], 72, 14, 15, 0.5, 134), 15, ("#fff", "#fff", "#ffe0f4", "#fff"), "#2a0a5e", 0.06 if thin else 0)
        d.save(f"{words}/next_box")
    video()
    leaving()


if __name__ == "__main__":
    main()
