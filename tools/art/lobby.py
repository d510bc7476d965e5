#!/usr/bin/python3
"""Draws the package "lobby": the hall, the loading picture, header and footer, the first slot cards."""

import math

import parts
from cards import slot_machine
from drawing import Drawing, number, sector, star
from kit import button, round_button
from lettering import Lettering
from palette import BLUE, GOLD, GRAY, GREEN, PINK, PURPLE, RED
from scenery import bulbs, lights, rays


def column(d, x, top, bottom, width):
    shaft = d.across("#3a1468", "#8d4bd0", "#c58cf2", "#7a37bd", "#2c0c55")
    gold = d.across("#8a4a06", "#ffd766", "#fff6c4", "#f2a522", "#7a3a02")
    w = width / 2
    d.rect(x - w, top, width, bottom - top, fill=shaft)
    flutes = "".join(f"M{number(x + w * k)} {top}V{bottom}" for k in (-0.62, -0.32, 0, 0.32, 0.62))
    d.path(flutes, stroke="#2c0c55", stroke_width=width * 0.035, opacity=0.45)
    for y, spread, height in ((top - width * 0.1, 1.45, 0.2), (top + width * 0.12, 1.2, 0.14), (bottom - width * 0.3, 1.2, 0.14), (bottom - width * 0.14, 1.5, 0.24)):
        d.rect(x - w * spread, y, width * spread, width * height, width * 0.05, fill=gold)


def arch(d, x, width, top, bottom):
    """An alcove with a warm light in it."""
    w = width / 2
    shape = f"M{number(x - w)} {bottom}V{number(top + w)}A{number(w)} {number(w)} 0 0 1 {number(x + w)} {number(top + w)}V{bottom}Z"
    d.path(shape, fill=d.glow("#f7a35a", "#c9467a", "#6a1f96", "#2f0f66", cx=0.5, cy=0.62, r=0.8))
    d.path(shape, fill="none", stroke=d.down(GOLD[1], GOLD[2], GOLD[3]), stroke_width=width * 0.05)
    d.path(shape, fill="none", stroke="#4a1d08", stroke_width=width * 0.012, opacity=0.6)


def chandelier(d, x, y, scale):
    with d.at(x, y, scale):
        d.circle(0, 52, 150, fill=d.glow((0, "#ffe9a6", 0.55), (0.4, "#ffb84a", 0.22), (1, "#ffb84a", 0)))
        d.path("M0 -90V-20", stroke=GOLD[3], stroke_width=5)
        for rx, cy in ((78, 36), (46, 2)):
            d.path(f"M-{rx} {cy}Q0 {cy + 34} {rx} {cy}L{rx - 6} {cy + 12}Q0 {cy + 46} -{rx - 6} {cy + 12}Z", fill=d.down(GOLD[0], GOLD[2], GOLD[4]))
            drops = ""
            for i in range(9):
                u = -1 + i / 4
                px, py = u * (rx - 8), cy + 14 + 17 * (1 - u * u)
                drops += f"M{number(px)} {number(py)}l4 9l-4 8l-4 -8Z"
            d.path(drops, fill=d.down("#fff", "#ffdca0"), opacity=0.9)
            for i in range(5):
                u = -1 + i / 2
                px, py = u * rx, cy + 10 * (1 - u * u) - 4
                d.path(f"M{number(px)} {number(py - 20)}q6 9 0 16q-6 -7 0 -16Z", fill=d.down("#fff", "#ffe27a", "#ff9a2e"))
        d.circle(0, -18, 9, fill=d.glow(GOLD[0], GOLD[2], GOLD[3], cx=0.35, cy=0.3, r=0.8))


