#pragma once

struct FrameUtil {
    /// Runs the action if nobody has asked under this key in this frame.
    static void CheckFrame(const string& key, const Action<>& action = {}) {
        static PerGame<Dictionary<string, int>> frameDic;
        int& last = frameDic.Get()[key];
        if (std::exchange(last, Frame::count) != Frame::count) action();
    }
};
