"""The game's design tables, as rows by column, and what several parts of the town look up in them."""
import csv
import os
import xml.etree.ElementTree as ET

ASSETS = os.environ.get('ASSETS') or os.path.join(os.path.dirname(os.path.abspath(__file__)), '../../Assets')
CONFIG = os.path.join(ASSETS, 'Config')


def rows(path):
    """None while the game has no such table."""
    if not os.path.exists(f'{CONFIG}/{path}.csv'): return []
    with open(f'{CONFIG}/{path}.csv', encoding='utf-8', newline='') as file: columns, *lines = csv.reader(file)
    return [dict(zip(columns, line + [''] * len(columns))) for line in lines if line and line[0] and line[0][0] not in '#!']


def by_key(path, key=None): return {row[key or next(iter(row))]: row for row in rows(path)}


def num(text): return float(text or 0)


def pairs(text):
    """'5001#20;1101#3': what and how many."""
    return [(what, int(count)) for what, count, *_ in (part.split('#') for part in text.split(';') if part)]


def xml(path): return ET.parse(f'{ASSETS}/{path}').getroot()


def template(folder):
    """The text of a folder's templates; empty while the game has none."""
    path = f'{ASSETS}/{folder}/templates.xml'
    if not os.path.exists(path): return ''
    with open(path, encoding='utf-8') as file: return file.read()


SETTING = {row['key']: row['value'] for row in rows('GlobalSetting')}
CARE = {row['key']: row['value'] for row in rows('Animal/AnimalGlobalSetting')}         # how friends grow
OPENS = {row['UnlockId']: int(num(row['UnlockLevel'])) for row in rows('Task/objectUnlock')}
ITEM, LEVEL, BUILDING, COST = by_key('Item/Item'), by_key('Level'), by_key('BuildingObject/BuildingObject_SceneInfo'), by_key('BuildingObject/BuildingObject_Data')
COIN, SHELL, EXPERIENCE, FRIENDSHIP, DIAMOND, SUPPLY_CARD = '5001', '5002', '5003', '5005', '5006', '5007'

RECIPE = by_key('BuildingObject/BuildingObject_Combine')
MAKER = {row['CombineId']: row['BuildingId'] for row in rows('BuildingObject/BuildingObject_CombineLink')}
PRODUCT = {recipe: pairs(row['Production']) for recipe, row in RECIPE.items()}
MADE_BY = {made[0][0]: recipe for recipe, made in PRODUCT.items()}
PARTS = {recipe: [(row['Stuff' + part], int(row['StuffCount' + part])) for part in 'ABCD' if row['Stuff' + part]]
         for recipe, row in RECIPE.items()}

FACES = {row[key] for table, key in (('PlayerInfoSticker', 'StickerId'), ('AvatarFrame', 'FrameId'), ('PlayerInfoBackground', 'BackgroundId'))
         for row in rows('PlayerInfo/' + table)} & set(ITEM)                          # for the player's card: stickers, frames, backgrounds
