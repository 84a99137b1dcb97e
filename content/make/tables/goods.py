"""Items, equipment and its affixes, and what every kind of work on things and people costs."""
from growth import equipment_curve
from ids import (AFFIX, CARD, EQUIPMENT, GROWTH, ITEM, KIND, PASS, POTENTIAL, REFINE, SET_BUFF, SET_OF_FOUR,
                 SET_OF_TWO, SKIN_CARD, SKIN_ITEM, TAG)
from source import FIGHTING, HEROINES, NUMBERS, SKINS, THINGS, called, texts, write

# What the world's words for an item's use mean to the client, the most telling first.
USAGE = {'money': 0, 'draw': 2, 'garden': 8, 'fertiliser': 9, 'craft': 10, 'gift': 13, 'gear': 99,
         'growth': 99, 'token': 99, 'keepsake': 99}
# The library collects these; those make their owner stronger.
COLLECTED, STRENGTHENS = 105, 102
# In lists of materials: what the upgraded thing asks for by itself, and another of its kind.
PLACEHOLDERS = {'own': 1, 'another': 2}


def _icon(thing):
    if 'icon' in thing:
        return {'atlasName': 'interface/icons', 'iconName': thing['icon']}
    return {'atlasName': 'interface/items', 'iconName': thing['picture']}


def _items():
    for order, item in enumerate(THINGS['items'], 1):
        name, rare = item['id'], item['rarity']
        record = {'id': ITEM[name], 'name': texts(item['name']), 'info': texts(item['text']), 'order': order,
                  'rare': rare, **_icon(item),
                  'borderAtlas': 'interface/cards', 'borderName': f'frame-{rare}',
                  'isVisible': name not in ('spark', 'anchor', 'gem'),
                  'showQuestAtSpeedAccess': True, 'maximum': 999999999 if 'money' in item['use'] else 9999}
        usages = sorted({USAGE[use] for use in item['use'] if use in USAGE}, key=list(USAGE.values()).index)
        if 'gift' in item['use']:
            # Anybody can be given it. Who likes it best stands in CharInfo.
            record |= {'usage': 1, 'param1': 100, 'param2': NUMBERS['giftBond'][rare - 1],
                       'paramS1': 'kizuna', 'usage_extra': usages}
        elif usages:
            record |= {'usage': usages[0], 'usage_extra': usages}
        if {'gift', 'keepsake'} & set(item['use']):
            record['usage_extra'].append(COLLECTED)
        yield record | NUMBERS['items'].get(name, {})
    for order, counter in enumerate(NUMBERS['counters'], 101):
        counter = dict(counter)
        rare = counter.pop('rarity')
        record = {'id': ITEM[counter.pop('id')], 'name': texts(counter.pop('name')),
                  'info': texts(counter.pop('text')), 'order': order, 'rare': rare,
                  **_icon(counter), 'borderAtlas': 'interface/cards', 'borderName': f'frame-{rare}',
                  'isVisible': counter['usage'] < 100 or counter['usage'] == STRENGTHENS,
                  'maximum': 999999999}
        yield record | {key: value for key, value in counter.items() if key not in ('icon', 'picture')}
    for order, heroine in enumerate(HEROINES, 201):
        who = heroine['id']
        yield {'id': ITEM['card-of-' + who], 'name': texts(called(heroine) + "'s calling card"),
               'order': order, 'rare': 4,
               'info': texts('She leaves one wherever she has had a good evening. Enough of them, and she passes a limit.'),
               'atlasName': 'portraits/faces', 'iconName': who, 'borderAtlas': 'interface/cards',
               'borderName': 'frame-4', 'isVisible': True,
               'usage': 100, 'maximum': 9999}


def _skins():
    for order, skin in enumerate(SKINS, 301):
        yield {'id': SKIN_ITEM[skin['id']], 'name': texts(skin['name']), 'info': texts(skin['text']),
               'order': order, 'rare': 5, 'atlasName': 'portraits/faces',
               'iconName': f'{skin["of"]}-{skin["id"]}', 'borderAtlas': 'interface/cards',
               'borderName': 'frame-5', 'isVisible': True, 'usage': 7, 'maximum': 1,
               'param1': CARD[skin['of']], 'param2': SKIN_CARD[skin['id']]}


