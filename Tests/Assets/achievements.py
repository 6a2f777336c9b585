"""Achievements and their ranks."""
from game.tables import bad, by_key, has, pairs, rows
from game.words import amount


def ranks_rise_and_fit_their_card():
    ranks = {}
    for row in rows('AchievementTaskEvent'): ranks.setdefault(row['TaskEventListId'], []).append(row)
    for achievement, steps in ranks.items():
        where, amounts = 'Achievement ' + achievement, [amount(row) for row in steps]
        if not has('Achievement', achievement): bad(where, 'has ranks but no row')
        if len(steps) not in (1, 3, 4, 5): bad(where, f'the card knows 1, 3, 4 or 5 ranks, not {len(steps)}')
        if steps[0]['EventCompletionType'] != 'RankType' and any(a >= b for a, b in zip(amounts, amounts[1:])): bad(where, 'each rank must ask for more')
        if any(len(pairs(row['RewardItemList'])) != 1 for row in steps): bad(where, 'the card shows one prize a rank')
    for achievement in by_key('Achievement'):
        if achievement not in ranks: bad('Achievement ' + achievement, 'has no ranks')
