"""The pass of a season: its tasks lead to its last prize, week by week."""
from daily_tasks import check_comes_back
from game.tables import bad, num, rows, setting


def its_last_level_can_be_reached():
    week = [row for row in rows('BattlePassTask') if row['DateType'] == 'Week']
    check_comes_back('BattlePassTask', week)
    if sum(num(row['Exp']) for row in week) > num(setting('BattlePassMaxWeekExp')): bad('BattlePassTask', 'a week of tasks gives more than BattlePassMaxWeekExp lets through')
    need, given = num(setting('BattlePassLevelUpExp')) * (num(setting('BattlePassMaxLevel')) - 1), sum(num(row['Exp']) for row in rows('BattlePassTask'))
    if given < need: bad('BattlePassTask', f'gives {given:.0f} experience, the last level needs {need:.0f}')


def each_level_has_its_prize():
    if [row['Level'] for row in rows('BattlePassReward')] != [str(n + 1) for n in range(int(num(setting('BattlePassMaxLevel'))))]: bad('BattlePassReward', 'needs a row for each level')
