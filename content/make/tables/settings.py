"""The settings, and where the screens are."""
import json

from ids import named
from source import SETTINGS, write


def _content(value):
    if isinstance(value, str) and value.startswith('@'):
        return named(value)
    return json.dumps(value) if isinstance(value, dict) else value


def _screens():
    for key, screen in SETTINGS['screens'].items():
        pattern = key if '*' in key else key + '_ui*'
        package, _, asset = screen.rpartition('/')
        for part, value in (('Bundle', package or 'screens'), ('Asset', asset)):
            # A few keys have the word in small letters.
            yield pattern.replace('*', part if '_ui*' in pattern else part.lower()), value


def make():
    for table, settings in (('ConfigInt', SETTINGS['whole'].items()),
                            ('ConfigDouble', SETTINGS['real'].items()),
                            ('ConfigString', [*SETTINGS['text'].items(), *_screens()])):
        write(table, [{'key': key, 'content': _content(value)} for key, value in settings])
