/*
 * Checks the sorting of guild members and the window in which a president sends members away.
 * Sorting is tested as plain data on four members made by hand. The window runs on the online
 * fixture: the test overwrites the stored members, posts the change event as if others had edited
 * the guild, makes queries fail, and looks at the list and its tip.
 */
#include "guild/GuildMembers.h"
#include "Tests/OnlineGame.h"
#include "guild/GuildItemInfo.h"
#include "guild/GuildMemberWindow.h"
#include "guild/GuildModule.h"
#include "input/Input.h"
#include "ui/Canvas.h"
#include "ui/Controls.h"

/// A guild of four: the president, an admin, a member, and one whose account is gone.
static List<Ref<GuildMemberItemData>> Four() {
    auto guild = New<GuildItemInfo>();
    guild->guildPresidentID = "chief";
    guild->guildAdmins = {"helper"};
    guild->guildMembersIntegral.MembersIntegral = {{"chief", 5}, {"helper", 40}, {"guest", 10}};
    List<Ref<GuildMemberItemData>> members;
    // The number beside each id becomes stateIndex. IsKnown needs it above 0, so "gone" with -1
    // counts as unknown.
    for (auto& [id, since] : {std::pair("chief", 3), {"gone", -1}, {"helper", 1}, {"guest", 6}}) {
        auto one = members.Add(New<GuildMemberItemData>());
        one->guildInfo = guild;
        one->membersID = id;
        one->state.stateIndex = since;
    }
    return members;
}

TEST(GuildMembers, AreSortedAsThePlayerLikes) {
    // By points the order is 40, 10, 5 and then "gone", who has no entry; by state it is 6, 3, 1,
    // -1. For Post, "gone" and "guest" hold none, so they stay in the order in which they came.
    const std::pair<MemberSortType, const char*> cases[] = {{MemberSortType::Default, "chief gone helper guest"},
        {MemberSortType::ByContribution, "helper guest chief gone"}, {MemberSortType::State, "guest chief helper gone"},
        {MemberSortType::Post, "chief helper gone guest"}};
    for (auto& [sortType, order] : cases) {
        const auto names = [&](bool unRise) {
            return BaseGuildMembersUI::Sorted(Four(), sortType, unRise).Select([](auto& one) { return one->membersID; });
        };
        EXPECT_EQ(Join(names(true), " "), order) << NameOf(sortType);
        // The other direction has to be the exact mirror, ties and default order included.
        auto upsideDown = names(false);
        upsideDown.Reverse();
        EXPECT_EQ(Join(upsideDown, " "), order) << NameOf(sortType);
    }
}

TEST_F(Online, WhoSendsMembersAwayKeepsHisPressesAndTicksWhileOthersChangeTheGuild) {
    const HeardLog log{"UserData is null", "未找到数据"};
    SignUp(Russet);
    Change(Russet);
    auto plan = New<GuildItemInfo>();
    plan->guildName = "Snails";
    OwnServices::Get(GuildModule->CreateGuild(plan));
    const List<string> members{GuildModule->UserSystemId(), "a", "b", "c", "d", "e", "f", "g"};    // accounts that are gone
    Store(Russet, "LCGuildData", "GuildMembers", ToJson(members));

    GuildRemoveMemberWindow::Instance()->Show();
    const auto list = GuildRemoveMemberWindow::Instance()->Control()->guildemberItemSelectUI;
    // Eight ids are stored but seven rows awaited: the president himself is not offered.
    ASSERT_TRUE(Wait([&] { return list->Count() == 7; }));
    Play(1);
    const auto ticked = [&] {
        return Join(list->GetListAT().Where([](auto& row) { return row->selectShow->IsActive(); }).Select([](auto& row) {
            return row->GetIData()->membersID;
        }),
            " ");
    };
    const auto row = Cast<GuildMemberItem>(list->GetItem(0));
    const string id = row->GetIData()->membersID;
    const Vector2 finger = row->entity->rect->WorldRect().Center();
    // The finger goes down before the refresh and up two seconds after it, so the press has to
    // outlive the refresh and tick the same row.
    Input::Feed({.kind = InputKind::PointerDown, .position = finger});
    Play(0.1f);
    GuildModule->PostInfoChangEven();
    Play(2);
    Input::Feed({.kind = InputKind::PointerUp, .position = finger});
    Play(0.1f);
    EXPECT_EQ(ticked(), id);
    list->ScrollRect()->VerticalPosition(0);
    GuildModule->PostInfoChangEven();
    Play(2);
    EXPECT_TRUE(list->GetItem(6)) << "the list has jumped to its start";
    list->ScrollRect()->VerticalPosition(1);
    EXPECT_EQ(ticked(), id);

    // The next time nobody answers: nobody stands there to be ticked for nothing, nor is he told that there is nobody
    const auto nobody = GuildRemoveMemberWindow::Instance()->Control()->nullTip;
    const auto openUnanswered = [&] {
        GuildRemoveMemberWindow::Instance()->Close();
        Play(1);
        Fault("refuse", "query");
        GuildRemoveMemberWindow::Instance()->Show();
        Play(1);
        EXPECT_EQ(list->Count(), 0);
        EXPECT_FALSE(nobody->IsActive());
    };
    openUnanswered();
    Store(Russet, "LCGuildData", "GuildMembers", ToJson(List<string>{GuildModule->UserSystemId()}));
    GuildModule->PostInfoChangEven();
    ASSERT_TRUE(Wait([&] { return nobody->IsActive(); }));
    // The tip has just been shown, so this also checks that it does not linger when the window
    // opens again.
    openUnanswered();
}
