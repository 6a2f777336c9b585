#pragma once
#include "Clock.h"
#include <algorithm>

/// What one computer and one account may use. Whoever wants more is refused with a sentence of its own; the game knows
/// each by its code.
struct Limits {
    // of one call
    static constexpr size_t LongestCall = 1 << 20;    // bytes, unless the table takes more
    static constexpr size_t LargestSave = 4 << 20;    // some forty times that of a grown town
    static constexpr size_t LongestAnswer = LargestSave + (2 << 20);
    static constexpr size_t Parts = 400'000;    // of JSON: three times those of an island where each cell is painted
    static constexpr int64_t Work = 15'000;     // microseconds that a question may take through the tables
    // of an account
    static constexpr double CallsASecond = 200, CallsAtOnce = 3000;
    static constexpr double WorkASecond = 10, WorkAtOnce = 100;    // milliseconds: who takes more waits for others who do, too
    static constexpr double BytesASecond = 2 << 20, BytesAtOnce = 16 << 20;    // received
    static constexpr int64_t StoredBytes = 64 << 20;    // pictures, blueprints and reports; the save has its own
    // of a computer
    static constexpr int Connections = 150;
    static constexpr size_t BytesHeld = 96 << 20;    // received or being sent
    // of all together
    static constexpr int AllConnections = 5000;
    static constexpr size_t AllBytesHeld = 1 << 30;

    static Refusal TooLong() { return {"413", "内容太大了，放不下。"}; }
    static Refusal TooManyCalls() { return {"4290", "操作太快了，请稍等片刻再试。"}; }
    static Refusal TooManyConnections() { return {"4291", "这里的连接太多了，请关掉多余的游戏再试。"}; }
    static Refusal TooMuchAtOnce() { return {"4292", "一次传来的内容太多了，请稍等片刻再试。"}; }
    static Refusal TooMuchStored() { return {"4133", "你存的图画和蓝图已经放满了，这一份没能保存。"}; }

    /// What somebody has sent; nothing when it is no JSON. Many small parts take a hundred times as long as one text of
    /// that size.
    static optional<json::value> Parse(string_view text);

    /// All addresses of one computer count as one: of its own a computer has millions.
    static string ComputerOf(const string& address);
    static inline bool isEachLocalAddressAnother = false;    // in scripted play many players share this computer
};

/// So much a second, and some saved up for a busy moment.
struct Flow {
    Flow(double aSecond, double most) : aSecond(aSecond), most(most) {}

    bool Take(const string& who, double amount = 1) {
        auto now = Clock::Milliseconds();
        if (left.size() > mostKnown) {    // who would have all of it again needs no entry
            std::erase_if(left, [&](auto& entry) { return entry.second.amount + Gained(now - entry.second.time) >= most; });
            mostKnown = std::max<size_t>(10'000, left.size() * 2);
        }
        auto& one = left.try_emplace(who, Rest{most, now}).first->second;
        one.amount = std::min(most, one.amount + Gained(now - one.time));
        one.time = now;
        if (one.amount < amount) return false;
        one.amount -= amount;
        return true;
    }

    /// What is only known afterwards may be more than was left.
    bool IsLeft(const string& who) { return Take(who, 0); }
    void Spend(const string& who, double amount) {
        Take(who, 0);
        left.at(who).amount -= amount;
    }

private:
    struct Rest {
        double amount;
        int64_t time;
    };
    double Gained(int64_t time) const { return aSecond * double(std::max<int64_t>(0, time)) / Clock::Second; }
    double aSecond, most;
    map<string, Rest> left;
    size_t mostKnown = 10'000;
};
