// Proportions of a figure: sliders that make limbs longer or thicker, and others that act on the worn things' blend
// shapes.
#pragma once
#include <map>

#include "app/avatar/files/GameEM.h"
#include "engine/base/values/Bytes.h"
#include "engine/stage/Animator.h"

namespace vorlix {

/// Which blend shapes a slider moves, by the part slot of the thing that has them.
using BlendShapes = std::map<int, std::vector<int>>;

struct BoneDeformerItem {
  BlendShapes BoneList;
  float _fCurValue = 0;

  void f_AddList(int slot, int index);
  void SetValue(float value) { _fCurValue = value; }
  float f_GetCurValue() const { return _fCurValue; }
};

/// The sliders and the values that the editor keeps for them.
class BoneDeformer {
 public:
  BoneDeformer() { f_InitBoneData(); }
  void f_InitBoneData();
  void SetBoneValue(std::string_view slider, float value);
  float f_GetValue(std::string_view slider) const;
  BlendShapes GetBoneList(std::string_view slider) const;
  /// Whole numbers, in the sliders' order.
  Bytes f_GetDeformerBuf() const;
  std::string GetDeformerJson() const;

 private:
  const BoneDeformerItem* Find(std::string_view slider) const;
  std::map<std::string, BoneDeformerItem, std::less<>> _BoneDictionary;
};

class DeformerManager {
 public:
  explicit DeformerManager(Object& role);

  BoneDeformer _BoneDeformer;
  float _fInitBoneDeformer = 25;  // the value at which the skeleton is as it was made

  void f_InitBoneDeformer(float value) { _fInitBoneDeformer = value; }
  /// Reshapes the skeleton; sliders for blend shapes do nothing here.
  void f_Deformer(std::string_view slider, float value);
  float f_GetDeformerScale(float most, float least, float value) const;
  float f_GetDeformerPos(float most, float least, float value) const;

  void SetBoneValue(std::string_view slider, float value) { _BoneDeformer.SetBoneValue(slider, value); }
  float f_GetDeformerValue(std::string_view slider) const { return _BoneDeformer.f_GetValue(slider); }
  BlendShapes GetBoneList(std::string_view slider) const { return _BoneDeformer.GetBoneList(slider); }
  Bytes f_GetDeformerBuf() const { return _BoneDeformer.f_GetDeformerBuf(); }
  std::string GetDeformerJson() const { return _BoneDeformer.GetDeformerJson(); }
  Object* GetBike() const { return tCurBike.Get(); }

 private:
  /// Takes bones out of the reach of what's done to those above them, and puts them back in the end.
  class Detached;
  struct OriginTransform {
    Ref<Object> tBone, tParent;
    Vec3 vOriginPos{0};
    Quat vOriginRot{1, 0, 0, 0};
    void f_InitPos();
    void f_RePos();
  };
  Object* Bone(std::string_view name) const;
  void AddSlideParent(const std::string& name, HumanBone bone);
  void Stretch(std::initializer_list<const char*> bones, float scale);
  void Slide(std::initializer_list<const char*> parents, float offset);
  void Thicken(std::initializer_list<const char*> bones, float scale);

  Ref<Object> m_role, _oModel, tCurBike;
  std::map<std::string, OriginTransform, std::less<>> _dicOriginTransform;
};

}  // namespace vorlix
