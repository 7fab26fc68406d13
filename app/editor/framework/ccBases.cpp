#include "app/editor/framework/ccBases.h"

#include "engine/reflect/Description.h"

namespace vorlix {

static const Registered<ccBaseClass> registered;

}  // namespace vorlix
