// A light that fades away with its house.
night
fades
_Color #ffffff
_TweenValue 0
