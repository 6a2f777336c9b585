#pragma once

/// The leagues: of the friends' races, and of guilds.
ENUM(RankType, None, Bronze, Silver, Gold, Platinum, Diamond);
