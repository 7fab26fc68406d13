#include "app/ui/pictures/ImageCombiner.h"

#include "engine/base/Log.h"

namespace vorlix {

constexpr std::string_view TEX_SUFFIX = "(Atlas)";

// ---- Finding room

std::optional<TextureContainer::Region> TextureContainer::Find(int width, int height, Anchor anchor) const {
  if (m_isSplit) {
    for (auto& node : m_nodes)
      if (auto found = node.Find(width, height, anchor)) return found;
    return std::nullopt;
  }
  if (m_space.width < width || m_space.height < height) return std::nullopt;
  if (anchor == Anchor::LeftDown) return Region{m_space.x, m_space.y, width, height};
  return Region{m_space.x + m_space.width - width, m_space.y + m_space.height - height, width, height};
}

bool TextureContainer::Split(const Region& target, Anchor anchor) {
  const int right = m_space.x + m_space.width, top = m_space.y + m_space.height;
  const int targetRight = target.x + target.width, targetTop = target.y + target.height;
  if (target.x >= right || targetRight <= m_space.x || target.y >= top || targetTop <= m_space.y) return false;
  if (m_isSplit) {
    bool isSplit = false;
    for (auto& node : m_nodes) isSplit |= node.Split(target, anchor);
    return isSplit;
  }
  m_isSplit = true;
  auto keep = [&](Region strip) {
    if (strip.width > 0 && strip.height > 0) m_nodes.emplace_back(strip);
  };
  if (anchor == Anchor::RightUp) {
    keep({m_space.x, m_space.y, target.x - m_space.x, m_space.height});
    keep({m_space.x, m_space.y, m_space.width, target.y - m_space.y});
  } else {
    keep({targetRight, m_space.y, right - targetRight, m_space.height});
    keep({m_space.x, targetTop, m_space.width, top - targetTop});
  }
  return !m_nodes.empty();
}

std::optional<TextureContainer::Region> TextureContainer::Push(int width, int height, int padding) {
  const int cellWidth = width + padding, cellHeight = height + padding;
  const Anchor anchor = cellWidth > cellHeight ? Anchor::RightUp : Anchor::LeftDown;
  auto cell = Find(cellWidth, cellHeight, anchor);
  if (!cell) return std::nullopt;
  Split(*cell, anchor);
  return Region{cell->x + padding / 2, cell->y + padding / 2, width, height};
}

/// Takes out of `left` what has room in one atlas.
static std::vector<TexturePacker::Placed> FillAtlas(std::vector<TexturePtr>& left, int side, int padding) {
  std::vector<TexturePacker::Placed> placed;
  TextureContainer container({0, 0, side, side});
  std::erase_if(left, [&](auto& texture) {
    auto place = container.Push(texture->Width(), texture->Height(), padding);
    if (place) placed.push_back({texture, *place});
    return place.has_value();
  });
  return placed;
}

std::vector<std::vector<TexturePacker::Placed>> TexturePacker::SplitTexturesForAtlas(
    const std::vector<TexturePtr>& source, int maxSize, int padding) {
  constexpr int MAX_SPLIT_LOOPS = 10;
  auto longest = [](const TexturePtr& texture) { return std::max(texture->Width(), texture->Height()); };
  auto left = source;
  std::erase_if(left, [&](auto& texture) { return longest(texture) > maxSize; });
  std::stable_sort(left.begin(), left.end(), [&](auto& a, auto& b) { return longest(a) > longest(b); });

  std::vector<std::vector<Placed>> groups;
  while (!left.empty() && int(groups.size()) < MAX_SPLIT_LOOPS) groups.push_back(FillAtlas(left, maxSize, padding));
  if (groups.size() == MAX_SPLIT_LOOPS) Log::Warning("Reached the maximum number of allowed loops.");
  return groups;
}

// ---- Images

bool ImageCombiner::Takes(const Image& image) const {
  auto& sprite = image.GetSprite();
  return sprite && sprite.Picture->Pixels() && !sprite.Name.ends_with(TEX_SUFFIX) &&
         image.GetObject().GetAbove<ImageCombiner>() == this;
}

/// A few icons don't take the 16 MB of the largest atlas. Gives the side that holds the group.
static int Shrink(std::vector<TexturePacker::Placed>& group, int largest, int padding) {
  for (int side = 64; side < largest; side *= 2) {
    std::vector<TexturePtr> left;
    for (auto& [texture, place] : group) left.push_back(texture);
    auto placed = FillAtlas(left, side, padding);
    if (!left.empty()) continue;
    group = std::move(placed);
    return side;
  }
  return largest;
}

void ImageCombiner::Combine() {
  Clear();
  std::vector<TexturePtr> textures;
  std::map<Texture*, std::vector<Image*>> users;
  for (auto* image : GetObject().GetAllBelow<Image>(true)) {
    if (!Takes(*image)) continue;
    auto& texture = image->GetSprite().Picture;
    auto& list = users[texture.get()];
    if (list.empty()) textures.push_back(texture);
    list.push_back(image);
  }
  for (auto& group : TexturePacker::SplitTexturesForAtlas(textures, atlasSize, atlasPadding)) {
    if (group.empty()) continue;
    const int side = Shrink(group, atlasSize, atlasPadding);
    Bitmap pixels(side, side);
    for (auto& [texture, place] : group) {
      auto& from = *texture->Pixels();
      for (int row = 0; row < place.height; ++row)
        std::copy_n(from.Rgba.begin() + 4 * row * from.Width, 4 * from.Width,
                    pixels.Rgba.begin() + 4 * ((side - place.y - place.height + row) * side + place.x));
    }
    auto atlas = std::make_shared<Texture>(std::move(pixels));
    atlas->Name = fmt::format("{} {} [{}]", GetName(), TEX_SUFFIX, atlases.size());
    atlases.push_back(atlas);
    for (auto& [texture, place] : group)
      for (auto* image : users[texture.get()]) {
        Sprite sprite = image->GetSprite();
        sprites.emplace_back(image, sprite);
        sprite.Name += " " + std::string(TEX_SUFFIX);
        sprite.Picture = atlas;
        sprite.Area.X += float(place.x), sprite.Area.Y += float(place.y);
        image->SetSprite(sprite);
      }
  }
}

void ImageCombiner::Clear() {
  for (auto& [image, sprite] : sprites)
    if (image) image->SetSprite(sprite);
  sprites.clear();
  atlases.clear();
}

void ImageCombiner::Describe(Description<ImageCombiner>& type) {
  type.Offers<&ImageCombiner::atlasSize, &ImageCombiner::atlasPadding, &ImageCombiner::Combine,
              &ImageCombiner::Clear>();
}
static const Registered<ImageCombiner> registered;

}  // namespace vorlix
