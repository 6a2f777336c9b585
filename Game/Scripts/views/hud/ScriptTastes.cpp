// What calls a player who has a liking of his own, besides all that calls everybody. For stories: let love building,
// let love everything
#include "config/town/BuildingObjectCfg.h"
#include "frame/Visitor.h"
#include "graphics/Screen.h"
#include "graphics/Sprite.h"
#include "items/ItemModule.h"
#include "outings/Outing.h"
#include "player/PlayerModule.h"
#include "progress/GameStatisticsModule.h"
#include "scene/CameraModule.h"
#include "scene/TumbroSceneInput.h"
#include "script/Diary.h"
#include "script/Eyes.h"
#include "script/Script.h"
#include "script/ScriptCall.h"
#include "town/build/BuildEvents.h"
#include "town/build/ui/BuildingObjectSelectItemUI.h"
#include "town/build/ui/BuildingSelectList.h"
#include "town/grid/CellObject.h"
#include "town/map/SceneBuildModule.h"
#include "ui/AlertWindow.h"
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

/// He has his time for it now and then, and looks after his town in between.
static bool HasTimeFor(const string& what, float each) {
    const double time = std::fmod(Frame::unscaledTime, each);
    return time >= 20 && time < 70 && Diary::Times("loves", what) > 0;
}

namespace {
struct Sight {
    string kind, name;
    Vector2 point;
};
}
/// What he has gone to least often, in all his games, if that is less than `enough`. Of a long list some are enough for
/// the first time.
static List<Vector2> ToRarest(const List<Sight>& sights, int enough = INT_MAX) {
    static std::map<string, double> lately;
    static string behind;                            // what he has gone to last
    static std::set<string> before;                  // all that he could see then
    constexpr float Rests = 8;                       // what doesn't help at once
    constexpr int SomeOfMany = 8, ManyTimes = 15;    // entries of a list; goes to a door behind which there is always more
    const double now = Frame::unscaledTime;
    // A door that has shown him something new is as good as new itself
    const bool isWorthMore = sights.Any(
        [&](auto& sight) { return !before.contains(sight.kind) && !Diary::Times("saw", sight.kind + " " + sight.name); });
    if (!behind.empty() && !isWorthMore) Diary::Note("went", behind);
    behind.clear();
    const Sight* rarest = nullptr;
    std::tuple least(enough, 0, 0);
    for (auto& sight : sights)
        if (const auto last = lately.find(sight.kind); last != lately.end() && now - last->second < Rests) continue;
        else {
            const int seen = Diary::Times("saw", sight.kind + " " + sight.name), went = Diary::Times("went", sight.kind);
            if (const std::tuple times(
                    (Contains(sight.kind, "template_") ? went / SomeOfMany : went) + seen / ManyTimes, seen, Random(0, 1000));
                times < least) {
                rarest = &sight;
                least = times;
            }
        }
    if (!rarest) return {};
    lately[rarest->kind] = now;
    if (enough == INT_MAX) Diary::Note("went", rarest->kind);
    else behind = rarest->kind;
    before.clear();
    for (auto& sight : sights) before.insert(sight.kind);
    Diary::Note("saw", rarest->kind + " " + rarest->name);
    return {rarest->point};
}

// He buys whatever he can pay, what he has had least often first. The great button sets it down
static const ScriptCall build(4, []() -> List<Vector2> {
    if (!HasTimeFor("building", 120) || Outing::IsAway() || Visitor::Window->HasShowWindow() ||
        BuildingNow::HasPickUpCellObject())
        return {};
    List<Sight> sights;
    if (BuildingNow::IsBuildingMode()) {
        const int coins = ModuleControl::ItemModule->GetItemCount(ItemId::Coin);
        for (auto& card : Eyes::FindAll<BuildingObjectSelectItemUI>()) {
            if (!card->entity->IsActiveInScene() || !card->isCanBuy || card->needUnlock || card->isJumpToLevelUp) continue;
            const string id = card->Building()->BuildingId;
            if (BuildingObject_DataCfg::Instance()->GetData(id)->NeedItem <= coins)
                if (auto point = Eyes::PointOn(card->entity)) sights.Add({"card " + id, "", *point});
        }
        for (auto& tab : Eyes::FindAll<BuildingTagSelectItemUI>())
            if (tab->entity->IsActiveInScene())
                if (auto point = Eyes::PointOn(tab->entity))
                    sights.Add({"tab " + tab->GetIData<BuildingTagSelectData>()->buildingTag, "", *point});
    } else
        for (auto& button : Eyes::FindAll<Button>())
            if (Contains(button->entity->Path(), "/buildBtn/"))
                if (auto point = Eyes::PointOn(button->entity)) return {*point};
    return ToRarest(sights);
});

