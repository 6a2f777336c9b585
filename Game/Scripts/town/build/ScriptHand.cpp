// What scripted play sees of the player's hand, and of the houses that have been in it: expect hand = none
#include "scene/CameraMoveControl.h"
#include "scene/TumbroSceneInput.h"
#include "script/Script.h"
#include "town/build/InputControlModule.h"
#include "town/grid/CellObject.h"
#include "town/grid/GridSystem.h"
#include "town/map/SceneBuildModule.h"

// Lists what the hand is busy with, in the fixed order of the table; several can hold at once.
// Without a town scene the last two, view and press, count as not held.
static List<string> Held() {
    auto& hand = *ModuleControl::InputControlModule;
    const auto town = TumbroSceneInput::Instance();
    List<string> held;
    const std::pair<const char*, bool> all[] = {{"house", hand.HasPickUpCellObject()}, {"new", hand.IsCreateMode()},
        {"moves", hand.IsMoveingBuilding()}, {"brush", hand.HasUseingGroundObject()}, {"seeds", hand.HasUseingFarmItem()},
        {"sickle", hand.IsHarvest()}, {"can", hand.IsWatering()}, {"recipe", hand.HasProduceDrawing()},
        {"sweeps", hand.IsHarvestSequence()}, {"panel", hand.HasCellView()},
        {"view", town && town->cameraMoveControl->GetCameraActionType() != CameraActionType::None},
        {"press", town && town->OnPointerDown()}};
    for (auto& [name, isHeld] : all)
        if (isHeld) held.Add(name);
    return held;
}
// An empty hand gives an empty Value, and otherwise the names are joined by spaces: a house being
// moved may read "house moves".
static const ScriptEye held("hand", [](const string&) -> Value {
    const auto all = Held();
    return all.IsEmpty() ? Value() : Value(Join(all, " "));
});

/// What stands on the island and isn't in its map, while the hand is empty: expect stray = none
static Value Stray(const string& = {}) {
    auto& town = *ModuleControl::SceneBuildModule;
    const auto grid = GridSystem::Instance();
    // Houses and map can be compared just at home and at rest: while cells are being set up, a map
    // is loading or a friend's island is shown, the answer would mislead.
    const bool isHome =
        TumbroSceneInput::Instance() && grid && !grid->IsInitingCellObject() && !town.IsFriendMode() && !town.IsLoadingMap();
    if (!isHome || ModuleControl::InputControlModule->inputMode != InputControlMode::None || !Held().IsEmpty()) return {};
    // The first house found without save data is named, and the search ends there. Static objects
    // and other building types are passed over.
    for (auto& house : FindAllInScene<CellObject>())
        if (house->buildingType == BuildingType::SceneObject && !house->IsStaticCellObject() &&
            !town.GetDynamicCellObjectSaveData(house->GetUId()))
            return house->Name();
    return {};
}
static const ScriptEye stray("stray", &Stray);
// Searching the whole scene is costly, so it happens on one frame in 25: frame 50 looks, frames 51
// to 74 don't. An empty text means there is nothing to report.
static const ScriptWatch strays([]() -> string {
    constexpr int FramesBetween = 25;
    const Value found = Frame::count % FramesBetween ? Value() : Stray();
    return found.IsNull() ? string() : found.ToText() + " stands on the island, and isn't in its map";
});
