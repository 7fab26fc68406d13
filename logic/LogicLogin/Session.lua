-- From a name and a password, or an account of another service, to a member in the lobby.
--   who = {account = "ann", password = "…"}   or   who = {outside = SNSOAuth}
Session = {}

local last = VorlixQuickLogin()

-- `welcome` runs when the member is in, `refuse` gets the reason why not.
function Session.Begin(who, replaces, welcome, refuse)
  local function Answer(answer)
    Free()
    if answer.response_success then
      Session.Take(who, answer.response_personal_info, welcome)
    elseif answer.response_fail_reason == Reason.LoginConflict then
      LogicAccount.Ask("LOGIN_MSG_ELSEWHERE", "BTN_LABEL_SIGNIN_HERE", "BTN_LABEL_CANCEL", function()
        Session.Begin(who, true, welcome, refuse)
      end)
    else
      refuse(answer.response_fail_reason)
    end
  end
  Busy()
  if who.outside then
    VorlixDomain.SNSLogin(SNSLoginRequest{login_sns_info = who.outside, login_is_replace = replaces}, Answer)
  else
    VorlixDomain.Login(GeneralLoginRequest{
      login_account = who.account, login_origin_password = who.password, login_is_replace = replaces
    }, Answer)
  end
end

-- A new member is signed in at once.
function Session.Register(who, info, profile, welcome, refuse)
  local function Done(member)
    Free()
    Session.Take(who, member, welcome)
  end
  local function Failed(reason)
    Free()
    refuse(reason)
  end
  Busy()
  if who.outside then
    VorlixDomain.SNSRegister(SNSRegisterRequest{
      register_sns_info = who.outside, register_sns_email = info.member_email,
      register_member_info = info, register_member_profile = profile
    }, Done, Failed)
  else
    VorlixDomain.Register(GeneralRegisterRequest{
      register_account = who.account, register_origin_password = who.password,
      register_member_info = info, register_member_profile = profile
    }, Done, Failed)
  end
end

-- The member of before gives way to this one, and the nearest server is chosen. Who has signed in by e-mail is kept by
-- name: the address may change.
function Session.Take(who, info, welcome)
  MemberInfo.SetMemberInfo(nil)
  VorlixSystem.OnGetMemberData(info)
  VorlixDomain.SetMinServerLocation()
  local name = MemberInfo.Account().member_userid
  last:SetTempInfo(who.outside and who.outside.oauth_id or name, who.password or "")
  last:StorageLoginInfo(who.outside ~= nil)
  if who.outside then
    VorlixQuickLogin.KeepOutside(who.outside)
  else
    RecordData.creatData(name, who.password, LanguageManager.Instance():GetNowLangKey())
  end
  welcome()
end

function Session.Enter()
  VorlixSystem.OnEnterLobbyClick()
  if VorlixDomain.GetCurrentServer() then LogicAccount.ExitInLobby() end
end

-- With what was kept from the last time. Without the service there's no lobby, but the rider may try again.
function Session.Resume()
  local who = {account = VorlixQuickLogin.GetID(), password = VorlixQuickLogin.GetPW()}
  if VorlixQuickLogin.IsSNS() then who = {outside = VorlixQuickLogin.GetOutside()} end
  Session.Begin(who, false, Session.Enter, function(reason)
    if reason == Reason.NotFound or reason == Reason.EncryptPasswordFail then
      VorlixQuickLogin.ClearData()
      VorlixSystem.ShowMessage("LOGIN_MSG_AGAIN", "BTN_LABEL_OK")
    else
      LogicAccount.Ask("ALERT_MSG_INTERNET_UNSTABLE", "BTN_LABEL_RETRY", "BTN_LABEL_CANCEL", Session.Resume)
    end
  end)
end

function Session.End()
  VorlixDomain.Logout(nil)
  MemberInfo.SetMemberInfo(nil)
  VorlixQuickLogin.ClearData()
  SignIn.Open()
  LogicLogin.ClearSigninAcc()  -- whoever comes next types it anew
end
