"""Things that players own."""
from game.tables import bad, has, picture, rows


def each_has_a_picture():
    for item in rows('Item'):
        if not picture('Icon/Item', item['ItemId']): bad('Item ' + item['ItemId'], 'no picture in Icon/Item')


def plans_unlock_their_building():
    for item in rows('Item'):
        if item['Type'] in ('14', '16') and not has('BuildingObject_Unlock', item['ItemId']): bad('Item ' + item['ItemId'], 'a building plan needs an unlock row of the same id')
