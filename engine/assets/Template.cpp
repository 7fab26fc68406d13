#include "engine/assets/Template.h"

#include <pugixml.hpp>

#include "engine/base/values/Text.h"
#include "engine/scene/Builder.h"

namespace vorlix {
namespace {

std::map<std::string, std::function<void(Object&, std::string_view)>, std::less<>>& Attributes() {
  static std::map<std::string, std::function<void(Object&, std::string_view)>, std::less<>> attributes;
  return attributes;
}

/// The text of an attribute as any kind of value.
class AttributeReader : public Reader {
 public:
  AttributeReader(const Object& root, std::string text) : m_root(root), m_text(std::move(text)) {}
  Kind GetKind() const override { return Kind::Text; }
  void ForEachItem(FunctionRef<void(Reader&)> use) override {
    std::string_view separator = m_text.find('|') == std::string::npos ? " " : "|";
    for (auto& part : Split(m_text, separator)) {
      if (part.empty() && separator == " ") continue;
      AttributeReader item(m_root, part);
      use(item);
    }
  }
  void ForEachMember(FunctionRef<void(std::string_view, Reader&)>) override {
    throw std::runtime_error("this needs an element in <with>");
  }
  Referable* GetLive(IsKind isKind) override {
    if (m_text.empty()) return nullptr;
    auto* object = m_text == "." ? const_cast<Object*>(&m_root) : m_root.Find(m_text);
    if (!object) throw std::runtime_error("there's no object " + m_text);
    auto* found = isKind(object) ? object : FindBeside(object, isKind);
    if (!found) throw std::runtime_error("the object " + m_text + " has no such component");
    return found;
  }

 protected:
  bool Bool() override { return Value(m_text).ToBool(); }
  int64_t Integer() override { return Value(m_text).ToInteger(); }
  double Number() override { return Value(m_text).ToNumber(); }
  std::string_view Text() override { return m_text; }

 private:
  const Object& m_root;
  std::string m_text;
};

/// Elements of one name: a list of records, or a single one. In a list of lists each has its items as its text.
class ElementReader final : public AttributeReader {
 public:
  ElementReader(const Object& root, std::vector<pugi::xml_node> nodes, bool isItem = false)
      : AttributeReader(root, nodes.front().text().get()), m_root(root), m_nodes(std::move(nodes)), m_isItem(isItem) {}
  Kind GetKind() const override { return Kind::Map; }
  void ForEachItem(FunctionRef<void(Reader&)> use) override {
    if (m_isItem) return AttributeReader::ForEachItem(use);
    for (auto& node : m_nodes) {
      ElementReader item(m_root, {node}, true);
      use(item);
    }
  }
  void ForEachMember(FunctionRef<void(std::string_view, Reader&)> use) override {
    for (auto attribute : m_nodes.front().attributes()) {
      AttributeReader member(m_root, attribute.value());
      use(attribute.name(), member);
    }
  }

 private:
  const Object& m_root;
  std::vector<pugi::xml_node> m_nodes;
  bool m_isItem;
};

/// An operation of a component, as an event calls it.
struct BoundCall final : Callable {
  Ref<Component> target;
  std::string operation;
  std::vector<Value> constant;

  Value Call(Arguments arguments) override {
    auto& type = target->GetClass();
    if (!constant.empty()) arguments = constant;
    // An operation that wants nothing to know is told nothing.
    if (!type.FindOperation(operation, arguments.size()) && type.FindOperation(operation, 0)) arguments = {};
    return type.Call(Whole(target.Get()), operation, arguments);
  }
  bool IsLive() const override { return bool(target); }
  std::shared_ptr<Callable> InCopy(const Twin& twin) const override {
    auto copy = std::make_shared<BoundCall>(*this);
    copy->target = dynamic_cast<Component*>(twin(target.Get()));
    return copy;
  }
};

class BoundReader final : public AttributeReader {
 public:
  BoundReader(const Object& root, std::shared_ptr<Callable> function)
      : AttributeReader(root, ""), m_function(std::move(function)) {}
  std::shared_ptr<Callable> GetFunction() override { return m_function; }

 private:
  std::shared_ptr<Callable> m_function;
};

/// Builds the pattern of one template.
class Assembler {
 public:
  explicit Assembler(const Template::Source& source) : m_source(source) {}

  Object* Build(const std::string& file, std::string_view xml) {
    auto* root = BuildFile(file, xml, nullptr, {});
    // Fields come last: they may point at objects that are written further down.
    for (size_t i = 0; i < m_later.size(); ++i) Try(m_later[i].place, m_later[i].apply);
    if (!m_problems.empty()) {
      if (root) Builder::Free(*root);
      throw std::runtime_error(Join(m_problems, "\n"));
    }
    return root;
  }

 private:
  /// One file being read: its root, what "{…}" stands for, and where the including file's children go.
  struct File {
    std::string name;
    std::string text;
    pugi::xml_document document;
    Object* root = nullptr;
    std::map<std::string, std::string, std::less<>> values;
    pugi::xml_node inserted;
    File* includer = nullptr;
    bool hasSlot = false;
  };
  struct Later {
    std::string place;
    std::function<void()> apply;
  };

