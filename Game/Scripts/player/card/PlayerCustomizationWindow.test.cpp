/*
 * Plays the designer through its window and checks what is stored, what other players read and how
 * stickers behave on the card. Designer gives the player some items, opens the window and taps
 * cells by their id; the tests sign in before they call Open. Looks are compared as JSON, or by
 * the ids of their stickers where only the order matters. The last test needs no window and gives
 * an impossible look straight to CardLook::Sound.
 */
#include "player/card/PlayerCustomizationWindow.h"
#include "Tests/OnlineGame.h"
#include "account/service/NetDataModule.h"
#include "items/ItemModule.h"
#include "online/LCUserData.h"
#include "online/VokLCQuery.h"
#include "player/LCPlayerCustomization.h"
#include "player/PlayerModule.h"
#include "player/card/LookSelectUI.h"
#include "player/card/PlayerPortraitPanel.h"
#include "player/card/StickerController.h"
#include "player/card/StickerManager.h"
#include "ui/AlertWindow.h"
#include "ui/lists/TabPages.h"

namespace {
struct Designer : Online {
    void Open() {
        // ST03 is left out, so that a test can tap a locked one.
        for (auto* id : {"ST02", "ST10", "ST12", "BG3"}) ItemModule->AddItem(id, 1);
        PlayerCustomizationWindow::Instance()->Show();
        Play(0.5f);
        card = PlayerCustomizationWindow::Instance()->Control()->card;
    }
    /// As a finger does it in the open page.
    void Pick(const char* page, const string& id) {
        for (auto& cell : PlayerCustomizationWindow::Instance()->Asset()->Find(page)->FindComponents<LookSelectItemUI>(true))
            if (cell->GetIData()->id == id) return cell->OnClick();
        // FAIL only leaves this helper: the test is marked as failed but goes on after Pick.
        FAIL() << "there is no " << id;
    }
    static void Save() {
        PlayerCustomizationWindow::Instance()->Control()->ClickSave();
        // Gives the save time to end, as ClickSave ignores a tap while one is still running.
        Play(1);
    }
    // The look that PlayerModule holds, without the unsaved changes on the card.
    string Saved() { return ToJson(PlayerModule->GetCardLook()); }
    Ref<PlayerPortraitPanel> card;
};
List<string> Ids(const CardLook& look) {
    return look.stickers.Select([](auto& sticker) { return sticker->stickerId; });
}
}    // namespace

TEST_F(Designer, SavesTheCardAsItIsDrawnOrNothing) {
    const HeardLog log{"保存数据失败", "未找到数据", "JSON解析失败"};
    SignUp(Russet);
    SignIn(Russet);
    Open();
    const string before = Saved();
    for (auto* id : {"ST01", "ST02", "ST10"}) Pick("stickers", id);
    Pick("stickers", "ST03");    // not his: it tells where it comes from
    EXPECT_TRUE(PlayerInfoItemSourceWindow::Instance()->IsOpen());
    PlayerInfoItemSourceWindow::Instance()->Close();
    PlayerCustomizationWindow::Instance()->Control()->tagSelectUI->SelectIndex(1);
    Pick("backgrounds", "BG3");
    const auto stickers = card->StickerManager;
    // Lies within the reach of 392 by 304, so Sound leaves it alone and the same numbers must come
    // back.
    stickers->Find("ST01")->entity->localPosition = {-120, 60, 0};
    // The lowest first. It differs from the order of the taps, so the test sees whether sorting is
    // saved.
    stickers->UpdateStickersSorting({"ST10", "ST01", "ST02"});
    const string wanted = ToJson(card->Look());

    // Whichever request is refused, the save has to fail as a whole. Both rounds use the same
    // unsaved card.
    for (auto* kind : {"insert", "query"}) {
        Fault("refuse", kind);
        Save();
        EXPECT_EQ(Saved(), before) << kind;
        EXPECT_EQ(Stored(Russet, "PlayerCustomization", "BackgroundId"), "") << kind;
        EXPECT_EQ(ToJson(card->Look()), wanted) << "the picks stay";
    }
    PlayerCustomizationWindow::Instance()->Control()->OnClose();
    Play(0.5f);
    EXPECT_TRUE(AlertWindow::Instance()->IsOpen()) << "it would be lost";
    // Cancelling keeps the designer and its changes, which the next save needs.
    AlertWindow::Instance()->OnCancle();
    Play(0.5f);

    Fault("garble", "insert");    // it has arrived, though nobody says so
    Save();
    EXPECT_EQ(Saved(), wanted);
    const string russet = NetModule->SystemId();
    // Asks for the look by the player's id, the way it is found for others, and not only for the
    // one held for himself.
    EXPECT_EQ(ToJson(OwnServices::Get(PlayerModule->FindCardLook(russet))), wanted);
    PlayerCustomizationWindow::Instance()->Control()->OnClose();
    Play(0.5f);
    EXPECT_FALSE(PlayerCustomizationWindow::Instance()->IsOpen());
    EXPECT_TRUE(IsSaved());

    const auto ripple = OwnServices::Get(PlayerModule->FindCardLook("GM001"));
    EXPECT_EQ(ripple.portrait->portraitId, "YuXue");
    EXPECT_EQ(ripple.stickers.Count(), 4) << "the first card that a player sees shows what can be made of one";

    // Others see it, and nobody else can write it
    SignUp(Slate);
    Change(Slate);
    const auto look = OwnServices::Get(PlayerModule->FindCardLook(russet));
    EXPECT_EQ(Ids(look), (List<string>{"ST10", "ST01", "ST02"}));
    EXPECT_EQ(look.stickers[1]->pos_x, -120);
    const auto row = OwnServices::Get(New<VokLCQuery<LCPlayerCustomization>>(LCClassName::PlayerCustomization)
            ->WhereEqualTo(PlayerCustomizationKey::SystemUserName, russet)
            ->First());
    row->BackgroundId("BG2");
    row->Stickers({});
    // Slate has read his row and changed it, but saving it must be refused.
    EXPECT_FALSE(OwnServices::Get(row->TrySave()));
    auto forged = New<LCPlayerCustomization>();
    forged->SystemUserName(russet);
    forged->BackgroundId("BG2");
    OwnServices::Get(forged->TrySave());    // becomes her own
    // The name written into a row must not decide whose card it is: his stays as it was, and BG2
    // lands on the card of the one who wrote it.
    EXPECT_EQ(ToJson(OwnServices::Get(PlayerModule->FindCardLook(russet))), wanted);
    EXPECT_EQ(OwnServices::Get(PlayerModule->FindCardLook(NetModule->SystemId())).backgroundId, "BG2");
}

