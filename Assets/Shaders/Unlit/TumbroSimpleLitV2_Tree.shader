// Sways in the wind from its foot up. "_Power" 0 stands still.
lit 1
sways
_Color #ffffff
_Power 1
_Speed 1
_TimeOffset 0
_LocalPos #00000000
