#pragma once
#include "localization/LocalizationManager.h"
#include "ui/LocalizationLabel.h"

struct Material;

/// How texts of one type look.
struct FontTypeData : Object {
    LabelTextFontType labelTextFontType = LabelTextFontType::None;
    string sdfFont;         // empty: the text keeps its own
    float character = 0;    // spacing
    bool bold = false;
    Ref<::Material> material;
    Color color{0, 0, 0, 0};    // all zero: the text keeps its own
};

/// The fonts of one language.
struct FontData : Object {
    string GetFont(LabelTextFontType type) const {
        auto* data = Find(type);
        return data ? data->sdfFont : sdfFont;
    }
    float GetCharacter(LabelTextFontType type) const {
        auto* data = Find(type);
        return data ? data->character : character;
    }
    bool GetBold(LabelTextFontType type) const {
        auto* data = Find(type);
        return data && data->bold;
    }
    Ref<Material> GetMaterial(LabelTextFontType type) const {
        auto* data = Find(type);
        return data ? data->material : nullptr;
    }
    Color GetColor(LabelTextFontType type) const {
        auto* data = Find(type);
        return data ? data->color : Color(0, 0, 0, 0);
    }

    LanguageId languageId = LanguageId::None;
    string font;    // of plain texts and of those in the scene
    string sdfFont;
    float character = 0;
    List<Ref<FontTypeData>> FontTypeDatas;
private:
    const FontTypeData* Find(LabelTextFontType type) const;
};

/// FontSettings.asset
struct FontSettings : BaseScriptableObject {
    static Ref<FontSettings> Instance();
    Ref<FontData> defaultFontData;    // of every language without its own
    List<Ref<FontData>> otherFontDatas;
};

/// Gives texts the fonts of a language.
struct FontModule : Object {
    void Created() override;
    static Ref<FontModule> Instance();    // none before the game has started
    Ref<FontData> GetFontData(LanguageId language) const;
    string GetFontByLanguage(LanguageId language) const;

    static void VerifyFont(Ref<PlainText> text, LanguageId language);
    static void VerifyFont(Ref<TextMesh> text, LanguageId language);
    static void VerifyFont(Ref<SdfText> text, LabelTextFontType type, LanguageId language);

    Dictionary<LanguageId, Ref<FontData>> fontDatas;
};
