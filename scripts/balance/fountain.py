"""Wishes at the fountain. Nobody needs luck: something blue and something golden come after so many."""
from tables import SETTING, by_key, num, pairs, rows

BANNER, POOL = by_key('Gacha/Banner'), rows('Gacha/BannerRewards')
FOUNTAIN, STAR_STONE = '3006', '5217'


class Fountain:
    def __init__(self, town): self.town, self.since_gold, self.first_gold = town, {}, {}

    def wish(self):
        town = self.town
        if not town.own.get(FOUNTAIN): return 0
        for banner in BANNER.values():
            card = pairs(banner['Consumables'])[0][0]
            count = min(10, town.count(card), int(SETTING['MaxDailyRollTimes']) - town.today.get('wish', 0))
            if count < 1: continue
            town.pay([(card, count)])
            town.today['wish'] = town.today.get('wish', 0) + count
            town.tasks.tell('Gacha', '', count)
            for _ in range(count): self.draw(banner)
            return 6 + 2 * count

    def draw(self, banner):
        town, id = self.town, banner['BannerId']
        since_gold, is_first = self.since_gold.get(id, 0), id not in self.since_gold
        odds = [part.split('#') for part in banner['Odds'].split(';')]
        rarity = town.dice.choices([name for name, _ in odds], [num(percent) for _, percent in odds])[0] if town.is_lucky else 'Green'
        if since_gold == int(banner['Maximum_UR']) - 1: rarity = 'Gold'
        elif since_gold and since_gold % int(banner['Maximum_SSR']) == int(banner['Maximum_SSR']) - 1: rarity = 'Blue'
        if rarity == 'Gold' and not is_first:
            since_gold = 0
            self.first_gold.setdefault(id, town.time)
            town.tell('gold from ' + banner['Name'])
        self.since_gold[id] = since_gold + 1
        fits = lambda reward: reward['AsFirstReward'] == '1' if is_first else reward['Rarity'] == rarity
        won = town.dice.choice([reward for reward in POOL if id in reward['RewardsList'].split(';') and fits(reward)])
        if won['Type'] == 'Building': town.add_building(won['Parameter'])
        elif won['Type'] == 'Character': town.gain(STAR_STONE, int(SETTING['URToStoneCount' if won['Rarity'] == 'Gold' else 'SSRToStoneCount']))
        else: town.gain(won['Parameter'], int(won['Parameter_Num']))
