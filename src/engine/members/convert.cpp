#include "engine/members/convert.h"

#include <cstring>

#include "engine/lua/lua_value.h"
#include "engine/members/type_of.h"
#include "engine/objects/object.h"

namespace engine {

namespace {

[[noreturn]] void Refuse(const Value& value, const std::string& wanted) {
    throw ConversionError("\"" + value.ToText() + "\" cannot be read as " + wanted);
}

void AssignEnum(const TypeInfo& type, void* place, const Value& value) {
    const EnumNames* names = type.Names();
    int64_t number = 0;
    if (value.IsText() && names) {
        auto parsed = names->Parse(value.Get<std::string>());
        if (!parsed) Refuse(value, std::string(names->Type()));
        number = *parsed;
    } else {
        number = value.ToInt64();
    }
    SetNumber(type, place, number);
}

// Vectors, rotations and colours.
bool AssignGeometry(const TypeInfo& type, void* place, const Value& value) {
    return std::visit(
        [&](const auto& data) {
            using T = std::decay_t<decltype(data)>;
            if constexpr (std::is_same_v<T, Vector2> || std::is_same_v<T, Vector3> || std::is_same_v<T, Vector4> ||
                          std::is_same_v<T, Quaternion> || std::is_same_v<T, Color>) {
                if (type.Class != &ClassOf<T>()) return false;
                *static_cast<T*>(place) = data;
                return true;
            } else {
                return false;
            }
        },
        value.Data());
}

void AssignList(const TypeInfo& type, void* place, const Value::List& values) {
    const ListSteps& list = *type.List;
    while (list.Erase && list.Count(place) > values.size()) list.Erase(place, list.Count(place) - 1);
    while (list.Insert && list.Count(place) < values.size()) list.Insert(place, list.Count(place));
    for (size_t i = 0; i < std::min(values.size(), list.Count(place)); ++i) {
        Assign(*type.Inner, list.At(place, i), values[i]);
    }
}

bool AssignLua(const TypeInfo& type, void* place, const std::shared_ptr<LuaValue>& value) {
    auto function = std::dynamic_pointer_cast<LuaFunction>(value);
    auto table = std::dynamic_pointer_cast<LuaTable>(value);
    if (type.Callback) {
        if (function) type.Callback->Bind(place, function);
        return function != nullptr;
    }
    if (type.Kind != TypeKind::Lua) return false;
    if (type.LuaValue == TypeInfo::Holds::Anything)
        *static_cast<std::shared_ptr<LuaValue>*>(place) = value;
    else if (type.LuaValue == TypeInfo::Holds::Function)
        *static_cast<std::shared_ptr<LuaFunction>*>(place) = function;
    else
        *static_cast<std::shared_ptr<LuaTable>*>(place) = table;
    return type.LuaValue == TypeInfo::Holds::Anything ||
           (type.LuaValue == TypeInfo::Holds::Function ? !!function : !!table);
}

// Kinds that take only values of their own kind. False when the value is none.
bool AssignSame(const TypeInfo& type, void* place, const Value& value) {
    if (auto* lua = std::get_if<std::shared_ptr<LuaValue>>(&value.Data())) return AssignLua(type, place, *lua);
    if (auto* list = std::get_if<Value::List>(&value.Data())) {
        if (type.Kind == TypeKind::List) AssignList(type, place, *list);
        return type.Kind == TypeKind::List;
    }
    if (type.Kind == TypeKind::Class && AssignGeometry(type, place, value)) return true;

    void* pointer = type.Class ? PointerIn(value, *type.Class) : nullptr;
    if (!pointer) return false;
    const Object* object = value.Get<Ref<Object>>().get();
    if (type.Kind == TypeKind::Object && object) {
        SetReference(place, pointer, *object);
    } else if (type.Kind == TypeKind::Record && !object) {
        type.Record->Set(place, std::get<Record>(value.Data()).Pointer, pointer);
    } else if (type.Kind == TypeKind::Pointer && !type.Record) {
        *static_cast<void**>(place) = pointer;
    } else if (type.Make) {
        type.Handle(Step::Assign, place, pointer);
    } else {
        return false;
    }
    return true;
}

}  // namespace

void CopyValue(const TypeInfo& type, void* to, const void* from) {
    if (type.Handle)
        type.Handle(Step::Assign, to, from);
    else
        std::memcpy(to, from, type.Size);
}

void Reset(const TypeInfo& type, void* place) {
    if (type.Handle) {
        type.Handle(Step::Destroy, place, nullptr);
        type.Handle(Step::Construct, place, nullptr);
    } else {
        std::memset(place, 0, type.Size);
    }
}

Temporary::Temporary(const TypeInfo& type) : m_Type(type) {
    if (type.Size > sizeof(Slot))
        m_Large = type.Make(nullptr);
    else if (type.Handle)
        type.Handle(Step::Construct, &m_Slot, nullptr);
    else
        std::memset(&m_Slot, 0, type.Size);
}

Temporary::~Temporary() {
    if (m_Type.Handle && !m_Large) m_Type.Handle(Step::Destroy, &m_Slot, nullptr);
}

void SetNumber(const TypeInfo& type, void* place, int64_t number) {
    // Little-endian: the low bytes of the number come first. With constant sizes each copy is one instruction.
    switch (type.Size) {
        case 1:
            std::memcpy(place, &number, 1);
            return;
        case 2:
            std::memcpy(place, &number, 2);
            return;
        case 4:
            std::memcpy(place, &number, 4);
            return;
        default:
            std::memcpy(place, &number, 8);
    }
}

template <class Signed>
static int64_t ReadWhole(const void* place, bool hasSign) {
    using Unsigned = std::make_unsigned_t<Signed>;
    return hasSign ? int64_t(*static_cast<const Signed*>(place)) : int64_t(*static_cast<const Unsigned*>(place));
}

int64_t GetNumber(const TypeInfo& type, const void* place) {
    bool hasSign = type.Kind < TypeKind::UInt8 || type.Kind > TypeKind::UInt64;
    switch (type.Size) {
        case 1:
            return ReadWhole<int8_t>(place, hasSign);
        case 2:
            return ReadWhole<int16_t>(place, hasSign);
        case 4:
            return ReadWhole<int32_t>(place, hasSign);
        default:
            return *static_cast<const int64_t*>(place);
    }
}

void SetReference(void* place, void* target, const Referable& referable) {
    AnyRef reference(target, referable);
    std::memcpy(place, &reference, sizeof reference);
}

void* PointerIn(const Value& value, const ClassInfo& info) {
    if (auto* record = std::get_if<Record>(&value.Data())) return CastRecord(*record, info);
    Object* object = value.Get<Ref<Object>>().get();
    DescribedObject described = object ? Identify(*object) : DescribedObject();
    return described.Class ? described.Class->Cast(described.Pointer, info) : nullptr;
}

void Assign(const TypeInfo& type, void* place, const Value& value) {
    switch (type.Kind) {
        case TypeKind::Bool:
            *static_cast<bool*>(place) = value.ToBool();
            return;
        case TypeKind::Float:
            *static_cast<float*>(place) = value.ToFloat();
            return;
        case TypeKind::Double:
            *static_cast<double*>(place) = value.ToDouble();
            return;
        case TypeKind::Enum:
            return AssignEnum(type, place, value);
        case TypeKind::Text:
            *static_cast<std::string*>(place) = value.ToText();
            return;
        case TypeKind::Value:
            *static_cast<Value*>(place) = value;
            return;
        default:
            break;
    }
    if (type.Kind >= TypeKind::Int8 && type.Kind <= TypeKind::UInt64) {
        int64_t number = value.ToInt64();
        SetNumber(type, place, number);
        if (value.IsText() && GetNumber(type, place) != number) Refuse(value, "a number of this size");
        return;
    }

    if (value.IsNil() && type.Kind != TypeKind::Class) return Reset(type, place);
    if (type.Kind == TypeKind::Optional) return Assign(*type.Inner, type.Optional->Fill(place), value);

    if (type.Kind == TypeKind::TextView || type.Kind == TypeKind::CText) {
        auto* text = std::get_if<std::string>(&value.Data());
        if (!text) Refuse(value, "a text");
        if (type.Kind == TypeKind::TextView)
            *static_cast<std::string_view*>(place) = *text;
        else
            *static_cast<const char**>(place) = text->c_str();
    } else if (!AssignSame(type, place, value)) {
        Refuse(value, TypeTitle(type));
    }
}

std::string TypeTitle(const TypeInfo& type) {
    switch (type.Kind) {
        case TypeKind::Bool:
            return "boolean";
        case TypeKind::Enum:
            return type.Names() ? std::string(type.Names()->Type()) : "number";
        case TypeKind::Text:
        case TypeKind::TextView:
        case TypeKind::CText:
            return "string";
        case TypeKind::Optional:
            return TypeTitle(*type.Inner) + " or nil";
        case TypeKind::List:
            return "list of " + TypeTitle(*type.Inner);
        case TypeKind::Map:
            return "map of " + TypeTitle(*type.Inner);
        case TypeKind::Callback:
        case TypeKind::Multicast:
            return "function";
        case TypeKind::Lua:
            return type.LuaValue == TypeInfo::Holds::Function ? "function"
                   : type.LuaValue == TypeInfo::Holds::Table  ? "table"
                                                              : "any value";
        case TypeKind::Value:
            return "any value";
        case TypeKind::Type:
            return "type";
        default:
            return type.Class ? type.Class->Title() : "number";
    }
}

}  // namespace engine
