"""Pictures of 128 for skills: great skills in a brass frame, the Captain's stamps, the guild's songs, and the rest by their kind."""
from emblems import *

ELEMENTS = {"fire": "#D9584A", "water": "#3F7FD1", "wind": "#3F9462", "earth": "#A06E38", "light": "#E0A030", "dark": "#5A3E85"}
FIELD, RED = box(4, 4, 120, 120, 24), "#B23A30"


def within(d): return shape(d) & FIELD.buffer(-2)
def ground(p, d, colour, ink=4): plain(p, within(d), colour, ink)
def frame(p, colour, width): flat(p, FIELD - FIELD.buffer(-width), colour); line(p, FIELD, 5)


@contextmanager
def great(name, element, light=(64, 60), sky=None):
    colour = sky or ELEMENTS[element]
    with picture(f"skills/{name}", 128) as p:
        flat(p, FIELD, colour)
        flat(p, within(join(*(Polygon([light, around(*light, 190, a), around(*light, 190, a + 15)]) for a in range(-7, 350, 30)))), lighter(colour, .17))
        yield p
        frame(p, GOLD, 7.5); line(p, FIELD.buffer(-7.5), 2.5)


@contextmanager
def common(name, colour):
    with picture(f"skills/{name}", 128) as p:
        flat(p, FIELD, colour); p.circle(64, 64, 46, fill=lighter(colour, .16))
        yield p
        frame(p, lighter(colour, .38), 6)


@contextmanager
def stamp(name, colour):
    """A print on paper with a toothed edge; what is drawn inside sits a little crooked."""
    with picture(f"skills/{name}", 128) as p:
        teeth = join(*(disc(*spot, 5.5) for k in range(24, 110, 20) for spot in ((k, 5), (k, 123), (5, k), (123, k))))
        form(p, box(5, 5, 118, 118, 8) - teeth, PAPER, ink=4.5, deep=0, shine=False); p.rect(17, 17, 94, 94, 8, fill=colour)
        with p.group(at=(64, 64), turn=-7): yield p


@contextmanager
def song(name):
    """On the guild's banner."""
    with picture(f"skills/{name}", 128) as p:
        cloth = shape("M14 12H114V104L64 123L14 104Z")
        form(p, cloth, "#7A4CB8", (cloth - cloth.buffer(-7), GOLD), ink=5, deep=0, shine=False); form(p, box(5, 5, 118, 12, 6), WOOD, ink=4.5, shine=False)
        yield p


def arrow(p, x, y, turn, size=1, shaft=SAND, head=SILVER, feather=CORAL, ink=3.5):
    def at(d): return moved(d, x, y, turn, size)
    plain(p, at(box(-3.5, -30, 7, 76)), shaft, ink); plain(p, at(both("M0 26L12 35V54L0 46Z")), feather, ink); plain(p, at(both("M0 -54L14 -24L0 -29Z")), head, ink)


def wave(p, x=0, y=0, size=1):
    def at(d): return moved(d, x, y, scale=size)
    body = at("M0 128V96C24 92 26 36 72 34C96 33 110 50 106 66C98 54 80 56 78 72C76 92 104 100 128 92V128Z")
    foam = at(join(*(disc(*spot) for spot in ((46, 44, 11), (60, 36, 12), (76, 35, 12), (91, 41, 11), (102, 52, 10), (105, 64, 7)))))
    form(p, within(body), "#3FC0C8", (at(band("M16 116C44 104 42 62 68 58M50 122C60 112 56 96 60 86", 5)), "#A8ECEA"), ink=4.5, deep=0, shine=False); form(p, within(foam), WHITE, ink=4, deep=4, shine=False)


def plus(p, x, y, size, colour="#C8F5A8"): plain(p, moved(CROSS, x, y, scale=size), colour, 3.5)
def bloom(p, x, y, r, colour): form(p, scallop(x, y, r * .6, 5, r * .45), colour, ink=3.5, deep=2, shine=False); plain(p, disc(x, y, r * .28), LANTERN, 2.5)
def loaf(p, x, y, r): form(p, soft(oval(x, y, r, r * .86) & box(0, 0, 128, y + r * .45), 4), "#E8A050", ink=4); line(p, "".join(f"M{x + k * r - 2} {y - r * .1}l{r * .2} {-r * .36}" for k in (-.42, 0, .42)), 3.5, "#FFF0C4")


