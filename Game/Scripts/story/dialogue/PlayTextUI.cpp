/*
 * Types a line into its label bit by bit and tells when it has been read out. ShowText starts the
 * typer, Jump finishes the line at once, and OnPlayEnd shows the cursor and runs the waiting
 * action. They share isPlaying, which also decides whether Update rebuilds the layout while the
 * text grows.
 */
#include "story/dialogue/PlayTextUI.h"
#include "localization/LocalizationManager.h"
#include "localization/RichTagManager.h"
#include "text/Typer.h"
#include "ui/Layout.h"
#include "ui/LocalizationLabel.h"
#include "ui/RectTransform.h"

DESCRIBE(PlayTextUI, TextUI, (cursor), localizationLabel, typer, downSpeed, needUpdateLayout, Jump, OnPlayEnd);

constexpr float SecondsPerWord = 0.07f, SecondsPerLetter = 0.01f;    // a Chinese character is a word
constexpr float FastSpeed = 100;

void PlayTextUI::ShowText(const string& text, bool play) {
    localizationLabel->useRichTag = true;
    localizationLabel->UpdateTextType();
    isPlaying = play;
    if (!play) return typer->Skip();
    message = RichTagManager::Instance()->CovertText(text, true);
    SetActiveCursor(false);
    try {
        typer->Type(message, LocalizeTarget::CurrentLanguage() == LanguageId::Chinese ? SecondsPerWord : SecondsPerLetter);
    } catch (const std::exception&) {
        LogError("播放消息错误：{0} ===> {1}", text, play ? "True" : "False");
        throw;
    }
}
void PlayTextUI::Jump() {
    if (isPlaying && !typer->IsTyping()) typer->Type(message);    // its window was hidden meanwhile
    typer->Skip();
}
void PlayTextUI::OnPlayEnd() {
    SetActiveCursor(true);
    // Cleared before the action runs: the action may call ShowText for the next line, and its
    // isPlaying must not be overwritten afterwards.
    isPlaying = false;
    OnPlayEndAction();
}

void PlayTextUI::SetSpeed(float speed) { typer->speed = speed; }
void PlayTextUI::SpeedUp() {
    // Only the first of several calls in a row sets the speed; SpeedDown likewise goes back to
    // downSpeed only after a SpeedUp.
    if (!std::exchange(isSpeedUp, true)) SetSpeed(FastSpeed);
}
void PlayTextUI::SpeedDown() {
    if (std::exchange(isSpeedUp, false)) SetDownSpeed();
}
void PlayTextUI::SetActiveCursor(bool isActive) {
    if (cursor) cursor->SetActive(isActive);
}

void PlayTextUI::Update() {
    if (!isPlaying || !needUpdateLayout) return;
    if (!updateLayoutTransform) updateLayoutTransform = localizationLabel->GetComponent<RectTransform>();
    LayoutTool::Rebuild(updateLayoutTransform->entity);
}
