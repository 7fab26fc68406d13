/*
 * Switches scenery between its day and its night look at 6:00 and 19:00. The manager gathers the
 * switches in Init, then compares the hour with the last state each frame and tells them when it
 * flips. They show and hide objects, lights and models, or write values into their model's first
 * material, which they find through MaterialOn and keep. The manager doesn't reach the rest: a
 * night copy that its owner switches, tools to set an hour and store its light, and the set-up of
 * a route's water.
 */
#include "app/world/sky/DayNight.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/world/sky/DayProfile.h"
#include "app/world/sky/SceneMaterials.h"
#include "app/world/sky/WorldTime.h"
#include "engine/assets/Template.h"
#include "engine/base/Log.h"
#include "engine/reflect/Json.h"
#include "engine/scene/World.h"
#include "engine/stage/Stage.h"

namespace vorlix {

// ---- The manager

float C_DayNightChangeManager::GetTimeOfDayMainValue() { return WorldTime::GetDayFraction(); }

// Can be called again, as the list is built afresh. ISDay stays as it was, so switches found by a
// later call hear nothing until the next change or a call of SetDay or SetNight.
void C_DayNightChangeManager::Init() {
  m_switches.clear();
  const bool isForAll = GetName() == "Player";
  for (auto* one : isForAll ? World::FindAll<DayNightSwitch>(true) : GetObject().GetAllBelow<DayNightSwitch>(true))
    m_switches.emplace_back(one);
  INitOK = true;
}

void C_DayNightChangeManager::Tell(bool isDay) {
  for (auto& one : m_switches)
    if (one) Guard("day and night", [&] { isDay ? one->SetDay() : one->SetNight(); });
}

void C_DayNightChangeManager::OnFrame() {
  if (!INitOK) return;
  CurrentTime = GetTimeOfDayMainValue();
  const auto now = IsDayAt(CurrentTime) ? Day : Night;
  // Stores the new state and compares the old one with it. ISDay starts as Unknown, so the first
  // frame after the first Init tells the switches whatever the hour.
  if (std::exchange(ISDay, now) != now) Tell(now == Day);
}

// ---- Objects and lights

static void Show(const Ref<Object>& object, bool isShown) {
  if (object) object->SetActive(isShown);
}

void M_DayNightSceneObject::SetDay() { Show(OnlyDayGo, true), Show(OnlyNightGo, false); }
void M_DayNightSceneObject::SetNight() {
  // Takes the avatar's layer out of those the light works on and keeps the others: for a layer
  // numbered 3, 0b1111 becomes 0b0111. Done before the light is shown; repeating it every night
  // changes nothing more.
  if (auto* light = OnlyNightGo ? OnlyNightGo->Get<Light>() : nullptr) light->Layers &= ~(1u << AvatarLayer);
  Show(OnlyNightGo, true), Show(OnlyDayGo, false);
}

void M_DayNightLight::SetDay() {
  if (auto* light = Get<Light>()) light->SetEnabled(false);
}
void M_DayNightLight::SetNight() {
  if (auto* light = Get<Light>()) light->SetEnabled(true);
}

void M_SetLightmapIndex::SetDay() {
  if (auto* model = Get<Model>()) model->SetEnabled(false);
}
void M_SetLightmapIndex::SetNight() {
  if (auto* model = Get<Model>()) model->SetEnabled(true);
}

// ---- Materials

MaterialPtr MaterialOn(const Object& object, bool isOwn) {
  auto* model = object.Get<Model>();
  if (!model || model->Materials.empty() || !model->Materials[0]) return nullptr;
  // The copy goes back into the model, so what the caller writes shows on this object. Each such
  // call copies anew, so callers should keep the result.
  if (isOwn) model->Materials[0] = model->Materials[0]->Copy();
  return model->Materials[0];
}

void MaterialSwitch::Change(bool isDay) {
  // Looked up at the first change and then kept, so IsDifferent has no effect afterwards. Where
  // none is found, the next change searches again.
  if (!m_material) m_material = MaterialOn(GetObject(), IsDifferent);
  m_material ? Set(*m_material, isDay) : OnNoMaterial();
}

static Colour Exposed(Colour colour, float stops) {
  // 0 stops leave the colour as it is, 2 make it 4 times as bright, -1 halves it. Alpha is scaled
  // too, which Solid puts back to 1.
  const float times = std::exp2(stops);
  return {colour.r * times, colour.g * times, colour.b * times, colour.a * times};
}
static Colour Solid(Colour colour) { return {colour.r, colour.g, colour.b, 1}; }

void M_ShaderSetTexture::Set(Material& material, bool isDay) {
  material.SetTexture(PropertyName, isDay ? DayTexture : NightTexture);
}
void M_ShaderSetColor::Set(Material& material, bool isDay) {
  material.SetColour(PropertyName, isDay ? Exposed(DayColor, DayIntensity) : Exposed(NightColor, NightIntensity));
}
void M_ShaderSetFloat::Set(Material& material, bool isDay) {
  material.SetFloat(PropertyName, isDay ? DayFloat : NightFloat);
}
void M_ShaderSetKeyword::Set(Material& material, bool isDay) { material.SetKeyword(PropertyName, !isDay); }

void C_DayNightTextureProcess::OnCreated() {
  // No copy is taken, so changes also show on whatever else uses this material.
  m_material = MaterialOn(GetObject());
  if (!m_material) return Log::Error("39 is null={}", GetName());
  // Serves SetNight too, which falls back on it when there is no night texture.
  if (!DayTexture) DayTexture = m_material->GetTexture("_MainTex");
}
void C_DayNightTextureProcess::SetDay() {
  if (!m_material) return;
  m_material->SetColour("_EmissionColor", Solid(Exposed(DayHDRColor, DayIntensity)));
  m_material->SetKeyword("_EMISSION", false);
  if (DayTexture) m_material->SetTexture("_EmissionMap", DayTexture);
  m_material->SetColour("_Color", DayColor);
}
void C_DayNightTextureProcess::SetNight() {
  if (!m_material) return;
  m_material->SetColour("_EmissionColor", Solid(Exposed(NightHDRColor, NightIntensity)));
  m_material->SetColour("_Color", NightColor);
  m_material->SetTexture("_EmissionMap", NightTexture ? NightTexture : DayTexture);
}

void C_DayNightTextureProcess::GetHDRColorToColor() const {
  if (!m_material) return;
  const Colour glow = m_material->GetColour("_EmissionColor");
  const HdrColour base = DecomposeHdrColor(glow);
  Log::Info("{} _EmissionColor=({}, {}, {}, {}) = ({}, {}, {}, {}) x 2^{}", GetName(), glow.r, glow.g, glow.b, glow.a,
            base.Red, base.Green, base.Blue, base.Alpha, base.Exposure);
}

// ---- Copies for the night, and the hour by hand

void C_DayNightProfabProcess::OnCreated() {
  // Set before the template is looked for: without one the day object still comes and goes, and
  // Show skips the empty NightGO.
  DayGO = &GetObject();
  auto copy = VorlixSystem::Resource ? VorlixSystem::Resource->GetPrefab(NightProfab) : nullptr;
  if (!copy) return;
  // Stands beside the day object, not below it, or hiding that one at night would hide the copy
  // too.
  NightGO = &copy->Make(GetObject().GetParent());
  NightGO->SetPosition(GetObject().GetPosition());
  NightGO->SetRotation(GetObject().GetRotation());
  NightGO->SetScale(GetObject().GetScale());
  // Matches IsDay, which starts as true: SetDayOrNight(true) would return early and not hide it.
  NightGO->SetActive(false);
}

void C_DayNightProfabProcess::SetDayOrNight(bool iIsDay) {
  if (std::exchange(IsDay, iIsDay) == iIsDay) return;
  Log::Info("{}", iIsDay ? "天亮" : "天黑");
  Show(DayGO, iIsDay), Show(NightGO, !iIsDay);
}

void C_GaiaLightProcess::CheckKey() {
  // 18 and 30 make 18.5 hours. Without a clock nothing is set, and the share is only read.
  if (auto* time = WorldTime::Instance()) time->SetTime(float(Hour) + float(Min) / 60);
  CurrentTime = WorldTime::GetDayFraction();
  Log::Info("CurrentTime={}", CurrentTime);
}
void C_GaiaLightProcess::AddKey() {
  // The hour comes from Hour and Min, the light from the day as it stands, so the two need not be
  // the same moment.
  DayProfile::Get().AddKey(float(Hour) + float(Min) / 60, TheDay());
  Log::Info("Day.json: {}", ToJson(DayProfile::Get()));
}

void C_GaiaLightProcess::ReverseTime() {
  // 0.77 makes 1108.8 minutes, which gives 18 and 28; the fraction of a minute is cut off.
  const float minutes = CurrentTime * 1440;
  Hour = int(minutes / 60), Min = int(std::fmod(minutes, 60.f));
}

// ---- Water

C_SetGaiaWaterProfile::C_SetGaiaWaterProfile(Object& iGAIA, std::string_view iProfileName) {
  auto* water = iGAIA.Find("Gaia Water");
  if (!water) return;
  // What counts here is whether there is a name, not which one.
  if (iProfileName.empty())
    water->SetActive(false);
  else if (auto* surface = water->Find("Water Surface"))
    surface->SetPosition(Vec3(0));
}

// ---- Descriptions

void C_DayNightChangeManager::Describe(Description<C_DayNightChangeManager>& type) {
  using T = C_DayNightChangeManager;
  type.Offers<&T::Init, &T::SetDay, &T::SetNight>();
}
void M_DayNightSceneObject::Describe(Description<M_DayNightSceneObject>& type) {
  type.Offers<&M_DayNightSceneObject::OnlyDayGo, &M_DayNightSceneObject::OnlyNightGo>();
}
void M_ShaderSetTexture::Describe(Description<M_ShaderSetTexture>& type) {
  using T = M_ShaderSetTexture;
  type.Offers<&T::PropertyName, &T::IsDifferent, &T::DayTexture, &T::NightTexture>();
}
void M_ShaderSetColor::Describe(Description<M_ShaderSetColor>& type) {
  using T = M_ShaderSetColor;
  type.Offers<&T::PropertyName, &T::IsDifferent, &T::DayColor, &T::DayIntensity, &T::NightColor, &T::NightIntensity>();
}
void M_ShaderSetFloat::Describe(Description<M_ShaderSetFloat>& type) {
  using T = M_ShaderSetFloat;
  type.Offers<&T::PropertyName, &T::IsDifferent, &T::DayFloat, &T::NightFloat>();
}
void M_ShaderSetKeyword::Describe(Description<M_ShaderSetKeyword>& type) {
  type.Offers<&M_ShaderSetKeyword::PropertyName, &M_ShaderSetKeyword::IsDifferent>();
}
void C_DayNightTextureProcess::Describe(Description<C_DayNightTextureProcess>& type) {
  using T = C_DayNightTextureProcess;
  type.Offers<&T::DayColor, &T::DayTexture, &T::DayHDRColor, &T::DayIntensity, &T::NightColor, &T::NightTexture,
              &T::NightHDRColor, &T::NightIntensity, &T::GetHDRColorToColor>();
}
void C_DayNightProfabProcess::Describe(Description<C_DayNightProfabProcess>& type) {
  type.Offers<&C_DayNightProfabProcess::NightProfab, &C_DayNightProfabProcess::SetDayOrNight>();
}
void C_GaiaLightProcess::Describe(Description<C_GaiaLightProcess>& type) {
  using T = C_GaiaLightProcess;
  type.Offers<&T::Hour, &T::Min, &T::CurrentTime, &T::CheckKey, &T::ReverseTime, &T::AddKey>();
}
// Holds the component types that can be made; DayNightSwitch and MaterialSwitch are abstract, so
// they can't be listed.
static const Registered<C_DayNightChangeManager, M_LineRender_ShaderSetFloat, C_DayNightProfabProcess,
                        C_GaiaLightProcess, M_SetLightmapIndex, M_DayNightSceneObject, M_DayNightLight,
                        M_ShaderSetTexture, M_ShaderSetColor, M_ShaderSetFloat, M_ShaderSetKeyword,
                        C_DayNightTextureProcess>
    registered;

}  // namespace vorlix
