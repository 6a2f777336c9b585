"""What can be built: its rows in all tables, its pictures, when it opens."""
from game.growth import DATA, can_have, unlocks
from game.island import BUILDINGS, owned
from game.tables import bad, by_key, num, pairs, picture, xml

TAGS = by_key('BuildingObject_Tag')


def each_has_its_rows():
    grown_from = [row['LastLevelBuilding'] for row in BUILDINGS.values()]
    for building, row in BUILDINGS.items():
        where = 'BuildingObject_SceneInfo ' + building
        is_hidden = row['BuildingTag'] in ('YinCang', 'FeiXu', 'RenGong', 'HuaShi') or building == 'Ground_Default_Obstacle'
        if not is_hidden and building not in unlocks: bad(where, 'no unlock row, so nobody can build it')
        if not row['FloorSpace']: bad(where, 'no floor space')
        if TAGS.get(row['BuildingTag'], {}).get('IsObstacle') != '1' and building not in DATA: bad(where, 'no data row')
        if row['LastLevelBuilding'] and grown_from.count(row['LastLevelBuilding']) > 1: bad(where, f'two buildings grow from {row["LastLevelBuilding"]}')


def each_has_a_picture_and_a_template():
    templates = {name for piece in xml('Scene/SceneObject/templates.xml').iter() for key, names in piece.items() if key in ('for', 'name') for name in names.split()}
    for building, row in BUILDINGS.items():
        where, layer, icon = 'BuildingObject_SceneInfo ' + building, TAGS.get(row['BuildingTag'], {}).get('BuildingType'), row['BuildingIcon'] or building
        if layer in ('SceneObject', 'GroundObject') and not picture(f'Scene/{layer}/Icon', icon): bad(where, f'no picture for the menu, {icon} in Scene/{layer}/Icon')
        if layer == 'SceneObject' and row['BuildingRes'] not in templates: bad(where, f'Scene/SceneObject/templates.xml makes no {row["BuildingRes"]}')


def some_open_a_window():
    for building, window in {'3007': 'MuseumWindow', '3020': 'MiningGameWindow', '3022': 'BuffDeviceWindow'}.items():
        if building in BUILDINGS and BUILDINGS[building]['LinkWindow'] != window: bad('BuildingObject_SceneInfo ' + building, 'must open ' + window)


def grounds_have_their_layers():
    if TAGS.get('DiKuai', {}).get('BlendGroundLayer'): bad('BuildingObject_Tag DiKuai', 'the meadow must have no layer, it wipes the others')
    if TAGS.get(BUILDINGS.get('Ground_Water', {}).get('BuildingTag'), {}).get('BlendGroundLayer') != 'Water': bad('BuildingObject_Tag', 'the layer of Ground_Water must be "Water"')


def what_one_costs_can_be_had_when_it_opens():
    for building, rows in unlocks.items():
        level = min(num(row['UnlockLevel']) for row in rows)
        for item, _ in pairs(DATA.get(building, {}).get('CompleteNeedItem', '')):
            if level > 0 and not can_have(item, level): bad('BuildingObject_Data ' + building, f'opens at level {level:.0f} and needs {item}, which cannot be had yet')


def the_first_map_has_no_more_than_allowed():
    for building, count in owned.items():
        allowed = [int(row['UnlockCount']) for row in unlocks.get(building, []) if num(row['UnlockLevel']) <= 1]
        if BUILDINGS[building]['BuildingTag'] != 'YinCang' and -1 not in allowed and sum(allowed) < count:
            bad('BuildingObject_Unlock ' + building, f'{count} stand on the first map, but only {sum(allowed)} are allowed')


def comfort_has_its_price():
    """Else a few coins on the first day would buy it without end."""
    for building, rows in unlocks.items():
        comfort = num(DATA.get(building, {}).get('Livability'))
        if comfort and any(row['UnlockCount'] == '-1' for row in rows) and num(DATA[building]['NeedItem']) < 15 * comfort:
            bad('BuildingObject_Data ' + building, 'can be built without end, so a point of comfort must cost 15 coins or more')
