/*
 * Lets the player try on an avatar and a frame, and wear them once he confirms. Open starts with
 * what is worn now, and each pick changes only the current ids and runs Show again, which refills
 * both lists, the preview and the buttons. OnClickUse starts Use, which sends the avatar and then
 * the frame, announces the change and shows the result.
 */
#include "player/profile/AvatarSelectWindow.h"
#include "animals/AnimalModule.h"
#include "config/progress/AvatarFrameCfg.h"
#include "config/progress/PlayerInfoCfg.h"
#include "graphics/Sprite.h"
#include "modules/BaseModule.h"
#include "online/TellSilence.h"
#include "player/PlayerDiskData.h"
#include "player/PlayerModule.h"
#include "player/ProfileWidgets.h"
#include "player/card/LookSelectUI.h"
#include "ui/lists/TabPages.h"

DESCRIBE(
    AvatarSelectControl, BaseObject, tagSelectUI, selectUI, selectFrameUI, useButton, useingButton, avatarHeadUI, OnClickUse);

void AvatarSelectControl::Open() {
    currentAvatarId = PlayerModule->GetPlayerAvatarId();
    currentFrameId = PlayerModule->GetPlayerAvatarFrameId();
    tagSelectUI->OpenFirst();
    Show();
}
void AvatarSelectControl::Show() {
    const string usedAvatar = PlayerModule->GetPlayerAvatarId(), usedFrame = PlayerModule->GetPlayerAvatarFrameId();
    // Rows without a linked unit are left out, since the lock below is decided by that unit's id.
    selectUI->OpenEach(TumbroAvatarCfg::Instance()->ConfigList().Where([](auto& row) { return !row->LinkSceneUnitId.empty(); }),
        [&](auto& row, auto& cell) {
        cell->id = row->AvatarId;
        cell->picture = row->GetAvatarImage();
        cell->source = PlayerInfoItemSourceType::Avatar;
        cell->isLocked = !AnimalModule->CheckIsUnlockAnimal(row->LinkSceneUnitId);
        cell->isUsed = row->AvatarId == usedAvatar;
        cell->isPicked = row->AvatarId == currentAvatarId;
        cell->onPick = {Weak(this), [this](string id) {
            currentAvatarId = id;
            Show();
        }};
    });
    selectFrameUI->OpenEach(AvatarFrameCfg::Instance()->ConfigList(), [&](auto& row, auto& cell) {
        cell->id = row->FrameId;
        cell->picture = row->GetFrameImage();
        cell->source = PlayerInfoItemSourceType::AvatarFrame;
        cell->isLocked = !PlayerModule->HasAvatarFrame(row->FrameId);
        cell->isUsed = row->FrameId == usedFrame;
        cell->isPicked = row->FrameId == currentFrameId;
        cell->onPick = {Weak(this), [this](string id) {
            currentFrameId = id;
            Show();
        }};
    });
    avatarHeadUI->SetAvatar(currentAvatarId);
    avatarHeadUI->SetAvatarFrame(currentFrameId);
    // Both must match: with the worn avatar but another frame picked, the use button still shows.
    const bool isUsed = currentAvatarId == usedAvatar && currentFrameId == usedFrame;
    useButton->SetActive(!isUsed);
    useingButton->SetActive(isUsed);
}
void AvatarSelectControl::OnClickUse() {
    // A second press is ignored until the first request has ended.
    if (busy.IsDone()) busy = TellSilence(Use());
}
Task<> AvatarSelectControl::Use() {
    const string frame = currentFrameId;    // he may look at another one meanwhile
    const auto player = BaseModule::PlayerDiskData();
    // The avatar goes first; if that throws, the frame is not sent and nothing is announced.
    co_await PlayerModule->SetPlayerAvatarId(currentAvatarId);
    if (BaseModule::PlayerDiskData() != player) co_return;    // somebody else has signed in: he keeps his own
    co_await PlayerModule->SetPlayerAvatarFrameId(frame);
    PlayerModule->OnPlayerAvatarChanged();
    // Reads the worn ids afresh but keeps the current picks, so a choice made during the wait is
    // not lost.
    Show();
}
