"""Frames, buttons, bars and switches; interface/atlas/parts/slices.json says where each may be stretched."""
import json
from svg import *

SLICES = {}  # picture: left, top, right, bottom margin that keeps its size

SHADE = "#D8C29B"      # the lower edge of paper
RULE = "#C9AE80"       # brass lines on paper
QUIET = "#F1E6D1"      # what cannot be used now


def part(name, width, height, *margins):
    """A decorator: draws one picture into interface/parts and notes its margins."""
    def draw(painter):
        picture = Picture(width, height)
        painter(picture)
        picture.save(f"shipped/interface/atlas/parts/{name}.svg")
        if margins:
            SLICES[name] = list(margins if len(margins) == 4 else margins * (4 // len(margins)))
        return painter
    return draw


def block(p, x, y, width, height, r, fill, lip=8, glint=4, light=None, shade=None, line=INK):
    """A body with a soft highlight above, a flat shade below and an outline."""
    p.rect(x, y, width, height, r, fill=shade or darker(fill))
    p.rect(x, y, width, height - lip, r, fill=light or lighter(fill))
    p.rect(x, y + glint, width, height - lip - glint, r, fill=fill)
    p.rect(x, y, width, height, r, fill="none", stroke=line, stroke_width=4)


def paper(p, x, y, width, height, r=24, **more):
    block(p, x, y, width, height, r, PAPER, light="#FFFFFF", shade=SHADE, **more)


def chart_rule(p, x, y, width, height, notch=14, **paint):
    """The thin line with hollow corners that frames a sea chart."""
    right, low, n = x + width, y + height, notch
    p.path(f"M{x + n} {y}H{right - n}A{n} {n} 0 0 0 {right} {y + n}V{low - n}A{n} {n} 0 0 0 {right - n} {low}"
           f"H{x + n}A{n} {n} 0 0 0 {x} {low - n}V{y + n}A{n} {n} 0 0 0 {x + n} {y}Z",
           fill="none", stroke=paint.get("stroke", RULE), stroke_width=paint.get("width", 3))


# Frames

@part("panel", 128, 128, 48)
def panel(p):
    paper(p, 2, 2, 124, 124)
    chart_rule(p, 15, 15, 98, 94)


@part("panel-dusk", 128, 128, 48)
def panel_dusk(p):
    block(p, 2, 2, 124, 124, 24, DUSK, light=SLATE, shade=DEEP_DUSK)
    chart_rule(p, 15, 15, 98, 94, stroke="#6A628F")


@part("header", 160, 96, 56, 40)
def header(p):
    block(p, 2, 2, 156, 92, 24, DUSK, light=SLATE, shade=DEEP_DUSK)
    for x in (28, 132):
        p.path(f"M{x} 34L{x + 9} 46L{x} 58L{x - 9} 46Z", fill=BRASS, stroke=INK, stroke_width=3)


@part("dialog", 272, 224, 120, 136, 120, 56)
def dialog(p):
    paper(p, 2, 2, 268, 220)
    chart_rule(p, 15, 109, 242, 96)
    with p.group("title-band"):
        p.path("M2 26A24 24 0 0 1 26 2H246A24 24 0 0 1 270 26V96H2Z", fill=SLATE)
        p.path("M2 30A24 24 0 0 1 26 6H246A24 24 0 0 1 270 30V96H2Z", fill=DUSK)
        p.rect(2, 88, 268, 8, fill=DEEP_DUSK)
        p.path("M2 96H270", stroke=INK, stroke_width=4)
        # Clear of a round button at the corner.
        for x in (104, 168):
            p.path(f"M{x} 36L{x + 9} 48L{x} 60L{x - 9} 48Z", fill=BRASS, stroke=INK, stroke_width=3)
    p.rect(2, 2, 268, 220, 24, fill="none", stroke=INK, stroke_width=4)


@part("row", 96, 96, 32)
def row(p):
    block(p, 2, 2, 92, 92, 20, "#FFFCF5", lip=6, light="#FFFFFF", shade=SAND, line=RULE)


@part("row-disabled", 96, 96, 32)
def row_disabled(p):
    p.rect(2, 2, 92, 92, 20, fill=QUIET, stroke=RULE, stroke_width=4)


@part("row-chosen", 96, 96, 32)
def row_chosen(p):
    block(p, 3, 3, 90, 90, 20, "#FFF1CE", lip=6, light="#FFFFFF", shade="#F0CF86", line=INK)


@part("cell", 160, 208, 40)
def cell(p):
    back = p.gradient("evening", (0, "#8C86B5"), (100, "#4A4478"))
    p.rect(2, 2, 156, 204, 20, fill=SHADE)
    p.rect(2, 2, 156, 196, 20, fill=PAPER)
    p.rect(12, 12, 136, 180, 12, fill=back, stroke=INK, stroke_width=3)
    p.rect(2, 2, 156, 204, 20, fill="none", stroke=INK, stroke_width=4)


@part("slot", 112, 112, 32)
def slot(p):
    p.rect(2, 2, 108, 108, 20, fill="#D9C7A4")
    p.rect(2, 8, 108, 102, 20, fill=QUIET)
    p.rect(2, 2, 108, 108, 20, fill="none", stroke=RULE, stroke_width=4)


# Buttons: main, plain and back, each normal, pressed and disabled

WEIGHTS = {"main": (LANTERN, "#FFE3A1", "#C98A2B"), "plain": (PAPER, "#FFFFFF", SHADE), "back": (DUSK, "#6F6A9C", "#2A2650")}
IDLE = {"main": (QUIET, SLATE), "plain": (QUIET, SLATE), "back": ("#57527F", "#45406C")}

for weight, (fill, light, shade) in WEIGHTS.items():
    @part(f"button-{weight}", 128, 104, 40, 44)
    def normal(p): block(p, 2, 2, 124, 100, 24, fill, lip=10, light=light, shade=shade)

    @part(f"button-{weight}-pressed", 128, 104, 40, 44)
    def pressed(p): block(p, 2, 8, 124, 94, 24, mix(fill, shade, .3), lip=4, light=shade, shade=shade)

    @part(f"button-{weight}-disabled", 128, 104, 40, 44)
    def disabled(p):
        face, line = IDLE[weight]
        p.rect(2, 2, 124, 100, 24, fill=face, stroke=line, stroke_width=4)


@part("button-round", 112, 112)
def button_round(p):
    block(p, 4, 4, 104, 104, 52, PAPER, lip=9, light="#FFFFFF", shade=SHADE)


@part("button-round-pressed", 112, 112)
def button_round_pressed(p):
    block(p, 4, 10, 104, 98, 49, mix(PAPER, SHADE, .3), lip=4, light=SHADE, shade=SHADE)


@part("button-round-disabled", 112, 112)
def button_round_disabled(p):
    face, line = IDLE["plain"]
    p.rect(4, 4, 104, 104, 52, fill=face, stroke=line, stroke_width=4)


# Tabs, switches and fields

@part("tab-on", 128, 96, 40, 40, 40, 24)
def tab_on(p):
    p.path("M2 98V26A24 24 0 0 1 26 2H102A24 24 0 0 1 126 26V98Z", fill="#FFFFFF")
    p.path("M2 98V30A24 24 0 0 1 26 6H102A24 24 0 0 1 126 30V98Z", fill=PAPER)
    p.path("M2 98V26A24 24 0 0 1 26 2H102A24 24 0 0 1 126 26V98", fill="none", stroke=INK, stroke_width=4)


@part("tab-off", 128, 96, 40, 40, 40, 24)
def tab_off(p):
    p.path("M2 94V34A24 24 0 0 1 26 10H102A24 24 0 0 1 126 34V94Z", fill="#7D79A6")
    p.path("M2 94V38A24 24 0 0 1 26 14H102A24 24 0 0 1 126 38V94Z", fill="#4C4779")
    p.rect(2, 86, 124, 8, fill=DUSK)
    p.path("M2 94V34A24 24 0 0 1 26 10H102A24 24 0 0 1 126 34V94Z", fill="none", stroke=INK, stroke_width=4)


@part("tab-off-disabled", 128, 96, 40, 40, 40, 24)
def tab_off_disabled(p):
    face, line = IDLE["back"]
    p.path("M2 94V34A24 24 0 0 1 26 10H102A24 24 0 0 1 126 34V94Z", fill=face, stroke=line, stroke_width=4)


def switch(p, fill, knob):
    p.rect(3, 9, 138, 70, 35, fill=darker(fill, .35))
    p.rect(3, 16, 138, 63, 31, fill=fill)
    p.rect(3, 9, 138, 70, 35, fill="none", stroke=INK, stroke_width=4)
    block(p, knob - 37, 4, 74, 78, 37, PAPER, lip=8, light="#FFFFFF", shade=SHADE)


@part("toggle-on", 144, 88)
def toggle_on(p):
    switch(p, SEA, 103)
    p.path("M89 42L99 52L118 31", fill="none", stroke=DEEP_SEA, stroke_width=8, stroke_linecap="round", stroke_linejoin="round")


@part("toggle-off", 144, 88)
def toggle_off(p):
    switch(p, "#A9A5BE", 41)
    p.path("M30 41H52", stroke=SLATE, stroke_width=8, stroke_linecap="round")


def box(p):
    p.rect(4, 4, 56, 56, 14, fill="#D9C7A4")
    p.rect(4, 10, 56, 50, 14, fill="#FFFFFF")
    p.rect(4, 4, 56, 56, 14, fill="none", stroke=INK, stroke_width=4)


@part("tick-off", 64, 64)
def tick_off(p): box(p)


@part("tick-on", 64, 64)
def tick_on(p):
    box(p)
    for colour, width in ((INK, 18), (SEA, 10)):
        p.path("M17 32L29 44L50 17", fill="none", stroke=colour, stroke_width=width, stroke_linecap="round", stroke_linejoin="round")


@part("input", 112, 96, 32)
def field(p):
    p.rect(2, 2, 108, 92, 20, fill="#D9C7A4")
    p.rect(2, 9, 108, 85, 20, fill="#FFFFFF")
    p.rect(2, 2, 108, 92, 20, fill="none", stroke=SLATE, stroke_width=4)


@part("input-active", 112, 96, 32)
def field_active(p):
    p.rect(4, 4, 104, 88, 20, fill="#FFFFFF", stroke=INK, stroke_width=8)
    p.rect(4, 4, 104, 88, 20, fill="none", stroke=LANTERN, stroke_width=4)


# Tracks and bars: a fill lies 6 inside its track

def track(p, width, height, fill=DEEP_DUSK, lower=DUSK):
    r = height / 2 - 2
    p.rect(2, 2, width - 4, height - 4, r, fill=fill)
    p.rect(2, 6, width - 4, height - 8, r - 2, fill=lower)
    p.rect(2, 2, width - 4, height - 4, r, fill="none", stroke=INK, stroke_width=4)


def filling(p, width, height, colour):
    r = height / 2
    p.rect(0, 0, width, height, r, fill=darker(colour, .3))
    p.rect(0, 0, width, height - height / 5, r - height / 10, fill=colour)
    p.rect(r * .7, height * .16, width - r * 1.4, height * .18, height * .09, fill=lighter(colour, .55))


for name, colour in {"progress": SEA, "experience": SKY, "danger": CORAL}.items():
    @part(f"bar-{name}", 64, 28, 16, 0)
    def bar(p): filling(p, 64, 28, colour)


@part("bar-track", 80, 40, 24, 0)
def bar_track(p): track(p, 80, 40)


@part("slider-track", 64, 28, 20, 0)
def slider_track(p): track(p, 64, 28)


@part("slider-fill", 48, 16, 12, 0)
def slider_fill(p): filling(p, 48, 16, SEA)


@part("slider-knob", 72, 80)
def slider_knob(p):
    block(p, 4, 4, 64, 72, 28, LANTERN, lip=8, light="#FFE3A1", shade="#C98A2B")
    for x in (27, 36, 45):
        p.path(f"M{x} 28V46", stroke="#9A6520", stroke_width=4, stroke_linecap="round")


@part("scroll-track", 24, 64, 0, 20)
def scroll_track(p):
    p.rect(4, 2, 16, 60, 8, fill="#D9C7A4")


@part("scroll-thumb", 24, 64, 0, 20)
def scroll_thumb(p):
    p.rect(2, 2, 20, 60, 10, fill=SLATE, stroke=INK, stroke_width=4)
    p.path("M9 14V50", stroke="#A5A2C6", stroke_width=4, stroke_linecap="round")


@part("gauge", 176, 176)
def gauge(p):
    p.circle(88, 88, 84, fill=INK)
    p.circle(88, 88, 80, fill=RULE)
    p.circle(88, 90, 78, fill="#E7C78B")
    p.circle(88, 88, 72, fill=INK)
    p.circle(88, 88, 68, fill=DEEP_DUSK)
    p.circle(88, 88, 44, fill=INK)
    p.circle(88, 88, 40, fill=DUSK)
    with p.group("marks", stroke="#6A628F", stroke_width=4, stroke_linecap="round"):
        for x, y in ((0, -1), (1, 0), (0, 1), (-1, 0)):
            p.path(f"M{88 + 51 * x} {88 + 51 * y}L{88 + 61 * x} {88 + 61 * y}")


@part("gauge-fill", 176, 176)
def gauge_fill(p):
    p.circle(88, 88, 56, fill="none", stroke="#1F7F7B", stroke_width=22)
    p.circle(88, 88, 57, fill="none", stroke=SEA, stroke_width=17)
    p.circle(88, 88, 61, fill="none", stroke="#8FDAD2", stroke_width=4)


# What speaks and what marks

@part("bubble", 192, 152, 104, 40, 40, 68)
def bubble(p):
    p.path("M26 2H166A24 24 0 0 1 190 26V98A24 24 0 0 1 166 122H88C80 136 66 146 44 149C54 141 57 132 56 122H26A24 24 0 0 1 2 98V26A24 24 0 0 1 26 2Z", fill=SHADE)
    p.rect(2, 2, 188, 112, 24, fill="#FFFFFF")
    p.path("M58 112C61 124 60 134 55 142C70 137 78 130 85 112Z", fill=PAPER)
    p.rect(2, 6, 188, 108, 24, fill=PAPER)
    p.path("M26 2H166A24 24 0 0 1 190 26V98A24 24 0 0 1 166 122H88C80 136 66 146 44 149C54 141 57 132 56 122H26A24 24 0 0 1 2 98V26A24 24 0 0 1 26 2Z",
           fill="none", stroke=INK, stroke_width=4, stroke_linejoin="round")


@part("toast", 144, 80, 56, 36)
def toast(p):
    block(p, 2, 2, 140, 76, 38, DUSK, lip=6, light=SLATE, shade=DEEP_DUSK)
    for x in (28, 116):
        p.circle(x, 39, 6, fill=BRASS, stroke=INK, stroke_width=3)


@part("badge", 56, 56, 26, 0)
def badge(p):
    p.rect(2, 2, 52, 52, 26, fill=PAPER, stroke=INK, stroke_width=3)
    p.rect(7, 7, 42, 42, 21, fill=LANTERN)


@part("counter", 144, 72, 56, 32)
def counter(p):
    p.rect(2, 2, 140, 68, 34, fill="#25224A")
    p.rect(2, 8, 140, 62, 31, fill=DUSK)
    p.rect(2, 2, 140, 68, 34, fill="none", stroke=INK, stroke_width=4)


@part("shadow", 256, 48)
def shadow(p):
    """Lies under whoever stands on the ground of a place."""
    p.ellipse(128, 24, 126, 22, fill=INK, fill_opacity=.22)
    p.ellipse(128, 24, 92, 15, fill=INK, fill_opacity=.25)


def write_slices():
    rows = ",\n".join(f'  "{name}": {json.dumps(margins)}' for name, margins in sorted(SLICES.items()))
    (CONTENT / "shipped/interface/atlas/parts/slices.json").write_text("{\n" + rows + "\n}\n")
