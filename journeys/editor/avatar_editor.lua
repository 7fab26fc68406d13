-- An artist dresses riders, shapes a body and fits a bicycle, and everybody wears it.
local Page <const> = "UI_EditorV5/Panel/"
local Menu <const> = Page .. "Menu/"
local Pages <const> = Menu .. "ScrollMenu/Pages/"

local function title(name) click(Menu .. "ScrollMenu/Titles/MenuParent/" .. name) run_for(0.2) end
-- An entry by what it says, in the first list (0) or the one beside it (1).
local function entry(list, name)
  local cells <const> = ("%sPage%d_scroll/Grid/Viewport/Content/page0/page0_Item"):format(Pages, list)
  for i = 0, 10 do
    if visible(cells .. i) and text(cells .. i .. "/Text") == name then return cells .. i end
  end
  error("there's no entry " .. name)
end
local function choose(list, name)
  check(click(entry(list, name)), name .. " can be clicked")
  run_for(0.2)
end
local function is_chosen(list, name) return visible(entry(list, name) .. "/Select") end
local function whom(list, i) click(("%sRaceAndSkinPage/%s/Viewport/Content/page0/page0_Item%d"):format(Menu, list, i)) run_for(0.2) end
local function worn(slot) return call("EditorModel", "f_GetAvatarID", slot) end
local function measure(name) return tonumber(text(name .. "/BG/Value")) end
local function wants_saving() return visible(Menu .. "SaveGroup") end
local function open_editor()
  wait_for("UI_EditorV5", 60)
  wait_until(function() return not visible(Page .. "LoadGroup") end, 20)
  run_for(1)
end
-- The numbers of a design, whole ones of 4 bytes.
local function numbers(name)
  local bytes <const>, found <const> = read("app/" .. name), {}
  for i = 1, #bytes - 3, 4 do found[#found + 1] = string.unpack("<i4", bytes, i) end
  return found
end
local Jersey <const>, Green <const>, Yellow <const>, Hair <const>, Blond <const>, Frame <const>, Orange <const> =
  12, 1203, 1206, 20, 2004, 51, 5102

restart("editor")
open_editor()
picture("start.png")
whom("RacePage", 2)  -- like the rider who signs in later
run_for(0.5)
check(worn(Jersey) == 1201 and not wants_saving(), "he's dressed, and nothing has to be saved")

-- ---- Clothes, hair, bicycle
title("EDIT_CLOTHES")
choose(0, "Jersey")
choose(1, "Vorlix jersey, green")
check(worn(Jersey) == Green and is_chosen(1, "Vorlix jersey, green") and wants_saving(), "the green jersey is on")
run_for(0.8)
picture("dressing.png")
title("EDIT_LOOK")
choose(0, "Hair colour")
choose(1, "Blond")
check(worn(Hair) == Blond, "he's blond")
run_for(0.8)
picture("colours.png")
title("EDIT_BICYCLE")
choose(0, "Frame")
choose(1, "Aero frame")
check(worn(Frame) == Orange, "the frame is orange")
run_for(0.8)
picture("bicycle.png")

-- ---- The body
title("EDIT_BODY")
run_for(0.8)
scroll(Menu .. "DeformerMenu", -8)
run_for(1)
picture("measures.png")
drag("Waist/BG/DeformSlider", 120, 0)
local dragged <const> = measure("Waist")
check(dragged > 60, "the waist is wider")
picture("waist.png")
click("Waist/BG/BtnAdd")
local Waist <const> = measure("Waist")
check(Waist == dragged + 5, "and a step more")
picture("waist and a step.png")

-- ---- Saved
click(Menu .. "SaveGroup/BtnSaveRace")
run_for(0.5)
picture("saved.png")
check(not wants_saving(), "there's nothing to save any more")
check(visible(Menu .. "RaceAndSkinPage/RacePage/Viewport/Content/page0/page0_Item2/Saved"), "the race has a check mark")
local Dress <const>, Body <const> = "Male_Dark_Avatar.Avat", "Male_Dark_Race.Avat"
check(numbers(Dress)[3] == Green, "the file has the jersey")
check(numbers(Body)[2] == Waist, "and the other one has the waist")

