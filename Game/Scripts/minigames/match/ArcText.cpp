/*
 * Places the visible letters of a text along an arc in every LateUpdate by writing new corners for
 * their quads. The corners are worked out from the resting letters each time, so the shifts do not
 * add up over the frames.
 */
#include "minigames/match/ArcText.h"
#include "text/Label.h"

DESCRIBE(ArcText, BaseObject, radius, startAngle, endAngle);

void ArcText::LateUpdate() {
    const auto text = GetComponent<SdfText>();
    auto& corners = text->Vertices();
    const auto letters = text->Characters().Where([](auto& letter) { return letter.isVisible; });
    for (int i = 0; i < letters.Count(); i++) {
        auto& letter = letters[i];
        // Even steps from the first angle to the last: 5 letters from 0 to 180 stand at 0, 45, 90,
        // 135 and 180. A single letter gets the middle, which also avoids a division by 0.
        const float angle =
            glm::radians(Lerp(startAngle, endAngle, letters.Count() > 1 ? float(i) / float(letters.Count() - 1) : 0.5f));
        const Vector2 rest[4] = {letter.bottomLeft, letter.topLeft, letter.topRight, letter.bottomRight},
                      middle = (rest[0] + rest[2]) / 2.0f;
        for (int k = 0; k < 4; k++)
            corners[size_t(letter.firstVertex + k)].position =
                rest[k] - middle + Vector2(std::cos(angle), std::sin(angle)) * radius;
    }
    text->Upload();
}
