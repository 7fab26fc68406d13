#include "tools/routes/roadside/ThingsByHand.h"

#include "engine/base/Files.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "tools/routes/roadside/Models.h"

namespace vorlix {

ThingsByHand ThingsByHand::Read(const fs::path& folder) {
  const auto text = folder.empty() ? std::nullopt : ReadFile(folder / FileName);
  return text ? Parse(*text) : ThingsByHand();
}

ThingsByHand ThingsByHand::Parse(std::string_view text) {
  ThingsByHand things;
  int number = 0;
  for (auto& line : Split(text, "\n")) {
    ++number;
    auto words = Split(Trim(line), " ");
    std::erase(words, "");
    if (words.empty() || words[0][0] == '#') continue;
    const auto refuse = [&](const std::string& what) {
      throw std::runtime_error(fmt::format("{}:{}: {}", FileName, number, what));
    };
    if (words[0] == "without" && words.size() == 2) {
      things.without.insert(words[1]);
      continue;
    }
    if (words.size() != 4) refuse("a thing has a name, a place east and north, and the way it looks");
    double numbers[3];
    for (size_t i = 0; i < 3; ++i) {
      const auto value = ParseNumber(words[i + 1]);
      if (!value) refuse("\"" + words[i + 1] + "\" is no number");
      numbers[i] = *value;
    }
    const auto& all = AllModels();
    if (std::ranges::none_of(all, [&](auto& model) { return model.name == words[0]; }))
      refuse("there's nothing called " + words[0]);
    things.placed.push_back({words[0], numbers[0], numbers[1], numbers[2]});
  }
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
