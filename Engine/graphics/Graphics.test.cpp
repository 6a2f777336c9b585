/*
 * Checks drawing from single pictures and their places on the shared pages, through draw lists, up
 * to whole frames with cameras, particles and windows. Tests of pictures, pages and lists look at
 * the data itself. Those built on SmallScreen put coloured squares into a tiny world, change
 * something, and let At step a frame, capture the screen and read one pixel. Because world units
 * and pixels match there, expected places can be worked out by hand. Settings that outlive a test,
 * such as the page limit, have to be put back by the test that changes them.
 */
#include "graphics/Camera.h"
#include "graphics/CommandList.h"
#include "graphics/Lines.h"
#include "graphics/Particles.h"
#include "graphics/RadialBlur.h"
#include "graphics/SceneDrawing.h"
#include "graphics/Screen.h"
#include "graphics/VirtualCamera.h"
#include "core/Log.h"
#include "ui/Canvas.h"

#include <gtest/gtest.h>
#include "Tests/HeardLog.h"

namespace {

struct LogEar : Object {
    void Hear(LogLine line) { text += line.text + "\n"; }
    string text;
};
/// What the log says while a test runs.
struct Heard {
    // The ear is a member with an initializer, so it exists before this body registers it. The
    // destructor has to name the same object and method to take it off the log again.
    Heard() { LogSink::Add({ear, &LogEar::Hear}); }
    ~Heard() { LogSink::Remove({ear, &LogEar::Hear}); }
    // Splitting at the words leaves one piece more than there are occurrences: a text cut twice
    // falls into three pieces, which gives 2.
    int Count(const string& words) const { return int(Split(ear->text, words).size()) - 1; }
    Ref<LogEar> ear = New<LogEar>();
};

/// A screen of 64 x 64 pixels: a unit of the world is a pixel, 0 0 its middle, seen along z.
struct SmallScreen : testing::Test {
    void SetUp() override {
        Screen::SetSize(64, 64);
        camera = New<Entity>("Camera")->AddComponent<Camera>();
        camera->entity->tag = "MainCamera";
        camera->isOrthographic = true;
        // This is half the height of the view, so 64 units fill 64 pixels and a point x, y of the
        // world appears at pixel 32 + x, 32 + y.
        camera->orthographicSize = 32;
        camera->background = {0, 0, 0};
        camera->entity->localPosition = {0, 0, -100};
    }
    /// A square of one colour, in pixels.
    static Ref<SpriteRenderer> Square(Color color, float x, float y, float size, float z = 0) {
        auto renderer = New<Entity>("Square")->AddComponent<SpriteRenderer>();
        // The texture is white, so multiplying it by the renderer's colour yields exactly that
        // colour. The square is centred on its position: size 20 at 0 covers pixels 22 to 42.
        renderer->sprite = Sprite::Create(New<Texture>(Picture(4, 4, {255, 255, 255})));
        renderer->color = color;
        renderer->size = {size, size};
        renderer->entity->localPosition = {x, y, z};
        return renderer;
    }
    static Pixel At(int x, int y) {
        // The step lets the scene take up what the test has just changed. It also moves game time
        // on, so each call of At counts as a frame for particles, trails and blends.
        Frame::Step();
        return Screen::Capture().At(x, y);
    }
    Ref<Camera> camera;
    static constexpr Color Red{1, 0, 0}, Green{0, 1, 0}, Blue{0, 0, 1};
};

// Small letters are pixels read back, capital ones in SmallScreen are colours to draw with.
const Pixel red(255, 0, 0), green(0, 255, 0), blue(0, 0, 255), black(0, 0, 0);

}    // namespace

// ---- pictures

TEST(Picture, GoesThroughAPngUnchanged) {
    // Alpha is random too, so the colours of fully transparent pixels must also survive. The fixed
    // seed makes a failure repeatable.
    for (auto [width, height] : {std::pair(1, 1), {3, 200}, {257, 130}}) {
        Picture picture(width, height);
        Dice dice{5};
        for (auto& pixel : picture.pixels)
            pixel = Pixel(dice.Roll(0, 256), dice.Roll(0, 256), dice.Roll(0, 256), dice.Roll(0, 256));
        EXPECT_EQ(Picture::FromPng(picture.ToPng()).pixels, picture.pixels);
    }
    // Bytes that are no PNG give an empty picture, not an exception.
    EXPECT_TRUE(Picture::FromPng("no picture").IsEmpty());
}

