// Somebody on foot, dressed from the catalogue.
#pragma once
#include "app/avatar/DressBikeRider.h"

namespace vorlix {

/// A runner, who has everything to wear on and keeps what the outfit names.
class DressRunner : public Component {
 public:
  bool m_isHightMesh = false;
  int m_gender = 1, m_race = 1;

  void OnCreated() override;
  void Init() {}
  void SetUserData(int gender, int race, bool isHigh);
  void ChangeAvater(int slot, int id);
  /// How the children for a slot begin; "" when a runner can't take it off.
  static std::string GetMeshHeadText(int slot);
  static MaterialPtr GetNewMaterial(const EqPartData& part, bool isHigh);
  static Colour GenHueColor(std::string_view hue) { return DressBikeRider::GenHueColor(hue); }

  static void Describe(Description<DressRunner>& type);

 private:
  void Paint(const std::string& child, const std::string& material, const std::string& hue);
};

}  // namespace vorlix
