"""Heroines, memory cards and opponents: their cards, what they say and what is told of them."""
import re

from growth import bond_for_level
from ids import (CAPTAIN, CARD, CHARACTER, CURVE, GROWTH, ITEM, JOB, KIND, MEMORY, OFFICE_GULL, OPPONENT,
                 PAST_THE_LIMIT, REFINE, SKIN_CARD, STORY, TAG, errand, skill)
from quests import errand_titles
from source import (CHARACTERS, FIGHTING, HEROINES, NUMBERS, QUESTS, SKINS, STORIES, THINGS, called, joined,
                    plain, texts, words, write)
from turns import memory_skill

ELEMENT = {name: number for number, name in enumerate(FIGHTING['elements'])}
# The client looks up what every card has been trained in, also of those that never are.
UNTRAINED = {'potentialType': JOB['helper'], 'potentialUnlockLevel': 9999}

# When she speaks.
SITUATION = {
    'stage': 1, 'attack': 2, 'home': 3, 'home_time': 4, 'home_sp': 5, 'birthday_toMain': 6,
    'birthday_toSelf': 7,
    'birthday_toOther': 8, 'beenAttacked': 10, 'beenHelped': 11, 'failed': 12, 'cv': 13,
    'enter_character_list': 14,
    'enter_gacha': 15, 'enter_gacha_with_timeLimit': 16, 'enter_rune': 17, 'enter_task': 18,
    'enter_battle_menu': 19,
    'enter_crafting': 20, 'crafting_failed': 21, 'crafting_almost': 22, 'crafting_successful': 23,
}
# How she looks while she says it in that voice.
FACE = {
    'greeting': 'smile', 'glad': 'smile', 'annoyed': 'angry', 'tired': 'closed', 'attack': 'angry',
    'hurt': 'worried',
    'victory': 'smile', 'defeat': 'worried', 'thanks': 'smile', 'question': 'closed', 'surprise': 'surprised',
    'farewell': 'smile',
}

# Who is small stands higher in pictures, so that all look at the player from about one height.
RAISED = {'mika': 110, 'bruna': 50, 'purse_gull': 420, 'bottled_squall': 420, 'thiefs_hound': 420,
          'armoured_crab': 420, 'furnace_boar': 400}

# In place of her standing picture; the second is what her awakening shows.
ARTWORK = {'ruvi': {'cgPrefab1Bundle': 'cards', 'cgPrefab1Asset': 'artwork-ruvi'},
           'wenna': {'cgPrefab2Bundle': 'cards', 'cgPrefab2Asset': 'artwork-wenna'}}


def _battle_figure(figure):
    package = 'figures/' + figure
    return {'btSpineBundle': package, 'btSpineAsset': figure, 'btSpineSkin': '00', 'btSpineScale': 1,
            'mapSpineBundle': package, 'mapSpineAsset': figure, 'mapSpineSkin': '00'}


def _raised(who):
    return {'tachieHeight': RAISED[who]} if who in RAISED else {}


def _looks(heroine):
    """Everything by which the client shows her."""
    who = heroine['id']
    return {
        'atlasName': 'portraits/faces', 'iconName': who, 's_atlasName': 'portraits/faces', 's_iconName': who,
        'textureBundle': 'cardimage0', 'textureName': who, 'tachieBundle': 'cardimage0', 'tachieAsset': who,
        'tachieSpineBundle': 'figures/' + who, 'tachieSpineAsset': who, 'tachieScale': 1,
        'tachieSpineIsFull': True,
        'btIconBundle': 'cardimage0', 'btIconAsset': who,
        'bundle3D': 'models', 'asset3D': 'dinghy',
        'bgBundle': 'bg', 'bgAsset': 'quay-far', **_battle_figure(who), 'cv': 'cv/' + who,
        **_raised(who),
    }


def _captain_card():
    """Before a "#" stands the asset of one build, behind it that of the other."""
    figure, icon = 'captain_female#captain_male', 'icon-female#icon-male'
    return {
        'id': CAPTAIN, 'name': texts('Captain'), 'title': texts('Of the Patience'), 'order': -1,
        'info': texts('A room, a desk and a stamp.'), 'isMain': True, 'isUsedSkin': True,
        'originIDBind': CAPTAIN, 'libraryInfo': CAPTAIN, 'rare': 3, 'tag': [TAG['townsfolk']],
        'elem': ELEMENT['light'], 'job': JOB['helper'], 'expCurve': CURVE['player'], **UNTRAINED,
        'atlasName': 'captain', 'iconName': icon, 'btIconBundle': 'captain', 'btIconAsset': icon,
        'borderAtlas': 'interface/cards', 'borderName': 'frame-3',
        'tachieSpineBundle': 'figures/captain', 'tachieSpineAsset': figure, 'tachieScale': 1,
        'btSpineBundle': 'figures/captain', 'btSpineAsset': figure, 'btSpineScale': 1,
        'mapSpineBundle': 'figures/captain', 'mapSpineAsset': figure,
    }


