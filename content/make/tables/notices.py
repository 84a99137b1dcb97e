"""The notices that hang on the board now, for the local server. Each is hung up anew every so many `days`."""
from source import CONTENT, THINGS, texts, write_list
from town import banner

NOTICES = {notice['id']: notice for notice in THINGS['notices']}


def _notice(order, pinned):
    notice = NOTICES[pinned['notice']]
    fill = pinned.get('fill', [])
    return {'caption': texts(notice['title'].format(*fill)), 'id': order, 'order': order,
            'info': texts('\n'.join(notice['text']).format(*fill)),
            'bannerURL': banner(pinned['banner']), 'imageURL': banner(pinned['banner']), 'image_width': 960,
            'image_height': 320, '_days': pinned['days']}


def make():
    board = [_notice(len(THINGS['board']) - place, pinned) for place, pinned in enumerate(THINGS['board'])]
    write_list(CONTENT / 'answers/account/notices.json', board)
