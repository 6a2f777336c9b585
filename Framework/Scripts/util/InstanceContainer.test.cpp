/*
 * Checks that a container keeps one item for each piece of data while the data shrinks, grows,
 * arrives over several frames or lacks a template or a parent. The fixture builds a template and a
 * shelf for each test, and its container notes each number and counts the completed fills. Between
 * them the tests follow a jar from its making through parking to its second use, and a pool until
 * it is dropped.
 */
#include "util/InstanceContainer.h"
#include "Tests/HeardLog.h"

namespace {
struct Shelf : Component {};
struct Jar : Component {
    int number = -1;
};
struct Jars : InstanceContainer<Jar, int> {
    void OnSetData(Ref<Jar> jar, int number) override { jar->number = number; }
    void OnSetDataComplete() override { ++completed; }
    int completed = 0;
};
struct Container : testing::Test {
    Container() {
        auto pattern = New<Entity>("jar");
        pattern->AddComponent<Jar>();
        jars.pattern = pattern;
        jars.parent = place->entity;
    }
    static List<int> Numbers(int count) {
        List<int> all;
        for (int i = 0; i < count; ++i) all.Add(i);
        return all;
    }
    Ref<Shelf> place = New<Entity>("shelf")->AddComponent<Shelf>();
    Jars jars;
};
}    // namespace
DESCRIBE(Shelf, Component);
DESCRIBE(Jar, Component);

TEST_F(Container, ParksWhatIsTooMuchAndTakesItBack) {
    jars.SetDatas(Numbers(5));
    // Shrinking from 5 to 3 parks index 4 first and index 3 second, so growing again gives back
    // the old index 3 before the old index 4.
    const auto last = jars.objects[4], fourth = jars.objects[3];
    jars.SetDatas(Numbers(3));
    EXPECT_FALSE(last->entity->IsActiveInScene());
    jars.SetDatas({7, 8, 9, 10, 11});
    EXPECT_EQ(jars.objects[3], fourth);    // the last parked comes first
    EXPECT_EQ(jars.objects[4], last);
    EXPECT_EQ(last->number, 11);
    EXPECT_EQ(jars.completed, 3);
}

TEST_F(Container, FillsOverSeveralFrames) {
    // With a step of 2 the fill waits a frame at each even count, 0 included, so nothing stands
    // before the first frame.
    place->StartRoutine(jars.SetDatasAsyn(place, Numbers(5), 2));
    List<int> counts{jars.Count()};
    for (int i = 0; i < 4; ++i) {
        Frame::Step();
        counts.Add(jars.Count());
    }
    EXPECT_EQ(counts, (List<int>{0, 2, 4, 5, 5}));
    EXPECT_EQ(jars.objects[4]->number, 4);
    EXPECT_EQ(jars.completed, 1);
}

TEST_F(Container, ForgetsPoolsWhoseParentHasGone) {
    jars.SetDatas(Numbers(1));
    Weak<Entity> pattern = jars.pattern;
    jars.pattern->Destroy();
    place->entity->Destroy();
    Frame::Run(0.2f);
    // The container and the shelf let go of their references first, so that the pool is what still
    // holds the template.
    jars = {};
    place = nullptr;
    EXPECT_TRUE(pattern.Lock().pointer) << "the pool keeps it";
    auto other = New<Entity>("other"), box = New<Entity>("box");
    for (int i = 0; i < InstancePool::CHECK_INTERVAL; ++i) InstancePool::Of(other, box);
    EXPECT_FALSE(pattern.Lock().pointer);
}

TEST_F(Container, SaysWhatIsMissing) {
    HeardLog log;
    jars.pattern = nullptr;
    // Empty data goes through the same check, which returns before OnSetDataComplete.
    jars.SetDatas({});
    jars.parent = nullptr;
    jars.SetDatas({});
    EXPECT_EQ(log.Count("请设置prefab属性 Jars Parent: shelf"), 1);
    EXPECT_EQ(log.Count("请设置parent属性 Jars"), 1);
    EXPECT_EQ(jars.completed, 0);
}
