// How scripted play meets the sea: expect sea = hooked
#include "fishing/FishingModule.h"
