#pragma once
#include "Basics.h"
#include <boost/asio.hpp>
#include <deque>

/// One call at a time for each name. Who asks for much waits behind the others, not they behind him.
struct Turns {
    explicit Turns(boost::asio::io_context& context) : context(context) {}

    struct Turn {
        Turn(Turns& turns, const string& who) : turns(turns), who(who) {}
        ~Turn() { turns.Next(who); }
        Turn(const Turn&) = delete;
        Turns& turns;
        string who;
    };
    boost::asio::awaitable<std::unique_ptr<Turn>> Take(string who) {
        auto [line, isFirst] = lines.try_emplace(who);
        if (!isFirst) {
            auto mine = std::make_shared<Timer>(context, std::chrono::steady_clock::time_point::max());
            line->second.push_back(mine);
            co_await mine->async_wait(boost::asio::as_tuple(boost::asio::use_awaitable));
        }
        co_return std::make_unique<Turn>(*this, who);
    }
    bool isOver = false;    // the services end: nobody's turn comes any more

    size_t Waiting(const string& who) const {
        auto line = lines.find(who);
        return line == lines.end() ? 0 : line->second.size() + 1;
    }

private:
    using Timer = boost::asio::steady_timer;
    void Next(const string& who) {
        if (isOver) return;
        auto& line = lines[who];
        if (line.empty()) return void(lines.erase(who));
        if (auto next = line.front().lock()) next->cancel();
        line.pop_front();
    }

    boost::asio::io_context& context;
    map<string, std::deque<std::weak_ptr<Timer>>> lines;    // there is one while somebody has his turn
};
