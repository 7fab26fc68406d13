-- What one says on the road comes out at the other, also after the network was gone for a while, and nothing while the
-- microphone is muted.
enter_lobby()
pair_trainer()
check(fetch_route("route_harbour").outcome == "done", "the route is here")
plan_group_ride{title = "Talking heads", route = "Lantern Harbour", meets = 1, starts = 8}
friend("speaks")
watch(false)
run_for(70)
watch(true)
start_group_ride()
wait_until(function() return #riders() == 2 end, 200)
sound{speaker = "heard.raw"}
watch(false)
run_for(3)
local before = tone(600)
check(before < 300, "she's muted: " .. before)
put("speaks/speak", "")
wait_until(function() run_for(0.5) return tone(600) > 3000 end, 60)
run_for(200)
service{path = "/rooms", absent = true}
run_for(15)
check(tone(600) < 300, "nobody is heard without a network")
service{reset = true}
wait_until(function() run_for(0.5) return tone(600) > 3000 end, 30)
watch(true)
run_for(1)
picture("speaks.png")
watch(false)
put("speaks/hush", "")
wait_until(function() run_for(0.5) return tone(600) < 300 end, 30)
put("speaks/go", "")
await_friend("speaks", 60)
