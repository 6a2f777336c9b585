"""Wishes at the fountain: what each banner can give, and how often."""
from game.tables import bad, by_key, num, pairs, refer, rows

PRIZES = dict(Building='BuildingObject_SceneInfo', Item='Item', Character='SceneUnit', Skin='BuildingObject_Skin')


def prizes_are_there_and_have_one_rarity():
    rarity = {}
    for row in rows('BannerRewards'):
        where, prize = 'BannerRewards ' + row['RewardId'], row['Parameter']
        refer(where, PRIZES[row['Type']], prize)
        if rarity.setdefault(prize, row['Rarity']) != row['Rarity']: bad(where, f'{prize} is {rarity[prize]} in another row')


def each_banner_gives_what_its_odds_say():
    for banner, row in by_key('Banner').items():
        where, odds = 'Banner ' + banner, dict(pairs(row['Odds']))
        pool = [prize for prize in rows('BannerRewards') if banner in prize['RewardsList'].split(';')]
        total = sum(num(share) for share in odds.values())
        if total != 100: bad(where, f'the odds add up to {total:.0f}')
        if sum(prize['AsFirstReward'] == '1' for prize in pool) != 1: bad(where, 'needs one first reward')
        for rarity in sorted(set(odds) | {'Blue', 'Gold'}):
            if not any(prize['Rarity'] == rarity for prize in pool): bad(where, f'nothing {rarity} to win')
