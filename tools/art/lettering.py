"""Words as outlines: a drawing holds no text, so it looks the same wherever it is drawn. Needs python3-fonttools."""

from drawing import RES, number
from fontTools.pens.svgPathPen import SVGPathPen
from fontTools.pens.transformPen import TransformPen
from fontTools.ttLib import TTFont


class Lettering:
    def __init__(self, file="fonts/display.ttf"):
        self._font = TTFont(RES / file)
        self._glyphs = self._font.getGlyphSet()
        self._names = self._font.getBestCmap()
        self.capitals = self._font["OS/2"].sCapHeight  # height of a capital letter, in the font's units

    def word(self, text, x, y, height, spacing=0.0, width=None):
        """The outlines of `text`, centred on (x, y), with capitals `height` high; `width` is the most it may take."""
        names = [self._names[ord(letter)] for letter in text]
        scale = height / self.capitals
        length = sum(self._glyphs[name].width * scale + spacing for name in names) - spacing
        squeeze = min(1, width / length) if width else 1
        pen = SVGPathPen(self._glyphs, lambda value: number(round(value, 1)))
        at = x - length * squeeze / 2
        for name in names:
            self._glyphs[name].draw(TransformPen(pen, (scale * squeeze, 0, 0, -scale, at, y + height / 2)))
            at += (self._glyphs[name].width * scale + spacing) * squeeze
        return pen.getCommands()
