#include "sport/service/Accounts.h"

#include "engine/base/values/Text.h"

namespace vorlix {

bool IsValidPassword(const std::string& password) { return ToUtf32(password).size() >= ShortestPassword; }

void BundleResourceInfo::Describe(Description<BundleResourceInfo>& type) {
  type.Field("resource_id", &BundleResourceInfo::ID)
      .Field("resource_version", &BundleResourceInfo::Version)
      .Field("resource_platform", &BundleResourceInfo::Platform)
      .Field("resource_branch", &BundleResourceInfo::Branch)
      .Field("resource_offset", &BundleResourceInfo::Offset)
      .Field("resource_dns", &BundleResourceInfo::DNS)
      .Field("resource_root", &BundleResourceInfo::Root)
      .Field("resource_full_version", &BundleResourceInfo::FullVersion);
}

void VorlixConfig::Describe(Description<VorlixConfig>& type) {
  type.Offers<&VorlixConfig::IsTest, &VorlixConfig::IsShowCountry, &VorlixConfig::IsShowLog>();
}

void ServerInfo::Describe(Description<ServerInfo>& type) {
  type.Field("server_id", &ServerInfo::ID)
      .Field("server_status", &ServerInfo::Status)
      .Field("server_name", &ServerInfo::Name)
      .Field("server_game_ip", &ServerInfo::GameIP)
      .Field("server_game_port", &ServerInfo::GamePort)
      .Field("server_request_dns", &ServerInfo::RequestDNS)
      .Field("server_display_name", &ServerInfo::DisplayName)
      .Field("Ping", &ServerInfo::Ping);
}

void BaseVersion::Describe(Description<BaseVersion>& type) {
  type.Field("vorlix_id", &BaseVersion::ID)
      .Field("version_config", &BaseVersion::ConfigID)
      .Field("vorlix_version", &BaseVersion::Version)
      .Field("version_state", &BaseVersion::State)
      .Field("version_section", &BaseVersion::Section)
      .Field("version_platform", &BaseVersion::Platform)
      .Field("version_start_date", &BaseVersion::StartDate)
      .Field("version_notice", &BaseVersion::Notice)
      .Field("version_lastest", &BaseVersion::Lastest);
}

void VersionInfo::Describe(Description<VersionInfo>& type) {
  type.Base<BaseVersion>()
      .Field("version_resource", &VersionInfo::ResourceInfo)
      .Field("version_config", &VersionInfo::Config)
      .Field("version_record_url", &VersionInfo::RecordURL)
      .Field("version_bundle_url", &VersionInfo::BundleURL)
      .Field("version_server_list", &VersionInfo::ServerList);
}

void WebApiRespon::Describe(Description<WebApiRespon>& type) { type.Field("message", &WebApiRespon::Message); }

void AccountRequest::Describe(Description<AccountRequest>& type) {
  type.Field("login_type", &AccountRequest::Type)
      .Field("login_is_replace", &AccountRequest::isReplace)
      .Field("login_device", &AccountRequest::Device)
      .Field("IsReplace", &AccountRequest::isReplace);
}

void GeneralLoginRequest::Describe(Description<GeneralLoginRequest>& type) {
  type.Base<AccountRequest>()
      .Field("login_account", &GeneralLoginRequest::Account)
      .Field("login_origin_password", &GeneralLoginRequest::OriginPassword);
}

void SNSLoginRequest::Describe(Description<SNSLoginRequest>& type) {
  type.Base<AccountRequest>()
      .Field("login_sns_info", &SNSLoginRequest::SNS)
      .Field("login_sns_email", &SNSLoginRequest::SNSEmail);
}

void RegisterRequest::Describe(Description<RegisterRequest>& type) {
  type.Base<AccountRequest>()
      .Field("register_member_info", &RegisterRequest::Info)
      .Field("register_member_profile", &RegisterRequest::Profile);
}

void GeneralRegisterRequest::Describe(Description<GeneralRegisterRequest>& type) {
  type.Base<RegisterRequest>()
      .Field("register_account", &GeneralRegisterRequest::Account)
      .Field("register_origin_password", &GeneralRegisterRequest::OriginPassword);
}

void SNSRegisterRequest::Describe(Description<SNSRegisterRequest>& type) {
  type.Base<RegisterRequest>()
      .Field("register_sns_info", &SNSRegisterRequest::SNS)
      .Field("register_sns_email", &SNSRegisterRequest::SNSEmail);
}

void AccountResponse::Describe(Description<AccountResponse>& type) {
  type.Field("response_success", &AccountResponse::IsSuccess)
      .Field("response_token", &AccountResponse::Token)
      .Field("response_personal_info", &AccountResponse::PersonalInfo)
      .Field("response_fail_reason", &AccountResponse::FailReason)
      .Field("response_error_message", &AccountResponse::ErrorMessage);
}

void ExternalLinkedRequest::Describe(Description<ExternalLinkedRequest>& type) {
  type.Field("login_account", &ExternalLinkedRequest::Account)
      .Field("login_password", &ExternalLinkedRequest::Password)
      .Field("linked_platform", &ExternalLinkedRequest::Platform)
      .Field("linked_uid", &ExternalLinkedRequest::LinkedUID);
}

void ExternalLinkedInfo::Describe(Description<ExternalLinkedInfo>& type) {
  type.Field("exlink_id", &ExternalLinkedInfo::ExternalID)
      .Field("member_id", &ExternalLinkedInfo::MemberID)
      .Field("linked_platform", &ExternalLinkedInfo::Platform)
      .Field("linked_uid", &ExternalLinkedInfo::LinkedUID);
}

void ExternalFileRequest::Describe(Description<ExternalFileRequest>& type) {
  type.Field("member_id", &ExternalFileRequest::MemberID)
      .Field("linked_platform", &ExternalFileRequest::Platform)
      .Field("linked_file_time", &ExternalFileRequest::FileTime);
}

void ServerHealth::Describe(Description<ServerHealth>& type) {
  type.Field("member_id", &ServerHealth::Member)
      .Field("member_ip", &ServerHealth::IP)
      .Field("server_id", &ServerHealth::Server)
      .Field("ping_ms", &ServerHealth::Ping)
      .Field("ping_group", &ServerHealth::Group);
}

void MailData::Describe(Description<MailData>& type) {
  type.Offers<&MailData::Receivers, &MailData::FileName, &MailData::File, &MailData::Subject, &MailData::HTMLBody>();
}

static const Registered<BundleResourceInfo, VorlixConfig, ServerInfo, BaseVersion, VersionInfo, WebApiRespon,
                        AccountRequest, GeneralLoginRequest, SNSLoginRequest, RegisterRequest, GeneralRegisterRequest,
                        SNSRegisterRequest, AccountResponse, ExternalLinkedRequest, ExternalLinkedInfo,
                        ExternalFileRequest, ServerHealth, MailData>
    registered;

}  // namespace vorlix
