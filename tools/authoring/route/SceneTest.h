// Over a scene: saves a thing's shape, and tries out its coarser versions.
#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"
#include "tools/authoring/route/MeshExport.h"
#include "tools/routes/scene/DetailGroups.h"

namespace vorlix {

class LODExampleClass : public Component {
 public:
  Ref<Object> _GO;
  Ref<LODGroup> group;

  void OnCreated() override;
  static void Describe(Description<LODExampleClass>& type);

 private:
  Child<Button> m_save{this, "Save"}, m_enable{this, "Levels/Enable"}, m_default{this, "Levels/Default"};
  Children<Button> m_force{this, "Levels/Force{0}", 0, 7};
  Child<Text> m_note{this, "Note/Text"};
};

}  // namespace vorlix
