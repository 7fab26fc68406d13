// For tests: a server with files that can be broken for a while or held back, and the frames that let it answer.
#pragma once
#include <gmock/gmock.h>
#include <httplib.h>

#include <mutex>
#include <thread>

#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/values/Digest.h"
#include "engine/net/Http.h"
#include "engine/scene/World.h"

namespace vorlix {

struct FileServer : testing::Test {
  fs::path folder = fs::temp_directory_path() / ("vorlix-files-" + ToHex(RandomBytes(6)));
  std::string address;
  std::map<std::string, std::string> files;  // by path without the first slash
  std::map<std::string, int> broken;         // so many answers more have a wrong last byte
  std::atomic<bool> isHeld = false;          // those whose name begins with "slow"

  FileServer() {
    Clock::Drive(DateTime::Of(2025, 3, 1));
    m_server.new_task_queue = [] { return new httplib::ThreadPool(16); };
    m_server.Get("/(.*)", [this](const httplib::Request& request, httplib::Response& response) {
      Answer(request.matches[1], response);
    });
    address = fmt::format("http://127.0.0.1:{}/", m_server.bind_to_any_port("127.0.0.1"));
    m_thread = std::thread([this] { m_server.listen_after_bind(); });
    while (!m_server.is_running()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  ~FileServer() override {
    isHeld = false;
    World::Reset();
    Http::Reset();
    m_server.stop();
    m_thread.join();
    Delete(folder);
    Clock::Reset();
  }

  /// Names of the files that were asked for since the last call, sorted.
  std::vector<std::string> TakeAsked() {
    std::lock_guard guard(m_lock);
    std::ranges::sort(m_asked);
    return std::exchange(m_asked, {});
  }
  int CountAsked(std::string_view name) {
    std::lock_guard guard(m_lock);
    return int(std::ranges::count(m_asked, name));
  }
  /// Time stands still while an answer is due.
  static void RunUntil(const std::function<bool()>& isReached) {
    for (int i = 0; i < 5000 && !isReached(); ++i) {
      Http::Poll(0.002);
      if (Http::InFlight() == 0) std::this_thread::sleep_for(std::chrono::microseconds(200));  // a worker's turn
      World::RunFrame(Clock::IsHeld() ? 0 : 0.1);
    }
    EXPECT_TRUE(isReached());
  }
  static std::vector<std::string> NamesIn(const fs::path& place) {
    std::vector<std::string> names;
    for (auto& file : ListFiles(place)) names.push_back(file.filename());
    return names;
  }

 private:
  void Answer(const std::string& path, httplib::Response& response) {
    std::unique_lock guard(m_lock);
    const std::string name = fs::path(path).filename();
    m_asked.push_back(name);
    auto file = files.find(path);
    if (file == files.end()) return void(response.status = 404);
    std::string content = file->second;
    if (broken[name]-- > 0) content.back() ^= 1;
    guard.unlock();
    while (isHeld && name.starts_with("slow")) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    response.set_content(content, "application/octet-stream");
  }

  httplib::Server m_server;
  std::thread m_thread;
  std::mutex m_lock;
  std::vector<std::string> m_asked;
};

}  // namespace vorlix
