"""The chart of the town, the sea chart, the markers that stand on them, and a small picture of each area and voyage."""
from kit import *

LINE, LAND, SHOAL, DEEP, STREET, TURF = "#6A4A6E", "#E3BF96", "#8FCBC0", "#4F98A8", "#F8E8C8", "#B5BE84"
AREAS = {"quay": (1200, 8), "market": (2600, 7), "stairs": (4000, 7), "rocks": (5400, 8)}
STOPS = {name: [(x - 620 + 1240 * i / (count - 1), 540 - 190 * sin(i * 1.7)) for i in range(count)] for name, (x, count) in AREAS.items()}
LENGTH = 6600


def smooth(points, closed=True): return pen.P(" ".join(f"{x:.0f},{y:.0f}" for x, y in points), closed).d()
def trace(p, d, fill, width=3): plain(p, d, fill, width, LINE)


def isle(x, y, rx, ry, seed):
    rng = Random(seed)
    return shape(smooth([(x + rx * k * cos(pi * i / 6), y + ry * k * sin(pi * i / 6)) for i in range(12) for k in [rng.uniform(.82, 1.12)]]))


def shore(p, land, fill, cliff, drop=20):
    """Land with shallows round it and a low cliff below it."""
    foot = join(*(affinity.translate(land, 0, drop * k / 4) for k in range(5))).buffer(3).buffer(-3)
    flat(p, foot.buffer(76), SHOAL, .3); flat(p, foot.buffer(42), SHOAL, .55); line(p, foot.buffer(15), 4, PAPER, .7)
    trace(p, foot, cliff, 4); trace(p, land, fill, 4)


def waves(p, spots, opacity=.5): line(p, "".join(f"M{x:.0f} {y:.0f}q9 9 18 0q9 9 18 0q9 9 18 0" for x, y in spots), 3, PAPER, opacity)


def scatter(area, gap, seed, tries=4000):
    rng, spots, (left, top, right, bottom) = Random(seed), [], area.bounds
    for _ in range(tries):
        x, y = rng.uniform(left, right), rng.uniform(top, bottom)
        if all((x - a) ** 2 + (y - b) ** 2 * 1.5 > gap * gap for a, b in spots) and area.contains(Point(x, y)): spots.append((x, y))
    return spots


# Small things seen from above and in front; each stands on 0, 0

def cottage(p, seed):
    rng = Random(seed)
    w, h, d = rng.choice((20, 23, 26)), rng.choice((34, 44, 58)), rng.choice((30, 38, 46))
    wall, roof = rng.choice(("#F8E8C8", "#F2C9A8", "#E8B4B0", "#F8E8C8", "#D9C8DE")), rng.choice(("#D9705F", "#C9606A", "#8A6AA6", "#D98A5C", "#5F8FA6"))
    with p.group(scale=(rng.choice((1, 1, -1)), 1)):
        left = -w + d / 2
        p.ellipse(0, 0, w + d / 2 + 12, 9, fill=LINE, fill_opacity=.18)
        trace(p, f"M{left - d} -6V{-h - 6}H{left}V0Z", darker(wall, .24))
        trace(p, f"M{left - 6} {-h - 12}v-30h10v30Z", darker(wall, .3))
        trace(p, f"M{left} 0V{-h}l{w} -30l{w} 30V0Z", wall)
        trace(p, f"M{left - 3} {3 - h}l{w + 3} -35l{-d} -6l{-w - 3} 35Z", roof)
        line(p, f"M{left + w} {-h - 31}l{w + 3} 34", 5, darker(roof, .3))
        panes = [(left + w + dx, -y) for y in range(24, h + 4, 22) for dx in (-14, 5)][1:] + [(left - d / 2 - 4, -h + 8)]
        trace(p, "".join(f"M{x:.0f} {y}h9v12h-9Z" for x, y in panes), "#FFD27A", 2)
        flat(p, f"M{left + w - 15} 0v-18q6 -8 12 0v18Z", LINE)


