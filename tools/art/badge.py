#!/usr/bin/python3
"""Draws the badges' package: the medals of the three tiers and the pick game."""

import emblems
import parts
import studio
from drawing import Drawing, star
from palette import BLUE, BRONZE, GOLD, GREEN, PINK, PURPLE, RED, SILVER


def open_box(d, lit):
    """The lid lies tilted above the box, and leaves room for the prize."""
    if lit:
        d.circle(0, 0, 47, fill=d.glow((0, "#fff8d0", 1), (0.55, "#ffd24a", 0.6), (1, "#ffc02e", 0)))
    with d.at(0, 7, 0.9):
        parts.gift_box(d, PURPLE)
    with d.at(10, -10, 0.72, 16):
        parts.gift_lid(d, PURPLE)


def closed_box(d):
    d.shadow(0, 41, 38, 6)
    with d.at(0, 7, 0.9):
        parts.gift(d, PURPLE)


def burst(size):
    d = Drawing(size, size)
    half = size / 2
    d.circle(half, half, half, fill=d.glow((0, "#fff8d0", 0.95), (0.4, "#ffd24a", 0.45), (1, "#ffc02e", 0)))
    for x, y, radius in ((0.5, 0.5, 0.26), (0.25, 0.3, 0.12), (0.76, 0.28, 0.09), (0.7, 0.74, 0.13), (0.28, 0.72, 0.08)):
        parts.sparkle(d, x * size, y * size, radius * size)
    return d


def confetti():
    d = Drawing(900, 520)
    for i in range(60):
        with d.at(20 + i * 373 % 860, 20 + i * i * 37 % 480, 1, i * 47):
            d.rect(-9, -4, 18, 8, 2, fill=(GOLD, PINK, BLUE, GREEN)[i % 4][1])
    return d


for tier, (ribbon, metal) in enumerate(((GREEN, BRONZE), (BLUE, SILVER), (RED, GOLD)), 1):
    studio.icon(emblems.medal, 180, ribbon, lambda d, metal=metal: parts.gold_star(d, metal), metal).save(f"badge/textures/main/tier{tier}")
studio.icon(closed_box, 180).save("badge/textures/main/box")
studio.title("BADGE PICKS", 620, 120, GOLD).save("badge/textures/main/pick_title")
studio.title("BOOSTER PICK", 660, 130, GOLD, ribbon=PINK).save("badge/textures/main/booster_title")
studio.title("YOU WON", 520, 130, GOLD, ribbon=PINK).save("badge/textures/main/win_title")
burst(140).save("badge/textures/main/spark")

studio.backdrop("blue", motifs=(emblems.medal, parts.gold_star), floor=True).save("badge/nopack/pick_normal")
studio.backdrop("red", motifs=(emblems.bolt, parts.gold_star), floor=True).save("badge/nopack/pick_booster")
reel_window = Drawing(200, 104)
reel_window.rect(0, 0, 200, 104, 16, fill="#fff")
reel_window.save("badge/images/badge_pick_img11")

studio.skeleton("badge/spines/pick",
                {"closed": studio.icon(closed_box, 320), "lit": studio.icon(open_box, 320, True), "open": studio.icon(open_box, 320, False)},
                {"animation1": ("breathe", 1.6), "animation2": ("pop", 32 / 30, "lit"), "animation3": ("still", 1, "open"),
                 "animation4": ("pop", 11 / 30), "animation5": ("still", 1), "animation6": ("pop", 32 / 30, "open")})
studio.skeleton("badge/spines/pick_particle", burst(220), {"animation": ("vanish", 0.6)})
studio.skeleton("badge/spines/pick_progress", burst(320), {"animation": ("vanish", 0.8)})
studio.skeleton("badge/spines/ribbon", confetti(), {"animation": ("drop", 1.6)})


def ring(d, metal, points):
    """A medal's rim, open in the middle."""
    hole = "M30 0A30 30 0 1 0 -30 0A30 30 0 1 0 30 0Z"
    d.path(star(0, 0, 44, 38, points) + hole, fill=d.down(metal[0], metal[1], metal[3]), fill_rule="evenodd", stroke=metal[4],
           stroke_width=1.6, stroke_linejoin="round")
    d.circle(0, 0, 33.5, fill="none", stroke=metal[0], stroke_width=1, opacity=0.8)


def disc(d, colors):
    d.circle(0, 0, 33, fill=d.glow(colors[1], colors[2], colors[3], cy=0.3, r=0.8))


for tier, (inside, metal, points) in enumerate(((GREEN, BRONZE, 12), (BLUE, SILVER, 16), (RED, GOLD, 20)), 1):
    studio.icon(ring, 260, metal, points).save(f"badge/textures/frames/frame{tier}")
    studio.icon(disc, 260, inside).save(f"badge/textures/frames/bg{tier}")
for number, metal in enumerate((BRONZE, SILVER, GOLD, PINK), 1):
    border = Drawing(280, 370)
    border.rect(10, 10, 260, 350, 30, fill="none", stroke=metal[4], stroke_width=19)
    border.rect(10, 10, 260, 350, 30, fill="none", stroke=border.slant(metal[0], metal[2], metal[1], metal[3]), stroke_width=13)
    border.save(f"badge/textures/frames/slot{number}")
veil = Drawing(64, 84)
veil.rect(0, 0, 64, 84, 8, fill="#100820", opacity=0.65)
veil.save("badge/textures/frames/veil")
studio.title("NEW BADGE!", 600, 140, GOLD, ribbon=PINK).save("badge/textures/frames/get_title")
studio.title("YOUR PICKS", 600, 140, GOLD, ribbon=PINK).save("badge/textures/frames/prize_title")
studio.skeleton("badge/spines/lock", studio.icon(emblems.ICONS["lock"], 64), {"animation1": ("shake", 0.5), "animation2": ("pop", 0.4)})
