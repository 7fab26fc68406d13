#include "app/editor/framework/ccMessagePoolV2.h"

#include "engine/base/Log.h"

namespace vorlix {

void MessagePoolDT::f_Add(ccCallback callback) {
  for (auto& entry : _aList)
    if (entry.CallBackFun == callback) return;
  _aList.push_back({std::move(callback)});
}

void MessagePoolDT::f_Remove(const ccCallback& callback) {
  for (auto& entry : _aList) entry.m_bDelete |= entry.CallBackFun == callback;
}

int MessagePoolDT::f_Broadcast(const ccData& data) {
  int calls = 0;
  {
    const struct Delivery {
      int& count;
      explicit Delivery(int& c) : count(c) { ++count; }
      ~Delivery() { --count; }
    } underWay(m_deliveries);
    for (size_t i = 0; i < _aList.size(); ++i) {
      if (_aList[i].m_bDelete) continue;
      if (const auto callback = _aList[i].CallBackFun) {
        ++calls;
        callback(data);
      } else {
        Log::Info("!!!物件銷毀但消息未移除。{}", m_strMessageType);
        _aList[i].m_bDelete = true;
      }
    }
  }
  ClearDeleteEvent();
  return calls;
}

void MessagePoolDT::ClearDeleteEvent() {
  if (m_deliveries == 0) std::erase_if(_aList, [](auto& entry) { return entry.m_bDelete; });
}

void ccMessagePoolV2::f_AddListener(const std::string& name, ccCallback callback) {
  auto& listeners = _dirMessagePool[name];
  if (!listeners) listeners = std::make_shared<MessagePoolDT>(name);
  listeners->f_Add(std::move(callback));
}

void ccMessagePoolV2::f_RemoveListener(const std::string& name, const ccCallback& callback) {
  auto found = _dirMessagePool.find(name);
  if (found == _dirMessagePool.end()) return;
  found->second->f_Remove(callback);
  m_aWaitDeleteList.push_back(name);
}

void ccMessagePoolV2::Broadcast(const std::string& name, const ccData& data, bool isForced) {
  auto found = _dirMessagePool.find(name);
  if (found == _dirMessagePool.end()) return;
  const Listeners listeners = found->second;
  if (!isForced) return m_aWaitDisposeMsgList.push_back({listeners, data});
  try {
    listeners->f_Broadcast(data);
  } catch (const std::exception& error) {
    if (!_bOpenDebug) throw;
    Log::Error("廣播消息失敗，接收物件已失效，請查看消息回收。{} Error:{}", name, error.what());
  }
}

void ccMessagePoolV2::f_Update() {
  while (!m_aWaitDisposeMsgList.empty()) {
    const auto message = std::move(m_aWaitDisposeMsgList.front());
    m_aWaitDisposeMsgList.pop_front();  // first: an error mustn't bring it back
    message.m_ObjList->f_Broadcast(message.data);
  }
  for (auto& name : std::exchange(m_aWaitDeleteList, {})) {
    auto found = _dirMessagePool.find(name);
    if (found == _dirMessagePool.end()) continue;
    found->second->ClearDeleteEvent();
    if (found->second->f_Count() == 0) _dirMessagePool.erase(found);
  }
}

}  // namespace vorlix
