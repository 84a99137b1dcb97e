"""Everything around the quests: tasks, voyages, campaigns, guilds, and what opens when."""
import json

from growth import POTENTIALS, POTENTIAL_LEVELS
from ids import (AREA, CARD, CHARACTER, CURVE, EXPEDITION, GROWTH, GUILDS, ITEM, PASS, QUEST, REFINE, STEPS, TAG)
from people import JOB
from source import FIGHTING, HEROINES, QUESTS, THINGS, texts, write

ICONS = 'interface/icons'

# The commands by which banners, tasks and the like lead to a screen.
SHOP, TASK, GACHA, GO_ON_QUEST, CAMPAIGN = 1, 2, 3, 4, 101


def _command(kind, **parameters):
    return json.dumps({'type': kind, **parameters})


def _gifts(pattern, things):
    """Reward slots from 1 on; the pattern says how their members are called."""
    slots = {}
    for place, (name, amount) in enumerate(things, 1):
        slots |= {pattern.format('id', place): ITEM[name], pattern.format('amount', place): amount}
    return slots


def _plain_gifts(*things):
    return _gifts('{}_gift{}', things)


# ---- Tasks: by their names in things.json what is counted, how often, and the reward.
TASKS = {
    'say-good-evening': (('login', ''), 1, [('anchor', 500), ('tick', 10)]),
    'work-up-an-appetite': (('battle', 'win'), 3, [('soup', 1), ('tick', 20)]),
    'something-small': (('cardenhance', 'kizuna'), 1, [('candles', 3), ('tick', 10)]),
    'not-the-spoons': (('equipenhance', ''), 1, [('whetstone', 3), ('tick', 10)]),
    'mind-the-pots': (('farming', 'receive'), 1, [('thunder-water', 1), ('tea-cutting', 1), ('tick', 10)]),
    'wish-you-were-dry': (('expedition', 'isntEternal'), 1, [('shells', 5), ('photo-corner', 2), ('tick', 10)]),
    'a-friendly-bout': (('battle', 'arena'), 1, [('gem', 10), ('tick', 10)]),
    'whole-row': (('battle', 'win'), 20, [('invitation', 2)]),
    'small-change': (('changestuff', 'item'), 20000, [('gem', 50), ('small-bell', 1)]),
    'more-chairs': (('gacha', ''), 10, [('invitation', 1)]),
    'same-time-sunday': (('battle', 'arena'), 5, [('gem', 40)]),
    'post-haste': (('expedition', 'isntEternal'), 5, [('long-talk', 1), ('bell-ringer', 1)]),
    'tall-enough': (('cardenhance', 'level'), 30, [('guild-ribbon', 3)]),
    'matching-set': (('equipenhance', 'set'), 4, [('brass-fitting', 5), ('keepers-page', 1)]),
    'first-names': (('cardenhance', 'kizuna'), 5, [('unsent-letter', 3)]),
    'a-longer-table': (('changestuff', 'card'), 12, [('gilt-invitation', 1)]),
    'sixty-four': (('changestuff', 'item'), 64, [('title-boots', 1)]),
    'a-hundred-evenings': (('login', ''), 100, [('gilt-invitation', 1)]),
    'find-the-cupboard': (('visit', ''), 10, [('gem', 100), ('good-hat', 1)]),
    'received': (('battle', 'win'), 1, [('title-lamps', 1), ('gem', 300)]),
}
KIND_OF_TASK = {'daily': 'daily', 'weekly': 'weekly', 'growth': 'noLimit', 'lasting': 'achievement'}
COUNTED = {'small-change': 'anchor', 'sixty-four': 'left-boot'}


