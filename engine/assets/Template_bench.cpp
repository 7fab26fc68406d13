#include <benchmark/benchmark.h>

#include "engine/assets/Template.h"
#include "engine/scene/World.h"

namespace vorlix {
namespace {

struct BenchRow : Component {
  std::string title;
  int place = 0;
  static void Describe(Description<BenchRow>& type) { type.Offers<&BenchRow::title, &BenchRow::place>(); }
};
const Registered<BenchRow> registered;

void Make10000ObjectsFromATemplate(benchmark::State& state) {
  World::Reset();
  std::string xml = "<Object name='Row'>";
  for (int i = 0; i < 9; ++i) xml += fmt::format("<BenchRow name='Part{}' title='A rider' place='{}'/>", i, i);
  auto row = Template::Parse("row", xml + "</Object>");
  for (auto _ : state) {
    auto& list = Object::Make("List");
    for (int i = 0; i < 1000; ++i) row->Make(&list);
    list.Destroy();
    World::RunFrame(0.001);
  }
  World::Reset();
  state.SetLabel("and destroy them; aim: under 10 ms");
}
BENCHMARK(Make10000ObjectsFromATemplate)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace vorlix
