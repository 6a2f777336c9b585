/*
 * Fills a card that tells how much favour was gained, showing either a unit's icon and name or one
 * text in place of both.
 */
#include "ui/messages/AddFavorabilityMessage.h"
#include "config/units/SceneUnitCfg.h"
#include "tweens/VokPlayTween.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "util/FloatEx.h"

DESCRIBE(AddFavorabilityItem, BaseTopMessage, unitIcon, unitName, addValue, overrideName, unitShow, overrideShow, showEffect);
DESCRIBE(AddFavorabilityItemContainer, BaseContainer);
DESCRIBE(AddFavorabilityMessage, BaseMessage, interval, create);

void AddFavorabilityItem::SetData(const Ref<AddFavorabilityData>& data) {
    // With an overrideName, unitId is not read and may stay empty.
    const bool isFriend = data->overrideName.empty();
    unitShow->SetActive(isFriend);
    overrideShow->SetActive(!isFriend);
    if (isFriend) {
        auto unit = SceneUnitCfg::Instance()->GetData(data->unitId);
        unitIcon->sprite = unit->GetIcon();
        unitName->ChangeText(unit->SceneUnitName);
    } else overrideName->ChangeText(data->overrideName);
    // The plus belongs to the format: 5 reads "+5" and 2.5 reads "+2.5".
    addValue->ChangeText(Format("+{0}", FloatEx::ToDisplayString(data->favorability, false)));
    showEffect->PlayForward(true);
}
