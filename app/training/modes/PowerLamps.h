// Lamps in a ring around the rider: the one that's lit tells how hard he pedals.
#pragma once
#include "engine/render/Material.h"
#include "engine/stage/Model.h"

namespace vorlix {

class PowerLamps : public Component {
 public:
  static constexpr int Count = 28, WattsPerLamp = 18;

  /// -1 for none.
  static int LampOf(int watts);
  void Show(int watts);
  void OnCreated() override;
  static void Describe(Description<PowerLamps>&) {}

 private:
  Ref<Model> m_lamp;
};

}  // namespace vorlix