def _tasks():
    for order, task in enumerate(THINGS['tasks'], 1):
        name = task['id']
        (condition, condition2), amount, gifts = TASKS[name]
        record = {'id': 70000 + order, 'name': texts(task['title']), 'info': texts(task['do']), 'order': order, 'type': KIND_OF_TASK[task['when']],
                  'condition': condition, 'condition2': condition2, 'amount': amount, 'gift_size': len(gifts), **_gifts('gift_{}_{}', gifts)}
        if name in COUNTED:
            record['param1'] = ITEM[COUNTED[name]]
        if name == 'received':
            area, quest = QUEST['everybody-home']
            record |= {'pArray1': [area], 'pArray2': [quest]}
        yield record
    # A page of the library for each heroine, and the steps that her card asks for.
    for order, heroine in enumerate(HEROINES, 1):
        card, called = CARD[heroine['id']], heroine['name'].split()[0]
        yield {'id': 70100 + order, 'name': texts('Her Page'), 'info': texts(f'Have {called} in the crew'), 'order': order, 'type': 'library', 'cardID': card,
               'condition': 'changestuff', 'condition2': 'card', 'param1': card, 'amount': 1, **_gifts('gift_{}_{}', [('gem', 20)])}
        yield {'id': 70200 + order, 'name': texts('First Names'), 'info': texts(f'Reach bond level 5 with {called}'), 'order': order, 'type': 'card',
               'condition': 'cardenhance', 'condition2': 'kizuna', 'param1': card, 'param5': 5, 'amount': 1, **_gifts('gift_{}_{}', [('gem', 30)])}
        yield {'id': 70300 + order, 'name': texts('Past Every Limit'), 'info': texts(f'Break all six limits of {called}'), 'order': order, 'type': 'card',
               'condition': 'cardlimitbreak', 'condition2': '', 'param1': card, 'param5': 6, 'amount': 1, **_gifts('gift_{}_{}', [('gilt-invitation', 1)])}
    # One lamp for each evening of Lantern Week.
    for evening in range(1, 8):
        yield {'id': 70400 + evening, 'name': texts(f'Lamp {evening}'), 'info': texts(f'Win {3 * evening} quests'), 'order': evening, 'type': 'limit', 'groupID': 1,
               'qualification': PASS['lantern-week'], 'condition': 'battle', 'condition2': 'win', 'amount': 3 * evening,
               **_gifts('gift_{}_{}', [('wick-end', evening)])}


# ---- Voyages
def _voyages():
    """One round through each quest area that goes on by itself, and a voyage for each heroine."""
    finds = {'quay': ['shells', 'rope'], 'market': ['bread', 'honey'], 'stairs': ['candles', 'ore'], 'rocks': ['coral', 'fish']}
    for order, area in enumerate(QUESTS['areas'], 1):
        name = area['id']
        last = area['quests'][0]['number']
        yield {'id': EXPEDITION[name + '-round'], 'name': texts('Round the ' + area['name'].removeprefix('The ')), 'order': order, 'rare': 1, 'isEternal': True, 'group': 1,
               'areaID': AREA[name], 'preBattle': {str(AREA[name]): [last]}, 'mapX': -400 + 260 * (order - 1), 'mapY': 80 if order % 2 else -80,
               'mapPreNode': EXPEDITION[QUESTS['areas'][order - 2]['id'] + '-round'] if order > 1 else 0, 'BattleBG': f'bg/{area["place"]}-far',
               'refineType': REFINE['voyages'], 'experience': 5 * order, 'atlasName': ICONS, 'iconName': 'expedition',
               **_plain_gifts(('anchor', 40 * order)), **_gifts('{}_loots{}', [(find, 1) for find in finds[name]])}
    for order, heroine in enumerate(HEROINES, 1):
        who = heroine['id']
        likes = [gift['item'] for gift in heroine['likes']]
        yield {'id': EXPEDITION[who], 'name': texts(f'An Afternoon with {heroine["name"].split()[0]}'), 'order': 100 + order, 'rare': 1 + order % 3, 'group': 2, 'areaID': AREA['quay'],
               'requireCards': [CARD[who]], 'availableCards': [], 'onlyRequireCard': False, 'perMinutes': 60 * (1 + order % 4), 'accumulatedMax': 1,
               'limitBreakForExtraGiftSize': 3, 'limitBreakForExtraLootSize': 6, 'level': 1, 'limitTag': [-1, -1, -1], 'experience': 60, 'refineType': -1,
               'reduceCDTimeCurve': STEPS['voyage-time'], 'BattleBG': 'bg/room-far', 'atlasName': 'portraits/faces', 'iconName': who,
               **_plain_gifts(('anchor', 400), (likes[0], 1), ('card-of-' + who, 2), ('gem', 5)), **_gifts('{}_loots{}', [(name, 1) for name in likes])}


