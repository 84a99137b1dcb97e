"""The signs on the entries of the sort dialog, put together from the interface's icons."""
import re
from pathlib import Path

CONTENT = Path(__file__).resolve().parents[2]
INTERFACE = CONTENT / 'shipped/interface/atlas'
ATLAS = CONTENT / 'packages/screens/atlas/filters'
SIZE = 44

# The icon of each value of a group, from the first value on.
GROUPS = {
    'ELEM': (0, 'fire wind water earth light dark'),
    'JOB': (1, 'archer caster duellist guard healer helper'),
    'CARDTYPE': (0, 'team card'),
    'FAVORITE': (1, 'bond'),
    'EQUIPBUILD': (0, 'equipment new'),
    'EQUIPSTATE': (0, 'bag team'),
    'EQUIPTYPE': (1, 'staff sword bow shield coat ring'),
    'LIMIT': (-1, 'search'),
}


def _write(entry, picture, count=1):
    """So many of the picture in a row; many overlap."""
    side, drawing = re.search(r'<svg[^>]*? width="(\d+)"[^>]*>(.*)</svg>',
                              (INTERFACE / f'{picture}.svg').read_text(), re.S).groups()
    step = min(34, 84 // max(count - 1, 1))
    row = ''.join(f'<g transform="translate({step * i} 0) scale({SIZE / int(side):.4f})">{drawing}</g>\n'
                  for i in range(count))
    width = SIZE + step * (count - 1)
    (ATLAS / f'icon_filter_{entry}.svg').write_text(
        f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{SIZE}" '
        f'viewBox="0 0 {width} {SIZE}">\n{row}</svg>\n')


ATLAS.mkdir(parents=True, exist_ok=True)
for group, (first, icons) in GROUPS.items():
    for value, icon in enumerate(icons.split(), first):
        _write(f'{group}_{value}', 'icons/' + icon)
_write('LIMIT_0', 'parts/limit-off')
for value in range(1, 7):
    _write(f'RARE_{value}', 'icons/star', value)
    _write(f'LIMIT_{value}', 'parts/limit-on', value)
