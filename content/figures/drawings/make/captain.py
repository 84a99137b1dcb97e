"""The Captain: two bodies on the heroines' plan, five faces and five heads of hair for each, and the small icon in layers."""
import sys
from pathlib import Path as File

sys.dont_write_bytecode = True
CONTENT = File(__file__).resolve().parents[3]

from shapely import affinity
from plan import *
from face import JAW
from c_naima import cloud

COAT, FACING, CREAM, GOLD, RED, LEATHER, GLOVE = '#3C5A9A', '#F0DDB8', '#FBF3E4', '#E0AE4A', '#D9584C', '#6B4636', '#EBD9BC'
NO_FRINGE = '0,0! 20,0! 20,20!'


# ---------------------------------------------------------------- faces
def hers(tone, jaw, **c):
    return dict(dict(skin=SKIN[tone], jaw=JAW[jaw], brow='#4A2E34', gaze=-1.5, fringe=NO_FRINGE), **c)


def his(tone, jaw, **c):
    s = SKIN[tone]
    s = dict(s, lip=mix(s['sh'], s['lip'], .25), lip2=mix(s['base'], s['lip2'], .35))
    return dict(dict(skin=s, jaw=jaw, brow='#3E2932', brow_w=9, brow_y=95, arch=4, up=9.6, lo=6, lash_w=4, crease=3.4, pupil=.88, tilt=.4, lips=.8, mouth_y=173, gaze=-1, fringe=NO_FRINGE), **c)


SQUARE = '56,20~ 110,16~ 137,50 143,82 139.5,102 144,124 141,156 134,188 122,206! 92,208 62,195 40,174! 33,138~ 26,90~ 32,50~'
LEAN = '56,20~ 110,16~ 137,50 143,82 139,102 143,122 138,156 128,190 117,208! 96,209 66,192 43,168! 34,136~ 26,90~ 32,50~'
HEAVY = '56,20~ 110,16~ 137,50 143,82 141,102 146,126 146,158 137,190 116,207 88,208 56,197 37,174 31,138~ 25,90~ 32,50~'
FACES = dict(
    female=(hers('peach', 'oval', iris='#4F7FA8', up=12.6, tilt=1.6), hers('gold', 'heart', iris='#6B4A36', up=10.6, tilt=3.6, crease=3, nose='fine', arch=5, brow='#33263A', mole=1),
            hers('brown', 'strong', iris='#7D8A3E', up=11.6, tilt=2, nose='strong', brow_w=7.4, brow_in=2, lips=1.1, brow='#2E1D2C'),
            hers('deep', 'round', iris='#9A6232', up=13.4, nose='broad', lips=1.22, arch=9, brow='#271728', lash='#1C1430'),
            hers('fair', 'soft', iris='#4F8F6C', up=10.8, tilt=-.6, age=2, freckles=1, brow='#7A5244')),
    male=(his('peach', SQUARE, iris='#4F7FA8', nose='strong'), his('gold', LEAN, iris='#5B3E30', up=8.6, tilt=2.2, nose='soft', brow_w=8, brow_in=1.5, brow='#2C2238'),
          his('brown', SQUARE, iris='#7A5A2E', nose='strong', beard='stubble', scar=1, brow='#2A1A28'),
          his('deep', HEAVY, iris='#9A6232', up=10.6, nose='broad', lips=1.05, arch=6, beard='chin', brow='#211424', lash='#1C1430'),
          his('fair', HEAVY, iris='#4F8F7C', nose='broad', tilt=-1, age=2, beard='full', brow='#6B4A44', brow_w=10)))


