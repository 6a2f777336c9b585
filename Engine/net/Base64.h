#pragma once

string ToBase64(string_view bytes);
/// Also reads the letters of addresses, "-" and "_", and texts without their padding. None: the text is something else.
optional<string> FromBase64(string_view text);
