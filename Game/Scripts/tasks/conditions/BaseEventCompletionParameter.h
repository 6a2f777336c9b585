#pragma once
#include "config/ConfigUtil.h"
#include "modules/ModuleControl.h"

struct BaseTaskEventModule;
struct NextStep;
struct Sprite;
struct TaskEventVO;

/// What the player did, as tasks count it.
ENUM(TaskEventType, None, Plant, Build, Production, Order, Trade, Rename, CleanObstacle, JumpStep, Sleep, Login, Level,
    Livability, FillGround, StoreLevelUp, HookFish, ParticipateSport, Adventure, RankType, BuildByTag, AnimalRisingStar,
    Socializing_Watering, Socializing_GivingProps, Gacha, CultivateAnimals, IdentificationFossils, FossilCatalogNumber,
    ScientificResearch, JoinTheGuild, GuildAssistance, MarketPurchase, Mining, TemporaryBuff, HoldParty, Friend, ClickUnit,
    TaskEventGroup, GetItem, EquipFishingItem, Harvest, TownHelp, AnimalBreakthrough, HavingAnimals, AnimalSettled, GiveGift,
    AdventureStar, SummonFish, CollectShip, CollectFishingRod, GuildMission, FishingCatalog, RisingStar, Interaction, FishGrade,
    RepairingFossils, InstituteResearch, Upgrade, Socializing_UseShipHelp);
/// How far it is: begun, or done. A condition may also ask for all that was ever counted.
ENUM(EventActionType, Start, Complete, Statistics);
/// What a speed-up shortens.
ENUM(JumpStepType, None, Build, Production, Expand, Shipyard, Any);

/// Asked when it is needed: a table loads without any module.
using TaskModuleOf = Ref<BaseTaskEventModule> (*)();

/// When a task is done. One for each row; it keeps nothing but the row's values, its progress lies in the record of the
/// row's module.
struct BaseEventCompletionParameter : BaseKeyData, ModuleControl {
    virtual void StartTaskEvent() {}
    /// What an event of this kind tells. The result says whether it concerned the condition.
    virtual bool CheckTrigger(const List<Value>& values) { return false; }
    virtual bool IsComplete() { return GetCheckValue() >= GetCheckMaxValue(); }
    virtual bool CanStillBeDone() { return true; }    // false: not on this island, where all of that has been reached
    virtual int GetCheckValue();
    virtual int GetCheckMaxValue() { return 1; }
    virtual string GetCheckValueString() { return Text(GetCheckValue()); }
    virtual string GetCheckValueMaxString() { return Text(GetCheckMaxValue()); }
    virtual void OnJumpToTarget();
    virtual bool OnIsCanJump() { return false; }
    virtual NextStep OnNextStep();    // what the player can do for it now
    virtual Ref<Sprite> OnGetIcon();
    virtual string OnGetSketch() { return {}; }
    virtual string OnGetDescription() { return {}; }

    bool IsCanJump();
    void JumpToTarget() { OnJumpToTarget(); }
    Ref<Sprite> GetIcon() { return OnGetIcon(); }
    string GetSketch() { return OnGetSketch(); }
    string GetDescription() { return OnGetDescription(); }

    const string& TaskEventId() const { return taskEventId; }
    Ref<::TaskEventVO> TaskEventVO() const;    // of the story's table, whatever table the condition came from
    Ref<BaseTaskEventModule> GetTaskModule() const { return taskModule ? taskModule() : nullptr; }
    Ref<BaseTaskEventModule> TaskEventModule() const { return GetTaskModule(); }
    void LinkTaskEventId(const string& id) { taskEventId = id; }
    void LinkModule(TaskModuleOf module) { taskModule = module; }

    TaskModuleOf taskModule = nullptr;
    string taskEventId;

protected:
    int Progress() const;
    void Progress(int value);

    // An event may tell less than a condition reads; then that value fits nothing
    static bool IsText(const List<Value>& values, int index, const string& text);
    static bool IsId(const List<Value>& values, int index, const string& id) {
        return id == "-1" || IsText(values, index, id);
    }    // "-1" is every id
    static int NumberAt(const List<Value>& values, int index);
    static bool IsPhase(const List<Value>& values, int index, EventActionType phase) {
        return NumberAt(values, index) == int(phase);
    }
};
