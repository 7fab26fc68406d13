#include "sport/service/Routes.h"

namespace vorlix {

void RouteSegmentV2::Describe(Description<RouteSegmentV2>& type) {
  type.Field("route_segment_id", &RouteSegmentV2::ID)
      .Field("route_id", &RouteSegmentV2::RouteID)
      .Field("route_segment_index", &RouteSegmentV2::Index)
      .Field("route_segment_from_start", &RouteSegmentV2::FromStartDistance)
      .Field("route_segment_to_next", &RouteSegmentV2::ToNextDistance)
      .Field("route_segment_elevation", &RouteSegmentV2::Elevation)
      .Field("route_segment_is_entry_point", &RouteSegmentV2::IsEntryPoint)
      .Field("route_segment_point", &RouteSegmentV2::Point);
}

void RouteDownloadInfo::Describe(Description<RouteDownloadInfo>& type) {
  type.Offers<&RouteDownloadInfo::RootPath, &RouteDownloadInfo::RecordFile>();
}

void RouteResource::Describe(Description<RouteResource>& type) {
  type.Field("resource_id", &RouteResource::ID)
      .Field("route_id", &RouteResource::Route)
      .Field("resource_platform", &RouteResource::Platform)
      .Field("resource_branch", &RouteResource::Branch)
      .Field("resource_offset", &RouteResource::Offset)
      .Field("resource_dns", &RouteResource::DNS)
      .Field("resource_url", &RouteResource::URLList);
}

void VideoResource::Describe(Description<VideoResource>& type) {
  type.Field("video_id", &VideoResource::ID)
      .Field("route_id", &VideoResource::Route)
      .Field("video_platform", &VideoResource::Platform)
      .Field("video_branch", &VideoResource::Branch)
      .Field("video_offset", &VideoResource::Offset)
      .Field("video_dns", &VideoResource::DNS)
      .Field("video_url", &VideoResource::Video_URL)
      .Field("video_res_url", &VideoResource::URLList);
}

void RouteV2::Describe(Description<RouteV2>& type) {
  type.Field("route_id", &RouteV2::ID)
      .Field("route_index", &RouteV2::Index)
      .Field("route_location", &RouteV2::Location)
      .Field("route_country", &RouteV2::Country)
      .Field("route_avgSlope", &RouteV2::AvgSlope)
      .Field("route_distance", &RouteV2::Distance)
      .Field("route_elevationGain", &RouteV2::ElevationGain)
      .Field("route_minElevation", &RouteV2::ElevationMin)
      .Field("route_maxElevation", &RouteV2::ElevationMax)
      .Field("route_difficulty", &RouteV2::Difficulty)
      .Field("route_level", &RouteV2::Level)
      .Field("route_avgPositiveGrade", &RouteV2::AvgPositiveSlope)
      .Field("route_climbDistance", &RouteV2::ClimbDistance)
      .Field("route_slopeDistribution", &RouteV2::SlopeDistribution)
      .Field("route_isShowGradeLine", &RouteV2::IsShowSlopeLine)
      .Field("route_warmupDurationBasic", &RouteV2::WarmupTimeBasic)
      .Field("route_warmupDurationRecommand", &RouteV2::WarmupTimeRecommand)
      .Field("route_sort", &RouteV2::Sort)
      .Field("route_status", &RouteV2::Status)
      .Field("route_loop", &RouteV2::IsLoop)
      .Field("route_sponsor", &RouteV2::Sponsor)
      .Field("route_mode", &RouteV2::Mode)
      .Field("route_display", &RouteV2::Display)
      .Field("route_segments", &RouteV2::SegmentInfos)
      .Field("route_create_time", &RouteV2::CreateTime)
      .Field("route_update_time", &RouteV2::UpdateTime)
      .Field("route_isDefault", &RouteV2::IsDefault)
      .Field("route_resource", &RouteV2::Resource)
      .Field("video_resource", &RouteV2::Video);
}

void ScheduledEvent::Describe(Description<ScheduledEvent>& type) {
  type.Field("event_id", &ScheduledEvent::ID)
      .Field("event_section", &ScheduledEvent::Section)
      .Field("event_sponsor", &ScheduledEvent::Sponsor)
      .Field("event_ispush", &ScheduledEvent::IsPush)
      .Field("event_route_id", &ScheduledEvent::Route)
      .Field("event_start_segment", &ScheduledEvent::StartSegment)
      .Field("event_end_segment", &ScheduledEvent::EndSegment)
      .Field("event_loop_count", &ScheduledEvent::TotalLap)
      .Field("event_start_time", &ScheduledEvent::StartTime)
      .Field("event_end_time", &ScheduledEvent::EndTime)
      .Field("event_img_cover", &ScheduledEvent::CoverURL)
      .Field("event_img_tv", &ScheduledEvent::TVURL)
      .Field("event_reward", &ScheduledEvent::Reward)
      .Field("event_note", &ScheduledEvent::Note);
}

void ScheduledEventAccess::Describe(Description<ScheduledEventAccess>& type) { type.Base<ScheduledEvent>(); }

void ScheduledEventRank::Describe(Description<ScheduledEventRank>& type) {
  type.Base<ScheduledEvent>()
      .Field("event_isvalid", &ScheduledEventRank::IsValid)
      .Field("event_rank", &ScheduledEventRank::Rank);
}

void RouteResponse::Describe(Description<RouteResponse>& type) {
  type.Field("route_detail_info", &RouteResponse::Route)
      .Field("route_is_event_in_progress", &RouteResponse::IsEventInProgress)
      .Field("route_event", &RouteResponse::Event);
}

void Competition::Describe(Description<Competition>& type) {
  type.Field("competition_id", &Competition::ID)
      .Field("competition_index", &Competition::Index)
      .Field("competition_section", &Competition::Section)
      .Field("competition_sponsor", &Competition::Sponsor)
      .Field("competition_group", &Competition::Group)
      .Field("league_id", &Competition::League)
      .Field("competition_type", &Competition::Type)
      .Field("wind_draft", &Competition::Draft)
      .Field("speed_input", &Competition::SpeedInput)
      .Field("trainer_control", &Competition::Control)
      .Field("competition_close_type", &Competition::CloseType)
      .Field("competition_close_duration", &Competition::CloseDuration)
      .Field("competition_route_id", &Competition::Route)
      .Field("competition_start_segment", &Competition::StartSegment)
      .Field("competition_end_segment", &Competition::EndSegment)
      .Field("competition_loop_count", &Competition::TotalLap)
      .Field("competition_join_time", &Competition::JoinTime)
      .Field("competition_join_last_time", &Competition::JoinLastTime)
      .Field("competition_start_time", &Competition::StartTime)
      .Field("competition_close_time", &Competition::CloseTime)
      .Field("competition_img_cover", &Competition::CoverURL)
      .Field("competition_img_tv", &Competition::TVURL)
      .Field("competition_reward", &Competition::Reward)
      .Field("competition_result_url", &Competition::ResultURL);
}

void CompetitionWithAccess::Describe(Description<CompetitionWithAccess>& type) { type.Base<Competition>(); }

void CompetitionWithIsParticipate::Describe(Description<CompetitionWithIsParticipate>& type) {
  type.Base<Competition>().Field("competition_isparticipate", &CompetitionWithIsParticipate::IsParticipate);
}

std::vector<RouteSegmentV2> RouteV2::GetEntrySegments() const {
  std::vector<RouteSegmentV2> entries;
  if (SegmentInfos.size() < (IsLoop ? 2u : 3u)) return entries;
  for (auto& segment : SegmentInfos)
    if (segment.IsEntryPoint) entries.push_back(segment);
  return entries;
}

std::optional<RouteSegmentV2> RouteV2::GetEntrySegment(int index) const {
  auto entries = GetEntrySegments();
  if (index < 0 || size_t(index) >= entries.size()) return {};
  return entries[size_t(index)];
}

RouteSegmentV2 RouteV2::GetFirstPoint() const { return SegmentInfos.empty() ? RouteSegmentV2() : SegmentInfos.front(); }
RouteSegmentV2 RouteV2::GetLastPoint() const {
  return IsLoop || SegmentInfos.empty() ? GetFirstPoint() : SegmentInfos.back();
}

float RouteV2::GetRideDistance(int start, int end, int laps) const {
  const auto from = GetEntrySegment(start), to = GetEntrySegment(end);
  const float first = from ? from->FromStartDistance : 0;
  if (!IsLoop) return (to ? to->FromStartDistance : Distance) - first;
  if (!to) return float(std::max(laps, 1)) * Distance;
  return to->FromStartDistance - first + float(end < start ? laps + 1 : laps) * Distance;
}

RouteSegmentV2 RouteV2::GetRouteFinalPoint() const {
  auto point = GetLastPoint();
  if (IsLoop) point.FromStartDistance = Distance, point.ToNextDistance = 0;
  return point;
}

static DateTime TimeOf(const std::string& text) { return ParseDate(text).value_or(DateTime()); }
DateTime Competition::GetJoinTime() const { return TimeOf(JoinTime); }
DateTime Competition::GetJoinLastTime() const { return TimeOf(JoinLastTime); }
DateTime Competition::GetStartTime() const { return TimeOf(StartTime); }
DateTime Competition::GetCloseTime() const { return TimeOf(CloseTime); }

/// The service fills empty times with 1900-01-01.
static bool IsTime(DateTime time) { return time > DateTime::Of(1900, 1, 1); }
bool Competition::IsJoinTimeValid() const { return IsTime(GetJoinTime()); }
bool Competition::IsJoinLastTimeValid() const { return IsTime(GetJoinLastTime()); }
bool Competition::IsStartTimeValid() const { return IsTime(GetStartTime()); }
bool Competition::IsCloseTimeValid() const { return IsTime(GetCloseTime()); }

static const Registered<RouteSegmentV2, RouteDownloadInfo, RouteResource, VideoResource, RouteV2, ScheduledEvent,
                        ScheduledEventAccess, ScheduledEventRank, RouteResponse, Competition, CompetitionWithAccess,
                        CompetitionWithIsParticipate>
    registered;

}  // namespace vorlix
