"""Walks with friends."""
from game.tables import bad, numbered, rows


def each_reward_has_its_weight():
    numbered('ExpeditionLevel', 'LevelId')
    for row in rows('ExpeditionLevel'):
        if len(row['LevelRewards'].split(';')) != len(row['LevelRewardsItemWeight'].split(';')): bad('ExpeditionLevel ' + row['LevelId'], 'rewards and weights differ in number')
