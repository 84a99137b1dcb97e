"""The places: each in layers far, middle and near, which may shift against each other. Arguments name the places to draw."""
import sys
from scenery import *

EVENING = ("#2B2B5E", "#4D4488", "#8C5A97", "#D97C86", "#F9B27B", "#FFDD9C")
WATER = ("#F3B288", "#B97797", "#6A578F", "#3C3D78", "#2A2C60")

LAYERS = []


def layer(place, name):
    def keep(painter):
        LAYERS.append((place, name, painter))
        return painter
    return keep


# Title: the harbour at dusk

@layer("title", "far")
def title_far(p):
    sky(p, *EVENING, height=640)
    glow(p, 1330, 590, 900, 420, "#FFE0A0", .75)
    p.circle(1330, 584, 66, fill="#FFF4D0")
    with p.group("clouds"):
        for x, y, w, h, depth, seed in ((1500, 200, 620, 70, .1, 3), (150, 150, 560, 60, .1, 8), (820, 330, 460, 46, .45, 4), (1620, 390, 640, 50, .6, 5), (300, 420, 520, 40, .6, 6), (1060, 470, 380, 26, .85, 7)):
            cloud(p, x, y, w, h, mix("#7058A2", "#E58F92", depth), mix("#E88F96", "#FFDDA6", depth), seed)
    with p.group("headlands"):
        ridge(p, 1500, 2500, 612, 150, "#C07A92", 2)
        ridge(p, 1820, 2700, 614, 190, "#8E608F", 5)
        ridge(p, -300, 620, 614, 210, "#A56A92", 9)
    sea(p, 608, HEIGHT, *WATER, sun=1330, calm=1.4)


@layer("title", "middle")
def title_middle(p):
    walls = ("#C98F7E", "#B9788A", "#8F78A8", "#D2A47E", "#A8839A")
    roofs = ("#A4505E", "#6B4A80", "#8C4A66", "#4F4A86")
    rng = Random(12)
    with p.group("town"):
        for row, (foot, start, end, size, haze) in enumerate(((470, -40, 330, 74, .42), (545, -40, 520, 88, .28), (625, -40, 690, 104, .12), (716, -60, 800, 124, 0))):
            ground = mix("#5F4A80", "#C97E8C", haze)
            p.path(f"M-10 {foot - 40}H{end - 60}Q{end + 40} {foot - 30} {end + 70} {foot + 100}H-10Z", fill=ground)
            x = start + rng.uniform(0, 30)
            while x < end - size * .6:
                width = size * rng.uniform(.8, 1.25)
                house(p, x, foot, width, size * rng.uniform(.85, 1.5), rng.choice(walls), rng.choice(roofs), rng.random(), haze=("#D98A8E", haze))
                x += width * rng.uniform(.98, 1.1)
    with p.group("quay-wall"):
        p.path("M-10 712H850L886 820H-10Z", fill="#51437A")
        p.path("M-10 712H850", stroke="#F0A989", stroke_width=5)
        masonry(p, 0, 718, 850, 104, "#51437A", 4, 26, .4)
    tower(p, 560, 560, 74, 250, "#B98A98", "#5B4688")
    lighthouse(p, 800, 716, 260, beam=1, reach=760)
    for x, w, c in ((120, 60, "#FFC46B"), (300, 40, "#FFC46B"), (470, 60, "#F7A86E"), (640, 50, "#FFC46B"), (790, 30, "#FFD88E")):
        reflection(p, x, 822, w, 140, c, x, .45)
    ship(p, 1800, 800, 1.12, turn=-1)
    reflection(p, 1800, 824, 520, 130, "#3A2C5C", 5, .55)
    ship(p, 1010, 690, .42, hull="#7A4E70", sail="#F6D2A8", turn=1)
    reflection(p, 1010, 700, 190, 60, "#5A3E74", 6, .5)


@layer("title", "near")
def title_near(p):
    stone = "#2E2A58"
    p.path("M-10 1000C500 960 900 975 1300 980C1800 985 2100 960 2410 985V1090H-10Z", fill=stone)
    p.path("M-10 1000C500 960 900 975 1300 980C1800 985 2100 960 2410 985", fill="none", stroke="#C97E7E", stroke_width=5)
    masonry(p, 0, 1010, 2400, 70, stone, 3, 34, .35)
    lamp_post(p, 420, 1010, 420)
    lamp_post(p, 2010, 1000, 380)
    barrel(p, 260, 1016, 1.1, "#5A3E5E"); barrel(p, 340, 1026, .95, "#64445E")
    crate(p, 2090, 1010, 130, 110, "#5E4260"); crate(p, 2200, 1014, 100, 80, "#543C5C")
    garland(p, -20, 120, 900, -30, 130, 6, .9)
    garland(p, 1500, -30, 2420, 130, 130, 6, .9)


# Lobby: the guild hall with its window on the sea

@layer("lobby", "far")
def lobby_far(p):
    sky(p, *EVENING, height=480)
    glow(p, 1290, 440, 700, 330, "#FFE0A0", .75)
    p.circle(1290, 424, 56, fill="#FFF4D0")
    for x, y, w, h, seed in ((790, 200, 400, 50, 3), (1230, 260, 400, 44, 5), (860, 340, 340, 28, 6)):
        cloud(p, x, y, w, h, "#B06E9C", "#FFC79C", seed)
    ridge(p, 1380, 2300, 454, 120, "#B8718F", 2)
    sea(p, 450, HEIGHT, *WATER, sun=1290, calm=1.6)
    lighthouse(p, 1510, 482, 190, beam=-1, reach=640)
    p.path("M1400 492C1440 464 1580 462 1640 492Z", fill="#6A4A80")
    ship(p, 960, 540, .46, hull="#6B4470", sail="#F6D2A8")
    reflection(p, 960, 552, 190, 60, "#5A3E74", 6, .5)


