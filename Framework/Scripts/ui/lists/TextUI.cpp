/*
 * Passes texts, pictures and colours to the two controls of an entry or notice, which must be set
 * before use.
 */
#include "ui/lists/TextUI.h"
#include "flow/BehaviorActionModule.h"
#include "frame/Visitor.h"
#include "ui/Controls.h"
#include "ui/UIServices.h"

DESCRIBE(BaseTopMessage, BaseObject);
DESCRIBE(TextUI, BaseTopMessage, (textUI), (imageUI));

void BaseTopMessage::OnDestroy() {
    BaseObject::OnDestroy();
    // Objects may also be destroyed while the services are not ready, hence the check before UI()
    // is used.
    if (Visitor::IsReady()) Visitor::UI()->ReTackSc();
}

void TextUI::SetData(const string& text) { textUI->ChangeText(text); }
void TextUI::SetData(const Ref<Sprite>& image) { imageUI->sprite = image; }
void TextUI::SetTextColor(Color color) { textUI->ChangeColor(color); }
void TextUI::SetImageColor(Color color) { imageUI->color = color; }
void TextUI::DestroyTaskAfterDelay(float seconds) {
    BehaviorActionModule::Instance()->WaitRealTimeDelay(seconds, {Weak(this), &TextUI::DestroySelf});
}
