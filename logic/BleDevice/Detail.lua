-- The page of one connected device.
Detail = {}

local BLUETOOTH = 0  -- new firmware goes no other way

local page, detail, role, device

local function ShowSpeed()
  local isUsed, isLocked = DrivesAvatar(role), BleManager.GetInstance().IsNotChangeDevice
  detail:IsOpenVorlixSpeed(role.mode ~= nil and (isUsed or not isLocked))
  detail:IsSpeedUsed(isUsed)
  detail:IsActivateSpeedUse(not isUsed)
end

-- Trainers whose scale we know can be told each grade so that it feels right.
local function ShowGrade()
  local trainer = role.id == 0 and BleManager.GetInstance().Connections:GetDevice(device.Peripheral_ID)
  local isKnown = trainer and trainer:HasSmartGrade()
  detail:Find("Device Info/Grade Group"):SetActive(isKnown)
  if not isKnown then return end
  local isOn = trainer:IsSmartGradeOn()
  detail:SetSmartGrade(TextOf(isOn and "DEVICE_GRADE_ON" or "DEVICE_GRADE_OFF"))
  detail:IsActivateSmartGrade(isOn)
  detail:Find("Device Info/Grade Group/Btn_Activate"):SetActive(not isOn)
  detail:Find("Device Info/Grade Group/Change Smart Grade"):SetActive(isOn)
end

local function SetGrade(isOn)
  local trainer = BleManager.GetInstance().Connections:GetDevice(device.Peripheral_ID)
  if trainer then trainer:SetSmartGrade(isOn) end
  page.UI_ActivateSmartGrade:SetActive(false)
  ShowGrade()
end

-- Whom to ask, and what it looks like, for devices that we know.
local function ShowSupport()
  local known = DeviceInfo.Data():GetDeviceData((device.Manufacturer_name .. "_" .. device.Model_number):upper())
  local registry = BleManager.GetInstance()
  registry:CreateBleModel(known and known.eqpt_model_res or "")
  detail:SetDeviceModel(registry:GetBleModelPicture())
  detail:Find("Device Info/Official Support Group"):SetActive(known ~= nil)
  if not known then return end
  local function Opens(address)
    return function() UI_DeviceDetail.OpenAddress(address) end
  end
  detail:SetContactEvent(Opens("mailto:" .. known.eqpt_contact_email))
  detail:SetManualEvent(Opens(known.eqpt_manual_url))
  detail:SetTutorialEvent(Opens(known.eqpt_tutorial_url))
end

-- While it's written, the page stays: a trainer without firmware is no trainer.
local function ShowFirmware()
  local registry = BleManager.GetInstance()
  local isNew, isRiding = device.NewFirmware_revision ~= "", registry:IsInSport()
  local canAsk = registry:GetChosen(0) == device.Peripheral_ID and device.Firmware_revision ~= "" and
    device.Source == BLUETOOTH
  detail:UpdateOpen(isNew and not isRiding)
  detail:CheckUpdateOpen(canAsk and not isNew and not isRiding)
end

local function LookForFirmware()
  local asked = device
  DeviceConnection.AskMaker(asked, owned(detail, function()
    if device == asked and detail:IsActive() then ShowFirmware() end
  end), function() VorlixSystem.ShowToast("TOAST_MSG_FW_UTD", 3) end, function()
    VorlixSystem.ShowToast("ALERT_MSG_INTERNET_UNSTABLE", 3)
  end)
end

local function Close()
  local registry = BleManager.GetInstance()
  registry.isOpenDetailUI = false
  registry:DestroyBleModel()
  owned(detail, function() detail:Close() end)()
end

-- Firmware is written to its end, also when the rider is signed out meanwhile and the page has gone.
local function Update()
  local updated = device.Peripheral_ID
  BleManager.GetInstance():DFUAction(updated, owned(detail, function()
    detail:CloseUpdateAction()
    detail:SetProgress(0)
  end), Close, Close, owned(detail, function(share)
    detail:SetProgress(share)
    detail:SetFirmwareProgress(("%.0f %%"):format(share * 100))
  end))
end

function Detail.Open(onPage, forRole, id)
  local registry = BleManager.GetInstance()
  page, role = onPage, forRole
  device = registry.BleInfoData:GetData(id)
  if not device then return end
  registry.isOpenDetailUI = true  -- until it's closed, the trainer hears no commands
  detail:SetDeviceRaw(role.icon)
  detail:SetDeviceName(device.Peripheral_name)
  detail:SetDeviceSource(device.Source)
  detail:SetMacAddress(device.MacAddress)
  if device.Firmware_revision ~= "" then
    local version = function() return device.Firmware_revision end
    detail:SetDeviceFirmware((TextOf("DEVICE_INFO_FIRMWARE"):gsub("%[VERSION%]", version)))
  end
  ShowFirmware()
  ShowSpeed()
  ShowGrade()
  ShowSupport()
  detail:Open()
end

function Detail.Bind(onPage, showSpeedInfo)
  detail = onPage.UI_DeviceDetail
  detail:SetBackEvent(Close)
  detail:SetUpdateEvent(Update)
  detail:SetCheckUpdateEvent(LookForFirmware)
  detail:SetActivateEvent(function() page.UI_ActivateSmartGrade:SetActive(true) end)
  detail:SetChangeEvent(function()
    Close()
    Pairing.Open(page, role)
  end)
  detail:SetResetEvent(function() SetGrade(false) end)
  onPage.UI_ActivateSmartGrade:SetOkEvent(function() SetGrade(true) end)
  onPage.UI_ActivateSmartGrade:SetCancelEvent(function() onPage.UI_ActivateSmartGrade:SetActive(false) end)
  detail:SetClickSpeedInfoEvent(showSpeedInfo)
  detail:SetUsedSpeedEvent(function()
    LetDriveAvatar(role)
    ShowSpeed()
  end)
  detail:SetDisconnectEvent(function()
    BleManager.GetInstance():PressUIToDisConnect(device.Peripheral_ID)
    DeviceConnection.Forget(device.Peripheral_ID)
    Close()
  end)
end
