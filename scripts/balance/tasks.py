"""What players are asked to do: the story's tasks, and books of others that end each day, each week or never."""
from functools import cache

from tables import CARE, SETTING, by_key, num, rows

TASK = by_key('Task/TaskEvent')
NAME_A_THING = ('SummonFish', 'Plant', 'Production', 'Harvest', 'HookFish', 'Build', 'BuildByTag', 'HavingAnimals', 'AnimalRisingStar')        # kinds that begin with an id
NEVER_COUNTED = ('Upgrade', 'TaskEventGroup')
LEAGUES = ['Bronze', 'Silver', 'Gold', 'Platinum', 'Diamond']
STAGES, PRIZES = rows('Task/GameStage'), rows('BattlePass/BattlePassReward')
PASS_TASKS, TIDE_COIN = rows('BattlePass/BattlePassTask'), '9401'
CHESTS = dict(day=rows('Task/DailyTaskEventReward'), calendar=rows('Task/DailyLoginTaskEventReward'))


@cache
def read_goal(kind, parameter):
    """What a task counts, how many of it, and whether all that was ever done counts."""
    first, *rest = values = parameter.split('#')
    is_ever = values[-1] == 'Statistics'
    if kind in NAME_A_THING: return ('' if first == '-1' else first), int(rest[0]), is_ever
    return '', int(first) if first.isdigit() else 1, is_ever


def goal(task): return read_goal(task['EventCompletionType'], task['EventCompletionParameter'])


class Book:
    """Tasks that stand open side by side, each from when it was first seen."""
    def __init__(self, gate, tasks): self.gate, self.tasks, self.begun, self.closed = gate, tasks, {}, set()

    def begin_anew(self): self.begun, self.closed = {}, set()


