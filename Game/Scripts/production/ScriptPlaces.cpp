// What scripted play finds in the panels of fields and workshops: drag recipe 1101 to cell 41,36
#include "production/views/CombineViewUI.h"
#include "production/views/ProduceDrawSelectUI.h"
#include "production/views/ShipPropTipsUI.h"
#include "script/Eyes.h"
#include "script/Script.h"
#include "ui/RectTransform.h"

static optional<Vector2> Middle(const Ref<Component>& item) {
    const auto corners = item->entity->rect->WorldCorners();
    return RectTool::ToScreen((corners[0] + corners[2]) * 0.5f, Canvas::Of(item->entity)->Root()->EventCamera());
}

static const ScriptPlace recipe("recipe", [](const string& combineId, bool) -> optional<Vector2> {
    for (auto& item : Eyes::FindAll<BaseProduceDrawSelectItemUI>())
        if (item->entity->IsActiveInScene() && item->GetIData<ProduceDrawSelectData>() && item->CombineId() == combineId)
            return Middle(item);
    return {};
});

/// A place where goods are made, counted from the left, or the first with a finished good:
/// drag recipe 1301 to slot 1 to slot 3, tap slot done
static const ScriptPlace slot("slot", [](const string& which, bool) -> optional<Vector2> {
    auto slots = Eyes::FindAll<SequenceSelectItemUI>().Where(
        [](auto& item) { return item->entity->IsActiveInScene() && item->template GetIData<SequenceSelectData>(); });
    slots.SortCompare([](auto& a, auto& b) { return a->entity->Position().x < b->entity->Position().x ? -1 : 1; });
    if (which == "done") slots.RemoveWhere([](auto& item) { return !item->template GetIData<SequenceSelectData>()->isComplete; });
    const int place = which == "done" ? 0 : ParseNumber<int>(which).value_or(0) - 1;
    if (place < 0 || place >= slots.Count()) return {};
    return Middle(slots[place]);
});

/// What a ship in the harbour wants, or the friend who has brought it: tap cargo 1301
static const ScriptPlace cargo("cargo", [](const string& itemId, bool) -> optional<Vector2> {
    for (auto& tip : Eyes::FindAll<ShipPropTipsItemUI>())
        if (tip->itemId == itemId && (tip->showChild->IsActiveInScene() || tip->friendHelpInfo->entity->IsActiveInScene()))
            return Middle(tip);
    return {};
});
