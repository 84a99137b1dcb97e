"""The scenes as the story player reads them, a file for each in packages/event_en and event_ja."""
from ids import CARD, OPPONENT
from people import gossip_scene, memory_scene, pages
from source import HEROINES, STORIES, THINGS, called, read, words, write_script

NAMES = {**{heroine['id']: called(heroine) for heroine in HEROINES},
         **{voice['id']: voice['name'] for voice in STORIES['voicesOnly']}}
# Where those stand who have nothing to say; speakers find their own places.
PLACES = {'left': -460, 'middle': 0, 'right': 460, 'back': 0}
VOICES = {'smile': 'glad', 'surprised': 'surprise', 'angry': 'annoyed', 'worried': 'question'}


class Scene:
    """The nodes of one scene. Background, music and sound wait for the next line, which begins them."""

    def __init__(self):
        self.nodes, self.waiting, self.speaker, self.moods, self.tag = [], {}, None, {}, None

    def add(self, **node):
        if self.tag:
            node['tag'], self.tag = self.tag, None
        self.nodes.append(node)

    def command(self, name, **more):
        self.sound_alone()
        self.add(command=name, **more)

    def line(self, who, mood, text, name=None):
        if who != self.speaker and self.speaker in CARD:
            self.add(command='char change', param=f'autoFace_{CARD[self.speaker]}',
                     skin=self.moods[self.speaker], skinAnimate=['idle'])
        node = {'name': NAMES[who] if name is None else name, 'message': text, **self.waiting}
        if who in CARD:
            node |= {'faceID': CARD[who], 'skin': mood, 'skinAnimate': ['idle' if name == '' else 'talk']}
            if mood != self.moods.get(who) and mood in VOICES and name != '':
                node['cv'] = f'cv/{who}/{VOICES[mood]}'
        self.waiting, self.speaker, self.moods[who] = {}, who, mood
        self.add(**node)

    def sound_alone(self):
        """A sound with no line to it is heard, and the scene goes on by itself."""
        if 'sound' in self.waiting:
            self.add(style='noborder', autoNext=0.8, **self.waiting)
            self.waiting = {}

    def play(self, script):
        for step in script:
            if 'text' in step:
                self.line(step['speaker'], step['mood'], words(step['text']))
            elif 'choice' in step:
                self.choose(step['choice'])
            else:
                getattr(self, step['do'])(**{key: value for key, value in step.items() if key != 'do'})

    def choose(self, options):
        self.command('switch', option=[{'message': words(option['text']), 'to': option['id'],
                                        'pickFlagKey': option['changes']['remember']} for option in options])
        speaker, moods = self.speaker, self.moods
        for option in options:
            self.tag, self.speaker, self.moods = option['id'], speaker, dict(moods)
            self.play(option['script'])
            self.sound_alone()
            self.nodes[-1]['to'] = 'together'
        self.tag = 'together'

    # ---- What the scripts can have done.
    def place(self, name):
        self.waiting['background'] = f'places/{name}-still'

    def music(self, name):
        self.waiting['music'] = name

    def sound(self, name):
        self.sound_alone()
        self.waiting['sound'] = STORIES['sounds'][name]['effect']

    def pause(self, seconds):
        self.command('wait', duration=seconds)

    def fade(self):
        self.command('fade', duration=1.6)

    def enter(self, who, at):
        if who in OPPONENT:
            self.command('char on', param=who, faceID=OPPONENT[who], skinAnimate=['idle'], x=PLACES[at],
                         isHighlight=at != 'back')

    def leave(self, who):
        self.command('char off', param=who if who in OPPONENT else f'autoFace_{CARD[who]}')
        if who == self.speaker:
            self.speaker = None


def _story(story):
    scene = Scene()
    # The player itself covers the screen at the end.
    scene.play(story['script'][:-1] if story['script'][-1].get('do') == 'fade' else story['script'])
    return scene.nodes


def _gossip(heroine, gossip):
    """What is said about her while she stands there."""
    scene = Scene()
    scene.place('lobby')
    scene.music('calm')
    for page in pages(gossip['text']):
        scene.line(heroine['id'], 'smile', page, name='')
    return scene.nodes


def make():
    write_script('event', 'prologue', read('prologue.json'))
    for story in STORIES['stories']:
        write_script('event', story['id'], _story(story))
    for heroine in HEROINES:
        for place, gossip in enumerate(heroine['gossip'], 1):
            write_script('event', gossip_scene(heroine, place), _gossip(heroine, gossip))
    for memory in THINGS['memories']:
        teller = next(heroine for heroine in HEROINES if heroine['id'] == memory['who'][0])
        write_script('event', memory_scene(memory), _gossip(teller, memory))
