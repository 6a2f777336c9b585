"""Every text stands in both languages. The English of a cell has the key <table>_<column>_<row>."""
import os

from game.tables import CONFIG, bad, by_key, rows, tables

CHINESE, ENGLISH = by_key('localize_CN'), by_key('localize_EN')
ONLY_ENGLISH = {'UI_FrameWork_FailResponse'}        # two notices, one key: in Chinese each shows its own words


def cell_of(key):
    """Table, column and row of an English text."""
    for table in tables.values():
        start = table.name[0].lower() + table.name[1:] + '_'
        if not key.startswith(start): continue
        for column in table.columns:
            if key.startswith(start + column + '_') and key[len(start + column) + 1:] in table.by: return table.name, column, key[len(start + column) + 1:]
    return None


def each_language_has_its_file():
    for language in rows('language'):
        if not os.path.exists(os.path.join(CONFIG, language['file'] + '.csv')): bad('language ' + language['id'], 'no file ' + language['file'])


def sentences_of_the_code_have_both():
    for key in CHINESE:
        if not ENGLISH.get(key, {}).get('text'): bad('localize_EN', 'no English for ' + key)
    for key in ENGLISH:
        if key.startswith('UI_') and key not in CHINESE and key not in ONLY_ENGLISH: bad('localize_CN', 'no Chinese for ' + key)


def cells_have_english():
    """A column with one English text has them all."""
    translated = {}
    for key in ENGLISH:
        if key.startswith(('UI_', 'Service_')) or not key.isascii(): continue           # sentences of the code, by their key or by their Chinese
        if cell := cell_of(key): translated.setdefault(cell[:2], set()).add(cell[2])
        elif key not in CHINESE: bad('localize_EN', 'no cell belongs to ' + key)
    for (table, column), keys in translated.items():
        for key, row in tables[table].by.items():
            if row[column] and key not in keys: bad('localize_EN', f'no English for {table} {key}.{column}: {table[0].lower()}{table[1:]}_{column}_{key}')
            if f'{table[0].lower()}{table[1:]}_{column}_{key}' in CHINESE: bad('localize_CN', f'the cell {table} {key}.{column} says it already')
