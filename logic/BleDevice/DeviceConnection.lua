-- Drives the devices page. It shows what the registry holds, looked up several times a second: so nothing has to be
-- told, and half-done changes are never seen.
DeviceConnection = {}

local CONNECTION, LIST = 0, 2  -- the page's first sub-page, and that of a search

local page
local shown = {}    -- the device in each role's row
local asked = {}    -- for new firmware, by device and version
local leaving = {}  -- devices that were sent away, and take a moment to go

function DeviceConnection.DeviceConnectionActionInit() end

-- ---- The rows

local function DeviceOf(role, registry)
  local id = registry:GetChosen(role.id)
  if leaving[id] then return "" end
  return id
end

local function ShowDevice(role, id, registry)
  shown[role.id] = id
  local row = RowOf(page, role)
  local info = id ~= "" and registry.BleInfoData:GetData(id)
  if info then row:ConnectedInit(info) else row:ScanInit() end
end

local function ShowSpeedSource()
  local isLocked = BleManager.GetInstance().IsNotChangeDevice
  for _, role in ipairs(Roles) do
    local row, drives = RowOf(page, role), DrivesAvatar(role)
    row:OpenVorlixSpeed(shown[role.id] ~= "" and drives)
    row:OpenSwitch(not (isLocked and drives))
  end
end

-- Where grades can be adjusted to the trainer, its row says whether they are.
local function ShowGrades(registry)
  local trainer = shown[0] ~= "" and registry.Connections:GetDevice(shown[0])
  if trainer and trainer:HasSmartGrade() then RowOf(page, Roles[1]):IsSetupSmartGrade(not trainer:IsSmartGradeOn()) end
end

function DeviceConnection.AskMaker(device, onNew, onNone, onNoAnswer)
  VorlixDomain.GetFitInfo(device.Model_number, device.Firmware_revision, function(new)
    device.NewFirmware_revision, device.NewFirmware_url, device.Partner_level = new.Version, new.URL, 1
    onNew()
  end, onNone, onNoAnswer)
end

-- What the trainer's maker has to offer for it: asked once for each version, when the trainer has told its own.
local function AskForFirmware(registry)
  local device = shown[0] ~= "" and registry.BleInfoData:GetData(shown[0])
  if not device then return end
  if device.Partner_level == 1 then RowOf(page, Roles[1]):IsFirmwareUpdate(device.NewFirmware_revision ~= "") end
  if device.Model_number == "Unknown" or device.Firmware_revision == "" then return end
  local version = device.Peripheral_ID .. device.Firmware_revision
  if asked[version] then return end
  asked[version] = true
  local function Nothing() end
  DeviceConnection.AskMaker(device, Nothing, Nothing, function()
    start(function()
      wait(10)  -- the network may come back
      asked[version] = nil
    end)
  end)
end

