#include "engine/net/Http.h"

#include <curl/curl.h>
#include <openssl/evp.h>
#include <strings.h>

#include <cstdio>
#include <stdexcept>

#include "engine/base/Clock.h"
#include "engine/base/DrivenClock.h"
#include "engine/base/Log.h"
#include "engine/base/values/Bytes.h"
#include "engine/base/values/Text.h"

namespace vorlix {
namespace {

constexpr int RequestsPerHost = 6;

struct AddressParts {
  std::string_view scheme, user, host, rest;  // "https", "ann:secret@", "example.test:80", "/path?query#place"
};

AddressParts SplitAddress(std::string_view address) {
  AddressParts parts;
  size_t colon = address.find("://");
  if (colon == std::string_view::npos) return {.rest = address};
  parts.scheme = address.substr(0, colon);
  address.remove_prefix(colon + 3);
  size_t end = std::min(address.find_first_of("/?#"), address.size());
  parts.rest = address.substr(end);
  parts.host = address.substr(0, end);
  if (size_t at = parts.host.rfind('@'); at != std::string_view::npos) {
    parts.user = parts.host.substr(0, at + 1);
    parts.host.remove_prefix(at + 1);
  }
  return parts;
}

/// With or without a port.
bool IsThisMachine(std::string_view host) {
  if (host.starts_with('[')) return host == "[::1]" || host.starts_with("[::1]:");
  host = host.substr(0, host.find(':'));
  return host == "localhost" || (host.starts_with("127.") && host.find_first_not_of("0123456789.") == host.npos);
}

bool IsSameName(std::string_view a, std::string_view b) {
  return a.size() == b.size() && strncasecmp(a.data(), b.data(), a.size()) == 0;
}

const std::string* Find(const std::vector<HttpField>& fields, std::string_view name) {
  for (auto& field : fields) {
    if (IsSameName(field.Name, name)) return &field.Value;
  }
  return nullptr;
}

/// A file that is being received. Until it's kept it stands beside its target.
class Download {
 public:
  explicit Download(const std::filesystem::path& target) : m_target(target) {
    static int number = 0;
    m_beside = target.string() + "." + std::to_string(++number) + ".part";
    std::error_code error;
    if (target.has_parent_path()) std::filesystem::create_directories(target.parent_path(), error);
    m_file = fopen(m_beside.c_str(), "wbe");
    EVP_DigestInit_ex(m_digest, EVP_md5(), nullptr);
  }
  Download(const Download&) = delete;
  ~Download() {
    if (m_file) fclose(m_file);
    std::error_code error;
    std::filesystem::remove(m_beside, error);
    EVP_MD_CTX_free(m_digest);
  }
  bool Write(const char* data, size_t count) {
    EVP_DigestUpdate(m_digest, data, count);
    return m_file && fwrite(data, 1, count, m_file) == count;
  }
  /// Moves it to its target. Returns what was wrong.
  std::string Keep(std::string_view md5) {
    uint8_t digest[EVP_MAX_MD_SIZE];
    EVP_DigestFinal_ex(m_digest, digest, nullptr);
    if (!md5.empty() && !IsSameName(md5, ToHex({digest, 16}))) return "the file isn't the expected one";
    std::error_code error;
    bool isWritten = m_file && fclose(std::exchange(m_file, nullptr)) == 0;
    if (isWritten) std::filesystem::rename(m_beside, m_target, error);
    return isWritten && !error ? "" : "can't write " + m_target.string();
  }

 private:
  std::filesystem::path m_target, m_beside;
  FILE* m_file;
  EVP_MD_CTX* m_digest = EVP_MD_CTX_new();
};

/// A request on its way.
struct Transfer {
  HttpPointer request;
  std::string address, host;
  CURL* handle = nullptr;  // none while it waits for its turn
  curl_slist* headers = nullptr;
  curl_mime* form = nullptr;
  char error[CURL_ERROR_SIZE] = "";
  std::unique_ptr<Download> download;
  curl_off_t sent = 0;
  double silence = 0;  // seconds since something was sent, or since its start

  explicit Transfer(HttpPointer r) : request(std::move(r)), address(Http::Escape(request->Address)) {
    host = ToLower(SplitAddress(address).host);
  }
  Transfer(const Transfer&) = delete;
  ~Transfer();
  void Start();
  void SetHeaders();
  void SetBody();
  void End(CURLcode result);
  long Status() const;

