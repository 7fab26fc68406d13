// Messages by name, between parts of the editor that don't know each other.
#pragma once
#include <deque>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "app/avatar/files/ccCallback.h"

namespace vorlix {

/// Who listens to one name, in the order in which they came. Who comes during a delivery gets it too; who leaves, or
/// whose owner is gone, doesn't.
class MessagePoolDT {
 public:
  explicit MessagePoolDT(std::string name) : m_strMessageType(std::move(name)) {}

  /// Once for each callback.
  void f_Add(ccCallback callback);
  /// Marks it; it leaves after the delivery. Until then the same callback can't be added anew.
  void f_Remove(const ccCallback& callback);
  /// How many were called.
  int f_Broadcast(const ccData& data);
  void ClearDeleteEvent();
  int f_Count() const { return int(_aList.size()); }  // with those that are marked
  void f_Destory() { _aList.clear(); }

 private:
  struct MessageDT {
    ccCallback CallBackFun;
    bool m_bDelete = false;
  };
  std::string m_strMessageType;
  std::vector<MessageDT> _aList;
  int m_deliveries = 0;  // under way: a listener may send the same message again
};

class ccMessagePoolV2 {
 public:
  void f_AddListener(const std::string& name, ccCallback callback);
  void f_RemoveListener(const std::string& name, const ccCallback& callback);
  /// Delivered by `f_Update`. Without listeners it's dropped.
  void f_Broadcast(const std::string& name, const ccData& data = {}) { Broadcast(name, data, false); }
  /// Delivered before it returns. A listener's error ends the delivery and reaches the caller.
  void f_ForceBroadcast(const std::string& name, const ccData& data = {}) { Broadcast(name, data, true); }
  /// Once a frame, by whoever owns it: delivers what waits, also what's sent meanwhile.
  void f_Update();
  /// Forgets all listeners; they still get what waits.
  void f_Clear() { _dirMessagePool.clear(); }
  // While it's open, errors in `f_ForceBroadcast` are logged instead of raised.
  void f_DebugOpen() { _bOpenDebug = true; }
  void f_DebugClose() { _bOpenDebug = false; }

 private:
  using Listeners = std::shared_ptr<MessagePoolDT>;
  struct QueuedBroadcast {
    Listeners m_ObjList;
    ccData data;
  };
  void Broadcast(const std::string& name, const ccData& data, bool isForced);

  std::map<std::string, Listeners> _dirMessagePool;
  std::deque<QueuedBroadcast> m_aWaitDisposeMsgList;
  std::vector<std::string> m_aWaitDeleteList;
  bool _bOpenDebug = false;
};

}  // namespace vorlix
