#!/usr/bin/env python3
"""Draws and animates the skeletons that all screens share. Their files: docs/skeletons.md."""

import json
import math

from drawing import GENERATED, RES, Drawing, number, star
from kit import coin
from palette import GOLD, PINK, PURPLE


# The way of a sine over a quarter of its turn: from standing to full speed, and back.
SINE_IN, SINE_OUT = [0.364, 0, 0.636, 0.428], [0.364, 0.572, 0.636, 1]


def line(value):
    return json.dumps(value).replace(".0,", ",").replace(".0]", "]")


def save_skeleton(name, bones, slots, seconds, bone_tracks=None, slot_tracks=None):
    """With one animation, called "animation"."""
    save_animations(name, bones, slots, {"animation": (seconds, bone_tracks or {}, slot_tracks or {})})


def save_animations(name, bones, slots, animations):
    """One bone, slot or track a line. An animation is (seconds, tracks of bones, tracks of slots)."""
    def rows(items, indent):
        return ("," + "\n" + " " * indent).join(items)

    def tracks(of):
        return rows([f'{line(target)}: {{{rows([f"{line(kind)}: {line(keys)}" for kind, keys in kinds.items()], 10)}}}'
                     for target, kinds in of.items()], 8)

    played = rows([f'''"{animation}": {{
      "duration": {number(seconds)},
      "bones": {{
        {tracks(bone_tracks)}
      }},
      "slots": {{
        {tracks(slot_tracks)}
      }}
    }}''' for animation, (seconds, bone_tracks, slot_tracks) in animations.items()], 4)
    text = f'''{{
  "note": "{GENERATED}",
  "bones": [
    {rows(map(line, bones), 4)}
  ],
  "slots": [
    {rows(map(line, slots), 4)}
  ],
  "animations": {{
    {played}
  }}
}}
'''
    json.loads(text)
    (RES / name).parent.mkdir(parents=True, exist_ok=True)
    (RES / f"{name}.json").write_text(text)


def coin_spin():
    """A coin of some thickness that turns about its upright axis: two faces and between them the edge."""
    folder, size, thickness, seconds = "commonpics/spines/coin_spin", 120, 15, 1.2
    radius = size * 33 / 72
    face = coin(size, shadow=False)
    face.save(f"{folder}/face")

    edge = Drawing(size, size)
    edge.circle(size / 2, size * 36 / 72, radius, fill=edge.down(GOLD[2], GOLD[3], GOLD[4]))
    edge.save(f"{folder}/edge")

    band = Drawing(16, size)  # the edge seen from the side, ribbed, as wide as the coin is thick
    band.rect(0, size * 36 / 72 - radius, 16, 2 * radius, fill=band.down(GOLD[1], GOLD[2], GOLD[3], GOLD[4]))
    for i in range(1, 30):
        y = size / 2 - radius * math.cos(math.pi * i / 30)
        band.path(f"M0 {number(y)}H16", stroke=GOLD[4], stroke_width=1.2, opacity=0.45)
    band.save(f"{folder}/band")

    glint = Drawing(size, size)
    glint.path(star(size / 2, size / 2, size * 0.3, size * 0.035, 4), fill=glint.glow((0, "#fff"), (1, "#fff3b0", 0)))
    glint.circle(size / 2, size / 2, size * 0.16, fill=glint.glow((0, "#fff", 0.9), (1, "#ffe27a", 0)))
    glint.save(f"{folder}/glint")

    # Quarter turns: the face narrows and moves aside by half the thickness. On its edge the coin changes faces: two keys
    # at one time keep it from crossing over.
    quarter, half = seconds / 4, thickness / 2
    times = [round(quarter * i, 3) for i in range(5)]
    narrow = [[times[0], 1, 1, SINE_IN], [times[1], 0, 1, SINE_OUT], [times[2], 1, 1, SINE_IN], [times[3], 0, 1, SINE_OUT], [times[4], 1, 1]]
    edge_on = half * 2 / 16
    side = [[times[0], 0, 1, SINE_OUT], [times[1], edge_on, 1, SINE_IN], [times[2], 0, 1, SINE_OUT], [times[3], edge_on, 1, SINE_IN],
            [times[4], 0, 1]]

    def aside(way):
        return [[times[0], 0, 0, SINE_OUT], [times[1], way, 0], [times[1], -way, 0, SINE_IN], [times[2], 0, 0, SINE_OUT],
                [times[3], way, 0], [times[3], -way, 0, SINE_IN], [times[4], 0, 0]]

    dark, bright = "#c99a78", "#ffffff"
    lit = [[times[0], bright], [times[1], dark], [times[2], bright], [times[3], dark], [times[4], bright]]
    save_skeleton(
        f"{folder}/spine",
        [{"name": "coin"}, {"name": "back", "parent": "coin"}, {"name": "side", "parent": "coin"},
         {"name": "face", "parent": "coin"}, {"name": "glint", "parent": "coin", "at": [-24, 30]}],
        [{"name": "back", "bone": "back", "image": "edge"}, {"name": "side", "bone": "side", "image": "band"},
         {"name": "face", "bone": "face", "image": "face"},
         {"name": "glint", "bone": "glint", "image": "glint", "blend": "add"}],
        seconds,
        {"back": {"move": aside(-half), "scale": narrow}, "side": {"scale": side}, "face": {"move": aside(half), "scale": narrow},
         "glint": {"scale": [[0, 1, 1], [0.12, 0, 0], [0.48, 0, 0], [0.6, 1, 1], [0.72, 0, 0], [1.08, 0, 0], [1.2, 1, 1]],
                   "rotate": [[0, 0], [1.2, 180]]}},
        {"face": {"color": lit}})