class Tasks:
    def __init__(self, town):
        self.town = town
        self.counted, self.is_fresh = {}, True           # events by kind and thing; has anything happened since rewards were last looked for?
        self.running, self.asked, self.done = {}, {}, []      # what was counted when it began; when that was
        self.books = dict(
            day=Book('TodoList', by_key('Task/DailyTaskEvent')), calendar=Book('DynamicActivitiesButton', by_key('Task/DailyLoginTaskEvent')),
            stage=Book('TodoList', by_key('Task/GameStageEvent')), clear=Book('TodoList', by_key('Task/GameStageCleanObstacleEvent')),
            prize=Book('Achievement', by_key('Task/AchievementTaskEvent')), season=Book('AnimalSportsMeeting', by_key('Animal/SportSeasonTaskEvent')),
            week=Book('BattlePass', {task['TaskEventId']: task for task in PASS_TASKS if task['DateType'] == 'Week'}),
            always=Book('BattlePass', {task['TaskEventId']: task for task in PASS_TASKS if task['DateType'] != 'Week'}))
        self.stage, self.activity, self.chests = 0, {}, set()
        self.pass_exp = self.week_exp = self.pass_level = 0
        self.has_better_pass = False

    # ---- counting
    def tell(self, kind, what='', count=1):
        self.is_fresh = True
        for key in {(kind, ''), (kind, what)}: self.counted[key] = self.counted.get(key, 0) + count

    def begin_of(self, task): return self.counted.get((task['EventCompletionType'], goal(task)[0]), 0)

    def progress(self, task, begin):
        town, kind = self.town, task['EventCompletionType']
        what, _, is_ever = goal(task)
        if kind == 'Build': return town.own.get(what, 0)
        if kind == 'Level': return town.level
        if kind == 'Livability': return town.comfort
        if kind == 'StoreLevelUp' and is_ever: return town.store
        if kind == 'CleanObstacle' and is_ever: return len(town.works.cleared)
        if kind == 'RankType': return town.races.league >= LEAGUES.index(task['EventCompletionParameter'])
        if kind == 'FossilCatalogNumber': return len(town.museum.whole)
        if kind == 'AnimalRisingStar': return max((friend.star for friend in town.friends.all.values()), default=0)
        if kind == 'HavingAnimals': return sum(self.counts_friend(what, friend) for friend in town.friends.all.values())
        return self.counted.get((kind, what), 0) - (0 if is_ever else begin)

    @staticmethod
    def counts_friend(what, friend):
        if what == '1': return friend.level >= num(CARE['AnimalMaxLevel'])
        return what != '2' or friend.hearts >= num(CARE['FavorabilityLevelMaxNeedExp'])

    # ---- the story's tasks
    def begin(self, id):
        if id not in TASK or id in self.done or id in self.running or TASK[id]['EventCompletionType'] in NEVER_COUNTED: return
        self.running[id], self.asked[id] = self.begin_of(TASK[id]), self.town.time

    def is_ready(self, id): return self.progress(TASK[id], self.running[id]) >= goal(TASK[id])[1]

    def wanted(self, *kinds):
        """The running tasks of these kinds that are not yet done."""
        return [TASK[id] for id in self.running if TASK[id]['EventCompletionType'] in kinds and not self.is_ready(id)]

    def finish(self):
        town = self.town
        for id in self.running:
            if not self.is_ready(id): continue
            task = TASK[id]
            del self.running[id]
            self.done.append(id)
            town.tell('"%s"' % task['Sketch'])
            town.get(task['RewardItemList'])
            for action in task['CompletionBehavior'].split(';'): town.act(action)
            if task['IsEntertainment']:
                for friend in task['TaskNPCId'].split(';'): town.friends.like(friend, 'WishfulBuildings')
            return 4

    # ---- books, chests, pass
    def claim(self):
        """Rewards of all but the story. Nothing new: nothing to claim."""
        if not self.is_fresh: return 0
        seconds = self.claim_tasks() or self.claim_chest() or self.claim_pass() or self.town.friends.hear_story() or 0
        self.is_fresh = seconds > 0
        return seconds

    def open_tasks(self, name):
        book, town = self.books[name], self.town
        if name == 'stage': return self.stage_tasks()
        if name == 'clear': return [id for id in book.tasks if id not in book.closed][:4]
        if name == 'calendar':
            day = min(town.logins, int(SETTING['DailyLoginActivityDays']))
            return [id for id, task in book.tasks.items() if int(task['Day']) <= day]
        return [id for id, task in book.tasks.items() if town.is_open(task.get('UnlockId') or 'BuildButton')]

    def stage_tasks(self): return STAGES[self.stage]['TargetList'].split(';') if self.stage < len(STAGES) else []

    def claim_tasks(self):
        town = self.town
        for name, book in self.books.items():
            if not town.is_open(book.gate): continue
            open_tasks = self.open_tasks(name)
            for id in open_tasks:
                if id in book.closed: continue
                task = book.tasks[id]
                if id not in book.begun: book.begun[id] = self.begin_of(task) - (task['EventCompletionType'] == 'Login')         # today counts
                if self.progress(task, book.begun[id]) < goal(task)[1]: continue
                book.closed.add(id)
                town.get(task['RewardItemList'])
                if name in CHESTS: self.activity[name] = self.activity.get(name, 0) + 10
                if book.gate == 'BattlePass': self.add_pass_exp(int(task['Exp']), is_weekly=name == 'week')
                return 2
            if name == 'stage' and open_tasks and book.closed.issuperset(open_tasks):
                town.get(STAGES[self.stage]['RewardItemList'])
                town.tell('stage "%s"' % STAGES[self.stage]['MainName'])
                self.stage += 1
                return 4

    def claim_chest(self):
        for name, chests in CHESTS.items():
            for chest in chests:
                need = int(chest.get('DailyActivity') or chest['Activity'])
                if self.activity.get(name, 0) >= need and (name, need) not in self.chests:
                    self.chests.add((name, need))
                    self.town.get(chest['Reward'])
                    return 2

    def add_pass_exp(self, exp, is_weekly):
        if is_weekly:
            exp = min(exp, int(SETTING['BattlePassMaxWeekExp']) - self.week_exp)
            self.week_exp += exp
        self.pass_exp += exp

    def claim_pass(self):
        town = self.town
        if not town.is_open('BattlePass'): return 0
        if self.pass_level < int(SETTING['BattlePassMaxLevel']) and self.pass_exp >= self.pass_level * int(SETTING['BattlePassLevelUpExp']):
            prize = PRIZES[self.pass_level]
            self.pass_level += 1
            town.get(prize['FreeReward'])
            if self.has_better_pass: town.get(prize['AdvancedReward'])
            return 2
        if not self.has_better_pass and town.pay([(TIDE_COIN, int(SETTING['BattlePassCurrency_Advanced']))]):
            self.has_better_pass = True
            town.tell('the better pass')
            for prize in PRIZES[:self.pass_level]: town.get(prize['AdvancedReward'])
            return 5

    # ---- four in the morning
    def wake(self, is_monday):
        self.activity['day'] = 0
        self.chests = {chest for chest in self.chests if chest[0] != 'day'}
        self.books['day'].begin_anew()
        if is_monday:
            self.week_exp = 0
            for name in ('week', 'season'): self.books[name].begin_anew()

    def ahead(self):
        """What the player is asked for now."""
        stage = self.books['stage']
        return [TASK[id]['Sketch'] for id in self.running] + [stage.tasks[id]['Sketch'] for id in self.stage_tasks() if id not in stage.closed]
