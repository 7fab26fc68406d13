// Runs the app's own logic in Lua. Scripts see described classes, safe functions and nothing else: no files, no
// processes, no loader.
//
//   function LogicLogin.OpenSignInPage()
//     local page = UI_AccountBG.GetPage()
//     page:SetVersionText(VorlixDomain.GetVersion())
//     start(function() wait(0.5) page:Open() end, page)   -- a step; it ends with the page
//   end
//
// Inside a step: wait(seconds), wait_frame(), wait_until(function), wait_for(step).
#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Step.h"
#include "engine/reflect/Description.h"

struct lua_State;

namespace vorlix {

/// Where a line of a joined library came from: the first line of each source file in it.
using LineMap = std::map<int, std::string>;

/// A table that a script made, usually an object of one of its classes.
class ScriptObject {
 public:
  virtual ~ScriptObject() = default;
  /// Calls a method with the object in front. Raises std::runtime_error with the script's own file and line.
  virtual Value Call(std::string_view method, Arguments arguments = {}) = 0;
  /// Calls one of its functions without the object: `Type.Open()`.
  virtual Value CallStatic(std::string_view function, Arguments arguments = {}) = 0;
  virtual bool Has(std::string_view method) = 0;
  virtual Value Get(std::string_view field) = 0;
  virtual void Set(std::string_view field, const Value& value) = 0;
};

class Interpreter {
 public:
  /// A script that takes more than `longest` seconds of one frame is ended by an error; 0 lets it go on.
  explicit Interpreter(double longest = 0);
  ~Interpreter();
  Interpreter(const Interpreter&) = delete;

  /// Runs a library's text in an environment of its own. A second load of the same library does nothing.
  void Load(const std::string& library, std::string_view text, LineMap lines = {});
  /// A table that the library defines; null when it doesn't.
  std::shared_ptr<ScriptObject> Find(const std::string& library, std::string_view table);
  /// `Type.new(…)` when there is one, else an empty object whose methods are the type's.
  std::shared_ptr<ScriptObject> Make(const std::string& library, std::string_view type, Arguments arguments = {});
  /// Runs one text, for journeys and the debug service. Its value, or that of the expression that it is.
  Value Evaluate(std::string_view text, const std::string& library = "");

  /// A function for scripts, beside the described classes.
  void Define(std::string_view name, std::function<Value(Arguments)> function);

 private:
  struct State;
  std::shared_ptr<State> m_state;  // callbacks that outlive the interpreter notice its end by it
};

}  // namespace vorlix
