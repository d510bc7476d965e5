#!/usr/bin/env python3
"""Draws the art that all screens share: buttons, popup frames, coins and chips, small signs."""

import json
import math

from drawing import RES, Drawing, circle, number, path, polygon, rect, sector, star
from palette import BLUE, BUTTONS, GOLD, GREEN, NIGHT, PURPLE, RED


def button(width, height, colors, radius=None, rim=True):
    """A glossy button: a gold rim, a thick lower edge, a lit body. Its middle columns are equal, so that it stretches."""
    light, upper, middle, lower, edge = colors
    d = Drawing(width, height)
    radius = radius or height / 2 - 2
    d.rect(3, 5, width - 6, height - 6, radius, fill="#000", opacity=0.4, filter=d.blur(1.5))
    d.rect(2, 1, width - 4, height - 5, radius, fill=d.down(GOLD[0], GOLD[1], GOLD[3], GOLD[4]) if rim else edge)
    d.rect(5, 4, width - 10, height - 11, radius - 3, fill=edge)
    bottom = height - 15  # of the lit body; below it shows the thick edge
    d.rect(5.5, 4.5, width - 11, bottom - 4.5, radius - 4, fill=d.down((0, upper), (0.45, middle), (1, lower)))
    d.rect(6.5, 5.5, width - 13, bottom - 6.5, radius - 5, fill="none", stroke_width=2,
           stroke=d.down((0, light), (0.4, light, 0.1), (0.7, light, 0), (1, light, 0.6)))
    shine = (bottom - 10) * 0.42
    d.rect(13, 9, width - 26, shine, min(radius - 9, shine / 2), fill=d.down((0, "#fff", 0.6), (1, "#fff", 0.06)))
    return d


def popup_frame(size, radius=30):
    """The box of every popup: a gold frame around a violet ground whose upper end is lit."""
    d = Drawing(size, size)
    d.rect(3, 5, size - 6, size - 6, radius, fill="#000", opacity=0.5, filter=d.blur(1.5))
    d.rect(2, 1, size - 4, size - 5, radius, fill=GOLD[4])
    d.rect(2, 1, size - 4, size - 8, radius, fill=d.down((0, GOLD[0]), (0.12, GOLD[1]), (0.45, GOLD[2]), (0.55, GOLD[2]), (1, GOLD[3])))
    d.rect(5, 4, size - 10, size - 14, radius - 3, fill="none", stroke="#fff", stroke_opacity=0.55, stroke_width=1)
    d.rect(9, 8, size - 18, size - 22, radius - 7, fill="#2a0a5e")
    inner = (11, 11, size - 22, size - 27, radius - 9)
    d.rect(*inner, fill=d.down((0, "#8f4df0"), (0.42, "#5a25b8"), (0.58, "#5a25b8"), (1, "#42188f")))
    d.rect(12, 12, size - 24, size - 29, radius - 10, fill="none", stroke_width=2,
           stroke=d.down((0, "#dcb6ff", 0.95), (0.42, "#b98aff", 0.35), (0.58, "#b98aff", 0.35), (1, "#b98aff", 0.2)))
    return d


def popup_panel(size, radius=20):
    """The dark panel inside a popup, sunk into it."""
    d = Drawing(size, size)
    d.rect(1, 1, size - 2, size - 2, radius, fill=d.down((0, "#2a0a5e", 0.9), (0.5, "#3c1486", 0.9), (1, "#b98aff", 0.75)))
    d.rect(2.5, 3, size - 5, size - 5.5, radius - 1.5, fill=d.down((0, "#130a3c"), (0.4, "#1f1157"), (0.6, "#1f1157"), (1, "#26166a")))
    return d


