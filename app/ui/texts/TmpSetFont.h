// Texts that stand out on their own: with an outline that fits their size, over the world or over pictures.
#pragma once
#include "engine/ui/Graphics.h"

namespace vorlix {

enum class FontSource {
  ByLanguageSetting,  // the system's font for Chinese and Japanese, else the app's
  Default,            // the app's
  OS                  // the system's
};

/// How such a text is coloured. Kept as a settings asset.
struct TmpStyleBase {
  float CharacterSpacing = 0;
  Colour FaceColor, OutlineColor{0, 0, 0, 1};
  static void Describe(Description<TmpStyleBase>& type);
};
/// And how strong it is without an automatic outline.
struct TmpStyle : TmpStyleBase {
  float FaceDilate = 0, OutlineWidth = 0, Sharpness = 1;
  static void Describe(Description<TmpStyle>& type);
};

/// One material for all texts of a size, a style and a font.
class TmpFontAssetManager {
 public:
  struct TmpData {
    float fontSize;
    std::shared_ptr<TmpStyle> style;
    bool operator==(const TmpData&) const = default;
  };
  /// The first to ask for a size and style decides whether their outline is automatic.
  static MaterialPtr GetMaterialPreset(float fontSize, const std::shared_ptr<TmpStyle>& style, bool useOSFont,
                                       bool automaticOutline);
  static MaterialPtr CreateTmpStyleMaterialPreset(const TmpData& data, bool useOSFont, bool automaticOutline);
  // Fonts go by their names.
  static std::string DefaultFontAsset() { return ""; }
  static std::string OsFontAsset() { return GetOsFontPath().empty() ? "" : "Noto Sans CJK TC"; }
  static std::string GetFontAsset(bool useOSFont) { return useOSFont ? OsFontAsset() : DefaultFontAsset(); }
  /// The file of the system's font for Chinese and Japanese; empty where there's none.
  static std::string GetOsFontPath();
  static void ClearFontMaterialDictionary();
  static void Describe(Description<TmpFontAssetManager>& type);
};

/// Gives the text beside it its font and outline, and follows the language.
class TmpSetFont : public Component {
 public:
  FontSource fontSource = FontSource::ByLanguageSetting;
  bool AddDefultOutline = true;
  std::string m_styleName;  // of the settings asset

  void SetFont();
  void SetFontStyle(std::shared_ptr<TmpStyle> style, bool automaticOutline);
  bool SelectFont(bool systemUsesOSFont) const;
  void Draw(bool useOSFont);

  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;
  static void Describe(Description<TmpSetFont>& type);

 private:
  std::shared_ptr<TmpStyle> m_tmpStyle;
};

/// The same for texts in the world, whose outline is always that of their style.
class TmpSetFont_3DAsset : public TmpSetFont {
 public:
  void OnStarted() override;
  static void Describe(Description<TmpSetFont_3DAsset>& type);

 private:
  bool useOsFont = false;
};

}  // namespace vorlix
