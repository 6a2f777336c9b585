/*
 * Lets a player name a new design and hands it to LandscapingModule. Showing the window closes the
 * book of designs, fills the control from the param and forbids picking up houses; closing it
 * undoes both. Until the confirm button is pressed the name lives only in the control. Then it is
 * written into the design data, the module is asked to keep the design, and the window closes.
 */
#include "devtools/workbench/NewLandscapingWindow.h"
#include "graphics/Sprite.h"
#include "localization/LocalizationManager.h"
#include "net/Base64.h"
#include "town/build/InputControlModule.h"
#include "town/designs/BlueprintWindow.h"
#include "town/designs/LandscapingDataDiskData.h"
#include "town/designs/LandscapingModule.h"
#include "ui/Controls.h"
#include "ui/InputTextWindow.h"

DESCRIBE(NewLandscapingWindowUIControl, BaseUIControl, landscapingNameLabel, titleLabel, setNameButton, confirmButton,
    cancelButton, previewImage);

// A new param brings its own empty design, so callers can fill in its fields at once.
void NewLandscapingWindowParam::Created() { landscapingData = New<LandscapingData>(); }

void NewLandscapingWindow::OnInitialize() {
    WindowOf::OnInitialize();
    uiControl = Asset()->FindComponent<NewLandscapingWindowUIControl>(true);
}
/// Meanwhile houses stay where they are, and the book of designs waits.
void NewLandscapingWindow::OnShowing(Ref<IUIParam> uiParam) {
    WindowOf::OnShowing(uiParam);
    param = As<NewLandscapingWindowParam>(uiParam);
    BlueprintWindow::Instance()->Close();
    uiControl->Initialize(param);
    InputControlModule->SetIsCanPickUp(false);
}
void NewLandscapingWindow::OnClosed() {
    WindowOf::OnClosed();
    // The counterpart of the call in OnShowing; without it houses would stay fixed after the
    // window has gone.
    InputControlModule->SetIsCanPickUp(true);
    BlueprintWindow::Instance()->Show();
}

void NewLandscapingWindowUIControl::OnAwake() {
    BaseUIControl::OnAwake();
    // Connected once here and not in Initialize, where each showing would add the handlers again.
    setNameButton->onClick += {this, &NewLandscapingWindowUIControl::AskForName};
    confirmButton->onClick += {this, &NewLandscapingWindowUIControl::Confirm};
    cancelButton->onClick += {this, &NewLandscapingWindowUIControl::Close};
}
string NewLandscapingWindowUIControl::NextName() const {
    // A suggestion counted from the designs already kept: with three of them it is 布景4. Nothing
    // here checks that the name is new.
    return Format(Localized("布景{0}"), LandscapingModule->GetMyLandscapingData().Count() + 1);
}

void NewLandscapingWindowUIControl::Initialize(Ref<NewLandscapingWindowParam> param) {
    windowParam = param;
    // Set back for each showing, or a window used again would ignore its confirm button.
    isConfirmed = false;
    titleLabel->ChangeText(Localized("新建布景", "UI_Design_New"));
    const auto design = param ? param->landscapingData : nullptr;
    // A name that the design already carries wins over the counted one. A missing param or design
    // also leads to the counted one.
    UpdateLandscapingName(design && !design->landscapingName.empty() ? design->landscapingName : NextName());
    if (param && param->previewTexture) previewImage->sprite = Sprite::Create(param->previewTexture);
}
void NewLandscapingWindowUIControl::UpdateLandscapingName(string name) {
    // The bare name is kept for saving; the words around it are for the label alone.
    currentLandscapingName = name;
    landscapingNameLabel->ChangeText(Format(Localized("名称: {0}"), name));
}
void NewLandscapingWindowUIControl::AskForName() {
    auto question = New<InputTextParam>();
    question->inputType = InputTextWindowType::LandscapingName;
    // Offers the counted name, even if another has been chosen meanwhile. Closing the question
    // without an answer leaves the chosen one.
    question->content = NextName();
    question->confirmAction = {this, &NewLandscapingWindowUIControl::UpdateLandscapingName};
    InputTextWindow::Instance()->Show(question);
}
void NewLandscapingWindowUIControl::Confirm() {
    if (std::exchange(isConfirmed, true)) return;    // a second tap while the window closes
    CreateLandscaping();
    // Closes whether or not the design was kept; a failure is told only in the log.
    Close();
}
void NewLandscapingWindowUIControl::CreateLandscaping() {
    const auto design = windowParam ? windowParam->landscapingData : nullptr;
    if (!design) return LogError("新建布景：缺少布景数据");
    // The design gets its name only now, so cancelling leaves it as it came.
    design->landscapingName = currentLandscapingName;
    if (SaveLandscapingData(design)) Log("创建布景成功：{0}", currentLandscapingName);
}
bool NewLandscapingWindowUIControl::SaveLandscapingData(Ref<LandscapingData> design) {
    // The screenshot is carried as Base64 text and handed over decoded; text that can't be decoded
    // becomes an empty string and doesn't stop the saving. An empty ID is the module's sign of
    // failure.
    const string id = LandscapingModule->CreateLandscapingFromSelection(design->landscapingName, design->landscapingDescription,
        design->buildingSaveData, FromBase64(design->screenshotData).value_or(""), design->selectionSize.x,
        design->selectionSize.y);
    if (id.empty()) LogError("布景创建失败");
    else Log("布景创建成功，ID：{0}", id);
    return !id.empty();
}
