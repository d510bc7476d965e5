"""A feature's own art in a few lines: backdrops, lettered titles, icons, a prize on its heap, skeletons.

Each function answers a Drawing, to draw on further or to `.save("<package>/textures/<sheet>/<name>")`; `skeleton` writes
its folder. A `part` is a function of a Drawing that draws around (0, 0) within 90 x 90, as those of emblems.py do.
gallery.py is an example."""

import parts
from drawing import Drawing
from lettering import Lettering, gilded
from palette import FAMILIES, GOLD
from scenery import lights, rays
from skeletons import save_animations


def icon(part, size=128, *options):
    """`options` go to the part: most take a family of colours."""
    d = Drawing(size, size)
    with d.at(size / 2, size / 2, size / 96):
        part(d, *options)
    return d


def backdrop(family, width=1560, height=720, motifs=(), floor=False):
    """A lit hall in a family's colours. `motifs` are parts strewn faintly over it; `floor` adds a stage to stand on."""
    light, upper, middle, lower, edge = FAMILIES[family][0]
    d = Drawing(width, height)
    reach = max(width, height)
    d.rect(0, 0, width, height, fill=d.glow((0, upper), (0.42, middle), (0.8, lower), (1, edge), cy=0.42, r=0.78))
    rays(d, width / 2, height * 0.42, reach * 0.62, 18, light, 0.2)
    stamps = [d.stamp(motif) for motif in motifs]
    for row in range(height // 150 + 2 if stamps else 0):
        for column in range(width // 190 + 2):
            turn = (row * 37 + column * 53) % 50 - 25
            d.put(stamps[(row + column) % len(stamps)], column * 190 - row % 2 * 95, row * 150, 0.85, turn, opacity=0.13)
    lights(d, len(family), 30, (0, 0, width, height), (reach / 160, reach / 45))
    if floor:
        top = height * 0.78
        d.ellipse(width / 2, height + 20, width * 0.7, height + 26 - top, fill=d.across(GOLD[4], GOLD[1], GOLD[4]))
        d.ellipse(width / 2, height + 20, width * 0.7, height + 20 - top, fill=d.glow(middle, lower, edge, cy=0.1, r=0.6))
    return d


def title(text, width=640, height=150, colors=GOLD, edge=None, ribbon=None, letters=None):
    """A feature's name as a logo; "\\n" parts its lines. `ribbon`, a family of colours, lays a banner behind one line."""
    d = Drawing(width, height)
    lines = text.split("\n")
    tall = height * (0.36 if ribbon else 0.56 / len(lines))
    if ribbon:
        scale = height / 104
        with d.at(width / 2, height * 0.52, scale):
            parts.ribbon(d, (width - 10) / scale, ribbon)
    for index, line in enumerate(lines):
        y = height * (0.42 if ribbon else 0.48) + (index - (len(lines) - 1) / 2) * tall * 1.3
        outlines = (letters or Lettering()).word(line, width / 2, y, tall, 1, width - (height * 1.1 if ribbon else tall * 0.7))
        if not ribbon:
            d.path(outlines, stroke=d.down(GOLD[0], GOLD[2], GOLD[3]), stroke_width=tall * 0.38, stroke_linejoin="round",
                   transform=f"translate(0 {tall * 0.04:.1f})")
        gilded(d, outlines, tall, (*colors[:3], colors[1]), edge or colors[4])
    for x, y, size in ((0.12, 0.26, 0.1), (0.86, 0.68, 0.08)):
        parts.sparkle(d, width * x, height * y, height * size)
    return d


def hero(part, width=420, height=320, *options):
    """The picture of a dialog: a part, large, in rays of light on a heap of coins."""
    d = Drawing(width, height)
    rays(d, width / 2, height * 0.47, min(width, height * 0.94) / 2, 14, GOLD[0], 0.8)
    with d.at(width / 2, height * 0.5, min(width, height) / 135):
        part(d, *options)
    with d.at(width / 2, height - 12, width / 460):
        parts.heap(d, 400, 3)
    for x, y, size in ((0.22, 0.24, 14), (0.8, 0.34, 11), (0.7, 0.1, 8)):
        parts.sparkle(d, width * x, height * y, size)
    return d


SMOOTH = [0.45, 0, 0.55, 1]

# Keys of the bone that carries the picture and all slots, over a time from 0 to 1.
MOTIONS = {
    "still": {},
    "breathe": {"scale": [[0, 1, 1, SMOOTH], [0.5, 1.05, 1.05, SMOOTH], [1, 1, 1]]},
    "float": {"move": [[0, 0, 0, SMOOTH], [0.5, 0, 12, SMOOTH], [1, 0, 0]]},
    "appear": {"scale": [[0, 0, 0, SMOOTH], [0.6, 1.15, 1.15, SMOOTH], [1, 1, 1]]},
    "vanish": {"scale": [[0, 1, 1, SMOOTH], [0.3, 1.15, 1.15, SMOOTH], [1, 0, 0]]},
    "pop": {"scale": [[0, 1, 1, SMOOTH], [0.25, 1.12, 0.85, SMOOTH], [0.6, 1.2, 1.3, SMOOTH], [1, 1, 1]]},
    "shake": {"rotate": [[0, 0], [0.15, -9], [0.35, 9], [0.55, -7], [0.75, 5], [1, 0]]},
    "turn": {"rotate": [[0, 0], [1, 360]]},
    "flip": {"scale": [[0, 1, 1, SMOOTH], [0.5, 0, 1.08, SMOOTH], [1, 1, 1]]},
    "drop": {"move": [[0, 0, 500, [0.5, 0, 1, 1]], [0.6, 0, 0, SMOOTH], [0.8, 0, 30, SMOOTH], [1, 0, 0]]},
}
AT_REST = {"scale": [[0, 1, 1]], "move": [[0, 0, 0]], "rotate": [[0, 0]]}


def skeleton(folder, pictures, animations, slots=None, name="spine"):
    """Writes the skeleton "<folder>/<name>".

    pictures:   a Drawing, or {name: Drawing}, of which the first is shown; None for a skeleton that only carries slots
    animations: {name: (motion, seconds)}, or (motion, seconds, picture) to show another picture; the name "*" serves all others
    slots:      {name: (x, y)}, where code puts its nodes; they move with the picture. The name "*" serves all others
    """
    path = f"{folder}/{name}"
    pictures = pictures if isinstance(pictures, dict) else {"body": pictures or Drawing(2, 2)}
    for name, picture in pictures.items():
        picture.save(f"{folder}/{name}")
    first = next(iter(pictures))
    places = slots or {}
    bones = [{"name": "body"}] + [{"name": f"at_{name}", "parent": "body", "at": list(at)} for name, at in places.items()]
    carried = [{"name": "picture", "bone": "body", "image": first}] + [{"name": name, "bone": f"at_{name}"} for name in places]
    played = {}
    for name, (motion, seconds, *shown) in animations.items():
        tracks = {kind: [[round(key[0] * seconds, 3), *key[1:]] for key in keys] for kind, keys in (AT_REST | MOTIONS[motion]).items()}
        played[name] = (seconds, {"body": tracks}, {"picture": {"image": [[0, shown[0] if shown else first]]}})
    save_animations(path, bones, carried, played)
