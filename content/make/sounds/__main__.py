"""Makes all sounds, or only what is named:  python3 sounds [music|effects|voices|NAME ...]
python3 sounds check [FOLDER]  measures it, and draws every sound into the folder."""
import importlib
import os
import sys
from concurrent.futures import ProcessPoolExecutor

sys.dont_write_bytecode = True
try:
    import numpy  # noqa: F401
except ImportError:                    # another Python stands before Debian's own: use that one
    if sys.executable == "/usr/bin/python3":
        raise SystemExit("Missing: apt-get install python3-numpy")
    os.execv("/usr/bin/python3", ["/usr/bin/python3", *sys.argv])

HERE = os.path.dirname(os.path.abspath(__file__))
PACKAGES = os.path.join(os.path.dirname(os.path.dirname(HERE)), "packages")
QUALITY = {"music": 3, "effects": 3, "voices": 2}
MUSIC = ("title", "lobby", "market", "map", "battle", "boss", "calm", "tense", "victory", "defeat", "draw")


def play_part(job):
    import mix
    import play
    name, number = job
    piece = importlib.import_module(f"scores.{name}").piece
    return mix.place(piece, piece.parts[number], play.sound(piece, piece.parts[number]))


def finish(job):
    import mix
    name, sounds = job
    piece = importlib.import_module(f"scores.{name}").piece
    out = mix.mix(piece, sounds)
    mix.write_ogg(os.path.join(PACKAGES, "bgm", "sound", name + ".ogg"), out, QUALITY["music"])
    return f"{name}: {len(out) / mix.RATE:.2f} s, {mix.loudness(out):.1f} LUFS, peak {abs(out).max():.2f}"


def make_effect(name):
    import effects
    import mix
    mix.write_ogg(os.path.join(PACKAGES, "sfx", "sound", name.replace("_", "-") + ".ogg"), effects.make(name), QUALITY["effects"])


def make_voice(job):
    import mix
    import voices
    name, mood = job
    mix.write_ogg(os.path.join(PACKAGES, "cv", name, "sound", mood + ".ogg"), voices.line(name, mood), QUALITY["voices"])


def main(wanted):
    import effects
    import voices
    if wanted[:1] == ["check"]:
        import check
        return check.main(PACKAGES, MUSIC, set(MUSIC) - {"victory", "defeat"} | set(effects.LOOPS), *wanted[1:])
    pick = lambda group, names: [n for n in names if not wanted or group in wanted or n in wanted]
    with ProcessPoolExecutor() as pool:
        lines = [(n, m) for n in pick("voices", voices.CAST) for m in voices.MOODS]
        sounds = pick("effects", effects.LOUD)
        list(pool.map(make_voice, lines))
        list(pool.map(make_effect, sounds))
        print(f"{len(lines)} lines, {len(sounds)} effects")
        music = pick("music", MUSIC)
        jobs = [(n, i) for n in music for i in range(len(importlib.import_module(f"scores.{n}").piece.parts))]
        sounds = dict(zip(jobs, pool.map(play_part, jobs)))
        for line in pool.map(finish, [(n, [s for (m, _), s in sounds.items() if m == n]) for n in music]):
            print(line)


if __name__ == "__main__":
    sys.path.insert(0, HERE)
    main(sys.argv[1:])