def _captain_profile():
    """What the Office has on file depends on the month of the birthday."""
    captain = CHARACTERS['captain']
    months = ''.join(f'<month{month}>{text}</month{month}>' for month, text in enumerate(captain['months'], 1))
    return {'id': CAPTAIN, 'birthPlace': plain(texts('At sea')), 'age': -1,
            'info': texts(f'{words(captain["profile"])} {months}')}


def _heroine_cards():
    for order, heroine in enumerate(HEROINES, 1):
        who = heroine['id']
        rare = FIGHTING['rarities'][who]
        frame = {'borderAtlas': 'interface/cards', 'borderName': f'frame-{rare}'}
        common = {
            'originIDBind': CHARACTER[who], 'rare': rare, 'rareMax': 6,
            'title': texts(heroine['nickname'], called(heroine)),
            'info': texts(heroine['intro']),
            'elem': ELEMENT[heroine['element']], 'job': JOB[heroine['role']],
            'tag': [TAG[heroine['guild']], TAG[heroine['role']]],
            'expCurve': CURVE['card'], 'kizunaCurve': CURVE['bond'], 'kizunaMax': 10,
            'libraryInfo': CHARACTER[who], 'dialog': CARD[who],
            **_looks(heroine), **frame, **ARTWORK.get(who, {}),
        }
        yield {'id': CHARACTER[who], 'name': texts(called(heroine)), 'order': order, **common,
               'refineType_limitBreak': -1, 'refineType_rareUp': -1, **UNTRAINED}

        role = dict(FIGHTING['roles'][heroine['role']])
        yield {
            'id': CARD[who], 'name': texts(called(heroine)), 'order': 100 + order, **common,
            'expeditionEventStart': f'voyage-{who}-out', 'expeditionEventEnd': f'voyage-{who}-back',
            'libraryAbilityLimit': GROWTH['collected-limit'],
            'libraryAbilityLevel': GROWTH['collected-level'],
            'libraryAbilitySkill': GROWTH['collected-skill'],
            'limit': 6, 'baseCost': 4 + 2 * rare,
            **role, 'id_extraRequire1': ITEM['card-of-' + who],
            'skills': [skill(who, 1), skill(who, 2), skill(who, 3)], 'pskill': skill(who, 4),
            'ultimate': skill(who, 5), 'awakenUltimate': skill(who, 6), 'breakSkill1': PAST_THE_LIMIT,
            'startSkillSequence': FIGHTING['start'], 'loopSkillSequence': FIGHTING['loop'],
            'equipmentType': [KIND[FIGHTING['weapons'][who]], KIND['shield'], KIND['coat'], KIND['ring'],
                              KIND['keepsake']],
            'refineType_limitBreak': REFINE['card-limit'], 'refineType_rareUp': REFINE['card-rarity'],
            'awakenRefineType': REFINE['awaken'], 'awakenLevel': 40,
            'awakenSPRefineType': REFINE['awaken-again'], 'awakenSPLevel': 70,
            'potentialType': JOB[heroine['role']], 'potentialUnlockLevel': 30, 'mov': 3,
        }


def _skin_cards():
    """They are in no list: neither among the player's cards nor among the opponents."""
    cards = {card['id']: card for card in _heroine_cards()}
    for skin in SKINS:
        who = skin['of']
        yield {**cards[CARD[who]], **_looks({'id': f'{who}-{skin["id"]}'}), 'cv': 'cv/' + who,
               'id': SKIN_CARD[skin['id']], 'order': -1, 'libraryInfo': 0}


def _memory_cards():
    for order, (memory, gives) in enumerate(zip(THINGS['memories'], NUMBERS['memories']), 1):
        who = memory['id']
        gives = dict(gives)
        rare = gives.pop('rare')
        yield {
            'id': MEMORY[who], 'name': texts(memory['title']), 'info': joined(pages(memory['text']), ' '), 'cardType': 1,
            'order': order, 'originIDBind': MEMORY[who],
            'rare': rare, 'limit': 5, 'expCurve': CURVE['memory'],
            'tag': [TAG[_of(name)['guild']] for name in memory['who']],
            'refineType_limitBreak': REFINE['memory-limit'], 'refineType_rareUp': -1,
            'atlasName': 'portraits/memories', 'iconName': who, 'textureBundle': 'portraits',
            'textureName': who,
            'tachieBundle': 'portraits', 'tachieAsset': who, 'borderAtlas': 'interface/cards',
            'borderName': f'frame-{rare}', **UNTRAINED, **gives, 'pskill': memory_skill(who),
        }


