#include "views/LayeredScene.h"
#include "graphics/Screen.h"
#include "input/Input.h"
#include "ui/RectTransform.h"

DESCRIBE(LayeredScene, BaseObject, size, shares, reach);

constexpr float Rim = 1.04f;    // larger than the screen, so that no edge shows
constexpr float Calm = 2;       // how quickly the view follows, a second

void LayeredScene::Update() {
    const Vector2 room = entity->rect->ParentRect()->Size(), screen = Screen::Size();
    entity->localScale = Vector3(Vector2(std::max(room.x / size.x, room.y / size.y) * Rim), 1);
    const Vector2 pointer = Input::MousePosition();    // at 0, 0 there is none yet
    const Vector2 wanted =
        pointer == Vector2(0) ? Vector2(0) : glm::clamp(pointer / screen * 2.0f - 1.0f, Vector2(-1), Vector2(1));
    look += (wanted - look) * std::min(1.0f, Calm * Frame::unscaledDeltaTime);
    for (int i = 0; i < std::min(shares.Count(), entity->ChildCount()); ++i)
        entity->Child(i)->localPosition = Vector3(-look * Vector2(reach, reach / 4) * shares[i], 0);
}
