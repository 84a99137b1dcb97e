"""Cuts the small portraits of cards out of the drawings, and puts memories and banners together of
them.

    python3 content/make/portraits
"""
import re
import sys
from pathlib import Path

CONTENT = Path(__file__).resolve().parents[2]
sys.dont_write_bytecode = True
sys.path.append(str(CONTENT / 'make/tables'))

from source import QUESTS, THINGS

CARDS = CONTENT / 'packages/cardimage0/picture'
FOES = CONTENT / 'figures/drawings/foes'
PORTRAITS = CONTENT / 'packages/portraits'
PLACES = CONTENT / 'packages/bg/picture'
BANNERS = CONTENT / 'downloads/banner'

# The middle of each face on her card, 600 by 800.
FACES = {
    'wenna': (268, 252), 'omara': (298, 272), 'sefiya': (270, 252), 'marthe': (285, 262), 'ruvi': (281, 262),
    'aurelie': (285, 262),
    'kaia': (285, 262), 'mika': (330, 269), 'isaura': (262, 262), 'bruna': (240, 300), 'morag': (322, 285),
    'naima': (265, 285), 'wenna-lantern-week': (268, 252), 'sefiya-night-survey': (270, 252),
}
FACE = 400
# What does not reach up to a face.
BELOW = {'upper_arm_l', 'lower_arm_l', 'hand_l', 'upper_arm_r', 'lower_arm_r', 'hand_r', 'accessory',
         'accessory_r', 'hips', 'skirt', 'apron', 'quiver'}
ICON = 192
# What a battle lays over a shadow, and how much of it (make/tables/fighters.py).
SHADE, SHARE = (0x2E, 0x28, 0x58), 0.72


def read(file):
    """The drawing's definitions by id, and its parts by name from the back to the front."""
    text = file.read_text(encoding='utf-8')
    definitions = {name: line for line, name in re.findall(r'(?m)^(<\w+Gradient id="(\w+)".*)$', text)}
    parts = [(name, part) for part, name in re.findall(r'(?ms)^(<g id="(\w+)".*?^</g>)$', text)]
    return definitions, parts


def write(name, size, view, definitions, lines, folder=PORTRAITS):
    file = folder / (name + '.svg')
    file.parent.mkdir(parents=True, exist_ok=True)
    width, height = size
    start = (f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" '
             f'viewBox="{" ".join(map(str, view))}">')
    drawing = [start, '<defs>', *definitions.values(), '</defs>', *lines, '</svg>']
    file.write_text('\n'.join(drawing) + '\n', encoding='utf-8')


def heroines():
    for who, (x, y) in FACES.items():
        definitions, parts = read(CARDS / (who + '.svg'))
        write('atlas/faces/' + who, (ICON, ICON), (x - FACE // 2, y - FACE // 2, FACE, FACE), definitions,
              [part for name, part in parts if name not in BELOW])


def shaded(text):
    """The same drawing in the colours of a shadow."""
    def shade(colour):
        parts = (int(colour[1][i:i + 2], 16) for i in (0, 2, 4))
        return '#' + ''.join(f'{round(part + (dark - part) * SHARE):02X}' for part, dark in zip(parts, SHADE))
    return re.sub(r'#([0-9A-Fa-f]{6})\b', shade, text)


def shadows():
    for shadow in QUESTS['shadows']:
        who = shadow['figure']
        definitions, parts = read(CARDS / (who + '.svg'))
        x, y = FACES[who]
        view = (x - FACE // 2, y - FACE // 2, FACE, FACE)
        ground = f'<rect x="{view[0]}" y="{view[1]}" width="{FACE}" height="{FACE}" fill="#8B8FA8"/>'
        write('atlas/faces/' + shadow['id'], (ICON, ICON), view,
              {name: shaded(line) for name, line in definitions.items()},
              [ground, *(shaded(part) for name, part in parts if name not in BELOW | {'backdrop'})])


def opponents():
    for file in sorted(FOES.glob('*.svg')):
        definitions, parts = read(file)
        size = re.search(r'width="(\d+)" height="(\d+)"', file.read_text(encoding='utf-8'))
        width, height = int(size[1]), int(size[2])
        side = round(max(width, height) * 0.97)
        view = ((width - side) // 2, (height - side) // 2, side, side)
        ground = f'<rect x="{view[0]}" y="{view[1]}" width="{side}" height="{side}" fill="#8B8FA8"/>'
        write('atlas/faces/' + file.stem, (ICON, ICON), view, definitions,
              [ground, *(part for _, part in parts)])


def memories():
    """Two friends on a photograph, looking at each other."""
    for memory in THINGS['memories']:
        left, right = memory['who']
        definitions, behind = read(CARDS / (right + '.svg'))
        own, before = read(CARDS / (left + '.svg'))
        definitions = {**definitions, **own}

        def together(left_out=()):
            backdrop = next(part for name, part in before if name == 'backdrop')
            yield backdrop
            for transform, parts in (('translate(716 120) scale(-0.84 0.84)', behind),
                                     ('translate(-116 150) scale(0.84)', before)):
                yield f'<g transform="{transform}">'
                yield from (part for name, part in parts if name != 'backdrop' and name not in left_out)
                yield '</g>'
        edge = ['<path d="M14 14H586V786H14Z" fill="none" stroke="#FBF3E4" stroke-width="28"/>']
        write('picture/' + memory['id'], (600, 800), (0, 0, 600, 800), definitions, [*together(), *edge])
        write('atlas/memories/' + memory['id'], (ICON, ICON), (0, 80, 600, 600), definitions, together(BELOW))


def banners():
    """A strip of a place with those who are waiting there."""
    pictures = {campaign['id']: campaign['picture'] for campaign in THINGS['campaigns']}
    pictures['login'] = THINGS['login']['picture']
    for name, picture in pictures.items():
        layers = [PLACES / f'{picture["place"]}-{depth}.svg' for depth in ('far', 'middle', 'near')]
        place = [re.search(r'(?s)<svg[^>]*>(.*)</svg>', layer.read_text(encoding='utf-8'))[1].strip()
                 for layer in layers]
        people, definitions = [], {}
        for position, who in enumerate(reversed(picture['who'])):
            own, parts = read(CARDS / (who + '.svg'))
            definitions |= own
            drawn = ''.join(part for part_name, part in parts if part_name != 'backdrop')
            people.append(f'<g transform="translate({1260 - 330 * position} 385)">{drawn}</g>')
        write(name, (960, 320), (400, 440, 1440, 480), definitions, [*place, *reversed(people)], BANNERS)


heroines()
shadows()
opponents()
memories()
banners()
