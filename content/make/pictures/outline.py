"""Shapes with ink around them: what icons, goods and cards have in common."""
from math import cos, pi, sin
from svg import *

WOOD, LEATHER, STEEL, GOLD, LEAF = "#B57B47", "#A0643F", "#D9E2EE", "#E8B75A", "#5DB075"


def icon(*names, size=96, folder="icons"):
    """A decorator: draws one picture for each name, which it hands to the painter if there are several."""
    def draw(painter):
        for name in names:
            picture = Picture(size, size)
            with picture.group(stroke_linejoin="round", stroke_linecap="round"):
                painter(picture, name) if len(names) > 1 else painter(picture)
            picture.save(f"shipped/interface/atlas/{folder}/{name}.svg")
        return painter
    return draw


def solid(p, d, fill, shade=None, light=None, line=6):
    """A filled shape with a darker and a lighter part, and an ink outline over them."""
    p.path(d, fill=fill)
    if shade: p.path(shade, fill=darker(fill))
    if light: p.path(light, fill=lighter(fill, .5))
    p.path(d, fill="none", stroke=INK, stroke_width=line)


def cord(p, d, colour=SKY, width=11, edge=5):
    """A line of colour with ink on both sides."""
    p.path(d, fill="none", stroke=INK, stroke_width=width + 2 * edge)
    p.path(d, fill="none", stroke=colour, stroke_width=width)


def glint(p, d, width=5, colour="#FFFFFF", opacity=.6):
    p.path(d, fill="none", stroke=colour, stroke_width=width, stroke_opacity=opacity)


def star(x, y, r, inner=.48, points=5):
    corners = [(x + (r if i % 2 == 0 else r * inner) * sin(pi * i / points), y - (r if i % 2 == 0 else r * inner) * cos(pi * i / points))
               for i in range(2 * points)]
    return "M" + "L".join(f"{a:.1f} {b:.1f}" for a, b in corners) + "Z"
