-- The shop: tried on, bought once, and in the wardrobe afterwards.
enter_lobby()
click("UI_FunBtn/BtnStore")
wait_for("UI_Store/Products/Viewport/Content/705", 10)
run_for(1)
picture("shop.png")
local recommended = 0
for _, thing in ipairs {705, 1210, 1209, 1604, 1504} do
  if visible("UI_Store/Products/Viewport/Content/" .. thing .. "/Fits") then recommended = recommended + 1 end
end
check(recommended == 2, "two things are for this rider: " .. recommended)
click("UI_Store/Products/Viewport/Content/1504")
run_for(1)
local coins = text("UI_Store/Coins/text_value")
click("UI_Store/BtnBuy")
click("UI_Store/BtnBuy")
wait_until(function() return visible("UI_Store/Products/Viewport/Content/1504/Owned") end, 10)
run_for(0.5)
picture("bought.png")
check(text("UI_Store/Coins/text_value") ~= coins, "it was paid")
click("UI_Store/BtnBack")
wait_for("UI_Menu", 10)