TEST(Picture, NeedsLittleRoomWithFewColours) {
    Picture flag(30, 20, red), sky(200, 100);
    for (int x = 0; x < 10; ++x) flag.At(x, 3) = blue;
    EXPECT_EQ(Picture::FromPng(flag.ToSmallPng()).pixels, flag.pixels);
    // Each of the 20,000 pixels has a colour of its own, far more than a small palette holds. The
    // flag above, with two colours, must come back exactly; here red and green may be off by up to
    // 12, in return for less than half a byte per pixel.
    for (int y = 0; y < sky.height; ++y)
        for (int x = 0; x < sky.width; ++x) sky.At(x, y) = Pixel(x, 100 + y, 255 - y);
    const string small = sky.ToSmallPng();
    EXPECT_LT(small.size(), 10'000u);
    const auto read = Picture::FromPng(small);
    ASSERT_EQ(read.pixels.size(), sky.pixels.size());
    int farthest = 0;
    for (size_t i = 0; i < sky.pixels.size(); ++i)
        farthest =
            std::max({farthest, std::abs(read.pixels[i].r - sky.pixels[i].r), std::abs(read.pixels[i].g - sky.pixels[i].g)});
    EXPECT_LE(farthest, 12);
}

TEST(Drawing, KnowsItsFootAndReportsWhatItCannotPaint) {
    const Heard log;
    auto drawing = Drawing::FromSvg(
        R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="-10 -20 20 20"><text x="0">a</text><rect x="-10" y="-20" width="20" height="20" fill="#ff0000"/></svg>)",
        "house.svg");
    // The view keeps its negative origin. The rectangle covers it completely, so the middle of the
    // painting is red although the text before it cannot be painted.
    EXPECT_EQ(drawing.view, (Rect{-10, -20, 20, 20}));
    EXPECT_EQ(drawing.Paint(8, 8).At(4, 4), red);
    EXPECT_EQ(log.Count("house.svg: cannot paint text"), 1);
    EXPECT_THROW(Drawing::FromSvg("<svg></svg>", "empty.svg"), Error);
}

TEST(Sprite, BrokenAndMissingPicturesAreLeftOut) {
    const HeardLog errors{"torn.png is left out", "torn.svg is left out", "empty.svg is left out"};
    const Heard log;
    // The process number in the name keeps test runs that go on at the same time out of each
    // other's folder.
    const string folder = (std::filesystem::temp_directory_path() / Format("pictures{0}", getpid())).string();
    std::filesystem::create_directories(folder);
    std::ofstream(folder + "/torn.png") << "\x89PNG and then nothing";
    std::ofstream(folder + "/torn.svg") << "<svg viewBox='0 0 8 8'><path d='M0";
    std::ofstream(folder + "/empty.svg");
    AssetFolders::Add(folder);
    // Each name is asked for twice, yet only three reports may appear: two for the files called
    // torn and one for the empty one. So a failure is reported once and not at each request, and a
    // name without a file adds no such line.
    for (auto* name : {"torn", "empty", "nowhere"})
        for (int i = 0; i < 2; ++i) EXPECT_FALSE(Load<Sprite>(name)) << name;
    EXPECT_EQ(log.Count("is left out"), 3) << log.ear->text;
    std::filesystem::remove_all(folder);
}

TEST(Texture, ReadsWhatWasWritten) {
    auto texture = New<Texture>(8, 8, "atlas");
    texture->Handle();
    texture->SetPixels(2, 3, 2, 1, {Color(1, 0, 0), Color(0, 1, 0, 0.5f)});
    // It covers -1 to 0 in both directions, so only its upper right pixel lands in the texture, at
    // 0, 0. Writing cuts off what lies outside, whereas reading past the edge, as at 7 + 2 > 8
    // below, throws.
    texture->SetPixels(-1, -1, Picture(2, 2, {0, 0, 255}));    // three of its pixels lie outside
    texture->Upload();
    texture->ForgetPixels();    // now only the device knows them
    EXPECT_EQ(texture->GetPixel(2, 3), red);
    // Half of 255 is 127.5, which is rounded up.
    EXPECT_EQ(texture->GetPixel(3, 3).a, 128);
    EXPECT_EQ(texture->GetPixel(0, 0), blue);
    EXPECT_EQ(texture->GetPixel(1, 1), Pixel());
    EXPECT_THROW(texture->GetPixels(7, 7, 2, 1), Error);
    EXPECT_FALSE(texture->LoadRawData("short"));
}

// ---- pages

