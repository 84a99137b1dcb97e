"""The quest areas and, in Map/, their quests."""
import math
import re
from itertools import accumulate

from ids import (ARENA, ARENA_OF_THREE, AREA, CAMPAIGN_AREA, CAMPAIGN_QUEST, CARD, EVENT, EVENT_QUEST, EXERCISES,
                 ITEM, OPPONENT, QUEST, STORY_QUEST, WALL, WAY, errand)
from source import CAMPAIGN_AREAS, FIGHTING, HEROINES, NUMBERS, QUESTS, STORIES, THINGS, TOWN, called, texts, write
from turns import STATE, TURNS

MAIN, ERRANDS, EVENTS, CAMPAIGNS, WORLD_BOSS, ARENAS = 101, 102, 103, 960, 970, 980
TEAM, OPPONENTS, MEMORIES = 0, 1, 10
WIPE, SURVIVE = 0, 5
SWEPT, REPEATED = 1, 2
HEROINE = {called(heroine): CARD[heroine['id']] for heroine in HEROINES}
SHADOWS = {shadow['id'] for shadow in QUESTS['shadows']}
RARITY = {**{item['id']: item['rarity'] for item in THINGS['items']}, **{'card-of-' + who: 4 for who in CARD}}
STORY = {story['id']: story for story in STORIES['stories']}
BATTLE = {quest['id']: quest for area in QUESTS['areas'] for quest in area['quests']}
# Up to here one quest follows the other by itself; then the tutorials show the way.
LAST_FORCED = 5
# After these a tutorial waits in the hall, which the next win would make the player miss.
BACK_TO_THE_HALL = {8, 11}
PLAYS_EACH_DAY = 10
TURNS_OF_A_BOUT = 15
# How many bends the road on each chart has, and how much larger than drawn the screens show it.
BENDS = {'quay': 8, 'market': 7, 'stairs': 7, 'rocks': 8}
CHART_SCALE = 1.4


def _ticks(text):
    """Or turns, for a battle that counts those."""
    if turns := re.search(r'(\d+) turns', text):
        return int(turns[1])
    return int(re.search(r'(\d+) seconds', text)[1]) * 60


def _star(text):
    """Its kind and its parameters, by the words of quests.json."""
    if text == 'Win':
        return 0, []
    if text == 'Nobody falls':
        return 1, []
    if text.startswith('Win within'):
        return 3, [_ticks(text)]
    return 2, [HEROINE[text.removeprefix('Bring ')]]


def team_places(battle=-1, first=0):
    """Four places for heroines, each with a memory."""
    for place in range(first, first + 4):
        point = {'id': -1, 'x': 0, 'y': place, 'memoryHolder': place, 'battle': battle}
        yield {'_type': TEAM, **point}
        yield {'_type': MEMORIES, **point, 'x': -1}


def _opponents(waves, strength, **more):
    for wave, names in enumerate(waves):
        for place, name in enumerate(names):
            point = {'_type': OPPONENTS, 'id': OPPONENT[name], 'x': wave + 1, 'y': place, 'wave': wave,
                     'hpMultiple': strength, **more}
            if name in SHADOWS:
                point['isShadow'] = True
            if FIGHTING['opponents'][name].get('ultimate') and wave == len(waves) - 1:
                point['isBoss'] = True
            yield point


def _rewards(quest):
    """A gift for each star; what it says that one finds may drop, and coins always do."""
    number, find = quest['number'], next(name for name in quest['finds'] if name not in ('gem', 'anchor'))
    gifts = [('gem', 10), ('anchor', 300 + 60 * number), (find, 3 if RARITY[find] < 3 else 1)]
    rewards = {}
    for slot, (name, amount) in enumerate(gifts, 1):
        rewards |= {f'id_gift{slot}': ITEM[name], f'amount_gift{slot}': amount}
    drops = [('anchor', 80 + 20 * number),
             *((name, NUMBERS['drops'][RARITY[name] - 1]) for name in quest['finds'] if name != 'anchor')]
    for slot, (name, amount) in enumerate(drops, 1):
        rewards |= {f'id_loots{slot}': ITEM[name], f'amount_loots{slot}': amount}
    return rewards


def _conditions(quest):
    limit = NUMBERS['waveLimit']
    conditions = {'winType': [WIPE], 'winParam1': [limit]}
    if 'goal' in quest:
        ticks = _ticks(quest['goal'])
        # The limit is that of each wave.
        limit = ticks // len(quest['waves'])
        conditions = {'winType': [SURVIVE], 'winParam1': [ticks]}
    stars = [_star(text) for text in quest['stars']]
    conditions |= {'maxTurn': limit, 'starType': [kind for kind, _ in stars]}
    return conditions | {f'starParam{i}': parameters for i, (_, parameters) in enumerate(stars, 1)}


