-- Signing in, from the first page to the lobby: which page shows when, and what is asked of the service. The app and the
-- buttons call the functions below; the other files hold a topic each.
LogicLogin = {}

function LogicLogin.OpenSignInPage() SignIn.Open() end

-- A member who was here before doesn't type anything.
function LogicLogin.CheckQuickLogin()
  if VorlixQuickLogin.IsStorageID() then Session.Resume() end
end

function LogicLogin.ClearQuickLoginData() VorlixQuickLogin.ClearData() end

-- What was typed, and why it didn't lead anywhere.
function LogicLogin.ClearSigninAcc() SignIn.Clear() end
function LogicLogin.ShowSigninErr() SignIn.ShowError() end

-- The member is known: which server, and into the lobby.
function LogicLogin.OpenSelectServerPage() Servers.Open() end
function LogicLogin.SetSignInFinish() Session.Enter() end

-- From the lobby: the member changes their look.
function LogicLogin.OpenProfileAvatarPage()
  local function Leave()
    VorlixSystem.BackToLobby()
    LogicAccount.Exit()
  end
  Avatar.Open(Leave, Leave)
end