def _equipment():
    for order, piece in enumerate(THINGS['equipment'], 1):
        kind, rare = piece['kind'], piece['rarity']
        plan = NUMBERS['kinds'][kind]
        grown = 1 + 0.35 * (rare - 1)
        stats = {stat: round(value * grown, 3) if value < 1 else round(value * grown)
                 for stat, value in plan.items() if stat not in ('name', 'icon', 'isWeapon', 'isntEquipment', 'each')}
        yield {
            'id': EQUIPMENT[piece['id']], 'name': texts(piece['name']), 'info': texts(piece['text']),
            'order': order, 'rare': rare, 'rareMax': 6, 'limit': 5,
            'atlasName': 'interface/icons' if 'icon' in piece else 'things/gear',
            'iconName': piece.get('icon', piece['id']), 'borderAtlas': 'interface/cards',
            'borderName': f'frame-{rare}',
            'type': KIND[kind], **stats, 'enhanceBonusRate': 1,
            'refineType_enhance': REFINE['equipment'] + rare, 'refineType_rare': REFINE['equipment-rarity'],
            'refineType_limit': REFINE[piece.get('limit', 'equipment-limit')],
            **({'tag': [TAG[tag] for tag in piece['tags']]} if 'tags' in piece else {}),
            'curveAbilityType1_enhance': equipment_curve(kind, rare), 'curveAbilityType2_enhance': rare,
            'curveAbilityType1_limitBreak': GROWTH['limit'], 'curveAbilityType2_limitBreak': KIND[kind],
            'max_enhanceBonus': 10, 'refineType_enhanceBonus': REFINE['extra-work'],
            'abCurve_enhanceBonus': GROWTH['extra-work'],
            'canSell': piece.get('canSell', True), 'id_sell1': ITEM['anchor'], 'amount_sell1': 200 * rare * rare,
            'id_sell2': ITEM['brass-screws'], 'amount_sell2': rare,
            'regachaID_prefix': 1, 'regachaID_suffix': 1,
            'refineType_regacha': [REFINE['affix'], REFINE['affix'] + 1],
            'max_customize': 3 if rare >= 3 else 0, 'refineType_customize': REFINE['fitting'],
            'grade_customize': 5,
            'curveAbility_customize': [GROWTH['fitting'] + kind for kind in range(3)],
        }


def _affixes():
    for set_ in THINGS['sets']:
        name = set_['id']
        plan = FIGHTING['sets'][name]
        icon = {'atlasName': 'things/gear', 'iconName': 'set-' + name}
        for ids, size, count, title in ((SET_OF_TWO, 'two', 2, set_['name']),
                                        (SET_OF_FOUR, 'four', 4, 'Whole ' + set_['name'].removeprefix('The '))):
            yield {'id': ids[name], 'name': texts(title), 'info': texts(set_[size]), 'order': ids[name],
                   'rare': 3 if count == 2 else 5, **icon,
                   'conditionNumber': count, 'buffID': [SET_BUFF[name, size]], 'grade': 0,
                   **{stat: value * count // 2 if value >= 1 else value * count / 2
                      for stat, value in plan['each'].items()}}
    for affix in NUMBERS['affixes']:
        affix = dict(affix)
        number = AFFIX[affix.pop('id')]
        yield {'id': number, 'name': texts(affix.pop('name')), 'info': texts(affix.pop('text')),
               'order': number, 'rare': 2,
               'atlasName': 'interface/icons', 'iconName': 'equipment', 'grade': 5, **affix}


def _row(refine, level, **requires):
    """The materials of one upgrade, by the items' names: oiled_rope for oiled-rope."""
    row = {'type': refine, 'enhanceValue': level}
    for place, (name, amount) in enumerate(requires.items(), 1):
        row[f'id_require{place}'] = PLACEHOLDERS.get(name) or ITEM[name.replace('_', '-')]
        row[f'amount_require{place}'] = amount
    return row


