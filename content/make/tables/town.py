"""Everything around the quests: campaigns, guilds, and what opens when."""
import json
from collections import Counter

from growth import POTENTIAL_LEVELS
from ids import (CARD, CHARACTER, COLOUR, CURVE, FEATURE, GROWTH, GUILDS, ITEM, JOB, LAMP_BRANCH, PASS,
                 POTENTIAL, PROFILE_TAG, QUEST, REFINE, STORY_TAG, TAG, named)
from source import (CONTENT, FIGHTING, HEROINES, NUMBERS, SETTINGS, THINGS, TOWN, called, joined, plain, read,
                    texts, write, write_file)

ICONS = 'interface/icons'
SHOPS = read('../answers/account/shops.json')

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


# ---- What opens when
def _features():
    for order, feature in enumerate((feature for feature in TOWN['features'] if 'after' in feature), 1):
        area, number = QUEST[feature['after']]
        yield {'id': FEATURE[feature['key']], 'order': order, 'systemKey': feature['key'],
               'name': texts(feature['name']), 'info': texts(feature['text']),
               'iconName': icon if '/' in (icon := feature['icon']) else f'{ICONS}/{icon}',
               **({'helperKey': feature['key']} if 'help' in feature else {'isInvisible': True}),
               'LimitArea': area, 'LimitStage': number}
    # Her page opens with her card.
    for order, heroine in enumerate(HEROINES, 1):
        who = heroine['id']
        yield {'id': 100 + order, 'order': 100 + order, 'systemKey': f'baseCharacter_{CHARACTER[who]}',
               'isInvisible': True, 'name': texts(called(heroine)),
               'info': texts(heroine['intro']), 'iconName': f'portraits/faces/{who}', 'CardID': CARD[who],
               'CardLevel': 1}


def _help():
    pages = Counter()
    for feature in TOWN['features']:
        if 'help' in feature:
            yield {'flag': feature['key'], 'index': pages[feature['key']], 'caption': texts(feature['name']),
                   'content': joined(feature['help'], '\n\n')}
            pages[feature['key']] += 1
    # Those that are a web page explain themselves.
    for campaign in (campaign for campaign in THINGS['campaigns'] if 'page' not in campaign):
        for flag, text in (('intro_', campaign['text']), ('help_', campaign['do'])):
            yield {'flag': flag + campaign['id'], 'index': 0, 'caption': texts(campaign['name']),
                   'content': texts(text), 'bannerBundle': 'campaigns', 'bannerAsset': campaign['id'] + '_v1'}
    for index, page in enumerate(TOWN['arenaHelp']):
        yield {'flag': 'help_arena', 'index': index, 'caption': texts(page['title']), 'content': texts(page['text']),
               'bannerBundle': 'bg', 'bannerAsset': 'yard-far'}
    for index, tip in enumerate(THINGS['tips']):
        yield {'flag': 'tips', 'index': index, 'caption': texts(tip['title']), 'content': texts(tip['text']),
               'bannerBundle': 'bg', 'bannerAsset': 'quay-far'}


# ---- Campaigns
def banner(name):
    """A picture of content/downloads, as the client asks the content server for it."""
    return f'http://[cdn]/banner/{name}.png'


def _way_to(campaign):
    package, screen = campaign['screen'].split('/')
    return _command(CAMPAIGN, strParam1=package, strParam2=screen, strParam3=campaign.get('key', campaign['id']))


def _campaigns():
    for order, campaign in enumerate(THINGS['campaigns'], 1):
        yield {'id_key': campaign['id'], 'type': 0, 'caption': texts(campaign['name']), 'order': 100 - order,
               'bannerURL': banner(campaign['id']),
               'contentBannerURL': banner(campaign['id']), 'contentPrefabBundle': 'screens',
               'contentPrefabAsset': 'CampaignListContent',
               'goURL': campaign.get('page') or _way_to(campaign)}
    yield {'id_key': 'seven-good-evenings', 'type': 1, 'caption': texts(THINGS['login']['title']),
           'order': 100, 'bannerURL': banner('login'),
           'contentPrefabBundle': 'screens', 'contentPrefabAsset': 'LoginBonusContent'}