def face(c, M, male):
    parts = face_parts(c, M)
    p, s = parts['head'], c['skin']
    if male:
        p.items = [(path, paint) for path, paint in p.items if paint.get('fill') != 'url(#blush)']
        plain_eyes(parts, c, M)
        p.line('101,195 108,196.5 115,195', 2, s['sh'])
    cheeks = P(c['jaw']).map(M).poly()
    jaw = '30,112! 47,112! 54,142 72,160 90,158 108,156 124,156 138,148 150,130! 170,230! 20,230!'
    moustache = '80,174! 88,161 102,157 108,159 115,157 126,160 131,172! 120,168 108,166 94,168'
    if c.get('beard') == 'stubble': p.on(jaw, '#2A1E3A', .24, cheeks.buffer(-2))
    if c.get('beard') == 'chin':
        p.on('78,176! 85,176! 94,190 107,192 120,189 127,174! 133,174! 134,200 110,224 80,204', c['brow'], base=cheeks.buffer(3))
        p.free('78,178! 85,163 100,159 108,161 116,159 128,162 133,176! 123,167 108,166 90,168', c['brow'])
    if c.get('beard') == 'full':
        p.blob('32,116! 47,116! 54,142 72,158 92,158 108,158 124,156 138,150 147,136! 152,166 146,196 130,220 108,230 76,222 46,202 31,170', '#7A564A', w=4.2)
        p.rim(14, -12, shade('#7A564A'))
        p.on(ellipse(107, 176, 24, 13), s['base'])
        for t in ('52,166 58,186 68,200', '84,198 90,214', '110,200 110,220', '134,184 130,204'): p.line(t, 2.6, '#B49A90')
        p.blob(moustache, '#86604F', w=3)
    if c.get('scar'): p.line('60,128 66,140 68,152', 3.4, s['lt'], .2, .2)
    if c.get('mole'): p.free(ellipse(68, 160, 2.2), s['line'])
    return parts


def plain_eyes(parts, c, M):
    """The same eyes without the lashes at their corners."""
    from face import eyes

    class Plain(Part):
        def line(self, txt, w=3, color=INK, *a, **k):
            if not (color == c.get('lash', INK) and w < 2.5): super().line(txt, w, color, *a, **k)
    for id, closed in (('eyes_open', False), ('eyes_closed', True)):
        parts[id] = Plain(id, M, closed)
        eyes(parts[id], c, closed)


# ---------------------------------------------------------------- hair, in head coordinates
def tones(c):
    dark = sum(rgb(c)) < 240
    return (mix(c, INK, .55), mix(c, '#A9A6E0', .4), mix(c, INK, .8)) if dark else (shade(c, .9), light(c, .45), shade(c, 1.6))


def mass(p, txt, c, strands=(), gleams=(), brow=False):
    """A mass of hair; one that lies on the brow throws a shadow on it."""
    dark, bright, ln = tones(c)
    if brow:
        g = affinity.translate(P(txt).map(p.M).poly(), -1, 9).intersection(P(JAW['oval']).map(p.M).poly().buffer(-2))
        p.flush()
        p._add(from_poly(g), fill='#7A3A5E', op=.24)
    p.blob(txt, c)
    p.rim(15, -11, dark)
    for t in gleams: p.line(t, 13, bright, clip=True)
    for t in strands: p.line(t, 3.2, ln, .3, 0, .3, clip=True)
    p.flush()


def coils(p, c, spots, r=9):
    for x, y in spots: p.wire('%g,%g %g,%g %g,%g %g,%g' % (x - r, y + 3, x - r * .4, y - r * .7, x + r * .6, y - r * .5, x + r * .7, y + r * .4), 3.2, mix(c, '#B07A7A', .4))


def ribbon(p, x, y, c):
    for t in ('0,0! -16,-24 -34,-20 -30,2', '0,0! -20,14 -22,34 -2,26'):
        p.blob(P(t).map(T(x, y)), c, w=3.6); p.rim(6, -6, shade(c))
    p.blob(ellipse(x, y, 9, 11), c, w=3.6)


def nape(p, c, low=160):
    mass(p, '60,0 120,10 120,100 70,%g 30,%g 4,%g -8,90 0,40' % (low - 4, low, low - 26), tones(c)[0])


def ponytail(b, f):
    c = '#8A4E36'
    mass(b, '10,30! -20,6 -56,22 -72,70 -66,130 -74,186 -52,244! -28,214 -20,172 -20,120 -14,76 6,60!', c, ('-16,26 -44,60 -44,140 -50,214', '-30,20 -58,70 -56,150'), ('-26,20 -50,44 -56,90',))
    nape(b, c); ribbon(b, -6, 30, RED)
    mass(f, '92,-18 70,30 56,60 50,92 48,126! 38,102! 22,96 10,108! -6,90 -10,54 6,16 44,-12', c, ('70,20 36,30 4,44', '54,64 26,62 -4,62', '44,90 20,84 -4,76'), ('64,0 34,8 12,30',), True)
    mass(f, '70,-16! 104,-22 138,-4 156,32 156,76 148,116! 142,88 134,68! 130,80! 110,62 98,44! 96,62! 74,40 64,14', c, ('76,-8 92,26 98,44', '86,-10 122,26 134,68', '110,-10 144,30 148,84'), ('96,-10 126,8 142,42',), True)


