-- What all files of this library use.
function Say(key) return LanguageManager.Instance():GetValue(key) end

function TextScale() return LanguageManager.Instance():GetNowTextScale() end

function View(name) return ProfileTools.GetPage():GetView(name) end

function SayOffline() VorlixSystem.ShowToast("ALERT_MSG_INTERNET_UNSTABLE", 3) end

-- For what was only asked to show more.
function Ignore() end
