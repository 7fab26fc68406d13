// A tool for those who make routes and films, opened by `./run --tool NAME`. It has a file of its own here:
//
//   static void Open(const std::string& route) { DevelopmentScene::Open("RouteMaker"); }
//   static const AuthorTool tool("route", "makes a route from markers on a map", &Open);
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace vorlix {

struct AuthorTool {
  /// Gets what stands behind the tool's name on the command line, mostly a route's id; empty without it. The app's
  /// central object is there then, with all that was packed.
  using Opener = void (*)(const std::string& route);

  AuthorTool(std::string_view name, std::string_view about, Opener open);
  static const AuthorTool* Find(std::string_view name);
  static std::vector<const AuthorTool*>& All();

  std::string_view Name, About;
  Opener Open;
};

}  // namespace vorlix