-- Roles whose device of an earlier ride could be here and isn't.
local function MissingRoles(registry)
  local known, missing = registry:GetBleRecordList(), {}
  for _, role in ipairs(Roles) do
    if shown[role.id] == "" and (known[role.id + 1] or "None") ~= "None" then missing[#missing + 1] = role end
  end
  return missing
end

local function Refresh()
  local registry = BleManager.GetInstance()
  local readings = registry.BleRowData
  local hasChanged = false
  for id in pairs(leaving) do
    if not registry:IsConnectedDevice(id) then
      leaving[id] = nil
      hasChanged = true  -- its tab still has the mark
    end
  end
  for _, role in ipairs(Roles) do
    local id = DeviceOf(role, registry)
    if shown[role.id] ~= id then
      ShowDevice(role, id, registry)
      hasChanged = true
    end
    local reading = id ~= "" and readings:GetData(id)
    if reading then RowOf(page, role):DataUpdate(id, reading) end
  end
  if hasChanged then page.UI_DeviceConnection:SetSportTypeData() end
  page:SetAutoPairOpen(page:GetDevicePage() == CONNECTION and #MissingRoles(registry) > 0)
  ShowSpeedSource()
  ShowGrades(registry)
  AskForFirmware(registry)
  page:IsSupportBle(registry.BleAction:CanReachDevices())
end

function DeviceConnection.IsLeaving(id)
  return leaving[id]
end

function DeviceConnection.Forget(id)
  leaving[id] = true
  Refresh()
end

-- ---- What can be tapped

local function ShowSpeedInfo()
  page:SetSpeedInfoName(TextOf("DEVICE_SPEED_HEAD"))
  page:SetSpeedInfoSubtitle("")
  page:SetSpeedInfoDescription(TextOf("DEVICE_SPEED_ABOUT"))
  for _, role in ipairs(Roles) do
    if role.sport == page.UI_DeviceConnection.NowUIBleType and DrivesAvatar(role) then
      page:SetSpeedInfoSubtitle(TextOf(role.about))
    end
  end
  page:OpenSpeedInfo()
end

-- All that were used before and are missing. Whoever hasn't come after a while can be looked for again.
local function FindKnownDevices()
  local registry = BleManager.GetInstance()
  local missing = MissingRoles(registry)
  registry.DontAutoDeviceID = {}
  registry.Connections:ConnectRemembered()
  page:SetAutoPairInteractable(false)
  for _, role in ipairs(missing) do RowOf(page, role):OpenAutoPairing(true) end
  start(function()
    wait(10)
    for _, role in ipairs(missing) do RowOf(page, role):OpenAutoPairing(false) end
    page:SetAutoPairInteractable(true)
  end, page)
end

local function BindAutoPair()
  local registry = BleManager.GetInstance()
  local connection = page.UI_DeviceConnection
  connection:SetAutoPairStatus(registry.SettingsAutoConnect)
  connection:SetAutoPairEvent(function(isOn)
    registry.SettingsAutoConnect = isOn and 1 or 0
    registry:SaveConfig()
  end)
end

local function BindRow(role)
  local row = RowOf(page, role)
  local search = function()
    if not role.account then return Pairing.Open(page, role) end
    local isLinked = MemberInfo.IsLinked(role.account)
    VorlixSystem.ShowMessage(isLinked and "DEVICE_GLUCOSE_LINKED" or "DEVICE_GLUCOSE_ACCOUNT", "BTN_LABEL_OK")
  end
  row:OpenScan(true)
  row:SetScanEvent(search)
  row:SetSwitchEvent(search)
  row:SetDetailEvent(function() Detail.Open(page, role, shown[role.id]) end)
  row:SetSpeedInfoEvent(ShowSpeedInfo)
end

function DeviceConnection.DeviceConnectionInit()
  page = UI_DevicePage.GetPage()
  shown = {}
  for _, role in ipairs(Roles) do BindRow(role) end
  BindAutoPair()
  page.OnOpenDeviceConnection = DeviceConnection.OnOpenDeviceConnection
  page.OnCloseDeviceList = DeviceConnection.OnCloseDeviceList
  page.OnCloseSelectYourSmartTrianer = DeviceConnection.OnCloseDeviceList
  page:SetAutoPairClickEvent(FindKnownDevices)
  Detail.Bind(page, ShowSpeedInfo)
  start(function()
    while true do
      Refresh()
      wait(0.2)
    end
  end, page)
end

-- ---- What others may tell of

-- The page then looks at once, and not only when it's time.
local function Look()
  if page and UI_DevicePage.GetPage() then Refresh() end
end
for _, news in ipairs{
  "SetDeviceRecord", "ScanEndAction", "ConnectAction", "ConnectNoRequestAction", "DisConnectAction",
  "DisConnectEndAction", "BleReadAction", "OnOpenDevicePage", "OnCloseDeviceConnection",
  "OnOpenSelectYourSmartTrianer", "OnCloseSelectYourSmartTrianer", "OnOpenDeviceList", "OnOpenActivateSmartGrade",
  "OnCloseActivateSmartGrade", "OnOpenDeviceDetail", "OnCloseDeviceDetail",
} do
  DeviceConnection[news] = Look
end

DeviceConnection.OnOpenDeviceConnection = BindAutoPair

function DeviceConnection.OnCloseDeviceList()
  Pairing.Stop()
end
DeviceConnection.OnCloseDevicePage = DeviceConnection.OnCloseDeviceList

-- Remembers the devices that fill a role now.
function DeviceConnection.SetBleRecordInfo()
  local registry = BleManager.GetInstance()
  for _, role in ipairs(Roles) do
    local id = registry:GetChosen(role.id)
    if id ~= "" then registry:SetBleRecord(id, role.id) end
  end
end

-- A search for devices; with an id, one that was found.
function DeviceConnection.ScanAction(id)
  local isListOpen = page and UI_DevicePage.GetPage() and page:GetDevicePage() == LIST
  if isListOpen and not id then Pairing.Search() else Look() end
end
function DeviceConnection.ConnectBtnAction(id, device)
  local registry = BleManager.GetInstance()
  registry:PressUIToConnectAction(id, registry.NowConnectType, device.Source)
end
