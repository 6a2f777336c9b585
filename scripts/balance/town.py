"""An island, and somebody who plays it as friendly people do: unhurried, one thing at a time, and every touch costs seconds."""
import random

from fountain import Fountain
from friends import Friends
from neighbours import Neighbours
from races import Races
from sea import Sea
from shop import Shop
from tables import COIN, COST, EXPERIENCE, FACES, ITEM, LEVEL, OPENS, SETTING, SUPPLY_CARD, by_key, num, pairs, rows
from tasks import Tasks, goal
from trade import Boats, Wishes
from underground import MUSEUM, Mine, Museum
from walks import Walks
from works import FIRST_OWNED, Works

DAY, HOUR, MINUTE = 86400, 3600, 60
FIRST_HOUR = 8                                  # the first morning begins at eight
CARD = by_key('MonthlyCard/MonthlyCard')[SUPPLY_CARD]
WELCOME = rows('Activity/Activity_SevenDayLogin')
LAB, INSTITUTE = rows('Buff/BuffResearchLab'), rows('Buff/BuffInstitute')
HOURGLASS, ACADEMY, TEMPLE, TOWN_HALL = '5201', '3008', '3022', '3025'


def comfort_of(building): return num(COST[building]['Livability']) if building in COST and building != MUSEUM else 0      # it adds what its fossils do


