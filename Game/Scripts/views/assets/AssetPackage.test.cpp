/*
 * Tests AssetPackage and VokAssetModule against a server in memory. Shelf holds contents under the
 * addresses that the package asks for; LocalPackage answers from it a frame later, and Packaged
 * gives such a package to the asset module. Files are Put first and then Published, since the
 * manifest lists what is there at that moment. Wait and WaitUntil step the frames by hand, because
 * the coroutines advance with them. The cases cover download and reuse, refused content, sizes,
 * and a start with packages off and on.
 */
#include <gtest/gtest.h>
#include <openssl/evp.h>
#include <fstream>
#include "Tests/HeardLog.h"
#include "config/story/DialogueCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "resources/Profile.h"
#include "resources/Resources.h"
#include "ui/AlertWindow.h"
#include "ui/Controls.h"
#include "ui/LoadingWindow.h"
#include "ui/WindowManager.h"
#include "views/VokAssetModule.h"
#include "views/assets/AssetPackage.h"

namespace {

string Hash(const string& text) {
    unsigned char digest[32];
    EVP_Digest(text.data(), text.size(), digest, nullptr, EVP_sha256(), nullptr);
    string hex;
    for (auto part : digest) hex += Format("{0:x2}", int(part));
    return hex;
}

/// A server in memory.
struct Shelf {
    void Put(const string& location, const string& content) {
        files.Add({location, (long long)content.size(), Hash(content)});
        // The body lies under its hash, as Keep asks for it; the manifest gets the readable
        // location.
        bodies["host/" + Hash(content)] = content;
    }
    void Publish(const string& version) {
        const string manifest = ToJson(PackageManifest{version, files});
        bodies["host/V1_" + version + ".manifest"] = manifest;
        // The hash is taken of the very text that is served, since one other byte would make the
        // package refuse it.
        bodies["host/V1.version"] = ToJson(Dictionary<string, string>{{"version", version}, {"manifest", Hash(manifest)}});
    }
    List<PackageFile> files;
    Dictionary<string, string> bodies;
    int asked = 0;
};
struct LocalPackage : AssetPackage {
    explicit LocalPackage(Shelf& shelf) : AssetPackage("V1", {"host", "host"}), shelf(shelf) {}
    Task<WebReply> Ask(string url) override {
        ++shelf.asked;
        co_await NextFrame();
        WebReply reply;
        // Cuts the query off: "host/V1.version?123" is looked up as "host/V1.version". Without a
        // question mark the whole address stays.
        auto* body = shelf.bodies.Find(url.substr(0, url.find('?')));
        reply.status = body ? 200 : 404;
        reply.error = body ? "" : "Not Found";
        if (body) reply.body = *body;
        co_return reply;
    }
    Shelf& shelf;
};
void WaitUntil(const std::function<bool()>& isThere) {
    // Gives up after 2000 steps without a word, so callers check the result themselves. The short
    // sleep leaves time for background work.
    for (int i = 0; i < 2000 && !isThere(); ++i) {
        Frame::Step();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}
template <class T> T Wait(Task<T> task) {
    WaitUntil([&] { return task.IsDone(); });
    return task.Result();
}
struct Packaged : VokAssetModule {
    Ref<AssetPackage> MakePackage() override { return New<LocalPackage>(shelf); }
    Shelf shelf;
};

}    // namespace

TEST(AssetPackage, BringsWhatIsMissingAndKeepsIt) {
    Shelf shelf;
    shelf.Put("Game/Hint.txt", "fresh bread");
    shelf.Put("Game/Deep/er/Note.txt", "one");
    shelf.Publish("7");
    auto package = New<LocalPackage>(shelf);
    ASSERT_TRUE(Wait(package->Initialize()));
    EXPECT_FALSE(package->CheckLocationValid("Game/Hint"));
    ASSERT_TRUE(Wait(package->RequestPackageVersion()) && Wait(package->UpdatePackageManifest())) << package->error;
    EXPECT_EQ(package->Missing().Count(), 2);
    string seen;
    EXPECT_TRUE(
        Wait(package->Download({nullptr, [&seen](int count, long long bytes) { seen = Format("{0}:{1}", count, bytes); }})));
    // Two files: 11 bytes of "fresh bread" and 3 of "one" make 14.
    EXPECT_EQ(seen, "2:14");
    EXPECT_TRUE(package->CheckLocationValid("Game/Deep/er/Note"));
    EXPECT_EQ(LoadText("Game/Hint"), "fresh bread");

    auto later = New<LocalPackage>(shelf);    // the next start: all is here, and only the version is asked for
    shelf.asked = 0;
    ASSERT_TRUE(Wait(later->Initialize()) && Wait(later->RequestPackageVersion()) && Wait(later->UpdatePackageManifest()));
    EXPECT_EQ(later->Missing().Count(), 0);
    // The stored manifest already has version 7, so UpdatePackageManifest returns without asking.
    EXPECT_EQ(shelf.asked, 1);
    // The new text also has 11 bytes, so the size agrees and only the hash shows the change.
    WriteFileSafely(package->folder + "/Game/Hint.txt", "fresh dread");    // somebody has changed it
    auto watchful = New<LocalPackage>(shelf);
    Wait(watchful->Initialize());
    EXPECT_FALSE(watchful->CheckLocationValid("Game/Hint"));
}

TEST(AssetPackage, RefusesWhatIsWrong) {
    // Each path breaks a rule of StaysInside: a part that starts with a dot, an empty part from a
    // leading or double slash, or a colon or backslash.
    for (const string location :
        {"../../evil.txt", "/etc/evil.txt", "Game/../../evil.txt", "C:\\evil.txt", "Game//evil.txt", ".hidden/evil.txt"}) {
        Shelf shelf;
        shelf.Put(location, "boo");
        shelf.Publish("1");
        auto package = New<LocalPackage>(shelf);
        Wait(package->Initialize());
        Wait(package->RequestPackageVersion());
        EXPECT_FALSE(Wait(package->UpdatePackageManifest())) << location;
        // A refused manifest does not replace the current one, so its file is not counted as
        // missing.
        EXPECT_EQ(package->Missing().Count(), 0);
    }
    Shelf shelf;
    shelf.Put("Game/Map.txt", "here");
    shelf.Publish("2");
    // The body changes after publishing, so the manifest still passes and the file fails its hash
    // on every try.
    shelf.bodies["host/" + Hash("here")] = "somewhere else";
    auto package = New<LocalPackage>(shelf);
    Wait(package->Initialize());
    Wait(package->RequestPackageVersion());
    ASSERT_TRUE(Wait(package->UpdatePackageManifest()));
    // An empty action will do, as progress is reported only for a file that was kept.
    EXPECT_FALSE(Wait(package->Download({})));
    EXPECT_FALSE(package->CheckLocationValid("Game/Map"));
    EXPECT_FALSE(std::filesystem::exists(package->folder + "/Game/Map.txt"));
}

TEST(AssetPackage, SizesReadEasily) {
    const std::pair<long long, const char*> cases[] = {
        {1023, "1023 B"}, {1024, "1.00 KB"}, {1536, "1.50 KB"}, {1048576, "1.00 MB"}, {1073741824, "1.00 GB"}};
    for (auto& [bytes, text] : cases) EXPECT_EQ(VokAssetModule::FormatSize(bytes), text);
}

TEST(AssetPackage, OffTheGameGoesOnAtOnce) {
    bool isDone = false;
    // Without useAsset the callback runs inside Initialize, so no frame has to pass.
    ModuleControl::AssetModule->Initialize({nullptr, [&isDone] { isDone = true; }});
    EXPECT_TRUE(isDone);
}

TEST(AssetPackage, OnItAsksThePlayerAndReplacesTables) {
    const auto folder = std::filesystem::temp_directory_path() / Format("packages-{0}", int(getpid()));
    std::filesystem::create_directories(folder);
    // With ResourcesURL "Game", tables are looked for in the package under "Game/", which is where
    // the files below are put.
    std::ofstream(folder / "VokAssetConfig.asset") << "<VokAssetConfig useAsset=\"true\" ResourcesURL=\"Game\"/>";
    AssetFolders::Add(folder);
    Visitor::Window.Get();
    const HeardLog log{"资源未找到:"};    // it has only one file; all others are the built-in ones
    auto assets = New<Packaged>();
    assets->shelf.Put("Game/Config/LoadingTips.csv", "TipId,TipName,Desc,Scene\n1,,新的一天,None\n");
    // One row more than the built-in table has; after the reload it brings "2023" into the list
    // for "1301" beside "2021".
    assets->shelf.Put("Game/Config/BuildingObject/BuildingObject_CombineLink.csv",
        *LoadText("Config/BuildingObject/BuildingObject_CombineLink") + "New,2023,1301\n");
    assets->shelf.Put("Game/Config/localize/localize_EN.csv", "id,text\n!text,text\nloadingTips_Desc_1,A new day\n");
    assets->shelf.Publish("8");
    Visitor::Localization()->Init(LanguageId::Chinese, LanguageId::None, LanguageId::English);
    ModuleControl::AssetModule = Ref<VokAssetModule>(assets);
    EXPECT_GT(LoadingTipsCfg::Instance()->ConfigList().Count(), 1);
    const auto bakers = [] { return BuildingObjectSceneInfoCfg::Instance()->itemLinkBuildings.Get("1301"); };
    EXPECT_EQ(bakers(), List<string>{"2021"});
    bool isDone = false;
    assets->Initialize({nullptr, [&isDone] { isDone = true; }});
    WaitUntil([] { return AlertWindow::Instance()->IsOpen(); });
    ASSERT_TRUE(AlertWindow::Instance()->IsOpen() && LoadingWindow::Instance()->IsShowLoading());
    // Confirming leaves isRefused false, so AskForDownload answers true and the download starts.
    AlertWindow::Instance()->Asset()->Find("confirmObj")->GetComponent<Button>()->Click();
    WaitUntil([&] { return isDone; });
    ASSERT_EQ(LoadingTipsCfg::Instance()->ConfigList().Count(), 1);
    EXPECT_EQ(LoadingTipsCfg::Instance()->ConfigList()[0]->Desc, "新的一天");
    Visitor::Localization()->ChangeLanguage(LanguageId::English);
    EXPECT_EQ(LoadingTipsCfg::Instance()->ConfigList()[0]->Desc, "A new day");
    // ReloadTables ends a table twice, but only the second round writes this line.
    EXPECT_EQ(log.Count("加载网络配置表完成：Config/LoadingTips"), 1);
    EXPECT_EQ(bakers(), (List<string>{"2021", "2023"})) << "tables look into each other's indexes";
    Frame::Run(1);
    EXPECT_FALSE(Visitor::Window->HasShowWindow());
    std::filesystem::remove_all(folder);
}
