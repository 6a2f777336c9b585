// How scripted play finds its way on the island: tap cell 60,38
#include "graphics/Screen.h"
#include "scene/CameraModule.h"
#include "script/Script.h"
#include "town/build/InputControlModule.h"
#include "town/grid/GridSystem.h"

static const ScriptPlace cell("cell", [](const string& what, bool mayMoveCamera) -> optional<Vector2> {
    const auto numbers = Split(what, ",");
    const auto layout = GridSystem::Layout(BuildingType::SceneObject);
    const auto x = ParseNumber<float>(numbers[0]), y = ParseNumber<float>(numbers.back());
    if (!layout || !x || !y || numbers.size() != 2) return {};
    const Vector3 place = layout->GetWorldPosition(*x + 0.5f, *y + 0.5f);
    const Vector2 point(ModuleControl::CameraModule->WorldToScreenPoint(place)), screen = Screen::Size();
    // Away from the edges, where buttons lie
    const bool isSeen = point.x > screen.x * 0.2f && point.x < screen.x * 0.8f && point.y > screen.y * 0.35f && point.y < screen.y * 0.8f;
    if (!mayMoveCamera || isSeen) return point;
    ModuleControl::InputControlModule->FocusToPoint(place, false);
    return {};
});
