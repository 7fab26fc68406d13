-- A lap is the rider's best time here. Before the next ride he wants to beat it, and the coach says how.
enter_lobby()
device{power = 200, cadence = 90}
pair_trainer()
local function start(with)
  start_ride("FreeRide", "route_lagoon", with)
  if with.HasWarmUp then
    wait_for("UI_LoadingWarmup/Btn_StartToRide", 120)
    click("WarmupUI/PrGroup/BreakPr")
    run_for(0.5)
    picture("warm-up.png")
    click("UI_LoadingWarmup/Btn_StartToRide")
  end
  wait_until(function()
    local isThere, frame = pcall(call, "Ride", "GetFrame")  -- the road is being built
    return isThere and frame.IsRecording
  end, 120)
end

start{HasWarmUp = false}
watch(false)
run_for(700)
watch(true)
click("UI_FunBtn/BtnExit")
answer(1)
wait_for("UI_RiderResult", 60)
wait_until(function() return not visible("UI_LightLoading") end, 60)
run_for(1)
click("UI_RiderResult/BtnClose")
wait_for("UI_Menu", 20)

start{HasWarmUp = true}
run_for(20)
picture("coached.png")
check(text("UI_SegmentRecord/AiScroll/PrBar/Msg"):find("00:09:%d%d"), "a tenth less than before")
local watts = tonumber(text("UI_SegmentRecord/AiScroll/Viewport/Content/ItemBase/Group/Power"):match("^%d+"))
check(watts > 220 and watts < 400, "he has to push harder than 200 W: " .. watts)
