"""Fields, workshops, building sites, ruins and the store."""
import json

from tables import (BUILDING, COIN, CONFIG, COST, DIAMOND, ITEM, MADE_BY, MAKER, PARTS, PRODUCT, RECIPE, SETTING, by_key, num, pairs, rows, xml)
from tasks import goal

MINUTE = 60
FIELD, WORKSHOPS, SHOPS, FUNCTION = '2010', 'JiaGong', 'XiaoFei', 'GongNeng'           # a building; tags: side by side, one after the other
HOMES, TREATS = ('1003', '1004', '1005', '1006'), ('4004', '4003', '4203', '4302', '4001', '4101', '4103')
RUINS_OPEN_WITH = 'EProduction_Flour_1'
CLEANING, ORDER = by_key('BuildingObject/BuildingObject_CleanObstacle'), by_key('Item/ItemOrder')
MATERIALS = SETTING['WarehouseBuildingMaterials'].split(';')
PLACE_PRICES = [int(price) for price in SETTING['UnlockProductFieldsNeedDiamond'].split(';')]
BIG = sorted((id for id in COST if (BUILDING[id]['BuildingTag'] == FUNCTION or BUILDING[id]['LastLevelBuilding']) and num(COST[id]['NeedTime'])),
             key=lambda id: num(COST[id]['NeedItem']))

unlocks = {}                                    # rows by building
for row in rows('BuildingObject/BuildingObject_Unlock'): unlocks.setdefault(row['UnlockBuildingId'], []).append(row)

FIRST_OWNED, UNDER = {}, {}                     # what stands there on the first day; the ruin that covers it
ruins = {ruin.get('uId'): ruin for ruin in xml('Config/Scene/SceneObstacleConfig.asset').iter('ObstacleInfo')}
next_to = {id: [name.strip() for name in ruin.get('neighborUIds').split(';')] for id, ruin in ruins.items()}
with open(f'{CONFIG}/DefaultMap.json', encoding='utf-8') as file: first_map = json.load(file)
for thing in first_map['dynamicCellObjectSaveDatas'].values():
    building, place = thing['buildingObjectId'], (thing['point']['x'], thing['point']['y'])
    FIRST_OWNED[building] = FIRST_OWNED.get(building, 0) + 1
    for id, ruin in ruins.items():
        corner, size = ([int(side) for side in ruin.get(part).split()] for part in ('position', 'size'))
        if all(low <= at < low + wide for low, at, wide in zip(corner, place, size)): UNDER[building] = id


class Job:
    """Something that is ready at its end: a crop, a loaf, a house, a cleared heap."""
    def __init__(self, what, end): self.what, self.end = what, end


