// Small bases that parts of the editor may begin with.
#pragma once
#include <map>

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

/// A row of a table.
struct NBaseSCDT {
  virtual ~NBaseSCDT() = default;
  int iId = 0;
};

/// Rows by their ids, for parts that read tables of their own kind.
class ccBaseSC {
 public:
  virtual ~ccBaseSC() = default;
  virtual void f_LoadSCForData(std::string_view text) = 0;
  void Create(std::string name) { m_strRegDTName = std::move(name); }
  /// Raises an error when there's one of that id.
  void SaveItem(std::shared_ptr<NBaseSCDT> row);
  /// Null when there's none.
  std::shared_ptr<NBaseSCDT> f_GetSC(int id) const;
  const std::vector<std::shared_ptr<NBaseSCDT>>& f_GetAll() const { return _aList; }

 private:
  std::string m_strRegDTName;
  std::map<int, std::shared_ptr<NBaseSCDT>> _dirData;
  std::vector<std::shared_ptr<NBaseSCDT>> _aList;  // as they came
};

/// What follows a request.
struct SocketCallbackDT {
  ccCallback m_ccCallbackSuc, m_ccCallbackFail;
};

}  // namespace vorlix
