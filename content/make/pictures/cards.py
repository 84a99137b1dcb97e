"""Frames and backgrounds for cards of rarity 1 to 6; the window in a frame is open."""
from outline import *

WIDTH, HEIGHT = 240, 320


def rounded(x, y, width, height, r):
    return (f"M{x + r} {y}H{x + width - r}A{r} {r} 0 0 1 {x + width} {y + r}V{y + height - r}A{r} {r} 0 0 1 {x + width - r} {y + height}"
            f"H{x + r}A{r} {r} 0 0 1 {x} {y + height - r}V{y + r}A{r} {r} 0 0 1 {x + r} {y}Z")


def back(rank, colour):
    p = Picture(WIDTH, HEIGHT)
    sky = p.gradient("sky", (0, darker(colour, .6)), (55, darker(colour, .2)), (100, lighter(colour, .45)))
    p.rect(6, 6, 228, 308, 20, fill=sky)
    with p.group("rays", fill=lighter(colour, .5), fill_opacity=.16):
        for left, right in ((8, 40), (84, 112), (150, 176), (206, 232)):
            p.path(f"M120 306L{left} 12H{right}Z")
    p.save(f"shipped/interface/atlas/cards/back-{rank}.svg")


def metalwork(p, rank, colour):
    metal = p.gradient("metal", (0, lighter(colour, .45)), (30, colour), (75, colour), (100, darker(colour, .4)))
    outer, inner = rounded(4, 4, 232, 312, 22), rounded(18, 18, 204, 284, 12)
    p.path(outer + inner, fill=metal, fill_rule="evenodd")
    if rank >= 5:
        p.path(rounded(11, 11, 218, 298, 17), fill="none", stroke="#FFE3A1", stroke_width=4)
    p.path(inner, fill="none", stroke=INK, stroke_width=4)
    p.path(outer, fill="none", stroke=INK, stroke_width=5)
    if rank >= 3:
        with p.group("corners", fill=GOLD if rank >= 5 else lighter(colour, .3), stroke=INK, stroke_width=4, stroke_linejoin="round"):
            for x, y, right, down in ((3, 3, 1, 1), (237, 3, -1, 1), (3, 317, 1, -1), (237, 317, -1, -1)):
                with p.group(at=(x, y), scale=(right, down)):
                    p.path("M0 20C0 8 8 0 20 0H54C48 10 40 16 28 18L18 28C16 40 10 48 0 54Z")
                    if rank >= 4: p.circle(15, 15, 5, fill=PAPER, stroke_width=3)
    if rank >= 4:
        with p.group("crest", stroke=INK, stroke_width=4, stroke_linejoin="round"):
            if rank == 6:
                p.path("M70 4C84 20 98 24 120 24C142 24 156 20 170 4C160 6 150 4 142 2H98C90 4 80 6 70 4Z", fill=GOLD)
            p.path("M120 2L136 16L120 34L104 16Z", fill=lighter(colour, .55))
            p.path("M120 34L136 16H120Z", fill=colour, stroke="none")
            p.path("M120 2L136 16L120 34L104 16Z", fill="none")


def frame(rank, colour):
    p = Picture(WIDTH, HEIGHT)
    metalwork(p, rank, colour)
    with p.group("stars", stroke=INK, stroke_linejoin="round"):
        half = 15 * rank + 14
        p.path(f"M{120 - half} 280H{120 + half}L{132 + half} 298L{120 + half} 316H{120 - half}L{108 - half} 298Z", fill=DUSK, stroke_width=4)
        for i in range(rank):
            p.path(star(120 + 30 * (i - (rank - 1) / 2), 299, 16, .5), fill=LANTERN, stroke_width=3)
    p.save(f"shipped/interface/atlas/cards/frame-{rank}.svg")


def artwork(rank, colour):
    """Around her artwork, which keeps it at every rank."""
    scale = 2.6
    p = Picture(round(WIDTH * scale), round(HEIGHT * scale))
    with p.group(scale=scale):
        metalwork(p, rank, colour)
    p.save(f"packages/cards/picture/frame-{rank}.svg")


for rank, colour in enumerate(RARITY, 1):
    back(rank, colour)
    frame(rank, colour)
    if rank in (4, 5): artwork(rank, colour)
