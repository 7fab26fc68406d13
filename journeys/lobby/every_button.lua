-- Presses everything once that can be pressed on the main pages. Each press has an effect: something is seen, read or
-- opened that wasn't before. Escape leads back from there, and asks to quit only where there's no way back.
local Profile <const> = "UI_PersonalProfile/UI_ProfilePage/"
local function tab(name) return {name, "UI_SimpleInfo/BtnHead", Profile .. "btn_" .. name} end
local Pages <const> = {
  {"home"}, {"routes", "UI_Menu/btn_FreeRide"}, {"all routes", "UI_Menu/btn_FreeRide", "PageIndoor/BtnList"},
  {"groups", "UI_Menu/btn_GroupRide"}, {"workouts", "UI_Menu/btn_ERG"}, {"races", "UI_Menu/btn_Competition"},
  {"FTP test", "UI_Menu/btn_FTP"}, {"settings", "UI_FunBtn/BtnSetting"}, {"shop", "UI_FunBtn/BtnStore"},
  {"mail", "UI_FunBtn/BtnMail"}, {"gifts", "UI_FunBtn/BtnMige"}, {"devices", "UI_FunBtn/BtnPair"},
  {"wardrobe", "UI_Lobby/btnAvatar"}, {"stored routes", "UI_FunBtn/BtnSetting", "RouteResourceStorage/btn_Manage"},
  {"about you", "UI_SimpleInfo/BtnHead", "UI_Profile/btn_ProfileEdit"},
  {"accounts elsewhere", "UI_SimpleInfo/BtnHead", "UI_Profile/btn_ProfileEdit", "info_AccountLink"},
  {"tests", "UI_SimpleInfo/BtnHead", "UI_Profile/img_Exp/DATA_HEAD_FTP_CYCLING/group_ftp/value/unit/btn_ftpHistory"},
  {"all badges", "UI_SimpleInfo/BtnHead", Profile .. "btn_Achievement", "UI_Achievement/btn_closest"},
  {"past races", "UI_Menu/btn_Competition", "UI_Competition/btn_Ended"},
  tab "Profile", tab "Activity", tab "Friends", tab "Achievement", tab "Groupride",
}

-- Where one is already leads nowhere else, the mails have been read by then, and the races are still the same.
local Chosen <const> = {"PageIndoor/BtnTWN$", "/btn_Profile$", "/btn_Activity$", "/btn_Friends$", "/btn_Achievement$",
  "/btn_Groupride$", "SportType/BtnCycling$", "Content/UI_obj_Mail$", "Schedules/Shorter$", "/btn_Competition$",
  "/btn_workout$", "Products/Viewport/Content/705$", "Content/Jersey$", "/BTN_LABEL_READALL$", "DisplayType/BtnRoute$",
  "/RIDE_HEAD_LASTRIDE$", "/btn_Ended$", "obj_area_Competition/BTN_LABEL_REFRESH$"}
local function is_chosen(path)
  for _, pattern in ipairs(Chosen) do
    if path:find(pattern) then return true end
  end
end

local function open(way)
  to_lobby()
  settle()
  for i = 2, #way do
    click(way[i])
    settle()
  end
end
local function is_button(path)
  local isControl = pcall(value, path, "interactable")
  return isControl and not pcall(value, path, "whole")  -- sliders are dragged
end

local function buttons()
  local list = {}
  for _, path in ipairs(pressable()) do
    if is_button(path) and not is_chosen(path) then list[#list + 1] = path end
  end
  return list
end

-- Whether Escape did what it should, wherever one is now.
local function leaves()
  key("Escape")
  run_for(0.3)
  if not visible("UI_Popup/WindowPopup") or not text("UI_Popup/WindowPopup/Message"):find("Quit Vorlix") then return true end
  key("Escape")
  run_for(0.3)
  return table.concat(pressable(), "\n"):find("UI_Menu/btn_FreeRide") ~= nil
end

enter_lobby()
run_for(2)
local silent, stuck, total = {}, {}, 0
for _, way in ipairs(Pages) do
  open(way)
  local start, isThere, count = seen(), true, 0
  for _, path in ipairs(buttons()) do
    if not isThere then open(way) end
    local before = seen()
    if pcall(click, path) then
      run_for(0.3)
      count = count + 1
      if seen() == before then
        run_for(1)
        if seen() == before then silent[#silent + 1] = way[1] .. ": " .. path end
      end
      if not path:find("/StartButton$") and not leaves() then stuck[#stuck + 1] = way[1] .. ": " .. path end
      isThere = seen() == start
    end
  end
  print(way[1] .. ": " .. count)
  total = total + count
end
check(total > 150, "only " .. total .. " presses")
check(#silent == 0, "these do nothing:\n" .. table.concat(silent, "\n"))
check(#stuck == 0, "Escape asks to quit after these:\n" .. table.concat(stuck, "\n"))
