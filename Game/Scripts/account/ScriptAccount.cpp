// Whose rows scripted play means: expect row UserData Level = 3
#include "account/service/UserModule.h"
#include "frame/Visitor.h"
#include "script/Script.h"

static const ScriptEye whoPlays("player",
    [](const string&) { return Visitor::user && !Visitor::user->UserId().empty() ? Value(Visitor::user->UserId()) : Value(); });
