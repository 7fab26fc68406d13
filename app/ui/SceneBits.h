// Small things of scenes and cards.
#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

/// The kinds of rides that a route is made for, as tags in rows.
class ModeHint : public Component {
 public:
  void EnableFreerideTag() { EnableTag("FREERIDE"); }
  void EnableERGTag() { EnableTag("ERG"); }
  void EnableEventTag() { EnableTag("EVENT"); }
  /// Places the tags once this frame is over; until then nothing shows.
  Step Draw();
  static void Describe(Description<ModeHint>& type);

 private:
  void EnableTag(std::string_view name);
  void Arrange();
  std::vector<Ref<Rectangle>> modes;
};

/// Turns about its own upright axis.
class RotatingLight : public Component {
 public:
  void OnFrame() override;
  static void Describe(Description<RotatingLight>& type);

 private:
  float rotationSpeed = 100;  // degrees a second
};

/// Hands parts of a model to who wants to hold on to them.
class BoneTransformBinder : public Component {
 public:
  struct BoneMap {
    std::string target, bone;  // what it's for; its name anywhere in the model, or its path
    static void Describe(Description<BoneMap>& type);
  };
  Event<const std::string&, Object*> onUpdated;  // none when the model has no such part
  void UpdateBoneTransform();
  static void Describe(Description<BoneTransformBinder>& type);

 private:
  Ref<Object> model;
  std::vector<BoneMap> humanBoneMaps, genericBoneMaps;
};

}  // namespace vorlix
