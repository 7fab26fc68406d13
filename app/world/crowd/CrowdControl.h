// What a tile's people do together: how many are there, and what all of them do now.
#pragma once
#include "app/world/crowd/Audience.h"
#include "app/world/crowd/Walkers.h"

namespace vorlix {

/// Shows only a part of those at or below its object while the ride isn't drawn smoothly.
class C_CountControler : public Component {
 public:
  int CloseAllIndex = -1;

  void OpenByPercent(float percent);
  void CloseAll() { OpenByPercent(0); }

  void OnStarted() override;
  void OnFrame() override;
  static void Describe(Description<C_CountControler>& type);

 private:
  std::vector<Ref<C_Audience_PeopleController>> C_Audience_PeopleControllers;
  std::vector<Ref<C_WalkPeopleControl>> C_WalkPeopleControls;
  float m_share = 1;
  double m_nextLook = 0;
};

/// Gives all who watch below its object something else to do: applause turns into jumping.
class ChangeANITool : public Component {
 public:
  std::vector<std::string> UsedAniName;
  void Set();
  static void Describe(Description<ChangeANITool>& type);
};

}  // namespace vorlix
