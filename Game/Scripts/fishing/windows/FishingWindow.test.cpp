#include "fishing/windows/FishingWindow.h"
#include "Tests/SeaGround.h"
#include "Tests/Shots.h"
#include "fishing/FishingDiskData.h"
#include "fishing/FishingEvents.h"
#include "fishing/windows/FishingHookedWindow.h"
#include "input/Input.h"
#include "items/ItemModule.h"
#include "progress/ObjectStateModule.h"
#include "ui/Controls.h"

namespace {
struct SeaHud : testing::Test, SeaGround {
    SeaHud() {
        FishingModule->FishingDiskData()->SetIsFirstPlayed();
        FishingWindow::Instance()->Show();
        Frame::Run(0.5f);
    }
    static Ref<Entity> Part(const string& name) { return FishingWindow::Instance()->Asset()->Find(name); }
    static Ref<FishingUI> Hud() { return FishingWindow::Instance()->Asset()->FindComponent<FishingUI>(); }
    static bool IsSeen(const string& name) { return Part(name)->IsActiveInScene(); }
    static string Says(const string& name) { return Part(name)->FindComponent<LocalizationLabel>(true)->CurrentText(); }
    static void Press(Key key, bool isDown) {
        Input::Feed({.kind = isDown ? InputKind::KeyDown : InputKind::KeyUp, .key = key});
        Frame::Step();
    }
};
}  // namespace

TEST_F(SeaHud, Looks) {
    Shots::Keep("1_ready");
    Press(Key::Space, true);
    Frame::Run(0.9f);
    Shots::Keep("2_charge");
    Press(Key::Space, false);
    Frame::Run(0.8f);
    Shots::Keep("3_flight");
    Frame::Run(2);
    Shots::Keep("4_water");
    Bite("Fish_1101");
    Frame::Run(1);
    Shots::Keep("5_hooked");
}

#include "animals/AnimalModule.h"
#include "fishing/windows/FishingEquipmentWindow.h"
#include "fishing/windows/FishingItemWindow.h"
#include "fishing/windows/FishingproduceWindow.h"
TEST_F(SeaHud, Gear) {
    ItemModule->AddItem("5208", 500);
    FishingEquipmentWindow::Instance()->ShowRod();
    Frame::Run(0.5f);
    Shots::Keep("g1_rod");
    FishingEquipmentWindow::Instance()->Control()->OnClickRodIcon();
    Frame::Run(0.5f);
    Shots::Keep("g2_rods");
    FishingItemWindow::Instance()->Close();
    Frame::Run(0.5f);
    auto tabs = FishingEquipmentWindow::Instance()->Control()->tagSelectUI;
    for (int i : {1, 2, 3}) {
        tabs->SetSelectIndex(i);
        Frame::Run(0.5f);
        Shots::Keep("g3_tab" + Text(i));
    }
    FishingEquipmentWindow::Instance()->Close();
    Frame::Run(0.5f);
    auto p = New<FishingItemWindowV2Param>();
    p->type = FishingWindowTypeEnum::SlotItem;
    FishingItemWindowV2::Instance()->Show(p);
    Frame::Run(0.5f);
    Shots::Keep("g4_parts");
    FishingItemWindowV2::Instance()->Close();
    Frame::Run(0.5f);
    ItemModule->AddItem("8401", 3);
    ItemModule->AddItem("8402", 3);
    FishingproduceWindow::Instance()->Show();
    Frame::Run(0.5f);
    Shots::Keep("g5_bait");
}
TEST_F(SeaHud, Friends) {
    ItemModule->AddItem("5208", 500);
    AnimalModule->UnlockAnimal("XiaoHu");
    AnimalModule->UnlockAnimal("TanTan");
    FishingModule->FishingDiskData()->SetUnlockedAnimalSlot("1", "XiaoHu");
    FishingModule->FishingDiskData()->SetUnlockedAnimalSlot("2", "");
    FishingEquipmentWindow::Instance()->ShowAnimal();
    Frame::Run(0.5f);
    Shots::Keep("f1_seats");
    FishingModule->OnClickChooseHelpAnimal();
    Frame::Run(0.5f);
    Shots::Keep("f2_choose");
}
