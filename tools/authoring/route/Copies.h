// Lists whose template holds their pattern as the first item.
#pragma once
#include "engine/scene/Object.h"

namespace vorlix {

/// As many copies of a pattern as there's use for; what's left over is out of sight.
template <class Use>
void ShowCopies(Object& list, Object& pattern, size_t count, const Use& use) {
  while (list.GetChildren().size() < count) pattern.Copy(&list);
  for (size_t i = 0; i < list.GetChildren().size(); ++i) {
    Object& copy = *list.GetChild(i);
    copy.SetActive(i < count);
    if (i < count) use(copy, i);
  }
}

}  // namespace vorlix
