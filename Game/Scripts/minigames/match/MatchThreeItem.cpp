/*
 * Shows the pieces, moves them and turns touches into presses, clicks and draws. An item's index
 * is where it belongs; its motion is only an offset from there that shrinks to nothing, so a piece
 * always lands exactly. The creator keeps the items by the id of their piece. It must load the
 * pictures and make the pool before it creates the first item, and it forgets the pressed piece as
 * soon as that falls or goes.
 */
#include "minigames/match/MatchThreeItem.h"
#include "config/minigames/ExpeditionCfg.h"
#include "graphics/Sprite.h"
#include "minigames/MiniGameModule.h"
#include "minigames/match/MatchThreeRound.h"
#include "pools/EngineObjectPool.h"
#include "tweens/Tweeners.h"
#include "ui/Canvas.h"
#include "ui/Graphic.h"

DESCRIBE(MatchThreeItem, BaseObject, imageShow, imageEdgeBg, imageEdge, edge, Select, DropDownTweenPosition, group);
DESCRIBE(MatchThreeItemCreator, BaseObject, itemParent, itemUI);

constexpr float ExchangeTime = 0.2f, Gravity = 8000;    // seconds; units a second each second

void MatchThreeItem::InitItemData(const MatchThreeGridData& piece, const MatchThreeItemCreator& looks) {
    index = piece.index;
    // Ends whatever motion the item had in its last use. With no duration the missing function is
    // never called.
    Move({}, 0, nullptr);
    SetSelect(false);
    ChangType(piece.gridType, looks);
    Place();
}
void MatchThreeItem::ChangType(MatchThreeGridType type, const MatchThreeItemCreator& looks) {
    gridType = type;
    const bool isFriend = IsMatchThreeType(type);
    edge->SetActive(!IsBarrier(type));
    imageEdgeBg->color = looks.GetEdgeColor(type);
    imageEdge->color = imageEdgeBg->color * 1.2f;
    imageShow->sprite = looks.GetImageShow(type);
    imageShow->Rectangle()->Place({.anchoredPosition = {0, isFriend ? 5 : 0}, .sizeDelta = Vector2(isFriend ? 100 : 110)});
}

void MatchThreeItem::MoveToItem(MatchIndex to, bool matchSucceed) {
    // There and back in 0.4 seconds: the cosine gives 0 at the start, 1 halfway and 0 at the end.
    // The index does not change.
    if (!matchSucceed)
        return Move(PlaceOf(to) - PlaceOf(index), 2 * ExchangeTime,
            [](float t) { return (1 - std::cos(t * 2 * std::numbers::pi_v<float>)) / 2; });
    const Vector2 from(entity->localPosition);
    // The piece belongs to the new cell at once, while it is still seen sliding there from the old
    // one.
    index = to;
    Move(from - PlaceOf(to), ExchangeTime, [](float t) { return 1 - t * t * (3 - 2 * t); });
}
void MatchThreeItem::StartMoving(const MatchThreeGridData& piece, bool isNew) {
    // A new piece starts one cell above its entrance, a known one from wherever it is seen now.
    const Vector2 from = isNew ? PlaceOf(piece.from) + Vector2(0, Cell) : Vector2(entity->localPosition);
    const Vector2 way = from - PlaceOf(piece.index);
    index = piece.index;
    // The time of a fall from rest: 400 units take about 0.32 seconds, and 100 take half of that.
    Move(way, std::sqrt(2 * glm::length(way) / Gravity), [](float t) { return 1 - t * t; }, piece.moveDownDelay);
    // Set after Move, which clears these marks.
    isFalling = true;
    isNewItem = isNew;
    Place();
}
void MatchThreeItem::PointTween() { DropDownTweenPosition->Replay(true); }
void MatchThreeItem::PlayMoveTip(Vector2 direction) {
    // One and a half swings within a second, each smaller than the last.
    Move(direction * 12.0f, 1, [](float t) { return std::sin(t * 3 * std::numbers::pi_v<float>) * (1 - t); });
    isTip = true;
}

void MatchThreeItem::Move(Vector2 offset, float seconds, Way way, float delay) {
    away = offset;
    duration = seconds;
    left = way;
    // A delay is a negative age; until it reaches 0 the piece waits at its start.
    age = -delay;
    isFalling = isNewItem = isTip = false;
    group->alpha = 1;
}
void MatchThreeItem::Update() {
    if (age >= duration) return;
    age += Frame::deltaTime;
    Place();
    // Comes once, on landing; swaps and tips end without it.
    if (age >= duration && isFalling) PointTween();
}
void MatchThreeItem::Place() {
    const float rest = age < duration ? left(std::max(age / duration, 0.0f)) : 0;
    entity->localPosition = Vector3(PlaceOf(index) + away * rest, 0);
    // A new piece fades in with the way it has gone and is fully seen after one cell.
    if (isNewItem) group->alpha = Clamp01(glm::length(away) * (1 - rest) / Cell);
}

// ---- all of them

