"""Pictures that hold words, drawn once for each language, and bitmap fonts for the numbers beside them."""

import json

from drawing import GENERATED, RES, Drawing
from lettering import Lettering
from palette import GOLD, SILVER

ENGLISH, GERMAN, CHINESE, JAPANESE = LANGUAGES = range(4)  # the order of a phrase's four texts
SUFFIXES = ("", "_german", "_chinese", "_japanese")
WHITE = ("#ffffff", "#ffffff", SILVER[1], SILVER[2], "#2a0f55")

_LATIN = Lettering()
_LETTERS = (_LATIN, _LATIN, Lettering("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc"),
            Lettering("/usr/share/fonts/opentype/mplus/Mplus1-Black.otf"))


def write(d, phrase, language, x, y, height, width, colors=GOLD):
    """Outlined words around (x, y). `phrase` is one text or one for each language; "\\n" parts its lines."""
    lines = (phrase if isinstance(phrase, str) else phrase[language]).split("\n")
    for index, line in enumerate(lines):
        letters = _LATIN if line.isascii() else _LETTERS[language]
        tall = height if letters is _LATIN else height * 0.88
        tall *= min(1, 1.3 * width / letters.length(line, tall, 1))  # what is far too long shrinks, the rest is squeezed
        outlines = letters.word(line, x, y + (index - (len(lines) - 1) / 2) * height * 1.45, tall, 1, width)
        d.path(outlines, fill=colors[4], stroke=colors[4], stroke_width=tall * 0.3, stroke_linejoin="round")
        bolder = {"stroke": colors[1], "stroke_width": tall * 0.05} if letters is _LETTERS[CHINESE] else {}
        d.path(outlines, fill=d.down(*colors[:3]), **bolder)
    return d


def caption(phrase, width, height, tall, colors=GOLD, ground=None, y=None, x=None, room=None):
    """A function from a language to its picture: the phrase, over what `ground(drawing)` draws."""
    def draw(language):
        d = Drawing(width, height)
        if ground:
            ground(d)
        return write(d, phrase, language, x or width / 2, y or height / 2, tall, room or width - 12 - tall * 0.4, colors)
    return draw


def save_translated(package, name, draw, languages=LANGUAGES):
    """Into the package's twin for each of these languages."""
    for language in languages:
        draw(language).save(f"{package}{SUFFIXES[language]}/{name}")


def plate(colors, rim=GOLD, radius=16):
    """A ground that fills its drawing."""
    def draw(d):
        d.rect(2, 2, d.width - 4, d.height - 4, radius, fill=d.down(*colors[1:4]), stroke=d.down(*rim[:4]), stroke_width=3)
        d.rect(7, 6, d.width - 14, min(d.height * 0.36, 26), radius * 0.7, fill=d.down((0, "#fff", 0.35), (1, "#fff", 0)))
        return d
    return draw


def save_font(name, size, colors=GOLD, characters=None):
    font = {"note": GENERATED, "font": "fonts/display.ttf", "size": size, "fill": list(colors[:3]),
            "outline": {"color": colors[4], "width": round(size / 14)}}
    if characters:
        font["characters"] = characters
    path = RES / f"{name}.font.json"
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_text(json.dumps(font) + "\n")
