"""The month as three players of the stories have it: half an hour each morning at ten. They wait for whatever calls them, so a touch takes them longer."""
from town import DAY, HOUR, MINUTE, Town

MONTH = dict(Unread=2, Building=2.5, Everything=5, coins=12000)         # how slow they are; so much may lie in a purse
MARKS = (1, 3, 7, 14, 28)


class Newcomer(Town):
    def __init__(self, pace):
        super().__init__()
        self.pace = pace

    def touch(self): return (super().touch() or 0) * self.pace


def play_month(name):
    """Day, level and finished tasks."""
    town = Newcomer(MONTH[name])
    for day in range(1, MARKS[-1] + 1):
        town.time = max(town.time, (day - 1) * DAY + 2 * HOUR * (day > 1))
        town.hour = 10
        town.wake(day)
        town.play(30 * MINUTE)
        if day in MARKS: yield day, town.level, len(town.tasks.done)
