// Where a member finds workouts and plans: two tabs, and below them the pages of each. The library "MyPlans" runs them.
#pragma once
#include "app/ui/Panel.h"
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"

namespace vorlix {

class UI_ERG;
class UI_Plans;

class UI_MyPlans : public Panel {
 public:
  Child<Button> btn_Back{this, "BTN_LABEL_BACK"}, btn_Workout{this, "btn_workout"}, btn_Plans{this, "btn_plans"};
  void SetWorkoutBtnColor(StyleColour colour) { Paint(*btn_Workout, *text_Workout, colour); }
  void SetPlansBtnColor(StyleColour colour) { Paint(*btn_Plans, *text_Plans, colour); }
  /// For good, with the pages in it.
  void Close() { GetObject().Destroy(); }
  static void Describe(Description<UI_MyPlans>& type);

 private:
  static void Paint(const Button& tab, Text& text, Colour colour) {
    tab.Get<Image>()->SetColour(colour), text.SetColour(colour);
  }
  Child<Text> text_Workout{this, "btn_workout/BTN_LABEL_WORKOUT"}, text_Plans{this, "btn_plans/BTN_LABEL_PLANS"};
};

/// The pages, made when they're first asked for and told to their library then.
struct VorlixSystem_MyPlans {
  static UI_MyPlans& MyPlansUI();
  static UI_ERG& ERGUI();
  static UI_Plans& PlansUI();
  /// In front of the lobby. With a route all workouts are ridden there, and the way back leads to where one came from;
  /// that page hears when a ride begins.
  static void EnterMyPlans(const std::string& route = "", Action<> onRide = {});
  static void Leave();
  /// The ride has begun: the pages close.
  static void RideAway();
  static const std::string& GetRoute() { return s_route; }
  static void Reset() { s_route.clear(), s_onRide = {}; }

 private:
  static inline std::string s_route;
  static inline Action<> s_onRide;
};

}  // namespace vorlix
