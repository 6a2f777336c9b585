#pragma once
#include "Limits.h"
#include <chrono>
#include <list>

/// Who is connected, and from which computer. Where one takes too many places, whoever has been silent there longest makes room.
struct Guests {
    struct Guest {
        string computer;
        std::function<void()> leave;    // ends the connection
        bool isSilent = true;           // we wait for him, not he for us
        std::chrono::steady_clock::time_point since = std::chrono::steady_clock::now();
    };
    /// A place for as long as it lives; empty when there is none.
    struct Place {
        Place(Guests& guests, const string& computer, std::function<void()> leave);
        ~Place();
        Place(const Place&) = delete;
        explicit operator bool() const { return isTaken; }
        void Silent(bool isSilent);

        /// Keeps count of the bytes that lie here for this guest. Refuses when they are too many.
        void Hold(size_t bytes);
        void Release();

    private:
        Guests& guests;
        std::list<Guest>::iterator guest;
        bool isTaken = false;
        size_t held = 0;
    };

    size_t Count() const { return all.size(); }

private:
    bool MakeRoom(const string& computer);

    std::list<Guest> all;
    map<string, int> connections;    // by computer
    map<string, size_t> bytes;
    size_t allBytes = 0;
};
