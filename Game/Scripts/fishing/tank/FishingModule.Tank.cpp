/*
 * Runs the aquarium: the way there and back, the medals its guests pay, and the fish taken out of
 * it. Time is not counted down step by step but settled: SettleAquarium charges the seconds since
 * the last saved moment at the present rate. Therefore adding tickets, pausing, continuing and
 * removing fish settle first, before they change what the calculation depends on. Tank, remaining
 * seconds and uncollected medals live in FishingDiskData, and events tell the scene and the
 * windows to read them again.
 */
#include "fishing/FishingModule.h"
#include "config/KeyRecords.h"
#include "config/fishing/FishCfg.h"
#include "config/items/ItemCfg.h"
#include "fishing/FishingDiskData.h"
#include "fishing/FishingEvents.h"
#include "fishing/tank/FishingPoolSceneController.h"
#include "fishing/tank/FishingPoolWindow.h"
#include "items/ItemModule.h"
#include "localization/LocalizationManager.h"
#include "outings/BuiltInGameModule.h"
#include "outings/Outing.h"
#include "progress/TimeModule.h"
#include "scene/ClimateModule.h"
#include "scene/EffectModule.h"
#include "sound/AudioModule.h"
#include "ui/TopMiddleMessage.h"

constexpr int TicketSeconds = 60;

// ---- there and back

void FishingModule::ShowFishingPool(bool hidePanel) {
    if (fishingPoolScene) return;    // a second tap
    const auto pattern = BuiltInGameModule->GetGameResouces(BuiltInGameResourceId::FishingPoolScene);
    if (!pattern) return LogError("水族馆场景不存在");
    // The field is filled before the curtain falls, so a second call already finds it. Until the
    // outing begins the scene stays inactive, and IsInFishingPool still says no.
    fishingPoolScene = Instantiate(pattern);
    fishingPoolScene->SetActive(false);
    EffectModule->PlayCutToEffect(CutToEffectId::CutToEffect_Points, 1, {this, [this, hidePanel, scene = fishingPoolScene] {
        if (!scene || scene != fishingPoolScene) return;    // he has left meanwhile
        // Settled before the window opens, so that it shows what was earned in the meantime.
        SettleAquarium();
        auto param = New<FishingPoolUIParam>();
        param->hidePanel = hidePanel;
        Outing::GoTo({.scene = scene,
            .music = BGMId::BGM_FishingPool,
            .window = FishingPoolWindow::Instance(),
            .param = param,
            .onLeft = {this, &FishingModule::ExitFishingPoolScene}});
        ClimateModule->ClearClimate();    // the town's
        FishingEvent->PostEvent(FishingEventName::OnJumpToFishPool_UI);
    }});
}
/// However he has left: he is at home already, or at sea.
void FishingModule::ExitFishingPoolScene() {
    // This has to come before ForgetFishingPool, which clears the pause: otherwise paused time
    // would be charged.
    SettleAquarium();
    ForgetFishingPool();
    ClimateModule->ClearClimate();
    FishingEvent->PostEvent(FishingEventName::OnExitFishPool_UI);
}
void FishingModule::ForgetFishingPool() {
    // The field is emptied first, so that nobody who asks during the destruction still gets the
    // old scene.
    if (auto scene = std::exchange(fishingPoolScene, nullptr)) scene->Destroy();
    fishingPoolSceneController = nullptr;
    pauseAquariumCounting = false;
}
void FishingModule::ExitFishingPoolSceneToFishingScene() {
    if (IsInFishingPool()) ShowFishingScene(false);
}
void FishingModule::ExitFishingPoolSceneToMainScene() {
    if (IsInFishingPool()) Outing::GoHome();
}
bool FishingModule::IsInFishingPool() const { return fishingPoolScene && fishingPoolScene->IsActive(); }
void FishingModule::InitFishingPoolController(const Ref<FishingPoolSceneController>& controller) {
    fishingPoolSceneController = controller;
}
Ref<FishingPoolSceneController> FishingModule::GetFishingPoolController() const { return fishingPoolSceneController; }

