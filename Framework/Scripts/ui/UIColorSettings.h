#pragma once

/// The colours of the interface.
struct UIColorSettings {
    /// "#F6C56C" or "#F6C56C80"; what is no colour shows nothing, and the log says so.
    static Color GetColorByHex(const string& hexColor);
};
