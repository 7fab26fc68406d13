-- Signing in, from the first page to the lobby: which page shows when, and what is asked of the service. The app calls
-- the four functions below; the other files hold a topic each.
LogicLogin = {}

function LogicLogin.OpenSignInPage() SignIn.Open() end

-- A member who was here before doesn't type anything.
function LogicLogin.CheckQuickLogin()
  if VorlixQuickLogin.IsStorageID() then Session.Resume() end
end

function LogicLogin.ClearQuickLoginData() VorlixQuickLogin.ClearData() end

-- From the lobby: the member changes their look.
function LogicLogin.OpenProfileAvatarPage()
  local function Leave()
    VorlixSystem.BackToLobby()
    LogicAccount.Exit()
  end
  Avatar.Open(Leave, Leave)
end
