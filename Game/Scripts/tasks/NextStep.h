#pragma once

struct CellObject;
struct SceneUnit;

/// What the player can do at this moment, so that a task or his town goes on. Nothing: all of it takes its time.
struct NextStep {
    Ref<CellObject> place;     // he taps it in the town
    string recipe;             // and draws this into it
    Ref<SceneUnit> unit;       // a friend to say hello to
    string building;           // he buys it
    bool hasBubble = false;    // over the place, which calls by itself
    bool byCard = false;       // the task's card leads there: to a reward, a window, a building that he lacks
    explicit operator bool() const { return place || unit || byCard; }
    bool Go() const;    // leads him there; false when only the task itself knows the way

    static float Patience();                     // for so many seconds more he is left alone: he knows the island
    static void HasFollowed();                   // and wants to be led on
    static NextStep Of(const string& taskId);    // one that runs
    static void HasLed(const string& taskId);    // where only the task itself knows the way: not again for a while
    static bool IsInSight(
        Vector3 point, bool hasBubble = false);    // he sees it, and can tap it: no card lies over it, only its own bubble
    static Ref<CellObject> EmptyField();           // one in sight, if there is one
    static NextStep Meanwhile();                   // what is never in vain, while the tasks take their time

    // What conditions are made of. "-1" is any crop
    static NextStep Sow(const string& crop);
    static NextStep Reap(const string& crop);
    static NextStep Make(const string& recipe, int count);
    static NextStep Build(const string& buildingId);
    static NextStep Clear();
    static NextStep Beautify();
    static NextStep Deliver();
    static NextStep Study();
};
