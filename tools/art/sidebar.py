#!/usr/bin/python3
"""Draws the frames of the slots' sidebar, in the normal and the lounge skin."""

from drawing import Drawing
from palette import GOLD, NIGHT, PURPLE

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


for skin, (rim, ground) in SKINS.items():
    icon_ground(rim, ground).save(f"{SHEET}sidebar_iconbg_{skin}")
    list_ground(rim, ground).save(f"{SHEET}sidebar_bg_{skin}")
    list_mask(ground, top=True).save(f"{SHEET}ingame_sidebar_mask1_{skin}")
    list_mask(ground, top=False).save(f"{SHEET}ingame_sidebar_mask2_{skin}")
time_frame(*SKINS["normal"]).save(f"{SHEET}booster_time_frame")
time_frame(*SKINS["lounge"]).save(f"{SHEET}booster_time_frame_high")
