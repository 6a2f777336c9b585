/*
 * Records achievement progress and passes it on to a platform. Percentages go through the platform
 * object into the global store, and a report that reaches 100 becomes an unlock, which saves 100,
 * tells the platform and calls the game's handler. When a platform says that it has started,
 * achievements already at 100 are unlocked on it again.
 */
#include "frame/SocialManager.h"
#include "frame/Visitor.h"
#include "save/SaveDataManager.h"

void BaseSocialPlatform::Init(Action<> initFinish) {
    _initFinish = initFinish;
    OnInitHandle();
}
float BaseSocialPlatform::OnGetAchieveProgress(const string& id) {
    return Visitor::SaveData()->Global()->GetFloat(GetAchievementSaveKey(id));
}
void BaseSocialPlatform::OnSetAchieveProgress(const string& id, float progress) {
    // Only the upper end is limited: 130 is stored as 100, while a negative value is stored
    // unchanged.
    Visitor::SaveData()->Global()->SetFloat(GetAchievementSaveKey(id), std::min(progress, 100.0f));
}

void SocialManager::Init(Ref<BaseSocialPlatform> platform, Action<> initFinish) {
    _socialPlatform = platform;
    _initFinish = initFinish;
    if (platform) platform->Init({Weak(this), &SocialManager::OnInitFinish});
    else LogError("未实现SocialPlatform！");
}
void SocialManager::OnInitFinish() {
    CheckUnlockData();
    // Emptied before the call, so the game's callback runs once even if the platform reports its
    // start again.
    std::exchange(_initFinish, {})();
}
void SocialManager::CheckUnlockData() {
    for (auto& id : AllIds())
        if (IsAchievementUnlocked(id)) _socialPlatform->UnlockAchievement(id);
}

float SocialManager::GetAchieveProgress(const string& id) const {
    return _socialPlatform ? _socialPlatform->Internal_GetAchieveProgress(id) : 0;
}
void SocialManager::SetAchieveProgress(const string& id, float progress) {
    if (_socialPlatform) _socialPlatform->Internal_SetAchieveProgress(id, progress);
}

void SocialManager::ShowAchievementProgress(const string& id, unsigned current, unsigned maximum) {
    if (_socialPlatform) _socialPlatform->ShowAchievementProgress(id, current, maximum);
    On_AchievementProgressHandle(id, current, maximum);
}
void SocialManager::ReportAchievementProgress(const string& id, unsigned currentCount, unsigned totalCount, bool add) {
    // Turns the saved percentage back into a count: 25 percent of 4 is 1, and a report of 2 more
    // makes 3, saved as 75. Rounding up keeps a step whose percentage came out just below a whole
    // count.
    if (add) currentCount += unsigned(std::ceil(GetAchieveProgress(id) * float(totalCount) / 100));
    ShowAchievementProgress(id, currentCount, totalCount);
    // The sum already contains the saved part, so add is false here; true would count that part
    // twice.
    ReportAchievementProgress(id, float(currentCount) * 100 / float(totalCount), false);
}
void SocialManager::ReportAchievementProgress(const string& id, float progress, bool add) {
    if (!_socialPlatform) return;
    const float known = GetAchieveProgress(id);
    // An unlocked achievement ignores further reports, so its handler does not run again and a
    // lower value cannot lock it.
    if (known >= 100) return;
    if (add) progress += known;
    if (progress >= 100) UnlockAchievement(id);
    else SetAchieveProgress(id, progress);
}
// Does not check whether it is unlocked already: a direct call tells the platform and the handler
// each time.
void SocialManager::UnlockAchievement(const string& id) {
    SetAchieveProgress(id, 100);
    if (_socialPlatform) _socialPlatform->UnlockAchievement(id);
    On_AchievementUnlockHandle(id);
}
void SocialManager::CleanAchievement(const string& id) {
    SetAchieveProgress(id, 0);
    if (_socialPlatform) _socialPlatform->ResetAchievement(id);
}
void SocialManager::ResetAllAchievement() {
    for (auto& id : AllIds()) CleanAchievement(id);
    On_AchievementResetHandle();
}
