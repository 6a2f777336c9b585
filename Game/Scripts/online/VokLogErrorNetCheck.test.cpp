/*
 * Checks that errors reach the player's row: none from before sign-in, the newest kept, and a
 * failed upload made up for later.
 */
#include "online/VokLogErrorNetCheck.h"
#include "Tests/OnlineGame.h"

TEST_F(Online, TheNewestErrorsLieInThePlayersRow) {
    const HeardLog log{"a broken lamp", "a broken door", "保存数据失败"};
    driver->entity->AddComponent<VokLogErrorNetCheck>();
    LogError("a broken lamp, before anybody plays");
    SignUp(Russet);
    SignIn(Russet);
    NetModule->IsInitNetWork = true;
    // Far more than fits: 20 entries of 152 units are 3040, so the cut to 1000 has work to do.
    for (int i = 0; i < 20; ++i) LogError("a broken lamp {0}", string(300, 'x'));
    LogError("a broken door {0}", string("\xE6\xBD\0 \xFF", 5));    // from a damaged file: no row may hold it
    Fault("refuse", "insert", 100);
    // Longer than the saveInterval of 10, so an upload is due.
    Play(12);
    EXPECT_EQ(log.Count("上传错误日志成功"), 0) << "nothing has arrived";
    Fault("refuse", "insert", 0);
    Play(12);
    const string stored = Stored(Russet, "UserData", "ErrorLog");
    EXPECT_EQ(log.Count("上传错误日志成功"), 1);
    EXPECT_TRUE(Contains(stored, "a broken door")) << stored;
    EXPECT_LE(Utf16Length(stored), 1000);
    EXPECT_FALSE(Contains(stored, "before anybody plays"));
}
