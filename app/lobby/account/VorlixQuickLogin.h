// What lets a member come back without typing: the last account, and the accounts that were used here before.
#pragma once
#include <string>
#include <vector>

#include "engine/reflect/Description.h"
#include "sport/service/Members.h"

namespace vorlix {

/// The account of the last sign-in. Its password lies in the credential store.
class VorlixQuickLogin {
 public:
  static constexpr int VALUE_IS_SNS = 1, VALUE_NOT_SNS = -1;

  /// Remembers who is signing in, until it's known that they may.
  void SetTempInfo(const std::string& id, const std::string& password) { m_tempID = id, m_tempPW = password; }
  void StorageLoginInfo(bool isSns);
  static bool IsStorageID();
  static bool IsSNS();
  static std::string GetID();
  static std::string GetPW();
  /// An account of another service, with what it gave as a proof.
  static void KeepOutside(const SNSOAuth& account);
  static SNSOAuth GetOutside();
  static void ClearData();
  static void Describe(Description<VorlixQuickLogin>& type);

 private:
  std::string m_tempID, m_tempPW;
};

struct SavedAccount {
  std::string AccountName, AccountPassword, Language;
  static void Describe(Description<SavedAccount>& type);
};

/// Up to five accounts, the newest first.
class RecordData {
 public:
  static std::vector<SavedAccount> readData();
  /// What goes beyond the slots is dropped.
  static void saveData(const std::vector<SavedAccount>& accounts);
  /// An account that's there already moves to the front.
  static void creatData(const std::string& account, const std::string& password, const std::string& language);
  static void deleteData(int index);
  static void Describe(Description<RecordData>& type);
};

}  // namespace vorlix
