// What the packer made for the app to download, and what the service says about it.
#pragma once
#include <filesystem>
#include <map>
#include <optional>
#include <string>

#include "engine/reflect/Value.h"

namespace vorlix {

/// A folder of packed files, described by its `service.json`. Addresses in it are relative to the folder; the service
/// puts its own address in front.
///
///     {
///       "app_version": "1.0.0",              // an older app is told to update; may be missing
///       "resource_version": "1.0.0f3",
///       "resource_offset": 16,
///       "root": "app/1.0.0f3/",              // where the app's bundles lie
///       "record": "record.json",             // their list in that folder: [{"FileName", "ID", "Size"}]
///       "routes": [                          // as the app gets them, with "RootPath" relative: "routes/hill01/"
///         {"route_detail_info": {"route_id": "hill01", "route_resource": {"resource_offset": 16,
///           "resource_url": {"RootPath": "routes/hill01/", "RecordFile": "record.json"}},
///          "video_resource": {              // of a route that was filmed
///           "video_offset": 16, "video_url": "films/hill01/1/master.m3u8",
///           "video_res_url": {"RootPath": "filmed/hill01/", "RecordFile": "record.json"}}}}
///       ]
///     }
///
/// Only the record lists and the files that they name can be fetched. Films have an address without "/files".
class Content {
 public:
  /// A missing folder is an empty one. `address` is the service's own, without a slash at its end.
  Content(std::filesystem::path folder, std::string address);

  /// Reads the folder again when the packer has written it anew; gives true when it did.
  bool Refresh();

  const Value& Description() const { return m_description; }
  const Value& Routes() const { return m_routes; }
  /// The route's `route_detail_info`, or Null.
  const Value& Route(std::string_view id) const;
  std::string Url(std::string_view path) const;
  /// Where the app's bundles lie, and their list.
  std::string BundlesUrl() const { return Url(m_bundles); }
  std::string RecordUrl() const { return Url(m_bundles + m_record); }
  /// The file behind an address after "/files/", or behind all of "films/…"; none when it isn't listed.
  std::optional<std::filesystem::path> File(const std::string& path) const;

 private:
  void Read();
  void Add(const std::string& file);
  void List(const std::string& root, const std::string& record);
  void ListFilm(const std::string& playlist);

  std::filesystem::path m_folder;
  std::string m_address, m_bundles, m_record;
  std::filesystem::file_time_type m_written{};
  Value m_description, m_routes;
  std::map<std::string, std::filesystem::path> m_files;
};

}  // namespace vorlix
