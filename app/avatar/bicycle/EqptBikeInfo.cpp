#include "app/avatar/bicycle/EqptBikeInfo.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "engine/base/Log.h"
#include "engine/journey/NewApp.h"
#include "engine/reflect/Json.h"

namespace vorlix {

EquipmentBase::PriceType BasePartJson::PriceType() const {
  using enum EquipmentBase::PriceType;
  return eqpt_price == "pay" ? pay : eqpt_price == "reward" ? reward : free;
}

// ---- Items

void BikeObject::SetBikeObject(const BasePartJson& part) {
  ID = part.eqpt_id, Icon = part.eqpt_icon, PriceType = part.PriceType();
}
void Bike::SetBikeObject(const BikePartJson& bike) {
  BikeObject::SetBikeObject(bike);
  EquipmentType = EquipmentBase::EquipmentType::bike;
  eqpt_part_frame = bike.eqpt_part_frame, eqpt_part_wheelset = bike.eqpt_part_wheelset;
  eqpt_part_barTape = bike.eqpt_part_barTape, eqpt_part_chain = bike.eqpt_part_chain;
  eqpt_part_saddle = bike.eqpt_part_saddle;
}
void BikePart::SetBikeObject(const ColouredPartJson& part) {
  BikeObject::SetBikeObject(part);
  eqpt_model = part.eqpt_model, eqpt_material = part.eqpt_material, eqpt_material_cutout = part.eqpt_material_cutout;
  weight = part.eqpt_parameters.weight, fraction = part.eqpt_parameters.fraction;
  if (part.eqpt_color_settings != "none" && VorlixSystem::Resource)
    ColorSettings = VorlixSystem::Resource->GetScriptObject<BikeColorSettings>(part.eqpt_color_settings, "BikeDesign");
}

// ---- The catalogue

EqptBikeInfo& EqptBikeInfo::Data() {
  static EqptBikeInfo one;
  return one;
}
static const ResetByNewApp reset([] { EqptBikeInfo::Data() = {}; });

void EqptBikeInfo::LoadDataFromText(std::string_view text) { m_datas = FromJson<BikeGroupJson>(text); }

std::shared_ptr<BikeObject> EqptBikeInfo::GetData(const std::string& id) const {
  auto found = m_bikeObjects.find(id);
  if (found != m_bikeObjects.end()) return found->second;
  Log::Info("找不到腳踏車資料 {}", id);
  return nullptr;
}

const BikePartJson* EqptBikeInfo::FindBike(int id) const {
  for (auto& [key, bike] : m_datas.bikes)
    if (bike.equipment_id == id) return &bike;
  return nullptr;
}

std::string EqptBikeInfo::GetBikeDefine(int id) const {
  for (auto& [key, bike] : m_datas.bikes)
    if (bike.equipment_id == id) return key;
  return "";
}

std::vector<BikePartJson> EqptBikeInfo::GetBikePartData() const {
  std::vector<BikePartJson> bikes;
  for (auto& [key, bike] : m_datas.bikes) bikes.push_back(bike);
  return bikes;
}

int EqptBikeInfo::FindPart(int id, std::string BikePartJson::*key, const Parts& parts, const char* missing) const {
  auto* bike = FindBike(id);
  if (!bike) return -1;
  auto part = parts.find(bike->*key);
  if (part != parts.end()) return part->second.equipment_id;
  Log::Info("{} {}", missing, bike->*key);
  return -1;
}
int EqptBikeInfo::GetFrameID(int id) const {
  return FindPart(id, &BikePartJson::eqpt_part_frame, m_datas.frames, "找不到車架資料");
}
int EqptBikeInfo::GetWeelsetID(int id) const {
  return FindPart(id, &BikePartJson::eqpt_part_wheelset, m_datas.wheelsets, "找不到輪框資料");
}
int EqptBikeInfo::GetChainID(int id) const {
  return FindPart(id, &BikePartJson::eqpt_part_chain, m_datas.chains, "找不到鍊條資料");
}
int EqptBikeInfo::GetBarTapesID(int id) const {
  return FindPart(id, &BikePartJson::eqpt_part_barTape, m_datas.barTapes, "找不到握把資料");
}
int EqptBikeInfo::GetSaddleID(int id) const {
  return FindPart(id, &BikePartJson::eqpt_part_saddle, m_datas.saddles, "找不到坐墊資料");
}

float EqptBikeInfo::GetBikeWeight(int id) const {
  const auto weightOf = [&](const BikePartJson* bike) -> std::optional<float> {
    if (!bike) return {};
    auto frame = m_datas.frames.find(bike->eqpt_part_frame);
    if (frame != m_datas.frames.end()) return frame->second.eqpt_parameters.weight;
    Log::Info("找不到車架資料 {}", bike->eqpt_part_frame);
    return {};
  };
  if (auto weight = weightOf(FindBike(id))) return *weight;
  Log::Info("BikeID({})異常,使用預設資料 {}", id, DEFAULT_BIKE_ID);
  auto usual = m_datas.bikes.find(DEFAULT_BIKE_ID);
  if (usual == m_datas.bikes.end()) return 0;
  Log::Info("使用預設框架 {}", usual->second.eqpt_part_frame);
  return weightOf(&usual->second).value_or(0);
}

// ---- For JSON

void BasePartJson::Describe(Description<BasePartJson>& type) {
  type.Offers<&BasePartJson::eqpt_id, &BasePartJson::eqpt_icon, &BasePartJson::eqpt_price,
              &BasePartJson::equipment_id>();
}
void BikePartJson::Describe(Description<BikePartJson>& type) {
  type.Base<BasePartJson>()
      .Offers<&BikePartJson::eqpt_part_frame, &BikePartJson::eqpt_part_wheelset, &BikePartJson::eqpt_part_barTape,
              &BikePartJson::eqpt_part_chain, &BikePartJson::eqpt_part_saddle>();
}
void PartParamJson::Describe(Description<PartParamJson>& type) {
  type.Offers<&PartParamJson::weight, &PartParamJson::fraction>();
}
void ColouredPartJson::Describe(Description<ColouredPartJson>& type) {
  type.Base<BasePartJson>()
      .Offers<&ColouredPartJson::eqpt_color_settings, &ColouredPartJson::eqpt_model, &ColouredPartJson::eqpt_material,
              &ColouredPartJson::eqpt_material_cutout, &ColouredPartJson::eqpt_parameters>();
}
void BikeGroupJson::Describe(Description<BikeGroupJson>& type) {
  type.Offers<&BikeGroupJson::bikes, &BikeGroupJson::frames, &BikeGroupJson::wheelsets, &BikeGroupJson::chains,
              &BikeGroupJson::barTapes, &BikeGroupJson::saddles>();
}

}  // namespace vorlix
