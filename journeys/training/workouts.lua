-- Workouts that were made or changed without a network reach the service later; what it refuses isn't lost.
enter_lobby()

local folder <const> = "app/System/Lesson/" .. call("MemberInfo", "ID") .. "/"
local function workout(name)
  return "<workout_file><author>Robin</author><name>" .. name .. "</name><description/><sportType>BIKE</sportType><workout>" ..
         '<SteadyState Duration="600" Power="0.8"/></workout></workout_file>'
end
local function kept(name)
  for _, file in ipairs(files(folder)) do
    if file == name then return true end
  end
  return false
end
local function synchronise()
  call("VorlixSystem", "SyncLesson", nil, nil)
  wait_until(function() return not visible("UI_LightLoading") end, 20)
end

put(folder .. "noupload_hills.xml", workout("Hills"))
put(folder .. "noupload_torn.xml", "<workout_file><name>To")
synchronise()
check(not kept("noupload_hills.xml") and kept("1.xml"), "the new one is the service's now")
check(read(folder .. "1.xml"):find("Hills"), "and still what it was")
check(kept("noupload_torn.xml"), "a torn file holds up nobody, and stays")

service{path = "/lesson/", method = "PUT", code = 500, times = 1}
put(folder .. "1_noupdate.xml", workout("Steeper hills"))
synchronise()
check(kept("1_noupdate.xml"), "the only copy of a change outlives a refusal")
synchronise()
check(not kept("1_noupdate.xml"), "the next time it's taken")
check(read(folder .. "1.xml"):find("Steeper hills"), "and comes back")

-- Changed here, but deleted on another device: whoever still works with it keeps it.
call("VorlixDomain", "RemoveLesson", 1)
run_for(1)
put(folder .. "1_noupdate.xml", workout("Steepest hills"))
synchronise()
check(kept("2.xml") and #files(folder) == 2, "it's a new one now")
check(read(folder .. "2.xml"):find("Steepest hills"), "as it was changed")
