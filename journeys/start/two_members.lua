-- Two members share a device: what one has read stays new for the other, each finds his own trainer, and what one wears
-- doesn't hold up the other.
local function enter(name)
  wait_for("Page_SignIn", 60)
  write("Page_SignIn/Input_Acc", name)
  write("Page_SignIn/Input_Pw", "ride1234")
  click("Page_SignIn/Btn_SignIn")
  wait_for("Page_SelectServer", 10)
  click("Page_SelectServer/Btn_Ready")
  wait_for("UI_Menu", 20)
  run_for(1)
  return call("MemberInfo", "ID")
end
local function asked_without(mails) return service()["GET /checkinfo/inbox/[" .. mails .. "]"] ~= nil end

local rider = enter("rider")
check(asked_without(""), "nothing was read yet")
local function has_trainer() return call("Devices", "IsSmartTrainerConnected") end
pair_trainer()
restart()
wait_for("UI_Menu", 20)

-- Mail 7 is read now, and its reader comes back.
local settings = read("app/settings.json")
put("app/settings.json", (settings:gsub("^{", '{"mailReaded_' .. rider .. '":"[7]",')))
kill()
wait_for("UI_Menu", 20)
run_for(1)
check(asked_without("7"), "the rider's own mark is known")

service{reset = true}
call("VorlixSystem", "LogoutBackToLogin")
check(enter("mei") ~= rider, "somebody else is here")
check(asked_without("") and not asked_without("7"), "the other one has read nothing")
run_for(10)
check(not has_trainer(), "the other's trainer is left alone")
picture("other.png")

-- The service doesn't hear what this one puts on; the next member's look arrives all the same, and at once.
local function put_on(jersey)
  click("UI_Lobby/btnAvatar")
  wait_for("Page_Avatar", 5)
  run_for(0.5)
  click("Page_Avatar/TypeTag/ScrollView/Viewport/Content/Jersey")
  run_for(0.2)
  click("Page_Avatar/EquipList/ScrollView/Viewport/Content/Item_" .. jersey)
  click("Page_Avatar/Btn_Confirm")
  run_for(0.5)
  click("Page_Avatar/Btn_Back")
  wait_for("UI_Menu", 5)
end
service{path = "/member/appearance", code = 500}
put_on(1203)
run_for(1)
call("VorlixSystem", "LogoutBackToLogin")
service{reset = true}
enter("rider")
wait_until(has_trainer, 10)
put_on(1203)
run_for(2)
check(service()["PUT /member/appearance/"], "the service knows what the other one wears")