  std::string PlaceOf(const File& file, pugi::xml_node node) const {
    auto offset = std::min<size_t>(size_t(std::max<ptrdiff_t>(node.offset_debug(), 0)), file.text.size());
    return file.name + ":" +
           std::to_string(1 + std::count(file.text.begin(), file.text.begin() + ptrdiff_t(offset), '\n'));
  }
  void Try(const std::string& place, const std::function<void()>& apply) {
    try {
      apply();
    } catch (const std::exception& error) {
      m_problems.push_back(place + ": " + error.what());
    }
  }

  Object* BuildFile(const std::string& name, std::string_view xml, File* includer, pugi::xml_node include) {
    auto& file = *m_files.emplace_back(std::make_unique<File>());
    file.name = name;
    file.text = xml;
    file.includer = includer;
    file.inserted = include;
    for (auto attribute : include.attributes()) file.values[attribute.name()] = Filled(*includer, attribute.value());
    auto result = file.document.load_string(file.text.c_str());
    if (!result) {
      m_problems.push_back(name + ": " + result.description());
      return nullptr;
    }
    return BuildElement(file, file.document.document_element(), nullptr);
  }

  /// "{title}" from the including element; "{title:Ride}" with a default.
  std::string Filled(const File& file, std::string text) const {
    for (size_t open = text.find('{'); open != text.npos; open = text.find('{', open)) {
      size_t close = text.find('}', open);
      if (close == text.npos) break;
      auto key = text.substr(open + 1, close - open - 1);
      size_t colon = key.find(':');
      auto found = file.values.find(key.substr(0, colon));
      bool isNumber = !key.empty() && isdigit(key[0]);  // "{0}" is for texts that are filled later
      if (isNumber || (found == file.values.end() && colon == key.npos)) {
        open = close;
        continue;
      }
      auto value = found != file.values.end() ? found->second : key.substr(colon + 1);
      m_used.insert(key.substr(0, colon));
      text.replace(open, close - open + 1, value);
      open += value.size();
    }
    return text;
  }

  Object* BuildElement(File& file, pugi::xml_node node, Object* parent) {
    std::string_view tag = node.name();
    if (tag == "include") return Include(file, node, parent);
    auto& object = Builder::NewObject(Filled(file, node.attribute("name").as_string(node.name())), parent);
    if (!file.root) file.root = &object;
    Try(PlaceOf(file, node), [&] {
      if (tag != "Object") AddComponent(object, tag);
      if (auto extra = node.attribute("component")) AddComponent(object, Filled(file, extra.value()));
    });
    SetAttributes(file, node, object, {"name", "component"});
    BuildChildren(file, node, object);
    return &object;
  }

  void BuildChildren(File& file, pugi::xml_node node, Object& object) {
    for (auto child : node.children()) {
      if (child.type() != pugi::node_element) continue;
      std::string_view tag = child.name();
      if (tag == "with")
        With(file, child, object);
      else if (tag == "on")
        On(file, child, object);
      else if (tag == "slot") {
        file.hasSlot = true;
        if (file.includer) BuildChildren(*file.includer, file.inserted, object);
      } else
        BuildElement(file, child, &object);
    }
  }

  Object* Include(File& file, pugi::xml_node node, Object* parent) {
    std::string name = node.attribute("src").value(), place = PlaceOf(file, node);
    int depth = 0;
    for (auto* above = &file; above; above = above->includer) ++depth;
    auto xml = m_source && depth < 20 ? m_source(name) : std::nullopt;
    if (!xml) {
      m_problems.push_back(place + ": can't include " + name);
      return nullptr;
    }
    auto used = std::exchange(m_used, {});
    auto* object = BuildFile(name, *xml, &file, node);
    auto usedThere = std::exchange(m_used, std::move(used));
    auto& included = **std::find_if(m_files.rbegin(), m_files.rend(),
                                    [&](auto& one) { return one->inserted == node && one->includer == &file; });
    if (!object) return nullptr;
    if (parent) object->SetParent(parent);
    if (!file.root) file.root = object;
    if (auto own = node.attribute("name")) object->SetName(Filled(file, own.value()));
    // Attributes that fill no place in the fragment belong to its root.
    usedThere.insert({"src", "name"});
    SetAttributes(file, node, *object, usedThere);
    if (!included.hasSlot) BuildChildren(file, node, *object);
    return object;
  }

  static void AddComponent(Object& object, std::string_view names) {
    for (auto& name : Split(names, " ")) {
      auto* type = ClassInfo::Find(name);
      if (!type) throw std::runtime_error("there's no component " + name);
      Builder::NewComponent(object, *type);
    }
  }

  void SetAttributes(File& file, pugi::xml_node node, Object& object,
                     const std::set<std::string, std::less<>>& skipped) {
    for (auto attribute : node.attributes()) {
      std::string name = attribute.name(), value = Filled(file, attribute.value());
      if (skipped.count(name)) continue;
      auto place = PlaceOf(file, node);
      if (SetOwnAttribute(object, name, value)) continue;
      if (auto own = Attributes().find(name); own != Attributes().end())
        Try(place, [&] { own->second(object, value); });
      else
        m_later.push_back(
            {place, [this, &file, &object, name, value] { SetField(file, object, nullptr, name, value); }});
    }
  }

