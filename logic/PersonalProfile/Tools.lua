-- What all files of this library use.
function Say(key) return LanguageManager.Instance():GetValue(key) end

function TextScale() return LanguageManager.Instance():GetNowTextScale() end

-- One of the profile's pages and dialogs.
function View(name) return ProfileTools.GetPage()[name] end

-- The day that a text of the service begins with, or none for what never was.
function DayOf(text)
  local day = (text or ""):match("^%d%d%d%d%-%d%d%-%d%d")
  return day and day > "0001-01-01" and day or nil
end

function SayOffline() VorlixSystem.ShowToast("ALERT_MSG_INTERNET_UNSTABLE", 3) end

-- For what was only asked to show more.
function Ignore() end

-- The operations of `VorlixDomain`. What they answer is heard only while the profile is open.
Service = setmetatable({}, {__index = function(_, name)
  return function(...)
    local page, given = ProfileTools.GetPage(), table.pack(...)
    for i = 1, given.n do
      if type(given[i]) == "function" then given[i] = owned(page, given[i]) end
    end
    return VorlixDomain[name](table.unpack(given, 1, given.n))
  end
end})
