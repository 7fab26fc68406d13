#include "server/base/Database.h"

#include <fmt/format.h>
#include <sqlite3.h>

#include <algorithm>
#include <stdexcept>

#include "engine/base/Files.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Json.h"
#include "server/base/Tables.h"

namespace vorlix {

[[noreturn]] static void Raise(sqlite3* file, const std::string& text) {
  const int kind = sqlite3_errcode(file) & 0xff;
  if (kind == SQLITE_CORRUPT || kind == SQLITE_NOTADB) throw Database::Damaged(text);
  const int cause = sqlite3_extended_errcode(file);
  const bool isFull = kind == SQLITE_FULL || cause == SQLITE_IOERR_WRITE || cause == SQLITE_IOERR_SHMOPEN ||
                      cause == SQLITE_IOERR_SHMSIZE;
  if (isFull) throw Database::Full(text);
  throw std::runtime_error(text);
}

/// Reading SQL takes longer than most of what it asks for, so each text is read once.
struct Database::Statement {
  Statement(Database& data, std::string_view sql) : m_data(data) {
    if (auto known = data.m_statements.find(sql); known != data.m_statements.end())
      m_statement = data.m_statements.extract(known).mapped();
    else if (sqlite3_prepare_v2(data.m_file, sql.data(), int(sql.size()), &m_statement, nullptr) != SQLITE_OK)
      Fail(sql);
  }
  ~Statement() {
    sqlite3_reset(m_statement);
    sqlite3_clear_bindings(m_statement);
    if (!m_data.m_statements.emplace(sqlite3_sql(m_statement), m_statement).second) sqlite3_finalize(m_statement);
  }

  template <class Values>
  void Bind(const Values& values) {
    int place = 0;
    for (const Value& value : values) Bind(++place, value);
  }
  bool Next() {
    int result = sqlite3_step(m_statement);
    if (result != SQLITE_ROW && result != SQLITE_DONE) Fail(sqlite3_sql(m_statement));
    return result == SQLITE_ROW;
  }
  Value Cell(int column) {
    std::string_view type = Or(sqlite3_column_decltype(m_statement, column), "");
    switch (sqlite3_column_type(m_statement, column)) {
      case SQLITE_NULL:
        return {};
      case SQLITE_INTEGER:
        if (type == "BOOL") return sqlite3_column_int(m_statement, column) != 0;
        return int64_t(sqlite3_column_int64(m_statement, column));
      case SQLITE_FLOAT:
        return sqlite3_column_double(m_statement, column);
      default: {
        auto* text = reinterpret_cast<const char*>(sqlite3_column_text(m_statement, column));
        std::string_view view(text, size_t(sqlite3_column_bytes(m_statement, column)));
        return type == "JSON" ? FromJson<Value>(view) : Value(view);
      }
    }
  }
  Value Row() {
    Value row = Value::Object();
    for (int column = 0; column < sqlite3_column_count(m_statement); ++column)
      if (Value value = Cell(column); !value.IsNull())
        row.Set(sqlite3_column_name(m_statement, column), std::move(value));
    return row;
  }

