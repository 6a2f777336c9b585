/*
 * Holds a window open while jobs run under their keys: StartLoading opens it, and the EndLoading
 * that removes the last key closes it. ShortLoadTips shows the words of one of them.
 */
#include "ui/ShortLoadWindow.h"
#include "frame/Visitor.h"
#include "localization/LocalizationManager.h"
#include "ui/LocalizationLabel.h"
#include "ui/WindowManager.h"

DESCRIBE(ShortLoadWindow, VokWindow);
DESCRIBE(ShortLoadTips, BaseObject, showText);

void ShortLoadWindow::OnInitialize() {
    VokWindow::OnInitialize();
    modalAlpha = 0.1f;
}
void ShortLoadWindow::Show() { Visitor::Window->Open(this); }

void ShortLoadWindow::StartLoading(const string& key, const string& tips) {
    Log("StartLoading:{0} {1}", key, tips);
    // Two starts under one key need two ends; the later tips replace the earlier.
    ++running[key];
    _loadingDic[key] = tips;
    OnLoadingUpdate();
    Show();
}
void ShortLoadWindow::EndLoading(const string& key) {
    Log("EndLoading:{0}", key);
    if (--running[key] > 0) return;
    running.Remove(key);
    _loadingDic.Remove(key);
    if (_loadingDic.IsEmpty()) Close(false);
    else OnLoadingUpdate();
}
string ShortLoadWindow::GetLoadingTips() const {
    string words;
    for (auto& [key, tips] : _loadingDic)
        if (!(words = Localized(tips)).empty()) break;
    return words;
}

void ShortLoadTips::OnEnable() {
    BaseObject::OnEnable();
    Listen(ShortLoadWindow::Instance()->OnLoadingUpdate, {this, &ShortLoadTips::UpdateText});
    // StartLoading calls OnLoadingUpdate before it opens the window, so a label enabled by that
    // has missed the call.
    UpdateText();
}
void ShortLoadTips::UpdateText() { showText->ChangeText(ShortLoadWindow::Instance()->GetLoadingTips()); }
