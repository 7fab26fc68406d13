#include "app/training/SyncLesson.h"

#include <pugixml.hpp>

#include "app/core/LanguageManager.h"
#include "app/core/MemberInfo.h"
#include "app/service/VorlixDomain.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "sport/workouts/LessonInfo.h"

namespace vorlix {
namespace {

/// None for a file that can't be read as a workout: it's left where it is.
std::optional<Lesson> ReadLesson(const fs::path& file, int id) {
  auto info = LessonInfo::Read(ReadFile(file).value_or(""), file.stem().string(), true);
  if (!info) {
    Log::Warning("{} is no workout", file.filename().string());
    return {};
  }
  Lesson lesson;
  lesson.ID = id;
  lesson.Owner = MemberInfo::ID();
  lesson.Name = info->Name;
  lesson.Description = info->Description;
  lesson.Stress = info->GetStress(100);
  lesson.Duration = info->Duration;
  lesson.Data = info->Data;
  return lesson;
}

enum class From { OlderFolder, New, Update };

RequestPointer Send(const fs::path& file, const Lesson& lesson, From from) {
  const bool isUpdate = from == From::Update;
  Action<int> onFailed = [file, name = lesson.Name, from, isUpdate](int code) {
    Log::Info("{} {} {}", code, std::string(name), isUpdate ? "課程補更新失敗" : "課程補上傳失敗");
    if (code == 400 && from != From::OlderFolder) Delete(file);
  };
  auto onSuccess = [file, name = lesson.Name, isUpdate] {
    Log::Info("{} {}", std::string(name), isUpdate ? "補更新成功" : "補上傳成功");
    Delete(file);
  };
  if (isUpdate) return VorlixDomain::UpdateLesson(lesson, Action<>(onSuccess), onFailed);
  return VorlixDomain::AddLesson(
      lesson, [onSuccess](int) { onSuccess(); }, onFailed);
}

void Keep(const fs::path& folder, const std::vector<Lesson>& lessons) {
  for (auto& file : ListFiles(folder, ".xml"))
    if (ParseInteger(file.stem().string())) Delete(file);
  for (auto& lesson : lessons) {
    std::string_view text = lesson.Data;
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    pugi::xml_document document;
    if (auto read = document.load_buffer(text.data(), text.size()); !read)
      Log::Error("workout {}: {}", lesson.ID, read.description());
    else
      WriteFile(folder / (std::to_string(lesson.ID) + ".xml"), text);
  }
}

}  // namespace

Step SyncLesson(fs::path folder, fs::path olderFolder, Action<const std::string&> showProgress, Action<> onSuccess,
                Action<> onFail) {
  fs::create_directories(folder);
  Delete(olderFolder / "BuiltIn");
  std::vector<RequestPointer> sent;
  for (auto& file : ListFiles(olderFolder / "Custom", ".xml"))
    if (auto lesson = ReadLesson(file, 0)) sent.push_back(Send(file, *lesson, From::OlderFolder));
  for (auto& file : ListFiles(folder, ".xml")) {
    std::string name = file.stem().string();
    size_t mark = name.find("_noupdate");
    auto id = mark == name.npos ? std::nullopt : ParseInteger(name.substr(0, mark));
    bool isNew = name.find("noupload") != name.npos;
    if (isNew || id) {
      if (auto lesson = ReadLesson(file, isNew ? 0 : int(*id)))
        sent.push_back(Send(file, *lesson, isNew ? From::New : From::Update));
    } else if (!ParseInteger(name) && mark == name.npos) {
      Delete(file);
    }
  }
  showProgress(TextOf("TOAST_MSG_SYNCING"));
  for (auto& request : sent) co_await request;
  std::error_code none;
  if (fs::is_empty(olderFolder / "Custom", none) && !none) Delete(olderFolder / "Custom");

  Action<const std::vector<Lesson>&> onLessons = [folder, onSuccess](const std::vector<Lesson>& lessons) {
    Keep(folder, lessons);
    onSuccess();
  };
  Action<int> onFailed = [onFail](int code) {
    Log::Info("{} 取得課程失敗", code);
    onFail();
  };
  co_await VorlixDomain::GetLessons(onLessons, onFailed);
}

}  // namespace vorlix
