"""Light: beams, bulbs and far lamps."""

from drawing import sector
from palette import GOLD


def rays(d, cx, cy, radius, count, color, opacity, turn=0.0):
    """Beams of light that fade outwards."""
    beams = "".join(sector(cx, cy, 0, radius, turn + i * 360 / count, turn + (i + 0.5) * 360 / count) for i in range(count))
    paint = d.glow((0, color, opacity), (0.35, color, opacity * 0.6), (1, color, 0), cx=cx, cy=cy, r=radius, gradientUnits="userSpaceOnUse")
    d.path(beams, fill=paint)


def bulbs(d, points, size=5.0):
    for i, (x, y) in enumerate(points):
        d.circle(x, y, size * 2.2, fill=d.glow((0, "#fff3a8", 0.75), (1, "#ffc02e", 0)))
        d.circle(x, y, size, fill=d.glow("#fff", "#fff2b0", "#ffb52a", cx=0.4, cy=0.35, r=0.7), stroke=GOLD[4], stroke_width=0.8)


def lights(d, seed, count, area, sizes):
    """Blurred lights of the far hall."""
    x0, y0, x1, y1 = area
    for i in range(count):
        seed = (seed * 1103515245 + 12345) % 2**31
        x = x0 + (seed >> 8) % 1000 / 1000 * (x1 - x0)
        seed = (seed * 1103515245 + 12345) % 2**31
        y = y0 + (seed >> 8) % 1000 / 1000 * (y1 - y0)
        size = sizes[0] + (seed >> 4) % 100 / 100 * (sizes[1] - sizes[0])
        color = ("#ffd98a", "#ff9fd0", "#c9a4ff", "#ffe9b8")[i % 4]
        d.circle(round(x), round(y), round(size), fill=d.glow((0, color, 0.7), (0.6, color, 0.45), (1, color, 0)), opacity=round(0.2 + (seed >> 6) % 10 / 40, 2))
