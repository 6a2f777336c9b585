#include "util/FileControll.h"
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "resources/Profile.h"
#include "util/DesHelper.h"

TEST(FileControll, ListsCopiesAndMoves) {
    const string home = Profile::Path("files");
    auto below = [&](const List<string>& paths) {
        return Join(paths.Select([&](auto& path) { return path.substr(home.size()); }), " ");
    };
    for (auto* folder : {"/a/b", "/c"}) EXPECT_TRUE(FileControll::CreateFolder(home + folder));
    EXPECT_FALSE(FileControll::CreateFolder(home + "/c"));
    for (auto* file : {"/a/1.json", "/a/b/2.json", "/a/b/3.txt"}) FileControll::WriteTxtFile(home + file, file);
    std::filesystem::create_directory_symlink(home, home + "/a/b/up");
    EXPECT_EQ(below(FileControll::GetSubFolders(home)), "/ /a/ /a/b/ /c/");
    EXPECT_EQ(below(FileControll::GetFolderFiles(home + "/a")), "/a/1.json");
    EXPECT_EQ(below(FileControll::GetFolderFiles(home, true, ".json")), "/a/1.json /a/b/2.json");
    EXPECT_EQ(FileControll::GetRelativePath(home + "/a/b/2.json", home), "/a/b/2.json");
    std::filesystem::remove(home + "/a/b/up");

    FileControll::MoveFile(home + "/a", home + "/c");    // into a folder that is there
    EXPECT_EQ(below(FileControll::GetFolderFiles(home, true)), "/c/1.json /c/b/2.json /c/b/3.txt");
    EXPECT_THROW(FileControll::MoveFile(home + "/c", home + "/c/b"), Error);
    FileControll::MoveFile(home + "/c/1.json", home + "/new");
    FileControll::MoveFile(home + "/c/b/3.txt", home + "/new/2.json");
    EXPECT_EQ(below(FileControll::GetFolderFiles(home, true)), "/c/b/2.json /new/1.json /new/2.json");
    FileControll::MoveFile(home + "/new/2.json", home + "/new/1.json");    // over a file
    EXPECT_EQ(FileControll::ReadTxtFile(home + "/new/1.json"), "/a/b/3.txt");
}

TEST(FileControll, ReadsAndWritesTexts) {
    const HeardLog log{"文件写入失败", "目录不存在"};
    const string path = Profile::Path("text.csv");
    EXPECT_FALSE(FileControll::ReadTxtFile(path));
    EXPECT_FALSE(FileControll::ReadTxtFileLine(path));
    FileControll::WriteFile(Profile::Path("missing/text.csv"), "x");
    EXPECT_FALSE(FileControll::FolderExist(Profile::Path("missing")));
    EXPECT_EQ(FileControll::CombineFilePath(Profile::Path("missing"), "x"), "");
    FileControll::WriteFile(path, false, {"a", "b"});
    FileControll::WriteFile(path, true, {"c"});
    EXPECT_EQ(FileControll::ReadTxtFileLine(path), (List<string>{"a", "b", "c"}));

    for (auto encoding : {EncodingType::GBK, EncodingType::Unicode, EncodingType::BigEndianUnicode}) {
        FileControll::WriteTxtFile(path, "潮栖岛,1", encoding);
        EXPECT_TRUE(FileControll::CheckAndCollectCSVFormat(path));
        EXPECT_EQ(*FileControll::ReadFile(path), "\xEF\xBB\xBF潮栖岛,1");
        EXPECT_FALSE(FileControll::CheckAndCollectCSVFormat(path));
    }
}

TEST(DesHelper, GivesTheKnownTexts) {
    const string key = "12345678", vector = "87654321";
    for (auto& [plain, enciphered] :
        Dictionary<string, string>{{"abc", "0Fd0teAmqks="}, {"", "zazGg9qwr7w="}, {"潮栖岛", "Y0+CQQbuvt+DXSycjX134w=="}}) {
        EXPECT_EQ(DesHelper::Encrypt(plain, key, vector), enciphered);
        EXPECT_EQ(DesHelper::Decrypt(enciphered, key, vector), plain);
    }
    EXPECT_EQ(DesHelper::Decrypt("0Fd0teAmqks=", "87654321", vector), "");
    EXPECT_EQ(DesHelper::Decrypt("0Fd0", key, vector), "") << "no whole block";
    EXPECT_THROW(DesHelper::Decrypt("§", key, vector), Error);
    EXPECT_THROW(DesHelper::Encrypt("abc", "short", vector), Error);
}
