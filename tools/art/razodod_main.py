#!/usr/bin/python3
"""Draws the main dialog of Razodod Uzederezu: header, reward track, leaderboard, season pages and their popups."""

import math

import emblems
import parts
import studio
from drawing import Drawing, star
from emblems import ICONS
from lettering import translated
from palette import BLUE, BRONZE, GOLD, NIGHT, PINK, PURPLE, RED, SILVER, YELLOW
from razodod_parts import FAMILY, PACKAGE, flame
from skeletons import save_animations

# For wide and for upright screens. German has the English words.
LEVEL_UP = {"": ("LEVEL UP!", "LEVEL\nUP!"), "_chinese": ("升級！", "升級！"), "_japanese": ("レベルアップ！", "レベル\nアップ！")}
METALS = {1: GOLD, 2: SILVER, 3: BRONZE}
DUSK = ("#9d92f0", "#5a4cc0", "#3b2f8f", "#241a66", "#0e0a2e")
EMBER = (YELLOW[0], YELLOW[1], YELLOW[3], RED[2], RED[4])


def save(drawing, name):
    drawing.save(f"{PACKAGE}/textures/{name}")


def plate(width, height, radius, colors, rim=GOLD, gloss=True):
    """A rounded plate in a metal rim. Without gloss it may be stretched both ways."""
    d = Drawing(width, height)
    d.rect(1, 1, width - 2, height - 2, radius, fill=d.down(rim[0], rim[2], rim[3]), stroke=rim[4], stroke_width=2)
    d.rect(5, 5, width - 10, height - 10, radius - 4, fill=d.down(*colors[1:4]) if gloss else colors[3], stroke=colors[4], stroke_width=1.5)
    if gloss:
        d.rect(9, 7, width - 18, height * 0.36, max(2, radius - 7), fill=d.down((0, "#fff", 0.45), (1, "#fff", 0.04)))
    return d


def card(colors, rim):
    """Lit along its edges, and even in the middle, where it stretches."""
    d = plate(120, 120, 22, colors, rim, gloss=False)
    for step in range(12):
        inset = 7 + step * 2
        d.rect(inset, inset, 120 - 2 * inset, 120 - 2 * inset, 16, fill="none", stroke=colors[1], stroke_width=2, opacity=0.6 * (1 - step / 12) ** 2)
    return d


def bar_fill(colors):
    d = Drawing(48, 38)
    d.rect(0, 1, 48, 36, 18, fill=d.down(*colors[:4]))
    d.rect(8, 4, 32, 11, 5, fill="#fff", opacity=0.35)
    return d


def triangle(width, height, outline):
    d = Drawing(width, height)
    emblems.solid(d, outline, GOLD, 3)
    return d


def header():
    studio.backdrop(FAMILY, 1400, 1400, motifs=(flame, ICONS["star"])).save(f"{PACKAGE}/nopack/hall")
    save(plate(64, 48, 23, NIGHT, gloss=False), "main/bar_frame")
    save(bar_fill(EMBER), "main/bc_img5")
    save(bar_fill(BLUE), "main/bc_img5_2")
    save(plate(80, 76, 22, NIGHT, DUSK, gloss=False), "main/tab_bar")
    save(plate(220, 60, 18, DUSK, DUSK), "main/tab")
    save(plate(220, 62, 18, RED), "main/tab_on")
    save(triangle(40, 26, "M4 3H36L20 20Z"), "main/tab_arrow")
    save(plate(128, 62, 20, PINK), "main/booster")
    save(studio.icon(flame, 44), "main/flame_small")
    save(studio.icon(flame, 132, RED, (YELLOW[1], YELLOW[2], YELLOW[3], RED[2], RED[4])), "main/level_flame")
    save(studio.icon(ICONS["coin"], 84), "main/coin")
    save(studio.icon(emblems.medal, 92, PURPLE, flame), "main/entrance")


