// How scripted play finds its way on the map: tap walk 3, or one of the day: tap walk day0
#include "graphics/Screen.h"
#include "graphics/VirtualCamera.h"
#include "minigames/walks/ExpeditionLevelObject.h"
#include "minigames/walks/ExpeditionLevelWindow.h"
#include "minigames/walks/ExpeditionScene.h"
#include "minigames/walks/LevelInfo.h"
#include "script/Script.h"

static const ScriptPlace walkPlace("walk", [](const string& what, bool mayMoveCamera) -> optional<Vector2> {
    const auto map = ExpeditionScene::Instance();
    if (!map || !map->mapView->IsLive() ||
        glm::distance(Vector2(map->mapView->FinalPosition()), Vector2(map->focus->Position())) > 0.01f)
        return {};    // it still moves
    const bool isLevel = !what.starts_with("day");
    const int place = ParseNumber<int>(isLevel ? what : what.substr(3)).value_or(-1);
    if (place < 0 || place >= (isLevel ? map->levels.Count() : map->dailyLevels.Count())) return {};
    const Vector2 point(Camera::Main()->WorldToScreen(map->PosOf({isLevel, place}))), screen = Screen::Size();
    const float free = map->levelUI->levelInfo->IsOpen() ? 0.6f : 0.95f;    // the rest lies below the panel
    if (!mayMoveCamera || (point.x > screen.x * 0.05f && point.x < screen.x * free)) return point;
    map->Drag({screen.x * 0.35f - point.x, 0});
    return {};
});
