// The scene "Effects": sparks, dust and waters, to be looked at by day, at dusk and by night.
#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/Widgets.h"

namespace vorlix {

/// On a page over the scene. Its world holds the effects, one of which is shown; each may have its own ground.
class EffectStage : public Component {
 public:
  Ref<Object> Effects;  // the object whose children they are
  void Choose(int number);
  void ChooseNext(int by) { Choose(m_chosen + by); }
  int Count() const { return int(Effects->GetChildren().size()); }
  std::string GetChosen() const;
  void SetHour(float hour);
  /// The finish that the next kind of land gives to the picture.
  void NextLand();

  void OnStarted() override;
  static void Describe(Description<EffectStage>& type);

 private:
  void ShowName();

  Child<Text> m_name{this, "Name"};
  int m_chosen = 0, m_land = 0;
};

}  // namespace vorlix
