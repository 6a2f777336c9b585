"""The island of the first day: land, ground, ruins, and what stands there."""
import json
import os

from game.tables import CONFIG, by_key, num, setting, xml

BUILDINGS = by_key('BuildingObject_SceneInfo')
SIZE = [int(side) for side in (setting('MapSize') or '96#96').split('#')]

# ---- land: "." is the open sea, "R" lies under ruins
land_rows = [(int(row.get('y')), row.get('cells')) for row in xml('Config/Scene/IslandLand.asset').iter('IslandLandRow')]
land = {(x, y): kind for y, cells in land_rows for x, kind in enumerate(cells)}


def is_land(cell): return land.get(cell, '.') != '.'


# ---- the first map
with open(os.path.join(CONFIG, 'DefaultMap.json'), encoding='utf-8') as file: first_map = json.load(file)
ground = {}                                     # what lies on top in each painted cell
for painted in first_map['groundObjectSaveDatas']:
    ground[painted['point']['x'], painted['point']['y']] = painted['blendDatas'][-1]['groundId'] if painted['blendDatas'] else ''


class Thing:
    """A building or tree of the first map."""
    def __init__(self, data):
        self.id = data['buildingObjectId']
        self.x, self.y = (data['point'][axis] + data['offset'][axis] for axis in 'xy')
        self.name = f'DefaultMap {self.id} at {self.x:g},{self.y:g}'


things = [Thing(data) for data in first_map['dynamicCellObjectSaveDatas'].values()]
owned = {}                                      # how many of each
for thing in things:
    if thing.id in BUILDINGS: owned[thing.id] = owned.get(thing.id, 0) + 1


def floor_of(building): return [num(side) for side in BUILDINGS[building]['FloorSpace'].split('#')]


def half_cells(x, y, width, height):
    """Fences stand on them."""
    return [(i, j) for i in range(int(x * 2), int((x + width) * 2)) for j in range(int(y * 2), int((y + height) * 2))]


# ---- ruins
class Ruin:
    def __init__(self, info):
        self.id = info.get('uId')
        self.x, self.y = map(int, info.get('position').split())
        self.width, self.height = map(int, info.get('size').split())
        self.neighbours = [name.strip() for name in info.get('neighborUIds', '').split(';') if name.strip()]

    def cells(self): return [(x, y) for x in range(self.x, self.x + self.width) for y in range(self.y, self.y + self.height)]

    def touches(self, other):
        across = min(self.x + self.width, other.x + other.width) - max(self.x, other.x)
        along = min(self.y + self.height, other.y + other.height) - max(self.y, other.y)
        return across == 0 and along > 0 or along == 0 and across > 0


ruin_list = [Ruin(info) for info in xml('Config/Scene/SceneObstacleConfig.asset').iter('ObstacleInfo')]
ruins = {ruin.id: ruin for ruin in ruin_list}
wild = {cell: ruin.id for ruin in reversed(ruin_list) for cell in ruin.cells()}          # the first one counts