 private:
  static const char* Or(const char* text, const char* otherwise) { return text ? text : otherwise; }
  void Bind(int place, const Value& value) {
    switch (value.GetKind()) {
      case Value::Kind::Null:
        sqlite3_bind_null(m_statement, place);
        break;
      case Value::Kind::Bool:
      case Value::Kind::Integer:
        sqlite3_bind_int64(m_statement, place, value.ToInteger());
        break;
      case Value::Kind::Number:
        sqlite3_bind_double(m_statement, place, value.ToNumber());
        break;
      case Value::Kind::Text:
        BindText(place, value.ToText());
        break;
      default:
        BindText(place, ToJson(value));
    }
  }
  void BindText(int place, const std::string& text) {
    sqlite3_bind_text64(m_statement, place, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
  }
  [[noreturn]] void Fail(std::string_view sql) {
    Raise(m_data.m_file, fmt::format("store: {} in {}", sqlite3_errmsg(m_data.m_file), sql));
  }

  Database& m_data;
  sqlite3_stmt* m_statement = nullptr;
};

Database::Database(const std::filesystem::path& file, const std::filesystem::path& damaged) {
  constexpr int Flags = SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE;
  constexpr const char* Settings = "PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL; PRAGMA foreign_keys = ON";
  std::filesystem::create_directories(file.parent_path());
  Open(file, Flags);
  try {
    try {
      Execute(Settings);
    } catch (const Full&) {  // not even for the index, which other processes would share: then it's in memory
      sqlite3_close(std::exchange(m_file, nullptr));
      Open(file, Flags, "unix-excl");
      Execute(Settings);
    }
    if (!damaged.empty()) TakeOver(damaged);
    BringUpToDate();
    if (const std::string found = Cell("PRAGMA quick_check(1)").ToText(); found != "ok") throw Damaged(found);
  } catch (const Damaged&) {
    Close();
    throw;
  } catch (const std::exception& fault) {
    Close();
    throw std::runtime_error(fmt::format("can't use {}: {}", file.string(), fault.what()));
  }
}

Database::Database(const std::filesystem::path& file, Reading) { Open(file, SQLITE_OPEN_READONLY); }

std::filesystem::path Database::Rescue(const std::filesystem::path& file) {
  const std::string fresh = file.string() + ".new", name = file.string() + ".damaged";
  Delete(fresh);
  Database(fresh, file);
  std::string aside = name;
  for (int i = 2; std::filesystem::exists(aside); ++i) aside = name + std::to_string(i);
  // The store goes last: what was written just before the end stands beside it, and would be dropped without it.
  for (const char* part : {"-journal", "-wal", "-shm", ""})
    if (std::filesystem::exists(file.string() + part)) std::filesystem::rename(file.string() + part, aside + part);
  std::filesystem::rename(fresh, file);
  return aside;
}

void Database::TakeOver(const std::filesystem::path& damaged) {
  auto tries = [](auto act) {
    try {
      act();
      return true;
    } catch (const std::exception&) {  // it's lost, or belongs to what is
      return false;
    }
  };
  Database old(damaged, Reading{});
  tries([&] { old.Execute("PRAGMA writable_schema = ON"); });  // else a file that was cut off is refused as a whole
  int64_t form = 0;
  tries([&] { form = old.Cell("PRAGMA user_version").ToInteger(); });
  BringUpTo(std::clamp<int64_t>(form, 1, std::size(StoreSteps)));  // the steps that it lacks are for its rows, too
  Change change(*this);
  const Value tables = Rows("SELECT name FROM sqlite_master WHERE type = 'table' AND name NOT LIKE 'sqlite_%'");
  for (const Value& table : tables.Items()) {
    const std::string name = table["name"].ToText();
    // Where a row can't be read, ever longer steps lead past the damage.
    constexpr int64_t LongestStep = int64_t(1) << 60;
    int64_t at = 0;
    auto takeRows = [&](int64_t& step) {
      Statement rows(old, fmt::format("SELECT rowid AS place, * FROM {} WHERE rowid > ? ORDER BY rowid", name));
      for (rows.Bind(Values{at}); rows.Next();) {
        const int64_t place = rows.Cell(0).ToInteger();
        if (place < 1) continue;                                      // nothing but zeros
        if (place > at && place < LongestStep) at = place, step = 1;  // a damaged number never leads back
        tries([&] {
          Value row = rows.Row();
          row.Remove("place");
          Add(name, row);
        });
      }
    };
    for (int64_t step = 1; step < LongestStep && !tries([&] { takeRows(step); }); step *= 2) at += step;
  }
  change.Keep();
}

void Database::Open(const std::filesystem::path& file, int flags, const char* system) {
  if (sqlite3_open_v2(file.c_str(), &m_file, flags, system) != SQLITE_OK) {
    std::string cause = sqlite3_errmsg(m_file);
    sqlite3_close(std::exchange(m_file, nullptr));
    throw std::runtime_error(fmt::format("can't open {}: {}", file.string(), cause));
  }
  sqlite3_busy_timeout(m_file, 5000);
}

void Database::Execute(const std::string& sql) {
  char* cause = nullptr;
  if (sqlite3_exec(m_file, sql.c_str(), nullptr, nullptr, &cause) == SQLITE_OK) return;
  std::string text = cause ? cause : sqlite3_errmsg(m_file);
  sqlite3_free(cause);
  Raise(m_file, text);
}

void Database::BringUpToDate() {
  constexpr int64_t newest = std::size(StoreSteps);
  if (Cell("PRAGMA user_version").ToInteger() > newest) throw std::runtime_error("it was written by a newer Vorlix");
  BringUpTo(newest);
}

void Database::BringUpTo(int64_t form) {
  for (int64_t step = Cell("PRAGMA user_version").ToInteger(); step < form; ++step) {
    Change change(*this);
    Execute(StoreSteps[step]);
    Execute(fmt::format("PRAGMA user_version = {}", step + 1));
    change.Keep();
  }
}

Database::~Database() { Close(); }

void Database::Close() {
  for (auto& [sql, statement] : m_statements) sqlite3_finalize(statement);
  sqlite3_close(m_file);
}

Value Database::Rows(Sql sql, Values values) {
  Statement statement(*this, sql.text);
  statement.Bind(values);
  Value rows = Value::Array();
  while (statement.Next()) rows.Add(statement.Row());
  return rows;
}

Value Database::Row(Sql sql, Values values) {
  Statement statement(*this, sql.text);
  statement.Bind(values);
  return statement.Next() ? statement.Row() : Value();
}

Value Database::Cell(Sql sql, Values values) {
  Statement statement(*this, sql.text);
  statement.Bind(values);
  return statement.Next() ? statement.Cell(0) : Value();
}

int Database::Run(Sql sql, Values values) { return Run(std::string(sql.text), Value::List(values)); }

int Database::Run(const std::string& sql, const Value::List& values) {
  Statement statement(*this, sql);
  statement.Bind(values);
  while (statement.Next()) continue;
  return sqlite3_changes(m_file);
}

int64_t Database::Insert(Sql table, Sql columns, const Value& record) {
  Value row = Value::Object();
  for (const std::string& name : Split(columns.text, " "))
    if (const Value& value = record[name]; !value.IsNull()) row.Set(name, value);
  Add(table.text, row);
  return sqlite3_last_insert_rowid(m_file);
}

void Database::Add(std::string_view table, const Value& row) {
  std::vector<std::string> names;
  Value::List values;
  for (auto& [name, value] : row.Members()) names.push_back(name), values.push_back(value);
  const std::vector<std::string> places(names.size(), "?");
  Run(fmt::format("INSERT INTO {} ({}) VALUES ({})", table, Join(names, ", "), Join(places, ", ")), values);
}

int Database::Update(Sql table, Sql columns, const Value& record, Sql condition, Values conditionValues) {
  std::vector<std::string> settings;
  Value::List values;
  for (const std::string& name : Split(columns.text, " "))
    if (const Value& value = record[name]; !value.IsNull()) {
      settings.push_back(name + " = ?");
      values.push_back(value);
    }
  if (settings.empty()) return 0;
  values.insert(values.end(), conditionValues.begin(), conditionValues.end());
  return Run(fmt::format("UPDATE {} SET {} WHERE {}", table.text, Join(settings, ", "), condition.text), values);
}

Database::Change::Change(Database& data) : m_data(data) { m_data.Run("BEGIN IMMEDIATE"); }

Database::Change::~Change() {
  if (m_isOpen) sqlite3_exec(m_data.m_file, "ROLLBACK", nullptr, nullptr, nullptr);
}

void Database::Change::Keep() {
  m_data.Run("COMMIT");
  m_isOpen = false;
}

}  // namespace vorlix
