#!/usr/bin/python3
"""Draws the Christmas raffle: its machine, its token and the jigsaw pieces."""

import emblems
import posters
import studio
from palette import GOLD, RED, SILVER

FOLDER = "activities/christmas_raffle/nopack"
PIECE = "M-34 -22H-14A11 11 0 1 1 2 -22H22V-2A11 11 0 1 1 22 14V34H2A11 11 0 1 0 -14 34H-34V14A11 11 0 1 0 -34 -2Z"


def piece(d, colors):
    emblems.solid(d, PIECE, colors)


def pointer():
    d = studio.Drawing(200, 250)
    d.rect(12, 30, 176, 190, 18, fill="none", stroke=GOLD[1], stroke_width=7)
    emblems.solid(d, "M78 8H122L100 44Z", GOLD)
    emblems.solid(d, "M78 240H122L100 206Z", GOLD)
    return d


for name, width, height in (("bg", 1120, 630), ("bg_v", 660, 1010)):
    motifs = (posters.tree, emblems.ICONS["gift"], emblems.ICONS["star"])
    studio.backdrop("red", width, height, motifs=motifs, floor=True).save(f"{FOLDER}/{name}")
studio.icon(posters.tree, 200).save(f"{FOLDER}/tree")
studio.icon(emblems.ticket, 180, RED).save(f"{FOLDER}/token")
studio.icon(piece, 180, GOLD).save(f"{FOLDER}/golden_puzzle")
studio.icon(piece, 180, SILVER).save(f"{FOLDER}/silver_puzzle")
pointer().save(f"{FOLDER}/pointer")
