// What stands beside the map: the chosen marker with all others, the land, and files to choose from.
#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Widgets.h"
#include "tools/authoring/route/MarkedRoute.h"

namespace vorlix {

class MarkerPanel : public Component {
 public:
  Event<size_t> Chosen;
  Event<> AddAfter, Remove, FindName;
  /// Changes the chosen marker; raises an exception for what makes no sense.
  Event<const std::function<void(MarkedRoute&, size_t)>&> Edited;

  /// The one that's worked on.
  void Show(const MarkedRoute& route, size_t chosen);
  void OnCreated() override;
  static void Describe(Description<MarkerPanel>&) {}

 private:
  using Change = std::function<void(MarkedRoute&, size_t, const std::string&)>;
  void Bind(InputField& field, const Change& change);

  Child<Object> m_card{this, "Marker"}, m_content{this, "List/Viewport/Content"};
  Child<Object> m_row{this, "List/Viewport/Content/Mark"};
  Child<ScrollView> m_list{this, "List"};
  Child<Text> m_head{this, "Marker/Head"};
  Child<Button> m_addAfter{this, "Marker/btn_AddAfter"}, m_remove{this, "Marker/btn_RemoveMarker"},
      m_findName{this, "Marker/btn_FindName"};
  Child<InputField> m_latitude{this, "Marker/Lat/Field"}, m_longitude{this, "Marker/Lng/Field"},
      m_height{this, "Marker/ELE/Field"}, m_surface{this, "Marker/EasyroadType/Field"},
      m_street{this, "Marker/StreetName/Field"};
};

class LandPanel : public Component {
 public:
  using Land = RoutePlan::Land;
  Event<Land> LandChosen;
  Event<bool> LoopChosen, HeightsChosen;
  Event<const std::string&> CountryChosen;
  Event<const std::string&> Removed, Placed;  // a kind of thing; removed ones come back the same way
  Event<> SaveObj, SaveDoors;

  void Show(const RouteDraft& draft);
  /// Kinds of things with how many there are, the most frequent ones first.
  void ShowThings(const std::map<std::string, int>& things, const std::set<std::string>& without);
  void OnCreated() override;
  static void Describe(Description<LandPanel>&) {}

 private:
  Child<Object> m_choice{this, "Kinds/Choice"}, m_content{this, "List/Viewport/Content"};
  Child<Object> m_row{this, "List/Viewport/Content/Thing"};
  Child<InputField> m_country{this, "Kinds/Choice/inp_Country"}, m_thing{this, "Place/inp_Thing"};
  Child<Toggle> m_isLoop{this, "Kinds/IsLoop"}, m_useHeights{this, "Kinds/UseHeights"};
  Child<Button> m_place{this, "Place/btn_Place"}, m_saveObj{this, "Files/btn_SaveObj"},
      m_saveDoors{this, "Files/btn_SaveDoors"};
};

/// A list of files over the page.
class FileChooser : public Component {
 public:
  struct Measures {
    double width = 0, lowest = 0, highest = 0;  // of a height map, in metres
  };
  /// The action hears which one it is; none when the list is closed. Measures are asked for where somebody wants them.
  void Open(const std::string& title, const std::string& hint, std::vector<std::filesystem::path> files,
            Action<const std::filesystem::path&> onChosen, bool hasMeasures = false);
  void Close();
  Measures GetMeasures() const;
  void OnCreated() override;
  static void Describe(Description<FileChooser>&) {}

 private:
  Child<Text> m_title{this, "Panel/Title"}, m_hint{this, "Panel/Hint"};
  Child<Object> m_content{this, "Panel/List/Viewport/Content"}, m_row{this, "Panel/List/Viewport/Content/File"};
  Child<Object> m_measures{this, "Panel/Measures"};
  Child<Button> m_close{this, "Panel/btn_Close"};
  Child<InputField> m_width{this, "Panel/Measures/Width/Field"}, m_lowest{this, "Panel/Measures/Lowest/Field"},
      m_highest{this, "Panel/Measures/Highest/Field"};
};

}  // namespace vorlix
