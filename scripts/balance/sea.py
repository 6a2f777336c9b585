"""Two minutes and a half at the rod; once fish have places to live."""
from tables import SETTING, by_key, num, pairs, rows, template
from tasks import TASK

IS_THERE = bool(template('Prefabs/Scene/Fishing/Areas'))
FISH, RARE, BAIT = by_key('Fishing/FishUnit'), by_key('Fishing/FishingRareFish'), by_key('Fishing/FishingProduce')
GEAR, SHIPS = by_key('Fishing/FishingShopItem'), by_key('Fishing/FishingShip')
QUESTS, WEEKLY, RANKS = rows('Fishing/FishingQuest'), rows('Fishing/FishingWeeklyReward'), rows('Fishing/FishReward')
FISHING_HUT, FISHING_MEDAL, TICKET, BOAT_TO_THE_REEF = '1119', '5208', '8510', '8502'
FIRST_GEAR, TOOLS = ('8001', '8101'), ('Rod', 'RodLine', 'Ship')
SECONDS, OFTEN = dict(Small=14, Medium=26, Large=42, Huge=60), dict(Small=5, Medium=3, Large=1.5, Huge=1)


def drawn_by(bait): return [fish.split('#') for fish in bait['LinkFish'].split(';')]


ONLY_ON_BAIT = {fish for bait in BAIT.values() for fish, *_, chance in drawn_by(bait) if chance == '1'}


class Sea:
    def __init__(self, town):
        self.town, self.caught, self.called = town, {}, {}        # fish by kind; how often rare ones were called
        self.score = self.week = self.quest = self.asked = 0
        self.rewarded = set()

    def is_there(self): return IS_THERE and self.town.own.get(FISHING_HUT)

    def wake(self, is_monday):
        if is_monday: self.week, self.rewarded = 0, set()

    # ---- gear
    def has(self, gear): return gear in FIRST_GEAR or self.town.count(gear)

    def missing_gear(self):
        return sorted((id for id in GEAR if GEAR[id]['ShopTag'] in TOOLS and not self.has(id)), key=lambda id: num(GEAR[id]['CurrencyValue']))

    def dearest_gear(self): return max([num(GEAR[id]['CurrencyValue']) for id in self.missing_gear()] + [0])

    def strength(self):
        """Of the best rod and the best line together."""
        return sum(max(num(row['BrokenValue']) for id, row in GEAR.items() if row['ShopTag'] == tag and self.has(id)) for tag in ('Rod', 'RodLine'))

    # ---- one fish after the other
    def fish(self):
        seconds, strength = 0, self.strength()
        can_pull = {id for id, row in FISH.items() if strength / num(row['Strength']) > .9}
        areas = ('Shore', 'Reef') if self.town.count(BOAT_TO_THE_REEF) else ('Shore',)
        near = [id for id, row in FISH.items() if id in can_pull and row['AreaId'] in areas and id not in RARE and id not in ONLY_ON_BAIT]
        while seconds < 150:
            quest = pairs(QUESTS[self.quest]['QuestParameter'])[0][0] if self.quest < len(QUESTS) else ''
            wanted = {id for id in FISH if id not in self.caught or id == quest}
            baited = self.lure(wanted & can_pull)
            id = self.call(wanted & can_pull) or baited or self.meet(near, wanted, quest)
            seconds += SECONDS[FISH[id]['FishType']]
            self.catch(id)
            self.end_quest(id)
        self.take_rewards()
        self.buy_gear()
        self.feed_tank()
        return seconds

    def lure(self, wanted):
        for bait, row in BAIT.items():
            fish = drawn_by(row)[0][0]
            if fish in wanted and self.town.count(bait) and self.town.pay([(bait, 1)]): return fish

    def call(self, wanted):
        """A rare fish comes after so many of another kind."""
        for id, row in RARE.items():
            caller, count = pairs(row['PreFish'])[0]
            if id not in wanted or self.caught.get(caller, 0) < (self.called.get(id, 0) + 1) * count: continue
            self.called[id] = self.called.get(id, 0) + 1
            self.town.tasks.tell('SummonFish', id[5:])
            return id

    def meet(self, near, wanted, quest):
        """He goes where those live whom he is after."""
        running = [TASK[id]['EventCompletionType'] for id in self.town.tasks.running]
        callers = [caller for id, row in RARE.items() if id in wanted and (caller := pairs(row['PreFish'])[0][0]) in near][:1] + [quest]
        keen = 20 if 'SummonFish' in running else 6
        return self.town.dice.choices(near, [OFTEN[FISH[id]['FishType']] * (keen if id in callers or id not in self.caught else 1) for id in near])[0]

    def catch(self, id):
        town, fish = self.town, FISH[id]
        if id not in self.caught:
            town.get(fish['CatalogReward'])
            town.tell('fish ' + fish['FishUnitName'])
        self.caught[id] = self.caught.get(id, 0) + 1
        town.tasks.tell('HookFish', id[5:])
        town.gain(FISHING_MEDAL, int(fish['Medal']))
        self.score += int(fish['Point'])
        self.week += int(fish['Point'])

    def end_quest(self, id):
        if self.quest >= len(QUESTS): return
        quest = QUESTS[self.quest]
        what, count = pairs(quest['QuestParameter'])[0]
        self.asked += what == id
        if (self.asked if quest['QuestType'] == 'HookFish' else self.town.count(what)) < count: return
        self.quest, self.asked = self.quest + 1, 0
        self.town.get(quest['Reward'])
        self.town.tell('errand "%s"' % quest['QuestName'])

    # ---- back on land
    def take_rewards(self):
        for row in WEEKLY:
            if self.week >= int(row['Score']) and row['RewardId'] not in self.rewarded:
                self.rewarded.add(row['RewardId'])
                self.town.get(row['Reward'])
        if self.town.once('rank'):
            for row in RANKS:
                if self.score // int(SETTING['FishingLevelUpNeedScore']) >= int(row['Level']): self.town.get(row['Reward'])

    def buy_gear(self):
        town = self.town
        for id in self.missing_gear()[:1]:
            if not town.pay([(FISHING_MEDAL, int(GEAR[id]['CurrencyValue']))]): continue
            town.gain(id, 1)
            town.tell('buys ' + GEAR[id]['ShopItemName'])
            if id in SHIPS: town.tasks.tell('CollectShip')
        for bait, row in BAIT.items():
            offer = town.shop.offer('Bait_' + bait)
            if not offer or offer['CurrencyTypeId'] != FISHING_MEDAL or town.count(bait): continue
            if all(fish in self.caught for fish, *_ in drawn_by(row)): continue
            price = int(offer['CurrencyValue'])
            if town.count(FISHING_MEDAL) > 1.5 * price and town.pay([(FISHING_MEDAL, price)]): town.get(offer['ShopItems'])

    def feed_tank(self):
        """An hour of what visitors leave for the best fish, for each ticket."""
        while self.town.count(TICKET) and self.caught:
            self.town.pay([(TICKET, 1)])
            each = sorted((int(FISH[id]['AquariumAddMedal']) for id, count in self.caught.items() for _ in range(min(count, 6))), reverse=True)
            self.town.gain(FISHING_MEDAL, 60 * sum(each[:int(SETTING['FishingAquariumMaxFishCount'])]))