class Town:
    def __init__(self, is_lucky=True, seed=7, is_told=False):
        """is_lucky: wins at the fountain, and takes what would cost money. is_told: says what is done when."""
        self.is_lucky, self.is_told, self.dice = is_lucky, is_told, random.Random(seed)
        self.time, self.day, self.hour, self.logins, self.today = 0.0, 0, FIRST_HOUR, 0, {}
        self.items, self.faces, self.own = {}, {}, dict(FIRST_OWNED)
        self.comfort = sum(comfort_of(building) * count for building, count in self.own.items())
        self.level, self.exp, self.level_ups, self.store = 1, 0, {1: 0}, 1
        self.news, self.earned, self.poorest = [], 0, 9999
        self.idle, self.fullest, self.next_leisure, self.steps = 0, 0, 0, {}
        self.tasks, self.friends, self.works, self.wishes, self.boats = Tasks(self), Friends(self), Works(self), Wishes(self), Boats(self)
        self.shop, self.fountain, self.races, self.neighbours = Shop(self), Fountain(self), Races(self), Neighbours(self)
        self.sea, self.walks, self.mine, self.museum = Sea(self), Walks(self), Mine(self), Museum(self)
        for action in SETTING['StartGameBehavior'].split(';'): self.act(action)

    # ---- what is said
    def say(self, *words):
        if self.is_told: print('%3d:%02d  L%d %5d coins  ' % (self.time // 60, self.time % 60, self.level, self.count(COIN)), *words)

    def tell(self, news):
        self.news.append(news)
        self.say('***', news)

    # ---- what is owned
    def count(self, item): return self.items.get(item, 0)

    def gain(self, item, count):
        if item == EXPERIENCE: return self.learn(count)
        if item in FACES and item not in self.faces:
            self.faces[item] = self.day or 1
            self.tell('card ' + ITEM[item]['Name'])
        self.items[item] = self.count(item) + count
        if item == COIN: self.earned += count

    def get(self, items):
        for item, count in pairs(items) if isinstance(items, str) else items: self.gain(item, count)

    def pay(self, items):
        if any(self.count(item) < count for item, count in items): return False
        for item, count in items: self.items[item] -= count
        self.poorest = min(self.poorest, self.count(COIN))
        return True

    def learn(self, exp):
        self.exp += exp
        while self.level < int(SETTING['LevelMax']) and self.exp >= (need := int(LEVEL[str(self.level)]['LevelUpExp'])):
            self.exp -= need
            self.level += 1
            self.tasks.is_fresh = True
            self.level_ups[self.level] = self.time
            self.tell('level %d' % self.level)
            for action in LEVEL[str(self.level)]['LevelUpBehavior'].split(';'): self.act(action)

    def act(self, action):
        """What tables let happen, as far as it matters here."""
        kind, *values = action.split('#')
        if kind == 'StartTaskEvent': self.tasks.begin(values[0])
        if kind == 'SetItem': self.gain(values[1], int(values[2]))
        if kind == 'EveningPartyPerformance': self.friends.parties.append(list(zip(values[1::2], map(int, values[2::2]))))

    def is_open(self, function): return self.level >= OPENS.get(function, 1)

    def add_building(self, building):
        self.own[building] = self.own.get(building, 0) + 1
        self.comfort += comfort_of(building)
        self.tasks.is_fresh = True

    def stock(self): return sum(count for item, count in self.items.items() if ITEM[item]['Type'] == '1')

    def room(self): return int(SETTING['DefaultWarehouseCapacity']) + int(SETTING['WarehouseCapacityByLevel']) * (self.store - 1) - self.stock()

    def spare(self):
        """Coins that no task waits for."""
        wanted = [goal(task)[0] for task in self.tasks.wanted('Build')]
        return self.count(COIN) - max([num(COST[building]['NeedItem']) for building in wanted if self.works.allowed(building) > 0] + [0])

    # ---- one touch after the other
    def touch(self):
        """Does the next thing. How many seconds it takes; 0 when there is nothing to do."""
        works = self.works
        seconds = (works.open_buildings() or self.tasks.finish() or self.tasks.claim() or works.harvest() or works.collect()
                   or works.end_clearing() or self.wishes.fulfil() or self.boats.load())
        if seconds: return seconds
        spare = self.spare()
        if self.level > 5 and self.time >= self.next_leisure:      # a minute for friends and fountain, whatever ripens meanwhile
            seconds = self.enjoy(spare)
            self.next_leisure = self.time + (30 if seconds else 120)
            if seconds: return seconds
        return (works.build(spare) or works.clear(spare) or works.make_something() or works.enlarge_store() or works.sell()
                or self.enjoy(spare))

    def once(self, what, times=1):
        """So often a day."""
        if self.today.get(what, 0) >= times: return False
        self.today[what] = self.today.get(what, 0) + 1
        return True

    def enjoy(self, spare):
        """What one does between harvests. What a task asks for comes first."""
        return (self.tasks.wanted('ScientificResearch') and self.study(spare)
                or self.neighbours.visit(spare) or self.friends.greet() or self.look_around() or self.hurry() or self.works.add_place()
                or self.friends.party() or self.friends.give() or self.shop.buy() or self.friends.raise_team(spare)
                or self.fountain.wish() or self.study(spare) or self.races.run() or 0)

    def look_around(self):
        if self.level > 2 and self.once('paint'):
            self.tasks.tell('FillGround')
            return 8
        if self.own.get(TOWN_HALL) and self.once('help', 3):
            self.tasks.tell('TownHelp')
            return 5

    def hurry(self):
        sites = self.works.late_sites()
        if sites and self.count(HOURGLASS) > 5 and self.pay([(HOURGLASS, 1)]):
            min(sites, key=lambda site: (site.end, site.what)).end -= MINUTE * num(SETTING['AccelerationScrollTime'])
            self.tasks.tell('JumpStep')
            return 3

    def study(self, spare):
        if self.own.get(TEMPLE):
            for row in LAB:
                if spare > 4000 and self.once('lab ' + row['Id']) and self.pay(pairs(row['NeedItems'])):
                    self.tasks.tell('ScientificResearch')
                    return 6
        if self.own.get(ACADEMY):
            enough = 300 if self.tasks.wanted('ScientificResearch') else 1000
            for row in sorted(INSTITUTE, key=lambda row: self.steps.get(row['OrderId'], 0)):       # the cheapest first
                step = self.steps.get(row['OrderId'], 0) + 1
                if step <= 10 and self.level >= num(row['UnlockLevel']) and spare > enough and self.pay(pairs(row['NeedItems_%d' % step])):
                    self.steps[row['OrderId']] = step
                    self.tasks.tell('ScientificResearch')
                    self.tell('research')
                    return 6

    # ---- days and visits
    def wake(self, day):
        """Four in the morning has passed."""
        is_monday = day % 7 == 1
        self.day, self.today, self.news, self.earned = day, {}, [], 0
        self.logins += 1
        self.tasks.tell('Login')
        for part in (self.tasks, self.shop, self.sea, self.races, self.neighbours): part.wake(is_monday)
        if day <= len(WELCOME): self.get(WELCOME[day - 1]['Rewards'])
        if self.count(SUPPLY_CARD): self.get(CARD['DailyReward'])

    def play(self, seconds):
        """A visit. How much of it was waiting."""
        end, waited = self.time + seconds, self.idle
        while self.time < end:
            took = self.touch()
            if not took:
                coming = [time for time in self.works.times() + self.boats.times() if time > self.time]
                took = max(1, min([end] + coming) - self.time)
                self.idle += took
            self.time += took
            self.fullest = max(self.fullest, self.stock() / (self.stock() + max(0, self.room()) or 1))
        return (self.idle - waited) / seconds

    def go_out(self):
        """Five minutes away from town."""
        end, has_fished = self.time + 5 * MINUTE, self.hour == 13
        while self.time < end:
            seconds = self.museum.study() or self.mine.dig()
            if not seconds and not has_fished and self.sea.is_there():
                has_fished = True
                seconds = self.sea.fish()
            seconds = seconds or self.walks.walk()
            if not seconds: break
            self.time += seconds

    def left_to_buy(self):
        """Coins that could still be spent on what is open: houses, a few flowers, steps, stars and lessons."""
        houses = sum(num(COST[building]['NeedItem']) * min(allowed, 10) for building in COST if (allowed := self.works.allowed(building)) > 0)
        return houses + self.friends.left_to_buy()
