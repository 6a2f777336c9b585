"""The pass of a season: its tasks lead to its last prize, week by week."""
from daily_tasks import check_comes_back
from game.tables import bad, num, pairs, rows, setting


def its_last_level_can_be_reached():
    week = [row for row in rows('BattlePassTask') if row['DateType'] == 'Week']
    check_comes_back('BattlePassTask', week)
    if sum(num(row['Exp']) for row in week) > num(setting('BattlePassMaxWeekExp')): bad('BattlePassTask', 'a week of tasks gives more than BattlePassMaxWeekExp lets through')
    need, given = num(setting('BattlePassLevelUpExp')) * (num(setting('BattlePassMaxLevel')) - 1), sum(num(row['Exp']) for row in rows('BattlePassTask'))
    if given < need: bad('BattlePassTask', f'gives {given:.0f} experience, the last level needs {need:.0f}')


def each_level_has_its_prize():
    if [row['Level'] for row in rows('BattlePassReward')] != [str(n + 1) for n in range(int(num(setting('BattlePassMaxLevel'))))]: bad('BattlePassReward', 'needs a row for each level')


def its_levels_are_no_way_to_money():
    """Whoever buys them all, with the better pass, pays more shells than he finds in their gifts."""
    shells = {'5002': 1} | {row['NeedItems']: 1 / num(row['Ratio']) for row in rows('ItemConversion') if row['TargetItems'] == '5002'}
    found = sum(shells.get(item, 0) * num(count) for row in rows('BattlePassReward') for item, count in pairs(row['FreeReward']) + pairs(row['AdvancedReward']))
    paid = num(setting('BattlePassLevelDiamond')) * (num(setting('BattlePassMaxLevel')) - 1)
    if found >= paid: bad('BattlePassReward', f'the gifts hold {found:.0f} shells, and buying the levels costs {paid:.0f}')
