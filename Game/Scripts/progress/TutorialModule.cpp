#include "progress/TutorialModule.h"

static const Supply<TutorialModule> module(&NewAs<TutorialModule>);
