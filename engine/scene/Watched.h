// Whether anybody looks. A journey may ride for an hour without that: then nothing is drawn or laid out, what only
// decorates the world rests, and time passes in larger frames. The world's own steps are the same.
#pragma once

namespace vorlix {

inline bool isWatched = true;

}  // namespace vorlix
