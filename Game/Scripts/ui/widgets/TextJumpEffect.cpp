/*
 * Moves the four corners of one letter at a time in the label's own vertices. Hop notes where a
 * letter rests, lifts it along half a sine wave and puts it back before it goes on. What it notes
 * describes the hop under way, and Lift and OnDisable depend on it.
 */
#include "ui/widgets/TextJumpEffect.h"
#include "text/Label.h"

DESCRIBE(TextJumpEffect, BaseObject, jumpAmount, jumpInterval, loopInterval);

void TextJumpEffect::OnAwake() {
    BaseObject::OnAwake();
    text = GetComponent<SdfText>();
}
void TextJumpEffect::OnEnable() {
    BaseObject::OnEnable();
    if (text) StartRoutine(Hop());
}
void TextJumpEffect::OnDisable() {
    StopAllRoutines();
    // The stopped routine can't put its letter back any more, so this happens here, before letter
    // is cleared.
    if (letter >= 0) Lift(0);
    letter = -1;
    BaseObject::OnDisable();
}

Routine TextJumpEffect::Hop() {
    constexpr float HopTime = 0.2f;
    while (true) {
        for (int i = 0; i < text->CharacterCount(); ++i) {
            letter = text->Characters()[i].firstVertex;
            // A character without corners is passed over, and costs no pause.
            if (letter < 0) continue;
            hoppingText = text->text;
            hoppingSize = text->LocalRect().Size();
            for (int corner = 0; corner < 4; ++corner)
                originalVertices[size_t(corner)] = text->Vertices()[size_t(letter + corner)].position;
            for (float time = 0; time < HopTime; time += Frame::deltaTime) {
                // With a jumpAmount of 7 the letter is 7 high after 0.1 seconds, the middle of the
                // hop.
                Lift(std::sin(time / HopTime * glm::pi<float>()) * jumpAmount);
                co_await NextFrame();
            }
            Lift(0);
            letter = -1;
            co_await Seconds(jumpInterval);
        }
        co_await Seconds(loopInterval);
    }
}
bool TextJumpEffect::IsSameText() const { return text->text == hoppingText && text->LocalRect().Size() == hoppingSize; }
void TextJumpEffect::Lift(float height) {
    if (!IsSameText()) return;    // a new text stands where it belongs
    auto& corners = text->Vertices();
    if (size_t(letter + 4) > corners.size()) return;
    for (int corner = 0; corner < 4; ++corner) {
        const bool isTop = corner == 1 || corner == 2;    // it stretches as it hops
        corners[size_t(letter + corner)].position = originalVertices[size_t(corner)] + Vector2(0, isTop ? height : height / 2);
    }
    text->Upload();
}