TEST(Pages, KeepPicturesApartAndUseFreedRoomAgain) {
    std::vector<Ref<PagePlace>> places;
    Dice dice{3};
    for (int i = 0; i < 3000; ++i) {
        places.push_back(Pages::Add(Picture(dice.Roll(1, 60), dice.Roll(1, 60)), i % 3 ? Pages::Shape : Pages::Glyph));
        // Dropping the last reference frees the room. One place goes after every fourth picture,
        // so 750 of the 3,000 are given back while others still arrive, and 2,250 remain to be
        // compared.
        if (i % 4 == 3) places.erase(places.begin() + dice.Roll(0, int(places.size())));
    }
    for (size_t i = 0; i < places.size(); ++i)
        for (size_t k = 0; k < i; ++k) {
            auto &a = *places[i], &b = *places[k];
            // Two places on one page need at least 4 free pixels between them in one direction:
            // beside a picture at x 0 that is 10 wide, the next may start at 14.
            const bool isApart = a.page != b.page || a.x >= b.x + b.width + 4 || b.x >= a.x + a.width + 4 ||
                                 a.y >= b.y + b.height + 4 || b.y >= a.y + a.height + 4;
            ASSERT_TRUE(isApart) << i << " and " << k;
        }
}

TEST(Pages, LetGoOfPicturesThatNobodyCanAskForAgain) {
    const int before = Pages::Count();
    for (int i = 0; i < 40; ++i) {    // four fill a page
        auto sprite = Sprite::Create(New<Texture>(Picture(900, 900, {255, 255, 255})));
        // Prepare only starts the painting; Finish waits for it, so that Place has something to
        // return. The sprite dies at the end of each pass, and without its room being used again
        // the forty would need ten pages.
        sprite->Prepare(1);
        Sprite::Finish();
        EXPECT_TRUE(sprite->Place(1));
    }
    EXPECT_LE(Pages::Count(), before + 1);
}

TEST(Pages, AreFullOnceAndServeAgainLater) {
    const HeardLog errors{"picture pages are full"};
    // Allowing one page more than there are now fills the pages quickly. The limit is shared by
    // the whole program, so the old value is put back at the end.
    const int before = std::exchange(Pages::most, Pages::Count() + 1);
    const Heard log;
    std::vector<Ref<PagePlace>> places;
    while (auto place = Pages::Add(Picture(900, 900))) {
        places.push_back(place);
        // Ends the loop if the limit should ever fail to hold.
        ASSERT_LT(places.size(), 100u);
    }
    // A second refusal must not write the report again, hence the count of 1 below. Letting go of
    // a single place is then enough for the next picture to fit.
    EXPECT_FALSE(Pages::Add(Picture(900, 900)));
    EXPECT_EQ(log.Count("picture pages are full"), 1);
    places.pop_back();
    EXPECT_TRUE(Pages::Add(Picture(900, 900)));
    Pages::most = before;
}

// ---- lists

TEST(DrawList, CutsAtTheClipWithItsPicture) {
    DrawList list;
    Brush brush;
    brush.clip = Rect{10, 0, 10, 10};
    auto place = Pages::Add(Picture(100, 100, {255, 255, 255}));
    // The picture is stretched from 0 to 40 and cut to 10 to 20, a quarter to a half of its width.
    // Of its 100 pixels that leaves 25 to 50, so the texture coordinates must be cut in the same
    // proportion as the positions.
    list.Add(brush, *place, {0, 0, 40, 5});
    ASSERT_EQ(list.quads.size(), 1u);
    auto& corners = list.quads[0].corners;
    EXPECT_EQ(corners[0].position.x, 10);
    EXPECT_EQ(corners[2].position.x, 20);
    EXPECT_NEAR(corners[0].uv.x * Pages::Size, float(place->x) + 25, 0.01f);
    EXPECT_NEAR(corners[2].uv.x * Pages::Size, float(place->x) + 50, 0.01f);

    list.Clear();
    brush.matrix = glm::rotate(Matrix4(1), glm::radians(45.0f), {0, 0, 1});    // a turned one loses its corners
    // The clip is still set in the brush. It applies after the matrix, so the turned square is cut
    // along the upright edges of the clip; the small tolerance is for rounding.
    list.Add(brush, {0, 0, 20, 20});
    for (auto& quad : list.quads)
        for (auto& corner : quad.corners) {
            EXPECT_GE(corner.position.x, 10 - 1e-4f);
            EXPECT_LE(corner.position.y, 10 + 1e-4f);
        }
    EXPECT_FALSE(list.IsEmpty());
}

