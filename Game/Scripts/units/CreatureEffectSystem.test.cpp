#include "units/CreatureEffectSystem.h"
#include <gtest/gtest.h>
#include "animation/BaseAnimationSystem.h"
#include "tweens/VokTweener.h"
#include "units/StaticObject.h"

namespace {
struct Actor : StaticObject {
    Ref<BaseSpineAnimSystem> AnimSystem() const override { return system; }
    Ref<BaseSpineAnimSystem> system = New<BaseSpineAnimSystem>();
};
struct CreatureEffects : testing::Test {
    CreatureEffects() {
        figure->skeletonData = Load<SkeletonData>("SceneUnit/Fox/Fox_SkeletonData");
        figure->Initialize();
        actor->system->skAnim = figure;
        effects->Init(actor);
    }
    Color ColorOf() const {
        auto block = New<PropertyBlock>();
        figure->GetBlock(block);
        return block->GetColor("_Color");
    }
    Ref<Actor> actor = New<Entity>("actor")->AddComponent<Actor>();
    Ref<SkeletonAnimation> figure = New<Entity>("figure", actor->entity)->AddComponent<SkeletonAnimation>();
    Ref<CreatureEffectSystem> effects = New<CreatureEffectSystem>();
};
}    // namespace

TEST_F(CreatureEffects, ColoursMultiplyAndLeaveOtherValuesAlone) {
    effects->SetOutLine();
    effects->SetAnimationMainColor("dusk", {1, 0.5f, 0.5f});
    effects->SetAnimationMainColor("rain", {0.5f, 1, 1});
    EXPECT_EQ(ColorOf(), Color(0.5f, 0.5f, 0.5f));
    effects->SetAnimationMainColor("dusk", Color());
    EXPECT_EQ(ColorOf(), Color(0.5f, 1, 1));
    EXPECT_FLOAT_EQ(effects->GetMaterialPropertyBlock(figure, "_OutLineSize").GetFloat(), 0.001f);
}

TEST_F(CreatureEffects, NamelessShadowsCloseFromTheLast) {
    effects->OpenGhost("own", {Color(1, 1, 1)});
    effects->OpenGhost(Color(1, 0, 0));
    effects->OpenGhost(Color(0.5f, 0.5f, 0.5f));
    auto ghost = figure->GetComponent<SkeletonGhost>();
    EXPECT_EQ(Pixel(ghost->color).r, 128);
    EXPECT_EQ(Pixel(ghost->color).g, 0);
    effects->CloseGhost();
    EXPECT_EQ(ghost->color, Color(1, 0, 0));
    for (int i = 0; i < 2; ++i) effects->CloseGhost();
    EXPECT_TRUE(ghost->Enabled());
    effects->CloseGhost("own");
    EXPECT_FALSE(ghost->Enabled());
}

TEST_F(CreatureEffects, AShaderEffectGivesHimHisOwnLookBack) {
    const auto own = Shader::Find("Friend"), fading = Shader::Find("TumbroSimpleLitMask");
    figure->material = New<Material>(own);
    auto effect = New<ShaderEffectKeyData>();
    effect->Init("_TweenValue#0#1#0.5");
    int ends = 0;
    effect->onPlayEnd = {nullptr, [&] { ++ends; }};
    effects->PlayShaderEffect("TumbroSimpleLitMask", effect);
    Frame::Run(0.25f);
    EXPECT_EQ(effects->CurrentShaderUrl(), "TumbroSimpleLitMask");
    EXPECT_EQ(figure->material->GetShader(), fading);
    EXPECT_NEAR(effects->GetMaterialPropertyBlock(figure, "_TweenValue").GetFloat(), 0.5f, 0.1f);
    Frame::Run(1);
    EXPECT_EQ(effects->CurrentShaderUrl(), "");
    EXPECT_EQ(figure->material->GetShader(), own);
    EXPECT_EQ(ends, 1);
    effects->SetShader("NoSuchShader", false, 1);
    EXPECT_EQ(figure->material->GetShader(), own);
}