def bob(b, f):
    c = '#33294A'
    mass(b, '60,-12 130,0 160,60 162,130 156,178! 120,190 60,190 0,186! -22,130 -18,50 10,6', tones(c)[0])
    mass(f, '70,-20 120,-12 152,22 162,80 162,136 150,178! 144,160 146,110 142,78! 120,79 104,78! 100,62! 96,78! 76,79 54,82! 48,120 50,160 58,186! 20,194 -12,178 -24,120 -18,54 12,4', c,
         ('54,82 54,40 68,-4', '20,186 6,110 18,40', '142,78 136,36 112,-4', '100,62 98,28 88,-4'), ('0,62 18,32 46,22', '62,22 96,20 128,26 148,44'), True)
    f.blob(tube('22,78 46,66', 9), GOLD, w=3)


def waves(b, f):
    c = '#D9A456'
    mass(b, '60,-12 126,-6 162,44 168,104 180,150 170,196 178,236! 140,250 60,250 -10,276 -48,262! -36,226 -50,180 -32,128 -30,60 4,8', shade(c, .55), ('-20,130 -30,180 -16,230 -24,262', '156,130 162,170 152,220'))
    mass(f, '90,-20! 90,20 70,50 54,84 50,122 40,160 48,200 38,244 12,278! 10,254 -8,262! -8,226 -20,186 -8,142 -20,92 -12,40 16,2 56,-20', c, ('84,0 44,44 28,100 26,150 22,190 24,230 10,254', '62,-10 14,36 2,96 8,140 0,186'), ('66,4 32,26 14,70', '16,160 12,190 18,216'), True)
    mass(f, '86,-18! 120,-20 150,6 164,52 162,100 168,136 156,170! 150,140 146,104 136,72 110,48 92,24', c, ('92,-6 126,30 150,80 158,136',), ('108,-8 138,14 152,54',), True)


def cloud_of_coils(b, f):
    c = '#3C2438'
    b.blob(cloud(2, 14, 70, 62, 11, .04), c); b.rim(16, -14, tones(c)[0]); b.flush()
    coils(b, c, ((-44, 8), (-26, -20), (4, -30), (34, -22), (-42, 40), (-12, 6), (-22, 58)), 11)
    nape(b, c, 150)
    mass(f, '146,80! 136,58 112,46 84,48 62,62 52,88 47,116! 38,102! 22,96 10,108! -6,84 -4,46 22,10 66,-8 112,-4 142,26 150,54', c, brow=True)
    for t in ('128,52 108,22 80,4', '100,44 80,22 56,12', '72,52 54,36 34,26', '54,78 32,60 14,48', '40,96 16,82 2,68', '144,56 132,24 104,2'): f.line(t, 4, mix(c, '#B07A7A', .4), clip=True)
    f.blob(tube('-2,62 22,18 62,-6 96,-8', 15), '#2FA6A0', w=4); f.lit('#2FA6A0', 4); f.flush()
    f.wire(ellipse(28, 154, 10, 12), 7, INK, True); f.wire(ellipse(28, 154, 10, 12), 3.6, GOLD, True)


def pixie(b, f):
    c = '#C4CADE'
    mass(b, '60,0 120,10 120,100 60,160 30,172! 26,160! 6,166! 4,148! -14,144! -12,90 0,40', tones(c)[0])
    mass(f, '60,-20 110,-24 146,0 160,40 166,68! 154,64! 150,100! 140,72 128,58! 126,76! 108,64 98,48! 88,72! 78,60 74,50! 60,76 52,104 50,132! 38,102! 22,96 10,110! -8,116! -14,80 -24,66! -12,56 -4,24 -12,8! 12,4 30,-10', c,
         ('44,0 84,18 98,48', '50,-6 106,12 128,58', '70,-12 134,16 154,64', '40,4 62,26 74,50', '32,10 28,56 38,98', '22,14 4,56 6,100'), ('66,-8 108,-6 138,22',), True)
    f.blob(ellipse(31, 146, 5.5), RED, w=3)


