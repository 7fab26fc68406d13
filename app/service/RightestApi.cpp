#include "app/service/RightestApi.h"

#include "engine/base/Config.h"
#include "engine/base/Log.h"
#include "engine/base/values/Text.h"
#include "engine/net/Http.h"
#include "engine/reflect/Json.h"

namespace vorlix {
namespace {

constexpr int Success = 1001;

HttpPointer To(HttpPointer request, const std::string& token = "") {
  request->SetHeader("api_key", Config::Get("glucose.key"));
  request->SetHeader("Authorization", token);
  request->TimeOut = 30;
  return request;
}
std::string Cloud(const std::string& path) { return Config::Get("glucose.cloud") + path; }

Value ReplyOf(const HttpRequest& request) {
  Value reply;
  if (request.Status) Guard("glucose cloud", [&] { reply = FromJson(request.Reply); });
  return reply;
}
bool IsSuccess(const HttpRequest& request, const Value& reply) {
  if (reply["result"].ToInteger() == Success) return true;
  Log::Warning("the glucose cloud answers {} with result {}", request.Status, reply["result"].ToText());
  return false;
}

}  // namespace

Step RightestApi::RefreshToken(StepOwner&, Text id, Text refreshToken, Action<Text> onToken) {
  auto request = To(Http::Get(Cloud("/external/v1/refreshToken?grant_type=refresh_token&id=" + EscapeUrl(id) +
                                    "&refreshToken=" + EscapeUrl(refreshToken))));
  request->SetHeader("Content-Type", "application/x-www-form-urlencoded");
  co_await request->Send();
  onToken(ReplyOf(*request)["accessToken"].ToText());
}

Step RightestApi::GetCgmData(StepOwner&, Text token, Text start, Text end, Action<Value> onSession, Failed onFailed) {
  auto request =
      To(Http::Get(Cloud("/WIM/v1/cgm-data?start_date=" + EscapeUrl(start) + "&end_date=" + EscapeUrl(end))), token);
  co_await request->Send();
  const Value reply = ReplyOf(*request);
  if (!IsSuccess(*request, reply))
    onFailed(request->Status);
  else if (reply["data"].Size() == 0)
    Log::Info("No data item found.");
  else
    onSession(reply["data"].At(0));
}

Step RightestApi::UpdateDevice(StepOwner&, Text token, Value info, Action<int> onAnswer) {
  const std::string address = Cloud("/WIM/v1/device/info"), report = ToJson(info);
  Log::Info("{}\n{}", address, report);
  auto request = To(Http::Post(address, report, "application/json"), token);
  co_await request->Send();
  onAnswer(request->Status);
}

Step RightestApi::GetPresignedData(StepOwner&, Text token, Text file, Action<Text, Value> onPlace, Failed onFailed) {
  auto request = To(Http::Get(Cloud("/WIM/v1/presigned-url?type=1&file_name=" + EscapeUrl(file))), token);
  co_await request->Send();
  const Value reply = ReplyOf(*request);
  if (!IsSuccess(*request, reply)) {
    onFailed(request->Status);
    co_return;
  }
  const Value place = reply["data"].At(0)["presignedUrlData"];
  onPlace(place["url"].ToText(), place["fields"]);
}

/// The cloud may spell a field's name in its own way, XAmzDate for x-amz-date; where the file goes it's fixed.
static std::string FieldOf(const Value& form, std::string_view name) {
  auto plain = [](std::string_view text) { return ToLower(Replace(std::string(text), "-", "")); };
  for (auto& [key, value] : form.Members())
    if (plain(key) == plain(name)) return value.ToText();
  return "";
}

Step RightestApi::UploadFitFile(StepOwner&, Text address, Value form, Bytes fit, Action<int> onAnswer) {
  std::vector<HttpPart> parts;
  // The form is signed: all of it goes back, and the file comes last.
  for (const char* name : {"key", "x-amz-algorithm", "x-amz-credential", "x-amz-date", "x-amz-security-token", "policy",
                           "x-amz-signature"})
    parts.push_back({.Name = name, .Content = FieldOf(form, name)});
  parts.push_back({.Name = "file", .Content = std::string(AsText(fit)), .FileName = "ride.fit"});
  auto request = Http::PostParts(address, std::move(parts));
  request->TimeOut = 60;
  co_await request->Send();
  Log::Info("上傳fit檔回覆 code = {}", request->Status);
  onAnswer(request->Status);
}

}  // namespace vorlix
