// Turns content and logic into the bundles that the app downloads. What hasn't changed since the last time stays.
//
// The output folder holds:
//   service.json              what the local service tells of all this
//   vorlix.conf               the app's configuration: content/config/vorlix.conf and the key of this build's libraries
//   app/                      the app's bundles, "AssetBundle" with their dependencies, and record.json
//   routes/<id>/              the same for each route
//   films/<id>/               the film of a route, when tools/film has made one
//   photos/<name>.jpg         photographs of routes, when tools/photos has taken them
//   filmed/<id>/              the bundles that go with it
//   packaged/packaged.vorlixbundle    what the app needs before it has downloaded anything, at offset 0
//   packaged/AvatarDesign/    the avatar editor's tables
//   work/                     notes of this program
#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/assets/Bundle.h"
#include "tools/pack/TextTables.h"

namespace vorlix {

class Packer {
 public:
  Packer(fs::path content, fs::path out, int offset);

  struct Result {
    int bundles = 0, written = 0, removed = 0;
    std::string version;
    std::vector<std::string> notes;
  };
  /// Raises std::runtime_error with a line for each fault ("file:line: what"); the last good state then stays.
  Result Run();

 private:
  inline static const std::string App = "app/";
  static std::string Stamp(std::string_view text);
  /// A bundle to be made, if it isn't there already.
  struct Plan {
    std::string stamp;  // of all that it's made from
    std::vector<std::string> dependencies;
    std::function<void(BundleWriter&)> fill;
    bool isForTools = false;  // of authors: no rider downloads it
  };
  using Plans = std::map<std::string, Plan>;  // by path from the output folder
  struct Made {
    std::string stamp, digest;
    size_t size = 0;
  };

  // What there is, by its folder.
  void PlanTexts();
  void PlanConfigs();
  void PlanSettings();
  void PlanArt();
  void PlanMaterials();
  void PlanFigures();
  void PlanRoutes();
  void PlanRoute(const std::string& id, const fs::path& folder, const std::string& place);
  void CheckRoadside(const fs::path& plan);
  void PlanFilms(const fs::path& routes);
  fs::path ChooseFilmTable(const std::string& id);
  void TakeCameraFilm(const std::string& id, const fs::path& route);
  void PlanTemplates();
  void PlanLibraries();
  void PlanWorkouts();
  void PlanPackaged();
  void PlanEditorTables();
  void CheckSources();
  void CheckTemplates();

  /// A bundle with a single object, which is a file as it is.
  static std::function<void(BundleWriter&)> Holding(const std::string& name, const char* type, const fs::path& file);
  /// A bundle for one object.
  void PlanObject(std::string_view kind, const std::string& name, std::string_view type, const std::string& stamp,
                  const std::string& place, std::function<Bytes()> make);
  void PlanObject(std::string_view kind, const std::string& name, std::string_view type, std::string text,
                  const std::string& place);
  void PlanPicture(const std::string& name, const std::string& stamp, const std::string& place,
                   std::function<Bytes()> draw);
  void Claim(const std::string& name, const std::string& place);
  struct Template {
    std::string kind, name, file, text;
    std::map<std::string, std::string> parts;  // included files by name
    bool isForTools = false;
  };
  Template ReadTemplate(const fs::path& file, const std::string& kind);
  void ReadParts(Template& page, const std::string& text);
  std::vector<std::string> NamedPictures(const Template& page) const;

  void ReadState();
  void MakeBundles(Result& result);
  void CopyPackaged();
  void RemoveOld(Result& result);
  void WriteRecords(Result& result);
  std::string ProgramStamp(std::initializer_list<const char*> rooms) const;

  fs::path m_content, m_root, m_out;
  int m_offset;
  std::vector<std::string> m_problems, m_notes;
  std::unique_ptr<TextTables> m_texts;
  Plans m_plans;
  std::map<std::string, std::string> m_places;    // object name → where it comes from
  std::map<std::string, std::string> m_pictures;  // picture → its bundle
  std::vector<Template> m_templates, m_packaged;
  std::map<std::string, Made> m_made;
  Value m_state, m_routes;
  std::map<std::string, std::string> m_editorTables;  // by file
};

}  // namespace vorlix
