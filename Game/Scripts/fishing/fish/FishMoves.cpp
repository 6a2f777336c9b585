#include "fishing/fish/FishTasks.h"
