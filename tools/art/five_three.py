#!/usr/bin/python3
"""Draws the five-three challenge: the hall behind each variant, and the chests of its columns and rows."""

import emblems
import studio
from palette import GOLD, SILVER


def metal_chest(d, metal):
    emblems.solid(d, "M-36 0H36V26Q36 32 30 32H-30Q-36 32 -36 26Z", metal)
    emblems.solid(d, "M-38 0Q-40 -30 -20 -32H20Q40 -30 38 0Z", metal)
    for x in (-24, 18):
        d.path(f"M{x} -29h6v58h-6Z", fill=metal[3])
    emblems.solid(d, "M-8 -8H8V8Q0 16 -8 8Z", metal, 3)
    d.circle(0, 1, 3, fill=metal[-1])


for name, family, motifs in (("five_three_challenge", "green", (emblems.medal, emblems.key)),
                             ("summer_five_three", "teal", (emblems.heart, emblems.gem))):
    studio.backdrop(family, 1100, 620, motifs=motifs).save(f"five_three/nopack/{name}")
    studio.backdrop(family, 670, 1100, motifs=motifs).save(f"five_three/nopack/{name}_v")
studio.icon(metal_chest, 128, GOLD).save("five_three/nopack/gold_chest")
studio.icon(metal_chest, 128, SILVER).save("five_three/nopack/silver_chest")