def track():
    save(card(DUSK, GOLD), "track/card")
    save(card((*PURPLE[:3], PURPLE[4], NIGHT[4]), GOLD), "track/jackpot_card")
    save(plate(64, 64, 20, RED, gloss=False), "track/level")
    save(Drawing(64, 64).rect(0, 0, 64, 64, 20, fill=NIGHT[4]), "track/shade")
    save(plate(84, 84, 41, PURPLE), "track/bubble")
    save(triangle(28, 36, "M4 4L24 17L4 30Z"), "track/pointer")
    logo = Drawing(240, 220)
    with logo.at(120, 96, 2):
        ICONS["wheel"](logo)
    emblems.letters(logo, "JACKPOT", 120, 176, 40, 216)
    save(logo, "track/jackpot")


def ranks():
    for rank, metal in METALS.items():
        save(studio.icon(emblems.medal, 74, metal, str(rank), metal), f"rank/medal{rank}")
        save(plate(920, 88, 20, (metal[0], "#fff", metal[0], metal[1], metal[3]), metal), f"halloffame_bg/rank{rank}")
    d = Drawing(380, 260)
    for rank, x, top in ((2, 72, 160), (3, 308, 180), (1, 190, 124)):
        metal = METALS[rank]
        emblems.solid(d, f"M{x - 57} {top}H{x + 57}V250H{x - 57}Z", metal)
        emblems.letters(d, str(rank), x, (top + 250) / 2, 38, colors=metal)
        d.circle(x, top - 46, 36, fill=NIGHT[2], stroke=d.down(metal[0], metal[2], metal[3]), stroke_width=7)
    with d.at(190, 24, 0.55):
        parts.crown(d)
    save(d, "rank/podium")


def cup(metal):
    d = Drawing(360, 300)
    with d.at(180, 150):
        for side in (-1, 1):
            handle = f"M{side * 96} -104Q{side * 180} -116 {side * 158} -40Q{side * 142} 10 {side * 76} 22"
            d.path(handle, fill="none", stroke=metal[4], stroke_width=24, stroke_linecap="round")
            d.path(handle, fill="none", stroke=d.down(*metal[:4]), stroke_width=16, stroke_linecap="round")
        emblems.solid(d, "M-18 60H18Q18 104 62 128H-62Q-18 104 -18 60Z", metal)
        emblems.solid(d, "M-112 -124H112Q118 60 0 78Q-118 60 -112 -124Z", metal)
        emblems.solid(d, "M-122 -140H122V-120H-122Z", metal)
        d.circle(0, -36, 77, fill=metal[4])
    return d


def ribbon(colors):
    d = Drawing(560, 110)
    with d.at(280, 56, 1.1):
        parts.ribbon(d, 500, colors)
    return d


def seasons():
    for rank, metal in METALS.items():
        save(cup(metal), f"season_end/cup{rank}")
        table = plate(190, 60, 12, NIGHT, metal)
        emblems.letters(table, str(rank), 95, 30, 32, colors=metal)
        save(table, f"season_end/cup_table{rank}")
        save(ribbon((RED, BLUE, PURPLE)[rank - 1]), f"season_end/cup_win_bg_{rank}")
    save(ribbon(RED), "season_end/ribbon")

    wreath = Drawing(340, 300)
    for side in (-1, 1):
        for leaf in range(7):
            degrees = 14 + leaf * 19
            x, y = side * 122 * math.sin(math.radians(degrees)), 122 * math.cos(math.radians(degrees))
            with wreath.at(170 + x, 130 + y, 1, side * (112 - degrees)):
                emblems.solid(wreath, "M0 -34Q22 -4 0 26Q-22 -4 0 -34Z", GOLD, 3)
    save(wreath, "season_end/wreath")

    badge = Drawing(290, 290)
    emblems.solid(badge, star(145, 143, 138, 126, 24), GOLD)
    badge.circle(145, 143, 116, fill=badge.glow(RED[2], RED[3], RED[4], cy=0.3, r=0.8), stroke=GOLD[4], stroke_width=3)
    with badge.at(145, 141, 0.4, 180):
        emblems.arrow(badge, GOLD)
    save(badge, "season_end/badge")


