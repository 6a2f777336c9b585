#pragma once
#include "ui/WindowOf.h"

/// Where players find each other and us. What is empty is not shown; while all is, nobody is sent anywhere.
struct FeedbackContact : SettingsAsset {
    static Ref<FeedbackContact> Instance() { return SettingsOf<FeedbackContact>("Config/FeedbackContact"); }
    static bool IsThere();
    string group, group2;    // numbers of the players' groups
    string url;              // a page that leads there
};

struct FeedbackWindowUIControl : BaseObject {
    void Open();
    void OnCopyButtonClick() { Copy(_currentQqGroup); }
    void OnCopyButtonClick2() { Copy(_currentQqGroup2); }
    void OnClickURL();
    Ref<Entity> copyButton, copyButton2, urlButton;
    Ref<LocalizationLabel> groupLabel, groupLabel2;
private:
    static void Copy(const string& group);
    string _currentQqGroup, _currentQqGroup2;
};

/// The players' groups, to be copied or opened.
struct FeedbackWindow : WindowOf<FeedbackWindow, FeedbackWindowUIControl> {
    bool AutoHideOtherWindow() const override { return true; }
    bool UnUseCloseTween() const override { return true; }
};
