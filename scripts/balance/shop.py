"""The shop: what a sensible player buys there, and for what."""
from friends import MOST_STARS
from races import SPORTS_MEDAL, STADIUM
from sea import FISHING_MEDAL
from tables import COIN, DIAMOND, FRIENDSHIP, SHELL, SUPPLY_CARD, by_key, num, pairs
from tasks import LEAGUES, TIDE_COIN

OFFERS = by_key('Item/ShopItem') | by_key('Animal/AnimalSportShop')
FRIENDLY = {id: offer for id, offer in OFFERS.items() if offer['CurrencyTypeId'] in (FRIENDSHIP, COIN)}      # see neighbours.py
SUPPLY_REWARD = by_key('MonthlyCard/MonthlyCard')[SUPPLY_CARD]['BuyReward']
CURRENCY = dict(Diamond=DIAMOND, Shell=SHELL, Money='')
FOUNTAIN, CAMPFIRE, STAR_STONE, MUSHROOM, SMALL_BISCUIT, BIG_BISCUIT = '3006', '3017', '5217', '5300', '5301', '5302'
STORE_MATERIAL, WISH_CARDS, PRESENTS = ('5104', '5105', '5106'), ('5202', '5203'), ('5331', '5332', '5333')
SUPPLY, TIDE_COINS, SINGLE_WISHES, KEEPSAKE = 'Card_30', 'Tide_1', ('BuildProp_5111_1', 'WishC_3'), 'Stone_'        # offers


class Shop:
    def __init__(self, town): self.town, self.bought = town, {}

    def wake(self, is_monday):
        for id, offer in OFFERS.items():
            if offer['PeriodicID'] and (is_monday or offer['PeriodicID'] != 'RefreshShopWeek'): self.bought.pop(id, None)

    def offer(self, id): return OFFERS.get(id)

    def is_offered(self, id, offer):
        league = offer.get('UnlockRankType')
        if league and self.town.races.league < LEAGUES.index(league): return False
        return (self.bought.get(id, 0) < (num(offer['PurchaseQuantityLimit']) or 999) and self.town.level >= num(offer['UnlockLevel'])
                and (not offer['LastShopItemId'] or self.bought.get(offer['LastShopItemId'])))

    def next_star(self):
        """The offer that brings the next friend nearer to a star."""
        town, friends = self.town, self.town.friends
        for friend in friends.team() + list(friends.all.values()):
            offer = KEEPSAKE + friend.id
            if friend.star < MOST_STARS and self.bought.get(offer, 0) < 20 and town.count(friend.keepsake) < friend.star_price()[0][1]: return offer

    def is_wanted(self, id, offer, money, price, lacks):
        town, first = self.town, pairs(offer['ShopItems'])[0][0]
        count, has_fire = town.count, town.own.get(CAMPFIRE)
        if not money: return town.is_lucky and not (id == SUPPLY and count(SUPPLY_CARD))
        if money == SPORTS_MEDAL:
            is_treat = not lacks and first in (STAR_STONE, BIG_BISCUIT) + WISH_CARDS and count(SPORTS_MEDAL) > 80
            return town.own.get(STADIUM) and (first in lacks or is_treat)
        if money == FISHING_MEDAL and count(money) < price + town.sea.dearest_gear(): return False
        if money == STAR_STONE: return id == self.next_star()
        if id == TIDE_COINS: return town.is_open('BattlePass') and not town.tasks.has_better_pass and town.day > 6
        if money == TIDE_COIN: return town.tasks.has_better_pass
        if id in SINGLE_WISHES: return town.own.get(FOUNTAIN) and count(DIAMOND) > 100
        if money == DIAMOND: return offer['ShopTag'] == 'Discount'
        if first in PRESENTS: return has_fire and count(first) < 2
        if first in STORE_MATERIAL: return count(first) < 1 and count(SHELL) > 20
        if first == MUSHROOM: return first in lacks or count(SHELL) > 150
        return first in (SMALL_BISCUIT, BIG_BISCUIT) and count(SMALL_BISCUIT) + 5 * count(BIG_BISCUIT) < 10 and town.level > 4

    def buy(self):
        town = self.town
        if not town.is_open('ShopingButton'): return 0
        lacks = town.friends.lacks()
        for id, offer in OFFERS.items():
            if id in FRIENDLY or not self.is_offered(id, offer): continue
            money, price = CURRENCY.get(offer['CurrencyType'], offer['CurrencyTypeId']), int(num(offer['CurrencyValue']))
            if not self.is_wanted(id, offer, money, price, lacks) or money and not town.pay([(money, price)]): continue
            self.take(id, offer)
            if id == SUPPLY: town.get(SUPPLY_REWARD)
            town.say('buy', offer['ShopItemName'])
            return 4

    def take(self, id, offer):
        self.bought[id] = self.bought.get(id, 0) + 1
        self.town.get(offer['ShopItems'])