def tree(p, seed):
    colour = Random(seed).choice(("#7FA874", "#6A9A7C", "#9DB574"))
    p.ellipse(0, 0, 22, 6, fill=LINE, fill_opacity=.18); line(p, "M0 0V-20", 6, LINE)
    crown = "M-14 -14C-32 -14 -32 -36 -20 -40C-22 -64 18 -68 19 -42C34 -38 32 -14 14 -14Z"
    flat(p, crown, colour); flat(p, "M-14 -14C-32 -14 -32 -36 -20 -40C-18 -26 0 -20 24 -19L14 -14Z", darker(colour, .22)); line(p, crown, 3, LINE)


def booth(p, seed):
    colour = (CORAL, SEA, BLUE, PLUM, WINE)[int(seed) % 5]
    p.ellipse(0, 0, 50, 8, fill=LINE, fill_opacity=.18)
    trace(p, "M-34 0V-50H34V0Z", "#8A6480"); trace(p, "M-38 0V-18H38V0Z", HEMP)
    for k in range(5): p.circle(-26 + k * 13, -22, 6, fill=("#F0A03C", "#E0605A", "#9FBF5A")[(k + int(seed)) % 3])
    for k in range(5): flat(p, f"M{-30 + k * 12} -70h12L{-27 + k * 18} -46a9 8 0 0 1 -18 0Z", PAPER if k % 2 else colour)
    line(p, "M-30 -70H30L45 -46" + "a9 8 0 0 1 -18 0" * 5 + "Z", 3, LINE)


def light_post(p, seed=0):
    glow(p, 0, -56, 54, colour="#FFE9B0", strength=.9); line(p, "M0 0V-46", 5, LINE); trace(p, "M-7 -46L-10 -64H10L7 -46Z", "#FFD27A"); trace(p, "M-13 -64L0 -73L13 -64Z", LINE)


def boat(p, seed):
    with p.group(scale=(1 if seed % 2 else -1, 1)):
        line(p, "M-66 8q12 8 24 0M-20 12H30M44 8q12 8 24 0", 3, PAPER, .8); line(p, "M0 -20V-122", 4, LINE)
        trace(p, "M5 -112C40 -92 52 -58 50 -32H5Z", PAPER); trace(p, "M-5 -100L-46 -32H-5Z", (CORAL, "#F2C9A8", LANTERN)[int(seed) % 3]); trace(p, "M0 -124l24 6l-24 7Z", CORAL, 2)
        trace(p, "M-58 -26H62C54 -4 44 4 30 4H-34C-48 4 -56 -8 -58 -26Z", "#A8664E"); line(p, "M-52 -16H54", 4, "#F0C48A")


def crag(p, seed, colour="#8583B4"):
    rng = Random(seed)
    w, h = rng.uniform(26, 44), rng.uniform(34, 70)
    outer = f"M{-w:.0f} 0L{-w * .7:.0f} {-h * .55:.0f}L{-w * .1:.0f} {-h:.0f}L{w * .55:.0f} {-h * .72:.0f}L{w:.0f} 0Q0 10 {-w:.0f} 0Z"
    flat(p, outer, darker(colour, .2)); flat(p, f"M{-w * .1:.0f} {-h:.0f}L{w * .55:.0f} {-h * .72:.0f}L{w:.0f} 0L{w * .2:.0f} 4L{w * .05:.0f} {-h * .5:.0f}Z", lighter(colour, .25)); line(p, outer, 3, darker(colour, .6))


def salt(p, seed): crag(p, seed, "#F3E8EE")


def heap(p, seed):
    line(p, "M14 -30L34 -66M28 -69L40 -63", 4, LINE)
    trace(p, "M-44 0C-28 -14 -16 -48 0 -48C16 -48 28 -14 44 0Q0 12 -44 0Z", "#FFF8F0"); flat(p, "M-40 -1C-26 -16 -16 -42 -5 -46C-12 -26 -14 -10 -8 4Q-26 3 -40 -1Z", "#D9C8DE")


def casks(p, seed):
    for x, y in ((-17, -15), (17, -15), (0, -43)): trace(p, disc(x, y, 17), OAK); trace(p, disc(x, y, 11), HEMP, 2); p.circle(x, y + 3, 2.5, fill=LINE)


