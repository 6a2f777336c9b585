"""Every shop: what is sold, for what, and how often."""
from game.tables import animal_setting, bad, num, pairs, rows, tables


def each_offer_can_be_bought():
    for table in tables.values():
        if 'LastShopItemId' not in table.columns: continue
        for key, row in table.by.items():
            where, seen, before = f'{table.name} {key}', {key}, row['LastShopItemId']
            while before in table.by and before not in seen:
                seen.add(before)
                before = table.by[before]['LastShopItemId']
            if before: bad(where, 'nobody can ever buy it: ' + ('its chain runs in a circle' if before in seen else f'{before}, which comes before it, is not here'))
            if num(row['CurrencyValue']) <= 0 or not row['ShopItems']: bad(where, 'needs a price and goods')
            money = dict(Diamond='5006', Shell='5002').get(row['CurrencyType'], row['CurrencyTypeId'])
            if row['CurrencyType'] == 'Item' and not money: bad(where, 'is paid with things, but with which?')
            if row['PeriodicID'] and not num(row['PurchaseQuantityLimit']): bad(where, 'is renewed, but was never limited')
            if money and money in [item for item, _ in pairs(row['ShopItems'])]: bad(where, 'sells what it is paid with')


def badges_cost_the_same_everywhere():
    costs = {row['TargetItems']: row['Ratio'] for row in rows('ItemConversion') if row['NeedItems'] == '5300'}
    for badge, cost in zip(('5321', '5322', '5323', '5324'), animal_setting('MushroomConversionRatio').split(';')):
        if num(costs.get(badge)) != num(cost): bad('ItemConversion', f'a badge {badge} costs {costs.get(badge)} mushrooms, in AnimalGlobalSetting {cost}')
