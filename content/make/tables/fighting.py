"""Skills, what they do, and the states that they lay on people."""
import re

import turns
from ids import BUFF, PAST_THE_LIMIT, REFINE, SET_BUFF, SONG, STAMP, skill
from source import FIGHTING, HEROINES, THINGS, read, texts, write
from turns import LISTS_OF_BUFFS, TURNS

FOLLOWING = ('fieldTickEffects', 'specialMoveEffects')

# An effect's "targetType".
FROM_THE_FRONT = 2
# The template of packages/cutscene that announces a great skill.
CUT_IN = 'great-skill'
# How much more an ultimate skill does once it is awakened.
AWAKENED = 1.3


def _with_numbers(record):
    """Nothing on the lane takes a state off anybody."""
    return {key: [BUFF[name] for name in value] if key in LISTS_OF_BUFFS else value
            for key, value in record.items() if key != 'bufReduce'}


def _reaching(effect):
    """Counted from the caster on, a blessing for everybody would miss those who stand before her."""
    is_for_the_crew = effect.get('target') == 0 and effect.get('num') == 0 and 'areaRadius' not in effect
    return {'targetType': FROM_THE_FRONT, **effect} if is_for_the_crew else effect


def _description(told, effect):
    """The words, then what it comes to. What is otherwise in turns stands last."""
    words, *otherwise = re.split(r' (?=In turns: )', told, maxsplit=1)
    return ' '.join([_with_number(words, effect), *otherwise])


def _with_number(words, effect):
    number = {'powerAP': '<AP> damage', 'powerAD': '<AD> damage', 'shieldTargetAP': 'Shield <SHIELD_AP>',
              'shieldTargetAD': 'Shield <SHIELD_AD>'}
    for key, text in number.items():
        if effect.get(key, 0) > 0:
            return f'{words} {text}.'
    return f'{words} Heals <HEAL>.' if effect.get('powerAP', 0) < 0 else words


class Book:
    """Skills and their effects as they are written down."""

    def __init__(self):
        self.skills, self.effects = [], []

    def add(self, number, name, description, plan, **more):
        plan = dict(plan)
        blow = turns.blow(number, name, plan.get('effects'))
        effects = [_reaching(_with_numbers(effect)) for effect in plan.pop('effects', [])]
        ids = []
        for i, effect in enumerate(effects):
            # What a field does at each tick, and what follows a leap, is an effect of its own.
            for key in FOLLOWING:
                if key in effect:
                    self.effects.append({'id': number * 10 + 9 - i, 'name': texts(name),
                                         **_with_numbers(effect[key])})
                    effect[key] = [self.effects[-1]['id']]
            ids.append(number * 10 + i + 1)
            self.effects.append({'id': ids[-1], 'name': texts(name), **effect})
        self.skills.append({'id': number, 'name': texts(name), 'info': texts(description), 'order': number,
                            **blow, **_with_numbers(plan), 'effects': ids, **more})


def _awakened(plan):
    strengths = ('powerAD', 'powerAP', 'shieldTargetAD', 'shieldTargetAP')
    return plan | {'effects': [{key: round(value * AWAKENED, 2) if key in strengths else value
                                for key, value in effect.items()} for effect in plan['effects']]}


def _heroines(book):
    for heroine in HEROINES:
        who = heroine['id']
        for place, kind in enumerate(('normal', 'first', 'second', 'passive', 'ultimate'), 1):
            plan = {'skillTime': 65, **FIGHTING['skills'][who][kind]}
            told = heroine['skills'][kind]
            more = {'atlasName': 'interface/icons', 'iconName': heroine['role'], 'spineAnimate': 'attack_f'}
            if kind == 'passive':
                # Only the battle in turns knows these.
                more |= turns.passive(who, plan)
                description = told['text']
            else:
                description = _description(told['text'], turns.leading(plan['effects']))
                more |= {'refineType': REFINE['skill'], 'enhanceMax': 9, 'enhanceMax_awaken': 14,
                         'enhanceMax_awakenSP': 19, 'mpCost': TURNS['costs'][kind]}
            if kind == 'ultimate':
                more |= {'skillTime': 90, 'cd': 30, 'cutScene': CUT_IN}
                book.add(skill(who, place + 1), told['name'] + ', Encore', description,
                         _awakened(plan), **more)
                more['awakenRefineType'] = REFINE['skill-awaken']
            book.add(skill(who, place), told['name'], description, plan, **more)
    # It only tells of what the limit breaks themselves do.
    book.add(PAST_THE_LIMIT, 'Past the Limit', 'Each limit that she passes adds to the power of her skills.',
             {'cd': -1, 'target': -1, 'num': 0}, atlasName='interface/icons', iconName='arrow-up')


