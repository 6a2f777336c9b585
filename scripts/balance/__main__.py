"""Plays the game's tables: how the first hour, two weeks, four weeks and four months feel, and whether prices and rewards keep their worth.

    python3 scripts/balance          three players, each day in a few lines, then the goals; ends with 1 when one is missed
    python3 scripts/balance --log    also tells what is done when

All are friendly and unhurried. The first comes three times a day, for twelve minutes in town and five outside. The second plays half an
hour a day. The third has no luck at the fountain and takes nothing that would cost money.
"""
import sys

from friends import CREW
from fountain import BANNER
from neighbours import IS_THERE as HAS_GUILDS, RIVALS
from sea import FISHING_MEDAL, IS_THERE as HAS_SEA
from tables import COIN, FACES
from town import DAY, FIRST_HOUR, HOUR, MINUTE, Town
from walks import WALKS

if {'--help', '-h'} & set(sys.argv): sys.exit(__doc__)
is_told, missed = '--log' in sys.argv, 0


def expect(what, is_so):
    global missed
    missed += not is_so
    print(f'  {"ok  " if is_so else "MISS"} {what}')


def moment(time): return '%d:%02d' % (time // MINUTE, time % MINUTE) if time < 10 * HOUR else 'day %d' % (time // DAY + 1)


def play_first_hour(town):
    town.wake(1)
    town.play(HOUR)
    ready = sorted(time for time in town.works.ready_times if time <= 25 * MINUTE)
    gap = max(later - earlier for earlier, later in zip([0] + ready, ready))
    ups = '  '.join(f'{level} at {moment(time)}' for level, time in town.level_ups.items() if level > 1)
    print(f'first hour   level {town.level}, {len(town.tasks.done)} tasks, {town.wishes.fulfilled} wishes, {len(town.works.cleared)} ruins cleared, '
          f'{town.count(COIN)} coins (never below {town.poorest}), comfort {town.comfort:.0f}, store up to {int(100 * town.fullest)}% full, '
          f'waiting {int(100 * town.idle / HOUR)}% of the time')
    print(f'             level ups: {ups}   longest time until something is ready: {int(gap)} s')
    expect('level 2 within 3 minutes', town.level_ups.get(2, DAY) <= 3 * MINUTE)
    expect('level 5 within the hour', 5 in town.level_ups)
    expect('something ready within 2 minutes on the first visit', gap <= 2 * MINUTE)
    expect('never out of coins for long', town.poorest >= 0 and town.works.full < 40)


class Day:
    """What stands in the diary."""
    def __init__(self, town, wait):
        asked = [(town.time - town.tasks.asked[id], id) for id in town.tasks.running]
        self.day, self.level, self.purse, self.earned, self.wait = town.day, town.level, town.count(COIN), town.earned, wait
        self.left, self.ahead, self.news = town.left_to_buy(), town.tasks.ahead(), list(dict.fromkeys(town.news))
        self.oldest, self.oldest_task = max(asked + [(0, '')])

    def show(self, town):
        team = town.friends.team()
        print(f'day {self.day:<2}  level {self.level}, {len(town.tasks.done):2} tasks, {town.wishes.fulfilled:3} wishes, {len(town.works.cleared):2} ruins, '
              f'comfort {town.comfort:.0f}; {self.purse:5} coins (+{self.earned}); team level {sum(friend.level for friend in team) // 5}, '
              f'{town.friends.stars()} stars, {town.races.count} races; pass {town.tasks.pass_level}; waiting {int(100 * self.wait)}%')
        if HAS_SEA or WALKS:
            print(f'        {len(town.sea.caught)} kinds of fish, {town.count(FISHING_MEDAL)} medals, errand {town.sea.quest}; {town.walks.done()}; '
                  f'mine {int(town.mine.depth)} deep, {len(town.museum.whole)} fossils')
        print(f'        new: {", ".join(self.news[:9]) or "-"}')
        print(f'        next: {", ".join(self.ahead[:5]) or "-"}')


def play_days(town, last, visits, is_shown=False, first=1):
    """visits: the hours at which he comes, and for how long"""
    diary = []
    for day in range(first, last + 1):
        waits, morning = [], (day - 1) * DAY
        if day > 1:
            town.time = max(town.time, morning)
            town.wake(day)
        for hour, seconds in visits[day == 1:]:              # the first morning has been played
            town.hour, town.time = hour, max(town.time, morning + (hour - FIRST_HOUR) * HOUR)
            waits.append(town.play(seconds))
            town.go_out()
        diary.append(Day(town, max(waits)))
        if is_shown: diary[-1].show(town)
    return diary


def days_of(diary, *news): return [day.day for day in diary for said in day.news if said.startswith(news)]


def expect_no_old_task(diary, days, said):
    oldest = max(diary, key=lambda day: (day.oldest, day.oldest_task))
    expect(f'no main task lies about for more than {said} ({oldest.oldest_task}: {oldest.oldest / DAY:.1f} days)', oldest.oldest <= days * DAY)


def play_often():
    town = Town(is_told=is_told)
    play_first_hour(town)
    diary = play_days(town, 28, THREE_A_DAY, is_shown=True)
    weeks = diary[:14]
    print('three times a day, for four weeks')
    expect('something new on every day of the first two weeks, and at least every third day after',
           all(len(day.news) > 1 for day in weeks) and all(any(day.news for day in diary[first:first + 3]) for first in range(14, 26)))
    expect('always a task or a goal of the stage ahead in the first two weeks', all(day.ahead for day in weeks))
    expect_no_old_task(diary, 6, 'six days')
    expect('every visit has enough to do (waiting at most half of it)', all(day.wait <= .5 for day in weeks))
    expect("coins keep their worth: never more than three days' income in the purse, and always more to buy than to pay with",
           all(day.purse <= max(3000, 3 * day.earned) and day.purse < day.left for day in weeks[1:]))
    if not HAS_GUILDS: return town
    faces, weeks = sorted(town.faces.values()), town.neighbours.weeks
    for number, (tasks, points, place) in enumerate(weeks, 1):
        print(f'guild, week {number}: {tasks} tasks, {points} points, place {place} of {len(RIVALS) + 1}')
    print(f'{len(faces)} of {len(FACES)} stickers, frames and backgrounds')
    expect('who is alone in his guild finishes seven tasks a week, and is no worse than fourth',
           all(tasks > 6 and place < 5 for tasks, _, place in weeks[1:]))
    expect('a new sticker, frame or background at least every six days',
           max(later - earlier for earlier, later in zip(faces, faces[1:])) <= 6 and len(faces) > 23)
    return town


def play_on(town):
    """He has done all tasks by then."""
    diary = play_days(town, 120, THREE_A_DAY, first=29)
    print('he goes on until day 120: ' + ', '.join(f'{day.purse} coins on day {day.day}' for day in diary if day.day % 30 == 0))
    expect("coins keep their worth: never more than three days' income in the purse", all(day.purse <= 3 * day.earned for day in diary))


def play_half_an_hour(seed):
    town = Town(seed=seed, is_told=is_told)
    town.wake(1)
    town.play(20 * MINUTE)
    diary = play_days(town, 28, ((8, 10 * MINUTE), (20, 10 * MINUTE)))
    last = lambda what, count: ' '.join(map(str, days_of(diary, what)[-count:])) or '-'
    print(f'  level {town.level}, {len(town.tasks.done)} tasks')
    if HAS_SEA or WALKS:
        print(f'  {len(town.sea.caught)} kinds of fish, the last ones on day {last("fish", 4)}; {town.walks.done()}, the last ones on day {last("walk", 7)}')
    expect_no_old_task(diary, 7, 'a week')
    if HAS_SEA and WALKS:
        expect('still a new fish or walk every four days in the last week', len({day for day in days_of(diary, 'fish', 'walk') if day > 20}) > 1)


def play_without_luck():
    town, weeks = Town(is_lucky=False, is_told=is_told), 6 if HAS_GUILDS else 9      # guilds and friends bring wish cards, too
    town.wake(1)
    town.play(HOUR)
    diary, met = play_days(town, 7 * weeks, THREE_A_DAY), [friend.met for friend in town.friends.all.values()]
    gold = ', '.join(f'{banner} {moment(time)}' for banner, time in town.fountain.first_gold.items()) or 'none'
    print(f'without luck and card: all {len(met)} friends by day {int(max(met) // DAY) + 1}; level {diary[13].level} on day 14; gold from the fountain: {gold}')
    expect('every friend within four days, without any luck', len(met) == len(CREW) and max(met) < 4 * DAY)
    expect('the golden wish within %d weeks, without any luck' % weeks, len(town.fountain.first_gold) == len(BANNER))


THREE_A_DAY = ((8, 12 * MINUTE), (13, 12 * MINUTE), (20, 12 * MINUTE))
play_on(play_often())
print('half an hour a day, for four weeks')
for seed in (1, 2, 3) if HAS_SEA or WALKS else (1,): play_half_an_hour(seed)
play_without_luck()
sys.exit(missed > 0)
