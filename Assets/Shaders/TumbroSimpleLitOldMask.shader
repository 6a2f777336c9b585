// A bleached picture that fades away.
lit 1
worn 1
fades
_Color #ffffff
_TweenValue 0
