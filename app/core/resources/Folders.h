// Where the app keeps its files.
#pragma once
#include "engine/base/Files.h"

namespace vorlix {

/// Downloads, recordings and settings: "data.folder" of the configuration, else "vorlix" among the user's data.
fs::path DataFolder();
/// For as long as the app runs. False when another one has it: they would overwrite each other's settings, and the
/// second would sign the first one's rider out in mid-ride.
bool TakeFolder(const fs::path& folder);
/// Where this program lies, with the others beside it.
fs::path ProgramFolder();
/// What came with the program, read only: "packaged.folder", else "packaged" beside the program.
fs::path PackagedFolder();

/// A path as it's shown to people, with "~" for their home.
std::string ForReaders(const fs::path& path);
/// Where a service on this computer keeps the mails that it would send, for readers: "service.outbox". Empty for a
/// service that sends them.
std::string OutboxOnThisComputer();

}  // namespace vorlix
