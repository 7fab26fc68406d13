#include "sport/service/Pacing.h"

namespace vorlix {

void AiTrainerRequest::Describe(Description<AiTrainerRequest>& type) {
  type.Field("member_gender", &AiTrainerRequest::RiderGender)
      .Field("member_weight", &AiTrainerRequest::RiderWeight)
      .Field("route_id", &AiTrainerRequest::RouteName)
      .Field("target_time", &AiTrainerRequest::TargetTime)
      .Field("bike_weight", &AiTrainerRequest::BikeWeight)
      .Field("wind_speed", &AiTrainerRequest::Wind)
      .Field("temperature", &AiTrainerRequest::Temp);
}

void AiTrainerSuggest::Describe(Description<AiTrainerSuggest>& type) {
  type.Field("suggestion_time", &AiTrainerSuggest::Times)
      .Field("suggestion_speed", &AiTrainerSuggest::Speeds)
      .Field("suggestion_power", &AiTrainerSuggest::Powers)
      .Field("grade", &AiTrainerSuggest::Grades)
      .Field("elevation", &AiTrainerSuggest::Eles);
}

void AdjustTrainerRequest::Describe(Description<AdjustTrainerRequest>& type) {
  type.Field("member_gender", &AdjustTrainerRequest::RiderGender)
      .Field("member_weight", &AdjustTrainerRequest::RiderWeight)
      .Field("route_id", &AdjustTrainerRequest::RouteName)
      .Field("target_time", &AdjustTrainerRequest::TargetTime)
      .Field("bike_weight", &AdjustTrainerRequest::BikeWeight)
      .Field("wind_speed", &AdjustTrainerRequest::Wind)
      .Field("temperature", &AdjustTrainerRequest::Temp)
      .Field("suggestion_time", &AdjustTrainerRequest::Times)
      .Field("suggestion_speed", &AdjustTrainerRequest::Speeds)
      .Field("suggestion_power", &AdjustTrainerRequest::Powers)
      .Field("grade", &AdjustTrainerRequest::Grades)
      .Field("elevation", &AdjustTrainerRequest::Eles)
      .Field("game_time", &AdjustTrainerRequest::GameTime)
      .Field("now_partition", &AdjustTrainerRequest::Segm);
}

void AiTrainerAdjust::Describe(Description<AiTrainerAdjust>& type) {
  type.Field("adjusted_time", &AiTrainerAdjust::Times)
      .Field("adjusted_speed", &AiTrainerAdjust::Speeds)
      .Field("adjusted_power", &AiTrainerAdjust::Powers);
}

void RoadPartitionRsp::Describe(Description<RoadPartitionRsp>& type) {
  type.Field("response_code", &RoadPartitionRsp::Code).Field("roadTypeSegments", &RoadPartitionRsp::Segments);
}
void RiderCategoryRequest::Describe(Description<RiderCategoryRequest>& type) {
  type.Field("Category6s", &RiderCategoryRequest::Cate6s)
      .Field("Category30s", &RiderCategoryRequest::Cate30s)
      .Field("Category4m", &RiderCategoryRequest::Cate4m);
}

void RouteTypeRequest::Describe(Description<RouteTypeRequest>& type) {
  type.Field("route_id", &RouteTypeRequest::ID)
      .Field("point_byte_rawdata", &RouteTypeRequest::Rawdata)
      .Field("start_point", &RouteTypeRequest::Start)
      .Field("end_point", &RouteTypeRequest::End);
}

void RoadTypeSegment::Describe(Description<RoadTypeSegment>& type) {
  type.Field("point", &RoadTypeSegment::Point)
      .Field("fromStartPointDistance", &RoadTypeSegment::Distance)
      .Field("toNextPointDistance", &RoadTypeSegment::Spacing)
      .Field("elevation", &RoadTypeSegment::Ele)
      .Field("Type", &RoadTypeSegment::Type);
}

static const Registered<RoadPartitionRsp, RiderCategoryRequest, RouteTypeRequest, RoadTypeSegment, AiTrainerRequest,
                        AiTrainerSuggest, AdjustTrainerRequest, AiTrainerAdjust>
    registered;

}  // namespace vorlix