def _voyage_areas():
    for area in QUESTS['areas']:
        first = area['quests'][0]['number']
        yield {'id': AREA[area['id']], 'name': texts(area['name']), 'order': AREA[area['id']], 'preBattle': {str(AREA[area['id']]): [first]},
               'questAreaID': AREA[area['id']], 'bgTexture': f'bg/{area["place"]}-far'}


# ---- What opens when: an icon, a name, a text, and the quest to win for it.
FEATURES = {
    'TASK': ('task', 'The List', 'Small things to do, and what you get for them.', 'first-evening'),
    'GACHA': ('draw', 'Invitations', 'Leave one on the step and see who comes.', 'first-evening'),
    'SHOP': ('shop', 'The Market', 'Stalls until evening is over.', 'this-way-up'),
    'EXPEDITION_isEternal': ('expedition', 'Rounds', 'They go on while you sleep.', 'this-way-up'),
    'EXPEDITION_quickBattle': ('speed', 'Spare Minutes', 'Two hours of a round at once.', 'lamp-nine'),
    'RUNE': ('equipment', 'Fittings', 'Small brass things for big iron ones.', 'lamp-nine'),
    'EXPEDITION_isntEternal': ('expedition', 'Voyages', 'Send somebody out, and read the letters.', 'anything-to-declare'),
    'MISSION_EXP': ('expedition', 'Afternoons', 'One heroine, one afternoon.', 'anything-to-declare'),
    'GUILD_SKILL': ('guild', 'Stamps', 'Petty Cash gives lessons.', 'keep-the-pump-going'),
    'FARMING': ('farm', 'The Garden', 'Six pots and a warm wall.', 'loose-masonry'),
    'CRAFTING': ('farm', 'The Bench', 'What grows can be made into things.', 'loose-masonry'),
    'PVP': ('battle', "The Blades' Yard", 'Friendly bouts.', 'company-at-six'),
    'TEAM_TRAINING': ('team', 'Evening Exercises', 'Everybody, all together, mind the lamp.', 'old-rope'),
    'EXPEDITION_COLLECTION': ('bag', 'Souvenirs', 'What comes back from the rounds.', 'exact-change'),
    'YGGDRASILL': ('farm', 'The Lamp Tree', 'It grows a light for every wick end.', 'just-looking'),
    'PVE': ('battle', 'Large Visitors', 'For the whole town to bring home.', 'table-four'),
}


def _features():
    for order, (key, (icon, name, info, quest)) in enumerate(FEATURES.items(), 1):
        area, number = QUEST[quest]
        yield {'id': order, 'order': order, 'systemKey': key, 'name': texts(name), 'info': texts(info), 'iconName': f'{ICONS}/{icon}', 'helperKey': key,
               'LimitArea': area, 'LimitStage': number}
    # Her page opens with her card.
    for order, heroine in enumerate(HEROINES, 1):
        who = heroine['id']
        yield {'id': 100 + order, 'order': 100 + order, 'systemKey': f'baseCharacter_{CHARACTER[who]}', 'isInvisible': True, 'name': texts(heroine['name'].split()[0]),
               'info': texts(heroine['intro']), 'iconName': f'portraits/faces/{who}', 'CardID': CARD[who], 'CardLevel': 1}


def _help():
    for key, (icon, name, info, _) in FEATURES.items():
        yield {'flag': key, 'index': 0, 'caption': texts(name), 'content': texts(info), 'bannerBundle': 'bg', 'bannerAsset': 'lobby-far'}
    for index, tip in enumerate(THINGS['tips']):
        yield {'flag': 'tips', 'index': index, 'caption': texts(tip['title']), 'content': texts(tip['text']), 'bannerBundle': 'bg', 'bannerAsset': 'quay-far'}


# ---- Campaigns
def banner(name):
    """A picture of content/downloads, as the client asks the content server for it."""
    return f'http://[cdn]/banner/{name}.png'


