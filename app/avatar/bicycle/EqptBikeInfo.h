// A catalogue of bicycles and their parts by words instead of numbers, with the items that shops show of it.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "app/avatar/files/GameEM.h"
#include "app/core/resources/Catalogues.h"
#include "sport/service/Appearance.h"

namespace vorlix {

/// Something to wear or ride, as a shop describes it.
struct EquipmentBase {
  enum class EquipmentLevel {
    Basic,
    Premier,
    Professional,
    Super,
    Legendary,
    Special_christmas,
    Special_halloween,
    Special_valentine,
    Special_cooperation
  };
  enum class PriceType { free, pay, reward };
  using EquipmentType = vorlix::EquipmentType;
  enum class EquipmentUseGender { Male, Female, Neutral };

  std::string EquipmentID, EquipmentName, EquipmentIconPath, EquipmentDescription, UnlockCondition;
  std::string AssetBundleModelName, AssetBundleTextureName_d, AssetBundleTextureName_n;
  std::vector<std::string> EquipmentColor;
  EquipmentLevel Level{};
  EquipmentType Type{};
  EquipmentUseGender EquipmentGender{};
  bool isCashCoin = false, isLock = false;
  int EquipmentPrice = 0;

  /// An outfit in which nothing is chosen.
  static MemberAppearance GetDefaultData() { return {}; }
};

// ---- As the text has them

struct BasePartJson {
  std::string eqpt_id, eqpt_icon, eqpt_price;
  int equipment_id = 0;
  EquipmentBase::PriceType PriceType() const;
  static void Describe(Description<BasePartJson>& type);
};
struct BikePartJson : BasePartJson {
  std::string eqpt_part_frame, eqpt_part_wheelset, eqpt_part_barTape, eqpt_part_chain, eqpt_part_saddle;
  static void Describe(Description<BikePartJson>& type);
};
struct PartParamJson {
  float weight = 0, fraction = 0;  // kilograms; a wheel's share
  static void Describe(Description<PartParamJson>& type);
};
/// Frames and wheels have models of their own, the other parts only colours.
struct ColouredPartJson : BasePartJson {
  std::string eqpt_color_settings, eqpt_model, eqpt_material, eqpt_material_cutout;
  PartParamJson eqpt_parameters;
  static void Describe(Description<ColouredPartJson>& type);
};
struct BikeGroupJson {
  std::map<std::string, BikePartJson> bikes;
  std::map<std::string, ColouredPartJson> frames, wheelsets, chains, barTapes, saddles;
  static void Describe(Description<BikeGroupJson>& type);
};

// ---- As items

struct BikeObject {
  std::string ID, Icon;
  EquipmentBase::PriceType PriceType{};
  EquipmentBase::EquipmentType EquipmentType = EquipmentBase::EquipmentType::Null;
  std::shared_ptr<BikeColorSettings> ColorSettings;
  virtual ~BikeObject() = default;
  void SetBikeObject(const BasePartJson& part);
};
struct Bike : BikeObject {
  std::string eqpt_part_frame, eqpt_part_wheelset, eqpt_part_barTape, eqpt_part_chain, eqpt_part_saddle;
  void SetBikeObject(const BikePartJson& bike);
};
/// One part of a bicycle; the type says which.
struct BikePart : BikeObject {
  std::string eqpt_model, eqpt_material, eqpt_material_cutout;
  float weight = 0, fraction = 0;
  explicit BikePart(EquipmentBase::EquipmentType type) { EquipmentType = type; }
  void SetBikeObject(const ColouredPartJson& part);
};

class EqptBikeInfo {
 public:
  static constexpr const char* DEFAULT_BIKE_ID = "bc_vorlix_202106_frame_001";
  BikeGroupJson m_datas;
  std::map<std::string, std::shared_ptr<BikeObject>> m_bikeObjects;

  static EqptBikeInfo& Data();
  void LoadDataFromText(std::string_view text);
  std::shared_ptr<BikeObject> GetData(const std::string& id) const;
  /// The word of a bicycle's number; "" for none.
  std::string GetBikeDefine(int id) const;
  std::map<std::string, std::shared_ptr<BikeObject>>& GetBikePartList() { return m_bikeObjects; }
  std::vector<BikePartJson> GetBikePartData() const;
  // The numbers of a bicycle's parts; -1 for what isn't there.
  int GetFrameID(int id) const;
  int GetWeelsetID(int id) const;
  int GetChainID(int id) const;
  int GetBarTapesID(int id) const;
  int GetSaddleID(int id) const;
  float GetBikeWeight(int id) const;

 private:
  using Parts = std::map<std::string, ColouredPartJson>;
  const BikePartJson* FindBike(int id) const;
  int FindPart(int id, std::string BikePartJson::*key, const Parts& parts, const char* missing) const;
};

}  // namespace vorlix