TEST(DrawList, DrawsPagesInOneCallAndOwnTexturesBetween) {
    DrawList list, inner;
    auto own = New<Texture>(4, 4);
    for (int i = 0; i < 3; ++i) list.Add({}, {0, 0, 1, 1});
    EXPECT_TRUE(list.runs.empty());
    inner.Add({}, own, {0, 0, 1, 1});
    inner.Add({}, own, {0, 0, 1, 1});
    inner.Add({}, {0, 0, 1, 1});
    list.Append(inner);
    list.Append(inner);
    // The list holds 3 quads from the pages, then twice 2 with the texture and 1 from the pages.
    // The runs start at 0, 3, 5, 6 and 8: neighbours with the same texture share a run, and Append
    // shifts the starts by the quads already there.
    ASSERT_EQ(list.runs.size(), 5u);
    EXPECT_EQ(list.runs[1].start, 3);
    EXPECT_EQ(list.runs[1].texture, own);
    EXPECT_EQ(list.runs[4].start, 8);
}

// ---- the scene

TEST_F(SmallScreen, WhatIsNearerCoversAndLayersDecideFirst) {
    // The camera looks from z -100, so the smaller z is nearer. Moving the green square to 9 puts
    // it behind the red one at 5; after that a higher order outweighs depth, and the layer
    // outweighs the order.
    auto far = Square(Red, 0, 0, 20, 5), near = Square(Green, 0, 0, 20, 1);
    EXPECT_EQ(At(32, 32), green);
    near->entity->localPosition.z = 9;
    EXPECT_EQ(At(32, 32), red);
    near->sortingOrder = 1;
    EXPECT_EQ(At(32, 32), green);
    far->sortingLayer = SortingLayer::FishingWater;
    EXPECT_EQ(At(32, 32), red);
    far->entity->SetActive(false);
    EXPECT_EQ(At(32, 32), green);
    near->color = Blue;
    EXPECT_EQ(At(32, 32), blue);
    // Clears bit 3, so this camera leaves out layer 3. The red square is already inactive, which
    // leaves only the background.
    camera->mask = ~(1 << 3);
    near->entity->layer = 3;
    EXPECT_EQ(At(32, 32), black);
}

TEST_F(SmallScreen, FollowsParentsAlsoNewOnes) {
    auto first = New<Entity>("first"), second = New<Entity>("second");
    second->localPosition = {20, 0, 0};
    auto square = Square(Red, 0, 0, 8);
    square->entity->SetParent(first);
    EXPECT_EQ(At(32, 32), red);
    first->localPosition.x = -20;
    EXPECT_EQ(At(12, 32), red);
    // With false the square keeps its local position 0 and jumps to the new parent at 20, which is
    // pixel 52.
    square->entity->SetParent(second, false);
    EXPECT_EQ(At(52, 32), red);
    EXPECT_EQ(At(12, 32), black);
    // The mirrored parent turns the local 30 into -30: 20 - 30 = -10, which is pixel 22.
    second->localScale = {-1, 1, 1};
    square->entity->localPosition.x = 30;
    EXPECT_EQ(At(22, 32), red);
    for (int i = 0; i < 600; ++i) {
        auto other = Square(Green, 0, -20, 2);
        other->entity->DestroyNow();
    }    // slots and places are used again
    EXPECT_EQ(At(22, 32), red);
}

TEST_F(SmallScreen, InPlayWhatIsInSightMovesAtOnceAndAllElseSoon) {
    auto cart = New<Entity>("cart"), far = New<Entity>("far");
    far->localPosition = {500, 0, 0};
    auto near = Square(Red, 0, 0, 8), away = Square(Green, 0, 10, 8);
    near->entity->SetParent(cart, false);
    away->entity->SetParent(far, false);
    auto& drawing = SceneDrawing::Get();
    // Finish comes first so that a picture still being painted cannot change the count of what is
    // seen.
    auto look = [&] {
        Sprite::Finish();
        drawing.Update(true);
        drawing.Gather(*camera);
        return drawing.seen;
    };
    // Enough pictures for all postponed updates to be done, so that the next count starts from a
    // settled scene.
    for (int i = 0; i < 40; ++i) look();
    EXPECT_EQ(look(), 1);
    cart->localPosition.x = 500;
    EXPECT_EQ(look(), 0);
    for (int i = 0; i < 40; ++i) look();
    far->localPosition.x = 0;
    // The count includes the picture in which the square appears. What comes from out of sight may
    // be up to 8 pictures late; the bound of 100 only keeps a failure from looping for ever.
    int pictures = 1;
    while (look() == 0 && pictures < 100) ++pictures;
    EXPECT_LE(pictures, 8);
    near->entity->SetParent(far, false);    // another parent is heard of at once
    EXPECT_EQ(look(), 2);
    far->localPosition.x = 500;
    look();
    for (int i = 0; i < 40; ++i) look();
    far->localPosition.x = 0;
    // Without the argument, everything is brought up to date in this one call, also what was out
    // of sight.
    drawing.Update();    // a picture by itself leaves nothing out
    drawing.Gather(*camera);
    EXPECT_EQ(drawing.seen, 2);
}

