-- Small things that all pages need.

function Say(key) return LanguageManager.Instance():GetValue(key) end

function TextScale() return LanguageManager.Instance():GetNowTextScale() end

function Trim(text) return (text:match("^%s*(.-)%s*$")) end

-- Puts values into a text: Fill("Hello [NAME]", {NAME = "Ann"}).
function Fill(text, values)
  return (text:gsub("%[([%u_]+)%]", values))
end

-- One page at a time stands in the frame.
function OpenPage(name)
  LogicAccount.ClearPages()
  return LogicAccount.MakePage(name)
end

-- Why the service refused: the order of its own list.
Reason = {
  NotFound = 1, ServerError = 2, EncryptPasswordFail = 4, LoginConflict = 5, RegisterConflict = 6, GetLoginDataFail = 10
}

-- What the rider reads when the service can't be reached or answers nonsense.
function SayOffline() VorlixSystem.ShowMessage("ALERT_MSG_INTERNET_UNSTABLE", "BTN_LABEL_OK") end

-- A request that takes a moment: nothing can be pressed until its answer is here.
function Busy() VorlixSystem.OpenLightLoading(Say("LOGIN_MSG_BUSY")) end
function Free() VorlixSystem.CloseLightLoading() end
