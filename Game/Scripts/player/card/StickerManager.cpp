/*
 * Keeps the stickers of a card, their stacking order and the one that is chosen. Sibling order is
 * the stacking order, except that a chosen sticker is raised to the top and its real index waits
 * in raisedFrom. Code that reorders or removes stickers therefore deselects first, which puts the
 * raised one back. Update turns presses into a choice, and StickerController only drags the
 * sticker chosen here.
 */
#include "player/card/StickerManager.h"
#include "config/settings/GlobalSettingCfg.h"
#include "graphics/Sprite.h"
#include "input/Input.h"
#include "player/PlayerModule.h"
#include "player/card/DesignerPages.h"
#include "player/card/StickerController.h"
#include "sound/AudioKey.h"
#include "sound/AudioModule.h"
#include "tweens/ShortcutExtensions.h"
#include "ui/Canvas.h"
#include "ui/Graphic.h"
#include "ui/TopMiddleMessage.h"
#include "util/InstanceContainer.h"

DESCRIBE(StickerManager, BaseObject, stickerFrame, stickerPrefab, portraitSticker, stickerParent);

void StickerManager::UpdateStickers(const List<Ref<PlayerStickerData>>& stickers) {
    // Puts a raised sticker back before the instances are given new data and new indices.
    SelectSticker(nullptr);
    GameUtils::SetInstancesNumber(shown, stickerPrefab->entity, stickers.Count(), stickerParent);
    for (int i = 0; i < shown.Count(); ++i) {
        shown[i]->Init(*stickers[i]);
        shown[i]->entity->SiblingIndex(i);
    }
    if (stickerMode) PlayerModule->PlayerEvent->PostEvent(PlayerEventName::DisplayingStickerChanged);
}
List<Ref<StickerController>> StickerManager::AllDisplayingStickers() const {
    auto stickers = stickerParent->FindComponents<StickerController>();
    // The raised one is last among its siblings, so it is moved back to its real index. With B of
    // A, B, C chosen the siblings are A, C, B; removing B and inserting it at 1 gives A, B, C.
    if (currentSticker && stickers.Remove(currentSticker))
        stickers.Insert(std::min(raisedFrom, stickers.Count()), currentSticker);
    return stickers;
}
List<Ref<PlayerStickerData>> StickerManager::GetDisplayingStickerDatas() const {
    return AllDisplayingStickers().Select([](auto& sticker) { return sticker->GetPlayerStickerData(); });
}
Ref<StickerController> StickerManager::Find(const string& stickerId) const {
    return shown.Find([&](auto& sticker) { return sticker->stickerId == stickerId; });
}

// ---- on and off

void StickerManager::OnClickStickerViewItem(const string& stickerId) {
    // A toggle: a sticker on the card comes off, another id is added. The limit is tested only for
    // adding, and a refusal ends without sound or event.
    if (const auto sticker = Find(stickerId)) {
        SelectSticker(nullptr);
        shown.Remove(sticker);
        InstancePool::Of(stickerPrefab->entity, stickerParent).Park(sticker->entity);
    } else if (shown.Count() >= GlobalSettingCfg::Instance()->GetGlobalSettingData()->StickerMaxCount)
        return TopMiddleMessage::Show("贴纸数达到上限！");
    else AddSticker(stickerId);
    AudioModule->PlayEffect(AudioKey::Left_Flip);
    PlayerModule->PlayerEvent->PostEvent(PlayerEventName::DisplayingStickerChanged);
}
void StickerManager::AddSticker(const string& stickerId) {
    // Asked before the new instance joins the list, or its own leftover position could count as
    // taken.
    const Vector2 place = FreePlace();
    GameUtils::SetInstancesNumber(shown, stickerPrefab->entity, shown.Count() + 1, stickerParent);
    const auto sticker = shown.Last();
    PlayerStickerData data;
    data.stickerId = stickerId;
    data.pos_x = place.x;
    data.pos_y = place.y;
    sticker->Init(data);
    sticker->entity->SetLast();
    // Only the icon is animated; the scale of the sticker itself is what gets saved.
    ShortcutExtensions::TweenScale(sticker->stickerIcon->entity, 0.2f, 1.3f, 1);
    SelectSticker(sticker);
}
/// Beside the friend's face, and not on another sticker.
Vector2 StickerManager::FreePlace() const {
    static constexpr float Room = 90;
    static constexpr Vector2 places[]{{300, 130}, {-300, 130}, {300, 10}, {-300, 10}, {300, -110}, {-300, -110}, {300, -220},
        {-300, -220}, {190, 220}, {-190, 220}, {65, 230}, {-65, 230}};
    // The first place with no sticker closer than Room wins. One at (280, 100) is about 36 from
    // (300, 130), so the next goes to (-300, 130). If all are taken it lands in the middle.
    for (auto& place : places)
        if (!shown.Any([&](auto& other) { return glm::distance(Vector2(other->entity->localPosition), place) < Room; }))
            return place;
    return Vector2(0);
}

// ---- the chosen one

void StickerManager::SelectSticker(const Ref<StickerController>& sticker) {
    if (!stickerMode || sticker == currentSticker) return;
    // The old one goes back before the new one's index is read. With A of A, B, C raised, B stands
    // at 0; only after A has returned is its real index 1 recorded.
    if (raised) raised->SiblingIndex(raisedFrom);
    currentSticker = sticker;
    raised = sticker && !sticker->isPortrait ? Ref<Entity>(sticker->entity) : nullptr;
    if (raised) {
        raisedFrom = raised->SiblingIndex();
        raised->SetLast();
    }
    stickerFrame->OnSelected(sticker);
    PlayerModule->PlayerEvent->PostEvent(PlayerEventName::OnSelectSticker, sticker ? sticker->stickerId : string());
}
void StickerManager::UpdateStickersSorting(const List<string>& stickerIds) {
    const auto chosen = currentSticker;
    // Without this the raised sticker would later return to its index from before the sorting.
    // Choosing it again below records the new one.
    SelectSticker(nullptr);
    for (int i = 0; i < stickerIds.Count(); ++i)
        if (const auto sticker = Find(stickerIds[i])) sticker->entity->SiblingIndex(i);
    SelectSticker(chosen);
    PlayerModule->PlayerEvent->PostEvent(PlayerEventName::DisplayingStickerChanged);
}

/// A press on one chooses it, a press beside it ends that. Frame and list have their own ways.
void StickerManager::Update() {
    auto& touches = Input::Touches();
    if (!stickerMode || (!Input::MouseWentDown(0) && (touches.IsEmpty() || touches[0].phase != TouchPhase::Began))) return;
    const auto hit = UIRaycast::First(touches.IsEmpty() ? Input::MousePosition() : touches[0].position).object;
    // Otherwise a press on the delete button or the corner would drop the very sticker it is meant
    // for.
    if (hit && (hit->FindComponentAbove<StickerFrame>() || hit->FindComponentAbove<PlayerStickerDisplayView>())) return;
    SelectSticker(hit ? hit->GetComponent<StickerController>() : nullptr);
}
