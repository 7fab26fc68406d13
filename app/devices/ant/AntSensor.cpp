#include "app/devices/ant/AntSensor.h"

#include <cmath>

#include "app/devices/BleManager.h"
#include "app/devices/ant/AntDevices.h"
#include "app/devices/bluetooth/Gatt.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"

namespace vorlix {
namespace {

constexpr uint8_t Toggle = 0x80;  // changes with every fourth message, and says nothing else
constexpr uint8_t GeneralData = 16, PowerOnly = 16, TrainerData = 25, Identity = 80, NoValue = 0xff;

struct Maker {
  int id;
  std::string_view name;
};
constexpr Maker Makers[] = {{1, "Garmin"},
                            {2, "Garmin"},
                            {3, "Zephyr"},
                            {4, "Dayton"},
                            {5, "Idt"},
                            {6, "Srm"},
                            {7, "Quarq"},
                            {8, "Ibike"},
                            {9, "Saris"},
                            {10, "SparkHk"},
                            {11, "Tanita"},
                            {12, "Echowell"},
                            {13, "DynastreamOem"},
                            {14, "Nautilus"},
                            {15, "Dynastream"},
                            {16, "Timex"},
                            {17, "Metrigear"},
                            {18, "Xelic"},
                            {19, "Beurer"},
                            {20, "Cardiosport"},
                            {21, "AAndD"},
                            {22, "Hmm"},
                            {23, "Suunto"},
                            {24, "ThitaElektronik"},
                            {25, "Gpulse"},
                            {26, "CleanMobile"},
                            {27, "PedalBrain"},
                            {28, "Peaksware"},
                            {29, "Saxonar"},
                            {30, "LemondFitness"},
                            {31, "Dexcom"},
                            {32, "WahooFitness"},
                            {33, "OctaneFitness"},
                            {34, "Archinoetics"},
                            {35, "TheHurtBox"},
                            {36, "CitizenSystems"},
                            {37, "Magellan"},
                            {38, "Osynce"},
                            {39, "Holux"},
                            {40, "Concept2"},
                            {42, "OneGiantLeap"},
                            {43, "AceSensor"},
                            {44, "BrimBrothers"},
                            {45, "Xplova"},
                            {46, "PerceptionDigital"},
                            {47, "Bf1systems"},
                            {48, "Pioneer"},
                            {49, "Spantec"},
                            {50, "Metalogics"},
                            {51, "4iiiis"},
                            {52, "SeikoEpson"},
                            {53, "SeikoEpsonOem"},
                            {54, "IforPowell"},
                            {55, "MaxwellGuider"},
                            {56, "StarTrac"},
                            {57, "Breakaway"},
                            {58, "AlatechTechnologyLtd"},
                            {59, "MioTechnologyEurope"},
                            {60, "Rotor"},
                            {61, "Geonaute"},
                            {62, "IdBike"},
                            {63, "Specialized"},
                            {64, "Wtek"},
                            {65, "PhysicalEnterprises"},
                            {66, "NorthPoleEngineering"},
                            {67, "Bkool"},
                            {68, "Cateye"},
                            {69, "StagesCycling"},
                            {70, "Sigmasport"},
                            {71, "Tomtom"},
                            {72, "Peripedal"},
                            {73, "Wattbike"},
                            {76, "Moxy"},
                            {77, "Ciclosport"},
                            {78, "Powerbahn"},
                            {79, "AcornProjectsAps"},
                            {80, "Lifebeam"},
                            {81, "Bontrager"},
                            {83, "Scosche"},
                            {84, "Magura"},
                            {85, "Woodway"},
                            {86, "Elite"},
                            {87, "NielsenKellerman"},
                            {88, "DkCity"},
                            {89, "Tacx"},
                            {90, "DirectionTechnology"},
                            {91, "1partcarbon"},
                            {92, "Wattbike"},
                            {93, "InsideRideTechnologies"},
                            {94, "SoundOfMotion"},
                            {95, "Stryd"},
                            {96, "Icg"},
                            {97, "MiPulse"},
                            {98, "BsxAthletics"},
                            {99, "Look"},
                            {100, "CampagnoloSrl"},
                            {101, "BodyBikeSmart"},
                            {102, "Praxisworks"},
                            {103, "LimitsTechnology"},
                            {104, "TopactionTechnology"},
                            {105, "Cosinuss"},
                            {106, "Fitcare"},
                            {107, "Magene"},
                            {108, "GiantManufacturingCo"},
                            {109, "Tigrasport"},
                            {110, "Salutron"},
                            {255, "Development"},
                            {257, "Healthandlife"},
                            {258, "Lezyne"},
                            {259, "ScribeLabs"},
                            {260, "Zwift"},
                            {261, "Watteam"},
                            {262, "Recon"},
                            {263, "FaveroElectronics"},
                            {264, "Dynovelo"},
                            {265, "Strava"},
                            {266, "Precor"},
                            {267, "Bryton"},
                            {268, "Sram"},
                            {269, "Navman"},
                            {270, "Cobi"},
                            {271, "Spivi"},
                            {272, "MioMagellan"},
                            {273, "Evesports"},
                            {274, "SensitivusGauge"},
                            {275, "Podoon"},
                            {276, "LifeTimeFitness"},
                            {277, "FalcoEMotors"},
                            {5759, "Actigraphcorp"}};

}  // namespace

std::string_view AntPages::GetManufacturer(int id) {
  const auto* maker = std::ranges::find(Makers, id, &Maker::id);
  return maker == std::end(Makers) ? "" : maker->name;
}

// ---- What it says

AntPages::Kinds AntPages::Read(std::string_view kind, ByteView page, ChannelDataBase& readings, double now) {
  if (page.size() != 8) return std::nullopt;
  const int number = page[0] & ~Toggle;
  auto word = [&](size_t place) { return ByteReader{page, place}.Get<uint16_t>(); };
  auto seconds = [&](size_t place) { return float(word(place)) / 1024; };
  BleDataType kinds;
  auto countCrank = [&](size_t at) {
    Gatt::CountCrank(word(at + 2), seconds(at), readings.CSC_CumulativeCrankRevolutions,
                     readings.CSC_LastCrankEventTime, readings, now);
    kinds.CadenceData = true;
  };
  auto countWheel = [&](size_t at) {
    Gatt::CountWheel(word(at + 2), seconds(at), readings.CSC_CumulativeWheelRevolutions,
                     readings.CSC_LastWheelEventTime, readings, now);
    kinds.SpeedData = true;
  };
  auto takeCadence = [&](uint8_t rpm) {
    if (rpm != NoValue) readings.RPM = rpm, kinds.CadenceData = true;
  };
  auto countNews = [&](uint8_t count) {
    if (std::exchange(readings.newsCount, int(count)) != count) readings.newsAt = now;
  };

  if (kind == "AntFEC" && number == GeneralData) {
    if (word(4) != 0xffff) readings.Speed = std::floor(float(word(4)) * 0.0036f + 0.5f), kinds.SpeedData = true;
    // Some trainers hear a strap themselves.
    if (page[6] != 0 && page[6] != NoValue) readings.BPM = page[6], kinds.HeartRateData = true;
  } else if (kind == "AntFEC" && number == TrainerData) {
    const int watts = word(5) & 0xfff;
    if (watts != 0xfff) readings.Watt = watts, kinds.PowerData = true;
    takeCadence(page[2]);
  } else if (kind == "AntPower" && number == PowerOnly) {
    if (word(6) != 0xffff) readings.Watt = word(6), kinds.PowerData = true;
    takeCadence(page[3]);
    countNews(page[1]);
  } else if (kind == "AntHeartRate") {
    if (page[7] != NoValue) readings.BPM = page[7], kinds.HeartRateData = true;
    countNews(page[6]);
  } else if (kind == "AntCadence" && number <= 5) {
    countCrank(4);
  } else if (kind == "AntSpeed" && number <= 5) {
    countWheel(4);
  } else if (kind == "AntSpeedCadence") {
    countCrank(0), countWheel(4);
  }
  return kinds == BleDataType() ? std::nullopt : Kinds(kinds);
}

void AntSensor::OnCharacteristic(Id kind) {
  Transport().NotifyUUID(kind, Text(AntBridge::Service), PeripheralID);
  if (kind != "AntFEC") return;
  Offer({.ControlData = true});
  TakeControl(TrainerProtocol::FitnessEquipment);
  const UserConfiguration own{UserConfiguration::UsualBike, BleManager::Instance->GetRiderWeight()};
  Transport().Write(kind, Text(AntBridge::Service), PeripheralID, true, own.ToPage());
  for (uint8_t page : {Identity, TrainerCapabilities::Page, UserConfiguration::Page}) Ask(page);
}

void AntSensor::Ask(uint8_t page) {
  m_asked.insert(page);
  Transport().ReadUUID(std::to_string(page), Text(AntBridge::Service), PeripheralID);
}

std::optional<BleDataType> AntSensor::Read(Id kind, ByteView page, ChannelDataBase& readings) {
  if (page.size() != 8) return std::nullopt;
  if (kind == D_AntManager::ManufacturerPage) return ReadMaker(page), std::nullopt;
  if (kind == "AntFEC") {
    const uint8_t number = page[0] & ~Toggle;
    const bool isAnswer = m_asked.erase(number) > 0;
    if (number == GeneralData) CountOn(page);
    if (isAnswer && number == CommandStatus::Page) HearStatus(page);
    if (isAnswer && number == TrainerCapabilities::Page) trainerCapabilities = TrainerCapabilities::From(page);
    if (isAnswer && number == UserConfiguration::Page) userConfiguration = UserConfiguration::From(page);
  }
  return AntPages::Read(kind, page, readings, Clock::RealTime());
}

/// The first page only tells where the trainer's counters stand.
void AntSensor::CountOn(ByteView page) {
  constexpr float Tick = 0.25f;
  elapsedTime += Tick * uint8_t(page[2] - m_lastTime.value_or(page[2]));
  distanceTraveled += uint8_t(page[3] - m_lastDistance.value_or(page[3]));
  m_lastTime = page[2], m_lastDistance = page[3];
}

/// Straps, cadence and speed sensors say who made them in one byte, everything else in two, with its model. A number is
/// no name to remember, so the maker joins it.
void AntSensor::ReadMaker(ByteView page) {
  const bool isSmall = (page[0] & ~Toggle) == 2;
  auto device = BleManager::Instance->BleInfoData.GetData(PeripheralID);
  if (!device) return;
  const Text maker(AntPages::GetManufacturer(isSmall ? page[1] : ByteReader{page, 4}.Get<uint16_t>()));
  device->Manufacturer_name = maker;
  if (!maker.empty() && !device->Peripheral_name.starts_with(maker)) device->Peripheral_name.insert(0, maker + " ");
  if (!isSmall) device->Model_number = std::to_string(ByteReader{page, 6}.Get<uint16_t>());
}

// ---- What it's told

void AntSensor::SendFrame(const Bytes& frame) {
  Transport().Write("AntFEC", Text(AntBridge::Service), PeripheralID, true, frame);
  Ask(CommandStatus::Page);
}

void AntSensor::SetWindSpeed(int kmh) {
  if (DeviceControlType != TrainerProtocol::NoControl) SendFrame(TrainerFrames::EquipmentWind(kmh));
}

void AntSensor::HearStatus(ByteView page) {
  const auto status = CommandStatus::From(page);
  if (status.status != 0) return;
  if (const auto grade = status.GetGrade(); grade && std::exchange(nowGrade, *grade) != *grade)
    Log::Trace("set oked: {}", int(*grade));
  OnFollowed();
}

void AntSensor::Describe(Description<AntSensor>& type) {
  using T = AntSensor;
  type.Base<BleDeviceBase>()
      .Offers<&T::distanceTraveled, &T::elapsedTime, &T::trainerCapabilities, &T::userConfiguration>()
      .Operation(
          "GetManufacturer", +[](int id) { return Text(AntPages::GetManufacturer(id)); });
}

static const Registered<AntSensor> registered;

}  // namespace vorlix
