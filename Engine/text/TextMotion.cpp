/*
 * Moves the letters of the label on the same object from a lower, smaller start to their places.
 * Restart stamps the clock and LateUpdate rebuilds every visible quad from the letter's resting
 * corners each frame, so nothing adds up from frame to frame. A negative start means that nothing
 * plays.
 */
#include "text/TextMotion.h"
#include "text/Label.h"

DESCRIBE(TextMotion, Component, tag, duration, delay, rise, swelling, way, playsAtOnce, Restart);

void TextMotion::Restart() { start = Frame::time; }
void TextMotion::RestartTagged(const Ref<Entity>& object, string_view tag) {
    for (auto& motion : object->GetComponents<TextMotion>())
        if (motion->tag == tag) motion->Restart();
}

void TextMotion::LateUpdate() {
    auto label = start >= 0 ? GetComponent<SdfText>() : nullptr;
    if (!label) return;
    auto& corners = label->Vertices();
    auto& letters = label->Characters();
    const auto time = float(Frame::time - start);
    int visible = 0;
    for (auto& letter : letters)
        if (letter.isVisible) {
            // Hidden letters use up no turn. With a duration of 0.35 and a delay of 0.04 the third
            // visible letter sets out at 0.08 and arrives at 0.43. The 0.01 keeps a duration of
            // zero from dividing by zero.
            const float share = way.Evaluate(Clamp01((time - delay * float(visible++)) / std::max(duration, 0.01f)));
            const Vector2 rest[4] = {letter.bottomLeft, letter.topLeft, letter.topRight, letter.bottomRight},
                          middle = (rest[0] + rest[2]) / 2.0f;
            for (int i = 0; i < 4; ++i) {
                auto& corner = corners[size_t(letter.firstVertex + i)];
                corner.position = middle + (rest[i] - middle) * (1 - swelling * (1 - share)) - Vector2(0, rise * (1 - share));
                corner.color = Color(1, 1, 1, Clamp01(share));
            }
        }
    if (time > duration + delay * float(visible)) {
        start = -1;
        label->ForceUpdate();    // letters rest on the pixels again
    } else label->Upload();
}
