// The vocabulary of dressing: numbered part slots, sliders for proportions, and the bones that are found by name. A
// value's own name is what the objects of models are called.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace vorlix {

struct GameEM {
  enum class EM_RolePart : int32_t {
    head = 1,
    arm,
    leg,
    palm,
    foot,
    helmet = 7,
    costume,
    headband,
    mask,
    goggles,
    jersey,
    shorts,
    gloves,
    socks,
    shoes,
    accessory,
    beard,
    hair,
    hair_color,
    pet,
    cosplay,
    waistband,
    skin = 25,
    RoleEnd,
    bike = 50,
    frame,
    wheel,
    chain,
    bartape,
    saddle,
    lights,
    BikeEnd,
    animation = 99,
    len,
    ankles = 102,
    // Components of a bicycle. Nobody wears them: an item of frame … lights brings several.
    dummy_wheel_front = 502,
    dummy_wheel_back,
    dummy_stem,
    dummy_brakeL,
    dummy_brakeR,
    mesh_bike_frame,
    mesh_bike_sadle,
    dummy_crank,
    mesh_bike_forks,
    mesh_bike_handlebars,
    mesh_bike_chain,
    target_point
  };
  /// Sliders from 0 to 100.
  enum class EM_Deformer : int32_t {
    BodyHeight = 1,
    UpLegHeight,
    LowLegHeight,
    HandHeight,
    Spine,
    Shoulder,
    UpHandBoneWidth,
    LowHandBoneWidth,
    UpLegBoneWidth,
    LowLegBoneWidth,
    Chest,
    Hand,
    Waist,
    Trapezius,
    Buttocks,
    LegWidth,
    Head
  };
  /// Bones that make a limb thicker.
  enum class EM_DeformerBone : int32_t {
    LThigh_fat = 1,
    RThigh_fat,
    RCalf_fat,
    LCalf_fat,
    LUpperArm_fat,
    RUpperArm_fat,
    LForearm_fat,
    RForearm_fat
  };
  /// Where hands, feet and hips belong on a bicycle.
  enum class EM_BikeIK : int32_t {
    LeftHandle = 1,
    RightHandle,
    LeftFootBoard,
    RightFootBoard,
    Seat,
    LeftHandle2,
    RightHandle2,
    LeftFootBoard2,
    RightFootBoard2,
    bike,
    dummy_all
  };
  // Of the avatar editor alone.
  enum class EM_EnumType : int32_t { Gender = 1, Size, Race, Menu };
  enum class EM_DressType : int32_t { Avatar, Color, Pet };
  enum class EM_EditorSecene : int32_t { LoadLight, LoadScene };

  /// The order in which sliders are stored and applied.
  static const std::vector<EM_Deformer>& Sliders();
};
std::vector<EnumName> NamesOf(GameEM::EM_RolePart);

/// What an object of that slot is called; "" for a number without a slot.
std::string NameOfSlot(int slot);

enum class BlendMode : int32_t {
  Opaque,
  Cutout,
  Fade,
  Transparent,
  Opaque_ColorMask,
  Transparent_ColorMask,
  Skin,
  Skin_CameraFade
};

/// For whoever writes materials: the shader of a blend mode.
class AvatarShaderBlendMode : public Component {
 public:
  static std::string GetShaderName(BlendMode mode);
  static void Describe(Description<AvatarShaderBlendMode>& type);
};

/// One rule of how a bicycle is painted anew.
struct ColorReplacement {
  enum class MaterialType : int32_t { FrameOpaque, FrameCutout, WheelsetOpaque, WheelsetCutout, Opaque, Cutout };
  enum class MaskChannelType : int32_t { R, G, B };
  std::string part;
  MaterialType material{};
  MaskChannelType maskChannel{};
  int maskImageIndex = 0;
  Colour color;
  static void Describe(Description<ColorReplacement>& type);
};

/// A settings file that an item of the bike catalogue names.
struct BikeColorSettings {
  std::vector<ColorReplacement> colorReplacements;
  static void Describe(Description<BikeColorSettings>& type);
};

}  // namespace vorlix
