"""The numbers by which tables and accounts know everything.

world/ids.json keeps them, so that nothing moves when a list changes: a new name gets the next free
number, and a known one that is gone stops the run. The ranges of cards, items, equipment, passes and
buffs stand in settings.json.
"""
import json
import sys

from source import (CAMPAIGN_AREAS, FIGHTING, HEROINES, NUMBERS, QUESTS, SKINS, STORIES, THINGS, TOWN,
                    VOYAGES, WORLD, read, write_file)

KNOWN = read('ids.json')
_unasked = set(KNOWN)


def _numbered(kind, first, names, step=1, in_order=False):
    """`in_order` is for what the game plays by its numbers, where new ones can only come last."""
    numbers, names = KNOWN.setdefault(kind, {}), list(names)
    _unasked.discard(kind)
    for name in numbers:
        if name not in names:
            sys.exit(f'"{name}" is gone, and accounts know it as {kind} {numbers[name]}. Put it back; if it '
                     'only has a new name, give that to its line in world/ids.json.')
    for name in names:
        if name not in numbers:
            numbers[name] = max([first - step, *numbers.values()]) + step
    for name, following in zip(names, names[1:]):
        if in_order and numbers[name] > numbers[following]:
            sys.exit(f'"{following}" would change its number, and accounts know it as {kind} '
                     f'{numbers[following]}. Put "{name}" behind it, at the end of its list.')
    return {name: numbers[name] for name in names}


def _apart(**kinds):
    """All of them in one, if none has grown into the range of the next."""
    numbers = {}
    for names in kinds.values():
        if taken := set(numbers.values()) & set(names.values()):
            sys.exit(f'Two of {", ".join(kinds)} have the number {min(taken)}. Give the later range more room.')
        numbers |= names
    return numbers


def _ids(records):
    """Those without an id are known by what they are called."""
    return [record.get('id') or record.get('title') or record['name'] for record in records]


def _moved(numbers, by):
    return {name: number + by for name, number in numbers.items()}


# Each heroine is a character, whom the library and the voyages know, and a card that players draw.
CHARACTER = _numbered('heroine', 10001, _ids(HEROINES))
CARD = _moved(CHARACTER, 100)
# A skin is a card that nobody owns, for its looks, and an item that is owned.
SKIN_CARD = _numbered('skin', 10501, _ids(SKINS))
SKIN_ITEM = _moved(SKIN_CARD, 11500)
MEMORY = _numbered('memory', 15001, _ids(THINGS['memories']))
OPPONENT = _apart(opponent=_numbered('opponent', 19001, _ids(QUESTS['opponents'])),
                  shadow=_numbered('shadow', 19101, _ids(QUESTS['shadows'])))
OFFICE_GULL = 19901
# The player's own card, which nobody owns, and its character.
CAPTAIN = 19900

ITEM = _apart(item=_numbered('item', 20001, _ids(THINGS['items'])),
              card={'card-of-' + who: card + 10000 for who, card in CARD.items()},
              counter=_numbered('counter', 21001, _ids(NUMBERS['counters'])))
EQUIPMENT = _numbered('equipment', 30001, _ids(THINGS['equipment']))
KIND = _numbered('kind of equipment', 1, NUMBERS['kinds'])
PASS = {'season': 40001, 'lantern-week': 40002, 'visitor': 40003}

# Affixes: two and four pieces of a set, and single words.
SET_OF_TWO = _numbered('set', 101, _ids(THINGS['sets']))
SET_OF_FOUR = _moved(SET_OF_TWO, 100)
AFFIX = _numbered('affix', 301, _ids(NUMBERS['affixes']))

BUFF = _numbered('buff', 80001, FIGHTING['buffs'])
SET_BUFF = {(name, size): number + 80900
            for size, numbers in (('two', SET_OF_TWO), ('four', SET_OF_FOUR))
            for name, number in numbers.items()}
