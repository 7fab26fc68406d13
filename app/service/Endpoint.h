// One row an operation of the service: what it sends, where, and what its answers mean.
//
//   static constexpr Endpoint<std::vector<Lesson>> GetLessons{"GetLessons", "GET /lessons/"};
//   VorlixDomain::GetLessons({this, &Page::Show}, {this, &Page::OnFailed});
//
// The callbacks are `onSuccess` with the decoded answer (nothing for void) and `onFailed` with the result code. An
// `EndpointOr` has one more between them, for the code that isn't a failure, as a rule 404: there's none.
// "{0}" in a path is filled with the first value given; a value beyond these is the body, or the query of a GET, which
// travels in a header. Scripts call the rows by the same names and may leave out callbacks from the end.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "app/service/RequestData.h"

namespace vorlix {

enum class Server { Game, Bootstrap };
enum class Sends { Json, Text, Pack };  // Pack: MessagePack, compressed

struct EndpointRules {
  int success = 200;
  int other = 404;           // the code for the callback in the middle of an `EndpointOr`
  bool packedReply = false;  // asks for MessagePack
  Sends sends = Sends::Json;
  Server server = Server::Game;
  bool isAuthorized = true;
  bool tellsDevice = false;   // which computer asks
  bool emptyIsOther = false;  // an empty list goes to the callback in the middle
  bool noneIsEmpty = false;   // 404 and an unreadable list count as an empty answer
};

/// What all rows share; it knows no types.
class EndpointBase {
 public:
  constexpr EndpointBase(std::string_view name, std::string_view line, EndpointRules rules)
      : m_name(name), m_line(line), m_rules(rules) {}

 protected:
  struct Body {
    const ClassInfo* type = nullptr;  // of a record, whose name a query header has
    std::string json;
    Bytes packed;
  };
  RequestPointer Send(const std::vector<std::string>& pathValues, const Body* body, bool needsData,
                      std::function<void(const Value&)> onSuccess, Action<> onOther, Action<int> onFailed) const;
  size_t CountPathValues() const;

  std::string_view m_name, m_line;
  EndpointRules m_rules;
};

template <class Answer>
struct AnswerActionOf {
  using Type = Action<const Answer&>;
};
template <>
struct AnswerActionOf<void> {
  using Type = Action<>;
};
template <class Answer>
using AnswerAction = typename AnswerActionOf<Answer>::Type;

template <class Answer, bool HasOther, class... In>
class EndpointRow : public EndpointBase {
 public:
  constexpr EndpointRow(std::string_view name, std::string_view line, EndpointRules rules = {})
      : EndpointBase(name, line, rules) {}

  /// Adds itself to what scripts can call.
  void Offer(std::vector<Operation>& toScripts) const {
    constexpr size_t callbacks = HasOther ? 3 : 2;
    auto run = [](const Operation& self, void*, Arguments values) {
      return self.GetTarget<const EndpointRow*>()->CallFromScript(values, std::index_sequence_for<In...>());
    };
    for (size_t given = 0; given <= callbacks; ++given) {
      Operation operation{m_name, sizeof...(In) + given, true, false, run};
      operation.SetTarget(this);
      toScripts.push_back(std::move(operation));
    }
  }

  RequestPointer operator()(const In&... in, AnswerAction<Answer> onSuccess = {}, Action<int> onFailed = {}) const
      requires(!HasOther) {
    return Call(in..., std::move(onSuccess), {}, std::move(onFailed));
  }
  RequestPointer operator()(const In&... in, AnswerAction<Answer> onSuccess = {}, Action<> onOther = {},
                            Action<int> onFailed = {}) const requires HasOther {
    return Call(in..., std::move(onSuccess), std::move(onOther), std::move(onFailed));
  }

 private:
  RequestPointer Call(const In&... in, AnswerAction<Answer> onSuccess, Action<> onOther, Action<int> onFailed) const {
    std::vector<std::string> pathValues;
    Body body;
    bool hasBody = false;
    (Take(in, pathValues, body, hasBody), ...);
    auto decode = [onSuccess = std::move(onSuccess)](const Value& data) {
      if constexpr (std::is_void_v<Answer>)
        onSuccess();
      else
        onSuccess(FromValue<Answer>(data));
    };
    return Send(pathValues, hasBody ? &body : nullptr, !std::is_void_v<Answer>, decode, std::move(onOther),
                std::move(onFailed));
  }

  template <class T>
  void Take(const T& value, std::vector<std::string>& pathValues, Body& body, bool& hasBody) const {
    if (pathValues.size() < CountPathValues()) return void(pathValues.push_back(ToValue(value).ToText()));
    hasBody = true;
    if constexpr (Record<T>) body.type = &ClassOf<T>();
    if (m_rules.sends == Sends::Pack)
      body.packed = ToMessagePack(value);
    else if (m_rules.sends == Sends::Text)
      body.json = ToValue(value).ToText();
    else
      body.json = m_line.starts_with("GET") ? ToJson(value, JsonStyle::Ascii) : ToJson(value);
  }

  template <size_t... I>
  Value CallFromScript(Arguments values, std::index_sequence<I...>) const {
    auto at = [&](size_t i) { return i < values.size() ? values[i] : Value(); };
    constexpr size_t first = sizeof...(In);
    auto onSuccess = FromValue<AnswerAction<Answer>>(at(first));
    if constexpr (HasOther)
      return ToValue(Call(FromValue<In>(at(I))..., onSuccess, FromValue<Action<>>(at(first + 1)),
                          FromValue<Action<int>>(at(first + 2))));
    else
      return ToValue(Call(FromValue<In>(at(I))..., onSuccess, {}, FromValue<Action<int>>(at(first + 1))));
  }
};

template <class... Rows>
void OfferRows(std::vector<Operation>& toScripts, const Rows&... rows) {
  (rows.Offer(toScripts), ...);
}

template <class Answer, class... In>
using Endpoint = EndpointRow<Answer, false, In...>;
template <class Answer, class... In>
using EndpointOr = EndpointRow<Answer, true, In...>;

}  // namespace vorlix
