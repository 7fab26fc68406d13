#include "app/profile/person/FtpLetter.h"

#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/core/helpers/Utility.h"
#include "app/core/language/LanguageManager.h"
#include "app/profile/Units.h"
#include "app/records/C_PlayerRecord.h"
#include "app/service/Ask.h"
#include "app/service/VorlixDomain.h"
#include "app/ui/dialogs/UI_Signal.h"
#include "engine/base/values/Text.h"

namespace vorlix {

Step AskToVerify(PartnerStoreData store, int64_t ride, float watts) {
  auto& toast = *VorlixSystem::System->SignalUI;
  toast.ShowLoading(TextOf("TOAST_MSG_SEND_IN_PROGRESS"), 0);
  auto saved = Ask(VorlixDomain::GetActivity, ride);
  co_await saved.Sent;
  if (!saved) {
    toast.ShowSignal(TextOf("TOAST_MSG_SEND_FAIL"), 3);
    co_return;
  }
  const PersonalActivity& activity = saved->Activity;
  const auto& profile = MemberInfo::Profile();
  MailData mail;
  mail.Receivers = {store.Email};
  mail.FileName = activity.GetFitName() + ".fit";
  mail.File = C_PlayerRecord::GetFit(*saved);
  std::string subject = TextOf("SYS_EMAIL_VERIFY_SUBJECT"), body = TextOf("SYS_EMAIL_VERIFY_CONTENT_HTML");
  for (auto& [name, value] : std::initializer_list<std::pair<std::string_view, std::string>>{
           {"[display_name]", profile.DisplayName},
           {"[STORE_NAME]", store.StoreName},
           {"[FTP]", Format(watts, "0")},
           {"[WEIGHT]", WeightText(int(profile.DisplayUnit), activity.Weight)},
           {"[ACTIV_DATETIME]", Utility::VorlixFormat(activity.CreateTime, true, true)}}) {
    subject = Replace(subject, name, value);
    body = Replace(body, name, EscapeHtml(value));
  }
  mail.Subject = subject, mail.HTMLBody = body;
  VorlixDomain::SendEmail(mail, {&toast, &UI_Signal::ShowWelldone, TextOf("FTP_MSG_ASKED"), 4.f},
                          {&toast, &UI_Signal::ShowSignal, TextOf("TOAST_MSG_SEND_FAIL"), 3.f});
}

}  // namespace vorlix
