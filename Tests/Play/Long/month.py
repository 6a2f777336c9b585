"""What three players have told of their month: is all well on each day, does the balance know them, and what has nobody met?

    python3 Tests/Play/Long/month.py MonthUnread.log MonthBuilding.log MonthEverything.log

`./test Month` plays them and calls this. What none of them meets stands in unmet.txt, with its reason.
"""
import fnmatch
import json
import os
import re
import sys

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path.insert(0, os.path.join(HERE, '../../../scripts/balance'))
from month import play_month                  # noqa: E402: it lies beside the tables' player

FULL_PURSE = 8000                                    # from 6000 on the town leads him to something pretty
passed = failed = 0


def expect(what, is_so):
    global passed, failed
    passed, failed = passed + bool(is_so), failed + (not is_so)
    print(f'  {"ok  " if is_so else "MISS"} {what}')


def told(log, what): return [answer for answer in re.findall(r'tell %s *\n\S+ +(?:# .*)?= (.*)' % what, log)]


def judge(name, log):
    days, loads = [json.loads(day) for day in told(log, 'diary')], [float(seconds) for seconds in told(log, 'worked')]
    expect(f'{name} has told of 28 days', len(days) == 28)
    if len(days) < 2: return days
    last = days[-1]
    print(f'{name}: level {last["level"]}, {last["tasks"]} tasks, comfort {last["comfort"]}, {last["coins"]} coins; save {last["save"]} KB of {last["texts"] + last["layouts"]} KB of texts, services {last["services"]} KB, {last["memory"]} MB')
    expect('something to look forward to on each of them', all(day['ahead'] for day in days))
    still = [day + 1 for day in range(3, len(days)) if days[day]['earned'] == days[day - 3]['earned']]
    expect('he earns something all the time' + (f', but not before day {still[0]}' if still else ''), not still)
    most = max(range(len(days)), key=lambda at: days[at]['coins'])
    expect(f'no purse overflows (day {most + 1}: {days[most]["coins"]} coins)', all(day['coins'] <= FULL_PURSE for day in days))
    expect(f'the save is small, with all that he has kept ({last["save"]} KB)', last['save'] < 200)
    fair = 175 + .15 * last['buildings']                 # the first island as text, and what stands on it
    expect(f'its texts grow by what he builds alone ({last["texts"]} KB, {last["buildings"]} things on the island)', last['texts'] <= fair)
    expect(f'the town comes as fast as on the second day, or within a second more ({loads[0]:.1f} s, {max(loads):.1f} s)', max(loads) <= loads[0] + 1)
    # From the second day on, when he has opened what he uses daily. Who has taken a photo holds what is on it until he leaves
    least = [min(day['memory'] for day in week) for week in (days[1:7], days[-7:])]
    expect(f'it holds no more memory in the last week than in the first ({least[0]} MB, {least[1]} MB)', least[1] <= 1.25 * least[0])
    for frame in told(log, 'frame'): expect(f'no frame of the full town takes long ({float(frame):.0f} ms in the daily build)', float(frame) < 100)
    half, third = days[len(days) // 2], days[len(days) // 4]
    expect('the services keep no more of a day in the last weeks than before', last['services'] - half['services'] <= 2.5 * max(half['services'] - third['services'], 500))
    return days


def compare(name, days):
    """The balance plays the same month."""
    for day, level, tasks in play_month(name):
        if day > len(days): break
        there = days[day - 1]
        expect(f'day {day:2}: level {there["level"]}, {there["tasks"]} tasks; the balance says {level} and {tasks}',
               abs(there['level'] - level) <= 1 and abs(there['tasks'] - tasks) <= max(8, .3 * tasks))


def read_reasons():
    with open(os.path.join(HERE, 'unmet.txt'), encoding='utf-8') as lines:
        return [line.strip().split(': ', 1) for line in lines if ': ' in line and line[0] != '#']


def judge_unmet(all_unmet):
    """Only what all three have missed."""
    unmet, reasons = sorted(set.intersection(*all_unmet)), read_reasons()
    lost = [sight for sight in unmet if not any(fnmatch.fnmatchcase(sight, pattern) for pattern, _ in reasons)]
    expect(f'{len(unmet)} things that nobody has met, each with its reason' + ''.join('\n         no reason: ' + sight for sight in lost), not lost)


unmet = []
for path in sys.argv[1:]:
    with open(path, encoding='utf-8') as file: log = file.read()
    name = re.search('Month([A-Z][a-z]+)', path).group(1)
    compare(name, judge(name, log))
    unmet += [set(sights.split('; ')) for sights in told(log, 'unmet')]
if len(unmet) == 3: judge_unmet(unmet)
print(f'{passed} passed, {failed} failed')
sys.exit(failed > 0)
