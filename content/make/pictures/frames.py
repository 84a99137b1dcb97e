"""What the pages are made of beside the controls: veils, chips, tiles, rims and further signs."""
from outline import *
from parts import SLICES, write_slices

NIGHT = "#2B1D5C"


def part(name, width, height, *margins):
    def draw(painter):
        picture = Picture(width, height)
        with picture.group(stroke_linejoin="round", stroke_linecap="round"):
            painter(picture)
        picture.save(f"shipped/interface/atlas/{name if '/' in name else 'parts/' + name}.svg")
        if margins:
            SLICES[name] = list(margins * (4 // len(margins)))
        return painter
    return draw


def sign(name): return part(f"icons/{name}", 96, 96)


def disc(p, x, y, r, fill, line=6):
    p.circle(x, y, r, fill=darker(fill, .3))
    p.ellipse(x, y - r * .07, r * .97, r * .9, fill=fill)
    p.circle(x, y, r, fill="none", stroke=INK, stroke_width=line)


# What lies on places

@part("shade-top", 64, 224)
def shade_top(p): p.rect(0, 0, 64, 224, fill=p.gradient("shade", (0, NIGHT, .6), (100, NIGHT, 0)))


@part("shade-bottom", 64, 224)
def shade_bottom(p): p.rect(0, 0, 64, 224, fill=p.gradient("shade", (0, NIGHT, 0), (100, NIGHT, .7)))


@part("shade-left", 224, 64)
def shade_left(p): p.rect(0, 0, 224, 64, fill=p.gradient("shade", (0, NIGHT, .9), (55, NIGHT, .72), (100, NIGHT, 0), to=(100, 0)))


@part("veil", 96, 96, 32)
def veil(p): p.rect(2, 2, 92, 92, 24, fill="#25224A", fill_opacity=.96, stroke="#6A628F", stroke_width=3)


@part("well", 96, 96, 32)
def well(p): p.rect(0, 0, 96, 96, 20, fill="#F1E6D1")


@part("picture-frame", 96, 96, 32)
def picture_frame(p):
    """Covers the square corners of a picture that lies 9 inside it."""
    p.rect(8, 8, 80, 80, 17, fill="none", stroke=INK, stroke_width=16)
    p.rect(7, 7, 82, 82, 18, fill="none", stroke=PAPER, stroke_width=6)


@part("chosen", 96, 96, 36)
def chosen(p):
    """Lies around what is picked, 8 outside it."""
    p.rect(8, 8, 80, 80, 26, fill="none", stroke=INK, stroke_width=15)
    p.rect(8, 8, 80, 80, 26, fill="none", stroke="#5CCDB8", stroke_width=9)


for name, colour in {"ink": INK, "sand": SAND, "lantern": LANTERN, "sea": DEEP_SEA, "coral": "#B23A30"}.items():
    @part(f"chip-{name}", 64, 44, 22, 0)
    def chip(p): p.rect(1.5, 1.5, 61, 41, 20.5, fill=colour, stroke=colour if name == "sand" else INK, stroke_width=3)

for name, colour in {"nerve": LANTERN, "shield": PAPER, "bond": "#E2557A"}.items():
    @part(f"bar-{name}", 64, 28, 16, 0)
    def bar(p):
        p.rect(0, 0, 64, 28, 14, fill=darker(colour, .3))
        p.rect(0, 0, 64, 22.4, 11.2, fill=colour)
        p.rect(9.8, 4.5, 44.4, 5, 2.5, fill=lighter(colour, .55))

for rank, colour in enumerate(RARITY, 1):
    @part(f"tile-{rank}", 112, 112, 32)
    def tile(p):
        p.rect(3, 3, 106, 106, 20, fill=mix(PAPER, colour, .42))
        p.rect(3, 3, 106, 96, 20, fill=mix(PAPER, colour, .2))
        p.rect(3, 3, 106, 106, 20, fill="none", stroke=colour, stroke_width=5)

    @part(f"rim-{rank}", 112, 112, 32)
    def rim(p):
        p.rect(6, 6, 100, 100, 17, fill="none", stroke=INK, stroke_width=12)
        p.rect(6, 6, 100, 100, 17, fill="none", stroke=lighter(colour, .12), stroke_width=6)

for name, colour in {"on": LANTERN, "off": SLATE}.items():
    @part(f"dot-{name}", 28, 28)
    def dot(p): p.circle(14, 14, 11, fill=colour, stroke=INK, stroke_width=4)

for name, colour in {"on": SKY, "off": SAND}.items():
    @part(f"limit-{name}", 48, 48)
    def limit(p):
        solid(p, "M24 4L42 24L24 44L6 24Z", colour, shade="M24 44L42 24H6Z", line=4 if name == "on" else 3)

for name, colour in {"lantern": LANTERN, "paper": PAPER, "slate": "#8883A8"}.items():
    @part(f"disc-{name}", 112, 112)
    def round_plate(p): disc(p, 56, 56, 51, colour, 5)


@part("ribbon", 400, 144, 136, 0)
def ribbon(p):
    for side in (-1, 1):
        def x(value): return 200 + side * value
        solid(p, f"M{x(110)} 36H{x(195)}L{x(165)} 88L{x(195)} 140H{x(110)}Z", DEEP_SEA, line=5)
        solid(p, f"M{x(110)} 140L{x(134)} 112H{x(110)}Z", "#0F4350", line=5)
    solid(p, "M66 4H334V114H66Z", "#1F8A86", shade="M66 102H334V114H66Z", line=5)
    p.path("M70 16H330M70 94H330", stroke=BRASS, stroke_width=3, stroke_linecap="butt")


@part("foot-ring", 256, 72)
def foot_ring(p):
    p.ellipse(128, 36, 120, 29, fill=LANTERN, fill_opacity=.22, stroke=INK, stroke_width=11)
    p.ellipse(128, 36, 120, 29, fill="none", stroke=LANTERN, stroke_width=6)


@part("glow", 256, 256)
def glow(p): p.circle(128, 128, 128, fill=p.gradient("glow", (0, "#FFE3A1", .8), (45, LANTERN, .35), (100, LANTERN, 0), radial=True))


@part("helm", 512, 512)
def helm(p):
    """The wheel of commands. Whoever acts looks through its hub: it covers the corners of a face of 256."""
    p.circle(256, 256, 157, fill="none", stroke=DEEP_DUSK, stroke_width=60)
    for turn in range(0, 360, 45):
        with p.group(at=(256, 256), turn=turn + 22.5):
            cord(p, "M0 -130V-205", WOOD, 18, 4)
            solid(p, "M-9 -200C-9 -214 -17 -222 -17 -234A17 17 0 0 1 17 -234C17 -222 9 -214 9 -200Z", WOOD, line=4)
    for r, thick, colour in ((184, 36, LEATHER), (130, 16, GOLD)):
        p.circle(256, 256, r, fill="none", stroke=INK, stroke_width=thick + 8)
        p.circle(256, 256, r, fill="none", stroke=colour, stroke_width=thick)
    p.circle(256, 256, 194, fill="none", stroke=lighter(LEATHER, .25), stroke_width=5)
    for turn in range(0, 360, 45):
        with p.group(at=(256, 256), turn=turn + 22.5):
            p.circle(0, -183, 8, fill=GOLD, stroke=INK, stroke_width=3)


# Signs

@sign("clock")
def clock(p):
    disc(p, 48, 48, 41, GOLD)
    p.circle(48, 47, 30, fill=PAPER, stroke=INK, stroke_width=4)
    p.path("M48 28V48L61 56", fill="none", stroke=INK, stroke_width=6)


@sign("strength")
def strength(p):
    solid(p, "M8 74C8 52 16 28 28 12C38 6 50 8 56 14C60 24 54 32 46 32L38 30C36 40 36 48 36 56C44 40 70 38 78 52L90 50V80C64 92 30 90 12 84Z",
          CORAL, shade="M8 74C30 82 64 82 90 70V80C64 92 30 90 12 84Z")
    glint(p, "M48 56C54 50 62 50 67 54")


@sign("broom")
def broom(p):
    with p.group(at=(48, 48), turn=38):
        cord(p, "M0 -48V4", WOOD, 8, 5)
        solid(p, "M-11 4H11L25 44Q0 52 -25 44Z", GOLD, shade="M4 4H11L25 44L10 47Z")
        p.path("M-8 30L-11 45M5 32L7 46", stroke=INK, stroke_width=4)
        p.rect(-15, 2, 30, 12, 4, fill=CORAL, stroke=INK, stroke_width=5)


@sign("help")
def question(p):
    cord(p, "M30 32C30 10 66 10 66 32C66 46 48 44 48 60", SKY, 12)
    p.circle(48, 82, 9, fill=SKY, stroke=INK, stroke_width=5)


@sign("skip")
def skip(p):
    solid(p, "M16 18L62 48L16 78Z", SKY)
    cord(p, "M76 22V74", SKY, 10)


@sign("log")
def log(p):
    p.rect(16, 8, 64, 80, 10, fill=PAPER, stroke=INK, stroke_width=6)
    p.path("M30 30H66M30 48H66M30 66H52", stroke=SLATE, stroke_width=7)


@sign("pencil")
def pencil(p):
    with p.group(at=(48, 48), turn=45):
        solid(p, "M-13 -32H13V26L0 50L-13 26Z", SAND)
        solid(p, "M-13 -32H13V26H-13Z", LANTERN, shade="M4 -32H13V26H4Z")
        p.rect(-13, -46, 26, 16, 5, fill=CORAL, stroke=INK, stroke_width=6)


@sign("calendar")
def calendar(p):
    p.rect(10, 16, 76, 72, 10, fill=PAPER)
    p.path("M10 38V26A10 10 0 0 1 20 16H76A10 10 0 0 1 86 26V38Z", fill=CORAL, stroke=INK, stroke_width=5)
    p.rect(10, 16, 76, 72, 10, fill="none", stroke=INK, stroke_width=6)
    cord(p, "M30 10V22M66 10V22", GOLD, 5, 4)
    p.path("M34 62L45 73L64 51", fill="none", stroke=SEA, stroke_width=9)


@sign("dice")
def dice(p):
    with p.group(at=(48, 48), turn=-12):
        p.rect(-35, -35, 70, 70, 16, fill=SAND)
        p.rect(-35, -35, 70, 61, 16, fill="#FFFFFF")
        p.rect(-35, -35, 70, 70, 16, fill="none", stroke=INK, stroke_width=6)
        for x, y in ((-17, -18), (17, -18), (-17, 15), (17, 15), (0, -2)):
            p.circle(x, y, 7, fill=INK if x else CORAL)


@sign("crown")
def crown(p):
    solid(p, "M16 78L8 28L32 46L48 16L64 46L88 28L80 78Z", CORAL, shade="M16 78L14 66H82L80 78Z")
    p.circle(48, 56, 6, fill=PAPER)


@sign("stamp")
def stamp(p):
    solid(p, "M39 56C41 44 31 38 31 25A17 17 0 0 1 65 25C65 38 55 44 57 56Z", WOOD, shade="M50 56C50 44 58 36 58 13C70 22 64 36 58 44L57 56Z")
    p.rect(18, 72, 60, 15, 4, fill=CORAL, stroke=INK, stroke_width=6)
    p.rect(12, 55, 72, 20, 7, fill=GOLD, stroke=INK, stroke_width=6)


@sign("swap")
def swap(p):
    cord(p, "M16 32H74M60 16L78 32L60 48", SKY, 8)
    cord(p, "M80 66H22M36 50L18 66L36 82", SKY, 8)


@sign("eye")
def eye(p):
    solid(p, "M6 48C26 14 70 14 90 48C70 82 26 82 6 48Z", PAPER)
    p.circle(48, 48, 18, fill=SKY, stroke=INK, stroke_width=5)
    p.circle(48, 48, 8, fill=INK)


@sign("desk")
def desk(p):
    cord(p, "M48 44V78", GOLD, 8)
    p.rect(26, 76, 44, 13, 6, fill=GOLD, stroke=INK, stroke_width=6)
    solid(p, "M31 9H65L82 52H14Z", "#FFE3A1", shade="M56 9H65L82 52H66Z")


@sign("tree")
def tree(p):
    cord(p, "M48 86V52", WOOD, 11)
    solid(p, "M26 64C4 62 4 34 22 30C24 2 72 2 74 30C92 34 92 62 70 64Z", LEAF, shade="M26 64C14 63 9 55 9 48C30 60 66 60 87 48C87 55 82 63 70 64Z")
    for x, y in ((30, 44), (50, 26), (64, 46)):
        p.circle(x, y, 8, fill=LANTERN, stroke=INK, stroke_width=4)


@sign("chest")
def chest(p):
    solid(p, "M10 46H86V84H10Z", WOOD, shade="M10 74H86V84H10Z")
    solid(p, "M10 46V36C10 22 20 16 30 16H66C76 16 86 22 86 36V46Z", lighter(WOOD, .15))
    for x in (22, 64):
        p.rect(x, 17, 10, 67, fill=GOLD, stroke=INK, stroke_width=4)
    p.rect(39, 37, 18, 22, 5, fill=GOLD, stroke=INK, stroke_width=5)


SLICES["plain"] = [6] * 4  # drawn by hand
write_slices()
