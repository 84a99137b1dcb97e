"""What all these pictures share: shapes that shade and ink themselves, and ways to lay one picture into another."""
import json
import re
import sys
from contextlib import contextmanager
from math import atan2, cos, pi, radians, sin, sqrt
from pathlib import Path

sys.dont_write_bytecode = True
sys.path.append(str(Path(__file__).resolve().parents[2] / "figures/drawings/make"))

from shapely import affinity
from shapely.geometry import LineString, Point, Polygon
from shapely.ops import unary_union

import pen
from homes import home
from outline import *
from scenery import *

BLUE, GREEN, PLUM, WINE, CLAY, IRON = "#4F8BD6", "#4FA36C", "#8E5BD0", "#B5485E", "#D9805C", "#6C7098"
SILVER, COPPER, GLASS, FLAME, OAK, WHITE = "#CBD3E6", "#D98752", "#DDEFF2", "#FFE09A", "#8A5A48", "#FFFFFF"


@contextmanager
def picture(name, width, height=None):
    p = Picture(width, height or width)
    with p.group(stroke_linejoin="round", stroke_linecap="round"):
        yield p
    p.save(home(name))


@contextmanager
def layer(name):
    """One layer of a place."""
    p = Picture(WIDTH, HEIGHT)
    yield p
    p.save(home(f"places/{name}"))


# Shapes

def _arc(a, rx, ry, large, sweep, b):
    x, y = (a.real - b.real) / 2 / rx, (a.imag - b.imag) / 2 / ry
    grow = max(1, sqrt(x * x + y * y))
    rx, ry, x, y = rx * grow, ry * grow, x / grow, y / grow
    k = sqrt(max(0, 1 / (x * x + y * y) - 1)) * (1 if large != sweep else -1)
    start, end = atan2(y + k * x, x - k * y), atan2(k * x - y, -x - k * y)
    turn = (end - start) % (2 * pi) - (0 if sweep else 2 * pi)
    centre = (a + b) / 2 + complex(k * y * rx, -k * x * ry)
    return [centre + complex(rx * cos(start + turn * i / 32), ry * sin(start + turn * i / 32)) for i in range(1, 33)]


def runs(d):
    """The points along a path (M L H V C Q A Z), run by run."""
    out, at = [], 0j
    for letter, text in re.findall(r"([A-Za-z])([^A-Za-z]*)", d):
        numbers, kind = [float(n) for n in re.findall(r"-?(?:\d+\.?\d*|\.\d+)", text)], letter.upper()
        if kind == "Z":
            at = out[-1][0]
            out[-1].append(at)
            continue
        step = {"M": 2, "L": 2, "H": 1, "V": 1, "C": 6, "Q": 4, "A": 7}[kind]
        for i in range(0, len(numbers), step):
            n, base = numbers[i:i + step], at if letter.islower() else 0j
            z = [base + complex(*n[k:k + 2]) for k in range(step % 2, step - 1, 2)]
            if kind == "M" and not i: out.append([])
            if kind == "H": z = [complex(base.real + n[0], at.imag)]
            if kind == "V": z = [complex(at.real, base.imag + n[0])]
            if kind == "Q": z = [(1 - t) ** 2 * at + 2 * t * (1 - t) * z[0] + t * t * z[1] for t in (k / 16 for k in range(1, 17))]
            if kind == "C": z = [(1 - t) ** 3 * at + 3 * t * (1 - t) ** 2 * z[0] + 3 * t * t * (1 - t) * z[1] + t ** 3 * z[2] for t in (k / 20 for k in range(1, 21))]
            if kind == "A": z = _arc(at, n[0], n[1], n[3], n[4], z[-1])
            out[-1] += z
            at = z[-1]
    return [[(z.real, z.imag) for z in run] for run in out]


def shape(d): return unary_union([Polygon(run).buffer(0) for run in runs(d)]) if isinstance(d, str) else d
def disc(x, y, r): return Point(x, y).buffer(r, 20)
def oval(x, y, rx, ry, turn=0): return affinity.rotate(affinity.scale(disc(x, y, 1), rx, ry), turn)
def band(d, width, flat=False): return unary_union([LineString(run).buffer(width / 2, 10, cap_style=2 if flat else 1) for run in runs(d)])
def ring(x, y, r, width): return disc(x, y, r + width / 2) - disc(x, y, r - width / 2)
def soft(d, r): return shape(d).buffer(-r).buffer(r)
def join(*shapes): return unary_union([shape(s) for s in shapes])
def both(d, x=0): return join(d, affinity.scale(shape(d), -1, 1, origin=(x, 0)).buffer(.01))
def around(x, y, r, degrees): return x + r * sin(radians(degrees)), y - r * cos(radians(degrees))


