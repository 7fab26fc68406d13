// Lists that come a page at a time.
#pragma once
#include <memory>

#include "engine/ui/ScrollView.h"

namespace vorlix {

/// The action hears that somebody wants the rows after the last one: they pull the list beyond its end, or turn the
/// wheel on there. Once a pull, however long that lasts.
inline void WhenMoreIsWanted(ScrollView& list, Action<> action) {
  constexpr float PullDistance = 100;
  list.Changed.Add({&list, [&list, action, isArmed = std::make_shared<bool>(true)](Vec2 position) {
                      const float beyond = -position.y * list.GetContent()->GetHeight();
                      if (beyond <= 0) *isArmed = true;
                      if (beyond >= PullDistance && std::exchange(*isArmed, false)) action();
                    }});
  list.TurnedOnAtEnd.Add(action);
}

}  // namespace vorlix
