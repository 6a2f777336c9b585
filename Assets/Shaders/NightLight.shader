// Windows and lamps: they keep their colours and come out at dusk, as far as "_Alpha" says.
night
_Color #ffffff
