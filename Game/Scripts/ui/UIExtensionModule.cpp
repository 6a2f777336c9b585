/*
 * Opens and closes windows by name, and holds the loading and blur state that the rest of the
 * interface asks for. A change is stored first and then posted on UIEvent without a value, so
 * listeners read the new state back from the module. It also decides whether a window is unlocked
 * yet and computes how far bars with marks are filled. VokBlurBg is one such listener and switches
 * its child with the blur.
 */
#include "ui/UIExtensionModule.h"
#include "config/progress/ObjectUnlockCfg.h"
#include "progress/ObjectStateModule.h"
#include "resources/Template.h"
#include "sound/AudioModule.h"
#include "ui/AlertWindow.h"
#include "ui/ComingWindows.h"
#include "ui/Graphic.h"

DESCRIBE(VokBlurBg, BaseObject, child, (image));

SUPPLY(UIExtensionModule);
// Whoever asks for UIServices gets this same module, so both ways share one state.
static const Supply<UIServices> services([] { return Ref<UIServices>(ModuleControl::UIExtensionModule.Get()); });

Ref<RectTransform> UIExtensionModule::GetRootCanvasRectTrans() {
    // Kept once a canvas is there; until then the result is null and the next call looks again.
    if (!rootCanvasRectTrans && rootCanvas) rootCanvasRectTrans = rootCanvas->entity->rect;
    return rootCanvasRectTrans;
}

/// The one of the class that has this name; without such a class its template is all of it.
static Ref<BaseGamePopupWindow> WindowNamed(const string& name) {
    const string path = VokWindow::PathOf(name);
    auto* known = Class::Find(name);
    // A class that can't be made or isn't a popup counts as unknown, too, and the plain popup
    // takes its place.
    if (!known || !known->make || !known->Is(Class::Of<BaseGamePopupWindow>()))
        return UIExtensionModule::CreateWindow<BaseGamePopupWindow>(path);
    return Cast<BaseGamePopupWindow>(Core::ScreenOf(name, path, known->make));
}
Ref<BaseGamePopupWindow> UIExtensionModule::ShowWindow(const string& windowName, Action<> onClose) {
    if (auto last = WindowNamed(windowName); !Visitor::Window->IsOpened(last))
        Visitor::Window->Close(last, false);    // an end on its way is not this one's
    // Looked up anew, because the Close above may have changed what the name leads to.
    auto window = WindowNamed(windowName);
    // The caller still gets a window, but one that wasn't shown, and onClose is not registered.
    if (!HasWholeTemplate(VokWindow::PathOf(windowName))) return New<ComingWindow>()->Show(), window;
    // Registered before Show, so that a window which closes while it is being shown is heard as
    // well.
    if (onClose) window->AddListenerOnce(EventName::CLOSED, onClose);
    window->Show();
    return window;
}
void UIExtensionModule::CloseWindow(const string& windowName) { WindowNamed(windowName)->Close(); }

