// An even colour over a footprint, seen as far as "_Alpha" says.
lit 0
_Color #ffffff
_Alpha 1
