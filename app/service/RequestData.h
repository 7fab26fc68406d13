// One request to the app's own service, and the envelope in which every reply of it arrives.
#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "engine/net/Http.h"
#include "engine/reflect/Json.h"

namespace vorlix {

class RequestData;
using RequestPointer = std::shared_ptr<RequestData>;

/// Steps can wait for it: it's done when its answer was handled, was dropped or nobody wants it any more.
class RequestData : public Completion {
 public:
  enum class DataFormat { None, Binary, Json, MessagePack, Text };
  /// `Data` is the payload; an unreadable reply has the HTTP status (0 without a reply) and an empty text.
  struct Response {
    int Code = 0;
    Value Data;
    bool IsReadable = true;
  };
  /// Waiting; answered, also with a failure; dropped: the answer reached nobody, since it ended the sign-in, timed out
  /// or found the app outdated; stopped by the caller.
  enum class State { Waiting, Answered, Dropped, Stopped };

  /// Requests of a signed-in member carry who it is; the "Unauth" ones don't.
  static RequestPointer Get(const std::string& uri, DataFormat accept = DataFormat::Json, bool isAuthorized = true);
  static RequestPointer GetUnauth(const std::string& uri, DataFormat accept = DataFormat::Json) {
    return Get(uri, accept, false);
  }
  static RequestPointer Post(const std::string& uri, std::string_view text, DataFormat accept = DataFormat::Json,
                             bool isAuthorized = true);
  static RequestPointer PostUnauth(const std::string& uri, std::string_view text,
                                   DataFormat accept = DataFormat::Json) {
    return Post(uri, text, accept, false);
  }
  /// Binary and MessagePack bodies travel compressed.
  static RequestPointer Put(const std::string& uri, ByteView bytes, DataFormat contentType = DataFormat::Binary,
                            DataFormat accept = DataFormat::Json);
  static RequestPointer Delete(const std::string& uri);

  void SetRequestHeader(std::string_view name, std::string_view value) { m_http->SetHeader(name, value); }
  /// Nobody is called any more.
  void StopRequest();
  bool IsStop() const { return m_state == State::Stopped; }
  State GetState() const { return m_state; }
  bool IsAuthorized() const { return m_isAuthorized; }
  int Code = 0;  // the answer's, once there's one
  void End(State state);

  const HttpPointer& GetHttp() const { return m_http; }
  Response DeserializeObject() const;
  static void Describe(Description<RequestData>& type);

  /// How a text travels in the body of a POST.
  static std::string FormEncoded(std::string_view text);

 private:
  static RequestPointer Make(HttpPointer http, bool isAuthorized, DataFormat contentType, DataFormat accept);
  HttpPointer m_http;
  State m_state = State::Waiting;
  bool m_isAuthorized = false;
};

}  // namespace vorlix
