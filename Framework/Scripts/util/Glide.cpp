#include "util/Glide.h"
#include "frame/DriverManager.h"

static PerGame<List<Ref<Glide>>> running;

Ref<Glide> Glide::Start(
    Ref<Object> target, float from, float to, float seconds, Action<float> step, Action<> completed, Options options) {
    auto glide = New<Glide>();
    glide->target = target;
    glide->from = from;
    glide->to = to;
    glide->seconds = seconds;
    glide->step = std::move(step);
    glide->completed = std::move(completed);
    glide->options = options;
    glide->isRunning = true;
    running.Get().Add(glide);
    if (auto driver = DriverManager::Instance()) driver->StartOneRoutine(glide->Run());
    return glide;
}

Routine Glide::Run() {
    for (float passed = 0; isRunning && target;) {
        const float share = seconds > 0 ? Clamp01(passed / seconds) : 1;
        step(share < 1 ? Lerp(from, to, Eased(options.ease, share)) : to);
        if (share >= 1) {
            const auto done = completed;
            Kill();
            done();
            co_return;
        }
        co_await NextFrame();
        passed += options.ignoresTimeScale ? Frame::unscaledDeltaTime : Frame::deltaTime;
    }
    Kill();
}
void Glide::Kill() {
    isRunning = false;
    step = {};
    completed = {};
    running.Get().Remove(this);
}
void Glide::KillAll(const Ref<Object>& target) {
    for (auto& glide : List(running.Get()))
        if (glide->target == target) glide->Kill();
}

float Glide::Eased(GlideEase ease, float share) {
    const float rest = 1 - share;
    switch (ease) {
    case GlideEase::Linear: return share;
    case GlideEase::OutQuad: return 1 - rest * rest;
    case GlideEase::OutCubic: return 1 - rest * rest * rest;
    case GlideEase::OutElastic:
        return share <= 0 ? 0 : std::pow(2.0f, -10 * share) * std::sin((share - 0.075f) * 2 * glm::pi<float>() / 0.3f) + 1;
    }
    return share;
}
