#include "engine/reflect/Stream.h"

#include <fmt/format.h>

#include "engine/base/values/Numbers.h"
#include "engine/reflect/Description.h"

namespace vorlix {

// One place decides how scalars read as each other: `Value`.
static Value Scalar(Value::Kind kind, auto&& asBool, auto&& asInteger, auto&& asNumber, auto&& asText) {
  switch (kind) {
    case Value::Kind::Bool:
      return asBool();
    case Value::Kind::Integer:
      return asInteger();
    case Value::Kind::Number:
      return asNumber();
    case Value::Kind::Text:
      return asText();
    default:
      return {};
  }
}
#define SCALAR \
  Scalar(      \
      GetKind(), [&] { return Bool(); }, [&] { return Integer(); }, [&] { return Number(); }, [&] { return Text(); })

bool Reader::ToBool() { return GetKind() == Kind::Bool ? Bool() : SCALAR.ToBool(); }
int64_t Reader::ToInteger() { return GetKind() == Kind::Integer ? Integer() : SCALAR.ToInteger(); }
double Reader::ToNumber() { return GetKind() == Kind::Number ? Number() : SCALAR.ToNumber(); }
std::string Reader::ToText() { return GetKind() == Kind::Text ? std::string(Text()) : SCALAR.ToText(); }
#undef SCALAR

namespace {

class ValueReader final : public Reader {
 public:
  explicit ValueReader(const Value& value) : m_value(&value) {}
  Kind GetKind() const override { return m_value->GetKind(); }
  void ForEachItem(FunctionRef<void(Reader&)> use) override {
    for (auto& item : m_value->Items()) {
      ValueReader reader(item);
      use(reader);
    }
  }
  void ForEachMember(FunctionRef<void(std::string_view, Reader&)> use) override {
    for (auto& member : m_value->Members()) {
      ValueReader reader(member.value);
      use(member.name, reader);
    }
  }
  Referable* GetLive(IsKind isKind) override {
    auto* handle = m_value->AsHandle();
    Referable* live = handle ? handle->live.Get() : nullptr;
    if (!live || isKind(live)) return live;
    return FindBeside ? FindBeside(live, isKind) : nullptr;
  }
  const Handle* GetHandle() override { return m_value->AsHandle(); }
  std::shared_ptr<Callable> GetFunction() override { return m_value->AsFunction(); }

 protected:
  bool Bool() override { return m_value->ToBool(); }
  int64_t Integer() override { return m_value->ToInteger(); }
  double Number() override { return m_value->ToNumber(); }
  std::string_view Text() override { return m_text = m_value->ToText(); }

 private:
  const Value* m_value;
  std::string m_text;
};

class ValueWriter final : public Writer {
 public:
  Value result;
  void Null() override { Put({}); }
  void Bool(bool value) override { Put(value); }
  void Integer(int64_t value) override { Put(value); }
  void Single(float value) override { Put(double(value)); }
  void Number(double value) override { Put(value); }
  void Text(std::string_view value) override { Put(value); }
  void BeginList(size_t) override { m_open.push_back({{}, Value::Array()}); }
  void BeginMap(size_t) override { m_open.push_back({{}, Value::Object()}); }
  void Name(std::string_view name) override { m_open.back().name = name; }
  void EndList() override { Close(); }
  void EndMap() override { Close(); }
  void Live(const Handle& handle) override { Put(handle); }
  void Function(std::shared_ptr<Callable> function) override { Put(std::move(function)); }