-- ---- The saddle: by 3 cm. As the maker has it, his legs are stretched, so it's lowered first.
title("EDIT_BICYCLE")
run_for(1.5)
drag("BikePoints/Seat", 0, -60)
run_for(0.2)
local low <const> = call("BikePoints", "GetHipsHeight")
drag("BikePoints/Seat", 0, 12)
run_for(0.2)
check(math.abs(call("BikePoints", "GetHipsHeight") - low - 0.03) < 0.002, "his hips are 3 cm higher")
picture("saddle.png")
click(Menu .. "Tools/IKGroup/BtnApplyIK")
run_for(0.5)
check(#read("app/55011_saddle_IK.Avat") == 36, "a file has the saddle's place")
click(Menu .. "Tools/IKGroup/BtnResetIK")
answer(0)
check(#read("app/55011_saddle_IK.Avat") == 36, "it asks before the points are gone")
click(Menu .. "Tools/IKGroup/BtnResetIK")
answer(1)
run_for(1)
check(#files("app") > 0 and not pcall(read, "app/55011_saddle_IK.Avat"), "they're the maker's again")
check(call("BikePoints", "GetHipsHeight") > low + 0.05, "and he sits as high as before")
drag("BikePoints/Seat", 0, -60)
run_for(0.2)
check(wants_saving(), "a lower saddle isn't saved yet")
click(Page .. "BtnExit")
run_for(0.5)
check(visible("UI_Popup/WindowPopup"), "it asks before that's lost")
answer(1)
wait_for("Page_SignIn", 5)
check(#read("app/55011_saddle_IK.Avat") == 36, "saved with all the rest")
restart("editor")
open_editor()
whom("RacePage", 2)
title("EDIT_BICYCLE")
click(Menu .. "Tools/IKGroup/BtnResetIK")
answer(1)
run_for(1)

-- ---- What he does
title("EDIT_MOTION")
choose(0, "All in turn")
run_for(1)
check(is_chosen(0, "Ride"), "he begins with riding")
run_for(9)
check(is_chosen(0, "Cheer"), "and goes on by himself")
picture("all motions.png")
choose(0, "Ride")
run_for(5)
check(is_chosen(0, "Ride"), "until somebody chooses one")

-- ---- Undone
title("EDIT_LOOK")
choose(0, "Suit")
choose(1, "Bear")
check(wants_saving(), "a bear")
run_for(1)
picture("bear.png")
click(Menu .. "SaveGroup/BtnResetRace")
run_for(0.5)
picture("no bear.png")
check(not wants_saving() and is_chosen(1, "None"), "and the rider again")

-- ---- Looks with a name, for anybody
title("EDIT_CLOTHES")
choose(0, "Jersey")
choose(1, "Race jersey, pink")
title("EDIT_LOOK")
choose(0, "Designs")
write(Menu .. "Tools/DesignGroup/NameInput", "Pink team")
click(Menu .. "Tools/DesignGroup/BtnKeepDesign")
run_for(0.5)
picture("design.png")
check(is_chosen(1, "Pink team"), "it's in the list")
click(Menu .. "SaveGroup/BtnResetRace")
run_for(3)
check(worn(Jersey) == Green, "and he's in green again")
choose(1, "Pink team")
check(worn(Jersey) == 1208, "until somebody chooses it")

-- ---- What isn't saved outlives the app
kill("editor")
open_editor()
picture("go on.png")
answer(1)
run_for(0.5)
check(worn(Jersey) == 1208 and wants_saving(), "he's still in pink")
click(Menu .. "SaveGroup/BtnResetRace")
run_for(0.5)
restart("editor")
open_editor()
check(not visible("UI_Popup/WindowPopup"), "nothing is left over")
whom("RacePage", 2)

-- ---- Hands on his picture
local function sees_all() return call("SRCamera", "SeesAll") end
title("EDIT_CLOTHES")
choose(0, "Jersey")
run_for(1)
drag(Page .. "View/PlayerRaw", 400, 0)
run_for(0.2)
picture("turned.png")
scroll(Page .. "View/PlayerRaw", 4)
run_for(1)
picture("nearer.png")
choose(1, "Vorlix jersey, green")
check(not sees_all(), "the wheel brings him nearer, and there he stays")
scroll(Page .. "View/PlayerRaw", -9)
run_for(1)
check(sees_all(), "and away")
click(Page .. "View/PlayerRaw")
click(Page .. "View/PlayerRaw")
run_for(1)
check(not sees_all(), "a double click looks closely")
picture("closely.png")
title("EDIT_BODY")
run_for(1)
picture("from the front.png")
click(Page .. "BtnDisplayUI")
run_for(0.2)
check(not visible(Menu), "the eye hides the menus")
picture("alone.png")
click(Page .. "BtnDisplayUI")

-- ---- Nothing is lost by accident
local body <const>, dress <const> = read("app/" .. Body), read("app/" .. Dress)
title("EDIT_CLOTHES")
choose(0, "Jersey")
choose(1, "Race jersey, yellow")
check(wants_saving(), "yellow isn't saved yet")
run_for(3)
whom("RacePage", 1)
run_for(0.5)
picture("question.png")
check(worn(Jersey) == Yellow, "it asks before another race comes")
answer(0)
run_for(1)
picture("tan.png")
check(worn(Jersey) == 1201 and not wants_saving(), "riders of another race have their own clothes")
whom("GenderPage", 1)
run_for(1)
picture("woman.png")
whom("GenderPage", 0)
whom("RacePage", 2)
check(worn(Jersey) == Green and not wants_saving(), "green is still what was saved")
title("EDIT_CLOTHES")
choose(0, "Jersey")
choose(1, "Race jersey, yellow")
click(Page .. "BtnExit")
answer(0)
wait_for("Page_SignIn", 5)
check(read("app/" .. Body) == body and read("app/" .. Dress) == dress, "the files are as they were")

-- ---- The app wears it
enter_lobby()
run_for(0.5)
picture("lobby.png")
local function open_wardrobe()
  click("UI_Lobby/btnAvatar")
  wait_for("Page_Avatar", 2)
  run_for(0.5)
end
local function is_worn(id) return visible("Page_Avatar/EquipList/ScrollView/Viewport/Content/Item_" .. id .. "/icon/detail") end
open_wardrobe()
picture("wardrobe.png")
check(is_worn(Green), "who has never chosen wears green")
click("Page_Avatar/Btn_Back")
wait_for("UI_Menu", 2)
ride_after_warm_up()
check(call("Robin Rider/Model", "GetWorn", Jersey) == Green, "on the road too")
picture("ride.png")

-- ---- Who has chosen keeps that
local function come_back()  -- signed in as before
  wait_for("UI_Menu", 60)
  run_for(1)
end
restart()
come_back()
open_wardrobe()
check(is_worn(Green), "after another start it's the same")
click("Page_Avatar/EquipList/ScrollView/Viewport/Content/Item_1202")
click("Page_Avatar/Btn_Confirm")
click("Page_Avatar/Btn_Back")
wait_for("UI_Menu", 2)
restart("editor")
open_editor()
whom("RacePage", 2)
check(worn(Jersey) == Green and not wants_saving(), "the editor begins with what was saved")
title("EDIT_CLOTHES")
choose(0, "Jersey")
choose(1, "Race jersey, yellow")
click(Menu .. "SaveGroup/BtnSaveRace")
kill()
check(#read("app/" .. Body) == 68 and #read("app/" .. Dress) == 105, "the files are whole")
come_back()
open_wardrobe()
check(is_worn(1202), "an orange jersey of his own stays")
