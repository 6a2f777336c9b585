"""Wishes that come by bird, and boats that take goods and bring building material."""
from tables import COIN, EXPERIENCE, MAKER, PRODUCT, RECIPE, SETTING, num, pairs, rows
from works import FIELD, ORDER, RUINS_OPEN_WITH as WISHES_OPEN_WITH

TRADES, LATER_TRADES = rows('Task/NoviceTrade'), rows('Task/NoviceTradeWithMiningTool')
FIRST_LEVEL_OF_BOATS, MINUTE = 3, 60


def places(town, setting): return sum(town.comfort >= num(need) for need in SETTING[setting].split(';'))


def draw_goods(town, level, kinds):
    """Mostly what one knows, and more of it with each level; of crops several."""
    level = max(level - 1, 1)
    new = [recipe for recipe, row in RECIPE.items() if num(row['UnlockLevel']) == level]
    old = [recipe for recipe, row in RECIPE.items() if num(row['UnlockLevel']) < level]
    goods = []
    for _ in range(kinds):
        source = old if not new else new if not old else new if town.dice.randrange(100) < 30 else old
        if not source: break
        recipe = source.pop(town.dice.randrange(len(source)))
        count = max(1, int((level / 10 * town.dice.uniform(.5, 1.5) + 1) * 4)) if MAKER[recipe] == FIELD else 1
        goods.append((PRODUCT[recipe][0][0], count))
    return goods


class Wishes:
    def __init__(self, town): self.town, self.open, self.drawn, self.fulfilled = town, [], 0, 0

    def goods(self): return [good for wish in self.open for good in wish]

    def draw(self, place):
        self.drawn += 1
        fixed = SETTING.get('NoviceOrder%d' % self.drawn)
        return pairs(fixed) if fixed else draw_goods(self.town, self.town.level, place + 1 if place < 3 else self.town.dice.randint(1, 4))

    def fulfil(self):
        town = self.town
        if WISHES_OPEN_WITH in town.tasks.done:
            while len(self.open) < places(town, 'OrderUnlockByLivability'): self.open.append(self.draw(len(self.open)))
        for place, wish in enumerate(self.open):
            if not wish or any(town.count(item) < count + town.works.promised(item) for item, count in wish): continue
            town.pay(wish)
            bonus = 1 + town.friends.bonus()
            exp, coins = (int(sum(num(ORDER[item][column]) * count for item, count in wish) * bonus) for column in ('OrderExp', 'OrderCoin'))
            self.open[place] = self.draw(place)
            self.fulfilled += 1
            town.say('wish', wish, exp, 'exp', coins, 'coins')
            town.gain(COIN, coins)
            town.gain(EXPERIENCE, exp)
            town.tasks.tell('Order')
            town.friends.like(town.dice.choice(sorted(town.friends.all)), 'SubmitOrder')
            return 5


class Boat:
    def __init__(self, goods, cargo, minutes): self.goods, self.cargo, self.minutes, self.back = goods, cargo, minutes, None


class Boats:
    def __init__(self, town): self.town, self.boats, self.drawn = town, [], 0

    def goods(self): return [(item, 1) for boat in self.boats for item in boat.goods]

    def times(self): return [boat.back for boat in self.boats if boat.back is not None]

    def draw(self):
        town, number = self.town, self.drawn
        self.drawn += 1
        if number < len(TRADES):
            row = TRADES[number]
            return Boat([item for item, _ in pairs(row['NeedItemList'])], pairs(row['RewardList']), num(row['Time']))
        level = max(int(row['Level']) for row in LATER_TRADES if int(row['Level']) <= town.level)
        fitting = [row for row in LATER_TRADES if int(row['Level']) == level]
        goods = [item for item, _ in draw_goods(town, town.level - 1, 4)]
        cargo = town.dice.choices(fitting, [int(row['Weight']) for row in fitting])[0]
        return Boat(goods, pairs(cargo['RewardList'])[:len(goods)], town.dice.choice(range(100, 141, 5)))

    def load(self):
        town = self.town
        if town.level < FIRST_LEVEL_OF_BOATS: return 0
        while len(self.boats) < places(town, 'UnlockShipLevels'): self.boats.append(self.draw())
        for place, boat in enumerate(self.boats):
            if boat.back is None:
                for item in boat.goods:
                    if town.count(item) < 1 + town.works.promised(item): continue
                    town.pay([(item, 1)])
                    boat.goods.remove(item)
                    town.gain(COIN, int(num(ORDER[item]['OrderCoin'])))
                    town.gain(EXPERIENCE, int(num(ORDER[item]['OrderExp'])))
                    if not boat.goods: self.set_off(boat)
                    return 2
            elif boat.back <= town.time:
                town.get(boat.cargo)
                self.boats[place] = self.draw()
                town.say('boat is back', boat.cargo)
                return 5

    def set_off(self, boat):
        boat.back = self.town.time + boat.minutes * MINUTE
        self.town.works.ready_times.append(boat.back)
        self.town.tasks.tell('Trade')
        self.town.say('boat sails', boat.minutes, 'minutes')
