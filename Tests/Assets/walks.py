"""Walks with friends."""
import os

from game.tables import ASSETS, bad, numbered, rows


def each_reward_has_its_weight():
    numbered('ExpeditionLevel', 'LevelId')
    for table, stages in ('ExpeditionLevel', ['']), ('ExpeditionDailyLevel', ['', 'Two', 'Three']):
        for row in rows(table):
            for stage in stages:
                if len(row['LevelRewards' + stage].split(';')) != len(row['LevelRewardsItemWeight' + stage].split(';')): bad(f'{table} {row["LevelId"]}', 'rewards and weights differ in number')


def walks_of_the_day_find_a_board():
    """Those before them lend one: the first of the day needs two."""
    for row in rows('ExpeditionDailyLevel'):
        if not 2 <= int(row['UnlockLevel']) <= len(rows('ExpeditionLevel')): bad('ExpeditionDailyLevel ' + row['LevelId'], 'no board for it')
        if len(row['DifficultySelectDatas'].split(';')) != 3: bad('ExpeditionDailyLevel ' + row['LevelId'], 'it has three stages')


def the_map_has_a_place_for_each():
    with open(os.path.join(ASSETS, 'BuiltInGames/ExpeditionScene.xml'), encoding='utf-8') as file: places = file.read()
    if places.count('<walk-place ') != len(rows('ExpeditionLevel')) + 1: bad('ExpeditionScene', 'it needs the start, and a place for each row of ExpeditionLevel')
    if places.count('<walk-of-day ') != len({row['UnlockLevel'] for row in rows('ExpeditionDailyLevel')}): bad('ExpeditionScene', 'it needs a place for each UnlockLevel of ExpeditionDailyLevel')


def evening_falls_on_all_or_none():
    """Friends who are dark by night don't walk over land that never is."""
    for place in 'BuiltInGames/AdventureScene', 'BuiltInGames/ExpeditionScene', 'BuiltInGames/FishingPoolScene':
        with open(os.path.join(ASSETS, place + '.xml'), encoding='utf-8') as file: scene = file.read()
        guests = '<SkeletonAnimation/>' in scene or '<FishingPoolSceneController' in scene
        if guests and 'material="Mark"' in scene: bad(place, 'its ground stays bright by night, and who stands on it does not')
