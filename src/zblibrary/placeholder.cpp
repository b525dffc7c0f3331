#include "platform/Node.h"
