/*
 * Sets a lesson's title and swaps its picture. The title changes first, and the old picture is
 * destroyed only once the template of the new one has loaded.
 */
#include "ui/GameTutorialWindow.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(GameTutorialUI, BaseObject, content, title, (tutorialAnim));

void GameTutorialUI::PlayTutoriaAnim(const string& desc, const string& name) {
    title->ChangeText(desc);
    const string path = "Prefabs/UI/GameTutorial/" + name;
    auto pattern = LoadTemplate(path);
    if (!pattern) return LogError("教程资源不存在: {0}", path);
    if (tutorialAnim) tutorialAnim->Destroy();
    tutorialAnim = ::Instantiate(pattern, content);
}
void GameTutorialWindow::OnClosed() {
    closedWindiw();
    BaseGamePopupWindow::OnClosed();
}
