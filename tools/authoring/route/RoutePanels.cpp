#include "tools/authoring/route/RoutePanels.h"

#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Names.h"
#include "engine/ui/Style.h"
#include "tools/authoring/route/Copies.h"
#include "tools/routes/roads/M_RouteBase.h"

namespace vorlix {

static double NumberIn(const std::string& text) {
  const auto number = ParseNumber(Trim(text));
  if (!number) throw std::runtime_error("\"" + text + "\" is no number");
  return *number;
}

// ---- Markers

void MarkerPanel::OnCreated() {
  m_addAfter->Clicked.Add([this] { AddAfter.Raise(); });
  m_remove->Clicked.Add([this] { Remove.Raise(); });
  m_findName->Clicked.Add([this] { FindName.Raise(); });
  const auto within = [](double value, double limit) {
    if (!(std::abs(value) <= limit)) throw std::runtime_error(Shortest(value) + " is nowhere on earth");
    return value;
  };
  Bind(*m_latitude, [=](MarkedRoute& route, size_t i, const std::string& text) {
    GeoPoint place = ToGeo(route.markers[i].place, route.draft.origin);
    place.Latitude = within(NumberIn(text), 85);
    route.MoveTo(i, place);
  });
  Bind(*m_longitude, [=](MarkedRoute& route, size_t i, const std::string& text) {
    GeoPoint place = ToGeo(route.markers[i].place, route.draft.origin);
    place.Longitude = within(NumberIn(text), 180);
    route.MoveTo(i, place);
  });
  Bind(*m_height, [](MarkedRoute& route, size_t i, const std::string& text) {
    const double height = NumberIn(text);
    if (!(height > -450 && height < 9000)) throw std::runtime_error("no road is " + text + " m high");
    route.markers[i].place.y = height;
    route.markers[i].isAsHighAsLand = false;
  });
  Bind(*m_surface, [](MarkedRoute& route, size_t i, const std::string& text) {
    const std::string wanted = ToLower(Trim(text)), before = i > 0 ? route.SurfaceAt(i - 1) : "asphalt";
    route.markers[i].surface = wanted == before ? "" : wanted;
  });
  Bind(*m_street, [](MarkedRoute& route, size_t i, const std::string& text) { route.markers[i].street = Trim(text); });
}

void MarkerPanel::Bind(InputField& field, const Change& change) {
  auto before = std::make_shared<std::string>();
  field.Changed.Add({this, [&field, before](const std::string& text) {
                       if (!field.IsFocused()) *before = text;  // the page has written it
                     }});
  field.EndEdit.Add({this, [this, before, change](const std::string& text) {
                       if (text == *before) return;
                       Edited.Raise([&](MarkedRoute& route, size_t i) { change(route, i, text); });
                     }});
}

void MarkerPanel::Show(const MarkedRoute& route, size_t chosen) {
  const bool isThere = chosen < route.markers.size();
  m_card->SetActive(isThere);
  if (isThere) {
    auto& marker = route.markers[chosen];
    const GeoPoint place = ToGeo(marker.place, route.draft.origin);
    m_head->SetText("Marker " + std::to_string(chosen));
    m_latitude->SetText(Format(place.Latitude, "0.00000"));
    m_longitude->SetText(Format(place.Longitude, "0.00000"));
    m_height->SetText(Format(marker.place.y, "0.0"));
    m_surface->SetText(route.SurfaceAt(chosen));
    m_street->SetText(marker.street);
  }
  const auto marks = M_RouteBase::FindMainRoad();
  const auto kilometres = route.GetKilometres(), heights = route.GetHeights();
  ShowCopies(*m_content, *m_row, marks.size(), [&](Object& row, size_t i) {
    const auto write = [&](const char* part, const std::string& text) { row.Find(part)->Get<Text>()->SetText(text); };
    write("ID", marks[i].ID);
    write("TotalDistance", Format(kilometres[i], "0.00") + " km");
    write("ELE", Format(heights[i], "0") + " m");
    const double way = i > 0 ? (kilometres[i] - kilometres[i - 1]) * 1000 : 0;
    const double grade = i > 0 ? Ratio(heights[i] - heights[i - 1], way) * 100 : 0;
    write("Grade", i > 0 ? Replace(Format(grade, "0.0"), "-", "−") + " %" : "");
    row.Get<Image>()->SetColour(Style::GetColour(i == chosen ? "raised" : "clear"));
    row.Get<Button>()->Clicked.Set({this, [this, i] { Chosen.Raise(i); }});
  });
}

// ---- Land

void LandPanel::OnCreated() {
  for (auto& land : EnumNames<Land>())
    if (auto* button = m_choice->Find(land.name))
      button->Get<Button>()->Clicked.Add({this, [this, value = EnumOf<Land>(land.name)] { LandChosen.Raise(value); }});
  m_isLoop->Changed.Add({this, [this](bool isOn) { LoopChosen.Raise(isOn); }});
  m_useHeights->Changed.Add({this, [this](bool isOn) { HeightsChosen.Raise(isOn); }});
  m_country->EndEdit.Add({this, [this](const std::string& text) { CountryChosen.Raise(ToLower(Trim(text))); }});
  m_place->Clicked.Add({this, [this] { Placed.Raise(ToLower(Trim(m_thing->GetText()))); }});
  m_saveObj->Clicked.Add({this, [this] { SaveObj.Raise(); }});
  m_saveDoors->Clicked.Add({this, [this] { SaveDoors.Raise(); }});
  ShowThings({}, {});
}

void LandPanel::Show(const RouteDraft& draft) {
  for (auto& land : EnumNames<Land>()) {
    auto* button = m_choice->Find(land.name);
    if (!button) continue;
    const bool isChosen = EnumOf<Land>(land.name) == draft.land;
    button->Get<Image>()->SetColour(Style::GetColour(isChosen ? "raised" : "background"));
    button->Get<Image>()->SetEdge(isChosen ? 3 : 0, Style::GetColour("accent"));
  }
  m_isLoop->SetOnQuietly(draft.isLoop);
  m_useHeights->SetOnQuietly(!draft.heights.empty());
  if (!m_country->IsFocused()) m_country->SetText(draft.country);
}

void LandPanel::ShowThings(const std::map<std::string, int>& things, const std::set<std::string>& without) {
  std::vector<std::pair<int, std::string>> rows;
  for (auto& [name, many] : things) rows.emplace_back(-many, name);
  for (auto& name : without) rows.emplace_back(0, name);
  std::sort(rows.begin(), rows.end());
  ShowCopies(*m_content, *m_row, rows.size(), [&](Object& row, size_t i) {
    const auto& [many, name] = rows[i];
    const Colour colour = Style::GetColour(many < 0 ? "text" : "muted");
    for (auto [part, text] : {std::pair("Name", name), {"Many", many < 0 ? std::to_string(-many) : "none"}})
      row.Find(part)->Get<Text>()->SetText(text), row.Find(part)->Get<Text>()->SetColour(colour);
    row.Find("btn_Remove/Icon")->Get<Image>()->SetSprite(Sprites::Find(many < 0 ? "icon_remove" : "icon_plus"));
    row.Find("btn_Remove")->Get<Button>()->Clicked.Set({this, [this, name = name] { Removed.Raise(name); }});
  });
}

// ---- Files

void FileChooser::OnCreated() { m_close->Clicked.Add({this, &FileChooser::Close}); }

void FileChooser::Open(const std::string& title, const std::string& hint, std::vector<fs::path> files,
                       Action<const fs::path&> onChosen, bool hasMeasures) {
  SetActive(true);
  m_title->SetText(title);
  m_hint->SetText(hint);
  m_measures->SetActive(hasMeasures);
  ShowCopies(*m_content, *m_row, files.size(), [&](Object& row, size_t i) {
    row.Find("Text")->Get<Text>()->SetText(files[i].filename().string());
    row.Get<Button>()->Clicked.Set({this, [this, file = files[i], onChosen] {
                                      Close();
                                      onChosen(file);
                                    }});
  });
}

void FileChooser::Close() { SetActive(false); }

FileChooser::Measures FileChooser::GetMeasures() const {
  return {NumberIn(m_width->GetText()), NumberIn(m_lowest->GetText()), NumberIn(m_highest->GetText())};
}

static const Registered<MarkerPanel, LandPanel, FileChooser> registered;

}  // namespace vorlix
