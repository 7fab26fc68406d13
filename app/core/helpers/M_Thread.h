// A thread for what has to happen again and again beside the main one.
#pragma once
#include <atomic>
#include <functional>
#include <thread>

#include "engine/reflect/Value.h"

namespace vorlix {

/// What its action touches must be safe there.
class M_Thread {
 public:
  std::function<void()> ThreadAction;
  std::function<void()> ThreadEndAction;  // hears on the main thread that it has ended
  std::atomic<bool> RunFlag = false;

  ~M_Thread();
  void StartThread();
  void StopThread() { RunFlag = false; }
  /// Once, on this thread.
  void Call() const { ThreadAction(); }
  /// Notes what it was given.
  static void Func_Arguments(const Value& data);

 private:
  std::thread m_worker;
};

}  // namespace vorlix
