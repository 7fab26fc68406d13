-- Which badge is closest: all of them on one page, and what the first one asks for.
local Tab <const> = "UI_PersonalProfile/UI_ProfilePage/"
enter_lobby()
click("UI_SimpleInfo/BtnHead")
wait_for(Tab .. "btn_Achievement", 10)
click(Tab .. "btn_Achievement")
run_for(1)
picture("pages.png")
click(Tab .. "UI_Achievement/btn_closest")
run_for(0.5)
picture_everywhere("wall", function()
  click("UI_Badge/BTN_LABEL_BACK")
  click(Tab .. "UI_Achievement/btn_closest")
end)
local tiles, last = {}, math.huge
for _, path in ipairs(pressable()) do
  local badge = path:match("/badge list/(.+)$")
  if badge then
    local share = tonumber(text("badge list/" .. badge .. "/Progress/Text"):match("%d+"))
    check(share <= last, badge .. " comes after those that are nearer")
    last, tiles[#tiles + 1] = share, badge
  end
end
check(#tiles > 5, "all badges are there: " .. #tiles)
click("badge list/" .. tiles[1])
run_for(0.5)
check(#text("UI_BadgeDetail/bg/BadgeInfo/text_subtitle") > 5, "it says what's asked for")
picture("first.png")
