#pragma once

NAMES(ShortLoadKey, InitNetWork, TumbroNetWork_LogIn, TumbroNetWork_CheckLoginData);

/// Keeps the player waiting for a moment; each job under its key.
struct ShortLoadWindow : Object {
    static Ref<ShortLoadWindow> Instance() { return InstanceOf<ShortLoadWindow>(); }
    void StartLoading(const string& key, const string& text) { Log("StartLoading:{0} {1}", key, text); }
    void EndLoading(const string& key) {}
};
