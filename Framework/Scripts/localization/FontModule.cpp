/*
 * Chooses fonts by language and applies them to texts. When the module is made it indexes the
 * per-language entries of the settings; the static VerifyFont functions then find the module
 * through a weak reference, look up the language and write to the text. A language without an
 * entry uses the default one. Without a module or font data, the text stays as it was.
 */
#include "localization/FontModule.h"
#include "frame/Visitor.h"
#include "graphics/Material.h"

// The listed names are also the attribute and element names in the asset, as in character="5", so
// renaming a field changes the file format.
DESCRIBE(FontTypeData, Object, labelTextFontType, sdfFont, character, bold, material, color);
DESCRIBE(FontData, Object, languageId, font, sdfFont, character, FontTypeDatas);
DESCRIBE(FontSettings, BaseScriptableObject, defaultFontData, otherFontDatas);

SUPPLY(FontModule);
static PerGame<Weak<FontModule>> instance;

// The first entry of the type wins. The pointer is borrowed from the list and lasts only as long
// as the entry does.
const FontTypeData* FontData::Find(LabelTextFontType type) const {
    for (auto& data : FontTypeDatas)
        if (data->labelTextFontType == type) return data.pointer;
    return nullptr;
}

Ref<FontSettings> FontSettings::Instance() { return SettingsOf<FontSettings>("FontSettings"); }

void FontModule::Created() {
    instance = Weak(this);
    auto settings = FontSettings::Instance();
    if (!settings) return LogError("项目未设置FontSettings");
    // Add refuses a language that is already there, so the first entry stays in use and the
    // repeated one is only logged.
    for (auto& data : settings->otherFontDatas)
        if (!fontDatas.Add(data->languageId, data)) LogError("Font重复!");
}
Ref<FontModule> FontModule::Instance() { return instance.Get(); }

Ref<FontData> FontModule::GetFontData(LanguageId language) const {
    if (auto* data = fontDatas.Find(language)) return *data;
    auto settings = FontSettings::Instance();
    return settings ? settings->defaultFontData : nullptr;
}
string FontModule::GetFontByLanguage(LanguageId language) const {
    auto data = GetFontData(language);
    return data ? data->font : string();
}

template <class T> static void SetFont(Ref<T> text, LanguageId language) {
    auto module = FontModule::Instance();
    if (!module) return;
    const string font = module->GetFontByLanguage(language);
    if (!font.empty()) text->font = font;
}
void FontModule::VerifyFont(Ref<PlainText> text, LanguageId language) { SetFont(text, language); }
void FontModule::VerifyFont(Ref<TextMesh> text, LanguageId language) { SetFont(text, language); }

/// "<b>new</b> on the island" as "<b>New</b> on the island". Names bring their own capitals.
static string SentenceCase(string text) {
    size_t first = 0;
    // Skips leading tags: in "<b>new" the index goes from 0 to 3, the "n". An unclosed "<" ends
    // the search, and a text made up only of tags is left unchanged.
    while (first < text.size() && text[first] == '<') {
        const size_t end = text.find('>', first);
        if (end == string::npos) break;
        first = end + 1;
    }
    if (first < text.size()) text.replace(first, 1, ToUpper(text.substr(first, 1)));
    return text;
}

void FontModule::VerifyFont(Ref<SdfText> text, LabelTextFontType type, LanguageId language) {
    auto module = Instance();
    auto data = module ? module->GetFontData(language) : nullptr;
    if (!data) return;
    if (const string font = data->GetFont(type); !font.empty()) text->font = font;
    // Spacing and bold are always overwritten, even by 0 and false, whereas an empty font, a null
    // material or an all-zero colour keeps what the text has.
    text->spacing = data->GetCharacter(type);
    text->SetBold(data->GetBold(type));
    if (auto material = data->GetMaterial(type)) text->fontMaterial = material;
    const Color color = data->GetColor(type);
    // The squared length tells an unset colour from a set one: "1 0 0 1" gives 2 and is applied,
    // opaque black gives 1 and is applied too, and all zeros give 0.
    if (color.r * color.r + color.g * color.g + color.b * color.b + color.a * color.a >= 1e-10f) text->color = color;
    if (type == LabelTextFontType::Title && language == LanguageId::English) text->text = SentenceCase(text->text);
}