def parted(b, f):
    c = '#6E4534'
    nape(b, c)
    mass(f, '62,-6! 60,40 56,66 50,92 48,128! 39,128! 36,102! 22,96 10,108! -8,88 -10,50 6,16 34,-4', c, ('56,14 26,26 0,60', '52,50 26,60 4,86'), ('46,8 22,20 6,44',), True)
    mass(f, '50,-2! 72,-22 112,-26 146,-12 164,16 156,42 148,56 144,84! 136,60 122,50 96,52 72,48 56,44! 52,20', c, ('56,34 90,22 128,28 152,40', '56,14 92,0 134,4 158,18', '84,50 112,40 136,48'), ('72,-4 108,-14 144,0',), True)


def tousled(b, f):
    c = '#2F2A48'
    mass(b, '60,0 120,10 120,100 60,160 34,174! 28,160! 8,168! 4,148! -14,146! -12,90 0,40', tones(c)[0])
    mass(f, '30,-6! 26,-26! 48,-22 62,-16! 80,-38! 94,-28 102,-18! 132,-26! 134,-12 134,-2! 152,8 168,30! 154,32! 162,54 160,78! 148,64! 144,92! 134,70 126,56! 118,82! 104,68 98,52! 82,78! 76,64 76,52! 60,72 52,96 48,128! 36,102! 22,96 10,110! -12,112! -10,88! -26,72! -12,56! -22,26! 0,22! 10,4', c,
         ('52,6 86,22 98,52', '66,0 112,20 126,56', '48,12 68,30 76,52', '36,16 26,56 34,94', '104,0 138,26 148,64'), ('70,-6 106,-2 136,20', '24,18 8,42 4,68'), True)


def queue(b, f):
    c = '#CC9A56'
    mass(b, '14,130! -16,140 -34,180 -32,224 -44,256! -20,244 -12,254! 4,214 8,176 24,150!', c, ('0,150 -16,190 -20,244',))
    nape(b, c); ribbon(b, 0, 146, '#33294A')
    mass(f, '145,80! 138,56 122,40 102,42! 82,40 62,52 54,84 48,126! 39,126! 36,102! 22,96 10,112 6,140! -12,110 -14,60 6,16 48,-14 100,-20 138,0 151,40', c,
         ('102,42 80,12 40,8', '76,42 40,34 6,56 -4,100', '56,70 26,68 6,96', '118,38 110,6 76,-10', '138,54 138,20 116,-6'), ('92,4 56,2 22,26',), True)
    f.lock('104,38 122,48 130,70 126,92', c, 10, 2, 12, w=3.2, gl=False)


def cropped(b, f):
    c = '#33223A'
    nape(b, c, 150)
    mass(f, '143,76! 138,52! 104,46 62,50! 58,74! 49,90 47,126! 39,126! 36,102! 22,96 10,108! -5,86 -4,48 20,14 70,0 120,4 144,36', mix(c, '#8A5A5A', .25), brow=True)
    f.blob('-6,58! -12,44 -4,30 -2,14 14,8 22,-8 40,-8 54,-20 72,-16 88,-24 104,-16 122,-16 132,-2 146,4 148,20 154,34 145,52! 104,44 62,48! 30,48', c)
    f.rim(12, -8, tones(c)[0]); f.flush()
    coils(f, c, ((18, 30), (40, 10), (68, 0), (98, -2), (124, 8), (48, 32), (78, 24), (106, 24), (132, 32)), 8)