def light_ring():
    """Rays that turn behind a prize: a broad gold wheel, a thin pink one against it, and a glow that breathes."""
    folder, seconds = "commonpics/spines/light_ring", 6
    for name, width, length, colors in (("ray", 100, 250, GOLD), ("beam", 56, 215, PINK)):
        ray = Drawing(width, length)
        light = ray.glow((0, colors[0]), (0.3, colors[1], 0.85), (0.6, colors[2], 0.4), (0.85, colors[2], 0.1), (1, colors[2], 0),
                         cx=width / 2, cy=length, r=length, gradientUnits="userSpaceOnUse")
        ray.path(f"M{number(width / 2)} {length}L6 0H{width - 6}Z", fill=light, filter=ray.blur(2.5))
        ray.save(f"{folder}/{name}")
    glow = Drawing(300, 300)
    glow.circle(150, 150, 148, fill=glow.glow((0, GOLD[0]), (0.25, GOLD[1], 0.8), (0.6, GOLD[2], 0.25), (1, GOLD[2], 0)))
    glow.save(f"{folder}/glow")

    bones = [{"name": "rays"}, {"name": "beams"}, {"name": "glow"}]
    slots = []
    for wheel, image, count, length in (("beams", "beam", 10, 215), ("rays", "ray", 8, 250)):
        for i in range(count):
            turn = 360 * i / count
            angle = math.radians(turn)
            name = f"{image}{i + 1}"
            at = [round(length / 2 * math.sin(angle), 2), round(length / 2 * math.cos(angle), 2)]
            bones.append({"name": name, "parent": wheel, "at": at, "rotation": turn})
            slots.append({"name": name, "bone": name, "image": image})
    slots.append({"name": "glow", "bone": "glow", "image": "glow"})
    swell = [0.45, 0, 0.55, 1]
    save_skeleton(f"{folder}/spine", bones, slots, seconds,
                  {"rays": {"rotate": [[0, 0], [seconds, 90]]},
                   "beams": {"rotate": [[0, 0], [seconds, -72]]},
                   "glow": {"scale": [[0, 0.95, 0.95, swell], [1.5, 1.08, 1.08, swell], [3, 0.95, 0.95, swell],
                                      [4.5, 1.08, 1.08, swell], [6, 0.95, 0.95]]}})


def sparkle():
    """Stars that twinkle over whatever is precious, each at its own moment, within 160 x 120 units."""
    folder, seconds = "commonpics/spines/sparkle", 2.4
    for name, colors in (("star", GOLD), ("star_pink", PINK)):
        d = Drawing(64, 64)
        d.circle(32, 32, 24, fill=d.glow((0, colors[1], 0.9), (0.4, colors[2], 0.4), (1, colors[2], 0)))
        d.path(star(32, 32, 17, 2.6, 4, -45), fill=d.glow((0, "#fff"), (1, colors[1], 0.4)))
        d.path(star(32, 32, 31, 4.5, 4), fill=d.glow((0, "#fff"), (0.35, colors[0]), (1, colors[1])))
        d.save(f"{folder}/{name}")
    places = [(-62, 34, 0.9, 0, ""), (48, 40, 1.1, 0.55, ""), (-14, -8, 0.6, 1.05, "_pink"), (66, -22, 0.85, 1.45, ""),
              (-48, -38, 1, 0.85, ""), (10, 24, 0.55, 1.55, ""), (24, -46, 0.7, 0.25, "_pink"), (-24, 46, 0.6, 1.3, ""),
              (-74, -4, 0.55, 0.4, ""), (-2, -32, 0.95, 2, "")]
    bones, slots, moves = [], [], {}
    for index, (x, y, size, start, kind) in enumerate(places):
        name = f"star{index + 1}"
        bones.append({"name": name, "at": [x, y], "scale": [0, 0]})
        slots.append({"name": name, "bone": name, "image": f"star{kind}"})
        life, rise, fall = 0.85, [0.2, 0.8, 0.4, 1], [0.6, 0, 0.8, 0.2]
        peak, end = round(start + 0.4 * life, 3), round(start + life, 3)
        scale = [[start, 0, 0, rise], [peak, size, size, fall], [end, 0, 0]]
        rotate = [[start, -30], [end, 45]]
        if end > seconds:  # it is at its brightest where the animation starts again
            start, end = round(seconds - 0.4 * life, 3), round(0.6 * life, 3)
            scale = [[0, size, size, fall], [end, 0, 0, "step"], [start, 0, 0, rise], [seconds, size, size]]
            rotate = [[0, 0], [end, 45, "step"], [start, -30], [seconds, 0]]
        moves[name] = {"scale": scale, "rotate": rotate}
    save_skeleton(f"{folder}/spine", bones, slots, seconds, moves)


