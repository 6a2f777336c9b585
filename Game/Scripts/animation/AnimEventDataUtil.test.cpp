/*
 * Checks that shots are parsed and fired from a unit, that an unknown bone falls back to the root,
 * and that an empty id is logged and gives null.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "animation/AnimEventDataUtil.h"
#include "resources/Resources.h"
#include "scene/injects/BaseInject.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"

TEST(AnimEventData, SetsOffWhatAMotionTells) {
    auto unit = ModuleControl::UnitModule->CreateSceneUnit("XiaoHu", nullptr, Vector3(3, 0, 5), false);
    ASSERT_TRUE(unit);
    Frame::Run(0.1f);
    // The first entry names no bone and the second a missing one, so both start at the root; the
    // closing semicolon adds no third entry.
    const auto shots = ConfigUtil::ParserToKeyDatas<InjectKeyValueData>("ClickEffect_Scene;ClickEffect_Scene#no_such_bone;");
    ASSERT_EQ(shots.Count(), 2);
    const auto fired = AnimEventDataUtil::ShootInjects(unit, shots);
    ASSERT_EQ(fired.Count(), 2);
    ASSERT_TRUE(fired[0] && fired[1]);
    EXPECT_LT(
        glm::distance(fired[0]->entity->Position(), fired[1]->entity->Position()), 0.01f);    // a bone that he lacks: the root
    EXPECT_TRUE(AnimEventDataUtil::ShootInjects(unit, {}).IsEmpty());
    HeardLog log{"发射物未配置"};
    EXPECT_FALSE(AnimEventDataUtil::ShootInjectItem(unit, "", ""));
    EXPECT_EQ(log.Count("发射物未配置"), 1);
}
