// Bleached by the sun, because its owner has been away for long.
lit 1
worn 1
_Color #ffffff
