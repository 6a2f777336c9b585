#include "ui/TipsModule.h"
#include "config/KeyRecords.h"
#include "graphics/Sprite.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"
#include "ui/UIExtensionModule.h"
#include "util/Glide.h"

static const Supply<TipsModule> module(&NewAs<TipsModule>);

void TipsModule::Rise(const char* templateName, const string& text, const Ref<ItemCount>& item, Vector3 point) {
    static constexpr float Seconds = 1.2f, Height = 120, Step = 84;
    auto layer = UIExtensionModule->GetMessageLayer();
    auto pattern = layer ? Load<Entity>(string("UI/Tips/") + templateName) : nullptr;
    if (!pattern) return;
    auto tip = Instantiate(pattern, layer);
    const int place = int(point.x) * 4096 + int(point.y), before = risingNow[place]++;
    tip->Position({point.x, point.y, 0});
    tip->localPosition.y += Step * float(before);
    if (auto label = tip->FindComponent<LocalizationLabel>(true)) label->ChangeText(text);
    if (auto icon = item ? tip->Find("icon") : nullptr) icon->GetComponent<Image>()->sprite = item->GetIcon();
    const float from = tip->localPosition.y;
    Glide::Start(tip, 0, 1, Seconds, {nullptr, [tip, from](float share) {
        tip->localPosition.y = from + Height * share;
        if (auto group = tip->GetComponent<Group>()) group->alpha = std::min((1 - share) * 4, 1.0f);
    }}, {this, [this, tip, place] {
        if (--risingNow[place] <= 0) risingNow.Remove(place);
        tip->Destroy();
    }});
}

void TipsModule::ShowGetItemTips(const Ref<ItemCount>& item, Vector3 point) { Rise("GetItemTip", Format("+{0}", item->Count), item, point); }
void TipsModule::ShowBubbleMessage(const string& message, Vector3 point) { Rise("BubbleMessage", message, nullptr, point); }
void TipsModule::ShowProductionPointsTips(int count, Vector3 point) {
    auto data = New<ShowProductionPointsTipsData>();
    data->Count = count;
    data->ScreenPoint = point;
    TipsEvent->PostEvent(TipsEventName::ShowProductionPointsTips, data);
}
