#include "ui/messages/AddFavorabilityMessage.h"
#include "config/units/SceneUnitCfg.h"
#include "flow/BehaviorActionModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/UIExtensionModule.h"
#include "util/FloatEx.h"

DESCRIBE(AddFavorabilityItem, BaseTopMessage, unitIcon, unitName, addValue, overrideName, unitShow, overrideShow, showEffect);
DESCRIBE(AddFavorabilityItemContainer, BaseContainer);
DESCRIBE(AddFavorabilityMessage, BaseMessage, interval, create);

void AddFavorabilityItem::SetData(const Ref<AddFavorabilityData>& data) {
    const bool isFriend = data->overrideName.empty();
    unitShow->SetActive(isFriend);
    overrideShow->SetActive(!isFriend);
    if (isFriend) {
        auto unit = SceneUnitCfg::Instance()->GetData(data->unitId);
        unitIcon->sprite = unit->GetIcon();
        unitName->ChangeText(unit->SceneUnitName);
    } else overrideName->ChangeText(data->overrideName);
    addValue->ChangeText(Format("+{0}", FloatEx::ToDisplayString(data->favorability, false)));
    showEffect->PlayForward(true);
}

void AddFavorabilityMessage::Show(const Ref<AddFavorabilityData>& data) {
    static PerGame<Ref<AddFavorabilityMessage>> strip;
    auto layer = ModuleControl::UIExtensionModule->GetMessageLayer();
    if (!strip.Get() && layer) strip = ::Instantiate(::Load<AddFavorabilityMessage>("UI/TopMessage/AddFavorabilityMessage"), layer);
    if (strip.Get()) strip->AddMessage(data);
}
void AddFavorabilityMessage::OnShowMessage(Ref<AddFavorabilityData> data) {
    static constexpr float StaySeconds = 3;
    auto item = create.CreateInstance();
    create.SetData(item, data, 0);
    BehaviorActionModule::Instance()->WaitDelay(StaySeconds, {Weak(item), [item = Weak(item)] { if (auto shown = Ref<AddFavorabilityItem>(item)) Ref<Entity>(shown->entity)->Destroy(); }});
}
