/*
 * Builds a board from a flat list of cell types and lets a finger draw one line over it. UpdateCfg
 * creates the cells, which finds the lit one that starts the line; after that Step adds a cell to
 * currentItems or cuts the list back. Each accepted change ends in Redraw, which draws the strokes
 * anew and tells the listener of onChanged.
 */
#include "minigames/lamps/GameF0A.h"
#include "ui/layout/DrawLine.h"

DESCRIBE(GameF0ACfg, void, itemTypes, columns);
DESCRIBE(StateF0A, BaseObject, child, itemType, bg, lightItem);
DESCRIBE(ItemListF0A, BaseInstanceList, (itemTypes));
DESCRIBE(GameF0A, BaseObject, (cfgs), drawLine, itemList, dragArea, gameIndex);
DESCRIBE(DragAreaF0A, VokDragArea, game);

using Type = StateF0AItemType;

void StateF0A::ChangeType(Type type) {
    itemType = type;
    bg->SetActive(type != Type::disable);
    lightItem->SetActive(type == Type::full);
}

void ItemListF0A::ReadyCreat() {
    headItem = nullptr;
    index = emptyCount = 0;
}
void ItemListF0A::IsCreated(const Ref<Entity>& cell, int column, int row) {
    auto item = cell->GetComponent<StateF0A>();
    item->child->name = Format("{0}_{1}({2})", column, row, index);
    item->currentIndex = {column, row};
    // The running index picks the type, not column and row, so cells must be created in the order
    // of the list. Those beyond its end keep the type they have.
    if (index < itemTypes.Count()) {
        const Type type = itemTypes[index];
        emptyCount += type != Type::disable;
        // With several full cells the last one becomes the head.
        if (type == Type::full) headItem = item;
        item->ChangeType(type);
    }
    ++index;
}

void GameF0A::OnStart() {
    BaseObject::OnStart();
    UpdateCfg();
}
void GameF0A::UpdateCfg(const GameF0ACfg& layout) {
    currentItems.Clear();
    itemList->itemTypes = layout.itemTypes;
    if (layout.columns > 0) {
        itemList->hCount = layout.columns;
        // An incomplete last row is dropped: 14 types in 4 columns give 3 rows.
        itemList->vCount = layout.itemTypes.Count() / layout.columns;
    }
    itemList->ReCreat();
    // The head is known only after ReCreat. A board without one leaves the line empty, and Step
    // then ignores every touch.
    if (itemList->HeadItem()) currentItems.Add(itemList->HeadItem());
    Redraw();
}

void GameF0A::Step(Vector3 world) {
    if (currentItems.IsEmpty()) return;
    auto item = itemList->GetSelctItem(itemList->GetIndexByPosition(world));
    if (!item) return;
    if (currentItems.Contains(item)) return CutBackTo(item);
    // Only direct neighbours pass: from (2,1) to (3,1) gives 1 + 0, a diagonal gives 1 + 1 and is
    // refused.
    const Vector2 way = glm::abs(item->currentIndex - currentItems.Last()->currentIndex);
    if (way.x + way.y != 1 || item->itemType != Type::empty) return;
    item->ChangeType(Type::full);
    currentItems.Add(item);
    Redraw();
}
void GameF0A::CutBackTo(const Ref<StateF0A>& item) {
    if (currentItems.Last() == item) return;
    // Ends before the list is empty, because Step has checked that the item is in it.
    while (currentItems.Last() != item) {
        currentItems.Last()->ChangeType(Type::empty);
        currentItems.RemoveAt(currentItems.Count() - 1);
    }
    Redraw();
}
void GameF0A::Redraw() {
    const auto place = [this](int i) {
        const Vector3 world = currentItems[i]->child->Position();
        return drawLine->useWorldSpace ? world : drawLine->parent->ToLocal(world);
    };
    drawLine->Clean();
    for (int i = 1; i < currentItems.Count(); ++i) drawLine->DrawLineBy({place(i - 1), place(i), {1, 1, 1, 1}});
    onChanged();
}

/// Also what lies between two places of a quick finger.
void DragAreaF0A::OnDragMoveHandle(Vector2 finger, Vector2 delta) {
    // Oldest point first, so the line grows in the order of the movement: at x = 100 after a move
    // of 40 it asks at 70, 80, 90 and 100.
    for (const float back : {0.75f, 0.5f, 0.25f, 0.0f}) game->DragMove(Inside(finger - delta * back));
}
Vector3 DragAreaF0A::Inside(Vector2 finger) const {
    Vector3 place = ExchangePosition(finger);
    RestricInRect(place);
    return place;
}
