#pragma once

ENUM(AlertButtonType, confirm = 0, cancel = 1, confirmAndCancel = 2, onlyConfirmAndCancel = 3);

struct AlertParam {
    string content;
    AlertButtonType buttonType = AlertButtonType::confirmAndCancel;
    Action<> confirmAction, cancleAction, closeAction;
};

/// Asks the player.
struct AlertWindow {
    static void Show(const AlertParam& param) { Log("{0}", param.content); }
};
