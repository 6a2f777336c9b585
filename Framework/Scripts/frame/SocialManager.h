/*
 * Divides achievements between a platform object, which shows, unlocks and resets them, and a
 * manager, which holds the rules on progress and tells the game through its actions. The
 * platform's public methods forward to virtual hooks. Those for progress use the global store by
 * default, so a new platform has to write only the three pure ones. Until Init has set a platform,
 * progress reads as 0 and changes are not kept.
 */
#pragma once

/// A platform's achievements. Progress is a percentage, kept in the global store; 100 is unlocked.
struct BaseSocialPlatform : Object {
    void Init(Action<> initFinish);
    // For a platform to call when it is ready, after Init; this leads to
    // SocialManager::OnInitFinish, which passes on earlier unlocks and then calls the game's
    // callback.
    void InitFinishCallBack() { _initFinish(); }
    void ShowAchievementProgress(const string& id, unsigned current, unsigned maximum) {
        OnShowAchProgressImplement(id, current, maximum);
    }
    void UnlockAchievement(const string& id) { OnUnlockAchievementImplement(id); }
    void ResetAchievement(const string& id) { OnCleanAchievementImplement(id); }
    float Internal_GetAchieveProgress(const string& id) { return OnGetAchieveProgress(id); }
    void Internal_SetAchieveProgress(const string& id, float progress) { OnSetAchieveProgress(id, progress); }
    // Achievement "boss" is stored under "EAchieve_boss". With another prefix, progress already
    // saved would no longer be found.
    static string GetAchievementSaveKey(const string& id) { return "EAchieve_" + id; }

    virtual void OnInitHandle() {}
    virtual void OnShowAchProgressImplement(const string& id, unsigned current, unsigned maximum) = 0;
    virtual void OnUnlockAchievementImplement(const string& id) = 0;
    virtual void OnCleanAchievementImplement(const string& id) = 0;
    // Override this together with OnSetAchieveProgress, or progress would be read from a different
    // place than it is written to.
    virtual float OnGetAchieveProgress(const string& id);
    virtual void OnSetAchieveProgress(const string& id, float progress);
private:
    Action<> _initFinish;
};

/// No platform: only the progress is kept.
struct DefaultSocialPlatform : BaseSocialPlatform {
    void OnShowAchProgressImplement(const string&, unsigned, unsigned) override {}
    void OnUnlockAchievementImplement(const string&) override {}
    void OnCleanAchievementImplement(const string&) override {}
};

struct SocialManager : Object {
    static Ref<SocialManager> Instance() { return InstanceOf<SocialManager>(); }
    void Init(Ref<BaseSocialPlatform> platform, Action<> initFinish);
    Ref<BaseSocialPlatform> ActivePlatform() const { return _socialPlatform; }
    float GetAchieveProgress(const string& id) const;
    void SetAchieveProgress(const string& id, float progress);
    // There is no separate mark for unlocked: saving 0 in CleanAchievement is enough to lock it
    // again.
    bool IsAchievementUnlocked(const string& id) const { return GetAchieveProgress(id) >= 100; }
    void ShowAchievementProgress(const string& id, unsigned current, unsigned maximum);
    // The totalCount must not be 0, as the percentage is found by dividing by it.
    void ReportAchievementProgress(const string& id, unsigned currentCount, unsigned totalCount, bool add);
    void ReportAchievementProgress(const string& id, float progress, bool add);
    void UnlockAchievement(const string& id);
    void CleanAchievement(const string& id);
    void ResetAllAchievement();

    // Runs from ShowAchievementProgress, and so for reports in counts, with the saved part already
    // added; reports in percent do not call it.
    Action<string, unsigned, unsigned> On_AchievementProgressHandle;
    Action<string> On_AchievementUnlockHandle;
    Action<> On_AchievementResetHandle;

    // While this is null the list of ids is empty, so neither the unlock check at the start nor
    // ResetAllAchievement touches an achievement.
    static inline List<string> (*achievementIds)() = nullptr;    // of the game's table, in its order
private:
    void OnInitFinish();
    void CheckUnlockData();
    static List<string> AllIds() { return achievementIds ? achievementIds() : List<string>(); }
    Ref<BaseSocialPlatform> _socialPlatform;
    Action<> _initFinish;
};
