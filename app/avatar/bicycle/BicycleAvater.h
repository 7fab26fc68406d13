// Dresses the bicycle that a figure carries in its skeleton. A thing to put on it brings a whole bicycle's bones; its
// meshes, paint and placements go onto the components that belong to it.
#pragma once
#include <set>

#include "app/avatar/figure/BaseAvater.h"

namespace vorlix {

struct EqPartData;

/// One component: a bone of the bicycle with its meshes.
class BicycleAvaterPart : public AvaterPort {
 public:
  BicycleAvaterPart(Object* role, Object* hips, Object* part, BoneTablePtr bones, std::set<std::string> subBones);

  /// Leaves the new object whole, for the other components that it's for.
  void f_ChangeAvatar(int slot, Object& newObject, int id) override;
  void f_TakeOff() override;
  void ChangeMaterial(const MaterialPtr& material) override;
  using AvaterPort::f_ChangeMaterial;
  void f_ChangeMaterial(const AvaterPartDT& row) override;
  void f_ChangeMaterial(const MaterialPtr& material, std::string_view hue, float offset, float brightness) override;
  void f_ChangeMaterial(const MaterialPtr& material, const TexturePtr& texture, std::string_view hue, float offset,
                        float brightness) override;
  void f_ChangeTexture(const TexturePtr& texture) override;
  /// White for an empty text, else red, green, blue and perhaps alpha.
  static Colour GenHueColor(std::string_view hue);

 private:
  Object* GetBone();
  void f_SetNewBone(Object& bone);
  void f_DeleteBone(const std::set<std::string>& kept);
  std::vector<PartRenderer*> Renderers();

  std::string _strPart;
  std::set<std::string> _SubBone;  // they belong to other components
};

class BicycleAvater : public BaseAvater {
 public:
  enum Slot { BIKE = int(GameEM::EM_RolePart::bike), FRAME, WHEEL, CHAIN, BARTAPE, SADDLE, LIGHTS };

  /// For the app; `f_Init` takes the components from the design tables.
  void Init(Object& role);
  void f_Init(Object& role) override;
  bool f_GetInit() const override { return _bInit && m_isDisplay; }
  void SetRoleInfo(int gender, int size, int race) { m_gender = gender, m_size = size, m_race = race; }

  void Chanage(int slot, const EqPartData& part, Object& newObject, const MaterialPtr& material, int id);
  void f_Chanage(const AvaterPartDT& row, Object& newObject, int id) override;
  /// Which components a thing of that slot is put on.
  static std::vector<int> GetEMList(int slot);
  static std::vector<int> f_GetEMList(int slot);
  /// Rows for the design tables, as the app has its bicycles.
  static std::vector<BikePartDT> Components();
  /// Places for feet, hands and hips belong to the part that they're on, and so does the saddle: its file may have
  /// moved them, and whatever else is put on leaves them there. 0 for any other bone.
  static int PartWithPlace(std::string_view bone);

  void f_DisPlayAvatar(bool isShown);
  /// Hides the whole bicycle, whatever the slot.
  void f_TakeOff(int slot) override;
  /// For good. It can still be copied until the frame ends.
  void DestroyBicycle();
  void ShowBike(bool isShown);
  Object* f_GetCurBike() const { return _CurBicycle.Get(); }
  Object* f_GetBone(std::string_view name) const override;
  /// A whole bicycle and separate parts exclude each other: what has to be put on when the first part comes.
  std::vector<AvatarDefaultDT> CheckDefaultBike(int slot);
  using BaseAvater::f_GetAvaterBuf;
  Bytes f_GetAvaterBuf() const override;

  // ---- Where hands, feet and hips belong (BikeIK.cpp)
  Object* f_GetIK(std::string_view name) const { return BaseAvater::f_GetBone(name); }  // hidden ones too
  void f_SetIK(const std::string& name, Vec3 position, Vec3 angles);
  void f_SetIK(const std::string& name, Vec3 position, Vec3 angles, Vec3 scale);
  Bytes f_GetFootIKBuf() const;
  Bytes f_GetHandleIKBuf() const;
  Bytes f_GetSeatIKBuf() const;
  Bytes f_GetIKBuf() const;
  /// From the file of a part, when there is one in the app's data folder.
  void f_LoadIK(int slot, const std::string& id, const std::string& name);
  void f_LoadBikeIK(ByteView bytes);
  void f_LoadFootIK(ByteView bytes);
  void f_LoadHandIK(ByteView bytes);
  void f_LoadSeatIK(ByteView bytes);
  void f_ResetIK();
  /// Whose files describe what's on the bicycle now.
  std::vector<int> GetDeleteIK() const;
  /// Puts the rider on the seat.
  void f_InitBikePos();
  void InitRoleHip();

 protected:
  void getBone(Object& bone) override;

 private:
  void Prepare(Object& role);
  std::set<std::string> ReadSubBones(const std::vector<std::string>& entries) const;
  void AddComponent(int slot, const std::vector<std::string>& subBones, bool isNeeded);
  void AddPlainPorts();
  void Finish(int slot, const std::vector<int>& components, Object& newObject, int id, const std::string& fileId,
              const std::string& fileName);
  void PutHipsOnSeat(std::string_view carrier, bool isWorld);
  void RaiseSaddle(float by);

  Ref<Object> _CurBicycle, m_hipsBone;
  bool m_isDisplay = false;
  int m_gender = 0, m_size = 0, m_race = 0;
};

}  // namespace vorlix
