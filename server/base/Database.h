// The service's store. A column is named as its value is on the wire, so that a row is an answer.
#pragma once
#include <filesystem>
#include <initializer_list>
#include <map>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/reflect/Value.h"

struct sqlite3;
struct sqlite3_stmt;

namespace vorlix {

/// SQL, a table or columns: only a literal in the code can be one, so nothing from outside ever is.
struct Sql {
  std::string_view text;
  consteval Sql(const char* literal) : text(literal) {}
};

class Database {
 public:
  /// Opens or creates the file. A folder or a file that can't be written raises std::runtime_error, as do all faults.
  explicit Database(const std::filesystem::path& file) : Database(file, std::filesystem::path()) {}
  /// Raised for a file that SQLite itself calls damaged, or no store at all. It won't get better by waiting.
  struct Damaged : std::runtime_error {
    using std::runtime_error::runtime_error;
  };
  /// Raised when the disk takes nothing more. What's there can still be read.
  struct Full : std::runtime_error {
    using std::runtime_error::runtime_error;
  };
  /// Puts a new file with all that can still be read into the place of one that nobody has open. Tells under which name
  /// the old one is kept.
  static std::filesystem::path Rescue(const std::filesystem::path& file);
  /// A second way into a store that exists: it only reads, and never waits for those who write.
  struct Reading {};
  Database(const std::filesystem::path& file, Reading);
  ~Database();
  Database(const Database&) = delete;
  Database& operator=(const Database&) = delete;

  using Values = std::initializer_list<Value>;
  Value Rows(Sql sql, Values values = {});  // a list of maps; a member without a value is left out
  Value Row(Sql sql, Values values = {});   // the first row, or Null
  Value Cell(Sql sql, Values values = {});  // its first value, or Null
  int Run(Sql sql, Values values = {});     // how many rows it changed

  /// A new row with those columns ("a b c") that the record has. Gives the row's number.
  int64_t Insert(Sql table, Sql columns, const Value& record);
  /// Changes those columns that the record has, where the condition ("id = ?") holds. Gives the number of rows.
  int Update(Sql table, Sql columns, const Value& record, Sql condition, Values values);

  /// All or nothing: what was written since its beginning is undone unless `Keep` was called.
  class Change {
   public:
    explicit Change(Database& data);
    ~Change();
    void Keep();

   private:
    Database& m_data;
    bool m_isOpen = true;
  };

 private:
  struct Statement;
  /// A new file begins with what can be read of a damaged one, if there is one.
  Database(const std::filesystem::path& file, const std::filesystem::path& damaged);
  int Run(const std::string& sql, const Value::List& values);
  void Add(std::string_view table, const Value& row);
  void Open(const std::filesystem::path& file, int flags, const char* system = nullptr);
  void Execute(const std::string& sql);
  void BringUpToDate();
  void BringUpTo(int64_t form);
  void TakeOver(const std::filesystem::path& damaged);
  void Close();
  sqlite3* m_file = nullptr;
  std::map<std::string, sqlite3_stmt*, std::less<>> m_statements;  // that nobody uses now, by their text
};

}  // namespace vorlix
