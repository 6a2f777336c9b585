"""Animals who move in: their hearts, stories and strength, and evenings by the fire."""
from tables import BUILDING, CARE, COIN, SETTING, SUPPLY_CARD, by_key, num, pairs, rows

CREW = {row['NpcUnit']: row for row in rows('Animal/AnimalInfo')}
HOUSE = {friend: building for building, row in BUILDING.items() for friend in row['LinkSceneUnit'].split(';') if friend}
STARS, STEPS, GROWTH = by_key('Animal/AnimalStarLevelUp'), by_key('Animal/AnimalAdvancedLevelUp'), by_key('Animal/AnimalLevel')
STORY = by_key('Animal/AnimalStory', 'NpcUnit')
LOVES = {row['NpcUnit']: [row['Item_%d_Id' % place] for place in (1, 2) if row['Item_%d_Id' % place]] for row in rows('Animal/AnimalArchive')}
BONUS = rows('Animal/AnimalFavorabilityBonus')
MOST_HEARTS, MOST_STEPS, MOST_STARS = num(CARE['FavorabilityLevelMaxNeedExp']), 4, 5
CAPS = [int(level) for level in CARE['AdvancedLevel'].split(';')] + [int(CARE['AnimalMaxLevel'])]
SNACKS = [(item, exp, int(price)) for (item, exp), price in zip(pairs(CARE['ExpItemList']), CARE['ExpItemListNeedGold'].split(';'))]
CAMPFIRE = '3017'


def strength(level): return num(GROWTH[str(level)]['LevelAttributeValue'])


class Friend:
    def __init__(self, id, met):
        self.id, self.met = id, met
        self.name, self.keepsake = CREW[id]['Name'], CREW[id]['StarUpMaterial']
        self.level, self.exp, self.step, self.star, self.hearts, self.heard = 1, 0, 0, 0, 0.0, 0

    def cap(self): return CAPS[self.step]

    def step_price(self): return pairs(STEPS[self.id]['AdvancedLevelUP%d' % (self.step + 1)])

    def star_price(self): return pairs(STARS[self.id]['StartLevelUP%d' % (self.star + 1)])

    def eat(self, exp):
        self.exp += exp
        while self.level < self.cap() and self.exp >= (need := num(GROWTH[str(self.level)]['LevelUpNeedExp'])):
            self.exp -= need
            self.level += 1


class Friends:
    def __init__(self, town):
        self.town, self.parties = town, []
        self.all = {id: Friend(id, town.time) for id in SETTING['InitialAnimals'].split(';') if id in CREW}

    def stars(self): return sum(friend.star for friend in self.all.values())

    def move_in(self, building):
        for id, house in HOUSE.items():
            if house != building or id in self.all: continue
            self.all[id] = Friend(id, self.town.time)
            self.town.tell(self.all[id].name)

    def team(self):
        """The five who are furthest."""
        return sorted(self.all.values(), key=lambda friend: (-friend.star, -friend.step, -friend.level, list(CREW).index(friend.id)))[:5]

    def lacks(self):
        """What the team needs for its next steps, the nearest first."""
        return [item for friend in self.team() if friend.level >= friend.cap() and friend.step < MOST_STEPS
                for item, count in friend.step_price() if self.town.count(item) < count and item != COIN]

    # ---- hearts
    def like(self, id, occasion):
        self.all[id].hearts = min(self.all[id].hearts + num(CARE['IncreaseFavorability_' + occasion]), MOST_HEARTS)

    def bonus(self):
        """What goods bring more, by all hearts together."""
        hearts = sum(friend.hearts / MOST_HEARTS * num(CARE['FavorabilityMaxLevel']) for friend in self.all.values())
        percent = max([0] + [num(row['AddOrderCoinPersents']) for row in BONUS if hearts >= num(row['NeedHeartCount'])])
        return percent / 100 + .1 * (self.town.count(SUPPLY_CARD) > 0)

    def greet(self):
        for id in self.all:
            if not self.town.once('hello ' + id): continue
            self.like(id, 'FirstInteraction')
            self.town.tasks.tell('ClickUnit', id)
            self.town.tasks.tell('Interaction')
            return 2

    def hear_story(self):
        for id, friend in self.all.items():
            if friend.heard > 2 or friend.hearts < num(STORY[id]['Story_Favorability_%d' % (friend.heard + 1)]): continue
            friend.heard += 1
            self.town.get(STORY[id]['Story_Reward_%d' % friend.heard])
            self.town.tasks.tell('Story')
            self.town.tell('story "%s"' % STORY[id]['Story_Name_%d' % friend.heard])
            return 15

    def party(self):
        town = self.town
        if town.hour < 18 or not town.is_open('EveningPartyWindow') or not town.own.get(CAMPFIRE) or not town.once('party'): return 0
        town.get(self.parties.pop(0) if self.parties else [(COIN, 50)] * min(6, len(self.all)))
        town.tasks.tell('HoldParty')
        return 30

    def give(self):
        """By the fire, to whom one knows least."""
        town = self.town
        if not town.today.get('party') or town.today.get('gift', 0) >= int(CARE['IncreaseFavorability_GiftNumber']): return 0
        for friend in sorted(self.all.values(), key=lambda friend: friend.hearts):
            gift = next((item for item in LOVES[friend.id] if town.count(item) > town.works.promised(item)), None)
            if not gift or friend.hearts >= 200 or not town.once('gift to ' + friend.id): continue
            town.once('gift', 9)
            town.pay([(gift, 1)])
            self.like(friend.id, 'GiftSuccess')
            town.tasks.tell('GiveGift')
            return 6

    # ---- strength
    def raise_team(self, spare):
        town = self.town
        if not town.is_open('AnimalEncyclopedia'): return 0
        team = self.team()
        for friend in team + [friend for friend in self.all.values() if friend not in team]:
            if friend.level >= friend.cap() and friend.step < MOST_STEPS and spare > 1.5 * friend.step_price()[0][1] and town.pay(friend.step_price()):
                friend.step += 1
                town.tasks.tell('AnimalBreakthrough')
                town.tell('%s steps up to level %d' % (friend.name, friend.cap()))
                return 8
            if friend.star < MOST_STARS and spare > 1000 and town.pay(friend.star_price()):
                friend.star += 1
                town.tasks.tell('RisingStar')
                town.tell('%s star %d' % (friend.name, friend.star))
                return 8
            for snack, exp, price in SNACKS:
                if friend.level < friend.cap() and town.count(snack) and spare > 300 and town.pay([(snack, 1), (COIN, price)]):
                    town.tasks.tell('CultivateAnimals')
                    friend.eat(exp)
                    return 1.5

    def left_to_buy(self):
        coins = 0
        for id, friend in self.all.items():
            coins += sum(pairs(STEPS[id]['AdvancedLevelUP%d' % step])[0][1] for step in range(friend.step + 1, MOST_STEPS + 1))
            coins += sum(count for star in range(friend.star + 1, MOST_STARS + 1) for item, count in pairs(STARS[id]['StartLevelUP%d' % star]) if item == COIN)
        return coins
