"""The spin-up booster's wheel, and the five pages that explain it."""

import emblems
import parts
import slot_dragon_temple as temple
import studio
from captions import caption, save_translated
from drawing import Drawing, sector
from palette import BLUE, GOLD, GREEN, PINK, PURPLE, RED
from scenery import rays
from wheel_parts import centred, gold_box

SHEET = "store_plus/textures/spinup_info"


def wheel(d, colors=(RED, BLUE, GREEN, PURPLE)):
    d.circle(0, 0, 132, fill=d.down(GOLD[0], GOLD[2], GOLD[3]), stroke=GOLD[4], stroke_width=4)
    for index in range(8):
        family = colors[index % len(colors)]
        d.path(sector(0, 0, 0, 118, index * 45 - 112.5, index * 45 - 67.5), fill=family[2], stroke=GOLD[1], stroke_width=3)
        with d.at(0, 0, 1, index * 45), d.at(0, -84, 0.6):
            parts.coin(d) if index % 2 else parts.gold_star(d)
    d.circle(0, 0, 44, fill=d.glow(PURPLE[2], PURPLE[4]), stroke=GOLD[1], stroke_width=6)
    emblems.solid(d, "M-17 -148H17L0 -112Z", RED)


def hub():
    d = Drawing(150, 150)
    with d.at(75, 74):
        d.circle(0, 4, 70, fill="#000", opacity=0.45)
        d.circle(0, 0, 69, fill=d.slant(GOLD[0], GOLD[1], GOLD[2], GOLD[3]), stroke=GOLD[4], stroke_width=2.5)
        d.circle(0, 0, 57, fill=d.glow(PURPLE[2], PURPLE[4]), stroke=GOLD[4], stroke_width=3)
        with d.at(0, 0, 1.3):
            parts.gold_star(d)
    return d


def save_tag(name, phrase, width, colors):
    """A box with its words in each language."""
    def box(d):
        gold_box(d, 10, 7, width, 60, 30, d.down(colors[1], colors[3]), 5)

    save_translated("store_plus", f"textures/spinup_info/{name}", caption(phrase, width + 20, 74, 25, ground=box, y=36, room=width - 44))


def first(d):
    with d.at(0, 150):
        parts.heap(d, 480, 4)
    wheel(d)


def levels(d):
    for index, colors in enumerate((BLUE, PURPLE, RED)):
        x, height = index * 150 - 150, 60 + index * 50
        gold_box(d, x - 68, 140 - height, 136, height, 14, d.down(colors[1], colors[3]), 5)
        with d.at(x, 96 - height, 0.9 + index * 0.15):
            emblems.medal(d, colors, str(index + 1))


def progress(d):
    gold_box(d, -250, 70, 500, 56, 28, PURPLE[4], 6)
    for index in range(6):
        d.rect(index * 78 - 232, 83, 74, 30, 12, fill=d.down(GREEN[1], GREEN[3]) if index < 4 else PURPLE[3])
    for x, part in ((-160, emblems.bag), (0, emblems.arrow), (160, emblems.ICONS["wheel"])):
        with d.at(x, -36, 1.4, 0 if x else 90):
            part(d)


def super_status(d):
    wheel(d, (GOLD, RED))
    for x in (-196, 196):
        with d.at(x, 0, 1.5):
            emblems.bolt(d)


def page(d, draw):
    rays(d, 0, 0, 165, 16, GOLD[0], 0.6)
    draw(d)


INTRO_AND_LOOP = {"animation1_1": ("appear", 0.5), "animation1_2": ("breathe", 2), "animation2_1": ("appear", 0.5), "animation2_2": ("breathe", 2)}
TWO_PAIRS = {"animation1": ("appear", 0.5), "animation2": ("breathe", 2), "animation3": ("appear", 0.5), "animation4": ("breathe", 2)}
PAGES = ((first, INTRO_AND_LOOP, {"label2": (170, 110), "label4": (0, 0)}), (levels, {"animation1": ("float", 2), "animation2": ("float", 2)}, None),
         (progress, TWO_PAIRS, None), (wheel, TWO_PAIRS, {"label1": (0, -120)}), (super_status, INTRO_AND_LOOP, None))

for number, (draw, animations, slots) in enumerate(PAGES, 1):
    studio.skeleton(f"store_plus/spines/spinup_info/{number}", centred(560, 340, page, draw), animations, slots)
for name, drawing in {"wheel": temple.wheel(8, (RED, BLUE, GREEN, PURPLE)), "slice_light": temple.slice_light(8),
                      "hub": hub(), "pointer": temple.pointer()}.items():
    drawing.save(f"poster/textures/wheel/{name}")
save_tag("rule1/extra_img01", ("EXTRA!", "EXTRA!", "加碼！", "追加！"), 200, PINK)
save_translated("store_plus", "textures/spinup_info/rule1/pan", caption(("SPIN", "DREHEN", "旋轉", "スピン"), 90, 44, 22, room=70))
for level, colors in enumerate((BLUE, PURPLE, RED), 1):
    save_tag(f"rule2/level{level}", (f"LEVEL {level}", f"LEVEL {level}", f"等級 {level}", f"レベル {level}"), 200, colors)
save_tag("rule4/htp_img06", ("PLAY AGAIN", "NOCH EINMAL", "再玩一次", "もう一度"), 300, GREEN)
centred(24, 24, lambda d: d.circle(0, 0, 9, fill=PURPLE[4], stroke=PURPLE[1], stroke_width=2)).save(f"{SHEET}/dot")
centred(28, 28, lambda d: d.circle(0, 0, 11, fill=d.down(GOLD[0], GOLD[2]), stroke=GOLD[4], stroke_width=2)).save(f"{SHEET}/dot_on")
