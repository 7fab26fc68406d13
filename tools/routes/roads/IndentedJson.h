// JSON that people read and change too: a member or an item a line, two blanks deeper each.
#pragma once
#include "engine/reflect/Value.h"

namespace vorlix {

std::string ToIndentedJson(const Value& value, size_t depth = 0);

}  // namespace vorlix
