/*
 * Notices when the X11 or Wayland display goes and calls the function it was given, and mends
 * SDL's idea of the held modifiers on X11. WhenDisplayGoes stores that function and the
 * connection; until then LookForDisplay has nothing to look at.
 */
#include "graphics/windowsystem/WindowSystem.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_syswm.h>
#include <poll.h>
#include <wayland-client-core.h>

static Display* display;
static int wayland = -1;    // its connection
static void (*endGame)();
static void TellGame(Display*, void*) { endGame(); }

void WhenDisplayGoes(SDL_Window* window, void (*end)()) {
    SDL_SysWMinfo system{};
    SDL_VERSION(&system.version);
    if (!SDL_GetWindowWMInfo(window, &system)) return;
    endGame = end;
    if (system.subsystem == SDL_SYSWM_WAYLAND) wayland = wl_display_get_fd(system.info.wl.display);
    if (system.subsystem != SDL_SYSWM_X11) return;
    display = system.info.x11.display;
    XSetIOErrorHandler([](Display*) { return 0; });    // the usual one ends the program
    XSetIOErrorExitHandler(display, &TellGame, nullptr);
}
void LookForDisplay() {
    // Reading from the connection is what makes Xlib notice the loss and call its handlers.
    if (display) XEventsQueued(display, QueuedAfterReading);
    // poll passes over a negative descriptor, so without Wayland this finds nothing. Though no
    // events are asked for, a hang-up or an error is still reported.
    pollfd end{wayland, 0, 0};
    if (poll(&end, 1, 0) > 0) endGame();
}

/// Before the input method hears of the press.
static int SDLCALL CompareKeys(void*, SDL_Event* event) {
    if (event->type != SDL_SYSWMEVENT) return 1;
    const auto& message = *event->syswm.msg;
    if (message.subsystem != SDL_SYSWM_X11 || message.msg.x11.event.type != KeyPress) return 0;    // nobody else wants them
    const unsigned held = message.msg.x11.event.xkey.state, believed = SDL_GetModState();
    if (held & ControlMask) return 0;    // where Ctrl+Shift changes the layout, X11 doesn't count that Shift
    if (believed & KMOD_CTRL || (believed & KMOD_SHIFT && !(held & ShiftMask))) SDL_ResetKeyboard();
    return 0;
}

void WatchHeldKeys() {
    SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE);
    SDL_SetEventFilter(&CompareKeys, nullptr);
}