# Great skills, by heroine

with great("wenna", "light") as p:
    p.circle(64, 70, 38, fill="#FFF0B8"); line(p, "M8 22Q64 46 120 22", 3)
    for x, y in ((22, 44), (106, 44), (26, 92), (102, 92)): lamp(p, x, y, .3, COPPER, ink=3)
    lamp(p, 64, 70, .86, "#2A9490", ink=4.5)
with great("omara", "earth", (90, 40)) as p:
    ground(p, "M0 86L128 112V128H0Z", OAK)
    with p.group(at=(68, 74), turn=11):
        plain(p, "M-2 -16V-56L30 -22Z", PAPER); plain(p, "M-8 -16V-48L-32 -22Z", CORAL); form(p, "M-46 -16H30L48 -24C46 4 34 20 18 22H-32C-42 12 -46 0 -46 -16Z", "#E0A866", (band("M-50 -4H50", 8), SEA), ink=4.5, shine=False)
    form(p, within(scallop(110, 108, 14, 8, 8)), WHITE, ink=3.5, deep=3, shine=False); plain(p, within(band("M38 100L62 114", 7)), "#F0CB94", 3.5); form(p, moved(box(-11, -17, 22, 34, 4), 32, 96, 30), SILVER, ink=4); sparkle(p, 22, 72, 11, FLAME, 3)
with great("sefiya", "water", (40, 40), "#2F62B0") as p:
    with p.group(at=(52, 48), turn=-10):
        form(p, box(-34, -28, 72, 58, 3), "#F6E2B0", ink=4, deep=0, shine=False); plain(p, star(-14, -8, 16, .3, 4), CORAL, 2.5); line(p, "M8 -18l12 10m0 -10l-12 10", 3.5, RED)
    wave(p, 16, 20, .88)
with great("marthe", "fire") as p:
    form(p, moved(FIRE, 64, 56, scale=.92), "#FFB83E", (moved(FIRE, 64, 66, scale=.6), "#FFF3D2"), ink=4, deep=0, shine=False)
    loaf(p, 64, 71, 22); loaf(p, 41, 89, 23); loaf(p, 87, 89, 23); form(p, box(14, 98, 100, 11, 4), SILVER, ink=4, shine=False)
with great("ruvi", "dark", (38, 36)) as p:
    form(p, moved(MOON, 94, 36, scale=.42), FLAME, ink=3.5, deep=0, shine=False)
    arrow(p, 42, 72, 148, .84, *["#A890E8"] * 3, 3)
    arrow(p, 70, 66, 148, .92, feather=CORAL, head=WHITE)
with great("aurelie", "wind", (96, 32)) as p:
    plain(p, star(96, 32, 22, .36, 4), "#FFF6D0", 3); line(p, "M30 56L58 28M72 98L100 70", 4, "#CDF0C8")
    with p.group(at=(60, 68), turn=45):
        plain(p, "M-5.5 20L0 -58L5.5 20Z", WHITE, 3.5); form(p, box(-5, 26, 10, 26, 4), WINE, ink=4, shine=False); form(p, join(band("M-24 30H22C28 46 16 54 2 54", 6), disc(0, 54, 6)), GOLD, ink=4, shine=False); form(p, "M-18 28C-18 6 18 6 18 28Z", GOLD, ink=4)
    form(p, within(band("M50 102C62 94 66 112 82 104", 8)), CORAL, ink=3.5, deep=2, shine=False)
with great("kaia", "water") as p:
    cord(p, "M72 22L76 8", "#DDB578", 5, 3); form(p, moved(ANCHOR.buffer(2), 64, 62, 12, .86), "#E0A040", ink=4.5); cord(p, "M50 42C40 52 52 56 44 68", GREEN, 4, 2.5)
    ground(p, "M0 96Q12 96 16 84Q22 104 36 106Q48 114 64 110Q80 114 92 106Q106 104 112 84Q116 96 128 96V128H0Z", "#A8ECEA"); drip(p, 24, 44, .16, WHITE, 3); drip(p, 102, 48, .18, WHITE, 3)
with great("mika", "light", sky="#C9822A") as p:
    bell(p, 64, 64, .82, "#FFD95F", 4.5, 14); flat(p, moved(join(ring(0, -10, 11, 7), band("M11 -10C12 10 6 20 -8 20", 7)), 65, 59, 14, .7), "#8A4A18"); cord(p, "M20 62Q20 44 32 32M106 84Q112 68 106 52", PAPER, 4.5, 3)
