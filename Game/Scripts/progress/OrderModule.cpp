#include "progress/OrderModule.h"

static const Supply<OrderModule> module(&NewAs<OrderModule>);
