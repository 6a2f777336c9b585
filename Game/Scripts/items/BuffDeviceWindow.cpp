/*
 * Shows the lab's charms with their costs and, beside them, the places where they burn. The charm
 * list is built when the window is enabled, and its rows then follow OnBuffChanged by themselves.
 * The places do not, so UpdateSlots builds them anew when a buff changes or a place is unlocked.
 * Taps go to BuffModule, and the answer comes back as such an event.
 */
#include "items/BuffDeviceWindow.h"
#include "config/items/BuffInstituteCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "graphics/Sprite.h"
#include "items/BuffModule.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "progress/TimeModule.h"
#include "ui/Controls.h"
#include "util/FloatEx.h"

DESCRIBE(BuffResearchInfoNeedItemSelectItemUI, SelectItemUI);
DESCRIBE(BuffResearchInfoNeedItemSelectUI, BaseGameSelectUIAT);
DESCRIBE(BuffResearchItemSelectItemUI, SelectItemUI, buffDescriptionLabel, durationLabel, buffResearchInfoNeedItemSelectUI,
    clickableBtn, unclickableBtn, OnClickAddBuff);
DESCRIBE(BuffResearchItemSelectUI, BaseGameSelectUIAT);
DESCRIBE(BuffResearchSlotSelectItemUI, SelectItemUI, bg, bgLockColor, bgUnlockColor, lockPanel, runningPanel, idlePanel,
    unlockBtn, lockNeedLevelLabel, buffNameLabel, buffDescriptionLael, buffRemainTimeLabel, ClickAddSlot);
DESCRIBE(BuffResearchSlotSelectUI, BaseGameSelectUIAT);
DESCRIBE(BuffDeviceUIControl, BaseObject, buffResearchItemSelectUI, slotSelectUI);

// ---- charms

void BuffResearchInfoNeedItemSelectItemUI::OnLoadData() {
    const auto need = GetIData<BuffResearchInfoNeedItemSelectData>()->needItem;
    SetData(need->GetIcon(), need->Count);
}

void BuffResearchItemSelectItemUI::OnEnable() {
    SelectItemUI::OnEnable();
    Listen(BuffModule->BuffEventCenter, BuffEventName::OnBuffChanged, {this, &BuffResearchItemSelectItemUI::ShowState});
    // A new row can be enabled before it has data; OnLoadData then calls ShowState itself. A row
    // that is enabled again catches up here on what it missed while it was off.
    if (Idata) ShowState();
}
void BuffResearchItemSelectItemUI::OnLoadData() {
    const string id = GetIData<BuffResearchItemSelectData>()->buffId;
    const auto buff = BuffModule->GetBuffVO(id);
    SetData(buff->BuffName, buff->GetIcon());
    buffDescriptionLabel->ChangeText(buff->Description);
    durationLabel->ChangeText(FloatEx::ShortTime(float(buff->Duration_S())));
    // Each row holds a small list of its own, filled with all that this charm costs.
    buffResearchInfoNeedItemSelectUI->OpenEach(BuffResearchLabCfg::Instance()->GetData(id)->NeedItems,
        [](const Ref<ItemCount>& need, const Ref<BuffResearchInfoNeedItemSelectData>& entry) { entry->needItem = need; });
    ShowState();
}
bool BuffResearchItemSelectItemUI::IsRunning() const {
    const string id = GetIData<BuffResearchItemSelectData>()->buffId;
    // A charm counts as running when it is among the active temporary buffs, which is not read
    // from the places beside it.
    return BuffModule->GetActiveTempBuffList().Any([&](auto& buff) { return buff->BuffId == id; });
}
void BuffResearchItemSelectItemUI::ShowState() {
    // Exactly one of the two buttons shows, so a running charm cannot be started a second time.
    clickableBtn->SetActive(!IsRunning());
    unclickableBtn->SetActive(IsRunning());
}
void BuffResearchItemSelectItemUI::OnClickAddBuff() {
    // Checked once more, since the charm may have started after the button was drawn.
    if (!IsRunning()) BuffModule->AddResearchBuff(GetIData<BuffResearchItemSelectData>()->buffId);
}

