/*
 * Types by giving the label its whole text at once and then raising the number of characters it
 * shows. Type starts a run, Update turns passed time into characters, and End closes it and fires
 * onPlayEnd. Skip goes through End, while Stop and disabling do not.
 */
#include "text/Typer.h"
#include "text/Label.h"

DESCRIBE(Typer, Component, secondsPerCharacter, speed, (onPlayEnd), (onCharacter), Skip, Stop);

List<string> TagReader::Symbols(string_view text) {
    List<string> symbols;
    for (size_t at = 0; at < text.size();) {
        const size_t end = text[at] == '<' ? text.find('>', at) : string_view::npos;
        // A "<" that is not closed counts as a plain character. The loop below takes in UTF-8
        // continuation bytes, so a letter of several bytes stays whole.
        size_t length = end == string_view::npos ? 1 : end + 1 - at;
        if (end == string_view::npos)
            while (at + length < text.size() && ((unsigned char)text[at + length] & 0xC0) == 0x80) ++length;
        symbols.Add(string(text.substr(at, length)));
        at += length;
    }
    return symbols;
}

Ref<SdfText> Typer::Label() const { return GetComponent<SdfText>(); }

void Typer::Type(const string& text, float seconds) {
    auto label = Label();
    if (!label) throw Error("{0} has no label to type into", Name());
    if (seconds >= 0) secondsPerCharacter = seconds;
    label->text = typed = text;
    label->shown = 0;
    count = 0;
    waited = 0;
    isTyping = true;
    if (label->CharacterCount() == 0) End();
}

void Typer::Update() {
    if (!isTyping) return;
    auto label = Label();
    if (!label) return Stop();
    waited += Frame::deltaTime * std::max(speed, 0.0f);
    const int all = label->CharacterCount();
    // A long frame catches up: 0.2 seconds at 0.07 each give two characters and leave 0.06.
    // isTyping is asked again because a handler of onCharacter may stop or skip.
    while (isTyping && count < all && waited >= secondsPerCharacter) {
        waited -= secondsPerCharacter;
        label->shown = ++count;
        onCharacter();
    }
    if (isTyping && count >= all) End();
}

void Typer::End() {
    // Cleared before onPlayEnd, so a handler can start the next text.
    isTyping = false;
    if (auto label = Label()) label->shown = -1;
    onPlayEnd();
}
void Typer::Skip() {
    if (isTyping) End();
}
void Typer::Stop() { isTyping = false; }
void Typer::OnDisable() { Stop(); }
