"""The mine, and the museum where fossils become whole; once they are there."""
import re
import xml.etree.ElementTree as ET

from tables import SHELL, rows, template

MINE, MUSEUM, RAW_FOSSIL, FOSSIL_COIN = '3020', '3007', '10001', '5010'
TOOLS = {'5218': 1, '5219': 3, '5220': 5}       # how many stones each breaks
DEPTHS = (30, 70, 130)                          # where the next kind of walls begins
FOSSILS = rows('MiniGame/MuseumPuzzle') if template('MiniGame/MuseumPuzzle') else []

gifts = {}                                      # what lies in the walls of each kind
if walls := template('MiniGame/Mining'):
    items = dict(line.split(' ') for line in re.findall(r'\b[a-z] \d{4,5}\b', walls.split('-->')[0]))
    for wall in ET.fromstring(walls):
        found = gifts.setdefault(int(wall.get('name').split('_')[1]), [])
        found += [items[letter] for letter in wall[0].get('gifts') if letter in items]


class Mine:
    def __init__(self, town): self.town, self.depth = town, 6

    def dig(self):
        town = self.town
        if not town.own.get(MINE) or not gifts: return 0
        if town.count(SHELL) > 150 and town.once('tools'):
            town.pay([(SHELL, 20)])
            town.gain('5218', 10)
        tool = next((tool for tool in TOOLS if town.count(tool)), None)
        if not tool: return 0
        town.pay([(tool, 1)])
        for _ in range(TOOLS[tool]):
            self.depth += .5
            if town.dice.random() < .5: town.gain(town.dice.choice(gifts[1 + sum(self.depth > depth for depth in DEPTHS)]), 1)
        return 2.5


class Museum:
    def __init__(self, town): self.town, self.whole = town, {}

    def study(self):
        if not FOSSILS or not self.town.own.get(MUSEUM): return 0
        return self.identify() or self.put_together() or 0

    def identify(self):
        town = self.town
        for stone in [RAW_FOSSIL] + [fossil['PuzzleParentItem'] for fossil in FOSSILS]:
            count = min(10, town.count(stone))
            if not count: continue
            town.pay([(stone, count)])
            town.tasks.tell('IdentificationFossils', '', count)
            fossils = [fossil for fossil in FOSSILS if stone in (RAW_FOSSIL, fossil['PuzzleParentItem'])]
            pieces = [piece for fossil in fossils for piece in fossil['PuzzleItems'].split(';')]
            for _ in range(count): town.gain(town.dice.choice(pieces), 1)
            return 8

    def put_together(self):
        town = self.town
        for fossil in FOSSILS:
            id, pieces = fossil['PuzzleId'], fossil['PuzzleItems'].split(';')
            if all(town.count(piece) for piece in pieces):
                town.pay([(piece, 1) for piece in pieces])
                town.tasks.tell('RepairingFossils', '', len(pieces))
                town.add_building(fossil['PuzzleBuildingId'])
                if id in self.whole: town.gain(FOSSIL_COIN, 100)
                else:
                    self.whole[id] = town.time
                    town.comfort += int(fossil['Livability'])
                    town.get(fossil['PuzzleReward'])
                    town.tell('fossil ' + fossil['PuzzleName'])
                return 25
            for piece in pieces:
                if town.count(piece) > 2:
                    town.pay([(piece, 1)])
                    town.gain(FOSSIL_COIN, 10)
                    return 2
            if id not in self.whole and sum(town.count(piece) > 0 for piece in pieces) > 3 and town.pay([(FOSSIL_COIN, 30)]):
                town.gain(fossil['PuzzleParentItem'], 1)
                return 4
