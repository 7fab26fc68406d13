/*
 * Joins the scripts of a folder into one text and looks for faults without running them. Each file
 * is cut into words, and the names that the scripts define are gathered from all files first. Then
 * Lua's own parser reads each file, and if it finds no fault, the calls in it are compared with
 * the operations of the registered classes. The check goes by words and knows no types, so it lets
 * a call pass whenever it can't tell. Faults are added to a list and don't stop the joining.
 */
#include "tools/pack/Scripts.h"

#include <fmt/ranges.h>

#include <lua.hpp>
#include <map>
#include <optional>
#include <set>

#include "engine/reflect/Class.h"

namespace vorlix {
namespace {

/// Empty when Lua can read it, else what's wrong: "LogicLogin/Pages.lua:12: …".
std::string FaultOf(const std::string& text, const std::string& shownAs) {
  // The script is only loaded, not called, so the state needs no libraries.
  std::unique_ptr<lua_State, decltype(&lua_close)> lua(luaL_newstate(), lua_close);
  // "=" makes Lua show the name as it stands in its messages, and "t" refuses precompiled chunks.
  // The message belongs to the state, and is copied into the result before that is closed.
  if (luaL_loadbufferx(lua.get(), text.data(), text.size(), ("=" + shownAs).c_str(), "t") == LUA_OK) return "";
  return lua_tostring(lua.get(), -1);
}

// The views point into the script's text, which has to outlive the words and mustn't move.
struct Word {
  std::string_view text;  // a name or a single sign; a text is a quotation mark, and comments are left out
  int line;
};

bool IsNameLetter(char c) { return isalnum(uint8_t(c)) || c == '_'; }

/// The end of "[[…]]" or "[==[…]==]", or where it started when it's none.
size_t EndOfLongBracket(std::string_view text, size_t start) {
  size_t level = start + 1;
  while (level < text.size() && text[level] == '=') ++level;
  if (level >= text.size() || text[level] != '[') return start;
  // As many equals signs as in the opening: "[==[" is closed by "]==]" only. Without a closing,
  // the text goes on to its end.
  std::string closing = "]" + std::string(level - start - 1, '=') + "]";
  size_t end = text.find(closing, level);
  return end == text.npos ? text.size() : end + closing.size();
}

std::vector<Word> WordsOf(std::string_view text) {
  std::vector<Word> words;
  int line = 1;
  for (size_t i = 0; i < text.size();) {
    const size_t start = i;
    if (text.substr(i, 2) == "--") {
      if (text.substr(i + 2, 1) == "[") i = EndOfLongBracket(text, i + 2);
      // Reached with `i` unmoved, or at start + 2 when the bracket isn't a long one. Both mean a
      // comment that ends with its line.
      if (i <= start + 2) i = std::min(text.find('\n', start), text.size());
    } else if (text[i] == '[' && EndOfLongBracket(text, i) > i) {
      i = EndOfLongBracket(text, i);
      words.push_back({"\"", line});
    } else if (text[i] == '"' || text[i] == '\'') {
      for (++i; i < text.size() && text[i] != text[start]; ++i)
        if (text[i] == '\\') ++i;
      // Steps over the closing mark. In a text that's never closed this goes past the end, which
      // is why the count of lines below limits `i`.
      ++i;
      words.push_back({"\"", line});
    } else if (IsNameLetter(text[i])) {
      while (i < text.size() && IsNameLetter(text[i])) ++i;
      words.push_back({text.substr(start, i - start), line});
    } else {
      ++i;
      if (!isspace(uint8_t(text[start]))) words.push_back({text.substr(start, 1), line});
    }
    // Counted after the word was added, so a text over several lines has the line where it starts.
    line += int(std::count(text.begin() + ptrdiff_t(start), text.begin() + ptrdiff_t(std::min(i, text.size())), '\n'));
  }
  return words;
}

/// Functions and tables that the scripts make themselves.
void AddOwnNames(const std::vector<Word>& words, std::set<std::string_view>& names) {
  // "function LogicLogin.Open(" adds LogicLogin and Open, and "x = 1" adds x. Signs such as "."
  // get in too, but do no harm, since only names are looked up.
  for (size_t i = 0; i + 1 < words.size(); ++i) {
    if (words[i + 1].text == "=") names.insert(words[i].text);
    if (words[i].text == "function")
      for (size_t k = i + 1; k < words.size() && words[k].text != "("; ++k) names.insert(words[k].text);
  }
}

/// How many values stand between the brackets that open at a word; none when only the running script knows.
std::optional<size_t> CountValues(const std::vector<Word>& words, size_t open) {
  // Only commas directly inside the outer brackets count. `blocks` keeps out those in the body of
  // a function: in "(f(1, 2), function(a, b) return a, b end)" one comma is left, so 2 values.
  // Loops with `for` and `while` are counted by their `do`.
  int brackets = 0, blocks = 0;
  size_t commas = 0, i = open;
  for (; i < words.size(); ++i) {
    const std::string_view word = words[i].text;
    if (word == "(" || word == "{" || word == "[") ++brackets;
    if ((word == ")" || word == "}" || word == "]") && --brackets == 0) break;
    if (word == "function" || word == "if" || word == "do" || word == "repeat") ++blocks;
    if (word == "end" || word == "until") --blocks;
    if (word == "," && brackets == 1 && blocks == 0) ++commas;
  }
  if (i == words.size() || words[i - 1].text == ".") return {};  // "...": as many as came
  if (i == open + 1) return 0;
  // "(a, nil)" gives 1, and Takes() tries 2 as well.
  return words[i - 1].text == "nil" ? commas : commas + 1;  // it may as well be left out
}

/// The counts of values that operations of a name take; an empty set stands for any.
using Counts = std::map<std::string_view, std::set<size_t>>;

const Counts& AllOperations() {
  static const auto all = [] {
    Counts counts;
    for (auto* type : ClassInfo::All())
      for (auto& operation : type->operations) counts[operation.name].insert(operation.parameters);
    // Has to come after all operations are in: a count inserted after the clearing would turn
    // "any" back into a fixed number.
    for (auto* type : ClassInfo::All())
      for (auto& field : type->fields) counts[field.name].clear();  // it may hold a function
    // Methods of Lua's strings, which scripts call with ":" on any text.
    for (auto* ofTexts :
         {"format", "sub", "len", "rep", "find", "match", "gmatch", "gsub", "upper", "lower", "byte", "reverse"})
      counts[ofTexts].clear();
    return counts;
  }();
  return all;
}

/// Whether a call with so many values reaches one of them.
bool Takes(const std::set<size_t>& counts, std::optional<size_t> values, bool endsWithNil) {
  return counts.empty() || !values || counts.contains(*values) || (endsWithNil && counts.contains(*values + 1));
}

void CheckCalls(const std::vector<Word>& words, const std::set<std::string_view>& own, const std::string& shownAs,
                std::vector<std::string>& problems) {
  for (size_t i = 1; i + 2 < words.size(); ++i) {
    auto& [of, line] = words[i - 1];
    std::string_view sign = words[i].text, name = words[i + 1].text;
    if (words[i + 2].text != "(" || !IsNameLetter(name[0]) || own.contains(name)) continue;
    auto tell = [&](const std::string& what) {
      problems.push_back(fmt::format("logic/{}:{}: {}", shownAs, words[i + 1].line, what));
    };
    // With "." the word before it has to be a class, or the call is passed over. With ":" the
    // object's class isn't known, so it's enough that some class has the operation.
    auto* type = sign == "." && !own.contains(of) ? ClassInfo::Find(of) : nullptr;
    if (sign != ":" && !type) continue;
    const std::string owner = type ? type->name : "any class";
    std::set<size_t> counts;
    if (type) {
      for (auto& operation : type->operations)
        if (operation.name == name) counts.insert(operation.parameters);
      // `counts` stays empty then, which Takes() lets pass, so there's no second complaint about
      // the same call.
      if (counts.empty()) tell(fmt::format("{} has no operation {}", owner, name));
    } else {
      auto known = AllOperations().find(name);
      if (known == AllOperations().end())
        tell(fmt::format("no class has an operation {}", name));
      else
        counts = known->second;
    }
    const auto values = CountValues(words, i + 2);
    size_t end = i + 2;
    for (int open = 0; end < words.size(); ++end) {
      if (words[end].text == "(") ++open;
      if (words[end].text == ")" && --open == 0) break;
    }
    // `values` is set whenever Takes() says no, so it can be read here.
    if (!Takes(counts, values, words[end - 1].text == "nil"))
      tell(fmt::format("{} of {} takes {} values, not {}", name, owner, fmt::join(counts, " or "), *values));
  }
}

}  // namespace

JoinedLibrary JoinedLibrary::Read(const fs::path& folder, const std::string& shownAs,
                                  std::vector<std::string>& problems) {
  struct File {
    std::string name, text;
    std::vector<Word> words;
  };
  std::vector<File> files;
  for (auto& file : ListFiles(folder, ".lua"))
    files.push_back({shownAs + "/" + file.filename().string(), ReadFile(file).value_or(""), {}});
  // Names and words are views into the texts in `files`, so that vector mustn't grow any more. All
  // files are gone through before the first check, as a script may call what a later one defines.
  std::set<std::string_view> own;
  for (auto& file : files) AddOwnNames(file.words = WordsOf(file.text), own);

  JoinedLibrary library;
  int line = 1;
  for (auto& [name, text, words] : files) {
    if (auto fault = FaultOf(text, name); !fault.empty())
      problems.push_back("logic/" + fault);
    else
      CheckCalls(words, own, name, problems);
    library.lines[line] = name;
    // "do" shares the first line, so line numbers inside a file shift by a fixed amount. The line
    // break before "end" keeps a comment on the last line from swallowing it.
    library.text += "do " + text + "\nend\n";
    line += int(std::count(text.begin(), text.end(), '\n')) + 2;
  }
  return library;
}

}  // namespace vorlix
