"""What the text of a goal counts is what the goal asks for, in both languages."""
import re

from game.tables import bad, by_key, tables
from game.words import amount

# They count something else than the goal does, and mean it
OTHER_NUMBERS = dict(
    EProduction_Flour_1='the wheat for one bread', M522='the friends who go along', M731='the boots of a newcomer', M902='all that shine by then', M913='the blankets that come of it')

DIGITS, TENS = '零一二三四五六七八九', dict(十=10, 百=100, 千=1000)
WORDS = {word: value for value, word in enumerate('''zero one two three four five six seven eight nine ten eleven twelve thirteen fourteen fifteen
 sixteen seventeen eighteen nineteen'''.split())} | {word: 10 * value for value, word in enumerate('twenty thirty forty fifty sixty seventy eighty ninety'.split(), 2)}


def chinese_number(text):
    whole = digit = 0
    for sign in text:
        if sign in TENS: whole, digit = whole + (digit or 1) * TENS[sign], 0
        else: digit = 2 if sign == '两' else DIGITS.index(sign)
    return whole + digit


def chinese_numbers(text):
    """Those above one, which mostly only means "a". The third of something is no amount."""
    text = re.sub(r'第[\d一二三四五六七八九十]+', '', text)
    found = [int(number) if number.isdigit() else chinese_number(number) for number in re.findall(r'\d+|[两一二三四五六七八九十百][一二三四五六七八九十百千]*', text)]
    return {number for number in found if number > 1}


def english_numbers(text):
    found, is_tens = [], False
    for word in re.findall(r'[a-z]+|\d+', re.sub(r'day \d+', '', text.lower())):
        value = int(word) if word.isdigit() else WORDS.get(word)
        if word == 'hundred': found = found[:-1] + [100 * found[-1]] if found else [100]
        elif value is not None and is_tens and value < 10: found[-1] += value
        elif value is not None: found.append(value)
        is_tens = value is not None and 20 <= value < 100 and not word.isdigit()
    return {number for number in found if number > 1}


def texts_count_what_is_asked():
    english = by_key('localize_EN')
    for table in tables.values():
        if 'EventCompletionParameter' not in table.columns: continue
        for row in table.rows:
            key = row[table.key]
            if key in OTHER_NUMBERS: continue
            for column in ('Sketch', 'Description'):
                where, text = f'{table.name} {key}', row.get(column, '')
                other = english.get(f'{table.name[0].lower()}{table.name[1:]}_{column}_{key}', {}).get('text', '')
                here, there = chinese_numbers(text), english_numbers(other)
                if (here or there) and amount(row) not in here | there: bad(where, f'asks for {amount(row)}, and says "{text}", "{other}"')
                if here and there and here != there: bad(where, f'"{text}" and "{other}" count differently')
