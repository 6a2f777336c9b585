#pragma once
#include "graphics/Screen.h"
#include "resources/Device.h"

/// Which screens leave room beside the interface, and which have a notch.
struct VokUtils {
    static constexpr float fullDisplayAspectRatio = 1.86f;
    static bool IsFullDisplay(Vector2 size = Screen::Size()) {
        return std::max(size.x, size.y) / std::min(size.x, size.y) > fullDisplayAspectRatio;
    }
    static bool IsIPhoneX(const string& model = Device::Model()) {
        return Contains(model, "iPhone10,3") || Contains(model, "iPhone10,6");
    }
};
