// Configs that are easier to write as short lines than as JSON.
#pragma once
#include <string>
#include <string_view>

#include "engine/reflect/Value.h"

namespace vorlix {

/// "TW  158  Taiwan | 臺灣, asia": id, number, the name shown, and what else a search may find it by.
Value ReadCountries(std::string_view text, const std::string& file);
/// "VORLIX_DEFAULT  25:18 0:0 -25:-10": what a trainer must be told for a grade. Gives all 51 rows from 25 down to -25.
Value ReadTrainers(std::string_view text, const std::string& file);

/// "1201  jersey  eqpt_jersey  38-134-223  jersey, blue": id, part slot, model, colour, and what it is.
Value ReadEquipment(std::string_view text, const std::string& file);

}  // namespace vorlix