class Works:
    def __init__(self, town):
        self.town = town
        self.fields, self.queues, self.sites, self.clearing, self.cleared = [None] * town.own[FIELD], {}, [], [], set()
        self.more_places, self.ready_times, self.full = {}, [], 0

    def begin(self, jobs, what, end):
        jobs.append(Job(what, end))
        self.ready_times.append(end)

    def times(self): return [job.end for jobs in (self.fields, *self.queues.values(), self.sites, self.clearing) for job in jobs if job]

    def late_sites(self): return [site for site in self.sites + self.clearing if site.end > self.town.time + MINUTE]

    # ---- building
    def allowed(self, building):
        """How many more of it."""
        town, count = self.town, 0
        cover = UNDER.get(BUILDING[building]['LastLevelBuilding'] or building)
        if cover and cover not in self.cleared: return 0
        for row in unlocks.get(building, []):
            is_open = 0 < num(row['UnlockLevel']) <= town.level and town.comfort >= num(row['UnlockLivability'])
            if not is_open or row['UnlockItemId']: continue
            if row['UnlockCount'] == '-1': return 999
            count += int(row['UnlockCount'])
        return count - town.own.get(building, 0) - sum(site.what == building for site in self.sites)

    def place(self, building, why=''):
        town, cost = self.town, COST[building]
        if self.allowed(building) < 1 or not town.pay([(COIN, int(num(cost['NeedItem'])))] + pairs(cost['CompleteNeedItem'])): return False
        town.say('build', building, BUILDING[building]['BuildingName'], why)
        town.tasks.tell('BuildByTag', BUILDING[building]['BuildingTag'])
        if num(cost['NeedTime']): self.begin(self.sites, building, town.time + num(cost['NeedTime']))
        else: town.add_building(building)
        if building == FIELD: self.fields.append(None)
        return True

    def build(self, spare):
        """What tasks ask for, then fields, homes and a little beauty."""
        town = self.town
        for task in town.tasks.wanted('Build'):
            wanted = goal(task)[0]
            if not any(site.what == wanted for site in self.sites) and self.place(wanted, 'for ' + task['TaskEventId']): return 8
        if town.level < 2: return 0
        if spare > 90 and self.place(FIELD): return 6
        needs_comfort = bool(town.tasks.wanted('Livability'))
        price = lambda building: num(COST[building]['NeedItem'])
        for home in HOMES:
            if spare > price(home) * (1 if needs_comfort else 1.3) and self.place(home): return 8
        for building in BIG:
            if spare > 1.3 * price(building) and self.place(building): return 8
        for treat in TREATS:
            if spare > (60 if needs_comfort else 400 * town.level) + price(treat) and town.own.get(treat, 0) < 80 and self.place(treat): return 5

    def open_buildings(self):
        for site in self.sites:
            if site.end > self.town.time: continue
            self.sites.remove(site)
            self.town.add_building(site.what)
            self.town.tell(BUILDING[site.what]['BuildingName'])
            self.town.friends.move_in(site.what)
            return 4

    # ---- ruins
    def open_ruins(self):
        if RUINS_OPEN_WITH not in self.town.tasks.done: return []
        busy = self.cleared | {job.what for job in self.clearing}
        return [id for id, row in sorted(CLEANING.items())
                if id not in busy and num(row['CleanNeedLevel']) <= self.town.level and self.can_reach(id, row)]

    def can_reach(self, ruin, row):
        if row['UnlockBuildId']: return self.town.own.get(row['UnlockBuildId'])
        return row['UnlockIndex'] == '1' or not next_to[ruin] or not self.cleared.isdisjoint(next_to[ruin])

    def clear(self, spare):
        if len(self.clearing) > 1: return 0
        for ruin in self.open_ruins():
            row, coins = CLEANING[ruin], int(CLEANING[ruin]['CleanNeedGold'])
            if self.town.comfort < num(row['CleanNeedLivability']) or spare < coins: continue
            if not self.town.pay([(COIN, coins)] + pairs(row['CleanNeedProp'])): continue
            self.begin(self.clearing, ruin, self.town.time + num(row['CleanTime']))
            self.town.say('clear', ruin)
            return 6

    def end_clearing(self):
        for job in self.clearing:
            if job.end > self.town.time: continue
            self.clearing.remove(job)
            self.cleared.add(job.what)
            self.town.say('cleared', job.what)
            self.town.get(CLEANING[job.what]['Rewards'])
            self.town.tasks.tell('CleanObstacle')
            return 4

    # ---- what is ripe, what is done
    def harvest(self):
        ripe = [place for place, crop in enumerate(self.fields) if crop and crop.end <= self.town.time]
        if not ripe: return 0
        if self.town.room() < 2:
            self.full += 1
            return 0
        count = 0
        for place in ripe:
            crop = self.fields[place].what
            if self.town.room() < PRODUCT[crop][0][1]: break
            self.fields[place] = None
            count += 1
            self.town.tasks.tell('Harvest', crop)
            self.town.get(PRODUCT[crop])
        self.town.say('harvest', count)
        return 3 + .5 * count

    def collect(self):
        for building, queue in self.queues.items():
            done = [job for job in queue if job.end <= self.town.time]
            if not done or self.town.room() < 1: continue
            for job in done[:self.town.room()]:
                queue.remove(job)
                self.town.tasks.tell('Production', job.what)
                self.town.get(PRODUCT[job.what])
            self.town.say('collect', len(done), BUILDING[building]['BuildingName'])
            return 2 + len(done)

    # ---- what is missing, and who makes it
    def missing(self):
        """How many of each item are wanted, parts included; and how many times each recipe is asked for by a task."""
        town, items, recipes = self.town, {}, {}

        def want(item, count, depth=0):
            if item not in MADE_BY or num(RECIPE[MADE_BY[item]]['UnlockLevel']) > town.level: return
            lacks = max(0, count - max(0, town.count(item) - items.get(item, 0)))
            items[item] = items.get(item, 0) + count
            if lacks and depth < 4:
                for part, each in PARTS[MADE_BY[item]]: want(part, each * lacks, depth + 1)

        for task in town.tasks.wanted('Production'):
            recipe, count, _ = goal(task)
            in_work = sum(job.what == recipe for queue in self.queues.values() for job in queue)
            recipes[recipe] = max(0, count - town.tasks.progress(task, town.tasks.running[task['TaskEventId']]) - in_work)
            for part, each in PARTS[recipe]: want(part, each * min(recipes[recipe], 6))
        for ruin in self.open_ruins()[:2]:
            for item, count in pairs(CLEANING[ruin]['CleanNeedProp']): want(item, count)
        for item, count in town.wishes.goods() + town.boats.goods(): want(item, count)
        return items, recipes

    def promised(self, item):
        """Goods for the story's tasks stay home."""
        return sum(each for task in self.town.tasks.wanted('Production') for part, each in PARTS[goal(task)[0]] if part == item)

    def places(self, building): return int(SETTING['DefaultUnlockProductFields']) + self.more_places.get(building, 0)

    def make_something(self):
        missing = self.missing()
        return self.make(*missing) or self.plant(missing[0])

    def make(self, items, recipes):
        town = self.town
        for building in sorted(town.own):
            tag = BUILDING[building]['BuildingTag']
            if tag not in (WORKSHOPS, SHOPS): continue
            queue = self.queues.setdefault(building, [])
            if len(queue) >= self.places(building): continue

            def hunger(recipe):
                made, in_work = PRODUCT[recipe][0][0], sum(job.what == recipe for job in queue)
                if recipes.get(recipe, 0) > 0: return 100 if recipes[recipe] < 7 or in_work < 1 else 1
                lacks = items.get(made, 0) - town.count(made) - in_work
                return lacks if lacks > 0 else .5 if town.count(made) + in_work < 2 and town.room() > 35 else 0

            own = [recipe for recipe, row in RECIPE.items() if MAKER[recipe] == building and num(row['UnlockLevel']) <= town.level]
            for recipe in sorted(own, key=hunger, reverse=True):
                if hunger(recipe) <= 0 or not town.pay(PARTS[recipe]): continue
                begin = max([job.end for job in queue] + [town.time]) if tag == SHOPS else town.time
                self.begin(queue, recipe, begin + num(RECIPE[recipe]['NeedTime']) * MINUTE)
                town.say('make', ITEM[PRODUCT[recipe][0][0]]['Name'])
                return 4

    def plant(self, items):
        """On each free field what is missing most; what a task waits for comes first."""
        town = self.town
        free = [place for place, crop in enumerate(self.fields) if not crop]
        crops = [recipe for recipe, row in RECIPE.items() if MAKER[recipe] == FIELD and num(row['UnlockLevel']) <= town.level]
        urgent = {goal(task)[0]: 4 for task in town.tasks.wanted('Plant', 'Harvest')}       # so many fields of it
        count = 0

        def lacks(crop):
            made, each = PRODUCT[crop][0]
            have = town.count(made) + each * sum(job is not None and job.what == crop for job in self.fields)
            return items.get(made, 0) - have + (60 if urgent.get(crop, 0) > 0 else 0), -have

        for place in free:
            crop = max(crops, key=lacks)
            if lacks(crop)[0] <= 0 and (town.room() < 30 or town.count(crop) > 12): break
            self.fields[place] = Job(crop, town.time + num(RECIPE[crop]['NeedTime']) * MINUTE)
            self.ready_times.append(self.fields[place].end)
            count += 1
            town.tasks.tell('Plant', crop)
            if crop in urgent: urgent[crop] -= 1
        if not count: return 0
        town.say('plant', count)
        return 3 + .5 * count

    def add_place(self):
        """In a workshop that is always full."""
        for building, queue in self.queues.items():
            price = PLACE_PRICES[self.more_places.get(building, 0):][:1]
            if not price or len(queue) < self.places(building) or self.town.count(DIAMOND) < 2 * price[0]: continue
            self.town.pay([(DIAMOND, price[0])])
            self.more_places[building] = self.more_places.get(building, 0) + 1
            self.town.say('one more place in', BUILDING[building]['BuildingName'])
            return 4

    # ---- the store
    def enlarge_store(self):
        town = self.town
        is_rich = min(town.count(item) for item in MATERIALS) > town.store + 5
        if town.room() >= 10 and not is_rich or not town.pay([(item, town.store) for item in MATERIALS]): return 0
        town.store += 1
        town.tasks.tell('StoreLevelUp')
        town.say('store level', town.store)
        return 5

    def sell(self):
        """Half of what there is most of, when nothing more fits in."""
        town = self.town
        if town.room() > 2: return 0
        item = max((item for item in town.items if ITEM[item]['Type'] == '1'), key=town.count)
        count = town.count(item) // 2
        if not count: return 0
        town.items[item] -= count
        town.gain(COIN, int(num(ORDER[item]['RecoveryCoin']) * count))
        town.say('sell', item, count)
        return 5
