"""The lamp walk, once it is there: one way must light every lamp."""
from game.tables import bad, rows


def can_light(dark, place):
    if not dark: return True
    around = lambda x, y: [cell for cell in ((x + 1, y), (x - 1, y), (x, y + 1), (x, y - 1)) if cell in dark]
    reached, new = set(), around(*place)[:1]
    while new:
        cell = new.pop()
        reached.add(cell)
        new += [other for other in around(*cell) if other not in reached and other not in new]
    return len(reached) == len(dark) and any(can_light(dark - {cell}, cell) for cell in around(*place))


def each_board_can_be_lit():
    for row in rows('LampWalk'):
        where, lines = 'LampWalk ' + row['WalkId'], row['Rows'].split(';')
        cells = {(x, y): cell for y, line in enumerate(lines) for x, cell in enumerate(line)}
        first = [place for place, cell in cells.items() if cell == '@']
        if len({len(line) for line in lines}) != 1 or len(first) != 1 or set(cells.values()) - set('@.#'): bad(where, 'rows of one length, made of . and #, and one @')
        elif not can_light(frozenset(place for place, cell in cells.items() if cell == '.'), first[0]): bad(where, 'no walk lights every lamp')
