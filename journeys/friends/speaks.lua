-- Mei comes to the line and says one note for as long as she's asked to.
local function is_told(word)
  return function()
    run_for(0.5)
    for _, file in ipairs(files("")) do if file == word then return true end end
  end
end
put_tone("app/tone.raw", 600, 9000)
enter_lobby("mei")
pair_trainer()
check(fetch_route("route_harbour").outcome == "done", "the route is here")
join_group_ride("Talking heads")
watch(false)
run_for(70)
watch(true)
start_group_ride()
sound{microphone = "tone.raw", speaker = "heard.raw"}
wait_until(is_told("speak"), 300)
click("UI_VoiceChat/Btn_VoiceChat")
run_for(1)
picture("headphones.png")
watch(false)
wait_until(is_told("hush"), 300)
click("UI_VoiceChat/Btn_VoiceChat")
wait_until(is_told("go"), 300)
