// What scripted play can ask of the chat: expect heard "你好" = 1, in the channels to which the player listens
#include "online/VokIMSystem.h"
#include "online/VokLCIMConversation.h"
#include "online/VokLCIMMessage.h"
#include "script/Script.h"

static const ScriptEye heard("heard", [](const string& text) -> Value {
    int count = 0;
    for (auto& [name, channel] : VokIMSystem::Intance()->runingConversations)
        count += channel->vokLCIMMessage.Where([&](auto& message) {
            return Cast<VokLCIMTextMessage>(message)->content == text;
        }).Count();
    return count;
});
