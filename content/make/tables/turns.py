"""What the battle in turns reads in skills and states. The lane reads a skill's effects instead."""
from ids import BUFF, MEMORY
from source import FIGHTING, NUMBERS, THINGS, read, texts

TURNS = read('turns.json')
LISTS_OF_BUFFS = ('buf', 'bufSelf', 'bufReduce')
# What a skill has in common with the first thing that it does on the lane.
SHARED = ('target', 'num', 'powerAD', 'powerAP', 'criRate', 'penetration', 'drawHP', 'shieldTargetAD',
          'shieldTargetAP', 'buf', 'bufRate', 'bufReduce')
# Whom a passive skill aims at, by its flag.
PASSIVE_TARGET = {1: -1, 2: 0, 4: 1}
FOR_GOOD = 99

TWIN = {name: TURNS['twins'].get(name, {}).get('id', number + 3000) for name, number in BUFF.items()}
STATE = {**TWIN, **{name: buff['id'] for name, buff in TURNS['buffs'].items()}}
LASTING = {name: BUFF[name] + 4000
           for skills in FIGHTING['skills'].values() for name in skills['passive']['buf']}


def _numbered(record):
    return {key: [STATE[name] for name in value] if key in LISTS_OF_BUFFS else value
            for key, value in record.items()}


def _record(plan, atlas):
    plan = dict(plan)
    sign = {'atlasName': 'things/' + atlas, 'iconName': plan.pop('sign')} if 'sign' in plan else {}
    return {'id': plan['id'], 'name': texts(plan.pop('name')), 'info': texts(plan.pop('text')),
            'order': plan['id'], **sign, **_numbered(plan)}


def blow(effects):
    """One use of a skill: its first effect, as often as the lane repeats it."""
    if not effects:
        return {}
    first, *others = ({key: effect[key] for key in SHARED if key in effect} for effect in effects)
    return {**_numbered(first), 'combo': others.count(first), 'prefabName': effects[0]['hitPrefabName']}


def passive(who, plan):
    return {'cd': TURNS['growing'].get(who, 0), 'target': PASSIVE_TARGET[plan['passiveFlag']], 'num': 0,
            'buf': [LASTING[name] for name in plan['buf']], 'prefabName': 'cheer'}


def memory_skill(memory):
    return MEMORY[memory] + 48000


def skills():
    for plan in TURNS['skills']:
        yield _record(plan, 'skills')
    for memory, gives in zip(THINGS['memories'], NUMBERS['memories']):
        plan = TURNS['memories'][next(key for key in gives if key != 'rare')]
        yield _record({'id': memory_skill(memory['id']), 'name': memory['title'], 'sign': 'passive',
                       'passiveFlag': 1, 'target': -1, 'cd': 0, **plan}, 'skills')


def buffs(lane):
    """`lane` holds the lane's finished records."""
    records = {record['id']: record for record in lane}
    for numbers, more in ((TWIN, {}), (LASTING, {'turn': FOR_GOOD})):
        for name, number in numbers.items():
            twin = {key: value for key, value in records[BUFF[name]].items()
                    if key not in ('tickEffects', 'interval', 'prefabName')}
            if resist := FIGHTING['buffs'][name].get('resist'):
                twin['resistBuf'] = [TWIN[other] for other in resist]
            yield twin | {'turn': 3, **TURNS['twins'].get(name, {}), **more, 'id': number, 'order': number}
    for plan in TURNS['buffs'].values():
        # Without a rate it never lands on the user herself.
        yield _record({'maxStack': 1, 'rate': 1, **plan}, 'states')
