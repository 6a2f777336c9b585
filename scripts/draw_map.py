#!/usr/bin/env python3
"""Draws the first map, to look at a change of the island: ground, ruins with their levels, and everything that stands there.

    scripts/draw_map.py [FILE]       writes build/map.svg, for any browser; there each thing tells its name, id and cell
"""
import base64
import csv
import json
import os
import re
import sys
import xml.etree.ElementTree as ET
from html import escape

ASSETS = os.path.join(os.path.dirname(os.path.abspath(__file__)), '../Assets')
CONFIG = os.path.join(ASSETS, 'Config')
UNITS = 256                                     # of a picture, to a cell
SEA = '#62b8bc'
GROUNDS = dict(Meadow='#a9cc80', Wild='#86b07a', Ground_Sand='#f5e2b6', Ground_Grass='#c6da8c', Ground_Earth='#c08b64',
               Ground_Road='#eddcbd', Ground_ShellTile='#f7ead9', Ground_Water='#7cc8c4')      # what comes later lies on top


def table(path, key):
    with open(f'{CONFIG}/{path}.csv', encoding='utf-8', newline='') as file: return {row[key]: row for row in csv.DictReader(file)}


def load_grounds(first_map):
    """Cells by what one sees there."""
    cells = {name: set() for name in GROUNDS}
    for row in ET.parse(f'{CONFIG}/Scene/IslandLand.asset').iter('IslandLandRow'):
        for x, kind in enumerate(row.get('cells')):
            if kind != '.': cells['Wild' if kind == 'R' else 'Meadow'].add((x, int(row.get('y'))))
    for painted in first_map['groundObjectSaveDatas']:
        place = painted['point']['x'], painted['point']['y']
        cells['Meadow'].discard(place)
        cells[painted['blendDatas'][-1]['groundId']].add(place)
    return cells


def draw_cells(cells, colour):
    """Round corners come from the stroke, which also joins neighbours."""
    squares = ''.join(f'M{x} {-y}h1v-1h-1z' for x, y in sorted(cells))
    return f'<path d="{squares}" fill="{colour}" stroke="{colour}" stroke-width=".4" stroke-linejoin="round"/>'


def draw_ruins():
    levels = table('BuildingObject/BuildingObject_CleanObstacle', 'CleanId')
    for ruin in ET.parse(f'{CONFIG}/Scene/SceneObstacleConfig.asset').iter('ObstacleInfo'):
        (x, y), (width, height) = (map(int, ruin.get(part).split()) for part in ('position', 'size'))
        id, middle, top = ruin.get('uId'), x + width / 2, -y - height
        yield (f'<g><title>{id} {ruin.get("path")}, {width} x {height} cells from {x},{y}</title>'
               f'<rect x="{x}" y="{top}" width="{width}" height="{height}" fill="#3f7f78" fill-opacity=".35" stroke="#fffaf0" stroke-width=".08"/>'
               f'<text x="{middle}" y="{top + 1}">{id}</text><text x="{middle}" y="{top + 2}">level {levels[id]["CleanNeedLevel"]}</text></g>')


pictures = {}                                   # by path: its number, and the corner and size that it says


def picture(path):
    if path not in pictures:
        with open(path, encoding='utf-8') as file: text = file.read()
        pictures[path] = len(pictures), [float(number) / UNITS for number in re.search(r'viewBox="([^"]+)"', text)[1].split()], text
    return pictures[path][:2]


def draw_things(first_map):
    """From north to south, so that what stands in front covers the rest."""
    buildings = table('BuildingObject/BuildingObject_SceneInfo', 'BuildingId')
    things = []
    for thing in first_map['dynamicCellObjectSaveDatas'].values():
        row = buildings[thing['buildingObjectId']]
        x, y = (thing['point'][axis] + thing['offset'][axis] for axis in 'xy')
        width, _ = map(float, row['FloorSpace'].split('#'))
        number, (left, top, *_) = picture(f'{ASSETS}/Scene/SceneObject/Icon/{row["BuildingIcon"] or row["BuildingId"]}.svg')
        name = escape(f'{row["BuildingId"]} {row["BuildingName"]} at {x:g},{y:g}')
        things.append((-y, f'<use href="#p{number}" x="{x + width / 2 + left:.2f}" y="{-y - 1 / 3 + top:.2f}"><title>{name}</title></use>'))
    return [text for _, text in sorted(things)]


def draw():
    with open(f'{CONFIG}/DefaultMap.json', encoding='utf-8') as file: first_map = json.load(file)
    grounds = load_grounds(first_map)
    land = grounds['Meadow'] | grounds['Wild'] | grounds['Ground_Sand']
    west, east = min(x for x, _ in land) - 3, max(x for x, _ in land) + 4
    south, north = min(y for _, y in land) - 3, max(y for _, y in land) + 4
    width, height = east - west, north - south
    lines = [f'<rect x="{west}" y="{-north}" width="{width}" height="{height}" fill="{SEA}"/>']
    lines += [draw_cells(grounds[name], colour) for name, colour in GROUNDS.items()]
    lines += draw_things(first_map) + list(draw_ruins())
    for x in range(west // 10 * 10 + 10, east, 10): lines.append(f'<text x="{x + .5}" y="{-south - .5}">{x}</text>')
    for y in range(south // 10 * 10 + 10, north, 10): lines.append(f'<text x="{west + 1}" y="{-y}">{y}</text>')
    defs = [f'<image id="p{number}" width="{width:.2f}" height="{height:.2f}" href="data:image/svg+xml;base64,{base64.b64encode(text.encode()).decode()}"/>'
            for number, (_, _, width, height), text in pictures.values()]
    return '\n'.join([f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="{west} {-north} {width} {height}">',
                      '<style>text { font: bold .8px sans-serif; fill: #fffaf0; text-anchor: middle; pointer-events: none }</style>',
                      '<defs>', *defs, '</defs>', *lines, '</svg>'])


if __name__ == '__main__':
    if {'--help', '-h'} & set(sys.argv): sys.exit(__doc__)
    path = sys.argv[1] if len(sys.argv) > 1 else os.path.join(ASSETS, '../build/map.svg')
    os.makedirs(os.path.dirname(os.path.abspath(path)), exist_ok=True)
    with open(path, 'w', encoding='utf-8') as file: file.write(draw())
    print(os.path.relpath(path))