def _of(who):
    return next(heroine for heroine in HEROINES if heroine['id'] == who)


def _opponent_cards():
    for told in QUESTS['opponents'] + QUESTS['shadows']:
        who = told['id']
        fights = dict(FIGHTING['opponents'][who])
        skills = [skill(who, place) for place, _ in enumerate(fights.pop('skills'), 1)]
        ultimate = skills.pop() if fights.pop('ultimate', False) else 0
        figure = told.get('figure', who)
        yield {
            'id': OPPONENT[who], 'name': texts(told['name']), 'info': texts(told['text']), 'order': -1,
            'originIDBind': OPPONENT[who], 'rare': 1,
            'tag': [TAG['shadow' if 'figure' in told else 'of-the-sea']], 'expCurve': CURVE['card'],
            'libraryInfo': OPPONENT[who], 'bgBundle': 'bg', 'bgAsset': 'quay-far',
            'atlasName': 'portraits/faces', 'iconName': who, 's_atlasName': 'portraits/faces',
            's_iconName': who,
            'borderAtlas': 'interface/cards', 'borderName': 'frame-1', **UNTRAINED, **_battle_figure(figure),
            'tachieSpineBundle': 'figures/' + figure, 'tachieSpineAsset': figure, 'tachieScale': 1, **_raised(figure), **fights,
            'elem': ELEMENT[fights['elem']], 'skills': skills, 'ultimate': ultimate,
            'startSkillSequence': [0], 'loopSkillSequence': [0, 0, len(skills) - 1],
        }
    # She goes along behind the crew with the Captain's stamp, and gives lessons in using it.
    yield {
        'id': OFFICE_GULL, 'name': texts('Petty Cash'), 'title': texts('Office gull'), 'order': -1,
        'originIDBind': OFFICE_GULL, 'rare': 3,
        'info': texts('On your payroll since Tuesday. Carries the stamp, keeps the change.'),
        'tag': [TAG['townsfolk']], 'elem': ELEMENT['light'],
        'job': JOB['helper'], 'role': 2, 'expCurve': CURVE['player'], 'libraryInfo': OFFICE_GULL,
        'atlasName': 'portraits/faces', 'iconName': 'purse_gull', 's_atlasName': 'portraits/faces',
        's_iconName': 'purse_gull',
        'borderAtlas': 'interface/cards', 'borderName': 'frame-3', **UNTRAINED,
        **_battle_figure('purse_gull'),
        'hp': 500, 'atk': 60, 'mag': 90, 'def': 50, 'mdef': 50, 'agi': 8, 'attackRange': 400, 'initPos': 90,
    }


def _profiles():
    for heroine in HEROINES:
        names = heroine['name'].split()
        # What her friends know has to be earned.
        told = [words(heroine['profile'])]
        told += [f'<limit{i}>{words(relation["text"])}</limit{i}>'
                 for i, relation in enumerate(heroine['relations'], 1)]
        yield {
            'id': CHARACTER[heroine['id']], 'voice': 'Herself', 'cv': texts('Herself'),
            'lastName': texts(' '.join(names[1:])), 'birthPlace': plain(texts('Ninebells')),
            'camp': plain(texts(heroine['guild'], 'Guild')), 'birthMonth': heroine['birthday']['month'],
            'birthDay': heroine['birthday']['day'],
            'favorite': _names_of(heroine['likes']), 'hate': _names_of(heroine['dislikes']),
            'info': texts('\n\n'.join(told)),
            'height': heroine['height'], 'age': heroine['age'],
            'unlock_nickNameForMain_kizuna': bond_for_level(5),
        }


def _names_of(gifts):
    names = {item['id']: item['name'] for item in THINGS['items']}
    return plain(joined([names[gift['item']] for gift in gifts], ', '))


def _tastes():
    for heroine in HEROINES:
        yield {'id': CHARACTER[heroine['id']],
               'favoriteItem': [ITEM[gift['item']] for gift in heroine['likes']]}
    for number in [*OPPONENT.values(), OFFICE_GULL, CAPTAIN]:
        yield {'id': number, 'favoriteItem': []}


