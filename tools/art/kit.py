#!/usr/bin/python3
"""Draws the art that all screens share: buttons, popup frames, coins and chips, small signs, VIP emblems, their fonts."""

import json
import math

import parts
from captions import CHINESE, JAPANESE, caption, save_translated
from drawing import GENERATED, RES, Drawing
from lettering import Lettering
from palette import BLUE, BRONZE, BUTTONS, EMERALD, GOLD, GREEN, PINK, PURPLE, RED, SILVER, TEAL, YELLOW


def button(width, height, colors, radius=None):
    """A glossy button: a gold rim, a thick lower edge, a lit body. Its middle columns are equal, so that it stretches."""
    light, upper, middle, lower, edge = colors
    d = Drawing(width, height)
    radius = radius or height / 2 - 2
    d.rect(3, 5, width - 6, height - 6, radius, fill="#000", opacity=0.4, filter=d.blur(1.5))
    d.rect(2, 1, width - 4, height - 5, radius, fill=d.down(GOLD[0], GOLD[1], GOLD[3], GOLD[4]))
    d.rect(5, 4, width - 10, height - 11, radius - 3, fill=edge)
    bottom = height - 15  # of the lit body; below it shows the thick edge
    d.rect(5.5, 4.5, width - 11, bottom - 4.5, radius - 4, fill=d.down((0, upper), (0.45, middle), (1, lower)))
    d.rect(6.5, 5.5, width - 13, bottom - 6.5, radius - 5, fill="none", stroke_width=2,
           stroke=d.down((0, light), (0.4, light, 0.1), (0.7, light, 0), (1, light, 0.6)))
    shine = (bottom - 10) * 0.42
    d.rect(13, 9, width - 26, shine, max(4, min(radius - 9, shine / 2)), fill=d.down((0, "#fff", 0.6), (1, "#fff", 0.06)))
    return d


def round_button(size, colors, sign):
    """`sign` draws what stands on it, 64 wide, white with an edge in the given colour."""
    light, upper, middle, lower, edge = colors
    d = Drawing(size, size)
    with d.at(size / 2, size / 2, size / 64):
        d.circle(0, 2, 28, fill="#000", opacity=0.45, filter=d.blur(1.6))
        d.circle(0, 1, 29, fill=GOLD[4])
        d.circle(0, -1, 29, fill=d.down(GOLD[0], GOLD[1], GOLD[2], GOLD[3]))
        d.circle(0, -0.5, 24.5, fill=edge)
        d.circle(0, -1.5, 23.5, fill=d.down(upper, middle, lower))
        d.path("M-21 -6A22 20 0 0 1 21 -6Q0 1 -21 -6Z", fill=d.down((0, "#fff", 0.6), (1, "#fff", 0.08)))
        sign(d, edge)
    return d


def cross(d, edge):
    lines = "M-8.5 -9.5L8.5 7.5M8.5 -9.5L-8.5 7.5"
    d.path(lines, stroke=edge, stroke_width=9, stroke_linecap="round", transform="translate(0 1.5)")
    d.path(lines, stroke="#fff", stroke_width=6.4, stroke_linecap="round")


def letter_i(d, edge):
    for color, width, drop in ((edge, 9.5, 1.2), ("#fff", 6.4, 0)):
        with d.at(0, drop):
            d.path("M0 -2V9", stroke=color, stroke_width=width, stroke_linecap="round")
            d.circle(0, -12, width / 2 + 0.6, fill=color)


def question(d, edge):
    hook = "M-7 -7.5A7.2 7.2 0 1 1 2.4 -0.6Q0 0.4 0 3.4"
    for color, width, drop in ((edge, 9, 1.2), ("#fff", 5.8, 0)):
        with d.at(0, drop):
            d.path(hook, fill="none", stroke=color, stroke_width=width, stroke_linecap="round")
            d.circle(0, 11, width / 2 + 0.8, fill=color)


