#pragma once
#include "core/Core.h"

ENUM(Key, None, A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z, Number0, Number1, Number2, Number3,
    Number4, Number5, Number6, Number7, Number8, Number9, Pad0, Pad1, Pad2, Pad3, Pad4, Pad5, Pad6, Pad7, Pad8, Pad9, PadPlus,
    PadMinus, PadPoint, PadEnter, F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12, Escape, Return, Space, Tab, Backspace,
    Delete, Insert, Home, End, PageUp, PageDown, Left, Right, Up, Down, LeftControl, RightControl, LeftShift, RightShift, LeftAlt,
    RightAlt, Backquote, Minus, Equals, PadMultiply, PadDivide);

ENUM(InputKind, PointerDown, PointerMove, PointerUp, Wheel, KeyDown, KeyUp, Text, TextEditing);

/// What a window, a finger or a script has done. Positions are pixels, y grows upward.
struct InputEvent {
    InputKind kind = InputKind::PointerMove;
    int pointer = -1;    // -1, -2, -3: the mouse with its left, right, middle button; from 0 on: fingers
    Vector2 position;
    float amount = 0;    // of the wheel: 1 a notch, up is positive
    Key key = Key::None;
    string text;                                // typed; or what an input method is still composing
    bool isShift = false, isControl = false;    // held at that moment; Input finds out
    bool isLost = false;                        // the system takes it away: a press ends and was no click, a composition stays
};

ENUM(TouchPhase, Began = 0, Moved = 1, Stationary = 2, Ended = 3, Canceled = 4);

struct Touch {
    int fingerId = 0;
    Vector2 position;
    TouchPhase phase = TouchPhase::Began;
    Vector2 delta;    // since the last frame
    Vector2 start;    // where and when it began
    double startTime = 0;
};

/// The state of mouse, fingers and keys. It stands still during a frame.
struct Input {
    /// Counts from the start of the next frame on.
    static void Feed(InputEvent event);
    /// Ends whatever is held: where it goes up while another window has the focus, nobody hears of it.
    static void LetGo();

    static const List<Touch>& Touches();    // one that ended stays for that frame
    static List<Touch> Presses();           // these, and the mouse as one more, while its left button is down: -1
    /// So near the edge of the screen that it may be a hand that holds it. No button lies there.
    static bool IsAtRim(Vector2 place);
    static Vector2 MousePosition();
    static bool MouseWentDown(int button);    // 0 left, 1 right, 2 middle; in this frame
    static bool MouseIsDown(int button);
    static bool MouseWentUp(int button);
    static float Wheel();    // turned in this frame
    static bool WentDown(Key key);
    static bool IsDown(Key key);
    static bool WentUp(Key key);
    /// Of this frame, in their order, and of moves in a row the last: what the interface hands out.
    static const List<InputEvent>& Events();

    /// Where a focused field takes text, in pixels; none: no keyboard is wanted. The window shows the input method there.
    static optional<Rect> TextArea();
    static void TextArea(optional<Rect> area);
    /// What the input method still composes for the field that is left now must not go to the next one.
    static void LeaveComposing();
    static bool HasLeftComposing();    // since the last call
};