// ---- places

void BuffResearchSlotSelectItemUI::OnEnable() {
    SelectItemUI::OnEnable();
    // Each tick rewrites only the time label, so the places need not be built anew for it.
    Listen(TimeModule->TimeEvent, TimeEventName::TimeLimitItemCountdown, {this, &BuffResearchSlotSelectItemUI::ShowRemainTime});
}
void BuffResearchSlotSelectItemUI::OnLoadData() {
    const auto slot = GetIData<BuffResearchSlotSelectData>();
    // A place that can be unlocked is still closed: it has the locked look and the lock panel, and
    // the unlock button besides.
    const bool isReady = slot->state == BuffResearchSlotState::CanUnlock,
               isClosed = isReady || slot->state == BuffResearchSlotState::Lock;
    bg->color = isClosed ? bgLockColor : bgUnlockColor;
    lockPanel->SetActive(isClosed);
    unlockBtn->SetActive(isReady);
    idlePanel->SetActive(slot->state == BuffResearchSlotState::Idle);
    runningPanel->SetActive(slot->state == BuffResearchSlotState::Running);
    lockNeedLevelLabel->ChangeText(isReady ? Localized("待解锁") : Format(Localized("{0}级解锁"), slot->unlockLevel));
    // What follows needs a buff id, which only a running place is sure to have. The other states
    // leave the labels of the hidden running panel as they were.
    if (slot->state != BuffResearchSlotState::Running) return;
    const auto buff = BuffModule->GetBuffVO(slot->buffId);
    SetData(buff->GetIcon());
    buffNameLabel->ChangeText(buff->BuffName);
    buffDescriptionLael->ChangeText(buff->Description);
    ShowRemainTime();
}
void BuffResearchSlotSelectItemUI::ShowRemainTime() {
    const auto slot = GetIData<BuffResearchSlotSelectData>();
    // A tick can come before the place has data, and places without a charm have no time to show.
    if (slot && slot->state == BuffResearchSlotState::Running)
        buffRemainTimeLabel->ChangeText(FloatEx::ShortTime(BuffModule->GetBuffRemainTime(slot->buffId)));
}
void BuffResearchSlotSelectItemUI::ClickAddSlot() {
    // The state is asked afresh for this row's index, not read from the entry, which may be older
    // than the last unlock. UnlockBuffResearchSlot takes no index: the module itself knows which
    // place is next.
    if (BuffModule->GetBuffResearchSlotState({}, index) == BuffResearchSlotState::CanUnlock) BuffModule->UnlockBuffResearchSlot();
}

// ---- the lab

void BuffDeviceUIControl::OnEnable() {
    BaseObject::OnEnable();
    for (auto news : {BuffEventName::OnBuffChanged, BuffEventName::UnlockSlot})
        Listen(BuffModule->BuffEventCenter, news, {this, &BuffDeviceUIControl::UpdateSlots});
    UpdateInfo();
}
void BuffDeviceUIControl::UpdateInfo() {
    buffResearchItemSelectUI->OpenEach(BuffResearchLabCfg::Instance()->ConfigList(),
        [](const Ref<BuffResearchLabVO>& charm, const Ref<BuffResearchItemSelectData>& entry) {
        entry->buffId = charm->LinkBuffId;
    });
    UpdateSlots();
}
void BuffDeviceUIControl::UpdateSlots() {
    // Counts the places along with the rows, so the order of the slot info decides which running
    // charm belongs to which place.
    int place = 0;
    slotSelectUI->OpenEach(BuffModule->GetBuffResearchSlotInfo(),
        [&](const Ref<BuffResearchLabUnlockData>& slot, const Ref<BuffResearchSlotSelectData>& entry) {
        if (const auto running = BuffModule->GetResearchingBuff(place)) entry->buffId = running->buffId;
        entry->unlockLevel = slot->unlockLevel;
        // The buff id has to be set above, as the state depends on it. The place moves on only
        // here, after both calls have used the same number: 0 for the first row, 1 for the second.
        entry->state = BuffModule->GetBuffResearchSlotState(entry->buffId, place++);
    });
}
