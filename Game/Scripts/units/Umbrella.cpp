/*
 * Tints the umbrella found under a holder with the friend's name colour, mixed 35 percent towards
 * the default colour; without an umbrella nothing happens.
 */
#include "units/Umbrella.h"
#include "graphics/Renderer.h"
#include "story/dialogue/DialogueUI.h"

DESCRIBE(Umbrella, BaseObject);

void Umbrella::Hand(const Ref<Entity>& holder, const string& sceneUnitId) {
    constexpr float Lighter = 0.35f;
    if (auto umbrella = holder->FindComponent<Umbrella>(true))
        umbrella->GetComponent<SpriteRenderer>()->color =
            Lerp(DialogueNameColorSO::Instance()->GetNameBgColor(sceneUnitId), {}, Lighter);
}
