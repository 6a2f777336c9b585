#pragma once
#include "tweens/Tweeners.h"

// What these notices move with: the framework's tweeners.
using AntiEaseMethod = EaseMethod;
using AntiTweenMath = VokTweenMath;
using AntiTweener = VokTweener;
using AntiTweenAlpha = TweenAlpha;
using AntiTweenPosition = TweenPosition;
