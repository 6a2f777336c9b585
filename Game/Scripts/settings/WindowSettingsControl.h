/*
 * Offers the list of screen sizes and static access to the window's state, with calls that step
 * each setting forward or back. The stepping calls read the present value, find its neighbour and
 * pass it to the ordinary setter, so they take effect just as a direct choice does.
 */
#pragma once
#include "settings/SettingSaveData.h"

/// The sizes that the screen can have; the usual one first.
struct ResolutionSizeValue {
    static ResolutionPair DefaultSizeValue();
    // The index isn't checked here: it must lie between 0 and MaxCount() - 1, so the -1 from the
    // overload below can't be passed straight in.
    static ResolutionPair GetSizeByIndex(int index) { return Sizes()[index]; }
    static int GetSizeByIndex(ResolutionPair size) { return Sizes().IndexOf(size); }    // -1: none of them
    static int MaxCount() { return Sizes().Count(); }
private:
    static const List<ResolutionPair>& Sizes();
};

/// The window of the game itself.
struct WindowSettingsControl {
    static void InitGameWindow(
        ResolutionPair size, GameScreenMode fullScreenMode, FPSMode fpsMode, VerticalSynchronizationMode synchronizationMode);
    static void SetFullScreenMode(GameScreenMode fullScreenMode);
    static void SetResolution(ResolutionPair size);
    static void SetFPSMode(FPSMode fpsMode);
    static void SetVerticalSynchronizationMode(VerticalSynchronizationMode synchronizationMode);
    static ResolutionPair GetResolutionSize();
    static GameScreenMode GetFullType();
    static FPSMode GetFPSMode();
    static VerticalSynchronizationMode GetVerticalSynchronizationMode();

    static void NextFullScreenMode() { SetFullScreenMode(Step(GetFullType(), 1)); }
    static void LastFullScreenMode() { SetFullScreenMode(Step(GetFullType(), -1)); }
    static void NextFPSMode() { SetFPSMode(Step(GetFPSMode(), 1)); }
    static void LastFPSMode() { SetFPSMode(Step(GetFPSMode(), -1)); }
    static void NextVerticalSynchronizationMode() { SetVerticalSynchronizationMode(Step(GetVerticalSynchronizationMode(), 1)); }
    static void LastVerticalSynchronizationMode() { SetVerticalSynchronizationMode(Step(GetVerticalSynchronizationMode(), -1)); }
    static void NextResolution() { StepResolution(1); }
    static void LastResolution() { StepResolution(-1); }

    /// The value after or before it, round and round.
    template <class E> static E Step(E value, int step) {
        const List<E> values(ValuesOf<E>());
        const int place = values.IndexOf(value);
        // Adding Count() keeps the sum from going negative for a step of -1. With three values,
        // place 2 and step 1 give 6 % 3 = 0, and place 0 and step -1 give 2. An unlisted value
        // leads to the first going forward and to the last going back.
        return values[((place < 0 ? (step > 0 ? -1 : 0) : place) + step + values.Count()) % values.Count()];
    }
private:
    static void StepResolution(int step);
};
