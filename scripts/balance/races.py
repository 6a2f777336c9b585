"""Races against other teams, through the leagues."""
from friends import strength
from tables import SETTING, by_key, rows
from tasks import LEAGUES

TEAMS, RANK = rows('Animal/ParticipateAnimal_AI'), by_key('Animal/RankTypeItem')
STADIUM, SPORTS_MEDAL, HOUR, MOST_PEP = '3012', '5207', 3600, 5


class Races:
    def __init__(self, town):
        self.town, self.pep, self.rested_at = town, MOST_PEP, 0
        self.points = self.league = self.count = 0
        self.rewarded = set()

    def wake(self, is_monday):
        if is_monday: self.league, self.rewarded = 0, set()

    def run(self):
        town = self.town
        hours = (town.time - self.rested_at) // HOUR
        self.pep, self.rested_at = min(MOST_PEP, self.pep + hours), self.rested_at + hours * HOUR
        if not town.own.get(STADIUM) or len(town.friends.all) < 5 or not self.pep or not town.once('race', 8): return 0
        self.pep -= 1
        self.count += 1
        town.tasks.tell('ParticipateSport')
        if self.wins():
            self.points += int(SETTING['WinAddIntegralValue'])
            town.gain(SPORTS_MEDAL, int(SETTING['WinAddMedalValue']))
            if self.league < len(LEAGUES) - 1 and self.points >= int(SETTING[LEAGUES[self.league] + 'UpgradeNeedIntegral']):
                self.league += 1
                town.tell(RANK[LEAGUES[self.league]]['Name'])
        else: self.points = max(0, self.points + int(SETTING['FailSubIntegralValue']))
        for league in LEAGUES[:self.league + 1]:
            if league not in self.rewarded:
                self.rewarded.add(league)
                town.get(RANK[league]['RankReward'])
        for friend in town.friends.team(): town.friends.like(friend.id, 'SportsMeeting')
        return 75

    def wins(self):
        """Against one of the four teams whose points are nearest."""
        dice = self.town.dice
        league = [team for team in TEAMS if team['RankType'] == LEAGUES[self.league]]
        rival = dice.choice(sorted(league, key=lambda team: abs(int(team['Integral']) - self.points))[:4])
        mine = sum(strength(friend.level) * (1 + .2 * friend.star) for friend in self.town.friends.team())
        theirs = sum(strength(rival['Level_%d' % runner]) for runner in range(1, 6))
        return dice.random() < min(.92, max(.1, .6 + .8 * (mine / theirs - 1)))