def _result_screens(name):
    return {'winResultPrefab_bundle': 'screens', 'winResultPrefab_asset': name,
            'loseResultPrefab_bundle': 'screens', 'loseResultPrefab_asset': name + '_lose'}


def _story(story, experience=0):
    return {'questName': texts(story['title']), 'questInfo': texts(story['outline']), 'isPureStory': True,
            'story': story['id'], 'storyOutline': texts(story['outline']), 'starType': [0],
            'id_gift1': ITEM['gem'], 'amount_gift1': 10, 'iconName': 'node-story',
            **({'experience': experience} if experience else {})}


def _seen_at(area):
    """Where the team stands before the quest, and after it."""
    return {'previewTeamBG': f'places/{area["place"]}-still'}


def _limit(key, plays):
    return {'playLogType': 0, 'playLogKey': key, 'playLogLimit': plays}


def _daily(area, quest, plays):
    return {**_limit(f'quest_{area}_{quest}', plays), 'canRecoverPlayLogLimit': True}


def _on_chart(chart, place, count):
    """That one of so many stops, which stand evenly along the chart's road."""
    bends = [(-620 + 1240 * i / (BENDS[chart] - 1), 190 * math.sin(i * 1.7)) for i in range(BENDS[chart])]
    legs = list(zip(bends, bends[1:]))
    ends = list(accumulate(math.dist(*leg) for leg in legs))
    way = ends[-1] * place / max(count - 1, 1)
    (start, end), reached = next(pair for pair in zip(legs, ends) if pair[1] >= way - 1e-6)
    back = (reached - way) / math.dist(start, end)
    x, y = (round(CHART_SCALE * (b + (a - b) * back)) for a, b in zip(start, end))
    return {'mapX': x, 'mapY': y, 'atlasName': 'maps/signs'}


def _lesson(level):
    """Late battles let a newcomer catch up."""
    _, first, power = NUMBERS['experience']['card']
    return round(NUMBERS['lesson'] * first * level ** power)


def _battle(area, quest, hint):
    number = quest['number']
    level = NUMBERS['questLevels'][number - 1]
    opponents = list(_opponents(quest['waves'], NUMBERS['questStrength'][number - 1],
                                limit=NUMBERS['opponentLimits'][number - 1]))
    boss = next((point for point in opponents if point.get('isBoss')), None)
    # Beyond the first area a boss is not swept but fought again and again, and leads nowhere by itself.
    repeats = bool(boss) and area is not QUESTS['areas'][0]
    return {
        'questName': texts(quest['title']), 'questInfo': texts(quest['premise']),
        **({'strategyHint': texts(hint)} if hint else {}),
        'BG': 'places/' + area['place'], 'BattleBG': f'bg/{area["place"]}-far',
        **_seen_at(area), 'bgm': 'boss' if boss else 'battle',
        'level': level, 'cost': 5 + number // 5, 'experience': 20 + 6 * number, 'cardExperience': _lesson(level),
        'pointObject': [*team_places(), *opponents], **_conditions(quest), **_rewards(quest),
        'canSupport': True, 'canAutoNext': not repeats, 'mapSpeedBattleType': REPEATED if repeats else SWEPT,
        'canBattleInMemory': bool(boss), 'saveDetailBattleLog': bool(boss),
        'iconName': 'node-boss' if boss else 'node-open', 'cardID': (boss or opponents[-1])['id'],
    }


def _way_through(area):
    """Kind, name and number of each of its quests."""
    return [(kind, name, number) for (kind, name), (where, number) in WAY.items() if where == AREA[area['id']]]


def _quests(order, area):
    way = _way_through(area)
    for place, (kind, name, number) in enumerate(way):
        # The very first battle waits for nothing.
        waits = place > 0 and number > 1
        record = {
            'areaID': AREA[area['id']], 'questID': number,
            'subName': texts(f'{order}-{place if order == 1 else place + 1}'),
            'preBattle': {str(AREA[area['id']]): [number - 1]} if waits else {},
            **({'forceBattle': True} if number <= LAST_FORCED else {}),
            # Beyond the first area a story brings experience too.
            **(_story(STORY[name], 4 * number if order > 1 else 0) | _seen_at(area) if kind == STORY_QUEST else
               _battle(area, BATTLE[name], BATTLE[name].get('goal', 'Beat everyone'))),
            **({'canAutoNext': False} if number in BACK_TO_THE_HALL else {}),
            'previewTexture': f'maps/area-{area["id"]}', **_on_chart(area['id'], place, len(way)),
        }
        if record.get('mapSpeedBattleType') == SWEPT:
            record |= _daily(AREA[area['id']], number, PLAYS_EACH_DAY)
        yield record