with great("isaura", "earth", sky="#8A7A38") as p:
    cord(p, "M64 108V56M60 108Q54 84 34 72M68 108Q76 86 94 76", GREEN, 5, 3); leaf(p, 62, 104, 38, -72, "#7CCB7A", 3.5, .4); leaf(p, 66, 104, 38, 72, "#7CCB7A", 3.5, .4); ground(p, oval(64, 122, 56, 18), "#6B4453")
    bloom(p, 32, 66, 17, PAPER); bloom(p, 96, 70, 17, "#FFD95F"); bloom(p, 64, 42, 26, "#F59AB4"); plus(p, 28, 30, .2); plus(p, 101, 32, .2)
with great("bruna", "fire") as p:
    door = shape("M54 112V44C54 12 106 12 106 44V112Z"); form(p, door, "#FFF0B8", ink=4.5, deep=0, shine=False); flat(p, moved(MOON, 72, 42, scale=.24), "#E0902F"); form(p, "M106 36L86 30V116L106 110Z", WOOD, ink=4, deep=0, shine=False); p.circle(92, 74, 3, fill=INK)
    form(p, "M16 80C16 122 80 122 80 80Z", PAPER, (band("M14 92Q48 110 82 92", 6), BLUE), ink=4.5, shine=False); form(p, oval(48, 80, 32, 10), PAPER, (oval(48, 81, 26, 6.5), "#F0A03C"), ink=4, deep=0, shine=False)
    cord(p, "M40 66c-8 -8 7 -12 0 -20", PAPER, 4.5, 3); plus(p, 29, 32, .24)
with great("morag", "wind", sky="#35805A") as p:
    line(p, "M30 80l-7 16M44 88l-8 18M92 82l-7 16M104 76l-5 12", 4.5, "#CDEBF6"); plain(p, moved(BOLT, 66, 86, 4, .6), "#FFE25A", 4)
    form(p, moved(CLOUD, 64, 46, scale=.98), "#B4B4DC", ink=4.5); line(p, "M46 44L58 50M82 44L70 50M56 66Q64 60 72 66", 3.5); p.circle(53, 55, 3, fill=INK); p.circle(75, 55, 3, fill=INK)
with great("naima", "dark", (88, 38), "#43306E") as p:
    p.circle(88, 38, 22, fill="#FFF0C4")
    with p.group(at=(56, 72), turn=32):
        form(p, join(box(-4, -54, 8, 50), disc(0, -54, 6.5)), OAK, ink=3.5, shine=False)
        form(p, (join(oval(0, -10, 19, 16), oval(0, 20, 24, 20)) - both(disc(22, 3, 8))).buffer(1), "#E08A46", ink=4); plain(p, "M-3 -46H3L4.5 4H-4.5ZM-5 22H5L2 38H-2Z", DUSK, 2); line(p, "M-11 6q-4 6 0 14M11 6q4 6 0 14M-6 14H6", 2.5)
    cord(p, "M24 40L84 108", SAND, 3, 2.2); plain(p, moved(NOTE, 98, 80, scale=.34), "#CDB4F6", 3)

# The Captain's stamps

with stamp("received", BLUE) as p: form(p, moved(SHIELD, scale=.78), PAPER, ink=4.5); line(p, "M-15 -1L-4 11L17 -15", 9, "#17807B")
with stamp("closed-at-four", "#CE5244") as p:
    form(p, disc(0, 0, 38), GOLD, (disc(0, 0, 30), PAPER), ink=4.5, deep=0, shine=False)
    for hour in range(0, 360, 90): p.circle(*around(0, 0, 25, hour), 2.4, fill=SLATE)
    line(p, "M0 -21V0L14 8", 5.5); cord(p, "M18 22V16A8 8 0 0 1 34 16V22", SILVER, 3.5, 2.5); plain(p, box(12, 21, 28, 21, 4), LANTERN, 3.5); line(p, "M26 29V34", 4)
