// What a member has chosen to wear stays on this computer until the service has it.
#pragma once
#include "engine/base/Step.h"

namespace vorlix {

class KeptOutfit : public StepOwner {
 public:
  static KeptOutfit& Instance();
  /// Of the signed-in member, as it is now. What fails is sent again.
  void Send();
  /// After signing in: one that the service hasn't heard of yet is worn again, and sent.
  void Resume();
  /// The service doesn't have the last one yet.
  static bool IsWaiting();

 private:
  void StartSending();
  Step SendUntilHeard();
  Step m_sending;
  int m_sender = 0;  // whose outfit it is
};

}  // namespace vorlix