def curtain(d, side):
    """Velvet at the left edge, or mirrored at the right one."""
    with d.group(transform="translate(1560 0) scale(-1 1)" if side > 0 else None):
        folds = ["#3a0d66", "#7a2396", "#a83cb4", "#5c1684", "#9230a4", "#48107a"]
        x = 0
        for i, color in enumerate(folds * 2):
            width = 26 - i * 1.2
            d.path(f"M{number(x)} 0H{number(x + width)}Q{number(x + width * 0.7)} 250 {number((x + width) * 0.42)} 430Q{number((x + width) * 0.5)} 560 {number((x + width) * 0.62)} 720H{number(x * 0.62)}"
                   f"Q{number(x * 0.5)} 560 {number(x * 0.42)} 430Q{number(x * 0.7 + 1)} 250 {number(x)} 0Z", fill=color, stroke=color)
            x += width
        d.path("M0 418Q60 440 108 420L104 444Q58 464 0 444Z", fill=d.down(GOLD[0], GOLD[2], GOLD[4]))


def drape(d):
    edge = "Q1380 84 1230 50Q1080 90 930 52Q780 92 630 52Q480 90 330 50Q180 84 0 48"
    d.path(f"M0 0H1560V48{edge}Z", fill=d.down("#3a0a5c", "#7a1f96", "#b03aa8"))
    d.path("M1560 48" + edge, fill="none", stroke=d.down(GOLD[0], GOLD[2], GOLD[3]), stroke_width=7)


def hall(d, lettering):
    """1560 x 720: machines in alcoves on both sides, a bright end, a carpet towards it."""
    d.rect(0, 0, 1560, 720, fill=d.down("#160840", "#34127a", "#6a2496", "#3a1068"))
    d.ellipse(780, 330, 700, 400, fill=d.glow((0, "#ffc46a", 0.75), (0.3, "#e0568a", 0.45), (1, "#6a2496", 0)))
    rays(d, 780, 300, 900, 22, "#ffe2b0", 0.2)
    floor = 505
    alcoves = ((230, 92, 214, 520), (372, 130, 172, 545), (560, 182, 118, 580))
    for side in (-1, 1):
        for x, width, top, bottom in alcoves:
            arch(d, 780 + side * x, width, top, bottom)
    d.path(f"M0 {floor + 105}L470 {floor}H1090L1560 {floor + 105}V720H0Z", fill=d.down("#5a1a80", "#2b0b5a", "#140634"))
    d.path(f"M640 {floor}H920L1300 720H260Z", fill=d.down("#d23a5c", "#98175a", "#5c0d4a"))
    d.path(f"M640 {floor}L260 720M920 {floor}L1300 720", stroke=d.down(GOLD[1], GOLD[2]), stroke_width=6)
    d.path(f"M662 {floor}L334 720M898 {floor}L1226 720", stroke=GOLD[2], stroke_width=2, opacity=0.7)
    for y, size in ((528, 10), (566, 17), (626, 27), (702, 40)):
        for k in (-1, 0, 1):
            d.path(star(0, 0, size, size * 0.45, 4), transform=f"translate({780 + k * (y - 430) * 0.92:.0f} {y}) scale(1 .42)", fill=GOLD[1], opacity=0.4)
    d.ellipse(780, 520, 520, 60, fill=d.glow((0, "#ffe2a0", 0.5), (1, "#ffb84a", 0)))
    machine = d.stamp(slot_machine, lettering)
    for side in (-1, 1):
        for x, width, top, bottom in alcoves:
            scale = width / 250
            d.put(machine, 780 + side * x, bottom - 104 * scale, scale)
        for x, width, top, bottom in ((300, 26, 176, 528), (462, 40, 128, 556), (684, 62, 66, 604)):
            column(d, 780 + side * x, top, bottom, width)
    for x, y, scale in ((330, 112, 0.62), (1230, 112, 0.62), (780, 128, 0.85)):
        d.path(f"M{x} 0V{y}", stroke=GOLD[3], stroke_width=4 * scale)
        chandelier(d, x, y, scale)
    drape(d)
    for side in (-1, 1):
        curtain(d, side)
    lights(d, 7, 34, (240, 130, 1320, 640), (5, 20))


def lobby_background(lettering):
    d = Drawing(1560, 720)
    hall(d, lettering)
    d.rect(0, 0, 1560, 720, fill=d.glow((0, "#12052e", 0), (0.55, "#12052e", 0.05), (1, "#0a0320", 0.6), r=0.72))
    return d


