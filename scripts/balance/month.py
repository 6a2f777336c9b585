"""The month as three players of the stories have it: half an hour each morning at ten. They wait for whatever calls them, so a touch takes them longer."""
from town import DAY, HOUR, MINUTE, Town

SLOW = dict(Unread=(2, 2), Building=(2, 10), Everything=(2, 4))        # how much slower they are in the first week, and later: he who wants to see everything has little time for work
MARKS = (1, 3, 7, 14, 28)


class Newcomer(Town):
    pace = 1

    def touch(self): return (super().touch() or 0) * self.pace


def play_month(name):
    """Day, level and finished tasks."""
    town = Newcomer()
    for day in range(1, MARKS[-1] + 1):
        town.time = max(town.time, (day - 1) * DAY + 2 * HOUR * (day > 1))
        town.hour, town.pace = 10, SLOW[name][day > 7]
        town.wake(day)
        town.play(30 * MINUTE)
        if day in MARKS: yield day, town.level, len(town.tasks.done)
