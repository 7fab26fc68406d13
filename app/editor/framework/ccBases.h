// Small bases that parts of the editor may begin with.
#pragma once
#include "app/avatar/files/ccCallback.h"
#include "engine/scene/Component.h"

namespace vorlix {

/// A component with a name beside that of its object.
class ccBaseClass : public Component {
 public:
  std::string Name;
};

/// Makes objects of a kind by the names of their classes.
template <class M>
struct ccFactoryBaseClass {
  virtual ~ccFactoryBaseClass() = default;
  virtual std::unique_ptr<M> f_CreateClass(const std::string& className, Arguments arguments) = 0;
};

/// What follows a request.
struct SocketCallbackDT {
  ccCallback m_ccCallbackSuc, m_ccCallbackFail;
};

}  // namespace vorlix
