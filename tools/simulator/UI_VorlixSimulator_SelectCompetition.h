// The simulator's only page: which room, and three switches.
#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/InputField.h"

namespace vorlix::VorlixSimulatorSpace {

class UI_VorlixSimulator_SelectCompetition : public Component {
 public:
  void SetMessage(const std::string& text) { m_message->SetText(text); }
  void InitBtnJoinRoom(Action<> action) { m_join->Clicked.Add(std::move(action)); }
  void InitBtnLeaveRoom(Action<> action) { m_leave->Clicked.Add(std::move(action)); }
  const std::string& GetRoomText() const { return m_room->GetText(); }
  const std::string& GetStartText() const { return m_start->GetText(); }
  const std::string& GetEndText() const { return m_end->GetText(); }
  bool GetSaveRecord() const { return m_saveRecord->IsOn(); }
  bool GetNonStop() const { return m_nonStop->IsOn(); }
  bool GetNewWindDiscount() const { return m_newWindDiscount->IsOn(); }
  static void Describe(Description<UI_VorlixSimulator_SelectCompetition>& type);

 private:
  Child<Toggle> m_saveRecord{this, "Window/SaveRecord/Toggle"}, m_nonStop{this, "Window/NonStop/Toggle"};
  Child<Toggle> m_newWindDiscount{this, "Window/NewWindDiscount/Toggle"};
  Child<Text> m_message{this, "Window/BottomBar/Msg"};
  Child<Button> m_join{this, "BtnJoin"}, m_leave{this, "BtnLeave"};
  Child<InputField> m_room{this, "Window/Room/InputField"}, m_start{this, "Window/Range/InputStart"};
  Child<InputField> m_end{this, "Window/Range/InputEnd"};
};

}  // namespace vorlix::VorlixSimulatorSpace
