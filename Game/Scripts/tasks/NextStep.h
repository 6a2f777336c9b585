#pragma once

struct CellObject;

/// What the player can do at this moment, so that a task goes on. Neither a place nor the card: all of it takes its time.
struct NextStep {
    Ref<CellObject> place;                                   // he taps it in the town
    string recipe;                                           // and draws this into it
    bool hasBubble = false;                                  // over the place, which calls by itself
    bool byCard = false;                                     // the task's card leads there: to a reward, a window, a building that he lacks
    explicit operator bool() const { return place || byCard; }

    static bool IsForNewcomer();                             // others know the island, and are left in peace
    static NextStep Of(const string& taskId);                // one that runs
    static NextStep Meanwhile();                             // what is never in vain, while the tasks take their time

    // What conditions are made of. "-1" is any crop
    static NextStep Sow(const string& crop);
    static NextStep Reap(const string& crop);
    static NextStep Make(const string& recipe, int count);
    static NextStep Build(const string& buildingId);
    static NextStep Clear();
};
