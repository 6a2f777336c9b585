// How scripted play finds its way on the island: tap cell 60,38, tap building 2021, tap building 2010,3
#include "graphics/Screen.h"
#include "scene/CameraModule.h"
#include "scene/CameraMoveControl.h"
#include "scene/TumbroSceneInput.h"
#include "script/Script.h"
#include "town/build/JumpTo.h"
#include "town/grid/CellObject.h"
#include "town/grid/GridSystem.h"
#include "town/map/SceneBuildModule.h"

static optional<Vector2> OnScreen(const Vector3& place, bool mayMoveCamera) {
    const Vector2 point(ModuleControl::CameraModule->WorldToScreenPoint(place)), screen = Screen::Size();
    // Away from the edges, where buttons lie
    const bool isSeen =
        point.x > screen.x * 0.2f && point.x < screen.x * 0.8f && point.y > screen.y * 0.35f && point.y < screen.y * 0.8f;
    // A press on what still glides by would be a drag
    static PerGame<Vector2> last;
    const bool isStill = glm::distance(std::exchange(last.Get(), point), point) < 1;
    if (!mayMoveCamera || (isSeen && isStill)) return point;
    if (isSeen) return {};
    JumpTo::Point(place, false);
    return {};
}

static const ScriptPlace cell("cell", [](const string& what, bool mayMoveCamera) -> optional<Vector2> {
    const auto numbers = Split(what, ",");
    const auto layout = GridSystem::Layout(BuildingType::SceneObject);
    const auto x = ParseNumber<float>(numbers[0]), y = ParseNumber<float>(numbers.back());
    if (!layout || !x || !y || numbers.size() != 2) return {};
    return OnScreen(layout->GetWorldPosition(*x + 0.5f, *y + 0.5f), mayMoveCamera);
});

/// The first building of a kind, or the one with that number
static const ScriptPlace building("building", [](const string& what, bool mayMoveCamera) -> optional<Vector2> {
    const auto words = Split(what, ",");
    const int number = words.size() > 1 ? ParseNumber<int>(words[1]).value_or(1) : 1;
    const auto all = ModuleControl::SceneBuildModule->GetCellObjects(words[0]);
    if (number < 1 || number > all.Count()) return {};
    const Vector3 middle = all[number - 1]->entity->Position();
    const auto isFree = [](Vector2 point) {    // nobody stands before it
        return !TumbroSceneInput::Instance()->CheckCellObjectInput(point).Any(
            [](auto& unit) { return unit->OptionalUnitType() == OptionalUnitType::Animal; });
    };
    const auto point = OnScreen(middle, mayMoveCamera);
    if (!point || isFree(*point)) return point;
    for (auto step : {Vector3(-0.5f, 0, 0), Vector3(0.5f, 0, 0), Vector3(0, 0, 0.5f), Vector3(0, 0, -0.5f)})
        if (const Vector2 aside(ModuleControl::CameraModule->WorldToScreenPoint(middle + step)); isFree(aside)) return aside;
    return {};
});

/// expect cell 960,540 = "48,38": what lies under a point of the screen
static const ScriptEye cellUnder("cell", [](const string& what) -> Value {
    const auto numbers = Split(what, ",");
    const auto x = ParseNumber<float>(numbers[0]), y = ParseNumber<float>(numbers.back());
    const auto layout = GridSystem::Layout(BuildingType::SceneObject);
    if (!x || !y || !layout || numbers.size() != 2) return {};
    const Vector2 point(*x / 1920 * Screen::Size().x, (1 - *y / 1080) * Screen::Size().y);
    const Vector3 cell = layout->GetPoint(TumbroSceneInput::Instance()->cameraMoveControl->GetPointByPlane(point));
    return Format("{0},{1}", ToInt(cell.x + 0.5f), ToInt(cell.y + 0.5f));
});

/// expect zoom < 0.5: 0 is nearest, 1 farthest
static const ScriptEye zoom(
    "zoom", [](const string&) -> Value { return TumbroSceneInput::Instance()->cameraMoveControl->cameraDistanceLerp(); });
