// Containers that the avatar editor's timers, state machines and figures keep their things in.
#pragma once
#include <algorithm>
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

namespace vorlix {

/// What a pool can hold: something with a number or name of its own, and one value to choose several by.
template <class Id>
struct BasePoolDT {
  Id iId{};
  int iData1 = 0;
  virtual ~BasePoolDT() = default;
};

/// Entries in the order in which they came, found by their id. Whoever saves one goes on using it.
template <class Id, class Entry = BasePoolDT<Id>>
class ccBasePool {
 public:
  using EntryPtr = std::shared_ptr<Entry>;

  explicit ccBasePool(std::string name) : _strRegDTName(std::move(name)) {}
  virtual ~ccBasePool() = default;
  const std::string& StrRegDTName() const { return _strRegDTName; }

  int f_Count() const { return int(m_aList.size()); }
  const std::vector<EntryPtr>& f_GetAll() const { return m_aList; }
  void f_Clear() { m_aList.clear(), m_aDirList.clear(); }
  EntryPtr f_GetForId(const Id& id) const {
    auto found = m_aDirList.find(id);
    return found == m_aDirList.end() ? nullptr : found->second;
  }
  std::vector<EntryPtr> f_GetAllForId(const Id& id) const {
    return Those([&](const Entry& entry) { return entry.iId == id; });
  }
  std::vector<EntryPtr> f_GetAllForData1(int value) const {
    return Those([&](const Entry& entry) { return entry.iData1 == value; });
  }
  /// The first one of an id stays.
  void f_Save(EntryPtr entry) {
    if (m_aDirList.emplace(entry->iId, entry).second) m_aList.push_back(std::move(entry));
  }
  /// Whether there was one.
  bool f_Delete(const Id& id) {
    auto found = m_aDirList.find(id);
    if (found == m_aDirList.end()) return false;
    m_aList.erase(std::find(m_aList.begin(), m_aList.end(), found->second));
    m_aDirList.erase(found);
    return true;
  }

 private:
  template <class Test>
  std::vector<EntryPtr> Those(const Test& test) const {
    std::vector<EntryPtr> found;
    std::copy_if(m_aList.begin(), m_aList.end(), std::back_inserter(found), [&](auto& one) { return test(*one); });
    return found;
  }

  std::string _strRegDTName;
  std::vector<EntryPtr> m_aList;
  std::map<Id, EntryPtr> m_aDirList;
};

/// Walks a list that may grow and shrink meanwhile.
template <class T>
class ccListIT {
 public:
  explicit ccListIT(const std::vector<T>& list) : _aList(&list) {}
  /// False at the end; the current element then stays.
  bool MoveNext() {
    if (_iIndex >= _aList->size()) return false;
    _CurData = (*_aList)[_iIndex++];
    return true;
  }
  const T& Current() const { return _CurData; }
  void Reset() { _iIndex = 0, _CurData = T(); }

 private:
  const std::vector<T>* _aList;
  size_t _iIndex = 0;
  T _CurData{};
};

/// Holds each element once. An empty one (none, 0) is always taken: it can't be told from "not found".
template <class T>
class ccList {
 public:
  int Count() const { return int(_aList.size()); }
  int f_GetCount() const { return Count(); }
  const T& operator[](int index) const {
    if (index < 0 || index >= Count()) throw std::out_of_range("index Error.");
    return _aList[size_t(index)];
  }
  void Set(int index, T item) { _aList.at(size_t(index)) = std::move(item); }
  /// The element that's equal, or an empty one.
  T f_Get(const T& item) const {
    auto found = std::find(_aList.begin(), _aList.end(), item);
    return found == _aList.end() ? T() : *found;
  }
  void f_Add(T item) {
    if (f_Get(item) == T()) _aList.push_back(std::move(item));
  }
  void f_Remove(const T& item) {
    if (auto found = std::find(_aList.begin(), _aList.end(), item); found != _aList.end()) _aList.erase(found);
  }
  void f_RemoveAt(int index) {
    _aList.at(size_t(index));
    _aList.erase(_aList.begin() + index);
  }
  // For whoever takes any kind of list.
  static constexpr bool IsFixedSize() { return true; }
  static constexpr bool IsReadOnly() { return false; }
  static constexpr bool IsSynchronized() { return false; }
  ccListIT<T> GetEnumerator() const { return ccListIT<T>(_aList); }

 private:
  std::vector<T> _aList;
};

}  // namespace vorlix