with stamp("with-thanks", "#2FA6A0") as p: form(p, moved(HEART, 0, 2, scale=.76), "#FF9C90", ink=4.5); flat(p, moved(CROSS, 0, 0, scale=.32), PAPER); sparkle(p, 33, 28, 11, FLAME, 3)
with stamp("third-reminder", PLUM) as p:
    for x, y, paper in ((-8, -19, SAND), (0, -2, "#F9DCD8"), (7, 16, PAPER)): envelope(p, x, y, .62, paper=paper, seal=None, ink=4)
    plain(p, disc(7, 20, 13), RED, 3.5); flat(p, moved(band(DIGITS[3], 15), 7, 20, scale=.24), PAPER)
with stamp("express", "#E0902F") as p:
    line(p, "M-38 12H-26M-34 24H-22", 4.5, PAPER); envelope(p, 11, 12, .6, ink=4); form(p, moved(WING, -2, 0, 14, .72), WHITE, ink=4, deep=3, shine=False)
with stamp("a-fresh-pad", "#4B6FB5") as p:
    form(p, box(-40, -4, 80, 36, 7), SILVER, ink=4.5); plain(p, box(-31, 3, 62, 17, 4), "#8A2F4A", 3.5)
    form(p, join(box(-25, -12, 50, 12, 4), "M-8 -12L-5 -26H5L8 -12Z", disc(0, -32, 11)), WOOD, ink=4, deep=3, shine=False)
with stamp("last-comes-first", "#3F9462") as p:
    form(p, "M-38 34C-30 18 -14 22 -4 22H14C20 22 20 -2 24 -8C30 -16 42 -12 40 0C38 20 34 34 20 34Z", SAND, ink=4.5, deep=4, shine=False); cord(p, "M27 -10L22 -28M36 -10L42 -26", SAND, 4, 2.5)
    form(p, disc(-8, 2, 27), "#E08A46", ink=4.5, deep=4); p.circle(33, 0, 3, fill=INK)
    with p.group(at=(-8, 3)): line(p, spiral(20, 2.1), 4.5)
with stamp("by-hand", "#B5485E") as p:
    envelope(p, 3, -14, .6, 4, ink=4)
    form(p, "M-44 41V21L-16 5C-8 1 -2 9 -8 15L-14 21H28C39 21 39 33 28 34L8 41Z", "#F3C9A0", ink=4.5, deep=4, shine=False); form(p, box(-46, 18, 13, 26, 3), BLUE, ink=4, shine=False)

# The guild's songs

with song("song-of-the-row") as p: lamp(p, 52, 68, .72, ink=4.5); plain(p, moved(NOTE, 90, 54, scale=.42), PAPER, 3.5)
with song("good-boots") as p:
    for x, y, colour in ((66, 58, "#B57B47"), (46, 68, "#E09A56")): form(p, moved(BOOT, x - 8, y, scale=.7), colour, (box(0, y + 21, 128, 20), "#5A3E56"), (box(0, y - 40, 128, 21), "#F6E2B0"), ink=4.5, shine=False)
with song("a-longer-table") as p:
    plain(p, join(box(31, 80, 9, 24, 2), box(88, 80, 9, 24, 2)), WOOD); form(p, box(22, 70, 84, 18, 3), PAPER, (join(*(box(x, 70, 9, 20) for x in range(26, 100, 17))), CORAL), ink=4, deep=0, shine=False)
    for x, colour in ((37, SEA), (64, LANTERN), (91, SKY)): plain(p, f"M{x - 12} 55C{x - 12} 74 {x + 12} 74 {x + 12} 55Z", colour, 3.5); line(p, f"M{x} 47c-6 -6 6 -9 0 -16", 4, PAPER)

# By kind

with common("strike", "#B5485E") as p:
    form(p, moved(BURST, 72, 54, 10, .78), "#FFD95F", ink=4, deep=0, shine=False); form(p, moved(MAUL_HAFT, 56, 72, 42, .84), WOOD, ink=4.5, shine=False); form(p, moved(MAUL_HEAD, 54, 74, 42, .74), SILVER, ink=4.5)
with common("thrust", "#B5485E") as p:
    line(p, "M30 52L54 28M76 98L100 74", 4.5, "#FFD0C0"); form(p, moved(BLADE, 62, 66, 45, .86), "#F6F9FF", (moved(box(0, -80, 30, 120), 62, 66, 45), "#B9C6E2"), ink=4.5, deep=0, shine=False); form(p, moved(HILT, 62, 66, 45, .8), GOLD, ink=4.5, shine=False)
