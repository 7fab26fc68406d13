#include "app/avatar/wardrobe/KeptOutfit.h"

#include "app/core/MemberInfo.h"
#include "app/service/VorlixDomain.h"
#include "engine/base/Clock.h"
#include "engine/net/Settings.h"
#include "engine/reflect/Json.h"

namespace vorlix {

static std::string Key() { return fmt::format("outfit_{}", MemberInfo::ID()); }

KeptOutfit& KeptOutfit::Instance() {
  static KeptOutfit one;
  return one;
}

void KeptOutfit::Send() {
  MemberAppearance outfit = MemberInfo::Appearance();
  outfit.UpdateTime = Clock::UtcNow();
  Settings::SetText(Key(), ToJson(outfit));
  StartSending();
}

/// The last member's waits until he's back.
void KeptOutfit::StartSending() {
  if (std::exchange(m_sender, MemberInfo::ID()) != MemberInfo::ID()) m_sending.Stop();
  if (!m_sending.IsRunning()) m_sending = SendUntilHeard();
}

Step KeptOutfit::SendUntilHeard() {
  constexpr double Pause = 30;
  const std::string key = Key();
  while (MemberInfo::IsSetMyInfo() && Key() == key && Settings::Has(key)) {
    const std::string text = Settings::GetText(key);
    // Unless another one was chosen meanwhile.
    const Action<> forget = [key, text] {
      if (Settings::GetText(key) == text) Settings::Delete(key);
    };
    co_await VorlixDomain::UpdateMemberAppearance(FromJson<MemberAppearance>(text), forget, {});
    if (Settings::GetText(key) == text) co_await Seconds(Pause);
  }
}

bool KeptOutfit::IsWaiting() { return Settings::Has(Key()); }

void KeptOutfit::Resume() {
  if (!Settings::Has(Key())) return;
  const bool isRead = Guard("kept outfit", [&] {
    const auto outfit = FromJson<MemberAppearance>(Settings::GetText(Key()));
    // Another computer may have had the last word.
    if (outfit.UpdateTime < MemberInfo::Appearance().UpdateTime) return Settings::Delete(Key());
    MemberInfo::UpdateAppearance(outfit);
    StartSending();
  });
  if (!isRead) Settings::Delete(Key());
}

}  // namespace vorlix
