"""Every shop: what is sold, for what, and how often."""
from game.tables import animal_setting, bad, by_key, num, pairs, rows, tables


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


def deals():
    """What can be had for what: where, what is paid, how much of it, and what it brings."""
    for table in tables.values():
        if not {'ShopItems', 'CurrencyType'} <= set(table.columns): continue
        for key, row in table.by.items():
            paid = dict(Diamond='5006', Shell='5002', FishingMedal='5208').get(row['CurrencyType'], row['CurrencyTypeId'])
            if row['CurrencyType'] == 'Money':          # free, until it is sold out; but its shelf may be filled again for a price
                for fee, count in pairs(by_key('PeriodicRefreshInfo').get(row['PeriodicID'], {}).get('RefreshItem', '')): yield f'{table.name} {key}', fee, num(count), pairs(row['ShopItems'])
            elif paid and num(row['CurrencyValue']): yield f'{table.name} {key}', paid, num(row['CurrencyValue']), pairs(row['ShopItems'])
    for row in rows('ItemConversion'): yield 'ItemConversion ' + row['Id'], row['NeedItems'], num(row['Ratio']), [(row['TargetItems'], 1)]
    for row in rows('ItemOrder'):
        where, thing = 'ItemOrder ' + row['ItemId'], [(row['ItemId'], 1)]
        if num(row['BuyNeedDiamond']): yield where, '5002', num(row['BuyNeedDiamond']), thing
        if num(row['OrderCoin']): yield where, '5001', max(num(row['OrderCoin']) // 2, 1), thing             # on the market
        if num(row['RecoveryCoin']): yield where, row['ItemId'], 1, [('5001', row['RecoveryCoin'])]
    for row in rows('Item'):
        for one in pairs(row['ItemList']): yield 'Item ' + row['ItemId'], row['ItemId'], 1, [one]            # the best that a box can hold


def nobody_gets_back_more_than_he_pays():
    all_deals = list(deals())
    for money in sorted({paid for _, paid, _, _ in all_deals}):
        worth = {money: 1}                      # the most of this money that each thing can be turned into
        for _ in range(8):
            for where, paid, price, goods in all_deals:
                back = sum(worth.get(item, 0) * num(count) for item, count in goods) / price
                if paid != money: worth[paid] = max(back, worth.get(paid, 0))
                elif back > 1.001: return bad(where, f'who pays 100 of {money} here can have {100 * back:.0f} of it again')
