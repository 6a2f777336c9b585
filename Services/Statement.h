#pragma once
#include "Basics.h"

/// A condition on rows.
struct Condition {
    enum Kind { Is, IsNot, AtLeast, IsNull, All, Any };
    Kind kind = Is;
    string column;
    json::value value;
    vector<Condition> parts;    // of All and Any
};

/// What a client's statement asks for. Its text is read here, refused if it is not of the few known forms, and never used again.
struct Statement {
    enum Verb { Select, Insert, Update, Delete };
    enum Order { Usual, Random, NewestFirst };

    static Statement Read(string_view text, const json::value& values);    // a value for each "?"

    Verb verb = Select;
    string table;
    string id;                           // Update, Delete
    map<string, json::value> changes;    // Insert, Update
    optional<int64_t> version;    // of the row that the writer's copy was read from, or a new row's try; older games don't tell
    optional<Condition> where;    // from here on Select
    Order order = Usual;
    int64_t limit = -1, offset = 0;
};
