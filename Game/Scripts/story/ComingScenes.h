#pragma once
#include "story/DialogueData.h"
#include "ui/VokLogic.h"

// Talks, films and comics that stories show already and nobody has staged yet: each ends at once, so the story goes on.
// Who writes one moves it into a file of its own.

struct OpenDialogueData : Object, IUIParam {
    Ref<DialogueData> dialogueData;
    Action<> closeAction;
};
struct DialogueWindow {
    static void Show(const Ref<OpenDialogueData>& data) { data->closeAction(); }
};
struct DialogueCGWindowParam : Object, IUIParam {
    List<string> Ids;
    Action<> OnClosed;
};
struct DialogueCGWindow {
    static void Show(const Ref<DialogueCGWindowParam>& param) { param->OnClosed(); }
};
struct TextCGWindow {
    static void Show(const Action<>& onShowEnd, const List<string>& cgId) { onShowEnd(); }
};
struct CGVideoWindow {
    static void Show(const string& videoName, const Action<>& onEnd) { onEnd(); }
};
struct OpenDynamicComicsData : Object, IUIParam {
    string dynamicComicsId;
    Action<> closeAction;
};
struct DynamicComicsWindow {
    static void Show(const Ref<OpenDynamicComicsData>& data) { data->closeAction(); }
};
