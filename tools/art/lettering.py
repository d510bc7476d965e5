"""Words as outlines: a drawing holds no text, so it looks the same wherever it is drawn. Needs python3-fonttools."""

from drawing import RES, number
from fontTools.pens.boundsPen import BoundsPen
from fontTools.pens.svgPathPen import SVGPathPen
from fontTools.pens.transformPen import TransformPen
from fontTools.ttLib import TTFont


class Lettering:
    def __init__(self, file="fonts/display.ttf"):
        self._font = TTFont(RES / file, fontNumber=0)
        self._glyphs = self._font.getGlyphSet()
        self._names = self._font.getBestCmap()
        pen = BoundsPen(self._glyphs)
        self._glyphs[self._names[ord("H")]].draw(pen)
        self.capitals = getattr(self._font["OS/2"], "sCapHeight", pen.bounds[3])  # height of a capital letter, in the font's units

    def reach(self, text, height):
        """Where the outlines of `word(text, 0, 0, height)` begin and end, from top to bottom: a J or a Q may hang down."""
        pen = BoundsPen(self._glyphs)
        for letter in text:
            self._glyphs[self._names[ord(letter)]].draw(pen)
        scale = height / self.capitals
        return height / 2 - pen.bounds[3] * scale, height / 2 - pen.bounds[1] * scale

    def length(self, text, height, spacing=0.0):
        """How wide `word` draws it."""
        return sum(self._glyphs[self._names[ord(letter)]].width * height / self.capitals + spacing for letter in text) - spacing

    def word(self, text, x, y, height, spacing=0.0, width=None):
        """The outlines of `text`, centred on (x, y), with capitals `height` high; `width` is the most it may take."""
        names = [self._names[ord(letter)] for letter in text]
        scale = height / self.capitals
        length = self.length(text, height, spacing)
        squeeze = min(1, width / length) if width else 1
        pen = SVGPathPen(self._glyphs, lambda value: number(round(value, 1)))
        at = x - length * squeeze / 2
        for name in names:
            self._glyphs[name].draw(TransformPen(pen, (scale * squeeze, 0, 0, -scale, at, y + height / 2)))
            at += (self._glyphs[name].width * scale + spacing) * squeeze
        return pen.getCommands()


def translated(weight="Black"):
    """For a drawing in each language: the suffix of its packages, and its Lettering. Small Chinese words want "Bold"."""
    latin, other = Lettering(), Lettering(f"/usr/share/fonts/opentype/mplus/Mplus1-{weight}.otf")  # of fonts-mplus
    return [("", latin), ("_german", latin), ("_chinese", other), ("_japanese", other)]


def gilded(d, outlines, height, colors=("#fffbd0", "#ffe45c", "#ffb51f", "#ffd95a"), edge="#5b1e00", bolder=0.0):
    """A headline like those of the popups: thick letters, lit from above, on a dark edge. `bolder` thickens thin letters."""
    for width, drop, opacity in ((0.3, 0.1, 0.35), (0.22, 0.05, 1), (0.22, 0, 1)):
        d.path(outlines, fill=edge, stroke=edge, stroke_width=height * (width + bolder), stroke_linejoin="round", opacity=opacity if opacity < 1 else None,
               transform=f"translate(0 {number(height * drop)})" if drop else None)
    if bolder:
        d.path(outlines, stroke=d.down(*colors), stroke_width=height * bolder, stroke_linejoin="round")
    d.path(outlines, fill=d.down(*colors), stroke=d.down("#fff", colors[1], colors[2]), stroke_width=height * 0.03)
