/*
 * Checks the colour tables and the group of tweens. The first test builds its own small table,
 * while the second goes through all configured units and compares the painted image with the
 * shared settings. The last one puts two tweens on one object and plays one through the group.
 */
#include "tweens/VokPlayTweenGroup.h"
#include "config/units/SceneUnitCfg.h"
#include "ui/Graphic.h"
#include "ui/UIColorSettings.h"
#include "ui/UIRarityColorSettings.h"

TEST(UIColors, MissingOnesAreWhite) {
    auto colors = New<UIColorSettings>();
    auto red = colors->colorConfigs.Add(New<UIColorItemConfig>());
    red->type = UIColorType::GeneralRedText;
    red->color = {1, 0, 0, 0.5f};
    // The half transparency is lost on purpose here: the tag holds red, green and blue only.
    EXPECT_EQ(colors->GetHTMLColorString(5, UIColorType::GeneralRedText), "<color=#FF0000>5</color>");
    EXPECT_EQ(colors->GetColor(UIColorType::Jump), Color());
    EXPECT_EQ(UIRarityColorSettings::GetType(Rarity::Gold), UIRarityColorType::UR);
    EXPECT_EQ(UIRarityColorSettings::GetType(Rarity::NPC), UIRarityColorType::R);
}

TEST(UIColors, AFriendsFrameShowsHowRareHeIs) {
    auto frame = New<Entity>();
    auto image = frame->AddComponent<Image>();
    auto painter = frame->AddComponent<UIRarityColorItem>();
    for (auto& unit : SceneUnitCfg::Instance()->ConfigList()) {
        painter->UpdateColorByUnit(unit->SceneUnitId);
        // The expected type is taken from the row itself, because GetType would turn an NPC into
        // R.
        EXPECT_EQ(image->color, UIRarityColorSettings::Instance()->GetColor(
                                    unit->IsNPC ? UIRarityColorType::NPC : UIRarityColorType(int(unit->Rarity))))
            << unit->SceneUnitId;
    }
    // A given colour wins, so the empty id is never looked up.
    painter->UpdateColor("", {1, 0, 0, 1});
    EXPECT_EQ(image->color, Color(1, 0, 0));
}

TEST(VokPlayTweenGroup, OneOfSeveralMotionsIsOn) {
    auto object = New<Entity>();
    auto first = object->AddComponent<VokPlayTween>(), second = object->AddComponent<VokPlayTween>();
    // The first tween keeps its default group, so group 2 can only mean the second.
    second->tweenGroup = 2;
    auto group = object->AddComponent<VokPlayTweenGroup>();
    EXPECT_EQ(group->GetPlayTweenByGroup(2), second);
    EXPECT_FALSE(group->GetPlayTweenByGroup(3));
    group->PlayTweenGroupChildren()[1]->PlayTween();
    EXPECT_FALSE(first->Enabled());
    EXPECT_TRUE(second->Enabled());
}
