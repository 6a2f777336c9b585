"""Stickers, frames and backgrounds of players' cards, once they are things that one owns."""
from game.tables import bad, by_key, has, pairs, rows, setting, tables

FIRST_ARE_FREE = dict(PlayerInfoSticker=0, AvatarFrame=1, PlayerInfoBackground=1)
COUNTED = '''Plant Harvest Production Order Trade Rename CleanObstacle Login HookFish ParticipateSport Adventure Socializing_Watering Socializing_GivingProps
 Socializing_UseShipHelp Gacha CultivateAnimals CollectFossils BuffUpgradeCount GuildAssistance Mining HoldParty TownHelp AnimalBreakthrough AnimalSettled GiveGift
 AdventureStar SummonFish GuildMission RisingStar Interaction LoginDays'''.split()


def given():
    """All that some table gives."""
    for table in tables.values():
        for column in table.columns:
            if table.types.get(column) in ('item', 'items'): yield from (item for row in table.rows for item, _ in pairs(row[column]))
    yield from (action.split('#')[2] for action in setting('StartGameBehavior').split(';') if action.startswith('SetItem#Add#'))
    yield from (row['TopAvatarFrame'] for row in rows('BattlePass'))


def each_can_be_won():
    if not has('Item', 'ST01'): return
    won = set(given())
    for table, free in FIRST_ARE_FREE.items():
        for place, (face, row) in enumerate(by_key(table).items()):
            where = f'{table} {face}'
            if not row['SourceDesc']: bad(where, 'does not say where it comes from')
            if has('Item', face) and by_key('Item')[face]['HideInStore'] != '1': bad('Item ' + face, 'belongs on a card, not into the store')
            if place < free: continue
            if not has('Item', face): bad(where, 'is owned as an item, but Item has no such row')
            if face not in won: bad(where, 'nobody can ever get it')


def careers_tell_what_is_counted():
    for row in rows('PlayerInfoCareer'):
        if row['StatisticsKey'] not in COUNTED: bad('PlayerInfoCareer ' + row['CareerId'], 'nobody counts ' + row['StatisticsKey'])
