-- More gifts at once than a page holds: a swipe leads to the rest.
enter_lobby()
local gifts = {}
for level = 1, 8 do
  gifts[level] = ('{"level_id":%d,"target_level":%d,"target_distance":%d,"reward_id":%d,"reward_role":0,' ..
    '"reward_type":"Coin","reward_value":%d,"status":"Pending"}'):format(level, level, level * 5, level, level * 10)
end
service{path = "/mileage", method = "GET", body = ([[{"response_code":200,"response_data":{"season_id":24306,
  "start_date":"2025-06-01 00:00:00.0000","end_date":"2025-07-01 00:00:00.0000","member_role_id":"Premium",
  "total_distance_km":90,"reward_status":[%s]}}]]):format(table.concat(gifts, ","))}
click("UI_FunBtn/BtnMige")
wait_for("UI_Mileage", 10)
settle()
click("UI_Mileage/TopRight/Btn_Claim")
wait_for("ClaimAllUI", 5)
run_for(1)
picture("first page.png")
drag("ClaimAllUI/Scroll View", -500, 0)
run_for(1)
picture("second page.png")
check(visible("ClaimAllUI/Scroll View/PageInfo/btn_leftPage"), "there's a way back")
click("ClaimAllUI/Button_Close")
run_for(0.3)
check(not visible("ClaimAllUI") and not visible("UI_Mileage/ParticleCamera"), "closed, and the paper has gone")
service{reset = true}
