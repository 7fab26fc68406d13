-- Along a route without a ride: at a kilometre and an hour, with all the land there.
function tour(route, kilometre, hour)
  check(fetch_route(route).outcome == "done", route .. " is here")
  call("RouteTour", "Begin", route)
  call("RouteTour", "GoTo", kilometre)
  call("RouteTour", "SetHour", hour)
  for _ = 1, 60 do
    if call("RouteTour", "IsReady") then break end
    run_for(0.5)
  end
  check(call("RouteTour", "IsReady"), "the land stands")
  run_for(4)
end
