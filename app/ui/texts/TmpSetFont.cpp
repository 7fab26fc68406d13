#include "app/ui/texts/TmpSetFont.h"

#include "app/core/VorlixSystem.h"
#include "app/core/language/ChangeLanguage.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/VorlixResource.h"
#include "engine/base/Log.h"
#include "engine/base/values/Curve.h"
#include "engine/journey/NewApp.h"
#include "engine/render/Faces.h"

namespace vorlix {
namespace {

/// By font size: how much a letter grows, how wide its outline is, and how much more of both the system's font needs.
struct Strength {
  float size, dilate, outline, osDilate, osOutline;
};
constexpr Strength Strengths[] = {
    {20, 0.3f, 0.5f, 2.6f, 2.2f},   {24, 0.3f, 0.35f, 2.6f, 2.2f},  {26, 0.25f, 0.3f, 2.6f, 2.2f},
    {28, 0.25f, 0.4f, 2.6f, 2.2f},  {29, 0.15f, 0.15f, 2.6f, 2.6f}, {30, 0.24f, 0.4f, 0, 0},
    {32, 0.24f, 0.4f, 2.8f, 2.0f},  {34, 0.24f, 0.4f, 2.8f, 2.0f},  {36, 0.4f, 0.4f, 2.2f, 2.8f},
    {40, 0.26f, 0.36f, 2.8f, 2.0f}, {42, 0.3f, 0.4f, 0, 0},         {44, 0.11f, 0.35f, 2.8f, 2.0f},
    {48, 0.18f, 0.28f, 2.8f, 2.0f}, {54, 0.2f, 0.3f, 2.8f, 2.0f},   {62, 0.25f, 0.3f, 2.8f, 2.0f},
    {64, 0.15f, 0.24f, 2.8f, 2.0f}, {84, 0.15f, 0.2f, 2.8f, 2.0f},  {88, 0.15f, 0.21f, 2.8f, 2.0f},
    {96, 0.1f, 0.15f, 2.8f, 2.0f},  {102, 0.15f, 0.21f, 2.8f, 2.0f}};

/// Flat at each known size; 0 isn't a value.
Curve CurveOf(float Strength::*value) {
  Curve curve;
  for (auto& one : Strengths)
    if (one.*value > 0) curve.keys.push_back({one.size, one.*value});
  return curve;
}

struct Preset {
  TmpFontAssetManager::TmpData data;
  bool useOSFont;
  MaterialPtr material;
};
std::vector<Preset> presets;
const ResetByNewApp reset(&TmpFontAssetManager::ClearFontMaterialDictionary);

}  // namespace

MaterialPtr TmpFontAssetManager::GetMaterialPreset(float fontSize, const std::shared_ptr<TmpStyle>& style,
                                                   bool useOSFont, bool automaticOutline) {
  const TmpData data{fontSize, style};
  for (auto& known : presets)
    if (known.data == data && known.useOSFont == useOSFont) return known.material;
  return CreateTmpStyleMaterialPreset(data, useOSFont, automaticOutline);
}

MaterialPtr TmpFontAssetManager::CreateTmpStyleMaterialPreset(const TmpData& data, bool useOSFont,
                                                              bool automaticOutline) {
  static const Curve dilates = CurveOf(&Strength::dilate), outlines = CurveOf(&Strength::outline),
                     osDilates = CurveOf(&Strength::osDilate), osOutlines = CurveOf(&Strength::osOutline);
  const TmpStyle& style = *data.style;
  float dilate = style.FaceDilate, outline = style.OutlineWidth, sharpness = style.Sharpness;
  if (automaticOutline) {
    dilate = dilates.At(data.fontSize) * (useOSFont ? osDilates.At(data.fontSize) : 1);
    outline = outlines.At(data.fontSize) * (useOSFont ? osOutlines.At(data.fontSize) : 1);
    sharpness = 0.7f;
  }
  auto material = std::make_shared<Material>("Text");
  material->SetKeyword("OUTLINE_ON", automaticOutline || outline > 0);
  material->SetFloat("_FaceDilate", dilate);
  material->SetFloat("_OutlineWidth", outline);
  material->SetFloat("_Sharpness", sharpness);
  material->SetColour("_FaceColor", style.FaceColor);
  material->SetColour("_OutlineColor", style.OutlineColor);
  presets.push_back({data, useOSFont, material});
  return material;
}

std::string TmpFontAssetManager::GetOsFontPath() {
  static const std::string path = Faces::FindFile("NotoSansCJK-Regular");
  return path;
}
void TmpFontAssetManager::ClearFontMaterialDictionary() { presets.clear(); }

// ---- On a text

/// A text that keeps the app's own font keeps its words too.
void TmpSetFont::OnCreated() {
  if (auto* words = Get<ChangeLanguage>()) words->KeepsText = fontSource == FontSource::Default;
}

void TmpSetFont::OnStarted() {
  if (!m_tmpStyle && !m_styleName.empty() && VorlixSystem::Resource)
    m_tmpStyle = VorlixSystem::Resource->GetScriptObject<TmpStyle>(m_styleName);
  LanguageManager::Instance().SetLanguageFinished.Add({this, &TmpSetFont::SetFont});
  SetFont();
}

void TmpSetFont::OnDestroyed() { LanguageManager::Instance().SetLanguageFinished.Remove({this, &TmpSetFont::SetFont}); }

bool TmpSetFont::SelectFont(bool systemUsesOSFont) const {
  return fontSource == FontSource::OS || (fontSource == FontSource::ByLanguageSetting && systemUsesOSFont);
}

void TmpSetFont::SetFont() { Draw(SelectFont(LanguageManager::Instance().IsCJ())); }

void TmpSetFont::SetFontStyle(std::shared_ptr<TmpStyle> style, bool automaticOutline) {
  m_tmpStyle = std::move(style);
  AddDefultOutline = automaticOutline;
  SetFont();
}

void TmpSetFont::Draw(bool useOSFont) {
  if (!m_tmpStyle) return Log::Error("[Tmp Font] 請為{}指定tmp style!", GetName());
  auto& text = *Get<Text>();
  text.SetFont(TmpFontAssetManager::GetFontAsset(useOSFont));
  text.SetMaterial(TmpFontAssetManager::GetMaterialPreset(text.GetFontSize(), m_tmpStyle, useOSFont, AddDefultOutline));
  text.SetCharacterSpacing(m_tmpStyle->CharacterSpacing);
}

void TmpSetFont_3DAsset::OnStarted() {
  fontSource = useOsFont ? FontSource::OS : FontSource::Default;
  AddDefultOutline = false;
  TmpSetFont::OnStarted();
}

void TmpStyleBase::Describe(Description<TmpStyleBase>& type) {
  type.Offers<&TmpStyleBase::CharacterSpacing, &TmpStyleBase::FaceColor, &TmpStyleBase::OutlineColor>();
}
void TmpStyle::Describe(Description<TmpStyle>& type) {
  type.Base<TmpStyleBase>().Offers<&TmpStyle::FaceDilate, &TmpStyle::OutlineWidth, &TmpStyle::Sharpness>();
}

void TmpFontAssetManager::Describe(Description<TmpFontAssetManager>& type) {
  using T = TmpFontAssetManager;
  type.Offers<&T::DefaultFontAsset, &T::OsFontAsset, &T::GetFontAsset, &T::GetOsFontPath,
              &T::ClearFontMaterialDictionary>();
}
void TmpSetFont::Describe(Description<TmpSetFont>& type) {
  type.Needs<Text>()
      .Field("fontSource", &TmpSetFont::fontSource)
      .Field("m_tmpStyle", &TmpSetFont::m_styleName)
      .Field("AddDefultOutline", &TmpSetFont::AddDefultOutline)
      .Offers<&TmpSetFont::SetFont, &TmpSetFont::SetFontStyle, &TmpSetFont::SelectFont, &TmpSetFont::Draw>();
}
void TmpSetFont_3DAsset::Describe(Description<TmpSetFont_3DAsset>& type) {
  type.Base<TmpSetFont>().Needs<Text>().Field("useOsFont", &TmpSetFont_3DAsset::useOsFont);
}
static const Registered<TmpFontAssetManager, TmpStyle, TmpSetFont, TmpSetFont_3DAsset> registered;

}  // namespace vorlix