/// Each entry of a list is one of its kind, and what counts on is still the same.
static string WithoutNumbers(string text) {
    std::erase_if(text, [](char sign) { return sign >= '0' && sign <= '9'; });
    return text;
}
// He wants to see whatever can be pressed, in windows and on the island
static List<Vector2> ToNewThings(int enough) {
    static const List<string> ends{"toMenuButton", "loginOutButton", "deleteSaveButton", "deleteAccountButton", "quitButton",
        "disagreeBtn", "exitGuildBtn", "hideButton"};    // the last one folds his tasks away
    static const List<string> languages{"简体中文", "English"};
    List<Sight> sights;
    for (auto& control : Eyes::FindAll<Selectable>()) {
        if (ends.Contains(control->Name()) || control->Name().starts_with("skip")) continue;
        const auto point = Eyes::PointOn(control->entity);
        if (!point) continue;
        string text;
        for (auto& label : control->entity->FindComponents<LocalizationLabel>())
            if (text.empty()) text = WithoutNumbers(label->CurrentText());
        const string path = WithoutNumbers(control->entity->Path());
        if (languages.Contains(text)) continue;
        sights.Add({Contains(path, "template_") ? path : path + " " + text, text, *point});
    }
    if (Outing::IsAway() || Visitor::Window->HasShowWindow() || BuildingNow::IsBuildingMode()) return ToRarest(sights, enough);
    const auto add = [&](const string& name, const Vector3& place) {
        const Vector2 point(ModuleControl::CameraModule->WorldToScreenPoint(place)), rim = Screen::Size() * 0.15f;
        if (Rect{rim.x, rim.y, Screen::Size().x - 2 * rim.x, Screen::Size().y - 2 * rim.y}.Contains(point) &&
            !UIRaycast::First(point).object)
            sights.Add({name, "", point});
    };
    for (auto& building : ModuleControl::SceneBuildModule->GetCellObjects()) {
        const Vector2 middle(ModuleControl::CameraModule->WorldToScreenPoint(building->entity->Position()));
        if (TumbroSceneInput::Instance()->CheckCellObjectInput(middle).Any(
                [](auto& unit) { return unit->OptionalUnitType() == OptionalUnitType::Animal; }))
            continue;    // somebody stands before it
        const string& id = building->buildingObjectId;
        add((ModuleControl::PlayerModule->IsBuildingCompleteById(id) ? "building " : "site ") + id, building->entity->Position());
    }
    for (auto& unit : ModuleControl::UnitModule->SceneUnits)
        if (unit && unit->entity->IsActiveInScene()) add("friend " + unit->sceneUnitId, unit->Position() + Vector3(0, 0.5f, 0));
    return ToRarest(sights, enough);
}
// What he knows he leaves to its work; each week he looks at all of it once more. In windows and elsewhere he tries at
// any time what he has never tried
static const ScriptCall see(3, []() -> List<Vector2> {
    if (HasTimeFor("everything", 180))
        return ToNewThings(1 + ModuleControl::GameStatisticsModule->GetDefaultNumber(GameStatisticsKey::Login_Days) / 7);
    return Diary::Times("loves", "everything") && (Outing::IsAway() || Visitor::Window->HasShowWindow()) ? ToNewThings(1)
                                                                                                         : List<Vector2>();
});
// Windows lead him into further ones, and back. After a while he has seen enough of them
static const ScriptCall seenEnough(3, []() -> List<Vector2> {
    constexpr float Enough = 25;
    static double openedAt = 0;
    if (Outing::IsAway() || !Visitor::Window->HasShowWindow()) openedAt = Frame::unscaledTime;
    if (Frame::unscaledTime < openedAt + Enough || !Diary::Times("loves", "everything") || AlertWindow::Instance()->IsOpen())
        return {};    // asked whether he wants to leave, he does
    for (auto* way : {"Close", ""})
        for (auto& button : Eyes::FindAll<Button>()) {
            const auto face = button->entity->GetComponent<Image>();
            if (!button->Name().starts_with("skip") &&
                (*way ? button->Name() == way : face && face->sprite && face->sprite->path == "skin/button_secondary"))
                if (auto point = Eyes::PointOn(button->entity)) return {*point};
        }
    return {};
});
// He never sits there for long without anything to do
static const ScriptCall seeMore(13, []() -> List<Vector2> {
    constexpr float Patience = 30;
    static double bored = 0, asked = 0;
    const double now = Frame::unscaledTime;
    if (now - std::exchange(asked, now) > 1) bored = now;    // something has called him meanwhile
    if (now < bored + Patience || !Diary::Times("loves", "everything")) return {};
    bored = now;
    return ToNewThings(INT_MAX);
});