def swept(b, f):
    c = '#BEC2D6'
    mass(b, '60,0 120,10 120,100 64,166 30,180 -2,174 -20,156! -10,148 -18,100 -6,40', tones(c)[0], ('-4,110 0,148 18,172',))
    mass(f, '145,82! 139,54 130,36! 116,40 102,46! 84,36 66,34! 62,60 53,88 52,118 56,144! 41,140! 36,102! 22,96 10,110 4,132! -14,112 -20,64 -6,20 28,-10 74,-28 118,-28 146,-6 153,36', c,
         ('102,46 96,10 60,-8', '66,34 36,26 4,48', '56,74 24,66 -4,90', '130,36 126,2 96,-18', '84,36 62,12 24,10'), ('116,4 92,-14 56,-12',), True)


HAIR = dict(female=(ponytail, bob, waves, cloud_of_coils, pixie), male=(parted, tousled, queue, cropped, swept))


# ---------------------------------------------------------------- the bodies
def stud(p, x, y, r=7.5):
    p.blob(ellipse(x, y, r), GOLD, w=3); p.on(ellipse(x + 2, y - 3, 4, 3), '#FBE3A0')


def forearm_in_coat(f, side, B, w):
    p = f.part('lower_arm_' + side, pt(B, 0, 0), 'upper_arm_' + side, B)
    lower_sleeve(p, COAT, w, w - 6)
    cuff(p, mix(COAT, INK, .35), w + 1, 136, 52)
    for y in (150, 168): p.wire('%g,%g 0,%g %g,%g' % (3 - w, y, y + 5, w - 3, y), 6, GOLD)


def stamp(p):
    """The Harbour Office's stamp; 0,0 is in the fist."""
    wood = '#A8643E'
    p.blob('-11,-40! 11,-40! 12,30 22,52! -22,52! -12,30', wood); p.blob(ellipse(0, -56, 25, 23), wood); p.rim(8, -8, shade(wood)); p.lit(wood)
    p.blob('-52,84! 52,84! 50,100! -50,100!', RED)
    p.blob('-58,50! 58,50! 58,86! -58,86!', wood); p.rim(12, -6, shade(wood)); p.on('-70,60! 70,60! 70,72! -70,72!', GOLD); p.flush()


def spyglass(p):
    for y, long, w, c in ((-70, 50, 12, GOLD), (-30, 110, 17, '#7A4B38'), (76, 64, 21, GOLD), (130, 16, 25, GOLD)):
        p.blob('%g,%g! %g,%g! %g,%g! %g,%g!' % (-w, y, w, y, w, y + long, -w, y + long), c, w=4); p.rim(w * .7, 0, shade(c)); p.lit(c, 4)
    p.flush()


