"""Checks the design tables and the island: what can't be read, reached, built, paid or said.

    python3 Tests/Assets             all
    python3 Tests/Assets WORD..      those with a word in their name, as races or ruins

A file stands here for each feature. In it, every function without parameters is a check: it looks at rows and calls bad(where, what)
for each fault. So a new feature brings a file, say lamps.py:

    from game.tables import bad, num, rows

    def each_lamp_shines():
        for lamp in rows('Lamp'):
            if num(lamp['Light']) <= 0: bad('Lamp ' + lamp['Id'], 'stays dark')

What several need stands in game/: tables (rows, cells, references), words (actions, tasks), island, growth (what can be had and
built at which level), talks.
"""
import importlib
import inspect
import os
import sys
import traceback

sys.dont_write_bytecode = True
from game.tables import faults

here = os.path.dirname(os.path.abspath(__file__))


def checks(feature):
    module = importlib.import_module(feature)
    for name, function in vars(module).items():
        if inspect.isfunction(function) and function.__module__ == feature and not inspect.signature(function).parameters: yield name, function


def run(check):
    """What is wrong."""
    faults.clear()
    try: check()
    except Exception as error:
        place = traceback.extract_tb(error.__traceback__)[-1]
        faults.append(f'could not look any further: {type(error).__name__} {error}, in line {place.lineno} of {os.path.relpath(place.filename, here)}')
    return list(faults)


passed = failed = 0
words = [word.lower() for word in sys.argv[1:]]
for feature in sorted(file[:-3] for file in os.listdir(here) if file.endswith('.py') and file[0] != '_'):
    for name, check in checks(feature):
        if not all(word in f'Tests/Assets/{feature}.py {name}'.lower() for word in words): continue
        if found := run(check):
            print(f'{feature}: {name.replace("_", " ")}?', *found, sep='\n    ')
            failed += 1
        else: passed += 1
print(f'{passed} passed, {failed} failed')
sys.exit(failed > 0)
