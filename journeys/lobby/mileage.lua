-- A gift is earned once, whatever gets lost on the way.
enter_lobby()
local function open()
  click("UI_FunBtn/BtnMige")
  wait_for("UI_Mileage", 10)
  run_for(1)
end
open()
picture_everywhere("gifts", function() click("UI_Mileage/Btn_refresh") run_for(0.3) end)

-- What's still ahead says what it asks for.
click("UI_Mileage/Scroll View/Viewport/Content/Day_5/Standard/60")
run_for(0.5)
picture("ahead.png")
check(text("UI_Signal/Window/Message"):find("350 km"), "it says how far: " .. text("UI_Signal/Window/Message"))
run_for(4)
local before = call("MemberInfo", "Profile").member_coin

-- The service gives it, but its answer gets lost.
service{path = "/mileage", method = "PUT", body = "lost", times = 1}
expect_error("PUT Response Result NULL")
click("UI_Mileage/TopRight/Btn_Claim")
run_for(4)
picture("after.png")
check(not visible("UI_Mileage/TopRight/Btn_Claim"), "there's nothing more to claim")
if visible("UI_Mileage/ClaimAllUI") then click("UI_Mileage/ClaimAllUI/Button_Close") end
run_for(0.5)
click("UI_Mileage/TopRight/Btn_Close")
wait_for("UI_Menu", 10)
run_for(1)
local after = call("MemberInfo", "Profile").member_coin
check(after > before, "the coins are there: " .. before .. " " .. after)
picture("home.png")
restart()
wait_for("UI_Menu", 60)
open()
check(not visible("UI_Mileage/TopRight/Btn_Claim"), "nor on the next day")
check(call("MemberInfo", "Profile").member_coin == after, "nothing was given twice")

-- Thirty metres before a level nobody reads that it's reached.
service{path = "/mileage", method = "GET", body = [[{"response_code":200,"response_data":{"season_id":24306,
  "start_date":"2025-06-01 00:00:00.0000","end_date":"2025-07-01 00:00:00.0000","member_role_id":"Premium",
  "total_distance_km":9.97,"reward_status":[{"level_id":1,"target_level":1,"target_distance":10,"reward_id":11,
  "reward_role":0,"reward_type":"Coin","reward_value":20,"status":"Pending"}]}}]]}
click("UI_Mileage/Btn_refresh")
settle()
check(text("UI_Mileage/LeftPanel/Target_Text"):find("^9.9<"), "not yet: " .. text("UI_Mileage/LeftPanel/Target_Text"))
click("UI_Mileage/Scroll View/Viewport/Content/Day_0/Standard/20")
run_for(0.5)
check(text("UI_Signal/Window/Message"):find("0.1 km"), "there's a little to go: " .. text("UI_Signal/Window/Message"))
