"""The tutorials: a template for each in packages/tutorialforce, its scripts in packages/tutorial_en and
tutorial_ja."""
from ids import CARD
from scenes import NAMES, VOICES
from source import CONTENT, read, words, write_file, write_script


def _command(name, param='', **more):
    return {'command': name, 'param': param, **more}


def _lesson(tutorial):
    who, mood, pointed, framed = tutorial['narrator'], None, '', True
    for step in tutorial['script']:
        if 'do' in step:
            yield _command(step['do'], step.get('param', ''))
            continue
        target = step.get('touch', step.get('offer', step.get('show', '')))
        if target != pointed:
            yield _command('on', 'pointer', pointTo=target)
        if framed != ('show' not in step):
            framed = not framed
            yield _command('on' if framed else 'off', 'rim')
        line = {'name': NAMES[who], 'message': words(step['text']), 'faceID': CARD[who],
                'skin': step['mood'], 'skinAnimate': ['talk']}
        if step['mood'] != mood and step['mood'] in VOICES:
            line['cv'] = f'cv/{who}/{VOICES[step["mood"]]}'
        mood, pointed = step['mood'], target
        if 'touch' in step:
            yield from (_command('off', 'tap'), _command('on', 'hand'),
                        line | {'param': 'sys_auto_next'},
                        _command('wait', step.get('until', target)),
                        _command('off', 'hand'), _command('on', 'tap'))
        else:
            yield line


def _flags(flags):
    """Each is waited for, or the tutorial would be due again before the server has answered."""
    for flag in flags:
        yield from (_command('setFlag', flag), _command('waitFlag', flag))


def _template(tutorial):
    """Skipping ends the lesson; the step behind it still sets the flags."""
    name, flags = tutorial['id'], tutorial.get('sets', [])
    steps = {'lesson': name, **({'flags': name + '_flags'} if flags else {})}
    skip = f',\n      "SkipFlag": "{flags[-1]}"' if flags else ''
    children = ',\n'.join(f'  {{ "include": "tutorialforce/{step}", "name": "{step}",\n'
                          f'    "TutorialStep": {{ "EventName": "tutorial/{script}"{skip} }} }}'
                          for step, script in steps.items())
    listed = ', '.join(f'"{step}"' for step in steps)
    return ('// Written by make/tables from world/tutorials.json.\n'
            '{ "include": "tutorialforce/runner",\n'
            f'  "TutorialSystem": {{ "Step": [{listed}] }},\n'
            f'  "children": [\n{children} ] }}\n')


def make():
    for tutorial in read('tutorials.json')['tutorials']:
        name = tutorial['id']
        package = CONTENT / 'packages' / tutorial.get('package', 'tutorialforce')
        write_file(package / 'template' / f'{name}.json', _template(tutorial))
        write_script('tutorial', name, list(_lesson(tutorial)))
        if 'sets' in tutorial:
            write_script('tutorial', name + '_flags', list(_flags(tutorial['sets'])))
