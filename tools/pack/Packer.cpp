#include "tools/pack/Packer.h"

#include <fcntl.h>
#include <openssl/evp.h>
#include <unistd.h>

#include <set>

#include "app/core/ThisComputer.h"
#include "app/devices/firmware/FirmwarePackage.h"
#include "engine/base/ForEachOf.h"
#include "engine/base/values/Digest.h"
#include "engine/base/values/Text.h"
#include "engine/script/Library.h"
#include "tools/art/Piece.h"
#include "tools/art/Riders.h"
#include "tools/pack/EditorTables.h"
#include "tools/pack/Scripts.h"
#include "tools/pack/Tables.h"

namespace vorlix {
namespace {

constexpr std::string_view FormatStamp = "2";  // raise it when old bundles must be made anew
const std::string PackagedFile = "packaged/packaged.vorlixbundle";

/// The key that signs libraries. It's made at the first pack and stays beside the output folder.
Bytes PrivateKey(const fs::path& file) {
  if (auto key = ReadFile(file); key && key->size() == 32) return {key->begin(), key->end()};
  Bytes key = RandomBytes(32);
  fs::create_directories(file.parent_path());
  int handle = open(file.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
  bool isWritten = handle >= 0 && write(handle, key.data(), key.size()) == ssize_t(key.size());
  if (handle >= 0) close(handle);
  if (!isWritten) throw std::runtime_error("can't write " + file.string());
  return key;
}

Bytes PublicKeyOf(const Bytes& privateKey) {
  std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(
      EVP_PKEY_new_raw_private_key(EVP_PKEY_ED25519, nullptr, privateKey.data(), privateKey.size()), EVP_PKEY_free);
  Bytes bytes(32);
  size_t size = bytes.size();
  if (!key || EVP_PKEY_get_raw_public_key(key.get(), bytes.data(), &size) != 1)
    throw std::runtime_error("the key of the libraries is broken");
  return bytes;
}

}  // namespace

Packer::Packer(fs::path content, fs::path out, int offset)
    : m_content(fs::weakly_canonical(content)),
      m_root(m_content.parent_path()),
      m_out(fs::absolute(out).lexically_normal()),
      m_offset(offset) {
  if (!fs::is_directory(m_content)) throw std::runtime_error("there's no folder " + content.string());
  if (offset < 0 || offset > 255) throw std::runtime_error("the offset must lie between 0 and 255");
}

Packer::Result Packer::Run() {
  ReadState();
  PlanRoutes();  // first: it brings texts, pictures and configs
  PlanTexts();
  PlanConfigs();
  PlanSettings();
  PlanArt();
  PlanMaterials();
  PlanFigures();
  PlanTemplates();
  PlanLibraries();
  PlanWorkouts();
  PlanPackaged();
  PlanEditorTables();
  CheckSources();
  CheckTemplates();
  if (!m_problems.empty()) throw std::runtime_error(Join(m_problems, "\n"));

  Result result;
  MakeBundles(result);
  CopyPackaged();
  WriteRecords(result);
  RemoveOld(result);
  result.notes = m_notes;
  return result;
}

std::string Packer::Stamp(std::string_view text) { return Md5(AsBytes(text)); }

void Packer::ReadState() {
  m_state = Value::Object();
  if (auto text = ReadFile(m_out / "work/state.json")) try {
      m_state = FromJson(*text);
    } catch (const std::exception&) {  // then all is made anew
    }
  for (auto& [file, made] : m_state["bundles"].Members())
    m_made[file] = {made["stamp"].ToText(), made["digest"].ToText(), size_t(made["size"].ToInteger())};
}

/// Changes with the code that makes things, so that they're made anew.
std::string Packer::ProgramStamp(std::initializer_list<const char*> rooms) const {
  std::vector<fs::path> files;
  std::error_code none;
  for (auto* room : rooms)
    for (auto& file : fs::recursive_directory_iterator(m_root / room, none)) {
      const std::string name = file.path().filename().string();
      if ((name.ends_with(".h") || name.ends_with(".cpp")) && !name.ends_with("_test.cpp")) files.push_back(file);
    }
  std::sort(files.begin(), files.end());
  std::string all;
  for (auto& file : files) all += ReadFile(file).value_or("");
  return Stamp(all);
}

void Packer::Claim(const std::string& name, const std::string& place) {
  if (auto [old, isNew] = m_places.emplace(ToLower(name), place); !isNew)
    m_problems.push_back(fmt::format("{}: the name {} is already used in {}", place, name, old->second));
}

/// What tools/photos has taken takes the place of the drawing with its name.
void Packer::PlanPicture(const std::string& name, const std::string& stamp, const std::string& place,
                         std::function<Bytes()> draw) {
  const auto photo = ReadFile(m_out / "photos" / (name + ".jpg"));
  if (photo) draw = [photo] { return Bytes(photo->begin(), photo->end()); };
  PlanObject("Texture", name, "picture", photo ? Stamp(*photo) : stamp, place, std::move(draw));
}

void Packer::PlanObject(std::string_view kind, const std::string& name, std::string_view type, const std::string& stamp,
                        const std::string& place, std::function<Bytes()> make) {
  Claim(name, place);
  std::string file = Bundle::FileName(kind, name);
  if (type == "picture") m_pictures[name] = file;
  m_plans[App + file] = {stamp, {}, [name, type = std::string(type), make = std::move(make)](BundleWriter& bundle) {
                           bundle.Add(name, type, make());
                         }};
}

void Packer::PlanObject(std::string_view kind, const std::string& name, std::string_view type, std::string text,
                        const std::string& place) {
  auto stamp = Stamp(text);
  PlanObject(kind, name, type, stamp, place, [text = std::move(text)] { return Bytes(text.begin(), text.end()); });
}

// ---- Texts and configs

void Packer::PlanTexts() {
  m_texts = std::make_unique<TextTables>(m_content / "texts", m_problems);
  if (auto routes = ReadFile(m_out / "work/routes/texts.json"); routes && !m_routes.IsNull())
    m_texts->Add("languages_ride_data", FromJson(*routes), (m_content / "routes").string());
  for (auto& name : m_texts->TableNames())
    PlanObject("Language", name, "text", m_texts->TableJson(name), (m_content / "texts" / (name + ".txt")).string());
  PlanObject("Config", "LangPicker", "text", m_texts->LanguagesJson(&m_notes),
             (m_content / "texts/languages.txt").string());
}

void Packer::PlanConfigs() {
  auto plan = [&](const std::string& name, const fs::path& file, const std::function<Value(const std::string&)>& read) {
    try {
      PlanObject("Config", name, "text", ToJson(read(ReadFile(file).value_or(""))), file.string());
    } catch (const std::exception& fault) {
      std::string what = fault.what();
      m_problems.push_back(what.starts_with(file.string()) ? what : file.string() + ":1: " + what);
    }
  };
  const fs::path configs = m_content / "configs";
  for (auto& file : ListFiles(configs, ".json"))
    plan(file.stem().string(), file, [](auto& text) { return FromJson(text); });
  if (auto file = configs / "countries.txt"; fs::exists(file))
    plan("FlagData", file, [&](auto& text) { return ReadCountries(text, file.string()); });
  if (auto file = configs / "trainers.txt"; fs::exists(file))
    plan("SmartTrainerGradeTable", file, [&](auto& text) { return ReadTrainers(text, file.string()); });
  if (auto file = configs / "equipment.txt"; fs::exists(file))
    plan("EquipData", file, [&](auto& text) { return ReadEquipment(text, file.string()); });
  if (auto file = configs / "BadgeData.json"; fs::exists(file))
    plan("BadgeLang", file, [&](auto& text) { return m_texts->BadgeTexts(FromJson(text), file.string()); });
  if (auto surfaces = m_out / "work/routes/RoadSurfaceCrr.json"; !m_routes.IsNull())
    plan("RoadSurfaceCrr", surfaces, [](auto& text) { return FromJson(text); });
}

/// Each folder below "settings" is called after the class that its files fill.
void Packer::PlanSettings() {
  std::error_code none;
  for (auto& folder : fs::directory_iterator(m_content / "settings", none)) {
    auto* type = ClassInfo::Find(folder.path().filename().string());
    for (auto& file : ListFiles(folder, ".json")) try {
        Value settings = FromJson(ReadFile(file).value());
        if (!type) throw std::runtime_error("there's no class " + folder.path().filename().string());
        auto record = type->makeRecord();
        for (auto& [name, value] : settings.Members()) {
          auto* field = type->FindField(name);
          if (!field) throw std::runtime_error(type->name + " has no " + name);
          field->type->read(*ReadFrom(value), field->In(record.get()));
          // An unknown word would quietly count as the first one. Curves have been refused already.
          const bool isCurve = field->type == &TypeOf<Curve>() || field->type == &TypeOf<Gradient>();
          if (value.GetKind() == Value::Kind::Text && !isCurve &&
              !(WrittenValue(*field->type, field->In(record.get())) == value))
            throw std::runtime_error(fmt::format("{} can't be {}", name, value.ToText()));
        }
        PlanObject("ScriptObject", file.stem().string(), "settings", ToJson(settings), file.string());
      } catch (const std::exception& fault) {
        m_problems.push_back(file.string() + ":1: " + fault.what());
      }
  }
}

// ---- Pictures and sounds

void Packer::PlanArt() {
  if (!fs::is_directory(m_content / "art")) return;
  const auto program = ProgramStamp({"tools/art"});
  const std::string place = (m_content / "art").string();
  try {
    for (auto& piece : AllPictures(m_content / "art")) {
      const std::string stamp = Stamp(program + piece.source);
      piece.kind.empty() ? PlanPicture(piece.name, stamp, place, std::move(piece.make))
                         : PlanObject(piece.kind, piece.name, "picture", stamp, place, std::move(piece.make));
    }
  } catch (const std::exception& fault) {
    m_problems.push_back(fault.what());
  }
  for (auto& piece : AllSounds())
    PlanObject("Sound", piece.name, "sound", Stamp(program + piece.source), place, std::move(piece.make));
}

/// "board_hills": {"shader": "World/board", "_MainTex": "poster_wide_hills"}
void Packer::PlanMaterials() {
  const fs::path file = m_content / "materials.json";
  const auto text = ReadFile(file);
  if (!text) return;
  for (auto& [name, material] : FromJson(*text).Members()) {
    PlanObject("Material", name, "settings", ToJson(material), file.string() + ":1");
    for (auto& [field, value] : material.Members())
      if (auto picture = m_pictures.find(value.ToText()); picture != m_pictures.end())
        m_plans[App + Bundle::FileName("Material", name)].dependencies.push_back(picture->second);
  }
}

/// People and bicycles: each template with the shapes that it shows.
void Packer::PlanFigures() {
  if (!fs::exists(m_content / "configs/equipment.txt")) return;
  const auto program = ProgramStamp({"tools/art"}) + ReadFile(m_root / "app/avatar/figure/PartShape.h").value_or("");
  for (auto& pieces : {AllFigures(), AllBicycles()})
    for (auto& piece : pieces) {
      Claim(piece.name, "tools/art/Riders.cpp:1");
      m_plans[App + Bundle::FileName("AvatarDesign", piece.name)] = {
          Stamp(program + piece.xml), {}, [piece](BundleWriter& bundle) {
            bundle.Add(piece.name, "template", piece.xml);
            for (auto& shape : piece.shapes) bundle.Add(shape.name, "shape", shape.make().Write());
          }};
    }
  for (auto* name : {"mat_skin", "mat_cloth", "mat_bike"})
    PlanObject("AvatarDesign", name, "settings", R"({"shader": "ArtTools/AvatarShader_Skin_CameraFade"})",
               "tools/art/Riders.cpp:1");
}

// ---- Libraries, workouts, and what the app can't do without

void Packer::PlanLibraries() {
  const Bytes key = PrivateKey(m_out.string() + ".key");
  std::string configuration = ReadFile(m_content / "config/vorlix.conf").value_or("");
  configuration += "\n# Of this build, from vorlix-pack: the key of its libraries, and what comes with the app.\n";
  configuration += "scripts.publicKey = " + ToBase64(PublicKeyOf(key)) + "\n";
  configuration += "packaged.folder = " + (m_out / "packaged").string() + "\n";
  if (ReadFile(m_out / "vorlix.conf") != configuration) WriteFile(m_out / "vorlix.conf", configuration);
  std::error_code none;
  for (auto& folder : fs::directory_iterator(m_root / "logic", none)) {
    if (!folder.is_directory()) continue;
    const std::string name = folder.path().filename(), place = folder.path().string() + ":1";
    auto library = JoinedLibrary::Read(folder.path(), name, m_problems);
    if (library.lines.empty()) {
      m_problems.push_back(place + ": there are no scripts in this library");
      continue;
    }
    std::string symbols = SealLibrary(name, library.text, library.lines, key);
    PlanObject("dll", ToLower(name), "text", library.text, place);
    PlanObject("dll", ToLower(name) + "_mdb", "text", symbols, place);
  }
}

/// A folder of workouts or plans is one bundle.
void Packer::PlanWorkouts() {
  for (auto [folder, kind] : {std::pair("workouts", "lesson"), {"plans", "plan"}}) {
    std::error_code none;
    for (auto& group : fs::directory_iterator(m_content / folder, none)) {
      if (!group.is_directory()) continue;
      std::vector<std::pair<std::string, std::string>> texts;
      std::string stamp;
      for (auto& file : ListFiles(group, ".xml")) {
        Claim(file.stem(), file.string());
        texts.emplace_back(file.stem(), ReadFile(file).value_or(""));
        stamp += texts.back().first + texts.back().second;
      }
      m_plans[App + Bundle::FileName(kind, group.path().filename().string())] = {
          Stamp(stamp), {}, [texts](BundleWriter& bundle) {
            for (auto& [name, text] : texts) bundle.Add(name, "text", text);
          }};
    }
  }
}

/// The pages shown before anything is downloaded, with their pictures, parts and texts.
void Packer::PlanPackaged() {
  std::string languages = m_texts->LanguagesJson(), basic = m_texts->TableJson("languages_basic");
  std::string stamp = languages + basic;
  std::set<std::string> pictures;
  std::map<std::string, std::string> parts;
  for (auto& page : m_packaged) {
    Claim(page.name, page.file);
    stamp += page.name + page.text;
    parts.insert(page.parts.begin(), page.parts.end());
    for (auto& name : NamedPictures(page)) pictures.insert(name);
  }
  for (auto& [name, text] : parts) stamp += name + text;
  for (auto& name : pictures) stamp += name + m_plans.at(App + m_pictures.at(name)).stamp;
  m_plans[PackagedFile] = {Stamp(stamp), {}, [=, this](BundleWriter& bundle) {
                             bundle.Add("languages", "text", languages);
                             bundle.Add("languages_start", "text", basic);
                             for (auto& page : m_packaged) bundle.Add(page.name, "template", page.text);
                             for (auto& [name, text] : parts) bundle.Add(name, "part", text);
                             for (auto& name : pictures) m_plans.at(App + m_pictures.at(name)).fill(bundle);
                           }};
}

void Packer::PlanEditorTables() {
  Value designs = Value::Object();
  for (auto& file : ListFiles(m_content / "designs", ".Avat"))
    if (!file.stem().string().ends_with("_Role"))  // somebody's unfinished work
      designs.Set(file.filename().string(), ToBase64(AsBytes(ReadFile(file).value_or(""))));
  const fs::path configs = m_content / "configs";
  const bool hasEditor = fs::exists(configs / "avatar_editor.txt");
  if (hasEditor || designs.Size() > 0)
    PlanObject("Config", "AvatarDesigns", "text", ToJson(designs), (m_content / "designs").string());
  if (hasEditor) try {
      m_editorTables = MakeEditorTables(configs);
    } catch (const std::exception& fault) {
      m_problems.push_back(fault.what());
    }
}

void Packer::CheckSources() {
  for (auto* room : {"app", "sport", "logic", "content/templates"}) {
    std::error_code none;
    for (auto& entry : fs::recursive_directory_iterator(m_root / room, none)) {
      std::string name = entry.path().filename(), ending = entry.path().extension();
      bool isSource = ending == ".cpp" || ending == ".h" || ending == ".lua" || ending == ".xml";
      if (!isSource || name.ends_with("_test.cpp")) continue;
      m_texts->CheckUse(fs::relative(entry.path(), m_root).string(), ReadFile(entry.path()).value_or(""));
    }
  }
}

// ---- Writing

void Packer::MakeBundles(Result& result) {
  std::vector<std::pair<const std::string*, const Plan*>> due;
  for (auto& [file, plan] : m_plans) {
    auto& made = m_made[file];
    std::string stamp = fmt::format("{} {} {}", FormatStamp, file == PackagedFile ? 0 : m_offset, plan.stamp);
    std::error_code none;
    if (made.stamp == stamp && fs::file_size(m_out / file, none) == made.size && !none) continue;
    made.stamp = stamp;
    due.push_back({&file, &plan});
  }
  std::vector<std::string> faults(due.size());
  ForEachOf(due.size(), [&](size_t i) {
    auto& [file, plan] = due[i];
    try {
      BundleWriter bundle;
      plan->fill(bundle);
      Bytes bytes = bundle.Write(*file == PackagedFile ? 0 : m_offset);
      WriteFile(m_out / *file, bytes);
      auto& made = m_made.at(*file);
      made.digest = Md5(bytes);
      made.size = bytes.size();
    } catch (const std::exception& fault) {
      faults[i] = fmt::format("{}: {}", *file, fault.what());
    }
  });
  std::erase(faults, "");
  if (!faults.empty()) throw std::runtime_error(Join(faults, "\n"));
  result.bundles = int(m_plans.size());
  result.written = int(due.size());
}

/// Written last, about all the others.
static std::string BuildFile() { return Bundle::FileName("ScriptObject", "HotFixRecord"); }

void Packer::WriteRecords(Result& result) {
  auto writeIfNew = [&](const std::string& file, std::string_view text) {
    if (ReadFile(m_out / file) != text) WriteFile(m_out / file, text);
  };
  std::set<std::string> folders{App};
  for (auto& route : m_routes.Items()) {
    const Value& info = route["route_detail_info"];
    folders.insert("routes/" + info["route_id"].ToText() + "/");
    if (!info["video_resource"].IsNull()) folders.insert(info["video_resource"]["video_res_url"]["RootPath"].ToText());
  }
  for (auto& folder : folders) {
    Value manifest = Value::Object(), record = Value::Array();
    auto list = [&](const std::string& name, const std::string& digest, size_t size) {
      record.Add(Value::Object({{"FileName", name}, {"ID", digest}, {"Size", size}}));
    };
    for (auto place = m_plans.lower_bound(folder); place != m_plans.end() && place->first.starts_with(folder);
         ++place) {
      std::string name = place->first.substr(folder.size());
      Value dependencies = Value::Array();
      for (auto& one : place->second.dependencies) dependencies.Add(one);
      manifest.Set(name, dependencies);
      auto& made = m_made.at(place->first);
      if (!place->second.isForTools) list(name, made.digest, made.size);
    }
    const std::string build = BuildFile();
    if (folder == App) manifest.Set(build, Value::Array());
    BundleWriter bundle;
    bundle.Add(std::string(BundleManifest::ObjectName), "text", ToJson(manifest));
    Bytes bytes = bundle.Write(m_offset);
    std::string name(folder == App ? BundleManifest::FileName : "RouteAssetBundle");
    writeIfNew(folder + name, AsText(bytes));
    list(name, Md5(bytes), bytes.size());
    if (folder == App) {
      // The app downloads again when one of the files has changed.
      result.version = GetAppVersion() + "f" + Stamp(ToJson(record)).substr(0, 8);
      BundleWriter about;  // which build the app has, for whoever asks it
      about.Add("HotFixRecord", "settings",
                ToJson(Value::Object(
                    {{"Version", result.version}, {"Platform", "Linux"}, {"Branch", 0}, {"InfoList", record}})));
      const Bytes written = about.Write(m_offset);
      writeIfNew(folder + build, AsText(written));
      list(build, Md5(written), written.size());
    }
    writeIfNew(folder + "record.json", ToJson(record));
  }
  Value service = Value::Object({{"app_version", GetAppVersion()},
                                 {"resource_version", result.version},
                                 {"resource_offset", m_offset},
                                 {"root", App},
                                 {"record", "record.json"},
                                 {"routes", m_routes.IsNull() ? Value::Array() : m_routes}});
  // What else the service offers: races, a shop, plans …
  for (auto& file : ListFiles(m_content / "service", ".json"))
    service.Set(file.stem().string(), FromJson(ReadFile(file).value_or("")));
  if (auto file = m_content / "configs/BadgeData.json"; fs::exists(file)) {
    const Value badges = FromJson(ReadFile(file).value_or(""));
    service.Set("badges", badges).Set("badge_texts", m_texts->BadgeTexts(badges, file.string()));
  }
  for (const std::string folder : {"workouts", "plans"}) {
    Value texts = Value::Object();
    for (auto& file : ListFiles(m_content / folder / "vorlix", ".xml"))
      texts.Set(file.stem().string(), ReadFile(file).value_or(""));
    service.Set(folder, texts);
  }
  // A trainer's firmware is a text whose first line names its model and version.
  Value firmware = Value::Array();
  for (auto& file : ListFiles(m_content / "firmware", ".txt")) {
    const std::string text = ReadFile(file).value_or(""), title = text.substr(0, text.find('\n'));
    const size_t blank = title.rfind(' ');
    const std::string name = "firmware/" + file.stem().string() + ".zip";
    writeIfNew(name, AsText(FirmwarePackage::Write(AsBytes(text))));
    firmware.Add(
        Value::Object({{"model", title.substr(0, blank)}, {"version", title.substr(blank + 1)}, {"file", name}}));
  }
  service.Set("firmware", firmware);
  writeIfNew("service.json", ToJson(service));
  Value bundles = Value::Object();
  for (auto& [file, plan] : m_plans) {
    auto& made = m_made.at(file);
    bundles.Set(file, Value::Object({{"stamp", made.stamp}, {"digest", made.digest}, {"size", made.size}}));
  }
  writeIfNew("work/state.json", ToJson(m_state.Set("bundles", bundles)));
}

/// Files that the app reads as they are, beside the bundle of its first pages.
void Packer::CopyPackaged() {
  const auto writeIfNew = [&](const fs::path& name, const std::string& text) {
    if (const fs::path target = m_out / "packaged" / name; ReadFile(target) != text) WriteFile(target, text);
  };
  for (auto& file : ListFiles(m_content / "packaged")) writeIfNew(file.filename(), ReadFile(file).value_or(""));
  for (auto& [name, text] : m_editorTables) writeIfNew("AvatarDesign/" + name, text);
}

void Packer::RemoveOld(Result& result) {
  for (auto* folder : {"app", "routes", "filmed"}) {
    std::error_code none;
    std::vector<fs::path> old;
    for (auto& entry : fs::recursive_directory_iterator(m_out / folder, none))
      if (entry.path().extension() == ".vorlixbundle" && entry.path().filename() != BuildFile() &&
          !m_plans.count(fs::relative(entry.path(), m_out).string()))
        old.push_back(entry.path());
    for (auto& file : old) result.removed += Delete(file);
  }
}

}  // namespace vorlix