def _campaigns():
    for order, campaign in enumerate(THINGS['campaigns'], 1):
        yield {'id_key': campaign['id'], 'type': 0, 'caption': texts(campaign['name']), 'order': 100 - order, 'bannerURL': banner(campaign['id']),
               'contentBannerURL': banner(campaign['id']), 'contentPrefabBundle': 'screens', 'contentPrefabAsset': 'CampaignListContent',
               'goURL': _command(CAMPAIGN, strParam1='screens', strParam2='UICampaignInfo', strParam3=campaign['id'])}
    yield {'id_key': 'seven-good-evenings', 'type': 1, 'caption': texts(THINGS['login']['title']), 'order': 100, 'bannerURL': banner('login'),
           'contentPrefabBundle': 'screens', 'contentPrefabAsset': 'UILoginBonusPanel'}


def _banners():
    places = ['market', 'quay', 'rocks']
    commands = [_command(GACHA), _command(GO_ON_QUEST), _command(SHOP)]
    for order, (place, command) in enumerate(zip(places, commands), 1):
        yield {'id': order, 'type': 0, 'order': order, 'bannerBundle': 'bg', 'bannerAsset': place + '-far', 'bannerIsTexture': True, 'goURL': command}
    for order, place in enumerate(['quay', 'market', 'rocks', 'yard'], 1):
        yield {'id': order, 'type': 1, 'order': order, 'bannerBundle': 'bg', 'bannerAsset': place + '-far', 'bannerIsTexture': True}


def _notifications():
    for group, title, content in [
            ('apMax', 'All your sparks are back', 'They came one at a time and are standing in the hall.'),
            ('expeditionDone', 'Letters!', 'A voyage is back. It rained.'),
            ('expeditionEvent', 'Somebody is waiting', 'She has something to tell you.'),
            ('taskDateEnd', 'The list is getting shorter', 'A few things on it end today.'),
            ('taskEventDateEnd', 'The lanterns are burning down', 'A campaign ends today.'),
            ('taskDailyDateEnd', "Today's list", 'There is a tick or two left on it.'),
            ('taskEventDailyDateEnd', "Tonight's lamp", 'One for each evening. This one is still dark. Not lit yet, says Wenna.')]:
        yield {'key': group, 'group': group, 'title': texts(title), 'content': texts(content)}
    yield {'key': 'evening', 'group': 'evening', 'title': texts('Good evening'), 'content': texts('The sun has sat down on the water.'), 'hourBegin': 18}


# ---- Points that are used up
def _points():
    for number, key, name, plan in [
            (1, 'ap', 'Sparks', {'isPoint': True, 'recover_type': 'time', 'recover_value': 300, 'max_type': 'curve', 'max_value': STEPS['sparks'], 'max_limit': 999,
                                 'consume_rule': 'curve', 'consume_limit': 10, 'consume_value': STEPS['spark-price'], 'consume_times': 60}),
            (10, 'tp_castle', 'Visits', {'isPoint': True, 'recover_type': 'day', 'max_type': 'fixed', 'max_value': 5, 'max_limit': 10, 'consume_limit': 3, 'consume_value': 20, 'consume_times': 1}),
            (11, 'tp_playercpu', 'Bouts', {'isPoint': True, 'recover_type': 'day', 'max_type': 'fixed', 'max_value': 5, 'max_limit': 10, 'consume_limit': 3, 'consume_value': 20, 'consume_times': 1}),
            (12, 'tp_player3v3', 'Long bouts', {'isPoint': True, 'recover_type': 'day', 'max_type': 'fixed', 'max_value': 3, 'max_limit': 6, 'consume_limit': 3, 'consume_value': 20, 'consume_times': 1}),
            (21, 'sp_battletimes', 'Tries', {'consume_rule': 'curve', 'consume_limit': 3, 'consume_value': STEPS['plays-price'], 'consume_times': -1}),
            (22, 'sp_randomgoods', 'New goods', {'consume_limit': 10, 'consume_value': 10, 'consume_times': 1}),
            (23, 'sp_playercpulist', 'New opponents', {'consume_limit': -1, 'consume_value': 0, 'consume_times': 1}),
            (24, 'sp_knightcontribute', 'Contributions', {'isPoint': True, 'recover_type': 'day', 'max_type': 'fixed', 'max_value': 5, 'max_limit': 5, 'consume_rule': 'curve',
                                                          'consume_limit': 5, 'consume_value': STEPS['contribution-price'], 'consume_times': 1}),
            (25, 'sp_player3v3list', 'New opponents', {'consume_limit': -1, 'consume_value': 0, 'consume_times': 1}),
            (26, 'sp_battleareatimes', 'Tries', {'consume_rule': 'curve', 'consume_limit': 3, 'consume_value': STEPS['plays-price'], 'consume_times': 1}),
            (27, 'sp_quickidlegame', 'Spare minutes', {'consume_rule': 'curve', 'consume_limit': 5, 'consume_value': STEPS['quick-voyage-price'], 'consume_times': 1}),
            (28, 'sp_social_gift', 'Presents', {'isPoint': True, 'recover_type': 'day', 'max_type': 'fixed', 'max_value': 30, 'max_limit': 30, 'consume_limit': 0, 'consume_times': 1})]:
        yield {'id': number, 'key': key, 'name': texts(name), 'order': number, 'atlasName': ICONS, 'iconName': 'action-points' if key == 'ap' else 'battle',
               'playLogKey': 'recover_' + key, 'actionName': texts('Once more' if key != 'ap' else 'More sparks'), **plan}