void UIExtensionModule::SetLoading(bool isOn) {
    // Set before the volume check and the event, since both are told nothing about the new value.
    hasLongLoading = isOn;
    if (AudioModule) AudioModule->CheckEffectVolume();    // nothing is heard meanwhile
    UIEvent->PostEvent(UIEventName::OnLoadingStateChanged);
}
void UIExtensionModule::SetUseBlur(bool isOn) {
    isUseBlur = isOn;
    UIEvent->PostEvent(UIEventName::OnUseBlurChanged);
}
void UIExtensionModule::SetBlurAlpha(float value) {
    useBlurAlpha = value;
    UIEvent->PostEvent(UIEventName::OnSetBlurAlpha);
}
void UIExtensionModule::SetIsGlobalDny(bool isOn) {
    isGlobalDny = isOn;
    if (!isOn) CheckUseTopUICamer();
}
void UIExtensionModule::PostLodHideAll() {
    Log("Blur：隐藏物件");
    UIEvent->PostEvent(UIEventName::LodHideAll);
}
// A window outside the table has no unlock id and may open. For a locked one the answer is
// whatever ShowUnlockTips returns.
bool UIExtensionModule::MayOpen(const string& windowName) {
    static const Dictionary<string, string> later{{"ShopWindow", UnlockId::ShopingButton}, {"TodoListWindow", UnlockId::TodoList},
        {"BattlePassWindow", UnlockId::BattlePass}, {"ActivityWindow", UnlockId::DynamicActivitiesButton},
        {"AnimalSportsWindow", UnlockId::AnimalSportsMeeting}, {"AnimalEncyclopediaWindow", UnlockId::AnimalEncyclopedia},
        {"AchievementWindow", UnlockId::Achievement}, {"FriendWindow", "FriendButton"}, {"EmailWindow", UnlockId::EMailButton}};
    const string unlock = later.Get(windowName);
    if (unlock.empty() || opensLocked) return true;
    const auto row = ObjectUnlockCfg::Instance()->GetData(unlock);
    return row->IsUnlocked() || ObjectStateModule->ShowUnlockTips(unlock, row->LinkBuilding);
}
void UIExtensionModule::PlayEffect(const string& audioId) {
    if (AudioModule) AudioModule->PlayEffect(audioId);
}
void UIExtensionModule::OnBrokenWindow(const string& name) {
    // A broken AlertWindow can't report itself: telling of it would open the same window again.
    if (name != "AlertWindow") AlertWindow::Tell("这个窗口暂时打不开，请稍后再试。");
}

// Finds the section that holds the value and adds its share to the weights already passed. With
// marks 10, 20, 30 and a first weight of 0.5 the whole is 2.5; the value 25 has passed 1.5 and
// half of the next section, so 2 / 2.5 = 0.8. The marks must ascend.
float UIExtensionModule::CalculateFillAmountByValue(const List<int>& values, int currentValue, float firstNodeRatio) {
    if (values.Count() < 2) return 0;
    // A copy, because a missing starting 0 is put in front.
    auto nodes = values;
    if (nodes[0] != 0) nodes.Insert(0, 0);
    const float sum = firstNodeRatio + float(nodes.Count() - 2);
    float passed = 0;
    for (int i = 0; i + 1 < nodes.Count(); ++i) {
        const float weight = i == 0 ? firstNodeRatio : 1;
        const int from = nodes[i], to = nodes[i + 1];
        if (from <= currentValue && currentValue <= to)
            return (passed + weight * float(currentValue - from) / float(to - from)) / sum;
        passed += weight;
    }
    // Reached only by values outside the marks: beyond the last the bar is full, below the first
    // it is empty.
    return currentValue > nodes[0] && currentValue >= nodes.Last() ? 1.0f : 0.0f;
}
// The binary search needs an ascending list. A side without a neighbour gives 0: for 10, 20, 30
// the target 40 gives (30, 0).
std::pair<int, int> UIExtensionModule::FindNearestMinMaxValue(const List<int>& sortedList, int target) {
    const int place = int(std::lower_bound(sortedList.begin(), sortedList.end(), target) - sortedList.begin());
    auto at = [&](int i) { return i >= 0 && i < sortedList.Count() ? sortedList[i] : 0; };
    const bool isThere = place < sortedList.Count() && sortedList[place] == target;
    return isThere ? std::pair(target, at(place + 1)) : std::pair(at(place - 1), at(place));
}

void VokBlurBg::OnEnable() {
    BaseObject::OnEnable();
    Listen(UIExtensionModule->UIEvent, UIEventName::OnUseBlurChanged, {this, &VokBlurBg::OnUseBlurChanged});
    // The event tells only of later changes, so the present state is applied once here.
    OnUseBlurChanged();
}
// The child is switched and not this object, which has to stay enabled to go on listening.
void VokBlurBg::OnUseBlurChanged() { child->SetActive(UIExtensionModule->IsUseBlur()); }
