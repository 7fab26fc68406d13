// The way back to the main thread for everything that comes from another one.
#pragma once
#include <functional>
#include <memory>

#include "engine/base/Step.h"

namespace vorlix {

/// Runs at the beginning of the next frame. The only function of the engine that other threads may call.
void PostToMain(std::function<void()> callback);
/// For the main loop.
void RunPosted();

/// Computes on another thread: `co_await Compute([...] { ... });`. The work may touch only what it was given, and a
/// driven clock stands still until it's done.
std::shared_ptr<Completion> Compute(std::function<void()> work);
/// Waits for what's being computed and leaves out the rest. Before the program ends: descriptions of classes and more
/// that the work reads are gone soon after.
void EndWork();

}  // namespace vorlix
