/*
 * Stamps a copy at 09:05 on a set clock, so the shared record stays unchanged and the minutes are
 * seen to be dropped.
 */
#include "config/settings/BuildVerShowData.h"
#include <gtest/gtest.h>

TEST(BuildVerShowData, TellsTheHourOfTheBuild) {
    WallClock::Set(DateTime(2024, 1, 31, 9, 5, 0, TimeZone::Local));
    const auto data = BuildVerShowData::Instance();
    EXPECT_EQ(data, BuildVerShowData::Instance());
    const auto fresh = New<BuildVerShowData>(*data);
    fresh->SetBuildTime();
    EXPECT_EQ(fresh->GetBuildTime(), "20240131_09");
}
