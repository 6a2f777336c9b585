/*
 * Runs the workbench tools on small scenes built by hand and compares what they leave behind with
 * figures that can be worked out on paper. Each test makes its own entities, sets the fields a
 * tool reads, and then calls it directly or lets frames pass where the result needs time. Tools
 * reached through Instance() are shared by the tests that use them, so those tests look at the
 * meshes and objects they asked for themselves. Where a component reads its fields on waking, the
 * entity stays inactive until they are filled in.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "devtools/workbench/Cable.h"
#include "devtools/workbench/CameraMesh.h"
#include "devtools/workbench/DragAreaSample.h"
#include "devtools/workbench/ExampleClock.h"
#include "devtools/workbench/RollObject.h"
#include "devtools/workbench/SpriteToMesh.h"
#include "devtools/workbench/TextureLOD.h"
#include "graphics/Camera.h"
#include "graphics/Lines.h"
#include "graphics/Mesh.h"
#include "physics/Physics2D.h"
#include "progress/ObjectStateModule.h"
#include "progress/StateObjects.h"
#include "ui/LocalizationLabel.h"
#include "ui/widgets/ColliderArea.h"

TEST(Cable, HangsAndBearsTwoPointsInOnePlace) {
    auto line = New<Entity>("rope")->AddComponent<LineRenderer>();
    // The third and fourth points coincide, so the piece between them has length zero. A direction
    // worked out by dividing by that length would not be finite, which is what the loop below
    // looks for in every point.
    line->points = {{-2, 0, 0}, {-1, -1, 0}, {0, -1, 0}, {0, -1, 0}, {1, -1, 0}, {2, 0, 0}};
    auto cable = line->AddComponent<Cable>();
    cable->startPointLock = cable->endPointLock = true;
    Frame::Run(60);
    for (auto& point : line->points) EXPECT_TRUE(std::isfinite(point.x) && std::isfinite(point.y));
    EXPECT_EQ(line->points.First(), Vector3(-2, 0, 0));
    EXPECT_EQ(line->points.Last(), Vector3(2, 0, 0));
    // The middle must still hang after the run, yet not stretch without limit: anything between
    // -0.8 and -2 will do, so small changes to the simulation don't break the test.
    EXPECT_LT(line->points[2].y, -0.8f);
    EXPECT_GT(line->points[2].y, -2);
}

TEST(RollObject, RollsWithoutEnd) {
    auto parent = New<Entity>("digits");
    for (int i = 0; i < 10; ++i) New<Entity>(Text(i), parent);
    auto roll = parent->AddComponent<RollObject>();
    roll->digiParent = parent;
    roll->spacing = 0.3f;
    Frame::Step();
    List<string> heard;
    roll->OnRollObjectEvent += {nullptr, [&heard](RollObjectEventType type) { heard.Add(string(NameOf(type))); }};
    roll->SetIndex(3);
    EXPECT_FLOAT_EQ(parent->localPosition.y, -0.3f);

    // Each row is a start, a direction and the expected end. With ten digits the roll wraps: Next
    // from 9 gives 0 and the state Min, Last from 0 gives 9 and the state Max.
    const struct {
        int from;
        bool isNext;
        int to;
        const char* event;
        RollObjectState state;
    } steps[] = {{3, true, 4, "Next", RollObjectState::Normal}, {9, true, 0, "Next", RollObjectState::Min},
        {0, false, 9, "Last", RollObjectState::Max}};
    for (auto& step : steps) {
        roll->SetIndex(step.from);
        // SetIndex comes first and the list is emptied after it, so only what the step itself
        // reports is compared.
        heard.Clear();
        step.isNext ? roll->Next() : roll->Last();
        Frame::Step();
        EXPECT_EQ(roll->index, step.to);
        EXPECT_EQ(heard, (List<string>{step.event}));
        EXPECT_EQ(roll->RollObjectStateing(), step.state);
    }
    // Positions are counted in spacings, and letting go settles on the nearest whole one: 1.4
    // falls back to 1 and 1.6 goes on to 2. The tie at -1.5 goes up to -1, not away from zero to
    // -2.
    const std::pair<float, float> dragged[] = {{1.4f, 1}, {1.6f, 2}, {-1.4f, -1}, {-1.5f, -1}, {-1.6f, -2}};
    for (auto& [from, to] : dragged) {
        roll->moveToPosi.y = from * 0.3f;
        roll->OnEnd();
        EXPECT_NEAR(roll->moveToPosi.y, to * 0.3f, 0.0001f) << from;
    }
    EXPECT_EQ(heard.Last(), "End");
}

TEST(ClockDragControl, AFullTurnIsAnHour) {
    auto object = New<Entity>("clock");
    auto clock = New<Entity>("time", object);
    // Inactive until the label is assigned and the text component is there, so that the clock
    // doesn't wake without them.
    clock->SetActive(false);
    auto shown = clock->AddComponent<ExampleClock>();
    shown->label = clock->AddComponent<LocalizationLabel>();
    clock->AddComponent<SdfText>();
    clock->SetActive(true);
    auto dial = object->AddComponent<ClockDragControl>();
    dial->hourStick = New<Entity>("hour", object);
    dial->mimutesStick = New<Entity>("minutes", object);
    dial->clock = shown;
    EXPECT_EQ(shown->label->CurrentText(), "00:00");

    dial->UpdateClock(10, 8);
    // The hour hand turns 30 degrees an hour and half a degree a minute: 10 * 30 + 8 / 2 = 304.
    // The minute hand turns 6 degrees a minute: 8 * 6 = 48. Both are negative because clockwise is
    // a negative rotation about z.
    EXPECT_EQ(dial->hourStick->localRotation.z, -304);
    EXPECT_EQ(dial->mimutesStick->localRotation.z, -48);
    // The minutes shown are 60 less a sixth of the angle: 354 gives 60 - 59 = 1, and 180 gives 30.
    // A turn of 1 moves the hour on, and hours wrap at twelve, so 11:30 becomes 00:30. Going back
    // from a full hour lands in the hour before, as 10:00 does with 09:59.
    const struct {
        int hour, minutes;
        float angle;
        int turns;
        const char* text;
    } cases[] = {{10, 0, 354, 1, "11:01"}, {10, 0, 6, 0, "09:59"}, {0, 0, 12, 0, "11:58"}, {10, 30, 6, 0, "10:59"},
        {0, 0, 6, -1, "11:59"}, {11, 30, 180, 1, "00:30"}};
    for (auto& c : cases) {
        dial->UpdateClock(c.hour, c.minutes);
        dial->OnDragAngleBeginHandle(0, 0);
        dial->OnDragAngleMoveHandle(c.angle, c.turns);
        EXPECT_EQ(shown->label->CurrentText(), c.text);
    }
}

// Puts an area at depth 5 while the ship is at depth 0, so a drop shows whether the ship takes
// over only x and y.
static Ref<DragAreaSample> Berth(const string& name, float x, DragAreaSampleAreaType type = DragAreaSampleAreaType::AirPort) {
    auto area = New<Entity>(name)->AddComponent<DragAreaSample>();
    area->entity->Position({x, 0, 5});
    area->areaType = type;
    return area;
}
TEST(DragItemSample, OnlyAFreePlaceTakesIt) {
    auto a = Berth("a", 1), b = Berth("b", 2), forbidden = Berth("forbidden", 3, DragAreaSampleAreaType::Forbidden);
    auto ship = New<Entity>("ship")->AddComponent<DragItemSample>(), other = New<Entity>("other")->AddComponent<DragItemSample>();
    b->MoveIn(other);
    const auto drop = [&](const Ref<Entity>& below) {
        ship->DragBegin(ship->entity);
        // Carries the ship well away from every berth, so that a refused drop has to bring it back
        // and can't pass by having stayed where it was.
        ship->entity->Position({7, 7, 0});
        ship->DragEnd(ship->entity, below);
        return ship->entity->Position();
    };
    EXPECT_EQ(drop(a->entity), Vector3(1, 0, 0));
    // Three refusals for three reasons: a already holds the ship itself, b holds the other one,
    // and the last is of the forbidden type. Each time the ship returns to its berth at x = 1.
    for (auto& place : {a, b, forbidden}) EXPECT_EQ(drop(place->entity), Vector3(1, 0, 0));
    EXPECT_EQ(drop(nullptr), Vector3(1, 0, 0));
    EXPECT_EQ(a->inItem, ship);
    // Once the other has left, the same drop on b succeeds, and it must also empty a: a ship may
    // not hold two berths.
    other->OwnerMoveOut();
    drop(b->entity);
    EXPECT_TRUE(a->IsEmpty() && b->inItem == ship);
}

TEST(SpriteToMesh, FoldsAtItsLines) {
    auto tool = SpriteToMeshTool::Instance();
    auto sprite = Sprite::Create(New<Texture>(400, 200));
    auto flat = tool->SpriteToMesh(sprite, {});
    EXPECT_EQ(std::pair(flat->vertices.Count(), flat->triangles.Count()), std::pair(4, 18));

    // The picture is 4 wide and 2 high, with its middle at zero. Folds at -1 and 1 turn the outer
    // strips, each 1 wide, by 90 degrees, so their far edges stand at depth 1 above the folds. The
    // second fold also lifts its strip by 0.5.
    auto bent =
        tool->SpriteToMesh(sprite, {{.xAnchor = -1, .rotateAngle = 90}, {.xAnchor = 1, .rotateAngle = 90, .yOffset = 0.5f}});
    // Corners run along the bottom from left to right and back along the top, so 3 and 4 are the
    // two ends of the right edge and 0 and 7 those of the left.
    const struct {
        int corner;
        Vector3 place;
    } corners[] = {{0, {-1, -1, 1}}, {1, {-1, -1, 0}}, {2, {1, -1, 0}}, {3, {1, -0.5f, 1}}, {4, {1, 1.5f, 1}}, {7, {-1, 1, 1}}};
    for (auto& c : corners)
        EXPECT_LT(glm::distance(bent->vertices[c.corner], c.place), 0.001f)
            << c.corner << " is at " << ToText(bent->vertices[c.corner]);
    // Folding moves corners but not the picture on them: the fold at -1 is 1 of 4 units from the
    // left edge, hence 0.25.
    EXPECT_EQ(bent->uv[1], Vector2(0.25f, 0));
}

TEST(SpriteToMesh, MakesLinesInPairs) {
    auto editor = New<Entity>("house")->AddComponent<SpriteToMeshEditor>();
    editor->AddComponent<SpriteRenderer>()->sprite = Sprite::Create(New<Texture>(400, 200));
    auto& build = editor->RangeBuild();
    build.baseOffsetData.xAnchor = 0.5f;
    build.CreateBuild();
    const auto lines = [&] { return editor->offsetDatas.Select([](auto& line) { return line.xAnchor; }); };
    // Lines mirror each other about the middle, and a build replaces those of the build before:
    // the second list has four again, not eight.
    EXPECT_EQ(lines(), (List<float>{-1.5f, -1, 1, 1.5f}));
    build.rangeBuildMode = RangeBuildMode::Subdivision;
    build.CreateBuild();
    EXPECT_EQ(lines(), (List<float>{-1.01f, -0.01f, 0.01f, 1.01f}));
    EXPECT_FALSE(editor->GetComponent<SpriteRenderer>()->Enabled());
    // Four lines and the two outer edges make six columns with two corners each.
    EXPECT_EQ(editor->meshFilter->mesh->vertices.Count(), 12);
    editor->SetShowMode(false);
    // A build turns the mesh's renderer on even when the show mode has just been set to false.
    build.CreateBuild();
    EXPECT_TRUE(editor->meshRenderer->Enabled()) << "one of both is seen";
}

TEST(SpriteToMesh, ManyPicturesBecomeOne) {
    List<Ref<SpriteRenderer>> pictures;
    auto sheet = New<Texture>(300, 100);
    const Color colors[] = {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}};
    for (int i = 0; i < 3; ++i) {
        sheet->SetPixels(i * 100, 0, Picture(100, 100, colors[i]));
        auto picture = New<Entity>("picture")->AddComponent<SpriteRenderer>();
        picture->sprite = Sprite::Create(sheet, {float(i) * 100, 0, 100, 100});
        // Pictures 1 wide stand at 0, 10 and 20, so the joined bounds must be 20 + 1 = 21 wide.
        picture->entity->Position({float(i) * 10, 0, 0});
        pictures.Add(picture);
    }
    auto info = SpriteToMeshTool::Instance()->GenerateMeshAndMaterial(pictures, "three");
    ASSERT_TRUE(info);
    EXPECT_EQ(info->texture->Width(), 512);
    ASSERT_EQ(info->mesh->vertices.Count(), 12);
    EXPECT_EQ(info->mesh->bounds.Size(), Vector3(21, 1, 0));
    for (int i = 0; i < 3; ++i) {    // each shows its own part of the sheet
        // Corners 0 and 2 lie opposite each other, so half their sum is the middle of the picture.
        // Times the texture's size of 512 that makes 256 for the sum.
        const Vector2 middle = (info->mesh->uv[i * 4] + info->mesh->uv[i * 4 + 2]) * 256.0f;
        EXPECT_EQ(info->texture->GetPixel(int(middle.x), int(middle.y)), Pixel(colors[i]));
    }
    const HeardLog log{"超过最大支持的 SpriteRenderer 数量：2，将只处理前 2 个。"};
    // With a limit of 2 the third picture is left out and the log says so, but a mesh still comes
    // back: two pictures of four corners.
    EXPECT_EQ(SpriteToMeshTool::Instance()->GenerateMeshAndMaterial(pictures, "two", nullptr, 2)->mesh->vertices.Count(), 8);
}

TEST(DrawMesh, ShowsAnOutlineForSomeTime) {
    auto system = DrawMeshSystem::Instance();
    auto parent = New<Entity>("parent");
    const List<Vector2> square{{0, 0}, {4, 0}, {4, 2}, {0, 2}};
    const auto draw = [&] { system->DrawMesh_ByTime(7, square, parent, MaterialName::MonsterAlert, 3); };
    draw();
    auto drawn = system->MeshObject2Ds[7];
    EXPECT_EQ(drawn->meshFilter->mesh->triangles.Count(), 6);
    EXPECT_TRUE(drawn->meshRenderer->material);
    // Drawing again under the same number after one second restarts the three seconds on the same
    // object. At 3.5 seconds from the start it is 2.5 old and still there; one second later its
    // time is over.
    Frame::Run(1);
    draw();
    Frame::Run(2.5f);
    EXPECT_TRUE(drawn);
    Frame::Run(1);
    EXPECT_FALSE(drawn);
    EXPECT_EQ(parent->ChildCount(), 0);
}

TEST(DrawMesh, SeveralOutlinesAndWhatACameraSees) {
    auto object = New<Entity>("mesh");
    object->AddComponent<MeshFilter>();
    auto mesh = object->AddComponent<BaseDrawMesh>();
    mesh->SetVertices(List<List<Vector2>>{{{0, 0}, {1, 0}, {1, 1}}, {{5, 0}, {7, 0}, {7, 2}, {5, 2}}});
    mesh->UpdateMesh();
    EXPECT_EQ(mesh->MeshSet()->SubMeshCount(), 2);
    EXPECT_EQ(mesh->MeshSet()->Triangles(1).Count(), 6);
    // Both outlines share one list of vertices, and the first takes places 0 to 2, so the indices
    // of the second must begin at 3 or later.
    EXPECT_GE(mesh->MeshSet()->Triangles(1)[0], 3);
    {
        const HeardLog log{"Error: verticesGroup, uvGroup, and trianglesGroup size mismatch."};
        // One group of coordinates is now missing for two outlines. The update must report that
        // and leave the mesh empty, not half built.
        mesh->uvGroup.Clear();
        mesh->UpdateMesh();
        EXPECT_TRUE(mesh->MeshSet()->vertices.IsEmpty());
    }

    auto camera = New<Entity>("eye")->AddComponent<Camera>();
    camera->isOrthographic = true;
    camera->orthographicSize = 2;
    camera->entity->Position({2, 1, -10});
    // A square target makes the view as wide as it is high: 4 by 4 about (2, 1), so x from 0 to 4
    // and y from -1 to 3. The corner (4, 2) is then seen at (4 / 4, 3 / 4).
    camera->target = New<RenderTarget>(64, 64);
    mesh->verticesGroup.Clear();
    mesh->SetVertices(List<Vector2>{{0, 0}, {4, 0}, {4, 2}, {0, 2}});
    mesh->UpdateMesh();
    mesh->UpdateUVByCamera(camera);
    EXPECT_LT(glm::distance(mesh->MeshSet()->uv[2], Vector2(1, 0.75f)), 0.001f);
}

TEST(SpaceDisorderAreaMesh, BringsACameraOfItsOwn) {
    auto object = New<Entity>("area");
    object->Position({10, 0, 0});
    object->AddComponent<PolygonCollider2D>()->points = {{0, 0}, {4, 0}, {4, 2}, {0, 2}};
    auto area = object->AddComponent<SpaceDisorderAreaMesh>();
    area->BuildImageByPoint();
    // Half of the outline's longer side, 4. The camera stands over the outline's middle, (2, 1),
    // moved by the object's own 10.
    EXPECT_EQ(area->buildDataCamera->orthographicSize, 2);
    EXPECT_EQ(area->buildDataCamera->entity->Position(), Vector3(12, 1, -10));
    EXPECT_EQ(area->texture2D->GetPixel(1024, 1024), Pixel(255, 255, 255));
    EXPECT_EQ(area->texture2D->GetPixel(1024, 100), Pixel(0, 0, 0)) << "beyond the outline";
    EXPECT_EQ(area->texture2D->GetPixel(0, 1024), Pixel(0, 0, 0));
    area->BuildImageByPoint();
    // A frame passes before the count, so that a camera removed only at the end of the frame is
    // gone by then.
    Frame::Step();
    EXPECT_EQ(object->ChildCount(), 1) << "one camera at a time";
}

TEST(TextureLOD, FindsSimplerDrawingsBesideTheFirst) {
    auto place = New<Entity>("houses"), house = New<Entity>("house", place);
    auto lod = house->AddComponent<TextureLODController>();
    EXPECT_EQ(lod->GetTexturePathByLOD(0), "");
    auto renderer = house->AddComponent<MeshRenderer>();
    renderer->material = New<Material>(Shader::Find("Unlit/Texture"));
    renderer->material->MainTexture(Load<Texture>("building/HoneyCottage"));
    lod->Initialize("Assets\\building\\HoneyCottage.svg", 0, renderer, "_MainTex");
    // Backslashes become slashes, and the folder and the ending for the level are put around the
    // name. A level without a drawing gives an empty path, as does a controller that isn't
    // initialized.
    EXPECT_EQ(lod->GetTexturePathByLOD(2), "Assets/building/lod/HoneyCottage_lod2.svg");
    EXPECT_EQ(lod->GetTexturePathByLOD(4), "");

    auto group = place->AddComponent<TextureLODControllerGroup>();
    auto camera = New<Entity>("eye")->AddComponent<Camera>();
    // A distance equal to a limit still belongs to the nearer level: 50 gives level 1, and 50.01
    // gives level 2.
    for (auto& [distance, level] : std::initializer_list<std::pair<float, int>>{{50.01f, 2}, {50, 1}}) {
        camera->entity->Position({0, 0, distance});
        // A new level may take some frames to arrive, so the request is repeated until it shows,
        // at most 50 times; the checks after the loop decide.
        for (int i = 0; i < 50 && lod->currentLODLevel != level; ++i) {
            group->SetLODByDistance(camera, 10, 50, 100);
            Frame::Step();
        }
        EXPECT_EQ(lod->currentLODLevel, level);
        EXPECT_EQ(renderer->material->MainTexture(), Load<Texture>(Format("building/lod/HoneyCottage_lod{0}", level)));
    }
    for (int level : {3, 2}) lod->LoadAndApplyLOD(level);    // the last wish counts
    // All 50 frames pass without an early end, so that a late arrival of level 3 would still be
    // noticed.
    for (int i = 0; i < 50; ++i) Frame::Step();
    EXPECT_EQ(lod->currentLODLevel, 2);
}

TEST(TriggerArea, KnowsWhoIsInside) {
    auto place = New<Entity>("ring"), guest = New<Entity>("guest");
    place->AddComponent<BoxCollider2D>()->isTrigger = true;
    auto area = place->AddComponent<TriggerArea>();
    string heard;
    area->enterHandles.listeners += {nullptr, [&] { heard += '+'; }};
    area->exitHandles.listeners += {nullptr, [&] { heard += '-'; }};
    for (int i = 0; i < 2; ++i) guest->AddComponent<BoxCollider2D>();    // two hands, one guest
    // Overlaps are found by the physics, which needs some time to run before the area knows its
    // guest.
    Frame::Run(0.1f);
    EXPECT_EQ(area->EnterSceneObjects(), (List<Ref<Entity>>{guest}));
    // Switching the area off counts as the guest's leaving: one '-' follows the one '+', and
    // nobody is left inside.
    area->Enabled(false);
    EXPECT_FALSE(area->IsTriggerIn());
    EXPECT_EQ(heard, "+-");
}

TEST(LockObject, ShowsWhatIsUnlocked) {
    auto place = New<Entity>("gate"), gift = New<Entity>("gift", place);
    // The id and the child are set while the gate is inactive, so the lock already knows both when
    // it wakes and hides the gift.
    place->SetActive(false);
    auto lock = place->AddComponent<LockObject>();
    lock->id = "Gate";
    lock->child = gift;
    place->SetActive(true);
    EXPECT_FALSE(gift->IsActive());
    auto& states = ModuleControl::ObjectStateModule;
    // Another id must not open this gate. For its own id the gift appears at once, with no frame
    // in between.
    states->SetUnlock("Other", true);
    EXPECT_FALSE(gift->IsActive());
    states->SetUnlock("Gate", true);
    EXPECT_TRUE(gift->IsActive());
}
