/*
 * Checks that text saved with a picture comes back with it, and that copies off the map are
 * counted. The photo test works in a folder of its own and removes it at the end.
 */
#include <gtest/gtest.h>
#include <filesystem>
#include "graphics/Texture.h"
#include "resources/Device.h"
#include "town/photo/HomeConfig.h"
#include "util/PhotoFiles.h"

using IO = GameUtils::IO;

TEST(PhotoFiles, CarryALineOfTextBehindTheirPicture) {
    const string folder = Device::PicturesFolder() + "/PhotoFiles";
    auto picture = New<Texture>(Picture(4, 3, Pixel(200, 30, 40)));
    ImageIOEventData saved, loaded;
    IO::SaveImageAsyn(
        picture, folder + "/one.png", "{\"island\":1}", {nullptr, [&saved](ImageIOEventData photo) { saved = photo; }});
    // A filled path shows that the callback has run; the limit of 1000 frames makes a lost
    // callback fail the test instead of hanging it.
    for (int i = 0; i < 1000 && saved.path.empty(); ++i) Frame::Step();
    IO::LoadCaptureImageAsyn(folder + "/one.png", {nullptr, [&loaded](ImageIOEventData photo) { loaded = photo; }});
    for (int i = 0; i < 1000 && loaded.path.empty(); ++i) Frame::Step();
    EXPECT_EQ(loaded.data, "{\"island\":1}");
    EXPECT_EQ(loaded.bytes, saved.bytes);
    auto again = IO::BytesToTexture2D(loaded.bytes);
    ASSERT_TRUE(again);
    EXPECT_EQ(again->Width(), 4);
    EXPECT_EQ(again->GetPixel(3, 2), Pixel(200, 30, 40));

    string lack, surplus;
    // The folder holds one.png while the list names two.png, so each callback gets one file.
    IO::FileCheck(folder, {folder + "/two.png"},
        {nullptr, [&lack](string file) { lack += std::filesystem::path(file).filename(); }},
        {nullptr, [&surplus](string file) { surplus += std::filesystem::path(file).filename(); }});
    EXPECT_EQ(lack + " " + surplus, "one.png two.png");
    // A name without a folder throws from the call itself; a failed write reports through the
    // callback.
    EXPECT_THROW(IO::SaveImageAsyn(picture, "nofolder.png", ""), Error);

    std::filesystem::create_directories(folder + "/taken.png/inner");    // no room for the file
    // Without this reset the old path would end the wait below at once.
    saved = {};
    IO::SaveImageAsyn(picture, folder + "/taken.png", "", {nullptr, [&saved](ImageIOEventData photo) { saved = photo; }});
    for (int i = 0; i < 1000 && saved.path.empty(); ++i) Frame::Step();
    EXPECT_EQ(saved.path, folder + "/taken.png");
    EXPECT_EQ(saved.bytes, "");
    std::filesystem::remove_all(folder);
}

TEST(HomeConfig, CountsCopiesThatAreNotPlaced) {
    EXPECT_EQ(HomeConfig::Instance()->GetDecorate("SceneObject_Bench")->size, (V2D{2, 1}));
    HomeDecorateData bench;
    bench.points = {{-1, -1}, {2, 3}, {4, -1}};
    EXPECT_EQ(bench.GetMapPoint(), (List<Point2D>{{2, 3}}));
    // One -1 is enough to be off the map: 3 copies less 1 placed leaves 2.
    EXPECT_EQ(bench.GetShopNumber(), 2);
    bench.MovePoint({-1, -1}, {7, 7});
    EXPECT_EQ(bench.GetShopNumber(), 1);
}
