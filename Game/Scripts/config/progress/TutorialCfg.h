#pragma once
#include "config/CSVConfig.h"

/// A step of a guided lesson.
struct TutorialVO : Object {
    const string& GetPageWindowId() const { return HasPageWindowId() ? PageWindowId : TutorialId; }
    bool HasPageWindowId() const { return !PageWindowId.empty(); }

    string TutorialId, Description;
    int Index = 0;    // from 1 on
    string Npc;       // who says it
    bool ResetOnBroken = false;
    string TutorialBaseId;    // the lesson that it belongs to
    string TriggerType;       // what it waits for; empty: anything
    List<string> UnlockButton;
    string PageWindowId;       // the page of help that it opens
    bool IsStep = false;       // passed over on the way
    bool NotToNext = false;    // a touch ends it without going on
};
struct TutorialCfg : CSVConfig<TutorialVO, TutorialCfg> {
    static constexpr const char* File = "Config/Tutorial/Tutorial";
    void OnParserEndHandle() override;
    List<Ref<TutorialVO>> GetSubVOs(const string& baseId) const { return subTutorialVOs.Get(baseId); }
    int GetSubTutorialMaxIndex(const string& baseId) const { return subTutorialMaxIndex.Get(baseId); }

    Dictionary<string, List<Ref<TutorialVO>>> subTutorialVOs;    // by lesson, in the order of the file
    Dictionary<string, int> subTutorialMaxIndex;
};

/// The lessons, and how each behaves.
struct TutorialResetVO : Object {
    string TutorialId, TutorialName;
    bool ResetOnBroken = false;    // broken off, it begins anew at the next sign-in
    bool PauseTime = false;        // the clock stands still while it is seen
    bool UnSkippable = false, ForbidAutoHideUI = false;
};
struct TutorialResetCfg : CSVConfig<TutorialResetVO, TutorialResetCfg> {
    static constexpr const char* File = "Config/Tutorial/TutorialReset";
};

/// Sets of help pages.
struct TutorialPageVO : Object {
    string TutorialId, Description;
};
struct TutorialPageCfg : CSVConfig<TutorialPageVO, TutorialPageCfg> {
    static constexpr const char* File = "Config/Tutorial/TutorialPage";
};

/// A step of a lesson that a window shows by itself.
struct BaseTutorialVO : Object {
    virtual string GetStateId() const { return {}; }
    string TutorialId, TutorialName;
    string StepStateId;    // where the player's step is kept
    int StepIndex = 0;
    string StepName, StepDescription;
    List<string> UnlockButton;
    bool DelayStep = false;
    string NPCAvatar;
};
template <class VO, class Cfg> struct BaseTutorialCfg : CSVConfig<VO, Cfg> {
    Ref<VO> GetDataT(const string& id) { return this->GetData(id); }
    Ref<VO> OnDecodeCSVHandle(const CSVLine& line, string& key) override {
        auto row = CSVConfig<VO, Cfg>::OnDecodeCSVHandle(line, key);
        row->StepStateId = row->GetStateId();
        return row;
    }
};

struct FishingTutorialVO : BaseTutorialVO {
    string GetStateId() const override;
};
struct FishingTutorialCfg : BaseTutorialCfg<FishingTutorialVO, FishingTutorialCfg> {
    static constexpr const char* File = "Config/Tutorial/FishingTutorial";
    List<Ref<FishingTutorialVO>> FindEqualsStateIdVOs(const string& stateId);
    Ref<FishingTutorialVO> FindEqualsStepVO(const string& stateId, const string& stepName);    // none when there is none
    Ref<FishingTutorialVO> FindEqualsIndexVO(const string& stateId, int index);
};

/// What friends teach in their behaviour trees.
struct GameTutorialVO : Object {
    string ID, Desc, Name;
};
struct GameTutorialCfg : CSVConfig<GameTutorialVO, GameTutorialCfg> {
    static constexpr const char* File = "Config/GameTutorial";
};
