#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct HelpItems;
struct HelpItems_Ship;
struct Image;
struct LocalizationLabel;
struct PropSelectItemUI;

/// What a tap on a request does, wherever it stands.
struct HelpDeeds {
    static Task<bool> GiveOne(Ref<HelpItems> request);    // true: it was given, and he was thanked
    static Task<> Load(
        Ref<HelpItems_Ship> request, Action<> onShopped);    // the whole place on the ship, or the way to what he lacks
    static bool IsOwn(const HelpItems& request);
    static bool HasHelped(const HelpItems& request);
};

/// A request for help between two lines of the chat.
struct ChatItemHelpUI : BaseObject, ModuleControl {
    virtual Task<bool> Load(string helpId);    // false: it is gone
    void SetData(const Ref<HelpItems>& request);
    void ShowHelpNames(const List<string>& names);
    void UpdateProgress();
    void ClickHelp();
    Ref<PropSelectItemUI> propSelectItemUI;
    Ref<LocalizationLabel> hasCountText, progressText, helpFinishLabel, helpusersText;
    Ref<Image> progressImage;
    Ref<Entity> helpBtn, helpFinish, helpHide;    // the group when all is there, and until then
    Ref<HelpItems> helpItems;
protected:
    Task<bool> Show(Ref<HelpItems> request);
    Task<> busy;
private:
    virtual string Amount() const;
    virtual string Thanks() const;
    Task<> Give(Ref<HelpItems> request);
};
/// For a place on a ship.
struct ChatItemHelpUI_Ship : ChatItemHelpUI {
    Task<bool> Load(string helpId) override;
    void ClickToShip();
private:
    string Amount() const override;
    string Thanks() const override;
};
