// What calls a player who reads nothing. He plays in stories: follow 5m
#include "frame/Visitor.h"
#include "graphics/Screen.h"
#include "graphics/Sprite.h"
#include "items/RequiredItemWindow.h"
#include "outings/Outing.h"
#include "production/views/CombineSceneTips.h"
#include "production/views/ShipPropTipsUI.h"
#include "progress/OrderWindow.h"
#include "progress/tutorial/SubTutorial.h"
#include "scene/CameraModule.h"
#include "script/Diary.h"
#include "script/Eyes.h"
#include "script/ScriptCall.h"
#include "story/dialogue/BaseTextSceneModule.h"
#include "town/build/ConstructionSite.h"
#include "town/grid/CellObject.h"
#include "ui/BubbleTips.h"
#include "ui/Controls.h"
#include "ui/LocalizationLabel.h"
#include "ui/RectTransform.h"
#include "ui/TopMiddleMessage.h"
#include "ui/WindowManager.h"
#include "ui/widgets/ClickTipsUI.h"
#include "units/SceneUnit.h"
#include "views/hud/TaskEventListUI.h"
#include "views/hud/TaskGuideUI.h"

using Way = List<Vector2>;
static Way ToButton(const std::function<bool(const Ref<Button>&)>& test) {
    const bool listens = Diary::Times("loves", "everything");    // who wants to see everything hears all talks out
    for (auto& button : Eyes::FindAll<Button>())
        if (button->entity->IsActiveInScene() && !(listens && button->Name().starts_with("skip")) && test(button))
            if (auto point = Eyes::PointOn(button->entity)) return {*point};
    return {};
}
static bool Shows(const Ref<Button>& button, string_view skin) {
    return button->entity->FindComponents<Image>().Any(
        [&](const Ref<Image>& image) {    // some fill up until they can be pressed again, and have it one below
        return image->sprite && image->sprite->path == skin && image->fill >= 1 &&
               (image->entity == button->entity ||
                   (image->entity->Parent() == button->entity && !image->entity->GetComponent<Button>()));
    });
}
static bool HasIcon(const Ref<Button>& button, string_view icon) {
    return button->entity->FindComponents<Image>().Any([&](auto& image) { return image->sprite && image->sprite->path == icon; });
}
static Way ToPlace(const Vector3& place) {
    const Vector2 point(ModuleControl::CameraModule->WorldToScreenPoint(place)), rim = Screen::Size() * 0.03f;
    return Rect{rim.x, rim.y, Screen::Size().x - 2 * rim.x, Screen::Size().y - 2 * rim.y}.Contains(point) &&
                   !UIRaycast::First(point).object
               ? Way{point}
               : Way{};
}

// Whoever has called him was wrong if all he gets there is a refusal
static const ScriptCall closedDoor(0, []() -> Way {
    const auto notices = TopMiddleMessage::This();
    if (notices)
        for (auto& notice : notices->parent->FindComponents<TextUI>())
            for (auto* refusal : {"这里还在布置", "暂未开放", "请先清除相邻障碍物"})
                if (Contains(notice->textUI->CurrentText(), refusal))
                    throw Error("he was called to a closed door: {0}", notice->textUI->CurrentText());
    return {};
});

// He presses all talks away, gives the first answer to what is asked, and greets a new neighbour with a tap.
static const ScriptCall talk(1, []() -> Way {
    static const List<string> next{
        "skipTalk", "greetNeighbour", "TextCGWindow", "DialogueCGWindow"};    // a tale goes on wherever it is pressed
    const auto way = ToButton([](const Ref<Button>& button) { return next.Contains(button->Name()); });
    if (!way.IsEmpty()) return way;
    return ToButton([](const Ref<Button>& button) {    // in a show: line by line
        const auto show = button->entity->FindComponentAbove<BaseTextSceneModule>(true);
        return show &&
               (!show->selectDataUI->entity->IsActiveInScene() ? button->Name() == "DialogueUI"
                                                               : button->entity->IsBelow(show->selectDataUI->entity.pointer));
    });
});

// The hand of a lesson, and the hand that draws something from here to there
static const ScriptCall lesson(2, []() -> Way {
    for (auto& step : Eyes::FindAll<SubTutorial>())
        if (auto target = step->entity->IsActiveInScene() ? step->GetUIPointTransform() : nullptr) {
            const auto corners = target->WorldCorners();
            const Vector2 middle((corners[0] + corners[2]) * 0.5f);
            if (Rect{0, 0, Screen::Size().x, Screen::Size().y}.Contains(middle)) return {middle};
        }
    return {};
});
static const ScriptCall guide(3, []() -> Way {
    for (auto& hand : Eyes::FindAll<TaskGuideUI>())
        if (hand->iconParent->entity->IsActiveInScene())
            return {Vector2(hand->tweenPosition->from), Vector2(hand->tweenPosition->to)};
    return {};
});

