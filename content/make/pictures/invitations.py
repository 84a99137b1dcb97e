"""The draw: the gate at the head of the stairs, the ninth bell, a card's back, light, and the banners."""
from kit import *

with layer("steps-far") as p:
    dusk(p, 560, 1200, ((300, 140, 560), (1560, 190, 620), (980, 400, 300)))
    sea(p, 560, HEIGHT, *WATER, sun=1200); ridge(p, 1500, 2500, 564, 120, "#B5718F", 3); ridge(p, -100, 860, 564, 110, "#B5718F", 6)
    ship(p, 1340, 610, .24, hull="#7A4E70", sail="#F6D2A8", turn=-1)
    for left, right, seed in ((380, 1060, 2), (1420, 2040, 5)): street(p, left, right, 760, 84, seed, .36, (1.2, 2))
    for left, right, seed in ((380, 1120, 7), (1290, 2040, 11)): street(p, left, right, 850, 110, seed, .15, (.9, 1.3))

with layer("steps-middle") as p:
    stone, rim = "#8A74A2", "#FFC29A"
    for side in (-1, 1):
        for k, far in ((.5, 130), (.72, 200)):
            with p.group(at=(1200 + side * far, 800), scale=k): lamp_post(p, 0, 0, 300)
    for x, w, h, wall, roof, seed in ((-70, 290, 640, "#8A6690", "#4F4280", 3), (210, 250, 500, "#9C6C80", "#7A4064", 6), (1940, 250, 510, "#94688C", "#4F4280", 8), (2180, 300, 650, "#8A6284", "#7A4064", 2)):
        house(p, x, 790, w, h, wall, roof, seed, lamps=.75, cell=92)
    for left, right in ((460, 830), (1570, 1940)):
        for x in range(left + 30, right - 10, 52): p.path(f"M{x - 8} 670C{x - 4} 700 {x - 30} 730 {x - 10} 770H{x + 10}C{x + 30} 730 {x + 4} 700 {x + 8} 670Z", fill="#74608F")
        p.rect(left, 650, right - left, 26, fill=stone); p.rect(left, 646, right - left, 7, fill=rim); p.rect(left, 764, right - left, 30, fill=stone)
    opening = "M950 800V440A250 250 0 0 1 1450 440V800Z"
    niches = [(1200 + side * x, y) for side in (-1, 1) for x, y in ((318, 560), (318, 400), (286, 244), (150, 136))]
    holes = join(opening, *(f"M{x - 32} {y + 40}V{y - 8}A32 32 0 0 1 {x + 32} {y - 8}V{y + 40}Z" for x, y in niches))
    gate = both("M1200 30C1130 30 1120 62 1040 66C980 70 970 140 900 150C850 158 820 190 820 240V792H1200Z", 1200)
    flat(p, gate - holes, fade(p, (0, "#9A80A8"), (100, "#6E5A90")))
    rng = Random(3)
    for tone in (WHITE, NIGHT): flat(p, join(*(box(x + y // 44 % 2 * 36, y, 66, 38, 5) for y in range(44, 790, 44) for x in range(790, 1600, 72) if rng.random() < .25)) & (gate - holes), tone, .08)
    arch = shape(opening).buffer(30) & box(0, 0, 2400, 792)
    flat(p, arch - shape(opening), "#B79CB8")
    line(p, "".join("M{:.0f} {:.0f}L{:.0f} {:.0f}".format(*around(1200, 440, 250, a), *around(1200, 440, 280, a)) for a in range(-90, 91, 12)) + "".join(f"M920 {y}h30M1450 {y}h30" for y in range(496, 790, 56)), 4, "#7A6494")
    flat(p, (gate - gate.buffer(-16)) & box(0, 0, 2400, 250), "#D9AEAE"); line(p, holes & box(0, 0, 2400, 796), 5, rim)
    p.path("M1166 150H1234L1224 214H1176Z", fill="#D9AEAE"); flat(p, moved(ANCHOR, 1200, 100, scale=.6), "#E8C49C")
    for x, y in niches: line(p, f"M{x} {y - 40}v16", 5, NIGHT); bell(p, x, y + 4, .54, "#D9A25A", 0)
    ground(p, 790, "#43346A", "#A87488", 5, vanish=(1200, 560), size=240, rows=6); p.rect(-10, 786, 2420, 8, fill="#E5A890")
    p.path("M952 792H1448L1800 1080H600Z", fill=fade(p, (0, "#FFD09A", .75), (100, "#FFB98A", .05)))
    for x in (860, 1540): bush(p, x, 720, 62, "#4F8F72", x, "#F6C9D0"); p.path(f"M{x - 54} 750h108l-14 76h-80Z", fill="#B5645A"); p.rect(x - 62, 742, 124, 20, 6, fill="#CF8468")
    vine(p, "M826 230C800 330 850 420 822 560", 2); vine(p, "M1500 150C1570 170 1590 260 1572 380", 4)
    lamp_post(p, 600, 850, 420); lamp_post(p, 1800, 850, 420); cat(p, 1690, 648, .72, "#D98F5C", 0)

with layer("steps-near") as p:
    garland(p, -20, 110, 760, -30, 130, 5, .95); garland(p, 1640, -30, 2420, 110, 130, 5, .95)
    bush(p, 110, 1060, 200, "#2F5566", 2, "#E58F92"); bush(p, 2300, 1060, 200, "#2F5566", 7, "#B78AD0")

with picture("draw/bell", 480, 560) as p:
    form(p, ring(240, 50, 32, 22), GOLD); form(p, box(190, 76, 100, 44, 14), darker(GOLD, .15))
    form(p, oval(240, 452, 214, 42), "#7A4A40", shine=False); form(p, join(band("M240 430V500", 22), disc(240, 512, 36)), darker(GOLD, .25))
    body = both("M240 104C320 104 356 150 360 240C364 340 390 390 446 426C460 436 458 452 448 456C390 430 310 424 240 424Z", 240)
    form(p, body, GOLD, ("M296 90C336 200 316 330 384 470H480V90Z", darker(GOLD, .2)), (band("M100 206Q240 166 380 206M50 380Q240 330 430 380", 24), "#C98A3E"), (band("M10 450Q240 376 470 450", 34), lighter(GOLD, .3)), deep=0, shine=False)
    for x, y in [(136 + k * 26, 186 + (k - 4) ** 2 * .7) for k in range(9)] + [(96 + k * 36, 355 + (k - 4) ** 2 * .9) for k in range(9)]: p.circle(x, y, 5.5, fill=FLAME)
    glint(p, "M152 236C150 280 144 306 132 330M164 156Q178 134 204 128", 14, opacity=.7)
    plain(p, scallop(240, 272, 46, 9, 15), "#C98A3E", 0); line(p, "M261 262A20 20 0 1 0 241 282A20 20 0 0 0 261 262C262 290 252 304 228 304", 12, FLAME)

with picture("draw/rays", 1024) as p:
    light = p.gradient("ray", (0, WHITE, 0), (55, WHITE, .4), (100, WHITE, .95))
    for i in range(24):
        with p.group(at=(512, 512), turn=i * 15): p.path("M0 0L-52 -504H52Z" if i % 2 == 0 else "M0 0L-14 -400H14Z", fill=light)
    glow(p, 512, 512, 300, colour=WHITE, strength=1)

with picture("draw/ring", 1024) as p:
    for r, width, opacity in ((470, 8, .45), (430, 22, .9), (392, 6, .45)): p.circle(512, 512, r, fill="none", stroke=WHITE, stroke_width=width, stroke_opacity=opacity)
    for i in range(9): sparkle(p, *around(512, 512, 430, i * 40), 62, WHITE)

with picture("draw/card-back", 240, 320) as p:
    field = box(18, 18, 204, 284, 12)
    form(p, box(4, 4, 232, 312, 22), BRASS, ink=5, deep=6, shine=False)
    form(p, field, DUSK, *((Polygon([(120, 160), around(120, 160, 260, a - 5), around(120, 160, 260, a + 5)]), "#4E4586") for a in range(0, 360, 20)), ink=4, deep=0, shine=False)
    line(p, field.buffer(-10) - join(*(disc(x, y, 26) for x in (24, 216) for y in (24, 296))), 3, BRASS)
    for x in (33, 207):
        for y in (33, 287): sparkle(p, x, y, 9, FLAME)
    for y in (62, 258): sparkle(p, 120, y, 18, FLAME)
    form(p, scallop(120, 160, 60, 18, 10), BRASS, ink=4, shine=False); plain(p, disc(120, 160, 54), DEEP_DUSK); glow(p, 120, 160, 54, strength=.9); bell(p, 120, 160, .8, ink=4)

with picture("draw/invitation", 400, 400) as p: envelope(p, 200, 250, 3.5, seal=CORAL)
with picture("draw/invitation-open", 400, 400) as p:
    form(p, "M25 140L200 12L375 140V360H25Z", SAND, shine=False); plain(p, box(56, 84, 288, 220, 10), FLAME, 5); line(p, box(70, 98, 260, 200, 6), 3, "#C98A3E"); bell(p, 200, 168, .9, ink=4)
    form(p, soft("M25 134L200 266L375 134V369H25Z", 4), PAPER, shine=False); line(p, "M32 362L166 242M368 362L234 242", 4, darker(PAPER, .5))


LID = ("accessory", "accessory_l", "accessory_r", "lid", "hand_l", "lower_arm_l")


def veil(p):
    """Calms the left of a banner, where its words stand."""
    p.rect(0, 0, 760, 720, fill=fade(p, (0, DEEP_DUSK, .86), (45, DEEP_DUSK, .66), (100, DEEP_DUSK, 0), to=(100, 0)))


def twinkle(p, *spots):
    for x, y, r in spots: glow(p, x, y, r * 2.4, strength=.7); sparkle(p, x, y, r, "#FFF3CC")


def photograph(p, x, y, width, height, turn, top, foot, *people):
    with p.group(at=(x, y), turn=turn):
        seen, sheet = box(-width / 2, -height / 2, width, height), box(-width / 2 - 18, -height / 2 - 18, width + 36, height + 58, 6)
        flat(p, moved(sheet, -8, 12), NIGHT, .4); plain(p, sheet, PAPER); flat(p, seen, fade(p, (0, top), (100, foot))); flat(p, disc(0, 0, height * .42), "#FFE9B8", .45)
        for name, px, py, size, flip, *without in people: heroine(p, name, px, py, size, flip, within=seen, without=without)
        line(p, seen, 4)
        for u in (-1, 1): plain(p, f"M{u * (width / 2 + 24)} {-height / 2 - 24}h{-u * 54}l{u * 54} 54Z", BRASS)


with picture("draw/banner-stairs", 1280, 720) as p:
    place(p, "places/steps", 900, 530, .72); veil(p); embed(p, "draw/rays", 440, -80, .84)
    heroine(p, "aurelie", 660, 240, .94, True); heroine(p, "naima", 920, 262, .92)
    envelope(p, 1170, 600, 1.2, 14, trim=GOLD, ink=4); twinkle(p, (520, 120, 20), (1190, 110, 24), (1110, 190, 14), (1230, 520, 16))

with picture("draw/banner-photographs", 1280, 720) as p:
    place(p, "places/room", 1200, 520, .7); veil(p); glow(p, 860, 380, 560, strength=.7)
    photograph(p, 684, 160, 270, 190, -12, "#5F7FA0", "#DDE6E4", ("omara", -62, 22, .42, False, "accessory"), ("mika", 66, 34, .42, True, "accessory", "accessory_r"))
    photograph(p, 1080, 160, 270, 190, 10, "#C9685A", "#F7CE93", ("marthe", -64, 16, .42, False, "accessory"), ("bruna", 62, 28, .42, True, *LID))
    photograph(p, 860, 452, 600, 390, -3, "#6A5486", "#F0B98A", ("wenna", 190, -28, .66, True, "accessory", "hand_l", "lower_arm_l"), ("isaura", -208, -44, .62, False))
    twinkle(p, (490, 400, 20), (1226, 400, 22), (860, 80, 18), (1220, 640, 14))


def label(p, x, y, turn):
    with p.group(at=(x, y), turn=turn):
        line(p, "M0 -20V12", 3, PAPER); plain(p, "M0 4L15 18V54H-15V18Z", SAND, 3); line(p, "M-7 30H7M-7 41H4", 3, SLATE)


with picture("draw/banner-lost-property", 1280, 720) as p:
    place(p, "places/tunnels", 1100, 520, .7); veil(p)
    form(p, box(760, 50, 480, 690, 12), OAK, ink=5); plain(p, box(784, 74, 432, 660, 4), "#3A2748")
    for y, things in ((250, ("icons/bow", "icons/coat", "icons/shield")), (470, ("icons/sword", None, "icons/staff")), (690, ("items/spyglass", "items/sailcloth", "items/compass"))):
        glow(p, 1000, y - 80, 220, 130, strength=.4)
        for i, thing in enumerate(things):
            if thing: embed(p, f"interface/{thing}", 794 + i * 142, y - 124, 1.34 if "icons" in thing else 1.02)
        form(p, box(774, y, 452, 22, 4), WOOD, ink=4)
        for i in (0, 2): label(p, 900 + i * 120, y + 4, 12 - i * 12)
    embed(p, "draw/rays", 744, 110, .5)
    form(p, ring(1000, 318, 34, 11), GOLD, ink=4)
    with p.group(at=(1000, 346), turn=-8):
        form(p, soft("M0 -14L44 22V112H-44V22Z", 8) - disc(0, 14, 8), GOLD, ink=5); flat(p, moved("M-12 -26H12L17 28H-17ZM-16 -28L0 -42L16 -28ZM-26 28H26V35H-26ZM17 -20L32 -28V-12ZM-17 -20L-32 -28V-12Z", 0, 68, scale=.85), "#8A5418")
    heroine(p, "kaia", 590, 250, .8); twinkle(p, (1070, 330, 22), (930, 410, 14), (400, 120, 16))
