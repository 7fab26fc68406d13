#include "engine/base/MainThread.h"

#include <condition_variable>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Guard.h"

namespace vorlix {
namespace {

std::mutex postedMutex;
std::vector<std::function<void()>> posted;

class Workers {
 public:
  Workers() {
    int count = std::max(1, int(std::thread::hardware_concurrency()) - 1);
    for (int i = 0; i < count; ++i) m_threads.emplace_back([this] { Work(); });
  }
  ~Workers() {
    {
      std::lock_guard lock(m_mutex);
      m_isClosing = true;
    }
    m_wake.notify_all();
    for (auto& thread : m_threads) thread.join();
  }
  void Add(std::function<void()> task) {
    std::lock_guard lock(m_mutex);
    m_tasks.push_back(std::move(task));
    m_wake.notify_one();
  }

 private:
  void Work() {
    std::unique_lock lock(m_mutex);
    while (true) {
      m_wake.wait(lock, [this] { return m_isClosing || !m_tasks.empty(); });
      if (m_isClosing) return;
      auto task = std::move(m_tasks.front());
      m_tasks.erase(m_tasks.begin());
      lock.unlock();
      task();
      lock.lock();
    }
  }

  std::mutex m_mutex;
  std::condition_variable m_wake;
  std::vector<std::function<void()>> m_tasks;
  std::vector<std::thread> m_threads;
  bool m_isClosing = false;
};

std::unique_ptr<Workers>& TheWorkers() {
  static std::unique_ptr<Workers> workers;
  return workers;
}

}  // namespace

void PostToMain(std::function<void()> callback) {
  std::lock_guard lock(postedMutex);
  posted.push_back(std::move(callback));
}

void RunPosted() {
  std::vector<std::function<void()>> callbacks;
  {
    std::lock_guard lock(postedMutex);
    callbacks.swap(posted);
  }
  for (auto& callback : callbacks) Guard("posted callback", callback);
}

std::shared_ptr<Completion> Compute(std::function<void()> work) {
  auto& workers = TheWorkers();
  if (!workers) workers = std::make_unique<Workers>();
  auto completion = std::make_shared<Completion>();
  auto hold = std::make_shared<Clock::Hold>();
  workers->Add([work = std::move(work), completion, hold]() mutable {
    Guard("worker", work);
    // What the work and its waiting steps hold belongs to the main thread, so it's let go there.
    PostToMain([completion = std::move(completion), hold = std::move(hold), work = std::move(work)] {
      completion->Complete();
    });
  });
  return completion;
}

void EndWork() { TheWorkers().reset(); }

}  // namespace vorlix
