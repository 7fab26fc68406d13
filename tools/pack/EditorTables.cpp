#include "tools/pack/EditorTables.h"

#include "app/avatar/bicycle/BicycleAvater.h"
#include "engine/base/values/Lines.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Json.h"
#include "tools/pack/Tables.h"

namespace vorlix {
namespace {

using Kind = GameEM::EM_EnumType;
using Slot = GameEM::EM_RolePart;

/// A table begins with two lines that nobody reads.
class TableText {
 public:
  TableText(std::string_view title, std::string_view columns) : text(fmt::format("{}\r\n{}\r\n", title, columns)) {}
  void Add(const std::vector<std::string>& fields) {
    for (auto& field : fields)
      if (field.find_first_of(",\r\n") != field.npos) throw std::runtime_error("a comma can't stand in " + field);
    text += Join(fields, ",") + "\r\n";
  }
  std::string text;
};

/// The words of a line, the first one with its number and perhaps a star.
struct Entry {
  std::string number, name;
  bool isUsual;
  std::vector<std::string> words;

  Entry(const ContentLine& line, size_t least) {
    for (auto& word : Split(line.rest, " "))
      if (!word.empty()) words.push_back(word);
    if (words.size() < least) throw std::runtime_error("this line is too short");
    number = words[0];
    isUsual = number.ends_with('*');
    if (isUsual) number.pop_back();
    if (!ParseInteger(number)) throw std::runtime_error(number + " is no number");
    name = From(least - 1);
  }
  /// What's left of the line, from a word on.
  std::string From(size_t word) const { return Join({words.begin() + ptrdiff_t(word), words.end()}, " "); }
};

class Tables {
 public:
  void Read(const ContentLine& line) {
    const std::string& kind = line.name;
    if (kind == "gender") {
      const Entry gender(line, 3);
      const std::string model = "char_" + gender.words[1];
      AddEnum(Kind::Gender, gender, gender.words[1], {Star(gender), model, model, gender.words[2], "Hips"});
    } else if (kind == "race") {
      const Entry race(line, 2);
      AddEnum(Kind::Race, race, race.words[1], {Star(race), "", "", "", "Head"});
      m_races[race.number] = race.words;
    } else if (kind == "size") {
      const Entry size(line, 3);
      AddEnum(Kind::Size, size, size.words[1], {size.words[2], "", "", "", ""});
    } else if (kind == "menu") {
      ReadMenu(Entry(line, 10));
    } else if (kind == "colour") {
      const Entry colour(line, 4);
      const std::string variant = colour.number + "1", &hue = colour.words[2];
      AddThing(colour, GameEM::EM_DressType::Color, EnumOf<Slot>(colour.words[1]), variant, {});
      m_variants.Add({variant, colour.name, "0", "0", "0", "", "mat_cloth", "", hue, "", "", "", "mat_cloth", "", hue,
                      "", "", ""});
    } else if (kind == "thing") {
      ReadThing(Entry(line, 5));
    } else if (kind == "motion") {
      const Entry motion(line, 5);
      const std::string onBike = motion.words[2] == "rides" ? "0-1" : "0-0";  // for feet, hands, and the bicycle
      AddThing(motion, GameEM::EM_DressType::Avatar, Slot::animation, "",
               {motion.words[1], onBike, onBike, onBike, motion.words[3]});
    } else if (kind == "light") {
      const Entry light(line, 3);
      AddThing(light, GameEM::EM_DressType::Avatar, Slot::len, "", {"0", light.words[1]});
    } else {
      throw std::runtime_error("nobody knows what a " + kind + " is");
    }
  }

