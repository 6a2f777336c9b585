/*
 * Writes a small template into a temporary folder, lets a placeholder load it, and watches the
 * loaded piece being closed, dropped and loaded again. The object under the holder is replaced on
 * the way, so the lambda piece looks the component up afresh at each use and no reference to it is
 * kept.
 */
#include <gtest/gtest.h>
#include <filesystem>
#include <fstream>
#include "frame/Visitor.h"
#include "resources/Resources.h"
#include "resources/Template.h"
#include "ui/BaseActiveEffectUI.h"
#include "ui/WindowManager.h"

/// A piece whose content is loaded when it is first seen goes again after it was hidden for a while, and comes back.
TEST(ActiveEffectUI, ContentComesWithItsFirstUseAndGoesWhenNobodyLooks) {
    const auto folder = std::filesystem::temp_directory_path() / Format("pieces-{0}", int(getpid())) / "Assets";
    std::filesystem::create_directories(folder / "UI/ActiveEffectUI");
    std::ofstream(folder / "UI/ActiveEffectUI/Note.xml") << "<ui><obj name=\"Note\" size=\"10 10\"><BaseActiveEffectUI "
                                                            "checkWindow=\"false\"/><obj name=\"showActive\"/></obj></ui>";
    AssetFolders::Add(folder);

    auto holder = Instantiate(
        TemplateFromText("<ui><obj name=\"holder\"><obj name=\"place\" size=\"10 10\" left=\"40\" top=\"30\">"
                         "<ActiveEffectUILoader url=\"UI/ActiveEffectUI/Note\" fakeActiveEffectUI=\".\"/><BaseActiveEffectUI "
                         "showActive=\".\" checkWindow=\"false\"/></obj></obj></ui>"),
        Visitor::Window->GetContainer());
    const auto piece = [&] { return holder->FindComponent<BaseActiveEffectUI>(true); };
    const Vector3 place = piece()->entity->Position();
    string ready;
    piece()->CheckInitActive({nullptr, [&](Ref<BaseActiveEffectUI> content) { ready += content->Name(); }});
    for (int use = 0; use < 2; ++use) {
        Frame::Run(0.5f);
        ASSERT_TRUE(piece() && piece()->Name() == "Note");
        EXPECT_TRUE(piece()->IsOpen() && piece()->showActive->IsActive());
        EXPECT_EQ(piece()->entity->Position(), place);
        piece()->Close();
        // With the default destroyWaitTime of 30, content hidden for 20 must still be there; the
        // next 12 make 32, so by then the placeholder has to be back.
        Frame::Run(20);
        EXPECT_EQ(piece()->Name(), "Note");
        Frame::Run(12);
        ASSERT_TRUE(piece() && piece()->Name() == "Note_Loader");
        piece()->Open();
    }
    // The content was loaded in both rounds, yet the text is not "NoteNote": the callback given to
    // CheckInitActive may run only once.
    EXPECT_EQ(ready, "Note");
    std::filesystem::remove_all(folder.parent_path());
}