 private:
  void Put(Value value) {
    if (m_open.empty())
      result = std::move(value);
    else if (m_open.back().value.GetKind() == Value::Kind::List)
      m_open.back().value.Add(std::move(value));
    else
      m_open.back().value.Set(m_open.back().name, std::move(value));
  }
  void Close() {
    Value value = std::move(m_open.back().value);
    m_open.pop_back();
    Put(std::move(value));
  }
  std::vector<Value::Member> m_open;  // a name here is that of the member being written
};

}  // namespace

std::unique_ptr<Reader> ReadFrom(const Value& value) { return std::make_unique<ValueReader>(value); }

Value WrittenValue(const Type& type, const void* value) {
  ValueWriter writer;
  type.write(writer, value);
  return std::move(writer.result);
}

void Codec<Value>::Read(Reader& from, Value& value) {
  switch (from.GetKind()) {
    case Value::Kind::Null:
      value = {};
      break;
    case Value::Kind::Bool:
      value = from.ToBool();
      break;
    case Value::Kind::Integer:
      value = from.ToInteger();
      break;
    case Value::Kind::Number:
      value = from.ToNumber();
      break;
    case Value::Kind::Text:
      value = from.ToText();
      break;
    case Value::Kind::List: {
      Value::List list;
      from.ForEachItem([&](Reader& item) { Read(item, list.emplace_back()); });
      value = std::move(list);
      break;
    }
    case Value::Kind::Map: {
      value = Value::Object();
      from.ForEachMember([&](std::string_view name, Reader& member) {
        Value read;
        Read(member, read);
        value.Set(name, std::move(read));
      });
      break;
    }
    case Value::Kind::Handle:
      value = *from.GetHandle();
      break;
    case Value::Kind::Function:
      value = from.GetFunction();
      break;
  }
}

void Codec<Value>::Write(Writer& to, const Value& value) {
  switch (value.GetKind()) {
    case Value::Kind::Null:
      to.Null();
      break;
    case Value::Kind::Bool:
      to.Bool(value.ToBool());
      break;
    case Value::Kind::Integer:
      to.Integer(value.ToInteger());
      break;
    case Value::Kind::Number:
      to.Number(value.ToNumber());
      break;
    case Value::Kind::Text:
      to.Text(value.ToText());
      break;
    case Value::Kind::List:
      to.BeginList(value.Size());
      for (auto& item : value.Items()) Write(to, item);
      to.EndList();
      break;
    case Value::Kind::Map:
      to.BeginMap(value.Size());
      for (auto& member : value.Members()) {
        to.Name(member.name);
        Write(to, member.value);
      }
      to.EndMap();
      break;
    case Value::Kind::Handle: {
      auto& handle = *value.AsHandle();
      handle.record&& handle.type ? WriteRecord(to, handle.record.get(), *handle.type) : to.Live(handle);
      break;
    }
    case Value::Kind::Function:
      to.Function(value.AsFunction());
      break;
  }
}

void ReadRecord(Reader& from, void* record, const ClassInfo& type) {
  if (auto* handle = from.GetHandle(); handle && handle->record && handle->type == &type) {
    for (auto& field : type.fields)
      field.type->copy(field.In(record), field.In(handle->record.get()), [](Referable* r) { return r; });
    return;
  }
  // Members nearly always come in the declared order, so the search begins where the last one ended.
  size_t next = 0;
  from.ForEachMember([&](std::string_view name, Reader& member) {
    for (size_t tried = 0; tried < type.fields.size(); ++tried, ++next) {
      auto& field = type.fields[next % type.fields.size()];
      if (field.name != name) continue;
      // No value leaves the default, as a missing member does.
      if (member.GetKind() != Reader::Kind::Null) field.type->read(member, field.In(record));
      ++next;
      return;
    }
  });
}

void WriteRecord(Writer& to, const void* record, const ClassInfo& type) {
  auto isWritten = [&](const Field& field) { return to.isPlain || !field.type->isNull(field.In(record)); };
  to.BeginMap(size_t(std::count_if(type.fields.begin(), type.fields.end(), isWritten)));
  for (auto& field : type.fields) {
    if (!isWritten(field)) continue;
    to.Name(field.name);
    field.type->write(to, field.In(record));
  }
  to.EndMap();
}

void ReadVector(Reader& from, float* values, int count) {
  int at = 0;
  auto add = [&](double value) {
    if (at < count) values[at++] = float(value);
  };
  if (from.GetKind() == Reader::Kind::Text) {
    std::string text = from.ToText();
    for (const char* p = text.c_str(); *p;) {
      char* end;
      double value = std::strtod(p, &end);
      if (end == p)
        ++p;  // a blank, a comma or a bracket
      else
        add(value), p = end;
    }
    if (at == 1) std::fill(values + 1, values + count, values[0]);  // "1" means the same everywhere
  } else if (from.GetKind() == Reader::Kind::Map) {
    from.ForEachMember([&](std::string_view name, Reader& member) {
      size_t place = std::string_view("xyzw").find(name);
      if (name.size() == 1 && place < size_t(count)) values[place] = float(member.ToNumber());
    });
  } else {
    from.ForEachItem([&](Reader& item) { add(item.ToNumber()); });
  }
}

void WriteVector(Writer& to, const float* values, int count) {
  static constexpr std::string_view names[] = {"x", "y", "z", "w"};
  to.BeginMap(size_t(count));
  for (int i = 0; i < count; ++i) {
    to.Name(names[i]);
    to.Single(values[i]);
  }
  to.EndMap();
}

void Codec<DateTime>::Read(Reader& from, DateTime& value) { value = ParseDate(from.ToText()).value_or(DateTime()); }
void Codec<DateTime>::Write(Writer& to, const DateTime& value) {
  to.Text(Format(value, to.isPlain ? "yyyy-MM-ddTHH:mm:ss" : "yyyy-MM-dd HH:mm:ss.ffff"));
}

void StepHandle::Describe(Description<StepHandle>& type) { type.Offers<&StepHandle::Stop, &StepHandle::IsRunning>(); }
void Codec<Step>::Read(Reader& from, Step& value) {
  auto* handle = from.GetHandle();
  value =
      handle && handle->type == &ClassOf<StepHandle>() ? static_cast<StepHandle*>(handle->record.get())->step : Step();
}
void Codec<Step>::Write(Writer& to, const Step& value) {
  to.Live({&ClassOf<StepHandle>(), {}, std::make_shared<StepHandle>(value)});
}

void Codec<Colour>::Read(Reader& from, Colour& value) {
  if (std::string text = from.ToText(); !ParseColour(text, value)) throw std::runtime_error("no colour: " + text);
}
void Codec<Colour>::Write(Writer& to, const Colour& value) {
  auto byte = [](float part) { return unsigned(RoundToInt(std::clamp(part, 0.f, 1.f) * 255)); };
  to.Text(fmt::format("#{:02x}{:02x}{:02x}{:02x}", byte(value.r), byte(value.g), byte(value.b), byte(value.a)));
}

}  // namespace vorlix
