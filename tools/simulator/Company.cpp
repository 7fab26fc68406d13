#include "tools/simulator/Company.h"

#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <map>
#include <thread>

#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/net/Http.h"
#include "engine/reflect/Json.h"
#include "sport/service/GroupRides.h"

namespace vorlix::VorlixSimulatorSpace {
namespace {

constexpr double LookEach = 5;  // seconds

/// What takes place, as the simulator's options name it, and how it's ridden.
struct Outing {
  std::vector<std::string> options;
  DateTime end;
};
using Outings = std::map<std::string, Outing>;

Value Ask(const Company& company, const std::string& path, const std::string& wish = "") {
  auto request = Http::Get(company.service + path);
  request->SetHeader("Authorization", "Vorlix-World " + Config::Get("service.admin"));
  if (!wish.empty()) request->SetHeader("X-GroupRideListRequest", wish);
  request->TimeOut = 5;
  request->Send();
  while (!request->IsDone()) Http::Poll(0.05);
  return request->IsSuccess() ? FromJson(request->Reply)["response_data"] : Value();
}

void AddRaces(const Company& company, DateTime now, Outings& outings) {
  const Value races = Ask(company, "/competitions/");
  for (const Value& race : races.Items()) {
    const auto opens = ParseDate(race["competition_join_time"].ToText());
    const auto closes = ParseDate(race["competition_close_time"].ToText());
    if (!opens || !closes || *opens > now) continue;
    const std::string id = race["competition_id"].ToText();
    // Where everybody starts when he likes, somebody is always on the way.
    const bool hasCommonStart = race["competition_type"].ToText() == "RR";
    outings[id + "-" + race["competition_section"].ToText()] = {{"--race", id, hasCommonStart ? "--record" : "--again"},
                                                                *closes};
  }
}

void AddChallenges(const Company& company, DateTime now, Outings& outings) {
  GroupRideListRequest wish;
  wish.Status = GroupRideStatus::Ready, wish.PageNumber = 1, wish.PageSize = 20;
  const Value rides = Ask(company, "/grouprides/", ToJson(wish, JsonStyle::Plain))["gr_data"];
  for (const Value& ride : rides.Items()) {
    const std::string id = ride["gr_id"].ToText();
    const auto closes = ParseDate(ride["gr_end_time"].ToText());
    if (ride["gr_mode"].ToText() == "Challenge" && closes && *closes > now)
      outings["group-" + id] = {{"--group-ride", id, "--record"}, *closes};
  }
}

pid_t Start(const Company& company, const std::string& name, const Outing& outing) {
  std::vector<std::string> options = {
      "vorlix-simulator", "--service",         company.service, "--bots",     std::to_string(company.bots),
      "--data",           company.data / name, "--files",       company.files};
  options.insert(options.end(), outing.options.begin(), outing.options.end());
  std::vector<char*> arguments;
  for (std::string& option : options) arguments.push_back(option.data());
  arguments.push_back(nullptr);
  const pid_t process = fork();
  if (process != 0) return process;
  prctl(PR_SET_PDEATHSIG, SIGTERM);  // nobody else would end them
  execv("/proc/self/exe", arguments.data());
  _exit(127);
}

}  // namespace

void KeepCompany(const Company& company, const volatile std::sig_atomic_t& hasEnded) {
  prctl(PR_SET_PDEATHSIG, SIGTERM);
  std::map<std::string, std::pair<pid_t, DateTime>>
      groups;  // those that have gone home stay until the end of their race
  for (double next = 0; !hasEnded; std::this_thread::sleep_for(std::chrono::milliseconds(100))) {
    if (Clock::RealTime() < next) continue;
    next = Clock::RealTime() + LookEach;
    const DateTime now = Clock::UtcNow();
    Outings outings;
    Guard("races", [&] { AddRaces(company, now, outings); });
    Guard("challenges", [&] { AddChallenges(company, now, outings); });
    for (auto& [name, outing] : outings)
      if (!groups.contains(name)) groups[name] = {Start(company, name, outing), outing.end};
    for (auto& [name, group] : groups) {
      auto& [process, end] = group;
      if (process > 0 && end <= now) kill(process, SIGTERM);
      if (process > 0 && waitpid(process, nullptr, WNOHANG) == process) process = 0;
    }
    std::erase_if(groups, [&](const auto& group) { return group.second.first <= 0 && group.second.second <= now; });
  }
  for (auto& [name, group] : groups)
    if (group.first > 0) kill(group.first, SIGTERM), waitpid(group.first, nullptr, 0);
}

}  // namespace vorlix::VorlixSimulatorSpace
