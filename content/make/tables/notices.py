"""The notices that hang on the board now, as the local server answers them."""
import json

from source import CONTENT, THINGS, write_file
from town import banner

NOTICES = {notice['id']: notice for notice in THINGS['notices']}


def _notice(order, pinned):
    notice = NOTICES[pinned['notice']]
    fill = pinned.get('fill', [])
    return {'caption': {'en': notice['title'].format(*fill)}, 'id': order, 'order': order,
            'info': {'en': '\n'.join(notice['text']).format(*fill)},
            'bannerURL': banner(pinned['banner']), 'imageURL': banner(pinned['banner']), 'image_width': 960,
            'image_height': 320, 'date': pinned['date']}


def make():
    board = [_notice(len(THINGS['board']) - place, pinned) for place, pinned in enumerate(THINGS['board'])]
    answer = json.dumps({'errorCode': 0, 'webcontent': json.dumps(board, ensure_ascii=False)},
                        ensure_ascii=False, indent=2)
    for address in ('GetAnnouncement', 'GetWebviewContent'):
        write_file(CONTENT / 'answers' / (address + '.json'),
                   '// Made by make/tables from world/things.json.\n' + answer + '\n')
