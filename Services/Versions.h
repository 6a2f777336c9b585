#pragma once
#include "Database.h"

/// What the saves of the players were before: five versions of each, at least an hour of play apart, as games save
/// every few seconds.
struct Versions {
    static void Prepare(Database& world);
    static void Keep(Database& world, const string& player, bool isAlways = false);    // before his save changes
    static vector<string> Times(Database& world, const string& player);    // until when each of them held, the latest first
    static map<string, json::value> Records(Database& world, const string& player, int64_t time);    // of one of them
    static void GoBack(Database& world, const string& player, const string& time);
    static string
    Stamp();    // UploadDateTime of a save that a keeper has put there: no device adds to it what it hasn't sent yet
    static void Erase(Database& world, const string& player);
};
