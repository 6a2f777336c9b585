#pragma once
#include "Basics.h"

/// What a scripted play breaks on purpose. Only the program that started the services can ask for it.
struct Faults {
    enum Kind { None, Refuse, Hang, Garble, Late, Slow };
    struct Fault {
        Kind kind = None;
        int count = 0;
        int64_t delay = 0;    // milliseconds: Late is answered so much after the work, Slow is done and answered so much later
    };

    void Set(const string& call, const Fault& fault) { waiting[call] = fault; }
    Fault Take(const string& call) {
        for (auto& name : {call, string("all")}) {
            auto found = waiting.find(name);
            if (call.empty() || found == waiting.end() || found->second.count <= 0) continue;
            --found->second.count;
            return found->second;
        }
        return {};
    }
    /// How many answers are held back, or will be.
    int Delayed() const {
        int all = held;
        for (auto& [call, fault] : waiting) all += fault.delay ? fault.count : 0;
        return all;
    }
    int held = 0;    // now

    static bool IsCall(const string& name) {
        static const set<string> names{
            "config", "login", "load", "save", "query", "insert", "time", "rules", "message", "keeper", "all"};
        return names.contains(name);
    }

private:
    map<string, Fault> waiting;
};