def pan(p, seed):
    trace(p, "M-40 -38H48L40 0H-52Z", "#FFF8F0"); trace(p, "M-34 -31H0L-4 -7H-42Z", "#A9D8D8", 2); trace(p, "M7 -31H39L34 -7H3Z", "#F2C0C4", 2)


def cellar(p, seed=0):
    trace(p, "M-46 0V-40A46 44 0 0 1 46 -40V0Z", "#C4AAC0"); line(p, "M-46 -24h16M46 -24h-16M-42 -56l15 6M42 -56l-15 6M-20 -80l7 14M20 -80l-7 14", 3, LINE)
    trace(p, "M-29 0V-40A29 28 0 0 1 29 -40V0Z", "#4A3A66"); glow(p, 0, -26, 44, strength=.9); lamp(p, 0, -30, .32, ink=2)


def belfry(p, seed=0):
    p.ellipse(0, 0, 70, 11, fill=LINE, fill_opacity=.18)
    trace(p, "M-40 0V-190H40V0Z", "#F2D9B8"); flat(p, "M-38 -2V-188H-18V-2Z", darker("#F2D9B8", .2)); trace(p, "M-52 -188L0 -272L52 -188Z", "#7A5AA6"); flat(p, "M2 -264L47 -190H16Z", "#A585C4")
    trace(p, "M-20 -126V-158A20 20 0 0 1 20 -158V-126Z", "#4A3A66"); bell(p, 0, -148, .36, ink=2)
    trace(p, disc(0, -88, 24), PAPER); line(p, "M0 -104V-88H-13", 4, LINE); trace(p, "M-13 0V-28A13 13 0 0 1 13 -28V0Z", OAK)


def hall(p, seed=0):
    p.ellipse(0, 0, 140, 12, fill=LINE, fill_opacity=.18)
    trace(p, "M-112 0V-84H112V0Z", "#F2D9B8"); trace(p, "M-124 -82L-96 -136H96L124 -82Z", "#5F7FB0"); line(p, "M-112 -100H112M-102 -118H102", 2, LINE, .5)
    trace(p, "M-42 0V-112L0 -156L42 -112V0Z", "#F8E8C8"); line(p, "M-48 -106L0 -158L48 -106", 7, "#4F5F96")
    trace(p, "".join(f"M{x} -22v-34a9 9 0 0 1 18 0v34Z" for x in (-100, -70, 52, 82)), "#FFD27A"); trace(p, "M-18 0V-38A18 18 0 0 1 18 -38V0Z", OAK)
    flat(p, moved(ANCHOR, 0, -96, scale=.44), "#4F5F96")


def fountain(p, seed=0):
    trace(p, join(oval(0, -8, 62, 22), oval(0, -22, 62, 22)).convex_hull, "#C4AAC0"); trace(p, oval(0, -22, 62, 22), "#E8D8DE"); trace(p, oval(0, -22, 48, 14), SHOAL)
    trace(p, "M-7 -22V-58H7V-22Z", "#E8D8DE"); line(p, "M0 -60C-6 -96 -34 -84 -36 -30M0 -60C6 -96 34 -84 36 -30", 5, "#6FB4C8"); trace(p, "M-20 -64H20Q0 -42 -20 -64Z", "#E8D8DE")


def beacon(p, seed=0):
    crag(p, 3); lighthouse(p, 0, -30, 170, wall="#F3E4DC", shade="#6A6A9C")


def rose(p, x, y, r):
    for radius, width in ((r * .78, 3), (r * .7, 2)): p.circle(x, y, radius, fill="none", stroke=PAPER, stroke_width=width)
    for turn in (45, 135, 225, 315, 0, 90, 180, 270):
        with p.group(at=(x, y), turn=turn):
            far, w = (r, r * .16) if turn % 90 == 0 else (r * .64, r * .13)
            trace(p, f"M0 0L{-w} {-w}L0 {-far}Z", CORAL if turn == 0 else PAPER); trace(p, f"M0 0L{w} {-w}L0 {-far}Z", WINE if turn == 0 else BRASS)
    trace(p, disc(x, y, r * .08), GOLD)