def garland(d):
    """Fir twigs with lamps, hung over the hall from wall to wall."""
    sag = lambda x: 96 + 34 * math.sin(math.pi * ((x / 260) % 1))
    twig = d.stamp(lambda d: d.path("M0 0L-9 13M0 0L0 16M0 0L9 13", stroke=d.down("#5ed06a", "#0b6a3a"), stroke_width=4, stroke_linecap="round"))
    for x in range(0, 1561, 10):
        d.put(twig, x, round(sag(x)), 1.3, (x * 7) % 40 - 20)
    for i, x in enumerate(range(26, 1560, 52)):
        color = ("#ff5a4a", "#ffd23a", "#4ac2ff")[i % 3]
        d.circle(x, round(sag(x)) + 14, 18, fill=d.glow((0, color, 0.6), (1, color, 0)))
        d.circle(x, round(sag(x)) + 14, 7, fill=d.glow("#fff", color, cx=0.35, cy=0.3, r=0.9))


def snow(d):
    seed = 3
    flake = d.stamp(lambda d: d.circle(0, 0, 10, fill=d.glow((0, "#fff", 0.95), (0.45, "#fff", 0.7), (1, "#dff0ff", 0))))
    for _ in range(170):
        seed = (seed * 1103515245 + 12345) % 2**31
        d.put(flake, (seed >> 8) % 1560, 90 + (seed >> 4) % 630, 0.3 + (seed >> 16) % 9 / 12)


def christmas_background(lettering):
    d = Drawing(1560, 720)
    hall(d, lettering)
    d.rect(0, 0, 1560, 720, fill=d.down((0, "#0a2f7a", 0.55), (0.6, "#1c5fb0", 0.35), (1, "#9fd4ff", 0.3)))
    garland(d)
    snow(d)
    return d


def bat(d):
    wing = "M0 -6Q-12 -26 -46 -24Q-34 -14 -36 0Q-26 -8 -18 4Q-10 -4 0 12"
    d.path(wing + "Q10 -4 18 4Q26 -8 36 0Q34 -14 46 -24Q12 -26 0 -6Z", fill="#12041f")
    d.path("M-7 -4L-8 -15L-2 -8H2L8 -15L7 -4Z", fill="#12041f")


def cobweb(d, side):
    """In the upper corner below the drape."""
    with d.at(780 + side * 780, 62):
        spokes = [(-side * 230 * math.cos(a), 230 * math.sin(a)) for a in (0.05, 0.4, 0.8, 1.2, 1.52)]
        d.path("".join(f"M0 0L{number(x)} {number(y)}" for x, y in spokes), stroke="#e9dcff", stroke_width=2, opacity=0.6)
        for part in (0.3, 0.5, 0.72, 0.95):
            thread = f"M{number(spokes[0][0] * part)} {number(spokes[0][1] * part)}"
            for (x0, y0), (x, y) in zip(spokes, spokes[1:]):
                thread += f"Q{number((x0 + x) * part * 0.4)} {number((y0 + y) * part * 0.4)} {number(x * part)} {number(y * part)}"
            d.path(thread, fill="none", stroke="#e9dcff", stroke_width=2, opacity=0.6)


def halloween_background(lettering):
    d = Drawing(1560, 720)
    hall(d, lettering)
    d.rect(0, 0, 1560, 720, fill=d.down((0, "#14052e", 0.72), (0.55, "#5a1a08", 0.45), (1, "#ff7a1a", 0.35)))
    d.circle(1130, 150, 120, fill=d.glow((0, "#ffe2a0", 0.5), (1, "#ff9a2e", 0)))
    d.circle(1130, 150, 56, fill=d.glow("#fffbe0", "#ffd98a", "#f0a040", cx=0.4, cy=0.35, r=0.75))
    flying = d.stamp(bat)
    for x, y, scale, turn in ((1080, 132, 0.9, -8), (1210, 190, 0.6, 12), (420, 140, 1.1, 6), (560, 190, 0.55, -10), (300, 210, 0.6, 14), (860, 120, 0.5, -6)):
        d.put(flying, x, y, scale, turn)
    for side in (-1, 1):
        cobweb(d, side)
    return d


