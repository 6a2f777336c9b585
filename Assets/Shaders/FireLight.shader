// Friends around a fire: the night only half reaches them.
lit 0.45
_Color #ffffff
