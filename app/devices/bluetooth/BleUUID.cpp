/*
 * Converts Bluetooth identifiers between their short and 128-bit forms, so that either can be
 * passed on or compared.
 */
#include "app/devices/bluetooth/BleUUID.h"

#include "engine/base/values/Text.h"

namespace vorlix {

std::string FullUUID(std::string_view shortUuid) { return Replace(std::string(BleUUID::FullUUID), "****", shortUuid); }

std::string WidenedUUID(std::string_view uuid) { return uuid.size() <= 4 ? FullUUID(uuid) : std::string(uuid); }

bool IsBasicUUID(std::string_view uuid) { return uuid.find("0000") != uuid.npos; }

// Digits five to eight of the full form: "00002902-…" gives "2902".
std::string RemoveUUID(std::string_view uuid) { return uuid.size() < 8 ? "" : ToLower(uuid.substr(4, 4)); }

std::string ShortUUID(std::string_view uuid) {
  return uuid.size() >= 8 && IsBasicUUID(uuid) ? RemoveUUID(uuid) : ToLower(uuid);
}

}  // namespace vorlix
