// What calls a player who has a liking of his own, besides all that calls everybody. For stories: let love building, let love everything
#include "config/town/BuildingObjectCfg.h"
#include "frame/Visitor.h"
#include "graphics/Screen.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "outings/Outing.h"
#include "scene/CameraModule.h"
#include "script/Diary.h"
#include "script/Eyes.h"
#include "script/Script.h"
#include "script/ScriptCall.h"
#include "town/build/BuildEvents.h"
#include "town/build/ui/BuildingObjectSelectItemUI.h"
#include "town/build/ui/BuildingSelectList.h"
#include "town/grid/CellObject.h"
#include "town/map/SceneBuildModule.h"
#include "ui/Controls.h"
#include "ui/LocalizationLabel.h"
#include "ui/WindowManager.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"

/// It stays so in all his games.
static const ScriptWish loves("love", [](const string& what) {
    if (what != "building" && what != "everything") throw Error("he can love building or everything, not \"{0}\"", what);
    Diary::Note("loves", what);
});

/// He has his time for it in every two minutes, and then looks after his town again.
static bool IsTimeFor(const string& what, float from, float to) {
    const float time = std::fmod(Frame::unscaledTime, 120.0f);
    return time >= from && time < to && Diary::Times("loves", what) > 0;
}
static bool HasTimeFor(const string& what) { return IsTimeFor(what, 20, 70); }

namespace {
struct Sight { string kind, name; Vector2 point; };
}
/// What he has gone to least often, in all his games. Of a long list some are enough for the first time.
static List<Vector2> ToRarest(const List<Sight>& sights) {
    static std::map<string, float> lately;
    constexpr float Rests = 8;                               // what doesn't help at once
    const float now = Frame::unscaledTime;
    const Sight* rarest = nullptr;
    std::tuple least(INT_MAX, 0, 0);
    for (auto& sight : sights)
        if (const auto last = lately.find(sight.kind); last != lately.end() && now - last->second < Rests) continue;
        else if (const std::tuple times(Diary::Times("went", sight.kind), Diary::Times("saw", sight.kind + " " + sight.name), Random(0, 1000)); times < least) { rarest = &sight; least = times; }
    if (!rarest) return {};
    lately[rarest->kind] = now;
    Diary::Note("went", rarest->kind);
    Diary::Note("saw", rarest->kind + " " + rarest->name);
    return {rarest->point};
}

// He buys whatever he can pay, what he has had least often first. The great button sets it down
static const ScriptCall build(4, []() -> List<Vector2> {
    if (!HasTimeFor("building") || Outing::IsAway() || Visitor::Window->HasShowWindow() || BuildingNow::HasPickUpCellObject()) return {};
    List<Sight> sights;
    if (BuildingNow::IsBuildingMode()) {
        const int coins = ModuleControl::ItemModule->GetItemCount(ItemId::Coin);
        for (auto& card : Eyes::FindAll<BuildingObjectSelectItemUI>()) {
            if (!card->entity->IsActiveInScene() || !card->isCanBuy || card->needUnlock || card->isJumpToLevelUp) continue;
            const string id = card->Building()->BuildingId;
            if (BuildingObject_DataCfg::Instance()->GetData(id)->NeedItem <= coins) if (auto point = Eyes::PointOn(card->entity)) sights.Add({"card " + id, "", *point});
        }
        for (auto& tab : Eyes::FindAll<BuildingTagSelectItemUI>())
            if (tab->entity->IsActiveInScene()) if (auto point = Eyes::PointOn(tab->entity)) sights.Add({"tab " + tab->GetIData<BuildingTagSelectData>()->buildingTag, "", *point});
    } else for (auto& button : Eyes::FindAll<Button>())
        if (Contains(button->entity->Path(), "/buildBtn/")) if (auto point = Eyes::PointOn(button->entity)) return {*point};
    return ToRarest(sights);
});

/// Each entry of a list is one of its kind, and what counts on is still the same.
static string WithoutNumbers(string text) {
    std::erase_if(text, [](char sign) { return sign >= '0' && sign <= '9'; });
    return text;
}
// He wants to see whatever can be pressed, in windows and on the island
static List<Vector2> ToNewThings() {
    static const List<string> ends{"toMenuButton", "loginOutButton", "deleteSaveButton", "deleteAccountButton", "quitButton", "disagreeBtn", "exitGuildBtn", "hideButton"};      // the last one folds his tasks away
    List<Sight> sights;
    for (auto& control : Eyes::FindAll<Selectable>()) {
        if (ends.Contains(control->Name())) continue;
        const auto point = Eyes::PointOn(control->entity);
        if (!point) continue;
        const auto label = control->entity->FindComponent<LocalizationLabel>();
        const string path = WithoutNumbers(control->entity->Path()), text = WithoutNumbers(label ? label->CurrentText() : string());
        sights.Add({Contains(path, "template_") ? path : path + " " + text, text, *point});
    }
    if (Outing::IsAway() || Visitor::Window->HasShowWindow()) return ToRarest(sights);
    const auto add = [&](const string& name, const Vector3& place) {
        const Vector2 point(ModuleControl::CameraModule->WorldToScreenPoint(place)), rim = Screen::Size() * 0.15f;
        if (Rect{rim.x, rim.y, Screen::Size().x - 2 * rim.x, Screen::Size().y - 2 * rim.y}.Contains(point) && !UIRaycast::First(point).object) sights.Add({name, "", point});
    };
    for (auto& building : ModuleControl::SceneBuildModule->GetCellObjects()) add("building " + building->buildingObjectId, building->entity->Position());
    for (auto& unit : ModuleControl::UnitModule->SceneUnits) if (unit && unit->entity->IsActiveInScene()) add("friend " + unit->sceneUnitId, unit->Position() + Vector3(0, 0.5f, 0));
    return ToRarest(sights);
}
static const ScriptCall see(3, [] { return HasTimeFor("everything") ? ToNewThings() : List<Vector2>(); });
static const ScriptCall seenEnough(3, []() -> List<Vector2> {
    if (!IsTimeFor("everything", 70, 85) || Outing::IsAway() || !Visitor::Window->HasShowWindow()) return {};
    for (auto* way : {"Close", ""}) for (auto& button : Eyes::FindAll<Button>()) {
        const auto face = button->entity->GetComponent<Image>();
        if (*way ? button->Name() == way : face && face->sprite && face->sprite->path == "skin/button_secondary") if (auto point = Eyes::PointOn(button->entity)) return {*point};
    }
    return {};
});
static const ScriptCall seeMore(13, [] { return Diary::Times("loves", "everything") ? ToNewThings() : List<Vector2>(); });          // he never has nothing to do
