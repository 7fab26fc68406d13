-- Starts that go wrong, one after the other. Each has a way on, and what's already there isn't fetched again.
local Popup <const> = "UI_Popup/WindowPopup"
local Resources <const> = "app/System/Resource/"

local function answer(part)
  wait_for(Popup, 40)
  wait_until(function() return not visible("UI_LightLoading") end, 10)
  run_for(0.3)
  local said = text(Popup .. "/Message"):gsub("\u{A0}", " ")
  check(said:find(part, 1, true), "the popup says \"" .. said .. "\", not \"…" .. part .. "…\"")
  check(click(Popup .. "/ButtonRoot/Button0"), "the popup's button can be reached")
end
local function downloads()
  local count = 0
  for request, times in pairs(service()) do
    if request:find("^GET /files/app/.*bundle$") then count = count + times end
  end
  return count
end
local function forget_version()
  local settings = read("app/settings.json"):gsub('"resVersion":"[^"]*",?', "")
  put("app/settings.json", settings)
end

-- The list of files can't be had, then one of them.
service{path = "/files/app/record.json", code = 500, times = 1}
answer("see what's new")
service{path = "/files/app/ui_page_signin", code = 500}
wait_for("Page_Update/Page_Fault/Btn_Retry", 60)
picture("interrupted.png")
local before = downloads()
service{reset = true}
click("Page_Update/Page_Fault/Btn_Retry")
wait_for("Page_SignIn", 60)
check(downloads() == 1, "only what was missing is fetched, not " .. downloads())

-- One file has changed.
service{reset = true}
forget_version()
put(Resources .. "ui_page_signin.vorlixbundle", "an old one")
restart()
wait_for("Page_SignIn", 60)
check(downloads() == 1, "one changed file is one download, not " .. downloads())

-- The service can't be reached, is slow, is closed, or wants a newer app.
expect_error("/version/")
service{path = "/version", absent = true, times = 1}
restart()
picture("no network.png")
wait_for(Popup, 20)
key("Escape")
key("Escape")
answer("Quit Vorlix?")
answer("connection is shaky")
wait_for("Page_SignIn", 20)
service{path = "/version", code = 408, times = 1}
restart()
answer("connection is shaky")
wait_for("Page_SignIn", 20)
service{path = "/version", code = 404, data = "2025-06-11T10:30:00Z", times = 1}
restart()
answer("back at 2025/06/11")
wait_for("Page_SignIn", 20)
service{path = "/version", code = 426, data = {version_lastest = "2.0.0"}}
restart()
wait_for(Popup, 20)
run_for(0.3)
picture("outdated.png")
service{reset = true}
restart()

local function sign_in(name)
  wait_for("Page_SignIn", 20)
  write("Page_SignIn/Input_Acc", name)
  write("Page_SignIn/Input_Pw", "ride1234")
  click("Page_SignIn/Btn_SignIn")
  wait_for("Page_SelectServer", 10)
  click("Page_SelectServer/Btn_Ready")
end

-- The account is taken over while the lobby is being opened.
sign_in("rider")
service{path = "/member/profile", code = 401, times = 1}
call("VorlixSystem", "UpdateCoin")
answer("signed in elsewhere")
wait_for("Page_SignIn", 20)
run_for(3)
check(not visible("UI_Menu"), "the lobby is closed")

-- The lobby can't be opened. A new start mends it.
expect_error("scene_lobby")
put(Resources .. "scene_lobby.vorlixbundle", "broken")
sign_in("rider")
answer("connection is shaky")
wait_for("UI_Menu", 40)
