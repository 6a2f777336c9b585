/*
 * Checks how guild mates load each other's ships when answers get lost, calls grow old or two
 * givers meet at one place. Meet writes the guild into the stored rows and leaves Russet signed
 * in, Call publishes his request, and VisitHarbour brings Amber to his island. Ship, State and the
 * goods go by whoever is signed in, so Change decides on whom the next lines act, and Call needs
 * Russet.
 */
#include "Tests/OnlineGame.h"
#include "account/service/NetDataModule.h"
#include "guild/GuildModule.h"
#include "items/ItemModule.h"
#include "online/BaseVokLCObject.h"
#include "online/LCUserData.h"
#include "production/SLGModule.h"
#include "production/ShipData.h"
#include "production/views/ShipPropTipsUI.h"
#include "social/FriendModule.h"
#include "social/HelpItems.h"
#include "social/SocialModule.h"
#include "town/map/BuildingSaveData.h"
#include "town/map/SceneBuildModule.h"

namespace {
constexpr const char *Amber = "amber03", *Wheat = "1101";

/// A guild of three. Russet's ship wants wheat, and he has none.
struct Cargo : Online {
    void Meet() {
        List<string> members;
        // Russet comes last, so members.Last() is his id. SystemId goes by the player signed in
        // and has to be read after Change.
        for (auto* name : {Slate, Amber, Russet}) {
            SignUp(name);
            Change(name);
            members.Add(NetModule->SystemId());
            if (name != string(Russet)) ItemModule->AddItem(Wheat, 5);
        }
        russet = members.Last();
        auto guild = New<BaseVokLCObject>(LCClassName::LCGuildData);
        guild->SetString("GuildName", "Snails");
        ASSERT_TRUE(OwnServices::Get(guild->TrySave()));
        Store(Russet, "LCGuildData", "GuildMembers", ToJson(members));
        for (auto* name : {Slate, Amber, Russet}) Store(name, "UserData", "JoinGuildId", guild->objectId());
        Change(Russet);
        Ship();
    }
    static Ref<ShipData> Ship() {
        // An empty list gets one place that wants 1 wheat, so a single gift fills it. A list with
        // places stays as it is, or a second look would undo what a test has set up.
        auto& ships = BaseModule::SLGDiskData()->GetShipDatas();
        if (ships.IsEmpty()) ships.Add(New<ShipData>());
        if (ships[0]->needItems.IsEmpty()) ships[0]->needItems.Add(New<ShipDataCellItem>())->itemCount = ItemCount::Of(Wheat, 1);
        return ships[0];
    }
    string Call() {
        // The call names the goods, but neither ship nor place. PublishHelpItems_Ship fills in
        // helpId, so it can be read only afterwards.
        auto call = New<HelpItems_Ship>();
        call->userUId = russet;
        call->itemId = Wheat;
        call->itemCount = 1;
        OwnServices::Get(SocialModule->PublishHelpItems_Ship(call));
        EXPECT_EQ(State(), ShipPropHelpType::NeedHelp);
        return call->helpId;
    }
    /// Amber stands at his harbour, and has seen the call. Her game still shows what his last voyage wanted.
    Ref<ShipDataCellItem> VisitHarbour() {
        Change(Amber);
        FriendModule->visitFriendData = OwnServices::Get(NetModule->ReFindUserData(russet));
        auto production = New<::SLGDiskData>();
        production->unlockShipCount = 1;
        production->shipDatas = {New<ShipData>()};
        // Her copy wants 9 of 1102, the call 1 of 1101. The cell is returned so that a test can
        // see LoadShipRequests change that very object.
        auto stale = production->shipDatas[0]->needItems.Add(New<ShipDataCellItem>());
        stale->itemCount = ItemCount::Of("1102", 9);
        SLGModule->LoadFriendSLGData(production);
        SceneBuildModule->LoadMapByFriendMode(New<BuildingSaveData>(), true);
        OwnServices::Get(SocialModule->LoadShipRequests(russet));
        return stale;
    }
    static ShipPropHelpType State() { return Ship()->GetPropHelpState(0); }
    static Ref<HelpItems_Ship> Stored(const string& id) { return OwnServices::Get(SocialModule->GetItemData_Ship(id)); }
    string russet;
};
}    // namespace

