/*
 * Writes a film of two pictures to disk and plays it to check the start, pausing, seeking and the
 * rest on the last picture.
 */
#include <gtest/gtest.h>
#include "graphics/Texture.h"
#include "resources/Profile.h"
#include "ui/Graphic.h"
#include "video/VideoPlayer.h"

TEST(VideoPlayer, ShowsPictureAfterPictureAndRestsOnTheLast) {
    const auto folder = std::filesystem::path(Profile::Path("Assets")), film = folder / "Videos" / "short";
    std::filesystem::create_directories(film);
    // The heights 4 and 5 tell the two pictures apart in the checks below.
    for (int i = 0; i < 2; ++i) {
        std::ofstream(film / Format("{0:00}.png", i), std::ios::binary) << Texture(4, 4 + i).Pixels().ToPng();
    }
    std::ofstream(film / "rate.txt") << "2";
    AssetFolders::Add(folder);
    EXPECT_FALSE(VideoClip::Find("Videos/nowhere"));

    auto screen = New<Entity>("screen");
    auto player = screen->AddComponent<VideoPlayer>();
    player->screen = screen->AddComponent<RawImage>();
    player->Clip(VideoClip::Find("Videos/short"));
    // Two pictures at two a second last one second, which makes 25 frames.
    EXPECT_EQ(player->FrameCount(), 25);
    player->Play();
    EXPECT_EQ(player->screen->texture->Height(), 4);
    player->Enabled(false);
    player->Enabled(true);
    Frame::Run(0.6f);
    EXPECT_EQ(player->screen->texture->Height(), 5);
    player->Pause();
    player->Frame(0);
    Frame::Run(1);
    EXPECT_EQ(player->Frame(), 0);
    player->Play();
    // Longer than the whole film, so the time stops at its length and the frame at 24.
    Frame::Run(2);
    EXPECT_EQ(player->Frame() + 1, player->FrameCount());
}
