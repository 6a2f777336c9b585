#include "resources/Checker.h"
#include "ui/Controls.h"
#include "ui/lists/ScrollSelectUIAT.h"

/// What a list needs of its template. Without it nothing would be shown, or nothing could be touched.
static void CheckLists(const Ref<Entity>& root, TemplateReport& report) {
    for (auto& list : root->FindComponents<GameSelectUI>(true)) {
        const Ref<Entity> at = list->entity;
        auto& container = list->selectButtonUiContainer;
        if (!container.parent) { report(at, "a list needs an object parent, where its entries stand"); continue; }
        if (!container.pattern) {
            if (!container.parent->FindComponent<SelectItemUI>(true)) report(at, "a list needs an entry called template in <proto>, or entries below its parent");
        } else if (!container.pattern->FindComponent<SelectItemUI>(true)) report(container.pattern, "an entry of a list needs a component that shows it");
        else if (!container.pattern->IsActive()) report(container.pattern, "copies of a hidden entry stay hidden");
        else if (container.pattern->IsBelow(root.Get())) report(container.pattern, "the template of the entries belongs into <proto>: here it would be seen itself");

        auto typed = As<BaseGameSelectUIAT>(list);
        if (!typed) continue;
        auto scroll = container.parent->FindComponentAbove<ScrollView>(true);
        if (typed->InfiniteScroll) {
            if (!scroll) report(at, "an endless list needs a scroll view around its parent");
            if (!container.parent->GetComponent<Layout>()) report(container.parent, "an endless list reads its cells from a layout here");
        }
        auto scrolling = As<BaseScrollSelectUIAT>(list);
        if (scrolling && !scroll && !scrolling->scrollbar) report(at, "a scrolling list needs a scroll view around its parent");
        if (scrolling && scrolling->useMaskVisibility && !container.parent->FindComponentAbove<Mask>(true)) report(at, "a scrolling list needs a mask around its parent");
    }
    for (auto& item : root->FindComponents<SelectItemUI>(true)) {
        if (item->buttonUI && !item->buttonUI->TargetImage()) report(item->entity, "the button of an entry needs a picture: it is what hears the touches");
        else if (item->buttonUI && item->buttonUI->TargetImage()->entity != item->buttonUI->entity) report(item->entity, "the button of an entry and its picture are one object, or the picture takes the taps");
    }
}
static const TemplateCheck lists(&CheckLists);
