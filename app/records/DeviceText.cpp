#include "app/records/DeviceText.h"

#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/VorlixResource.h"
#include "app/records/C_PlayerRecord.h"
#include "engine/base/values/Text.h"

namespace vorlix {

std::string C_PlayerRecord::GetDeviceName(const std::string& model) {
  Value table;
  Guard("device names", [&] { table = FromJson(VorlixSystem::Resource->GetConfig("AppleDeviceTable")); });
  const std::string name = table[model]["generation"].ToText();
  return name.empty() ? model : name;
}

static std::string Known(const std::string& name) {
  const std::string text(Trim(std::string_view(name).substr(0, name.find('\0'))));
  return ToUpper(text) == "UNKNOWN" ? std::string() : text;
}

std::string GetDeviceText(const std::string& device, const std::string& brand, const std::string& model) {
  const std::string platform = Known(C_PlayerRecord::GetDeviceName(device)), maker = Known(brand),
                    trainer = Known(model);
  if (platform.empty()) return "-";
  std::string text = TextOf(maker.empty() && trainer.empty() ? "RIDE_DATA_DEVICE_PLATFORM_ONLY" : "RIDE_DATA_DEVICE");
  text = Replace(Replace(Replace(text, "[BRAND]", maker), "[MODEL]", trainer), "[PLATFORM]", platform);
  return std::string(Trim(text));
}

}  // namespace vorlix
