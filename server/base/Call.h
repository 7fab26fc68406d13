// One request as an operation sees it, and the answer that it gives.
#pragma once
#include <functional>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/base/values/DateTime.h"
#include "engine/reflect/Value.h"
#include "server/base/Content.h"
#include "server/base/Database.h"

namespace vorlix {

struct Answer {
  int code = 200;
  Value data;
  /// A page or a file in place of the usual envelope.
  std::string type = {}, content = {};

  static Answer Raw(std::string type, std::string content, int code = 200) {
    return {code, {}, std::move(type), std::move(content)};
  }
};

/// Ends an operation with that code; what it wrote is undone.
struct Refusal {
  int code;
};

/// Raised for what takes long: it's computed while others have their turn, then the operation begins anew.
struct Computation {
  std::string key;
  std::function<std::string()> compute;
};

/// Dates as they travel and are stored.
std::string WireDate(DateTime date);

/// Whether it's a name: text of one line, and not too long for those who read it.
bool IsName(const Value& value);

/// The rows of a list that are asked for with "page_number" and "page_size". Pages count from 1; without a size the
/// whole list is one.
struct ListPage {
  ListPage(const Value& wish, size_t rows);
  int64_t number, size;
  int64_t first, end;  // rows, the last one not included
  int64_t count;       // of all pages
};
/// Rows at once where only an offset is asked for, at the end of the path.
constexpr int RowsFromOffset = 20;

struct Call {
  Database& data;
  const Content& content;
  std::filesystem::path folder;  // the service's own, for what isn't in the store
  std::string address;           // the service's own, without a slash at its end
  int roomPort;
  DateTime now;
  std::string method = {};
  int64_t member = 0;              // who signed in; taken from the token and from nothing else
  bool isAdministrator = false;    // came with the code in "service.admin"; may act for members
  std::vector<std::string> parts;  // what stands at the braces of the path
  std::string text;                // the body
  std::optional<Value> record;     // the same, when it is one
  std::function<std::string(const char*name)> header, parameter;
  /// A file of a multipart form; empty when it's missing.
  std::function<std::string(const char* name)> part = {};
  std::map<std::string, std::string> computed = {};  // see `Computation`

  /// Takes the body in, while others may still have their turn.
  void Read(std::string body, bool isPacked);
  /// The body's record. Refuses an unreadable one, and one that names another member as its owner.
  Value Body() const;
  /// The record in a header: lists ask for their page that way.
  Value Query(const char* header) const;
  std::string Now() const { return WireDate(now); }
  /// A part of the path as a number; anything else isn't found.
  int64_t Number(size_t part) const;
  /// Writes a file of its own in a folder of the service's one ("outbox"), and gives its name.
  std::string KeepFile(const char* where, const char* ending, std::string_view content) const;
};

/// The language of an answer: the one that its address names ("lang"), or the app's or browser's.
std::string PageLanguage(const Call& call);
/// A page. Both are HTML: escape what comes from outside.
Answer ShowPage(const Call& call, const std::string& head, const std::string& text, int code = 200);
/// A page that says one thing: the keys of its head and its text.
Answer Tell(const Call& call, const char* head, const char* text, int code = 200);

/// One row of the service: what it answers to, for whom, and how.
struct Endpoint {
  // The longest bodies, in bytes.
  static constexpr size_t Small = 256 << 10, File = 16 << 20, Recording = 64 << 20;
  enum Who { Anyone, Member, MemberOrAdministrator, Administrator };
  const char* method;
  const char* path;  // "/activity/{id}"; a slash at the end makes no difference
  Who who;
  Answer (*answer)(Call& call);
  size_t longest = Small;
};
using Endpoints = std::span<const Endpoint>;

/// A file a field.
Endpoints AccountAnswers();
Endpoints MemberAnswers();
Endpoints VersionAnswers();
Endpoints RankingAnswers();
Endpoints ActivityAnswers();
Endpoints MailAnswers();
Endpoints FriendAnswers();
Endpoints WorkoutAnswers();
Endpoints RaceAnswers();
Endpoints GroupRideAnswers();
Endpoints PlanAnswers();
Endpoints RewardAnswers();
Endpoints ShopAnswers();
Endpoints StandInAnswers();
Endpoints PacingAnswers();
Endpoints OutsideAnswers();
Endpoints GlucoseAnswers();
Endpoints StoreAnswers();
Endpoints PageAnswers();
Endpoints MakerAnswers();

}  // namespace vorlix
