"""Each cell holds what its column promises, and every key that it names is there."""
import re

from game.tables import animal_setting, bad, by_key, is_decimal, is_int, refer, refer_items, setting, split, tables
from game.words import ACTION_COLUMN, check_actions, check_task


def tables_are_well_formed():
    for table in tables.values():
        for fault in table.faults: bad(table.path, fault)
        if len(table.columns) < 2: bad(table.path, 'needs two columns')
        if len(set(table.columns)) < len(table.columns): bad(table.path, 'a column name occurs twice')
        if len(table.types) != len(table.columns) or '' in table.types.values(): bad(table.path, 'the type row does not fit the columns')


def check_cell(where, kind, value):
    kind, _, other = kind.partition('>')
    parts = value.split(';')
    if other:
        for key in [value] if kind == 'text' else split(value):
            if key and not (key == 'All' and where.endswith('.SceneUnitId')): refer(where, other, key)           # all say it
    elif kind == 'int' and not is_int(value): bad(where, f'"{value}" is no whole number')
    elif kind == 'dec' and not is_decimal(value): bad(where, f'"{value}" is no number')
    elif kind == 'flag' and value not in ('0', '1'): bad(where, f'a flag is 1, 0 or empty, not "{value}"')
    elif kind in ('ints', 'decs'):
        for part in parts:
            if not (is_int if kind == 'ints' else is_decimal)(part): bad(where, f'"{part}" is no number')
    elif kind in ('item', 'items'):
        if kind == 'item' and len(parts) > 1: bad(where, 'holds one item only')
        refer_items(where, value)
    elif kind == 'pair' and not re.match(r'^-?[\d.]+#-?[\d.]+$', value): bad(where, f'wanted two numbers a#b, found "{value}"')
    elif kind == 'date' and not re.match(r'^\d{4}#\d{1,2}#\d{1,2}$', value): bad(where, f'wanted year#month#day, found "{value}"')
    elif kind == 'odds':
        for part in parts:
            if not re.match(r'^(White|Green|Blue|Gold|NPC)#\d+$', part): bad(where, f'wanted rarity#percent, found "{part}"')
    elif kind == 'colour' and not re.match(r'^#?([0-9A-Fa-f]{3,4}|[0-9A-Fa-f]{6}|[0-9A-Fa-f]{8})$', value): bad(where, f'"{value}" is no colour')
    elif kind.startswith('enum(') and value not in kind[5:-1].split('/'): bad(where, f'"{value}" is none of {kind[5:-1][:60]}')


def cells_hold_what_their_columns_promise():
    for table in tables.values():
        for row in table.rows:
            for column in table.columns:
                where = f'{table.name} {row[table.columns[0]]}.{column}'
                if not row[column]: continue
                check_cell(where, table.types.get(column, 'text'), row[column])
                if table.types.get(column) == 'records' and ACTION_COLUMN.match(column): check_actions(where, row[column])


def tasks_can_be_completed():
    for table in tables.values():
        for row in table.rows:
            where = f'{table.name} {row[table.columns[0]]}'
            if 'EventCompletionType' in table.columns: check_task(where, row)
            for condition in split(row.get('PreCondition', '')):
                kind, *keys = condition.split('#')
                if not condition: continue
                if kind not in ('CheckGroup', 'CompletedTaskEvent') or not keys: bad(where + '.PreCondition', f'unknown condition "{condition}"')
                elif kind == 'CompletedTaskEvent': refer(where + '.PreCondition', table.name, keys[0])


def settings_name_what_is_there():
    check_actions('GlobalSetting StartGameBehavior', setting('StartGameBehavior'))
    with_items = 'DailyRewards1 DailyRewards2 DailyRewards3 RenovateRewardItems SpecialOrderReward EveningPartyBaseReward'.split()
    for name in with_items + [name for name in by_key('GlobalSetting') if name.startswith('NoviceOrder')]:
        if setting(name): refer_items('GlobalSetting ' + name, setting(name))
    if animal_setting('ExpItemList'): refer_items('AnimalGlobalSetting ExpItemList', animal_setting('ExpItemList'))
    for name, table in dict(InitialAnimals='SceneUnit', WarehouseBuildingMaterials='Item', ShowClickTipsTaskList='TaskEvent', DefaultAvatar='TumbroAvatar').items():
        for key in setting(name).split(';'): refer('GlobalSetting ' + name, table, key)