TEST_F(SmallScreen, SortingGroupsStayTogether) {
    auto group = New<Entity>("group");
    auto sorting = group->AddComponent<SortingGroup>();
    // Pixel 25 is 7 left of the middle: inside the red square (10 to each side) and the blue one
    // (8), but outside the green one (5). It shows whether red, at depth 8, comes forward with its
    // group.
    auto back = Square(Red, 0, 0, 20, 8), front = Square(Green, 0, 0, 10, 0), between = Square(Blue, 0, 0, 16, 4);
    back->entity->SetParent(group);
    front->entity->SetParent(group);
    EXPECT_EQ(At(32, 32), green);
    EXPECT_EQ(At(25, 32), red) << "the group stands at 0, before the blue one at 4";
    // The lower order sends the whole group behind the blue square, and this has to hold after the
    // component was switched off and on.
    sorting->sortingOrder = -1;
    sorting->Enabled(false);
    sorting->Enabled(true);
    EXPECT_EQ(At(32, 32), blue);
}

TEST_F(SmallScreen, LightOfTheHourAndNightLights) {
    // The window reaches 3 pixels to each side and lies in front, so pixel 32 shows the window and
    // pixel 25 only the house.
    auto house = Square({1, 1, 1}, 0, 0, 20), window = Square({1, 1, 1}, 0, 0, 6, -1);
    window->material = New<Material>(Shader::Find("NightLight"));
    EXPECT_EQ(At(32, 32), Pixel(255, 255, 255));
    SceneLight::Set({0, 0, 1});
    EXPECT_EQ(At(32, 32), blue) << "no window shines by day";
    SceneLight::Night(0.5f);
    EXPECT_EQ(At(32, 32), Pixel(255, 255, 255));
    EXPECT_EQ(At(25, 32), blue);
}

TEST_F(SmallScreen, RadialBlurDrawsThePictureOutFromItsMiddle) {
    Square({1, 1, 1}, 0, 0, 20);
    // The square ends at pixel 42, so 46 is black until the blur drags white outwards.
    EXPECT_EQ(At(46, 32), Pixel(0, 0, 0));
    auto blur = New<Entity>("blur")->AddComponent<RadialBlurEffectComponent>();
    EXPECT_EQ(At(46, 32), Pixel(0, 0, 0)) << "without strength it does nothing";
    blur->BlurStrength = 1;
    blur->BlurWidth = 0.8f;
    EXPECT_GT(At(46, 32).r, 60);
    EXPECT_EQ(At(32, 32), Pixel(255, 255, 255));
    blur->Enabled(false);
    EXPECT_EQ(At(46, 32), Pixel(0, 0, 0));
}

TEST_F(SmallScreen, MaterialsAreSharedOwnAndOverruled) {
    auto shared = New<Material>(Shader::Find("TumbroSimpleLitMask"));
    auto left = Square({1, 1, 1}, -10, 0, 10), right = Square({1, 1, 1}, 10, 0, 10);
    left->material = right->material = shared;
    shared->SetColor("_Color", Red);
    EXPECT_EQ(At(22, 32), red);
    EXPECT_EQ(At(42, 32), red);
    // The first call gives this renderer a copy in place of the shared material, and later calls
    // return the same copy. Green therefore does not reach the left square.
    right->OwnMaterial()->SetColor("_Color", Green);
    EXPECT_EQ(right->OwnMaterial(), right->material);
    EXPECT_EQ(At(22, 32), red);
    EXPECT_EQ(At(42, 32), green);
    auto block = New<PropertyBlock>();
    block->SetColor("_Color", Blue);
    // A block overrules the material for this renderer alone and leaves the material unchanged, so
    // red returns once the block is gone.
    left->SetBlock(block);
    EXPECT_EQ(At(22, 32), blue);
    left->SetBlock(nullptr);
    EXPECT_EQ(At(22, 32), red);
    shared->SetFloat("_TweenValue", 1);
    EXPECT_EQ(At(22, 32), black) << "faded away";
    EXPECT_EQ(At(42, 32), green) << "a copy has its own value";
}

