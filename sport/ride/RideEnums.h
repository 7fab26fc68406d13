// What a ride can be: its kind, sport, route, display, sources of values and states.
#pragma once

namespace vorlix {

enum class ControllerType { Dev, Workout, FreeRide, Event, Competition, Test, GroupRide, GroupTraining, GroupERG };
enum class SportMode { Cycling, Running };
enum class RouteMode { General, Loop };
enum class DisplayMode { World, Video, Dashboard, All };
enum class SpeedMode { NoDevice, Power, Cadence, Speed };
enum class RunningSpeedMode { NoDevice, RunningCadence, RunningSpeed };
enum class RecordType { NULL_, ROUTE, EVENT, COMPETITION, GROUPRIDE };
enum class PlayerInfoType { Default, Competition };
enum class RideFilter { WKG, Power, Distance, Duration, Pace, Friend };
enum class WindDragType { None, Order, Fixed };  // Order: by the riders ahead
enum class OutputValueSource { Fixed, BLE, Custom, Auto };
enum class InputValueSource { Fixed, Terrain, Custom };
enum class RideStatus { Build, ResourceReady, Ready, Start, Riding, Pause, Over };

}  // namespace vorlix
