/*
 * Keeps the settings of the current game in memory and in a JSON file of its profile. Kept() gives
 * the one Store they share; it reads the file when it is made. Changes mark the store, and
 * FlushLate writes it at the end of a frame once the oldest unsaved change is a second old.
 */
#include "resources/Preferences.h"
#include "resources/Profile.h"

namespace {

struct Store {
    Store() {
        const string path = Path();
        auto text = ReadFile(path);
        std::error_code ignored;
        // No file is a first start; a file that is there but gives no text goes on to the catch
        // below.
        if (!text && !std::filesystem::exists(path, ignored)) return;
        try {
            if (!text) throw Error("no right to read it");
            values = FromJson<Dictionary<string, Value>>(*text);
        } catch (const std::exception& error) {
            // Moved aside first, or the next Flush would write over it.
            std::filesystem::rename(path, path + ".broken", ignored);
            LogError("{0} can't be read, so the settings begin anew; the old ones are in {0}.broken ({1})", path, error.what());
        }
    }
    static string Path() { return Profile::Path("preferences.json"); }
    void Change(const string& name, Value value) {
        auto& entry = values[name];
        if (entry == value) return;
        entry = std::move(value);
        Changed();
    }
    void Changed() {
        // Counts from the first unsaved change, so a value that changes in every frame doesn't put
        // off the write.
        if (!isChanged) changedAt = Frame::unscaledTime;
        isChanged = true;
    }
    Dictionary<string, Value> values;
    bool isChanged = false;
    double changedAt = 0;
};
PerGame<Store> current;
Store& Kept() { return current.Get(); }

/// A slider that is drawn along changes its value in every frame: the file need not.
void FlushLate() {
    if (current.isEntered && Kept().isChanged && Frame::unscaledTime - Kept().changedAt >= 1) Preferences::Flush();
}
const Core::InFrame flushing(Phase::EndOfFrame, &FlushLate);

}    // namespace

void Preferences::Set(const string& name, const string& text) { Kept().Change(name, text); }
void Preferences::Set(const string& name, float value) { Kept().Change(name, value); }
void Preferences::Set(const string& name, int value) { Kept().Change(name, value); }

string Preferences::Get(const string& name, const string& otherwise) {
    auto* value = Kept().values.Find(name);
    return value && value->IsText() ? value->ToText() : otherwise;
}
float Preferences::Get(const string& name, float otherwise) {
    auto* value = Kept().values.Find(name);
    return value && value->IsNumber() ? value->To<float>() : otherwise;
}
int Preferences::Get(const string& name, int otherwise) {
    auto* value = Kept().values.Find(name);
    // By way of double, which holds 16,777,217 exactly; a float would give 16,777,216.
    return value && value->IsNumber() ? ToInt(value->To<double>()) : otherwise;
}
bool Preferences::Has(const string& name) { return Kept().values.Contains(name); }
void Preferences::Delete(const string& name) {
    if (Kept().values.Remove(name)) Kept().Changed();
}
void Preferences::DeleteAll() {
    Kept().values.Clear();
    Kept().Changed();
}
void Preferences::Flush() {
    if (!Kept().isChanged) return;
    // isChanged stays set on failure, so a direct Flush tries at once, while FlushLate waits 31
    // seconds.
    if (WriteFileSafely(Store::Path(), ToJson(Kept().values))) Kept().isChanged = false;
    else Kept().changedAt = Frame::unscaledTime + 30;    // try again later, not in every frame
}
