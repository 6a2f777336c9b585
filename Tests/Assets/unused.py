"""Nothing is built for nobody: an asset or other code uses each class that assets can name, and something loads each template."""
import os
import re
from collections import Counter
from functools import cache

from game.tables import ASSETS, bad

ROOT = os.path.join(ASSETS, '..')
# Classes that assets name: components, nodes of trees, actions, what tasks ask for, effects of talents.
NAMED_BY_ASSETS = {'Component', 'BehaviorTask', 'ActionObject', 'BaseEventCompletionParameter', 'BuffParam_TriggerData', 'BuffParam_ValueData'}
# Assets may leave out the beginning: a task of the kind Sleep is an EventCompletionParameter_Sleep.
SHORT = re.compile(r'(?:EventCompletionParameter_|Action|BuffParam_(?:Trigger|Value)_)(\w+)')
# Ref<Lamp> and GetComponent<Lamp>() need one that is there already; New<Lamp>() and AddComponent<Lamp>() make one.
ONLY_LOOKS = '''GetComponent GetComponents FindComponent FindComponents FindComponentAbove FindInScene FindAllInScene FindInParents GetIData GetIdObject
 Ref Weak Back List Action As Cast Of ClassOf Slot PerGame'''.split()


def files(folders, endings):
    """Texts by their paths, without those of tests."""
    found = {}
    for folder in folders:
        for place, _, names in os.walk(os.path.join(ROOT, folder)):
            for name in names:
                if name.endswith(endings) and not name.endswith(('.test.cpp', '.bench.cpp')):
                    with open(os.path.join(place, name), encoding='utf-8') as file: found[os.path.relpath(os.path.join(place, name), ROOT)] = file.read()
    return found


@cache
def assets(): return files(['Assets'], ('.xml', '.csv', '.asset', '.tree', '.anim', '.skel', '.json'))


@cache
def code(): return re.sub(r'//.*', '', '\n'.join(files(['Engine', 'Framework', 'Game'], ('.h', '.cpp')).values()))


def waiting():
    """Classes that are there before their first asset: 'DrawLine: the walk of lamps' in coming.txt."""
    with open(os.path.join(os.path.dirname(__file__), 'coming.txt'), encoding='utf-8') as lines: return {line.split(':')[0] for line in lines if ':' in line and line[0] != '#'}


class Classes:
    def __init__(self):
        self.described = re.findall(r'\bDESCRIBE\w*\(\s*(?:\w+::)*(\w+),', code())
        self.bases, self.heirs = {}, {}
        pairs = re.findall(r'\bDESCRIBE\w*\(\s*(?:\w+::)*(\w+),\s*(?:\w+::)*(\w+)', code()) + re.findall(r'\bstruct (\w+)(?: final)? : ([^{;]*)\{', code())
        for name, bases in pairs:
            for base in re.findall(r'\w+', bases):
                self.bases.setdefault(name, set()).add(base)
                self.heirs.setdefault(base, set()).add(name)
        self.named = set(re.findall(r'\w+', ' '.join(assets().values())))
        self.made = {name for how, name in re.findall(r'(\w+)<(?:\w*::)*(\w+)>', code()) if how not in ONLY_LOOKS}
        self.made |= {name for name, bases in self.bases.items() if name in bases}                           # struct Tip : OneOfItsKind<Tip>
        for way in (r'^\s+(?:static |mutable )?([A-Z]\w+) \w+(?:, \w+)*(?: = .*|\{.*)?;', r'"(\w+)"', r'\b(?:SUPPLY|TO)\((\w+)'): self.made.update(re.findall(way, code(), re.M))

    def comes_from(self, name, wanted, seen=()): return name in wanted or any(self.comes_from(base, wanted, (*seen, name)) for base in self.bases.get(name, ()) if base not in seen)

    def is_used(self, name, seen=()):
        """A base class is used with its heirs."""
        short = SHORT.fullmatch(name)
        return name in self.named or name in self.made or bool(short) and (short[1] in self.named or short[1].capitalize() in self.named) or any(self.is_used(heir, (*seen, name)) for heir in self.heirs.get(name, ()) if heir not in seen)


def classes_are_used():
    classes, later = Classes(), waiting()
    for name in sorted(classes.described):
        if not classes.comes_from(name, NAMED_BY_ASSETS): continue
        if classes.is_used(name):
            if name in later: bad(name, 'is used now: take it out of Tests/Assets/coming.txt')
        elif name not in later and not classes.heirs.get(name, set()) & later: bad(name, 'no template, table or tree names it, and no code makes one')
    for name in later - set(classes.described): bad(name, 'is no class any more: take it out of Tests/Assets/coming.txt')


def templates_are_loaded():
    """By path or by name, from code, a table or another template. Pages of news are named by whoever puts them up."""
    in_code = set(re.findall(r'[\w-]+', code()))
    in_assets = Counter(word for text in assets().values() for word in set(re.findall(r'[\w-]+', text)))
    for path, text in assets().items():
        name = os.path.basename(path)[:-4]
        if not path.endswith('.xml') or '/Widgets/' in path or '/UI/Announcement/' in path or name == 'templates': continue
        if name not in in_code and name not in code() and in_assets[name] <= bool(re.search(rf'(?<![\w-]){re.escape(name)}(?![\w-])', text)): bad(path, 'nothing loads it')
