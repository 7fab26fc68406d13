#include <fmt/core.h>

#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "tools/pack/Packer.h"
#include "tools/pack/Skeleton.h"

using namespace vorlix;

static constexpr std::string_view Help = R"(Packs content and logic into the bundles that the app downloads.

  vorlix-pack CONTENT OUT [--offset N]
  vorlix-pack --skeleton CLASS      prints a template with all children that a view looks for, to start from

  CONTENT      the folder "content"; "logic" lies beside it
  OUT          where the bundles go, with service.json for the local service and vorlix.conf for the app
  --offset N   bytes before each bundle, 0 to 255; 16 if it isn't given

Only what has changed is packed again. With a fault in the content nothing is written, and each fault is told with its
file and line.
)";

int main(int count, char** values) {
  Log::SetLevel(Log::Level::Warning);
  std::vector<std::string> folders;
  std::string skeleton;
  int offset = 16;
  for (int i = 1; i < count; ++i) {
    std::string_view value = values[i];
    if (value == "--offset" && i + 1 < count)
      offset = int(ParseInteger(values[++i]).value_or(-1));
    else if (value == "--skeleton" && i + 1 < count)
      skeleton = values[++i];
    else if (value == "--help" || value == "-h")
      return fmt::print("{}", Help), 0;
    else
      folders.emplace_back(value);
  }
  if (!skeleton.empty()) try {
      fmt::print("{}", DrawSkeleton(skeleton));
      return 0;
    } catch (const std::exception& fault) {
      fmt::print(stderr, "{}\n", fault.what());
      return 1;
    }
  if (folders.size() != 2) return fmt::print(stderr, "{}", Help), 2;
  try {
    auto result = Packer(folders[0], folders[1], offset).Run();
    for (auto& note : result.notes) fmt::print("{}\n", note);
    fmt::print("Version {}: {} bundles, {} made now, {} removed\n", result.version, result.bundles, result.written,
               result.removed);
    return 0;
  } catch (const std::exception& fault) {
    fmt::print(stderr, "{}\n", fault.what());
    return 1;
  }
}
