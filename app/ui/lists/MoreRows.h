// Lists that come a page at a time.
#pragma once
#include "engine/ui/ScrollView.h"

namespace vorlix {

/// The action hears that somebody wants the rows after the last one: they pull the list far beyond its end, or turn the
/// wheel on there.
inline void WhenMoreIsWanted(ScrollView& list, Action<> action) {
  constexpr float PullDistance = 200;
  list.Changed.Add({&list, [&list, action](Vec2 position) {
                      if (-position.y * list.GetContent()->GetHeight() >= PullDistance) action();
                    }});
  list.TurnedOnAtEnd.Add(action);
}

}  // namespace vorlix