def serpent(p, seed=0):
    for d in ("M-150 0C-150 -62 -84 -62 -84 0", "M-44 0C-44 -76 30 -76 30 0", "M72 0C60 -60 74 -104 116 -100"):
        g = band(d, 24, True)
        form(p, g, "#E0B87A", (band("".join(f"M{x} 0l60 -130" for x in range(-220, 130, 15)), 3), "#A87A4E"), ink=3, edge=LINE, deep=4, shine=False)
    trace(p, "M104 -116C130 -124 156 -110 166 -96C150 -82 124 -80 104 -86Z", "#E0B87A"); p.circle(132, -104, 4, fill=LINE); line(p, "M140 -92H164M100 -116l-8 -16M110 -119l-3 -17", 3, LINE)
    line(p, "".join(f"M{x - 22} 2q11 8 22 0q11 8 22 0" for x in (-150, -84, -44, 30, 72)), 4, PAPER)


def whale(p, seed=0):
    body = "M-100 0C-104 -70 -10 -84 40 -34C56 -18 74 -24 80 -48C66 -54 60 -68 62 -80C76 -78 86 -72 90 -64C98 -74 110 -76 122 -74C120 -60 112 -50 100 -46C100 -20 92 -6 84 0Z"
    form(p, body, "#6F7FB8", (oval(-70, 4, 60, 20), "#D9D4E8"), ink=3, edge=LINE, deep=0); p.circle(-54, -30, 4, fill=INK)
    line(p, "M-48 -70C-48 -104 -70 -110 -80 -96M-46 -70C-44 -108 -22 -112 -12 -98M-47 -72V-116" + "M-116 2" + "q11 8 22 0" * 10, 4, PAPER)


def stand(p, things, left=-1e9, right=1e9):
    for draw, x, y, *size in sorted(things, key=lambda thing: thing[2]):
        if left < x < right:
            with p.group(at=(x, y), scale=size[0] if size else None): draw(p, int(x * 7 + y))


