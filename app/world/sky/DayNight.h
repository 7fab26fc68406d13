// Things that look different by day and by night, and the manager that tells them when to change.
#pragma once
#include "engine/stage/Light.h"
#include "engine/stage/Model.h"
#include "engine/ui/Style.h"

namespace vorlix {

class DayNightSwitch : public Component {
 public:
  virtual void SetDay() = 0;
  virtual void SetNight() = 0;
};

/// On the object that groups a route's special scenery, on the lists of what stands on a tile, and on the rider.
class C_DayNightChangeManager : public Component {
 public:
  /// Collects all switches below its object; on the object "Player" those of the whole scene.
  void Init();
  void SetDay() { Tell(true); }
  void SetNight() { Tell(false); }
  /// Share of the day that has passed.
  static float GetTimeOfDayMainValue();
  static bool IsDayAt(float time) { return time >= 0.25f && time < 0.7916667f; }  // 6:00 up to 19:00

  float CurrentTime = 0;
  enum : uint8_t { Unknown, Day, Night } ISDay = Unknown;
  bool INitOK = false;

  void OnFrame() override;
  static void Describe(Description<C_DayNightChangeManager>& type);

 private:
  void Tell(bool isDay);
  std::vector<Ref<DayNightSwitch>> m_switches;
};

/// Objects that are there by day only, or by night only.
class M_DayNightSceneObject : public DayNightSwitch {
 public:
  Ref<Object> OnlyDayGo, OnlyNightGo;
  void SetDay() override;
  void SetNight() override;
  static void Describe(Description<M_DayNightSceneObject>& type);
};

/// Its object's light burns at night.
class M_DayNightLight : public DayNightSwitch {
 public:
  void SetDay() override;
  void SetNight() override;
  static void Describe(Description<M_DayNightLight>&) {}
};

/// On a model that is light itself, made beforehand: what a lantern throws on the ground. By day there's none.
class M_SetLightmapIndex : public DayNightSwitch {
 public:
  void SetDay() override;
  void SetNight() override;
  static void Describe(Description<M_SetLightmapIndex>&) {}
};

/// What changes a value of its object's first material.
class MaterialSwitch : public DayNightSwitch {
 public:
  std::string PropertyName = "_Color";
  bool IsDifferent = false;  // then it takes a copy for this object alone
  void SetDay() override { Change(true); }
  void SetNight() override { Change(false); }

 protected:
  virtual void Set(Material& material, bool isDay) = 0;
  virtual void OnNoMaterial() {}
  void Change(bool isDay);

 private:
  MaterialPtr m_material;
};

class M_ShaderSetTexture : public MaterialSwitch {
 public:
  TexturePtr DayTexture, NightTexture;
  M_ShaderSetTexture() { PropertyName = "_MainTex"; }
  void Set(Material& material, bool isDay) override;
  static void Describe(Description<M_ShaderSetTexture>& type);
};

class M_ShaderSetColor : public MaterialSwitch {
 public:
  StyleColour DayColor, NightColor;
  float DayIntensity = 0, NightIntensity = 0;  // stops: each one more doubles it
  void Set(Material& material, bool isDay) override;
  static void Describe(Description<M_ShaderSetColor>& type);
};

class M_ShaderSetFloat : public MaterialSwitch {
 public:
  float DayFloat = 0, NightFloat = 0;
  void Set(Material& material, bool isDay) override;
  static void Describe(Description<M_ShaderSetFloat>& type);

 protected:
  void OnNoMaterial() override { SetEnabled(false); }
};

/// The same for lines, which are models like any other.
class M_LineRender_ShaderSetFloat : public M_ShaderSetFloat {
 public:
  static void Describe(Description<M_LineRender_ShaderSetFloat>& type) { type.Base<M_ShaderSetFloat>(); }
};

/// On at night.
class M_ShaderSetKeyword : public MaterialSwitch {
 public:
  M_ShaderSetKeyword() { PropertyName = "_EMISSION"; }
  void Set(Material& material, bool isDay) override;
  static void Describe(Description<M_ShaderSetKeyword>& type);
};

/// Windows and signs: their own light, texture and colour.
class C_DayNightTextureProcess : public DayNightSwitch {
 public:
  StyleColour DayColor, DayHDRColor, NightColor, NightHDRColor;
  TexturePtr DayTexture, NightTexture;
  float DayIntensity = 0, NightIntensity = 0;

  C_DayNightTextureProcess() { NightHDRColor = Colour{0, 0, 0, 0}; }
  void SetDayOrNight(bool iIsDay) { iIsDay ? SetDay() : SetNight(); }
  void SetDay() override;
  void SetNight() override;
  /// For those who make scenes: the log tells how bright it glows now.
  void GetHDRColorToColor() const;
  void OnCreated() override;
  static void Describe(Description<C_DayNightTextureProcess>& type);

 private:
  MaterialPtr m_material;
};

/// Puts something made for the night in its object's place. Whoever has it switches it; the manager doesn't.
class C_DayNightProfabProcess : public Component {
 public:
  std::string NightProfab;  // a template's name
  Ref<Object> DayGO, NightGO;
  bool IsDay = true;
  void SetDayOrNight(bool iIsDay);
  void OnCreated() override;
  static void Describe(Description<C_DayNightProfabProcess>& type);
};

/// For those who make scenes: sets the hour and tells what share of the day it is, and the other way round.
class C_GaiaLightProcess : public Component {
 public:
  int Hour = 0, Min = 0;
  float CurrentTime = 0;
  void CheckKey();
  void ReverseTime();
  /// From now on that hour looks as the day does now. The log has the whole profile, to be kept as a file.
  void AddKey();
  static void Describe(Description<C_GaiaLightProcess>& type);
};

/// The world's water for a route: hidden when it names none.
struct C_SetGaiaWaterProfile {
  C_SetGaiaWaterProfile(Object& iGAIA, std::string_view iProfileName);
};

/// The first material of the object's model; null without one. With `isOwn` it becomes a copy for that object.
MaterialPtr MaterialOn(const Object& object, bool isOwn = false);

}  // namespace vorlix
