#include <benchmark/benchmark.h>
#include <fmt/core.h>

#include "engine/platform/Window.h"
#include "engine/render/RenderTarget.h"
#include "engine/scene/World.h"
#include "engine/ui/Widgets.h"

namespace vorlix {
namespace {

/// 125 cards in a grid, each a button with a picture and two texts.
struct FullPage {
  FullPage() {
    World::Reset();
    static Window window({.OffScreen = true});
    auto& canvas = Object::Make("Canvas");
    canvas.Add<Canvas>();
    auto& grid = Object::Make("Grid", &canvas).Add<LayoutGroup>();
    grid.SetKind(LayoutGroup::Kind::Grid);
    grid.SetCell({360, 38});
    grid.SetSpacing(4);
    for (int i = 0; i < 125; ++i) {
      auto& card = Object::Make("Card", &grid.GetObject());
      card.Add<Button>();
      auto& row = card.Add<LayoutGroup>();
      row.SetKind(LayoutGroup::Kind::Horizontal);
      Object::Make("Icon", &card).Add<Image>().GetRectangle().SetSizeDelta({30, 30});
      for (int k = 0; k < 2; ++k) texts.push_back(&Object::Make("Text", &card).Add<Text>());
    }
    ChangeTexts(0);
    Show();
  }
  ~FullPage() { World::Reset(); }
  void ChangeTexts(int round) {
    for (size_t i = 0; i < texts.size(); ++i) texts[i]->SetText(fmt::format("{} W", (int(i) * 37 + round) % 400));
  }
  void Show() {
    World::RunFrame(0.02);
    benchmark::DoNotOptimize(Canvas::GetLook());
  }
  std::vector<Text*> texts;
};

void AnUnchangedPageOf500Widgets(benchmark::State& state) {
  FullPage page;
  for (auto _ : state) page.Show();
  state.SetLabel("aim: under 0.3 ms");
}
BENCHMARK(AnUnchangedPageOf500Widgets)->Unit(benchmark::kMillisecond);

void EveryTextOf500WidgetsChanges(benchmark::State& state) {
  FullPage page;
  int round = 0;
  for (auto _ : state) {
    page.ChangeTexts(++round);
    page.Show();
  }
  state.SetLabel("aim: under 4 ms");
}
BENCHMARK(EveryTextOf500WidgetsChanges)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace vorlix
