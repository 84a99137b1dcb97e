"""Reading what people write in content/world, and writing tables of it."""
import json
import re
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


def texts(text):
    """What the client shows, by language."""
    return {'en': words(text)}


def write(table, records):
    """A record in each line, so that a change to one is a change of one line."""
    lines = ',\n'.join(json.dumps(record, ensure_ascii=False, separators=(',', ':')) for record in records)
    file = TABLES / (table + '.json')
    file.parent.mkdir(parents=True, exist_ok=True)
    file.write_text('[\n' + lines + '\n]\n' if records else '[]\n', encoding='utf-8')


CHARACTERS = read('characters.json')
QUESTS = read('quests.json')
STORIES = read('stories.json')
THINGS = read('things.json')
FIGHTING = read('fighting.json')
NUMBERS = read('numbers.json')
SETTINGS = read('settings.json')

HEROINES = CHARACTERS['heroines']
