// Lies on the ground. Its far end follows the sun.
lit 1
sways
_Color #ffffff
_Power 1
_Speed 0
