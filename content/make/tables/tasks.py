"""The tasks and their groups: those of The List, those of each card, and those of world/tasks."""
import json

from ids import ACQUAINTANCE, CARD, CHARACTER, ITEM, OPPONENT, PASS, QUEST, TASK
from source import HEROINES, QUESTS, THINGS, TOWN, WORLD, called, read, texts, write
from town import banner

FILES = [read(file) for file in sorted(WORLD.glob('tasks/*.json'))]
KIND_OF_TASK = {'daily': 'daily', 'weekly': 'weekly', 'growth': 'noLimit', 'lasting': 'achievement'}
# In gems, for a day on which the task was done and for one on which it was not.
BUY_BACK = {'retrieveComplete': 5, 'retrieveIncomplete': 15}
NO_BUY_BACK = {'retrieveComplete': -1, 'retrieveIncomplete': -1}


def _gifts(things):
    slots = {'gift_size': len(things)}
    for place, (name, amount) in enumerate(things.items(), 1):
        slots |= {f'gift_id_{place}': ITEM.get(name) or PASS[name], f'gift_amount_{place}': amount}
    return slots


def _quests(names):
    """They lie in one area."""
    return {'pArray1': [QUEST[names[0]][0]], 'pArray2': [QUEST[name][1] for name in names]}


def _list():
    for order, told in enumerate(THINGS['tasks'], 1):
        task = TOWN['tasks'][told['id']]
        condition, condition2 = [*task['count'], ''][:2]
        record = {'id': TASK[told['id']], 'name': texts(told['title']), 'info': texts(told['do']),
                  'order': order, 'type': KIND_OF_TASK[told['when']],
                  'condition': condition, 'condition2': condition2, 'amount': task['times'],
                  **_gifts(task['gifts'])}
        if told['when'] == 'daily':
            record |= BUY_BACK
        if 'what' in task:
            record['param1'] = ITEM[task['what']]
        if 'area' in task:
            record['pArray1'] = [task['area']]
        if 'quest' in task:
            record |= _quests([task['quest']])
        yield record


def _heroines():
    """A page of the library for each, and the steps that her card asks for."""
    for order, heroine in enumerate(HEROINES, 1):
        card, name = CARD[heroine['id']], called(heroine)
        number = CHARACTER[heroine['id']] - 10000
        yield {'id': 70100 + number, 'name': texts('Her Page'), 'info': texts(f'Have {name} in the crew'),
               'order': order, 'type': 'library', 'cardID': card,
               'condition': 'changestuff', 'condition2': 'card', 'param1': card, 'amount': 1,
               **_gifts({'gem': 20})}
        yield {'id': 70200 + number, 'name': texts('First Names'),
               'info': texts(f'Reach bond level 5 with {name}'), 'order': order, 'type': 'card',
               'condition': 'cardenhance', 'condition2': 'kizuna', 'param1': card, 'param5': 5, 'amount': 1,
               **_gifts({'gem': 30})}
        yield {'id': 70300 + number, 'name': texts('Past Every Limit'),
               'info': texts(f'Take {name} past all six limits'), 'order': order, 'type': 'card',
               'condition': 'cardlimitbreak', 'condition2': '', 'param1': card, 'param5': 6, 'amount': 1,
               **_gifts({'gilt-invitation': 1})}


def _opponents():
    """A page of the library for each who is met in the story, at the first such quest."""
    quests = [quest for area in QUESTS['areas'] for quest in area['quests']]
    for order, (who, card) in enumerate(OPPONENT.items(), 1):
        met = next((quest for quest in quests if f'"{who}"' in json.dumps(quest.get('waves'))), None)
        if met:
            yield {'id': ACQUAINTANCE[who], 'name': texts('Old Acquaintance'),
                   'info': texts(f'Win "{met["title"]}" three times'), 'order': order, 'type': 'library',
                   'cardID': card, 'condition': 'battle', 'condition2': 'win', 'amount': 3,
                   **_quests([met['id']]), **_gifts({'gem': 10})}


def _written(task):
    record = {'order': task['id'] % 1000, 'condition2': '', **task}
    record |= {member: texts(task[member]) for member in ('name', 'info') if member in task}
    record |= _gifts(record.pop('gifts'))
    if 'what' in record:
        record['param1'] = ITEM[record.pop('what')]
    if 'quests' in record:
        record |= _quests(record.pop('quests'))
    if 'pass' in record:
        record['qualification'] = PASS[record.pop('pass')]
    return NO_BUY_BACK | record if record['type'] == 'daily' else record


def _groups():
    for group in (group for file in FILES for group in file.get('groups', [])):
        record = group | {'name': texts(group['name'])}
        record['bannerURL'] = banner(record.pop('banner'))
        yield record


def make():
    written = [_written(task) for file in FILES for task in file['tasks']]
    write('Task', [*_list(), *_heroines(), *_opponents(), *written])
    write('TaskGroup', list(_groups()))