def loading():
    """The waiting indicator: a chip that turns under a still light, with a spark that runs around it."""
    folder, size, seconds = "commonpics/spines/loading", 96, 1.6
    middle = size / 2
    chip = Drawing(size, size)
    chip.circle(middle, middle, 43, fill=PURPLE[4])
    chip.circle(middle, middle, 41.5, fill=chip.glow((0, PURPLE[1]), (0.8, PURPLE[2]), (1, PURPLE[3])))
    for i in range(6):  # the gold blocks on the rim
        chip.path(f"M{number(middle - 8)} 6.9A41.5 41.5 0 0 1 {number(middle + 8)} 6.9L{number(middle + 5.6)} 18.5H{number(middle - 5.6)}Z",
                  fill=chip.down(GOLD[0], GOLD[1], GOLD[2]), transform=f"rotate({i * 60} {number(middle)} {number(middle)})")
    chip.circle(middle, middle, 29.5, fill=GOLD[4])
    chip.circle(middle, middle, 28.5, fill=chip.slant(GOLD[0], GOLD[1], GOLD[2], GOLD[3]))
    chip.circle(middle, middle, 25, fill=PINK[4])
    chip.circle(middle, middle, 24, fill=chip.glow((0, PINK[1]), (0.7, PINK[2]), (1, PINK[3])))
    chip.path(star(middle, middle + 1.5, 16, 7.8), fill=PINK[4], stroke=PINK[4], stroke_width=3, stroke_linejoin="round", opacity=0.6)
    chip.path(star(middle, middle, 16, 7.8), fill=chip.down(GOLD[0], GOLD[1], GOLD[2]), stroke=GOLD[0], stroke_width=2, stroke_linejoin="round")
    chip.save(f"{folder}/chip")

    shadow = Drawing(size, size)
    shadow.circle(middle, middle + 3, 43, fill="#07051a", opacity=0.55, filter=shadow.blur(1.5))
    shadow.save(f"{folder}/shadow")

    shine = Drawing(size, size)
    shine.path(f"M9 40A40 40 0 0 1 87 40Q{number(middle)} 52 9 40Z", fill=shine.down((0, "#fff", 0.55), (1, "#fff", 0.05)))
    shine.save(f"{folder}/shine")

    spark = Drawing(28, 28)
    spark.circle(14, 14, 13, fill=spark.glow((0, "#fff"), (0.25, GOLD[0], 0.95), (0.5, GOLD[1], 0.5), (1, GOLD[2], 0)))
    spark.save(f"{folder}/spark")

    bones = [{"name": "base"}, {"name": "chip"}, {"name": "orbit"}]
    slots = [{"name": "shadow", "bone": "base", "image": "shadow"}, {"name": "chip", "bone": "chip", "image": "chip"},
             {"name": "shine", "bone": "base", "image": "shine"}]
    tail = 10
    for i in reversed(range(tail)):  # the spark, drawn over its tail
        angle, size = math.radians(-i * 9), round(1 - 0.7 * i / tail, 2)
        name = f"spark{i + 1}"
        bones.append({"name": name, "parent": "orbit", "scale": [size, size],
                      "at": [round(43 * math.sin(angle), 2), round(43 * math.cos(angle), 2)]})
        slots.append({"name": name, "bone": name, "image": "spark", "color": f"#ffffff{round(255 * (1 - i / tail) ** 1.5):02x}"})
    save_skeleton(f"{folder}/spine", bones, slots, seconds,
                  {"chip": {"rotate": [[0, 0], [seconds, 120]]}, "orbit": {"rotate": [[0, 0], [seconds, 360]]}})


def main():
    coin_spin()
    light_ring()
    sparkle()
    loading()


if __name__ == "__main__":
    main()
