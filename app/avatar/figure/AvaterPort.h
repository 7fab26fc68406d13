// One slot of a dressed figure: what's worn there, how it's painted, and which bones it brought along.
#pragma once
#include <map>

#include "app/avatar/figure/Parts.h"
#include "app/avatar/files/DesignTables.h"

namespace vorlix {

/// The objects of a skeleton by name. All ports of a figure share one.
using BoneTable = std::map<std::string, Ref<Object>, std::less<>>;
using BoneTablePtr = std::shared_ptr<BoneTable>;

/// "255-128-0" with an optional alpha; none for another count of numbers.
std::optional<Colour> ParseHue(std::string_view text);
/// Sets the two colours that a hue goes to.
void SetHue(Material& material, Colour colour);

class AvaterPort {
 public:
  static constexpr int NOTHING = -99;

  AvaterPort(Object* role, Object* hips, Object* part, BoneTablePtr bones);
  virtual ~AvaterPort() = default;

  // ---- Wearing. What's handed in is used up.
  virtual void f_ChangeAvatar(int slot, Object& newObject, int id);
  /// With the paint of a row of the design tables.
  void f_Change(const AvaterPartDT& row, Object& newObject, int id);
  /// The new thing's object becomes the slot's own.
  virtual void f_AddPart(int slot, Object& newObject);
  virtual void f_TakeOff();
  /// Finds the slot's object again when it has none.
  void CheckPartModel(int slot);
  void f_DisPlayAvatar(bool isShown);
  bool IsDisplayed() const { return _bDisPlayer; }

  // ---- Paint
  virtual void ChangeMaterial(const MaterialPtr& material);
  virtual void f_ChangeMaterial(const MaterialPtr& material, std::string_view hue, float offset, float brightness);
  virtual void f_ChangeMaterial(const MaterialPtr& material, const TexturePtr& texture, std::string_view hue,
                                float offset, float brightness);
  virtual void f_ChangeMaterial(const AvaterPartDT& row);
  /// One of the row's colours.
  virtual void f_ChangeMaterial(const AvaterPartDT& row, int index);
  virtual void f_ChangeTexture(const TexturePtr& texture);
  virtual void f_ChangeColorHue(Material* material, std::string_view hue);
  virtual void f_ChangeColorHue(PartRenderer* renderer, Colour colour);

  // ---- Blend shapes: remembered also while nothing is worn, so that new things follow the body
  void f_BoneDeformer(int index, float weight);
  void f_BoneDeformer();

  void f_SetAvatar(int id) { iAvatarClass = id; }
  int f_GetAvater() const { return iAvatarClass; }

 protected:
  void f_ChangeMesh(int slot, PlainPart& source, Object& newObject, int id);
  void HangOnSkeleton(SkinnedPart& part);
  Object* FindAnchor(int slot, const Object& newObject);
  /// Moves bones that the skeleton lacks into it, to where they hung.
  void ChangeHipsChild(Object& target);
  Object* FindBone(std::string_view name) const;
  void TellFigure() const;

  Ref<Object> m_role, _oRoleHips, _oPartModel;
  Ref<PartRenderer> _PartRender;
  MaterialPtr _oMaterial;
  int iAvatarClass = NOTHING;
  bool _bDisPlayer = true;
  BoneTable _aChangeHips;  // of what was worn
  BoneTablePtr _dirHips;
  std::map<int, float> _dirDeformerData;
};

/// The six columns of a row for the model that the editor shows; none for another detail level.
struct RowPaint {
  std::string_view materials, texture, hue, offset, brightness;
  static std::optional<RowPaint> Of(const AvaterPartDT& row);
};

}  // namespace vorlix