TEST_F(Cargo, OneOfTwoMatesFillsAPlaceAndTheNextVoyageBeginsAnew) {
    Meet();
    const string first = Call();

    const auto stale = VisitHarbour();
    auto place = New<ShipPropTipsData>();
    EXPECT_TRUE(SocialModule->HasRequestHelpItem(0, 0));
    EXPECT_EQ(stale->itemCount->ItemId, Wheat) << "what she sees is what she gives, and is paid for";
    EXPECT_FALSE(SocialModule->HasRequestHelpItem(0, 1));
    // Written straight to the row after Amber has loaded it. The gift has to be measured against
    // the stored row, where 1 + 1 would exceed the 1 he wants, so her 5 wheat stay.
    for (auto& [column, value] : Dictionary<string, Value>{{"HelpCount", 1}, {"IsComplete", true}})    // Slate is a moment faster
        Store(Russet, "HelpItems_Ship", column, value);
    EXPECT_FALSE(OwnServices::Get(SocialModule->HelpFillProp(place, {})));
    EXPECT_EQ(ItemModule->GetItemCount(Wheat), 5);
    SceneBuildModule->ReLoadMapByPlayer();
    EXPECT_FALSE(SocialModule->HasRequestHelpItem(0, 0)) << "at home these are her own ships";

    Change(Russet);    // it has sailed, and he had never seen that somebody had brought something
    // Without a place index the whole ship counts as sailed. The call must end up received, or its
    // complete row would answer the next call for the same goods.
    OwnServices::Get(SocialModule->MarkShipItemHelpeComplete(0));
    EXPECT_TRUE(Stored(first)->isReceived);
    Ship()->Clear();
    const string second = Call();
    OwnServices::Get(SocialModule->CheckSelfShipHelp());
    EXPECT_EQ(State(), ShipPropHelpType::NeedHelp) << "old goods answer no new call";

    Change(Slate);    // from the chat, at home
    // Gives Slate an open place for the same wheat: helping Russet must not touch it. The second
    // click takes nothing, so 5 wheat become 4 and not 3.
    Ship()->MarkNeedPropHelp(0);
    OwnServices::Get(SocialModule->ClickHelp_Ship(second));
    OwnServices::Get(SocialModule->ClickHelp_Ship(second));
    EXPECT_EQ(ItemModule->GetItemCount(Wheat), 4);
    EXPECT_EQ(State(), ShipPropHelpType::NeedHelp) << "his own ship still waits";
    const string slate = NetModule->SystemId();

    Change(Russet);
    EXPECT_EQ(State(), ShipPropHelpType::NeedHelp) << "who only signs in takes nothing: another device may go on with its save";
    OwnServices::Get(SocialModule->CheckSelfShipHelp());
    EXPECT_EQ(State(), ShipPropHelpType::ExistHelp);
    EXPECT_EQ(Ship()->GetHelpUserId(0), slate);
    EXPECT_TRUE(Stored(second)->isReceived);
    Ship()->ForgetHelp(0);
    const string third = Call();    // he finds some himself
    // Index 1 is a place he has not asked for, and closing it must leave the call for place 0
    // open.
    OwnServices::Get(SocialModule->MarkShipItemHelpeComplete(0, 1));
    EXPECT_FALSE(Stored(third)->isComplete);
    OwnServices::Get(SocialModule->MarkShipItemHelpeComplete(0, 0));
    EXPECT_TRUE(Stored(third)->isComplete && Stored(third)->isReceived);
}

TEST_F(Cargo, ACallThatNobodyHearsIsNone) {
    const HeardLog log{"保存数据失败", "未找到数据"};
    Meet();
    Fault("refuse", "insert", 3);
    auto call = New<HelpItems_Ship>();
    call->itemId = Wheat;
    call->itemCount = 1;
    EXPECT_THROW(OwnServices::Get(SocialModule->PublishHelpItems_Ship(call)), WendleGameService::NoAnswer);
    EXPECT_EQ(State(), ShipPropHelpType::None);
}

