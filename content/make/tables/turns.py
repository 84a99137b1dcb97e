"""What the battle in turns reads in skills and states. The lane reads a skill's effects instead."""
import sys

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
# Why a state ends: its holder has acted.
ACTED = -4
FOLLOWING_SKILLS, FOLLOWING_STATES = [], []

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


def leading(effects):
    """The effect whose strength is told: one that strikes or heals, if there is any."""
    return next((effect for effect in effects if 'powerAD' in effect or 'powerAP' in effect), effects[0])


def _use(effects):
    """One use of a skill, which can only reach one side: its leading effect, as often as the lane repeats
    it. And the effects that are left."""
    first = leading(effects)
    shared = {key: first[key] for key in SHARED if key in first}
    others = [effect for effect in effects if any(effect.get(key) != shared.get(key) for key in SHARED)]
    return {**_numbered(shared), 'combo': len(effects) - len(others) - 1,
            'prefabName': first['hitPrefabName']}, others


def blow(number, name, effects):
    """What a skill does in turns. What it does to the other side is a skill of its own, which follows by
    itself: the user gets a state that ends when she has acted, and calls for it."""
    if not effects:
        return {}
    use, others = _use(effects)
    if not others:
        return use
    following, unread = _use(others)
    if unread:
        sys.exit(f'"{name}" does three different things, and in turns a skill can only do two.')
    skill, state = number + 7000, number + 26000
    # It gives back the nerve that every action brings.
    FOLLOWING_SKILLS.append({'id': skill, 'name': texts(name), 'order': skill, 'mpCost': 10, **following})
    FOLLOWING_STATES.append({'id': state, 'name': texts(name), 'order': state, 'invisible': True, 'rate': 1,
                             'maxStack': 1, 'turn': 1, 'departureCond': ACTED, 'departureCounterSkill': skill})
    return use | {'bufSelfFirst': [state]}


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
    yield from FOLLOWING_SKILLS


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
    yield from FOLLOWING_STATES
