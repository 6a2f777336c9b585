#pragma once
#include "script/Step.h"

/// What a player would see. Used by the steps of a script.
struct Eyes {
    /// A point of the screen where a press reaches the target; none while it can't be pressed.
    static optional<Vector2> Find(const ScriptTarget& target, bool mayMoveCamera = true);
    static bool Sees(const ScriptTarget& target);
    static Ref<Entity> FindField(const ScriptTarget& target);            // to type in
    /// The texts that stand for a value: an enumerator has a name and a number. Empty: none.
    static List<string> Ask(const List<string>& words);
    static bool IsAllSaved();
    /// Where something can be pressed that has none of these names.
    static List<Vector2> Pressable(const List<string>& except);
    static optional<Vector2> PointOn(const Ref<Entity>& control);        // where a press reaches it
    static List<List<Vector2>> Calls();                                  // the ways that call, in their turn
    static string Problem();                                             // what a watch has noticed
    static void Grant(const string& wish, const string& what);
    static void ForgetNews();
    static bool HasHeard(const string& event);                           // each counts once

    /// What stands there instead, for the report of a step that failed.
    static string Explain(const ScriptStep& step);
};
