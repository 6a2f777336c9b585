#pragma once
#include "fishing/rod/HookRules.h"
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct FishUnit;
struct FishingChest;
struct FishingRealRope;
struct FishingRod;
struct FishingRodLine;
struct FishingShip;
struct ParticleSystem;

/// The sea: the places in it, and what is there now.
struct FishingSceneController : BaseObject, ModuleControl {
    static Ref<FishingSceneController> Instance();    // none ashore
    void OnInitShip(const string& shipId);            // the player stands on it
    void MoveLeft(bool isPressed);
    void MoveRight(bool isPressed);
    void HideLargerFishGroups();    // before the first bait
    void GenerateChest();
    bool GetChest(const Ref<FishingChest>& chest);    // false: the player can't keep another one
    void OnAwake() override;
    void OnEnable() override;
    void OnStart() override;
    void OnDestroy() override;

    // Settings
    string initialRod;
    HookState initialBait = HookState::BasicBait;
    bool ignoreBait = false, lineBreak = false, usePointPath = false, smallFishCanStruggle = false;
    int maxChestCount = 3, checkRefreshTime = 180;    // seconds from one chest to the next
    float fishRefreshTime = 300;                      // seconds until a caught fish may be back
    float camSpeed = 0;

    // Places and things
    Ref<Entity> role, anglerView;    // the player, and who films him
    Ref<Entity> originPlayerPos, shipInitialPos, bulb, groundStorage, waterSurface, waterSurfaceCollider, rareFishGroup, seaLevel,
        seaBed, throwEndPos, levelObjectScene, chestPos, effectParent, hookedTip, hookedTextTip;
    Ref<ParticleSystem> starAroundParticle;
    Ref<FishingRealRope> fishingRodLineReal;
    Ref<::FishingRodLine> fishingRodLine;
    Ref<FishingRod> fishingRod;

    // Now
    Dictionary<string, Ref<FishingShip>> fishingShips;    // on which he has stood
    Ref<FishingShip> currentFishingShip;
    bool isOnShip = false, isPlayingCG = false;
    List<Ref<Entity>> hasChestList;    // places where one floats
private:
    void PrepareGear();
    void OnBackToGround();
    void ShowHookedTip(Ref<FishUnit> fish);
    void HideHookedTip() { hookedTip->SetActive(false); }
    void SwitchBulb();
    void CheckRareFish();
};
