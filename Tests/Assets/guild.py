"""Guilds: nine of all tasks are offered a week, whatever the player's level is by then."""
import datetime

from daily_tasks import check_comes_back
from game.growth import RECIPE, open_level
from game.tables import bad, by_key, has, num, pairs, rising, rows
from game.words import asked
from tasks import check_possible

TASKS = rows('GuildTaskItemEvent') if len(rows('GuildTaskItemEvent')) > 3 else []          # fewer stand there for tests
GUILD_COIN = '5224'


def each_task_can_be_done():
    if TASKS and len(TASKS) < 12: bad('GuildTaskItemEvent', 'fewer than twelve tasks: each week would be like the last')
    check_comes_back('GuildTaskItemEvent', TASKS)
    for row in TASKS:
        where = 'GuildTaskItemEvent ' + row['TaskEventId']
        check_possible(where, row, open_level('GuildTask'), is_main=False)
        if row['EventCompletionType'] == 'CleanObstacle': bad(where, 'comes back, and by then nothing may be left to clear')
        if num(row['Integral']) <= 0 or GUILD_COIN not in dict(pairs(row['RewardItemList'])): bad(where, 'needs points for the guild and coins for the player')
    for row in rows('TaskEvent') if TASKS else ():
        if row['EventCompletionType'] == 'GuildMission' and asked(row)[-1] != 'Statistics': bad('TaskEvent ' + row['TaskEventId'], 'guild tasks are only counted as Statistics')


def friends_can_help_with_all_goods():
    for recipe in RECIPE.values() if TASKS else ():
        item = pairs(recipe['Production'])[0][0]
        if not has('GuildHelpItem', item): bad('GuildHelpItem', f'no row for {item}, so the window would say 1 and ask for 10')


def points_bring_what_the_lodge_shows():
    if not TASKS: return
    rising('GuildPointsRewards', 'DemandPoints')
    rising('ProductionPointsRewards', 'DemandPoints')
    if len(rows('GuildPointsRewards')) != 3: bad('GuildPointsRewards', 'the bar in the lodge has three places')
    most = max(num(row['DemandPoints']) for row in rows('GuildPointsRewards'))
    for row in rows('GuildShop'):
        if num(row['UnlockIntegral']) > most: bad('GuildShop ' + row['ShopItemId'], 'asks for more points than the bar shows')


def seasons_are_whole_weeks_and_places_pay():
    if not TASKS: return
    for row in rows('GuildSeasonRankRewards'):
        coins = [num(dict(pairs(row[f'L{place}RewardItems'])).get(GUILD_COIN)) for place in (1, 2, 3)]
        if coins != sorted(coins, reverse=True) or coins[2] <= 0: bad('GuildSeasonRankRewards ' + row['RankRewardsID'], 'a better place must bring more, and the last one something')
    season, week = (by_key('PeriodicRefreshInfo')[name] for name in ('RefreshGuildSeason', 'RefreshDailyGuildRankReset'))
    begins = datetime.date(*map(int, season['StartDate'].split('#'))).isoweekday() % 7
    if not num(season['Days']) or num(season['Days']) % 7 or season['RefreshTime'] != week['RefreshTime'] or begins != num(week['RefreshTypeStart'].split('#')[1]) % 7:
        bad('PeriodicRefreshInfo RefreshGuildSeason', 'must last whole weeks and begin with one')


def a_can_costs_more_than_it_waters():
    if TASKS and by_key('Vitality')['Watering']['RecoverItem'].split('#')[0] == '5005': bad('Vitality Watering', 'a coin fills the can, and watering gives some: a well without bottom')
