"""What a new world begins with. The services read these tables without quotes."""
from game.tables import bad, rows, tables


def cells_hold_no_commas():
    for table in ('Guilds', 'Mail', 'News', 'Island', 'Holidays'):
        for row in rows(table):
            if any(',' in cell or '"' in cell for cell in row.values()): bad(f'Services/{table} {row[tables[table].key]}', 'the services know no commas in a cell')


def each_code_opens_one_letter():
    codes = [row['RedeemCode'] for row in rows('Mail') if row.get('RedeemCode')]
    if len(set(codes)) < len(codes) or any(row.get('RedeemCode') and row['IsToAll'] == '1' for row in rows('Mail')):
        bad('Services/Mail', 'a code belongs to one letter, which nobody gets without it')
