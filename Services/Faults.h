#pragma once
#include "Basics.h"

/// What a scripted play breaks on purpose. Only the program that started the services can ask for it.
struct Faults {
    enum Kind { None, Refuse, Hang, Garble };

    void Set(Kind fault, const string& call, int count) { waiting[call] = {fault, count}; }
    Kind Take(const string& call) {
        for (auto& name : {call, string("all")}) {
            auto found = waiting.find(name);
            if (call.empty() || found == waiting.end() || found->second.count <= 0) continue;
            --found->second.count;
            return found->second.kind;
        }
        return None;
    }
    static bool IsCall(const string& name) {
        static const set<string> names{"config", "login", "load", "save", "query", "insert", "time", "rules", "message", "all"};
        return names.contains(name);
    }

private:
    struct Fault {
        Kind kind = None;
        int count = 0;
    };
    map<string, Fault> waiting;
};
