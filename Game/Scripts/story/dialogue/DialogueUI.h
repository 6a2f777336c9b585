#pragma once
#include "story/dialogue/BaseTextSceneModule.h"
#include "ui/lists/TextUI.h"

struct DialogueHeadUI;
struct RectTransform;

/// A talk with the heads of those who speak.
struct DialogueUI : BaseTextSceneModule {
    void Show(const Ref<DialogueData>& dialogue, const Action<>& closed) { OnShowIng(dialogue, closed); }
    void SelectHead(int index, const string& unitId);
    virtual void OnSelectHead(int index, const string& unitId) {}
    void OnShowIng(const Ref<DialogueData>& dialogue, const Action<>& closed) override;
    void OnAxisMoveHandle(bool left, bool right, bool up, bool down) override;
    void OnStartShowTextHandle() override;
    List<Ref<DialogueHeadUI>> headUI;
};

/// The same as a bubble beside the speaker, spoken or thought.
struct DialogueUIV2 : DialogueUI {
    void OnEnable() override;
    void OnShowIng(const Ref<DialogueData>& dialogue, const Action<>& closed) override;
    void OnStartShowTextHandle() override;
    void OnSetToTargetPoint(Vector3 point) override;
    void OnSelectHead(int index, const string& unitId) override;
    void SetToDefaultPoint() override;
    Ref<Entity> rotateTransform;          // the bubble's tip
    Ref<RectTransform> pointTransform;    // the bubble
    Ref<Entity> talkBG, mindBG;
    Ref<Entity> tip, thought;    // what leads to the speaker: a point, or small clouds
    Ref<RectTransform> skip;     // the button beside it: words keep off
private:
    void ShowKind();
    void KeepOnScreen(float aside);
};

/// A speaker's portrait and name.
struct DialogueHeadUI : TextUI {
    using TextUI::SetData;
    virtual void SetData(const Ref<Sprite>& headImage, const string& headName);
    virtual void SetHeadData(const string& dialogueObjectId);
    void SetText(const string& sceneUnitName, const string& sceneUnitId);
    void SetActive(bool isLit);
    void ShowNull() { entity->SetActive(false); }
    Ref<Entity> showName;
    Ref<VokPlayTween> showPlay;
    Ref<Image> nameBgImg;
};

/// Friends who share the colours of their names.
struct DialogueNameColorMap : Object {
    List<string> sceneUnitId;
    Color nameTextColor, nameBgColor;
};
/// The colours of names in talks: Config/DialogueNameColorSO.asset
struct DialogueNameColorSO : BaseScriptableObject {
    static Ref<DialogueNameColorSO> Instance();
    Color GetNameTextColor(const string& sceneUnitId) const;
    Color GetNameBgColor(const string& sceneUnitId) const;
    void CheckEffective() const;    // tells who has no colours of his own
    Color defaultBgColor, defaultTextColor;
    List<Ref<::DialogueNameColorMap>> DialogueNameColorMap;
private:
    Ref<::DialogueNameColorMap> Find(const string& sceneUnitId) const;
};
