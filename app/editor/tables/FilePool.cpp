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
  DesignFiles::Save(name + ".Avat", bytes);
  if (!f_GetFile(name)) _aData.push_back({int(_aData.size()) + 1, name});
  SaveFileList();
  return true;
}

void FilePool::f_DelFile(const std::string& name) {
  std::erase_if(_aData, [&](auto& one) { return one.m_strFileName == name; });
  for (size_t i = 0; i < _aData.size(); ++i) _aData[i].iId = int(i) + 1;
  SaveFileList();
  DesignFiles::Remove(name + ".Avat");
}

void FilePool::SaveFileList() const {
  std::string text;
  for (auto& one : _aData) text += fmt::format("{}{}{}{}", one.iId, AfterId, one.m_strFileName, AfterEach);
  DesignFiles::Save(std::string(Index), AsBytes(text));
}

}  // namespace vorlix
