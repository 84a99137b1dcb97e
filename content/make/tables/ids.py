"""The numbers by which tables and accounts know everything.

They follow from the places in the lists of content/world: add at the end of a list, and never take
anything out, or accounts lose what they own. The ranges of cards, items, equipment, passes and buffs
stand in settings.json.
"""
from source import CAMPAIGN_AREAS, FIGHTING, HEROINES, NUMBERS, QUESTS, SKINS, THINGS, VOYAGES


def _numbered(first, names, step=1):
    return {name: first + i * step for i, name in enumerate(names)}


def _ids(records):
    return [record['id'] for record in records]


# Each heroine is a character, whom the library and the voyages know, and a card that players draw.
CHARACTER = _numbered(10001, _ids(HEROINES))
CARD = _numbered(10101, _ids(HEROINES))
# A skin is a card that nobody owns, for its looks, and an item that is owned.
SKIN_CARD, SKIN_ITEM = _numbered(10501, _ids(SKINS)), _numbered(22001, _ids(SKINS))
MEMORY = _numbered(15001, _ids(THINGS['memories']))
OPPONENT = {**_numbered(19001, _ids(QUESTS['opponents'])), **_numbered(19101, _ids(QUESTS['shadows']))}
OFFICE_GULL = 19901
# The player's own card, which nobody owns, and its character.
CAPTAIN = 19900

ITEM = {**_numbered(20001, _ids(THINGS['items'])), **_numbered(21001, _ids(NUMBERS['counters'])),
        **{'card-of-' + who: card + 10000 for who, card in CARD.items()}}
EQUIPMENT = _numbered(30001, _ids(THINGS['equipment']))
KIND = _numbered(1, NUMBERS['kinds'])
PASS = {'season': 40001, 'lantern-week': 40002, 'visitor': 40003}

# Affixes: two and four pieces of a set, and single words.
SET_OF_TWO = _numbered(101, _ids(THINGS['sets']))
SET_OF_FOUR = _numbered(201, _ids(THINGS['sets']))
AFFIX = _numbered(301, _ids(NUMBERS['affixes']))

BUFF = _numbered(80001, FIGHTING['buffs'])
SET_BUFF = {**{(name, 'two'): 81001 + i for i, name in enumerate(FIGHTING['sets'])},
            **{(name, 'four'): 81101 + i for i, name in enumerate(FIGHTING['sets'])}}

# The client's lessons know the first area by this number, and count on its quests 1 to 13.
AREA = _numbered(90000, _ids(QUESTS['areas']))
ARENA, WALL, ARENA_OF_THREE = 5, 6, 7
EXERCISES = 93001
CAMPAIGN_AREA = _numbered(92001, _ids(CAMPAIGN_AREAS))
EVENT = _numbered(91001, _ids(QUESTS['events']))


def errand(who, place):
    """A heroine's own battle. Its area has the number of her card."""
    return CARD[who] * 1000 + 10 * (place + 1)


def _way():
    """Battles, and the stories before and after them, in the order in which they are played."""
    for area in QUESTS['areas']:
        for quest in area['quests']:
            if 'before' in quest:
                yield AREA[area['id']], STORY_QUEST, quest['before']
            yield AREA[area['id']], BATTLE_QUEST, quest['id']
            if 'after' in quest:
                yield AREA[area['id']], STORY_QUEST, quest['after']


# Area and quest of each battle and of each story. The numbers run on from area to area.
BATTLE_QUEST, STORY_QUEST = 'battle', 'story'
WAY = {(kind, name): (area, number) for number, (area, kind, name) in enumerate(_way())}
QUEST = {name: place for (kind, name), place in WAY.items() if kind == BATTLE_QUEST}

GUILDS = ['Lantern', 'Anchor', 'Blades', 'Table']
TAG = {**_numbered(1, GUILDS), **_numbered(11, FIGHTING['jobs']), 'townsfolk': 31, 'shadow': 32,
       'of-the-sea': 33}

EXPEDITION = {**_numbered(71001, [area + '-round' for area in AREA]), **_numbered(72001, CARD),
              **_numbered(71501, [voyage['id'] for voyage in VOYAGES['crews']])}

# Experience curves. The one without a number of its own is the player's.
CURVE = {'player': 0, 'card': 1, 'memory': 2, 'bond': 3, 'guild': 4, 'vip': 5, 'arena': 6}
# Whole numbers that grow by steps.
STEPS = {'sparks': 1, 'friends': 2, 'guild-members': 3, 'spark-price': 4, 'bag': 5, 'quick-voyage-price': 6,
         'voyage-time': 7, 'plays-price': 8, 'contribution-price': 9}
# Stats that grow by steps. Equipment has a curve for each kind and rarity.
GROWTH = {'voyages': 500, 'potential': 600, 'extra-work': 700, 'limit': 800, 'fitting': 900,
          'collected-limit': 950, 'collected-level': 951, 'collected-skill': 952}

# Lists of materials.
REFINE = {
    'equipment': 100, 'equipment-rarity': 110, 'equipment-limit': 120, 'extra-work': 130, 'affix': 140,
    'equipment-limit-by-items': 121, 'fitting': 150,
    'fittings-again': 151, 'fittings-off': 152, 'card-limit': 200, 'card-rarity': 210, 'awaken': 220,
    'awaken-again': 221,
    'memory-limit': 230, 'skill': 300, 'skill-awaken': 310, 'guild-skill': 400, 'forget-guild-skill': 401,
    'knight-skill': 410, 'forget-knight-skill': 411, 'potential': 500, 'voyages': 600, 'birthday': 700,
    'bag': 701,
    'story': 710,
}

# The skill that every heroine's first limit break brings.
PAST_THE_LIMIT = 60009


def skill(who, place):
    """The skill of a heroine or an opponent, by its place among hers."""
    if who in CARD:
        return 60000 + (CARD[who] - 10100) * 10 + place
    return 61000 + (OPPONENT[who] - 19000) * 10 + place


def named(reference):
    """What a text as "@item.anchor" in the settings stands for."""
    kind, _, name = reference[1:].partition('.')
    if kind == 'card' and name == 'office-gull':
        return OFFICE_GULL
    return {'item': ITEM, 'card': CARD, 'pass': PASS, 'tag': TAG, 'expedition': EXPEDITION, 'curve': CURVE,
            'steps': STEPS, 'growth': GROWTH, 'refine': REFINE}[kind][name]