def _lines():
    for heroine in HEROINES:
        for situation, lines in heroine['lines'].items():
            for line in lines:
                record = {'id': CARD[heroine['id']], 'type': SITUATION[situation],
                          'lines': texts(line['text'], called(heroine)), 'face': FACE[line['voice']],
                          'faceanimate': ['talk'],
                          'voice': line['voice'], 'cvBundle': 'cv/' + heroine['id']}
                if 'from' in line:
                    record['param1'] = line['from']
                if 'about' in line:
                    record['param1'] = CHARACTER[line['about']]
                if 'for' in line:
                    record['paramList'] = [ITEM[line['for']]]
                yield record


def pages(told):
    """As many of its sentences at a time as a dialog holds."""
    page = ''
    for sentence in re.findall(r".+?[.!?]['\"]?(?=\s|$)", words(told)):
        sentence = sentence.strip()
        if page and len(page) + len(sentence) > 130:
            yield page
            page = ''
        page = f'{page} {sentence}'.strip()
    yield page


def gossip_scene(heroine, place):
    return f'gossip-{heroine["id"]}-{place}'


def _story_id(card, number):
    """The server records a story as an area of that number."""
    return card * 1000 + 100 + number


def memory_scene(memory):
    return 'memory-' + memory['id']


def _memory_stories():
    """Each is opened with candles."""
    for memory in THINGS['memories']:
        card = MEMORY[memory['id']]
        yield {'id': _story_id(card, 0), 'cardID': card, 'title': texts(memory['title']),
               'outline': joined(pages(memory['text']), ' '), 'eventName': memory_scene(memory), 'order': 0,
               'refineType_unlock': REFINE['story'], 'cardAttributeKey': 'memoryStory',
               'rewardID': ITEM['gem'], 'rewardAmount': 10,
               'previewBundle': 'portraits', 'previewAsset': memory['id']}


def _stories():
    """The first piece of gossip is told to everybody, longer stories to friends."""
    for heroine in HEROINES:
        who = heroine['id']
        own = [story for story in STORIES['stories'] if story['of'] == who]
        gossip = heroine['gossip'][0]
        scenes = [(0, gossip['title'], joined(pages(gossip['text']), ' '), gossip_scene(heroine, 1))]
        scenes += [(STORY[who][story['id']], story['title'], texts(story['outline']), story['id']) for story in own]
        for order, (number, title, outline, scene) in enumerate(scenes):
            yield {'id': _story_id(CARD[who], number), 'cardID': CARD[who], 'title': texts(title, called(heroine)),
                   'outline': outline,
                   'eventName': scene, 'order': order,
                   'level': 20 * order, 'kizuna': bond_for_level(1 + 2 * order), 'rewardID': ITEM['gem'],
                   'rewardAmount': 20,
                   'previewBundle': 'cardimage0', 'previewAsset': who}


def _errands():
    """Her own battles stand after her stories."""
    for who, told in QUESTS['errands'].items():
        for place, title in enumerate(errand_titles(told)):
            yield {'id': errand(who, place), 'cardID': CARD[who], 'type': 1, 'title': texts(title),
                   'outline': texts(told['premise']), 'order': 10 + place,
                   'previewBundle': 'cardimage0', 'previewAsset': who}


def _gossip():
    for heroine in HEROINES:
        for counter, _ in enumerate(heroine['gossip'][1:], 1):
            yield {'cardID': CARD[heroine['id']], 'counter': counter,
                   'eventName': gossip_scene(heroine, counter + 1)}


def _commentary():
    arena = CHARACTERS['arena']
    name = called(_of(arena['speaker']))
    voices = {'stage': 'greeting', 'command': 'glad', 'critical': 'surprise', 'heal': 'glad',
              'win': 'victory', 'winHard': 'tired'}
    for situation, lines in arena['lines'].items():
        for line in lines:
            yield {'dialogueType': situation, 'name': texts(name), 'dialogue': texts(line),
                   'face': arena['speaker'],
                   'cv': f'cv/{arena["speaker"]}/' + voices.get(situation, 'surprise')}


def make():
    write('Card', [_captain_card(), *_heroine_cards(), *_memory_cards(), *_opponent_cards(),
                   *_skin_cards()])
    write('CharBase', [*_profiles(), _captain_profile()])
    write('CharInfo', list(_tastes()))
    write('CharLines', list(_lines()))
    write('CharEvent', [*_stories(), *_memory_stories(), *_errands()])
    write('CharGossip', list(_gossip()))
    write('PvPLine', list(_commentary()))
