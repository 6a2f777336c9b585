"""What fields grow and workshops make."""
from game.growth import RECIPE, can_make, makers
from game.island import BUILDINGS
from game.tables import bad, has, num


def each_has_a_house_that_makes_it():
    for recipe in RECIPE:
        where = 'BuildingObject_Combine ' + recipe
        if recipe not in makers: bad(where, 'no building makes it')
        for building in makers.get(recipe, []):
            row = BUILDINGS.get(building, {})
            if row.get('BuildingTag') not in ('JiaGong', 'XiaoFei') and row.get('BuildingObjectType') != 'Farm': bad(where, f'building {building} shows no making panel')
            if not has('Buff', 'BuildingBuff_' + building): bad('Buff', f'BuildingBuff_{building} is missing')
            if not has('BuildingObject_TownHall', building): bad('BuildingObject_TownHall', f'no row for {building}')


def each_can_be_made_when_it_opens():
    for recipe, row in RECIPE.items():
        level = int(num(row['UnlockLevel']))
        if not can_make(recipe, level): bad('BuildingObject_Combine ' + recipe, f'opens at level {level}, but its building or a part of it cannot be had yet')
