/*
 * Draws a trial patch of three by three cells that shows how a ground joins its neighbours. A
 * press of the test button reads the whole form, throws the last drawing away and builds a new
 * GroundMap from bit masks. Open fills in a ground and takes the same path, so there is a picture
 * at once.
 */
#include "town/ground/GroundTextureTestWindow.h"
#include "graphics/GroundMap.h"
#include "town/ground/GroundChunkManager.h"
#include "ui/Controls.h"
#include "ui/TopMiddleMessage.h"

DESCRIBE(GroundTextureTestWindowUIControl, BaseObject, groundIdInput, toggleUp, toggleDown, toggleLeft, toggleRight, toggleUpLeft,
    toggleUpRight, toggleDownLeft, toggleDownRight, toggleIsObstacle, resultImage, OnTestButtonClicked, OnCloseButtonClicked);

void GroundTextureTestWindowUIControl::Open() {
    groundIdInput->Text("Ground_Road");
    OnTestButtonClicked();
}
string GroundTextureTestWindowUIControl::GetGroundId() const { return groundIdInput->Text(); }
List<Direction> GroundTextureTestWindowUIControl::GetSelectedDirections() const {
    List<Direction> chosen;
    // Must keep the order of AllDirections, since a toggle's index picks its direction: the fifth,
    // toggleUpLeft, gives AllDirections[4].
    const Ref<Toggle> toggles[] = {
        toggleUp, toggleDown, toggleLeft, toggleRight, toggleUpLeft, toggleUpRight, toggleDownLeft, toggleDownRight};
    for (size_t i = 0; i < std::size(toggles); ++i)
        if (toggles[i]->IsOn()) chosen.Add(AllDirections[i].first);
    return chosen;
}
bool GroundTextureTestWindowUIControl::GetIsObstacle() const { return toggleIsObstacle->IsOn(); }

/// The ground lies on the middle one of nine cells, and on those beside it that were chosen.
void GroundTextureTestWindowUIControl::OnTestButtonClicked() {
    // Goes over a copy, as destroying a child may change the list of children.
    for (auto& last : List(resultImage->Children())) last->Destroy();
    auto picture = New<Entity>("Ground", resultImage);
    RectTransform::Of(picture)->Place({.anchorMin = Vector2(0), .anchorMax = Vector2(0), .sizeDelta = Vector2(0)});
    auto map = picture->AddComponent<GroundMap>();
    map->SetSize(3, 3, resultImage->rect->Size().x / 3);
    GroundChunkManager::Instance()->AddKinds(*map);
    const int ground = map->KindOf(GetGroundId());
    if (ground < 0) return TopMiddleMessage::Show("没有这种地面：" + GetGroundId());
    // One bit for each kind: if the lower ground is kind 2 and the chosen one 5, below is 4 and
    // both is 4 + 32 = 36.
    const unsigned below = 1u << map->KindOf(GetIsObstacle() ? GroundId::Default_Obstacle : GroundId::Default),
                   both = below | 1u << ground;
    for (int y = 0; y < 3; ++y)
        for (int x = 0; x < 3; ++x) map->Set(x, y, below);
    map->Set(1, 1, both);
    for (auto& direction : GetSelectedDirections()) {
        // None has the value 0, so Up is 1 and sits at index 0. Its step (0, 1) leads from the
        // middle to cell (1, 2).
        const Point2D beside = AllDirections[int(direction) - 1].second;
        map->Set(1 + beside.x, 1 + beside.y, both);
    }
    map->Show(picture, {0, 0, 3, 3});
}
void GroundTextureTestWindowUIControl::OnCloseButtonClicked() { GroundTextureTestWindow::Instance()->Hide(); }
