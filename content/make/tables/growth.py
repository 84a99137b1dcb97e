"""Curves: what levels ask for and what steps give."""
from ids import AREA, CURVE, EXPEDITION, GROWTH, KIND, POTENTIAL, STEPS
from source import NUMBERS, write


def _totals(curve):
    levels, first, power = NUMBERS['experience'][curve]
    total = 0
    for level in range(1, levels):
        total += round(first * level ** power / 10) * 10
        yield level, total


def bond_for_level(level):
    """The bond that a heroine of that bond level has at least."""
    return 0 if level <= 1 else dict(_totals('bond'))[level - 1]


def _steps(values):
    """A list, or a number that grows evenly. Step 0 is as the first one: some ask by what comes next,
    others by what has been."""
    if isinstance(values, dict):
        values = [int(values['from'] + step * values['each']) for step in range(values['steps'])]
    return enumerate([values[0], *values])


def equipment_curve(kind, rare):
    return 10 * KIND[kind] + rare


def _equipment():
    for kind, number in KIND.items():
        for rare in range(1, 7):
            for enhancement in range(1, 31):
                step = {stat: round(value * enhancement * (1 + 0.15 * rare))
                        for stat, value in NUMBERS['kinds'][kind]['each'].items()}
                yield {'type1': equipment_curve(kind, rare), 'type2': rare, 'ordinal': enhancement, **step}


def _limit_breaks():
    for kind, number in KIND.items():
        for limit in range(1, 6):
            step = {stat: round(value * limit * 3) for stat, value in NUMBERS['kinds'][kind]['each'].items()}
            yield {'type1': GROWTH['limit'], 'type2': number, 'ordinal': limit, **step}


def _extra_work():
    for rare in range(1, 7):
        for times in range(1, 11):
            yield {'type1': GROWTH['extra-work'], 'type2': rare, 'ordinal': times, 'hp': 12 * times,
                   'atk': 2 * times, 'mag': 2 * times}


def _fittings():
    """Three kinds of fitting for three places."""
    for kind, stats in enumerate(({'atk': 8, 'mag': 8}, {'def': 6, 'mdef': 6, 'hp': 40}, {'criRate': 0.02})):
        for rare in range(1, 7):
            for place in range(1, 4):
                grown = {stat: round(value * (1 + 0.2 * rare), 3 if value < 1 else None)
                         for stat, value in stats.items()}
                yield {'type1': GROWTH['fitting'] + kind, 'type2': rare, 'ordinal': place, **grown}


POTENTIAL_LEVELS = 10


def _potentials():
    for potential in NUMBERS['potentials']:
        for level in range(1, POTENTIAL_LEVELS + 1):
            yield {'type1': GROWTH['potential'], 'type2': POTENTIAL[potential['name']], 'ordinal': level,
                   **{stat: round(value * level, 3) for stat, value in potential['each'].items()}}


def _voyages():
    """What the collection of each idle voyage gives to all heroines."""
    for area in AREA:
        for level in range(1, 21):
            yield {'type1': GROWTH['voyages'], 'type2': EXPEDITION[area + '-round'], 'ordinal': level,
                   'hp': 10 * level, 'atk': level,
                   'def': level, 'mag': level, 'mdef': level, 'criRate': round(0.0005 * level, 4),
                   'criDamageRate': round(0.001 * level, 4), 'skillPowerRate': round(0.0005 * level, 4)}


def _collection():
    """What a card adds to all of her heroine's, by the rank that she is drawn with."""
    for curve, stat, each, steps in (('limit', 'hp', 5, (1, 2, 4, 6)), ('level', 'def', 1, (30, 45, 60, 80)),
                                     ('skill', 'atk', 1, (3, 6, 9))):
        for rare in range(1, 7):
            for stage, ordinal in enumerate(steps, 1):
                yield {'type1': GROWTH['collected-' + curve], 'type2': rare, 'ordinal': ordinal,
                       stat: each * rare * stage}


def make():
    write('ExpCurve', [{'curve': CURVE[curve], 'level': level, 'totalExperience': total}
                       for curve in NUMBERS['experience'] for level, total in _totals(curve)])
    write('Curve', [{'type': STEPS[name], 'ordinal': ordinal, 'param': value}
                    for name, values in NUMBERS['steps'].items() for ordinal, value in _steps(values)])
    write('CurveAbility', [*_equipment(), *_limit_breaks(), *_extra_work(), *_fittings(), *_potentials(),
                           *_voyages(), *_collection()])
