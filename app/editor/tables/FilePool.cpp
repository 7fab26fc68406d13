#include "app/editor/tables/FilePool.h"

#include "app/avatar/files/DesignFiles.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"

namespace vorlix {

static constexpr std::string_view Index = "Index.data", AfterId = "@,", AfterEach = "1#QW";

void FilePool::f_Init() { DispSaveData(AsText(DesignFiles::Read(std::string(Index)))); }

void FilePool::DispSaveData(std::string_view text) {
  for (auto& entry : Split(text, AfterEach)) {
    const auto parts = Split(entry, AfterId);
    if (parts.size() < 2) continue;
    const auto id = ParseInteger(parts[0]);
    if (!id) Log::Error("ID錯誤");
    _aData.push_back({int(id.value_or(0)), parts[1]});
  }
}

const FilePoolDT* FilePool::f_GetFile(std::string_view name) const {
  for (auto& one : _aData)
    if (one.m_strFileName == name) return &one;
  return nullptr;
}

bool FilePool::IsName(const std::string& name) {
  const auto isOwn = [&](std::string_view end) { return name.ends_with(end); };
  return IsPlainName(name) && name.find(AfterId) == name.npos && name.find(AfterEach) == name.npos &&
         std::ranges::none_of(std::array{"_Role", "_Avatar", "_Race", "_IK"}, isOwn);
}

bool FilePool::f_SaveFile(const std::string& name, ByteView bytes) {
  if (!IsName(name)) return Log::Error("No design can be called {}", name), false;
  auto all = _aData;
  if (!f_GetFile(name)) all.push_back({int(all.size()) + 1, name});
  SaveFile(name, bytes);
  SaveFileList(std::move(all));
  return true;
}
void FilePool::SaveFile(const std::string& name, ByteView bytes) { DesignFiles::Save(name + ".Avat", bytes); }

std::string FilePool::CreateItem(const FilePoolDT& one) {
  return fmt::format("{}{}{}", one.iId, AfterId, one.m_strFileName);
}

void FilePool::f_DelFile(const std::string& name) {
  auto others = _aData;
  std::erase_if(others, [&](auto& one) { return one.m_strFileName == name; });
  for (size_t i = 0; i < others.size(); ++i) others[i].iId = int(i) + 1;
  SaveFileList(std::move(others));
  DesignFiles::Remove(name + ".Avat");
}

void FilePool::SaveFileList(std::vector<FilePoolDT> all) {
  std::string text;
  for (auto& one : all) text.append(CreateItem(one)).append(AfterEach);
  DesignFiles::Save(std::string(Index), AsBytes(text));
  _aData = std::move(all);
}

}  // namespace vorlix
