#include <fmt/format.h>

#include <cmath>

#include "engine/base/values/Lines.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "tools/art/Piece.h"
#include "tools/art/Scenes.h"
#include "tools/art/Svg.h"

namespace vorlix {
namespace {

ArtPiece Piece(std::string name, std::string svg, int width, int height, std::string place = "") {
  auto make = [=] {
    try {
      return RenderSvg(svg, width, height);
    } catch (const std::exception& fault) {
      throw std::runtime_error(fmt::format("{}: {}: {}", place, name, fault.what()));
    }
  };
  return {name, svg, make};
}

std::string IconSvg(std::string paths) {
  paths = Replace(std::move(paths), "h0", "m-.4 0a.4.4 0 1 0 .8 0 .4.4 0 1 0-.8 0");  // a dot that's seen
  bool isFilled = paths[0] == '*';
  return fmt::format(
      R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24"><path fill="{}" stroke="#fff" stroke-width="2" )"
      R"(stroke-linecap="round" stroke-linejoin="round" d="{}"/></svg>)",
      isFilled ? "#fff" : "none", isFilled ? paths.substr(1) : paths);
}

/// "COLOUR path | darker area | *white area | -line | =white line"
std::string EquipmentSvg(const std::string& drawing) {
  const std::string colour = drawing.substr(0, drawing.find(' '));
  std::string svg =
      R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24" stroke-linejoin="round" stroke-linecap="round">)";
  bool isFirst = true;
  for (auto& part : Split(drawing.substr(colour.size()), "|")) {
    std::string path(Trim(part));
    const char mark = path.empty() || path[0] == 'M' ? ' ' : path[0];
    if (mark != ' ') path.erase(0, 1);
    if (mark == '-' || mark == '=')
      svg += fmt::format(R"(<path fill="none" stroke="#{}" stroke-width="{}" d="{}"/>)",
                         mark == '-' ? colour : "eef3f9", mark == '-' ? 1.6 : 1, path);
    else if (mark == '*')
      svg += fmt::format(R"(<path fill="#fff" fill-opacity=".85" d="{}"/>)", path);
    else
      svg += fmt::format(R"(<path fill="#{}" fill-opacity="{}" d="{}"/>)", isFirst ? colour : "000", isFirst ? 1 : 0.3,
                         path);
    isFirst = false;
  }
  return svg + "</svg>";
}

// ---- Flags

std::string Box(double x, double y, double width, double height, const std::string& colour) {
  return fmt::format(R"(<path fill="#{}" d="M{} {}h{}v{}H{}z"/>)", colour, x, y, width, height, x);
}

std::string Stripes(const std::vector<std::string>& colours, bool areRows) {
  double whole = 0, done = 0;
  auto share = [](const std::string& colour) {
    size_t star = colour.find('*');
    return star == colour.npos ? 1.0 : ParseNumber(colour.substr(star + 1)).value();
  };
  for (auto& colour : colours) whole += share(colour);
  std::string svg;
  for (auto& colour : colours) {
    double start = done / whole, size = share(colour) / whole;
    std::string plain = colour.substr(0, 6);
    // Each reaches to the end, so that nothing shines through between two.
    svg += areRows ? Box(0, start * 40, 60, 40 - start * 40, plain) : Box(start * 60, 0, 60 - start * 60, 40, plain);
    done += size * whole;
  }
  return svg;
}

std::string Star(double x, double y, double radius, const std::string& colour, double turn, int points, double inner) {
  std::string path;
  for (int i = 0; i < 2 * points; ++i) {
    double angle = (turn - 90 + i * 180.0 / points) * M_PI / 180, r = i % 2 ? radius * inner : radius;
    path += fmt::format("{}{:.2f} {:.2f}", i ? "L" : "M", x + r * std::cos(angle), y + r * std::sin(angle));
  }
  return fmt::format(R"(<path fill="#{}" d="{}z"/>)", colour, path);
}

std::string FlagPart(const std::vector<std::string>& words) {
  const std::string& what = words.at(0);
  auto number = [&](size_t i) { return ParseNumber(words.at(i)).value(); };
  if (what == "rows" || what == "columns") return Stripes({words.begin() + 1, words.end()}, what == "rows");
  if (what == "box") return Box(number(1), number(2), number(3), number(4), words.at(5));
  if (what == "disc")
    return fmt::format(R"(<circle cx="{}" cy="{}" r="{}" fill="#{}"/>)", words.at(1), words.at(2), words.at(3),
                       words.at(4));
  if (what == "star" || what == "star12")
    return Star(number(1), number(2), number(3), words.at(4), words.size() > 5 ? number(5) : 0, what == "star" ? 5 : 12,
                what == "star" ? 0.382 : 0.6);
  if (what == "cross") {
    bool hasInner = words.size() > 2;
    double width = hasInner ? 10 : 8;
    std::string svg = Box(22 - width / 2, 0, width, 40, words.at(1)) + Box(0, 20 - width / 2, 60, width, words.at(1));
    if (hasInner) svg += Box(19.5, 0, 5, 40, words[2]) + Box(0, 17.5, 60, 5, words[2]);
    return svg;
  }
  if (what == "path")
    return fmt::format(R"(<path fill="#{}" d="{}"/>)", words.at(1), Join({words.begin() + 2, words.end()}, " "));
  throw std::runtime_error("flags have no \"" + what + "\"");
}

std::string FlagSvg(const std::string& drawing) {
  std::string svg =
      R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 60 40"><defs><clipPath id="c"><rect width="60" height="40" rx="4"/></clipPath></defs><g clip-path='url(#c)'>)";
  for (auto& part : Split(drawing, ";")) {
    std::vector<std::string> words;
    for (auto& word : Split(Trim(part), " "))
      if (!word.empty()) words.push_back(word);
    if (!words.empty()) svg += FlagPart(words);
  }
  // A hair of shade keeps white flags apart from a white card.
  return svg +
         R"(</g><rect x=".5" y=".5" width="59" height="39" rx="3.5" fill="none" stroke="#000" stroke-opacity=".12"/></svg>)";
}

}  // namespace

std::vector<ArtPiece> AllPictures(const fs::path& folder) {
  std::vector<ArtPiece> pieces;
  const auto forEachLine = [&](const char* name, const std::function<void(const ContentLine&)>& use) {
    ForEachLine(ReadFile(folder / name).value_or(""), (folder / name).string(), use);
  };
  forEachLine("icons.txt", [&](const ContentLine& line) {
    pieces.push_back(Piece(line.name, IconSvg(line.rest), 96, 96, line.place));
  });
  std::map<std::string, std::string> drawings;
  forEachLine("equipment.txt", [&](const ContentLine& line) {
    // "COLOUR =NAME": another one's drawing in this colour.
    const size_t end = std::min(line.rest.find(' '), line.rest.size());
    std::string drawing(Trim(std::string_view(line.rest).substr(end)));
    if (drawing.starts_with("=img_")) drawing = drawings[drawing.substr(1)];
    drawings[line.name] = drawing;
    pieces.push_back(Piece(line.name, EquipmentSvg(line.rest.substr(0, end) + " " + drawing),
                           line.name.starts_with("print_") ? 1024 : 256, line.name.starts_with("print_") ? 1024 : 256,
                           line.place));
    pieces.back().kind = "AvatarDesign";
  });
  forEachLine("flags.txt", [&](const ContentLine& line) {
    pieces.push_back(Piece("tex_flag_" + line.name, FlagSvg(line.rest), 120, 80, line.place));
  });

  const Landscape night{4, "#0d1726", "#2b4d76", "#3d6288", "#0d1726", 0.72f};
  const Landscape morning{7, "#2686df", "#ffd9b0", "#8fb6d9", "#1b2c45", 0.3f};
  const Landscape evening{2, "#1b2c45", "#ff9a5c", "#8a5a6d", "#141e30", 0.55f};
  const Landscape noon{9, "#1c7fd6", "#bfe6ff", "#7fb3c9", "#23553f", 0.82f};
  auto add = [&](const char* name, const std::string& svg, int width, int height) {
    pieces.push_back(Piece(name, svg, width, height, "tools/art"));
  };
  add("img_account_bg", night.Draw(), 1600, 900);
  add("img_lobby_bg", morning.Draw(), 1600, 900);
  add("img_loading_bg2", noon.Draw(), 1600, 900);
  add("img_loading_bg3", evening.Draw(), 1600, 900);
  int cover = 1;
  for (auto* scene : {&morning, &evening, &noon, &night})
    pieces.push_back(Piece(fmt::format("img-grtbg-{}-sir", cover++), scene->Draw(), 800, 450, "tools/art"));
  add("img-videoview-initial", evening.Draw(), 800, 450);
  add("img-mapview-initial", noon.Draw(), 800, 450);
  add("img-routegrade-defualt", DrawQuietProfile(1160, 160), 1160, 160);
  for (int level = 1; level <= 7; ++level)
    pieces.push_back(Piece(fmt::format("img_badge_{}", level), DrawBadge(level), 256, 256, "tools/art"));
  add("img_coin", DrawCoin(), 128, 128);

  // Drawn by hand: the size stands in the file itself, as width="…" height="…".
  for (auto& file : ListFiles(folder, ".svg")) {
    std::string svg = ReadFile(file).value_or("");
    auto size = [&](std::string_view name) {
      size_t place = svg.find(fmt::format(" {}=\"", name));
      if (place == svg.npos) throw std::runtime_error(fmt::format("{}:1: the drawing has no {}", file.string(), name));
      return std::stoi(svg.substr(place + name.size() + 3));
    };
    int width = size("width"), height = size("height");
    pieces.push_back(Piece(file.stem().string(), svg, width, height, file.string() + ":1"));
  }
  return pieces;
}

}  // namespace vorlix
