#pragma once

/// The texts of the records inside a table's rows, in the language that is shown. Those of the rows themselves the
/// table translates.
struct InnerTexts : Object {
    void Clear() { texts.Clear(); }
    void Add(const Ref<Object>& record, string& place, const string& key) { texts.Add({record, &place, place, key}); }
    void Show();    // now, and whenever the language changes
private:
    void Translate();
    struct InnerText {
        Ref<Object> record;
        string* place;
        string cell, key;
    };
    List<InnerText> texts;
    bool isListening = false;
};
