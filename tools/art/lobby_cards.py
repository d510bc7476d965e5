#!/usr/bin/python3
"""Draws the lobby cards of the few activities that have art of their own; the others show a poster."""

import emblems
import parts
import studio
from lettering import Lettering, gilded
from palette import GOLD
from scenery import rays

WIDTH, HEIGHT = 234, 467


def card(family, lines, part):
    """A title above a prize on its heap; the foot stays free for a number and the button."""
    d = studio.backdrop(family, WIDTH, HEIGHT, motifs=(part,))
    rays(d, WIDTH / 2, 215, 115, 14, GOLD[0], 0.8)
    with d.at(WIDTH / 2, 215, 1.7):
        part(d)
    with d.at(WIDTH / 2, 312, 0.5):
        parts.heap(d, 400, 3)
    for index, line in enumerate(lines):
        gilded(d, Lettering().word(line, WIDTH / 2, 52 + index * 44, 32, 1, WIDTH - 36), 32, (*GOLD[:3], GOLD[1]), GOLD[4])
    return d


studio.title("NEW\nALBUM", 210, 120, GOLD).save("activities/stamp/img_01")
studio.title("NEUES\nALBUM", 210, 120, GOLD).save("activities/stamp_german/img_01")
card("blue", ("BINGO", "LAST DAY"), emblems.ICONS["trophy"]).save("activities/bingo_last_day_s270/lobby_display")
card("pink", ("SWEET", "EMERALDS"), emblems.ICONS["heart"]).save("ac_dir/c_21026/f3/lobby_display")
card("amber", ("MASTER", "DEAL"), emblems.ICONS["crown"]).save("game_master_deal/game_master_deal103/lobby_display")
