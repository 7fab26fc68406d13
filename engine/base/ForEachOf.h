// Work in many equal pieces, on all cores at once.
#pragma once
#include <cstddef>
#include <functional>

namespace vorlix {

/// Returns when all is done. The work only reads what's shared; a fault in it is raised here.
void ForEachOf(size_t count, const std::function<void(size_t)>& work);

}  // namespace vorlix
