// An operation of the service inside a step:
//
//   auto section = Ask(VorlixDomain::GetCurrentSection);
//   co_await section.Sent;
//   if (!section) co_return;   // it failed, or there's none
//   Show(section->ID);
#pragma once
#include "app/service/Endpoint.h"

namespace vorlix {

template <class T>
struct Asked {
  RequestPointer Sent;
  std::shared_ptr<std::optional<T>> Answer;

  explicit operator bool() const { return Answer->has_value(); }
  const T& operator*() const { return Answer->value(); }
  const T* operator->() const { return &Answer->value(); }
};

template <class T, bool HasOther, class... In>
Asked<T> Ask(const EndpointRow<T, HasOther, In...>& row, const std::type_identity_t<In>&... in) {
  auto answer = std::make_shared<std::optional<T>>();
  AnswerAction<T> onSuccess = [answer](const T& value) { *answer = value; };
  return {row(in..., onSuccess), answer};
}

/// A list that may be empty: then the service says that there's none, which is an answer too.
template <class T, class... In>
Asked<T> AskForList(const EndpointRow<T, true, In...>& row, const std::type_identity_t<In>&... in) {
  auto answer = std::make_shared<std::optional<T>>();
  AnswerAction<T> onSuccess = [answer](const T& value) { *answer = value; };
  Action<> onNone = [answer] { answer->emplace(); };
  return {row(in..., onSuccess, onNone), answer};
}

}  // namespace vorlix
