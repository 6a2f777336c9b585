/*
 * Looks through a template for lists and entries that could not be shown, scrolled or touched, and
 * reports each with the object it concerns. The check is registered by the static object at the
 * end. It goes over the lists first, handing the entry pattern of those in a scrolling view on to
 * a recursive check of drags, and then over the entries by themselves.
 */
#include "resources/Checker.h"
#include "ui/Controls.h"
#include "ui/lists/BaseDragPlaySelectItemUI.h"
#include "ui/lists/ScrollSelectUIAT.h"

/// Whoever lays a finger on an entry, or on one of a list in it, draws the list from there; unless the entry itself is
/// what he draws.
static void CheckDrags(const Ref<Entity>& pattern, TemplateReport& report) {
    // Entries without a button are passed over, as are those that are dragged themselves.
    for (auto& item : pattern->FindComponents<SelectItemUI>(true))
        if (item->buttonUI && !item->needDragScrollRect && !As<BaseDragPlaySelectItemUI>(item))
            report(item->entity, "the list around this entry can't be scrolled by it: it needs needDragScrollRect");
    // A list inside the entry keeps its own pattern, so the check goes down into that as well,
    // however deep lists are nested.
    for (auto& inner : pattern->FindComponents<GameSelectUI>(true))
        if (auto& entry = inner->selectButtonUiContainer.pattern) CheckDrags(entry, report);
}

/// What a list needs of its template. Without it nothing would be shown, or nothing could be touched.
static void CheckLists(const Ref<Entity>& root, TemplateReport& report) {
    for (auto& list : root->FindComponents<GameSelectUI>(true)) {
        const Ref<Entity> at = list->entity;
        auto& container = list->selectButtonUiContainer;
        if (!container.parent) {
            report(at, "a list needs an object parent, where its entries stand");
            // All the checks that follow read the parent, so without one only this is reported for
            // the list.
            continue;
        }
        // One chain, so a pattern gets one report at most. Without a pattern, entries already
        // standing below the parent will do.
        if (!container.pattern) {
            if (!container.parent->FindComponent<SelectItemUI>(true))
                report(at, "a list needs an entry called template in <proto>, or entries below its parent");
        } else if (!container.pattern->FindComponent<SelectItemUI>(true))
            report(container.pattern, "an entry of a list needs a component that shows it");
        else if (!container.pattern->IsActive()) report(container.pattern, "copies of a hidden entry stay hidden");
        else if (container.pattern->IsBelow(root.Get()))
            report(container.pattern, "the template of the entries belongs into <proto>: here it would be seen itself");

        // Only a view that moves in some direction makes drags matter; in a fixed one an entry may
        // keep them.
        auto scroll = container.parent->FindComponentAbove<ScrollView>(true);
        if (scroll && container.pattern && (scroll->vertical || scroll->horizontal)) CheckDrags(container.pattern, report);
        auto typed = As<BaseGameSelectUIAT>(list);
        if (!typed) continue;
        if (typed->InfiniteScroll) {
            if (!scroll) report(at, "an endless list needs a scroll view around its parent");
            if (!container.parent->GetComponent<Layout>())
                report(container.parent, "an endless list reads its cells from a layout here");
        }
        auto scrolling = As<BaseScrollSelectUIAT>(list);
        // A scrollbar is enough here, because the list can also find its view upwards from the
        // bar.
        if (scrolling && !scroll && !scrolling->scrollbar) report(at, "a scrolling list needs a scroll view around its parent");
        if (scrolling && scrolling->useMaskVisibility && !container.parent->FindComponentAbove<Mask>(true))
            report(at, "a scrolling list needs a mask around its parent");
    }
    // Covers entries anywhere below the root, whether or not they belong to a list.
    for (auto& item : root->FindComponents<SelectItemUI>(true)) {
        if (item->buttonUI && !item->buttonUI->TargetImage())
            report(item->entity, "the button of an entry needs a picture: it is what hears the touches");
        else if (item->buttonUI && item->buttonUI->TargetImage()->entity != item->buttonUI->entity)
            report(item->entity, "the button of an entry and its picture are one object, or the picture takes the taps");
    }
}
static const TemplateCheck lists(&CheckLists);
