-- The member's mail: fetched a page at a time, and marked as read once it's opened.
MailBox = {}

local Address <const> = "https?://[^%s<>\"]+"
local Icons = {Reward = {"icon_gift", "warning"}, GroupRide = {"icon_friends", "accent"}}

local function Say(key) return LanguageManager.Instance():GetValue(key) end
local function TextScale() return LanguageManager.Instance():GetNowTextScale() end

-- A mail has its texts in several languages; one that lacks the rider's is shown in English, else in any.
local function InLanguage(texts)
  local own = texts[LanguageManager.Instance():GetNowLangKey()] or texts["en-US"]
  return own or select(2, next(texts)) or ""
end

-- Places in the app that a mail tells of: "vorlix://groupride/12/Challenge". Rewards lead to where they're seen.
local Ride <const> = "%s*vorlix://groupride/(%d+)/(%a+)"

local function ShowWays(page, mail, body)
  local ride, mode = body:match(Ride)
  local address = body:match(Address)
  if ride then
    page:SetBtnLeft(function() MailTools.OpenGroupRide(tonumber(ride), mode) end, Say("MAIL_LABEL_RIDE"), TextScale())
  elseif address then
    page:SetBtnLeft(function() MailTools.OpenLink(address) end, Say("MAIL_LABEL_OPEN"), TextScale())
  elseif mail.Type == "Reward" then
    page:SetBtnLeft(MailTools.OpenBadges, Say("MAIL_LABEL_BADGES"), TextScale())
    page:SetBtnRight(MailTools.OpenWardrobe, Say("BTN_LABEL_STYLE"), TextScale())
  end
  return (body:gsub(Ride, ""):gsub(Address, ""))
end

local chosen

local function Choose(page, row, mail)
  if chosen then chosen:SetUnselected() end
  chosen = row
  row:SetSelected()
  row:SetReaded()
  MailTools.MarkRead(mail.ID)
  local body = InLanguage(mail.Body)
  page:ClearContent()
  page:CloseMailImage()
  page:CloseButton()
  page:SetTopic(InLanguage(mail.Topic), TextScale())
  page:SetDate(Utility.VorlixFormat(mail.SentDateTime, true, false))
  page:SetBody(ShowWays(page, mail, body), TextScale())
  page:SetContentTop()
  if mail.ImgURl and mail.ImgURl ~= "" then
    MailTools.GetPicture(mail.ImgURl, owned(page, function(picture)
      if picture ~= "" and chosen == row then page:SetMailImage(picture) end
    end))
  end
end

local function AddRow(page, mail)
  local row = page:AddMail(mail.SentDateTime)
  local icon = Icons[mail.Type] or {"icon_info", "muted"}
  row:SetType(icon[1], icon[2])
  row:SetTopic(InLanguage(mail.Topic), TextScale())
  row:SetDate(Utility.VorlixFormat(mail.SentDateTime, true, false))
  if MailTools.IsRead(mail.ID) then row:SetReaded() end
  row:SetUnselected()
  row.btn_Mail:SetListener(function() Choose(page, row, mail) end)
  return row
end

local function Fetch(page, isFirst, mails, andThen)
  page:OpenLoading()
  VorlixDomain.GetMails(isFirst, owned(page, function(list)
    page:CloseLoading()
    for i, mail in ipairs(list) do
      if not mails.known[mail.ID] then  -- new mail moves the others on, so that the last one comes again
        local row = AddRow(page, mail)
        mails[#mails + 1], mails.known[mail.ID] = mail, true
        if isFirst and i == 1 then Choose(page, row, mail) end
      end
    end
    if andThen then andThen() end
  end), owned(page, function()
    page:CloseLoading()
    page:SetOver()
    mails.areAll = true
    if isFirst then UI_Notice.Say(page.Scroll_MailContent, "MAIL_MSG_NONE") end
  end), owned(page, function()
    page:CloseLoading()
    if not isFirst then return VorlixSystem.ShowToast("ALERT_MSG_INTERNET_UNSTABLE", 3) end
    UI_Notice.OfferRetry(page.Scroll_MailContent, function() Fetch(page, true, mails) end)
  end))
end

-- Older ones too, to which the list hasn't come yet: else the lobby goes on telling of new mail.
local function ReadAll(page, mails)
  for _, mail in ipairs(mails) do MailTools.MarkRead(mail.ID) end
  page:SetAllReaded()
  if #mails > 0 and not mails.areAll then Fetch(page, false, mails, function() ReadAll(page, mails) end) end
end

function MailBox.MailBoxInit()
  local page, mails = MailTools.GetPage(), {known = {}}
  chosen = nil
  page.OnOpenMailBox = function() Fetch(page, true, mails) end
  page.OnScrollToBottom = function() Fetch(page, false, mails) end
  page:InitBtnHomeEvent(function() page:Close() end)
  page:InitBtnAllReadEvent(function() ReadAll(page, mails) end)
end
