#include "app/core/helpers/Utility.h"

#include "app/core/language/LanguageManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "sport/roads/ErSmoothRoad.h"

namespace vorlix {

std::string Utility::ForceToOneLine(std::string_view text) {
  std::string line(text);
  std::erase_if(line, [](char c) { return c == '\n' || c == '\r' || c == '\t'; });
  return line;
}

std::string Utility::VorlixFormat(DateTime date, bool toLocal, bool withTime) {
  return Format(toLocal ? ToLocal(date) : date, withTime ? "yyyy/MM/dd HH:mm" : "yyyy/MM/dd");
}
std::string Utility::VorlixNoDateFormat(DateTime date, bool toLocal) {
  return Format(toLocal ? ToLocal(date) : date, "HH:mm");
}
std::string Utility::VorlixTotalTimeFormat(int seconds) {
  return FormatDuration(seconds, seconds < 3600 ? "mm:ss" : "hh:mm:ss");
}
std::string Utility::VorlixResultFormat(float seconds, int smaller) {
  const std::string text = FormatDuration(std::rint(double(seconds) * 1000) / 1000, "hh:mm:ss.ff");
  const size_t dot = text.size() - 2;
  return smaller ? fmt::format("{}<size={}>{}</size>", text.substr(0, dot), smaller, text.substr(dot)) : text;
}
std::string Utility::VorlixDistanceFormat(float value) { return Format(value, "#,##0"); }

bool Utility::IsDateFormat(std::string_view text) {
  Log::Info("IsDateFormat={}", text);
  auto date = ParseDate(text);
  return date && Format(*date, "yyyy-MM-dd") == text;
}

std::string Utility::GetResetHour() {
  int hour = (int(StandardUtcOffsetHours()) + 24) % 24;
  return hour < 12 ? fmt::format("{} AM", hour) : fmt::format("{} PM", hour == 12 ? 12 : hour - 12);
}

std::string Utility::GetTimeOffsetText() {
  const std::string text = LanguageManager::Instance().GetValue("RESET_MSG_RESET_AT");
  return "(" + Replace(text, "[RESET_TIME]", GetResetHour()) + ")";
}

float Utility::GetTimeSpeed(float kmh) { return Ratio(60.f, kmh) * 60; }

std::string Utility::GetTimeSpeedWord(float kmh) {
  int64_t pace = int64_t(GetTimeSpeed(kmh));
  return pace == 0 ? "0:00" : fmt::format("{}:{:02}", pace / 60, pace % 60);
}

int Utility::GetGradeIdx(float grade) { return grade < 0 ? 0 : grade < 5 ? 1 : grade < 10 ? 2 : grade < 15 ? 3 : 4; }

const std::array<Colour, 5>& Utility::GetGradeColors() {
  static constexpr std::array<Colour, 5> colours{{{0.223f, 0.58f, 0.96f, 1},
                                                  {0.039f, 0.756f, 0.34f, 1},
                                                  {0.956f, 0.83f, 0.0117f, 1},
                                                  {0.886f, 0.529f, 0.117f, 1},
                                                  {0.662f, 0.043f, 0.007f, 1}}};
  return colours;
}

Utility::RoadDatas Utility::GenGradeLineData(const ErSmoothRoad& road, int first, int last) {
  Log::Info("開始{},結束{}", first, last);
  std::vector<RoadData> points;
  for (int i = first; i <= last; ++i) points.push_back({road.GetELE(i), road.GetDistance(i)});
  return GenGradeLineData(std::move(points));
}

Utility::RoadDatas Utility::GenGradeLineData(std::vector<RoadData> points) {
  RoadDatas profile;
  if (points.empty()) return profile;
  const auto [low, high] = std::ranges::minmax(points, {}, &RoadData::Ele);
  const float lowest = low.Ele, highest = high.Ele;
  profile.Datas = std::move(points);
  // A flat road looks flat: the picture shows 50 m of height at least, and some ground below.
  float height = std::max(highest - lowest, 50.f);
  profile.MinEle = lowest - 0.2f * height;
  profile.EleRange = 1.2f * height;
  profile.MinDis = profile.Datas.front().Distance;
  profile.DisRange = profile.Datas.back().Distance - profile.MinDis;
  profile.StartEle = profile.Datas.front().Ele;
  profile.EndEle = profile.Datas.back().Ele;
  return profile;
}

std::vector<float> Utility::GetSampleEle(const RoadDatas& profile, int width) {
  std::vector<float> heights(size_t(std::max(width, 0)), profile.EndEle);
  auto& points = profile.Datas;
  size_t next = 0;
  for (int column = 0; column + 1 < width && !points.empty(); ++column) {
    float distance = profile.MinDis + profile.DisRange * float(column + 1) / float(width);
    while (next + 1 < points.size() && points[next].Distance < distance) ++next;
    auto &after = points[next], &before = points[next > 0 && after.Distance > distance ? next - 1 : next];
    float part = Ratio(distance - before.Distance, after.Distance - before.Distance);
    heights[size_t(column)] = Lerp(before.Ele, after.Ele, part);
  }
  return heights;
}

Step Utility::Invoke(StepOwner& owner, Action<> action, float delay) {
  return StartOn(owner, InvokeRoutine(std::move(action), delay));
}
Step Utility::InvokeRoutine(Action<> action, float delay) {
  co_await Seconds(delay);
  action();
}
Step Utility::InvokeEndOfFrame(StepOwner& owner, Action<> action) {
  return StartOn(owner, InvokeEndOfFrameRoutine(std::move(action)));
}
Step Utility::InvokeEndOfFrameRoutine(Action<> action) {
  co_await EndOfFrame();
  action();
}

int64_t Utility::UtcNowToUnixTimeSeconds() { return ToUnixTimeSeconds(Clock::UtcNow()); }

bool Utility::DeleteDirectory(const std::string& folder) { return Delete(folder); }

void Utility::RoadData::Describe(Description<RoadData>& type) { type.Offers<&RoadData::Ele, &RoadData::Distance>(); }
void Utility::RoadDatas::Describe(Description<RoadDatas>& type) {
  using T = RoadDatas;
  type.Offers<&T::Datas, &T::MinEle, &T::EleRange, &T::MinDis, &T::DisRange, &T::StartEle, &T::EndEle>();
}
void Utility::Describe(Description<Utility>& type) {
  type.Offers<&Utility::ForceToOneLine, &Utility::VorlixFormat, &Utility::VorlixNoDateFormat,
              &Utility::VorlixTotalTimeFormat, &Utility::VorlixDistanceFormat, &Utility::VorlixElavationGainFormat,
              &Utility::VorlixCaloriesFormat, &Utility::GetTimeOffsetText, &Utility::ToUnixTimeSeconds,
              &Utility::UtcNowToUnixTimeSeconds, &Utility::GetTimeSpeed, &Utility::GetTimeSpeedWord,
              &Utility::GetGradeIdx, &Utility::GetGradeColor, &Utility::GetHighLightColor, &Utility::GetDefaultColor,
              &Utility::Invoke, &Utility::InvokeEndOfFrame>();
}
static const Registered<Utility, Utility::RoadDatas> registered;

}  // namespace vorlix
