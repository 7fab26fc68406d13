-- The member's card, and a dialog for each thing on it that can be changed.
Person = {}

-- Other services whose accounts may be linked, as the service numbers them.
local Outside <const> = {[4] = "WeChat", [5] = "Google", [6] = "Strava", [7] = "Apple", [8] = "Bionime"}
local GenderNames = {[0] = "Male", "Female", "Other"}
local Genders = {[0] = "LOGIN_GENDER_MALE", "LOGIN_GENDER_FEMALE", "LOGIN_GENDER_OTHER"}

local function CountryName(id)
  local flag = id and id ~= "" and FlagManager.Instance():GetFlagByID(id)
  return flag and flag.Display or "-"
end

-- ---- What's shown

local function FillCard()
  local card, profile = View("UI_Profile"), MemberInfo.Profile()
  local birthday = DayOf(profile.member_birthday)
  card:SetCountry(true, Pictures.FlagOf(profile.member_country or ""))
  card:SetName(profile.member_display_name)  -- which has more room without a flag
  card:SetCoin(Utility.VorlixDistanceFormat(profile.member_coin))
  card:SetLevel(profile.member_level)
  card:SetExp(math.floor(profile.member_total_exp), profile.member_level_end_exp)
  card:SetExpBar(MemberInfo.GetLevelProgress())
  card:SetFTP(profile.member_FTP)
  card:SetRunningFTP(profile.member_FTPace)
  card:SetHeight(profile.display_units, profile.member_height)
  card:SetWeight(profile.display_units, profile.member_weight)
  card:SetAge2(birthday and tostring(ProfileTools.GetAge(birthday)) or "-")
end

-- How this build calls an outside service, or none when it doesn't know it.
local function OfferOf(service)
  for _, name in ipairs(LogicAccount.GetProviders()) do
    if name:upper() == service:upper() then return name end
  end
end

-- The member's accounts elsewhere, by the service's number of each.
local function LinksByProvider()
  local links = {}
  for _, link in ipairs(MemberInfo.SNSOAuthList()) do links[link.oauth_provider] = link end
  return links
end

local function FillInfo()
  local info, profile, account = View("UI_PersonalInfo"), MemberInfo.Profile(), MemberInfo.Account()
  local birthday = DayOf(profile.member_birthday)
  info:SetName(profile.member_display_name)
  info:SetFlagActive(Pictures.AreCountriesShown())
  info:SetFlag(Pictures.FlagOf(profile.member_country or ""), CountryName(profile.member_country))
  info:SetCyclingFTP(profile.member_FTP)
  info:SetRunningFTP(profile.member_FTPace)
  info:SetHeight(profile.display_units, profile.member_height)
  info:SetWeight(profile.display_units, profile.member_weight)
  info:SetBirthday(birthday and birthday:gsub("-", "/") or "-")
  info:SetGender(Genders[profile.member_gender] and Say(Genders[profile.member_gender]) or "-", TextScale())
  info:SetAccount(account.member_userid or "")
  info:SetEmail(account.member_email or "")
  info:SetEmailVerified(account.member_email_verified)
  info:SetPassword(account.member_has_password)
  local links = LinksByProvider()
  for provider, service in pairs(Outside) do
    if links[provider] then info:SetSNSLink(provider) else info:SetSNSUnlink(provider) end
    if links[provider] or OfferOf(service) then info:SetSNSOpen(provider) else info:SetSNSClose(provider) end
  end
end

