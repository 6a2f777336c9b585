"""What a player of each level has, can make and can build, and when each task begins."""
from functools import cache

from game.island import BUILDINGS, owned
from game.tables import by_key, num, pairs, rows, setting
from game.words import keys_of

TASK, RECIPE = by_key('TaskEvent'), by_key('BuildingObject_Combine')
DATA, CLEANING = by_key('BuildingObject_Data'), by_key('BuildingObject_CleanObstacle')

unlocks = {}                                    # rows by building
for row in rows('BuildingObject_Unlock'): unlocks.setdefault(row['UnlockBuildingId'], []).append(row)
makers = {}                                     # buildings by recipe
for row in rows('BuildingObject_CombineLink'): makers.setdefault(row['CombineId'], []).append(row['BuildingId'])

# ---- from which level on a task may run, and a function is open
begins, opens = {}, {}


def _begin_what_follows():
    waiting = []

    def act(text, level):
        waiting.extend((task, level) for task in keys_of('StartTaskEvent', text))
        for name in keys_of('SetUnlock', text): opens[name] = min(level, opens.get(name, 99))

    act(setting('StartGameBehavior'), 1)
    for row in rows('Level'): act(row['LevelUpBehavior'], int(num(row['Level'])))
    while waiting:
        task, level = waiting.pop(0)
        if task not in TASK or begins.get(task, 99) <= level: continue
        begins[task] = level
        for column in ('StartBehavior', 'CompletionBehavior'): act(TASK[task][column], level)


_begin_what_follows()


def next_tasks(task): return [name for column in ('StartBehavior', 'CompletionBehavior') for name in keys_of('StartTaskEvent', TASK.get(task, {}).get(column, ''))]


def open_level(function): return num(by_key('objectUnlock').get(function, {}).get('UnlockLevel'))


# ---- goods and buildings
@cache
def gifts(level):
    """What tasks and ruins have given by then."""
    given = {item for task, begin in begins.items() if begin <= level for item, _ in pairs(TASK[task]['RewardItemList'])}
    return given | {item for row in CLEANING.values() if num(row['CleanNeedLevel']) <= level for item, _ in pairs(row['Rewards'])}


def can_build(building, level, count=1, seen=()):
    if owned.get(building, 0) >= count: return True
    allowed = 0
    for row in unlocks.get(building, []):
        if num(row['UnlockLevel']) <= level and not row['UnlockItemId']: allowed = 9999 if row['UnlockCount'] == '-1' else allowed + int(row['UnlockCount'])
    return allowed >= count and all(can_have(item, level, seen + (building,)) for item, _ in pairs(DATA.get(building, {}).get('CompleteNeedItem', '')))


def can_have(item, level, seen=()):
    if item in ('5001', '5003') or item in gifts(level): return True
    return item not in seen and any(item in [made for made, _ in pairs(row['Production'])] and can_make(recipe, level, seen + (item,)) for recipe, row in RECIPE.items())


def can_make(recipe, level, seen=()):
    row = RECIPE[recipe]
    if num(row['UnlockLevel']) > level or not any(can_build(house, level, 1, seen) for house in makers.get(recipe, []) if house not in seen): return False
    return all(can_have(row['Stuff' + part], level, seen) for part in 'ABCD' if row['Stuff' + part])


def is_grown(recipe): return any(BUILDINGS.get(place, {}).get('BuildingObjectType') == 'Farm' for place in makers.get(recipe, []))


comfort = sum(num(DATA.get(building, {}).get('Livability')) * count for building, count in owned.items())         # on the first day
