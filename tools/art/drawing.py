"""Small drawings as SVG text: shapes, gradients and soft shadows, each definition written once."""

import math
from pathlib import Path
from string import ascii_letters

RES = Path(__file__).resolve().parents[2] / "res"


def number(value):
    return (f"{value:.2f}".rstrip("0").rstrip(".") or "0") if isinstance(value, float) else str(value)


def attributes(values):
    return "".join(f' {name.rstrip("_").replace("_", "-")}="{number(value)}"' for name, value in values.items() if value is not None)


class Drawing:
    def __init__(self, width, height):
        self.width, self.height = width, height
        self._definitions = {}
        self._parts = []

    # Paints and effects: each gives what "fill", "stroke", "filter" or "clip_path" takes.

    def _define(self, text):
        row, column = divmod(len(self._definitions), len(ascii_letters))
        name = self._definitions.setdefault(text, ascii_letters[column] + (str(row) if row else ""))
        return f"url(#{name})"

    @staticmethod
    def _stops(colors):
        """Colours spread evenly, or (offset, colour[, opacity])."""
        stops = ""
        for index, color in enumerate(colors):
            if isinstance(color, str):
                color = (index / max(1, len(colors) - 1), color)
            opacity = f' stop-opacity="{number(color[2])}"' if len(color) > 2 else ""
            stops += f'<stop offset="{number(float(color[0]))}" stop-color="{color[1]}"{opacity}/>'
        return stops

    def down(self, *colors, **more):
        """From the upper edge to the lower one."""
        return self._define(f'<linearGradient id="%s" x2="0" y2="1"{attributes(more)}>{self._stops(colors)}</linearGradient>')

    def across(self, *colors, **more):
        return self._define(f'<linearGradient id="%s"{attributes(more)}>{self._stops(colors)}</linearGradient>')

    def slant(self, *colors, **more):
        return self._define(f'<linearGradient id="%s" x2="1" y2="1"{attributes(more)}>{self._stops(colors)}</linearGradient>')

    def glow(self, *colors, cx=0.5, cy=0.5, r=0.5, **more):
        """From the middle outwards."""
        return self._define(f'<radialGradient id="%s" cx="{number(cx)}" cy="{number(cy)}" r="{number(r)}"{attributes(more)}>'
                            f"{self._stops(colors)}</radialGradient>")

    def blur(self, size):
        return self._define(f'<filter id="%s" x="-50%%" y="-50%%" width="200%%" height="200%%">'
                            f'<feGaussianBlur stdDeviation="{number(size)}"/></filter>')

    def relief(self, depth, shine=0.7, shade=0.55, sharp=24):
        """Lights a shape from the upper left, as if it were that thick and polished. For small drawings: it costs time."""
        light = '<feDistantLight azimuth="240" elevation="46"/>'
        return self._define(
            f'<filter id="%s" x="-10%%" y="-10%%" width="120%%" height="120%%" color-interpolation-filters="sRGB">'
            f'<feGaussianBlur in="SourceAlpha" stdDeviation="{number(depth)}" result="a"/>'
            f'<feDiffuseLighting in="a" surfaceScale="{number(depth * 1.5)}" diffuseConstant="1.39" lighting-color="#fff" result="b">{light}</feDiffuseLighting>'
            f'<feComposite in="SourceGraphic" in2="b" operator="arithmetic" k1="{number(shade)}" k2="{number(1 - shade)}" result="c"/>'
            f'<feSpecularLighting in="a" surfaceScale="{number(depth * 1.5)}" specularConstant="{number(shine)}" specularExponent="{sharp}" lighting-color="#fff" result="d">{light}</feSpecularLighting>'
            f'<feComposite in="d" in2="SourceAlpha" operator="in" result="d"/>'
            f'<feComposite in="c" in2="d" operator="arithmetic" k2="1" k3="1" result="c"/>'
            f'<feComposite in="c" in2="SourceAlpha" operator="in"/></filter>')

    def clip(self, shape):
        return self._define(f'<clipPath id="%s">{shape}</clipPath>')

    # Shapes

    def add(self, *shapes):
        self._parts += shapes
        return self

    def rect(self, x, y, width, height, r=0, **more):
        return self.add(rect(x, y, width, height, r, **more))

    def circle(self, cx, cy, r, **more):
        return self.add(circle(cx, cy, r, **more))

    def ellipse(self, cx, cy, rx, ry, **more):
        return self.add(shape("ellipse", cx=cx, cy=cy, rx=rx, ry=ry, **more))

    def path(self, d, **more):
        return self.add(path(d, **more))

    def shadow(self, cx, cy, rx, ry=None, opacity=0.45):
        """Soft and round, without a filter: those cost time on large drawings."""
        return self.ellipse(cx, cy, rx, ry or rx, fill=self.glow((0.82, "#000", opacity), (1, "#000", 0)))

    def group(self, **more):
        """with drawing.group(opacity=0.5): ..."""
        return Group(self, more)

    def at(self, x, y, scale=1, turn=0, **more):
        """with drawing.at(20, 30, scale=0.5): the part's own middle comes to lie on (20, 30)."""
        steps = f"translate({number(x)} {number(y)})" + (f" rotate({number(turn)})" if turn else "")
        return Group(self, {"transform": steps + (f" scale({number(scale)})" if scale != 1 else ""), **more})

    def stamp(self, part, *options):
        """Draws a part that appears often once only; what it gives, `put` places."""
        start = len(self._parts)
        part(self, *options)
        body = "".join(self._parts[start:]).replace("%", "%%")
        del self._parts[start:]
        return self._define(f'<g id="%s">{body}</g>')[4:-1]

    def put(self, stamp, x, y, scale=1, turn=0, **more):
        with self.at(x, y, scale, turn, **more):
            self.add(f'<use href="{stamp}"/>')

    def text(self):
        definitions = "".join(text % name for text, name in self._definitions.items())
        head = f'<svg xmlns="http://www.w3.org/2000/svg" width="{self.width}" height="{self.height}">\n'
        return head + (f"<defs>{definitions}</defs>\n" if definitions else "") + "\n".join(self._parts) + "\n</svg>\n"

    def save(self, name):
        """As res/<name>.svg."""
        file = RES / f"{name}.svg"
        file.parent.mkdir(parents=True, exist_ok=True)
        if not file.exists() or file.read_text() != self.text():
            file.write_text(self.text())


