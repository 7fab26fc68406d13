// The version check, signing in and registering.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/reflect/Description.h"
#include "engine/reflect/NullableText.h"
#include "sport/service/Devices.h"
#include "sport/service/Members.h"

namespace vorlix {

/// Nobody has a shorter one. It's counted in characters.
constexpr int ShortestPassword = 8;
bool IsValidPassword(const std::string& password);

enum class AccountFailReason {
  NoError,
  NotFound,
  ServerError,
  SNSConflict,
  EncryptPasswordFail,
  LoginConflict,
  RegisterConflict,
  InvalidRegisterMethod,
  GetRegisterDataFail,
  InvalidLoginMethod,
  GetLoginDataFail,
  GetSNSInfoFail,
  GetPeronalInfoFail
};

/// Where the resource bundles of a version lie.
struct BundleResourceInfo {
  NullableText ID;
  NullableText Version;
  NullableText Platform;
  int Branch = 0;
  uint8_t Offset = 0;  // bytes before a bundle begins
  NullableText DNS;
  NullableText Root;
  NullableText FullVersion;
  static void Describe(Description<BundleResourceInfo>& type);
};

/// Switches that the service gives to the app.
struct VorlixConfig {
  bool IsTest = false;  // then a race is saved however short it was, not from 200 m on, and who has no trainer may
                        // also ride where one is asked for
  bool IsShowCountry = false;
  bool IsShowLog = false;
  static void Describe(Description<VorlixConfig>& type);
};

/// One game server of the list.
struct ServerInfo {
  int ID = 0;
  int Status = 0;
  std::map<std::string, std::string> Name;
  NullableText GameIP;
  int GamePort = 0;
  // Its service's address: "https://" comes in front of one without "http".
  NullableText RequestDNS;
  NullableText DisplayName;
  int Ping = 0;
  static void Describe(Description<ServerInfo>& type);
};

/// A version of the app. The answer 426 carries one too.
struct BaseVersion {
  int ID = 0;
  int ConfigID = 0;  // a `VersionInfo` has its `Config` under this key
  NullableText Version;
  NullableText State;
  int Section = 0;
  NullableText Platform;
  DateTime StartDate;
  std::map<std::string, std::string> Notice;
  NullableText Lastest;
  static void Describe(Description<BaseVersion>& type);
};

/// The answer of the version check.
struct VersionInfo : BaseVersion {
  BundleResourceInfo ResourceInfo;
  VorlixConfig Config;
  NullableText RecordURL;
  NullableText BundleURL;
  std::vector<ServerInfo> ServerList;
  static void Describe(Description<VersionInfo>& type);
};

/// The reply of the web API; an empty message means that it failed.
struct WebApiRespon {
  NullableText Message;
  static void Describe(Description<WebApiRespon>& type);
};

/// What every sign-in and registration carries.
struct AccountRequest {
  NullableText Type;
  bool isReplace = false;
  MemberDeviceInfo Device;
  static void Describe(Description<AccountRequest>& type);
};

/// Signs in with user id or e-mail address and password.
struct GeneralLoginRequest : AccountRequest {
  GeneralLoginRequest() { Type = "General"; }
  NullableText Account;
  NullableText OriginPassword;
  static void Describe(Description<GeneralLoginRequest>& type);
};

/// Signs in with an account of another service.
struct SNSLoginRequest : AccountRequest {
  SNSLoginRequest() { Type = "Oauth"; }
  std::optional<SNSOAuth> SNS;
  NullableText SNSEmail;
  static void Describe(Description<SNSLoginRequest>& type);
};

/// What every registration carries.
struct RegisterRequest : AccountRequest {
  MemberAccountInfo Info;
  MemberProfile Profile;
  static void Describe(Description<RegisterRequest>& type);
};

/// Registers with a password.
struct GeneralRegisterRequest : RegisterRequest {
  GeneralRegisterRequest() { Type = "General"; }
  NullableText Account;
  NullableText OriginPassword;
  static void Describe(Description<GeneralRegisterRequest>& type);
};

/// Registers with an account of another service.
struct SNSRegisterRequest : RegisterRequest {
  SNSRegisterRequest() { Type = "Oauth"; }
  SNSOAuth SNS;
  NullableText SNSEmail;
  static void Describe(Description<SNSRegisterRequest>& type);
};

/// The payload of every sign-in and registration answer.
struct AccountResponse {
  bool IsSuccess = false;
  NullableText Token;
  std::optional<PersonalMemberInfo> PersonalInfo;
  AccountFailReason FailReason{};
  NullableText ErrorMessage;
  static void Describe(Description<AccountResponse>& type);
};

/// A request to link an outside platform account.
struct ExternalLinkedRequest {
  NullableText Account;
  NullableText Password;
  NullableText Platform;
  NullableText LinkedUID;
  static void Describe(Description<ExternalLinkedRequest>& type);
};

/// An existing link.
struct ExternalLinkedInfo {
  NullableText ExternalID;
  int MemberID = 0;
  NullableText Platform;
  NullableText LinkedUID;
  static void Describe(Description<ExternalLinkedInfo>& type);
};

/// A file for a linked platform; its bytes travel beside the record.
struct ExternalFileRequest {
  int MemberID = 0;
  NullableText Platform;
  DateTime FileTime;
  static void Describe(Description<ExternalFileRequest>& type);
};

/// The connection-quality report.
struct ServerHealth {
  int Member = 0;
  NullableText IP;
  int Server = 0;
  int Ping = 0;
  NullableText Group;
  static void Describe(Description<ServerHealth>& type);
};

/// An e-mail that the service sends on the app's behalf.
struct MailData {
  std::vector<std::string> Receivers;
  NullableText FileName;
  Bytes File;
  NullableText Subject;
  NullableText HTMLBody;
  static void Describe(Description<MailData>& type);
};

}  // namespace vorlix
