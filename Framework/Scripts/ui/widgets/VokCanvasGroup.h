#pragma once
#include "ui/BaseObject.h"

/// One opacity for a piece of the interface, with the figures in it.
struct VokCanvasGroup : BaseObject {
    void SetAlpha(float alpha);
    float Alpha() const { return currentAlpha; }
    void Alpha(float value) { SetAlpha(value); }
private:
    float currentAlpha = 1;
};
