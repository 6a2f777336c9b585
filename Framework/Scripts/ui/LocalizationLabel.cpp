/*
 * Keeps the text of a label in step with the current language. Enabling a target subscribes it to
 * language changes, then fills its text and then sets up its font; a change of language runs the
 * text update again. Whatever a LocalizationLabel is to show goes through ShowText, which clears
 * the objects of the previous text, turns marks into gaps, hands the result to the text component
 * and then places small objects at the gaps. The flag isFilled decides whether a refresh may
 * replace a text that came from code.
 */
#include "ui/LocalizationLabel.h"
#include "config/ConfigUtil.h"
#include "frame/Visitor.h"
#include "localization/FontModule.h"
#include "localization/RichTagManager.h"
#include "ui/RectTransform.h"
#include "ui/UIColorSettings.h"
#include "ui/UIServices.h"

DESCRIBE(LocalizeTarget, Component);
DESCRIBE(LocalizeKeyTarget, LocalizeTarget, (key));
DESCRIBE(LocalizationLabel, LocalizeKeyTarget, (useRichTag), (labelTextFontType));
DESCRIBE(BaseLaberPrefab, BaseObject);

constexpr char Mark = '~';     // on both sides of a small object
constexpr char Place = '+';    // where it stands in the text
constexpr const char* Gap = "  +  ";

void LocalizeTarget::OnAddListenerHandle() {
    Visitor::Localization()->AddListener(EventName::CHANGED, {this, &LocalizeTarget::OnLanguageChanged});
}
void LocalizeTarget::OnRemoveListenerHandle() {
    Visitor::Localization()->RemoveListener(EventName::CHANGED, {this, &LocalizeTarget::OnLanguageChanged});
}
void LocalizeTarget::OnEnable() {
    // A target enabled before the texts are ready neither subscribes nor fills itself here; it
    // needs a later enable, or a direct call such as UpdateLocalize.
    if (!Visitor::Localization()->IsInit()) return;
    // A key target with an empty key skips this subscription, so its key has to be set before it
    // is enabled if it is to follow the language.
    OnAddListenerHandle();
    OnLocalizeUpdateHandle();
    OnInitFontHandle();
}
void LocalizeTarget::OnDisable() {
    if (Visitor::Localization()->IsInit()) OnRemoveListenerHandle();
}
string LocalizeTarget::GetLocalizeText(const string& key) {
    auto texts = Visitor::Localization();
    const string text = texts->GetLocalization(key);
    // Before the texts are loaded an empty result is to be expected, so it is logged only after
    // that.
    if (text.empty() && texts->IsInit())
        LogError("{0}里没有{1}的文字。", texts->GetLanguageConfig(texts->CurrentLanguage())->file, key);
    return text;
}
LanguageId LocalizeTarget::CurrentLanguage() { return Visitor::Localization()->CurrentLanguage(); }
LanguageId LocalizeTarget::SecondaryLanguage() { return Visitor::Localization()->SecondaryLanguage(); }

void LocalizeKeyTarget::OnLocalizeUpdateHandle() {
    // An empty key leaves the text that is there untouched.
    if (!key.empty()) OnDoLocalizeHandle(GetLocalizeText(key), Visitor::Localization()->GetSecondaryLocalization(key));
}

void LocalizationLabel::OnLanguageChanged() {
    // Cleared first, since the base call comes back to OnLocalizeUpdateHandle, which does nothing
    // while the flag is set.
    isFilled = false;
    LocalizeKeyTarget::OnLanguageChanged();
}
void LocalizationLabel::ChangeText(const string& text) {
    // Without the flag the next OnEnable would put the text of the key back over this one.
    isFilled = true;
    ShowText(text, false);
}
void LocalizationLabel::ChangeLocalization(const string& textKey) {
    isFilled = true;
    ShowText(GetLocalizeText(textKey), true);
}
void LocalizationLabel::ShowText(const string& text, bool isFromTable) {
    // Objects and marks of the previous text go together. PlaceMarks pairs ReplaceList and
    // ReplaceParam by index, so leftovers would be placed again in the new text.
    for (auto& placed : ReplacePrefabList)
        if (placed) placed->Destroy();
    ReplacePrefabList.Clear();
    ReplaceList.Clear();
    ReplaceParam.Clear();

    const string shown = useRichTag ? TakeMarks(Visitor::RichTag()->CovertText(text, isFromTable)) : text;
    if (auto label = UILabel()) {
        label->text = shown;
        UpdateTextType();
    } else if (auto mesh = Text3D()) {
        mesh->text = shown;
        UpdateTextType();
    } else if (auto label = SdfText(); label && label->text != shown) {
        label->text = shown;
        Visitor::UI()->OnLocalizationLabelChanged();
        VerifySdf();
    }
    if (!ReplaceList.IsEmpty()) PlaceMarks();
}
void LocalizationLabel::UpdateTextType() {
    if (auto label = UILabel()) FontModule::VerifyFont(label, CurrentLanguage());
    else if (auto mesh = Text3D()) FontModule::VerifyFont(mesh, CurrentLanguage());
    else VerifySdf();
}
void LocalizationLabel::VerifySdf() {
    auto label = SdfText();
    if (!label) return;
    // Taken before VerifyFont, so that the words can be put back as they were when rich text is
    // off.
    const string written = label->text;
    FontModule::VerifyFont(label, labelTextFontType, CurrentLanguage());
    if (!useRichTag) label->text = written;    // a player's own words need no capitals
}