def logo(d, lettering):
    """The game's name on a plate with lamps, 600 x 290 around (0, 0)."""
    d.rect(-270, -92, 540, 214, 70, fill="#000", opacity=0.5, filter=d.blur(10))
    d.rect(-270, -104, 540, 214, 70, fill=GOLD[4])
    d.rect(-270, -110, 540, 214, 70, fill=d.down(GOLD[0], GOLD[1], GOLD[2], GOLD[3]))
    d.rect(-240, -82, 480, 158, 46, fill="#2a0a5e")
    d.rect(-237, -79, 474, 152, 44, fill=d.glow("#c255ff", "#7a2bd0", "#3d1290", "#240a5e", cy=0.4, r=0.75))
    rim = []
    for i in range(13):
        rim += [(-200 + i * 400 / 12, -96), (-200 + i * 400 / 12, 90)]
    for side in (-1, 1):
        rim += [(side * (200 + 54 * math.sin(a)), -3 - (93 - 54 + 54 * math.cos(a)) * up) for a in (0.5, 1.1) for up in (-1, 1)]
        rim += [(side * 255, y) for y in (-26, 20)]
    bulb = d.stamp(lambda d: bulbs(d, [(0, 0)], 6.5))
    for x, y in rim:
        d.put(bulb, x, y)
    below = lettering.word("CASINO", 0, 50, 26, spacing=9)
    d.path(below, fill="#1c0440", stroke="#1c0440", stroke_width=9, stroke_linejoin="round", transform="translate(0 2)")
    d.path(below, fill=d.down("#fff", "#ffe9a8"))
    outline = lettering.word("LUMITRA", 0, -20, 80, spacing=6, width=430)
    d.path(outline, fill="#1c0440", stroke="#1c0440", stroke_width=20, stroke_linejoin="round", transform="translate(0 6)")
    d.path(outline, fill="#8a1216", stroke="#8a1216", stroke_width=11, stroke_linejoin="round", transform="translate(0 5)")
    d.path(outline, fill="#e8362a", stroke=d.down("#ff7a4a", "#d3201f"), stroke_width=11, stroke_linejoin="round")
    d.path(outline, fill=d.down(GOLD[0], GOLD[1], "#ffb51f", GOLD[1]), stroke=d.down("#fff", GOLD[1], GOLD[3]), stroke_width=3, stroke_linejoin="round")
    shine = d.clip(f'<path d="{outline}"/>')
    d.path("M-240 -70H240V-14Q0 -34 -240 -6Z", fill="#fff", opacity=0.38, clip_path=shine)
    with d.at(0, -122, 1.7):
        parts.crown(d)
    for x, y, size in ((-176, -44, 16), (182, 38, 14), (60, -58, 10), (-60, 52, 9), (232, -74, 12)):
        parts.sparkle(d, x, y, size)


def loading_background():
    """Without the logo, which stands before it: in a narrow window it is smaller, and whole."""
    d = Drawing(1560, 720)
    d.rect(0, 0, 1560, 720, fill=d.glow("#c83fd0", "#7424b8", "#35107a", "#12063a", cy=0.42, r=0.68))
    rays(d, 780, 300, 980, 20, "#ffd9ff", 0.3, 4)
    lights(d, 11, 60, (150, 90, 1410, 600), (5, 26))
    d.path("M0 600Q780 500 1560 600V720H0Z", fill=d.down("#6a1fa8", "#2a0a5e", "#12063a"))
    d.ellipse(780, 566, 560, 34, fill=d.glow((0, "#ffe2a0", 0.55), (1, "#ffb84a", 0)))
    drape(d)
    for side in (-1, 1):
        curtain(d, side)
    coin, chip = d.stamp(parts.coin), d.stamp(parts.chip)
    red_chip, stone = d.stamp(parts.chip, RED, False), d.stamp(parts.gem, PINK)
    seed = 5
    for row in range(7):  # heaps that rise towards the edges
        for i in range(15 - row):
            for side in (-1, 1):
                seed = (seed * 1103515245 + 12345) % 2**31
                jitter, pick = (seed >> 8) % 24 - 12, (seed >> 14) % 17
                x = 780 + side * (800 - i * 46 + jitter)
                y = 590 + row * 24 + i * i * 0.75 + jitter * 0.4
                if y < 745:
                    d.put({0: chip, 1: red_chip, 2: stone}.get(pick, coin), round(x), round(y), 0.95 if pick != 2 else 1.1, (seed >> 10) % 60 - 30)
    for x, y, scale, turn in ((430, 150, 0.8, -20), (1130, 170, 0.9, 24), (350, 330, 0.6, 30), (1230, 360, 0.7, -16), (480, 470, 0.5, 12), (1090, 480, 0.55, -30)):
        d.put(coin, x, y, scale, turn)
    return d


