"""Rounds, voyages, and the scenes of setting out and coming back."""
from ids import AREA, CARD, EXPEDITION, ITEM, QUEST, REFINE, STEPS
from scenes import Scene
from source import HEROINES, QUESTS, TOWN, VOYAGES, called, texts, write, write_script


def _slots(kind, things):
    slots = {}
    for place, (name, amount) in enumerate(things, 1):
        slots |= {f'id_{kind}{place}': ITEM[name], f'amount_{kind}{place}': amount}
    return slots


def _brings(gifts, finds):
    return _slots('gift', gifts) | _slots('loots', [(find, 1) for find in finds])


def _rounds():
    """One through each quest area, which goes on by itself."""
    for order, area in enumerate(QUESTS['areas'], 1):
        name = area['id']
        first = QUEST[area['quests'][0]['id']][1]
        yield {'id': EXPEDITION[name + '-round'],
               'name': texts(area.get('round', 'Round the ' + area['name'])), 'order': order, 'rare': 1,
               'isEternal': True, 'group': 1,
               'areaID': AREA[name], 'preBattle': {str(AREA[name]): [first]}, 'mapX': -400 + 260 * (order - 1),
               'mapY': 80 if order % 2 else -80,
               'mapPreNode': EXPEDITION[QUESTS['areas'][order - 2]['id'] + '-round'] if order > 1 else 0,
               'BattleBG': f'bg/{area["place"]}-far',
               'refineType': REFINE['voyages'], 'experience': 5 * order, **VOYAGES['souvenirShop'],
               'atlasName': 'maps/signs', 'iconName': 'round-' + name,
               **_brings([('anchor', 40 * order)], TOWN['rounds'][name])}


VOYAGE = {'group': 2, 'areaID': AREA['quay'], 'availableCards': [], 'level': 1, 'limitTag': [-1, -1, -1],
          'limitBreakForExtraGiftSize': 3, 'limitBreakForExtraLootSize': 6, 'refineType': -1,
          'BattleBG': 'bg/room-far'}


def _crews():
    """The player chooses who goes. Only long ones are shortened by a seasoned crew."""
    for order, voyage in enumerate(VOYAGES['crews'], 1):
        yield {'id': EXPEDITION[voyage['id']], 'name': texts(voyage['name']), 'order': 50 + order,
               'rare': order, **VOYAGE, 'requireCards': [], 'perMinutes': voyage['minutes'],
               'accumulatedMax': voyage['times'], 'bp': voyage['strength'], 'experience': voyage['experience'],
               'reduceCDTimeCurve': STEPS['voyage-time'] if voyage['minutes'] >= 60 else 0,
               'atlasName': 'maps/signs', 'iconName': 'round-' + voyage['picture'],
               **_brings(voyage['brings'].items(), voyage['finds'])}


def _afternoons():
    """Each heroine has one to herself."""
    for order, heroine in enumerate(HEROINES, 1):
        who = heroine['id']
        likes = [gift['item'] for gift in heroine['likes']]
        yield {'id': EXPEDITION[who], 'name': texts(f'An Afternoon with {called(heroine)}'),
               'order': 100 + order, 'rare': 1 + order % 3, **VOYAGE,
               'requireCards': [CARD[who]], 'onlyRequireCard': True,
               'perMinutes': 60 * (1 + order % 4), 'accumulatedMax': 1, 'bp': 500, 'experience': 60,
               'reduceCDTimeCurve': STEPS['voyage-time'], 'atlasName': 'portraits/faces', 'iconName': who,
               **_brings([('anchor', 400), (likes[0], 1), ('card-of-' + who, 2), ('gem', 5)], likes)}


def _areas():
    for order, area in enumerate(QUESTS['areas'], 1):
        first = QUEST[area['quests'][0]['id']][1]
        yield {'id': AREA[area['id']], 'name': texts(area['name']), 'order': order,
               'preBattle': {str(AREA[area['id']]): [first]},
               'questAreaID': AREA[area['id']], 'bgTexture': f'maps/area-{area["id"]}'}


def _scene(who, lines):
    scene = Scene()
    scene.place('quay')
    scene.music('calm')
    for mood, text in lines:
        scene.line(who, mood, text)
    return scene.nodes


def make():
    write('Expedition', [*_rounds(), *_afternoons(), *_crews()])
    write('ExpeditionArea', list(_areas()))
    for who, scenes in VOYAGES['scenes'].items():
        for name, lines in scenes.items():
            write_script('event', f'voyage-{who}-{name}', _scene(who, lines))