def _side_battle(area, quest):
    """Worth as much as the story's first battle of that level."""
    number = next(i for i, level in enumerate(NUMBERS['questLevels'], 1) if level >= quest['level'])
    record = _battle(area, {**quest, 'number': number}, quest.get('hint'))
    crew = list(team_places())
    if 'crew' in quest:
        crew = [{'_type': TEAM, 'id': CARD[who], 'x': 0, 'y': place} for place, who in enumerate(quest['crew'])]
    if 'relief' in quest:
        # The crew is worn out, and the others come when it has sat down.
        crew = [*({**point, 'hpMultiple': 0.2} for point in crew),
                *({'_type': TEAM, 'id': CARD[who], 'x': -1, 'y': place, 'wave': 1}
                  for place, who in enumerate(quest['relief']))]
    if 'crews' in quest:
        crew = [{**point, 'wave': wave} for wave in range(quest['crews']) for point in team_places(first=4 * wave)]
    record |= {
        'level': quest['level'], 'pointObject': [*crew, *_opponents(quest['waves'], 1)],
        'mapSpeedBattleType': REPEATED if quest.get('series') else 0 if 'crew' in quest else SWEPT,
        'canSupport': 'crew' not in quest, 'canAutoNext': False, 'canBattleInMemory': False,
        **{key: quest[key] for key in ('teamCostMax', 'canRecover', 'cantRetreat') if key in quest},
    }
    return _scripted(record, quest) if 'script' in quest else record


def _in_turns(record, turns, buffs=()):
    """What every battle in turns has: a limit, a crew with some nerve, blows that count."""
    points = [{**point, 'mp': TURNS['nerveAtTheStart']} if point['_type'] == TEAM else point
              for point in record['pointObject']]
    return record | {'BG': record['BG'] + '-still', 'maxTurn': turns, 'winParam1': [turns], 'pointObject': points,
                     'globalBuff': [STATE[name] for name in ('in_turns', *buffs)]}


def _scripted(record, quest):
    record = _in_turns(record, quest['turns'] if 'turns' in quest else _ticks(quest['goal']), quest.get('air', ()))
    for point in record['pointObject']:
        if point['_type'] == OPPONENTS:
            point |= {'hpMultiple': quest.get('strength', 1), 'rare': TURNS['opponentsRarity']}
            if 'summoner' in quest and point['id'] != OPPONENT[quest['summoner']]:
                point['host'] = OPPONENT[quest['summoner']]
    for key, scene in (('story', quest.get('before')), ('endStory', quest.get('after'))):
        if scene:
            record |= {key: scene, key + 'Outline': texts(STORY[scene]['outline'])}
    return record | {'script': quest['script']}


def _last_plain(event):
    return max(EVENT_QUEST[event['id']][quest['title']] for quest in event['quests'] if not quest.get('harder'))


def _event_quests(event):
    area = EVENT[event['id']]
    behind = QUESTS['events'][QUESTS['events'].index(event) + 1:][:1]
    # Unless the next event waits for this one, it leads back to the story.
    following = next((EVENT[other['id']] for other in behind if 'after' not in other), AREA['quay'])
    for number, quest in zip(EVENT_QUEST[event['id']].values(), event['quests']):
        record = {
            'areaID': area, 'questID': number, 'subName': texts(str(number)),
            'preBattle': {str(area): [number - 1]} if number > 1 else {},
            'filter': int(quest.get('harder', False)), **_side_battle(event, quest),
            **_on_chart(event['chart'], number - 1, len(event['quests'])),
        }
        if 'playsEachDay' in quest:
            record |= _daily(area, number, quest['playsEachDay'])
        if number == _last_plain(event):
            record['nextArea'] = following
        yield record


def errand_titles(told):
    return told['title'], told['title'] + ', Again'


def _errand_quests():
    for who, told in QUESTS['errands'].items():
        for place, (title, find) in enumerate(zip(errand_titles(told), ('card-of-' + who, 'ink'))):
            quest = {'title': title, 'premise': told['premise'], 'level': 8 + 7 * place, 'finds': [find],
                     'waves': [[told['against']] * (2 + place)],
                     'stars': ['Win', 'Nobody falls', 'Bring ' + who.title()]}
            yield {'areaID': CARD[who], 'questID': errand(who, place), 'subName': texts(str(place + 1)),
                   'preBattle': {str(CARD[who]): [errand(who, 0)]} if place else {}, 'ownCardID': CARD[who],
                   **_side_battle({'place': 'quay'}, quest), **_on_chart('quay', 3 + place, BENDS['quay']),
                   **_daily(CARD[who], errand(who, place), 3)}


