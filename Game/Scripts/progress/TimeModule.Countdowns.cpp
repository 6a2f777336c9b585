/*
 * Turns real time into ticks for the countdown channels. Each Check method hands Tick the
 * channel's last time, its speed and the method to run once for each step that has passed. Tick
 * methods that have a module to update do so before they post their event on TimeEvent, so
 * listeners find the new values.
 */
#include "fishing/FishingModule.h"
#include "items/BuffModule.h"
#include "outings/BuiltInGameModule.h"
#include "production/SLGModule.h"
#include "progress/TimeModule.h"

/// Runs each tick since the last one.
static void Tick(TimeModule& clock, double& last, float speed, void (TimeModule::*tick)()) {
    // The division below needs a speed above zero.
    if (speed <= 0) return;
    const double step = 1 / double(speed);
    // Unscaled time, because the speeds already contain playSpeed and scaled time would count it
    // twice. With last = 10, speed 2 and the clock at 11.2, ticks run for 10.5 and 11.0, and the
    // 0.2 s left over count towards the next one.
    while (Frame::unscaledTime > last + step) {
        last += step;
        (clock.*tick)();
    }
}
void TimeModule::CheckTimeCountdown() { Tick(*this, lastCountingTime, GetCountingSpeed(), &TimeModule::AddCountingTime); }
void TimeModule::ChcekOrderTimeCountdown() { Tick(*this, lastOrderTime, GetOrderSpeed(), &TimeModule::AddOrderTime); }
void TimeModule::CheckVitalityTimeCountdown() { Tick(*this, lastVitalityTime, GetVitalitySpeed(), &TimeModule::AddVitalityTime); }
void TimeModule::CheckTempBuffTimeCountdown() {
    Tick(*this, lastTempBuffTime, GetTempBuffSpeed(), &TimeModule::UpdateTempBuffTimeCountdown);
}
void TimeModule::CheckItemRemainTimeCountdown() {
    Tick(*this, lastItemRemainTime, GetItemRemainSpeed(), &TimeModule::UpdateItemRemainTimeCountdown);
}
void TimeModule::CheckAquariumLureTimeCountdown() {
    // Both run at the order speed but need a last time each, or the first call would use up the
    // steps of the second.
    Tick(*this, lastAquariumMedalTime, GetOrderSpeed(), &TimeModule::UpdateAquariumMedalTimeCountdown);
    Tick(*this, lastAquariumLureTime, GetOrderSpeed(), &TimeModule::UpdateAquariumLureTimeCountdown);
}

void TimeModule::AddCountingTime() { TimeEvent->PostEvent(TimeEventName::TimeCountdown); }
void TimeModule::AddOrderTime() {
    SLGModule->CheckAllProduceCountdownTime();
    TimeEvent->PostEvent(TimeEventName::OrderTimeCountdown);
}
void TimeModule::AddVitalityTime() {
    BuiltInGameModule->CheckVitalityTimeCountdown();
    UpdateVitalityTimeCountdown();
}
void TimeModule::UpdateVitalityTimeCountdown() { TimeEvent->PostEvent(TimeEventName::VitalityTimeCountdown); }
void TimeModule::UpdateTempBuffTimeCountdown() {
    BuffModule->CheckTempBuffTimeCountdown();
    TimeEvent->PostEvent(TimeEventName::TempBuffTimeCountdown);
}
void TimeModule::UpdateItemRemainTimeCountdown() { TimeEvent->PostEvent(TimeEventName::TimeLimitItemCountdown); }
void TimeModule::UpdateAquariumMedalTimeCountdown() {
    FishingModule->CheckAquariumMedalTimeCountdown();
    TimeEvent->PostEvent(TimeEventName::TimeAquariumMedalCountdown);
}
void TimeModule::UpdateAquariumLureTimeCountdown() {
    FishingModule->UpdateAquariumLureTimeCountdown();
    TimeEvent->PostEvent(TimeEventName::TimeAquariumLureCountdown);
}