def box(x, y, width, height, r=0):
    r = min(r, width / 2 - .01, height / 2 - .01)
    return Polygon([(x + r, y + r), (x + width - r, y + r), (x + width - r, y + height - r), (x + r, y + height - r)]).buffer(r, 10)


def moved(d, x=0, y=0, turn=0, scale=1):
    return affinity.translate(affinity.rotate(affinity.scale(shape(d), scale, scale, origin=(0, 0)), turn, origin=(0, 0)), x, y)


def scallop(x, y, r, count, size):
    return join(disc(x, y, r), *(disc(*around(x, y, r, 360 * i / count), size) for i in range(count)))


def text_of(d):
    """A shape as a path: in curves where they keep close to it, else in short straight pieces."""
    if isinstance(d, str): return d
    text = ""
    for piece in getattr(d, "geoms", [d]):
        if piece.geom_type != "Polygon" or piece.area < .6: continue
        curves = pen.from_poly(piece, .15, .6)
        near = piece.boundary.buffer(.6)
        if all(near.contains(LineString([(z.real, z.imag) for z in run])) for run in curves.flat(8)): text += curves.d()
        else: text += "".join("M" + "L".join(f"{x:.1f} {y:.1f}" for x, y in edge.simplify(.08).coords[:-1]) + "Z" for edge in (piece.exterior, *piece.interiors))
    return text


# Paint

def flat(p, d, fill, opacity=None):
    if text := text_of(d): p.path(text, fill=fill, fill_opacity=opacity, fill_rule=None if isinstance(d, str) else "evenodd")


def line(p, d, width=4, colour=INK, opacity=None):
    p.path(text_of(d), fill="none", stroke=colour, stroke_width=width, stroke_opacity=opacity)


def form(p, d, fill, *marks, ink=6, deep=None, shine=True, edge=INK):
    """A shape with shade along its lower edge, light along its upper one and ink round it; marks (shape, colour) lie in it."""
    g = shape(d)
    left, top, right, bottom = g.bounds
    deep = min(g.area / g.length * .55, 22) if deep is None else deep
    dark = g - affinity.translate(g, -deep * .4, -deep) if deep else Polygon()
    for part, colour in ((g, fill), *((shape(mark) & g, colour) for mark, colour in marks)):
        flat(p, part, colour)
        flat(p, part & dark, darker(colour, .24))
    if shine:
        inner, k = g.buffer(-ink / 2 - max(2, deep * .3)), max(3, min(deep * .45, 8))
        gleam = (inner - affinity.translate(inner, k * .6, k)) & box(left, top, (right - left) * .72, (bottom - top) * .5)
        flat(p, gleam.buffer(-k * .25).buffer(k * .25), WHITE, .42)
    if ink: line(p, g, ink, edge)
    return g


def plain(p, d, fill, ink=4, edge=INK):
    p.path(text_of(d), fill=fill, fill_rule=None if isinstance(d, str) else "evenodd", stroke=edge, stroke_width=ink)


def sparkle(p, x, y, r, colour=PAPER, ink=0):
    d = f"M{x} {y - r}Q{x + r * .16} {y - r * .16} {x + r} {y}Q{x + r * .16} {y + r * .16} {x} {y + r}Q{x - r * .16} {y + r * .16} {x - r} {y}Q{x - r * .16} {y - r * .16} {x} {y - r}Z"
    plain(p, d, colour, ink) if ink else flat(p, d, colour)


def leaf(p, x, y, length, turn, colour=LEAF, ink=4, wide=.34):
    """A leaf that grows from x, y; at no turn it points up."""
    with p.group(at=(x, y), turn=turn):
        w = length * wide
        half = f"M0 0C{w} {-length * .2} {w} {-length * .7} 0 {-length}"
        whole = half + f"C{-w} {-length * .7} {-w} {-length * .2} 0 0Z"
        flat(p, whole, colour)
        flat(p, half + "Z", darker(colour, .22))
        if ink: line(p, whole, ink)