def gold_rim(size, radius):
    """A rounded gold box over its shadow, for a ground to be laid into."""
    d = Drawing(size, size)
    d.rect(3, 5, size - 6, size - 6, radius, fill="#000", opacity=0.5, filter=d.blur(1.5))
    d.rect(2, 1, size - 4, size - 5, radius, fill=GOLD[4])
    d.rect(2, 1, size - 4, size - 8, radius, fill=d.down((0, GOLD[0]), (0.12, GOLD[1]), (0.45, GOLD[2]), (0.55, GOLD[2]), (1, GOLD[3])))
    d.rect(5, 4, size - 10, size - 14, radius - 3, fill="none", stroke="#fff", stroke_opacity=0.55, stroke_width=1)
    return d


def popup_frame(size, radius=30):
    """The box of every popup: a gold frame around a violet ground whose upper end is lit."""
    d = gold_rim(size, radius)
    d.rect(9, 8, size - 18, size - 22, radius - 7, fill="#2a0a5e")
    d.rect(11, 11, size - 22, size - 27, radius - 9, fill=d.down((0, "#8f4df0"), (0.42, "#5a25b8"), (0.58, "#5a25b8"), (1, "#42188f")))
    d.rect(12, 12, size - 24, size - 29, radius - 10, fill="none", stroke_width=2,
           stroke=d.down((0, "#dcb6ff", 0.95), (0.42, "#b98aff", 0.35), (0.58, "#b98aff", 0.35), (1, "#b98aff", 0.2)))
    return d


def popup_panel(size, radius=20):
    """The dark panel inside a popup, sunk into it."""
    d = Drawing(size, size)
    d.rect(1, 1, size - 2, size - 2, radius, fill=d.down((0, "#2a0a5e", 0.9), (0.5, "#3c1486", 0.9), (1, "#b98aff", 0.75)))
    d.rect(2.5, 3, size - 5, size - 5.5, radius - 1.5, fill=d.down((0, "#130a3c"), (0.4, "#1f1157"), (0.6, "#1f1157"), (1, "#26166a")))
    return d


def single(width, height, part, scale=1.0, *options):
    d = Drawing(width, height)
    with d.at(width / 2, height / 2 - scale, scale):
        part(d, *options)
    return d


def coin(size, shadow=True):
    return single(size, size, parts.coin, size / 72, shadow)


def red_point(size):
    d = Drawing(size, size)
    middle = size / 2
    d.circle(middle, middle + 1.5, middle - 4, fill="#000", opacity=0.4, filter=d.blur(1.4))
    d.circle(middle, middle - 0.5, middle - 3, fill=d.down("#fff", "#ffd9cf"))
    d.circle(middle, middle - 0.5, middle - 6, fill=d.down(RED[1], RED[2], RED[3]))
    d.ellipse(middle, middle - 7.5, middle - 11, 5, fill="#fff", opacity=0.5)
    return d


def spinning_coin(size, part, colors, frame, frames):
    """One frame of a turning coin: the face narrows and shows the edge on one side."""
    turn = 2 * math.pi * frame / frames
    width, lean = abs(math.cos(turn)), math.sin(turn) * math.cos(turn)
    d = Drawing(size, size)
    k = size / 77  # with room for the shadow: a coin that tumbles shows every edge
    thick = 9 * abs(math.sin(turn)) * (1 if lean >= 0 else -1)
    with d.at(size / 2, size / 2, k):
        width = max(width, 0.04)
        d.path(f"M{-thick / 2:.2f} -33A{33 * width:.2f} 33 0 0 0 {-thick / 2:.2f} 33H{thick / 2:.2f}A{33 * width:.2f} 33 0 0 0 {thick / 2:.2f} -33Z"
               if thick >= 0 else
               f"M{-thick / 2:.2f} -33A{33 * width:.2f} 33 0 0 1 {-thick / 2:.2f} 33H{thick / 2:.2f}A{33 * width:.2f} 33 0 0 1 {thick / 2:.2f} -33Z",
               fill=d.down(colors[1], colors[3], colors[2], colors[4]))
        with d.group(transform=f"translate({thick / 2:.2f} 0) scale({width:.3f} 1)"):
            part(d)
    return d


def tumbling_stone(size, part, frame, frames):
    """One frame of a turning stone, which is about as deep as it is wide."""
    width = 0.6 + 0.4 * abs(math.cos(2 * math.pi * frame / frames))
    d = Drawing(size, size)
    with d.at(size / 2, size / 2, size / 77), d.group(transform=f"scale({width:.3f} 1)"):
        part(d)
    return d


