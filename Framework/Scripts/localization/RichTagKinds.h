#pragma once
#include "localization/RichTagManager.h"

ENUM(ColorType, ColorName, ColorValue);

/// What a tag can become, and with which values.
namespace RichTag {

/// Another text of the current language.
struct LocalizeReplaceData : BaseRichReplaceData {
    string OnStartRichText(const string& parameter) override;
    string OnEndRichText() override;
    string localizeId;
};
/// Marks around the parameter: <Icon=Item#1101> as ~Icon#Item#1101~
struct StringMarkKeepData : BaseRichReplaceData {
    string OnStartRichText(const string& parameter) override { return startMark + parameter + endMark; }
    string OnEndRichText() override { return endMark; }
    string startMark, endMark;
};
/// Fixed texts.
struct StringReplaceData : BaseRichReplaceData {
    string OnStartRichText(const string&) override { return openingTags; }
    string OnEndRichText() override { return closingTags; }
    string openingTags, closingTags;
};
/// A tag of the labels.
struct SdfReplaceData : BaseRichReplaceData {
    string OnStartRichText(const string& parameter) override { return CombineStartTag(replaceTag, parameter); }
    string OnEndRichText() override { return CombineEndTag(replaceTag); }
};

struct StringData : IRichTagParam {
    string ToText() const override { return value; }
    string value;
};
struct AlignData : IRichTagParam {
    string ToText() const override { return value; }
    string value;    // left, center, right
};
struct ColorData : IRichTagParam {
    string ToText() const override;    // "red" or "#FF0000FF"
    ::ColorType colorType = ::ColorType::ColorName;
    string colorSelection;
    Color colorValue;
};
struct LocalizeParam : IRichTagParam {
    string ToText() const override;
    string localizeId;
};

}    // namespace RichTag