def spark(colors):
    d = Drawing(64, 64)
    d.circle(32, 32, 30, fill=d.glow((0, colors[0]), (0.35, colors[1], 0.7), (1, colors[2], 0)))
    d.path(star(32, 32, 30, 5, 4), fill="#fff")
    return d


def burst(name, picture, flights):
    """Copies of a picture that fly apart and shrink. flights: {animation: (seconds, spread across, spread upwards)}."""
    folder, count = f"{PACKAGE}/spines/{name}", 14
    picture.save(f"{folder}/piece")
    names = [f"piece{i}" for i in range(count)]
    played = {}
    for animation, (seconds, across, up) in flights.items():
        tracks = {}
        for i, piece in enumerate(names):
            angle, reach = 2 * math.pi * i / count, (1, 0.65)[i % 2]
            goal = [round(across * reach * math.cos(angle)), round(up * reach * math.sin(angle))]
            tracks[piece] = {"move": [[0, 0, 0, [0.1, 0.7, 0.4, 1]], [seconds, *goal]],
                             "scale": [[0, 0.4, 0.4], [round(seconds * 0.4, 3), 1.1, 1.1], [seconds, 0, 0]]}
        played[animation] = (seconds, tracks, {})
    save_animations(f"{folder}/spine", [{"name": piece} for piece in names],
                    [{"name": piece, "bone": piece, "image": "piece"} for piece in names], played)


def level_up(height, text, lettering):
    d = Drawing(640, height)
    lines = text.split("\n")
    with d.at(320, height - 200, 4.1):
        flame(d, RED, (YELLOW[1], YELLOW[2], YELLOW[3], RED[2], RED[4]))
    for index, line in enumerate(lines):
        emblems.letters(d, line, 320, 80 + index * 120, 92, 600, lettering=lettering)
    return d


def skeletons():
    spines = f"{PACKAGE}/spines"
    burst("exp_fly_end", spark(YELLOW), {"animation": (0.5, 100, 100)})
    burst("reward_coin_2", studio.icon(ICONS["coin"], 56), {"animation": (0.7, 130, 130)})
    for prefix, colors in (("", YELLOW), ("blue_", BLUE)):
        burst(f"{prefix}exp_full", spark(colors), {"animation": (0.6, 400, 44), "animation2": (0.6, 240, 44)})
        studio.skeleton(f"{spines}/{prefix}progress_top", spark(colors), {"animation": ("turn", 0.6)})
    for suffix, gold, light in (("", (520, 280), (100, 130)), ("_v", (340, 460), (300, 50))):
        burst(f"new_season_gold{suffix}", studio.icon(ICONS["coin"], 72), {"animation": (2, *gold)})
        burst(f"new_season_light{suffix}", spark(GOLD), {"animation": (0.8, *light)})

    glow = Drawing(250, 124)
    glow.rect(26, 26, 198, 72, 36, fill=YELLOW[1], filter=glow.blur(8))
    studio.skeleton(f"{spines}/button_glow", glow, {"animation": ("breathe", 1.2)})
    studio.skeleton(f"{spines}/level_lock", studio.icon(ICONS["lock"], 80), {"animation1": ("breathe", 2), "animation2": ("vanish", 0.66)})
    studio.skeleton(f"{spines}/collect_all_title", studio.title("COLLECT ALL", 600, 120, ribbon=RED), {"animation": ("breathe", 2)})
    for suffix, lettering in translated():
        for name, height, words in zip(("level_item", "level_item_v"), (560, 680), LEVEL_UP.get(suffix, ())):
            studio.skeleton(f"{PACKAGE}{suffix}/spines/{name}", level_up(height, words, lettering), {"animation": ("breathe", 1.5)})
    studio.hero(ICONS["chest"], 320, 220).save(f"{PACKAGE}/nopack/heap")


header()
track()
ranks()
seasons()
skeletons()
