#pragma once
#include "ui/BaseObject.h"

struct Image;
struct LocalizationLabel;
struct Material;

/// What a colour is for.
ENUM(UIColorType, Confirm, Cancel, Jump, Receive, Delete, Upgrade, MaxLevel, Warning, GeneralGreenText, GeneralGreenShadowText,
    GeneralRedText, GeneralRedShadowText, NPCDialogueName, GeneralBrownText);

struct UIColorItemConfig : Object {
    UIColorType type = UIColorType::Confirm;
    Color color;
    Ref<Material> material;
};
/// The colours of the interface: Config/UIColorSettings.asset
struct UIColorSettings : BaseScriptableObject {
    static Ref<UIColorSettings> Instance();
    Color GetColor(UIColorType type) const;    // white if there is none
    Ref<Material> GetMaterial(UIColorType type) const;
    string GetHTMLColor(UIColorType type) const;    // F6C56C
    /// <color=#F6C56C>text</color>
    string GetHTMLColorString(const string& text, UIColorType type) const {
        return GetHTMLColorString(text, "#" + GetHTMLColor(type));
    }
    string GetHTMLColorString(int number, UIColorType type) const { return GetHTMLColorString(Text(number), type); }
    static string GetHTMLColorString(const string& text, const string& hexColor) {
        return "<color=" + hexColor + ">" + text + "</color>";
    }
    /// "#F6C56C" or "#F6C56C80"; what is no colour shows nothing, and the log says so.
    static Color GetColorByHex(const string& hexColor);
    List<Ref<UIColorItemConfig>> colorConfigs;
private:
    Ref<UIColorItemConfig> Find(UIColorType type) const;
};

/// Paints the image of its object, or else the label, by what it is for.
struct UIColorItem : BaseObject {
    void OnAwake() override;
    void OnEnable() override;
    void UpdateColor();
    void UpdateColor(UIColorType next);
    void Color(::Color value);
    UIColorType type = UIColorType::Confirm;
    Ref<Image> image;
    Ref<LocalizationLabel> label;
};
