-- tool: panels
-- Trainer, Bluetooth samples and live values, each at work with simulated devices.
expect_error("not a web address", true)  -- nobody is asked for new firmware
wait_for("DebugPanels", 10)
picture("page.png")

pair_trainer("Trainer/Devices")

write("m_canvas/m_ifSlope", "-1.5")
click("m_canvas/m_btnSetting")
local sent <const> = text("Log/Viewport/m_textLog")
check(sent:find("1100006aff0000", 1, true), "the command's bytes: " .. sent)
run_for(2)
check(device{}.value == -1.5, "the trainer has that grade: " .. tostring(device{}.value))
for _ = 1, 3 do click("Slope_control/Slope_hight") end
run_for(2)
check(text("Slope_control/Slope_text") == "3 %" and device{}.value == 3, "and then the other panel's")

for _, sample in ipairs{"ServoReceiverSample", "SensorTag"} do
  click(sample .. "/Controls/Buttons/Scan")
  run_for(2)
  click(sample .. "/Controls/Buttons/Connect")
  run_for(4)
end
check(value("ServoReceiverSample", "isConnected"), "the servos are moved")
check(text("SensorTag/Controls/accelerationText") ~= "X:0.000 Y:0.016 Z:-1.000", "the sensor tells how it lies")
click("UI_Debug/Window/Scroll View/Viewport/Content/定功率測試/Button")
picture("at_work.png")

click("VorlixInputDebug/Canvas/btn_Create")
wait_for("GraphicsPanel", 20)
check(not visible("DebugPanels"), "a ride has taken the page's place")
