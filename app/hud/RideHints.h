// Hints that scripts may show over a ride: a message, with a ring that closes when something takes its time.
#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

/// A ring with the seconds in it, and a message beside it.
class RingHint {
 public:
  RingHint(Component* owner, std::string_view ring, std::string_view time, std::string_view message)
      : m_ring(owner, ring), m_time(owner, time), m_message(owner, message) {}
  void SetProgress(float part) { m_ring->SetFill(std::clamp(part, 0.f, 1.f)); }
  void SetTime(float seconds);  // two digits at least
  void SetMessage(const std::string& text) { m_message->SetText(text); }

 private:
  Child<Image> m_ring;
  Child<Text> m_time, m_message;
};

class RideUI_HintPopup : public Component {
 public:
  void Init() {}
  void Open() { SetActive(true); }
  void Close() { SetActive(false); }
  void OpenProgressHint() { m_progressHint->SetActive(true); }
  void CloseProgressHint() { m_progressHint->SetActive(false); }
  void OpenHint() { m_hint->SetActive(true); }
  void CloseHint() { m_hint->SetActive(false); }
  void SetHintProgress(float part) { m_ring.SetProgress(part); }
  void SetProgressHintTime(float seconds) { m_ring.SetTime(seconds); }
  void SetProgressHintMessage(const std::string& text) { m_ring.SetMessage(text); }
  void SetHintMessage(const std::string& text) { m_message->SetText(text); }
  static void Describe(Description<RideUI_HintPopup>& type);

 private:
  Child<> m_progressHint{this, "obj_HintWithProgress"}, m_hint{this, "obj_Hint"};
  RingHint m_ring{this, "obj_HintWithProgress/img_progress", "obj_HintWithProgress/img_progress/text_time",
                  "obj_HintWithProgress/text_Message"};
  Child<Text> m_message{this, "obj_Hint/text_Message"};
};

class RideUI_NextHint : public Component {
 public:
  void Init() {}
  void Open() { SetActive(true); }
  void Close() { SetActive(false); }
  void SetProgress(float part) { m_ring.SetProgress(part); }
  void SetTime(float seconds) { m_ring.SetTime(seconds); }
  void SetMessage(const std::string& text) { m_ring.SetMessage(text); }
  static void Describe(Description<RideUI_NextHint>& type);

 private:
  RingHint m_ring{this, "img_BG_Mask/img_progress", "img_BG_Mask/img_progress/text_time", "img_BG_Mask/text_Message"};
};

}  // namespace vorlix