with common("shot", "#B5485E") as p: line(p, "M28 58L52 34M72 98L96 74", 4.5, "#FFD0C0"); arrow(p, 64, 64, 45, 1.06, feather=LANTERN, ink=4)
with common("sweep", "#B5485E") as p:
    for x, y, size in ((44, 44, .56), (84, 84, .56), (64, 64, 1)): plain(p, moved("M-58 10Q0 -30 58 10Q0 -4 -58 10Z", x, y, -45, size), PAPER if size == 1 else "#FFD95F", 4)
with common("spell", "#6F4AAE") as p: form(p, moved(MAGIC, 66, 62, scale=.9), "#DCC8FF", (moved(SPARK, 59, 67, scale=.4), WHITE), ink=4.5, shine=False)
with common("flame", "#6F4AAE") as p: flame(p, 64, 64, .92)
with common("wave", "#6F4AAE") as p: wave(p, 0, -2)
with common("gust", "#6F4AAE") as p: form(p, moved(band(GUSTS, 11), 66, 64, scale=.88), "#C8F5D0", ink=4, deep=2, shine=False)
with common("heal", "#17807B") as p: form(p, moved(HEART, 64, 66, scale=.84), "#A8EC9C", ink=4.5); plain(p, moved(CROSS, 64, 64, scale=.38), WHITE, 3.5)
with common("protect", "#17807B") as p: form(p, moved(SHIELD, 64, 64, scale=.86), PAPER, (box(64, 0, 64, 128), "#B9C6E2"), (moved(SHIELD - SHIELD.buffer(-11), 64, 64, scale=.86), GOLD), ink=4.5, deep=0, shine=False)
with common("rally", "#17807B") as p:
    for x, y, size in ((33, 86, .36), (95, 86, .36), (64, 56, .72)): form(p, moved(ARROW, x, y, scale=size), "#B8F27C", ink=4)
with common("weaken", "#4A4478") as p:
    for x, y, size in ((33, 42, .36), (95, 42, .36), (64, 72, .72)): form(p, moved(ARROW, x, y, 180, size), "#FF9C80", ink=4)
with common("hold", "#4A4478") as p:
    plain(p, oval(64, 66, 45, 24, -16) - oval(64, 64, 36, 15, -16), PAPER, 3.5)
    for x, y, r in ((42, 82, 24), (86, 44, 21)): form(p, star(x, y, r, .52), "#FFE25A", ink=4, shine=False)
with common("passive", "#3A5A9C") as p:
    for side in (-1, 1):
        for a in (160, 128, 96, 64): leaf(p, *around(64, 64, 36, side * a), 24, side * (a - 78), "#9AD890", 3, .42)
    form(p, star(64, 62, 25, .5), LANTERN, ink=4)

HEROINES = "wenna omara sefiya marthe ruvi aurelie kaia mika isaura bruna morag naima".split()
KINDS = {"strike": (60021, 60022, 60041, 60071, 60101, 61011, 61031, 61041, 61051, 61061, 61071, 62011, 62031, 62041), "thrust": (60061, 60062, 60063, 62051, 62052), "shot": (60051, 60052, 60121, 60122),
         "sweep": (61053, 61063, 61081), "spell": (60011, 60031, 60081, 60091, 61083, 62021), "flame": (60012, 60013, 61072, 61073), "wave": (61021, 61052), "gust": (60111, 60112),
         "heal": (60092, 60093, 60102, 62061), "protect": (60042, 60043, 60072, 60073, 60103, 61042), "rally": (60033, 60053, 60082),
         "weaken": (60032, 60083, 60113, 61032, 61082, 62022, 62032), "hold": (60023, 60123, 61062, 62042), "passive": range(60014, 60125, 10)}
SKILLS = {number: kind for kind, numbers in KINDS.items() for number in numbers}
SKILLS |= {60015 + 10 * i + awakened: name for i, name in enumerate(HEROINES) for awakened in (0, 1)}
SKILLS |= enumerate(("received", "closed-at-four", "with-thanks", "third-reminder", "express"), 64000)
SKILLS |= enumerate(("song-of-the-row", "good-boots", "a-longer-table"), 82001)
(CONTENT / "world/signs/skills.json").write_text(json.dumps(dict(sorted(SKILLS.items())), indent=2) + "\n")
