#pragma once

/// How many hold something open. It never falls below zero.
struct VokCounter {
    void EnterOnce() { ++_counter; }
    void ExitOnce() {
        if (_counter > 0) --_counter;
    }
    bool HasCounter() const { return _counter > 0; }
private:
    int _counter = 0;
};
