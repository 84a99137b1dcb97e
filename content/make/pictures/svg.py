"""Writes small, readable SVG pictures into the packages, of the kind that SDL2_image draws."""
import re
from contextlib import contextmanager
from pathlib import Path

CONTENT = Path(__file__).resolve().parent.parent.parent

INK, DUSK, SLATE, PAPER, SAND = "#1E2340", "#3B3566", "#5B5F8C", "#FBF3E4", "#E9D9BC"
LANTERN, CORAL, SEA, SKY = "#F2B84B", "#E8685A", "#2FA6A0", "#8FC7E8"
BRASS, DEEP_DUSK, DEEP_SEA = "#D9B26A", "#2C2850", "#146F6B"
RARITY = ["#8B8FA8", "#4FA36C", "#3F7FD1", "#8E5BD0", "#E0902F", "#E2557A"]


def mix(one, other, share):
    """The colour that lies `share` of the way from one to the other."""
    pair = [[int(colour[i:i + 2], 16) for i in (1, 3, 5)] for colour in (one, other)]
    return "#" + "".join(f"{round(a + (b - a) * share):02X}" for a, b in zip(*pair))


def lighter(colour, share=.35): return mix(colour, "#FFFFFF", share)


def darker(colour, share=.25):
    """The colour in the violet shade of dusk; it stays clear where plain black would make it muddy."""
    parts = [int(colour[i:i + 2], 16) * (1 - share * loss) for i, loss in ((1, .95), (3, 1.2), (5, .7))]
    return "#" + "".join(f"{round(part):02X}" for part in parts)


def short(value):
    """Coordinates keep one decimal, shares two."""
    if isinstance(value, (int, float)):
        return f"{round(value, 2 if abs(value) < 1 else 1):g}"
    return re.sub(r"-?\d+\.\d+", lambda number: f"{round(float(number[0]), 1):g}", str(value))


class Picture:
    def __init__(self, width, height):
        self.size, self.lines, self.defs, self.depth = (width, height), [], [], 1

    def add(self, tag, **attributes):
        words = [f'{name.replace("_", "-")}="{short(value)}"' for name, value in attributes.items() if value is not None]
        self.lines.append("  " * self.depth + f"<{tag} {' '.join(words)}/>")

    def path(self, d, **paint): self.add("path", d=d, **paint)
    def rect(self, x, y, width, height, r=None, **paint): self.add("rect", x=x, y=y, width=width, height=height, rx=r, **paint)
    def circle(self, x, y, r, **paint): self.add("circle", cx=x, cy=y, r=r, **paint)
    def ellipse(self, x, y, rx, ry, **paint): self.add("ellipse", cx=x, cy=y, rx=rx, ry=ry, **paint)
    def polygon(self, points, **paint): self.path("M" + "L".join(f"{x:.1f} {y:.1f}" for x, y in points) + "Z", **paint)

    @contextmanager
    def group(self, name=None, at=None, turn=None, scale=None, **paint):
        scale = scale if scale is None or isinstance(scale, tuple) else (scale,)
        moves = [at and f"translate({short(at[0])} {short(at[1])})", turn and f"rotate({short(turn)})",
                 scale and f"scale({' '.join(f'{s:.3g}' for s in scale)})"]
        words = {"id": name, "transform": " ".join(m for m in moves if m) or None, **paint}
        text = "".join(f' {key.replace("_", "-")}="{value}"' for key, value in words.items() if value is not None)
        self.lines.append("  " * self.depth + f"<g{text}>")
        self.depth += 1
        yield self
        self.depth -= 1
        self.lines.append("  " * self.depth + "</g>")

    def gradient(self, name, *stops, to=(0, 100), radial=False):
        """Declares a gradient over a shape's own box; a stop is (percent, colour[, opacity])."""
        kind = "radialGradient" if radial else "linearGradient"
        ends = "" if radial else f' x1="0%" y1="0%" x2="{to[0]}%" y2="{to[1]}%"'
        marks = "".join(f'<stop offset="{short(stop[0])}%" stop-color="{stop[1]}"'
                        + (f' stop-opacity="{stop[2]}"' if len(stop) > 2 else "") + "/>" for stop in stops)
        self.defs.append(f'    <{kind} id="{name}"{ends}>{marks}</{kind}>')
        return f"url(#{name})"

    def save(self, file):
        """Writes the picture to a path below the look's folder."""
        width, height = self.size
        defs = ["  <defs>", *self.defs, "  </defs>"] if self.defs else []
        head = f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" viewBox="0 0 {width} {height}">'
        (CONTENT / file).parent.mkdir(parents=True, exist_ok=True)
        (CONTENT / file).write_text("\n".join([head, *defs, *self.lines, "</svg>"]) + "\n")
