"""Boats come at level 3, take goods and bring others."""
from game.growth import can_have
from game.tables import bad, num, pairs, rows

FIRST_LEVEL = 3


def the_first_ask_for_what_can_be_had():
    for row in rows('NoviceTrade'):
        where = 'NoviceTrade ' + row['TradeIndex']
        if len(pairs(row['NeedItemList'])) != len(pairs(row['RewardList'])): bad(where, 'each thing loaded brings one thing back')
        for item, _ in pairs(row['NeedItemList']):
            if not can_have(item, FIRST_LEVEL): bad(where, f'{item} cannot be had at level {FIRST_LEVEL}, when the boats come')


def they_bring_tools_from_the_start():
    if not any(num(row['Level']) <= FIRST_LEVEL for row in rows('NoviceTradeWithMiningTool')):
        bad('NoviceTradeWithMiningTool', f'boats come at level {FIRST_LEVEL} and would bring nothing')
