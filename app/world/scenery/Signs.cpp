#include "app/world/scenery/Signs.h"

#include "app/world/ground/MovePathEvents.h"
#include "engine/scene/World.h"

namespace vorlix {

void C_SignProcess::Check(int iIndex) {
  if (iIndex > DestoryIndex) GetObject().Destroy();
}

void C_SignProcess::OnFrame() {
  if (Dis < ShowDis) Dis = std::numeric_limits<float>::max();
  auto* main = World::Find("Main");
  const auto* events = main ? main->Get<C_MovePathEvenManager>() : nullptr;
  if (events && events->MoveIndexEven) Check(events->MoveIndexEven());
}

void C_SignProcess::Describe(Description<C_SignProcess>& type) {
  using T = C_SignProcess;
  type.Offers<&T::DestoryIndex, &T::ShowDis, &T::Dis, &T::UIShowText, &T::IsLight, &T::Check>();
}
static const Registered<C_SignProcess, LootAtPlayer> registered;

}  // namespace vorlix