def body(gender):
    male = gender == 'male'
    f = Figure('captain_' + gender, 'The Captain', **(dict(sh_r=(372, 428), sh_l=(626, 424), head=(418, 132), hs=1.1) if male else dict(sh_r=(400, 424), sh_l=(598, 420))))
    M, s, arm, k = f.headM(), SKIN['peach'], (44, 35) if male else (37, 30), 1.12 if male else 1
    W = T(s=k, sy=1, about=(502, 0))
    f.part('hair_back', pt(M, 40, 60), 'head', M)
    A, B, C = f.limb('l', 'arm', -13, -96, 19)
    upper_sleeve(f.part('upper_arm_l', pt(A, 0, 0), 'body', A), COAT, *arm, far=True)
    forearm_in_coat(f, 'l', B, arm[1])
    grip = pt(C, 0, 48)
    stamp(f.part('accessory', grip, 'hand_l', T(*grip)))
    H.fist(f.part('hand_l', pt(C, 0, 0), 'lower_arm_l', C), s, GLOVE)
    f.later('lower_arm_l', 'hand_l')
    hem = 1030 if male else 1120
    p = f.part('coat_back', (502, 690), 'hips', W, follow=dict(upper_leg_l=.25, upper_leg_r=.25))
    p.blob('410,690! 596,690! 636,860 668,%g! 500,%g 342,%g! 368,860' % (hem - 24, hem, hem - 14), '#8E3E52'); p.flush()
    trousers, boots = ('#C9B79C', '#4A3640') if male else ('#EADCC4', '#5B3A34')
    for side, a, b, toe in (('l', -9, 5, 1.08), ('r', 6, -3, -.9)):
        A, B, C = f.limb(side, 'leg', a, b)
        thigh(f.part('upper_leg_' + side, pt(A, 0, 0), 'hips', A), trousers, 60 if male else 56, 44 if male else 38)
        p = f.part('lower_leg_' + side, pt(B, 0, 0), 'upper_leg_' + side, B)
        shin(p, trousers, *((44, 42, 140, 45) if male else (38, 36, 80, 38)))
        boot(p, boots, 100 if male else 40, 46 if male else 42, turn=toe, cuffcol='#9A6444', strap='#33283A' if male else None)
    p = f.part('hips', (502, 690), None)
    pelvis(p, trousers, 1.02 if male else .98); p.flush()
    dark = mix(shade(COAT), INK, .55)
    for side, x, cloth, inner, pocket in (('l', 560, '552,680! 606,680! 624,760 652,880 684,{0}! 640,{1} 600,{1}! 584,900 562,770', '560,700 572,780 594,900 610,{2}', '590,790! 630,782! 636,808! 596,818!'),
                                          ('r', 450, '398,680! 470,680! 462,770 446,900 434,{3}! 380,{3} 324,{1}! 352,880 380,760', '460,700 452,780 436,900 424,{4}', '378,792! 436,800! 432,828! 372,820!')):
        p = f.part('coat_' + side, (x, 700), 'hips', W, follow={'upper_leg_' + side: .5})
        ys = (hem - 20, hem + 4, hem - 6, hem + 20, hem + 8)
        p.blob(cloth.format(*ys), COAT); p.rim(34 if side == 'r' else 14, 0, shade(COAT)); p.lit(COAT); p.flush()
        p.wire(inner.format(*ys), 6, GOLD)
        p.line(('626,850 646,%g' if side == 'l' else '396,860 378,%g') % (hem - 20), 3.4, dark, 0, .3, .6)
        p.blob(pocket, mix(COAT, INK, .3), w=3.6); p.flush()
    f.part('neck', (496, 388), 'body')
    p = f.part('body', f.j['waist'], 'hips')
    torso(p, COAT, f.j, arm[0], 1.12 if male else .98); p.flush()
    if male:    # a fisherman's jersey under the open coat
        p.blob('452,384! 548,380! 566,520 568,704! 512,712 456,704! 452,520', CREAM); p.rim(22, 0, shade(CREAM, .7))
        for y in range(450, 680, 38): p.line('440,%g 510,%g 580,%g' % (y, y + 8, y), 12, '#5C7FBF', 1, 1, clip=True)
        p.blob('454,348! 498,358 542,346! 550,372 552,398! 500,414 446,398! 448,372', CREAM); p.rim(20, -6, shade(CREAM, .7))
        for x in range(464, 546, 15): p.line('%g,362 %g,404' % (x, x + (x - 500) * .1), 2.4, shade(CREAM, 1.2), clip=True)
        lapels = ('448,356! 420,372 404,420! 430,436! 408,456! 436,520 458,590! 462,480 452,410', '548,352! 580,368 600,414! 578,432! 600,450! 582,520 564,590! 556,480 552,410')
        studs = [(x, y) for x in (436, 588) for y in (584, 636)]
    else:       # waistcoat and neckerchief
        p.blob('460,380! 544,376! 556,520 556,704! 512,712 466,704! 460,520', CREAM)
        p.blob('458,440! 510,500! 558,436! 560,704! 512,712 462,704!', '#2F8A8A', w=3.8); p.rim(22, 0, shade('#2F8A8A')); p.flush(); p.line('510,500 513,600 511,690', 3.4, INK, .9, .9)
        for y in (536, 580, 624): stud(p, 526, y, 5.5)
        for t in ('506,404! 484,430 480,470! 504,452 512,420', '508,404! 534,424 542,462! 516,450 504,420', '456,362! 498,374 538,360! 546,388! 502,410 450,392!'): p.blob(t, RED, w=4); p.rim(9, -6, shade(RED))
        p.blob(ellipse(508, 404, 13, 12), RED, w=4)
        lapels = ('452,352! 430,368 418,414! 440,428! 422,448! 446,520 468,600! 470,480 458,410', '542,350! 568,364 586,408! 566,424! 586,442! 570,520 556,600! 548,480 546,410')
        studs = [(x, y) for x in (444, 578) for y in (586, 632)]
    for t in lapels:
        p.blob(t, GOLD, w=4.2); p.flush()
        p._add(from_poly(p.base.buffer(-7.5)), fill=mix(COAT, INK, .35))
    for x, y in studs: stud(p, x, y)
    x, y = f.j['sh_l']
    p.blob(tube('%g,%g %g,%g' % (x - 14, y - arm[0] + 2, x + 28, y - arm[0] + 20), 15), GOLD, w=3.6); p.flush()
    p = f.part('belt', (502, 690), 'hips', W)
    p.blob('396,668! 500,680 608,666! 611,702! 500,716 393,704!', LEATHER); p.rim(30, -4, shade(LEATHER)); p.lit(LEATHER, 4)
    p.blob('488,672! 536,671! 537,720! 489,721!', GOLD); p.blob('500,684! 525,683! 526,708! 501,709!', LEATHER, w=3); p.flush()
    add_face(f, FACES[gender][0])
    f.part('hair_front', pt(M, 70, 40), 'head', M)
    A, B, C = f.limb('r', 'arm', 15, -12, 0)
    p = f.part('upper_arm_r', pt(A, 0, 0), 'body', A)
    upper_sleeve(p, COAT, *arm)
    p.blob(tube('%g,%g 0,%g 30,%g' % (8 - arm[0], 16 - arm[0], 2 - arm[0], -arm[0] - 6), 16), GOLD, w=3.6); p.flush()
    hold = pt(C, 0, 46)
    spyglass(f.part('accessory_r', hold, 'hand_r', T(*hold, 68)))
    H.fist(f.part('hand_r', pt(C, 0, 0), 'lower_arm_r', C), s, GLOVE)
    forearm_in_coat(f, 'r', B, arm[1])
    return f, M


