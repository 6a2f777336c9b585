"""The island of the first day: its cells, its ground, and what stands there."""
import csv
import os

from game.island import BUILDINGS, SIZE, first_map, floor_of, ground, half_cells, is_land, land, land_rows, owned, things, wild
from game.growth import DATA
from game.tables import CONFIG, bad, by_key, num

AFLOAT = ('4005', '4304')                       # things that stand on water only


def the_map_is_whole():
    for y, cells in land_rows:
        if len(cells) != SIZE[0]: bad('IslandLand', f'row {y} has {len(cells)} cells')
    if len(land) != SIZE[0] * SIZE[1]: bad('IslandLand', f'the map needs {SIZE[0]} x {SIZE[1]} cells')
    if first_map.get('mapVerNumber') != 4: bad('DefaultMap', 'mapVerNumber must be 4')


def ground_is_painted_once_and_on_land():
    seen = set()
    for painted in first_map['groundObjectSaveDatas']:
        cell = painted['point']['x'], painted['point']['y']
        where = 'DefaultMap ground %d,%d' % cell
        if cell in seen: bad(where, 'painted twice')
        seen.add(cell)
        if not is_land(cell): bad(where, 'lies in the open sea')
        if not 1 <= len(painted['blendDatas']) <= 2: bad(where, 'one or two layers')
        for layer in painted['blendDatas']:
            if layer['groundId'] not in BUILDINGS: bad(where, 'unknown ground ' + layer['groundId'])
            elif by_key('BuildingObject_Tag')[BUILDINGS[layer['groundId']]['BuildingTag']]['BlendGroundLayer'] != layer['layerName']:
                bad(where, f'layer "{layer["layerName"]}" does not fit {layer["groundId"]}')


def fault_at(half_cell, building, taken):
    cell = half_cell[0] // 2, half_cell[1] // 2
    at = '%d,%d' % cell
    is_fixed, floats, is_water = BUILDINGS[building]['NotMoveByRuntime'] == '1', building in AFLOAT, ground.get(cell) == 'Ground_Water'
    if not is_land(cell): return f'stands in the open sea at {at}'
    if half_cell in taken: return f'overlaps {taken[half_cell]} at {at}'
    if cell in wild and BUILDINGS[building]['BuildingTag'] != 'YinCang': return f'lies under the ruins {wild[cell]}'
    if is_water and not floats and not is_fixed: return f'stands in water at {at}'
    if not is_water and floats: return f'must float, but {at} is land'
    return None


def place(where, building, cells, taken):
    for cell in cells:
        if fault := fault_at(cell, building, taken): return bad(where, fault)
        taken[cell] = building


def place_first_things():
    """Half cells that are taken."""
    taken = {}
    for thing in things:
        if thing.id not in BUILDINGS:
            bad(thing.name, 'unknown building')
            continue
        width, height = floor_of(thing.id)
        if num(DATA.get(thing.id, {}).get('NeedTime')) > 0: bad(thing.name, 'takes time to build, so it would start as a building site')
        if any(side * 2 % 1 for side in (thing.x, thing.y, width, height)):
            bad(thing.name, 'does not fit the half cells')
            continue
        place(thing.name, thing.id, half_cells(thing.x, thing.y, width, height), taken)
        if BUILDINGS[thing.id]['NotMoveByRuntime'] != '1' and not is_land((round(thing.x + width), round(thing.y + height))):
            bad(thing.name, 'touches the edge of the map and would be put into storage')
    return taken


def everything_has_room():
    """Also what a neighbour has added to the same map."""
    taken = place_first_things()
    with open(os.path.join(CONFIG, 'Services/Island.csv'), encoding='utf-8') as file:
        for row in csv.DictReader(file):
            if row['BuildingId'] not in BUILDINGS: continue
            x, y = int(row['X']), int(row['Y'])
            for cell in half_cells(x, y, *floor_of(row['BuildingId'])):
                at = cell[0] // 2, cell[1] // 2
                if not is_land(at) or cell in taken or at in wild or ground.get(at) == 'Ground_Water':
                    bad(f'Services/Island {row["BuildingId"]} at {x},{y}', 'has no room at %d,%d' % at)
                    break
                taken[cell] = row['BuildingId']


def the_first_day_has_what_it_needs():
    for building in ('3001', '3002', '3016'):
        if building not in owned: bad('DefaultMap', f'needs a {building} from the first day')
    road = {cell for cell, kind in ground.items() if kind == 'Ground_Road'}
    if not any(all((x + n, y) in road for n in range(10)) or all((x, y + n) in road for n in range(10)) for x, y in road):
        bad('DefaultMap', 'no straight path of ten cells, so nobody takes a walk')