TEST_F(Designer, HoldsTheStickersThatAPlayerMoves) {
    SignUp(Russet);
    SignIn(Russet);
    Open();
    const auto stickers = card->StickerManager;
    Pick("stickers", "ST01");
    const auto shell = stickers->currentSticker;
    ASSERT_TRUE(shell);
    // Pulls are measured from the middle of the sticker.
    const Vector2 middle = shell->entity->Position();
    const struct {
        // The first two say where the finger goes, as a multiple of its starting distance and an
        // angle; the last two are what the sticker should have then. 2.5 and 0.4 lie outside the
        // limits of 0.5 and 2, so the scale is expected to stay at the last 1.5 while the rotation
        // still follows. A turn of -90 is read back as 270.
        float distance, turn, scale, rotation;
    } pulls[]{{1.5f, 0, 1.5f, 0}, {2.5f, 90, 1.5f, 90}, {0.4f, -90, 1.5f, 270}};
    // The finger starts 100 to the right of the middle, so 150 means a scale of 1.5.
    shell->BeginResize(middle + Vector2(100, 0));
    for (auto& pull : pulls) {
        const float angle = glm::radians(pull.turn);
        shell->UpdateResize(middle + Vector2(std::cos(angle), std::sin(angle)) * 100.0f * pull.distance);
        EXPECT_NEAR(shell->entity->localScale.x, pull.scale, 0.01f) << pull.distance;
        EXPECT_NEAR(shell->entity->localRotation.z, pull.rotation, 0.1f);
    }

    // A chosen one lies above the others, and goes back to its place
    Pick("stickers", "ST02");
    stickers->SelectSticker(shell);
    // The chosen one is drawn on top, but the list still has it first, in its true place as the
    // lowest. Otherwise a save during a selection would change the order.
    EXPECT_EQ(stickers->AllDisplayingStickers()[0], shell);
    stickers->SelectSticker(nullptr);
    EXPECT_EQ(shell->entity->SiblingIndex(), 0);

    // There is room for twelve
    for (int i = 2; i < 14; ++i) stickers->OnClickStickerViewItem(Format("ST{0:00}", i + 1));
    // Two lie there already and the loop offers ST03 to ST14, which would make 14, so the last two
    // find no room. It calls the manager itself, past the locks of the cells.
    EXPECT_EQ(stickers->AllDisplayingStickers().Count(), 12);
    // A tap on one that already lies on the card takes it off.
    stickers->OnClickStickerViewItem("ST01");
    EXPECT_EQ(stickers->AllDisplayingStickers().Count(), 11);
    EXPECT_EQ(card->Look().stickers.Count(), 11);
}

/// Others write what they want.
TEST(CardLook, OnlyWhatCanBeDrawnIsDrawn) {
    CardLook look;
    look.backgroundId = "../../etc";
    // The second ST01 and the unknown id must go, and so must the null added below; the order of
    // the others stays.
    for (auto* id : {"ST01", "ST01", "Nothing", "ST02"}) {
        auto sticker = look.stickers.Add(New<PlayerStickerData>());
        sticker->stickerId = id;
        sticker->displaying = true;
        sticker->pos_x = 1e9f;
        sticker->scale = 500;
        sticker->rotation = std::numeric_limits<float>::infinity();
    }
    look.stickers.Add(nullptr);
    const auto sound = look.Sound();
    EXPECT_EQ(Ids(sound), (List<string>{"ST01", "ST02"}));
    // 1e9 is cut to 392, the scale of 500 to 2, and an infinite rotation becomes 0.
    EXPECT_EQ(sound.stickers[0]->pos_x, CardLook::Reach.x);
    EXPECT_EQ(sound.stickers[0]->scale, CardLook::Largest);
    EXPECT_EQ(sound.stickers[0]->rotation, 0);
    EXPECT_EQ(sound.backgroundId, CardLook::Usual().backgroundId);
    // No portrait was set at all, so the usual friend takes the place.
    EXPECT_EQ(sound.portrait->portraitId, CardLook::Usual().portrait->portraitId);
}
