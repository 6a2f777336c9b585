"""What friends wish for at the board."""
from game.growth import RECIPE, can_have, comfort, makers
from game.island import BUILDINGS
from game.tables import bad, has, num, pairs, rows, setting

FRIENDS = [friend for friend in setting('InitialAnimals').split(';') if has('npc', friend)]


def the_first_day_has_one_wish_at_a_time():
    slots = [num(need) for need in (setting('OrderUnlockByLivability') or '0').split(';')]
    if sum(need <= comfort for need in slots) > 1: bad('GlobalSetting OrderUnlockByLivability', f'more than one wish at a time on the first day (comfort {comfort:.0f})')
    if len(FRIENDS) < 3: bad('GlobalSetting InitialAnimals', 'the first wishes need three friends or more')


def beginners_can_fulfil_the_first_ones():
    for number in range(1, 20):
        where = f'GlobalSetting NoviceOrder{number}'
        for item, _ in pairs(setting(f'NoviceOrder{number}')):
            if not can_have(item, 2): bad(where, f'{item} cannot be had by a beginner')
            busy = {friend for recipe, row in RECIPE.items() if item in row['Production'] for house in makers.get(recipe, []) for friend in BUILDINGS[house]['LinkSceneUnit'].split(';')}
            if len(set(FRIENDS) - busy) < 2: bad(where, f'nobody is left who could wish for {item}')


def all_that_is_made_is_worth_something():
    """Friends wish for whatever has a recipe."""
    worth = {row['ItemId'] for row in rows('ItemOrder') if num(row['OrderCoin'])}
    for recipe, row in RECIPE.items():
        for item, _ in pairs(row['Production']):
            if item not in worth: bad(f'BuildingObject_Combine {recipe}', f'friends would pay nothing for {item}: it needs a row in ItemOrder')


def nobody_buys_to_sell_for_more():
    for row in rows('ItemOrder'):
        if num(row['RecoveryCoin']) > num(row['OrderCoin']) // 2 > 0:
            bad('ItemOrder ' + row['ItemId'], f'the market sells it for {num(row["OrderCoin"]) // 2:.0f}, the store would pay {row["RecoveryCoin"]}')
