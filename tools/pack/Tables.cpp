#include "tools/pack/Tables.h"

#include "engine/base/Curve.h"
#include "engine/base/Numbers.h"
#include "engine/base/Text.h"

namespace vorlix {
namespace {

/// Calls with the first word of each line and the rest of it; remarks and empty lines are left out.
template <class F>
void ForEachLine(std::string_view text, const std::string& file, F use) {
  size_t number = 0;
  for (auto& line : Split(text, "\n")) {
    ++number;
    std::string_view rest = Trim(line);
    if (rest.empty() || rest[0] == '#') continue;
    size_t end = std::min(rest.find(' '), rest.size());
    try {
      use(std::string(rest.substr(0, end)), Trim(rest.substr(end)));
    } catch (const std::exception& fault) {
      throw std::runtime_error(fmt::format("{}:{}: {}", file, number, fault.what()));
    }
  }
}

}  // namespace

Value ReadCountries(std::string_view text, const std::string& file) {
  Value countries = Value::Object();
  ForEachLine(text, file, [&](const std::string& id, std::string_view rest) {
    size_t end = std::min(rest.find(' '), rest.size());
    auto number = ParseInteger(rest.substr(0, end));
    std::string names(Trim(rest.substr(end)));
    if (!number || names.empty()) throw std::runtime_error("a country has an id, a number and a name");
    auto display = std::string(Trim(names.substr(0, names.find('|'))));
    if (!countries[id].IsNull()) throw std::runtime_error("the country " + id + " stands here twice");
    countries.Set(id, Value::Object({{"flag_id", id},
                                     {"flag_index", countries.Size()},
                                     {"flag_num", *number},
                                     {"flag_tag", ToLower(id + "," + Replace(Replace(names, " | ", ","), ", ", ","))},
                                     {"flag_display", display}}));
  });
  return countries;
}

Value ReadTrainers(std::string_view text, const std::string& file) {
  Value trainers = Value::Object();
  ForEachLine(text, file, [&](const std::string& first, std::string_view rest) {
    // A model's name may hold blanks: the id goes up to the points.
    std::string id = first;
    std::vector<std::string> points;
    for (auto& word : Split(rest, " "))
      if (word.find(':') != word.npos)
        points.push_back(word);
      else if (!word.empty())
        id += " " + word;
    std::reverse(points.begin(), points.end());  // a curve goes upwards
    Curve curve = Curve::Parse(Join(points, " "));
    if (curve.keys.size() < 2 || curve.keys.front().time != -25 || curve.keys.back().time != 25)
      throw std::runtime_error("the points go from 25 down to -25");
    Value rows = Value::Array();
    for (int grade = 25; grade >= -25; --grade)
      rows.Add(Value::Object({{"grade", grade}, {"calibration_grade", RoundHalfEven(curve.At(float(grade)), 2)}}));
    trainers.Set(ToUpper(id), rows);
  });
  return trainers;
}

}  // namespace vorlix
