"""What players clear to win land."""
from game.growth import CLEANING, can_have
from game.island import ground, land, ruin_list, ruins, wild
from game.tables import bad, num, pairs


def each_covers_land_of_its_own():
    taken = {}
    for ruin in ruin_list:
        where = 'SceneObstacleConfig ' + ruin.id
        if ruins[ruin.id] is not ruin: bad(where, 'occurs twice')
        for cell in ruin.cells():
            at = '%d,%d' % cell
            if cell in taken: fault = f'overlaps {taken[cell]} at {at}'
            elif land.get(cell) != 'R': fault = f'cell {at} is not marked as land under ruins'
            elif ground.get(cell) == 'Ground_Water': fault = f'stands in water at {at}'
            else:
                taken[cell] = ruin.id
                continue
            bad(where, fault)
            break
    for cell, kind in land.items():
        if kind == 'R' and cell not in wild: return bad('IslandLand', 'cell %d,%d is marked as ruins, but there are none' % cell)


def each_has_its_row():
    for ruin in ruins:
        if ruin not in CLEANING: bad('SceneObstacleConfig ' + ruin, 'no row in BuildingObject_CleanObstacle')
    for ruin in CLEANING:
        if ruin not in ruins: bad('BuildingObject_CleanObstacle ' + ruin, 'stands nowhere on the island')


def neighbours_touch():
    for ruin in ruins.values():
        for name in ruin.neighbours:
            if name not in ruins: bad('SceneObstacleConfig ' + ruin.id, 'unknown neighbour ' + name)
            elif not ruin.touches(ruins[name]): bad('SceneObstacleConfig ' + ruin.id, f'does not touch its neighbour {name}, which would open it too late')


def a_way_leads_to_each():
    def level(ruin): return num(CLEANING[ruin]['CleanNeedLevel'])
    reached = {name for name, ruin in ruins.items() if not ruin.neighbours or CLEANING.get(name, {}).get('UnlockIndex') == '1' or CLEANING.get(name, {}).get('UnlockBuildId')}
    while new := {name for name, ruin in ruins.items() if name in CLEANING and name not in reached
                  and any(other in reached and other in CLEANING and level(other) <= level(name) for other in ruin.neighbours)}: reached |= new
    for name in ruins:
        if name not in reached: bad('SceneObstacleConfig ' + name, 'no way leads to it')


def what_one_costs_can_be_had():
    for ruin, row in CLEANING.items():
        for item, _ in pairs(row['CleanNeedProp']):
            if not can_have(item, num(row['CleanNeedLevel'])): bad('BuildingObject_CleanObstacle ' + ruin, f'asks at level {row["CleanNeedLevel"]} for {item}, which cannot be had yet')
