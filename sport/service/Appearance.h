// How a member looks: figure, outfit and bike.
#pragma once
#include "engine/reflect/Description.h"

namespace vorlix {

enum class GenderType { Male, Female, Other, None };

/// Outfit and bike of the avatar, by item ids of the equipment catalogue.
struct MemberAppearance {
  int HelmetId = 0;
  int CostumeId = 0;
  int HeadbandId = 0;
  int MaskId = 0;
  int GogglesId = 0;
  int JerseyId = 0;
  int ShortsId = 0;
  int GlovesId = 0;
  int SocksId = 0;
  int ShoesId = 0;
  int BeardId = 0;
  int HairId = 0;
  int SkinId = 0;
  int BikeId = 0;
  int FrameId = 0;
  int WheelsetId = 0;
  int ChainId = 0;
  int BartapeId = 0;
  int SaddleId = 0;
  DateTime UpdateTime;

  /// The item of an avatar part by its type code (7 helmet … 55 saddle); -1 for a code without one.
  int GetPartID(int typeCode) const;
  static void Describe(Description<MemberAppearance>& type);
};

/// The answer of the friend-avatar request.
struct FriendAvatar {
  int AvatarRace = 0;
  int AvatarGender = 0;
  int AvatarMorph = 0;
  MemberAppearance AvatarWear;
  static void Describe(Description<FriendAvatar>& type);
};

}  // namespace vorlix