def _look(chart, intro, picture=None):
    """The chart lies behind the story map; the logo is the picture of the area's row."""
    return {'bgTexture': 'maps/town-' + chart, 'logoTexture': 'maps/' + (picture or 'area-' + chart),
            'introPrefabBundle': 'quests', 'introPrefabAsset': 'intro-' + intro, 'keepInfo': True,
            'mapPrefabBundle': 'quests', 'mapPrefabAsset': 'chart-' + chart,
            'atlasName': 'interface/icons', 'iconName': 'quest'}


def _side_areas():
    """Lists begin with the highest order."""
    before = None
    for place, event in enumerate(QUESTS['events']):
        area, quest = QUEST[event['after']] if 'after' in event else before
        yield {'id': EVENT[event['id']], 'name': texts(event['name']), 'info': texts(event['text']),
               'order': 50 - place, 'category': EVENTS, 'mapName': event['id'],
               'preBattle': {str(area): [quest]}, **_look(event['chart'], event['id']),
               'playLogLimit': _limit(f'area_{EVENT[event["id"]]}', event['playsEachDay']),
               'canRecoverPlayLogLimit': True, **({'dateEnd': event['until']} if 'until' in event else {})}
        before = EVENT[event['id']], _last_plain(event)
    for place, (who, told) in enumerate(QUESTS['errands'].items()):
        yield {'id': CARD[who], 'name': texts(f"{who.title()}'s Errand"), 'info': texts(told['premise']),
               'order': 99 - place, 'category': ERRANDS, 'mapName': 'errands',
               **_look('quay', 'errand', 'afternoon-' + who)}


def _arena():
    """The server puts the opponent's team in place of these opponents."""
    common = {'questID': 0, 'BG': 'places/yard', 'BattleBG': 'bg/yard-far', 'previewTeamBG': 'places/yard-still',
              'bgm': 'battle', 'maxTurn': 7200,
              'winType': [WIPE], 'winParam1': [7200], 'starType': [0], 'level': 10, 'noHeroine': True,
              'saveDetailBattleLog': True, **_result_screens('UIBattleRes_Playercpu')}
    heroines = list(CARD.values())

    def opponents(battle=-1, first=0):
        return [{'_type': OPPONENTS, 'id': heroines[first + place], 'x': 1, 'y': first + place,
                 'battle': battle} for place in range(4)]
    yield {**common, 'areaID': ARENA, 'questName': texts('A Friendly Bout'),
           'questInfo': texts('Four a side. Bruna holds the coats.'),
           'teamType': 'playercpu', 'pointObject': [*team_places(), *opponents()]}
    points = [point for battle in range(3)
              for point in (*team_places(battle, 4 * battle), *opponents(battle, 4 * battle))]
    match = _in_turns({**common, 'areaID': ARENA_OF_THREE, 'questName': texts('Three Crews'),
                       'questInfo': texts('Three crews a side, one after the other. Bring a cushion.'),
                       'teamType': 'player3v3', 'pointObject': points}, TURNS_OF_A_BOUT)
    for point in match['pointObject']:
        if point['_type'] == OPPONENTS:
            point['mp'] = TURNS['nerveAtTheStart']
    yield match


def _wall():
    golem = {'_type': OPPONENTS, 'id': OPPONENT['tide_golem'], 'x': 1, 'y': 0, 'isBoss': True,
             'hpMultiple': 40}
    told = _story(STORY['the-wall-walks'])
    yield {'areaID': WALL, 'questID': 0, 'atlasName': 'maps/signs',
           **{key: told[key] for key in told if 'gift' not in key}}
    yield {'areaID': WALL, 'questID': 1, 'subName': texts('All hands'), 'id_loots1': ITEM['ore'], 'amount_loots1': 10,
           'questName': texts('The Wall Walks'),
           'questInfo': texts('One very large tide golem, for the whole town to bring home.'),
           'BG': 'places/quay', 'BattleBG': 'bg/quay-far', 'previewTeamBG': 'places/quay-still', 'bgm': 'boss',
           'teamType': 'worldboss', 'maxTurn': 5400,
           'winType': [SURVIVE], 'winParam1': [5400], 'starType': [0], 'level': 40,
           'saveDetailBattleLog': True, **_result_screens('UIBattleRes_Boss'),
           'pointObject': [*team_places(), golem]}


