// The same, fading away as "_TweenValue" goes from 0 to 1.
lit 1
fades
_Color #ffffff
_TweenValue 0