# ---- The account and its guild
def _lamp_tree():
    """Five branches, each node after the one before it."""
    stats = [('hp', 60), ('atk', 6), ('def', 5), ('mag', 6), ('mdef', 5)]
    for branch, (stat, value) in enumerate(stats):
        for step in range(8):
            number = 1 + branch * 8 + step
            node = {'id': number, 'requireID': number - 1 if step else -1, 'consumeNeed': 1 + step, 'line': step, 'offset': branch}
            if step == 7:
                rate = ('criRate', 'criDamageRate', 'skillPowerRate', 'criRate', 'skillPowerRate')[branch]
                yield node | {rate: 0.02}
            else:
                yield node | {stat: value * (1 + step)}


def _vip():
    for level in range(1, 6):
        yield {'type': 0, 'ordinal': level, 'param2': 2 if level < 3 else 3, **_plain_gifts(('gem', 50 * level), ('soup', level))}
        for kind, value in ((1, 10 * level), (2, 5 * level), (7, level), (8, 10 * level), (9, level)):
            yield {'type': kind, 'ordinal': level, 'param1': value}
        for kind in (3, 4):
            yield {'type': kind, 'ordinal': level, 'param3': list(range(1, level + 1))}
        yield {'type': 6, 'ordinal': level, 'param3': [ITEM['bun']]}


# Whoever holds the office may do it: 1 leads, 2 stands in, 3 to 5 are members of longer standing.
OFFICES = {1: [1], 2: [1], 3: [1, 2], 4: [1, 2, 3], 5: [1, 2, 3], 6: [1, 2], 7: [1, 2], 20: [1, 2], 21: [1, 2], 22: [1, 2]}
FLAGS = {1: ['light', 'home', 'battle', 'bond', 'star', 'music', 'water', 'wind'], 2: ['shield', 'guard', 'card']}
COLOURS = [(0x1E, 0x23, 0x40), (0x3B, 0x35, 0x66), (0x5B, 0x5F, 0x8C), (0xFB, 0xF3, 0xE4), (0xF2, 0xB8, 0x4B), (0xE8, 0x68, 0x5A), (0x2F, 0xA6, 0xA0),
           (0x8F, 0xC7, 0xE8), (0xD9, 0xB2, 0x6A), (0x3F, 0x7F, 0xD1), (0x4F, 0xA3, 0x6C), (0x8E, 0x5B, 0xD0)]
RANKS = ['Spectator', 'Holds Coats', 'Second', 'Fencer', 'Steady Hand', 'Blade', 'Old Blade', 'Sits Anywhere']


def _arena_ranks():
    for kind in ('playercpu', 'player3v3', 'worldboss', 'normal'):
        for level, rank in enumerate(RANKS, 1):
            yield {'type': kind, 'level': level, 'curve': CURVE['arena'], 'rank': texts(rank), 'atlasName': ICONS, 'iconName': 'ranking',
                   **_plain_gifts(('gem', 10 * level), ('anchor', 1000 * level))}


