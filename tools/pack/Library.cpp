#include <lua.hpp>

#include "engine/base/Text.h"
#include "tools/pack/Packer.h"

namespace vorlix {

/// Empty when Lua can read it, else what's wrong: "LogicLogin/Pages.lua:12: …".
static std::string FaultOf(const std::string& text, const std::string& shownAs) {
  std::unique_ptr<lua_State, decltype(&lua_close)> lua(luaL_newstate(), lua_close);
  if (luaL_loadbufferx(lua.get(), text.data(), text.size(), ("=" + shownAs).c_str(), "t") == LUA_OK) return "";
  return lua_tostring(lua.get(), -1);
}

JoinedLibrary JoinedLibrary::Read(const fs::path& folder, const std::string& shownAs,
                                  std::vector<std::string>& problems) {
  JoinedLibrary library;
  int line = 1;
  for (auto& file : ListFiles(folder, ".lua")) {
    std::string name = shownAs + "/" + file.filename().string(), text = ReadFile(file).value_or("");
    if (auto fault = FaultOf(text, name); !fault.empty()) problems.push_back("logic/" + fault);
    library.lines[line] = name;
    library.text += "do " + text + "\nend\n";
    line += int(std::count(text.begin(), text.end(), '\n')) + 2;
  }
  return library;
}

}  // namespace vorlix
