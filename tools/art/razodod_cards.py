#!/usr/bin/python3
"""Draws the mission cards of Razodod Uzederezu, their badges, and what the tutorial and the tips show."""

import emblems
import festival_kit
import parts
import studio
from drawing import Drawing, rect, star
from palette import GOLD, RED, SILVER
from razodod_parts import CARD_COLORS, PACKAGE, flame
from scenery import rays

CARDS, TAGS = f"{PACKAGE}/textures/bc_mission", f"{PACKAGE}/textures/mission_tag"


def card(colors, width, height, light_at):
    d = Drawing(width, height)
    d.rect(0, 0, width, height, 22, fill=GOLD[4])
    d.rect(2, 2, width - 4, height - 4, 20, fill=d.slant(GOLD[0], GOLD[2], GOLD[3], GOLD[1]))
    inside = (7, 7, width - 14, height - 14, 16)
    d.rect(*inside, fill=d.down(colors[2], colors[3], colors[4]), stroke=colors[4], stroke_width=2)
    with d.group(clip_path=d.clip(rect(*inside))):
        d.circle(*light_at, 130, fill=d.glow((0, colors[0], 0.75), (1, colors[1], 0)))
        rays(d, *light_at, 170, 14, colors[0], 0.45)
    return d


def band(colors, width, height, opacity):
    d = Drawing(width, height)
    return d.rect(1, 1, width - 2, height - 2, 12, fill=colors[4], fill_opacity=opacity, stroke=colors[1],
                  stroke_opacity=0.45, stroke_width=1.5)


def plate(colors):
    d = Drawing(80, 72)
    return d.rect(1, 1, 78, 70, 11, fill=d.glow(colors[2], colors[3], cy=0.35, r=0.7), stroke=colors[1], stroke_width=2)


def tag(colors):
    d = Drawing(140, 36)
    return d.path("M3 3H137L128 18L137 33H3L12 18Z", fill=d.down(colors[2], colors[3], colors[4]),
                  stroke=d.down(GOLD[0], GOLD[2]), stroke_width=3, stroke_linejoin="round")


def burst(d, colors=RED):
    emblems.solid(d, star(0, 0, 43, 34, 12), colors, 3)


def open_lock(d):
    d.path("M12 -4V-24A14 14 0 0 1 40 -24V-16", fill="none", stroke=SILVER[1], stroke_width=8, stroke_linecap="round")
    emblems.solid(d, "M-27 -6H27V36H-27Z", GOLD)
    d.circle(0, 14, 6, fill=GOLD[4])


for number, colors in CARD_COLORS.items():
    card(colors, 284, 420, (142, 100)).save(f"{CARDS}/bg_b_{number}")
    card(colors, 645, 206, (84, 110)).save(f"{CARDS}/bg_b_{number}_v")
    band(colors, 262, 80, 0.55).save(f"{CARDS}/bg_m_{number}")
    band(colors, 262, 62, 0.8).save(f"{CARDS}/bg_pro_{number}")
    plate(colors).save(f"{CARDS}/bg_s_{number}")
    tag(colors).save(f"{TAGS}/bg_{number}")
studio.title("FABULOUS", 120, 34, SILVER, GOLD[4]).save(f"{PACKAGE}/textures/mission_fabulous/main_mission_fabulous_img02")
studio.icon(burst, 68).save(f"{TAGS}/multiplier")
Drawing(8, 4).rect(0, 1, 8, 2, fill=RED[1]).save(f"{TAGS}/line")
Drawing(18, 18).circle(9, 9, 8, fill=GOLD[1], stroke=GOLD[4], stroke_width=2).save(f"{PACKAGE}/textures/tips/point")
studio.icon(emblems.hand, 96).save(f"{PACKAGE}/textures/tips/hand")
studio.icon(flame, 180).save(f"{PACKAGE}/nopack/flame_exp")

studio.skeleton(f"{PACKAGE}/spines/exp_collect", studio.icon(flame, 56),
                {"animation1": ("appear", 0.2), "animation2": ("float", 0.6), "animation3": ("shake", 0.5)})
studio.skeleton(f"{PACKAGE}/spines/suo", {"closed": studio.icon(parts.padlock, 72), "open": studio.icon(open_lock, 72)},
                {"animation1": ("breathe", 2), "animation2": ("pop", 1, "open")})

studio.icon(burst, 84, GOLD).save("lobby_theme_rec/nopack/high_limit")
studio.skeleton(f"{PACKAGE}/spines/halloween_token", studio.icon(festival_kit.token, 60),
                {"animation": ("vanish", 1)}, {"label1": (0, -24)})
