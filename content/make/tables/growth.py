"""Curves: what levels ask for and what steps give."""
from ids import AREA, CURVE, EXPEDITION, GROWTH, KIND, STEPS
from source import NUMBERS, write

# Levels of each experience curve, and the experience between level 1 and 2 with the power by which it
# grows.
EXPERIENCE = {
    'player': (60, 60, 1.35), 'card': (110, 40, 1.45), 'memory': (30, 120, 1.4), 'bond': (10, 150, 1.5),
    'guild': (20, 500, 1.6), 'vip': (5, 300, 1.9), 'arena': (8, 100, 1.3),
}


def _totals(curve):
    levels, first, power = EXPERIENCE[curve]
    total = 0
    for level in range(1, levels):
        total += round(first * level ** power / 10) * 10
        yield level, total


def bond_for_level(level):
    """The bond that a heroine of that bond level has at least."""
    return 0 if level <= 1 else dict(_totals('bond'))[level - 1]


# Whole numbers by step, from step 1 on. Step 0 is as the first one: some ask by what comes next,
# others by what has been.
WHOLE = {
    'sparks': [60 + 2 * level for level in range(60)],
    'friends': [20 + level // 2 for level in range(60)],
    'guild-members': [10 + level for level in range(20)],
    'spark-price': [20, 20, 40, 40, 60, 60, 80, 80, 100, 100],
    'bag': [10 * times for times in range(1, 21)],
    'quick-voyage-price': [0, 20, 40, 60, 80],
    'voyage-time': [5 * step for step in range(10)],
    'plays-price': [20, 40, 60],
    'contribution-price': [0, 20, 40, 60, 80],
}


def equipment_curve(kind, rare):
    return 10 * KIND[kind] + rare


def _equipment():
    for kind, number in KIND.items():
        for rare in range(1, 7):
            for enhancement in range(1, 31):
                step = {stat: round(value * enhancement * (1 + 0.15 * rare)) for stat, value in NUMBERS['kinds'][kind]['each'].items()}
                yield {'type1': equipment_curve(kind, rare), 'type2': rare, 'ordinal': enhancement, **step}


def _limit_breaks():
    for kind, number in KIND.items():
        for limit in range(1, 6):
            step = {stat: round(value * limit * 3) for stat, value in NUMBERS['kinds'][kind]['each'].items()}
            yield {'type1': GROWTH['limit'], 'type2': number, 'ordinal': limit, **step}


def _extra_work():
    for rare in range(1, 7):
        for times in range(1, 11):
            yield {'type1': GROWTH['extra-work'], 'type2': rare, 'ordinal': times, 'hp': 12 * times, 'atk': 2 * times, 'mag': 2 * times}


def _fittings():
    """Three kinds of fitting for three places."""
    for kind, stats in enumerate(({'atk': 8, 'mag': 8}, {'def': 6, 'mdef': 6, 'hp': 40}, {'criRate': 0.02})):
        for rare in range(1, 7):
            for place in range(1, 4):
                yield {'type1': GROWTH['fitting'] + kind, 'type2': rare, 'ordinal': place,
                       **{stat: round(value * (1 + 0.2 * rare), 3) if value < 1 else round(value * (1 + 0.2 * rare)) for stat, value in stats.items()}}


# What can be trained in heroines of each trade, beside their levels; and from which level on it lets
# them wear the piece of equipment in the same place of their list.
POTENTIALS = [
    ('Steady Hands', 'Attack and magic.', 'sword', {'atk': 5, 'mag': 5}, 0), ('Thick Socks', 'Both defences.', 'shield', {'def': 4, 'mdef': 4}, 3),
    ('Second Breakfast', 'Hit points.', 'healer', {'hp': 45}, 0), ('An Eye for It', 'Telling blows.', 'search', {'criRate': 0.005}, 5),
]
POTENTIAL_LEVELS = 10


def _potentials():
    for place, (_, _, _, stats, _) in enumerate(POTENTIALS, 1):
        for level in range(1, POTENTIAL_LEVELS + 1):
            yield {'type1': GROWTH['potential'], 'type2': place, 'ordinal': level,
                   **{stat: round(value * level, 3) for stat, value in stats.items()}}


def _voyages():
    """What the collection of each idle voyage gives to all heroines."""
    for area in AREA:
        for level in range(1, 21):
            yield {'type1': GROWTH['voyages'], 'type2': EXPEDITION[area + '-round'], 'ordinal': level, 'hp': 10 * level, 'atk': level,
                   'def': level, 'mag': level, 'mdef': level, 'criRate': round(0.0005 * level, 4),
                   'criDamageRate': round(0.001 * level, 4), 'skillPowerRate': round(0.0005 * level, 4)}


def make():
    write('ExpCurve', [{'curve': CURVE[curve], 'level': level, 'totalExperience': total}
                       for curve in EXPERIENCE for level, total in _totals(curve)])
    write('Curve', [{'type': STEPS[name], 'ordinal': ordinal, 'param': value}
                    for name, values in WHOLE.items() for ordinal, value in enumerate([values[0], *values])])
    write('CurveAbility', [*_equipment(), *_limit_breaks(), *_extra_work(), *_fittings(), *_potentials(), *_voyages()])