// ---- guests pay

static Ref<FishUnitVO> KindOf(const string& fishId) { return FishUnitCfg::Instance()->GetData(fishId); }

int FishingModule::GetMedalsPerSecond() const {
    // Each entry counts with its number: three fish at 2 medals and one at 5 make 11 a second.
    return GetPoolFishes().Sum([](auto& fish) { return KindOf(fish->fishId)->AquariumAddMedal * fish->count; });
}

/// Guests only stay as long as there is something to see: an empty tank uses up no ticket.
void FishingModule::SettleAquarium() {
    const auto data = FishingDiskData();
    const DateTime now = DateTime::FromOfficeDate(TimeModule->GetOATimeValue()), last = data->GetLastAquariumSaveTime();
    const long long seconds = (now.ticks - last.ticks) / DateTime::TicksPerSecond;
    if (seconds == 0) return;    // what is left of one counts with the next
    const bool isOpen = HasAquariumLure() && !GetPoolFishes().IsEmpty() && !pauseAquariumCounting;
    // When guests are paying, only whole seconds are taken off: from 10.0 to 13.7 the new mark is
    // 13.0, and 0.7 is left for next time. In a closed or paused tank, or after the clock went
    // back, the mark jumps to now, so that this time is never charged later.
    data->SetLastAquariumSaveTime(isOpen && seconds > 0 ? last.AddSeconds(double(seconds)) : now);
    if (!isOpen || seconds < 0) return;    // the clock was put back
    // Compared as long long, so that a very long absence cannot overflow. Ten minutes away with 90
    // seconds left use up, and pay for, just 90.
    const int used = int(std::min<long long>(seconds, data->GetAquariumLures()));
    data->RemoveAquariumLure(used);
    // The rate is that of the fish in the tank at this moment, which is why fish may leave only
    // after settling.
    data->AddAccumulatedMedal(used * GetMedalsPerSecond());
    FishingEvent->PostEvent(FishingEventName::OnAquariumLureChanged);
}

void FishingModule::AddAquariumLure(int tickets) {
    if (tickets < 1) return;
    // Without this, time that passed while no guests were there would be charged to the new
    // tickets at once.
    SettleAquarium();
    // If the tickets cannot be taken from the player, no time is added.
    if (!ItemModule->RemoveItem(ItemId::AquariumTicket, tickets)) return;
    FishingDiskData()->AddAquariumLure(tickets * TicketSeconds);
    // The new total becomes the full length of the bar: 30 seconds left and 2 tickets make 150.
    FishingDiskData()->SetAquariumInitialLure(FishingDiskData()->GetAquariumLures());
    FishingEvent->PostEvent(FishingEventName::OnAquariumLureChanged);
}
bool FishingModule::HasAquariumLure() const { return GetAquariumLureRemainSeconds() > 0; }
// Rounded down: 119 seconds left count as 1 ticket.
int FishingModule::GetAquariumTickets() const { return GetAquariumLureRemainSeconds() / TicketSeconds; }
int FishingModule::GetAquariumInitialTicket() const { return FishingDiskData()->GetAquariumInitialLure() / TicketSeconds; }
int FishingModule::GetAquariumLureRemainSeconds() const { return FishingDiskData()->GetAquariumLures(); }
int FishingModule::GetAquariumLureAddSeconds(int tickets) const { return tickets * TicketSeconds; }
// A forecast for the fish now in the tank: at 5 medals a second, 2 tickets bring 120 * 5 = 600.
int FishingModule::GetCanGetMedalCountOnAddingTicket(int tickets) const {
    return GetAquariumLureAddSeconds(tickets) * GetMedalsPerSecond();
}
void FishingModule::PauseAquariumCountingdown() {
    // Settled while the flag is still off, so that the time up to now is paid for.
    SettleAquarium();
    pauseAquariumCounting = true;
}
void FishingModule::ContinueAquariumCountingdown() {
    // Settled while the flag is still on: the paused time is dropped by moving the mark to now. In
    // the opposite order it would be charged.
    SettleAquarium();
    pauseAquariumCounting = false;
}

