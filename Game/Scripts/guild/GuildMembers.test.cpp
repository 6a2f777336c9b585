#include "guild/GuildMembers.h"
#include "guild/GuildItemInfo.h"
#include <gtest/gtest.h>

/// A guild of four: the president, an admin, a member, and one whose account is gone.
static List<Ref<GuildMemberItemData>> Four() {
    auto guild = New<GuildItemInfo>();
    guild->guildPresidentID = "chief";
    guild->guildAdmins = {"helper"};
    guild->guildMembersIntegral.MembersIntegral = {{"chief", 5}, {"helper", 40}, {"guest", 10}};
    List<Ref<GuildMemberItemData>> members;
    for (auto& [id, since] : {std::pair("chief", 3), {"gone", -1}, {"helper", 1}, {"guest", 6}}) {
        auto one = members.Add(New<GuildMemberItemData>());
        one->guildInfo = guild;
        one->membersID = id;
        one->state.stateIndex = since;
    }
    return members;
}

TEST(GuildMembers, AreSortedAsThePlayerLikes) {
    const std::pair<MemberSortType, const char*> cases[] = {{MemberSortType::Default, "chief gone helper guest"},
        {MemberSortType::ByContribution, "helper guest chief gone"}, {MemberSortType::State, "guest chief helper gone"},
        {MemberSortType::Post, "chief helper gone guest"}};
    for (auto& [sortType, order] : cases) {
        const auto names = [&](bool unRise) {
            return BaseGuildMembersUI::Sorted(Four(), sortType, unRise).Select([](auto& one) { return one->membersID; });
        };
        EXPECT_EQ(Join(names(true), " "), order) << NameOf(sortType);
        auto upsideDown = names(false);
        upsideDown.Reverse();
        EXPECT_EQ(Join(upsideDown, " "), order) << NameOf(sortType);
    }
}
