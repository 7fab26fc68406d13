#include "sport/speed/SpeedComput.h"

#include "engine/base/Log.h"

namespace vorlix {

void SpeedComput::DoPlimskThing() { Log::Info("執行Hotfix裡面的事情"); }
void SpeedComput::DoPlimskThingWithValue(int value) { Log::Info("執行Hotfix裡面的事情,帶參數{}", value); }

void SpeedComput::Describe(Description<SpeedComput>& type) {
  type.Offers<&SpeedComput::DoPlimskThing, &SpeedComput::DoPlimskThingWithValue, &SpeedComput::SetPlimskText,
              &SpeedComput::GetPlimskText>();
}

static const Registered<SpeedComput> registered;

}  // namespace vorlix
