-- The search for a device of one role, and the tap that connects it.
Pairing = {}

local CONNECTION_TIME = 10  -- seconds, until it has also said what it measures
local HEART_RATE = 7

local page, list, role, offered
local maker = ""  -- only trainers of this one

-- After its maker, or after its model, as most are.
local function IsCalledAfterMaker(name)
  if name:find(maker, 1, true) then return true end
  for _, trainer in ipairs(SlopeInfo.Data().TrainerList) do
    local by, model = trainer:match("^([^_]+)_(.+)")
    if by == maker and name:find(model, 1, true) then return true end
  end
end

local function IsWanted(device)
  if not device or offered[device.Peripheral_ID] then return false end
  return IsCalledAfterMaker(device.Peripheral_name:upper()) or
    BleManager.GetInstance():GetPairingMaker(device.Peripheral_ID) == maker
end

local function Offer(device, isInUse)
  if not IsWanted(device) or DeviceConnection.IsLeaving(device.Peripheral_ID) then return end
  offered[device.Peripheral_ID] = true
  list:SetDeviceItem(device, Pairing.Connect, not isInUse)
end

-- Those that are connected need no search.
local function OfferConnected(registry)
  local known = registry.BleInfoData
  local chosen = registry:GetChosen(role.id)
  if chosen ~= "" then Offer(known:GetData(chosen), true) end
  for _, id in ipairs(registry:GetConnectedListForType(role.id)) do Offer(known:GetData(id), false) end
end

-- Those whose grades we know, and those whose trainers have a language of their own.
local function KnownMakers()
  local makers, isKnown = {}, {}
  local function Add(name)
    if not isKnown[name] then makers[#makers + 1] = name end
    isKnown[name] = true
  end
  for _, trainer in ipairs(SlopeInfo.Data().TrainerList) do Add(trainer:match("^[^_]+")) end
  Add("TACX")
  Add("CYCLEOPS")
  return makers
end

-- In a room full of trainers the maker narrows the search. Who has one nearby taps that.
local function AskForMaker(makers)
  local registry, selection = BleManager.GetInstance(), page.UI_SelectSmartTrianer
  local only
  local function Go(name)
    maker = name
    selection:Close()
    Pairing.OpenList()
  end
  local pictures = {}
  for i = 1, #makers do pictures[i] = "" end
  page:SetDevicePage(1)
  selection:SetTitleText(TextOf("DEVICE_TITLE_MAKER"))
  selection:SetManufacturerScan(makers, pictures, Go)
  selection:SetScanText(TextOf("BTN_LABEL_SCAN"))
  selection:SetScanEvent(function()
    Go("")
    if not only then return end
    Offer(only, false)
    list:OnItemClick(only.Peripheral_ID, only)
  end)
  selection:Open()
  if not registry.BleAction:CanReachDevices() then return end
  registry.Connections:Scan(role.id)
  start(function()
    while registry.BleAction.isScan do
      wait(0.1)
      local found = registry.Connections:GetFound(role.id)
      only = #found == 1 and found[1].Peripheral_ID ~= registry:GetChosen(role.id) and found[1] or nil
      selection:SetScanText(only and only.Peripheral_name or TextOf("BTN_LABEL_SCAN"))
    end
  end, selection)
end

function Pairing.Open(onPage, forRole)
  page, role, maker = onPage, forRole, ""
  list = page.UI_DeviceList
  page.UI_DeviceConnection:Close()
  page:SetAutoPairOpen(false)
  local makers = role.id == 0 and KnownMakers() or {}
  if #makers > 1 then AskForMaker(makers) else Pairing.OpenList() end
end

function Pairing.OpenList()
  offered = {}
  list.isClickConnect = false
  page:SetDevicePage(2)
  list:Open(role.sport)
  list:SetRescanEvent(Pairing.Search)
  OfferConnected(BleManager.GetInstance())
  Pairing.Search()
end

function Pairing.Search()
  local registry = BleManager.GetInstance()
  local transport = registry.BleAction
  if not transport:CanReachDevices() then
    list:ScanStatus(false)
    return list:SetTitle(TextOf("DEVICE_LIST_NO_BLUETOOTH"))
  end
  list:SetTitle(TextOf(role.name))
  list:ScanStatus(true)
  if transport:LacksAntKey() then list:SetTip(TextOf("DEVICE_LIST_NO_ANT_KEY")) end
  start(function()
    registry.Connections:Scan(role.id)
    while not transport.isScan do  -- another device is just being connected
      wait(0.2)
      registry.Connections:Scan(role.id)
    end
    local function OfferFound()
      for _, device in ipairs(registry.Connections:GetFound(role.id)) do Offer(device, false) end
    end
    repeat
      wait(0.1)
      OfferFound()
    until not transport.isScan
    if not next(offered) then
      maker = ""  -- another one's trainer is better than none
      OfferFound()
    end
    list:ScanStatus(false)
    if not next(offered) then list:SetTitle(TextOf("DEVICE_LIST_NOTHING")) end
  end, list)
end

function Pairing.Stop()
  local transport = BleManager.GetInstance().BleAction
  if transport.isScan then transport:StopScanning() end
end

function Pairing.Connect(id, device)
  local registry = BleManager.GetInstance()
  local item = list:GetDeviceItem(id)
  item:Connecting()
  registry:PressUIToConnectAction(id, role.id, device.Source)
  start(function()
    local told = 0
    for _ = 1, CONNECTION_TIME * 10 do
      -- A bike that only reports never becomes the trainer, but it's connected all the same.
      if registry.Connections:HasTold(id) then told = told + 1 end
      -- A treadmill may be found among the trainers; its values are on another tab.
      local runs = IsForRunning(id)
      if registry:GetChosen(role.id) == id or runs or told > 20 then
        item:Connected()
        wait(0.5)  -- long enough to be read
        page:ClickBack()
        if runs then page.UI_DeviceConnection:ClickBtnRunning() end
        if page.IsForWarmup and role.id ~= HEART_RATE then page:ClickBack() end  -- now he can ride
        return
      end
      if not registry.Connections:GetDevice(id) then break end
      wait(0.1)
    end
    item:Connect()
    list:SetTitle(TextOf("DEVICE_LIST_NO_ANSWER"))
    list.isClickConnect = false
  end, list)
end