  void AddCatalogue(const Value& things) {
    for (auto& thing : things.Items()) {
      const auto slot = Slot(thing["eqpt_type"].ToInteger());
      std::vector<std::string> variants;
      for (auto& part : thing["eqpt_part"].Items()) {
        variants.push_back(part["part_id"].ToText());
        // The first variant is for men: they ride the larger bicycles.
        std::vector<std::string> row{variants.back(), part["part_desc"].ToText(), variants.size() == 1 ? "1" : "0", "0",
                                     "0"};
        for (std::string detail : {"part_high_", "part_low_"})
          for (auto* column : {"prefab", "mat", "tex", "hue", "offset", "bright"})
            row.push_back(part[detail + column].ToText());
        row.push_back("");
        m_variants.Add(row);
      }
      AddThing(thing["eqpt_id"].ToText(), Replace(thing["eqpt_desc"].ToText(), ",", ""), GameEM::EM_DressType::Avatar,
               slot, Join(variants, "-"), true, {});
    }
  }

  void AddDefaults(const Value& things) {
    for (auto& thing : things.Items()) AddDefault(Slot(thing["eqpt_type"].ToInteger()), thing["eqpt_id"].ToText());
  }

  void AddSkins(const Value& races) {
    for (auto& race : races.Items()) {
      const std::string number = race["part_race"].ToText(), gender = race["part_gender"].ToText();
      const auto known = m_races.find(number);
      if (known == m_races.end()) throw std::runtime_error("avatar_editor.txt has no race " + number);
      std::vector<std::string> row{number + gender, known->second[1], "", number, gender}, names{"Usual"}, hues;
      for (size_t i = 2; i + 1 < known->second.size(); i += 2)
        names.push_back(known->second[i]), hues.push_back(known->second[i + 1]);
      for (std::string detail : {"part_high_", "part_low_"}) {
        row.push_back(Listed(race[detail + "mat"], {}, "-")), row.push_back(Listed(race[detail + "tex"], {}, "-"));
        row.push_back(Listed(race[detail + "hue"], hues, ";"));
        row.insert(row.end(), {"", ""});
      }
      row.push_back(Join(names, "-"));
      m_skins.Add(row);
    }
  }

  void AddBicycles() {
    for (auto& part : BicycleAvater::Components())
      m_bikeParts.Add({std::to_string(part.iId), part.szName, part.szEnumName, "", std::to_string(part.iBikePart),
                       Join(part.strSubData, ";")});
  }

  std::map<std::string, std::string> Texts() const {
    return {{"EnumType.txt", m_enums.text},         {"BikePart.txt", m_bikeParts.text},
            {"AvatarClass.txt", m_things.text},     {"AvaterPart.txt", m_variants.text},
            {"AvatarDefault.txt", m_defaults.text}, {"AvatarRace.txt", m_skins.text}};
  }

 private:
  static std::string Star(const Entry& entry) { return entry.isUsual ? "1" : ""; }
  static std::string Listed(const Value& values, const std::vector<std::string>& more, const char* separator) {
    std::vector<std::string> texts;
    for (auto& value : values.Items()) texts.push_back(value.ToText());
    texts.insert(texts.end(), more.begin(), more.end());
    return Join(texts, separator);
  }

  void AddEnum(Kind kind, const Entry& entry, const std::string& name, std::vector<std::string> more,
               const std::string& shown = "") {
    const int number = int(*ParseInteger(entry.number));
    std::vector<std::string> row{std::to_string(int(kind) * 10000 + number),
                                 shown.empty() ? name : shown,
                                 name,
                                 "",
                                 std::to_string(int(kind)),
                                 entry.number};
    row.insert(row.end(), more.begin(), more.end());
    m_enums.Add(row);
  }

  void ReadMenu(const Entry& menu) {
    const auto& words = menu.words;
    const std::string &name = words[1], &above = words[4], &bone = words[7];
    if (above != "-" && !m_menus.contains(above)) throw std::runtime_error("there's no menu " + above + " above it");
    m_menus[name] = menu.number, m_bones[menu.number] = bone;
    // Behind the columns of all kinds: its picture, and from where the camera looks.
    AddEnum(Kind::Menu, menu, name,
            {words[5] == "none" ? "1" : "", "", above == "-" ? "" : m_menus[above], words[6], bone, words[3], words[8],
             words[9]},
            words[2]);
  }

