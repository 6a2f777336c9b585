#pragma once

ENUM(GlideEase, Linear, OutQuad, OutCubic, OutElastic);

/// One number on its way to another: for fades and small moves made in code.
/// Glide::Start(group, group->alpha, 1, 0.5f, {group, [group](float alpha) { group->alpha = alpha; }});
struct Glide : Object {
    struct Options {
        GlideEase ease = GlideEase::OutQuad;
        bool ignoresTimeScale = false;
    };
    static Ref<Glide> Start(
        Ref<Object> target, float from, float to, float seconds, Action<float> step, Action<> completed, Options options);
    static Ref<Glide> Start(
        Ref<Object> target, float from, float to, float seconds, Action<float> step, Action<> completed = {}) {
        return Start(std::move(target), from, to, seconds, std::move(step), std::move(completed), Options());
    }
    /// Ends all of a target where they are; nothing is completed.
    static void KillAll(const Ref<Object>& target);
    void Kill();
    bool IsRunning() const { return isRunning; }
private:
    Routine Run();
    static float Eased(GlideEase ease, float share);
    Weak<Object> target;
    float from = 0, to = 0, seconds = 0;
    Action<float> step;
    Action<> completed;
    Options options;
    bool isRunning = false;
};