def border(p, left, right):
    for y in (0, 1056):
        p.rect(left, y, right - left, 24, fill=SAND)
        p.path("".join(f"M{x} {y + 7}h60v10h-60Z" for x in range(left // 120 * 120, right, 120)), fill=LINE)
        line(p, f"M{left} {y + 7}H{right}M{left} {y + 17}H{right}M{left} {y + (24 if y == 0 else 0)}H{right}", 2, LINE)


# The town

MAINLAND = shape("M250 -60C330 120 470 180 420 330C380 450 330 560 440 660C520 730 560 790 640 800H1780C1900 800 1960 900 2140 940C2400 1000 2700 930 2950 960"
                 "C3200 990 3320 900 3520 880C3760 860 3900 930 4150 900C4400 870 4560 830 4660 740C4740 660 4700 560 4690 470C4680 360 4800 290 4760 190C4730 100 4820 20 4860 -60Z")
ISLETS = join(*(isle(x, y + 10, 112, 78, i) for i, (x, y) in enumerate(STOPS["rocks"])), isle(6170, 600, 150, 90, 20), isle(5330, 190, 150, 60, 21), isle(5560, 900, 110, 44, 22)).buffer(8).buffer(-8)
WAY = smooth(STOPS["quay"] + STOPS["market"] + STOPS["stairs"], False)
SQUARE = isle(2600, 520, 470, 240, 5)
LANES = "M757 352C740 240 800 120 780 -20M1289 446C1240 330 1300 180 1420 -20M1111 716V800M1466 388C1600 300 1800 300 2187 352M2600 300C2640 200 2560 100 2600 -20M3013 388C3080 260 3200 200 3260 -20M2600 716C2560 800 2620 880 2600 950M560 770H1800"
PAVED = (join(band(WAY, 70), band(LANES, 36), SQUARE, *(oval(x, y, 82, 58) for name in ("quay", "market", "stairs") for x, y in STOPS[name])).buffer(16).buffer(-16)) & MAINLAND.buffer(-8)
SALT = shape("M3420 -60C3300 200 3460 300 3380 520C3320 700 3440 800 3400 1000H5000V-60Z") & MAINLAND
LANDMARKS = [(hall, 1030, 330), (belfry, 1660, 330), (fountain, 2590, 500), (hall, 2900, 210, .8)]
CLEAR = join(PAVED.buffer(22), affinity.translate(PAVED, 0, 56), *(oval(x, y - 30, 170, 120) for _, x, y, *_ in LANDMARKS))
GREENS = join(isle(620, 130, 170, 120, 1), isle(2020, 110, 260, 130, 2), isle(3200, 760, 220, 120, 3), isle(2130, 790, 170, 100, 4), isle(3260, 130, 150, 150, 6)) & MAINLAND.buffer(-10) - SALT
OPEN_SEA = box(20, 50, LENGTH - 90, 980) - join(MAINLAND, ISLETS).buffer(100)
ON_WAY = LineString(runs(WAY)[0])
ROOM = join(*(oval(x, y + 26, 116, 110) for name in AREAS for x, y in STOPS[name]), band(WAY, 130))

THINGS = LANDMARKS + [(cottage, x, y) for x, y in scatter(MAINLAND.buffer(-48) - CLEAR - SALT.buffer(30) - GREENS, 88, 1, 9000)]
THINGS += [(tree, x, y) for x, y in scatter(GREENS.buffer(-14) - PAVED.buffer(24), 58, 2)]
THINGS += [(booth, x, y) for x, y in scatter(SQUARE.buffer(-24) - ROOM - oval(2590, 490, 120, 90), 100, 3)]
THINGS += [(light_post, x, 792) for x in range(660, 1800, 140) if not ROOM.contains(Point(x, 760))]
CELLARS = [(cellar, 3800, 300), (cellar, 4040, 330, 1.3), (cellar, 4560, 300), (cellar, 3620, 740), (cellar, 4330, 760, 1.1)]
THINGS += CELLARS + [((salt, heap, casks, pan, salt, cottage if x < 3900 else casks)[i % 6], x, y)
                     for i, (x, y) in enumerate(scatter(SALT.buffer(-56) - ROOM - join(*(oval(x, y - 10, 130, 120) for _, x, y, *_ in CELLARS)), 128, 4))]
THINGS += [(boat, x, y, k) for x, y, k in ((170, 420, 1), (230, 760, 1.1), (1000, 930, .8), (1660, 960, .9), (3720, 1030, .8), (4420, 1010, .8))]
LAMPS = [(light_post, x + 74, y - 22) for x, y in STOPS["stairs"][1:] + STOPS["rocks"]]
NIGHT_THINGS = [(beacon, 6190, 610, 1.25), (beacon, 5330, 210, .6)] + [(crag, x, y) for x, y in ((5230, 205), (5420, 200), (5530, 910), (5590, 915), (6090, 625), (6270, 630))]
NIGHT_THINGS += [(crag, x, y, .8) for x, y in scatter(OPEN_SEA & box(4800, 110, 1750, 920) - oval(5950, 280, 200, 180) - oval(5960, 920, 240, 140), 230, 6)]


def town(p, left, right):
    with p.group(at=(-left, 0)):
        p.rect(0, 0, LENGTH, HEIGHT, fill=DEEP)
        waves(p, [spot for spot in scatter(OPEN_SEA, 130, 5) if left - 60 < spot[0] < right])
        shore(p, MAINLAND, LAND, "#A8808A", 26); shore(p, ISLETS, "#C4BCD6", "#7A74A4")
        flat(p, GREENS, TURF); flat(p, SALT.buffer(-2), "#DCC6D0")
        for i, edge in enumerate((3560, 3860, 4160, 4440)):
            terrace = shape(f"M{edge} -60C{edge - 110} 160 {edge + 90} 300 {edge} 520C{edge - 70} 700 {edge + 60} 800 {edge} 1000H5000V-60Z") & MAINLAND.buffer(-2)
            tone = mix("#DCC6D0", "#A896C0", (i + 1) / 4)
            flat(p, terrace, darker(tone, .22)); flat(p, terrace & affinity.translate(terrace, 40, 0), tone); line(p, terrace, 3, LINE, .7)
            flat(p, (terrace - affinity.translate(terrace, 32, 0)) & band("".join(f"M{edge - 120} {y}l260 70" for y in range(-80, 1000, 17)), 3), LINE, .45)
        plain(p, PAVED, STREET, 3, "#B58E82")
        dashes(p, [(x, y, 14) for x, y in scatter(PAVED.buffer(-20) - SALT, 46, 7) if left - 20 < x < right], stroke="#DDBF9E", stroke_width=6)
        for along in range(0, int(ON_WAY.length), 19):
            a, b = ON_WAY.interpolate(along), ON_WAY.interpolate(along + 1)
            if a.x > 3440 and a.x - 40 < right and min(Point(stop).distance(a) for stop in STOPS["stairs"]) > 66:
                u, v = (a.y - b.y) * 33, (b.x - a.x) * 33
                line(p, f"M{a.x + u:.0f} {a.y + v:.0f}L{a.x - u:.0f} {a.y - v:.0f}", 5, "#B99AAC")
        for x, long in ((760, 170), (1130, 200), (1520, 170)):
            trace(p, f"M{x - 24} {796 + long}v22h10v-22M{x + 14} {796 + long}v22h10v-22", OAK); trace(p, box(x - 28, 794, 56, long), HEMP)
            line(p, "".join(f"M{x - 27} {y}h54" for y in range(810, 790 + long, 16)), 2, LINE, .5)
        for (ax, ay), (bx, by) in zip([STOPS["stairs"][-1]] + STOPS["rocks"], STOPS["rocks"]):
            with p.group(at=((ax + bx) / 2, (ay + by) / 2), turn=atan2(by - ay, bx - ax) * 180 / pi):
                half = sqrt((ax - bx) ** 2 + (ay - by) ** 2) / 2 - 56
                trace(p, box(-half, -17, half * 2, 34), HEMP); line(p, "".join(f"M{x} -16v32" for x in range(int(-half) + 12, int(half) - 4, 13)), 2, LINE, .6)
        stand(p, THINGS, left - 160, right + 160)
        if left < 1600: ship(p, 1350, 990, .44, hull="#8A5058", sail=PAPER); rose(p, 450, 930, 100)
        p.rect(0, 0, LENGTH, HEIGHT, fill=p.gradient("night", (0, "#7A4AC0", .14), (12, "#A85AA8", .1), (60, "#8A4A9A", .1), (76, "#2C2272", .56), (100, "#221C62", .66), to=(100, 0)))
        p.rect(0, 0, LENGTH, HEIGHT, fill=fade(p, (0, "#4B3A8C", .42), (30, "#4B3A8C", 0), (76, "#4B3A8C", 0), (100, "#3B3580", .34)))
        stand(p, LAMPS, left - 60, right + 60)
        if right > 4700:
            for x, y in scatter(OPEN_SEA & box(4860, 40, 1700, 1000), 120, 9): sparkle(p, x, y, 5 + x % 7, "#D9DFF6")
            glow(p, 5950, 230, 240, colour="#E9F2FF", strength=.5); trace(p, disc(5950, 230, 58) - disc(5976, 212, 50), "#FBF6E4")
            stand(p, NIGHT_THINGS); stand(p, [(serpent, 5960, 940, .9)])
        border(p, left, right)


with picture("maps/town", LENGTH, HEIGHT) as p: town(p, 0, LENGTH)
for name, (x, _) in AREAS.items():
    with picture(f"maps/town-{name}", WIDTH, HEIGHT) as p: town(p, x - 1200, x + 1200)

with picture("maps/sea", WIDTH, HEIGHT) as p:
    p.rect(0, 0, WIDTH, HEIGHT, fill=fade(p, (0, "#62AAB0"), (55, DEEP), (100, "#4A6FA4"), to=(100, 0)))
    line(p, "".join(f"M{x} 0V1080" for x in range(120, WIDTH, 240)) + "".join(f"M0 {y}H2400" for y in range(60, HEIGHT, 240)), 2, PAPER, .16)
    line(p, "".join("M1900 820L{:.0f} {:.0f}".format(*around(1900, 820, 2200, i * 22.5)) for i in range(16)), 2, PAPER, .2)
    home = shape("M-60 -60H760C740 60 620 90 600 190C580 290 470 300 430 400C390 500 470 580 400 680C340 770 200 760 150 880C120 960 40 1000 -60 1000Z")
    islands = [isle(x, y + 16, 118, 76, i + 30) for i, (x, y) in enumerate(((800, 460), (1060, 620), (1320, 460), (1580, 620)))]
    others = [isle(1260, 170, 190, 62, 3), isle(1900, 290, 200, 96, 8), isle(2260, 560, 130, 70, 9), isle(900, 920, 150, 52, 12)]
    waves(p, scatter(box(20, 50, 2320, 980) - join(home, *islands, *others).buffer(104) - disc(1880, 820, 190), 150, 2))
    shore(p, join(home, *islands, *others), LAND, "#A8808A")
    green = join(isle(120, 160, 260, 200, 2), isle(90, 700, 200, 130, 4), *(g.buffer(-22) for g in others[::3]))
    flat(p, green & join(home, *others).buffer(-8), TURF)
    for g, colour in zip(islands, (STREET, TURF, "#EADCE2", "#B9B2D2")): flat(p, g.buffer(-16), colour)
    flat(p, others[1].buffer(-14), "#B9B2D2")
    stand(p, [(cottage, x, y, .9) for x, y in scatter(home.buffer(-50) & box(0, 110, 900, 900) - green - oval(330, 380, 90, 120), 82, 3)]
          + [(tree, x, y) for x, y in scatter(green & join(home, *others).buffer(-24) & box(0, 90, 2400, 990), 62, 4)]
          + [(belfry, 330, 420, .8), (beacon, 1920, 300, .85), (crag, 1800, 310), (crag, 2010, 320), (crag, 2230, 560), (crag, 2290, 580), (light_post, 716, 450), (cottage, 868, 440, .6), (booth, 1130, 600, .7), (tree, 980, 610, .8),
             (salt, 1246, 440, .8), (cellar, 1388, 440, .55), (crag, 1660, 610, .8), (crag, 1505, 600, .6), (boat, 600, 730), (boat, 931, 250, .8), (boat, 1600, 330, .7), (whale, 470, 960), (serpent, 1400, 930)])
    p.rect(0, 0, WIDTH, HEIGHT, fill=p.gradient("dusk", (0, "#4B3A8C", .4), (34, "#7A4AC0", .06), (70, "#7A4AC0", .06), (100, "#3B3580", .34)))
    rose(p, 1900, 820, 160); border(p, 0, WIDTH)


# Markers

def marker(p, colour, rim=BRASS, body=None):
    p.ellipse(80, 138, 56, 16, fill=INK, fill_opacity=.3)
    form(p, body or disc(80, 78, 62), rim, ink=5, deep=8); form(p, disc(80, 77, 47), colour, ink=4, deep=0, shine=False)
    flat(p, disc(80, 77, 45) - disc(80, 84, 45), darker(colour, .25))


def book(p, paper=PAPER):
    form(p, "M44 60H116V102H44Z", WINE, ink=4, shine=False)
    form(p, both("M80 60C70 52 58 52 49 54V94C60 92 72 93 80 100Z", 80), paper, ink=4, shine=False); line(p, "M80 60V99", 4)
    line(p, "M57 65q8 -1 16 3M57 77q8 -1 16 3M103 65q-8 -1 -16 3M103 77q-8 -1 -16 3", 3, SLATE)


def tick(p, x, y, size): form(p, moved(band("M-22 2L-7 17L23 -16", 14), x, y, scale=size), PAPER, ink=4 if size > .7 else 3, deep=3, shine=False)


with picture("maps/node-open", 160) as p:
    glow(p, 80, 78, 80, strength=1); marker(p, LANTERN, PAPER); lamp(p, 80, 81, .74, DUSK, PAPER, CORAL, 4)
with picture("maps/node-passed", 160) as p: marker(p, SEA); tick(p, 80, 78, 1.1)
with picture("maps/node-locked", 160) as p:
    marker(p, SLATE, "#8B8FA8"); form(p, band("M66 76V64A14 14 0 0 1 94 64V76", 9), SILVER, ink=4, shine=False); form(p, box(56, 72, 48, 34, 7), "#B4B6CE", ink=4); line(p, "M80 84V94", 7)
for suffix in ("", "-passed"):
    with picture(f"maps/node-boss{suffix}", 160) as p:
        marker(p, SEA if suffix else "#B23A30", BRASS if suffix else CORAL, soft(star(80, 79, 76, .8, 12), 2))
        for turn in (-42, 42):
            with p.group(at=(80, 78), turn=turn):
                plain(p, "M-7 16V-34L0 -44L7 -34V16Z", PAPER); plain(p, box(-5, 18, 10, 22, 4), WOOD); plain(p, box(-16, 13, 32, 9, 4), GOLD)
        if suffix: plain(p, disc(126, 124, 24), SEA); tick(p, 126, 124, .6)
    with picture(f"maps/node-story{suffix}", 160) as p:
        marker(p, SEA if suffix else PLUM, BRASS if suffix else PAPER, moved(box(-57, -57, 114, 114, 26), 80, 78, 45)); book(p)
        if suffix: plain(p, disc(126, 124, 24), SEA); tick(p, 126, 124, .6)

with picture("maps/here", 112, 136) as p:
    form(p, "M56 130L24 88A48 48 0 1 1 88 88Z", LANTERN, ink=5); plain(p, disc(56, 53, 33), PAPER); flat(p, moved(ANCHOR, 56, 54, scale=.52), DUSK)
for name, colour in (("way", PAPER), ("way-locked", "#8B8FA8")):
    with picture(f"maps/{name}", 48, 24) as p: plain(p, box(7, 5, 34, 14, 7), colour)

# Small pictures
for name, (where, x, y, k) in {"quay": ("quay", 1330, 500, .42), "market": ("market", 1200, 520, .36), "stairs": ("tunnels", 1200, 480, .38), "rocks": ("rocks", 1200, 440, .35)}.items():
    with picture(f"maps/area-{name}", 512, 288) as p: place(p, f"places/{where}", x, y, k)
    with picture(f"maps/round-{name}", 192) as p:
        window_, night = disc(96, 96, 76), name in ("stairs", "rocks")
        form(p, disc(96, 96, 90), BRASS, ink=5, deep=8)
        flat(p, window_, fade(p, *(((0, "#2F3B78"), (100, "#9A97BC")) if night else ((0, "#8C5A97"), (40, "#E58F8C"), (70, "#FFDD9C")))))
        flat(p, window_ & box(0, 128, 192, 70), {"quay": DEEP, "market": "#B07A88", "stairs": "#5A4474", "rocks": "#3B5E94"}[name])
        if name == "quay": p.circle(134, 110, 16, fill="#FFF4D0"); stand(p, [(boat, 93, 142, .9)])
        if name == "market": stand(p, [(booth, 96, 146, 1.34)])
        if name == "stairs":
            stand(p, [(cellar, 96, 116, 1)])
            for i in range(4): trace(p, box(60 - i * 12, 114 + i * 14, 72 + i * 24, 18) & window_, ("#F3E8EE", "#D9C8DE")[i % 2])
        if name == "rocks":
            flat(p, disc(52, 66, 14) - disc(59, 61, 12), PAPER); sparkle(p, 142, 66, 8); stand(p, [(crag, 66, 146, .7), (crag, 128, 148, .7), (beacon, 98, 152, .52)])
        line(p, window_, 5)

AFTERNOONS = dict(wenna=("places/quay", 700), omara=("places/title", 1700), sefiya=("places/room", 1100), marthe=("places/market", 800), ruvi=("places/rocks", 1000), aurelie=("places/yard", 1500),
                  kaia=("places/quay", 1600), mika=("places/title", 760), isaura=("places/garden", 1720), bruna=("places/games", 1000), morag=("places/rocks", 1500), naima=("places/lobby", 1100))
for name, (where, x) in AFTERNOONS.items():
    with picture(f"maps/afternoon-{name}", 512, 288) as p:
        place(p, where, x, 450, .38, ("far", "middle"))
        heroine(p, name, 170, {"isaura": 168, "bruna": 172, "omara": 164}.get(name, 150), .56)