// Elsewhere he plays for a while, then he takes the way back to his town
static const ScriptCall homesick(3, []() -> Way {
    constexpr float Enough = 120;
    static double leftAt = 0;
    const Way close = ToButton([](const Ref<Button>& button) { return Shows(button, "skin/close"); });
    if (!Outing::IsAway() && !Visitor::Window->TopWindow() && close.IsEmpty()) leftAt = Frame::unscaledTime;
    if (Frame::unscaledTime < leftAt + Enough) return {};
    return close.IsEmpty() ? ToButton([](const Ref<Button>& button) { return HasIcon(button, "icons/back"); }) : close;
});

// The great buttons
static const ScriptCall mainButton(
    4, [] { return ToButton([](const Ref<Button>& button) { return Shows(button, "skin/button_main"); }); });
static const ScriptCall button(
    5, [] { return ToButton([](const Ref<Button>& button) { return Shows(button, "skin/button_primary"); }); });

// A hand at a task or a building, a gift
static const ScriptCall hand(6, [] {
    return ToButton([](const Ref<Button>& button) {
        return button->entity->FindComponents<Image>().Any(
            [](auto& image) { return image->sprite && image->sprite->path == "icons/hand" && image->entity->IsActiveInScene(); });
    });
});
static const ScriptCall gift(7, []() -> Way {
    if (OrderWindow::Instance()->IsOpen())
        for (auto& present : OrderWindow::Instance()->Control()->everydayRewardSelectUI->GetListAT())
            if (present->CanCollect())
                if (auto point = Eyes::PointOn(present->entity)) return {*point};
    for (auto& site : FindAllInScene<ConstructionSite>())
        if (site->boxShow && site->boxShow->IsActiveInScene() && site->cellObject)
            if (auto way = ToPlace(site->cellObject->entity->Position()); !way.IsEmpty()) return way;
    return {};
});

// What is ready hangs in a bubble over its house
static const ScriptCall bubble(8, []() -> Way {
    for (auto& tip : Eyes::FindAll<CombineSceneTipsUI>())
        if (tip->entity->IsActiveInScene())
            if (auto point = Eyes::PointOn(tip->entity)) return {*point};
    return ToButton([](const Ref<Button>& button) { return bool(button->entity->GetComponent<StaticBubbleTipItem>()); });
});

// An arrow in the town. Of a house at the edge of the screen only the roof may show
static const ScriptCall arrow(9, []() -> Way {
    const auto arrows = Scene::Find("ClickTips");
    for (auto& tip : arrows ? arrows->FindComponents<ClickTipsUI>() : List<Ref<ClickTipsUI>>())
        if (tip->entity->IsActiveInScene()) {
            const auto building = tip->GetLinkBuilding();
            const auto unit = tip->linkSceneUnit.Lock();
            const Vector3 top = tip->entity->Position(), foot = building ? building->entity->Position()
                                                                : unit   ? unit->Position() + Vector3(0, 1, 0)
                                                                         : top;
            for (float share : {0.0f, 0.5f, 0.8f})
                if (auto way = ToPlace(Lerp(foot, top, share)); !way.IsEmpty()) return way;
        }
    return {};
});

// Where something missing can be had
static const ScriptCall source(10, [] {
    return ToButton([](const Ref<Button>& button) { return bool(button->entity->GetComponent<PropRequiredSelectItemUI>()); });
});

// Nothing is left to do in what lies over the town, or elsewhere. Some small windows close when he taps beside them
static const ScriptCall wayOut(11, []() -> Way {
    if (auto way = ToButton([](const Ref<Button>& button) { return Shows(button, "skin/close"); }); !way.IsEmpty()) return way;
    if (Visitor::Window->TopWindow())
        if (auto way = ToButton([](const Ref<Button>& button) { return Shows(button, "skin/button_secondary"); }); !way.IsEmpty())
            return way;
    for (auto& harbour : Eyes::FindAll<ShipPropTipsUI>())    // it shows only after a second what there is to do
        if (harbour->IsOpen() && !harbour->shipProductUIContainer->entity->IsActive()) return {};
    return ToButton([](const Ref<Button>& button) { return HasIcon(button, "icons/exit"); });
});
static const ScriptCall wayHome(13,
    [] { return Outing::IsAway() ? ToButton([](const Ref<Button>& button) { return HasIcon(button, "icons/back"); }) : Way{}; });
static const ScriptCall beside(14, []() -> Way {
    const auto window = As<VokWindow>(Visitor::Window->TopWindow());
    return window && window->CloseIfTouchOutside() ? Way{Screen::Size() * Vector2(0.02f, 0.5f)} : Way{};
});
