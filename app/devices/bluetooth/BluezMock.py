"""Plays the computer's Bluetooth service with a trainer in reach, for tests of the real back end.

Like the real one it answers slowly, forgets a device soon after a scan, begins none while the last one is still ending,
tells a connection's services late, and echoes what it's told to write.
Run by: python3 -m dbusmock --system --template BluezMock.py
"""
import dbus
from dbusmock import OBJECT_MANAGER_IFACE, mockobject
from dbusmock.templates import bluez5
from dbusmock.templates.bluez5 import ADAPTER_IFACE, DEVICE_IFACE
from gi.repository import GLib

BUS_NAME = 'org.bluez'
MAIN_OBJ = '/'
SYSTEM_BUS = True
IS_OBJECT_MANAGER = True

SERVICE, CHARACTERISTIC = 'org.bluez.GattService1', 'org.bluez.GattCharacteristic1'
ADAPTER = '/org/bluez/hci0'
DEVICE = ADAPTER + '/dev_C0_FF_EE_00_00_01'
MACHINE = DEVICE + '/service000a'


def full(uuid):
    return f'0000{uuid}-0000-1000-8000-00805f9b34fb'


def data(*values):
    return dbus.Array([dbus.Byte(v) for v in values], signature='y', variant_level=1)


def later(milliseconds, action, *arguments):
    GLib.timeout_add(milliseconds, lambda: action(*arguments) and False)


def change(path, interface, **properties):
    if path in mockobject.objects:
        typed = {name: dbus.Boolean(v) if isinstance(v, bool) else v for name, v in properties.items()}
        mockobject.objects[path].UpdateProperties(interface, typed)


def add(path, interface, properties, methods):
    root = mockobject.objects['/']
    root.AddObject(path, interface, properties, methods)
    root.EmitSignal(OBJECT_MANAGER_IFACE, 'InterfacesAdded', 'oa{sa{sv}}',
                    [dbus.ObjectPath(path), {interface: properties}])


def remove(path, interface):
    root = mockobject.objects['/']
    if path in mockobject.objects:
        root.RemoveObject(path)
        root.EmitSignal(OBJECT_MANAGER_IFACE, 'InterfacesRemoved', 'oas', [dbus.ObjectPath(path), [interface]])


def hold():
    """A strap that the computer has connected already: it doesn't advertise."""
    bluez5.AddDevice(mockobject.objects['/'], 'hci0', 'C0:FF:EE:00:00:02', 'Held strap')
    strap = ADAPTER + '/dev_C0_FF_EE_00_00_02'
    mockobject.objects[strap].props[DEVICE_IFACE].pop('RSSI', None)
    change(strap, DEVICE_IFACE, Connected=True,
           UUIDs=dbus.Array([full('180d')], signature='s', variant_level=1))


def appear():
    if DEVICE in mockobject.objects:
        return
    bluez5.AddDevice(mockobject.objects['/'], 'hci0', 'C0:FF:EE:00:00:01', 'Smart Bike')
    device = mockobject.objects[DEVICE]
    device.AddMethods(DEVICE_IFACE, [('Connect', '', '', connect), ('Disconnect', '', '', disconnect)])
    kind = dbus.Dictionary({full('1826'): data(1, 0x20, 0)}, signature='sv', variant_level=1)  # a bike
    device.EmitSignal(dbus.PROPERTIES_IFACE, 'PropertiesChanged', 'sa{sv}as', [DEVICE_IFACE, {'ServiceData': kind}, []])
    change(DEVICE, DEVICE_IFACE, UUIDs=dbus.Array([full('1826')], signature='s', variant_level=1))


@dbus.service.method(ADAPTER_IFACE, in_signature='', out_signature='')
def start_discovery(adapter):
    if getattr(adapter, 'is_ending', False):
        raise dbus.exceptions.DBusException('Operation already in progress', name='org.bluez.Error.InProgress')
    later(100, appear)


@dbus.service.method(ADAPTER_IFACE, in_signature='', out_signature='')
def stop_discovery(adapter):
    adapter.is_ending = True
    later(500, setattr, adapter, 'is_ending', False)
    device = mockobject.objects.get(DEVICE)
    if device and not device.connected:
        remove(DEVICE, DEVICE_IFACE)


@dbus.service.method(DEVICE_IFACE, in_signature='', out_signature='')
def connect(device):
    device.connected = True
    later(300, lambda: change(DEVICE, DEVICE_IFACE, Connected=True))
    later(400, lambda: change(DEVICE, DEVICE_IFACE, ServicesResolved=True))
    later(600, tell_services)


@dbus.service.method(DEVICE_IFACE, in_signature='', out_signature='')
def disconnect(device):
    device.connected = False
    change(DEVICE, DEVICE_IFACE, Connected=False, ServicesResolved=False)
    for path in [p for p in mockobject.objects if p.startswith(MACHINE)]:
        remove(path, SERVICE if path == MACHINE else CHARACTERISTIC)


def tell_services():
    add(MACHINE, SERVICE, {'UUID': full('1826'), 'Primary': True, 'Device': dbus.ObjectPath(DEVICE)}, [])
    for number, uuid in enumerate(['2acc', '2ad2', '2ad9'], 1):
        add(f'{MACHINE}/char000{number}', CHARACTERISTIC,
            {'UUID': full(uuid), 'Service': dbus.ObjectPath(MACHINE), 'Value': data()},
            [('ReadValue', 'a{sv}', 'ay', read), ('WriteValue', 'aya{sv}', '', write),
             ('StartNotify', '', '', start_notify), ('StopNotify', '', '', '')])


@dbus.service.method(CHARACTERISTIC, in_signature='a{sv}', out_signature='ay')
def read(_characteristic, _options):
    return dbus.Array([dbus.Byte(v) for v in (2, 0x40, 0, 0, 0x0c, 0x20, 0, 0)], signature='y')


@dbus.service.method(CHARACTERISTIC, in_signature='aya{sv}', out_signature='')
def write(characteristic, value, options):
    if value[0] == 0x99:  # out of reach
        return disconnect(mockobject.objects[DEVICE])
    answer = [0x80, value[0], 1]
    kind = 1 if options['type'] == 'request' else 0
    change(characteristic.path, CHARACTERISTIC, Value=data(*answer, kind, *value[1:]))


@dbus.service.method(CHARACTERISTIC, in_signature='', out_signature='')
def start_notify(characteristic):
    if characteristic.path.endswith('2'):  # 30 km/h, 90 rpm, 200 W
        later(50, lambda: change(characteristic.path, CHARACTERISTIC,
                                 Value=data(0x44, 0, 0xb8, 0x0b, 0xb4, 0, 0xc8, 0)))


def switch_on():
    bluez5.AddAdapter(mockobject.objects['/'], 'hci0', 'test computer')
    mockobject.objects[ADAPTER].AddMethods(ADAPTER_IFACE, [('StartDiscovery', '', '', start_discovery),
                                                           ('StopDiscovery', '', '', stop_discovery)])
    hold()


def load(mock, parameters):
    bluez5.load(mock, parameters)
    later(100, switch_on)
