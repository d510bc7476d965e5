#!/usr/bin/python3
"""Draws the birthday: a cake among balloons, then the card with the gift and the avatar."""

import emblems
import heads
import parts
import studio
from drawing import Drawing, circle
from lettering import translated
from palette import BLUE, GOLD, GREEN, PINK, PURPLE, RED, YELLOW
from scenery import rays

WISHES = {"": ("HAPPY", "BIRTHDAY!"), "_german": ("ALLES GUTE", "ZUM GEBURTSTAG!"), "_chinese": ("生日", "快樂！"),
          "_japanese": ("お誕生日", "おめでとう！")}


def cake(d):
    d.ellipse(0, 38, 46, 6, fill=d.down("#fff", "#c9c3e6"))
    for half, top, tall, colors in ((37, 10, 27, PINK), (26, -12, 23, BLUE)):
        d.rect(-half, top, half * 2, tall, 4, fill=d.across(colors[2], colors[1], colors[2]), stroke=colors[4], stroke_width=1.2)
        drip = half * 2 / 6
        d.path(f"M{half} {top + 6}{f'q{-drip / 2:.1f} 9 {-drip:.1f} 0' * 6}v-3q0 -4 4 -4h{half * 2 - 8}q4 0 4 4Z", fill="#fff8ee")
    for x in (-14, 0, 14):
        d.rect(x - 2, -29, 4, 17, 1, fill=d.across(YELLOW[1], YELLOW[2]), stroke=GOLD[4], stroke_width=0.7)
        d.path(f"M{x} -42q7 9 0 12q-7 -3 0 -12Z", fill=d.down(RED[1], GOLD[0]))


def balloon(d, x, y, colors):
    d.path(f"M{x} {y + 58}q-14 50 0 90t0 70", fill="none", stroke="#fff", stroke_width=2, opacity=0.7)
    d.ellipse(x, y, 48, 60, fill=d.glow(colors[0], colors[1], colors[3], cx=0.35, cy=0.3, r=0.8))


def celebration(lettering, upper, lower):
    d = Drawing(1000, 700)
    rays(d, 500, 400, 300, 18, GOLD[0], 0.8)
    for x, y, colors in ((90, 290, RED), (190, 370, BLUE), (110, 460, YELLOW), (910, 290, GREEN), (810, 370, PINK), (890, 460, PURPLE)):
        balloon(d, x, y, colors)
    with d.at(500, 440, 4.4):
        cake(d)
    emblems.letters(d, upper, 500, 65, 70, lettering=lettering)
    emblems.letters(d, lower, 500, 170, 92, 940, lettering=lettering)
    return d


def card():
    """Its words are texts of the layout."""
    d = Drawing(820, 480)
    d.rect(6, 6, 808, 468, 36, fill=d.glow(PINK[2], PURPLE[2], PURPLE[3], r=0.8), stroke=d.down(GOLD[0], GOLD[2]), stroke_width=10)
    rays(d, 230, 255, 140, 14, GOLD[0], 0.8)
    with d.at(230, 245, 2.3):
        parts.gift(d, RED)
    with d.at(230, 365, 0.6):
        parts.heap(d, 400, 3)
    emblems.letters(d, "+", 415, 255, 70)
    _, (ground, clothes, *person) = heads.BIRTHDAY_HEAD
    d.circle(595, 255, 108, fill=d.glow(ground[0], ground[1], ground[3], cy=0.3, r=0.8))
    with d.group(clip_path=d.clip(circle(595, 255, 108))):
        with d.at(595, 272, 1.7):
            heads.face(d, clothes, *person)
    d.circle(595, 255, 108, fill="none", stroke=d.down(GOLD[0], GOLD[3]), stroke_width=10)
    return d


if __name__ == "__main__":
    for suffix, lettering in translated():
        studio.skeleton(f"players_birthday{suffix}/spines/sun", celebration(lettering, *WISHES[suffix]),
                        {"animation1": ("appear", 0.8), "animation2": ("float", 3)})
    studio.skeleton("players_birthday/spines/bg", card(), {"animation1": ("pop", 0.5), "animation2": ("still", 2)})
    mask = Drawing(8, 8)
    mask.rect(0, 0, 8, 8, fill="#12041f", opacity=0.85)
    mask.save("players_birthday/nopack/mask")
