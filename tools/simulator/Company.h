#pragma once
#include <csignal>
#include <filesystem>
#include <string>

namespace vorlix::VorlixSimulatorSpace {

/// What a service's next races and challenges need so that nobody rides them alone.
struct Company {
  std::string service;          // its address
  std::filesystem::path data;   // a folder for each group of bots
  std::filesystem::path files;  // accounts and routes
  size_t bots;                  // in each
};

/// Until `hasEnded`: bots come as soon as the doors of a race or a public group challenge are open. Each group has a
/// process of its own.
void KeepCompany(const Company& company, const volatile std::sig_atomic_t& hasEnded);

}  // namespace vorlix::VorlixSimulatorSpace