def _work_on_equipment():
    for rare in range(1, 7):
        for level in range(30):
            yield _row(REFINE['equipment'] + rare, level, anchor=50 * rare * (level + 1),
                       whetstone=1 + level // 5 * (1 + rare // 3))
        yield _row(REFINE['equipment-rarity'], rare, anchor=2000 * rare, ore=4 * rare, guild_ribbon=rare)
    for level in range(5):
        yield _row(REFINE['equipment-limit'], level, another=1, anchor=1500 * (level + 1))
        yield _row(REFINE['equipment-limit-by-items'], level, polish=5 * (level + 1), anchor=3000 * (level + 1))
    for level in range(10):
        yield _row(REFINE['extra-work'], level, anchor=800 * (level + 1), polish=2 + level,
                   brass_screws=2 + level)
    yield _row(REFINE['affix'], 0, brass_fitting=1, anchor=1000)
    yield _row(REFINE['affix'] + 1, 0, gem=20)
    for level in range(4):
        yield _row(REFINE['fitting'], level, brass_fitting=1 + level, anchor=1000 * (level + 1))
        yield _row(REFINE['fittings-again'], level, brass_fitting=1, anchor=500)
    yield _row(REFINE['fittings-off'], 0, anchor=500)


def _work_on_people():
    for level in range(6):
        yield _row(REFINE['card-limit'], level, own=10 * (level + 1), half_ticket=1 + level // 2,
                   anchor=3000 * (level + 1))
        yield _row(REFINE['card-rarity'], level, guild_ribbon=2 * (level + 1), anchor=4000 * (level + 1))
    for level in range(5):
        yield _row(REFINE['memory-limit'], level, another=1, anchor=1000 * (level + 1))
    yield _row(REFINE['awaken'], 0, lamp_glass=5, guild_ribbon=2, anchor=20000)
    yield _row(REFINE['awaken-again'], 0, lamp_glass=15, half_ticket=3, anchor=60000)
    for level in range(19):
        yield _row(REFINE['skill'], level, tuning_fork=1 + level // 3, anchor=600 * (level + 1))
    yield _row(REFINE['skill-awaken'], 0, tuning_fork=10, lamp_glass=3)
    for place in POTENTIAL.values():
        for level in range(10):
            yield _row(REFINE['potential'] + place - 1, level, marked_page=1 + level // 2,
                       anchor=800 * (level + 1))


def _other_work():
    yield _row(REFINE['guild-skill'], 0, ink=2, anchor=1000)
    yield _row(REFINE['forget-guild-skill'], 0, anchor=500)
    yield _row(REFINE['knight-skill'], 0, guild_ribbon=1, anchor=2000)
    yield _row(REFINE['forget-knight-skill'], 0, anchor=1000)
    yield _row(REFINE['birthday'], 0, gem=100)
    yield _row(REFINE['story'], 0, candles=3)
    for times in range(21):
        yield _row(REFINE['bag'], times, gem=20 + 5 * times)
    # One list for each of the eight stats that a voyage's collection raises.
    for stat in range(8):
        for level in range(20):
            yield _row(REFINE['voyages'] + stat, level, shells=2 + level, anchor=300 * (level + 1))


def _passes():
    yield {'id': PASS['season'], 'name': texts('Season Ticket'),
           'info': texts('Battles at twice their speed, and a chair with your name on.'), 'order': 1,
           'atlasName': 'interface/icons', 'iconName': 'star', 'command_iconName': texts('Season Ticket')}
    yield {'id': PASS['lantern-week'], 'name': texts('Lantern Week'),
           'info': texts('Tasks for seven evenings, and a lamp for each.'), 'order': 2,
           'atlasName': 'interface/icons', 'iconName': 'light', 'command_iconName': texts('Lantern Week'),
           'command_strParam1': 'screens', 'command_strParam2': 'UITaskPanel_campaign',
           'command_strParam3': 'tasks/lantern-week'}
    yield {'id': PASS['visitor'], 'name': texts("Visitor's Pass"),
           'info': texts('For your first week ashore. People drop things where you will find them.'),
           'order': 3, 'atlasName': 'interface/icons', 'iconName': 'story'}


def make():
    write('Item', [*_items(), *_skins()])
    write('Qualification', list(_passes()))
    write('EquipType', [{'id': number, 'name': texts(NUMBERS['kinds'][kind]['name']), 'order': number,
                         'atlasName': 'interface/icons',
                         'iconName': NUMBERS['kinds'][kind]['icon'],
                         'isWeapon': NUMBERS['kinds'][kind].get('isWeapon', False),
                         'isntEquipment': NUMBERS['kinds'][kind].get('isntEquipment', False)}
                        for kind, number in KIND.items()])
    write('Equipment', list(_equipment()))
    write('Build', list(_affixes()))
    write('Refine', [*_work_on_equipment(), *_work_on_people(), *_other_work()])
