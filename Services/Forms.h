#pragma once
#include "Basics.h"

/// What a value may be. It is read and then written anew: nothing is stored that was not understood, and readers find
/// what was checked.
struct Form {
    char kind = 't';    // as the table keeps it: t text, i whole number, f fraction, b truth, d date, J JSON as text
    std::function<optional<json::value>(const json::value&)> read;    // nothing comes back for what doesn't fit. None: any text

    json::value Fit(const json::value& value, const string& column) const;    // as a column keeps it, or a refusal
};

/// The forms of which Schema is made. Lengths are in letters, as the game counts them.
namespace Forms {
Form Text(size_t most);
Form Words(size_t most);         // others read them, so rude ones become stars
Form Name(size_t width = 12);    // of players and guilds: as the game's own fields take it
Form Key(size_t most = 60);      // of a player, a row, a thing of the game; in bytes
Form Code();                     // of a shared blueprint; never the id of a row
Form Picture(size_t bytes);      // Base64
Form OneOf(const vector<string>& texts);
Form Digits(int64_t least, int64_t most);    // a number that is kept as text
Form Whole(int64_t least, int64_t most);
Form Fraction(double least, double most);
Form Truth();
Form Date();

// JSON. What stands in it beside the named members goes.
Form List(const Form& entry, size_t most);
Form ByKey(const Form& entry, size_t most);    // {"id": entry, ..}
Form Record(const vector<std::pair<const char*, Form>>& members);
Form OrNone(const Form& form);
Form Json(const Form& form);    // a single value as JSON
Form Plan(size_t bytes);        // an object that only the game understands. It checks what it takes from others

string Written(const json::value& value);    // byte by byte as the game writes it
}
