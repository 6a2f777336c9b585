/*
 * Keeps a View for each screen and switches between views. ChangeView closes the current one,
 * prepares the record of the next and lets it appear now or when its template has loaded. Closed
 * records stay in _cacheViews until they are cleaned: CleanCache does so step by step and spares
 * screens that hold typed words, while ForgetClosed drops all closed ones at once.
 */
#include "ui/ViewManager.h"
#include "flow/BehaviorActionModule.h"
#include "frame/GameCenter.h"
#include "frame/Visitor.h"
#include "ui/Controls.h"
#include "util/CheckActionList.h"

void BaseViewManager::Created() {
    Visitor::GameCenter->AddListener(EventName::LOW_MEMORY, {this, &BaseViewManager::LowMemoryHandle});
}

Ref<View> BaseViewManager::GetOrCreateView(Ref<VokScreen> screen) {
    auto& view = _cacheViews[screen];
    if (!view) view = New<View>();
    // Bound again on each call, since a view that destroyed itself after closing has let go of its
    // screen but is still in the cache.
    view->Bind(screen);
    screen->Internal_Init(view);
    return view;
}
void BaseViewManager::CleanView(Ref<VokScreen> screen) {
    auto view = _cacheViews.Get(screen);
    if (!view) return;
    view->Destroy();
    _cacheViews.Remove(screen);
}
/// What somebody has begun to write waits for him.
static bool HoldsWords(const Ref<VokScreen>& screen) {
    return screen->Asset() &&
           screen->Asset()->FindComponents<InputField>(true).Any([](auto& field) { return !field->Text().empty(); });
}
void BaseViewManager::CleanCache() {
    for (auto& [screen, view] : Dictionary(_cacheViews)) {
        if (view->IsOpen() || HoldsWords(screen)) continue;
        CheckActionList::AddAction(CheckActionKey::CleanCache,
            {this,
                [this, screen](CheckActionEnd end) {    // one each frame
            // Looked up again because the action may run frames later, when the record may be
            // gone.
            auto now = _cacheViews.Get(screen);
            if (now && !now->IsOpen()) CleanView(screen);    // it may have been opened meanwhile
            // Reached whether or not something was cleaned, so that the list can go on to its next
            // action.
            BehaviorActionModule::Instance()->NextFrame(end);
        }},
            true);
    }
}

void BaseViewManager::ForgetClosed() {
    // The loop walks a copy, because CleanView removes entries from the cache itself. Unlike in
    // CleanCache, typed words don't hold a screen back.
    for (auto& [screen, view] : Dictionary(_cacheViews))
        if (!view->IsOpen()) CleanView(screen);
}

void ViewManager::ChangeView(Ref<VokView> view, Ref<BaseUIMotion> motion, Ref<IUIParam> param) {
    // If the old view is still waiting for its template, this only notes the wish, and the view
    // closes as soon as it has been shown.
    if (_currentView) _currentView->Close(false);
    auto record = GetOrCreateView(view);
    record->SetContainer(_container);
    record->SetMotion(motion);
    // Set before the view appears, so a further change during loading closes this record and not
    // an older one.
    _currentView = record;
    if (view->IsPrefabComplete()) AppearView(record, view, param);
    else
        New<EventProcess<>>(
            view, string(EventName::UI_LOAD_COMPLETE.text), Action<>{this, [=, this] { AppearView(record, view, param); }}, true);
    // Sent without waiting for the template, so a listener may meet a current view that isn't open
    // yet.
    DispatchEvent(EventName::CHANGED);
}
bool ViewManager::IsCurrentView(const std::type_info& type) const {
    auto current = CurrentView();
    return current && ClassOf(current).name == Class::NameOf(type);
}
string ViewManager::CurrentViewSpecialKey() const {
    auto current = CurrentView();
    return current ? current->specialKey : string();
}
