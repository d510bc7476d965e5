#!/usr/bin/python3
"""Draws the frames of the slots' sidebar, in the normal and the lounge skin."""

from drawing import Drawing
from palette import GOLD, GREEN, NIGHT, PURPLE

SHEET = "activity_theme/textures/theme/"
DARK_GOLD = ("#6b4a14", "#46300c", "#2c1d07", "#1a1004", "#0d0802")
SKINS = {"normal": (PURPLE, NIGHT), "lounge": (GOLD, DARK_GOLD)}


def icon_ground(rim, ground):
    d = Drawing(104, 104)
    d.circle(52, 52, 51, fill=d.down(rim[0], rim[2], rim[3]))
    d.circle(52, 52, 47, fill=d.glow(rim[3], ground[0], ground[2], cy=0.35, r=0.7))
    return d


def list_ground(rim, ground):
    """Stretched between 40 from its top and 40 from its bottom."""
    d = Drawing(137, 520)
    d.rect(10.5, 2, 116, 516, 30, fill=ground[3], fill_opacity=0.82, stroke=rim[2], stroke_width=3)
    return d


def list_mask(ground, top):
    """Lets the rows fade out at one end of the list."""
    d = Drawing(112, 30)
    solid, clear = (0, ground[3], 1), (1, ground[3], 0)
    outline = "M0 30 V28 A28 28 0 0 1 28 0 H84 A28 28 0 0 1 112 28 V30 Z"
    with d.group(transform="" if top else "translate(0 30) scale(1 -1)"):
        d.path(outline, fill=d.down(solid, clear))
    return d


def time_frame(rim, ground):
    d = Drawing(98, 28)
    d.rect(1, 1, 96, 26, 13, fill=d.down(ground[2], ground[4]), stroke=rim[1], stroke_width=2)
    return d


def ball(rim, ground):
    d = Drawing(134, 134)
    d.circle(67, 67, 66, fill=d.down(rim[0], rim[2], rim[4]))
    d.circle(67, 67, 62, fill=ground[4])
    d.circle(67, 67, 53, fill=d.glow(rim[2], rim[3], ground[2], cy=0.35, r=0.7), stroke=rim[1], stroke_width=2)
    return d


def ring():
    d = Drawing(134, 134)
    d.circle(67, 67, 58, fill="none", stroke=d.down(GREEN[1], GREEN[2]), stroke_width=7)
    return d


def chevron(d, x, y, turn):
    """Points down when it is not turned."""
    with d.at(x, y, turn=turn):
        d.path("M-13 -6 L0 6 L13 -6", fill="none", stroke="#fff", stroke_width=6, stroke_linecap="round",
               stroke_linejoin="round")


def button(rim, width, height, turn=0, pressed=False):
    d = Drawing(width, height)
    colors = rim[3:5] if pressed else rim[1:4]
    d.rect(4, 5, width - 8, height - 10, (height - 10) / 2, fill=d.down(*colors), stroke=rim[0], stroke_width=2)
    chevron(d, width / 2, height / 2, turn)
    return d


def bar_ground(rim, ground, slots):
    d = Drawing(110 * slots + 24, 100)
    d.rect(2, 2, 110 * slots + 20, 96, 26, fill=ground[3], fill_opacity=0.85, stroke=rim[2], stroke_width=3)
    return d


ring().save("activity_theme/nopack/theme_img_03")
for name, width, height, turn in (("arrow_left", 48, 50, 90), ("arrow_right", 48, 50, -90),
                                  ("handle_down", 90, 38, 0), ("handle_up", 90, 38, 180)):
    button(PURPLE, width, height, turn).save(f"{SHEET}bar_{name}")
for color, skin in (("purple", "normal"), ("gold", "lounge")):
    for slots in range(1, 5):
        bar_ground(*SKINS[skin], slots).save(f"{SHEET}ibgame_shu_icon_{color}_{slots}")
for skin, (rim, ground) in SKINS.items():
    ball(rim, ground).save(f"{SHEET}ingame_iconbg_{skin}")
    button(rim, 100, 48).save(f"{SHEET}sidebar_hide_normal_{skin}")
    button(rim, 100, 48, pressed=True).save(f"{SHEET}sidebar_hide_pressed_{skin}")
    icon_ground(rim, ground).save(f"{SHEET}sidebar_iconbg_{skin}")
    list_ground(rim, ground).save(f"{SHEET}sidebar_bg_{skin}")
    list_mask(ground, top=True).save(f"{SHEET}ingame_sidebar_mask1_{skin}")
    list_mask(ground, top=False).save(f"{SHEET}ingame_sidebar_mask2_{skin}")
time_frame(*SKINS["normal"]).save(f"{SHEET}booster_time_frame")
time_frame(*SKINS["lounge"]).save(f"{SHEET}booster_time_frame_high")
