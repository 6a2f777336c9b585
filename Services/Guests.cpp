/*
 * Admits connections within limits per computer and for the house, and counts the bytes held for
 * each. A Place enters its guest on construction and takes him out when destroyed. Making room
 * only calls the other guest's `leave`; his entry and counts stay until his own Place goes, so
 * totals may pass the limit for a while.
 */
#include "Guests.h"

bool Guests::MakeRoom(const string& computer) {
    bool isHouseFull = connections[computer] >= Limits::Connections;
    if (!isHouseFull && int(all.size()) < Limits::AllConnections) return true;
    Guest* longest = nullptr;
    for (auto& guest : all)
        if (guest.leave && guest.isSilent && (!isHouseFull || guest.computer == computer) &&
            (!longest || guest.since < longest->since))
            longest = &guest;
    if (!longest) return false;
    // Emptied before the call, so the same guest is not chosen again while his Place still lives.
    std::exchange(longest->leave, nullptr)();
    return true;
}

Guests::Place::Place(Guests& guests, const string& computer, std::function<void()> leave) : guests(guests) {
    if (!guests.MakeRoom(computer)) return;
    guest = guests.all.insert(guests.all.end(), {computer, std::move(leave)});
    ++guests.connections[computer];
    isTaken = true;
}

Guests::Place::~Place() {
    if (!isTaken) return;
    Release();
    if (!--guests.connections[guest->computer]) guests.connections.erase(guest->computer);
    guests.all.erase(guest);
}

void Guests::Place::Silent(bool isSilent) {
    guest->isSilent = isSilent;
    guest->since = std::chrono::steady_clock::now();
}

void Guests::Place::Hold(size_t count) {
    auto& ofComputer = guests.bytes[guest->computer];
    held += count;
    ofComputer += count;
    guests.allBytes += count;
    // The bytes are counted before the throw, so Release subtracts exactly what was added.
    if (ofComputer > Limits::BytesHeld || guests.allBytes > Limits::AllBytesHeld) throw Limits::TooMuchAtOnce();
}

void Guests::Place::Release() {
    auto found = guests.bytes.find(guest->computer);
    if (found == guests.bytes.end()) return;
    guests.allBytes -= held;
    if (!(found->second -= held)) guests.bytes.erase(found);
    held = 0;
}
