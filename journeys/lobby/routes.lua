-- Routes come, are cut off on the way, come broken, and go.
local Orchard <const> = "route_orchard"
local function on_disk(route)
  local count = 0
  for _, file in ipairs(files("app/RouteV3/" .. route)) do
    if file:find("bundle$") then count = count + 1 end
  end
  return count
end

-- A new rider has a route at hand.
wait_for("Page_SignIn", 60)
check(on_disk("route_lagoon") > 10, "the default route is there")
check(on_disk(Orchard) == 0, "others are fetched when they're wanted")

-- Half of it, and the rest another time.
service{path = "/files/routes/route_orchard", speed = 1000000}  -- or it's all here at once
local first = fetch_route(Orchard, 0.5)
service{reset = true}
check(first.outcome == "stopped", "it was cut off: " .. first.outcome)
local half = on_disk(Orchard)
check(half > 0 and half < first.files, "whole files stay")
restart()
wait_for("Page_SignIn", 60)
local second = fetch_route(Orchard)
check(second.outcome == "done", "it goes on: " .. second.outcome)
check(second.files == first.files - half, "with what was missing, " .. second.files .. " files")
check(fetch_route(Orchard).files == 0, "nothing is left to fetch")

-- A file that arrives broken isn't taken.
remove_route(Orchard)
check(on_disk(Orchard) == 0, "it's gone")
service{path = "/files/routes/route_orchard/terrain", body = "not what it should be"}
check(fetch_route(Orchard).outcome == "failed", "the rider hears of it")
for _, file in ipairs(files("app/RouteV3/" .. Orchard)) do
  check(read("app/RouteV3/" .. Orchard .. "/" .. file) ~= "not what it should be", file .. " is broken")
end
service{reset = true}
check(fetch_route(Orchard).outcome == "done", "it comes once the service is well again")
