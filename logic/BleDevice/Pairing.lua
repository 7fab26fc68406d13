-- The search for a device of one role, and the tap that connects it.
Pairing = {}

local CONNECTION_TIME = 10  -- seconds, until it has also said what it measures

local page, list, role, offered

local function Offer(device, isInUse)
  if not device or offered[device.Peripheral_ID] then return end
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

function Pairing.Open(onPage, forRole)
  page, role, offered = onPage, forRole, {}
  list = page.UI_DeviceList
  list.isClickConnect = false
  page.UI_DeviceConnection:Close()
  page:SetAutoPairOpen(false)
  page:SetDevicePage(2)
  list:Open(role.sport)
  list:SetRescanEvent(Pairing.Search)
  OfferConnected(BleManager.GetInstance())
  Pairing.Search()
end

function Pairing.Search()
  local registry = BleManager.GetInstance()
  local transport = registry.BleAction
  list:SetTitle(TextOf(role.name))
  list:ScanStatus(true)
  start(function()
    registry.Logic:Scan(role.id)
    while not transport.isScan do  -- another device is just being connected
      wait(0.2)
      registry.Logic:Scan(role.id)
    end
    repeat
      wait(0.1)
      for _, device in ipairs(registry.Logic:GetFound(role.id)) do Offer(device, false) end
    until not transport.isScan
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
  registry:PressUIToConnectAction(id, role.id, device.Ble_source)
  start(function()
    for _ = 1, CONNECTION_TIME * 10 do
      if registry:GetChosen(role.id) == id then
        item:Connected()
        wait(0.5)  -- long enough to be read
        return page:ClickBack()
      end
      if not registry.Logic:GetDevice(id) then break end
      wait(0.1)
    end
    item:Connect()
    list:SetTitle(TextOf("DEVICE_LIST_NO_ANSWER"))
    list.isClickConnect = false
  end, list)
end