class Group:
    def __init__(self, drawing, more):
        self._drawing, self._more = drawing, more

    def __enter__(self):
        self._drawing.add(f"<g{attributes(self._more)}>")

    def __exit__(self, *_):
        self._drawing.add("</g>")


def shape(kind, **values):
    return f"<{kind}{attributes(values)}/>"


def rect(x, y, width, height, r=0, **more):
    return shape("rect", x=x, y=y, width=width, height=height, rx=r or None, **more)


def circle(cx, cy, r, **more):
    return shape("circle", cx=cx, cy=cy, r=r, **more)


def path(d, **more):
    return shape("path", d=d, **more)


def polygon(points):
    return "M" + "L".join(f"{number(float(x))} {number(float(y))}" for x, y in points) + "Z"


def star(cx, cy, outer, inner, points=5, turn=-90):
    corners = []
    for i in range(points * 2):
        angle, radius = math.radians(turn + i * 180 / points), outer if i % 2 == 0 else inner
        corners.append((cx + radius * math.cos(angle), cy + radius * math.sin(angle)))
    return polygon(corners)


def sector(cx, cy, inner, outer, start, end):
    """A piece of a ring between two angles in degrees, clockwise from the right."""
    def at(radius, angle):
        return f"{number(cx + radius * math.cos(math.radians(angle)))} {number(cy + radius * math.sin(math.radians(angle)))}"
    large = int(end - start > 180)
    return (f"M{at(outer, start)}A{number(outer)} {number(outer)} 0 {large} 1 {at(outer, end)}"
            f"L{at(inner, end)}A{number(inner)} {number(inner)} 0 {large} 0 {at(inner, start)}Z")
