// Rows of a list that are made while the app runs. Of the rows that the template shows as samples, the first is the
// pattern for all. What else the list holds stays.
#pragma once
#include "engine/scene/Object.h"

namespace vorlix {

template <class T>
class RowList {
 public:
  void Init(Object& content) {
    m_content = content;
    const std::vector<Object*> samples = content.GetChildren();
    for (auto* sample : samples) {
      if (!sample->Get<T>()) continue;
      if (m_pattern) {
        sample->Destroy();
      } else {
        m_pattern = *sample;
        sample->SetActive(false);
      }
    }
  }
  /// The same rows in another list, which has no samples.
  void Init(Object& content, const RowList& like) {
    m_content = content;
    m_pattern = like.m_pattern;
  }

  /// Below the others.
  T& Add() {
    auto& object = m_pattern->Copy(m_content.Get());
    object.SetActive(true);
    auto& row = *object.template Get<T>();
    m_rows.push_back(row);
    return row;
  }
  void Remove(T& row) {
    if (std::erase_if(m_rows, [&](auto& one) { return one.Get() == &row; })) row.GetObject().Destroy();
  }
  void Clear() {
    for (auto& row : m_rows)
      if (row) row->GetObject().Destroy();
    m_rows.clear();
  }

  size_t size() const { return m_rows.size(); }
  auto begin() const { return m_rows.begin(); }
  auto end() const { return m_rows.end(); }

 private:
  Ref<Object> m_content, m_pattern;
  std::vector<Ref<T>> m_rows;
};

}  // namespace vorlix
