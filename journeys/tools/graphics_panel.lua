-- tool: panels route_lagoon
-- What each switch of the panel does to a ride's picture.
local buttons <const> = "VorlixInputDebug/Canvas/Scroll View/Viewport/Content/"

local function press(name, file)
  click(buttons .. name)
  run_for(0.3)
  picture(file)
end

wait_for("VorlixInputDebug/Canvas/btn_Create", 20)
wait_until(function() return call("Player", "IsReady") end, 60)
click("VorlixInputDebug/Canvas/btn_Create")
run_for(1)
picture("0_as_it_is.png")
press("Post Process", "1_plain.png")
press("Post Process", "2_again.png")
press("ColorGrading", "3_without_grading.png")
press("Fog", "4_without_fog.png")
scroll("VorlixInputDebug/Canvas/Scroll View", -20)
run_for(1)
press("ShadowAll", "5_without_shadows.png")
check(text(buttons .. "ShadowAll/Text") == "Shadow: Disable", "the button tells what holds now")
scroll("VorlixInputDebug/Canvas/Scroll View", 20)
run_for(1)
press("23PM", "6_at_night.png")
check(text("VorlixInputDebug/Canvas/timeText") == "Gaia Hour: 23", "the hour")