# VIP tiers: the metal of the frame, the stone, feathers on each side, whether a crown is on top.
TIERS = [("BRONZE", BRONZE, YELLOW, 0, False), ("SILVER", SILVER, BLUE, 0, False), ("GOLD", GOLD, RED, 2, False),
         ("ELITE", SILVER, TEAL, 2, True), ("ELITE PRO", GOLD, BLUE, 3, True), ("EXECUTIVE ELITE", GOLD, PURPLE, 3, True),
         ("HALL OF FAME", GOLD, PINK, 4, True)]


def emblem(size, metal, stone, feathers, crowned):
    light, upper, middle, lower, edge = metal
    d = Drawing(size, size)
    with d.at(size / 2, size / 2 + size * 0.03, size / 145):
        for side in (-1, 1):
            with d.group(transform=f"scale({side} 1)"):
                for i in reversed(range(feathers)):
                    with d.at(26, 26 - i * 13, 1, -22 - i * 13):
                        length = 42 - i * 3
                        d.path(f"M0 -8Q{length * 0.7:.1f} -13 {length} 0Q{length * 0.5:.1f} 9 0 8Z", fill=d.down(GOLD[0], GOLD[1], GOLD[3]),
                               stroke=GOLD[4], stroke_width=1.6)
        shield = "M0 -50L40 -38Q42 2 34 22Q26 42 0 56Q-26 42 -34 22Q-42 2 -40 -38Z"
        d.path(shield, fill="#000", opacity=0.4, filter=d.blur(2), transform="translate(0 5)")
        d.path(shield, fill=edge, stroke=edge, stroke_width=4, stroke_linejoin="round", transform="translate(0 2)")
        d.path(shield, fill=d.slant(light, upper, middle, lower), stroke=d.down(light, middle, lower), stroke_width=2, stroke_linejoin="round")
        d.path(shield, fill=edge, transform="translate(0 -0.6) scale(.8)")
        d.path(shield, fill=d.down(stone[2], stone[3], stone[4]), transform="translate(0 0.4) scale(.77)")
        d.path("M0 -38L31 -29Q32 -8 29 4Q0 -8 -29 4Q-32 -8 -31 -29Z", fill="#fff", opacity=0.16)
        with d.at(0, -1, 1.05):
            parts.gem(d, stone)
        if crowned:
            with d.at(0, -48, 0.82):
                parts.crown(d, GOLD, stone)
        parts.sparkle(d, -22, -32, 8, 0.9)
        parts.sparkle(d, 25, 26, 6, 0.8)
    return d


def word(width, height, text, lettering, fill, edge=None):
    """A word as a picture, as wide as it may be."""
    d = Drawing(width, height)
    outlines = lettering.word(text, width / 2, height / 2, height * 0.62, width=width - height * 0.3)
    if edge:
        d.path(outlines, fill=edge, stroke=edge, stroke_width=height * 0.14, stroke_linejoin="round")
        d.path(outlines, fill=edge, stroke=edge, stroke_width=height * 0.1, stroke_linejoin="round", transform=f"translate(0 {height * 0.05:.1f})")
    d.path(outlines, fill=d.down(*fill) if isinstance(fill, tuple) else fill)
    return d


def caption_font(colors, size=42):
    """The letters on a button: white, with an outline in the button's darkest colour."""
    light, edge = colors[0], colors[4]
    return {"font": "fonts/display.ttf", "size": size, "fill": ["#ffffff", "#ffffff", light],
            "outline": {"color": edge, "width": 3}, "shadow": {"color": edge + "b0", "y": 2, "blur": 1}}


GOLD_LETTERS = {"font": "fonts/display.ttf", "fill": ["#fffbd0", "#ffe45c", "#ffb51f", "#ffd95a"],
                "outline": {"color": "#5b1e00", "width": 3}, "highlight": 0.5, "shadow": {"color": "#1a0633b0", "y": 3, "blur": 1.5}}


