// What can be worn and ridden: rows with their variants, groups of bike parts, and presets of proportions. Each table
// is filled from a config text; filled anew it replaces all it held.
#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/reflect/Description.h"

namespace vorlix {

/// One variant of a row, for a gender, a size and a race; 0 fits any.
struct EqPartData {
  int eqpt_id = 0;
  uint8_t Gender = 0, Size = 0, Race = 0;
  std::string Icon, Desc;
  std::string Mesh;  // the runner's child that shows it
  std::string HighPrefab, HighMat, HighTex, HighHue;
  float HighOffset = 0, HighBright = 0;
  std::string LowPrefab, LowMat, LowTex, LowHue;
  float LowOffset = 0, LowBright = 0;
  static void Describe(Description<EqPartData>& type);
};

struct EquipData {
  int ID = 0;
  int Type = 0;  // the part slot
  int GenderSpec = 0;
  int Novice = 0;  // 1: everybody may wear it
  std::string Dese;
  std::vector<EqPartData> Parts;
  std::vector<int> Skins;  // worn together with it

  /// The first variant that fits; null when none does.
  const EqPartData* GetPartData(int gender, int size, int race) const;
  static void Describe(Description<EquipData>& type);
};

class EquipInfos : public Referable {
 public:
  std::map<int, std::vector<EquipData>> m_datas;  // by slot, as the text has them

  static EquipInfos& Data();
  void LoadJson(std::string_view text);
  std::vector<EquipData>& GetTypeList(int slot);
  /// Null for an id that its slot doesn't have; an empty row for a slot without any.
  const EquipData* GetEquipData(int slot, int id) const;
  /// The first row of that id in any slot, else an empty one.
  const EquipData& GetSkinData(int id) const;
  static void Describe(Description<EquipInfos>& type);

 private:
  std::vector<int> m_order;  // slots as they came
};

struct BikeGroupData {
  int BikeID = 0;
  int frame = 0, wheel = 0, chain = 0, bartape = 0, saddle = 0, lights = 0;
  float weight = 0;  // kg
  int novice = 0;    // 1: everybody may ride it
  static void Describe(Description<BikeGroupData>& type);
};

class BikeGroupInfo : public Referable {
 public:
  std::vector<BikeGroupData> m_datas;

  static BikeGroupInfo& Data();
  void LoadJson(std::string_view text);
  const BikeGroupData* GetBike(int id) const;
  /// In kilograms; 9 for a bike that nobody knows.
  float GetBikeWeight(int id) const;
  const std::vector<BikeGroupData>& GetBikeDatas() const { return m_datas; }
  static void Describe(Description<BikeGroupInfo>& type);
};

/// How a race, a gender and a build look: sliders from 0 to 100, 50 in the middle.
struct DeformData {
  int Race = 0, Gender = 0, Morph = 0;
  float BodyHeight = 0, UpLegHeight = 0, LowLegHeight = 0, HandHeight = 0, Spine = 0, Shoulder = 0;
  float UpHandBoneWidth = 0, LowHandBoneWidth = 0, UpLegBoneWidth = 0, LowLegBoneWidth = 0;
  float Chest = 0, Hand = 0, Waist = 0, Trapezius = 0, Buttocks = 0, LegWidth = 0, Head = 0;
  static void Describe(Description<DeformData>& type);
};

class DeformInfo : public Referable {
 public:
  std::vector<DeformData> m_datas;

  static DeformInfo& Data();
  void LoadJson(std::string_view text);
  /// All sliders at 0 when there's no such preset.
  DeformData GetDeformData(int race, int gender, int morph) const;
  static void Describe(Description<DeformInfo>& type);
};

/// The three tables from the downloaded configs.
void LoadEquipment();

}  // namespace vorlix
