#pragma once

/// Hears every press of a button, after the button's own handlers: static const ClickListener sound(&PlayClick);
struct ClickListener {
    explicit ClickListener(void (*heard)());
};
