#pragma once
#include "text/Label.h"
#include "ui/BaseObject.h"

enum class LanguageId : int;

ENUM(LabelTextFontType, None = 0, Title = 1, Desc = 2, Number = 3, Letter = 4, Outline = 5, OutlineWhite = 6, ItemNumber = 7,
    Shadow = 8);
ENUM(ReplaceType, Icon = 0);

/// Something that changes with the language.
struct LocalizeTarget : Component {
    virtual void OnInitFontHandle() {}
    virtual void OnAddListenerHandle();
    virtual void OnRemoveListenerHandle();
    virtual void OnLocalizeUpdateHandle() {}
    void UpdateLocalize() { OnLanguageChanged(); }
    void InitFontFromSetting() { OnInitFontHandle(); }
    /// Empty, and told in the log, when the language has none.
    static string GetLocalizeText(const string& key);
    static LanguageId CurrentLanguage();
    static LanguageId SecondaryLanguage();
    void OnEnable() override;
    void OnDisable() override;
protected:
    virtual void OnLanguageChanged() { OnLocalizeUpdateHandle(); }
};

/// Shows the text of a key.
struct LocalizeKeyTarget : LocalizeTarget {
    void OnAddListenerHandle() override {
        if (!key.empty()) LocalizeTarget::OnAddListenerHandle();
    }
    void OnRemoveListenerHandle() override {
        if (!key.empty()) LocalizeTarget::OnRemoveListenerHandle();
    }
    void OnLocalizeUpdateHandle() override;
    virtual void OnDoLocalizeHandle(const string& text, const string& secondary) = 0;
    string key;
};

/// A small object inside a text, where the text has a mark such as ~Icon#Item#1101~
struct BaseLaberPrefab : BaseObject {
    virtual void LoadData(const List<string>& values, float fontSize) {}    // all values of the mark
};

/// The text of a label: that of its key, or any that code gives it. This one stays until the language changes.
struct LocalizationLabel : LocalizeKeyTarget {
    void OnLocalizeUpdateHandle() override {
        if (!isFilled) LocalizeKeyTarget::OnLocalizeUpdateHandle();
    }
    void OnDoLocalizeHandle(const string& text, const string&) override { ShowText(text, true); }
    void ChangeText(const string& text);
    void ChangeText(int number) { ChangeText(Text(number)); }
    void ChangeText(float number) { ChangeText(Text(number)); }
    void ChangeLocalization(const string& textKey);
    void UpdateTextType();    // the language's font again
    void VerifySdf();
    string CurrentText() const;
    void ChangeColor(Color color);
    void ChangeColor(const string& hex);
    void UpdateSdfCharSpacing(float spacing) {
        if (auto text = SdfText()) text->spacing = spacing;
    }
    void SetAlignment(TextAlign align) {
        if (auto text = SdfText()) text->align = align;
    }
    static Ref<Entity> GetPrefab(ReplaceType type);
    // The first of these on its object shows the text
    Ref<PlainText> UILabel() const { return GetComponent<PlainText>(); }
    Ref<TextMesh> Text3D() const { return GetComponent<TextMesh>(); }
    Ref<::SdfText> SdfText() const { return GetComponent<::SdfText>(); }

    bool useRichTag = false;
    LabelTextFontType labelTextFontType = LabelTextFontType::None;
protected:
    void OnLanguageChanged() override;
private:
    void ShowText(const string& text, bool isFromTable);
    string TakeMarks(const string& text);
    void PlaceMarks();
    bool isFilled = false;                  // code has given it its text
    List<Ref<Entity>> ReplacePrefabList;    // placed in the text
    List<ReplaceType> ReplaceList;          // its marks
    List<List<string>> ReplaceParam;        // and their values
};
