"""Lines that are said, what begins them, and the trees that play shows."""
import os
import re

from game.tables import ASSETS, CONFIG, by_key, setting, tables
from game.words import ACTION_COLUMN, keys_of

LINE, SHOW = by_key('Dialogue'), by_key('ScenePerformance')
ANSWERS = 'ABCDEF'
# what friends say by themselves in the town: kind, friend, number
BUBBLE = re.compile(r'^(Click|FirstClick|DayTalk|Rest|Rain|Thanks|Hello)_([A-Za-z]+)_\d+$')
WISH = re.compile(r'^WishDialogue(Begins|Wait|Ends)_[A-Za-z]+_1$')


class Tree:
    """A show, or how a friend lives, node by node: [line, words]"""
    def __init__(self, path):
        self.name = os.path.basename(path)[:-5]
        with open(path, encoding='utf-8') as lines:
            nodes = [(number + 1, line.split('//')[0].split()) for number, line in enumerate(lines)]
        self.variables = {words[1] for _, words in nodes if words[:1] == ['var']}
        self.nodes = [(number, words) for number, words in nodes if words and words[0] != 'var']

    def fields(self):
        """Line, name and value of all that its nodes are told."""
        return [(number, *word.split('=', 1)) for number, words in self.nodes for word in words[1:] if '=' in word]

    def actions(self): return [words[1] for _, words in self.nodes if words[0] == 'do']

    def modes(self):
        """When it opens and closes the story mode."""
        return [words[1] if words[0] == 'do' else 'StoryMode#' + word[8:] for _, words in self.nodes for word in words[1:]
                if words[0] == 'do' and word.startswith('StoryMode#') or words[0] == 'LCBDActionStoryMode' and word.startswith('isEnter=')]


def _trees_in(folder): return [Tree(os.path.join(place, name)) for place, _, names in sorted(os.walk(folder)) for name in sorted(names) if name.endswith('.tree')]


trees = {tree.name: tree for tree in _trees_in(os.path.join(CONFIG, 'Story'))}
lives = _trees_in(os.path.join(ASSETS, 'AI'))


def next_lines(line): return [key for key in [LINE[line]['NextDialogueId']] + [LINE[line]['SelectDialogue' + answer] for answer in ANSWERS] if key in LINE]


def talk(line):
    """A line and all that may follow it."""
    found, new = [], [line]
    while new:
        one = new.pop(0)
        if one in LINE and one not in found:
            found.append(one)
            new += next_lines(one)
    return found


def _first_lines():
    for table in tables.values():
        for column in table.columns:
            for row in table.rows:
                if ACTION_COLUMN.match(column): yield from keys_of('Dialogue', row[column]) + keys_of('ShowDialogueCGWindow', row[column])
                if column == 'TaskClickTalkList': yield from row[column].split(';')
    yield from keys_of('Dialogue', setting('StartGameBehavior'))
    yield from (line for line in LINE if BUBBLE.match(line) or WISH.match(line))
    yield from (show for show in SHOW if show.startswith('EveningParty_'))
    for tree in [*trees.values(), *lives]:
        for action in tree.actions(): yield from keys_of('Dialogue', action)
        yield from (value for _, name, value in tree.fields() if name == 'talkMessage')


first_lines = {line for line in _first_lines() if line in LINE}
