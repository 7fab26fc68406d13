// The configuration: addresses, keys and switches of a build or an installation. It isn't the settings store: the app
// never writes it, and what it holds is never logged.
#pragma once
#include <filesystem>
#include <string>
#include <string_view>

namespace vorlix::Config {

/// Reads "key = value" lines; "#" begins a comment line. Later files override earlier ones. False when it can't be
/// read.
bool Load(const std::filesystem::path& file);
void Set(std::string_view key, std::string_view value);
void Reset();

/// The environment comes first: VORLIX_SERVICE_ADDRESS overrides "service.address".
std::string Get(std::string_view key, std::string_view otherwise = "");
double GetNumber(std::string_view key, double otherwise = 0);
bool GetBool(std::string_view key, bool otherwise = false);

}  // namespace vorlix::Config