@layer("lobby", "middle")
def lobby_middle(p):
    wood, dark, shine = "#6A4560", "#43304F", "#F0A57C"
    arch = "M780 650V400A420 310 0 0 1 1620 400V650Z"
    p.path(f"M-10 -10H2410V780H-10Z{arch}", fill=fade(p, (0, "#4B3D74"), (60, "#6C5590"), (100, "#7A5C8E")), fill_rule="evenodd")
    with p.group("wainscot"):
        for left, right in ((-10, 770), (1630, 2410)):
            panels = range(left + 20, right - 120, 152)
            p.rect(left, 590, right - left, 190, fill=wood)
            p.path("".join(f"M{x} 628H{x + 122}V748H{x}Z" for x in panels), fill=darker(wood, .22))
            p.path("".join(f"M{x} 748H{x + 122}V632" for x in panels), fill="none", stroke=lighter(wood, .16), stroke_width=4)
            p.rect(left, 582, right - left, 18, fill=lighter(wood, .18))
        p.rect(-10, 764, 2420, 22, fill=dark)
    with p.group("window", fill="none"):
        p.path(arch, stroke=dark, stroke_width=44)
        p.path(arch, stroke=wood, stroke_width=30)
        for colour, width in ((dark, 16), (wood, 9)):
            p.path("M990 650V130M1410 650V130M1200 650V92M780 370H1620", stroke=colour, stroke_width=width)
        p.path("M797 650V400A403 293 0 0 1 1603 400V650", stroke=shine, stroke_width=5)
        p.path("M996 640V380M1206 640V380M1416 640V380M798 377H1602", stroke="#F6B98A", stroke_width=3)
    curtain(p, 790, 130, 118, 530, "#A04A66", -1)
    curtain(p, 1610, 130, 118, 530, "#A04A66", 1)
    with p.group("window-seat"):
        p.rect(740, 646, 920, 28, 6, fill=sunlit(wood))
        p.rect(760, 672, 880, 100, fill=darker(wood, .1))
        p.path("".join(f"M{x} 690H{x + 190}V758H{x}Z" for x in (784, 1000, 1216, 1430)), fill=darker(wood, .35))
        for x, colour in ((800, "#C9606A"), (916, "#4F8F96"), (1490, "#D9A25A")):
            p.path(f"M{x} 650C{x - 10} 616 {x} 600 {x + 20} 600H{x + 82}C{x + 102} 600 {x + 112} 618 {x + 102} 650Z", fill=colour)
            p.path(f"M{x + 76} 602C{x + 92} 612 {x + 96} 632 {x + 90} 650H{x + 102}C{x + 112} 618 {x + 102} 600 {x + 82} 600Z", fill=lighter(colour, .25))
    bookcase(p, 170, 770, 300, 560, "#75506A", 3)
    banner(p, 576, 150, 104, 300, "#3F6FA6", "anchor")
    banner(p, 1826, 150, 104, 300, "#7A4FA8", "lamp")
    banner(p, 2230, 150, 104, 300, "#A8525F", "swords")
    with p.group("notice-board"):
        p.rect(1950, 230, 176, 216, 6, fill="#B98660", stroke=dark, stroke_width=10)
        for x, y, w, h, c in ((1968, 250, 60, 74, PAPER), (2042, 248, 64, 50, "#F4D9A8"), (2040, 314, 66, 98, PAPER), (1970, 340, 56, 76, "#E9C6B4")):
            p.rect(x, y, w, h, 2, fill=c)
            dashes(p, [(x + 9, y + 18 + i * 13, w - 20) for i in range(int(h // 17))], stroke="#A48CA0", stroke_width=3)
            p.circle(x + w / 2, y + 5, 4, fill=CORAL)
    with p.group("floor"):
        boards(p, 782, "#4B3352", "#8A5C6C", 4, vanish=(1200, 420), size=170)
        light = fade(p, (0, "#FFC58A", .6), (100, "#FFB07A", 0))
        for a, b, c, d in ((800, 980, 900, 620), (1000, 1190, 1180, 940), (1215, 1400, 1460, 1215), (1425, 1600, 1790, 1500)):
            p.path(f"M{a} 786H{b}L{c} 1080H{d}Z", fill=light)
    with p.group("rug"):
        for rx, ry, colour in ((520, 98, "#7E3A58"), (496, 91, "#D39A62"), (476, 86, "#9C4462"), (330, 58, "#D39A62"), (316, 55, "#4A5C92"), (150, 26, "#D39A62"), (136, 23, "#9C4462")):
            p.ellipse(1180, 940, rx, ry, fill=colour)
        for i in range(18):
            a = 2 * pi * i / 18
            p.ellipse(1180 + 402 * cos(a), 940 + 71 * sin(a), 20, 7, fill="#E9B97A")
    with p.group("beams"):
        p.rect(-10, -10, 2420, 74, fill=dark)
        p.rect(-10, 54, 2420, 12, fill="#7A5066")


@layer("lobby", "near")
def lobby_near(p):
    for x, y, size in ((96, 130, 1.3), (2304, 130, 1.3)):
        lantern(p, x, y + 60, size, cord=y + 80)
    with p.group("table"):
        p.path("M-20 930H396V1090H-20Z", fill="#3A2748")
        p.path("M-20 846H368Q384 846 394 858L444 908H-20Z", fill="#8A5C6C")
        p.path("M-20 906H446V934H-20Z", fill="#5E3F58")
        p.path("M-20 908H446", stroke="#E5A079", stroke_width=5)
        p.path("M96 884L176 854L366 862L306 898Z", fill="#F1DDBB")
        p.path("M160 878L232 864M190 890L316 868M262 862L292 886", stroke="#B98A76", stroke_width=4)
        glow(p, 80, 800, 260, colour="#FFC766", strength=.7)
        p.path("M46 884H114L106 866H54Z", fill="#C99A52")
        p.path("M57 866V790A23 26 0 0 1 103 790V866Z", fill="#FFE2A0", stroke="#8A5A3E", stroke_width=7)
        p.path("M80 810C88 826 94 832 91 844A11 10 0 0 1 69 844C66 832 74 826 80 810Z", fill="#F09A3A")
        p.path("M52 786H108L93 760H67Z", fill="#C99A52")
    plant(p, 2290, 1090, 1.5, "#2F5F66", "#7A4560")


# Market: stalls under lanterns, the sea at the end of the street

@layer("market", "far")
def market_far(p):
    sky(p, *EVENING, height=700)
    glow(p, 1190, 600, 800, 400, "#FFE0A0", .7)
    p.circle(1190, 560, 52, fill="#FFF4D0")
    for x, y, w, h, seed in ((700, 170, 460, 54, 3), (1240, 280, 420, 48, 5), (900, 400, 320, 30, 6)):
        cloud(p, x, y, w, h, "#9A68A0", "#FFBE98", seed)
    sea(p, 600, HEIGHT, *WATER, sun=1190)
    ship(p, 1290, 640, .34, hull="#6B4470", sail="#F6D2A8", turn=-1)
    rng = Random(7)
    with p.group("street"):
        for i in range(5):
            width, foot = 150 - i * 13, 720 - i * 4
            for side in (-1, 1):
                x = 1200 + side * (760 - i * 118) - (width if side > 0 else 0) + (0 if side < 0 else width * .6)
                house(p, x - (0 if side > 0 else 30), foot, width, 400 - i * 44, rng.choice(("#C08A8A", "#A87C9A", "#C99A82")), rng.choice(("#8C4A66", "#5B4A86", "#A4505E")), rng.random(), haze=("#E59A8C", .16 + i * .1))


@layer("market", "middle")
def market_middle(p):
    ground(p, 700, "#4A3A6A", "#B07A88", 3, vanish=(1200, 560), size=230, rows=8)
    p.path("M1040 702H1330L1620 1080H800Z", fill=fade(p, (0, "#FFD09A", .6), (100, "#FFB98A", 0)))
    for x, w, h, wall, roof, seed in ((-60, 300, 560, "#8A6690", "#4F4280", 3), (230, 270, 470, "#9C6C80", "#7A4064", 6), (1930, 280, 480, "#94688C", "#4F4280", 8), (2200, 300, 570, "#8A6284", "#7A4064", 2)):
        house(p, x, 760, w, h, wall, roof, seed, lamps=.7, cell=92)
    stall(p, 520, 800, 350, "#3F8F96", "bread", 5, 300)
    stall(p, 1560, 800, 350, "#C9566A", "cloth", 8, 300)
    stall(p, 60, 880, 430, "#C9566A", "fruit", 3, 390)
    stall(p, 1930, 880, 430, "#5A6FB8", "fish", 4, 390)
    barrel(p, 930, 806, .72, "#8A5A5A"); barrel(p, 985, 816, .78, "#94604F")
    crate(p, 1460, 812, 78, 66); crate(p, 1474, 746, 56, 48, grounded=False)


@layer("market", "near")
def market_near(p):
    garland(p, -20, 90, 1210, 60, 170, 8, .95)
    garland(p, 1190, 60, 2420, 90, 170, 8, .95)
    with p.group("baskets"):
        for x, colour in ((70, "#F0A03C"), (2190, "#D9605F")):
            for row, n in enumerate((5, 4, 3)):
                for k in range(n):
                    p.circle(x + 75 + (k - (n - 1) / 2) * 36, 980 - row * 26, 21, fill=darker((colour, lighter(colour, .15))[(k + row) % 2], .28))
            p.path(f"M{x - 24} 980H{x + 174}L{x + 150} 1090H{x}Z", fill="#5E3E56")
            p.path(f"M{x - 20} 1000H{x + 170}M{x - 14} 1030H{x + 164}M{x - 8} 1060H{x + 158}", stroke="#7E5468", stroke_width=8)


# Training yard

@layer("yard", "far")
def yard_far(p):
    sky(p, "#4B4B8C", "#8A6BA6", "#E08E92", "#FBC08A", "#FFE2A8", height=660)
    glow(p, 1560, 500, 900, 420, "#FFE6B0", .7)
    p.circle(1560, 446, 56, fill="#FFF4D0")
    for x, y, w, h, seed in ((200, 210, 560, 70, 2), (980, 130, 620, 70, 3), (1500, 330, 560, 46, 5), (640, 380, 420, 36, 6)):
        cloud(p, x, y, w, h, "#B883AE", "#FFCBA0", seed)
    sea(p, 590, HEIGHT, *WATER, sun=1660)
    ridge(p, -200, 900, 600, 190, "#B5789A", 4)
    rng = Random(3)
    for i in range(9):
        house(p, 40 + i * 88, 610 - (i % 3) * 12, 84, 110 + rng.random() * 70, "#B98A9A", rng.choice(("#8C5A7A", "#6B5A92")), i + 3, haze=("#E59A94", .35))
    tower(p, 420, 600, 92, 300, "#B98A9A", "#6B5A92")
    tower(p, 250, 600, 66, 220, "#AD829A", "#8C5A7A", clock=False)


def dummy(p, x, foot, size=1):
    """A straw figure on a post."""
    with p.group("dummy", at=(x, foot), scale=size):
        p.ellipse(0, 2, 76, 12, fill="#4A3458", fill_opacity=.45)
        p.path("M-8 0V-250H8V0Z", fill="#7A5058")
        p.path("M-96 -196H96V-180H-96Z", fill="#8A5C5C")
        p.path("M-42 -214C-52 -160 -48 -110 -36 -84H36C48 -110 52 -160 42 -214Z", fill="#DDAE6A")
        p.path("M-42 -214C-52 -160 -48 -110 -36 -84H-12C-24 -120 -24 -170 -16 -214Z", fill="#A97A58")
        p.path("M-46 -176H47M-44 -124H44", stroke="#8A4A56", stroke_width=9)
        p.path("M-100 -206H-70V-170H-100ZM70 -206H100V-170H70Z", fill="#DDAE6A")
        p.circle(0, -246, 34, fill="#E5BA78")
        p.path("M-34 -246A34 34 0 0 0 0 -212A44 44 0 0 1 -14 -277A34 34 0 0 0 -34 -246Z", fill="#B08560")
        p.path("M-33 -238H33", stroke="#8A4A56", stroke_width=7)


def target(p, x, foot, size=1):
    """An archery target on three legs."""
    with p.group("target", at=(x, foot), scale=size):
        p.ellipse(0, 2, 90, 12, fill="#4A3458", fill_opacity=.45)
        p.path("M-20 -160L-66 0M20 -160L66 0M0 -160V-8", stroke="#7A5058", stroke_width=12)
        for r, colour in ((84, "#C99A62"), (76, "#F6E3C8"), (58, "#5C8FC4"), (40, "#D9605F"), (20, "#F6C95A")):
            p.ellipse(0, -150, r, r, fill=colour)
        p.path("M0 -234A84 84 0 0 0 0 -66A110 110 0 0 1 0 -234Z", fill="#5A3A6E", fill_opacity=.3)
        p.path("M12 -146L78 -186M-24 -170L40 -214", stroke="#6B4453", stroke_width=5)
        p.path("M78 -186l16 -2l-8 -12ZM40 -214l16 -2l-8 -12Z", fill=CORAL, stroke=CORAL, stroke_width=4)


@layer("yard", "middle")
def yard_middle(p):
    stone = "#87749E"
    with p.group("wall"):
        p.path("M-10 430H720V470H1270V510H2410V740H-10Z", fill=fade(p, (0, "#9A83A8"), (100, "#6E5C90")))
        for start, end, y in ((0, 720, 430), (720, 1270, 470), (1270, 2400, 510)):
            masonry(p, start, y + 16, end - start, 724 - y, stone, start, 42, .26)
            merlons = range(start + 14, end - 40, 92)
            p.path("".join(f"M{x} {y + 4}V{y - 36}H{x + 54}V{y + 4}Z" for x in merlons), fill="#9A83A8")
            p.path(f"M{start} {y}" + "".join(f"H{x}M{x} {y - 36}H{x + 52}V{y}" for x in merlons) + f"H{end}", fill="none", stroke="#F2B796", stroke_width=5)
    with p.group("gate"):
        p.path("M900 740V590A110 110 0 0 1 1120 590V740Z", fill="#5A4478", stroke="#B79CB4", stroke_width=22)
        p.path("M914 740V592A96 96 0 0 1 1106 592V740Z", fill="#7A5266")
        p.path("M950 512V740M1010 496V740M1070 512V740M914 610H1106M914 690H1106", stroke="#523754", stroke_width=6)
        p.path("M1010 496V740", stroke="#3F2B48", stroke_width=8)
    for x, colour, sign in ((90, "#3F6FA6", "anchor"), (396, "#A8525F", "swords"), (1460, "#7A4FA8", "lamp"), (2240, "#3F8F80", "anchor")):
        banner(p, x, 500 if x < 700 else 548, 84, 170, colour, sign)
    ground(p, 736, "#8A6076", "#E0AC8A", 6, vanish=(1200, 520), size=420, rows=5, share=.3, joint=.0)
    p.ellipse(1200, 930, 620, 104, fill="#F3C9A0", fill_opacity=.28)
    p.ellipse(1200, 930, 620, 104, fill="none", stroke="#FFE0B8", stroke_opacity=.6, stroke_width=7)
    rng = Random(5)
    dashes(p, [(rng.uniform(0, 2400), rng.uniform(770, 1070), rng.uniform(8, 30)) for _ in range(90)], stroke="#7A506C", stroke_opacity=.4, stroke_width=5)
    with p.group("rack"):
        p.path("M640 800V640M860 800V640", stroke="#6B4453", stroke_width=16)
        p.path("M626 672H874M626 752H874", stroke="#8A5C5C", stroke_width=13)
        for x, tip in ((670, 590), (715, 606), (760, 580), (805, 604), (845, 594)):
            p.path(f"M{x} 786V{tip + 50}", stroke="#A97A58", stroke_width=8)
            p.path(f"M{x - 8} {tip + 54}V{tip + 12}L{x} {tip - 8}L{x + 8} {tip + 12}V{tip + 54}Z", fill="#D7DCEC")
            p.path(f"M{x - 14} {tip + 56}H{x + 14}", stroke="#C99A52", stroke_width=7)
    dummy(p, 270, 836, 1.08); dummy(p, 516, 800, .88)
    target(p, 1640, 800, .95); target(p, 1860, 826, 1.1)
    barrel(p, 2060, 830, 1)
    with p.group("arrows"):
        for x in (2038, 2052, 2068, 2082):
            p.path(f"M{x} 736L{x + (x - 2060) * .4:.0f} 660", stroke="#6B4453", stroke_width=5)
            p.path(f"M{x + (x - 2060) * .4 - 7:.0f} 676V650L{x + (x - 2060) * .4:.0f} 642L{x + (x - 2060) * .4 + 7:.0f} 650V676Z", fill=CORAL)
    barrel(p, 2060, 830, 1)


@layer("yard", "near")
def yard_near(p):
    with p.group("fence", stroke_linecap="round"):
        for x0, x1 in ((-20, 430), (1980, 2420)):
            p.path(f"M{x0} 980H{x1}M{x0} 1040H{x1}", stroke="#4A3050", stroke_width=24)
            p.path(f"M{x0} 972H{x1}M{x0} 1032H{x1}", stroke="#A86C6C", stroke_width=5)
            for x in range(x0 + 40, x1, 150):
                p.path(f"M{x} 930V1100", stroke="#3E2846", stroke_width=34)
                p.path(f"M{x + 13} 930V1100", stroke="#B5766E", stroke_width=5)
    garland(p, -20, 60, 760, -40, 110, 5, .85, light=False)
    garland(p, 1640, -40, 2420, 60, 110, 5, .85, light=False)


# Battle lanes: the ground begins at the lower third and stays plain, so that figures stand out

@layer("quay", "far")
def quay_far(p):
    sky(p, *EVENING, height=600)
    glow(p, 900, 540, 900, 420, "#FFE0A0", .75)
    p.circle(900, 528, 60, fill="#FFF4D0")
    for x, y, w, h, seed in ((240, 160, 560, 66, 2), (1180, 120, 640, 70, 3), (1500, 300, 620, 50, 5), (560, 330, 420, 36, 6)):
        cloud(p, x, y, w, h, "#8E62A0", "#FFBE98", seed)
    ridge(p, -200, 640, 566, 130, "#B5718F", 4)
    ridge(p, 1500, 2600, 566, 170, "#A86A92", 7)
    sea(p, 562, HEIGHT, *WATER, sun=900, calm=1.2)
    ship(p, 1230, 640, .5, hull="#7A4E70", sail="#F6D2A8")
    reflection(p, 1230, 654, 230, 50, "#5A3E74", 3, .5)


@layer("quay", "middle")
def quay_middle(p):
    for x, w, h, wall, roof, seed in ((-40, 250, 330, "#94688C", "#4F4280", 3), (222, 220, 270, "#A87884", "#7A4064", 14), (2170, 270, 340, "#8A6690", "#7A4064", 8), (1960, 200, 260, "#A07488", "#4F4280", 21)):
        house(p, x, 712, w, h, wall, roof, seed, lamps=.7, cell=74)
    with p.group("crane"):
        wood, dark, light = "#7A5064", "#47304F", "#E59C80"
        p.path("M1674 712V696H1846V712Z", fill=dark)
        p.path("M1690 698L1716 470H1804L1830 698Z", fill=wood)
        p.path("M1690 698L1716 470H1740L1722 698Z", fill=darker(wood, .3))
        p.path("M1704 640L1812 560M1816 640L1708 560", stroke=dark, stroke_width=9)
        p.path("M1700 402L1486 214", stroke=dark, stroke_width=24, stroke_linecap="round")
        p.path("M1700 394L1486 206", stroke=light, stroke_width=5, stroke_linecap="round")
        p.path("M1480 206L1760 318", stroke=dark, stroke_width=5)
        p.rect(1690, 372, 140, 104, 4, fill=wood)
        p.rect(1690, 372, 30, 104, fill=darker(wood, .3))
        window(p, 1742, 394, 42, 56, "#FFD27A", dark)
        p.path("M1670 380L1760 300L1850 380Z", fill="#5B4688")
        p.path("M1760 300L1850 380H1826Z", fill="#B08AA6")
        p.path("M1486 216V452", stroke=dark, stroke_width=5)
        p.path("M1486 452L1446 486M1486 452L1528 486", stroke=dark, stroke_width=5)
        crate(p, 1442, 562, 90, 76, grounded=False)
    ground(p, 708, "#4E3D70", "#C08C92", 8, vanish=(1200, 470), size=300, rows=6, share=.35, joint=.08)
    p.path("M-10 706H2410V716H-10Z", fill="#F6BE9A")
    p.path("M620 716H1180L1480 1080H300Z", fill=fade(p, (0, "#FFD09A", .5), (100, "#FFB98A", 0)))
    with p.group("bollards"):
        for x in (560, 1060, 1560):
            p.ellipse(x, 748, 40, 9, fill="#3A2C56", fill_opacity=.5)
            p.path(f"M{x - 20} 746V700H{x + 20}V746Z", fill="#43365E")
            p.path(f"M{x + 13} 746V700", stroke="#E59C86", stroke_width=5)
            p.rect(x - 30, 682, 60, 22, 10, fill="#54456E")
            p.path(f"M{x - 18} 685H{x + 20}", stroke="#F2B08E", stroke_width=4)
    p.path("M578 724C720 790 900 780 1042 724M1078 724C1240 784 1400 780 1542 724", fill="none", stroke="#8A6A6E", stroke_width=8)
    barrel(p, 120, 780, .9); barrel(p, 205, 792, .95, "#94604F")
    crate(p, 2060, 786, 118, 98); crate(p, 2188, 796, 96, 78); crate(p, 2092, 690, 76, 62, grounded=False)


@layer("quay", "near")
def quay_near(p):
    garland(p, -20, 70, 820, -40, 120, 6, .9)
    garland(p, 1580, -40, 2420, 70, 120, 6, .9)
    with p.group("ropes", fill="none", stroke_linecap="round"):
        for x in (110, 2290):
            for rx, y in ((120, 1062), (104, 1040), (84, 1020)):
                p.ellipse(x, y, rx, rx * .26, stroke="#33264A", stroke_width=26)
                p.ellipse(x, y, rx, rx * .26, stroke="#7A5866", stroke_width=15)


@layer("rocks", "far")
def rocks_far(p):
    sky(p, "#1F2450", "#33407A", "#5A6FA6", "#9A97BC", "#E7B7B0", height=600)
    stars(p, 0, 2400, 300, 46, 4)
    glow(p, 620, 230, 520, colour="#E9F2FF", strength=.55)
    p.circle(620, 230, 66, fill="#FBF6E4")
    p.path("M642 196a13 13 0 1 0 1 0ZM600 236a9 9 0 1 0 1 0ZM640 252a7 7 0 1 0 1 0Z", fill="#E6DFD6")
    for x, y, w, h, seed in ((60, 330, 640, 66, 2), (860, 200, 540, 60, 3), (1700, 360, 640, 60, 5), (980, 440, 520, 40, 6)):
        cloud(p, x, y, w, h, "#56689E", "#C9A9BE", seed)
    ridge(p, -300, 520, 574, 110, "#7A83AE", 4)
    sea(p, 570, HEIGHT, "#A9A6C4", "#5E86AE", "#3B5E94", "#2C3F74", sun=620, glitter="#F3F1E4", calm=1.6)


@layer("rocks", "middle")
def rocks_middle(p):
    stone, light = "#56568A", "#C9BFD6"
    lighthouse(p, 1710, 476, 360, wall="#EADFE0", band="#D9605F", shade="#6A6A9C", beam=-1, reach=1300, light="#DDE9FF")
    with p.group("headland"):
        for x, foot, w, h, seed in ((1820, 730, 620, 330, 6), (1440, 730, 560, 300, 3), (1300, 730, 260, 130, 8), (2150, 740, 420, 250, 9)):
            rock(p, x, foot, w, h, stone, light, seed)
        for x, foot, w, h, seed in ((-160, 735, 460, 260, 2), (190, 735, 280, 130, 5)):
            rock(p, x, foot, w, h, mix(stone, NIGHT, .1), light, seed)
    with p.group("surf", fill="none", stroke="#E6EDF6", stroke_linecap="round"):
        rng = Random(11)
        for opacity, y, width in ((.45, 706, 5), (.9, 722, 9)):
            dashes(p, [(x + rng.uniform(-20, 20), y + rng.uniform(-4, 4), rng.uniform(50, 150)) for x in range(-20, 2400, 120)], stroke_opacity=opacity, stroke_width=width)
    with p.group("shelf"):
        p.path("M-10 730C300 712 520 736 820 726S1400 716 1700 730S2200 716 2410 728V1090H-10Z", fill=fade(p, (0, "#9A92B8"), (40, "#746E9E"), (100, "#3D3C70")))
        p.path("M-10 730C300 712 520 736 820 726S1400 716 1700 730S2200 716 2410 728", fill="none", stroke="#DCD3E2", stroke_width=6)
        rng, cracks = Random(9), ""
        for _ in range(16):
            x, y = rng.uniform(0, 2350), 760 + 300 * rng.random()
            reach = (y - 620) * .45
            cracks += f"M{x:.0f} {y:.0f}l{reach * .5:.0f} {rng.uniform(-6, 10):.0f}l{reach * .3:.0f} {rng.uniform(6, 20):.0f}l{reach * .5:.0f} {rng.uniform(-8, 6):.0f}"
        p.path(cracks, fill="none", stroke="#39376A", stroke_opacity=.5, stroke_width=4, stroke_linejoin="round")
        for x, y, rx, ry in ((420, 960, 210, 30), (1500, 1010, 260, 34), (1980, 850, 150, 18), (960, 800, 130, 13)):
            p.ellipse(x, y - 3, rx + 10, ry + 6, fill="#C9C0D8", fill_opacity=.5)
            p.ellipse(x, y, rx, ry, fill=fade(p, (0, "#4E76A6"), (100, "#A9B8D6")))
            dashes(p, [(x - rx * .5, y - ry * .2, rx * .5), (x - rx * .1, y + ry * .35, rx * .6)], stroke="#E3EAF6", stroke_opacity=.7, stroke_width=4)


@layer("rocks", "near")
def rocks_near(p):
    for x, foot, w, h, seed in ((-120, 1100, 380, 190, 3), (160, 1100, 220, 90, 6), (2150, 1100, 400, 200, 5), (2010, 1100, 210, 80, 8)):
        rock(p, x, foot, w, h, "#2C2A58", "#8A84B4", seed)
    with p.group("grass", fill="none", stroke_linecap="round"):
        for x, y, side in ((120, 930, 1), (2300, 920, -1)):
            for i in range(9):
                p.path(f"M{x + i * 11} {y + abs(i - 4) * 7}q{side * 6} -50 {side * (18 + i * 5)} {-74 + abs(i - 4) * 9}", stroke=("#2E5560", "#437A78")[i % 2], stroke_width=7)


@layer("tunnels", "far")
def tunnels_far(p):
    p.rect(0, 0, WIDTH, HEIGHT, fill="#3A2F5C")
    sky(p, "#4D4488", "#C9738C", "#F9B27B", "#FFDD9C", height=620)
    glow(p, 1200, 570, 420, 300, "#FFE6B0", .9)
    p.circle(1200, 552, 44, fill="#FFF4D0")
    sea(p, 600, HEIGHT, *WATER[:4], sun=1200)
    ship(p, 1270, 640, .24, hull="#6B4470", sail="#F6D2A8", turn=-1)
    for half, colour in ((210, "#A8748C"), (290, "#835C84"), (390, "#5F4674")):
        middle, spring = 1200, 470
        p.path(f"M-10 -10H2410V760H{middle + half}V{spring}A{half} {half} 0 0 0 {middle - half} {spring}V760H-10Z", fill=colour)
        ring = "".join(f"M{middle - cos(pi * i / 17) * half:.0f} {spring - sin(pi * i / 17) * half:.0f}L{middle - cos(pi * i / 17) * (half + 44):.0f} {spring - sin(pi * i / 17) * (half + 44):.0f}" for i in range(18))
        p.path(ring + "".join(f"M{middle - half} {y}h-44M{middle + half} {y}h44" for y in range(spring + half * 3 // 17, 760, half * 3 // 17)), stroke=darker(colour, .28), stroke_width=4)
        p.path(f"M{middle - half} 760V{spring}A{half} {half} 0 0 1 {middle + half} {spring}V760", fill="none", stroke=sunlit(colour), stroke_width=7)
    

@layer("tunnels", "middle")
def tunnels_middle(p):
    wall = fade(p, (0, "#3B2E5C"), (100, "#5A4474"))
    with p.group("vault"):
        p.path("M-10 -10H2410V760H1760V440A560 420 0 0 0 640 440V760H-10Z", fill=wall)
        masonry(p, 0, 120, 560, 600, "#4E3C6A", 7, 58, .3)
        masonry(p, 1850, 120, 550, 600, "#4E3C6A", 8, 58, .3)
        ring = "M640 760V440A560 420 0 0 1 1760 440V760"
        p.path(ring, fill="none", stroke="#86668C", stroke_width=70)
        joints = "".join(f"M{1200 - cos(pi * i / 21) * 526:.0f} {440 - sin(pi * i / 21) * 386:.0f}L{1200 - cos(pi * i / 21) * 594:.0f} {440 - sin(pi * i / 21) * 454:.0f}" for i in range(22))
        p.path(joints + "".join(f"M605 {y}H675M1725 {y}H1795" for y in range(510, 760, 68)), stroke="#5A4270", stroke_width=5)
        p.path("M676 760V440A524 384 0 0 1 1724 440V760", fill="none", stroke="#E5A07C", stroke_width=6)
    ground(p, 752, "#33284F", "#8E6880", 5, vanish=(1200, 560), size=260, rows=6, share=.42, joint=.12)
    p.path("M950 754H1450L1760 1080H640Z", fill=fade(p, (0, "#FFC98E", .55), (100, "#FFB07A", 0)))
    with p.group("wall-lamps"):
        for x in (330, 2070):
            glow(p, x, 380, 420, colour="#FFB95A", strength=.6)
            p.path(f"M{x - 62} 290V372M{x - 62} 308H{x}V334M{x - 62} 352L{x - 22} 310", fill="none", stroke="#2A2145", stroke_width=10, stroke_linecap="round", stroke_linejoin="round")
            p.path(f"M{x - 24} 350H{x + 24}L{x + 30} 424H{x - 30}Z", fill="#FFE3A0", stroke="#2A2145", stroke_width=8)
            p.path(f"M{x} 372C{x + 10} 388 {x + 16} 396 {x + 13} 408A13 11 0 0 1 {x - 13} 408C{x - 16} 396 {x - 10} 388 {x} 372Z", fill="#F09A3A")
            p.path(f"M{x - 34} 350H{x + 34}L{x + 14} 328H{x - 14}Z", fill="#2A2145")
    glow(p, 330, 800, 420, 70, "#FFB95A", .4)
    glow(p, 2070, 800, 420, 70, "#FFB95A", .4)
    barrel(p, 150, 806, 1.05); barrel(p, 246, 820, 1, "#94604F")
    crate(p, 470, 800, 104, 86)
    crate(p, 2160, 812, 130, 108); crate(p, 2190, 704, 84, 68, grounded=False)


@layer("tunnels", "near")
def tunnels_near(p):
    dark = "#1F1A3E"
    p.path("M-10 -10H2410V150C2330 130 2300 70 2180 60C2060 48 2010 20 1900 16C1500 0 900 0 520 14C400 20 330 52 220 62C110 74 70 130 -10 156Z", fill=dark)
    with p.group("chains", fill="none", stroke="#3A3162", stroke_width=8):
        for x, links in ((150, 7), (2260, 6)):
            for i in range(links):
                p.ellipse(x, 80 + i * 36, 9 if i % 2 else 4, 20)
    for x, foot, w, h, seed in ((-130, 1100, 360, 130, 3), (2180, 1100, 380, 140, 5)):
        rock(p, x, foot, w, h, dark, "#6A5A8E", seed)


# Story room: a guild's study at night, calm where the text stands

@layer("room", "far")
def room_far(p):
    sky(p, "#1B1F4A", "#2F3B78", "#5B6BA8", "#A8A0C4", height=560)
    stars(p, 1000, 2200, 360, 60, 2)
    glow(p, 1690, 220, 360, colour="#E9F2FF", strength=.6)
    p.circle(1690, 220, 54, fill="#FBF6E4")
    cloud(p, 1420, 380, 360, 40, "#5A6AA4", "#B9AFCF", 4)
    sea(p, 470, HEIGHT, "#9AA3C8", "#4F6CA4", "#2C3F74", sun=1690, glitter="#F3F1E4")
    ship(p, 1480, 520, .3, hull="#3A3565", sail="#B9B4D0")


@layer("room", "middle")
def room_middle(p):
    wood, dark = "#7A5060", "#3E2A48"
    hole = "M1360 560V300A220 190 0 0 1 1800 300V560Z"
    p.path(f"M-10 -10H2410V760H-10Z{hole}", fill=fade(p, (0, "#3F3564"), (55, "#5E4A7C"), (100, "#6E527C")), fill_rule="evenodd")
    with p.group("wallpaper", fill="#FFFFFF", fill_opacity=.05):
        p.path("".join(f"M{x} -10h70v620h-70Z" for x in range(20, 2400, 140) if not 1250 < x < 1830))
    glow(p, 820, 470, 760, 520, "#FFB85C", .5)
    with p.group("wainscot"):
        for left, right in ((-10, 1330), (1830, 2410)):
            p.rect(left, 600, right - left, 160, fill=wood)
            p.path("".join(f"M{x} 636H{x + 150}V730H{x}Z" for x in range(left + 24, right - 140, 184)), fill=darker(wood, .25))
            p.rect(left, 590, right - left, 18, fill=lighter(wood, .2))
        p.rect(1330, 576, 500, 184, fill=wood)
        p.rect(-10, 744, 2420, 22, fill=dark)
    with p.group("window", fill="none"):
        p.path(hole, stroke=dark, stroke_width=40)
        p.path(hole, stroke=wood, stroke_width=26)
        for colour, width in ((dark, 14), (wood, 8)):
            p.path("M1580 560V110M1360 330H1800", stroke=colour, stroke_width=width)
        p.path("M1376 560V300A204 174 0 0 1 1784 300V560", stroke="#B9B6DA", stroke_width=4)
        p.path("M1310 572H1850", stroke=lighter(wood, .25), stroke_width=26)
    curtain(p, 1366, 110, 110, 480, "#4A5C92", -1)
    curtain(p, 1794, 110, 110, 480, "#4A5C92", 1)
    bookcase(p, 230, 752, 320, 590, "#7E5464", 12)
    bookcase(p, 1990, 752, 300, 590, "#6E4A64", 30)
    with p.group("framed-chart"):
        p.rect(640, 170, 250, 180, 4, fill="#EBD6B2", stroke="#B07A4A", stroke_width=14)
        p.path("M660 300C700 250 720 280 750 240C780 204 800 250 870 220V336H660Z", fill="#9DB9BE")
        p.path("M690 220L760 270L830 246", fill="none", stroke="#B5645A", stroke_width=4)
        p.path("M822 238L838 254M838 238L822 254", stroke="#B5645A", stroke_width=5)
    boards(p, 764, "#40294A", "#8A5A62", 8, vanish=(1200, 400), size=180)
    glow(p, 860, 830, 620, 110, "#FFB85C", .45)
    with p.group("rug"):
        for rx, ry, colour in ((560, 92, "#34406E"), (536, 86, "#C99A62"), (516, 81, "#4A5C92"), (360, 54, "#C99A62"), (346, 51, "#3F4C80")):
            p.ellipse(1200, 950, rx, ry, fill=colour)
    with p.group("desk"):
        p.path("M640 640H1120V800H1090V700H670V800H640Z", fill=darker(wood, .3))
        p.rect(650, 640, 150, 150, 4, fill=darker(wood, .12))
        p.path("M664 662H786V706H664ZM664 720H786V764H664Z", fill=darker(wood, .3))
        p.path("M716 684H734M716 742H734", stroke="#D9B26A", stroke_width=7, stroke_linecap="round")
        p.rect(620, 616, 520, 26, 6, fill=lighter(wood, .14))
        p.path("M626 619H1134", stroke="#FFCB8E", stroke_width=5, stroke_linecap="round")
        books(p, 660, 616, 130, 74, 5)
        p.path("M1084 616V590H1110V616Z", fill="#4A5C92")
        p.path("M1098 592L1126 536C1112 540 1096 560 1098 592Z", fill=PAPER)
    with p.group("desk-lamp"):
        glow(p, 858, 540, 260, colour="#FFD27A", strength=.8)
        p.path("M830 616H886L874 600H842Z", fill="#C99A52")
        p.path("M858 604V540", stroke="#C99A52", stroke_width=10)
        p.path("M812 552L836 492H880L904 552Z", fill="#FFE3A0")
        p.path("M812 552L836 492H848L834 552Z", fill="#F2B860")
    with p.group("chair"):
        p.path("M930 800V560A60 50 0 0 1 1050 560V800H1030V720H950V800Z", fill="#5E3B50")
        p.path("M950 700V566A40 34 0 0 1 1030 566V700Z", fill="#A04A5E")
        p.path("M1020 700V566A40 34 0 0 0 1002 538A44 40 0 0 1 1030 566V700Z", fill="#7A3850")
        p.path("M934 560A56 46 0 0 1 1046 560", fill="none", stroke="#D98E7C", stroke_width=5)


@layer("room", "near")
def room_near(p):
    lantern(p, 1180, 60, 1.1, cord=80)
    curtain(p, 170, -20, 190, 1120, "#43305A", -1)
    curtain(p, 2230, -20, 190, 1120, "#43305A", 1)


wanted = sys.argv[1:]
for place, name, painter in LAYERS:
    if not wanted or place in wanted:
        picture = Picture(WIDTH, HEIGHT)
        painter(picture)
        picture.save(f"packages/bg/picture/{place}-{name}.svg")
