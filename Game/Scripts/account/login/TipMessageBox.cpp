/*
 * Update drives the greeting through its states: towards targetPos until showTime is over, back to
 * startPos until closeTime is over, then closed and idle until OnShowed starts it again.
 */
#include "account/login/TipMessageBox.h"
#include "account/service/UserModule.h"
#include "localization/LocalizationManager.h"
#include "text/Label.h"

namespace WendleGameService::UserLogin {

DESCRIBE(TipMessageBox, ALMessageBox, showTime, closeTime, speed, startPos, targetPos);

// Keeps the template's words before OnShowed writes over them.
void TipMessageBox::OnAwake() { greeting = messageInfo->text; }
void TipMessageBox::OnShowIng(Ref<Object> arg) {
    if (auto reply = As<LoginSuccessResponse>(arg); reply && reply->data && reply->data->data)
        nickName = reply->data->data->nickName;
}
void TipMessageBox::OnShowed() {
    // The time runs from here, so the slide inwards is part of showTime.
    endShowtTime = Frame::time + showTime;
    entity->localPosition = startPos;
    state = TipMessageBoxState::INIT_EFFECT;
    messageInfo->text = nickName.empty() ? Localized(greeting) : nickName + Localized(",欢迎进入游戏");
}
void TipMessageBox::Update() {
    if (state == TipMessageBoxState::CLOSE) return;
    const bool isComing = state == TipMessageBoxState::INIT_EFFECT;
    const Vector3 way = (isComing ? targetPos : startPos) - entity->localPosition;
    // With speed 5, a frame of a thirtieth of a second gives a step of 10. A rest no longer than
    // the step is taken whole, so the box stops exactly on its goal and a length of 0 is not
    // divided by.
    const float length = glm::length(way), step = speed * Frame::deltaTime * 60;
    entity->localPosition += length > step ? way * (step / length) : way;
    if (isComing && endShowtTime < Frame::time) {
        state = TipMessageBoxState::QUIT_EFFECT;
        endCloseTime = Frame::time + closeTime;
    } else if (!isComing && endCloseTime < Frame::time) {
        state = TipMessageBoxState::CLOSE;
        SetMessageBoxClose();
    }
}

}    // namespace WendleGameService::UserLogin
