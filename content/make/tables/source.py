"""Reading what people write in content/world, and writing tables of it."""
import json
import re
import sys
from collections import Counter
from pathlib import Path

CONTENT = Path(__file__).resolve().parents[2]
WORLD = CONTENT / 'world'
TABLES = CONTENT / 'tables'


def _once(entries):
    """The second of two with one name would hide the first."""
    for name, times in Counter(name for name, _ in entries).items():
        if times > 1:
            sys.exit(f'"{name}" stands twice in content/world, where only one can hold.')
    return dict(entries)


def read(name):
    """A file of content/world. Lines may be comments."""
    text = (WORLD / name).read_text(encoding='utf-8')
    return json.loads(re.sub(r'(?m)^\s*//.*$', '', text), object_pairs_hook=_once)


def words(text):
    """A text that stands in several lines of its file is one text."""
    return ' '.join(text) if isinstance(text, list) else text


# By the English text, which may begin with whose it is: "Omara: Yes."
JAPANESE = _once([entry for file in sorted(WORLD.glob('ja/*.json')) for entry in read(f'ja/{file.name}').items()])
_found, _missed = set(), set()
JAPANESE_GAPS = {' ': '', ', ': '、'}


def _japanese(english, whose):
    for key in (f'{whose}: {english}', english):
        if key in JAPANESE:
            _found.add(key)
            return JAPANESE[key]
    if re.search('[A-Za-z]{2}', english):
        _missed.add(english)
    return None


def texts(text, whose=''):
    """What the client shows, by language."""
    english = words(text)
    japanese = _japanese(english, whose)
    return {'en': english} if japanese is None else {'en': english, 'ja': japanese}


def joined(parts, between):
    """One text of several, each with a translation of its own."""
    translated = [texts(part) for part in parts]
    return {language: gap.join(part[language] for part in translated)
            for language, gap in (('en', between), ('ja', JAPANESE_GAPS.get(between, between)))
            if all(language in part for part in translated)}


def plain(by_language):
    """For the members of the tables that are a plain text."""
    return '@' + json.dumps(by_language, ensure_ascii=False)


def _in_japanese(script):
    if isinstance(script, list):
        return [_in_japanese(node) for node in script]
    node = dict(script)
    for member, whose in (('name', ''), ('message', script.get('name'))):
        if member in node:
            node[member] = _japanese(node[member], whose) or node[member]
    if 'option' in node:
        node['option'] = _in_japanese(node['option'])
    return node


def _quoted(text):
    """As it stands in the files."""
    return json.dumps(text, ensure_ascii=False)


def compare_languages():
    """Names what has lost its translation, and the translations of what is said no more."""
    problems = [f'No Japanese text in world/ja: {_quoted(text)}' for text in sorted(_missed)]
    problems += [f'Nothing says this any more, but world/ja has it: {_quoted(text)}'
                 for text in JAPANESE if text not in _found]
    print(*problems, sep='\n', end='\n' if problems else '')
    if problems and '--check' in sys.argv:
        sys.exit(1)


def write_file(file, text):
    """With --check it only says what is not as it would be written."""
    if '--check' not in sys.argv:
        file.parent.mkdir(parents=True, exist_ok=True)
        file.write_text(text, encoding='utf-8')
    elif not file.exists() or file.read_text(encoding='utf-8') != text:
        sys.exit(f'{file.relative_to(CONTENT)} is not what content/world says: run python3 content/make/tables')


def write_list(file, records):
    """A record in each line, so that a change to one is a change of one line."""
    lines = ',\n'.join(json.dumps(record, ensure_ascii=False, separators=(',', ':')) for record in records)
    write_file(file, '[\n' + lines + '\n]\n' if records else '[]\n')


def write(table, records):
    write_list(TABLES / (table + '.json'), records)


def write_script(package, name, script):
    """What is spoken in it is translated; what it does is the same in every language."""
    for language, spoken in (('en', script), ('ja', _in_japanese(script))):
        write_list(CONTENT / f'packages/{package}_{language}/text/{name}.json', spoken)


CHARACTERS = read('characters.json')
QUESTS = read('quests.json')
CAMPAIGN_AREAS = read('campaigns.json')['areas']
STORIES = read('stories.json')
THINGS = read('things.json')
FIGHTING = read('fighting.json')
NUMBERS = read('numbers.json')
TOWN = read('town.json')
VOYAGES = read('voyages.json')
SETTINGS = read('settings.json')
# A feature's own file adds to these.
for file in sorted(WORLD.glob('settings/*.json')):
    for kind, values in read(file).items():
        SETTINGS[kind] = _once([*SETTINGS[kind].items(), *values.items()])

HEROINES = CHARACTERS['heroines']
SKINS = read('skins.json')


def called(heroine):
    return heroine['name'].split()[0]
