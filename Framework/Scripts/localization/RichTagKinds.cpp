/*
 * Gives the replacement kinds their texts: LocalizeReplaceData and LocalizeParam look theirs up in
 * the primary language at each call, so a change of language shows the next time a text is
 * converted.
 */
#include "localization/RichTagKinds.h"
#include "localization/LocalizationManager.h"

using namespace RichTag;

DESCRIBE(LocalizeReplaceData, BaseRichReplaceData, localizeId);
DESCRIBE(StringMarkKeepData, BaseRichReplaceData, startMark, endMark);
DESCRIBE(StringReplaceData, BaseRichReplaceData, openingTags, closingTags);
DESCRIBE(SdfReplaceData, BaseRichReplaceData);
DESCRIBE(StringData, IRichTagParam, value);
DESCRIBE(AlignData, IRichTagParam, value);
DESCRIBE(ColorData, IRichTagParam, colorType, colorSelection, colorValue);
DESCRIBE(LocalizeParam, IRichTagParam, localizeId);

static string TextOf(const string& key) { return LocalizationManager::Instance()->GetLocalization(key); }
string LocalizeReplaceData::OnStartRichText(const string& parameter) {
    return parameter.empty() ? TextOf(localizeId) : parameter;
}
string LocalizeReplaceData::OnEndRichText() { return TextOf(localizeId); }
string LocalizeParam::ToText() const { return TextOf(localizeId); }
string ColorData::ToText() const {
    if (colorType == ColorType::ColorName) return colorSelection;
    const string hex = colorValue.ToHex();
    // Adds full opacity where the hex form has no alpha: "#FF0000" has 7 characters and becomes
    // "#FF0000FF", while 9 characters pass unchanged.
    return hex.size() < 9 ? hex + "FF" : hex;
}
