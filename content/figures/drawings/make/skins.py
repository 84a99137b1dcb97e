"""Second looks: Wenna dressed for Lantern Week, Sefiya for a survey by night. Joints and part names stay as they are."""
import sys
from pathlib import Path as File

sys.dont_write_bytecode = True
CONTENT = File(__file__).resolve().parents[3]

from plan import *
import c_sefiya
import c_wenna
from cards import SPEC, portrait

GOLD, FLAME = '#F2C45E', '#FFE9B0'


def then(module, name, more):
    """Draws more on a part after its own painter has finished."""
    first = getattr(module, name)
    setattr(module, name, lambda p: (first(p), p.flush(), more(p), p.flush()))


def twinkle(x, y, r):
    return ' '.join('%g,%g!' % (x + (r if i % 2 == 0 else r * .32) * math.sin(i * math.pi / 4), y - (r if i % 2 == 0 else r * .32) * math.cos(i * math.pi / 4)) for i in range(8))


def sew(f, id, marks, colour=GOLD):
    """Stitches marks on a part that stands as it was drawn."""
    p = f.parts[id]
    p.flush()
    for mark in marks: p._add(from_poly(P(mark).poly().intersection(p.solid.buffer(-3))), fill=colour)


def wreath(p):
    for x, y, turn in ((-14, 70, 60), (-6, 30, -50), (26, 4, -20), (62, -14, -30), (100, -16, 10), (136, 0, 40), (156, 22, 60)):
        p.blob(ellipse(x, y, 19, 9, turn), '#4FA36C', w=3.4); p.rim(3, -5, shade('#4FA36C'))
    for x, y, r, c in ((2, 52, 19, '#FBF3E4'), (28, 24, 15, GOLD), (60, 6, 17, '#FBF3E4'), (96, 0, 13, GOLD), (126, 8, 13, '#FBF3E4')):
        p.blob(from_poly(unary_union([ellipse(x + r * .62 * math.sin(a), y - r * .62 * math.cos(a), r * .56).poly() for a in np.arange(5) * 1.2566] + [ellipse(x, y, r * .5).poly()])), c, w=3.4)
        p.rim(3, -4, shade(c, .6)); p.on(ellipse(x, y, r * .3), '#E8685A')


def paper_lanterns(p):
    for t, c in (('4,-396 44,-350 30,-290 62,-230', '#2FA6A0'), ('4,-396 22,-330 6,-270 30,-190', GOLD)): p.blob(tube(t, 8, 15), c, w=3.4)
    p.blob(tube('0,-452 40,-474 84,-462', 9), c_wenna.BRASS, w=3.6); p.flush(); p.wire('82,-462 82,-436', 3)
    p.free(ellipse(82, -402, 50), '#F2B84B', op=.2)
    p.blob(ellipse(82, -402, 36, 33), '#F08A5A', w=4); p.on(ellipse(82, -402, 18, 34), FLAME); p.flush()
    for y in (-442, -372): p.blob('70,%g! 94,%g! 94,%g! 70,%g!' % (y, y, y + 9, y + 9), '#6B4636', w=3)


def wenna():
    c_wenna.COAT, c_wenna.SCARF = '#B8445C', '#FBF3E4'
    then(c_wenna, 'hair_front', wreath); then(c_wenna, 'staff', paper_lanterns)
    f = c_wenna.make()
    for id, spots in (('coat_r', ((372, 1090), (424, 1040), (462, 1104), (384, 980), (458, 950))), ('coat_l', ((596, 1090), (648, 1060), (604, 990)))):
        sew(f, id, [ellipse(x, y, 17, 16) for x, y in spots] + ['%g,%g! %g,%g! %g,%g! %g,%g!' % (x - 6, y - 22, x + 6, y - 22, x + 6, y + 22, x - 6, y + 22) for x, y in spots])
        sew(f, id, [ellipse(x, y, 7, 14) for x, y in spots], FLAME)
        sew(f, id, [tube('300,1130 400,1164 500,1164' if id == 'coat_r' else '540,1150 600,1150 700,1118', 9)])
    SPEC['wenna']['sky'] = ('#1F3A5C', '#2F6A7C', '#E8A87A')
    return f


def beret(p):
    c = '#4A56A8'
    p.blob('-6,62! -34,44 -34,8 10,-30 76,-48 136,-36 162,-4 150,24! 100,14 44,30', c); p.rim(14, -14, shade(c)); p.lit(c, 6)
    p.blob(tube('-4,60 44,30 100,14 150,24', 13), '#DDE3F2', w=3.8)
    p.blob(twinkle(30, -2, 22), GOLD, w=3); p.flush(); p.free(twinkle(70, -22, 10), FLAME); p.free(twinkle(106, -12, 7), FLAME)


def sefiya():
    c_sefiya.CAPE, c_sefiya.BLOUSE, c_sefiya.CUL, c_sefiya.VEST = '#4A56A8', '#E4E8F8', '#3E4486', '#C99A4A'
    then(c_sefiya, 'hair_front', beret)
    then(c_sefiya, 'cape', lambda p: [p.on(twinkle(*spot), FLAME, base=p.solid.buffer(-5)) for spot in ((380, 470, 12), (424, 430, 9), (606, 446, 13), (574, 420, 7), (412, 488, 7))])
    f = c_sefiya.make()
    for side, dx in (('r', 0), ('l', 168)):
        spots = ((424, 1170, 13), (466, 1210, 9))
        sew(f, 'lower_leg_' + side, [twinkle(x + dx, y, r) for x, y, r in spots], FLAME)
        sew(f, 'upper_leg_' + side, [twinkle(x + dx * .85, y, r) for x, y, r in ((462, 990, 8), (426, 1040, 10), (460, 1076, 7))], FLAME)
    SPEC['sefiya']['sky'] = ('#1B1F4A', '#2F3B78', '#6A78B4')
    return f


for name, f in (('wenna-lantern-week', wenna()), ('sefiya-night-survey', sefiya())):
    (CONTENT / f'figures/drawings/figures/{name}.svg').write_text(f.text())
    (CONTENT / f'figures/drawings/figures/{name}.json').write_text(f.rigtext())
    (CONTENT / f'packages/cardimage0/picture/{name}.svg').write_text(portrait(f))
