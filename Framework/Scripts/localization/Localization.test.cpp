/*
 * Tests localization from files on disk to the text on a label. The fixture writes small language
 * tables, font and tag settings and one prefab, then registers their folder. The tests cover the
 * choice of language and fallback texts, fonts per language and text type, texts set by code,
 * conversion of custom tags, and small objects placed inside a text. Some of the data is faulty on
 * purpose, to check that it is reported and the rest still works.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "frame/Visitor.h"
#include "localization/FontModule.h"
#include "localization/RichTagManager.h"
#include "resources/Profile.h"
#include "ui/RectTransform.h"

namespace {
// Keeps what the label hands over, so that a test can compare it.
struct Badge : BaseLaberPrefab {
    void LoadData(const List<string>& texts, float size) override {
        values = texts;
        fontSize = size;
    }
    List<string> values;
    float fontSize = 0;
};
}
DESCRIBE(Badge, BaseLaberPrefab);

struct Localization : testing::Test {
    Localization() : folder(Profile::Path("assets")) {
        // The last id is no LanguageId name, so decoding that row throws; the tests expect one
        // logged error and working Chinese and English rows.
        Write("Config/language.csv", "id,file,displayName\nChinese,cn,中文\nEnglish,en,English\nLatin?,x,x\n");
        Write("Config/cn.csv", "id,text\ngreet,你好\nday,天\nempty,\n");
        // Has no "day" row, unlike the Chinese table, and an empty text for "empty", so both kinds
        // of gap are covered.
        Write("Config/en.csv", "id,text\ngreet,hello <b>nEW</b> world of NASA {x of y} in 5s\nempty,\n");
        // English occurs twice, with spacing 2 and 3, to show which one counts. Chinese has no
        // entry and so uses the default font data.
        Write("FontSettings.asset",
            R"(<FontSettings><defaultFontData sdfFont="regular"><FontTypeDatas><FontTypeData labelTextFontType="Number" sdfFont="bold" character="5" bold="true" color="1 0 0 1"/></FontTypeDatas></defaultFontData>
            <otherFontDatas><FontData languageId="English" character="2"/><FontData languageId="English" character="3"/></otherFontDatas></FontSettings>)");
        Write("RichTagSettings.asset", R"(<RichTagSettings><richTagDatas>
            <RichTagData matchTag="item"><replaceData><SdfReplaceData replaceTag="color"><replaceValue><ColorData colorType="ColorValue" colorValue="1 0 0 1"/></replaceValue></SdfReplaceData></replaceData></RichTagData>
            <RichTagData matchTag="Icon"><replaceData><StringMarkKeepData startMark="~Icon#" endMark="~"/></replaceData></RichTagData></richTagDatas></RichTagSettings>)");
        Write("UI/TopMessage/IconLabel.xml", "<ui><obj name=\"IconLabel\" size=\"10 10\"><Badge/></obj></ui>");
        AssetFolders::Add(folder);
    }
    void Write(const string& path, const string& text) const {
        std::filesystem::create_directories((folder / path).parent_path());
        std::ofstream(folder / path) << text;
    }
    static Ref<LocalizationLabel> MakeLabel(const string& key, LabelTextFontType type = LabelTextFontType::None) {
        auto object = New<Entity>("Label");
        // Kept inactive while it is set up, so the key, the tag switch and the type are in place
        // before the label first becomes active.
        object->SetActive(false);
        object->AddComponent<SdfText>();
        auto label = object->AddComponent<LocalizationLabel>();
        label->key = key;
        label->useRichTag = true;
        label->labelTextFontType = type;
        object->SetActive(true);
        return label;
    }
    std::filesystem::path folder;
    Ref<LocalizationManager> texts = LocalizationManager::Instance();
    HeardLog log;
};

TEST_F(Localization, KeysDefaultsAndLanguages) {
    // No table has been loaded yet, so the default text comes back, and without one the key
    // itself.
    EXPECT_EQ(texts->CheckLocalization("天", "day"), "天");
    EXPECT_EQ(texts->CheckLocalization("day"), "day");
    int changes = 0;
    texts->AddListener(EventName::CHANGED, {nullptr, [&changes] { ++changes; }});
    texts->ChangeLanguage(LanguageId::English);    // not before the start
    texts->Init(LanguageId::None, LanguageId::None, LanguageId::English);
    // Ignored, since the manager is already initialised: the texts below are still Chinese.
    texts->Init(LanguageId::English, LanguageId::None, LanguageId::English);
    EXPECT_EQ(log.Count("默认语言强制为中文"), 1);
    EXPECT_EQ(log.Count("no such language: Latin?"), 1);
    EXPECT_EQ(texts->CheckLocalization("默认", "greet"), "你好");
    // A row with an empty text counts as missing, so the default is returned.
    EXPECT_EQ(texts->CheckLocalization("默认", "empty"), "默认");
    // The pairs apply one after another: "a-b" becomes "b-b" and then "b+b".
    EXPECT_EQ(texts->CheckLocalizationReplace("a-b", "none", List<string>{"a", "-"}, List<string>{"b", "+"}), "b+b");
    EXPECT_THROW(texts->CheckLocalizationReplace("a", "none", List<string>{"a"}, List<string>{}), Error);
    texts->ChangeLanguage(LanguageId::Chinese);
    texts->ChangeLanguage(LanguageId::Japanese);    // without a row: the first one's texts
    EXPECT_EQ(texts->CurrentLanguage(), LanguageId::Japanese);
    EXPECT_EQ(texts->GetLocalization("greet"), "你好");
    texts->Reload();
    // Init, the change to Chinese and the change to Japanese count one each. Chinese was already
    // current but is still announced; the early ChangeLanguage, the second Init and Reload add
    // nothing.
    EXPECT_EQ(changes, 3);
}

TEST_F(Localization, LabelsFollowTheLanguageInItsFonts) {
    const HeardLog errors{"no such language: Latin?", "Font重复!", "en里没有day的文字"};
    // Makes the font module, whose creation reads the settings and logs the repeated language.
    Visitor::FontModule.Get();
    EXPECT_EQ(log.Count("Font重复!"), 1);
    texts->Init(LanguageId::Chinese, LanguageId::None, LanguageId::English);
    auto title = MakeLabel("greet", LabelTextFontType::Title), plain = MakeLabel("greet", LabelTextFontType::Desc),
         number = MakeLabel("day", LabelTextFontType::Number);
    EXPECT_EQ(title->CurrentText(), "你好");
    // Chinese falls back to the default font data, whose "Number" entry brings the bold font, bold
    // style and red colour.
    EXPECT_EQ(number->SdfText()->font, "bold");
    EXPECT_TRUE(number->SdfText()->IsBold());
    EXPECT_EQ(number->SdfText()->color, Color(1, 0, 0));
    title->SdfText()->style = TextStyle::Bold | TextStyle::Italic;
    const Color before = title->SdfText()->color;
    texts->ChangeLanguage(LanguageId::English);
    // Only the first letter after leading tags is raised, and only for a title in English; the
    // description below keeps its small "h".
    EXPECT_EQ(title->CurrentText(), "Hello <b>nEW</b> world of NASA {x of y} in 5s");
    EXPECT_EQ(plain->CurrentText(), "hello <b>nEW</b> world of NASA {x of y} in 5s");
    // The English data has no entry for titles, so bold is false and gets removed, while italic is
    // left alone.
    EXPECT_EQ(title->SdfText()->style, TextStyle::Italic);
    // Spacing 2 shows that the first of the two English entries is used.
    EXPECT_EQ(title->SdfText()->spacing, 2);
    EXPECT_EQ(title->SdfText()->color, before);
    EXPECT_EQ(number->CurrentText(), "");    // told, and the game goes on
    EXPECT_EQ(log.Count("en里没有day的文字"), 1);
}

// A text written by code survives switching the object off and on, but the next change of language
// returns the label to the text of its key.
TEST_F(Localization, WhatCodeWroteStaysWhenALabelIsSwitchedOnAgain) {
    const HeardLog log{"no such language: Latin?"};
    texts->Init(LanguageId::Chinese, LanguageId::None, LanguageId::English);
    auto label = MakeLabel("greet");
    label->ChangeText("晚安");
    label->entity->SetActive(false);
    label->entity->SetActive(true);
    EXPECT_EQ(label->CurrentText(), "晚安");
    texts->ChangeLanguage(LanguageId::English);
    EXPECT_EQ(label->CurrentText(), texts->GetLocalization("greet"));
}

TEST_F(Localization, OwnTags) {
    // Tags match without regard to case. A value in the tag replaces the configured one, so
    // "<Item=red>" gives "<color=red>", while a bare "<item>" uses the configured colour,
    // #FF0000FF. Unknown or nameless tags and a lone "<" pass through unchanged.
    const struct {
        const char* text;
        const char* result;
    } cases[] = {{"<b>a</b>", "<b>a</b>"}, {"<Item=red>a</ITEM>", "<color=red>a</color>"}, {"<item>a", "<color=#FF0000FF>a"},
        {"<item=k/>", "<color=k>"}, {"<>a<=x>", "<>a<=x>"}, {"1 < 2", "1 < 2"}, {"<Icon=Item#5001>3", "~Icon#Item#5001~3"},
        {"", ""}};
    for (auto& [text, result] : cases) EXPECT_EQ(Visitor::RichTag()->CovertText(text), result) << text;
}

TEST_F(Localization, SmallObjectsInTexts) {
    const HeardLog log{"no such language: Latin?"};
    texts->Init(LanguageId::Chinese, LanguageId::None, LanguageId::English);
    auto label = MakeLabel("");
    // A single "~" vanishes, and a marked part shows as a "+" with two spaces on either side. Both
    // spellings of an icon give one badge each. The last case repeats the one before it: there
    // must still be two badges, not four.
    const struct {
        const char* text;
        const char* shown;
        int icons;
    } cases[] = {{"a~b", "ab", 0}, {"x~3~y", "x  +  y", 0}, {"得<Icon=Item#1101>和~Icon#Item#1102~", "得  +  和  +  ", 2},
        {"得<Icon=Item#1101>和~Icon#Item#1102~", "得  +  和  +  ", 2}};
    for (auto& [text, shown, icons] : cases) {
        label->ChangeText(text);
        Frame::Run(0.05f);
        EXPECT_EQ(label->CurrentText(), shown);
        EXPECT_EQ(label->FindComponents<Badge>().Count(), icons) << text;
    }
    auto badges = label->FindComponents<Badge>();
    EXPECT_EQ(badges[0]->values, (List<string>{"Icon", "Item", "1101"}));
    EXPECT_EQ(badges[0]->fontSize, label->SdfText()->size);
    const auto characters = label->SdfText()->Characters();
    // Counting from 0, the first sign is at 3, the second Chinese character at 6 and the second
    // sign at 9.
    const auto& plus = characters[9];    // the second one
    EXPECT_EQ(plus.code, U'+');
    // The badge sits at the midpoint of two opposite corners of its "+", which is the centre of
    // that character.
    EXPECT_EQ(RectTransform::Of(badges[1]->entity)->AnchoredPosition(), (plus.bottomLeft + plus.topRight) / 2.0f);
    // With tags off, the "~" is ordinary text and stays.
    label->useRichTag = false;
    label->ChangeText("a~b");
    EXPECT_EQ(label->CurrentText(), "a~b");
}
