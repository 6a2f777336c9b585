"""The handbook: tasks of the day, of the calendar and of the island's stages."""
from game.tables import bad, by_key, num, numbered, rising, rows, setting
from game.words import asked


def check_comes_back(table, some):
    """What is asked for again each day or week must not count what was done long ago."""
    for row in some:
        if 'Statistics' in asked(row) or row['EventCompletionType'] in ('Level', 'Livability', 'Build'):
            bad(f'{table} {row["TaskEventId"]}', 'comes back, so it must not count what was done long ago')


def a_day_is_enough():
    check_comes_back('DailyTaskEvent', rows('DailyTaskEvent'))
    rising('DailyTaskEventReward', 'DailyActivity', sum(num(row['DailyActivity']) for row in rows('DailyTaskEvent') if not row['UnlockId']))


def the_calendar_has_tasks_for_each_day():
    rising('DailyLoginTaskEventReward', 'Activity', sum(num(row['Activity']) for row in rows('DailyLoginTaskEvent')))
    if {row['Day'] for row in rows('DailyLoginTaskEvent')} != {str(day + 1) for day in range(int(num(setting('DailyLoginActivityDays'))))}:
        bad('DailyLoginTaskEvent', 'needs tasks for each day of DailyLoginActivityDays')


def stages_show_what_to_build():
    numbered('GameStage', 'GameStageID')
    for stage in rows('GameStage'):
        for target in stage['TargetList'].split(';'):
            row = by_key('GameStageEvent').get(target)
            if row and not (row['BuildingId'] and row['Description']): bad('GameStageEvent ' + target, 'needs a building to look at and a description')
