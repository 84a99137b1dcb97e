"""Signs of 96 for the stats, named by their keys, and for the states that battles lay on people."""
from emblems import *

STEEL_BLUE, VIOLET, MINT, ORANGE = "#8FA6D2", "#B08AF0", "#4CC9B0", "#FF9A4A"
HELPS, HARMS = "#17807B", "#B23A30"
DART = moved(both("M0 -70L22 -32H7V36L17 46V58L0 50Z"), turn=45)


# Stats

def painted(p, key, x=48, y=48, size=.8):
    def at(d): return moved(d, x, y, scale=size)
    def paint(d, colour, *marks, **more): form(p, at(d), colour, *((at(mark), tone) for mark, tone in marks), **{"ink": 5, **more})
    if key == "hp": paint(HEART, MINT); flat(p, at(moved(CROSS, 0, -1, scale=.42)), PAPER)
    if key == "mp": paint(moved(DIAL, 0, 6, scale=1.06), LANTERN, (moved(DIAL.buffer(-13), 0, 8), PAPER), deep=0, shine=False); plain(p, at(moved(NEEDLE, 0, 4)), CORAL, 3.5)
    if key == "atk": paint(moved(BLADE, -3, 3, 45, 1.08), "#F6F9FF", (moved(box(0, -80, 30, 120), -3, 3, 45), "#B9C6E2"), deep=0, shine=False); paint(moved(HILT, -3, 3, 45), CORAL, shine=False)
    if key == "def": paint(SHIELD, "#C9D6EE", (box(0, -60, 60, 120), STEEL_BLUE), (SHIELD - SHIELD.buffer(-11), BLUE), deep=0, shine=False)
    if key == "mag": paint(MAGIC, VIOLET, (moved(SPARK, -8, 6, scale=.42), PAPER), shine=False)
    if key == "mdef": paint(WARD, PLUM, (WARD - WARD.buffer(-11), "#CDB4F6"), (moved(SPARK, scale=.6), PAPER), deep=0, shine=False)
    if key == "agi": paint(BOOT, "#D98A46", (box(-20, 32, 90, 20), OAK), (box(-20, -50, 90, 22), "#F0CB94"), shine=False); paint(moved(WING, 2, 4), PAPER, shine=False, deep=3)
    if key == "criRate": paint(moved(BURST, scale=.98), CORAL, shine=False); flat(p, at(moved(SHOUT, 0, 1, scale=.9)), PAPER)
    if key == "criDamageRate": paint(moved(BURST, scale=.98), ORANGE, shine=False); paint(moved(MAUL_HAFT, 0, 4, 40, .86), WOOD, shine=False, ink=4.5); paint(moved(MAUL_HEAD, -4, 8, 40, .8), SILVER, ink=4.5)
    if key == "skillPowerRate": paint(moved(BOOK, 0, 10, scale=1.04), BLUE, shine=False); paint(moved(BOOK, 0, 5, scale=.86), PAPER, (box(-2, -30, 4, 80), SLATE), ink=3.5, shine=False); paint(star(0, -22, 33), LANTERN, ink=4.5, shine=False)
    if key == "damageReduceRate": paint(moved(ANVIL, 3, 0, scale=.98), STEEL_BLUE, (box(-60, -50, 130, 26), "#E4ECF8"), shine=False)
    if key == "damageReduceRateReduce":
        paint(moved(SHIELD, scale=.84) - band("M-60 60L-10 6L4 4L60 -60", 9), STEEL_BLUE, shine=False, ink=4.5); paint(DART, CORAL, shine=False, ink=4.5, deep=2)
    if key == "dart": paint(DART, CORAL, shine=False, deep=3)
    if key == "hitRate": paint(disc(0, 0, 50), CORAL, (disc(0, 0, 35), PAPER), (disc(0, 0, 21), CORAL), (disc(0, 0, 8), PAPER), deep=5, shine=False)
    if key == "fleeRate": paint(DASHES, PAPER, deep=0, shine=False, ink=4); paint(RUNNER, "#5FB0E0", shine=False, deep=3)


AGAINST = {"criRateReduce": "criRate", "criDamageRateReduce": "criDamageRate", "skillPowerRateReduce": "skillPowerRate", "penetrationReduce": "dart"}
for key in "hp mp atk def agi mag mdef criRate criDamageRate skillPowerRate damageReduceRate damageReduceRateReduce hitRate fleeRate".split():
    with picture(f"stats/{key}", 96) as p: painted(p, key)
for key, other in AGAINST.items():
    with picture(f"stats/{key}", 96) as p:
        painted(p, other, 42, 42, .7)
        form(p, moved(SHIELD, 70, 67, scale=.48), SKY, (box(70, 0, 40, 96), BLUE), ink=5, deep=0, shine=False)


# States: what helps lies on a square of sea, what harms on a coral one with cut corners

def state(name, colour, *parts, arrow=0):
    """Parts are shapes in paper, or pairs of a shape and its colour."""
    tile = box(4, 4, 88, 88, 20) if colour == HELPS else soft(both("M48 4H72L92 24V72L72 92H48Z", 48), 4)
    x, y, size = (41, 42, .6) if arrow else (48, 48, .66)
    with picture(f"states/{name}", 96) as p:
        form(p, tile, colour, (tile - tile.buffer(-5.5), lighter(colour, .3)), ink=5, deep=0, shine=False)
        parts = [part if isinstance(part, tuple) else (part, PAPER) for part in parts]
        parts = [(moved(d, x, y, scale=size), tone) for d, tone in parts]
        flat(p, join(*(d for d, _ in parts)).buffer(3), darker(colour, .62))
        for d, tone in parts: flat(p, d, tone)
        if arrow: plain(p, moved(ARROW, 71, 69, 0 if arrow > 0 else 180, .46), "#B8F27C" if arrow > 0 else "#FFD0A0", 5)


