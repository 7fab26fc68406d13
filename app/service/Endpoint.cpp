/*
 * Sends the request that a row describes and sorts its reply into the callbacks. The row has
 * already split its values into path values and a body; here the line's method picks the kind of
 * request, and the rules its formats and headers. The reply is checked first for the middle
 * callback, then for failure, and only then decoded, so the order of these checks decides what a
 * code means.
 */
#include "app/service/Endpoint.h"

#include "app/core/ThisComputer.h"
#include "app/service/VorlixDomain.h"
#include "engine/base/Log.h"
#include "engine/base/values/Text.h"

namespace vorlix {

// Each mark needs a value of its own: "GET /ranking/{2}/{0}_{1}" takes 3, and a fourth value would
// be the body.
size_t EndpointBase::CountPathValues() const { return size_t(std::count(m_line.begin(), m_line.end(), '{')); }

RequestPointer EndpointBase::Send(const std::vector<std::string>& pathValues, const Body* body, bool needsData,
                                  std::function<void(const Value&)> onSuccess, Action<> onOther,
                                  Action<int> onFailed) const {
  auto* domain = VorlixDomain::Instance();
  if (!domain) throw std::runtime_error(std::string(m_name) + " needs the service client");
  size_t blank = m_line.find(' ');
  std::string_view method = m_line.substr(0, blank);
  std::vector<std::string> escaped;
  for (auto& value : pathValues) escaped.push_back(EscapeUrl(value));
  std::string uri = domain->Address(m_rules.server) + Fill(m_line.substr(blank + 1), escaped);

  using Format = RequestData::DataFormat;
  Format accept = m_rules.packedReply ? Format::MessagePack : Format::Json;
  RequestPointer request;
  if (method == "GET") {
    request = RequestData::Get(uri, m_rules.isAuthorized ? accept : Format::None, m_rules.isAuthorized);
    // Only a record sets the type, so a value beyond the path of a GET has to be one.
    if (body) request->SetRequestHeader("X-" + body->type->name, body->json);
  } else if (method == "DELETE") {
    request = RequestData::Delete(uri);
  } else if (method == "POST") {
    // A POST sends the JSON field, which stays empty under Sends::Pack, so packed bodies need PUT.
    request = RequestData::Post(uri, body ? body->json : "", accept, m_rules.isAuthorized);
  } else if (m_rules.sends == Sends::Pack) {
    request = RequestData::Put(uri, body->packed, Format::MessagePack, accept);
  } else {
    request =
        RequestData::Put(uri, AsBytes(body->json), m_rules.sends == Sends::Text ? Format::Text : Format::Json, accept);
  }

  if (m_rules.tellsDevice) request->SetRequestHeader("Device-ID", GetDeviceId());
  return domain->SendRequest(request, [rules = m_rules, name = m_name, needsData, onSuccess, onOther,
                                       onFailed](const RequestData::Response& response) {
    bool isNone = response.Code == 404 && rules.noneIsEmpty;
    bool isEmpty = rules.emptyIsOther && response.Code == rules.success && response.Data.Size() == 0;
    // With no callback here, an empty list goes on to onSuccess, while a 404 fails unless
    // noneIsEmpty is set.
    if (onOther && (response.Code == rules.other || isEmpty)) return onOther();
    if (response.Code != rules.success && !isNone) {
      Log::Info("{}: {} {}", name, response.Code, response.Data.ToText());
      return onFailed(response.Code);
    }
    // An answer that can't be read, or a page that fails on it, counts as a failure of the service.
    bool isRead =
        (response.IsReadable || !needsData) && Guard(name, [&] { onSuccess(isNone ? Value() : response.Data); });
    if (!isRead) onFailed(500);
  });
}

}  // namespace vorlix
