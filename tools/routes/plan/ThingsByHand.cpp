#include "tools/routes/plan/ThingsByHand.h"

#include "engine/base/Files.h"
#include "engine/base/values/Lines.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "tools/routes/shapes/Models.h"

namespace vorlix {

ThingsByHand ThingsByHand::Read(const fs::path& folder) {
  const auto text = folder.empty() ? std::nullopt : ReadFile(folder / FileName);
  return text ? Parse(*text) : ThingsByHand();
}

ThingsByHand ThingsByHand::Parse(std::string_view text) {
  ThingsByHand things;
  ForEachLine(text, FileName, [&](const ContentLine& line) {
    auto words = Split(line.rest, " ");
    std::erase(words, "");
    const auto refuse = [](const std::string& what) { throw std::runtime_error(what); };
    if (line.name == "without" && words.size() == 1) return void(things.without.insert(words[0]));
    if (words.size() != 3) refuse("a thing has a name, a place east and north, and the way it looks");
    double numbers[3];
    for (size_t i = 0; i < 3; ++i) {
      const auto value = ParseNumber(words[i]);
      if (!value) refuse("\"" + words[i] + "\" is no number");
      numbers[i] = *value;
    }
    const auto& all = AllModels();
    if (std::ranges::none_of(all, [&](auto& model) { return model.name == line.name; }))
      refuse("there's nothing called " + line.name);
    things.placed.push_back({line.name, numbers[0], numbers[1], numbers[2]});
  });
  return things;
}

std::string ThingsByHand::Write() const {
  std::string text;
  for (auto& name : without) text += "without " + name + "\n";
  for (auto& thing : placed)
    text += fmt::format("{} {} {} {}\n", thing.name, Shortest(RoundHalfEven(thing.east, 2)),
                        Shortest(RoundHalfEven(thing.north, 2)), Shortest(RoundHalfEven(thing.heading, 1)));
  return text;
}

std::string ThingsByHand::KindOf(const std::string& name) {
  const size_t line = name.rfind('_');
  const bool isNumber =
      line != name.npos && line + 1 < name.size() && name.find_first_not_of("0123456789", line + 1) == name.npos;
  return isNumber ? name.substr(0, line) : name;
}

}  // namespace vorlix
