#include "app/service/RequestData.h"

#include <snappy.h>

#include "app/service/VorlixDomain.h"
#include "engine/base/Log.h"

namespace vorlix {
namespace {

using DataFormat = RequestData::DataFormat;

std::string_view MediaType(DataFormat format) {
  switch (format) {
    case DataFormat::Binary:
      return "application/octet-stream";
    case DataFormat::Json:
      return "application/json";
    case DataFormat::MessagePack:
      return "application/msgpack";
    case DataFormat::Text:
      return "text/plain";
    default:
      return "";
  }
}

Value ReadEnvelope(const HttpRequest& http) {
  if (http.ReplyHeader("Content-Type") != MediaType(DataFormat::MessagePack)) return FromJson(http.Reply);
  std::string unpacked;
  bool isPacked = http.ReplyHeader("X-Content-Encoding") == "snappy";
  if (isPacked && !snappy::Uncompress(http.Reply.data(), http.Reply.size(), &unpacked))
    throw std::runtime_error("broken Snappy data");
  return FromMessagePack<Value>(AsBytes(isPacked ? unpacked : http.Reply));
}

}  // namespace

RequestPointer RequestData::Make(HttpPointer http, bool isAuthorized, DataFormat contentType, DataFormat accept) {
  auto request = std::make_shared<RequestData>();
  request->m_isAuthorized = isAuthorized;
  if (isAuthorized) VorlixDomain::Identify(*http);
  if (contentType != DataFormat::None) http->SetHeader("Content-Type", MediaType(contentType));
  if (accept != DataFormat::None) http->SetHeader("Accept", MediaType(accept));
  request->m_http = std::move(http);
  return request;
}

RequestPointer RequestData::Get(const std::string& uri, DataFormat accept, bool isAuthorized) {
  return Make(Http::Get(uri), isAuthorized, DataFormat::None, accept);
}

RequestPointer RequestData::Post(const std::string& uri, std::string_view text, DataFormat accept, bool isAuthorized) {
  return Make(Http::Post(uri, FormEncoded(text), MediaType(DataFormat::Json)), isAuthorized, DataFormat::Json, accept);
}

RequestPointer RequestData::Put(const std::string& uri, ByteView bytes, DataFormat contentType, DataFormat accept) {
  std::string body(AsText(bytes));
  bool isPacked = contentType == DataFormat::Binary || contentType == DataFormat::MessagePack;
  if (isPacked) {
    std::string packed;
    snappy::Compress(body.data(), body.size(), &packed);
    body = std::move(packed);
  }
  auto request = Make(Http::Put(uri, std::move(body), MediaType(contentType)), true, contentType, accept);
  if (isPacked) request->SetRequestHeader("X-Content-Encoding", "snappy");
  return request;
}

RequestPointer RequestData::Delete(const std::string& uri) {
  return Make(Http::Delete(uri), true, DataFormat::None, DataFormat::None);
}

void RequestData::StopRequest() {
  if (m_state != State::Waiting) return;
  End(State::Stopped);
  m_http->Abort();
}

void RequestData::End(State state) {
  if (m_state != State::Waiting) return;
  m_state = state;
  Complete();
}

RequestData::Response RequestData::DeserializeObject() const {
  try {
    Value envelope = ReadEnvelope(*m_http);
    if (envelope.GetKind() != Value::Kind::Map || envelope["response_code"].IsNull())
      throw std::runtime_error("no envelope");
    return {int(envelope["response_code"].ToInteger()), envelope["response_data"]};
  } catch (const std::exception& error) {
    Log::Error("{} {} {} Response Result NULL : {}", m_http->Status, Http::WithoutQuery(m_http->Address),
               m_http->Method, m_http->Error.empty() ? error.what() : m_http->Error);
    return {m_http->Status, "", false};
  }
}

std::string RequestData::FormEncoded(std::string_view text) {
  static constexpr std::string_view escaped = "@&;:<=>?\"'/\\!#%+$,{}|^[]`";
  std::string body;
  for (char c : text) {
    if (c == ' ' || uint8_t(c) < 32 || uint8_t(c) > 126 || escaped.find(c) != escaped.npos)
      body += "%" + ToHex(AsBytes({&c, 1}));
    else
      body += c;
  }
  return body;
}

void RequestData::Describe(Description<RequestData>& type) {
  type.Operation("StopRequest", &RequestData::StopRequest)
      .Operation("Dispose", &RequestData::StopRequest)
      .Operation(
          "IsDone", +[](const RequestPointer& request) { return request->IsDone(); });
}
static const Registered<RequestData> registered;

}  // namespace vorlix