Color MatchThreeItemCreator::GetEdgeColor(MatchThreeGridType type) {
    static constexpr Color Friends[4]{{91 / 255.0f, 172 / 255.0f, 247 / 255.0f}, {112 / 255.0f, 193 / 255.0f, 25 / 255.0f},
        {241 / 255.0f, 213 / 255.0f, 61 / 255.0f}, {254 / 255.0f, 106 / 255.0f, 83 / 255.0f}};
    return IsMatchThreeType(type) ? Friends[int(type) - 1] : Color(1, 174 / 255.0f, 66 / 255.0f);
}

void MatchThreeItemCreator::LoadPictures() {
    // The order is that of MatchThreeGridType, beginning with an empty place for OutRange. A
    // missing friend also gets an empty place, or every later picture would move up by one.
    pictures = {nullptr};
    const auto& team = MiniGameModule->GetMatchThreeAnimalList();
    for (int i = 0; i < 4; i++) pictures.Add(i < team.Count() ? MiniGameModule->LoadUIIcon(team[i]) : nullptr);
    static constexpr const char* Barriers[]{"ice", "sand", "hedge", "vine"};
    const string barrier = Barriers[int(MiniGameModule->LevelVO()->BarrierType)];
    for (auto& name : List<string>{barrier, barrier + "_b", "rock", "bag", "map", "medicine", "rainbow_pearl", "clear_column",
             "clear_row", "bomb", "bounce"})
        pictures.Add(Load<Sprite>("match/" + name));
}

void MatchThreeItemCreator::CreateInitItem(const MatchThreeRound& round) {
    // Has to come first, since each new item asks for its picture at once.
    LoadPictures();
    matchItemPool = New<SceneObjectPool>(itemUI, itemParent);
    for (auto& piece : round.GetDataToList())
        if (piece.id) CreateItem(piece);
}
Ref<MatchThreeItem> MatchThreeItemCreator::CreateItem(const MatchThreeGridData& piece) {
    auto item = matchItemPool->Spawn()->GetComponent<MatchThreeItem>();
    item->InitItemData(piece, *this);
    return itemDic[piece.id] = item;
}
void MatchThreeItemCreator::Fall(const MatchThreeGridData& piece) {
    const auto known = itemDic.Get(piece.id);
    // Otherwise the finger could still draw a piece that is no longer under it.
    if (known == currentItem) currentItem = nullptr;    // it has slipped away from under the finger
    (known ? known : CreateItem(piece))->StartMoving(piece, !known);
}
void MatchThreeItemCreator::ReleadeItem(int id) {
    // The id must be one that is shown, as the item is used without a test.
    const auto item = itemDic.Get(id);
    if (item == currentItem) currentItem = nullptr;
    item->entity->SetActive(false);
    itemDic.Remove(id);
}
Ref<MatchThreeItem> MatchThreeItemCreator::GetMatchThreeItem(MatchIndex index) const {
    // Goes by where pieces belong, not by where they are seen. Cells without a piece give null,
    // and so do those beyond the edge.
    for (auto& [id, item] : itemDic)
        if (item->index == index) return item;
    return nullptr;
}
bool MatchThreeItemCreator::isMoveEnd() const {
    for (auto& [id, item] : itemDic)
        if (item->IsMoving()) return false;
    return true;
}

// ---- the finger

void MatchThreeItemCreator::OnPointerDown(Ref<PointerEvent> event) {
    const auto point = RectTool::ToLocal(entity->rect, event->position);
    // Outside the plane, 99 leads to row -95 and column 103, where no piece is.
    const Vector2 cell = point ? *point / MatchThreeItem::Cell : Vector2(99);
    // A second finger takes over here, and from then on clicks and draws of the first are ignored.
    finger = event->pointerId;
    currentItem = GetMatchThreeItem({4 - RoundToInt(cell.y), 4 + RoundToInt(cell.x)});
    if (currentItem) onDown(currentItem);
}
void MatchThreeItemCreator::OnPointerClick(Ref<PointerEvent> event) {
    if (event->pointerId != finger) return;
    // The press is used up before the call. After a draw nothing is left, so the release is not
    // taken for a click.
    if (auto item = std::exchange(currentItem, nullptr)) onClick(item);
}
void MatchThreeItemCreator::OnDrag(Ref<PointerEvent> event) {
    const Vector2 way = event->position - event->pressPosition;
    if (!currentItem || event->pointerId != finger || glm::length(way) <= 2 * EventSystem::DragThreshold()) return;
    auto index = currentItem->index;
    // The longer side decides, and equal ones count as up or down. Up on the screen is a smaller
    // row.
    if (std::abs(way.x) > std::abs(way.y)) index.indexY += way.x > 0 ? 1 : -1;
    else index.indexX += way.y > 0 ? -1 : 1;
    // Drawing off the board uses the press up as well, though nothing is called.
    const auto item = std::exchange(currentItem, nullptr);
    if (auto neighbour = GetMatchThreeItem(index)) onDrag(item, neighbour);
}
