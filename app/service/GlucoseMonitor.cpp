/*
 * Collects the glucose readings of a ride from the maker's cloud, which it reaches through the
 * service. SetUserData has to come first: without an ID, StartMonitoring and UploadFitFile do
 * nothing. The loop then asks at a fixed interval, and each answer passes through Ask, which
 * renews an ended token, GetCgmData, which checks it, and SyneNewData, which stores it. SetClose
 * stops the loop and empties the state for the next ride.
 */
#include "app/service/GlucoseMonitor.h"

#include "app/core/MemberInfo.h"
#include "app/service/VorlixDomain.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Json.h"

namespace vorlix {
namespace {

// The envelope's code and the maker's own result are separate: GetCgmData needs 200 in the first
// and 1001 in the second.
constexpr int Success = 200, TokenEnded = 401, MakersSuccess = 1001;

std::string Path(std::string_view what) {
  return VorlixDomain::Instance()->Address(Server::Game) + "/bionime/" + std::string(what) + "/";
}

/// Objects come with names in either case, and some as text.
Value Parsed(const Value& data) { return data.GetKind() == Value::Kind::Text ? FromJson(data.ToText()) : data; }

}  // namespace

void GlucoseMonitor::SetUserData(std::string id, std::string token, std::string refreshToken) {
  m_bionimeID = std::move(id);
  m_nowToken = std::move(token);
  m_reToken = std::move(refreshToken);
}

void GlucoseMonitor::SetUserData() {
  const SNSOAuth account = MemberInfo::GetSnsInfo(SocialProvider::BIONIME);
  std::string id = account.ID;
  if (id.starts_with(IdPrefix)) id.erase(0, IdPrefix.size());
  SetUserData(id, account.AccessToken, account.RefreshToken);
}

// ---- The maker's cloud

/// An ended token is renewed once. This isn't the member's sign-in: whatever is answered here doesn't end that.
Step GlucoseMonitor::Ask(MakeRequest make, Answered onAnswer) {
  // At most two rounds: a second 401 is handed to onAnswer instead of renewing for ever.
  for (bool isRenewed = false;; isRenewed = true) {
    auto request = make();
    VorlixDomain::Identify(*request);
    request->SetHeader("bionime_token", "Bearer " + m_nowToken);
    request->TimeOut = 10;
    co_await request->Send();
    Value envelope;
    if (request->Status) Guard("glucose", [&] { envelope = FromJson(request->Reply); });
    // Without a code in the envelope the HTTP status counts, so a bare 401 also leads to a
    // renewal.
    const int code = int(envelope["response_code"].ToInteger(request->Status));
    if (code != TokenEnded || isRenewed) {
      onAnswer(code, envelope["response_data"]);
      co_return;
    }
    co_await RefreshToken();
  }
}

Step GlucoseMonitor::RefreshToken() {
  auto renewal = Http::PostForm(Path("token"), {{"client_id", m_bionimeID}, {"refresh_token", m_reToken}});
  VorlixDomain::Identify(*renewal);
  renewal->TimeOut = 10;
  co_await renewal->Send();
  // Cleared first, so a failed renewal leaves no old token behind; the second round of Ask then
  // runs with an empty one.
  m_nowToken.clear();
  Guard("glucose", [&] {
    const Value answer = FromJson(renewal->Reply);
    if (answer["response_code"].ToInteger() == Success)
      m_nowToken = Parsed(answer["response_data"])["accessToken"].ToText();
  });
}

void GlucoseMonitor::UpdateDevice(int status) {
  // Built once, outside the request, so a repeat after a renewal reports the same start time.
  const std::string state = ToJson(Value::Object(
      {{"type", 1}, {"status", status}, {"intensity", 0}, {"startTime", Format(Clock::UtcNow(), "yyyyMMddHHmmss")}}));
  Ask([state] { return Http::Put(Path("device"), state, "application/json"); }, {});
}

// ---- During sport

void GlucoseMonitor::StartMonitoring() {
  if (m_bionimeID.empty()) return;
  StartSport();
  // Ends the loop of an earlier start, so that two don't ask side by side.
  m_reading.Stop();
  m_reading = Read();
}

Step GlucoseMonitor::Read() {
  // The wait sits in the loop's last part, so the first request goes out at once.
  for (;; co_await Seconds(MEASURE_INTERVAL)) UpdateGlucoseValue();
}

void GlucoseMonitor::UpdateGlucoseValue() {
  // Kept so that SetClose can stop a request under way. An error doesn't end the loop; a later
  // good answer sets m_isUsed again.
  m_answer = GetCgmData({this, &GlucoseMonitor::SyneNewData}, {this, [this](int) { m_isUsed = false; }});
}

Step GlucoseMonitor::GetCgmData(Action<const Value&> onSession, Action<int> onError) {
  const Answered take = [onSession, onError](int code, const Value& data) {
    const Value answer = code == Success ? Parsed(data) : Value();
    // onError may get 200: that's a good envelope whose result isn't 1001.
    if (answer["result"].ToInteger() != MakersSuccess) {
      Log::Warning("Result is not 1001 code = {}", code);
      return onError(code);
    }
    // Only the first session is used. An empty list calls neither callback, so m_isUsed stays as
    // it was.
    answer["data"].Size() == 0 ? Log::Info("No data item found.") : onSession(answer["data"].At(0));
  };
  return Ask([] { return Http::Get(Path("cgm")); }, take);
}

// The first name that matches in any case wins. A missing one gives the static empty value, as a
// reference needs something to refer to.
static const Value& Member(const Value& object, std::string_view name) {
  for (auto& [key, value] : object.Members())
    if (ToLower(key) == ToLower(name)) return value;
  static const Value none;
  return none;
}

void GlucoseMonitor::SyneNewData(const Value& session) {
  for (auto& reading : Member(session, "MeasureData").Items()) {
    const int index = int(Member(reading, "Index").ToInteger());
    const int value = int(Member(reading, "CgmGlucoseValue").ToInteger());
    // An answer may repeat older readings: with m_nowIndex at 5, readings 4, 5 and 6 all go to the
    // results, but only 6 becomes the current value.
    if (index > m_nowIndex) m_nowIndex = index, m_GlucoseValue = value;
    SetGlucoseMeasure(index, value);
  }
  m_isUsed = true;
}

void GlucoseMonitor::SetGlucoseMeasure(int index, int value) {
  auto known = std::ranges::find(m_results, index, &std::pair<int, int>::first);
  if (known == m_results.end())
    m_results.emplace_back(index, value);
  else
    known->second = value;
}

std::vector<int> GlucoseMonitor::GetMeasureResults() const {
  // The values come in the order in which their indexes were first seen, not sorted.
  std::vector<int> values;
  for (auto& [index, value] : m_results) values.push_back(value);
  return values;
}

void GlucoseMonitor::SetClose() {
  // What's still to come belongs to this ride. Its file goes on to the maker.
  m_reading.Stop();
  m_answer.Stop();
  m_isUsed = false;
  // A leftover index would make the next ride's lower ones look old.
  m_nowIndex = m_GlucoseValue = 0;
  m_results.clear();
  StopSport();
}

void GlucoseMonitor::UploadFitFile(std::string fileName, Bytes fit) {
  if (m_bionimeID.empty()) return;
  // The lambda keeps its own copy, since a renewal makes the request a second time.
  const std::string content(AsText(fit));
  Ask(
      [fileName, content] {
        return Http::PostParts(Path("fitfile"), {{.Name = "filename", .Content = fileName},
                                                 {.Name = "file", .Content = content, .FileName = fileName}});
      },
      {});
}

void GlucoseMonitor::Describe(Description<GlucoseMonitor>& type) {
  using T = GlucoseMonitor;
  // Scripts can start, close and read; SetUserData and UploadFitFile aren't offered to them.
  type.Offers<&T::StartMonitoring, &T::SetClose, &T::IsUsed, &T::GetGlucoseValue, &T::GetBionimeID,
              &T::GetMeasureResults>()
      .Operation(
          "Instance", +[] { return Ref<GlucoseMonitor>(Instance()); });
}
static const Registered<GlucoseMonitor> registered;

}  // namespace vorlix
