// What somebody rode on, for people to read.
#pragma once
#include <string>

namespace vorlix {

/// The trainer by brand and model, and the device that ran the app; "-" when nothing is known.
std::string GetDeviceText(const std::string& device, const std::string& brand, const std::string& model);

}  // namespace vorlix
