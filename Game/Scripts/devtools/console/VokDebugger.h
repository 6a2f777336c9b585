#pragma once
#include "modules/ModuleControl.h"

ENUM(DebugType, Memory, System, Screen, Quality, Environment);

/// A small window with the frame rate. Pressed, it tells about this machine and the game on it.
struct VokDebugger : Object, ModuleControl {
    static Ref<VokDebugger> Instance() { return InstanceOf<VokDebugger>(); }
    static int FrameRate(int frames, double seconds) { return int(frames / seconds); }
    static string QualityText(int level, const List<string>& names);
    void Toggle();
    void Count();
    void Draw();
    bool AllowDebugging = false;    // it is shown
private:
    void DrawMemory();
    void DrawSystem();
    void DrawScreen();
    void DrawQuality();
    void DrawEnvironment();
    DebugType _debugType = DebugType::Memory;
    bool _expansion = false;
    int _fps = 0, _frameNumber = 0;
    double _lastShowFPSTime = 0;    // of the real clock
};
