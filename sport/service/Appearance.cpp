#include "sport/service/Appearance.h"

namespace vorlix {

void MemberAppearance::Describe(Description<MemberAppearance>& type) {
  type.Field("part_helmet_id", &MemberAppearance::HelmetId)
      .Field("part_costume_id", &MemberAppearance::CostumeId)
      .Field("part_headband_id", &MemberAppearance::HeadbandId)
      .Field("part_mask_id", &MemberAppearance::MaskId)
      .Field("part_goggles_id", &MemberAppearance::GogglesId)
      .Field("part_jersey_id", &MemberAppearance::JerseyId)
      .Field("part_shorts_id", &MemberAppearance::ShortsId)
      .Field("part_gloves_id", &MemberAppearance::GlovesId)
      .Field("part_socks_id", &MemberAppearance::SocksId)
      .Field("part_shoes_id", &MemberAppearance::ShoesId)
      .Field("part_beard_id", &MemberAppearance::BeardId)
      .Field("part_hair_id", &MemberAppearance::HairId)
      .Field("part_skin_id", &MemberAppearance::SkinId)
      .Field("part_bike_id", &MemberAppearance::BikeId)
      .Field("part_frame_id", &MemberAppearance::FrameId)
      .Field("part_wheelset_id", &MemberAppearance::WheelsetId)
      .Field("part_chain_id", &MemberAppearance::ChainId)
      .Field("part_barTape_id", &MemberAppearance::BartapeId)
      .Field("part_saddle_id", &MemberAppearance::SaddleId)
      .Field("member_appearance_update_time", &MemberAppearance::UpdateTime);
}

void FriendAvatar::Describe(Description<FriendAvatar>& type) {
  type.Field("avatar_race", &FriendAvatar::AvatarRace)
      .Field("avatar_gender", &FriendAvatar::AvatarGender)
      .Field("avatar_morph", &FriendAvatar::AvatarMorph)
      .Field("avatar_wear", &FriendAvatar::AvatarWear);
}

int MemberAppearance::GetPartID(int typeCode) const {
  switch (typeCode) {
    case 7:
      return HelmetId;
    case 8:
      return CostumeId;
    case 9:
      return HeadbandId;
    case 10:
      return MaskId;
    case 11:
      return GogglesId;
    case 12:
      return JerseyId;
    case 13:
      return ShortsId;
    case 14:
      return GlovesId;
    case 15:
      return SocksId;
    case 16:
      return ShoesId;
    case 18:
      return BeardId;
    case 19:
      return HairId;
    case 25:
      return SkinId;
    case 50:
      return BikeId;
    case 51:
      return FrameId;
    case 52:
      return WheelsetId;
    case 53:
      return ChainId;
    case 54:
      return BartapeId;
    case 55:
      return SaddleId;
    default:
      return -1;
  }
}

static const Registered<MemberAppearance, FriendAvatar> registered;

}  // namespace vorlix