  static size_t OnBody(char* data, size_t, size_t count, Transfer* self);
  static size_t OnHeader(char* data, size_t, size_t count, Transfer* self);
  static int OnProgress(Transfer* self, curl_off_t, curl_off_t, curl_off_t, curl_off_t sent);
};

struct Net {
  CURLM* multi = nullptr;
  std::vector<std::unique_ptr<Transfer>> transfers;  // in the order in which they were sent
  std::vector<HttpPointer> ended;                    // in the order in which they came to their end
  std::optional<Clock::Hold> hold;
  std::chrono::steady_clock::time_point lastPoll;
} net;

CURLM* Multi() {
  if (!net.multi) {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    net.multi = curl_multi_init();
  }
  return net.multi;
}

Transfer::~Transfer() {
  if (handle) {
    curl_multi_remove_handle(net.multi, handle);
    curl_easy_cleanup(handle);
  }
  curl_slist_free_all(headers);
  curl_mime_free(form);
}

long Transfer::Status() const {
  long status = 0;
  curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
  return status;
}

void Transfer::Start() {
  handle = curl_easy_init();
  auto set = [this](CURLoption option, auto value) { curl_easy_setopt(handle, option, value); };
  set(CURLOPT_PRIVATE, this);
  set(CURLOPT_URL, address.c_str());
  set(CURLOPT_PROTOCOLS_STR, "http,https");
  set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
  set(CURLOPT_MAXREDIRS, 10L);
  set(CURLOPT_ERRORBUFFER, error);
  set(CURLOPT_XFERINFOFUNCTION, &OnProgress);
  set(CURLOPT_XFERINFODATA, this);
  set(CURLOPT_NOPROGRESS, 0L);
  set(CURLOPT_TCP_KEEPALIVE, 1L);  // so that a dead network also ends what has no time-out
  set(CURLOPT_TCP_KEEPIDLE, 20L);
  set(CURLOPT_TCP_KEEPINTVL, 10L);
  if (IsThisMachine(host)) set(CURLOPT_PROXY, "");
  set(CURLOPT_WRITEFUNCTION, &OnBody);
  set(CURLOPT_WRITEDATA, this);
  set(CURLOPT_HEADERFUNCTION, &OnHeader);
  set(CURLOPT_HEADERDATA, this);
  SetBody();
  SetHeaders();
  curl_multi_add_handle(Multi(), handle);
}

void Transfer::SetBody() {
  const std::string& method = request->Method;
  // A change that is sent elsewhere could lose its method or its body on the way: the caller sees the redirect.
  bool isChange = method != "GET" && method != "HEAD" && method != "POST";
  curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, isChange ? 0L : 1L);
  if (method == "HEAD") curl_easy_setopt(handle, CURLOPT_NOBODY, 1L);
  if (!request->Parts.empty()) {
    form = curl_mime_init(handle);
    for (auto& from : request->Parts) {
      curl_mimepart* part = curl_mime_addpart(form);
      curl_mime_name(part, from.Name.c_str());
      curl_mime_data(part, from.Content.data(), from.Content.size());
      if (!from.FileName.empty()) curl_mime_filename(part, from.FileName.c_str());
      if (!from.ContentType.empty()) curl_mime_type(part, from.ContentType.c_str());
    }
    curl_easy_setopt(handle, CURLOPT_MIMEPOST, form);
  } else if (method == "POST" || method == "PUT" || !request->Body.empty()) {
    curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request->Body.size()));
    curl_easy_setopt(handle, CURLOPT_POSTFIELDS, request->Body.data());
    if (!Find(request->Headers, "Content-Type")) headers = curl_slist_append(headers, "Content-Type:");
  }
  if (isChange) curl_easy_setopt(handle, CURLOPT_CUSTOMREQUEST, method.c_str());
}

void Transfer::SetHeaders() {
  headers = curl_slist_append(headers, "Expect:");  // else a large body first waits a second for leave to come
  if (Clock::IsDriven() && IsThisMachine(host))     // the service here takes a journey's time
    headers = curl_slist_append(headers, fmt::format("X-Test-Time: {}", DrivenTime().UnixMilliseconds()).c_str());
  for (auto& [name, value] : request->Headers) {
    std::string line = value.empty() ? name + ";" : name + ": " + value;  // ";" sends an empty one
    std::erase_if(line, [](char c) { return c == '\r' || c == '\n'; });
    headers = curl_slist_append(headers, line.c_str());
  }
  curl_easy_setopt(handle, CURLOPT_HTTPHEADER, headers);
}