def _exercises():
    """Fought for show, a quest for each layer of the training. The opponents are there to last."""
    for layer, lesson in enumerate(TOWN['exercises']):
        opponents = [{**point, 'isBoss': False} for point in _opponents([lesson['against']], 4)]
        yield {'areaID': EXERCISES, 'questID': layer, 'questName': texts(f'Lesson {layer + 1}'),
               'BG': 'places/yard', 'BattleBG': 'bg/yard-far', 'maxTurn': 3600, 'winType': [WIPE],
               'winParam1': [3600], 'starType': [0], 'level': lesson['level'], 'noHeroine': True,
               'pointObject': [*team_places(), *opponents]}


def _campaign_quests(campaign):
    area = CAMPAIGN_AREA[campaign['id']]
    for number, quest in zip(CAMPAIGN_QUEST[campaign['id']].values(), campaign['quests']):
        yield {'areaID': area, 'questID': number, 'subName': texts(str(number + 1)),
               'preBattle': {str(area): [number - 1]} if number else {}, **_side_battle(campaign, quest),
               **_on_chart(campaign['chart'], number + 1, len(campaign['quests']) + 2),
               'id_loots1': ITEM[campaign['token']], 'amount_loots1': campaign['tokens'] * (number + 1),
               **({'teamType': campaign['id']} if campaign.get('ownCrew') else {})}


def _campaign_areas():
    for order, campaign in enumerate(CAMPAIGN_AREAS, 1):
        yield {'id': CAMPAIGN_AREA[campaign['id']], 'name': texts(campaign['name']), 'info': texts(campaign['text']),
               'order': order, 'category': CAMPAIGNS, 'mapName': campaign['id'],
               **_look(campaign['chart'], campaign['chart'])}


def _opened_by(area):
    """A battle, or a scene of the story."""
    if 'after' not in area:
        return {}
    where, number = QUEST.get(area['after']) or WAY[STORY_QUEST, area['after']]
    return {str(where): [number]}


def _areas():
    for order, area in enumerate(QUESTS['areas'], 1):
        yield {
            'id': AREA[area['id']], 'name': texts(area['name']), 'info': texts(area['text']), 'order': order,
            'category': MAIN, 'mapName': area['id'],
            'preBattle': _opened_by(area), 'memoryCategory': 1, **_look(area['id'], area['id']),
        }
    yield {'id': ARENA, 'name': texts("The Blades' Yard"),
           'info': texts('Duels at all hours, weather by arrangement.'), 'order': 5, 'category': ARENAS,
           'mapName': 'yard',
           'bgTexture': 'bg/yard-far', 'atlasName': 'interface/icons', 'iconName': 'battle'}
    yield {'id': ARENA_OF_THREE, 'name': texts('Three Crews'),
           'info': texts('The same yard, booked for the whole evening.'), 'order': 7, 'category': ARENAS,
           'mapName': 'yard', 'bgTexture': 'bg/yard-far', 'atlasName': 'interface/icons', 'iconName': 'battle'}
    yield {'id': WALL, 'name': texts('The Wall Walks'),
           'info': texts('It is halfway up Receipt Street, looking in at the windows.'), 'order': 6,
           'category': WORLD_BOSS,
           'mapName': 'wall', 'bgTexture': 'bg/quay-far', 'atlasName': 'interface/icons',
           'iconName': 'battle'}
    yield {'id': EXERCISES, 'name': texts('Evening Exercises'), 'info': texts('Mind the lamp.'), 'order': 8,
           'mapName': 'exercises', 'bgTexture': 'bg/yard-far', 'atlasName': 'interface/icons', 'iconName': 'team'}


def make():
    write('Map/BattleArea', [*_areas(), *_side_areas(), *_campaign_areas()])
    for order, area in enumerate(QUESTS['areas'], 1):
        records = list(_quests(order, area))
        if order < len(QUESTS['areas']):
            records[-1]['nextArea'] = AREA[QUESTS['areas'][order]['id']]
        write('Map/' + area['id'], records)
    for event in QUESTS['events']:
        write('Map/' + event['id'], list(_event_quests(event)))
    for campaign in CAMPAIGN_AREAS:
        write('Map/' + campaign['id'], list(_campaign_quests(campaign)))
    write('Map/errands', list(_errand_quests()))
    write('Map/yard', list(_arena()))
    write('Map/exercises', list(_exercises()))
    write('Map/wall', list(_wall()))
