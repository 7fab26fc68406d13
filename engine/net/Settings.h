// Small values that outlive the app, by key. Each change is in the file when the call returns, and a kill in the middle
// of one leaves the old file. A moment later it outlives the computer's sudden end too.
#pragma once
#include <filesystem>
#include <string>
#include <string_view>

namespace vorlix::Settings {

/// Reads the file and keeps it up to date from now on. With an empty path nothing is kept: for tests.
void Open(const std::filesystem::path& file);

std::string GetText(std::string_view key, std::string_view otherwise = "");
int GetInt(std::string_view key, int otherwise = 0);
float GetFloat(std::string_view key, float otherwise = 0);
void SetText(std::string_view key, std::string_view value);
void SetInt(std::string_view key, int value);
void SetFloat(std::string_view key, float value);

bool Has(std::string_view key);
void Delete(std::string_view key);
void DeleteAll();

}  // namespace vorlix::Settings
