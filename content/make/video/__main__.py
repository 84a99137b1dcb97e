"""Films the gate at the head of the stairs, for the draw: it grows dark, eight small bells light up
one after the other, nothing happens, and then the ninth rings.

    python3 content/make/video

The clip and the sounds of the draw keep to the times below.
"""
import math
import os
import sys
from pathlib import Path

sys.dont_write_bytecode = True
try:
    import numpy as np
except ImportError:                    # another Python stands before Debian's own: use that one
    if sys.executable == '/usr/bin/python3':
        raise SystemExit('Missing: apt-get install python3-numpy')
    os.execv('/usr/bin/python3', ['/usr/bin/python3', *sys.argv])

import theora
from film import ease, glow, load, look, over, pick

PACKAGES = Path(__file__).resolve().parents[2] / 'packages'
SIZE, RATE, SECONDS = (1280, 720), 30, 6
SMALL_BELLS = (0.6, 0.95, 1.26, 1.53, 1.76, 1.95, 2.11, 2.25)
NINTH = 3.1

# In the drawing of the place.
NICHES = [(1200 + side * x, y) for x, y in ((318, 560), (318, 400), (286, 244), (150, 136))
          for side in (-1, 1)]
HOOK, GATE = (1200, 200), (1200, 400)
LANTERN, NIGHT = np.float32([1, .76, .36]), np.float32([.24, .22, .44])

far, middle, near = (load(PACKAGES / f'bg/picture/steps-{name}.svg')
                     for name in ('far', 'middle', 'near'))
bell = np.pad(load(PACKAGES / 'draw/picture/bell.svg'), ((2, 2), (2, 2), (0, 0)))


def seen(t, nearness):
    """The columns and rows of a layer that the camera sees: the nearer, the faster it grows."""
    since = max(0, t - NINTH)
    way = .3 * ease(t, -.4, NINTH) - .12 * (1 - math.exp(-since * 7)) + .012 * since
    step = 1.5 / (1 + way * nearness)
    shake = 9 * math.exp(-since * 6) * math.sin(since * 48)
    xs = GATE[0] + (np.arange(SIZE[0]) - SIZE[0] / 2) * step
    ys = 40 * (1 - step / 1.5) + np.arange(SIZE[1]) * step + abs(shake)
    return xs, ys


def swing(t):
    """In degrees: drawn back while all is quiet, let go, and swinging out."""
    let_go = NINTH - .28
    if t < let_go:
        return 24 * ease(t, SMALL_BELLS[-1] - .1, let_go)
    return 24 * math.exp(-(t - let_go) * .6) * math.cos((t - let_go) * math.pi / .42)


def hang_bell(picture, xs, ys, degrees):
    columns, rows = abs(xs - HOOK[0]) < 240, abs(ys - HOOK[1] - 120) < 180
    x, y = np.meshgrid(xs[columns] - HOOK[0], ys[rows] - HOOK[1])
    sin, cos = math.sin(math.radians(degrees)), math.cos(math.radians(degrees))
    patch = np.ix_(rows, columns)
    swung = pick(bell, 242 + 2 * (x * cos + y * sin), 52 + 2 * (y * cos - x * sin))
    picture[patch] = over(picture[patch], swung)


def picture_at(t):
    xs, ys = seen(t, 1)
    picture = over(look(far, *seen(t, .6))[..., :3], look(middle, xs, ys))
    hang_bell(picture, xs, ys, swing(t))
    picture = over(picture, look(near, *seen(t, 1.7)))

    dark = ease(t, 0, 1.6) * (1 - .75 * ease(t, NINTH - .04, NINTH + .12))
    lit = glow(xs, ys, (HOOK[0], HOOK[1] + 130), 190) * ease(t, SMALL_BELLS[-1], NINTH)
    shine = .1 * lit
    for at, start in zip(NICHES, SMALL_BELLS):
        if t >= start:
            flare = math.exp(-(t - start) * 5)
            halo = glow(xs, ys, at, 62 + 50 * flare)
            lit, shine = lit + halo, shine + halo * (.3 + .6 * flare)
    if t >= NINTH:
        flare = math.exp(-(t - NINTH) * 2.5)
        shine = shine + glow(xs, ys, GATE, 330 + 600 * flare) * (.16 + .8 * flare)
    light = 1 - (1 - NIGHT) * dark * (1 - lit.clip(0, 1))
    return picture * light + shine * LANTERN


theora.write(PACKAGES / 'lobbyui2/video/stairs.ogv', picture_at, SECONDS * RATE, SIZE, RATE, 40)
