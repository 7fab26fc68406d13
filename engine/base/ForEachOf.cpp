#include "engine/base/ForEachOf.h"

#include <atomic>
#include <future>
#include <thread>
#include <vector>

namespace vorlix {

void ForEachOf(size_t count, const std::function<void(size_t)>& work) {
  std::atomic<size_t> next = 0;
  std::vector<std::future<void>> workers;
  for (unsigned i = 0; i < std::max(std::thread::hardware_concurrency(), 1u); ++i)
    workers.push_back(std::async(std::launch::async, [&] {
      for (size_t item; (item = next++) < count;) work(item);
    }));
  for (auto& worker : workers) worker.get();
}

}  // namespace vorlix
