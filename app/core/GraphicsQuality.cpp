#include "app/core/GraphicsQuality.h"

#include <unistd.h>

#include <thread>

#include "app/core/Options.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/values/Text.h"
#include "engine/journey/NewApp.h"
#include "engine/net/Settings.h"
#include "engine/reflect/Names.h"
#include "engine/reflect/Value.h"
#include "engine/stage/Screen.h"

namespace vorlix {
namespace {

constexpr std::string_view StoredLevel = "Vorlix2_Qulity_Level";

/// The kernel's figures of a graphics card. Some drivers keep the memory to themselves.
GraphicsFigures CardIn(const fs::path& device) {
  GraphicsFigures card;
  auto read = [&](const char* name) { return std::string(Trim(ReadFile(device / name).value_or("0"))); };
  card.VendorId = int(strtol(read("vendor").c_str(), nullptr, 0));
  card.GraphicsMemory = int(strtoll(read("mem_info_vram_total").c_str(), nullptr, 0) >> 20);
  constexpr int Nvidia = 0x10de, Usual = 6000;
  if (card.VendorId == Nvidia && card.GraphicsMemory == 0) card.GraphicsMemory = Usual;
  return card;
}

void Apply(QualityLevel level, std::string_view what) {
  VorlixQualitySetProcess::SetQuality(int(level));
  Log::Info("{}{}", what, NameOf(level));
}

}  // namespace

GraphicsFigures GraphicsFigures::OfThisComputer() {
  GraphicsFigures best;
  std::error_code none;
  for (auto& card : fs::directory_iterator("/sys/class/drm", none)) {
    std::string name = card.path().filename();
    if (!name.starts_with("card") || name.find('-') != name.npos) continue;
    auto figures = CardIn(card.path() / "device");
    if (best.VendorId == 0 || figures.GraphicsMemory > best.GraphicsMemory) best = figures;
  }
  // A laptop with two cards mostly draws with the small one, and without a driver the processor does it.
  const std::string drawing = Screen::Get() ? Screen::Get()->GetWindow().GraphicsDevice() : "";
  for (auto* slow : {"Intel", "llvmpipe"})
    if (drawing.find(slow) != drawing.npos) best = {};
  best.Processors = int(std::max(std::thread::hardware_concurrency(), 1u));
  best.SystemMemory = int((int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE)) >> 20);
  return best;
}

int QulityJudge::GetLevel(const GraphicsFigures& figures) {
  constexpr int Intel = 0x8086;
  if (figures.VendorId == Intel || figures.Processors <= 4) return 0;
  const int graphics = figures.GraphicsMemory, memory = figures.SystemMemory;
  if (graphics >= 8000 && memory >= 10000) return 3;
  if (graphics >= 6000) return memory >= 7000 ? 2 : memory >= 4000 ? 1 : 0;
  return graphics >= 2000 && memory >= 4000 ? 1 : 0;
}

int QulityJudge::GetLevel(const std::string& model, std::string_view table) {
  Value row = FromJson(table)[model];
  return row.IsNull() ? GetLevel() : int(row["level"].ToInteger());
}

// ---- What a level switches

void VorlixQualitySetProcess::SetQuality(int quality) {
  Quality = quality;
  SetNowQualityAnyWhere();
}

void VorlixQualitySetProcess::SetNowQualityAnyWhere() {
  const bool isKnown = Quality >= 0 && Quality <= 2;
  static constexpr int limits[] = {2, 2, 1};
  AntiAliasing = isKnown ? 2 * Quality : 8;
  MipmapLimit = isKnown ? limits[Quality] : 0;
  static constexpr float shadows[] = {18, 25, 40};  // thin ones need many samples to be more than dots far away
  Screen::WorldQuality = {.Samples = AntiAliasing,
                          .MostRows = Quality == 0 ? 720 : 0,
                          .Fineness = Quality >= 2 ? 1.6f : 1,
                          .FarShare = Quality == 0 ? 1 / 3.f : 1,
                          .ShadowDistance = isKnown ? shadows[Quality] : 60,
                          .SkippedSteps = MipmapLimit};
}

void VorlixQualitySetProcess::SetShadowDistance(float metres) { Screen::WorldQuality.ShadowDistance = metres; }

void VorlixQualitySetProcess::SetNowQualityInVorlixMap() {
  Fog = PostEffects = true;  // the last ride's level may have had none
  switch (Quality) {
    case 0:
      return LowQuality();
    case 1:
      return MiddleQuality();
    default:
      return HightQuality();
  }
}

void VorlixQualitySetProcess::LowQuality() {
  Fog = false;
  CloseClound();
}

void VorlixQualitySetProcess::MiddleQuality() {
  Fog = false;
  OpenClound();
}

// ---- The rider's choice

void GraphicsQuality::LoadQulityConfig(const GraphicsFigures& figures) {
  if (Settings::Has(StoredLevel)) {
    NowQulityLevel = QualityLevel(std::clamp(Settings::GetInt(StoredLevel, 1), 0, 3));
  } else {
    NowQulityLevel = QualityLevel(std::max(QulityJudge::GetLevel(figures) - 1, 0));
    if (NowQulityLevel <= QualityLevel::Medium && !Settings::Has(Options::Light)) {
      Settings::SetInt(Options::Light, 1);
      Log::Info("強制設白天,_sysLevel={}", int(NowQulityLevel));
    }
  }
  Apply(NowQulityLevel, "畫質變更:");
}

void GraphicsQuality::SaveQulityConfig() { Settings::SetInt(StoredLevel, int(NowQulityLevel)); }

void GraphicsQuality::Choose(QualityLevel level) {
  NowQulityLevel = level;
  Apply(level, "畫質變更:");
  SaveQulityConfig();
}

void GraphicsQuality::SetVideoLowQulity() { Apply(QualityLevel::Low, "影片畫質變更:"); }
void GraphicsQuality::ResetOriginalQulity() {
  VorlixQualitySetProcess::PostEffects = true;  // a film has none
  Apply(NowQulityLevel, "還原畫質變更:");
}

void GraphicsQuality::Reset() {
  NowQulityLevel = QualityLevel::Medium;
  VorlixQualitySetProcess::Fog = VorlixQualitySetProcess::Clouds = VorlixQualitySetProcess::PostEffects = true;
  VorlixQualitySetProcess::SetQuality(1);
}

static const ResetByNewApp reset(&GraphicsQuality::Reset);

}  // namespace vorlix
