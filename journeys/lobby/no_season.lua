-- Between two seasons of kilometres the page says when the next one begins.
enter_lobby()
service{path = "/mileage", body = [[{"response_code":200,"response_data":{"season_id":24306,
  "start_date":"2025-07-01 00:00:00.0000","end_date":"2025-08-01 00:00:00.0000","member_role_id":"Premium",
  "total_distance_km":0,"reward_status":[]}}]]}
local function open()
  click("UI_FunBtn/BtnMige")
  wait_for("UI_NoMileage", 10)
  run_for(0.5)
end
open()
check(text("UI_NoMileage/text_start"):find("2025/07/01"), "it says when: " .. text("UI_NoMileage/text_start"))
picture_everywhere("no season", function()
  click("UI_NoMileage/TopRight/Btn_Close")
  open()
end)
click("UI_NoMileage/TopRight/Btn_Close")
run_for(0.5)
check(visible("UI_Menu") and not visible("UI_NoMileage"), "back home")
service{reset = true}
