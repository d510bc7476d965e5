#!/usr/bin/python3
"""Draws the emerald bank: its hall, the vault full of stones, the rules, and what it shares with the money bank."""

import math

import parts
from drawing import Drawing, circle
from kit import cross, letter_i, popup_frame, popup_panel, round_button
from lettering import Lettering, gilded, translated
from palette import BLUE, EMERALD, GOLD, PURPLE, RED
from scenery import bulbs, lights, rays
from tips import picture

PACKAGE = "emeralds_bank"
TITLES = {"": "EMERALD BANK", "_german": "SMARAGDBANK", "_chinese": "綠寶石銀行", "_japanese": "エメラルドバンク"}
DEEP = ("#a4ffd8", "#2fd48c", "#0aa365", "#066b48", "#023524")


def stones(d, width, rows, seed=5):
    """Emeralds in a heap that stands on y = 0."""
    kinds = [d.stamp(parts.gem, colors) for colors in (EMERALD, DEEP)]
    for row in reversed(range(rows)):
        reach = width / 2 * (1 - (row / rows) ** 1.5) - 20
        count = max(1, round(reach / 13))
        for i in range(count + 1):
            seed = (seed * 1103515245 + 12345) % 2**31
            jitter, kind, turn = (seed >> 8) % 9 - 4, (seed >> 14) % 2, (seed >> 19) % 90 - 45
            d.put(kinds[kind], round(-reach + 2 * reach * i / count + jitter), round(-17 - row * 17 - jitter), 0.95 + jitter * 0.03, turn)


def vault(d):
    """A round vault that stands open, 420 x 400, stones pouring out."""
    for radius, paint in ((196, GOLD[4]), (192, d.slant(GOLD[0], GOLD[1], GOLD[2], GOLD[3], GOLD[1])), (170, GOLD[4]),
                          (166, d.slant("#8f7bd8", "#4a349c", "#2b1c6b", "#6a52c0")), (140, GOLD[4]), (136, d.slant(GOLD[3], GOLD[2], GOLD[0]))):
        d.circle(0, 0, radius, fill=paint)
    bolt = d.stamp(lambda d: (d.circle(0, 1.5, 11, fill=GOLD[4]), d.circle(0, 0, 10, fill=d.glow(GOLD[0], GOLD[1], GOLD[3], cx=0.35, cy=0.3, r=0.8))))
    for i in range(12):
        angle = math.radians(i * 30 + 15)
        d.put(bolt, round(153 * math.cos(angle), 1), round(153 * math.sin(angle), 1))
    d.circle(0, 0, 126, fill=d.glow("#c8ffe4", "#2fd48c", "#077a50", "#02301f", cy=0.6, r=0.62))
    with d.group(clip_path=d.clip(circle(0, 0, 126))):
        rays(d, 0, 30, 170, 16, "#eafff4", 0.5)
    with d.at(0, 190):
        stones(d, 390, 11)
    for x, y, size in ((-118, -132, 20), (128, -104, 15), (-40, 42, 15), (62, 84, 17), (-128, 146, 13), (146, 158, 11)):
        parts.sparkle(d, x, y, size)


def hall():
    """1560 x 1170: landscape shows the middle rows, portrait the middle columns."""
    d = Drawing(1560, 1170)
    d.rect(0, 0, 1560, 1170, fill=d.glow("#1fa876", "#0c6a55", "#0b3a4c", "#130f3a", r=0.62))
    rays(d, 780, 560, 960, 26, "#b8ffe0", 0.3)
    for side in (-1, 1):
        for x, width in ((330, 74), (530, 92), (730, 110)):
            left = 780 + side * x - width / 2
            d.rect(left, 0, width, 1170, fill=d.across("#06283a", "#14665f", "#0d4a50", "#041b2c"), opacity=0.4)
    lights(d, 11, 26, (40, 60, 1520, 1110), (10, 34))
    d.ellipse(780, 1130, 900, 260, fill=d.glow((0, "#7dffc4", 0.45), (1, "#7dffc4", 0)))
    return d


def arrow():
    """Three gold chevrons that lead to the vault, from the left."""
    d = Drawing(150, 110)
    for i in range(3):
        with d.at(32 + i * 40, 54, 0.75 + i * 0.14):
            shape = "M-18 -38H0L24 0L0 38H-18L6 0Z"
            d.path(shape, fill=GOLD[4], stroke=GOLD[4], stroke_width=7, stroke_linejoin="round", transform="translate(0 3)")
            d.path(shape, fill=d.down(GOLD[0], GOLD[1], GOLD[2], GOLD[3]), stroke=GOLD[0], stroke_width=1.5, stroke_linejoin="round")
    return d


def light():
    d = Drawing(400, 400)
    d.circle(200, 200, 198, fill=d.glow((0, "#f2fff9", 0.85), (0.25, "#8affcb", 0.5), (0.6, "#2fd48c", 0.16), (1, "#2fd48c", 0)))
    return d


def border():
    """The gold frame's upright side; it stretches in height."""
    d = Drawing(26, 60)
    d.rect(0, 0, 26, 60, fill=GOLD[4])
    d.rect(2, 0, 22, 60, fill=d.across(GOLD[3], GOLD[1], GOLD[0], GOLD[2], GOLD[3]))
    d.rect(9, 0, 8, 60, fill=d.across("#04543a", "#10c274", "#04543a"))
    return d