TEST_F(SmallScreen, SurvivesALostDeviceAndOddSizes) {
    auto square = Square(Red, 0, 0, 40);
    EXPECT_EQ(At(32, 32), red);
    Screen::LoseDevice();
    EXPECT_EQ(At(32, 32), red);
    for (auto [width, height] : {std::pair(1, 1), {30, 90}, {90, 30}}) {
        Screen::SetSize(width, height);
        const Pixel seen = At(width / 2, height / 2);
        EXPECT_GT(seen.r, 200) << width;
        EXPECT_EQ(seen.g, 0);
    }
    // Sizes below 1 are raised to 1.
    Screen::SetSize(0, -5);
    EXPECT_EQ(Screen::Width(), 1);
    Screen::SetSize(64, 64);
    Screen::SceneScale(0.7f);
    EXPECT_EQ(At(32, 32), red);
    Screen::SceneBlur(1);
    // The square reaches from 12 to 52, so this pixel lies on its left edge, where the blur has to
    // mix red with black.
    const Pixel edge = At(12, 32);
    EXPECT_GT(edge.r, 20);
    EXPECT_LT(edge.r, 235) << "soft";
}

TEST_F(SmallScreen, AShaderKnowsTheSizeOfItsPicture) {
    auto halves = New<Shader>();
    halves->code = "vec4 Shade(vec4 pixel) { return vec4(step(0.5, gl_FragCoord.x / size.x), 0, 0, 1); }";
    Square(Red, 0, 0, 64)->material = New<Material>(halves);
    for (float scale : {1.0f, 0.5f}) {
        // At half scale the scene is 32 pixels wide, and screen pixel 44 is painted at 22. Divided
        // by 32 that is about 0.69 and red; divided by the screen's 64 it would be 0.34 and
        // wrongly black.
        Screen::SceneScale(scale);
        EXPECT_EQ(At(20, 32), black) << scale;
        EXPECT_EQ(At(44, 32), red) << scale;
    }
}

TEST_F(SmallScreen, WavesGoOnForWeeks) {
    auto waves = New<Shader>();
    waves->code = "vec4 Shade(vec4 pixel) { return vec4(0.5 + 0.5 * sin(time * 0.71), 0, 0, 1); }";
    Square(Red, 0, 0, 64)->material = New<Material>(waves);
    // In this span the wave makes 5100 * 0.71 = 3621 whole turns, so starting anew leaves no jump.
    // A speed that gives no whole number here would show one.
    constexpr double Round = 5100 * 2 * glm::pi<double>();    // the shader's time begins anew
    // The last start lies half a second before such a new beginning. After two weeks a float can
    // only tell times 0.125 s apart, too coarse for a smooth wave, so the time has to be wrapped
    // before it gets there.
    for (double start : {0.0, 14 * 24 * 3600.0, 37 * Round - 0.5}) {
        Frame::time = start;
        for (int frame = 0; frame < 25; ++frame) {
            const int shown = At(32, 32).r;
            EXPECT_NEAR(shown, 255 * (0.5 + 0.5 * std::sin(Frame::time * 0.71)), 2) << start << " + " << frame;
        }
    }
}

TEST_F(SmallScreen, DrawsOnlyOnRequest) {
    Square(Red, 0, 0, 40);
    static PerGame<int> asked;
    // The source takes a plain function pointer, so the lambda cannot capture and the counter has
    // to be static. PerGame keeps the counts of different games apart.
    static const InterfaceSource source([](DrawList& list) { ++asked.Get(); });
    Frame::Run(2);
    EXPECT_EQ(asked.Get(), 0);
    // The request holds for one picture only: the frames that run afterwards must not ask the
    // source again.
    Screen::NeedsPicture();
    Frame::Step();
    const int once = asked.Get();
    EXPECT_GT(once, 0);
    Frame::Run(2);
    EXPECT_EQ(asked.Get(), once);
}

TEST_F(SmallScreen, RunsCommandsAndReadsThemBack) {
    auto target = New<RenderTarget>(4, 4);
    auto source = New<Texture>(Picture(4, 4, {255, 0, 0, 128}));
    Blit(source, target);
    EXPECT_EQ(target->GetPixel(1, 1).a, 128) << "a copy replaces, it does not mix";
    auto mesh = New<Mesh>("quad");
    // With the unit matrix these are the target's own coordinates from -1 to 1. The mesh fills the
    // lower half, so rows 0 and 1 turn green and row 3 keeps the blue of Clear.
    mesh->vertices = {{-1, -1, 0}, {1, -1, 0}, {1, 0, 0}, {-1, 0, 0}};
    mesh->triangles = {0, 3, 2, 0, 2, 1};
    auto commands = New<CommandList>("test");
    commands->SetTarget(target);
    commands->Clear({0, 0, 1});
    auto material = New<Material>(Shader::Find("Tint"));
    material->SetColor("_Color", Green);
    commands->DrawMesh(mesh, Matrix4(1), material);
    commands->Run();
    EXPECT_EQ(target->GetPixel(1, 0), green);
    EXPECT_EQ(target->GetPixel(1, 3), blue);
    // Read copies from the active target, so it has to be set first and reset afterwards.
    RenderTarget::Activate(target);
    auto copy = New<Texture>(4, 4);
    RenderTarget::Read(copy);
    RenderTarget::Activate(nullptr);
    EXPECT_EQ(copy->GetPixel(1, 0), green);
}

