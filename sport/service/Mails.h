// Mails in the member's in-box.
#pragma once
#include <map>
#include <string>

#include "engine/reflect/Description.h"
#include "engine/reflect/NullableText.h"

namespace vorlix {

/// One mail of the member's in-box.
struct Mail {
  int ID = 0;
  NullableText Type;
  std::map<std::string, std::string> Topic;
  std::map<std::string, std::string> Body;
  NullableText ImgURl;
  int Sender = 0;
  NullableText SenderName;
  int Receiver = 0;
  DateTime SentDateTime;
  static void Describe(Description<Mail>& type);
};

}  // namespace vorlix