STAMP = _numbered('stamp', 64000, _ids(FIGHTING['stamps']))
SONG = _numbered('song', 82001, _ids(FIGHTING['songs']))
JOB = _numbered('job', 1, FIGHTING['jobs'])
POTENTIAL = _numbered('potential', 1, _ids(NUMBERS['potentials']))

# The client's lessons know the first area by this number, and count on its quests 0 to 13.
AREA = _numbered('area', 90000, _ids(QUESTS['areas']), in_order=True)
ARENA, WALL, ARENA_OF_THREE = 5, 6, 7
EXERCISES = 93001
CAMPAIGN_AREA = _numbered('campaign', 92001, _ids(CAMPAIGN_AREAS))
EVENT = _numbered('event', 91001, _ids(QUESTS['events']))


def errand(who, place):
    """A heroine's own battle. Its area has the number of her card."""
    return CARD[who] * 1000 + 10 * (place + 1)


BATTLE_QUEST, STORY_QUEST = 'battle', 'story'


def _way(area):
    """Battles, and the stories before and after them, in the order in which they are played."""
    for quest in area['quests']:
        if 'before' in quest:
            yield STORY_QUEST, quest['before']
        yield BATTLE_QUEST, quest['id']
        if 'after' in quest:
            yield STORY_QUEST, quest['after']


def _ways():
    """The numbers of a new area begin where those of all others end."""
    first = 0
    for area in QUESTS['areas']:
        way = list(_way(area))
        numbers = _numbered('quest of ' + area['id'], first, map(' '.join, way), in_order=True)
        yield from ((quest, (AREA[area['id']], numbers[' '.join(quest)])) for quest in way)
        first = max(first, *numbers.values()) + 1


# Area and quest of each battle and of each story.
WAY = dict(_ways())
QUEST = {name: place for (kind, name), place in WAY.items() if kind == BATTLE_QUEST}
# Those beside the story, by their titles.
EVENT_QUEST = {event['id']: _numbered('quest of event ' + event['id'], 1, _ids(event['quests']), in_order=True)
               for event in QUESTS['events']}
CAMPAIGN_QUEST = {area['id']: _numbered('quest of campaign ' + area['id'], 0, _ids(area['quests']), in_order=True)
                  for area in CAMPAIGN_AREAS}
# A heroine's own stories. The first place is that of the gossip.
STORY = {who: _numbered('story of ' + who, 1, _ids(s for s in STORIES['stories'] if s['of'] == who))
         for who in CARD}

TASK = _numbered('task', 70001, _ids(THINGS['tasks']))
# For getting to know an opponent.
ACQUAINTANCE = _numbered('acquaintance', 70801, OPPONENT)
# The first lamp of each branch.
LAMP_BRANCH = _numbered('branch of the lamp tree', 1, [branch['stat'] for branch in TOWN['lampTree']], step=8)
COLOUR = _numbered('colour', 1, TOWN['colours'])
# Locks on the screens name these.
FEATURE = _numbered('feature', 1, [feature['key'] for feature in TOWN['features'] if 'after' in feature])

GUILDS = ['Lantern', 'Anchor', 'Blades', 'Table']
TAG = {**{guild: number for number, guild in enumerate(GUILDS, 1)}, **_moved(JOB, 10), 'townsfolk': 31,
       'shadow': 32, 'of-the-sea': 33}
PROFILE_TAG = _numbered('tag of a profile', 101, TOWN['profileTags'])
STORY_TAG = _numbered('tag of a story', 201, TOWN['storyTags'])

EXPEDITION = {**{area + '-round': number - 90000 + 71001 for area, number in AREA.items()},
              **_moved(CHARACTER, 62000), **_numbered('voyage', 71501, _ids(VOYAGES['crews']))}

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


def make():
    if _unasked:
        sys.exit(f'Nothing is left of {", ".join(sorted(_unasked))}, and accounts know them by world/ids.json.')
    numbers = json.dumps(KNOWN, indent=1, ensure_ascii=False)
    write_file(WORLD / 'ids.json', f'// Written by make/tables: by which number accounts know each name.\n{numbers}\n')
