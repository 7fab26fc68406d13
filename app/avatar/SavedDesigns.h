// What designers have saved for everybody of a gender and a race, as riders wear it.
#pragma once
#include <map>
#include <string>

#include "app/avatar/files/DesignTables.h"

namespace vorlix {

struct SavedDesigns {
  /// The measures of a body that nobody has changed: all 50, unless somebody has saved others.
  static std::map<GameEM::EM_Deformer, float> BodyOf(int gender, int race);
  /// Things by slot; none when nothing was saved. A whole bicycle stands for all its parts.
  static std::map<int, int> ClothesOf(int gender, int race);
  /// Colours of hair and skin, like "214-168-96"; "" for the usual one.
  struct Paint {
    std::string hair, skin;
  };
  static Paint PaintOf(int gender, int race);
  /// How a thing looks that only the avatar editor offers; null when it offers none of that number.
  static const AvaterPartDT* VariantOf(int id, int gender);
};

}  // namespace vorlix
