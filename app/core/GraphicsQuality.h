// How much the app draws: the level that suits this computer, the one that the rider chose, and what they switch.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace vorlix {

enum class QualityLevel { Low, Medium, High, Ultra };

/// What a level is judged by.
struct GraphicsFigures {
  int VendorId = 0;  // 0x8086 is Intel
  int Processors = 1;
  int GraphicsMemory = 0, SystemMemory = 0;  // MB

  static GraphicsFigures OfThisComputer();
};

struct QulityJudge {
  /// 0 to 3.
  static int GetLevel(const GraphicsFigures& figures = GraphicsFigures::OfThisComputer());
  /// A table may know the model better.
  static int GetLevel(const std::string& model, std::string_view table);
};

/// What a level stands for. The picture follows `Screen::WorldQuality`, which is set from here, and the sky `Fog` and
/// `Clouds` and the finished picture `PostEffects`.
struct VorlixQualitySetProcess {
  static inline int Quality = 1;
  static inline int AntiAliasing = 2;            // samples, 0 for none
  static inline int MipmapLimit = 2;             // the largest steps of each texture that are left out
  static inline bool Fog = true, Clouds = true;  // that the weather brings; a fair sky costs nothing
  static inline bool PostEffects = true;
  /// Kept for who asks: a shadow is its thing's own shape, as sharp as the picture.
  enum class Resolution { Medium, High };
  static inline Resolution ShadowResolution = Resolution::High;

  static void SetQuality(int quality);
  static void SetNowQualityAnyWhere();
  /// Once the world of a ride stands.
  static void SetNowQualityInVorlixMap();
  static void LowQuality();
  static void MiddleQuality();
  static void HightQuality() { OpenClound(); }
  static void Ultra() { HightQuality(); }
  static void OpenClound() { Clouds = true; }
  static void CloseClound() { Clouds = false; }
  static void ClosePostEffect() { PostEffects = false; }
  static void Check_World_ClosePostEffectInVorlixMap() {
    if (Quality <= 0) ClosePostEffect();
  }
  static void Video_ClosePostEffectInVorlixMap() { ClosePostEffect(); }

  static void SetShadowDistance(float metres);
  static void SetLowShadowDistance() { SetShadowDistance(0); }
  static void SetMiddleShadowDistance() { SetShadowDistance(100); }
  static void SetHightShadowDistance() { SetShadowDistance(100); }
  static void SetUltraShadowDistance() { SetShadowDistance(100); }
  static void SetUltrashadowResolution() { ShadowResolution = Resolution::High; }
  static void SetHighshadowResolution() { ShadowResolution = Resolution::Medium; }
  static void SetMiddleshadowResolution() { ShadowResolution = Resolution::High; }
  static void SetLowShadowResolution() { ShadowResolution = Resolution::High; }
};

/// The rider's choice, stored once they made one.
struct GraphicsQuality {
  static inline QualityLevel NowQulityLevel = QualityLevel::Medium;
  static constexpr std::string_view QualityLevelDefine[] = {"GRAPHIC_QUALITY_L", "GRAPHIC_QUALITY_M",
                                                            "GRAPHIC_QUALITY_H", "GRAPHIC_QUALITY_U"};
  /// The stored level, else one below what this computer could do.
  static void LoadQulityConfig(const GraphicsFigures& figures = GraphicsFigures::OfThisComputer());
  static void SaveQulityConfig();
  static void Choose(QualityLevel level);  // applies and stores it
  static void SetVideoLowQulity();         // without touching the choice
  static void ResetOriginalQulity();
  static void Reset();
};

}  // namespace vorlix
