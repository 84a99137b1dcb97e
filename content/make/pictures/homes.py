"""Where in the content a picture lives, by the short name under which the scripts know it."""

# The first beginning that fits. Large pictures stand alone, small ones share an atlas.
HOMES = (
    ("places/", "packages/bg/picture/"),
    ("items/", "shipped/interface/atlas/items/"),
    ("interface/", "shipped/interface/atlas/"),
    *((kind + "/", f"packages/things/atlas/{kind}/") for kind in ("gear", "stats", "states", "skills")),
    ("small/ribbon-", "packages/things/picture/ribbon-"),
    ("small/tree-ground", "packages/things/picture/tree-ground"),
    ("small/", "packages/things/atlas/small/"),
    *((f"maps/{kind}", f"packages/maps/picture/{kind}") for kind in ("town", "sea", "area-", "afternoon-")),
    ("maps/", "packages/maps/atlas/signs/"),
    ("flags/", "packages/flags/atlas/parts/"),
    ("draw/", "packages/draw/picture/"),
    ("garden/bench", "packages/garden/picture/bench"),
    ("garden/", "packages/garden/atlas/props/"),
    *((f"casino/{kind}", f"packages/casino/picture/{kind}") for kind in ("wheel", "slot-", "finish", "podium-")),
    ("casino/symbol-", "packages/casino/atlas/symbols/"),
    ("casino/", "packages/casino/atlas/props/"),
)


def home(name):
    start, folder = next(pair for pair in HOMES if name.startswith(pair[0]))
    return folder + name[len(start):] + ".svg"
