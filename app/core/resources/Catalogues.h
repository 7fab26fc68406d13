// Small tables that many pages look things up in: countries, devices, how trainers take grades, what can be worn, and
// the samples of a ride's chart. Each is filled from a config text, and filled anew replaces all it held.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/reflect/Description.h"

namespace vorlix {

// ---- Countries

class FlagManager : public Referable {
 public:
  struct FlagData {
    std::string ID;
    int Index = 0, Num = 0;    // place in the list; number
    std::string Tag, Display;  // what a search finds it by; the name to show
    static void Describe(Description<FlagData>& type);
  };
  static FlagManager& Instance();
  void Init(std::string_view text);
  // Countries are named in the rider's language; the table has their English names.
  /// The case of the id doesn't matter. None for an unknown one, which is logged.
  std::optional<FlagData> GetFlagByID(std::string_view id) const;
  /// All, or those that a search text finds.
  std::vector<FlagData> GetAllFlag(std::string_view search = "") const;
  static void Describe(Description<FlagManager>& type);

 private:
  std::vector<FlagData> m_flags;
};

// ---- Devices

struct DeviceData {
  std::string Model, Brand, ModelRes, ContactEmail, ManualUrl, TutorialUrl;
  static void Describe(Description<DeviceData>& type);
};

class DeviceInfo : public Referable {
 public:
  static DeviceInfo& Data();
  void LoadDataFromText(std::string_view text);
  std::optional<DeviceData> GetDeviceData(const std::string& modelId) const;
  static void Describe(Description<DeviceInfo>& type);

 private:
  std::unordered_map<std::string, DeviceData> m_devices;
};

/// What a trainer has to be told for a grade, from 25 % down to -25 %.
struct GradeData {
  int grade = 0;
  float calibration_grade = 0;
  static void Describe(Description<GradeData>& type);
};
struct TrainerData {
  std::vector<GradeData> grade_data;
  static void Describe(Description<TrainerData>& type);
};

class SlopeInfo : public Referable {
 public:
  static SlopeInfo& Data();
  std::vector<std::string> TrainerList;  // in the order of the text
  void LoadDataFromText(std::string_view text);
  bool GetTrainer(const std::string& id) const { return m_trainers.contains(id); }
  std::optional<TrainerData> GetTrainerData(const std::string& id) const;
  static void Describe(Description<SlopeInfo>& type);

 private:
  std::unordered_map<std::string, std::vector<GradeData>> m_trainers;
};

// ---- What can be worn

enum class EquipmentType {
  frame,
  wheelset,
  helmet,
  goggles,
  jersey,
  pants,
  gloves,
  socks,
  shoes,
  skin,
  hair,
  moustache,
  chain,
  barTape,
  saddle,
  bike,
  Null
};

struct EqptWearJson {
  enum class Price { free, pay, reward };
  std::string eqpt_id, eqpt_icon, eqpt_price, eqpt_type;
  bool eqpt_gender = false;
  std::string eqpt_bone, eqpt_model, eqpt_material, eqpt_texture_diff, eqpt_texture_normal, eqpt_texture_emission,
      eqpt_texture_metallic, eqpt_texture_color, eqpt_texture_roughness;
  int equipment_id = 0;

  EquipmentType EquipType() const;  // Null for an unknown word, which is logged
  Price PriceType() const;          // free for an unknown word, which is logged
  static void Describe(Description<EqptWearJson>& type);
};

class EqptArtInfo : public Referable {
 public:
  static EqptArtInfo& Data();
  /// Raises std::runtime_error at the second record of an id; those before it stay.
  void LoadDataFromText(std::string_view text);
  std::vector<EqptWearJson> GetTypeList(EquipmentType type) const;
  std::optional<EqptWearJson> GetEqptData(int id) const;
  static void Describe(Description<EqptArtInfo>& type);

 private:
  std::vector<EqptWearJson> m_records;
};

// ---- Charts of a ride

/// Samples travel as two characters each, a number in base 40.
struct RideResultDataInfo {
  static constexpr int c_sample_count = 600;
  static std::vector<float> ChangeDataListFormate(std::string_view text);
  /// Points from 0 to 1, at most 600 of them.
  static std::vector<Vec2> DataToVector(const std::vector<float>& values, float max, float min);
  static std::vector<Vec2> RawDataToChart(std::string_view text, float max, float min) {
    return DataToVector(ChangeDataListFormate(text), max, min);
  }
  static void Describe(Description<RideResultDataInfo>& type);
};

}  // namespace vorlix
