"""The design tables as the game reads them, and how to say what is wrong in one.

A table tells what its cells hold: the row that begins with "!" gives a type for each column. text int dec flag list ints decs
item items pair date odds records colour enum(A/B/C); ">Name" behind a type: the value is a key of the table Name.csv.
"""
import os
import re
import xml.etree.ElementTree as ET

ASSETS = os.environ.get('ASSETS') or os.path.join(os.path.dirname(__file__), '../../../Assets')
CONFIG = os.path.join(ASSETS, 'Config')

faults = []                                     # of the check that runs now


def bad(where, what):
    """Notes a fault: bad('Item 1101', 'no picture')"""
    faults.append(f'{where}: {what}')


# ---- reading

KEY_COLUMN = {'AnimalGift': 'ItemIndex', 'BuffResearchLab': 'LinkBuffId'}          # elsewhere it is the first


def read_cells(text):
    """Quotes and line ends as the game takes them."""
    rows, row, cell, state = [], [], '', 'line'
    for line in text.lstrip('\ufeff').splitlines():
        for letter in line:
            if state == 'quoted':
                if letter == '"': state = 'quote'
                else: cell += letter
            elif letter == ',':
                row.append(cell)
                cell, state = '', 'start'
            elif letter == '"':
                if state in ('line', 'start'): state = 'quoted'
                else:
                    cell += '"'
                    if state == 'quote': state = 'quoted'
            else:
                cell += letter
                state = 'quoted' if state == 'quote' else 'value'
        if state == 'quoted':
            cell += '\r\n'
            continue
        if state != 'line': row.append(cell)
        rows.append(row)
        row, cell, state = [], '', 'line'
    return rows, state == 'quoted'


class Table:
    def __init__(self, path):
        self.path, self.name = path, os.path.basename(path)
        self.columns, self.types, self.rows, self.by = [], {}, [], {}
        self.faults = []                        # of its form; notation.py tells them
        with open(os.path.join(CONFIG, path + '.csv'), encoding='utf-8') as file:
            lines, is_open = read_cells(file.read())
        if is_open: self.faults.append('a quote is never closed')
        self.columns = [name for name in lines[0] if name]
        self.key = KEY_COLUMN.get(self.name, self.columns[0])
        for cells in lines[1:]:
            if not cells or not cells[0] or cells[0][0] == '#': continue
            if cells[0][0] == '!':
                self.types = dict(zip(self.columns, [cells[0][1:]] + cells[1:]))
                continue
            if len(cells) > len(self.columns): self.faults.append(f'row {cells[0]} has {len(cells)} cells, the header {len(self.columns)}')
            row = dict(zip(self.columns, cells + [''] * (len(self.columns) - len(cells))))
            if row[self.key] in self.by: self.faults.append(f'key {row[self.key]} occurs twice')
            else:
                self.by[row[self.key]] = row
                self.rows.append(row)


tables = {}
for folder, _, files in sorted(os.walk(CONFIG)):
    for file in sorted(files):
        if file.endswith('.csv'):
            table = Table(os.path.relpath(os.path.join(folder, file[:-4]), CONFIG).replace(os.sep, '/'))
            tables[table.name] = table


def rows(table):
    """The rows of a table, each a dictionary of texts. None if there is no such table."""
    return tables[table].rows if table in tables else []


def by_key(table):
    """The same by their keys."""
    return tables[table].by if table in tables else {}


def has(table, key): return key in by_key(table)


def setting(name): return by_key('GlobalSetting').get(name, {}).get('value', '')


def animal_setting(name): return by_key('AnimalGlobalSetting').get(name, {}).get('value', '')


# ---- what stands in a cell

is_int = re.compile(r'^-?\d+$').match
is_decimal = re.compile(r'^-?\d+(\.\d+)?$').match


def num(text, otherwise=0):
    try: return float(text)
    except (ValueError, TypeError): return otherwise


def split(text, separator=';'):
    """Parts of a list. What stands in { } stays together."""
    parts, part, depth = [], '', 0
    for letter in text:
        depth += (letter == '{') - (letter == '}')
        if letter == separator and depth == 0:
            parts.append(part)
            part = ''
        else: part += letter
    return parts + [part]


def pairs(text):
    """'1101#3;1102#1' as [['1101', '3'], ['1102', '1']]"""
    return [(part.split('#') + [''])[:2] for part in split(text) if part]


def refer(where, table, key):
    """The cell names a row of another table."""
    if table not in tables: bad(where, f'no table {table}')
    elif key not in tables[table].by: bad(where, f'{key} is not in {table}')


def refer_items(where, text):
    for part in split(text):
        if not re.match(r'^[^#;]+#-?\d+$', part): bad(where, f'wanted item#count, found "{part}"')
        else: refer(where, 'Item', part.split('#')[0])


def numbered(table, column):
    """Its rows count 1, 2, 3 .."""
    if [row[column] for row in rows(table)] != [str(n + 1) for n in range(len(rows(table)))]: bad(table, 'rows must be numbered 1, 2, 3 ..')


def rising(table, column, most=None):
    """Each row asks for more than the one before, and the last not for more than there is."""
    values = [num(row[column]) for row in rows(table)]
    if any(a >= b for a, b in zip(values, values[1:])): bad(table, f'{column} must rise from row to row')
    if values and most is not None and values[-1] > most: bad(table, f'{column} {values[-1]:.0f} can never be reached; there is {most:.0f}')


# ---- files beside the tables

def picture(folder, name): return any(os.path.exists(os.path.join(ASSETS, folder, name + ending)) for ending in ('.svg', '.png'))


def xml(path): return ET.parse(os.path.join(ASSETS, path)).getroot()


def templates(folder, component=None):
    """What a folder's templates.xml makes, by name: the object, or its component. None while there is no such file."""
    if not os.path.exists(os.path.join(ASSETS, folder, 'templates.xml')): return {}
    found = {thing.get('name'): thing.find(component) if component else thing for thing in xml(folder + '/templates.xml')}
    return {name: thing for name, thing in found.items() if thing is not None}
