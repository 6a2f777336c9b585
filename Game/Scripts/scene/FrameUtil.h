#pragma once

struct FrameUtil {
    /// Runs the action if nobody has asked under this key in this frame.
    static void CheckFrame(const string& key, const Action<>& action = {}) {
        static PerGame<Dictionary<string, int>> frameDic;
        const int now = Frame::count + 1;    // 0: never
        if (std::exchange(frameDic.Get()[key], now) != now) action();
    }
};
