-- The app ended in the middle of a ride. It's offered for an hour, and given up only after a second question.
local Popup <const> = "UI_Popup/WindowPopup"
local function press(button, part)
  wait_for(Popup, 20)
  wait_until(function() return not visible("UI_LightLoading") end, 10)
  run_for(0.3)
  local said = text(Popup .. "/Message")
  check(said:find(part, 1, true), "the popup says \"" .. said .. "\", not \"…" .. part .. "…\"")
  check(click(Popup .. "/ButtonRoot/Button" .. button), "its button can be reached")
end
local rider
local function leave_ride(last_time)
  local ride = '{\\"Last Time\\":\\"' .. last_time .. '\\",\\"Ride ID\\":\\"7\\",\\"Control Type\\":2,\\"Route\\":\\"route_lagoon\\"}'
  local settings = read("app/settings.json"):gsub('"TempLastRideInfo[^}]*}",', "")
  put("app/settings.json", (settings:gsub("^{", function() return '{"TempLastRideInfo_' .. rider .. '":"' .. ride .. '",' end)))
  kill()
end

enter_lobby()
rider = call("MemberInfo", "ID")
run_for(1)

-- Thought better of it: the question comes back.
leave_ride("2025-06-11T07:30:00Z")
press(0, "Go on where you stopped?")
press(0, "End it here?")
press(0, "Go on where you stopped?")
press(1, "End it here?")
wait_for("UI_Menu", 20)
check(not read("app/settings.json"):find("TempLastRideInfo"), "it's forgotten")

-- More than an hour ago: nobody is asked.
leave_ride("2025-06-11T06:30:00Z")
wait_for("UI_Menu", 20)
check(not visible(Popup), "an old ride isn't offered")

-- Perhaps the computer had too much to draw: the ride goes on by day and at the lowest quality, and so do later ones.
put("app/settings.json", (read("app/settings.json"):gsub("^{", '{"Vorlix2_Qulity_Level":2,')))
kill()
wait_for("UI_Menu", 20)
device{power = 200, cadence = 90}
pair_trainer()
check(fetch_route("route_lagoon").outcome == "done", "the route is here")
ride_at_once("route_lagoon")
run_for(5)
kill()
press(1, "Go on where you stopped?")
run_for(0.5)
picture("goes_on.png")
check(visible("UI_Signal") and text("UI_Signal/Window/Message"):find("quality is low"), "he reads why")
wait_until(function() return now().IsRecording end, 60)
local settings = read("app/settings.json")
check(settings:find('"Vorlix2_Qulity_Level":0', 1, true) and settings:find('"SettingLightValue":1', 1, true), "it's kept")

-- The disk is full, and the app dies: the settings know of half the ride, the recording of all. Nothing of it counts twice
-- or is left out. When it ends, the settings still speak of it, but it's saved.
device{power = 200, cadence = 90}
run_for(30)
put("app/settings.json.new/full", "There's no room for the settings.")
expect_error("settings", true)
run_for(30)
local before = now()
kill()
press(1, "Go on where you stopped?")
wait_until(function() return now().IsRecording end, 60)
run_for(10)
check(math.abs(now().RecordSeconds - before.RecordSeconds - 10) < 2, "the clock goes on: " .. now().RecordSeconds)

-- The line is watched on such a ride too, and Escape puts its window away.
service{path = "/ping/check", absent = true}
click("UI_FunBtn/BtnNetwork")
wait_for("UI_NetState/Window/State/Alert", 5)
service{reset = true}
wait_until(function() return not visible("UI_NetState/Window/State/Alert") end, 15)
key("Escape")
run_for(0.5)
check(not visible("UI_NetState") and not visible(Popup), "the road is seen again")
local ridden = now().RecordSeconds
end_ride()
check(math.abs(saved_ride().activity_duration_sec - ridden) < 2, "every second counts")
check(read("app/settings.json"):find("TempLastRideInfo"), "its end couldn't be noted")
kill()
wait_for("UI_Menu", 20)
check(not visible(Popup), "a saved ride isn't offered")
