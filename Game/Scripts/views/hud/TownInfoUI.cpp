/*
 * Keeps small displays of the town up to date: livability, the hour, level and experience, and the
 * version. Each one fills itself when it is enabled or started and then follows an event, reading
 * the current value from its module or config.
 */
#include "views/hud/TownInfoUI.h"
#include "config/items/ItemCfg.h"
#include "config/progress/LevelCfg.h"
#include "config/settings/GlobalSettingCfg.h"
#include "frame/Visitor.h"
#include "graphics/Screen.h"
#include "localization/LocalizationManager.h"
#include "player/PlayerModule.h"
#include "scene/DayNightModule.h"
#include "ui/TipsModule.h"

DESCRIBE(LivabilityUI, BaseObject, livabilityLabel);
DESCRIBE(BaseDayNightEffect, BaseObject);
DESCRIBE(DayNightInfoUI, BaseDayNightEffect, offsetTransform, maxOffsetY, day, night);
DESCRIBE(DayNightOffsetY, BaseDayNightEffect, from, to, offsetTransform, animationCurve);
DESCRIBE(UserInfo_SceneUI, BaseObject, levelLabel, expImage, idleTime);
DESCRIBE(BuildVerShow, BaseObject, showUI);

void LivabilityUI::OnEnable() {
    BaseObject::OnEnable();
    // Taken anew at each enabling, so a change made while this was disabled shows in the label but
    // doesn't fly in.
    lastLivability = PlayerModule->GetLivability();
    livabilityLabel->ChangeText(lastLivability);
    Listen(PlayerModule->PlayerEvent, PlayerEventName::LivabilityChange, {this, &LivabilityUI::OnLivabilityChange});
}
void LivabilityUI::OnLivabilityChange() {
    const int livability = PlayerModule->GetLivability();
    // The exchange stores the new value while it yields the old one: from 12 to 15 the gain is 3.
    // A loss changes only the label.
    const int gain = livability - std::exchange(lastLivability, livability);
    if (gain == 0) return;
    livabilityLabel->ChangeText(livability);
    if (gain > 0)
        TipsModule->ShowGetItemTips(
            ItemId::Livability, 1, Vector3(Screen::Size() / 2.0f, 0), livabilityLabel->entity->Position());
}

void BaseDayNightEffect::OnEnable() {
    BaseObject::OnEnable();
    Listen(DayNightModule->OnLightIntensityChange, {this, &BaseDayNightEffect::OnLight});
    // Reaches the derived class's override, so the place is right before the light first changes.
    OnDayNightTimeChange();
}
constexpr float MinutesOfDay = 1440;
void DayNightInfoUI::OnDayNightTimeChange() {
    // Each half of the day runs height from 0 to 1 and the offset from -maxOffsetY to +maxOffsetY.
    // At 6:00, 360 / 1440 is 0.25, height is 0.5 and the offset 0. At noon the strip jumps back to
    // the bottom just as the order changes.
    const float share = DayNightModule->DayTimeM() / MinutesOfDay;
    day->SiblingIndex(share < 0.5f ? 1 : 0);
    const float height = Clamp01(share < 0.5f ? share * 2 : (share - 0.5f) * 2);
    offsetTransform->localPosition.y = height * 2 * maxOffsetY - maxOffsetY;
}
void DayNightOffsetY::OnDayNightTimeChange() {
    offsetTransform->localPosition.y = Lerp(from, to, animationCurve.Evaluate(DayNightModule->DayTimeM() / MinutesOfDay));
}

void UserInfo_SceneUI::OnEnable() {
    BaseObject::OnEnable();
    Listen(PlayerModule->PlayerEvent, PlayerEventName::AddExp, {this, [this](auto&&...) { OnGain(); }});
    Listen(PlayerModule->PlayerEvent, PlayerEventName::LevelUp, {this, [this](auto&&...) { OnGain(); }});
    UpdateUserInfo();
}
Routine UserInfo_SceneUI::UpdateLater() {
    // Each gain waits by itself, but the values are read only after the wait, so gains close
    // together end at the same current figures.
    co_await Seconds(idleTime);
    UpdateUserInfo();
}
void UserInfo_SceneUI::UpdateUserInfo() {
    const int level = PlayerModule->GetLevel(), whole = LevelCfg::Instance()->GetData(Text(level))->LevelUpExp;
    levelLabel->ChangeText(level);
    // A level that needs no experience shows a full bar, which also avoids a division by zero.
    // Otherwise 30 of 120 fills 0.25.
    expImage->Fill(whole > 0 ? PlayerModule->GetExpUIValue() / float(whole) : 1);
}

void BuildVerShow::OnStart() {
    BaseObject::OnStart();
    // The word before the number depends on the language, so the whole text is built again when
    // that changes.
    Listen(Visitor::Localization(), EventName::CHANGED, {this, &BuildVerShow::Show});
    Show();
}
void BuildVerShow::Show() {
    showUI->ChangeText(Visitor::Localization()->CheckLocalization("版本", "UI_MenuScene_Ver") + ": " +
                       GlobalSettingCfg::Instance()->GetGlobalSettingData()->GameVersion);
}
