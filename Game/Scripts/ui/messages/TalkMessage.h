#pragma once
#include "ui/BaseActiveEffectUI.h"
#include "ui/messages/BaseMessage.h"
#include "util/InstanceContainer.h"

struct Image;
struct RectTransform;
struct VokPlayTween;

/// What somebody wants to say.
struct TalkItemMessageData : Object {
    static constexpr float UntilHidden = -1;
    Ref<Entity> parent;    // over whom
    string message;
    float showTime = 3;            // real seconds
    string objectId;               // who speaks
    bool isIconMessage = false;    // a picture by its path
    bool forceShow = false;        // also over windows
};

/// Keeps a bubble's tip at the speaker, and the lines of its frame beside it.
struct BubbleBoxAdaptation : BaseObject {
    void LateUpdate() override {
        if (isPlaying) UpdateToTargetPoint();
    }
    void StartPlaying() { SetPlaying(true); }
    void StopPlaying() { SetPlaying(false); }
    bool IsPlaying() const { return isPlaying; }
    void UpdateToTargetPoint();

    Ref<RectTransform> line_L, line_R, cPoint, targetPoint;
    float cSize = 10;    // half of the gap for the tip
    Ref<Entity> followPont;
private:
    void SetPlaying(bool isOn) {
        isPlaying = isOn;
        UpdateToTargetPoint();
    }
    bool isPlaying = false;
};

/// A bubble over somebody's head.
struct TalkItem : BaseActiveEffectUI {
    void OnDestroy() override;
    void FixedUpdate() override;
    void LateUpdate() override { Follow(); }
    bool InitedUnSetActiveFalseOnEnable() const override { return true; }
    bool OnUpdateIsActive(bool isActive) override;
    void OnSetActiveStateChange(bool active) override {
        if (!active) DestroySelf();
    }
    virtual void SetMessageData(const Ref<TalkItemMessageData>& data);

    void Show(const Ref<TalkItemMessageData>& data);
    void CheckClose();
    void DestroySelf();
    Ref<RectTransform> ParentRectTransform() const;

    Ref<TalkItemMessageData> message;
    Ref<TextUI> TextUi;
    Ref<VokPlayTween> showPlay, closePlay;
    Ref<BubbleBoxAdaptation> BoxAdaptation;
    Ref<RectTransform> updateLayout;
private:
    void Follow();
    bool HasGone() const;              // the speaker
    Weak<BaseActiveEffectUI> coins;    // they stand at the upper edge of the town's screen, and nobody speaks there
    optional<double> showTimeStart;
    bool isClose = false;
};
struct TalkItemCreator : InstanceContainer<TalkItem, Ref<TalkItemMessageData>> {};

/// Lets figures speak: TalkMessage::Show(talk). A bubble that is asked for before there is a town waits a moment for it.
struct TalkMessage : BaseMessageOf<Ref<TalkItemMessageData>> {
    static void Show(const Ref<TalkItemMessageData>& showData);
    static void Show(
        const Ref<Entity>& target, const string& message, float showTime, const string& objectId = "_", bool isIcon = false);
    /// A friend of the scene says a talk or another text of the tables.
    static void Show(const string& messageKey, const string& unitId, float showTime, const Action<>& onShown = {});
    static void Hide(const Ref<Entity>& target);
    static void Clear(const string& objectId);    // at once
    static void CleanShowItems();
    static void AddTalkItem(const Ref<TalkItem>& item);
    static void RemoveTalkItem(const Ref<TalkItem>& item);
    static Ref<TalkMessage> This();    // of the screen that is there now

    void OnEnable() override;
    void OnShowMessage(Ref<TalkItemMessageData> data) override;

    TalkItemCreator tipsItemCreator, tipsItemIconCreator;
    Dictionary<string, List<Ref<TalkItem>>> talkItemDic;
private:
    static void Send(const Ref<TalkItemMessageData>& data);
};
