// What the library "MailBox" asks of the app.
#pragma once
#include "app/profile/mail/UI_MailBox.h"

namespace vorlix {

class MailTools {
 public:
  static void Open();
  static UI_MailBox& GetPage();
  static bool IsRead(int mailId);
  static void MarkRead(int mailId);
  /// Web pages only, whatever a mail says.
  static void OpenLink(const std::string& address);
  static void OpenGroupRide(int id, const std::string& mode);
  static void OpenBadges();
  static void OpenWardrobe();
  static void GetPicture(const std::string& address, Action<TexturePtr> onPicture);
  static void Describe(Description<MailTools>& type);
};

}  // namespace vorlix
