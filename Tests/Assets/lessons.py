"""What tables begin is shown somewhere."""
import os
import re

from game.tables import ASSETS, bad, tables


def shown():
    for folder, _, files in os.walk(ASSETS):
        for file in files:
            if file.endswith('.xml'):
                with open(os.path.join(folder, file), encoding='utf-8') as template: yield from re.findall(r'<lesson id="(\w+)"', template.read())


def coming():
    with open(os.path.join(os.path.dirname(__file__), 'coming.txt'), encoding='utf-8') as file: return file.read().split()


def each_lesson_has_its_window():
    begun = {lesson for table in tables.values() for row in table.rows for cell in row.values() for lesson in re.findall(r'ActionShowTutorial#(\w+)', cell)}
    known, later = set(shown()), coming()
    for lesson in sorted(begun):
        if lesson not in known and lesson not in later: bad('Tutorial ' + lesson, f'is begun, but no window and no view has <lesson id="{lesson}"/>')
        if lesson in known and lesson in later: bad('coming.txt', f'the lesson {lesson} has come, take it out')