size_t Transfer::OnBody(char* data, size_t, size_t count, Transfer* self) {
  HttpRequest& request = *self->request;
  request.Received += int64_t(count);
  if (request.File.empty() || self->Status() / 100 != 2) {
    request.Reply.append(data, count);
    return count;
  }
  if (!self->download) self->download = std::make_unique<Download>(request.File);
  return self->download->Write(data, count) ? count : 0;
}

size_t Transfer::OnHeader(char* data, size_t, size_t count, Transfer* self) {
  auto& headers = self->request->ReplyHeaders;
  std::string_view line(data, count);
  size_t colon = line.find(':');
  if (line.starts_with("HTTP/")) {
    headers.clear();  // those before belonged to a redirect
  } else if (colon != std::string_view::npos) {
    headers.push_back({std::string(line.substr(0, colon)), std::string(Trim(line.substr(colon + 1)))});
  }
  return count;
}

/// What is sent may be large and take its time, as long as it's moving.
int Transfer::OnProgress(Transfer* self, curl_off_t, curl_off_t, curl_off_t, curl_off_t sent) {
  if (std::exchange(self->sent, sent) != sent) self->silence = 0;
  return self->request->TimeOut > 0 && self->silence > self->request->TimeOut;
}

void Transfer::End(CURLcode result) {
  request->Status = int(Status());
  if (result != CURLE_OK) {
    request->Error = result == CURLE_ABORTED_BY_CALLBACK ? "no sign of life"
                     : *error                            ? error
                                                         : curl_easy_strerror(result);
  } else if (!request->IsSuccess()) {
    request->Error = "HTTP " + std::to_string(request->Status);
  } else if (!request->File.empty()) {
    if (!download) download = std::make_unique<Download>(request->File);  // an empty file
    request->Error = download->Keep(request->FileMd5);
    if (!request->Error.empty()) result = CURLE_WRITE_ERROR;
  }
  if (result != CURLE_OK) {
    request->Status = 0;
    request->Reply.clear();
  }
  double seconds = 0;
  curl_easy_getinfo(handle, CURLINFO_TOTAL_TIME, &seconds);
  Log::Trace("{} {}: {} {}, {} bytes, {:.0f} ms", request->Method, Http::WithoutQuery(address), request->Status,
             request->Error, request->Received, seconds * 1000);
}

/// The library could hold back what is too much for a host too, but the time-outs of those that wait would run.
bool StartThoseWhoseTurnHasCome() {
  bool isAny = false;
  std::unordered_map<std::string_view, int> running;
  for (auto& transfer : net.transfers) running[transfer->host] += transfer->handle != nullptr;
  for (auto& transfer : net.transfers) {
    if (transfer->handle || running[transfer->host] == RequestsPerHost) continue;
    ++running[transfer->host];
    transfer->Start();
    isAny = true;
  }
  return isAny;
}

void TakeEnded() {
  int left = 0;
  while (CURLMsg* message = curl_multi_info_read(net.multi, &left)) {
    Transfer* transfer = nullptr;
    curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
    transfer->End(message->data.result);
    net.ended.push_back(transfer->request);
    std::erase_if(net.transfers, [transfer](auto& other) { return other.get() == transfer; });
  }
}

/// While a frame takes long or the process is stopped nobody listens: an answer may have come, so that's no silence.
void CountSilence() {
  constexpr double Longest = 0.1;
  const auto now = std::chrono::steady_clock::now();
  const std::chrono::duration<double> passed = now - std::exchange(net.lastPoll, now);
  for (auto& transfer : net.transfers)
    if (transfer->handle) transfer->silence += std::min(passed.count(), Longest);
}

}  // namespace

void HttpRequest::SetHeader(std::string_view name, std::string_view value) {
  std::erase_if(Headers, [name](auto& header) { return IsSameName(header.Name, name); });
  Headers.push_back({std::string(name), std::string(value)});
}

std::string HttpRequest::ReplyHeader(std::string_view name) const {
  auto* value = Find(ReplyHeaders, name);
  return value ? *value : "";
}

std::optional<DateTime> HttpRequest::ReplyDate() const {
  const time_t seconds = curl_getdate(ReplyHeader("Date").c_str(), nullptr);
  if (seconds < 0) return {};
  return DateTime::FromUnixMilliseconds(int64_t(seconds) * 1000);
}

HttpPointer HttpRequest::Send() {
  if (std::exchange(m_isSent, true)) throw std::logic_error("a request is sent only once");
  if (!net.hold) net.hold.emplace();
  if (Http::IsWebAddress(Address)) {
    net.transfers.push_back(std::make_unique<Transfer>(shared_from_this()));
  } else {
    Error = "not a web address";
    net.ended.push_back(shared_from_this());
  }
  return shared_from_this();
}