def coin(size, shadow=True):
    """A gold coin with a star, seen from the front."""
    d = Drawing(size, size)
    k = size / 72
    with d.group(transform=f"scale({number(k)})" if k != 1 else None):
        if shadow:
            d.circle(36, 38, 32, fill="#000", opacity=0.4, filter=d.blur(1.6))
            d.circle(36, 37, 33, fill=GOLD[4])
        d.circle(36, 35, 33, fill=d.slant(GOLD[0], GOLD[1], GOLD[2], GOLD[3]))
        for i in range(30):
            angle = math.radians(i * 12)
            x, y = math.cos(angle), math.sin(angle)
            d.path(f"M{36 + 29.5 * x:.1f} {35 + 29.5 * y:.1f}L{36 + 32 * x:.1f} {35 + 32 * y:.1f}", stroke=GOLD[3], stroke_width=1.6, opacity=0.7)
        d.circle(36, 35, 28, fill=GOLD[3])
        d.circle(36, 35.8, 26.8, fill=d.down("#f79f0c", GOLD[2], GOLD[1]))
        d.path(star(36, 37.4, 19, 9.2), fill=GOLD[4], opacity=0.7, stroke=GOLD[4], stroke_width=3, stroke_linejoin="round")
        d.path(star(36, 35.4, 19, 9.2), fill=d.down(GOLD[0], GOLD[1], "#ffb91f"), stroke=d.down(GOLD[0], GOLD[1]), stroke_width=2.4,
               stroke_linejoin="round")
        d.path("M12 27A26 26 0 0 1 50 12.8A32 32 0 0 0 12 27Z", fill="#fff", opacity=0.75)
    return d


def close_button(size, colors=RED):
    light, upper, middle, lower, edge = colors
    d = Drawing(size, size)
    k = size / 64
    with d.group(transform=f"scale({number(k)})" if k != 1 else None):
        d.circle(32, 34, 28, fill="#000", opacity=0.45, filter=d.blur(1.6))
        d.circle(32, 33, 29, fill=GOLD[4])
        d.circle(32, 31, 29, fill=d.down(GOLD[0], GOLD[1], GOLD[2], GOLD[3]))
        d.circle(32, 31.5, 24.5, fill=edge)
        d.circle(32, 30.5, 23.5, fill=d.down(upper, middle, lower))
        d.path("M11 26A22 20 0 0 1 53 26Q32 33 11 26Z", fill=d.down((0, "#fff", 0.6), (1, "#fff", 0.08)))
        cross = "M23.5 22.5L40.5 39.5M40.5 22.5L23.5 39.5"
        d.path(cross, stroke=edge, stroke_width=9, stroke_linecap="round", transform="translate(0 1.5)")
        d.path(cross, stroke="#fff", stroke_width=6.4, stroke_linecap="round")
    return d


def caption_font(colors, size=42):
    """The letters on a button: white, with an outline in the button's darkest colour."""
    light, _, _, lower, edge = colors
    return {"font": "fonts/display.ttf", "size": size, "fill": ["#ffffff", "#ffffff", light],
            "outline": {"color": edge, "width": 3}, "shadow": {"color": edge + "b0", "y": 2, "blur": 1}}


def save_font(name, description):
    (RES / name).parent.mkdir(parents=True, exist_ok=True)
    lines = ",\n".join(f'  "{key}": {json.dumps(value)}' for key, value in description.items())
    (RES / f"{name}.font.json").write_text("{\n" + lines + "\n}\n")


GOLD_LETTERS = {"font": "fonts/display.ttf", "fill": ["#fffbd0", "#ffe45c", "#ffb51f", "#ffd95a"],
                "outline": {"color": "#5b1e00", "width": 3}, "highlight": 0.5, "shadow": {"color": "#1a0633b0", "y": 3, "blur": 1.5}}


def main():
    for name in ("green", "blue", "pink", "yellow", "red", "purple"):
        save_font(f"commonButtons/btn_fonts_v2/common_btn_{name}_fnt", caption_font(BUTTONS[name]))
    save_font("commonButtons/btn_fonts/common_btn_fnt07", caption_font(GREEN))
    save_font("commonfonts/common_btn_fnt", caption_font(BUTTONS["purple"], 44))
    save_font("commonfonts/prize_fnt01", GOLD_LETTERS | {"size": 32, "fill": ["#ffffff", "#ffffff", "#ffeeb0"]})
    save_font("commonpops/fonts/system_popup_fnt01", GOLD_LETTERS | {"size": 58})
    save_font("commonpops/fonts/system_popup_fnt02", GOLD_LETTERS | {"size": 48})
    for name, colors in BUTTONS.items():
        button(139, 90, colors).save(f"commonButtons/btn_images_v2/common_btn_{name}")
    popup_frame(160).save("commonpops/textures/system/system_popup_bg01")
    popup_panel(80).save("commonpops/textures/system/system_popup_img01")
    close_button(64).save("commonpops/textures/system/system_popup_btn01")
    coin(72).save("commonImages/common_coin")


if __name__ == "__main__":
    main()