def embed(p, file, x=0, y=0, scale=1, turn=None):
    """Lays another picture into this one, its upper left corner at x, y."""
    text = (CONTENT / home(file)).read_text()
    text = text[text.index(">") + 1:text.rindex("</svg>")]
    prefix = file.split("/")[-1]
    text = re.sub(r'(Gradient id="|url\(#)', rf"\1{prefix}-", re.sub(r'<g id="[^"]*"', "<g", text))
    if defs := re.search(r"(?s)<defs>\n?(.*?)\s*</defs>", text):
        if defs[1] not in p.defs: p.defs.append(defs[1])
        text = text.replace(defs[0], "")
    plainly = {"stroke_linecap": "butt"} if "places/" in file else {}
    with p.group(at=(x, y), turn=turn, scale=scale, **plainly):
        p.lines.append(text.strip("\n"))


def place(p, name, x, y, scale, layers=("far", "middle", "near")):
    """A place whose point x, y comes to the middle of the picture."""
    for depth in layers:
        embed(p, f"{name}-{depth}", p.size[0] / 2 - x * scale, p.size[1] / 2 - y * scale, scale)


def heroine(p, name, x, y, scale, flip=False, mouth="mouth_smile", without=(), within=None):
    """A heroine whose head turns about x, y, cut off at the edge of a shape or of the picture."""
    file = CONTENT / f"figures/drawings/figures/{name}"
    text, across = file.with_suffix(".svg").read_text(), -scale if flip else scale
    hx, hy = next(part["pivot"] for part in json.loads(file.with_suffix(".json").read_text())["parts"] if part["name"] == "head")
    if (defs := re.search(r"(?s)<defs>\n(.*?)\n</defs>", text)[1]) not in p.defs: p.defs.append(defs)
    within = within or box(-9, -9, p.size[0] + 18, p.size[1] + 18)
    seen = affinity.affine_transform(within, (1 / across, 0, 0, 1 / scale, hx - x / across, hy - y / scale))
    with p.group(at=(x - hx * across, y - hy * scale), scale=(across, scale), stroke_linejoin="round", stroke_linecap="round"):
        for part, hidden, paths in re.findall(r'(?ms)^<g id="(\w+)"( display="none")?(.*?)^</g>', text):
            if part in without or (part != mouth if part.startswith("mouth") else hidden): continue
            for d, paint in re.findall(r'<path d="([^"]*)"([^>]*)/>', paths):
                lines = [LineString(run) for run in runs(d)]
                if not all(seen.contains(run) for run in lines):
                    if 'fill="none"' in paint:
                        pieces = [piece for run in lines for cut in [run & seen] for piece in getattr(cut, "geoms", [cut]) if piece.length]
                        d = "".join("M" + "L".join(f"{a:.1f} {b:.1f}" for a, b in piece.simplify(.2).coords) for piece in pieces)
                    else:
                        whole = Polygon()
                        for run in lines: whole ^= Polygon(run).buffer(0)
                        d, paint = text_of(whole & seen), paint + ' fill-rule="evenodd"'
                if d: p.lines.append(f'<path d="{d}"{paint}/>')


# Things that turn up everywhere; each is drawn about 0, 0 and is about 100 high

BELL = both("M0 -40C18 -40 27 -27 28 -8C29 10 33 20 44 28V36H0Z")
ANCHOR = join(ring(0, -38, 9, 8), band("M0 -28V40M-18 -16H18", 10), band("M-35 14C-30 34 -14 42 0 42C14 42 30 34 35 14", 10), both("M-46 24L-40 -2L-20 16Z"))
FIRE = "M0 -50C8 -28 32 -12 32 16C32 36 18 48 0 48C-18 48 -32 36 -32 16C-32 2 -24 -8 -16 -16C-14 -8 -10 -4 -6 -2C-10 -18 -8 -36 0 -50Z"
DIGITS = {1: "M-14 -18L4 -32V32", 2: "M-18 -16C-16 -38 20 -38 19 -13C18 2 -6 14 -19 31H20", 3: "M-17 -23C-6 -39 20 -33 17 -15C16 -6 6 -2 -3 -2C26 -4 26 32 0 32C-9 32 -16 28 -19 22", 4: "M10 32V-32L-22 13H23"}


