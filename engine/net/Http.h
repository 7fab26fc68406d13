// Requests to web servers. They travel while frames go on; a step waits for the answer:
//
//   auto request = Http::Get(address);
//   request->TimeOut = 2;
//   co_await request->Send();
//   if (request->IsSuccess()) Show(request->Reply);
#pragma once
#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Step.h"
#include "engine/base/values/DateTime.h"

namespace vorlix {

struct HttpField {
  std::string Name, Value;
};

/// One piece of a multipart form; with a file name it's a file.
struct HttpPart {
  std::string Name, Content;
  std::string FileName = "", ContentType = "";
};

class HttpRequest;
using HttpPointer = std::shared_ptr<HttpRequest>;

/// One request. Once sent it goes on until it's done or aborted, also when nobody holds it any more.
class HttpRequest : public Completion, public std::enable_shared_from_this<HttpRequest> {
 public:
  HttpRequest(std::string method, std::string address) : Method(std::move(method)), Address(std::move(address)) {}

  // Set before it's sent.
  std::string Method, Address;
  std::vector<HttpField> Headers;
  std::string Body;
  std::vector<HttpPart> Parts;  // a multipart form, in this order, in place of a body
  /// Seconds, 0 for none. They count once its turn has come, and while the app listens; where something is sent, from
  /// the last byte that went out.
  double TimeOut = 0;
  /// Where a good answer goes in place of `Reply`. It's written beside this file and then moved there, so that the
  /// file is either the old one or the whole new one. Other answers still go to `Reply`.
  std::filesystem::path File;
  std::string FileMd5;  // when set, an answer with other bytes counts as broken
  /// Replaces one that is there.
  void SetHeader(std::string_view name, std::string_view value);

  /// Returns itself, to be awaited. However it goes, it's done at a later `Http::Poll`. A request is sent only once.
  HttpPointer Send();
  void Abort();

  // The answer.
  int Status = 0;        // of HTTP; 0 when no whole answer came
  std::string Reply;     // the body's bytes
  std::string Error;     // what went wrong, empty after success
  int64_t Received = 0;  // bytes of the body so far
  std::vector<HttpField> ReplyHeaders;
  bool IsSuccess() const { return Status >= 200 && Status < 300; }
  /// Empty when there is none; the case of the name doesn't matter.
  std::string ReplyHeader(std::string_view name) const;
  /// The server's time, cut to the second. Not every server tells it.
  std::optional<DateTime> ReplyDate() const;

 private:
  bool m_isSent = false;
};

namespace Http {

HttpPointer Get(std::string address);
HttpPointer Head(std::string address);
HttpPointer Delete(std::string address);
HttpPointer Post(std::string address, std::string body, std::string_view contentType);
HttpPointer Put(std::string address, std::string body, std::string_view contentType);
HttpPointer PostForm(std::string address, const std::vector<HttpField>& fields);
HttpPointer PostParts(std::string address, std::vector<HttpPart> parts);

/// Once a frame: moves data and completes what has come in, in that order. It blocks only when told to wait, and then
/// at most until something arrives: for a loop whose clock stands still.
void Poll(double waitSeconds = 0);
int InFlight();
/// Before the app ends: lets what was sent go out, for so many seconds at most.
void Finish(double seconds);
/// Drops all requests; steps that wait for them end.
void Reset();

/// What an address may not hold is escaped; escapes that it has stay.
std::string Escape(std::string_view address);
/// For the log: without user, password, query and fragment.
std::string WithoutQuery(std::string_view address);
bool IsWebAddress(std::string_view address);
/// Whether its host is this machine: "localhost", 127.x.x.x or [::1], as a whole. "localhost.example.test" isn't.
bool IsOnThisMachine(std::string_view address);

}  // namespace Http
}  // namespace vorlix
