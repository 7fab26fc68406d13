// Puts the pictures of many images into few textures, so that they're drawn together.
#pragma once
#include "engine/ui/Graphics.h"

namespace vorlix {

/// Where free room is left in an atlas: a tree of regions whose leaves are free.
class TextureContainer {
 public:
  enum class Anchor { LeftDown, RightUp };
  struct Region {
    int x = 0, y = 0, width = 0, height = 0;
  };
  explicit TextureContainer(Region space) : m_space(space) {}

  /// Where a texture of this size lands, without its padding; none when it doesn't fit.
  std::optional<Region> Push(int width, int height, int padding);

 private:
  std::optional<Region> Find(int width, int height, Anchor anchor) const;
  bool Split(const Region& target, Anchor anchor);

  Region m_space;
  bool m_isSplit = false;
  std::vector<TextureContainer> m_nodes;
};

namespace TexturePacker {

struct Placed {
  TexturePtr texture;
  TextureContainer::Region place;  // from the lower left corner
};
/// One list for each atlas. Textures that are larger than it belong to none; after ten atlases it gives up.
std::vector<std::vector<Placed>> SplitTexturesForAtlas(const std::vector<TexturePtr>& source, int maxSize, int padding);

}  // namespace TexturePacker

class ImageCombiner : public Component {
 public:
  /// For all images below that aren't another combiner's and whose pixels are in memory.
  void Combine();
  /// Gives the images their own pictures back.
  void Clear();
  void OnDestroyed() override { Clear(); }
  static void Describe(Description<ImageCombiner>& type);

 private:
  bool Takes(const Image& image) const;

  int atlasSize = 2048, atlasPadding = 8;
  std::vector<std::pair<Ref<Image>, Sprite>> sprites;  // what they showed before
  std::vector<TexturePtr> atlases;
};

}  // namespace vorlix
