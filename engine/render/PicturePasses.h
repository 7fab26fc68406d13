// How the look of a finished picture gets there. For engine/render only.
#pragma once
#include <functional>

#include "engine/render/Material.h"
#include "engine/render/PictureLook.h"

namespace vorlix {

/// Draws what the look needs beside the picture itself, and gives the material with which that is laid on its target.
/// `depth` is only asked for where something needs it.
const Material& PrepareLook(const PictureLook& look, const TexturePtr& picture, bool smoothsEdges,
                            const std::function<TexturePtr()>& depth);

}  // namespace vorlix
