// Pages and other templates on their way into bundles, and what can be said of them without a window.
#include <sys/stat.h>

#include <set>

#include "engine/assets/Template.h"
#include "engine/base/values/Text.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Style.h"
#include "tools/pack/Packer.h"

namespace vorlix {

/// Every word between quotes of an XML file, lists taken apart, and what fills a place of itself: "{icon:icon_back}".
template <class F>
static void ForEachWord(std::string_view xml, F use) {
  for (size_t open = xml.find('"'); open != xml.npos;) {
    size_t end = xml.find('"', open + 1);
    if (end == xml.npos) return;
    for (auto& item : Split(xml.substr(open + 1, end - open - 1), "|"))
      for (auto& word : Split(item, " ")) {
        const size_t start = word.find(':') + 1;
        use(word.substr(start, word.find('}') - start));
      }
    open = xml.find('"', end + 1);
  }
}

void Packer::ReadParts(Template& page, const std::string& text) {
  for (size_t place = text.find("<include"); place != text.npos; place = text.find("<include", place + 1)) {
    size_t open = text.find("src=\"", place), end = open == text.npos ? open : text.find('"', open + 5);
    if (end == text.npos) return;
    std::string source = text.substr(open + 5, end - open - 5), name = fs::path(source).filename();
    auto part = ReadFile(m_content / "templates" / source);
    if (!part || page.parts.count(name)) continue;  // a missing one is told when the template is built
    page.parts[name] = *part;
    ReadParts(page, *part);
  }
}

Packer::Template Packer::ReadTemplate(const fs::path& file, const std::string& kind) {
  Template page{kind, file.stem().string(), file.string(), ReadFile(file).value_or(""), {}};
  ReadParts(page, page.text);
  return page;
}

std::vector<std::string> Packer::NamedPictures(const Template& page) const {
  std::set<std::string> found;
  auto look = [&](const std::string& word) {
    if (m_pictures.count(word)) found.insert(word);
  };
  ForEachWord(page.text, look);
  for (auto& [name, text] : page.parts) ForEachWord(text, look);
  return {found.begin(), found.end()};
}

void Packer::PlanTemplates() {
  std::error_code none;
  for (auto& folder : fs::directory_iterator(m_content / "templates", none)) {
    const std::string room = folder.path().filename();
    if (!folder.is_directory() || room == "parts") continue;
    // Folders sort pages by topic; only these hold something else.
    const bool isOther = room == "Prefab" || room == "Scene" || room == "store";
    const std::string kind = room == "Roadside" ? "Prefab" : isOther ? room : "UI";
    for (auto& file : ListFiles(folder, ".xml")) {
      auto& list = room == "packaged" ? m_packaged : m_templates;
      list.push_back(ReadTemplate(file, kind));
      list.back().isForTools = room == "tools";
    }
  }
  for (auto& page : m_templates) {
    Claim(page.name, page.file);
    std::string stamp = page.text;
    for (auto& [name, text] : page.parts) stamp += name + text;
    Plan plan{Stamp(stamp), {}, [&page](BundleWriter& bundle) {
                bundle.Add(page.name, "template", page.text);
                for (auto& [name, text] : page.parts) bundle.Add(name, "part", text);
              }};
    plan.isForTools = page.isForTools;
    for (auto& picture : NamedPictures(page)) plan.dependencies.push_back(m_pictures.at(picture));
    m_plans[App + Bundle::FileName(page.kind, page.name)] = std::move(plan);
  }
}

/// Pages and dialogs are opened without being placed; rows and panels are put where they belong.
static bool IsWholePage(const std::string& name) {
  return name.starts_with("Page_") || name.ends_with("Page") || name.ends_with("Popup");
}

/// Whether a rectangle that is opened without being placed covers its parent.
static bool FillsItsParent(const vorlix::Template& page) {
  auto* place = Rectangle::On(page.GetRoot());
  return !place || (place->GetAnchorMin() == Vec2(0) && place->GetAnchorMax() == Vec2(1) &&
                    place->GetOffsetMin() == Vec2(0) && place->GetOffsetMax() == Vec2(0));
}

/// Builds each template without waking it, and finds what its views would miss.
void Packer::CheckTemplates() {
  if (!m_problems.empty()) return;
  struct stat program {};
  stat("/proc/self/exe", &program);
  std::string stamp = fmt::format("{} {}", program.st_mtime, program.st_size);
  for (auto* list : {&m_templates, &m_packaged})
    for (auto& page : *list) {
      stamp += page.name + page.text;
      for (auto& [name, text] : page.parts) stamp += name + text;
    }
  stamp = Stamp(stamp);
  if (m_state["checked"].ToText() == stamp) return;
  std::set<std::string> undrawn;
  Sprites::SetLookup([&](std::string_view name) {
    static const std::set<std::string_view> usual{"panel", "button", "pill", "circle", "ring"};
    if (!m_pictures.count(std::string(name)) && !usual.count(name)) undrawn.emplace(name);
    return Sprite();
  });
  for (auto* list : {&m_templates, &m_packaged})
    for (auto& page : *list) try {
        auto source = [&](const std::string& name) -> std::optional<std::string> {
          auto part = page.parts.find(fs::path(name).filename());
          return part == page.parts.end() ? std::nullopt : std::optional(part->second);
        };
        auto built = vorlix::Template::Parse(page.file, page.text, source);
        for (auto& missing : built->MissingChildren()) m_problems.push_back(page.file + ":1: there's no " + missing);
        if (IsWholePage(page.name) && !FillsItsParent(*built))
          m_problems.push_back(page.file + ":1: a page has to fill the screen, but this one has a place of its own");
      } catch (const std::exception& fault) {
        m_problems.push_back(fault.what());
      }
  Sprites::SetLookup({});
  for (auto& name : undrawn) m_notes.push_back("Nobody has drawn " + name + " yet: it's shown as a plain rectangle");
  m_state.Set("checked", stamp);
}

}  // namespace vorlix
