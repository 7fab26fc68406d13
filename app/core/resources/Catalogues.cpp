/*
 * Fills the small tables from JSON texts and looks things up in them. Each table is a single
 * object for the whole run; loading replaces what it held, and lookups hand out copies, so a
 * result stays valid after the next load. Countries also pass through ICU to get their names in
 * the language that LanguageManager has at that moment. The chart functions hold no state: they
 * turn packed samples into numbers and those into points.
 */
#include "app/core/resources/Catalogues.h"

#include <unicode/locdspnm.h>

#include "app/core/helpers/M_IntConvert.h"
#include "app/core/language/LanguageManager.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/journey/NewApp.h"
#include "engine/reflect/Json.h"

namespace vorlix {
namespace {

template <class T>
T& TheOne() {
  // Made at first use and kept until the program ends, so a reference to it stays good when a new
  // app empties the table.
  static T one;
  return one;
}

}  // namespace

FlagManager& FlagManager::Instance() { return TheOne<FlagManager>(); }
DeviceInfo& DeviceInfo::Data() { return TheOne<DeviceInfo>(); }
SlopeInfo& SlopeInfo::Data() { return TheOne<SlopeInfo>(); }
EqptArtInfo& EqptArtInfo::Data() { return TheOne<EqptArtInfo>(); }

// Nothing is destroyed for a new app; an empty JSON object is loaded into each table instead.
static const ResetByNewApp reset([] {
  FlagManager::Instance().Init("{}");
  DeviceInfo::Data().LoadDataFromText("{}");
  SlopeInfo::Data().LoadDataFromText("{}");
  EqptArtInfo::Data().LoadDataFromText("{}");
});

// ---- Countries

void FlagManager::Init(std::string_view text) {
  // Emptied before the text is read, so if reading throws, no countries are left rather than the
  // old ones.
  m_flags.clear();
  std::vector<FlagData> flags;
  // The number arrives as text, and one that can't be parsed counts as 0. The names of the records
  // aren't used.
  for (auto& [name, flag] : FromJson(text).Members())
    flags.push_back({flag["flag_id"].ToText(), int(flag["flag_index"].ToInteger()),
                     int(ParseInteger(flag["flag_num"].ToText()).value_or(0)), flag["flag_tag"].ToText(),
                     flag["flag_display"].ToText()});
  // Stable, so countries with the same index keep the order in which they were read.
  std::stable_sort(flags.begin(), flags.end(), [](auto& a, auto& b) { return a.Index < b.Index; });
  m_flags = std::move(flags);
}

/// By its short name there: "香港", not "中國香港特別行政區".
static FlagManager::FlagData InRidersLanguage(FlagManager::FlagData flag) {
  static std::string language;
  static std::unique_ptr<icu::LocaleDisplayNames> names;
  const std::string& wanted = LanguageManager::Instance().GetNowLangKey();
  // The table's own names are English already, so ICU isn't asked.
  if (wanted.starts_with("en")) return flag;
  // GetAllFlag comes here once for each country, so the ICU names are kept and made anew only when
  // the language has changed.
  if (language != wanted) {
    UErrorCode fault = U_ZERO_ERROR;
    UDisplayContext length = UDISPCTX_LENGTH_SHORT;
    names.reset(icu::LocaleDisplayNames::createInstance(icu::Locale::forLanguageTag(wanted, fault), &length, 1));
    language = wanted;
  }
  // ICU hands the id back for a region it can't name, and Display then keeps the English name from
  // the table.
  icu::UnicodeString name;
  names->regionDisplayName(flag.ID.c_str(), name);
  // A country that nobody has named there is called by its id.
  if (std::string text; name.toUTF8String(text) != flag.ID) flag.Display = text;
  return flag;
}

std::optional<FlagManager::FlagData> FlagManager::GetFlagByID(std::string_view id) const {
  const std::string wanted = ToLower(id);
  for (auto& flag : m_flags)
    if (!wanted.empty() && ToLower(flag.ID) == wanted) return InRidersLanguage(flag);
  Log::Error("[Flag Error] Get {} fail.", id);
  return {};
}

std::vector<FlagManager::FlagData> FlagManager::GetAllFlag(std::string_view search) const {
  std::vector<FlagData> found;
  const std::string wanted = ToLower(search);
  for (auto& one : m_flags) {
    // Translated before the comparison, so a search matches the name that the rider sees and not
    // the English one in the table.
    FlagData flag = InRidersLanguage(one);
    // The comma keeps a search without one from matching across the end of the tag and the start
    // of the name. An empty search is found in every text and so gives the whole list.
    if (ToLower(flag.Tag + "," + flag.Display).find(wanted) != std::string::npos) found.push_back(std::move(flag));
  }
  return found;
}

// ---- Devices

void DeviceInfo::LoadDataFromText(std::string_view text) { m_devices = FromJson<decltype(m_devices)>(text); }

std::optional<DeviceData> DeviceInfo::GetDeviceData(const std::string& modelId) const {
  Log::Info("model_id:{}", modelId);
  auto found = m_devices.find(modelId);
  return found == m_devices.end() ? std::nullopt : std::optional(found->second);
}

void SlopeInfo::LoadDataFromText(std::string_view text) {
  // The text is read twice because the unordered map loses the order, which TrainerList has to
  // keep. Both reads come before the first change, so if one throws, the old trainers stay.
  Value table = FromJson(text);
  auto trainers = FromJson<decltype(m_trainers)>(text);
  m_trainers = std::move(trainers);
  TrainerList.clear();
  for (auto& [id, rows] : table.Members()) TrainerList.push_back(id);
}

std::optional<TrainerData> SlopeInfo::GetTrainerData(const std::string& id) const {
  auto found = m_trainers.find(id);
  // The map holds bare lists of grades; they're wrapped here, and the caller gets a copy.
  return found == m_trainers.end() ? std::nullopt : std::optional(TrainerData{found->second});
}

// ---- What can be worn

EquipmentType EqptWearJson::EquipType() const {
  // The words of the table aren't all those of the enum: "tire" stands for wheelset, and chain,
  // barTape and saddle have no word, so they never come out of here.
  static const std::map<std::string_view, EquipmentType> words{
      {"frame", EquipmentType::frame},     {"tire", EquipmentType::wheelset}, {"helmet", EquipmentType::helmet},
      {"goggles", EquipmentType::goggles}, {"jersey", EquipmentType::jersey}, {"pants", EquipmentType::pants},
      {"gloves", EquipmentType::gloves},   {"socks", EquipmentType::socks},   {"shoes", EquipmentType::shoes},
      {"skin", EquipmentType::skin},       {"hair", EquipmentType::hair},     {"moustache", EquipmentType::moustache},
      {"bike", EquipmentType::bike}};
  if (auto found = words.find(eqpt_type); found != words.end()) return found->second;
  Log::Info("無法辨識外觀類型 {}", eqpt_type);
  return EquipmentType::Null;
}

EqptWearJson::Price EqptWearJson::PriceType() const {
  if (eqpt_price == "pay") return Price::pay;
  if (eqpt_price == "reward") return Price::reward;
  // Only an unknown word is logged; "free" itself passes quietly to the same result.
  if (eqpt_price != "free") Log::Info("無法辨識價格設定 {}", eqpt_price);
  return Price::free;
}

void EqptArtInfo::LoadDataFromText(std::string_view text) {
  // All records are converted before the old ones are dropped, so a record that can't be read
  // leaves the table as it was. Duplicates are looked for only after that, when the old table is
  // already gone.
  std::vector<EqptWearJson> records;
  for (auto& [name, record] : FromJson(text).Members()) records.push_back(FromValue<EqptWearJson>(record));
  m_records.clear();
  for (auto& record : records) {
    // Compared with the records accepted so far, so the first of two with the same id is the one
    // that stays.
    for (auto& other : m_records)
      if (other.equipment_id == record.equipment_id)
        throw std::runtime_error(fmt::format("the equipment {} stands there twice", record.equipment_id));
    m_records.push_back(record);
  }
}

std::vector<EqptWearJson> EqptArtInfo::GetTypeList(EquipmentType type) const {
  std::vector<EqptWearJson> found;
  // The type is worked out from its word at every call, so unknown words are logged each time.
  // Asking for Null gives just those records.
  for (auto& record : m_records)
    if (record.EquipType() == type) found.push_back(record);
  return found;
}

std::optional<EqptWearJson> EqptArtInfo::GetEqptData(int id) const {
  for (auto& record : m_records)
    if (record.equipment_id == id) return record;
  Log::Info("找不到外觀資料{}", id);
  return {};
}

// ---- Charts

std::vector<float> RideResultDataInfo::ChangeDataListFormate(std::string_view text) {
  // Blanks around the text would upset the count of characters, so they go first.
  std::string_view samples = Trim(text);
  // With an odd length the pairs can't be told apart, so the whole text is refused and the chart
  // stays empty.
  if (samples.size() % 2) {
    Log::Error("DataList Error!存檔錯誤={}", text);
    return {};
  }
  std::vector<float> values;
  // Two characters make one sample, so a text of 1200 gives 600. Two digits in base 40 reach from
  // 0 to 1599.
  for (size_t i = 0; i < samples.size(); i += 2)
    values.push_back(float(M_IntConvert::ConverToInt10(samples.substr(i, 2), 40)));
  return values;
}

std::vector<Vec2> RideResultDataInfo::DataToVector(const std::vector<float>& values, float max, float min) {
  // Without a range every point lies at height 0, instead of a division by zero. From 50 to 250 a
  // value of 100 gives 50 / 200 = 0.25; values outside the range aren't clamped and land outside 0
  // to 1.
  const float scale = max > min ? 1 / (max - min) : 0;
  const size_t count = std::min<size_t>(values.size(), c_sample_count);
  // The first case also keeps an empty list away from size() - 1, which would wrap around.
  // Rounding down keeps i * step inside the list: 1199 values give 1198 / 599 = 2, and the last
  // point reads index 1198.
  const size_t step = count < c_sample_count ? 1 : (values.size() - 1) / (c_sample_count - 1);
  std::vector<Vec2> points;
  // The points are spread evenly from 0 to 1 by their position; a single one lies at 0, as count -
  // 1 would be zero there.
  for (size_t i = 0; i < count; ++i)
    points.push_back({count > 1 ? float(i) / float(count - 1) : 0, scale * (values[i * step] - min)});
  return points;
}

// ---- For scripts and JSON

void FlagManager::FlagData::Describe(Description<FlagData>& type) {
  type.Offers<&FlagData::ID, &FlagData::Index, &FlagData::Num, &FlagData::Tag, &FlagData::Display>();
}
void FlagManager::Describe(Description<FlagManager>& type) {
  type.Offers<&FlagManager::Instance, &FlagManager::GetFlagByID, &FlagManager::GetAllFlag>();
}
void DeviceData::Describe(Description<DeviceData>& type) {
  // The names in the JSON differ from those of the members, so each one is written out.
  type.Field("eqpt_model", &DeviceData::Model)
      .Field("eqpt_brand", &DeviceData::Brand)
      .Field("eqpt_model_res", &DeviceData::ModelRes)
      .Field("eqpt_contact_email", &DeviceData::ContactEmail)
      .Field("eqpt_manual_url", &DeviceData::ManualUrl)
      .Field("eqpt_tutorial_url", &DeviceData::TutorialUrl);
}
void DeviceInfo::Describe(Description<DeviceInfo>& type) {
  type.Offers<&DeviceInfo::Data, &DeviceInfo::GetDeviceData>();
}
void GradeData::Describe(Description<GradeData>& type) {
  type.Offers<&GradeData::grade, &GradeData::calibration_grade>();
}
void TrainerData::Describe(Description<TrainerData>& type) { type.Field("grade_data", &TrainerData::grade_data); }
void SlopeInfo::Describe(Description<SlopeInfo>& type) {
  type.Offers<&SlopeInfo::TrainerList, &SlopeInfo::Data, &SlopeInfo::GetTrainer, &SlopeInfo::GetTrainerData>();
}
void EqptWearJson::Describe(Description<EqptWearJson>& type) {
// The member's own name becomes the name in the JSON, so renaming a member also changes which
// field is read. It serves the bool and the int as well as the strings.
#define TEXT(field) Field(#field, &EqptWearJson::field)
  type.TEXT(eqpt_id).TEXT(eqpt_icon).TEXT(eqpt_price).TEXT(eqpt_gender).TEXT(eqpt_type).TEXT(eqpt_bone);
  type.TEXT(eqpt_model).TEXT(eqpt_material).TEXT(eqpt_texture_diff).TEXT(eqpt_texture_normal);
  type.TEXT(eqpt_texture_emission).TEXT(eqpt_texture_metallic).TEXT(eqpt_texture_color).TEXT(eqpt_texture_roughness);
  type.TEXT(equipment_id);
#undef TEXT
  type.Offers<&EqptWearJson::EquipType, &EqptWearJson::PriceType>();
}
void EqptArtInfo::Describe(Description<EqptArtInfo>& type) {
  type.Offers<&EqptArtInfo::Data, &EqptArtInfo::LoadDataFromText, &EqptArtInfo::GetTypeList,
              &EqptArtInfo::GetEqptData>();
}
void RideResultDataInfo::Describe(Description<RideResultDataInfo>& type) {
  type.Offers<&RideResultDataInfo::ChangeDataListFormate, &RideResultDataInfo::DataToVector,
              &RideResultDataInfo::RawDataToChart>();
}
static const Registered<FlagManager, DeviceInfo, DeviceData, SlopeInfo, EqptArtInfo, EqptWearJson, RideResultDataInfo>
    registered;

}  // namespace vorlix
