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

-- A first start without the promised route; the list of files can't be had, then one of them.
service{path = "/routes", code = 500}
service{path = "/files/app/record.json", code = 500, times = 1}
answer("look for updates")
service{path = "/files/app/ui_page_signin", code = 500}
wait_for("Page_Update/Page_Fault/Btn_Retry", 60)
picture("interrupted.png")
local before = downloads()
service{reset = true}
service{path = "/routes", code = 500}
click("Page_Update/Page_Fault/Btn_Retry")
wait_for("Page_SignIn", 60)
check(downloads() == 1, "only what was missing is fetched, not " .. downloads())
local function route_files() return #files("app/RouteV3") end
check(route_files() == 0, "there's no route yet")

-- One file has changed.
service{reset = true}
forget_version()
put(Resources .. "ui_page_signin.vorlixbundle", "an old one")
service{path = "/files/routes", speed = 2000000}
restart()
wait_for("Page_SignIn", 60)
check(downloads() == 1, "one changed file is one download, not " .. downloads())
wait_for("HotFixPage", 10)  -- the route comes now, and the rider sees it
picture("a route comes.png")
wait_until(function() return route_files() > 5 end, 60)
wait_until(function() return not visible("HotFixPage") end, 60)

-- A file was damaged after its download: the app says so and fetches it again.
for _, error in ipairs{"can't be used", "不存在", "resources: "} do expect_error(error) end
for _, file in ipairs{"ui_page_signin", "language_languages_basic", "config_langpicker", "dll_logiclogin"} do
  put(Resources .. file .. ".vorlixbundle", file == "language_languages_basic" and "" or "broken")
  restart()
  answer("damaged")
  wait_for("Page_SignIn", 60)
end

-- One that isn't needed before the lobby comes again all the same, at the start that finds it damaged.
put(Resources .. "dll_store.vorlixbundle", "broken")
restart()
wait_until(function() return read(Resources .. "dll_store.vorlixbundle") ~= "broken" end, 60)
wait_for("Page_SignIn", 60)

-- The page of a public network isn't taken for the service's word.
expect_error("no JSON")
service{path = "/version", body = "<html>Welcome! Accept our rules.</html>", times = 1}
restart()
answer("connection failed")
wait_for("Page_SignIn", 20)

-- Before anybody has signed in, a refusal is a failure like any other.
service{path = "/version", code = 401, times = 1}
restart()
answer("connection failed")
wait_for("Page_SignIn", 20)

-- The service can't be reached, is slow, is closed, or wants a newer app.
expect_error("/version/")
service{path = "/version", absent = true, times = 1}
restart()
wait_for(Popup, 20)
run_for(0.3)
picture("no network.png")
key("Escape")
answer("Quit Vorlix?")
answer("connection failed")
wait_for("Page_SignIn", 20)
service{path = "/version", code = 408, times = 1}
restart()
answer("connection failed")
wait_for("Page_SignIn", 20)
service{path = "/version", code = 404, data = "2025-06-11T10:30:00Z", times = 1}
restart()
answer("back at 2025/06/11")
answer("back at 2025/06/11")  -- until somebody closes the app
key("Escape")
answer("Quit Vorlix?")
answer("back at 2025/06/11")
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

-- The service no longer talks to this version, and says so while the rider signs in.
service{path = "/login", code = 426, data = {version_lastest = "2.0.0"}, times = 1}
wait_for("Page_SignIn", 20)
write("Page_SignIn/Input_Acc", "rider")
write("Page_SignIn/Input_Pw", "ride1234")
click("Page_SignIn/Btn_SignIn")
answer("2.0.0")
restart()

-- The account is taken over while the lobby is being opened.
sign_in("rider")
service{path = "/member/profile", code = 401, times = 1}
call("VorlixSystem", "UpdateCoin")
answer("signed in elsewhere")
wait_for("Page_SignIn", 20)
run_for(3)
check(not visible("UI_Menu"), "the lobby is closed")

-- The lobby can't be opened. A new start mends it.

put(Resources .. "scene_lobby.vorlixbundle", "broken")
sign_in("rider")
answer("damaged")
wait_for("UI_Menu", 40)
