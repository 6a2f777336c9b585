#pragma once
#include "account/login/ALGUIControl.h"

namespace WendleGameService::UserLogin {

ENUM(TipMessageBoxState, INIT_EFFECT = 0, QUIT_EFFECT = 1, CLOSE = 2);

/// Greets a player who has signed in: slides in, stays a moment, slides out.
struct TipMessageBox : ALMessageBox {
    static constexpr const char *BOX_NAME = "TipMessageBox", *RESOURCE_NAME = "TipMessageBox";
    static void Open(Ref<Object> arg = nullptr) { ALGUIControl::OpenMessageBox(BOX_NAME, arg); }    // the reply to the sign-in

    void OnAwake() override;
    void OnShowIng(Ref<Object> arg) override;
    void OnShowed() override;
    void Update() override;

    float showTime = 2, closeTime = 2;    // seconds
    float speed = 5;                      // in a sixtieth of a second
    Vector3 startPos{0}, targetPos{0};
private:
    double endShowtTime = 0, endCloseTime = 0;
    TipMessageBoxState state = TipMessageBoxState::CLOSE;
    string nickName, greeting;    // for those without a name
};

}    // namespace WendleGameService::UserLogin