// ---- cameras

TEST_F(SmallScreen, PointsGoToTheScreenAndBack) {
    Screen::SetSize(1920, 1080);
    camera->isOrthographic = false;
    camera->entity->localRotation = {45, 0, 0};
    // Looking down at 45 degrees from 30 up and 30 back, the camera has 3, 0, 0 exactly in the
    // middle of the picture.
    camera->entity->localPosition = {3, 30, -30};
    const Vector3 middle = camera->WorldToScreen({3, 0, 0});
    EXPECT_NEAR(middle.x, 960, 0.1f);
    EXPECT_NEAR(middle.y, 540, 0.1f);
    EXPECT_GT(camera->WorldToScreen({5, 0, 0}).x, middle.x) << "east is right";
    EXPECT_GT(camera->WorldToScreen({3, 0, 5}).y, middle.y) << "north is up";
    // The third component of the result carries the depth that ScreenToWorld needs for the way
    // back. The ray does without it and finds the point where it meets the ground at y 0.
    const Vector3 point{-4, 0, 7}, seen = camera->WorldToScreen(point);
    EXPECT_LT(glm::distance(camera->ScreenToWorld(seen), point), 0.01f);
    const Ray ray = camera->ScreenRay(Vector2(seen));
    EXPECT_LT(glm::distance(ray.At(*ray.Meets({0, 0, 0}, {0, 1, 0})), point), 0.01f);
}

TEST_F(SmallScreen, VirtualCamerasBlendFollowAndCut) {
    camera->entity->AddComponent<CameraBrain>();
    auto target = New<Entity>("target");
    auto town = New<Entity>("town")->AddComponent<VirtualCamera>();
    town->follow = target;
    town->distance = 10;
    Frame::Step();
    EXPECT_TRUE(town->IsLive());
    EXPECT_FLOAT_EQ(camera->entity->localPosition.z, -10);
    target->localPosition.x = 9;
    // One frame of a whole second: of the gap of 9 only 3 are covered.
    Frame::Step(1);
    EXPECT_NEAR(camera->entity->localPosition.x, 3, 0.01f) << "a third of the gap a frame, however long it is";
    // Drops the smoothing, so the next frame jumps straight to the target.
    town->ForgetLastFrame();
    Frame::Step();
    EXPECT_FLOAT_EQ(camera->entity->localPosition.x, 9);
    auto cut = New<Entity>("cut")->AddComponent<VirtualCamera>();
    cut->priority = 200;
    cut->entity->localPosition = {19, 0, -10};
    // The higher priority takes over, but by way of a blend, so after 0.2 s the camera is
    // somewhere between 9 and 19. By 0.8 s it has arrived.
    Frame::Run(0.2f);
    EXPECT_TRUE(cut->IsLive());
    EXPECT_TRUE(camera->GetComponent<CameraBrain>()->IsBlending());
    EXPECT_GT(camera->entity->localPosition.x, 9.1f);
    EXPECT_LT(camera->entity->localPosition.x, 18.9f);
    Frame::Run(0.6f);
    EXPECT_FLOAT_EQ(camera->entity->localPosition.x, 19);
    cut->entity->SetActive(false);
    Frame::Run(1);
    EXPECT_NEAR(camera->entity->localPosition.x, 9, 0.01f);
}

// ---- particles

