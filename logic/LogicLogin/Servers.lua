-- The nearest server is chosen by itself; the member may take another one.
Servers = {}

local function NameOf(server)
  return server.server_name[LanguageManager.Instance():GetNowLangKey()] or server.server_display_name
end

local function ShowServer(page)
  local server = VorlixDomain.GetCurrentServer()
  if server then page:SetServerBtn(NameOf(server), server.Ping) else page:SetServerBtn(Say("LOGIN_MSG_NO_SERVER")) end
end

local function OpenList(page)
  local window, current = LogicAccount.MakePage("Page_ServerList"), VorlixDomain.GetCurrentServer()
  local open = {}
  for _, server in ipairs(VorlixDomain.GetServerList()) do
    if server.server_status == 1 then open[#open + 1] = server end
  end
  table.sort(open, function(a, b) return a.Ping < b.Ping end)
  window:CloseAllItem()
  for i, server in ipairs(open) do
    local isCurrent = current and current.server_id == server.server_id
    window:SetServersTitle(i - 1, NameOf(server), server.server_id, isCurrent, server.Ping, function(id)
      VorlixDomain.SetServerLocation(id)
      ShowServer(page)
      window:Destroy()
    end)
  end
  window:CloseBottomLine(#open - 1)
  window:InitBtnBG(function() window:Destroy() end)
end

function Servers.Open()
  local page, profile = OpenPage("Page_SelectServer"), MemberInfo.Profile()
  page:Init()
  page:SetVersionText(LogicAccount.GetVersion())
  page:SetHelloText(Fill(Say("SERVER_HELLO"), {NAME = profile.member_display_name}), TextScale())
  page:SetCharPosition(profile.avatar_gender)
  AvatarPreview.Show(page:GetCharTran(), profile.avatar_race, profile.avatar_gender, profile.avatar_morph,
                     MemberInfo.Appearance(), function(picture) page:SetAvatarTexture(picture) end)
  ShowServer(page)
  page:InitBtnServer(function() OpenList(page) end)
  page:InitBtnReady(function()
    local server = VorlixDomain.GetCurrentServer()
    if server then
      VorlixDomain.AddServerHealth(ServerHealth{
        member_id = MemberInfo.ID(), server_id = server.server_id, ping_ms = server.Ping,
        ping_group = tostring(VorlixDomain.GetPingLevel(server.Ping)),
      }, function() end, function() end)
    end
    LogicLogin.SetSignInFinish()
  end)
  page:InitBtnBack(Session.End)
end
