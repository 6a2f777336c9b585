"""Walks with four friends; once their boards are there. He plays better than a poor player and worse than a sensible one."""
from friends import strength
from tables import by_key, num, rows, template

WALKS = rows('AdventureType/ExpeditionLevel') if template('MiniGame/MatchThree') else []
GIFTS, PROVISIONS = rows('AdventureType/ExpeditionStarCountReward'), by_key('BuiltInGames/Vitality')['Expedition']
MOST_FOOD, PRICE, SECONDS_FOR_ONE = (num(PROVISIONS[column]) for column in ('MaxVitality', 'ReduceVitality', 'RecoverTime'))
FLAG = '3015'


class Walks:
    def __init__(self, town): self.town, self.stars, self.food, self.ate_at, self.rewarded = town, {}, 30.0, 0, set()

    def strength(self): return sum(strength(friend.level) * (1 + .05 * friend.star) for friend in self.town.friends.team()[:4])

    def done(self): return f'{len(self.stars)} walks, {sum(self.stars.values())} stars, strength {int(self.strength())}'

    def choose(self):
        """A new one, else one that may bring another star."""
        ease = lambda walk: self.strength() / num(walk['TeamAttExpectation'])
        stars = lambda walk: self.stars.get(walk['LevelId'], 0)
        known = WALKS[:sum(count > 0 for count in self.stars.values()) + 1]
        return (next((walk for walk in known if not stars(walk) and ease(walk) > .65), None)
                or next((walk for walk in known if 0 < stars(walk) < 3 and ease(walk) > 1.1), None))

    def walk(self):
        town = self.town
        if not WALKS or not town.own.get(FLAG) or len(town.friends.all) < 4: return 0
        self.food, self.ate_at = min(MOST_FOOD, self.food + (town.time - self.ate_at) / SECONDS_FOR_ONE), town.time
        if self.food < PRICE: return 0
        walk = self.choose()
        if not walk or not town.once('walks at %d' % town.hour, 2): return self.send_friends()       # the rest of the visit belongs to the town
        self.food -= PRICE
        self.go(walk)
        return 130

    def send_friends(self):
        """They know the way where there are three stars, and bring what the team lacks."""
        known = [walk for walk in WALKS if self.stars.get(walk['LevelId']) == 3]
        if not known: return 0
        self.food -= PRICE
        lacks = self.town.friends.lacks()
        useful = [walk for walk in known if any(item in walk['LevelRewards'] for item in lacks)]
        self.town.get(self.draw((useful + known[-1:])[0]))
        return 6

    def draw(self, walk):
        weights = [int(weight) for weight in walk['LevelRewardsItemWeight'].split(';')]
        return self.town.dice.choices(walk['LevelRewards'].split(';'), weights)[0]

    def go(self, walk):
        town, id, ease = self.town, walk['LevelId'], self.strength() / num(walk['TeamAttExpectation'])
        town.tasks.tell('Adventure')
        if town.dice.random() > min(1, .92 + (ease - 1) * (.25 if ease > 1 else .5)): return
        had, luck = self.stars.get(id, 0), ease * town.dice.uniform(.75, 1.3)
        now = self.stars[id] = max(had, 1 + (luck > .95) + (luck > 1.35))
        town.get(self.draw(walk))
        if not had: town.tell('walk "%s"' % walk['LevelTitle'])
        if now > had: town.tasks.tell('AdventureStar', '', now - had)
        if now == 3 > had: town.get(walk['FirstFullStarReward'])
        for friend in town.friends.team()[:4]: town.friends.like(friend.id, 'Adventure')
        for gift in GIFTS:
            if sum(self.stars.values()) >= int(gift['StarCount']) and gift['StarCountId'] not in self.rewarded:
                self.rewarded.add(gift['StarCountId'])
                town.get(gift['StarRewards'])
