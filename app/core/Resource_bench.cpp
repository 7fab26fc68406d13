#include <benchmark/benchmark.h>

#include <thread>

#include "app/core/resources/ResourceDownload.h"
#include "app/core/resources/VorlixResource.h"
#include "engine/assets/Template.h"
#include "engine/base/Config.h"
#include "engine/base/Log.h"
#include "engine/base/values/Digest.h"
#include "engine/render/Texture.h"
#include "engine/scene/World.h"
#include "engine/ui/Widgets.h"

namespace vorlix {
namespace {

constexpr int Rows = 40, Icons = 20;

/// A page as large as the app's busy ones, with its pictures in bundles of their own.
struct PageOnDisk {
  fs::path data = fs::temp_directory_path() / ("bench" + ToHex(RandomBytes(6)));
  VorlixResource* resource;

  PageOnDisk() {
    Log::SetLevel(Log::Level::Error);
    World::Reset();
    Config::Set("data.folder", data.string());
    auto put = [&](std::string_view kind, const std::string& name, std::string type, std::string_view text) {
      BundleWriter bundle;
      bundle.Add(name, std::move(type), text);
      WriteFile(data / "System/Resource" / Bundle::FileName(kind, name), bundle.Write(16));
    };
    std::string page = "<Image name=\"Page\" style=\"page\">";
    for (int i = 0; i < Rows; ++i)
      page += fmt::format(
          R"(<Button name="Row{0}" style="row" size="0 110"><Image name="Icon" sprite="icon_{1}"/>)"
          R"(<Text name="Name" text="Row {0}" style="heading"/><Text name="Value" text="0" style="number"/></Button>)",
          i, i % Icons);
    put("UI", "Page", "template", page + "</Image>");
    Value needed = Value::Array();
    for (int i = 0; i < Icons; ++i) {
      std::string name = fmt::format("icon_{}", i);
      put("Texture", name, "picture", Bitmap(96, 96, {1, 1, 1, 1}).ToPng());
      needed.Add("texture_" + name + ".vorlixbundle");
    }
    BundleWriter manifest;
    manifest.Add("AssetBundleManifest", "text", ToJson(Value::Object({{"ui_page.vorlixbundle", needed}})));
    WriteFile(data / "System/Resource/AssetBundle", manifest.Write(16));
    resource = &Object::Make("VorlixSystem").Add<VorlixResource>();
    resource->SetEnvironment(false, "Local");
    resource->Initialize(true, 16, data / "System/Resource/AssetBundle");
  }
  ~PageOnDisk() {
    World::Reset();
    Delete(data);
  }
};

void OpenPageTheFirstTime(benchmark::State& state) {
  PageOnDisk disk;
  for (auto _ : state) {
    auto& page = disk.resource->GetUI("Page")->Make(nullptr);
    state.PauseTiming();
    page.Destroy();
    World::RunFrame(0.016);
    disk.resource->ReleaseUI();
    state.ResumeTiming();
  }
  state.SetLabel("a page of 160 objects from its bundle; aim: under 16 ms");
}
BENCHMARK(OpenPageTheFirstTime)->Unit(benchmark::kMillisecond);

void OpenPageAgain(benchmark::State& state) {
  PageOnDisk disk;
  for (auto _ : state) {
    auto& page = disk.resource->GetUI("Page")->Make(nullptr);
    state.PauseTiming();
    page.Destroy();
    World::RunFrame(0.016);
    state.ResumeTiming();
  }
  state.SetLabel("the same page once more; aim: under 4 ms");
}
BENCHMARK(OpenPageAgain)->Unit(benchmark::kMillisecond);

/// What the update does at every start with a new version, while the app goes on drawing.
void DigestsOfAFolder(benchmark::State& state) {
  constexpr size_t Files = 50, FileSize = 10 << 20;
  const fs::path folder = fs::temp_directory_path() / ("bench" + ToHex(RandomBytes(6)));
  const Bytes content = RandomBytes(FileSize);
  std::vector<DataInfo> list;
  for (size_t i = 0; i < Files; ++i) {
    list.push_back({fmt::format("{}.vorlixbundle", i), Md5(content), FileSize});
    WriteFile(folder / list.back().FileName, content);
  }
  using Time = std::chrono::steady_clock;
  auto seconds = [](Time::time_point since) { return std::chrono::duration<double>(Time::now() - since).count(); };
  auto start = Time::now();
  for (size_t i = 0; i < Files; ++i) benchmark::DoNotOptimize(Md5(content));
  const double fromMemory = seconds(start);

  World::Reset();
  auto& canvas = Object::Make("Canvas").Add<Canvas>();
  std::vector<Text*> texts;
  for (int i = 0; i < 100; ++i) texts.push_back(&Object::Make("Text", &canvas.GetObject()).Add<Text>());
  double longestFrame = 0;
  int frames = 0;
  for (auto _ : state) {
    auto compared = ResourceDownload::GetDownloadList(list, folder, ".cfg");
    while (!compared->Ready->IsDone()) {
      const auto frame = Time::now();
      for (auto* text : texts) text->SetText(std::to_string(++frames));
      World::RunFrame(0.004);
      canvas.Refresh();
      longestFrame = std::max(longestFrame, seconds(frame));
      std::this_thread::sleep_for(std::chrono::milliseconds(4));
    }
    if (!compared->Download.empty()) state.SkipWithError("the digests are wrong");
  }
  World::Reset();
  // At least 0.8 of the speed in memory.
  state.SetLabel(fmt::format("500 MB while a page changes, its longest frame took {:.1f} ms; aim: under {:.0f} ms",
                             longestFrame * 1000, fromMemory * 1000 / 0.8));
  Delete(folder);
}
BENCHMARK(DigestsOfAFolder)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
}  // namespace vorlix
