#include "app/training/LessonSystem.h"

#include <pugixml.hpp>

#include "app/core/MemberInfo.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/Folders.h"
#include "app/core/resources/VorlixResource.h"
#include "app/service/VorlixDomain.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {
namespace {

/// None for a file that can't be read as a workout: it's left where it is.
std::optional<Lesson> ReadLesson(const fs::path& file, int id) {
  auto info = LessonFiles::GetLesson(ReadFile(file).value_or(""), file.stem().string(), true);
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
  if (id == 0) lesson.Mark = file.stem().string();
  return lesson;
}

RequestPointer SendNew(const fs::path& file, const Lesson& lesson, bool isOlder) {
  return VorlixDomain::AddLesson(
      lesson,
      [file, name = lesson.Name](int) {
        Log::Info("{} 補上傳成功", std::string(name));
        Delete(file);
      },
      [file, name = lesson.Name, isOlder](int code) {
        Log::Info("{} {} 課程補上傳失敗", code, std::string(name));
        if (code == 400 && !isOlder) Delete(file);
      });
}

RequestPointer SendUpdate(const fs::path& file, const Lesson& lesson) {
  return VorlixDomain::UpdateLesson(
      lesson,
      [file, name = lesson.Name] {
        Log::Info("{} 補更新成功", std::string(name));
        Delete(file);
      },
      [file, name = lesson.Name, id = lesson.ID](int code) {
        Log::Info("{} {} 課程補更新失敗", code, std::string(name));
        if (code == 400) Delete(file);
        // It was deleted on another device, but somebody still works with it here: it's a new one now.
        std::error_code ignored;
        if (code == 404) fs::rename(file, file.parent_path() / fmt::format("noupload_{}.xml", id), ignored);
      });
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
      Guard("workouts", [&] { WriteFile(folder / (std::to_string(lesson.ID) + ".xml"), text); });
  }
}

}  // namespace

Step LessonSystem::SyncLesson(Action<> onSuccess, Action<> onFail) {
  const fs::path folder = VorlixSystem::Resource->CustomLessonPath(MemberInfo::ID());
  const fs::path olderFolder = DataFolder() / "System/Lesson";
  std::error_code none;  // without room for them the built-in ones are still there
  fs::create_directories(folder, none);
  Delete(olderFolder / "BuiltIn");
  VorlixSystem::System->OpenLightLoading(TextOf("TOAST_MSG_SYNCING"));
  std::vector<RequestPointer> sent;
  auto isNew = [](const fs::path& file) { return file.stem().string().find("noupload") != std::string::npos; };
  for (auto& file : ListFiles(folder, ".xml")) {
    const std::string name = file.stem().string();
    const size_t mark = name.find("_noupdate");
    const auto id = ParseInteger(name.substr(0, mark));
    if (isNew(file) || (id && mark == name.npos)) continue;
    if (mark == name.npos)
      Delete(file);
    else if (auto lesson = id ? ReadLesson(file, int(*id)) : std::nullopt)
      sent.push_back(SendUpdate(file, *lesson));
  }
  for (auto& request : sent) co_await request;
  sent.clear();
  for (auto& file : ListFiles(folder, ".xml"))
    if (auto lesson = isNew(file) ? ReadLesson(file, 0) : std::nullopt) sent.push_back(SendNew(file, *lesson, false));
  for (auto& file : ListFiles(olderFolder / "Custom", ".xml"))
    if (auto lesson = ReadLesson(file, 0)) sent.push_back(SendNew(file, *lesson, true));
  for (auto& request : sent) co_await request;
  if (fs::is_empty(olderFolder / "Custom", none) && !none) Delete(olderFolder / "Custom");

  auto* system = &*VorlixSystem::System;
  Action<const std::vector<Lesson>&> onLessons{system, [=](const std::vector<Lesson>& lessons) {
                                                 Keep(folder, lessons);
                                                 system->CloseLightLoading();
                                                 onSuccess();
                                               }};
  Action<int> onFailed{system, [=](int code) {
                         Log::Info("{} 取得課程失敗", code);
                         system->CloseLightLoading();
                         onFail();
                       }};
  co_await VorlixDomain::GetLessons(onLessons, onFailed);
}

/// Scripts get workouts and their text, but no files.
void LessonSystem::Describe(Description<LessonSystem>& type) {
  using T = LessonSystem;
  using Read = std::optional<LessonInfo> (*)(std::string_view, std::string_view, bool, const std::string&);
  type.Operation("GetLesson", static_cast<Read>(&T::GetLesson))
      .Offers<&T::GetLessonDataString, &T::SyncLesson, &T::get_CurrentERGFilter, &T::set_CurrentERGFilter,
              &T::get_CurrentIntensity, &T::set_CurrentIntensity>();
}
static const Registered<LessonSystem> registered;

}  // namespace vorlix
