"""Boards of walks, once they are there: whole, and playable."""
import re

from game.tables import bad, num, picture, rising, rows, templates

BOARDS = templates('MiniGame/MatchThree', 'MatchThreeStartGameDataPrefab')
WALKS = rows('ExpeditionLevel') if BOARDS else []
SIDE, ANIMALS, EMPTY, BAG, BLOCKS = 9, '1234', '0', '8', '07'


def has_three(board):
    def same(place, step): return board[place] == board[place + step] == board[place + 2 * step]
    return any(board[place] in ANIMALS and (place % SIDE < SIDE - 2 and same(place, 1) or place < SIDE * (SIDE - 2) and same(place, SIDE)) for place in range(SIDE * SIDE))


def has_move(board):
    for place in range(SIDE * SIDE):
        for other in (place + 1, place + SIDE):
            if other >= SIDE * SIDE or other == place + 1 and place % SIDE == SIDE - 1 or board[place] not in ANIMALS or board[other] not in ANIMALS: continue
            swapped = list(board)
            swapped[place], swapped[other] = board[other], board[place]
            if has_three(swapped): return True
    return False


def each_walk_has_a_playable_board():
    for walk in WALKS:
        where, record = 'ExpeditionLevel ' + walk['LevelId'], BOARDS.get(walk['StartGameDataResPath'])
        if record is None:
            bad(where, 'no board ' + walk['StartGameDataResPath'])
            continue
        board = record.get('DataString', '').replace(' ', '')
        if not re.match(r'^[0-9+]{81}$', board):
            bad(where, 'its board needs 81 cells of 0 to 9 and +')
            continue
        if has_three(board): bad(where, 'three in a row stand ready before anybody has moved')
        if not has_move(board): bad(where, 'nothing can be moved')
        lowest = max(place // SIDE for place in range(SIDE * SIDE) if board[place] != EMPTY)
        for place in range(SIDE * SIDE):
            if board[place] == BAG and any(cell in BLOCKS for cell in board[place:lowest * SIDE + SIDE:SIDE]): bad(where, f'the bag in column {place % SIDE + 1} can never come down')


def stars_ask_for_moves_that_are_left():
    if not WALKS: return
    rising('ExpeditionLevel', 'TeamAttExpectation')
    rising('ExpeditionStarCountReward', 'StarCount', 3 * len(WALKS))
    for walk in WALKS:
        if not 0 < num(walk['TwoStarIntegral']) < num(walk['ThreeStarIntegral']) < num(walk['StepCount']):
            bad('ExpeditionLevel ' + walk['LevelId'], 'stars ask for moves left: fewer for the second than for the third, and fewer than there are')


def walks_of_the_day_get_harder():
    for row in rows('ExpeditionDailyLevel') if WALKS else ():
        where, steps = 'ExpeditionDailyLevel ' + row['LevelId'], [[num(value) for value in step.split('#')] for step in row['DifficultySelectDatas'].split(';')]
        if not 2 <= num(row['UnlockLevel']) <= len(WALKS): bad(where, 'UnlockLevel is a place on the map, from the second on')
        if len(steps) != 3 or steps != sorted(steps): bad(where, 'needs three stages that get harder')
        for step in ('', 'Two', 'Three'):
            if len(row['LevelRewards' + step].split(';')) != len(row['LevelRewardsItemWeight' + step].split(';')): bad(where, 'rewards and weights differ in number')


def adventures_have_answers():
    events = rows('AdventureEventItem') if WALKS else []
    if WALKS and sum(num(event['UnlockLevels']) <= 1 for event in events) < 3: bad('AdventureEventItem', 'three must be open from the first level, or nothing can be drawn')
    for event in events:
        where = 'AdventureEventItem ' + event['ID']
        if not picture('Icon/Adventure', event['AdventureType']): bad(where, 'no picture in Icon/Adventure')
        for answer in 'AB':
            if event['Options_' + answer] and not (event['Desc_' + answer] and (event['Reward_' + answer] or event['Subsequent_' + answer])):
                bad(where, f'answer {answer} needs to tell what happens, and a gift or a last word')
