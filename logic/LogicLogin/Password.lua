-- A forgotten password: the service mails a link to a page of its own.
Password = {}

local function Sent(email)
  local page = OpenPage("Page_ResetPw")
  page:SetEmailText(email)
  page:InitBtnOK(SignIn.Open)
end

local function Send(page)
  local email = Trim(page:GetEmailStr())
  local function Refuse(key) page:ShowEmailError(Say(key), TextScale()) end
  local function Offline()
    Free()
    SayOffline()
  end
  if not VorlixDomain.IsValidEmail(email) then return Refuse("LOGIN_ERR_EMAIL") end
  Busy()
  VorlixDomain.CheckEmail(email, function(isKnown)
    if not isKnown then
      Free()
      return Refuse("LOGIN_ERR_EMAIL_UNKNOWN")
    end
    VorlixDomain.ForgetPassword(email, LanguageManager.Instance():GetNowLangKey(), function()
      Free()
      Sent(email)
    end, Offline)
  end, Offline)
end

function Password.Open()
  local page = OpenPage("Page_ForgotPw")
  page:Init()
  page:InitBtnBack(SignIn.Open)
  page:InitBtnSend(function() Send(page) end)
end
