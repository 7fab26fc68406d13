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

std::vector<std::vector<TexturePacker::Placed>> TexturePacker::SplitTexturesForAtlas(
    const std::vector<TexturePtr>& source, int maxSize, int padding) {
  constexpr int MAX_SPLIT_LOOPS = 10;
  auto longest = [](const TexturePtr& texture) { return std::max(texture->Width(), texture->Height()); };
  auto left = source;
  std::erase_if(left, [&](auto& texture) { return longest(texture) > maxSize; });
  std::stable_sort(left.begin(), left.end(), [&](auto& a, auto& b) { return longest(a) > longest(b); });

  std::vector<std::vector<Placed>> groups;
  TextureContainer container({0, 0, maxSize, maxSize});
  while (!left.empty() && int(groups.size()) < MAX_SPLIT_LOOPS) {
    auto& group = groups.emplace_back();
    std::erase_if(left, [&](auto& texture) {
      auto place = container.Push(texture->Width(), texture->Height(), padding);
      if (place) group.push_back({texture, *place});
      return place.has_value();
    });
    container.Clear();
  }
  if (groups.size() == MAX_SPLIT_LOOPS) Log::Warning("Reached the maximum number of allowed loops.");
  return groups;
}

// ---- Images

bool ImageCombiner::Takes(const Image& image) const {
  auto& sprite = image.GetSprite();
  return sprite && sprite.Picture->Pixels() && !sprite.Name.ends_with(TEX_SUFFIX) &&
         image.GetObject().GetAbove<ImageCombiner>() == this;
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
    Bitmap pixels(atlasSize, atlasSize);
    for (auto& [texture, place] : group) {
      auto& from = *texture->Pixels();
      for (int row = 0; row < place.height; ++row)
        std::copy_n(from.Rgba.begin() + 4 * row * from.Width, 4 * from.Width,
                    pixels.Rgba.begin() + 4 * ((atlasSize - place.y - place.height + row) * atlasSize + place.x));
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
