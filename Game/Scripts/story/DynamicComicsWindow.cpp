/*
 * Plays a comic in a window of its own and tells its caller when it ends. OnShowing hands the id
 * to the UI, which loads all skeletons, sorts their motions into two lists and then plays the
 * "act_" motions by index. The end, a skip or a closing from elsewhere all lead to TellEnd, which
 * empties closeAction as it calls it.
 */
#include "story/DynamicComicsWindow.h"
#include "config/story/DialogueCfg.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "script/Diary.h"
#include "ui/ReferenceCollector.h"
#include "ui/WindowManager.h"

DESCRIBE(DynamicComicsUI, BaseObject, skAnimData, OnClickSkip, OnClick);
DESCRIBE(DynamicComicsWindow, VokWindow);

static const char* MissingComics = "动态漫画配置表中没有找到对应的动态漫画Id：{0}";

void DynamicComicsWindow::Show(const Ref<OpenDynamicComicsData>& data) { Visitor::Window->Open(Instance(), nullptr, data); }
void DynamicComicsWindow::OnInitialize() {
    VokWindow::OnInitialize();
    dynamicComicsUI = GetComponent<ReferenceCollector>()->Get<DynamicComicsUI>("DynamicComicsUI");
}
void DynamicComicsWindow::OnShowing(Ref<IUIParam> param) {
    VokWindow::OnShowing(param);
    openDynamicComicsData = Cast<OpenDynamicComicsData>(param);
    dynamicComicsUI->Show(openDynamicComicsData->dynamicComicsId, {Weak(this), [this] {
        // Told before closing; the second TellEnd, from OnClosed, then finds an empty action.
        TellEnd();
        Close(false);
    }});
}
void DynamicComicsWindow::OnClosed() {
    VokWindow::OnClosed();
    // Reaches the caller when the window was closed by something other than the end of the comic
    // or a skip.
    TellEnd();
}

void DynamicComicsUI::Show(const string& dynamicComicsId, const Action<>& action) {
    onPlayEndAction = action;
    playingIndex = 0;
    // The same UI object serves each showing, so motions and skeletons of the last comic must go
    // before Load adds new ones.
    needPlayActAnimList.Clear();
    needPlayNormalAnimList.Clear();
    skeletonDataAssets.Clear();
    if (!DynamicComicsCfg::Instance()->HasData(dynamicComicsId)) return LogError(MissingComics, dynamicComicsId);
    if (!Load(dynamicComicsId)) return BehaviorActionModule::Instance()->NextFrame(action);    // the window is just opening
    Diary::Note("comic", dynamicComicsId);
    IsPlaying(false);
    PlayNextAnim();
}
bool DynamicComicsUI::Load(const string& dynamicComicsId) {
    // One missing skeleton gives up the whole comic, before any motion has been listed.
    for (auto& name : DynamicComicsCfg::Instance()->GetData(dynamicComicsId)->FileName) {
        Log("骨架名: {0}", name);
        auto data = ::Load<SkeletonData>("Animation/UI/DynamicComics/" + name + "/" + name + "_SkeletonData");
        if (!data) {
            LogError(string(MissingComics) + " 骨架名：{1}", dynamicComicsId, name);
            return false;
        }
        skeletonDataAssets.Add(data);
    }
    for (auto& data : skeletonDataAssets) {
        // Motions and skeletons are later matched by index alone. Each skeleton therefore needs
        // exactly one "act_" motion: with two in the first, the second would be asked of skeleton
        // 1. Likewise, if picture 0 has no other motion, that of picture 1 moves up to index 0.
        for (auto& name : SpineAnimControl::GetSpineAnimations(data))
            (name.starts_with("act_") ? needPlayActAnimList : needPlayNormalAnimList).Add(name);
        skAnimData->Controller()->Reset(data);
    }
    return true;
}

void DynamicComicsUI::PlayNextAnim() {
    const int count = needPlayActAnimList.Count();
    // With two "act_" motions, indexes 0 and 1 are played and index 2 ends the comic.
    if (playingIndex >= count) return onPlayEndAction();
    const string act = needPlayActAnimList[playingIndex];
    Log("播放动态漫画：  {0}  {1}  {2}", act, playingIndex, count);
    IsPlaying(true);
    auto figure = skAnimData->Controller();
    figure->Reset(skeletonDataAssets[playingIndex]);
    figure->ClearTracks();
    figure->PlayAnimation(act, false, {Weak(this), &DynamicComicsUI::OnPlayEnd});
}
void DynamicComicsUI::OnPlayEnd() {
    Log("播放动态漫画结束：  {0}  {1}  {2}", needPlayActAnimList[playingIndex], playingIndex, needPlayActAnimList.Count());
    // Keeps the index of the picture just shown for its resting motion, while playingIndex already
    // points to the next one.
    const int shown = playingIndex++;
    IsPlaying(false);
    // No resting motion at this index, so the next picture follows at once.
    if (shown >= needPlayNormalAnimList.Count()) return PlayNextAnim();
    skAnimData->Controller()->PlayAnimation(needPlayNormalAnimList[shown], true);
}
void DynamicComicsUI::IsPlaying(bool value) {
    isPlaying = value;
    Log("动态漫画 isPlaying:{0}", value);
}
