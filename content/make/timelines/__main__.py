"""Writes the timeline of the workshop: somebody walks on, stamps, and fades away."""

import json
from pathlib import Path

OUT = Path(__file__).resolve().parents[2] / "packages/workshop/timeline/visit.json"
WALK, STAY, FADE = 1.0, 1.0, 1.2
STEPS, WAY, BOB = 4, 360, 24


def walk():
    """One bob for each step."""
    halves = 2 * STEPS
    return [[round(WALK * i / halves, 3), [round(WAY * (i / halves - 1)), BOB * (i % 2)]]
            for i in range(halves + 1)]


TRACKS = [
    {"name": "Way", "object": "floor/visitor",
     "clips": [{"start": 0, "length": WALK, "keys": {".": {"at": walk()}}}]},
    {"name": "Acting", "kind": "figure", "object": "floor/visitor",
     "clips": [{"start": 0, "length": WALK + STAY + FADE, "animation": "idle", "loop": True}]},
    {"name": "Stamp", "signals": [[WALK, "stamp"]]},
    {"name": "Fade", "kind": "dissolve", "object": "floor/visitor",
     "clips": [{"start": 0, "length": WALK + STAY, "endValue": -50},
               {"start": WALK + STAY, "length": FADE, "tweenType": "harmonic"}]},
]

OUT.parent.mkdir(parents=True, exist_ok=True)
OUT.write_text('{"tracks": [\n' + ",\n".join(json.dumps(track) for track in TRACKS) + "\n]}\n")
