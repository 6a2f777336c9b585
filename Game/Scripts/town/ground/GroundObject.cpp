/*
 * Places a picture on its map cell, keeps a list of pictures by channel, and lights arrows towards
 * neighbours of the same ground. SetTexture and the clearing methods end in NotifyChunkUpdate,
 * which hands the object to GroundChunkManager. UpdateShow copies the main entry onto the picture
 * entity and then raises OnUpdateShowTips, to which the tips object listens. Both types compare
 * showGroundId with outside state, and both show nothing while there is no map.
 */
#include "town/ground/GroundObject.h"
#include "graphics/Renderer.h"
#include "graphics/Sprite.h"
#include "town/build/BuildEvents.h"
#include "town/build/InputControlModule.h"
#include "town/grid/CellLayout.h"
#include "town/ground/GroundChunkManager.h"
#include "town/ground/GroundObjectMap.h"
#include "town/ground/GroundTextureInfo.h"
#include "town/map/SceneBuildModule.h"

DESCRIBE(GroundObject, BaseObject, point, showGroundId, picture, (textureChannels));
DESCRIBE(GroundObjectTips, BaseObject, groundObject, tipsObject, up, down, left, right);

void GroundObject::OnStart() {
    BaseObject::OnStart();
    // Half a cell is added to reach the middle: point (3, 2) asks for (3.5, 2.5).
    entity->localPosition = SceneBuildModule->GetCellLayout(BuildingType::GroundObject)
                                ->GetPositionLocal(float(point.x) + 0.5f, float(point.y) + 0.5f);
    NotifyChunkUpdate();
}
bool GroundObject::HasLinkPoint(Point2D cell) const {
    const auto ground = SceneBuildModule->GroundMap();
    return ground && ground->GetShowGroundId(cell) == showGroundId;
}
void GroundObject::UpdateShow() {
    const auto main = GetTextureInfo(GroundTextureChannels::MainTex);
    picture->SetActive(main && main->IsValid() && HasLinkPoint(point));
    if (main) {
        picture->GetComponent<SpriteRenderer>()->sprite = main->sprite;
        picture->localScale = Vector3(main->uvScale, 1);
        picture->localPosition = Vector3(main->uvOffset, 0);
    }
    OnUpdateShowTips();
}

// ---- its own pictures

void GroundObject::SetTexture(const string& channel, const Ref<Sprite>& sprite, Vector2 uvScale, Vector2 uvOffset) {
    SetTextureData(channel, sprite, uvScale, uvOffset);
    NotifyChunkUpdate();
}
void GroundObject::SetTextureData(const string& channel, const Ref<Sprite>& sprite, Vector2 uvScale, Vector2 uvOffset) {
    if (!GroundTextureChannels::IsValidChannel(channel)) return LogError("GroundObject: 无效的贴图通道 '{0}'", channel);
    const auto made = New<GroundTextureInfo>(channel, sprite, uvScale == Vector2(0) ? Vector2(1) : uvScale, uvOffset);
    // A channel has at most one entry, as GetTextureInfo returns the first it finds. The old entry
    // is replaced, not changed, so a Ref taken earlier still holds the old values.
    for (auto& known : textureChannels)
        if (known->channel == channel) {
            known = made;
            return;
        }
    textureChannels.Add(made);
}
/// The main one is at first what the template shows.
Ref<GroundTextureInfo> GroundObject::GetTextureInfo(const string& channel) {
    const auto known = textureChannels.Find([&](auto& one) { return one->channel == channel; });
    if (known || channel != GroundTextureChannels::MainTex) return known;
    // Asking for the main channel before one was set stores the renderer's sprite as an entry with
    // scale 1 and offset 0. Later calls find that entry and no longer look at the renderer.
    const auto shown = picture->GetComponent<SpriteRenderer>();
    return shown->sprite ? textureChannels.Add(New<GroundTextureInfo>(channel, shown->sprite)) : nullptr;
}
Ref<Sprite> GroundObject::GetTexture(const string& channel) {
    const auto info = GetTextureInfo(channel);
    return info ? info->sprite : nullptr;
}
void GroundObject::ClearTexture(const string& channel) {
    textureChannels.RemoveWhere([&](auto& one) { return one->channel == channel; });
    // The renderer must lose its sprite too, or GetTextureInfo would read it from there and bring
    // the cleared picture back.
    if (channel == GroundTextureChannels::MainTex) picture->GetComponent<SpriteRenderer>()->sprite = nullptr;
    NotifyChunkUpdate();
}
void GroundObject::ClearAllTextures() {
    textureChannels.Clear();
    // The list is already empty; this call is for the renderer's sprite and the one notification.
    ClearTexture(GroundTextureChannels::MainTex);
}
void GroundObject::NotifyChunkUpdate() { GroundChunkManager::Instance()->NotifyGroundObjectUpdate(this); }

// ---- where its ground goes on

void GroundObjectTips::OnEnable() {
    BaseObject::OnEnable();
    Listen(groundObject->OnUpdateShowTips, {this, &GroundObjectTips::UpdateShow});
    Listen(InputControlModule->InputControlEvent, InputControlEventName::ChangedUseingGroundId,
        {this, &GroundObjectTips::UpdateShow});
    UpdateShow();
}
void GroundObjectTips::UpdateShow() {
    const auto ground = SceneBuildModule->GroundMap();
    tipsObject->SetActive(ground && InputControlModule->GetUseingGroundId() == groundObject->showGroundId);
    // Inactive covers the case of no map, so ground can be used below without a check.
    if (!tipsObject->IsActive()) return;
    for (auto& [arrow, side] :
        std::initializer_list<std::pair<Ref<Entity>, Point2D>>{{up, {0, 1}}, {down, {0, -1}}, {left, {-1, 0}}, {right, {1, 0}}}) {
        const auto next = ground->GetGroundObjectSaveDataByPoint(groundObject->point + side);
        arrow->SetActive(next && next->id == groundObject->showGroundId);
    }
}