def bar(height, up):
    """Across the screen's whole width, with a gold edge below (header) or above (footer)."""
    d = Drawing(1560, height)
    body = height - 8
    with d.group(transform=f"translate(0 {height}) scale(1 -1)" if up else None):
        d.rect(0, body - 4, 1560, 8, fill="#000", opacity=0.4, filter=d.blur(1.5))
        d.rect(0, 0, 1560, body, fill=d.down("#3b1590", "#2a0f70", "#4a1fa8") if up else d.down("#1a0a4a", "#34138a", "#5526b8"))
        d.rect(0, body - 9, 1560, 2, fill="#c79aff", opacity=0.5)
        d.rect(0, body - 5, 1560, 6, fill=d.down(GOLD[3], GOLD[2], GOLD[0]) if up else d.down(GOLD[0], GOLD[2], GOLD[3]))
        d.rect(0, body + 1, 1560, 1.5, fill=GOLD[4])
    return d


def balance(part):
    """A sunken plate for an amount, the thing counted at its left end. It stretches behind it."""
    d = Drawing(120, 60)
    d.rect(22, 9, 94, 42, 21, fill=d.down(GOLD[3], GOLD[2], GOLD[0]))
    d.rect(24, 11, 90, 38, 19, fill="#0b0530")
    d.rect(25, 13, 88, 36, 18, fill=d.down("#0e0738", "#1f1260", "#2c1a7e"))
    with d.at(30, 29, 0.84):
        part(d)
    return d


def level_bar():
    d = Drawing(60, 30)
    d.rect(0, 0, 60, 30, 15, fill=d.down(GOLD[3], GOLD[2], GOLD[0]))
    d.rect(2.5, 2.5, 55, 25, 12.5, fill=d.down("#0b0530", "#1f1260"))
    return d


def level_fill():
    d = Drawing(50, 20)
    d.rect(0, 0, 50, 20, 10, fill=d.down("#8ff0ff", "#24b6f5", "#0f6fd8"))
    d.rect(5, 3, 40, 6, 3, fill="#fff", opacity=0.55)
    return d


def loading_bar():
    """A sunken groove in a gold rim, and the light that fills it. Both stretch in the middle."""
    groove, light = Drawing(72, 48), Drawing(56, 32)
    groove.rect(0, 3, 72, 45, 22.5, fill="#12042e", opacity=0.5)
    groove.rect(1, 0, 70, 45, 22.5, fill=groove.down(*GOLD[:4]))
    groove.rect(4, 3, 64, 39, 19.5, fill=GOLD[4])
    groove.rect(5.5, 5, 61, 36, 18, fill=groove.down("#12042e", "#2a0f5e", "#3d1a80"))
    light.rect(0, 0, 56, 32, 16, fill=light.down("#fff3a0", "#ffb51f", "#f0439f", "#a5146e"))
    light.rect(7, 4, 42, 9, 4.5, fill="#fff", opacity=0.5)
    return groove, light


def star_badge():
    d = Drawing(76, 76)
    with d.at(38, 38, 1.12):
        parts.gold_star(d)
    return d


def vip_badge():
    """For the header: a crown on a violet seal."""
    d = Drawing(72, 72)
    with d.at(36, 36):
        seal = star(0, 0, 31, 27, 14)
        d.path(seal, fill="#000", opacity=0.4, filter=d.blur(1.6), transform="translate(0 3)")
        d.path(seal, fill=d.down(GOLD[0], GOLD[2], GOLD[3]), stroke=GOLD[4], stroke_width=1.5, stroke_linejoin="round")
        d.circle(0, 0, 23.5, fill=GOLD[4])
        d.circle(0, 0, 22.5, fill=d.glow(PURPLE[1], PURPLE[2], PURPLE[3], PURPLE[4], cy=0.3, r=0.8))
        with d.at(0, 1, 0.58):
            parts.crown(d)
    return d


