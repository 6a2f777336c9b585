"""Tasks begin, can be done when they are asked for, and end."""
from game.growth import CLEANING, DATA, TASK, begins, can_build, can_have, can_make, comfort, is_grown, next_tasks, open_level, opens, unlocks, RECIPE
from game.island import BUILDINGS, owned
from game.tables import bad, by_key, has, num, pairs, rows, setting
from game.words import asked

BEGUN_BY_CODE = ('SubmitOrder', 'EntertainmentBuildings')
GATES = dict(HookFish='FishingButton', ParticipateSport='AnimalSportsMeeting', HoldParty='EveningPartyWindow', JoinTheGuild='GuildTask', GuildMission='GuildTask')


def each_begins_once_and_no_chain_is_endless():
    for task in TASK:
        where, after, new = 'TaskEvent ' + task, set(), next_tasks(task)
        while new:
            name = new.pop()
            if name not in after:
                after.add(name)
                new += next_tasks(name)
        if task in after: bad(where, 'starts itself again in the end')
        if len(after) > 48: bad(where, 'more than 48 tasks hang on it')
        if task not in begins and task not in BEGUN_BY_CODE: bad(where, 'nothing ever starts it')


def first_functions_are_opened_by_tasks():
    for function in ('BuildButton', 'CleanObstacle'):
        if has('objectUnlock', function) and function not in opens and open_level(function) <= 1: bad('objectUnlock ' + function, 'level 1 is never "reached": a task must open it')


def levels_start_only_what_is_open():
    """By levels alone: whoever is fast has not done the tasks yet."""
    opened = set()
    for row in rows('Level'):
        for action, *values in pairs(row['LevelUpBehavior']):
            if action == 'SetUnlock': opened.add(values[0])
            kind = TASK.get(values[0], {}).get('EventCompletionType') if action == 'StartTaskEvent' else ''
            if has('objectUnlock', kind) and kind not in opened: bad('Level ' + row['Level'], '%s begins before %s is open' % (values[0], kind))


def most_comfort(level):
    """What all that can be built at this level adds up to."""
    most = 0
    for building, row in DATA.items():
        for unlock in unlocks.get(building, []):
            if num(unlock['UnlockLevel']) <= level and num(row['Livability']): most += 9999 if unlock['UnlockCount'] == '-1' else num(row['Livability']) * int(unlock['UnlockCount'])
    return most


def ruins_to_clear(level):
    return sum(num(row['CleanNeedLevel']) <= level and not row['UnlockBuildId'] and row['AreaIndex'] == '1' and all(can_have(item, level) for item, _ in pairs(row['CleanNeedProp']))
               for row in CLEANING.values())


def check_possible(where, row, level, is_main=True):
    """Can a player who has just reached this level do it, and is it not done already?"""
    kind, (what, more, *_) = row['EventCompletionType'], asked(row) + [''] * 3
    if kind in ('Plant', 'Harvest', 'Production') and what in RECIPE:
        if not can_make(what, level): bad(where, f'asks at level {level:.0f} for {what}, which cannot be made yet')
        if is_grown(what) == (kind == 'Production'): bad(where, f'{kind} does not fit the recipe {what}')
    elif kind == 'Build' and what in BUILDINGS:
        if not can_build(what, level, int(num(more))): bad(where, f'asks at level {level:.0f} for {more} x {what}, which cannot be built yet')
        elif owned.get(what, 0) >= num(more): bad(where, f'is done before it starts: {owned[what]} of {what} already stand there')
    elif kind == 'BuildByTag': bad(where, 'tasks that count a whole tag count one too many')
    elif kind == 'CleanObstacle' and is_main:
        if more != 'Statistics': bad(where, 'the ruins may all be gone when it starts; count all that were ever cleared')
        if opens.get('CleanObstacle', 99) > level: bad(where, f'clearing is not open yet at level {level:.0f}')
        if num(what) > ruins_to_clear(level): bad(where, f'asks for more ruins than can be cleared at level {level:.0f}')
    elif kind == 'Livability':
        if num(what) <= comfort: bad(where, f'is done before it starts: comfort is {comfort:.0f} on the first day')
        if num(what) > most_comfort(level): bad(where, f'comfort {what} cannot be reached at level {level:.0f}')
    elif kind == 'Level' and num(what) > num(setting('LevelMax')): bad(where, f'level {what} does not exist')
    if kind in GATES and open_level(GATES[kind]) > level: bad(where, f'asks at level {level:.0f} for {kind}, which opens at {open_level(GATES[kind]):.0f}')


def each_can_be_done_when_it_begins():
    for task, level in begins.items(): check_possible('TaskEvent ' + task, TASK[task], level)
    for row in rows('DailyTaskEvent'): check_possible('DailyTaskEvent ' + row['TaskEventId'], row, max(2, open_level(row['UnlockId'])), is_main=False)


def who_wishes_for_a_building_plays_there():
    for task in begins:
        building = (asked(TASK[task]) + [''])[0]
        if TASK[task]['IsEntertainment'] != '1': continue
        row = BUILDINGS.get(building, {})
        if row.get('BuildingTag') != 'XinYuan' or row['InteractiveSceneUnit'].split(';')[0] not in TASK[task]['TaskNPCId'].split(';'):
            bad('TaskEvent ' + task, f'whoever wishes for {building} must be first in InteractiveSceneUnit and in TaskNPCId')


def each_level_can_be_reached():
    for level in range(1, int(num(setting('LevelMax'))) + 1):
        if num(by_key('Level').get(str(level), {}).get('LevelUpExp')) <= 0: bad('Level', f'level {level} has no experience')
