#include "Tests/SeaGround.h"
#include "config/fishing/FishCfg.h"
#include "fishing/FishingDiskData.h"
#include "fishing/fish/FishRandomPathController.h"
#include "fishing/rod/FishingLines.h"
#include "fishing/windows/FishingHookedWindow.h"

namespace {

/// Somebody with a finger on the water, who keeps what he lands or fishes on with it. Under water the finger winds in,
/// else it charges a cast.
struct Angler : SeaGround {
    Angler() {
        FishingModule->SetLargerFishGroupIsShow(true);
        Sea()->fishingRodLineReal->entity->SetActive(false);    // nobody looks
    }
    virtual ~Angler() = default;
    virtual bool Presses() = 0;    // now
    virtual bool WantsBait() const { return false; }

    void Fish(float seconds) {
        for (const double end = Frame::time + seconds; Frame::time < end;) {
            Frame::Step(0.1f);
            if (auto fish = FishingModule->GetHookedFish(); fish && Rod()->IsAtRest()) Land(*fish->FishUnitVO());
            else if (Presses() != isPressed) Touch(!isPressed);
        }
    }
    void Touch(bool isDown) {
        isPressed = isDown;
        const auto& sea = FishingModule;
        if (sea->IntoOrOutOfWater()) isDown ? sea->StartClickTakingBack() : sea->EndClickTakingBack();
        else isDown ? sea->StartClickFishing() : sea->EndClickFishing();
    }
    void Land(const FishUnitVO& fish) {
        ++landed;
        FishingHookedWindow::Instance()->Close(false);
        FishingModule->FishingDiskData()->TakeLandedFish();
        if (fish.FishType == FishType::Small && WantsBait()) return FishingModule->ChangeFishToBait(fish.FishUnitId);
        medals += fish.Medal;
        FishingModule->AddStorageFish(fish.FishUnitId, 1, true);
    }
    bool isPressed = false;
    int landed = 0, medals = 0;
};

/// Taps about once a second, whatever happens.
struct Tapper : Angler {
    bool Presses() override {
        if (isPressed || Frame::time < next) return false;
        next = Frame::time + Random(0.5f, 1.8f);
        return true;
    }
    double next = 0;
};

/// Casts anywhere, and soon winds in again without a look at the line.
struct Beginner : Angler {
    bool Presses() override {
        if (Frame::time < next) return isPressed;
        next = Frame::time + (isPressed ? Random(2.0f, 6.0f) : Random(0.2f, 3.0f));
        return !isPressed;
    }
    double next = 0;
};

/// Knows where the shoals are and what they like, waits for the bite, and lets a fish tire itself out.
struct Expert : Angler {
    bool WantsBait() const override { return hadPlainBait; }
    bool Presses() override {
        constexpr float Patience = 10;
        const auto& sea = FishingModule;
        if (!sea->IntoOrOutOfWater()) {
            waitsFrom = Frame::time;
            if (Rod()->IsAtRest()) hadPlainBait = sea->IsMatchBait(HookState::BasicBait);
            const float charge = sea->IsMatchBait(HookState::SmallBait) ? 1.4f : 0.9f;
            return Rod()->IsAtRest() && (!isPressed || Frame::time - sea->clickFishingDownTime < charge);
        }
        if (auto fish = sea->GetHookedFish())
            return fish->FishStatus() != FishStatus::Struggling || sea->StrengthPercent() < 0.5f;
        return isPressed || !sea->IsHookedBait() || Frame::time - waitsFrom > Patience;
    }
    double waitsFrom = 0;
    bool hadPlainBait = true;
};

/// Ten minutes, twice.
struct Catch {
    int landed = 0, medals = 0;
};
template <class T> Catch Fish() {
    Catch sum;
    for (int i : {1, 2}) {
        Core::BeginFreshGame();
        Dice::Seed(i);
        T angler;
        angler.Fish(600);
        sum.landed += angler.landed;
        sum.medals += angler.medals;
    }
    return sum;
}

}    // namespace

TEST(SeaBalance, WhoKnowsTheSeaEarnsMoreAndWhoOnlyTapsGoesHomeWithFish) {
    const auto expert = Fish<Expert>(), beginner = Fish<Beginner>(), tapper = Fish<Tapper>();
    EXPECT_GE(expert.medals, beginner.medals * 4 / 3);
    EXPECT_GT(beginner.medals, tapper.medals);
    EXPECT_GE(tapper.landed, 10) << "one every two minutes";
    Log("in 20 minutes: {0} fish and {1} medals for an expert, {2} and {3} for a beginner, {4} and {5} for taps alone",
        expert.landed, expert.medals, beginner.landed, beginner.medals, tapper.landed, tapper.medals);
}
