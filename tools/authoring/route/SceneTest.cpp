#include "tools/authoring/route/SceneTest.h"

#include "tools/authoring/PackedContent.h"

namespace vorlix {

void LODExampleClass::OnCreated() {
  m_save->Clicked.Add({this, [this] {
                         if (!_GO) return;
                         const auto files = _GO->GetOrAdd<M_MeshToObjProcess>().Save();
                         if (files.empty()) return;
                         m_note->SetText(PackedContent::Shown(files[0]));
                         m_note->GetObject().GetParent()->SetActive(true);
                       }});
  m_enable->Clicked.Add({this, [this] {
                           if (group) group->SetOn(!group->IsOn());
                         }});
  const auto force = [this](Button& button, int version) {
    button.Clicked.Add({this, [this, version] {
                          if (group) group->Forced = version;
                        }});
  };
  force(*m_default, -1);
  for (int i = 0; i < int(m_force.size()); ++i) force(m_force[size_t(i)], i);
}

void LODExampleClass::Describe(Description<LODExampleClass>& type) {
  type.Offers<&LODExampleClass::_GO, &LODExampleClass::group>();
}
static const Registered<LODExampleClass> registered;

}  // namespace vorlix
