"""Looks for mistakes:  python3 sounds check [FOLDER]
In the scores: minor seconds on strong beats, parallel fifths and octaves between single voices, tune notes
outside the chord. In the finished files: loudness, peaks, silence, clicks, and how loops close. With a
folder it also draws every sound there."""
import glob
import importlib
import os
import struct
import subprocess
import tempfile
import zlib
from itertools import combinations

import numpy as np

from mix import loudness, low_cut, shape
from play import RATE, SOUNDS, read_wave

NAMES = "C C# D Eb E F F# G Ab A Bb B".split()
name = lambda p: f"{NAMES[p % 12]}{p // 12 - 1}"


def score(piece):
    """A list of remarks on the notes."""
    out = []
    pitched = [p for p in piece.parts if SOUNDS[p.sound][2] != "drums" and p.sound not in ("taiko", "great drum", "toms", "timpani")]
    where = lambda t: f"bar {int(t // piece.bar) + 1} beat {t % piece.bar + 1:g}"
    for step in range(piece.bars):
        for beat in piece.strong:
            t = step * piece.bar + beat
            here = [(n.pitch, p.name) for p in pitched for n in p.notes if n.start <= t + 1e-6 < n.end - 0.05 and n.length >= 0.4]
            clash = {(min(a[0], b[0]), max(a[0], b[0]), a[1], b[1]) for a, b in combinations(here, 2) if abs(a[0] - b[0]) in (1, 13)}
            out += [f"{where(t)}: {name(low)} against {name(high)} ({one}, {two})" for low, high, one, two in sorted(clash)]
    lines = [p for p in pitched if p.line]
    first, last = [int(b) for b in piece.wanted.split("-")] if piece.wanted else (0, 0)
    for a, b in combinations(lines, 2):
        moves = sorted({n.start for n in a.notes} | {n.start for n in b.notes})
        pair = lambda t: [next((n.pitch for n in p.notes if n.start <= t + 1e-6 < n.end), None) for p in (a, b)]
        for s, t in zip(moves, moves[1:]):
            (p, q), (r, u) = pair(s), pair(t)
            if None in (p, q, r, u) or first <= t // piece.bar + 1 <= last:
                continue
            gap, new = abs(p - q) % 12, abs(r - u) % 12
            if gap == new and gap in (0, 7) and (r - p) * (u - q) > 0:
                out.append(f"{where(t)}: parallel {'fifths' if gap else 'octaves'} {name(p)}-{name(r)}, {name(q)}-{name(u)} ({a.name}, {b.name})")
    for p, n in [(p, n) for p in lines[:3] for n in p.notes]:
        after = next((m.pitch for m in p.notes if abs(m.start - n.end) < 0.01), 0)
        for c in piece.harmony:                  # a note that leans on the next one by a step is welcome
            if abs(n.start - c.start) < 0.01 and n.pitch % 12 not in c.tones and n.length >= 1 and abs(after - n.pitch) > 2:
                out.append(f"{where(n.start)}: {name(n.pitch)} is not in {c.name}")
    return out


def load(path):
    with tempfile.TemporaryDirectory() as folder:
        wave = os.path.join(folder, "sound.wav")
        subprocess.run(["oggdec", "-Q", "-o", wave, path], check=True)
        return read_wave(wave)


def clicks(x):
    """Instants where the highest band jumps out of its surroundings by far more than a stroke would."""
    high = shape(np.pad(x.mean(axis=1), 2048), low_cut(13000, 4)) ** 2
    short = np.convolve(high, np.ones(24) / 24, "same")[::12]
    around = np.maximum(np.convolve(short, np.ones(61) / 61, "same"), 1e-10)
    return int((short / around > 35).sum())


def seam(x):
    """How a loop closes: the step between its last and first sample, and the change of its spectrum there,
    each as its place among all such changes within the piece (1 would be the greatest of all)."""
    step = np.abs(np.diff(x, axis=0)).mean(axis=1)
    here = np.abs(x[0] - x[-1]).mean()
    size = 2048
    look = lambda at: np.log(np.abs(np.fft.rfft(np.take(x.mean(axis=1), range(at, at + size), mode="wrap") * np.hanning(size)))[3:400] + 1e-3)
    change = lambda at: np.abs(look(at - size) - look(at)).mean()
    others = [change(int(at)) for at in np.linspace(size, len(x) - size, 400)]
    return float((step < here).mean()), float((np.array(others) < change(0)).mean())


def picture(x, path, wide=1200, high=300):
    """A spectrogram, 40 Hz to 16 kHz, as PNG."""
    x, size = np.pad(x.mean(axis=1), 2048), 4096 if len(x) > 6 * RATE else 1024
    starts = np.linspace(0, len(x) - size, wide).astype(int)
    power = np.abs(np.fft.rfft(np.stack([x[s:s + size] * np.hanning(size) for s in starts]), 4096 * 2)) ** 2
    rows = np.geomspace(40, 16000, high)[::-1] / RATE * 4096 * 2
    level = 10 * np.log10(np.stack([power[:, int(r)] * (1 - r % 1) + power[:, int(r) + 1] * (r % 1) for r in rows]) + 1e-12)
    light = np.clip((level - level.max() + 75) / 75, 0, 1)[..., None]
    paint = np.concatenate([np.interp(light, (0, 0.35, 0.7, 1), c) for c in ((30, 90, 232, 251), (35, 60, 104, 243), (64, 130, 90, 228))], axis=2).astype("u1")
    raw = b"".join(b"\0" + row.tobytes() for row in paint)
    piece = lambda kind, data: struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))
    with open(path, "wb") as file:
        file.write(b"\x89PNG\r\n\x1a\n" + piece(b"IHDR", struct.pack(">IIBBBBB", wide, high, 8, 2, 0, 0, 0)) + piece(b"IDAT", zlib.compress(raw, 6)) + piece(b"IEND", b""))


def main(packages, music, loops, folder=None):
    for n in music:
        for remark in score(importlib.import_module(f"scores.{n}").piece):
            print(f"{n}, {remark}")
    print(f"{'file':28}{'seconds':>8}{'LUFS':>7}{'peak dB':>9}{'silent':>8}{'clicks':>8}   loop: step, spectrum")
    for path in sorted(glob.glob(os.path.join(packages, "**", "*.ogg"), recursive=True)):
        x, label = load(path), os.path.relpath(path, packages)[:-4]
        still = float((np.abs(x).max(axis=1) < 0.0003).mean())
        end = "   %.2f %.2f" % seam(x) if os.path.basename(label) in loops else ""
        print(f"{label:28}{len(x) / RATE:8.2f}{loudness(x):7.1f}{20 * np.log10(np.abs(x).max()):9.1f}{still:8.0%}{clicks(x):8}{end}")
        if folder:
            os.makedirs(folder, exist_ok=True)
            picture(x, os.path.join(folder, label.replace("/", "-") + ".png"))
