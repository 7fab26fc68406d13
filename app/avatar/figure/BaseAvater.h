// Dresses one part of a figure: the body, a bicycle, or accessories. It holds the skeleton's bones by name and a port
// for each slot.
#pragma once
#include "app/avatar/figure/AvaterPort.h"
#include "app/avatar/files/GameEM.h"

namespace vorlix {

class BaseAvater {
 public:
  virtual ~BaseAvater() = default;
  virtual void f_Init(Object& role) = 0;
  virtual bool f_GetInit() const { return _bInit; }
  /// For a slot whose object has its name: a child of `objects`, or a bone.
  virtual void f_AddPart(int slot, Object& hips, Object* objects, bool isBone);
  /// As the avatar editor dresses.
  virtual void f_Chanage(const AvaterPartDT& row, Object& newObject, int id);
  virtual void f_TakeOff(int slot);
  void f_TakeOff(GameEM::EM_RolePart slot) { f_TakeOff(int(slot)); }

  void f_ChangeMaterial(const AvaterPartDT& row, int slot);
  void f_ChangeMaterial(const AvaterPartDT& row, int slot, int index);
  virtual void f_ChangeMaterial(int slot, const MaterialPtr& material, const TexturePtr& texture, std::string_view hue,
                                float offset, float brightness);

  /// The worn ids, as files and messages hold them.
  virtual Bytes f_GetAvaterBuf() const { return {}; }
  int f_GetAvaterBuf(int slot) const;
  /// Notes an id without dressing.
  void f_SetAvatar(int id, int slot);
  /// Null and an error in the log when there's none of that name.
  virtual Object* f_GetBone(std::string_view name) const;
  int f_GetBoneCount() const { return int(_dirHips->size()); }
  AvaterPort* GetPort(int slot) const;

 protected:
  virtual void getBone(Object& bone) = 0;  // puts a tree into the table
  Bytes IdsOf(std::initializer_list<GameEM::EM_RolePart> slots) const;

  Ref<Object> m_role;
  std::map<int, std::unique_ptr<AvaterPort>> _dirData;
  BoneTablePtr _dirHips = std::make_shared<BoneTable>();
  bool _bInit = false;
};

class RoleAvater : public BaseAvater {
 public:
  void f_Init(Object& role) override;
  /// Wears something in one of the body's slots.
  void Chanage(int slot, const MaterialPtr& material, Object& newObject, int id);
  void ChangeMaterial(int slot, const MaterialPtr& material);
  /// Also hair that's tied back.
  void DyeHair(const MaterialPtr& material);
  void f_BoneDeformer(int slot, int index, float weight);
  /// Several blend shapes by slot: what a slider moves.
  void f_BoneDeformer(const std::map<int, std::vector<int>>& shapes, float weight);
  /// Shows the body, or the costume that stands for all of it.
  void f_DisPlayAvatar(bool isShown);
  using BaseAvater::f_GetAvaterBuf;
  Bytes f_GetAvaterBuf() const override;
  Bytes f_GetSpecialAvaterBuf() const;

 protected:
  void getBone(Object& bone) override;

 private:
  AvaterPort& PortOf(int slot) const;
  bool _bDisPlay = true;
};

/// Things that hang on a figure and may move by themselves.
class AccessoriesAvater : public BaseAvater {
 public:
  void f_Init(Object& role) override;
  void f_AddPart(int slot, Object& hips, Object* objects, bool isBone) override;
  void f_SetAccessoriesAnimClip(std::string_view state, int slot);

 protected:
  void getBone(Object& bone) override;
};

class AccessoriesAvaterPart : public AvaterPort {
 public:
  using AvaterPort::AvaterPort;
  void f_ChangeAvatar(int slot, Object& newObject, int id) override;
  using AvaterPort::f_ChangeMaterial;
  void f_ChangeMaterial(const AvaterPartDT& row) override;
  void f_ChangeMaterial(const MaterialPtr& material, std::string_view hue, float offset, float brightness) override;
  void f_ChangeMaterial(const MaterialPtr& material, const TexturePtr& texture, std::string_view hue, float offset,
                        float brightness) override;
  void f_ChangeTexture(const TexturePtr& texture) override;
  void f_SetAccessoriesAnimClip(std::string_view state);

 private:
  std::vector<PartRenderer*> Renderers() const;
};

}  // namespace vorlix
