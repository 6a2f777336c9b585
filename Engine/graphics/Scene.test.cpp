/*
 * Paints the FirstIsland scene by day and by night and checks the figures of the day picture and
 * the light at two points. With SHOTS set, the test uses a larger screen and goes on, after the
 * checks, to save further views and a softened one; without it, no picture is saved.
 */
#include "Tests/FirstIsland.h"

#include <gtest/gtest.h>

/// Pictures of tests can be looked at: SHOTS=/tmp/shots ./tests --gtest_filter='Island.*'
static void Keep(const Picture& picture, const string& name) {
    if (const char* folder = std::getenv("SHOTS")) picture.Save(std::filesystem::path(folder) / (name + ".png"), false);
}

static float Brightness(const Picture& picture, Vector3 point, const Camera& camera) {
    const Vector3 at = camera.WorldToScreen(point);
    // Clamped, so that a point outside the picture reads the pixel at its edge. The picture must
    // not be empty.
    const Pixel pixel = picture.At(std::clamp(int(at.x), 0, picture.width - 1), std::clamp(int(at.y), 0, picture.height - 1));
    // 765 is 3 times 255: white gives 1, and a grey of 51, 51, 51 gives 0.2.
    return float(pixel.r + pixel.g + pixel.b) / 765;
}

TEST(Island, StandsInTheLightOfTheHour) {
    const bool isLookedAt = std::getenv("SHOTS");
    Screen::SetSize(isLookedAt ? 1920 : 480, isLookedAt ? 1080 : 270);
    FirstIsland island;
    const Picture day = Screen::Capture();
    Keep(day, "island_day");
    const auto figures = Screen::LastPicture();
    EXPECT_LE(figures.sceneCalls, 15);
    EXPECT_GT(figures.seen, 400);

    FirstIsland::MakeNight();
    Frame::Step();
    const Picture night = Screen::Capture();
    Keep(night, "island_night");
    const Vector3 lawn = Vector3(56, 0, 37) * FirstIsland::Cell, lamp = Vector3(45.9f, 0, 38.9f) * FirstIsland::Cell;
    // The same spot must lose more than 30 percent of its brightness by day.
    EXPECT_LT(Brightness(night, lawn, *island.camera), 0.7f * Brightness(day, lawn, *island.camera));
    EXPECT_GT(Brightness(night, lamp, *island.camera), Brightness(night, lawn, *island.camera))
        << "a pool of light lies around the lamp";
    if (!isLookedAt) return;

    SceneLight::Set({});
    SceneLight::Night(0);
    struct View {
        const char* name;
        float x, y, distance, pitch;
    };
    for (auto& [name, x, y, distance, pitch] : {View{"far", 47.5f, 44, 108, 52}, {"harbour", 54.5f, 27.5f, 28, 45},
             {"near", 45, 42, 10, 40}, {"shore", 33, 27, 16, 45}}) {
        island.Look(x, y, distance, pitch);
        Frame::Step();
        Keep(Screen::Capture(), string("island_") + name);
    }
    island.Look(50.4f, 40, 28, 45);
    Screen::SceneBlur(1);
    Frame::Step();
    Keep(Screen::Capture(), "island_soft");
}
