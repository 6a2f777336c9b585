#pragma once
#include "events/EventCenter.h"
#include "modules/BaseModule.h"

struct DialogueVO;
struct EveningPartyValue;
struct ItemCount;

struct EveningPartyEventName {
    static constexpr Event<> OnChangeRestState = "OnChangeRestState", OnChangePartyState = "OnChangePartyState";
};

/// The evenings: a party at the fire, the rest after work, and the way to the morning.
/// Nobody works while the island rests. So morning can be had at any hour of the night, and rest ends when it dawns.
struct EveningPartyModule : BaseModule {
    static constexpr const char* EveningPartyRestState = "EveningPartyRestState";          // mark: everybody is off work
    static constexpr const char* EveningPartyHoldingState = "EveningPartyHoldingState";    // mark: tonight's party was held
    static constexpr const char* Rest_ = "Rest_";                                          // what they say then
    static constexpr const char* EveningParty_Default = "EveningParty_Default";

    void Init();    // the player has come
    void OnPlayerLeft() override;

    bool GetIsInRestState() const;
    bool GetIsInEveningPartyState() const;
    void SetToRestState();
    void ExitRestState();
    void ResetRestAndPartyState();

    static bool IsUnlocked(const string& unlockId);    // a row of objectUnlock
    virtual bool CanRest() const;                      // there is a bed or a fire: the night waits for the player
    void CheckRestToMorning(const Action<>& success = {});
    void RestToMorning(const Action<>& success = {});

    bool CheckIsVITEnough() const;
    bool HoldEveningParty();    // false: there is no party, and the player knows why
    void PlayPerformance();
    void ExitEveningParty();

    // What is told at the fire
    void AddPerformance(const string& performanceId, const List<Ref<ItemCount>>& rewards);
    void RemovePerformance();
    void ResetPerformance();
    bool HasWaitingPerformance() const;
    string GetCurrentPerformanceId() const;
    Ref<EveningPartyValue> GetCurrentPerformanceValue() const;
    Ref<DialogueVO> GetDialogueVO() const;
    Ref<DialogueVO> GetRandomDialogue(const string& npcId) const;

    void GetRewards();
    List<Ref<ItemCount>> GetRewardsByDefault() const;
    const List<Ref<ItemCount>>& GetRewardsInfo() const { return rewardsCache; }
    void ShowRewardWindow(const List<Ref<ItemCount>>& rewards) const;

    void ShowInRestStateTips_Order() const;
    void ShowInRestStateTips_Combine(const string& buildingId) const;

    Ref<EventCenter> EveningPartyEvent = New<EventCenter>();
    List<string> EveningPartyAnimals;    // who sits at the fire
    List<Ref<ItemCount>> rewardsCache;
private:
    void OnPartyEnd();
    void CallOffParty();    // as if it had never begun
    void OnDayToNight(bool isNight);
    bool isPartyRunning = false, isFallingAsleep = false;
};
