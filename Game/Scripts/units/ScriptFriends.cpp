// How scripted play meets friends: tap friend XiaoHu, expect friend XiaoHu != "48,40", expect astray = none
#include "graphics/Screen.h"
#include "scene/CameraModule.h"
#include "script/Script.h"
#include "town/build/JumpTo.h"
#include "town/map/SceneBuildModule.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"

using Modules = ModuleControl;

static Ref<SceneUnit> Present(const string& unitId) {
    auto unit = Modules::UnitModule->GetSceneUnit(unitId);
    return unit && unit->IsActiveAndEnabled() ? unit : nullptr;
}
static Point2D CellOf(const SceneUnit& unit) {
    const Vector3 cell = Modules::SceneBuildModule->WorldPositionToPoint(BuildingType::SceneObject, unit.Position());
    return {int(std::floor(cell.x)), int(std::floor(cell.y))};
}

/// His middle. He may go on meanwhile: a finger is faster
static const ScriptPlace friendPlace("friend", [](const string& unitId, bool mayMoveCamera) -> optional<Vector2> {
    auto unit = Present(unitId);
    if (!unit) return {};
    const Vector3 middle = unit->Position() + Vector3(0, 1, 0);
    const Vector2 point(Modules::CameraModule->WorldToScreenPoint(middle)), screen = Screen::Size();
    if (!mayMoveCamera ||
        (point.x > screen.x * 0.2f && point.x < screen.x * 0.8f && point.y > screen.y * 0.25f && point.y < screen.y * 0.8f))
        return point;
    JumpTo::Point(middle, false);
    return {};
});

/// The cell where he stands; none while he is not about
static const ScriptEye friendCell("friend", [](const string& unitId) -> Value {
    auto unit = Present(unitId);
    if (!unit) return {};
    const Point2D cell = CellOf(*unit);
    return Format("{0},{1}", cell.x, cell.y);
});

/// Whoever stands where nobody can, or in another friend
static const ScriptEye astray("astray", [](const string&) -> Value {
    const auto present = Modules::UnitModule->SceneUnits.Where([](auto& unit) { return unit && unit->IsActiveAndEnabled(); });
    for (auto& unit : present) {
        const Point2D cell = CellOf(*unit);
        if (unit->IsAstray()) return Format("{0} {1},{2}", unit->sceneUnitId, cell.x, cell.y);
        for (auto& other : present)
            if (other != unit && !unit->IsMoving() && !other->IsMoving() &&
                glm::distance(unit->Position(), other->Position()) < 1)
                return Format("{0} in {1}", unit->sceneUnitId, other->sceneUnitId);
    }
    return {};
});