-- All that rides and tests have shown, the latest first. Only the newest request for that list is answered: who still
-- waits then hears it too.
local waiting = {}
local function FetchAbilities(who, use, failed)
  waiting[who] = {use = use, failed = failed}
  local all = {}
  local function Tell(what)
    local told = waiting
    waiting = {}
    for _, one in pairs(told) do one[what](all) end
  end
  local function Next(isFirst)
    Service.GetCyclingAbility(isFirst, function(list)
      for _, one in ipairs(list) do all[#all + 1] = one end
      Next(false)
    end, function() Tell("use") end, function() Tell("failed") end)
  end
  Next(true)
end

-- The best powers, in the order of the card: 6 s, 30 s, 4 min.
local function ShowAbilities()
  local Kinds <const>, Names <const> = {4, 5, 8}, {"AvgPower6s", "AvgPower30s", "AvgPower4m"}
  local card, best = View("UI_Profile"), {}
  local function Fill()
    local shown = {}
    for i, kind in ipairs(Kinds) do
      shown[i] = best[kind] and string.format("%.0f", best[kind]) or "-"
      card:SetAbilityLevel(i - 1, math.max(MemberInfo.GetAbilityLevel("PowerToWeight", Names[i]), 0))
    end
    card:SetPROFILE_HEAD_ABILITY_6S(shown[1])
    card:SetPROFILE_HEAD_ABILITY_30S(shown[2])
    card:SetPROFILE_HEAD_ABILITY_4M(shown[3])
  end
  Fill()
  FetchAbilities("card", function(list)
    for _, one in ipairs(list) do best[one.ability_type] = math.max(best[one.ability_type] or 0, one.ability_value) end
    Fill()
  end, Ignore)
end

-- What had opened above the card closes with it.
function Person.Leave()
  for _, name in ipairs{"UI_PersonalInfo", "UI_AccountEdit", "UI_LinkedAccount", "UI_FtpRecord"} do
    View(name):Close()
  end
end

function Person.Show()
  FillCard()
  ShowAbilities()
  local profile = MemberInfo.Profile()
  ProfileTools.ShowRider(View("UI_Profile"), MemberInfo.ID(), profile.avatar_race, profile.avatar_gender,
                         profile.avatar_morph, MemberInfo.Appearance())
  Service.GetMemberProfile(function(latest)
    MemberInfo.UpdateProfile(latest)
    FillCard()
  end, Ignore)
  Service.GetMemberRecord(MemberInfo.UpdateRecord, Ignore)  -- the badges count it
end

-- ---- What can be changed

-- Sends one value; the member here changes once the service has it.
local function Save(dialog, operation, request, change)
  request.member_id = MemberInfo.ID()
  operation(request, function()
    local profile = MemberInfo.Profile()
    change(profile)
    MemberInfo.UpdateProfile(profile)
    FillCard()
    FillInfo()
    dialog:Close()
  end, SayOffline)
end

-- `open` fills the dialog, `save` reads it.
local function Edit(row, name, open, save)
  local dialog = View(name)
  View("UI_PersonalInfo")["btn_info_" .. row]:SetListener(function()
    dialog:Open()
    open(dialog, MemberInfo.Profile())
    dialog:BeginTyping()
  end)
  dialog.btn_Cancel:SetListener(function() dialog:Close() end)
  dialog.btn_OK:SetListener(function() save(dialog, MemberInfo.Profile()) end)
end

local function EditCountry()
  local flags, country, filter = View("UI_FlagEdit"), "", ""

  local function Choose(row)
    local last = flags:GetCurrentSelectFlag()
    if last then last:SetSelected(false) end
    row:SetSelected(true)
    flags:SetCurrentSelectFlag(row)
    flags:SetBtnOKActive(true)
    country = row.ID
  end
  local function List(search)
    filter = search
    flags:ClearAllFlag()
    for _, flag in ipairs(FlagManager.Instance():GetAllFlag(search)) do
      local row = flags:AddFlag()
      row:SetID(flag.ID)
      row.img_flag:SetSprite(Pictures.PictureOf("tex_flag_" .. flag.ID:lower()))
      row.text_flag:SetText(flag.Display)
      row:SetClickEvent(function() Choose(row) end)
      row:SetSelected(false)
      if flag.ID == country then Choose(row) end
    end
  end
  flags:SetFilterInputEvent(function(search)
    if search ~= filter then List(search) end
  end)

  Edit("Flag", "UI_FlagEdit", function(_, profile)
    country = profile.member_country or ""
    flags:SetCurrentSelectFlag(nil)
    flags:SetBtnOKActive(false)
    List("")
  end, function(dialog)
    local isChosen, id = dialog:TryGetCurrentFlag()
    if not isChosen then return end
    Save(dialog, Service.UpdateProfileCountry, ProfileCountryRequest{member_country = id},
         function(profile) profile.member_country = id end)
  end)
end

local function EditWords()
  Edit("DisplayName", "UI_DisplayNameEdit", function(dialog, profile)
    dialog:CloseDisplayNameNotice()
    dialog:SetCurrentName(profile.member_display_name)
  end, function(dialog)
    local name = dialog:GetDisplayNameValue()
    if name == "" or name:find("[<>]") then
      dialog:SetErrorMessage(Say("LOGIN_ERR_DISPLAY"), TextScale())
      return dialog:OpenDisplayNameNotice()
    end
    Save(dialog, Service.UpdateProfileDisplayName, ProfileDisplayNameRequest{member_display_name = name},
         function(profile) profile.member_display_name = name end)
  end)

  EditCountry()

  Edit("Gender", "UI_GenderEdit",
       function(dialog, profile) dialog:SetGender(GenderNames[profile.member_gender] or "") end,
       function(dialog)
    local gender = 0
    while GenderNames[gender] ~= dialog:GetGenderValue() do gender = gender + 1 end
    Save(dialog, Service.UpdateProfileGender, ProfileGenderRequest{member_gender = gender},
         function(profile) profile.member_gender = gender end)
  end)
end

local function EditNumbers()
  Edit("CyclingFTP", "UI_FTPEdit", function(dialog, profile) dialog:SetCurrentFTP(tostring(profile.member_FTP)) end,
       function(dialog)
    local watts = math.min(math.max(tonumber(dialog:GetFTPValue()) or 0, dialog.minValue), dialog.maxValue)
    Save(dialog, Service.UpdateProfileFTP, ProfileFTPRequest{member_FTP = watts},
         function(profile) profile.member_FTP = watts end)
  end)
  View("UI_FTPEdit").btn_testftp:SetListener(ProfileTools.OpenFtpTest)

  Edit("CunningFTP", "UI_RunFTPEdit", function(dialog, profile) dialog:SetCurrentFTP(profile.member_FTPace) end,
       function(dialog)
    local pace = dialog:GetFTPValue()
    Save(dialog, Service.UpdateProfileFTPace, ProfileFTPaceRequest{member_FTPace = pace},
         function(profile) profile.member_FTPace = pace end)
  end)

  local function IsMetric(profile) return profile.display_units == 0 end
  local function Metric(dialog, name, profile)
    return dialog["Get" .. name .. (IsMetric(profile) and "Value_Metric" or "Value_ImperialToMetric")](dialog)
  end
  local function Refuse(dialog, key)
    dialog:SetErrorMessage(Say(key), TextScale())
    dialog:OpenHeightNotice()
  end
  Edit("Height", "UI_HeightEdit", function(dialog, profile)
    dialog:CloseHeightNotice()
    dialog:SetHeightAndDisplayUnit(profile.display_units, profile.member_height)
  end, function(dialog, now)
    local height = Metric(dialog, "Height", now)
    if height < 100 or height > 250 then
      return Refuse(dialog, IsMetric(now) and "LOGIN_ERR_HEIGHT" or "PROFILE_ERR_HEIGHT_FT")
    end
    Save(dialog, Service.UpdateProfileHeight, ProfileHeightRequest{member_height = height},
         function(profile) profile.member_height = height end)
  end)
  Edit("Weight", "UI_WeightEdit", function(dialog, profile)
    dialog:CloseHeightNotice()
    dialog:SetWeightAndDisplayUnit(profile.display_units, profile.member_weight)
  end, function(dialog, now)
    local weight = Metric(dialog, "Weight", now)
    if weight < 30 or weight > 200 then
      return Refuse(dialog, IsMetric(now) and "LOGIN_ERR_WEIGHT" or "PROFILE_ERR_WEIGHT_LB")
    end
    Save(dialog, Service.UpdateProfileWeight, ProfileWeightRequest{member_weight = weight},
         function(profile)
      profile.member_weight = weight
      Service.GetMemberAbilityLevel(function(levels)  -- they go by watts for each kilogram
        MemberInfo.UpdateAbilitys(levels)
        ShowAbilities()
      end, Ignore)
    end)
  end)

  Edit("Birthday", "UI_Birthday", function(dialog, profile)
    local year, month, day = (DayOf(profile.member_birthday) or "1990-01-01"):match("(%d+)-(%d+)-(%d+)")
    dialog:CloseBirthdayNotice()
    dialog:SetYear(tonumber(year))
    dialog:SetMonth(tonumber(month))
    dialog:SetDay(tonumber(day))
  end, function(dialog)
    local isDay, date = dialog:GetBirthdayValue()
    if not isDay then
      dialog:SetErrorMessage(Say("LOGIN_ERR_BIRTH"), TextScale())
      return dialog:OpenBirthdayNotice()
    end
    local day <const> = DayOf(date)
    Save(dialog, Service.UpdateProfileBirthday, ProfileBirthdayRequest{member_birthday = day},
         function(profile) profile.member_birthday = day end)
  end)
end

-- ---- The account

local function EditEmail()
  local check, change = View("UI_EmailEdit_Check"), View("UI_EmailEdit_Change")
  check:Init(Say("PROFILE_EMAIL_STATE_NOT_VERIFIED"), TextScale())
  View("UI_PersonalInfo").btn_info_Email:SetListener(function()
    local account = MemberInfo.Account()
    check:SetCurrentEmail(account.member_email or "")
    check:SetEmailVerified(account.member_email_verified)
    check:Open()
    Service.CheckMailVerify(function(isVerified)
      account.member_email_verified = isVerified
      MemberInfo.UpdateAccount(account)
      check:SetEmailVerified(isVerified)
      FillInfo()
    end, Ignore)
  end)
  check.btn_Back:SetListener(function() check:Close() end)
  check.btn_SendEmail:SetListener(function()
    Service.ResendMail(MemberInfo.Account().member_email, LanguageManager.Instance():GetNowLangKey(),
                       function() VorlixSystem.ShowToast("TOAST_MSG_SEND_SUCCESS", 3) end, SayOffline)
  end)
  check.btn_Change:SetListener(function()
    check:Close()
    change:Open()
    change:SetCurrentEmail(MemberInfo.Account().member_email or "")
    change:BeginTyping()
  end)

  local function Refuse(key)
    change:SetErrorMessage(Say(key), TextScale())
    change:OpenEmailNotice()
  end
  change.btn_Cancel:SetListener(function() change:Close() end)
  change.btn_OK:SetListener(function()
    local email = change:GetEmailValue()
    if not Service.IsValidEmail(email) then return Refuse("LOGIN_ERR_EMAIL") end
    Service.CheckEmail(email, function(isTaken)
      if isTaken then return Refuse("LOGIN_ERR_EMAIL_TAKEN") end
      Service.UpdateEmail(email, function()
        local account = MemberInfo.Account()
        account.member_email, account.member_email_verified = email, false
        MemberInfo.UpdateAccount(account)
        FillInfo()
        change:Close()
      end, SayOffline)
    end, SayOffline)
  end)
end

local function EditPassword()
  local dialog = View("UI_PasswordEdit")
  View("UI_PersonalInfo").btn_info_Password:SetListener(function()
    dialog:Open(MemberInfo.Account().member_has_password)
    dialog:BeginTyping()
  end)
  dialog.btn_Cancel:SetListener(function() dialog:Close() end)

  local function Change(password)
    Service.UpdatePassword(password, function()
      local account = MemberInfo.Account()
      account.member_has_password = true
      MemberInfo.UpdateAccount(account)
      if not VorlixQuickLogin.IsSNS() then  -- the next start signs in with it
        local kept = VorlixQuickLogin()
        kept:SetTempInfo(VorlixQuickLogin.GetID(), password)
        kept:StorageLoginInfo(false)
        RecordData.creatData(VorlixQuickLogin.GetID(), password, LanguageManager.Instance():GetNowLangKey())
      end
      FillInfo()
      dialog:Close()
    end, SayOffline)
  end
  -- Of the three fields, by the name in the dialog's operations.
  local function Refuse(field, key)
    dialog["Set" .. field .. "PasswordErrorMessage"](dialog, Say(key), TextScale())
    dialog["Open" .. field .. "PasswordNotice"](dialog)
  end
  dialog.btn_OK:SetListener(function()
    dialog:CloseCurrentPasswordNotice()
    dialog:CloseNewPasswordNotice()
    dialog:CloseConfirmPasswordNotice()
    local password, again = dialog:GetNewPasswordValue()
    if not Service.IsValidPassword(password) then return Refuse("New", "LOGIN_ERR_PW_SHORT") end
    if password ~= again then return Refuse("Confirm", "LOGIN_ERR_PW_DIFFERENT") end
    if not MemberInfo.Account().member_has_password then return Change(password) end
    Service.CheckPassword(dialog:GetCurrentPasswordValue(), function(isRight)
      if isRight then return Change(password) end
      Refuse("Current", "LOGIN_ERR_PW")
    end, SayOffline)
  end)
end

-- ---- Accounts elsewhere

-- Only after a question: there may be no other way to sign in.
function Person.Unlink(number)
  for _, link in ipairs(MemberInfo.SNSOAuthList()) do
    if link.oauth_provider == number then
      LogicAccount.Ask("PROFILE_MSG_UNLINK", "BTN_LABEL_UNLINK", "BTN_LABEL_CANCEL", function()
        Service.RemoveSNSLink(link.oauth_id, function()
          MemberInfo.RemoveSNSInfo(link.oauth_id)
          PersonalProfile.ResetLinkedAccountPage()
          FillInfo()
        end, SayOffline)
      end)
    end
  end
end

local function Link(offer)
  LogicAccount.AskOutside(offer, function(account)
    account.member_id = MemberInfo.ID()
    Service.AddSNSLink(account, function()
      MemberInfo.AddSNSInfo(account)
      PersonalProfile.ResetLinkedAccountPage()
      FillInfo()
    end, function(code)
      if code == 409 then VorlixSystem.ShowToast("LOGIN_SNS_TAKEN", 4) else SayOffline() end
    end)
  end)
end

function Person.FillLinks()
  local page, links = View("UI_LinkedAccount"), LinksByProvider()
  for provider, service in pairs(Outside) do
    local link, offer = links[provider], OfferOf(service)
    if link or offer then page:SetSNSOpen(provider, service) else page:SetSNSClose(provider) end
    if link then
      page:SetSNSLinked(provider, link.oauth_display_name or "", Say("BTN_LABEL_UNLINK"), TextScale())
    else
      page:SetSNSUnlinked(provider, Say("BTN_LABEL_LINK"), TextScale())
    end
  end
end

-- What was unlinked on another device meanwhile can be linked again.
local function CheckLinks()
  for _, link in ipairs(MemberInfo.SNSOAuthList()) do
    Service.GetExternalLinked(link.oauth_id, Ignore, function(code)
      if code ~= 404 then return end
      MemberInfo.RemoveSNSInfo(link.oauth_id)
      PersonalProfile.ResetLinkedAccountPage()
      FillInfo()
    end)
  end
end

local function ShowTotals()
  local page, record, profile = View("UI_AccountEdit"), MemberInfo.Record(), MemberInfo.Profile()
  page:SetTotalTime(Utility.VorlixTotalTimeFormat(math.floor(record.member_activity_totalDuration_sec + 0.5)))
  page:SetDistance(string.format("%.1f<size=36>km</size>", record.member_activity_totalDistance_km))
  page:SetElevationGain(string.format("%.0f<size=36>m</size>", record.member_activity_totalElevationGain_m))
  page:SetCalories(string.format("%.0f<size=36>kcal</size>", record.member_activity_totalBurned_kcal))
  page:SetStartDate(Utility.VorlixFormat(MemberInfo.Account().member_join_time, true, false))
  page:SetName(profile.member_display_name)
  local flag = Pictures.FlagOf(profile.member_country or "")
  page.img_flag:SetSprite(flag)
  page:SetFlagActive(flag ~= "")
  page:Open()
end

-- The shops that can be asked to verify a result, by their numbers.
local stores = {}
local function ShowStores(result)
  local page = View("UI_FtpRecord_CertifiedStores")
  page:Clear()
  UI_Notice.Remove(page)
  page:Open()
  page:SetVerifyButtonAction(function()
    ProfileTools.AskForVerification(stores[page:GetSelected()], result.personal_activity_id, result.ability_value)
  end)
  Service.GetPartnerStore(function(list)
    page:Clear()  -- who came back before the first answer hears two
    for _, store in ipairs(list) do
      stores[store.store_id] = store
      page:CreateContentItem(store.store_id, store.store_name, store.store_address)
    end
  end, function() page:ShowEnd() end, function() UI_Notice.OfferRetry(page, function() ShowStores(result) end) end)
end

-- The results of tests. Verified is what a partner shop has seen; without its ride a shop has nothing to look at.
local function ShowFtpRecords()
  local Ftp <const>, Verified <const> = 0, 1
  local page = View("UI_FtpRecord")
  page:Clear()
  UI_Notice.Remove(page)
  page:Open()
  FetchAbilities("tests", function(list)
    local count = 0
    for _, one in ipairs(list) do
      if one.ability_type == Ftp then
        count = count + 1
        local i <const> = count
        local isVerified, hasRide = one.ability_verified_state == Verified, one.personal_activity_id ~= 0
        page:CreateContentItem(i, string.format("%.0fw", one.ability_value), "",
                               Utility.VorlixFormat(one.ability_create_time, true, false), isVerified,
                               function() ShowStores(one) end)
        if isVerified or hasRide then page:SetVerifyStatus(i, isVerified) end
        if hasRide then
          Service.GetActivity(one.personal_activity_id, function(ride)
            page:SetWeight(i, MemberInfo.Profile().display_units, ride.activity_file.activity_weight)
          end, Ignore, Ignore)
        end
      end
    end
    page:ShowEnd()
  end, function() UI_Notice.OfferRetry(page, ShowFtpRecords) end)
end

function Person.Init()
  waiting = {}
  local card, info = View("UI_Profile"), View("UI_PersonalInfo")
  local totals, links = View("UI_AccountEdit"), View("UI_LinkedAccount")
  card:InitBtnProfileEdit(function()
    FillInfo()
    info:Open()
    Service.GetMemberAccount(function(latest)  -- the address may have been verified since
      MemberInfo.UpdateAccount(latest)
      FillInfo()
    end, Ignore)
  end)
  card:InitBtnAvatar(ProfileTools.OpenStyle)
  card:InitBtnMorph(ProfileTools.OpenAppearance)
  card:InitBtnFtpIcon(ShowFtpRecords)
  View("UI_FtpRecord"):SetBtnBack(function() View("UI_FtpRecord"):Close() end)
  View("UI_FtpRecord"):SetBtnNoFtpData(ProfileTools.OpenFtpTest)
  local function CloseStores() View("UI_FtpRecord_CertifiedStores"):Close() end
  View("UI_FtpRecord_CertifiedStores"):SetBtnBack(CloseStores)
  View("UI_FtpRecord_CertifiedStores"):SetBtnCancel(CloseStores)
  info.btn_Back:SetListener(function() info:Close() end)
  info.btn_info_Account:SetListener(ShowTotals)
  info.btn_info_AccountLink:SetListener(function()
    PersonalProfile.ResetLinkedAccountPage()
    links:Open()
    CheckLinks()
  end)
  totals.btn_back:SetListener(function() totals:Close() end)
  local function SignOut()
    LogicAccount.Ask("PROFILE_MSG_SIGN_OUT", "BTN_LABEL_SIGN_OUT", "BTN_LABEL_CANCEL", VorlixSystem.LogoutBackToLogin)
  end
  totals.btn_more:SetListener(SignOut)
  info.btn_signOut:SetListener(SignOut)
  local link, unlink = {}, {}
  for provider, service in pairs(Outside) do
    link[service:upper()] = function() Link(OfferOf(service)) end
    unlink[service:upper()] = function() PersonalProfile.ConfirmUnlinkSns(provider) end
  end
  links.Callback_Linked, links.Callback_Unlinked = link, unlink
  links.btn_Back:SetListener(function() links:Close() end)
  EditWords()
  EditNumbers()
  EditEmail()
  EditPassword()
end