def lines(d, edge):
    for width, color, drop in ((8, edge, 1), (5, "#fff", 0)):
        d.path("M-10 -10H10M0 -10M-10 -1H10M-10 8H10", stroke=color, stroke_width=width, stroke_linecap="round", transform=f"translate(0 {drop})")


def gear(d, edge):
    teeth = "".join(sector(0, -1.5, 0, 16, i * 45 - 11, i * 45 + 11) for i in range(8))
    for color, width, drop in ((edge, 4, 1.2), ("#fff", 1, 0)):
        with d.at(0, drop):
            d.path(teeth, fill=color, stroke=color, stroke_width=width, stroke_linejoin="round")
            d.circle(0, -1.5, 11.5 + width / 2, fill=color)
    d.circle(0, -1.5, 5.2, fill=BLUE[3])


def plus(d, edge):
    for width, color, drop in ((11, edge, 1.5), (7.5, "#fff", 0)):
        d.path("M-10 -1.5H10M0 -11.5V8.5", stroke=color, stroke_width=width, stroke_linecap="round", transform=f"translate(0 {drop})")


def left(d, edge):
    for width, color, drop in ((10, edge, 1.5), (6.5, "#fff", 0)):
        d.path("M5 -12L-6 -1.5L5 9", fill="none", stroke=color, stroke_width=width, stroke_linecap="round", stroke_linejoin="round", transform=f"translate(0 {drop})")


def switch(colors):
    """The groove of a switch; its knob slides in it."""
    d = Drawing(112, 52)
    d.rect(0, 0, 112, 52, 26, fill=d.down(GOLD[3], GOLD[2], GOLD[0]))
    d.rect(3, 3, 106, 46, 23, fill=colors[4])
    d.rect(4, 5, 104, 44, 22, fill=d.down(colors[3], colors[2], colors[1]))
    return d


def knob():
    d = Drawing(52, 52)
    d.circle(26, 28, 21, fill="#000", opacity=0.4, filter=d.blur(1.5))
    d.circle(26, 25.5, 21, fill=d.down("#ffffff", "#dcd6ee", "#a59cc8"))
    d.circle(26, 25.5, 16, fill=d.down("#c9c2e0", "#f6f3ff"))
    return d


def buy_button():
    """The header's largest button, lit from behind."""
    d = button(220, 84, GREEN)
    for x, y, size in ((34, 24, 9), (188, 50, 7), (196, 22, 5)):
        parts.sparkle(d, x, y, size, 0.9)
    return d


def main():
    lettering = Lettering()
    lobby_background(lettering).save("lobby/nopack/lobby_bg")
    christmas_background(lettering).save("lobby/nopack/lobby_bg_christmas")
    halloween_background(lettering).save("lobby/nopack/lobby_bg_halloween")
    loading_background().save("lobby/nopack/loading_bg")
    plate = Drawing(620, 320)
    with plate.at(310, 182):
        logo(plate, lettering)
    plate.save("lobby/nopack/logo")
    screen = {"header_bar": bar(84, False), "footer_bar": bar(104, True), "coin_plate": balance(parts.coin), "chip_plate": balance(parts.emerald),
              "level_bar": level_bar(), "level_fill": level_fill(), "level_star": star_badge(), "vip_badge": vip_badge(), "btn_buy": buy_button(),
              "btn_menu": round_button(64, PURPLE, lines), "btn_settings": round_button(64, BLUE, gear), "btn_plus": round_button(44, GREEN, plus),
              "btn_back": round_button(64, PURPLE, left), "switch_on": switch(GREEN), "switch_off": switch(GRAY), "switch_knob": knob()}
    screen["loading_bar"], screen["loading_fill"] = loading_bar()
    for name, drawing in screen.items():
        drawing.save(f"lobby/textures/lobby/{name}")


if __name__ == "__main__":
    main()