def _write_campaign_texts():
    about = {'campaign_about_' + campaign['id']: joined([campaign['text'], campaign['do']], '\n')
             for campaign in THINGS['campaigns']}
    written = json.dumps(about, indent=2, ensure_ascii=False)
    write_file(CONTENT / 'captions/campaign-list.json',
               f'// Written by make/tables from world/things.json.\n{written}\n')


def _banners():
    what_is_on = _command(CAMPAIGN, strParam1='screens', strParam2='UICampaignListPanel')
    posters = {'campaigns': what_is_on, 'rules': SETTINGS['text']['0_title_userTreatyURL@Corvina'],
               'help': SETTINGS['text']['2_lobby_helpURL']}
    for order, (poster, link) in enumerate(posters.items(), 1):
        yield {'id': order, 'type': 0, 'order': order, 'bannerBundle': 'screens',
               'bannerAsset': 'Poster_' + poster, 'goURL': link}
    # Pops up once a day. A player's first evening is left in peace.
    yield {'id': 1, 'type': 2, 'order': 1, 'bannerURL': banner('lantern-week'), 'goURL': what_is_on,
           'accountLevel_up': 3}
    # Seen during the download, when no package is there yet.
    for order, picture in enumerate(['lantern-week', 'thursday-market', 'the-wall-walks', 'the-queue'], 1):
        yield {'id': order, 'type': 1, 'order': order, 'bannerURL': banner(picture)}


def _notifications():
    for message in TOWN['notifications']:
        record = {'key': message['group'], 'group': message['group'], 'title': texts(message['title']),
                  'content': texts(message['text'])}
        if 'hoursBefore' in message:
            record['notifySec'] = message['hoursBefore'] * 3600
        yield record | ({'hourBegin': message['from']} if 'from' in message else {})


# ---- Points that are used up
def _points():
    for point in TOWN['points']:
        plan = {member: named(value) if str(value).startswith('@') else value
                for member, value in point.items()}
        number, key, name = plan.pop('id'), plan.pop('key'), plan.pop('name')
        yield {'id': number, 'key': key, 'name': texts(name), 'order': number, 'atlasName': ICONS,
               'iconName': 'action-points' if key == 'ap' else 'battle',
               'playLogKey': 'recover_' + key,
               'actionName': texts('Once more' if key != 'ap' else 'More sparks'), **plan}


# ---- The account and its guild
def _lamp_tree():
    """Some branches of eight lamps, each lamp after the one before it."""
    for line, branch in enumerate(TOWN['lampTree']):
        for step in range(8):
            number = LAMP_BRANCH[branch['stat']] + step
            node = {'id': number, 'requireID': number - 1 if step else -1, 'consumeNeed': 1 + step,
                    'line': line, 'offset': int(step == 7)}
            yield node | ({branch['last']: 0.02} if step == 7 else {branch['stat']: branch['each'] * (1 + step)})


def _vip():
    # Without a record the button that speeds a battle in turns up would slow it down.
    yield {'type': 0, 'ordinal': 0, 'param2': 2}
    for level in range(1, 6):
        yield {'type': 0, 'ordinal': level, 'param2': 2.5 if level < 3 else 3,
               **_plain_gifts(('gem', 50 * level), ('soup', level))}
        for kind, value in ((1, 10 * level), (2, 5 * level), (7, level), (8, 10 * level), (9, level)):
            yield {'type': kind, 'ordinal': level, 'param1': value}
        for kind, shop in ((3, '1'), (4, '3')):
            yield {'type': kind, 'ordinal': level,
                   'param3': [goods['id'] for goods in SHOPS['goodsList'][shop] if level in goods.get('vipLevel', [])]}
        yield {'type': 6, 'ordinal': level, 'param3': [ITEM['bun']]}