def _opponents(book):
    for who, opponent in FIGHTING['opponents'].items():
        for place, plan in enumerate(opponent['skills'], 1):
            name = plan['name']
            # In turns the last of several is the great skill, also where the lane knows none.
            cost = {'mpCost': TURNS['costs']['ultimate']} if 1 < place == len(opponent['skills']) else {}
            book.add(skill(who, place), name, _description(name + '.', plan['effects'][0]),
                     {'skillTime': 70, **{k: v for k, v in plan.items() if k != 'name'}},
                     atlasName='interface/icons', iconName='battle', spineAnimate='attack_f', **cost)


def _stamps(book):
    first = [{'id': STAMP[stamp['name']], 'learnPoint': 2 + 2 * i, **stamp, **costs}
             for i, (stamp, costs) in enumerate(zip(FIGHTING['stamps'], TURNS['stamps']))]
    for stamp in map(dict, first + TURNS['moreStamps']):
        told = stamp.pop('id'), stamp.pop('name'), stamp.pop('text')
        atlas, icon = ('things/skills', stamp.pop('sign')) if 'sign' in stamp else \
            ('interface/icons', stamp.pop('icon'))
        effects = [{'delay': 30, **stamp.pop('effect')}] if 'effect' in stamp else []
        growth = {'refineType': REFINE['skill'], 'enhanceMax': 9} if effects else {}
        book.add(*told, {'skillTime': 70, 'effects': effects}, atlasName=atlas, iconName=icon,
                 learnRefineType=REFINE['guild-skill'], forgetRefineType=REFINE['forget-guild-skill'],
                 **growth, **stamp)


def _signed(records, kind, atlas):
    """Those that world/signs names wear that picture; the others keep their plain icon."""
    signs = read(f'signs/{kind}.json')
    return [record | {'atlasName': f'things/{atlas}', 'iconName': signs[str(record['id'])]}
            if str(record['id']) in signs else record for record in records]


def _buffs(book):
    records = []
    for name, buff in FIGHTING['buffs'].items():
        buff = dict(buff)
        record = {'id': BUFF[name], 'name': texts(buff.pop('name')), 'info': texts(buff.pop('text')),
                  'atlasName': 'interface/icons',
                  'iconName': buff.pop('icon'), 'order': BUFF[name]}
        if tick := buff.pop('tick', None):
            record['tickEffects'] = [BUFF[name] * 10 + 1]
            book.effects.append({'id': BUFF[name] * 10 + 1, 'name': record['name'], 'num': 1, 'delay': 0,
                                 **tick})
        if resist := buff.pop('resist', None):
            record['resistBuf'] = [BUFF[other] for other in resist]
        records.append({**record, **buff})
    for set_ in THINGS['sets']:
        plan = FIGHTING['sets'][set_['id']]
        for size in ('two', 'four'):
            records.append({'id': SET_BUFF[set_['id'], size], 'name': texts(set_['name']),
                            'info': texts(set_[size]), 'atlasName': 'interface/icons',
                            'iconName': plan['icon'], 'order': SET_BUFF[set_['id'], size], 'turn': 99999,
                            'maxStack': 1})
    for song in FIGHTING['songs']:
        number, song = SONG[song['name']], dict(song)
        records.append({'id': number, 'name': texts(song.pop('name')), 'info': texts(song.pop('text')),
                        'atlasName': 'interface/icons',
                        'iconName': song.pop('icon'), 'order': number, 'turn': 99999, 'maxStack': 10,
                        'learnPoint': 1, 'levelMax': 10,
                        'learnRefineType': REFINE['knight-skill'], **song})
    # The battle in turns keeps shields as stacks of this one.
    records.append({'id': 89904, 'name': texts('Shield'), 'info': texts('Takes the blows first.'),
                    'atlasName': 'interface/icons',
                    'iconName': 'shield', 'order': 89904, 'invisible': True, 'maxStack': 2147483647})
    records = _signed(_signed(records, 'buffs', 'states'), 'skills', 'skills')
    write('Buff', [*records, *turns.buffs(records)])


def make():
    book = Book()
    _heroines(book)
    _opponents(book)
    _stamps(book)
    _buffs(book)
    write('Skill', [*_signed(book.skills, 'skills', 'skills'), *turns.skills()])
    write('SkillEffect', book.effects)
