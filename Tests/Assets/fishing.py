"""The sea: who lives there, and what he is caught with."""
from game.tables import bad, by_key, has, num, pairs, picture, refer, rising, rows, setting, templates, xml
from game.words import amount

PLACES = templates('Prefabs/Scene/Fishing/Areas')
FISH, GEAR = by_key('FishUnit'), by_key('FishingShopItem')


def each_fish_lives_somewhere():
    for fish, row in FISH.items():
        where = 'FishUnit ' + fish
        if 'Area_' + fish not in PLACES: bad(where, f'lives nowhere: no Area_{fish}')
        if not picture('Icon/Fishing', fish) or not picture('fish/' + row['SkeletonRes'], 'body'): bad(where, f'has no picture in Icon/Fishing or no figure in fish/{row["SkeletonRes"]}')
        if num(row['Strength']) <= 0 or num(row['AquariumAddMedal']) < 1: bad(where, 'needs strength, and earns something in the tank')


def each_fish_comes():
    """By itself, for a bait, or as a rare guest."""
    shoals = {shoal.get('fish') for shoal in xml('BuiltInGames/FishingScene.xml').iter('fish-area')}
    lured = {fish.split('#')[0] for row in rows('FishingProduce') for fish in row['LinkFish'].split(';')}
    for fish in FISH:
        if fish not in shoals | lured and not has('FishingRareFish', fish): bad('FishUnit ' + fish, 'nobody can catch it: it needs a shoal in BuiltInGames/FishingScene.xml, a bait in FishingProduce, or a row in FishingRareFish')


def calls_and_baits_bring_fish():
    for row in rows('FishingRareFish'):
        (caller, count), where = pairs(row['PreFish'])[0], 'FishingRareFish ' + row['FishId']
        refer(where, 'FishUnit', caller)
        if num(count) < 1 or has('FishingRareFish', caller): bad(where, 'wants at least one fish that is not rare itself')
    for row in rows('FishingProduce'):
        odds = [fish.split('#') for fish in row['LinkFish'].split(';')]
        for fish, *_ in odds: refer('FishingProduce ' + row['ItemId'], 'FishUnit', fish)
        if not any(num(chance) >= 1 for *_, chance in odds): bad('FishingProduce ' + row['ItemId'], 'nobody needs luck: one fish must always come')


def requests_and_rewards_can_be_reached():
    for row in rows('FishingQuest'):
        (what, count), where = pairs(row['QuestParameter'])[0], 'FishingQuest ' + row['QuestId']
        refer(where, 'FishUnit' if row['QuestType'] == 'HookFish' else 'FishingShopItem', what)
        if row['QuestType'] == 'None' or num(count) < 1: bad(where, 'must be HookFish or BuyItem, with a count')
    for row in rows('FishTaskEvent'):
        if amount(row) > 20: bad('FishTaskEvent ' + row['TaskEventId'], 'begins anew each morning, so a day must be enough')
    for table, column in (('FishReward', 'Level'), ('FishingWeeklyReward', 'Score'), ('FishingAnimalSlot', 'UnlockLevel')): rising(table, column)


def settings_fit_the_sea():
    if len(pairs(setting('FishingChestProbability'))) != len(rows('FishingChest')): bad('FishingChest', 'needs one weight for each row in FishingChestProbability')
    if len(setting('FishStruggleParamByType').split(';')) != 4: bad('GlobalSetting FishStruggleParamByType', 'one value for each size of fish')


def gear_is_the_same_in_all_tables():
    for gear, row in GEAR.items():
        where, offer = 'FishingShopItem ' + gear, by_key('ShopItem').get('Gear_' + gear)
        if offer and num(offer['CurrencyValue']) != num(row['CurrencyValue']): bad(where, f'costs {row["CurrencyValue"]}, in ShopItem {offer["CurrencyValue"]}')
        if row['ShopTag'] == 'Ship' and not has('FishingShip', gear): bad(where, 'no row in FishingShip')
        if row['ShopTag'] != 'Rod': continue
        rod = by_key('FishingRod').get(gear)
        if not rod or any(num(rod[column]) != num(row[column]) for column in ('Strength', 'ThrowSpeed', 'TakeupSpeed')): bad(where, 'does not agree with FishingRod')
        if not picture('Icon/Fishing/Hook', gear): bad(where, 'no hook in Icon/Fishing/Hook')
    for offer, row in by_key('ShopItem').items():
        if row['CurrencyType'] == 'FishingMedal': bad('ShopItem ' + offer, 'medals are a thing here: type Item, 5208')
