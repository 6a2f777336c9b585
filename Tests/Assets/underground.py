"""Walls of the mine and fossils of the museum, once they are there."""
import os
import re

from game.tables import ASSETS, bad, by_key, num, pairs, picture, rows, templates

WALLS, PUZZLES = templates('MiniGame/Mining', 'MiningGridCreateDataPrefab'), templates('MiniGame/MuseumPuzzle')
ROCK = '3'                                      # nobody can break it


def gifts_can_be_dug_out():
    for name, wall in WALLS.items():
        where, cells, gifts = 'MiniGame/Mining ' + name, wall.get('grid', '').split(), wall.get('gifts', '').split()
        if [len(row) for row in cells + gifts] != [7] * 12 or set(''.join(cells)) - set('01234'): bad(where, 'needs six rows of seven')
        elif any(cell == ROCK and gift != '.' for cell, gift in zip(''.join(cells), ''.join(gifts))): bad(where, 'a gift lies in rock that nobody can break')
        elif any(row.count(ROCK) > 3 for row in cells): bad(where, 'a row is nearly shut')


def its_tools_cost_more_than_they_find():
    """Who digs where he sees something opens five cells with a detonator, and half of them hold a gift. The museum pays for
    the fossils among them, so shells and tools may only make up for three quarters of the price, or he could dig for ever."""
    if not WALLS: return
    with open(os.path.join(ASSETS, 'MiniGame/Mining/templates.xml'), encoding='utf-8') as file: letters = dict(re.findall(r'\b([a-z]) (\d{4,5})\b', file.read().split('-->')[0]))
    price = {row['TargetItems']: num(row['Ratio']) for row in rows('ItemConversion') if row['NeedItems'] == '5002'}
    worth = price | {'5002': 1} | {row['NeedItems']: 1 / num(row['Ratio']) for row in rows('ItemConversion') if row['TargetItems'] == '5002'}
    for name, wall in WALLS.items():
        gifts = [worth.get(letters[gift], 0) for gift in wall.get('gifts') if gift in letters]
        if (found := 2.5 * sum(gifts) / len(gifts)) > .75 * price['5220']: bad('MiniGame/Mining ' + name, f'a detonator costs {price["5220"]:.0f} shells and finds things for {found:.1f}')


def each_fossil_becomes_whole():
    fossils = rows('MuseumPuzzle') if PUZZLES else []
    for fossil in fossils:
        where, stone, pieces = 'MuseumPuzzle ' + fossil['PuzzleId'], fossil['PuzzleParentItem'], sorted(fossil['PuzzleItems'].split(';'))
        panel = PUZZLES.get(fossil['PuzzleResPath'])
        places = [place.get('itamId') for place in panel.iter('PuzzlePanelUI')] if panel is not None else []
        if len(places) != num(fossil['PuzzleCount']) or sorted(set(places)) != pieces: bad(where, f'its board has not {fossil["PuzzleCount"]} places for its pieces')
        if sum(other['PuzzleParentItem'] == stone for other in fossils) > 1 or stone == '10001': bad(where, 'needs a stone of its own')
        if sorted(item for item, _ in pairs(by_key('Item').get(stone, {}).get('ItemList', ''))) != pieces: bad(where, 'its stone holds other pieces')
        if by_key('BuildingObject_SceneInfo').get(fossil['PuzzleBuildingId'], {}).get('BuildingTag') != 'HuaShi': bad(where, 'gives no fossil')
        for path in (fossil['UnlockManualImageResPath'], fossil['LockManualImageResPath']):
            if not picture('MiniGame/MuseumManual', path): bad(where, 'no picture MiniGame/MuseumManual/' + path)
