/*
 * Declares a window for naming a new design, the control inside it and the param that feeds both.
 * The param brings the design data and a preview picture; the window passes it to the control,
 * which does the asking and saving.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/WindowOf.h"

struct Button;
struct Image;
struct LandscapingData;
struct LocalizationLabel;
struct Texture;

struct NewLandscapingWindowParam : Object, IUIParam {
    void Created() override;
    Ref<LandscapingData> landscapingData;    // its name is still to come
    Ref<Texture> previewTexture;
};
struct NewLandscapingWindowUIControl : BaseUIControl, ModuleControl {
    void OnAwake() override;
    void Initialize(Ref<NewLandscapingWindowParam> param);
    void UpdateLandscapingName(string name);
    void CreateLandscaping();
    // True if the module gave the design an ID.
    bool SaveLandscapingData(Ref<LandscapingData> design);
    Ref<LocalizationLabel> landscapingNameLabel, titleLabel;
    Ref<Button> setNameButton, confirmButton, cancelButton;
    Ref<Image> previewImage;
private:
    string NextName() const;
    void AskForName();
    void Confirm();
    Ref<NewLandscapingWindowParam> windowParam;
    // Reaches the design data only in CreateLandscaping.
    string currentLandscapingName;
    // Keeps a second tap on confirm from making a second design.
    bool isConfirmed = false;
};
/// Gives a new design its name, and keeps it.
struct NewLandscapingWindow : WindowOf<NewLandscapingWindow>, ModuleControl {
    static void ShowWindow(Ref<NewLandscapingWindowParam> param) { Instance()->Show(param); }
    bool AutoHideOtherWindow() const override { return true; }
    // A touch beside it doesn't close it; the confirm and cancel buttons do.
    bool CloseIfTouchOutside() const override { return false; }
    void OnInitialize() override;
    void OnShowing(Ref<IUIParam> uiParam) override;
    void OnClosed() override;
    Ref<NewLandscapingWindowParam> param;
    Ref<NewLandscapingWindowUIControl> uiControl;
};