TEST_F(SmallScreen, ParticlesLiveAndEnd) {
    auto sparks = New<Entity>("sparks")->AddComponent<ParticleSystem>();
    EXPECT_TRUE(sparks->IsPlaying());
    Frame::Run(0.2f);
    EXPECT_GT(sparks->LiveCount(), 0) << "effects look whether one lives after 0.2 s";
    Frame::Run(2.2f);
    EXPECT_EQ(sparks->LiveCount(), 0);
    EXPECT_FALSE(sparks->IsAlive());
    // The burst asks for more than maxCount allows, so 30 live. Without speed they stay in the
    // middle, and with both colours alike the pixel read there is plainly red.
    sparks->burst = 500;
    sparks->maxCount = 30;
    sparks->startColor = sparks->startColor2 = Red;
    sparks->startSize = 20;
    sparks->speed = 0;
    sparks->Play();
    EXPECT_EQ(sparks->LiveCount(), 30);
    EXPECT_EQ(At(32, 32), red);
    // Stop lets the living particles go on; only Clear removes them at once.
    sparks->Stop();
    EXPECT_EQ(sparks->LiveCount(), 30);
    sparks->Clear();
    EXPECT_EQ(At(32, 32), black);
}

TEST_F(SmallScreen, LinesAndTrails) {
    auto line = New<Entity>("line")->AddComponent<LineRenderer>();
    line->points = {{-20, 0, 0}, {20, 0, 0}};
    line->startWidth = line->endWidth = 6;
    line->startColor = line->endColor = Red;
    EXPECT_EQ(At(32, 32), red);
    EXPECT_EQ(At(32, 40), black);
    line->points = {{-20, 8, 0}, {20, 8, 0}};
    EXPECT_EQ(At(32, 40), red);
    auto trail = New<Entity>("trail")->AddComponent<TrailRenderer>();
    trail->startWidth = trail->endWidth = 6;
    trail->entity->localPosition = {-20, -20, 0};
    // The trail has to note its start at -20 before it is moved; pixel 32, 12 lies halfway along
    // the stretch drawn between the two positions.
    Frame::Step();
    trail->entity->localPosition.x = 20;
    EXPECT_EQ(At(32, 12), Pixel(255, 255, 255));
    Frame::Run(1);
    EXPECT_EQ(At(32, 12), black);
}

TEST_F(SmallScreen, ParticlesInAWindowAreDrawnByItsCanvas) {
    auto root = New<Entity>("root");
    root->AddComponent<Canvas>();
    auto object = New<Entity>("sparks", root);
    RectTransform::Of(object);
    // Kept inactive while it is set up, so that the system starts with these values when it is
    // switched on below.
    object->SetActive(false);
    auto sparks = object->AddComponent<ParticleSystem>();
    sparks->burst = 5;
    sparks->speed = 0;
    sparks->startSize = 10;    // pixels
    sparks->startColor = sparks->startColor2 = Red;
    object->SetActive(true);
    EXPECT_TRUE(sparks->IsInInterface());
    EXPECT_EQ(At(32, 32), red);
    EXPECT_EQ(At(32, 40), black);
    object->SetActive(false);
    EXPECT_EQ(At(32, 32), black);
}

/// Runs where there is a display, as under xvfb-run; elsewhere the game has to say what is missing.
TEST_F(SmallScreen, OpensAWindowOrSaysWhyNot) {
    Square(Red, 0, 0, 40);
    try {
        Screen::Open({.title = "Test", .width = 200, .height = 100});
    } catch (const Error& error) {
        EXPECT_TRUE(Contains(error.message, "no display")) << error.message;
        EXPECT_FALSE(Screen::HasWindow());
        EXPECT_EQ(At(32, 32), red) << "the hidden screen goes on";
        return;
    }
    EXPECT_EQ(Screen::Width(), 200);
    Frame::Run(0.2f);
    EXPECT_EQ(Screen::Capture().At(100, 50), red);
    Screen::SetSize(90, 160);
    Screen::Poll();
    Frame::Run(0.2f);
    Screen::LoseDevice();
    Frame::Run(0.2f);
    // The middle is worked out from the present size, as a desktop need not grant the size that
    // was asked for.
    EXPECT_EQ(Screen::Capture().At(Screen::Width() / 2, Screen::Height() / 2), red);
    Screen::Close();
    Screen::SetSize(64, 64);
    EXPECT_EQ(At(32, 32), red);
}

TEST(Screen, AWindowKeepsItsShapeAndFitsTheScreenItOpensOn) {
    const struct {
        // The second case leaves 40 of the 900 rows free: 860 high gives 1920 * 860 / 1080 =
        // 1528.9, cut to 1528. In the third the width decides, 1280 * 1080 / 1920 = 720. A size
        // that fits is not enlarged.
        Vector2 room, size;
    } cases[] = {{{2560, 1440}, {1920, 1080}}, {{1600, 900}, {1528, 860}}, {{1280, 1024}, {1280, 720}}};
    for (auto& c : cases) EXPECT_EQ(Screen::SizeIn({1920, 1080}, c.room), c.size) << c.room.x;
}