def halved(d): return d, (shape(d) & box(0, -60, 60, 120), "#CBD3E6")


BOTH_DEFENCES = (*halved(SHIELD), (moved(SPARK.buffer(2), 0, -2, scale=.56), "#7A4CB8"))
CHANGES = {"hp": [HEART], "mp": [(DIAL, FLAME), (NEEDLE, INK)], "atk": [SWORD], "def": halved(SHIELD), "mag": [(MAGIC, "#EBDDFF")], "mdef": [(WARD, "#EBDDFF"), (moved(SPARK.buffer(2), scale=.62), "#7A4CB8")],
           "agi": [moved(WING, 32, 28, scale=1.58)], "criRate": [(BURST, "#FFE25A"), (moved(SHOUT, scale=.9), INK)], "hitRate": [TARGET], "fleeRate": [moved(RUNNER, -10, 0)],
           "damageReduceRate": [moved(ANVIL, 4, -4)], "healing": [CROSS], "blows": [SWORD, (moved(SPARK.buffer(4), -27, -27, scale=.48), "#EBDDFF")], "defences": BOTH_DEFENCES}
for key, parts in CHANGES.items():
    state(f"{key}-up", HELPS, *parts, arrow=1)
    state(f"{key}-down", HARMS, *parts, arrow=-1)

state("shield", HELPS, disc(0, 0, 52), (disc(0, 0, 43), "#5FB0E0"), (moved(SHIELD, 0, 1, scale=.62), PAPER))
state("mending", HELPS, (moved(HEART, -4, 6, scale=.94), "#C8F5A8"), (moved(CROSS, -4, 3, scale=.46), HELPS), moved(CROSS, 36, -38, scale=.34))
state("counter", HELPS, (moved(SWORD, 0, 0, scale=.72), FLAME), *(moved(join(band("M-42 14A44 44 0 0 1 -8 -43", 11), "M-14 -58L16 -44L-10 -26Z"), turn=turn) for turn in (0, 180)))
state("revival", HELPS, both(moved(WING, -10, 0, scale=.84)), (moved(HEART, 0, 16, scale=.66), "#FF9C90"), (oval(0, -40, 21, 10) - oval(0, -40, 12, 3.5), "#FFE25A"))
state("taunt", HELPS, (join("M-46 -10L12 -38V42L-46 16Z", box(8, -44, 13, 92, 6), box(-32, 10, 15, 34, 5)), FLAME), band("M36 -20L48 -30M38 2H52M36 24L48 34", 9))
state("unseen", HELPS, (join(moved(CLOUD, 2, -6, scale=1.06), band("M-34 40H6M26 40H34", 10)), "#CDB4F6"), (both(oval(14, 2, 6, 10)), INK))
state("awake", HELPS, moved(EYE, 0, 12), band("M0 -32V-46M-26 -26L-34 -38M26 -26L34 -38", 9), (disc(0, 12, 22), INK), disc(-7, 5, 6))
state("last-stand", HELPS, (HEART, "#FF9C90"), (join(box(-17, -6, 34, 26, 5), ring(0, -8, 10, 6)), INK))
state("burning", HARMS, (moved(FIRE, scale=1.08), "#FFC24B"), (moved(FIRE, 0, 23, scale=.56), "#FFF8E0"))
state("poison", HARMS, (moved(DROP, -6, 2), "#B8E85C"), (join(band("M-24 4l11 11m0 -11l-11 11M1 4l11 11m0 -11l-11 11", 5), band("M-14 33Q-6 25 2 33", 5)), INK), (join(disc(34, -24, 11), disc(22, -46, 6)), "#B8E85C"))
state("stun", HARMS, oval(0, 4, 50, 27, -16) - oval(0, 2, 40, 17, -16), (join(star(-24, 22, 29, .52), star(24, -22, 27, .52)), "#FFE25A"))
state("confusion", HARMS, band(spiral(48, 2.1, 20), 12))
state("sleep", HARMS, band("M-40 -6H0L-40 40H0", 14), (band("M16 -42H42L16 -12H42", 11), FLAME))
state("silence", HARMS, join(box(-48, -42, 96, 68, 22), "M-28 20L-34 52L4 22Z"), (band("M-16 -24L16 8M16 -24L-16 8", 12), INK))

BUFFS = {80001: "burning", 80002: "mending", 80003: "def-down", 80004: "defences-down", 80005: "blows-down", 80006: "agi-down", 80007: "stun", 80008: "def-up", 80009: "damageReduceRate-up",
         80010: "agi-up", 80011: "blows-up", 80012: "unseen", 80013: "mag-up", 80014: "hitRate-up", 80015: "awake", 80016: "damageReduceRate-up", 80017: "criRate-up", 80018: "criRate-up",
         81001: "blows-up", 81101: "blows-up", 81002: "def-up", 81102: "defences-up", 81003: "agi-up", 81103: "agi-up", 81004: "healing-up", 81104: "healing-up", 81005: "criRate-up", 81105: "criRate-up",
         81006: "damageReduceRate-up", 81106: "damageReduceRate-up", 82001: "blows-up", 82002: "defences-up", 82003: "healing-up", 89904: "shield"}
(CONTENT / "world/signs/buffs.json").write_text(json.dumps(dict(sorted(BUFFS.items())), indent=2) + "\n")
