// What a maker offers for a trainer: an archive with the new image, and the packet that announces it.
#pragma once
#include <filesystem>

#include "engine/base/values/Bytes.h"

namespace vorlix {

struct FirmwarePackage {
  Bytes initPacket, image;

  /// Raises an error that says what's wrong with it: a device is only touched with a sound package.
  static FirmwarePackage Read(ByteView archive);
  /// Unpacked, for later updates.
  void Keep(const std::filesystem::path& folder) const;
  static FirmwarePackage ReadKept(const std::filesystem::path& folder);
  /// Whether the packet means this image.
  bool IsAnnounced() const;
  /// The same that most announcements end with. CRC-16, from FFFF, with the polynomial 1021.
  static uint16_t Checksum(ByteView image);
  /// For the packer.
  static Bytes Write(ByteView image);
};

}  // namespace vorlix
