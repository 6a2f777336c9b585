// The usual picture of the town: in the light of the hour.
lit 1
_Color #ffffff
