"""Builds the guild's dinghy, in which the crew sets out: one unit long, its bow towards x, floating
at 0. There are no lamps in the game's space, so light and shade are painted on.

    python3 content/make/model
"""
import math
import sys
from pathlib import Path

sys.dont_write_bytecode = True
from gltf import Model, png, turn

PACKAGES = Path(__file__).resolve().parents[2] / 'packages'
INK, PAPER, SAND, LANTERN, CORAL, SEA = '1E2340', 'FBF3E4', 'E9D9BC', 'F2B84B', 'E8685A', '2FA6A0'
SUN, SHADE = (.35, .75, .56), (.6, .56, .8)


# ---- Paint

def planks(u, v):
    """From one rail over the keel to the other."""
    down = min(v, 1 - v) * 2
    if down < .2:
        return PAPER if .03 < down < .17 else INK
    return INK if (down - .2) % .2 > .18 else SEA if down < .8 else '146F6B'


def boards(u, v):
    return '7A5230' if v * 6 % 1 < .1 else 'C99258'


def cloth(u, v):
    if min(u, 1 - u, v) < .014 or v > .97:
        return INK
    x, y = abs(u - .45), v - .3
    if 0 < y < .2 and x < .03 + .17 * math.sqrt(y) + (.035 if y > .165 else 0):
        return LANTERN
    if math.hypot(x, (y - .215) * 1.4) < .035:
        return INK
    return CORAL if .72 < v < .84 else SAND if v * 7 % 1 < .05 else PAPER


def plain(colour):
    return png(2, lambda u, v: colour)


# ---- Shapes

def surface(material, point, across, down, shaded=True):
    """A piece whose points are `point(u, v)`, each from 0 to 1."""
    def light(u, v):
        u, v = min(u, .98), min(max(v, .02), .98)
        here = point(u, v)
        a, b = ([q - p for p, q in zip(here, there)]
                for there in (point(u + .01, v), point(u, v + .01)))
        normal = [a[i - 2] * b[i - 1] - a[i - 1] * b[i - 2] for i in range(3)]
        facing = abs(sum(n * s for n, s in zip(normal, SUN))) / (math.hypot(*normal) or 1)
        return tuple(s + (1 - s) * min(1, facing * 1.5 if shaded else 1) for s in SHADE)

    places = [(i / across, j / down) for j in range(down + 1) for i in range(across + 1)]
    quads = [j * (across + 1) + i for j in range(down) for i in range(across)]
    triangles = [q + step for q in quads for step in (0, 1, across + 2, 0, across + 2, across + 1)]
    return material, [(point(u, v), (u, v), light(u, v)) for u, v in places], triangles


def turned(material, radius_at, height, at=(0, 0, 0), shaded=True):
    """Round about the upright, closed at both ends."""
    def point(u, v):
        share = min(1, max(0, (v - .1) / .8))
        radius = radius_at(share) if .05 < v < .95 else 0
        return (at[0] + radius * math.cos(u * math.tau), at[1] + height * share,
                at[2] + radius * math.sin(u * math.tau))
    return surface(material, point, 12, 10, shaded)


def beam(u):
    return .2 * math.sin(math.pi * (.22 + .78 * u)) ** .7 if u < 1 else 0


def hull(u, v):
    rail, depth = .13 + .2 * (u - .4) ** 2, math.sin(v * math.pi) ** .8 if 0 < v < 1 else 0
    return (u - .5 - .13 * depth * u ** 4, rail - (rail + .05) * depth,
            beam(u) * math.cos(v * math.pi))


def stern(u, v):
    x, y, z = hull(0, v / 2)
    return x, y, z * (2 * u - 1)


def sail(u, v):
    width = .2 + .36 * v
    return -u * width, .8 - .52 * v + .1 * u * (1 - v), .08 * math.sin(u * math.pi) * (.4 + .6 * v)


def jib(u, v):
    return .36 * v - u * .3 * v, .76 - .54 * v + .04 * u * v, .06 * math.sin(u * math.pi) * v


model = Model()
paint, wood, canvas = (model.material(png(256, picture)) for picture in (planks, boards, cloth))
coral, lantern, ink, spar = (model.material(plain(c)) for c in (CORAL, LANTERN, INK, '7A5230'))

boat = model.part('boat', None, (0, 0, 0), [
    surface(paint, hull, 20, 14), surface(wood, stern, 2, 7),
    surface(wood, lambda u, v: (.98 * u - .5, .1, .97 * beam(u) * (2 * v - 1)), 20, 1),
    turned(spar, lambda s: .016 - .005 * s, .88, (.12, .08, 0)),
    turned(spar, lambda s: .009, .26, (-.46, .1, 0))])
main = model.part('sail', boat, (.12, 0, 0), [surface(canvas, sail, 10, 8)])
model.part('jib', boat, (.13, 0, 0), [surface(coral, jib, 6, 6)])
flag = model.part('flag', boat, (.12, .92, 0), [surface(
    lantern, lambda u, v: (-.2 * u, .08 * (.5 - v) * (1 - u), .02 * math.sin(u * 7)), 8, 1, False)])
lamp = model.part('lamp', boat, (-.49, .36, 0), [
    turned(lantern, lambda s: .022 + .02 * math.sin(s * math.pi), .08, (0, -.1, 0), False),
    turned(ink, lambda s: .034 * (1 - s), .035, (0, -.025, 0))])


# ---- Clips

def wave(share, times=1, late=0):
    return math.sin((share * times - late) * math.tau)


def moves(at, tilt, wind):
    return {(boat, 'translation'): at, (boat, 'rotation'): tilt,
            (main, 'rotation'): lambda s: turn(y=14 + wind * wave(s, 1, .2)),
            (flag, 'rotation'): lambda s: turn(y=2.5 * wind * wave(s, 3), z=4 * wave(s, 2)),
            (lamp, 'rotation'): lambda s: turn(z=2 * wind * wave(s, 1, .3))}


def rush(share):
    return -.12 * math.sin(share / .3 * math.pi) if share < .3 else \
        .6 * math.sin(((share - .3) / .7) ** .6 * math.pi)


def shudder(share):
    return math.exp(-share * 4) * (1 - share)


model.animation('idle_f', 2.4, moves(lambda s: (0, .018 * wave(s), 0),
                                     lambda s: turn(x=4 * wave(s, 1, .1), z=3.5 * wave(s, 1, -.25)),
                                     8), loop=True)
model.animation('action', 1, moves(lambda s: (rush(s), .06 * abs(rush(s)), 0),
                                   lambda s: turn(z=20 * rush(s)), 18))
model.animation('hit', .8, moves(lambda s: (-.4 * shudder(s) * math.sin(s * math.pi), 0, 0),
                                 lambda s: turn(x=-40 * shudder(s) * wave(s, 2)), 22))
model.animation('cutin', 1.6, moves(lambda s: (0, .3 * math.sin(s * math.pi), 0),
                                    lambda s: turn(y=360 * s * s * (3 - 2 * s)), 14))
model.write(PACKAGES / 'models/model/dinghy.glb')
