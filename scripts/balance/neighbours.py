"""A guild with nobody else at home, a friend's fields to water, and lamps to light in the evening; once they are there."""
from shop import FRIENDLY, WISH_CARDS
from tables import COIN, FACES, FRIENDSHIP, SETTING, by_key, num, pairs, rows
from tasks import goal

DUTIES, STEPS = by_key('Guild/GuildTaskItemEvent'), rows('Guild/GuildPointsRewards')
LODGE, SEASON = by_key('Guild/GuildShop'), by_key('Guild/GuildSeasonRankRewards')
RIVALS = [int(row['WeekIntegral']) for row in rows('Services/Guilds') if 'WeekIntegral' in row]
IS_THERE = len(DUTIES) > 8 and bool(RIVALS)
LAMPS, CAN = rows('MiniGame/LampWalk'), by_key('BuiltInGames/Vitality')['Watering']
MOST_WATER, SECONDS_FOR_ONE = int(CAN['MaxVitality']), num(CAN['RecoverTime'])
FIELDS = 4 + sum(bool(row.get('Crop')) for row in rows('Services/Island'))
GUILD_COIN = '5224'


def faces_first(offers):
    return sorted(offers.items(), key=lambda offer: (pairs(offer[1]['ShopItems'])[0][0] not in FACES, num(offer[1]['CurrencyValue'])))


class Neighbours:
    def __init__(self, town):
        self.town, self.has_guild, self.offered, self.duties, self.rewarded = town, False, [], {}, set()
        self.points = self.finished = 0
        self.weeks = []                                  # tasks, points, place
        self.water, self.filled_at, self.lit = MOST_WATER, 0, 0

    def wake(self, is_monday):
        if not is_monday or not IS_THERE: return
        town = self.town
        if town.day > 1:
            place = 1 + sum(points > self.points for points in RIVALS)
            self.weeks.append((self.finished, self.points, place))
            if town.day % 28 == 1: town.get(SEASON['Silver']['L%dRewardItems' % (1 if place < 4 else 2 if place < 8 else 3)])
        self.offered, self.duties, self.rewarded = town.dice.sample(list(DUTIES), 9), {}, set()
        self.points = self.finished = 0

    def visit(self, spare):
        town, seconds = self.town, 0
        if IS_THERE and town.is_open('GuildTask'): seconds = self.serve_guild() or self.buy_in_lodge()
        if not seconds and IS_THERE and town.is_open('FriendButton') and town.level > 4: seconds = self.pour() or self.buy_from_friends(spare)
        return seconds or self.light_lamps()

    # ---- the guild
    def serve_guild(self):
        town = self.town
        if not self.has_guild:
            self.has_guild = True
            town.tasks.tell('JoinTheGuild')
            return 20
        for id, begin in self.duties.items():
            duty = DUTIES[id]
            if begin is None or town.tasks.progress(duty, begin) < goal(duty)[1]: continue
            self.duties[id] = None
            self.finished += 1
            self.points += int(duty['Integral'])
            town.get(duty['RewardItemList'])
            town.tasks.tell('GuildMission')
            return 6
        if self.offered and len(self.duties) < 8 and sum(begin is not None for begin in self.duties.values()) < 3:
            id = max(self.offered, key=lambda id: int(DUTIES[id]['Integral']))
            self.offered.remove(id)
            self.duties[id] = town.tasks.begin_of(DUTIES[id])
            return 4
        for step in STEPS:
            if self.points >= int(step['DemandPoints']) and step['RewardsID'] not in self.rewarded:
                self.rewarded.add(step['RewardsID'])
                town.get(step['GetItem'])
                return 3

    def buy_in_lodge(self):
        """He saves for the next sticker, frame or background."""
        town = self.town
        for id, offer in faces_first(LODGE):
            what, bought, price = pairs(offer['ShopItems'])[0][0], town.shop.bought.get(id, 0), [(GUILD_COIN, int(offer['CurrencyValue']))]
            if self.points < num(offer['UnlockIntegral']): continue
            if what in FACES and not bought:
                if not town.pay(price): return 0
            elif what not in WISH_CARDS or bought > 1 or town.count(GUILD_COIN) <= 200 or not town.pay(price): continue
            town.shop.take(id, offer)
            return 4

    # ---- friends
    def pour(self):
        town = self.town
        more = int((town.time - self.filled_at) // SECONDS_FOR_ONE)
        self.water, self.filled_at = min(MOST_WATER, self.water + more), self.filled_at + more * SECONDS_FOR_ONE
        count = min(self.water, FIELDS - town.today.get('water', 0))
        if count < 3: return 0
        self.water -= count
        town.today['water'] = town.today.get('water', 0) + count
        town.tasks.tell('Socializing_Watering', '', count)
        town.gain(FRIENDSHIP, count * int(SETTING['AddFriendshipPoints']))
        return 25 + count

    def buy_from_friends(self, spare):
        town, saves = self.town, False                      # for the next one that friendship buys
        for id, offer in faces_first(FRIENDLY):
            money, price = offer['CurrencyTypeId'], int(num(offer['CurrencyValue']))
            if not town.shop.is_offered(id, offer) or (saves if money == FRIENDSHIP else spare < price * 1.2): continue
            if town.pay([(money, price)]):
                town.shop.take(id, offer)
                return 4
            saves = True

    def light_lamps(self):
        """A new board each evening."""
        town = self.town
        if self.lit >= len(LAMPS) or town.hour < 18 or town.level < 5 or not town.once('lamps'): return 0
        town.get(LAMPS[self.lit]['Reward'])
        self.lit += 1
        return 40