def _arena_ranks():
    for kind in ('playercpu', 'player3v3', 'worldboss', 'normal'):
        for level, rank in enumerate(TOWN['ranks'], 1):
            yield {'type': kind, 'level': level, 'curve': CURVE['arena'], 'rank': texts(rank),
                   'atlasName': 'things/small', 'iconName': f'rank-{level}',
                   **_plain_gifts(('gem', 10 * level), ('anchor', 1000 * level))}


def _arena_places():
    for kind in ('playercpu', 'player3v3', 'worldboss', 'normal'):
        for place in TOWN['places']:
            yield {'type': kind, 'rankStart': place['from'], 'rankEnd': place['to'],
                   **_plain_gifts(('gem', place['gems']), ('anchor', 50 * place['gems']))}


def _tags():
    for guild in GUILDS:
        yield {'id': TAG[guild], 'isVisible': True, 'name': texts(guild, 'Guild'),
               'info': texts(f'Of the {guild} guild.')}
    for job in FIGHTING['jobs']:
        yield {'id': TAG[job], 'isVisible': True, 'name': texts(job.capitalize()),
               'info': texts(f'Fights as a {job}.' if job != 'archer' else 'Fights as an archer.')}
    for name, shown in (('townsfolk', 'Townsfolk'), ('shadow', 'Shadow'), ('of-the-sea', 'Of the sea')):
        yield {'id': TAG[name], 'isVisible': name != 'townsfolk', 'name': texts(shown), 'info': texts(shown)}
    for name, number in STORY_TAG.items():
        yield {'id': number, 'isVisible': True, 'usage': [2], 'name': texts(name), 'info': texts(name)}
    for name, number in PROFILE_TAG.items():
        yield {'id': number, 'isVisible': True, 'usage': [1], 'name': texts(name), 'info': texts(name)}


def _potentials():
    for trade in JOB.values():
        for potential in NUMBERS['potentials']:
            place = POTENTIAL[potential['name']]
            yield {'id': trade * 10 + place, 'type': trade, 'name': texts(potential['name']),
                   'info': texts(potential['text']), 'order': place,
                   'atlasName': ICONS, 'iconName': potential['icon'],
                   'maxLevel': POTENTIAL_LEVELS, 'refineType': REFINE['potential'] + place - 1,
                   'curveAbilityType1': GROWTH['potential'], 'curveAbilityType2': place,
                   'unlockEquipmentIndex': place - 1, 'unlockEquipmentLevel': potential['wearsFrom']}


def make():
    _write_campaign_texts()
    for table, records in {
            'Next': _features(), 'Helper': _help(), 'CampaignList': _campaigns(),
            'Banner': _banners(), 'Notification': _notifications(), 'DefPoint': _points(),
            'Yggdrasill': _lamp_tree(), 'VIPCurve': _vip(),
            'RewardPoint': _arena_ranks(), 'RewardRank': _arena_places(), 'Tag': _tags(),
            'CardPotential': _potentials()}.items():
        write(table, list(records))
    write('Radio', [{'name': plain(texts(name)), 'bgm': piece} for piece, name in TOWN['radio'].items()])
    write('Tips', [{'id': number, 'category': 0, 'spine_skin': 'smile', 'caption': texts(tip['title']),
                    'tip': texts(tip['text'])}
                   for number, tip in enumerate(THINGS['tips'], 1)])
    write('ColorSetting', [{'id': number, **dict(zip(('red', 'green', 'blue'), bytes.fromhex(colour)))}
                           for colour, number in COLOUR.items()])
    write('KnightJob', [{'job': int(job), 'position': positions}
                        for job, positions in TOWN['offices'].items()])
    write('KnightFlag', [{'id': number, 'type': kind, 'bundleName': 'flags', 'atlasName': 'parts',
                          'iconName': f'{name}-{number}'}
                         for kind, (name, count) in enumerate(TOWN['flags'].items(), 1)
                         for number in range(1, count + 1)])
    # Buttons that are always there, and devices that tell the truth about their edges.
    write('InvisibleButton', [{'key': key, 'invisible': False}
                              for key in ('event', 'event$Android', 'cashier', 'cashier$Android')])
    write('DeviceInformation', [])