/// "x~Icon#Item#1101~y" leaves a gap between x and y, and notes what stands there.
string LocalizationLabel::TakeMarks(const string& text) {
    if (!Contains(text, string(1, Mark))) return text;
    string shown;
    // The example above splits into x, Icon#Item#1101 and y. The middle piece starts with the name
    // of a ReplaceType, so its values are noted and the result is "x  +  y". A piece that names no
    // type goes through as plain text, without its tildes.
    for (auto& piece : ConfigUtil::ParserValueListByChar(text, Mark)) {
        auto values = ConfigUtil::ParserValueList(piece);
        auto type = values.IsEmpty() ? std::nullopt : ValueOf<ReplaceType>(values[0]);
        if (type) {
            ReplaceList.Add(*type);
            ReplaceParam.Add(values);
        }
        shown += type ? Gap : piece;
    }
    return shown;
}
void LocalizationLabel::PlaceMarks() {
    // The positions come from SdfText; when a PlainText shows the text instead, nothing is placed.
    auto label = UILabel() ? nullptr : SdfText();
    if (!label) return;
    // Comes before the characters are read, since the text may have been set just now and the
    // positions have to belong to it.
    label->ForceUpdate();
    const auto characters = label->Characters();
    size_t place = 0;
    for (int i = 0; i < ReplaceList.Count(); ++i) {
        auto prefab = GetPrefab(ReplaceList[i]);
        if (!prefab) continue;
        // Marks and plus signs are matched from left to right. In "x  +  y" the sign is found at
        // 3, and the search for the next mark starts at 4.
        place = label->text.find(Place, place);
        const int at = characters.FindIndex([&](auto& character) { return size_t(character.index) == place; });
        // If no character was laid out for that position, this mark and those after it get no
        // object.
        if (at < 0) return;
        ++place;
        auto placed = ReplacePrefabList.Add(Instantiate(prefab, entity));
        // The middle between two opposite corners of the plus sign: (10, 0) and (20, 12) give (15,
        // 6).
        RectTransform::Of(placed)->AnchoredPosition((characters[at].bottomLeft + characters[at].topRight) / 2.0f);
        if (auto content = placed->GetComponent<BaseLaberPrefab>()) content->LoadData(ReplaceParam[i], label->size);
    }
}
Ref<Entity> LocalizationLabel::GetPrefab(ReplaceType type) {
    return type == ReplaceType::Icon ? LoadTemplate("UI/TopMessage/IconLabel") : nullptr;
}

// Asks the components in the same order as ShowText. Marks come back as the gaps that replaced
// them, not as they were written.
string LocalizationLabel::CurrentText() const {
    if (auto label = UILabel()) return label->text;
    if (auto mesh = Text3D()) return mesh->text;
    auto label = SdfText();
    return label ? label->text : string();
}
void LocalizationLabel::ChangeColor(Color color) {
    if (auto mesh = Text3D(); mesh && !UILabel()) mesh->color = color;
    else if (auto label = SdfText()) label->color = color;
}
void LocalizationLabel::ChangeColor(const string& hex) {
    // The hash may be left out: "F6C56C" is parsed as "#F6C56C". A code that can't be parsed makes
    // the text transparent.
    ChangeColor(UIColorSettings::GetColorByHex(hex.starts_with('#') ? hex : "#" + hex));
}
