#pragma once
#include "graphics/DrawList.h"
#include "graphics/Light.h"

/// The window, or a screen that nobody sees: tests and scripts draw there.
struct Screen {
    struct Window {
        string title = "Game";
        int width = 1280, height = 720;
        bool isFullscreen = false;
        string icon;    // a drawing below Assets/
    };
    /// Opens a window. Without a display it throws one sentence that says what to do.
    static void Open(const Window& window);
    /// Of a window that keeps its shape and fits into what a screen leaves free.
    static Vector2 SizeIn(Vector2 wanted, Vector2 room);
    /// The size of the hidden screen; its device is opened by the first picture.
    static void SetSize(int width, int height);
    static void Close();
    static bool HasWindow();
    static void HasFocus(bool value);    // the system says so, or a script
    static void LoseDevice();            // as the system does at times: everything must come back by itself
    /// What the window has heard since the last call goes to Input and to the scene.
    static void Poll();

    static int Width();    // in pixels
    static int Height();
    static Vector2 Size() { return {float(Width()), float(Height())}; }
    static bool IsUpright() { return Height() > Width(); }
    static Rect SafeArea();                       // without camera holes and round corners, in pixels
    static void SafeArea(optional<Rect> area);    // for tests; none: all

    /// A window draws every frame. Without one only frames for which this is set: time runs fast.
    static void NeedsPicture(bool value = true);
    static bool NeedsPictureNow();
    static Action<>& BeforePicture();    // for what moves only to be seen

    /// What this frame shows, drawn now if it was not. Only a part, if a size is given.
    static Picture Capture();
    static Picture Capture(int x, int y, int width, int height);
    /// Asks the interface what it would draw, and paints nothing: what is wrong there stands in the log.
    static void Rehearse();

    /// The scene is painted at this share of the screen's size under a sharp interface.
    static void SceneScale(float scale);
    static float SceneScale();
    static void FrameCap(int framesPerSecond);    // 0: as the display wants
    static int FrameCap();
    /// While a player waits for work that goes from frame to frame: they follow each other at once, and few are drawn.
    static void Hurry(bool value);
    /// Waits until the next frame is due and gives the seconds since the last one.
    static float WaitForFrame();

    /// 0 to 1: how soft the scene is behind a window. The interface stays sharp; it darkens the scene itself.
    static void SceneBlur(float amount);
    static float SceneBlur();
    static Ref<Texture> SoftPicture();    // the soft scene, for a window that shows it itself; none while it is sharp

    static Ref<RenderTarget> Target();    // of the hidden screen; none: the window

    struct Figures {
        int sceneCalls = 0, interfaceCalls = 0, quads = 0, seen = 0;
        float seconds = 0;
    };
    static Figures LastPicture();    // what it took
};
