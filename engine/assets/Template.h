// Templates: trees of objects written as XML, which pages and rows are made from.
//
//   <Object name="FunBtn" component="UI_FunBtn" rect="top stretch 0 96">
//     <with m_netState="net_0 net_1 net_2"/>                       fields that aren't attributes of the element
//     <Button name="BtnSetting" sprite="icon_setting"/>            an element is an object with that component
//     <Toggle name="BtnAnswer">
//       <on event="Changed" object="." call="OnCheckClick" value="1"/>
//     </Toggle>
//     <include src="parts/row.xml" name="First" title="ROW_ONE"/>  fills "{title}" there; its children go to <slot/>
//   </Object>
//
// An attribute sets the first component's field of that name. References are paths from the file's root; "." is the
// root itself. Lists are separated by blanks, or by "|" where texts hold blanks. `<with component="X" …/>` adds one
// more component, and `<with><m_list name="a" size="1"/>…</with>` fills lists of records.
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Object.h"

namespace vorlix {

class Template {
 public:
  /// Gives the text of an included file.
  using Source = std::function<std::optional<std::string>(const std::string& name)>;

  /// Raises std::runtime_error with one line ("file:line: what") a fault.
  static std::shared_ptr<Template> Parse(std::string name, std::string_view xml, const Source& source = {});
  ~Template();
  Template(const Template&) = delete;

  /// A new tree below a parent, or a root of the current scene.
  Object& Make(Object* parent) const { return m_root->Copy(parent); }
  /// The pattern itself, which never wakes.
  const Object& GetRoot() const { return *m_root; }
  const std::string& GetName() const { return m_name; }
  /// Declared children that the views of this template wouldn't find: "PageName: Path/To/Child (UI_View)".
  std::vector<std::string> MissingChildren() const;
  /// What its views fill is empty from now on, until they do.
  void ForgetSamples();

  /// Rooms above give elements attributes of their own, like "rect". They're applied before the fields.
  static void AddAttribute(std::string name, std::function<void(Object& object, std::string_view value)> apply);

 private:
  explicit Template(std::string name) : m_name(std::move(name)) {}
  std::string m_name;
  Object* m_root = nullptr;
};

}  // namespace vorlix
