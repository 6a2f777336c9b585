#pragma once
#include "script/conductor/Child.h"
#include "script/conductor/Story.h"

/// Plays a story with games and services of its own, in a folder of its own.
struct Performance {
    struct Cast {
        string game, services;    // programs; without services the games play alone
        string shots;             // where pictures go; empty: only that of a failure is made
        string size = "1920x1080";
        List<string> arguments, options;    // for the games; for the services
        bool isQuiet = false;
        int seed = 7;    // until the story names one
    };
    explicit Performance(Cast cast);
    ~Performance();
    /// True when all steps have passed. What failed stands on standard output.
    bool Play(const List<StoryLine>& story);
    int passed = 0;

private:
    struct Player {
        int number = 1;
        int starts = 0;
        int heard = 0;
        long long ahead = 0;
        Child game;
    };
    void Do(const StoryLine& line);
    void Report(const StoryLine& line, const string& problem);
    Player& Active();    // its game, started if it is not yet
    void StartGame(Player& player);
    void StartServices();
    void SetClock(long long ticks);
    void SetWrong(const ScriptStep& step);
    struct TurnReply Tell(Player& player, Turn turn);
    bool PlayFrames(const ScriptStep& step, float patience);    // true as soon as the step is done
    float NextFrame();                                          // how long it lasts
    void Restart();
    void Service(const List<string>& words);
    void GoBack(const string& day);
    void Keep(List<string> words);
    Dictionary<string, Value> Order(Dictionary<string, Value> order);
    void ChangeRow(const StoryLine& line);
    void Damage(const string& beginning);
    void ExpectRow(const ScriptStep& step);
    string Now() const;
    string JudgeErrors() const;    // what the logs say and the story has not announced

    Cast cast;
    string folder;
    string address;
    int port = 8420;
    string url, servicesData;
    string password;    // of their operator
    long long startTicks = 0;
    long long clock = 0;          // of the last frame
    double seconds = 0;           // played
    List<string> expected;        // errors
    List<ScriptTarget> habits;    // what its players press whenever they can
    int seed;
    static constexpr float UsualDisplay = 1 / Frame::TestStep, Uneven = 0;
    float display = UsualDisplay;             // its frames in a second
    Dice dice;                                // for uneven ones
    Dictionary<string, string> remembered;    // by what was asked
    std::map<int, std::unique_ptr<Player>> players;
    int active = 1;
    int spoken = 0;               // how often somebody has spoken to the services
    bool isAnswerLate = false;    // or will be: the services send it between two frames
    Child services;
};
