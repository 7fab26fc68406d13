// Mail that the service sends. Nothing leaves this machine: each one is a file that a mail program can open.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/values/Bytes.h"

namespace vorlix {

struct Call;

struct Letter {
  std::vector<std::string> receivers;
  std::string subject, html;
  std::string fileName;  // of an attachment, if there is one
  Bytes file;
};

/// Writes it into "outbox" in the service's folder, as an .eml file.
void SendLetter(const Call& call, const Letter& letter);

/// A name, a mark and a domain, in one line.
bool IsMailAddress(std::string_view text);

}  // namespace vorlix
