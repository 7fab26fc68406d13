-- The first page.
SignIn = {}

local function ChooseLanguage(page)
  local languages, list = LanguageManager.Instance(), LogicAccount.GetMenuList()
  list:ShowList(languages:GetLangTitles(), 1, languages:GetNowIndex(), function(index)
    list:CloseList()
    languages:SetLangType(index)
    page:CloseAccError()
    page:ClosePwError()
  end)
end

-- The accounts that were used here before.
local function ShowAccounts(page) page:SetAccountsOpen(#RecordData.readData() > 0) end

local function NamesOf(accounts)
  local names = {}
  for i, one in ipairs(accounts) do names[i] = one.AccountName end
  return names
end

local function ForgetAccount(page)
  local list, accounts = LogicAccount.GetMenuList(), RecordData.readData()
  list:ShowList(NamesOf(accounts), 1, -1, function(index)
    list:CloseList()
    RecordData.deleteData(index)
    if page:GetAccStr() == accounts[index + 1].AccountName then page:SetAccount("", "") end
    ShowAccounts(page)
  end)
end

local function ChooseAccount(page)
  local list, accounts = LogicAccount.GetMenuList(), RecordData.readData()
  local names = NamesOf(accounts)
  names[#names + 1] = Say("LOGIN_FORGET_ACCOUNT")
  list:ShowList(names, 1, -1, function(index)
    list:CloseList()
    local one = accounts[index + 1]
    if not one then return ForgetAccount(page) end
    page:SetAccount(one.AccountName, one.AccountPassword)
    page:CloseAccError()
    page:ClosePwError()
  end)
end

-- What the service doesn't take any more isn't offered again. A slip of the fingers costs nothing.
local function ForgetRefused(who)
  for i, one in ipairs(RecordData.readData()) do
    if one.AccountName == who.account and one.AccountPassword == who.password then RecordData.deleteData(i - 1) end
  end
end

local page, refusal  -- and why the last attempt failed

function SignIn.ShowError()
  if refusal == Reason.NotFound then
    page:ShowAccError(Say("LOGIN_ERR_NOT_FOUND"), TextScale())
  elseif refusal == Reason.EncryptPasswordFail then
    page:ShowPwError(Say("LOGIN_ERR_PW"), TextScale())
  elseif refusal == Reason.GetLoginDataFail then  -- there were too many guesses
    VorlixSystem.ShowMessage("ALERT_MSG_SERVER_UNSTABLE", "BTN_LABEL_OK")
  else
    SayOffline()
  end
end

function SignIn.Clear() page:ClearInputs() end

local function Send()
  local who = {account = Trim(page:GetAccStr()), password = page:GetPwStr()}
  Session.Begin(who, false, LogicLogin.OpenSelectServerPage, function(reason)
    refusal = reason
    if reason == Reason.NotFound or reason == Reason.EncryptPasswordFail then
      ForgetRefused(who)
      ShowAccounts(page)
    end
    LogicLogin.ShowSigninErr()
  end)
end

-- An account of another service that nobody has linked yet makes a new member.
local function SendOutside(provider)
  LogicAccount.AskOutside(provider, function(account, mail)
    local who = {outside = account, mail = mail}
    Session.Begin(who, false, LogicLogin.OpenSelectServerPage, function(reason)
      if reason ~= Reason.NotFound then return SayOffline() end
      LogicAccount.ClearPages()
      SignUp.FillProfile(who, SignIn.Open)
    end)
  end)
end

local function ShowProviders(page)
  local isKnown, providers = {}, LogicAccount.GetProviders()
  for _, name in ipairs(providers) do isKnown[name] = true end
  for _, name in ipairs{"GOOGLE", "APPLE", "STRAVA", "WECHAT"} do page:SetBtnsSnsOpen(name, isKnown[name] or false) end
  if #providers == 0 then page:CloseSnsSignIn() end
end

function SignIn.Open()
  page = OpenPage("Page_SignIn")
  page:Init()
  page:SetVersionText(LogicAccount.GetVersion())
  ShowProviders(page)
  ShowAccounts(page)
  page:InitBtnLang(function() ChooseLanguage(page) end)
  page:InitBtnAccounts(function() ChooseAccount(page) end)
  page:InitBtnSingin(Send)
  page:InitBtnsSns(SendOutside)
  page:InitBtnForgetPw(Password.Open)
  page:InitBtnRegister(SignUp.Open)
  page:InitBtnTerms(function() VorlixDomain.OpenPage("APP_TERMS_URL") end)
  page:InitBtnPolicy(function() VorlixDomain.OpenPage("APP_POLICY_URL") end)
end
