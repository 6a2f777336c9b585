"""The academy."""
from game.tables import bad, by_key, num, rows


def each_stage_has_its_price():
    for row in rows('BuffInstitute'):
        buff, stages = by_key('Buff').get(row['BuffId']), sum(bool(row[f'NeedItems_{stage}']) for stage in range(1, 11))
        if buff and (buff['BuffSource'] != 'Institute' or num(buff['MaxStage']) != stages): bad('BuffInstitute ' + row['OrderId'], f'has prices for {stages} stages, its buff {buff["MaxStage"]}')
