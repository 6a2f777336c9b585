#pragma once
struct SDL_Window;

// What SDL leaves to us on an X11 or Wayland display. A folder of its own, as the system's headers name things like ours:
// Screen, None.

/// Without it X11 ends the whole program at once when the display goes, and so does the title bar that GNOME's Wayland has.
void WhenDisplayGoes(SDL_Window* window, void (*end)());
/// Before events are taken, and before a picture is shown: without a graphics card that would never end, or crash, on a
/// display that has gone.
void LookForDisplay();

/// An input method that is composing keeps the end of Ctrl or Shift for itself, so they would stay down for good: each
/// letter would count as a shortcut. Every press tells what is really held.
void WatchHeldKeys();
