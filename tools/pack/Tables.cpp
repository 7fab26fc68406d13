/*
 * Turns lines that people write by hand into the JSON tables of countries, trainers and equipment.
 * All three readers go through the text line by line, take the first word as the id, check the
 * rest and throw std::runtime_error when a line doesn't fit. Countries and trainers come out as
 * objects by id, equipment as an array in the order of the lines.
 */
#include "tools/pack/Tables.h"

#include "app/avatar/files/GameEM.h"
#include "engine/base/values/Curve.h"
#include "engine/base/values/Lines.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"

namespace vorlix {

Value ReadCountries(std::string_view text, const std::string& file) {
  Value countries = Value::Object();
  ForEachLine(text, file, [&](const ContentLine& line) {
    const std::string& id = line.name;
    const std::string_view rest = line.rest;
    // Without a blank the number takes up the whole rest; the names are then empty and the line is
    // refused.
    size_t end = std::min(rest.find(' '), rest.size());
    auto number = ParseInteger(rest.substr(0, end));
    std::string names(Trim(rest.substr(end)));
    if (!number || names.empty()) throw std::runtime_error("a country has an id, a number and a name");
    auto display = std::string(Trim(names.substr(0, names.find('|'))));
    if (!countries[id].IsNull()) throw std::runtime_error("the country " + id + " stands here twice");
    // The index is the number of countries read before this one, starting at 0. A line put in
    // between therefore moves the index of all that follow.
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
  ForEachLine(text, file, [&](const ContentLine& line) {
    // A model's name may hold blanks: the id goes up to the points.
    std::string id = line.name;
    // Words with a colon are points, and all others belong to the name: "Maker_Model One 25:15"
    // has the id "Maker_Model One".
    std::vector<std::string> points;
    for (auto& word : Split(line.rest, " "))
      if (word.find(':') != word.npos)
        points.push_back(word);
      else if (!word.empty())
        id += " " + word;
    std::reverse(points.begin(), points.end());  // a curve goes upwards
    Curve curve = Curve::Parse(Join(points, " "));
    // Checked after the turning round, so the first key is the last point of the line. With both
    // ends there, the rows below never need a value from outside the curve.
    if (curve.keys.size() < 2 || curve.keys.front().time != -25 || curve.keys.back().time != 25)
      throw std::runtime_error("the points go from 25 down to -25");
    // 51 rows, the steepest climb first: grade g stands at index 25 - g.
    Value rows = Value::Array();
    for (int grade = 25; grade >= -25; --grade)
      rows.Add(Value::Object({{"grade", grade}, {"calibration_grade", RoundHalfEven(curve.At(float(grade)), 2)}}));
    trainers.Set(ToUpper(id), rows);
  });
  return trainers;
}

Value ReadEquipment(std::string_view text, const std::string& file) {
  Value rows = Value::Array();
  ForEachLine(text, file, [&](const ContentLine& line) {
    const bool isEarned = line.name.starts_with('+');
    // `isEarned` counts as 1 or 0 here, so just the plus sign is skipped.
    const auto id = ParseInteger(line.name.substr(isEarned));
    std::vector<std::string> words;
    for (auto& word : Split(line.rest, " "))
      if (!word.empty()) words.push_back(word);
    const int slot = words.empty() ? 0 : int(EnumOf<GameEM::EM_RolePart>(words[0]));
    // Slot 0 stands for a word that names no slot. The prefix is needed because its five letters
    // are cut off below.
    if (!id || words.size() < 4 || slot == 0 || !words[1].starts_with("eqpt_"))
      throw std::runtime_error("a thing to wear has an id, a slot, a model, a colour and a name");
    // "eqpt_star_2@logo" gives the model "eqpt_star_2", the print "logo" and the design "star_2".
    // Without "@" the mark is the end of the word and the print stays empty.
    const size_t mark = std::min(words[1].find('@'), words[1].size());  // behind it the picture that it carries
    const std::string print = words[1].substr(std::min(mark + 1, words[1].size()));
    const std::string model = words[1].substr(0, mark), design = model.substr(5),
                      name = Join({words.begin() + 3, words.end()}, " ");
    // Relies on the order of the enum: `bike` and all slots after it belong to bicycles.
    const bool isForBikes = slot >= int(GameEM::EM_RolePart::bike);
    // Thing 1201 gets the parts 12011 and 12012. The first is for gender 1, or for size 1 with
    // bicycles; the second has 0 in both. A mesh is named only for clothes, and a design without
    // an underscore gets "_1": "star" becomes "star_1".
    Value parts = Value::Array();
    // The first variant that fits is taken: men or large bicycles, then everybody else.
    for (bool isFirst : {true, false}) {
      // Files of the avatar editor are called after a variant: its number is its own, and its name has no comma.
      Value part = Value::Object({{"part_id", *id * 10 + (isFirst ? 1 : 2)},
                                  {"part_gender", isFirst && !isForBikes ? 1 : 0},
                                  {"part_size", isFirst && isForBikes ? 1 : 0},
                                  {"part_race", 0},
                                  {"part_icon", fmt::format("img_{}", *id)},
                                  {"part_desc", Replace(name, ",", "")},
                                  {"part_mesh", isForBikes                        ? ""
                                                : design.find('_') == design.npos ? design + "_1"
                                                                                  : design}});
      // Clothes end in "_m" for the first variant and "_f" for the second; a bicycle has the bare
      // model first, then "_s".
      const std::string prefab = model + (isForBikes ? (isFirst ? "" : "_s") : isFirst ? "_m" : "_f");
      // Both levels of detail get the same values, under names of their own.
      for (std::string detail : {"part_high_", "part_low_"}) {
        part.Set(detail + "prefab", prefab).Set(detail + "mat", isForBikes ? "mat_bike" : "mat_cloth");
        part.Set(detail + "tex", print)
            .Set(detail + "hue", words[2])
            .Set(detail + "offset", 0)
            .Set(detail + "bright", 0);
      }
      parts.Add(part);
    }
    rows.Add(Value::Object({{"eqpt_id", *id},
                            {"eqpt_type", slot},
                            {"eqpt_gender_spec", 0},
                            {"eqpt_novice", isEarned ? 0 : 1},
                            {"eqpt_desc", name},
                            {"eqpt_part", parts},
                            {"eqpt_skin", Value::Array()}}));
  });
  return rows;
}

}  // namespace vorlix
