#include "app/core/helpers/M_Thread.h"

#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/reflect/Json.h"

namespace vorlix {

void M_Thread::StartThread() {
  if (RunFlag) return;
  if (m_worker.joinable()) m_worker.join();  // before the flag goes up again: the last one still looks at it
  RunFlag = true;
  m_worker = std::thread([this, action = ThreadAction, end = ThreadEndAction] {
    while (RunFlag) Guard("worker", action);
    PostToMain([end] {
      Log::Info("執行結束");
      if (end) end();
    });
  });
}

void M_Thread::Func_Arguments(const Value& data) {
  Log::Info("Run Func_Arguments, Data = {}", data.ToText(ToJson(data)));
}

M_Thread::~M_Thread() {
  StopThread();
  if (m_worker.joinable()) m_worker.join();
}

}  // namespace vorlix
