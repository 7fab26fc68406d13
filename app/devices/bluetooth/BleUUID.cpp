#include "app/devices/bluetooth/BleUUID.h"

#include "engine/base/values/Text.h"

namespace vorlix {

std::string FullUUID(std::string_view shortUuid) { return Replace(std::string(BleUUID::FullUUID), "****", shortUuid); }

std::string WidenedUUID(std::string_view uuid) { return uuid.size() <= 4 ? FullUUID(uuid) : std::string(uuid); }

std::string ShortUUID(std::string_view uuid) {
  bool isBasic = uuid.size() >= 8 && uuid.find("0000") != uuid.npos;
  return ToLower(isBasic ? uuid.substr(4, 4) : uuid);
}

}  // namespace vorlix