def band():
    """Its end, 720 x 64, with lamps."""
    d = Drawing(720, 64)
    d.rect(0, 0, 720, 64, fill=GOLD[4])
    d.rect(0, 2, 720, 60, fill=d.down(GOLD[0], GOLD[1], GOLD[2], GOLD[3]))
    d.rect(0, 12, 720, 40, fill=d.down("#04543a", "#0b8a58", "#04543a"))
    bulb = d.stamp(lambda d: bulbs(d, [(0, 0)], 6))
    for i in range(18):
        d.put(bulb, 20 + i * 40, 32)
    return d


def plate():
    """Behind the number of stones; stretches in width."""
    d = Drawing(100, 84)
    d.rect(2, 5, 96, 78, 39, fill="#000", opacity=0.4)
    d.rect(2, 2, 96, 77, 38, fill=d.down(GOLD[0], GOLD[1], GOLD[2], GOLD[3]))
    d.rect(7, 7, 86, 67, 33, fill="#022a1e")
    d.rect(9, 9, 82, 63, 31, fill=d.down("#02402c", "#066b48", "#0a8f5f"))
    return d


# ---- The rules, 190 x 150 ----

def lit(d):
    d.ellipse(0, 0, 94, 74, fill=d.glow((0, "#7dffc4", 0.6), (0.5, "#2fd48c", 0.28), (1, "#2fd48c", 0)))


def money_box(d):
    """A small safe with a slot, 110 x 84."""
    d.rect(-44, 34, 20, 14, 4, fill=GOLD[4])
    d.rect(24, 34, 20, 14, 4, fill=GOLD[4])
    d.rect(-55, -42, 110, 82, 13, fill=GOLD[4])
    d.rect(-53, -42, 106, 78, 12, fill=d.down(GOLD[0], GOLD[1], GOLD[2], GOLD[3]))
    d.rect(-45, -34, 90, 62, 7, fill=d.down(PURPLE[1], PURPLE[2], PURPLE[3]), stroke=PURPLE[4], stroke_width=2)
    d.circle(0, -3, 22, fill=GOLD[4])
    d.circle(0, -4, 21, fill=d.slant(GOLD[0], GOLD[2], GOLD[3]))
    with d.at(0, -4, 0.72):
        parts.gem(d)


def saving(d):
    lit(d)
    with d.at(0, 28):
        money_box(d)
    for x, y, scale, turn in ((0, -36, 1.05, 0), (-44, -50, 0.75, -22), (42, -54, 0.8, 18)):
        with d.at(x, y, scale, turn):
            parts.gem(d)


def growing(d):
    lit(d)
    for x, rows in ((-58, 2), (-4, 4)):
        for row in range(rows):
            with d.at(x, 50 - row * 19, 1.05):
                parts.gem(d, EMERALD if row % 2 else DEEP)
    with d.at(56, 2, 1.1):
        shape = "M0 -50L30 -16H14V46H-14V-16H-30Z"
        d.path(shape, fill=GOLD[4], stroke=GOLD[4], stroke_width=7, stroke_linejoin="round", transform="translate(0 3)")
        d.path(shape, fill=d.down(GOLD[0], GOLD[1], GOLD[2], GOLD[3]), stroke=GOLD[0], stroke_width=2, stroke_linejoin="round")


def opened(d):
    lit(d)
    with d.at(0, -2, 0.36):
        vault(d)


def main():
    sheet, common, popup, shared = (f"{PACKAGE}/textures/emeralds_bank", f"{PACKAGE}/textures/common", f"{PACKAGE}/textures/popup", "moneybank/textures")
    hall().save(f"{PACKAGE}/nopack/emeraldbank_bg")
    picture(f"{sheet}/emeraldbank_img01", 420, 410, vault)
    for name, part in (("arrow", arrow), ("light", light), ("border", border), ("band", band)):
        part().save(f"{common}/emeraldbank_{name}")
    plate().save(f"{shared}/common/moneybank_plate")
    round_button(64, BLUE, letter_i).save(f"{shared}/common/moneybank_btn_info")
    round_button(64, RED, cross).save(f"{shared}/common/moneybank_btn_close")
    round_button(64, RED, cross).save(f"{shared}/info_popup/moneybank_popup_close")

    popup_frame(160).save(f"{popup}/system_popup_bg01")
    popup_panel(80).save(f"{popup}/emeraldbank_popup_card")
    round_button(64, RED, cross).save(f"{popup}/emeraldbank_popup_close")
    picture(f"{popup}/emeraldbank_popup_title", 680, 116, lambda d: parts.ribbon(d, 660, EMERALD))
    for index, part in enumerate((saving, growing, opened), 1):
        picture(f"{popup}/emeraldbank_popup_img0{index}", 190, 150, part)
    for suffix, letters in translated():
        thin = suffix == "_chinese"  # its letters are missing in the thick font
        if thin:
            letters = Lettering("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc")  # of fonts-wqy-microhei
        for name, width, height in (("textures/popup_language/emeraldbank_popup_lbl", 500, 40), ("textures/emeralds_bank/emeraldbank_lbl", 640, 62)):
            d = Drawing(width, round(height * 1.7))
            gilded(d, letters.word(TITLES[suffix], width / 2, d.height / 2 - 2, height, 1, width - height), height, bolder=0.08 if thin else 0)
            d.save(f"{PACKAGE}{suffix}/{name}")


if __name__ == "__main__":
    main()