def bell(p, x, y, size=1, colour=GOLD, ink=6, turn=None, clapper=True):
    with p.group(at=(x, y), turn=turn, scale=size):
        ink /= size
        form(p, ring(0, -44, 8, 6), colour, ink=ink * .8, shine=False)
        if clapper: form(p, disc(0, 41, 10), darker(colour, .3), ink=ink, shine=False)
        form(p, BELL, colour, ("M14 -50C22 -10 16 14 28 40H60V-50Z", darker(colour, .16)), (band("M-40 17Q0 11 40 17", 4), darker(colour, .35)), ink=ink, deep=0, shine=False)
        glint(p, "M-18 4C-17 -14 -16 -24 -7 -30", 6, opacity=.7)
        form(p, box(-47, 26, 94, 13, 6), lighter(colour, .15), ink=ink, shine=False)


def button(p, x, y, r, colour, ink=6):
    form(p, disc(x, y, r), colour, ink=ink, deep=r * .14)
    well = disc(x, y, r * .66)
    flat(p, well, darker(colour, .34))
    flat(p, well & disc(x + r * .03, y + r * .09, r * .66), lighter(colour, .12))
    k = r * .24
    for dx in (-k, k):
        for dy in (-k, k): p.circle(x + dx, y + dy + r * .03, r * .135, fill=INK)


def lamp(p, x, y, size=1, metal=GOLD, glass=FLAME, flame="#F08A3A", ink=6):
    with p.group(at=(x, y), scale=size):
        ink /= size
        form(p, ring(0, -46, 8, 5), metal, ink=ink * .75, shine=False)
        form(p, "M-22 -20H22C34 -2 34 18 22 36H-22C-34 18 -34 -2 -22 -20Z", glass, *([(oval(0, 8, 19, 24), lighter(glass, .5))] if flame else []), ink=ink, deep=0)
        if flame: flat(p, moved(FIRE, 0, 9, scale=.4), flame)
        else: line(p, "M0 14V6", ink * .8); plain(p, box(-7, 13, 14, 22, 2), mix(glass, PAPER, .65), ink * .7)
        form(p, "M-29 -17C-26 -34 -12 -39 0 -39C12 -39 26 -34 29 -17Z", metal, ink=ink)
        form(p, box(-29, 34, 58, 13, 5), metal, ink=ink, shine=False)


def envelope(p, x, y, size=1, turn=None, paper=PAPER, seal=CORAL, trim=None, ink=6):
    with p.group(at=(x, y), turn=turn, scale=size):
        ink /= size
        sheet = box(-50, -34, 100, 68, 6)
        form(p, sheet, paper, ("M-50 -34L0 12L50 -34V-26L0 20L-50 -26Z", darker(paper, .14)), *([(sheet - sheet.buffer(-10), trim)] if trim else []), ink=ink, deep=6, shine=False)
        line(p, "M-48 32L-14 0M48 32L14 0", ink * .55, darker(paper, .5))
        line(p, "M-48 -31L0 11L48 -31", ink * .75)
        if seal:
            form(p, scallop(0, 9, 10, 8, 4.6), seal, ink=ink * .7, shine=False)
            p.circle(0, 8, 5, fill=lighter(seal, .35))


def digit(p, number, x, y, size=1, colour=PAPER, edge=INK):
    form(p, moved(band(DIGITS[number], 15), x, y, scale=size), colour, ink=max(4, 4 * size), deep=0, shine=False, edge=edge)


def bunting(p, x0, y0, x1, y1, sag, count, size=44, colours=(CORAL, "#F3DCC2", SEA, LANTERN, BLUE)):
    def spot(t): return x0 + (x1 - x0) * t, y0 + (y1 - y0) * t + 2 * t * (1 - t) * sag
    for i in range(count):
        (ax, ay), (bx, by), colour = spot((i + .12) / count), spot((i + .88) / count), colours[i % len(colours)]
        tip = ((ax + bx) / 2, (ay + by) / 2 + size)
        p.polygon([(ax, ay), (bx, by), tip], fill=colour)
        p.polygon([(ax, ay), (ax * .7 + bx * .3, ay * .7 + by * .3), tip], fill=darker(colour, .2))
    line(p, f"M{x0} {y0}Q{(x0 + x1) / 2} {(y0 + y1) / 2 + sag} {x1} {y1}", 4, NIGHT)