def save_font(name, description):
    lines = ",\n".join(f'  "{key}": {json.dumps(value)}' for key, value in ({"note": GENERATED} | description).items())
    (RES / name).parent.mkdir(parents=True, exist_ok=True)
    (RES / f"{name}.font.json").write_text("{\n" + lines + "\n}\n")


def fonts():
    for name in ("green", "blue", "pink", "yellow", "red", "purple"):
        save_font(f"commonButtons/btn_fonts_v2/common_btn_{name}_fnt", caption_font(BUTTONS[name]))
    save_font("commonButtons/btn_fonts/common_btn_fnt07", caption_font(GREEN))
    save_font("commonfonts/common_btn_fnt", caption_font(PURPLE, 44))
    save_font("commonfonts/prize_fnt01", GOLD_LETTERS | {"size": 32, "fill": ["#ffffff", "#ffffff", "#ffeeb0"]})
    save_font("commonpops/fonts/system_popup_fnt01", GOLD_LETTERS | {"size": 58})
    save_font("commonpops/fonts/system_popup_fnt02", GOLD_LETTERS | {"size": 48})


def buttons():
    for name, colors in BUTTONS.items():
        for kind in ("", "_r"):
            button(139, 90, colors).save(f"commonButtons/btn_images_v2/common_btn_{name}{kind}")
    for name in ("green", "blue", "pink", "yellow"):
        button(120, 86, BUTTONS[name]).save(f"commonButtons/btn_images/big_round_{name}")
    button(120, 86, GREEN, 20).save("commonButtons/btn_images/middle_square_green")
    round_button(64, RED, cross).save("commonpops/textures/system/system_popup_btn01")
    round_button(48, RED, cross).save("commonImages/activity_close02")
    round_button(48, (RED[1], RED[2], RED[3], "#8c0f12", RED[4]), cross).save("commonImages/activity_close03")
    round_button(64, BLUE, letter_i).save("commonImages/common_info")
    round_button(64, BLUE, question).save("commonImages/common_help")


def pictures():
    popup_frame(160).save("commonpops/textures/system/system_popup_bg01")
    popup_panel(80).save("commonpops/textures/system/system_popup_img01")
    Drawing(10, 10).save("commonpics/kong")
    Drawing(54, 54).rect(0, 0, 54, 54).save("commonpics/common_black")
    single(72, 72, parts.coin).save("commonImages/common_coin")
    single(72, 72, parts.coin).save("coin")
    single(72, 72, parts.emerald).save("commonImages/common_chip")
    single(48, 42, parts.gem).save("commonImages/common_emerald")
    red_point(42).save("commonImages/red_point")
    for frame in range(24):
        spinning_coin(100, parts.coin, GOLD, frame, 24).save(f"commonEffect/textures/new_coins/{frame + 1}")
        tumbling_stone(100, parts.emerald, frame, 24).save(f"commonEffect/textures/new_chips/{frame + 1}")


def vip():
    lettering = Lettering()
    tables = [json.loads((RES / f"language_{name.lower()}/src/{name}/VIP_{name}_Language.json").read_text())
              for name in ("English", "German", "Chinese", "Japanese")]
    for tier, (name, metal, stone, feathers, crowned) in enumerate(TIERS, 1):
        emblem(145, metal, stone, feathers, crowned).save(f"commonpics/ico_common_vip{tier}_1")
        emblem(128, metal, stone, feathers, crowned).save(f"commonpics/card{tier}_vip_1")
        fill = ("#fff", metal[0], metal[1], metal[2])
        word(150, 34, name, lettering, fill, metal[4]).save(f"commonpics/vip_{tier}_title")
        word(300, 68, name, lettering, fill, metal[4]).save(f"commonpics/vip_{tier}_title_big")
        word(150, 34, name, lettering, "#fff").save(f"commonpics/vip_{tier}_tile")
        for title, width, height in (("title", 150, 34), ("title_big", 300, 68)):  # German has the English names
            words = caption([table[f"vip_name_{tier}"] for table in tables], width, height, height * 0.62, (*fill, metal[4]))
            save_translated("commonpics", f"vip_{tier}_{title}", words, (CHINESE, JAPANESE))


if __name__ == "__main__":
    fonts()
    buttons()
    pictures()
    vip()
