#pragma once

/// How long a race takes.
struct AnimalSportSceneSO : Object {
    static Ref<AnimalSportSceneSO> Instance();
    /// Of the runner whose legs come `rank` places before the quickest.
    float GetRunningNeedTimeByPropertyRank(int rank) const {
        return minMaxRunningTime.x + (minMaxRunningTime.y - minMaxRunningTime.x) * 0.25f * float(rank);
    }
    int winTime = 0;              // seconds of the winning side
    Vector2 minMaxRunningTime;    // seconds of the shortest and the longest leg
};

/// How the bar answers the finger.
struct AnimalSportQTESO : Object {
    static Ref<AnimalSportQTESO> Instance();
    float addPercent = 0;      // of the bar, for each tap
    float pointerSpeed = 0;    // with which it falls back
    float duration = 0;
};