def _arena_places():
    for kind in ('playercpu', 'player3v3', 'worldboss', 'normal'):
        for first, last, gems in ((1, 1, 300), (2, 3, 200), (4, 10, 150), (11, 50, 100), (51, 200, 60), (201, 1000, 30)):
            yield {'type': kind, 'rankStart': first, 'rankEnd': last, **_plain_gifts(('gem', gems), ('anchor', 50 * gems))}


def _tags():
    for guild in GUILDS:
        yield {'id': TAG[guild], 'isVisible': True, 'name': texts(guild), 'info': texts(f'Of the {guild} guild.')}
    for job in FIGHTING['jobs']:
        yield {'id': TAG[job], 'isVisible': True, 'name': texts(job.capitalize()), 'info': texts(f'Fights as a {job}.' if job != 'archer' else 'Fights as an archer.')}
    for name, shown in (('townsfolk', 'Townsfolk'), ('shadow', 'Shadow'), ('of-the-sea', 'Of the sea')):
        yield {'id': TAG[name], 'isVisible': name != 'townsfolk', 'name': texts(shown), 'info': texts(shown)}
    for number, name in enumerate(['Early riser', 'Night owl', 'Here for the soup', 'Reads the letters', 'One more quest', 'Quiet company', 'Loud company',
                                   'Left boots wanted', 'Will trade marmalade', 'Sits by the window'], 101):
        yield {'id': number, 'isVisible': True, 'usage': [1], 'name': texts(name), 'info': texts(name)}


def _potentials():
    for trade in JOB.values():
        for place, (name, info, icon, _, wears) in enumerate(POTENTIALS, 1):
            yield {'id': trade * 10 + place, 'type': trade, 'name': texts(name), 'info': texts(info), 'order': place, 'atlasName': ICONS, 'iconName': icon,
                   'maxLevel': POTENTIAL_LEVELS, 'refineType': REFINE['potential'] + place - 1, 'curveAbilityType1': GROWTH['potential'], 'curveAbilityType2': place,
                   'unlockEquipmentIndex': place - 1, 'unlockEquipmentLevel': wears}


def _music():
    for name, bgm in (('The Long Dusk', 'lobby'), ('Nothing in Particular', 'calm'), ('Evening Market', 'market'), ('Somewhere on the Chart', 'map'), ('Ninebells', 'title')):
        yield {'name': name, 'bgm': bgm}


def make():
    for table, records in {
            'Task': _tasks(), 'Expedition': _voyages(), 'ExpeditionArea': _voyage_areas(), 'Next': _features(), 'Helper': _help(), 'CampaignList': _campaigns(),
            'Banner': _banners(), 'Notification': _notifications(), 'DefPoint': _points(), 'Yggdrasill': _lamp_tree(), 'VIPCurve': _vip(),
            'RewardPoint': _arena_ranks(), 'RewardRank': _arena_places(), 'Tag': _tags(), 'CardPotential': _potentials(), 'Radio': _music()}.items():
        write(table, list(records))
    write('TaskGroup', [{'id': 1, 'name': texts('Lantern Week'), 'order': 1, 'category': 0, 'bannerURL': banner('lantern-week')}])
    write('Tips', [{'id': number, 'category': 0, 'spine_skin': 'smile', 'caption': texts(tip['title']), 'tip': texts(tip['text'])}
                   for number, tip in enumerate(THINGS['tips'], 1)])
    write('ColorSetting', [{'id': number, 'red': red, 'green': green, 'blue': blue} for number, (red, green, blue) in enumerate(COLOURS, 1)])
    write('KnightJob', [{'job': job, 'position': positions} for job, positions in OFFICES.items()])
    write('KnightFlag', [{'id': number, 'type': kind, 'bundleName': 'interface', 'atlasName': 'icons', 'iconName': icon}
                         for kind, icons in FLAGS.items() for number, icon in enumerate(icons, 1)])
    # Buttons that are always there, and devices that tell the truth about their edges.
    write('InvisibleButton', [{'key': key, 'invisible': False} for key in ('event', 'event$Android', 'cashier', 'cashier$Android')])
    write('DeviceInformation', [])
