// A season's levels and what each gives, as the rewards' page shows them. The library fills them and gets them back.
#pragma once
#include "app/ui/Fitters.h"
#include "sport/service/Mileage.h"

namespace vorlix {

struct UI_MileageDayOB;

/// A reward.
struct UI_MileageGiftOB {
  RewardType Type{};
  std::string Name;  // "50" coins, or what it's called
  bool IsLuck = false;
  bool IsGeted = false;  // the member has it
  int Index = 0;         // whatever the library counts
  std::weak_ptr<UI_MileageDayOB> Day;
  int Coins = 0;
  Ref<Object> UI;
  RewardStatus Status{};
  Sprite Icon;
  static void Describe(Description<UI_MileageGiftOB>& type);
};
using MileageGift = std::shared_ptr<UI_MileageGiftOB>;

/// A level, which is a column of the track.
struct UI_MileageDayOB {
  int Day = 0;  // its place in the track, from 0
  std::vector<MileageGift> PremiumsGifts, StandardGifts;
  Ref<A_ContentSizeFitter> Size;
  bool IsFinished = false, IsLastFinished = false;  // reached; the last one that is
  Ref<Object> UI;
  float Distance = 0;  // km
  int LevelID = 0;
  static void Describe(Description<UI_MileageDayOB>& type);
};
using MileageDay = std::shared_ptr<UI_MileageDayOB>;

/// A gift's way back to the level that holds it.
template <>
struct Codec<std::weak_ptr<UI_MileageDayOB>> {
  static void Read(Reader& from, std::weak_ptr<UI_MileageDayOB>& value) {
    MileageDay day;
    Codec<MileageDay>::Read(from, day);
    value = day;
  }
  static void Write(Writer& to, const std::weak_ptr<UI_MileageDayOB>& value) {
    const MileageDay day = value.lock();
    day ? to.Live({&ClassOf<UI_MileageDayOB>(), {}, day}) : to.Null();
  }
  static bool IsNull(const std::weak_ptr<UI_MileageDayOB>& value) { return value.expired(); }
};

}  // namespace vorlix