def make(gender):
    """The first face and hair bear the heroines' part names; the others lie hidden right behind them in the order."""
    (f, M), male = body(gender), gender == 'male'
    for n in range(1, 6):
        c, back, front, throat = FACES[gender][n - 1], Part('hair_back', M), Part('hair_front', M), Part('neck')
        HAIR[gender][n - 1](back, front)
        neck(throat, c['skin'], *((456, 538, 290, 386) if male else (463, 529, 290, 386)))
        for look, parts in (('face%d' % n, dict(face(c, M, male), neck=throat)), ('hair%d' % n, dict(hair_back=back, hair_front=front))):
            for slot, p in parts.items():
                p.id = slot if n == 1 else '%s_%s' % (slot, look)
                p.hidden = p.hidden or n > 1
                f.parts[p.id], f.rig[p.id] = p, dict(f.rig[slot], look=look, slot=slot)
                if n > 1: f.later(p.id, slot)
    return f.resize(1.03) if male else f


def icon(f, gender):
    x, y = f.rig['head']['pivot']
    k = .7
    M = T(134 - x * k, 164 - y * k, s=k)
    layers = {'coat': ('upper_arm_l', 'body', 'upper_arm_r')}
    for n in range(1, 6):
        of = lambda look, *slots: [slot if n == 1 else '%s_%s%d' % (slot, look, n) for slot in slots]
        layers.update({'Hair%d-back' % n: of('hair', 'hair_back'), 'Hair%d' % n: of('hair', 'hair_front'),
                       'Face%d-neck' % n: of('face', 'neck'), 'Face%d' % n: of('face', 'head', 'eyes_open', 'brows', 'mouth_smile')})
    for name, parts in layers.items():
        groups = '\n'.join(f.parts[id].svg(M=M, k=.8, show=True) for id in parts)
        put('packages/portraits/atlas/captain-%s/%s.svg' % (gender, name), '<svg xmlns="http://www.w3.org/2000/svg" width="256" height="256" viewBox="0 0 256 256">\n%s%s\n</svg>\n' % (DEFS + '\n' if 'url(' in groups else '', groups))


def put(name, text):
    (CONTENT / name).parent.mkdir(parents=True, exist_ok=True)
    (CONTENT / name).write_text(text)


for gender in FACES:
    f = make(gender)
    put('figures/drawings/figures/captain-%s.svg' % gender, f.text())
    put('figures/drawings/figures/captain-%s.json' % gender, f.rigtext())
    icon(f, gender)
