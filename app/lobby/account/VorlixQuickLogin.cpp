#include "app/lobby/account/VorlixQuickLogin.h"

#include "app/lobby/account/CredentialStore.h"
#include "engine/base/Log.h"
#include "engine/net/Settings.h"
#include "engine/reflect/Json.h"

namespace vorlix {
namespace {

constexpr const char *KEY_ID = "QuickID", *KEY_PW = "QuickPW", *KEY_IS_SNS = "IsQuickSNS",
                     *KEY_OUTSIDE = "QuickOutside";
constexpr int SLOTS = 5;

std::string NameKey(int slot) { return "AccountName" + std::to_string(slot); }
std::string PasswordKey(int slot) { return "AccountPassword" + std::to_string(slot); }
std::string LanguageKey(int slot) { return "Language" + std::to_string(slot); }

/// Earlier versions kept passwords among the settings: one that's found there moves.
std::string GetPassword(const std::string& key) {
  if (Settings::Has(key)) {
    CredentialStore::Set(key, Settings::GetText(key));
    Settings::Delete(key);
  }
  return CredentialStore::Get(key);
}

void DeletePassword(const std::string& key) {
  Settings::Delete(key);
  CredentialStore::Delete(key);
}

}  // namespace

// ---- The last sign-in

void VorlixQuickLogin::StorageLoginInfo(bool isSns) {
  if (m_tempID.empty()) return;
  Settings::SetInt(KEY_IS_SNS, isSns ? VALUE_IS_SNS : VALUE_NOT_SNS);
  Settings::SetText(KEY_ID, m_tempID);
  if (isSns) return;
  Settings::Delete(KEY_PW);
  CredentialStore::Set(KEY_PW, m_tempPW);
}

bool VorlixQuickLogin::IsStorageID() { return Settings::Has(KEY_ID); }
bool VorlixQuickLogin::IsSNS() { return Settings::GetInt(KEY_IS_SNS) == VALUE_IS_SNS; }
std::string VorlixQuickLogin::GetID() { return Settings::GetText(KEY_ID); }
std::string VorlixQuickLogin::GetPW() { return GetPassword(KEY_PW); }

void VorlixQuickLogin::KeepOutside(const SNSOAuth& account) { CredentialStore::Set(KEY_OUTSIDE, ToJson(account)); }

SNSOAuth VorlixQuickLogin::GetOutside() {
  SNSOAuth account;
  Guard("last account", [&] { account = FromJson<SNSOAuth>(CredentialStore::Get(KEY_OUTSIDE)); });
  return account;
}

void VorlixQuickLogin::ClearData() {
  CredentialStore::Delete(KEY_OUTSIDE);
  Settings::Delete(KEY_ID);
  Settings::Delete(KEY_IS_SNS);
  DeletePassword(KEY_PW);
}

// ---- The accounts of before

std::vector<SavedAccount> RecordData::readData() {
  std::vector<SavedAccount> accounts;
  for (int slot = 0; slot < SLOTS; ++slot)
    if (std::string name = Settings::GetText(NameKey(slot)); !name.empty())
      accounts.push_back({name, GetPassword(PasswordKey(slot)), Settings::GetText(LanguageKey(slot))});
  return accounts;
}

void RecordData::saveData(const std::vector<SavedAccount>& accounts) {
  for (int slot = 0; slot < SLOTS; ++slot) {
    const auto* account = size_t(slot) < accounts.size() ? &accounts[size_t(slot)] : nullptr;
    if (account && !account->AccountName.empty()) {
      Settings::SetText(NameKey(slot), account->AccountName);
      Settings::SetText(LanguageKey(slot), account->Language);
      Settings::Delete(PasswordKey(slot));
      CredentialStore::Set(PasswordKey(slot), account->AccountPassword);
      Log::Info("{} {}", account->AccountName, account->Language);
    } else {
      Settings::Delete(NameKey(slot));
      Settings::Delete(LanguageKey(slot));
      DeletePassword(PasswordKey(slot));
    }
  }
}

void RecordData::creatData(const std::string& account, const std::string& password, const std::string& language) {
  auto accounts = readData();
  auto same = std::find_if(accounts.rbegin(), accounts.rend(), [&](auto& one) { return one.AccountName == account; });
  if (same != accounts.rend()) accounts.erase(std::next(same).base());
  accounts.insert(accounts.begin(), {account, password, language});
  saveData(accounts);
}

void RecordData::deleteData(int index) {
  auto accounts = readData();
  if (index >= 0 && size_t(index) < accounts.size()) accounts.erase(accounts.begin() + index);
  saveData(accounts);
}

void VorlixQuickLogin::Describe(Description<VorlixQuickLogin>& type) {
  type.Offers<&VorlixQuickLogin::SetTempInfo, &VorlixQuickLogin::StorageLoginInfo>()
      .Operation("IsStorageID", &IsStorageID)
      .Operation("IsSNS", &IsSNS)
      .Operation("GetID", &GetID)
      .Operation("GetPW", &GetPW)
      .Operation("KeepOutside", &KeepOutside)
      .Operation("GetOutside", &GetOutside)
      .Operation("ClearData", &ClearData);
}
void SavedAccount::Describe(Description<SavedAccount>& type) {
  type.Offers<&SavedAccount::AccountName, &SavedAccount::AccountPassword, &SavedAccount::Language>();
}
void RecordData::Describe(Description<RecordData>& type) {
  type.Operation("readData", &readData)
      .Operation("saveData", &saveData)
      .Operation("creatData", &creatData)
      .Operation("deleteData", &deleteData);
}
static const Registered<VorlixQuickLogin, SavedAccount, RecordData> registered;

}  // namespace vorlix