int FishingModule::GetAccumulatedMedal() const { return FishingDiskData()->GetAccumulatedMedal(); }
bool FishingModule::CollectAccumulatedMedal() {
    const int medals = GetAccumulatedMedal();
    if (medals < 1) return TopMiddleMessage::Show("没有奖牌可以领取"), false;
    FishingDiskData()->ResetAccumulatedMedal();
    BuiltInGameModule->AddMedal(BuiltInGameId::Fishing, medals);
    TopMiddleMessage::Show(Localized("获得奖牌x") + Text(medals));
    return true;
}

// ---- who is on show

const List<Ref<FishValueData>>& FishingModule::GetPoolFishes() const { return FishingDiskData()->GetPoolFishes(); }
List<string> FishingModule::GetPoolFishesIds() const {
    return GetPoolFishes().Select([](auto& fish) { return fish->fishId; });
}
int FishingModule::GetPoolFishGroupCount() const { return GetPoolFishes().Count(); }
bool FishingModule::CheckIsReachedPoolMaxStorage() const { return GetPoolFishGroupCount() >= GetFishingPoolMaxStorage(); }
int FishingModule::GetFishLivability() const {
    return GetHookedFishes().Sum([](auto& fishId) { return KindOf(fishId)->Livability; });
}

// A kind may be spread over several entries, so their counts are added up: entries of 2 and 3 can
// give 4. A count of 0 or less is refused.
static bool Holds(const List<Ref<FishValueData>>& tank, const FishValueData& some) {
    return some.count > 0 && tank.Sum([&](auto& fish) { return fish->fishId == some.fishId ? fish->count : 0; }) >= some.count;
}
void FishingModule::RemoveFishFromPool(const Ref<FishValueData>& fish) {
    SettleAquarium();    // what they have earned so far
    for (int i = 0; i < fish->count; ++i) FishingDiskData()->RemoveFishFromPool(FishValueData::Of(fish->fishId, 1));
    // Sent once for the whole number, after the tank has changed, so that listeners who read the
    // tank find the fish gone.
    FishingEvent->PostEvent(FishingEventName::OnRemoveFishFromPool, FishValueData::Of(fish->fishId, fish->count));
}
bool FishingModule::MoveFishFromPoolToStorage(const Ref<FishValueData>& fish, bool removeImmediately, bool showTip) {
    // Room in the storage is checked before anything leaves the tank, so a full storage loses no
    // fish.
    if (!Holds(GetPoolFishes(), *fish) || !CheckIsCanMoveToStorage(fish->count, showTip)) return false;
    if (removeImmediately) RemoveFishFromPool(fish);
    AddStorageFish(fish->fishId, fish->count, false);
    return true;
}
void FishingModule::PutAllPoolFishesBackToStorage() {
    if (GetPoolFishes().IsEmpty()) return TopMiddleMessage::Show("暂无展览中的鱼");
    // Goes through a copy, since moving takes entries out of the tank. It stops at the first kind
    // that cannot be moved; those moved before stay in the storage, and the closing message is
    // left out.
    for (auto& fish : List(GetPoolFishes()))
        if (!MoveFishFromPoolToStorage(FishValueData::Of(fish->fishId, fish->count), true, true)) return;
    TopMiddleMessage::Show("已收回所有鱼");
}
int FishingModule::SellFishFromPool(string fishId, int count) {
    const auto sold = FishValueData::Of(fishId, count);
    if (!Holds(GetPoolFishes(), *sold)) return 0;    // a second tap
    // The price comes from the kind's row, so a fish without one stays in the tank and brings 0.
    if (!FishUnitCfg::Instance()->HasData(fishId)) return TopMiddleMessage::Show(ItemCfg::Wrapped()->Desc), 0;
    RemoveFishFromPool(sold);
    const int medals = AddMedalOnSell(KindOf(fishId)->Medal * count);
    FishingEvent->PostEvent(FishingEventName::OnSellFish, sold);
    return medals;
}
