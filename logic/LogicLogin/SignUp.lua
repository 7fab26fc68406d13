-- A new member: address and password, then who they are, then what they look like.
SignUp = {}

local Genders = {{0, "LOGIN_GENDER_MALE"}, {1, "LOGIN_GENDER_FEMALE"}, {2, "LOGIN_GENDER_OTHER"}}

-- Whether the service already knows a name or an address. Without an answer nothing goes on, nor when the page is gone by
-- then.
local function IfFree(page, check, value, taken, free)
  local goOn = owned(page, function(isTaken)
    if isTaken then taken() else free() end
  end)
  Busy()
  check(value, function(isTaken)
    Free()
    goOn(isTaken)
  end, function()
    Free()
    SayOffline()
  end)
end

-- ---- Who the rider is

local function ChooseGender(page)
  local list, titles = LogicAccount.GetMenuList(), {}
  for i, gender in ipairs(Genders) do titles[i] = Say(gender[2]) end
  list:ShowList(titles, TextScale(), page:GetGender(), function(index)
    list:CloseList()
    page:SetGender(Genders[index + 1][1], titles[index + 1])
  end)
end

-- Every fault is shown at its place; true when there's none.
local function IsSound(page)
  local isSound = true
  local function Expect(holds, show, key)
    if holds then return end
    isSound = false
    page[show](page, Say(key), TextScale())
  end
  local function Between(text, least, most)
    local number = tonumber(text)
    return number and number >= least and number <= most
  end
  Expect(page:GetIdStr():match("^[%w_%.%-]+$") and #page:GetIdStr() >= 3, "ShowIDError", "LOGIN_ERR_ID")
  Expect(VorlixDomain.IsValidEmail(Trim(page:GetEmailStr())), "ShowEmailError", "LOGIN_ERR_EMAIL")
  Expect(Trim(page:GetDisplayStr()) ~= "" and not page:GetDisplayStr():find("[<>]"), "ShowDisplayError",
         "LOGIN_ERR_DISPLAY")
  Expect(page:IsBirthNull() or LogicAccount.IsPastDay(page:GetBirthStr()), "ShowBirthError", "LOGIN_ERR_BIRTH")
  Expect(Between(page:GetHeightCmStr(), 100, 250), "ShowHeightError", "LOGIN_ERR_HEIGHT")
  Expect(Between(page:GetWeightKgStr(), 30, 200), "ShowWeightError", "LOGIN_ERR_WEIGHT")
  return isSound
end

local function Register(page, who, email)
  local gender = page:GetGender()
  local profile = {
    member_display_name = Trim(page:GetDisplayStr()),
    member_gender = gender >= 0 and gender or 3,
    member_height = tonumber(page:GetHeightCmStr()),
    member_weight = tonumber(page:GetWeightKgStr()),
    member_lang = LanguageManager.Instance():GetNowLangKey(),
    member_birthday = not page:IsBirthNull() and page:GetBirthStr() or nil
  }
  who.account = page:GetIdStr()
  Session.Register(who, {member_userid = who.account, member_email = email}, profile,
                   function() SignUp.Welcome(email) end, owned(page, function(reason)
    if reason == Reason.RegisterConflict then
      page:ShowIDError(Say("LOGIN_ERR_ID_TAKEN"), TextScale())
    else
      SayOffline()
    end
  end))
end

-- `who` as for a session. An address that was looked up before can't be changed here; what another service tells is only
-- a proposal. Gives the page: it waits hidden
-- when the rider goes back.
function SignUp.FillProfile(who, back)
  local page = LogicAccount.MakePage("Page_FillProfile")
  page:Init()
  page:Clear()
  page:SetEmailStr(who.email or who.mail or "", not who.email)
  page:SetDisplayStr(who.outside and who.outside.oauth_display_name or "")
  page:SetGender(-1, Say("LOGIN_LABEL_GENDER"))
  page:InitBtnBack(function()
    page:SetActive(false)
    back()
  end)
  page:InitBtnGender(function() ChooseGender(page) end)
  page:InitBtnInfo(function() VorlixSystem.ShowMessage("LOGIN_MSG_WHY_BODY", "BTN_LABEL_OK") end)
  page:InitBtnDone(function()
    if not IsSound(page) then return end
    IfFree(page, VorlixDomain.CheckUserID, page:GetIdStr(),
           function() page:ShowIDError(Say("LOGIN_ERR_ID_TAKEN"), TextScale()) end,
           function()
      if who.email then return Register(page, who, who.email) end
      local email = Trim(page:GetEmailStr())
      IfFree(page, VorlixDomain.CheckEmail, email,
             function() page:ShowEmailError(Say("LOGIN_ERR_EMAIL_TAKEN"), TextScale()) end,
             function() Register(page, who, email) end)
    end)
  end)
  return page
end

-- ---- Address and password

local newcomer, profile

local function Check(page)
  local email, password = Trim(page:GetEmailStr()), page:GetPwStr()
  local isSound = true
  if not VorlixDomain.IsValidEmail(email) then
    isSound = false
    page:ShowEmailError(Say("LOGIN_ERR_EMAIL"), TextScale())
  end
  if not VorlixDomain.IsValidPassword(password) then
    isSound = false
    page:ShowPwError(Say("LOGIN_ERR_PW_SHORT"), TextScale())
  elseif password ~= page:GetRePwStr() then
    isSound = false
    page:ShowRePwError(Say("LOGIN_ERR_PW_DIFFERENT"), TextScale())
  end
  if not isSound then return end
  IfFree(page, VorlixDomain.CheckEmail, email,
         function() page:ShowEmailError(Say("LOGIN_ERR_EMAIL_TAKEN"), TextScale()) end,
         function()
           page:SetActive(false)  -- it waits behind the next one, as the rider left it
           newcomer.email, newcomer.password = email, password
           if not profile then
             profile = SignUp.FillProfile(newcomer, function() page:SetActive(true) end)
           else
             profile:SetActive(true)
             profile:SetEmailStr(email, false)
           end
         end)
end

function SignUp.Open()
  local page = OpenPage("Page_CreateAcc")
  newcomer, profile = {}, nil
  page:Init()
  page:ResetUI()
  page:InitBtnBack(SignIn.Open)
  page:InitBtnNext(function() Check(page) end)
end

function SignUp.Welcome(email)
  local page = OpenPage("Page_SignUpOk")
  page:SetEmail(email)
  page:InitBtnOK(function()
    local profile = MemberInfo.Profile()
    if profile.member_gender == 1 then profile.avatar_gender = 2 end  -- a look to begin with
    MemberInfo.UpdateProfile(profile)
    Avatar.Open(Servers.Open)
  end)
end
