#pragma once
#include "ui/EventList.h"

struct SdfText;

/// Splits a text as typing sees it: a tag from "<" to the next ">" is one symbol, all else single characters.
struct TagReader {
    static List<string> Symbols(string_view text);
    static bool IsTag(string_view symbol) { return symbol.size() > 1 && symbol.front() == '<' && symbol.back() == '>'; }
};

/// Writes a text character by character into the label of its object. Tags take no time.
struct Typer : Component {
    void Type(const string& text, float secondsPerCharacter = -1);    // less than 0: the time set below
    void Skip();                                                      // all at once, then onPlayEnd; nothing while it rests
    void Stop();                                                      // where it stands, without onPlayEnd
    bool IsTyping() const { return isTyping; }
    void Update() override;
    void OnDisable() override;

    float secondsPerCharacter = 0.07f;
    float speed = 1;    // 100 is fast; both may change while it types
    EventList<> onPlayEnd;
    EventList<> onCharacter;

private:
    Ref<SdfText> Label() const;
    void End();
    bool isTyping = false;
    float waited = 0;
    int count = 0;
    string typed;
};
