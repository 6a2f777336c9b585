#pragma once
#include "script/Step.h"

/// What a player would see. Used by the steps of a script.
struct Eyes {
    /// A point of the screen where a press reaches the target; none while it can't be pressed.
    static optional<Vector2> Find(const ScriptTarget& target, bool mayMoveCamera = true);
    static bool Sees(const ScriptTarget& target);
    static Ref<Entity> FindField(const ScriptTarget& target);    // to type in
    /// The texts that stand for a value: an enumerator has a name and a number. Empty: none.
    static List<string> Ask(const List<string>& words);
    static bool IsAllSaved();
    /// Where something can be pressed that has none of these names.
    static List<Vector2> Pressable(const List<string>& except);
    static optional<Vector2> PointOn(const Ref<Entity>& control);    // where a press reaches it
    /// The first way that calls and passes the test; they are asked in their turn.
    static List<Vector2> Call(const std::function<bool(const List<Vector2>&)>& test);
    /// Milliseconds that the game's own thread has worked, without these searches, and while others use the machine, too.
    static double Worked();
    static string Problem();    // what a watch has noticed
    static void Grant(const string& wish, const string& what);
    /// All objects of the interface that are switched on. The scene has ten times as many more.
    static void Walk(const std::function<void(const Ref<Entity>&)>& each);
    template <class T> static List<Ref<T>> FindAll() {
        List<Ref<T>> found;
        Walk([&](auto& entity) { found.AddRange(entity->template GetComponents<T>()); });
        return found;
    }
    static void ForgetNews();
    static bool HasHeard(const string& event);    // each counts once

    /// What stands there instead, for the report of a step that failed.
    static string Explain(const ScriptStep& step);
};
