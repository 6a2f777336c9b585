/*
 * Checks the scene's effects by the order and the second in which they act. Callbacks add letters
 * to one string, so a single comparison shows which ran, how often and in what order. The tests go
 * through transitions, effects before the camera, the limit of one tap a frame and the mask layer.
 * The last one calls the shader tweens directly and steps a frame for the lines that follow moving
 * objects.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "graphics/Lines.h"
#include "graphics/Material.h"
#include "graphics/Renderer.h"
#include "graphics/Screen.h"
#include "graphics/Volume.h"
#include "resources/Template.h"
#include "scene/CameraModule.h"
#include "scene/DayNightModule.h"
#include "scene/EffectModule.h"
#include "scene/FrameUtil.h"
#include "scene/LineLinkTransform.h"
#include "scene/TweenShaderValue.h"
#include "ui/Canvas.h"
#include "ui/UIExtensionModule.h"

namespace {
struct Effects : testing::Test, ModuleControl {
    // AddCameraEffect hangs its effects on the main camera, so the tests need one to exist.
    Effects() {
        auto camera = New<Entity>("Camera");
        camera->tag = "MainCamera";
        camera->AddComponent<Camera>();
    }
    string heard;
    Action<> Note(char letter) {
        return {nullptr, [this, letter] { heard += letter; }};
    }
};
}    // namespace

TEST_F(Effects, CoverTheScreenWhileItChanges) {
    struct Case {
        const char* id;
        float cutIn, end;
    };    // seconds
    // Each run lasts one second in the dark. EnterGameCloud cuts in after 0.15 and starts to open
    // at 1.15; CloudInOut must close first and so cuts in only at 1.1.
    for (auto [id, cutIn, end] : {Case{CutToEffectId::CutToEffect_Ring, 0.5f, 2}, {CutToEffectId::CutToEffect_Points, 0.5f, 2},
             {CutToEffectId::EnterGameCloud, 0.15f, 2.7f}, {CutToEffectId::CloudInOut, 1.1f, 3.6f}}) {
        heard.clear();
        auto effect = EffectModule->PlayCutToEffect(id, 1, Note('i'), Note('e'));
        // The four looks fall at 0.1 before the cut, 0.3 after it, 0.2 before the end and 0.4
        // after it. For CutToEffect_Ring that is 0.4, 0.8, 1.8 and 2.4 seconds.
        Frame::Run(cutIn - 0.1f);
        EXPECT_EQ(heard, "") << id;
        Frame::Run(0.4f);
        EXPECT_EQ(heard, "i") << id;
        Frame::Run(end - cutIn - 0.5f);
        EXPECT_EQ(heard, "i") << id;
        Frame::Run(0.6f);
        EXPECT_EQ(heard, "ie") << id;
        EXPECT_FALSE(effect) << id;
    }
    heard.clear();
    HeardLog log;
    // Without a template the plain transition takes over, and it runs both callbacks before
    // PlayCutToEffect returns.
    EffectModule->PlayCutToEffect("NoSuchEffect", 1, Note('i'), Note('e'));    // the player goes on all the same
    EXPECT_EQ(heard, "ie");
    EXPECT_EQ(log.Count("找不到特效:VFX/CutToEffect/NoSuchEffect"), 1);
}

TEST_F(Effects, CloudsThatPartLetTapsThrough) {
    Screen::SetSize(1920, 1080);
    UIExtensionModule->SetTopWindowLayer(Visitor::Window->GetContainer());
    EffectModule->PlayCutToEffect(CutToEffectId::EnterGameCloud, 1);
    Frame::Run(1);
    // At 1 second the clouds are still closed and catch the tap. At 1.5 they are parting, since
    // 0.15 and the dark second are over, and taps pass though the effect has not ended.
    EXPECT_TRUE(UIRaycast::IsOver({960, 540}));
    Frame::Run(0.5f);
    EXPECT_FALSE(UIRaycast::IsOver({960, 540}));
}

TEST_F(Effects, StandBeforeTheCameraUntilTheyAreRemoved) {
    HeardLog log;
    // The template is missing, so the effect stands on an empty entity without particles. The
    // second call finds it under its id and loads nothing, hence a single log line; with no
    // particles to wait for, it goes soon after its removal.
    auto rain = EffectModule->AddCameraEffect("rain", "NoRain");
    EXPECT_TRUE(EffectModule->AddCameraEffect("rain", "NoRain") == rain);
    EXPECT_EQ(log.Count("找不到特效"), 1);
    EXPECT_EQ(rain->entity->localPosition, Vector3(0, 0, 10));
    EffectModule->RemoveCameraEffect("rain");
    Frame::Step();
    Frame::Step();
    EXPECT_FALSE(rain);
    EXPECT_FALSE(EffectModule->AddSceneEffect("snow", "Snow"));    // without an island

    auto window = New<Entity>("fireflies")->AddComponent<ParticleEffectObject>();
    window->rangeTimeObj = New<Entity>("shown", window->entity);
    window->timeStart = 6, window->timeEnd = 18;
    // Switched off and on again so that OnEnable runs with the range set; it starts to listen only
    // if SetRangeTimeActive is already true.
    window->Enabled(false);
    window->SetRangeTimeActive = true;
    // 1079 minutes are 17:59, still inside the range from 6 to 18. 1080 is exactly 18:00, and the
    // end hour no longer belongs to it.
    DayNightModule->SetDayTimeM(1079);
    window->Enabled(true);
    EXPECT_TRUE(window->rangeTimeObj->IsActive());
    DayNightModule->SetDayTimeM(1080);
    EXPECT_FALSE(window->rangeTimeObj->IsActive());
}

TEST_F(Effects, AnswerOneTapAFrame) {
    EffectModule->CheckTriggerClickEffect(Note('1'));
    EffectModule->CheckTriggerClickEffect(Note('2'));
    FrameUtil::CheckFrame("a", Note('a'));
    // Dropped, because the key "a" has already run in this frame; "c" has a turn of its own.
    FrameUtil::CheckFrame("a", Note('b'));
    FrameUtil::CheckFrame("c", Note('c'));
    EXPECT_EQ(heard, "1ac");
    Frame::Step();
    Frame::Step();
    EffectModule->CheckTriggerClickEffect(Note('3'));
    FrameUtil::CheckFrame("a", Note('d'));
    EXPECT_EQ(heard, "1ac3d");

    auto object = New<Entity>("masked");
    object->layer = 3;
    EffectModule->AddSceneMaskEffect(object);
    EXPECT_EQ(Scene::LayerName(object->layer), LayerName::SceneObjectMask);
    EffectModule->RemoveSceneMaskEffect(object);
    EXPECT_EQ(object->layer, 3);
}

TEST(SceneTweens, LeadShaderValuesAndLines) {
    auto object = New<Entity>("picture");
    auto renderer = object->AddComponent<SpriteRenderer>();
    renderer->material = New<Material>(Shader::Find("Tint"));
    auto value = object->AddComponent<TweenShaderValue>();
    value->shaderName = "_Alpha";
    value->fromValue = 0.2f, value->toValue = 0.6f;
    value->OnUpdate(0.5f, false);
    // Halfway from 0.2 to 0.6 is 0.4.
    EXPECT_FLOAT_EQ(renderer->OwnMaterial()->GetFloat("_Alpha"), 0.4f);
    auto color = object->AddComponent<TweenShaderColor>();
    color->shaderName = "_Color";
    color->toColor = {1, 0, 0, 1};
    // A factor of 1.2 overshoots, yet the colour must stop at toColor. It goes to the renderer's
    // property block and leaves the material's own colour as it was.
    color->OnUpdate(1.2f, false);
    auto block = New<PropertyBlock>();
    renderer->GetBlock(block);
    EXPECT_EQ(block->GetColor("_Color"), Color(1, 0, 0, 1));
    EXPECT_EQ(renderer->OwnMaterial()->GetColor("_Color"), Color());

    auto rope = New<Entity>("rope")->AddComponent<LineLinkTransform>();
    rope->LineRenderers = {New<Entity>()->AddComponent<LineRenderer>()};
    rope->offsetLineRenderers = {New<Entity>()->AddComponent<LineRenderer>()};
    rope->offset = 0.5f;
    for (float x : {1.0f, 2.0f, 4.0f}) {
        rope->Transforms.Add(New<Entity>());
        rope->Transforms.Last()->Position({x, 1, 0});
    }
    Frame::Step();
    // The line takes its points from the objects in order, so the third lies at x 4. The offset
    // line runs 0.5 higher, from y 1 to 1.5.
    EXPECT_EQ(rope->LineRenderers[0]->points[2], Vector3(4, 1, 0));
    EXPECT_EQ(rope->offsetLineRenderers[0]->points[0], Vector3(1, 1.5f, 0));
}
