// Lists that come a page at a time.
#pragma once
#include <memory>

#include "engine/ui/ScrollView.h"

namespace vorlix {

/// The action hears that somebody pulls the list beyond its end, or its beginning: once a pull, however long it lasts.
inline void WhenPulled(ScrollView& list, bool isAtEnd, Action<> action) {
  constexpr float PullDistance = 100;
  list.Changed.Add({&list, [&list, isAtEnd, action, isArmed = std::make_shared<bool>(true)](Vec2 position) {
                      const float beyond = (isAtEnd ? -position.y : position.y - 1) * list.GetContent()->GetHeight();
                      if (beyond <= 0) *isArmed = true;
                      if (beyond >= PullDistance && std::exchange(*isArmed, false)) action();
                    }});
}

/// That somebody wants the rows after the last one: also by turning the wheel on there.
inline void WhenMoreIsWanted(ScrollView& list, Action<> action) {
  WhenPulled(list, true, action);
  list.TurnedOnAtEnd.Add(action);
}

}  // namespace vorlix
