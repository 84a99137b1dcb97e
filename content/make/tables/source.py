"""Reading what people write in content/world, and writing tables of it."""
import json
import re
import sys
from pathlib import Path

CONTENT = Path(__file__).resolve().parents[2]
WORLD = CONTENT / 'world'
TABLES = CONTENT / 'tables'


def read(name):
    """A file of content/world. Lines may be comments."""
    text = (WORLD / name).read_text(encoding='utf-8')
    return json.loads(re.sub(r'(?m)^\s*//.*$', '', text))


def words(text):
    """A text that stands in several lines of its file is one text."""
    return ' '.join(text) if isinstance(text, list) else text


# By the English text.
JAPANESE = {}
for file in sorted(WORLD.glob('ja/*.json')):
    JAPANESE.update(read(f'ja/{file.name}'))


def texts(text):
    """What the client shows, by language."""
    english = words(text)
    return {'en': english, **({'ja': JAPANESE[english]} if english in JAPANESE else {})}


def _in_japanese(script):
    if isinstance(script, list):
        return [_in_japanese(node) for node in script]
    return {key: JAPANESE.get(value, value) if key in ('name', 'message') else
            _in_japanese(value) if key == 'option' else value for key, value in script.items()}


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
# A feature's own file adds to these, and has the last word.
for file in sorted(WORLD.glob('settings/*.json')):
    for kind, values in read(file).items():
        SETTINGS[kind].update(values)

HEROINES = CHARACTERS['heroines']


SKINS = read('skins.json')
