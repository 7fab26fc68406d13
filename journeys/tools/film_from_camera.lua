-- tool: film
-- A camera's own file takes the place of the route's film: it's cut once, and stepped through picture by picture.
wait_for("g_refPoint#2", 30)
local films <const>, piece = "work/packed/films/route_harbour"
for _, name in ipairs(files(films)) do
  if name:find("part1_0.ts", 1, true) then piece = films .. "/" .. name end
end
put("work/content/routes/route_harbour/holiday.mp4", read(piece))
restart()

wait_for("g_refPoint#2", 30)
local place <const> = "ui_video/Controls/Place/t_left"
check(text("g_refPoint#2/Values/imp_frame") == "47", "it's two seconds long")
for _ = 1, 3 do click("ui_video/Controls/btn_next") end
check(text(place):find(">3<"), "the fourth picture")
click("ui_video/Controls/btn_nextX10")
click("ui_video/Controls/btn_nextX10")
check(text(place):find(">47<"), "the last one")
click("ui_video/Controls/btn_previous")
check(text(place):find(">46<"), "and back")
run_for(1)
picture("camera.png")

-- What isn't a film says so.
put("work/content/routes/route_harbour/holiday.mp4", "no film")
restart()
wait_for("Note", 30)
run_for(1)
check(text("Note/Text"):find("can't be shown"), "it's told")
picture("broken.png")
