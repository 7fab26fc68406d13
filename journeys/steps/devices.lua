-- The devices page, as a finger uses it.

-- What a row shows, without the unit.
function reading(row)
  return tonumber(text(row .. "/Device_Data"):match("^[%d.]+"))
end

function wait_for_reading(row, value)
  wait_until(function() return visible(row .. "/Device_Data") and reading(row) == value end, 15)
end

-- Taps the row's button, and the device in the list of those that are found.
function choose(row, device)
  click(row)
  local nearby <const> = "UI_SelectYourSmartTrianer/Scroll View/Viewport/Content/Btn_Scan"
  if visible(nearby) then  -- trainers have makers to choose from
    picture("makers.png")
    click(nearby)
  end
  local item = "UI_DeviceList/Scroll View/Viewport/Content/" .. device .. "/btn"
  wait_for(item, 5)
  picture("found.png")
  check(click(item), device .. " can be tapped")
  wait_for("UI_DeviceConnection", 15)
end
