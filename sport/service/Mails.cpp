#include "sport/service/Mails.h"

namespace vorlix {

void Mail::Describe(Description<Mail>& type) {
  type.Offers<&Mail::ID, &Mail::Type, &Mail::Topic, &Mail::Body, &Mail::ImgURl, &Mail::Sender, &Mail::SenderName,
              &Mail::Receiver, &Mail::SentDateTime>();
}

static const Registered<Mail> registered;

}  // namespace vorlix
