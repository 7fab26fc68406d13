-- Mails lead somewhere: an invitation to its ride, a reward to the badges and to the wardrobe.
local List <const>, Buttons <const> = "UI_MailBox/scroll_MailList/Viewport/Content", "Scroll_MailContent/Viewport/Content/obj_btn/"
local function open(wanted)
  click("UI_FunBtn/BtnMail")
  wait_for("UI_MailBox", 10)
  settle()
  for i = 1, 12 do
    local row = List .. "/UI_obj_Mail" .. (i > 1 and "#" .. i or "")
    if text(row .. "/text_Topic"):find(wanted) then return click(row) end
  end
  error("no mail says " .. wanted)
end

enter_lobby()
open("invites you")
run_for(0.3)
picture_everywhere("invitation")
check(not text("Scroll_MailContent/Viewport/Content/text_Body"):find("vorlix:"), "an address isn't for reading")
click(Buttons .. "btn_Left")
wait_for("UI_GroupRideDetail", 10)
settle()
picture("ride.png")
click("UI_GroupRideDetail/Panel/Btn_Join")
wait_for("UI_GroupRideDetail/JoineTag", 10)
settle()
click("UI_GroupRideDetail/Btn_Back")
leave_group_rides()

open("Earned")
run_for(0.3)
picture("reward.png")
click(Buttons .. "btn_Left")
wait_for("UI_Achievement/btn_closest", 10)
run_for(1)
picture("badges.png")
click("UI_PersonalProfile/UI_ProfilePage/BTN_LABEL_HOME")
wait_for("UI_Menu", 10)
run_for(1)
open("Earned")
run_for(0.3)
click(Buttons .. "btn_Right")
wait_for("Page_Avatar", 10)
run_for(1)
picture("wardrobe.png")
run_for(1)
click("Page_Avatar/Btn_Back")
wait_for("UI_Menu", 10)

-- A week later he's asked anew by whom he said yes to, and an old invitation leads to a ride that's over.
sleep(24 * 7)
run_for(31)
for row, button in pairs{[""] = "Btn_Join", ["#3"] = "Btn_Start"} do
  open("invites you")
  click(List .. "/UI_obj_Mail" .. row)
  run_for(0.3)
  click(Buttons .. "btn_Left")
  wait_for("UI_GroupRideDetail/Panel/" .. button, 10)
  settle()
  check(tonumber(text("UI_GroupRideDetail/RideList/RideCount/Text"):match("%d+")) > 2, "others come each time")
  click("UI_GroupRideDetail/Btn_Back")
  leave_group_rides()
end
