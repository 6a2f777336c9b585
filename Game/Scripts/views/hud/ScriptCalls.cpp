// What calls a player who reads nothing. He plays in stories: follow 5m
#include "frame/Visitor.h"
#include "graphics/Screen.h"
#include "graphics/Sprite.h"
#include "items/RequiredItemWindow.h"
#include "production/views/CombineSceneTips.h"
#include "progress/tutorial/SubTutorial.h"
#include "scene/CameraModule.h"
#include "script/Eyes.h"
#include "script/ScriptCall.h"
#include "town/build/ConstructionSite.h"
#include "town/grid/CellObject.h"
#include "ui/AlertWindow.h"
#include "ui/BubbleTips.h"
#include "ui/Controls.h"
#include "ui/RectTransform.h"
#include "ui/WindowManager.h"
#include "ui/widgets/ClickTipsUI.h"
#include "views/hud/TaskEventListUI.h"
#include "views/hud/TaskGuideUI.h"

using Way = List<Vector2>;
static Way ToButton(const std::function<bool(const Ref<Button>&)>& test) {
    for (auto& button : Eyes::FindAll<Button>()) if (button->entity->IsActiveInScene() && test(button)) if (auto point = Eyes::PointOn(button->entity)) return {*point};
    return {};
}
static bool Shows(const Ref<Button>& button, string_view skin) {
    return button->entity->FindComponents<Image>().Any([&](auto& image) {        // some fill up, and have it one below
        return image->sprite && image->sprite->path == skin && (image->entity == button->entity || image->entity->Parent() == button->entity);
    });
}
static Way ToPlace(const Vector3& place) {
    const Vector2 point(ModuleControl::CameraModule->WorldToScreenPoint(place));
    return Rect{0, 0, Screen::Size().x, Screen::Size().y}.Contains(point) && !UIRaycast::First(point).object ? Way{point} : Way{};
}

// He presses all talks away, and greets a new neighbour with a tap
static const ScriptCall talk(1, [] {
    const auto way = ToButton([](const Ref<Button>& button) { return button->Name() == "skipTalk" || button->Name() == "greetNeighbour"; });
    return way.IsEmpty() ? ToButton([](const Ref<Button>& button) { return button->Name() == "DialogueUI"; }) : way;         // in a show: line by line
});

// The hand of a lesson, and the hand that draws something from here to there
static const ScriptCall lesson(2, []() -> Way {
    for (auto& step : Eyes::FindAll<SubTutorial>()) if (auto target = step->entity->IsActiveInScene() ? step->GetUIPointTransform() : nullptr) {
        const auto corners = target->WorldCorners();
        return {Vector2((corners[0] + corners[2]) * 0.5f)};
    }
    return {};
});
static const ScriptCall guide(3, []() -> Way {
    auto hand = FindInScene<TaskGuideUI>();
    if (!hand || !hand->iconParent->entity->IsActiveInScene()) return {};
    return {Vector2(hand->tweenPosition->from), Vector2(hand->tweenPosition->to)};
});

// The great buttons
static const ScriptCall mainButton(4, [] { return ToButton([](const Ref<Button>& button) { return Shows(button, "skin/button_main"); }); });
static const ScriptCall button(5, [] { return ToButton([](const Ref<Button>& button) { return Shows(button, "skin/button_primary"); }); });

// A hand at a task or a building, a gift
static const ScriptCall hand(6, [] { return ToButton([](const Ref<Button>& button) {
    return button->entity->FindComponents<Image>().Any([](auto& image) { return image->sprite && image->sprite->path == "icons/hand" && image->entity->IsActiveInScene(); });
}); });
static const ScriptCall gift(7, []() -> Way {
    for (auto& site : FindAllInScene<ConstructionSite>())
        if (site->boxShow && site->boxShow->IsActiveInScene() && site->cellObject) if (auto way = ToPlace(site->cellObject->entity->Position()); !way.IsEmpty()) return way;
    return {};
});

// What is ready hangs in a bubble over its house
static const ScriptCall bubble(8, []() -> Way {
    for (auto& tip : Eyes::FindAll<CombineSceneTipsUI>()) if (tip->entity->IsActiveInScene()) if (auto point = Eyes::PointOn(tip->entity)) return {*point};
    return ToButton([](const Ref<Button>& button) { return bool(button->entity->GetComponent<StaticBubbleTipItem>()); });
});

// An arrow in the town. Of a house at the edge of the screen only the roof may show
static const ScriptCall arrow(9, []() -> Way {
    for (auto& tip : FindAllInScene<ClickTipsUI>()) if (tip->entity->IsActiveInScene()) {
        const auto building = tip->GetLinkBuilding();
        const Vector3 top = tip->entity->Position(), foot = building ? building->entity->Position() : top;
        for (float share : {0.0f, 0.5f, 0.8f}) if (auto way = ToPlace(Lerp(foot, top, share)); !way.IsEmpty()) return way;
    }
    return {};
});

// Where something missing can be had
static const ScriptCall source(10, [] { return ToButton([](const Ref<Button>& button) { return bool(button->entity->GetComponent<PropRequiredSelectItemUI>()); }); });

// Nothing is left to do in what lies over the town
static const ScriptCall wayOut(11, []() -> Way {
    if (auto way = ToButton([](const Ref<Button>& button) { return Shows(button, "skin/close"); }); !way.IsEmpty()) return way;
    if (As<AlertWindow>(Visitor::Window->TopWindow())) return ToButton([](const Ref<Button>& button) { return Shows(button, "skin/button_secondary"); });
    return ToButton([](const Ref<Button>& button) { return button->entity->FindComponents<Image>().Any([](auto& image) { return image->sprite && image->sprite->path == "icons/exit"; }); });
});
