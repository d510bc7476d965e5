#!/usr/bin/python3
"""Draws the challenge zone: its map, each game's pictures, and the league's badges."""

import json
from pathlib import Path

import emblems
import parts
import posters
import studio
from drawing import Drawing
from palette import BLUE, BRONZE, EMERALD, FAMILIES, GOLD, NIGHT, PINK, PURPLE, RED, SILVER, TEAL
from scenery import rays

CONFIG = Path(__file__).resolve().parents[2] / "res/config/challenge/ActivityBConfig.json"
FAMILY_OF = {"gold": "amber", "orange": "red", "brown": "amber"}
CARD = (198, 206)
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


def league_marks(name, part, size, motion, colors):
    """What a place or a prize tier shows in the league's table: "animation1" is that of the first."""
    pictures = {f"{name}_{number}": studio.icon(part, size, color) for number, color in enumerate(colors, 1)}
    animations = {f"animation{number}": (motion, 2, picture) for number, picture in enumerate(pictures, 1)}
    studio.skeleton(f"b_zone/spines/rank/{name}", pictures, animations)


def pill(width, height, colors, edge):
    d = Drawing(width, height)
    d.rect(1.5, 1.5, width - 3, height - 3, height / 2 - 1.5, fill=d.down(*colors), stroke=edge, stroke_width=2)
    return d


def card(family):
    light, upper, middle, lower, _ = FAMILIES[family][0]
    width, height = CARD
    d = Drawing(width, height)
    d.rect(0, 0, width, height, 16, fill=d.glow(upper, middle, lower, cy=0.42, r=0.75))
    rays(d, width / 2, height * 0.42, height * 0.42, 14, light, 0.35)
    return d


def cover():
    d = Drawing(*CARD)
    d.rect(0, 0, *CARD, 16, fill=NIGHT[4], opacity=0.25)
    return d


for tag, game in json.loads(CONFIG.read_text())["bTags"].items():
    look = game["look"]
    motif = posters.MOTIFS.get(look["motif"]) or emblems.ICONS[look["motif"]]
    save(studio.icon(motif, 140), f"{tag}/icon")
    save(studio.title("\n".join(look["title"].rsplit(" ", 1)), 360, 150), f"{tag}/title")
    family = FAMILY_OF.get(look["palette"], look["palette"])
    save(story(family, motif), f"{tag}/story")
    save(studio.hero(motif, 300, 220), f"{tag}/info")
    if tag != "game_of_fortune":  # the zone does not show it
        save(card(family), f"{tag}/card")
        studio.icon(token, 180, motif).save(f"base_rank/textures/common_reward/b_token_{game['messageKey']}")

save(studio.backdrop("blue", motifs=(emblems.ICONS["trophy"], parts.gold_star), floor=True), "map")
save(studio.title("CHALLENGE ZONE", 560, 104, ribbon=PINK), "logo")
save(cover(), "cover")
save(pill(60, 16, NIGHT[2:], NIGHT[0]), "slider_track")
save(pill(56, 28, GOLD[:4], GOLD[4]), "slider_thumb")
for room in range(1, len(ROOMS) + 1):
    save(studio.icon(room_badge, 240, room), f"room_{room}")
league_marks("crown", parts.crown, 72, "float", (GOLD, SILVER, BRONZE))
league_marks("prize", parts.gift, 68, "breathe", (RED, PINK, PURPLE, BLUE, TEAL, EMERALD, BRONZE, SILVER))
save(studio.hero(emblems.ICONS["trophy"]), "trophy")