void HttpRequest::Abort() {
  if (!m_isSent || IsDone()) return;
  auto self = shared_from_this();
  auto isOwn = [this](auto& transfer) { return transfer->request.get() == this; };
  if (std::erase_if(net.transfers, isOwn) > 0) net.ended.push_back(self);
  Status = 0;
  Error = "aborted";
  Reply.clear();
}

namespace Http {

HttpPointer Get(std::string address) { return std::make_shared<HttpRequest>("GET", std::move(address)); }
HttpPointer Head(std::string address) { return std::make_shared<HttpRequest>("HEAD", std::move(address)); }
HttpPointer Delete(std::string address) { return std::make_shared<HttpRequest>("DELETE", std::move(address)); }

static HttpPointer WithBody(const char* method, std::string address, std::string body, std::string_view contentType) {
  auto request = std::make_shared<HttpRequest>(method, std::move(address));
  request->Body = std::move(body);
  if (!contentType.empty()) request->SetHeader("Content-Type", contentType);
  return request;
}

HttpPointer Post(std::string address, std::string body, std::string_view contentType) {
  return WithBody("POST", std::move(address), std::move(body), contentType);
}

HttpPointer Put(std::string address, std::string body, std::string_view contentType) {
  return WithBody("PUT", std::move(address), std::move(body), contentType);
}

HttpPointer PostForm(std::string address, const std::vector<HttpField>& fields) {
  std::string body;
  for (auto& [name, value] : fields) {
    if (!body.empty()) body += '&';
    body += EscapeUrl(name) + "=" + EscapeUrl(value);
  }
  return Post(std::move(address), std::move(body), "application/x-www-form-urlencoded");
}

HttpPointer PostParts(std::string address, std::vector<HttpPart> parts) {
  auto request = std::make_shared<HttpRequest>("POST", std::move(address));
  request->Parts = std::move(parts);
  return request;
}

void Poll(double waitSeconds) {
  CountSilence();
  if (!net.transfers.empty()) {
    StartThoseWhoseTurnHasCome();
    int running = 0;
    if (waitSeconds > 0 && net.ended.empty()) curl_multi_poll(Multi(), nullptr, 0, int(waitSeconds * 1000), nullptr);
    curl_multi_perform(Multi(), &running);
    TakeEnded();
    if (StartThoseWhoseTurnHasCome()) curl_multi_perform(Multi(), &running);  // they travel until the next frame
  }
  for (auto& request : std::exchange(net.ended, {})) request->Complete();
  if (InFlight() == 0) net.hold.reset();
}

int InFlight() { return int(net.transfers.size() + net.ended.size()); }

void Finish(double seconds) {
  auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
  while (InFlight() > 0 && std::chrono::steady_clock::now() < end) Poll(0.01);
}

void Reset() {
  net.transfers.clear();
  net.ended.clear();
  net.hold.reset();
  if (net.multi) curl_multi_cleanup(std::exchange(net.multi, nullptr));
}

bool IsOnThisMachine(std::string_view address) { return IsThisMachine(ToLower(SplitAddress(address).host)); }

bool IsWebAddress(std::string_view address) {
  auto parts = SplitAddress(address);
  return (IsSameName(parts.scheme, "http") || IsSameName(parts.scheme, "https")) && !parts.host.empty();
}

std::string Escape(std::string_view address) {
  std::string result(address.substr(0, address.size() - SplitAddress(address).rest.size()));
  std::string_view rest = address.substr(result.size());
  for (size_t i = 0; i < rest.size(); ++i) {
    bool isEscape =
        rest[i] == '%' && i + 2 < rest.size() && isxdigit(uint8_t(rest[i + 1])) && isxdigit(uint8_t(rest[i + 2]));
    bool isLegal =
        rest[i] > ' ' && rest[i] < 0x7f && std::string_view("\"%<>\\^`{|}").find(rest[i]) == std::string_view::npos;
    result += isEscape || isLegal ? std::string(1, rest[i]) : EscapeUrl(rest.substr(i, 1));
  }
  return result;
}

std::string WithoutQuery(std::string_view address) {
  auto parts = SplitAddress(address);
  auto path = parts.rest.substr(0, parts.rest.find_first_of("?#"));
  return parts.scheme.empty() ? std::string(path) : fmt::format("{}://{}{}", parts.scheme, parts.host, path);
}

}  // namespace Http
}  // namespace vorlix