TEST_F(Cargo, LeavesTheGiverThoughTheAnswerWasLost) {
    const HeardLog log{"保存数据失败", "JSON解析失败"};
    Meet();
    // Two ways to settle the same loss. First he taps again, and SettleHelp must take nothing
    // more; then SettleHelp has to do it alone. Wheat goes from 5 to 4, and in the second round to
    // 3.
    for (const bool tapsAgain : {true, false}) {
        const string call = Call();
        Change(Slate);
        const int wheat = ItemModule->GetItemCount(Wheat);
        // Unlike a refusal, this lets the row change and spoils the answer. The giver can't know
        // that, so his goods stay until the row has been read again.
        Fault("garble", "insert");
        EXPECT_THROW(OwnServices::Get(SocialModule->ClickHelp_Ship(call)), WendleGameService::NoAnswer);
        EXPECT_EQ(ItemModule->GetItemCount(Wheat), wheat);
        if (tapsAgain) OwnServices::Get(SocialModule->ClickHelp_Ship(call));
        for (int starts = 0; starts < 2; ++starts) OwnServices::Get(SocialModule->SettleHelp());
        EXPECT_EQ(ItemModule->GetItemCount(Wheat), wheat - 1);
        Change(Russet);
        OwnServices::Get(SocialModule->CheckSelfShipHelp());
        EXPECT_EQ(State(), ShipPropHelpType::ExistHelp);
        Ship()->ForgetHelp(0);
    }
}

TEST_F(Cargo, IsPaidOnceThoughTheAnswerWasLost) {
    const HeardLog log{"保存数据失败", "JSON解析失败"};
    Meet();
    Call();
    VisitHarbour();
    ASSERT_TRUE(IsSaved());
    const int coins = ItemModule->GetItemCount(ItemId::Coin);
    Fault("garble", "insert");
    EXPECT_THROW(OwnServices::Get(SocialModule->HelpFillProp(New<ShipPropTipsData>(), {ItemCount::Of(ItemId::Coin, 7)})),
        WendleGameService::NoAnswer);
    // Cargo has a Stored of its own that hides the one in Online, so the base must be named.
    EXPECT_TRUE(Contains(Online::Stored(Amber, "GameSaveData", "DataFactory_GuildData"), "\"promisedPay\":{\"" + russet))
        << "if the game ends here, the next one goes on";
    // Going home forgets the loaded requests, so after the new start the 7 coins have to come from
    // promisedPay in the save. The second SettleHelp must not pay them again.
    SceneBuildModule->ReLoadMapByPlayer();
    ASSERT_TRUE(IsSaved());
    Change(Amber);    // the game has ended, and begins again
    for (int starts = 0; starts < 2; ++starts) OwnServices::Get(SocialModule->SettleHelp());
    EXPECT_EQ(ItemModule->GetItemCount(Wheat), 4);
    EXPECT_EQ(ItemModule->GetItemCount(ItemId::Coin), coins + 7);
    EXPECT_TRUE(IsSaved());
}

TEST_F(Cargo, IsLoadedByMatesAlone) {
    Meet();
    Call();
    // She signs in after this, so that the game meets the empty JoinGuildId.
    Store(Amber, "UserData", "JoinGuildId", "");
    Change(Amber);
    FriendModule->visitFriendData = OwnServices::Get(NetModule->ReFindUserData(russet));
    SceneBuildModule->LoadMapByFriendMode(New<BuildingSaveData>(), true);
    OwnServices::Get(SocialModule->LoadShipRequests(russet));
    EXPECT_FALSE(SocialModule->HasRequestHelpItem(0, 0)) << "the services would refuse her wheat";
}

TEST_F(Cargo, IsNotOfferedForWhatANewVoyageWants) {
    const HeardLog log{"未找到数据"};
    Meet();
    Call();
    VisitHarbour();
    // LoadShipRequests now has to go on with the request that VisitHarbour loaded: a failed query
    // must not pass for an empty answer.
    Fault("refuse", "query", 100);
    OwnServices::Get(SocialModule->LoadShipRequests(russet));    // somebody else has answered a call
    EXPECT_TRUE(SocialModule->HasRequestHelpItem(0, 0)) << "it is still there, as far as she knows";
    // The remembered request is for 1101, so it no longer fits the place, and the reload has to
    // drop it even though the services still refuse.
    SLGModule->GetShipDataByIndex(0)->needItems[0]->itemCount = ItemCount::Of("1102", 9);    // she has gone home, and come back
    OwnServices::Get(SocialModule->LoadShipRequests(russet));
    EXPECT_FALSE(SocialModule->HasRequestHelpItem(0, 0)) << "she would see bread, and give wheat";
    Fault("refuse", "query", 0);
}

TEST_F(Cargo, IsAskedForAnewOnceTheGuildIsGone) {
    Meet();
    Store(Russet, "LCGuildData", "GuildPresidentID", russet);
    Change(Russet);
    Call();
    OwnServices::Get(GuildModule->DisbandGuild());
    // Lets the game run on after the guild is gone. The place must leave NeedHelp, since no mate
    // is left to answer the call.
    Play(1);
    EXPECT_EQ(State(), ShipPropHelpType::None);
}
