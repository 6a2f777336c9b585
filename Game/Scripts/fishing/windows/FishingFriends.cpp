#include "fishing/windows/FishingFriends.h"
