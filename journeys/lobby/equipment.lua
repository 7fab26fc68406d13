-- A jersey is tried on, let go, chosen, worn in the next ride, and still worn after signing in anew.
local function open_page()
  click("UI_Lobby/btnAvatar")
  wait_for("Page_Avatar", 2)
  run_for(0.5)
end
local function tag(name) click("Page_Avatar/TypeTag/ScrollView/Viewport/Content/" .. name) run_for(0.2) end
local function open_jerseys()
  open_page()
  tag("Jersey")
end
local function item(id) return "Page_Avatar/EquipList/ScrollView/Viewport/Content/Item_" .. id end
local function is_chosen(id) return visible(item(id) .. "/icon/detail") end
local Blue <const>, Green <const>, Helmet <const>, Bike <const> = 1201, 1203, 703, 10002

enter_lobby()
run_for(0.5)
picture("lobby.png")
open_page()
picture("open.png")
check(not visible("Page_Avatar/Btn_Confirm"), "nothing has been chosen")
tag("Jersey")
check(is_chosen(Blue), "who has never chosen wears blue")
check(not visible("Page_Avatar/Btn_Confirm"), "there's nothing to confirm yet")
drag("Page_Avatar/Player", 200, 0)
picture("turned.png")

-- More kinds than there's room for: the arrows lead to both ends.
local function can(arrow) return value("Page_Avatar/TypeTag/btn_" .. arrow, "interactable") end
for _, arrow in ipairs{"down", "up"} do
  check(can(arrow), "there's more " .. arrow)
  click("Page_Avatar/TypeTag/btn_" .. arrow)
  run_for(1)
  check(not can(arrow), "that was all " .. arrow)
end

local function sees_all() return call("AvatarCamera", "SeesAll") end
drag("Page_Avatar/Player", 0, -300)
run_for(0.5)
picture("from above.png")
drag("Page_Avatar/Player", 0, 300)
click("Page_Avatar/Player")
click("Page_Avatar/Player")
run_for(1)
check(not sees_all(), "a double click looks closely")
picture("closely.png")
click("Page_Avatar/Player")
click("Page_Avatar/Player")
check(sees_all(), "another shows all")
scroll("Page_Avatar/Player", 3)
run_for(1)
check(not sees_all(), "the wheel brings him nearer")
picture("nearer.png")
scroll("Page_Avatar/Player", -5)
run_for(1)
check(sees_all(), "and away")

click(item(Green))
check(is_chosen(Green) and visible("Page_Avatar/Btn_Confirm"), "green is tried on")
picture("green.png")
click(item(Green) .. "/icon/detail")
check(visible("Page_Avatar/EquipInfo"), "it tells more")
picture("about.png")
click("Page_Avatar/EquipInfo/frame/btn_close")
tag("Helmet")
tag("Jersey")
check(is_chosen(Blue), "what wasn't confirmed is let go")

service{path = "/member/appearance", code = 500}  -- it doesn't hear of it today
click(item(Green))
click("Page_Avatar/Btn_Confirm")
tag("Helmet")
click(item(Helmet))
click("Page_Avatar/Btn_Confirm")
tag("Bike")
click(item(Bike))
click("Page_Avatar/Btn_Confirm")
run_for(0.2)
picture("chosen.png")
click("Page_Avatar/Btn_Back")
wait_for("UI_Menu", 2)
run_for(0.5)
picture("lobby in green.png")

ride_after_warm_up()
check(call("Robin Rider/Model", "GetWorn", 12) == Green, "it's worn in the ride")
check(call("Group rider 0/Model", "GetWorn", 51) ~= call("Group rider 1/Model", "GetWorn", 51),
  "groups on the road ride different bicycles")
picture("ride in green.png")

service{reset = true}
restart()
wait_for("UI_Menu", 20)
run_for(0.5)
open_jerseys()
check(is_chosen(Green), "the jersey is still worn")
tag("Bike")
check(is_chosen(Bike), "and the bike ridden")

-- The camera goes to what's being chosen.
run_for(1.5)
picture("near bike.png")
for _, part in ipairs{"Shoes", "Helmet", "Gloves"} do
  tag(part)
  run_for(1.5)
  check(not sees_all(), part .. " are seen from close by")
  picture(("near %s.png"):format(part:lower()))
end
tag("Jersey")
run_for(1.5)
check(sees_all(), "a jersey needs all of him")

-- Who only looks sends nothing: another computer may know better.
service{reset = true}
click("Page_Avatar/Btn_Back")
wait_for("UI_Menu", 2)
run_for(2)
check(not service()["PUT /member/appearance/"], "nothing was chosen")

-- What was confirmed stays, also when the app dies before the service has heard of it, and the clock is slow.
set_clock(-3)
service{path = "/member/appearance", code = 500}
open_jerseys()
click(item(Blue))
click("Page_Avatar/Btn_Confirm")
kill()
wait_for("UI_Menu", 20)
run_for(0.5)
open_jerseys()
check(is_chosen(Blue), "he's in blue again")