  static bool SetOwnAttribute(Object& object, const std::string& name, const std::string& value) {
    auto vector = [&] {
      Vec3 result{0};
      AttributeReader reader(object, value);
      ReadVector(reader, &result[0], 3);
      return result;
    };
    if (name == "active")
      object.SetActive(Value(value).ToBool());
    else if (name == "layer")
      object.layer = int(Value(value).ToInteger());
    else if (name == "position")
      object.SetPosition(vector());
    else if (name == "rotation")
      object.SetAngles(vector());
    else if (name == "scale")
      object.SetScale(vector());
    else
      return false;
    return true;
  }

  /// Of the named component, else of the first one that has such a field.
  static std::pair<const Field*, void*> FindField(Object& object, const Component* of, std::string_view name) {
    for (auto* component : object.GetComponents()) {
      if (of && component != of) continue;
      if (auto* field = component->GetClass().FindField(name)) return {field, field->In(Whole(component))};
    }
    throw std::runtime_error("no component of " + object.GetName() + " has a field " + std::string(name));
  }
  void SetField(File& file, Object& object, const Component* of, const std::string& name, const std::string& value) {
    auto [field, place] = FindField(object, of, name);
    AttributeReader reader(*file.root, value);
    field->type->read(reader, place);
  }

  void With(File& file, pugi::xml_node node, Object& object) {
    auto place = PlaceOf(file, node);
    Component* of = nullptr;
    if (auto name = node.attribute("component"))
      Try(place, [&] {
        auto* type = ClassInfo::Find(name.value());
        if (!type) throw std::runtime_error("there's no component " + std::string(name.value()));
        of = &Builder::NewComponent(object, *type);
      });
    for (auto attribute : node.attributes()) {
      std::string name = attribute.name(), value = Filled(file, attribute.value());
      if (name != "component")
        m_later.push_back({place, [=, this, &file, &object] { SetField(file, object, of, name, value); }});
    }
    std::map<std::string, std::vector<pugi::xml_node>> lists;
    for (auto child : node.children()) lists[child.name()].push_back(child);
    for (auto& [name, nodes] : lists)
      m_later.push_back({place, [=, name = name, nodes = nodes, &file, &object] {
                           auto [field, target] = FindField(object, of, name);
                           ElementReader reader(*file.root, nodes);
                           field->type->read(reader, target);
                         }});
  }

  void On(File& file, pugi::xml_node node, Object& object) {
    m_later.push_back({PlaceOf(file, node), [=, this, &file, &object] {
                         auto call = std::make_shared<BoundCall>();
                         std::string path = Filled(file, node.attribute("object").value());
                         auto* target = path.empty() ? &object : path == "." ? file.root : file.root->Find(path);
                         if (!target) throw std::runtime_error("there's no object " + path);
                         call->operation = node.attribute("call").value();
                         for (auto* component : target->GetComponents())
                           for (auto& operation : component->GetClass().operations)
                             if (!call->target && operation.name == call->operation) call->target = component;
                         if (!call->target)
                           throw std::runtime_error(target->GetName() + " has no operation " + call->operation);
                         if (auto value = node.attribute("value"))
                           call->constant.push_back(Filled(file, value.value()));
                         auto [field, event] = FindField(object, nullptr, node.attribute("event").value());
                         BoundReader reader(*file.root, call);
                         field->type->read(reader, event);
                       }});
  }

  const Template::Source& m_source;
  std::vector<std::unique_ptr<File>> m_files;
  std::vector<Later> m_later;
  std::vector<std::string> m_problems;
  mutable std::set<std::string, std::less<>> m_used;
};

void AddMissing(const Object& object, const std::string& page, std::vector<std::string>& missing) {
  for (auto* component : object.GetComponents())
    for (auto& path : component->MissingChildren())
      missing.push_back(page + ": " + path + " (" + component->GetClass().name + ")");
  for (auto* child : object.GetChildren()) AddMissing(*child, page, missing);
}

void ForgetSamplesOf(const Object& object) {
  for (auto* component : object.GetComponents()) component->ForgetSamples();
  for (auto* child : object.GetChildren()) ForgetSamplesOf(*child);
}

}  // namespace

void Template::AddAttribute(std::string name, std::function<void(Object&, std::string_view)> apply) {
  Attributes()[std::move(name)] = std::move(apply);
}

std::shared_ptr<Template> Template::Parse(std::string name, std::string_view xml, const Source& source) {
  std::shared_ptr<Template> made(new Template(name));
  made->m_root = Assembler(source).Build(name, xml);
  return made;
}

Template::~Template() {
  if (m_root) Builder::Free(*m_root);
}

std::vector<std::string> Template::MissingChildren() const {
  std::vector<std::string> missing;
  AddMissing(*m_root, m_name, missing);
  return missing;
}

void Template::ForgetSamples() { ForgetSamplesOf(*m_root); }

}  // namespace vorlix