  void ReadThing(const Entry& thing) {
    const auto slot = EnumOf<Slot>(thing.words[1]);
    const std::string &model = thing.words[2], hue = thing.words[3] == "-" ? "" : thing.words[3];
    const std::string material = hue.empty() ? "" : "mat_cloth";
    const auto add = [&](const char* last, const char* gender, const std::string& ending) {
      const std::string prefab = model + ending;
      m_variants.Add({thing.number + last, thing.name, gender, "0", "0", prefab, material, "", hue, "", "", prefab,
                      material, "", hue, "", "", ""});
    };
    if (slot == Slot::pet) {
      add("1", "0", "");
      return AddThing(thing, GameEM::EM_DressType::Pet, slot, thing.number + "1", {});
    }
    add("1", "1", slot == Slot::bike ? "" : "_m"), add("2", "0", slot == Slot::bike ? "_s" : "_f");
    AddThing(thing, GameEM::EM_DressType::Avatar, slot, thing.number + "1-" + thing.number + "2", {});
  }

  void AddThing(const Entry& entry, GameEM::EM_DressType type, Slot slot, const std::string& variants,
                const std::vector<std::string>& data) {
    const bool isOffered = slot != Slot::animation || !entry.isUsual;
    AddThing(entry.number, entry.name, type, slot, variants, isOffered, data);
    if (entry.isUsual) AddDefault(slot, entry.number);
  }
  void AddThing(const std::string& id, const std::string& name, GameEM::EM_DressType type, Slot slot,
                const std::string& variants, bool isOffered, std::vector<std::string> data) {
    const std::string place = std::to_string(int(slot));
    if (NameOfSlot(int(slot)).empty()) throw std::runtime_error(name + " belongs nowhere");
    std::vector<std::string> row{id,       name, "",  std::to_string(int(type)), place,
                                 variants, "",   "0", isOffered ? "1" : "0"};
    data.resize(5);
    row.insert(row.end(), data.begin(), data.end());
    const auto bone = m_bones.find(place);
    row.push_back(bone == m_bones.end() ? "" : bone->second);
    m_things.Add(row);
  }
  void AddDefault(Slot slot, const std::string& id) {
    const std::string place = std::to_string(int(slot));
    m_defaults.Add({place, NameOfSlot(int(slot)), "", place, id});
  }

  TableText m_enums{"Whom the avatar editor works on, and its menus",
                    "id,name,in files,note,kind,value,data 1,data 2,data 3,data 4,bone to look at"};
  TableText m_bikeParts{"Components of bicycles", "id,name,in models,note,slot,bones of others"};
  TableText m_things{"What can be chosen",
                     "id,name,note,kind,slot,variants,worn with it,takes off,offered,data 1 to 5,,,,,bone to look at"};
  TableText m_variants{"Variants",
                       "id,name,gender,size,race,fine model,material,texture,colour,offset,brightness,simple "
                       "model,material,texture,colour,offset,brightness,several colours"};
  TableText m_defaults{"What everybody begins with", "id,name,note,slot,thing"};
  TableText m_skins{"Skins",
                    "id,name,note,race,gender,fine: materials,textures,colours,offsets,brightnesses,simple: "
                    "materials,textures,colours,offsets,brightnesses,names"};
  std::map<std::string, std::string> m_menus, m_bones;      // numbers by name, bones by number
  std::map<std::string, std::vector<std::string>> m_races;  // lines by number
};

}  // namespace

std::map<std::string, std::string> MakeEditorTables(const fs::path& configs) {
  const auto read = [&](const char* name) { return ReadFile(configs / name).value_or(""); };
  Tables tables;
  ForEachLine(read("avatar_editor.txt"), (configs / "avatar_editor.txt").string(),
              [&](const ContentLine& line) { tables.Read(line); });
  tables.AddCatalogue(ReadEquipment(read("equipment.txt"), (configs / "equipment.txt").string()));
  tables.AddDefaults(FromJson(read("EquipDefault.json")));
  tables.AddSkins(FromJson(read("RaceData.json")));
  tables.AddBicycles();
  return tables.Texts();
}

}  // namespace vorlix
