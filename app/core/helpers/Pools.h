// Containers for code that runs every frame: used again with the room they once had, instead of made anew.
#pragma once
#include <algorithm>
#include <map>
#include <memory>
#include <unordered_map>
#include <vector>

namespace vorlix {

/// The free containers of one kind. Main thread only.
template <class Container>
class Pool {
 public:
  using Pointer = std::shared_ptr<Container>;

  static Pointer Get() {
    if (m_free.empty()) return std::make_shared<Container>();
    auto container = std::move(m_free.back());
    m_free.pop_back();
    return container;
  }
  static void Release(const Pointer& container) {
    if (!container) return;
    container->clear();
    if (std::find(m_free.begin(), m_free.end(), container) == m_free.end()) m_free.push_back(container);
  }

 private:
  static inline std::vector<Pointer> m_free;
};

template <class T>
struct ListPool : Pool<std::vector<T>> {};

template <class K, class V>
struct DictionaryPool : Pool<std::unordered_map<K, V>> {};

/// Lists taken from `ListPool` go back there too.
template <class K, class M>
struct DictionaryPool<K, std::shared_ptr<std::vector<M>>>
    : Pool<std::unordered_map<K, std::shared_ptr<std::vector<M>>>> {
  using Base = Pool<std::unordered_map<K, std::shared_ptr<std::vector<M>>>>;
  static void Release(const typename Base::Pointer& dictionary) {
    if (!dictionary) return;
    for (auto& [key, list] : *dictionary) ListPool<M>::Release(list);
    Base::Release(dictionary);
  }
};

/// Values by two keys. Reading the first makes what's missing, asking for both doesn't.
template <class K1, class K2, class V>
struct MultiKeyDictionary : std::map<K1, std::map<K2, V>> {
  bool ContainsKey(const K1& key1, const K2& key2) const {
    auto inner = this->find(key1);
    return inner != this->end() && inner->second.contains(key2);
  }
};

}  // namespace vorlix