def cat(p, x, y, size=1, fur="#F0A04E", ink=6):
    """The inn's cat, sitting on x, y."""
    with p.group(at=(x, y), scale=size):
        ink, stripe = ink / size, darker(fur, .3)
        form(p, band("M20 -8C52 -4 58 -26 48 -44C44 -52 46 -60 54 -64", 13), fur, (disc(56, -66, 14), PAPER), ink=ink, shine=False)
        form(p, "M-24 0C-32 -24 -28 -48 -18 -64H14C30 -50 40 -22 32 0Z", fur, (oval(-6, -44, 13, 22), PAPER), (band("M22 -46H36M24 -33H40M28 -20H42", 5), stripe), ink=ink, shine=False)
        for dx in (-15, 3): form(p, oval(dx, -4, 10, 7), PAPER, ink=ink * .7, shine=False)
        head = join(oval(-4, -78, 31, 24), soft("M-34 -80L-33 -116L-8 -98ZM26 -80L25 -116L0 -98Z", 2))
        form(p, head, fur, (oval(-4, -66, 14, 10), PAPER), (band("M-4 -104V-93M-13 -102V-95M5 -102V-95", 4), stripe), ("M-29 -95V-107L-20 -100ZM21 -95V-107L12 -100Z", CORAL), ink=ink, deep=3, shine=False)
        line(p, "M-23 -81q6 6 12 0M3 -81q6 6 12 0M-12 -67q5 4 8 -2q3 6 8 2", 3)
        flat(p, "M-8 -75H0L-4 -69Z", WINE)


EVENING = ("#2B2B5E", "#4D4488", "#8C5A97", "#D97C86", "#F9B27B", "#FFDD9C")
WATER = ("#F3B288", "#B97797", "#6A578F", "#3C3D78", "#2A2C60")
WALLS, ROOFS = ("#C98F7E", "#B9788A", "#8F78A8", "#D2A47E", "#A8839A"), ("#A4505E", "#6B4A80", "#8C4A66", "#4F4A86")


def dusk(p, horizon, sun, clouds):
    sky(p, *EVENING, height=horizon + 30)
    glow(p, sun, horizon - 20, 900, 420, "#FFE0A0", .75)
    p.circle(sun, horizon - 28, 60, fill="#FFF4D0")
    for seed, (x, y, width) in enumerate(clouds, 2):
        low = y / horizon
        cloud(p, x, y, width, 72 - 44 * low, mix("#7058A2", "#E58F92", low), mix("#E88F96", "#FFDDA6", low), seed)


def street(p, left, right, foot, size, seed, haze=0, tall=(.85, 1.5), cell=46):
    """A row of houses that ends exactly where it should."""
    rng = Random(seed)
    widths = [rng.uniform(.8, 1.25) for _ in range(max(1, round((right - left) / size)))]
    for width in [share * (right - left) / sum(widths) for share in widths]:
        house(p, left + width * .04, foot, width * .92, size * rng.uniform(*tall), rng.choice(WALLS), rng.choice(ROOFS), rng.random(), haze=("#D98A8E", haze), cell=cell)
        left += width


def bush(p, x, y, r, colour, seed, blossom=None):
    rng = Random(seed)
    g = join(oval(x, y, r, r * .6), *(disc(x + r * .85 * cos(a), y + r * .5 * sin(a), r * rng.uniform(.22, .34)) for a in (k * pi / 6 for k in range(12))))
    flat(p, g, darker(colour, .25)); flat(p, g & affinity.translate(g, r * .16, -r * .24), colour); flat(p, g - affinity.translate(g, -r * .06, r * .08), mix(colour, "#D9E48A", .3))
    def spot(): return x + rng.uniform(-.85, .85) * r, y + rng.uniform(-.55, .4) * r
    for _ in range(round(r * r / 500) + 6):
        a, b = spot()
        leaf(p, a, b, 12 + r * .22, (a - x) / r * 70 + rng.uniform(-25, 25), rng.choice((lighter(colour, .1), lighter(colour, .18), darker(colour, .14))), 0, .45)
    for _ in range(8 if blossom else 0):
        a, b = spot()
        flat(p, scallop(a, b, 2 + r * .035, 5, 2 + r * .025), blossom); p.circle(a, b, 1.5 + r * .015, fill=FLAME)


def vine(p, d, seed, colour="#4F8F72", step=26, size=44):
    line(p, d, 5, darker(colour, .4))
    rng, stem = Random(seed), LineString(runs(d)[0])
    for i in range(int(stem.length / step)):
        at = stem.interpolate(i * step)
        leaf(p, at.x, at.y, size * rng.uniform(.7, 1.1), 180 + (-1) ** i * rng.uniform(30, 80), rng.choice((colour, darker(colour, .15), lighter(colour, .12))), 0, .5)
