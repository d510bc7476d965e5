#!/usr/bin/python3
"""Draws the challenge zone: its map, each game's pictures, and the league's badges."""

import json
from pathlib import Path

import emblems
import parts
import posters
import studio
from drawing import Drawing
from palette import BLUE, BRONZE, EMERALD, GOLD, NIGHT, PINK, PURPLE, RED, SILVER, TEAL

CONFIG = Path(__file__).resolve().parents[2] / "res/config/challenge/ActivityBConfig.json"
FAMILY_OF = {"gold": "amber", "orange": "red", "brown": "amber"}
ROOMS = ((BRONZE, RED), (SILVER, BLUE), (GOLD, EMERALD), (GOLD, PURPLE), (GOLD, PINK))


def save(drawing, name):
    drawing.save(f"b_zone/nopack/{name}")


def story(family, motif):
    d = studio.backdrop(family, 420, 525, floor=True)
    with d.at(210, 210, 3):
        motif(d)
    return d


def token(d, motif):
    d.circle(0, 0, 44, fill=d.down(*GOLD[:4]), stroke=GOLD[4], stroke_width=2)
    d.circle(0, 0, 37, fill=d.glow(BLUE[1], BLUE[4]))
    with d.at(0, 0, 0.62):
        motif(d)


def room_badge(d, level):
    metal, stone = ROOMS[level - 1]
    emblems.medal(d, stone, lambda inner: emblems.letters(inner, str(level), 0, 0, 60), metal)


def pill(width, height, colors, edge):
    d = Drawing(width, height)
    d.rect(1.5, 1.5, width - 3, height - 3, height / 2 - 1.5, fill=d.down(*colors), stroke=edge, stroke_width=2)
    return d


def cover():
    d = Drawing(172, 202)
    d.rect(0, 0, 172, 202, 16, fill=NIGHT[4], opacity=0.25)
    return d


for tag, game in json.loads(CONFIG.read_text())["bTags"].items():
    look = game["look"]
    motif = posters.MOTIFS.get(look["motif"]) or emblems.ICONS[look["motif"]]
    save(studio.icon(motif, 140), f"{tag}/icon")
    save(studio.title("\n".join(look["title"].rsplit(" ", 1)), 360, 150), f"{tag}/title")
    save(story(FAMILY_OF.get(look["palette"], look["palette"]), motif), f"{tag}/story")
    save(studio.hero(motif, 300, 220), f"{tag}/info")
    if tag != "game_of_fortune":
        studio.icon(token, 180, motif).save(f"base_rank/textures/common_reward/b_token_{game['messageKey']}")

save(studio.backdrop("blue", motifs=(emblems.ICONS["trophy"], parts.gold_star), floor=True), "map")
save(studio.title("CHALLENGE ZONE", 560, 104, ribbon=PINK), "logo")
save(cover(), "cover")
save(pill(60, 16, NIGHT[2:], NIGHT[0]), "slider_track")
save(pill(56, 28, GOLD[:4], GOLD[4]), "slider_thumb")
for room in range(1, len(ROOMS) + 1):
    save(studio.icon(room_badge, 240, room), f"room_{room}")
for place, metal in enumerate((GOLD, SILVER, BRONZE), 1):
    save(studio.icon(parts.crown, 72, metal), f"crown_{place}")
for tier, box in enumerate((RED, PINK, PURPLE, BLUE, TEAL, EMERALD, BRONZE, SILVER), 1):
    save(studio.icon(parts.gift, 68, box), f"gift_{tier}")
save(studio.hero(emblems.ICONS["trophy"]), "trophy")
