// How members are read from files and copied from object to object.
#include <cstring>

#include <nlohmann/json.hpp>

#include "engine/members/call_frame.h"
#include "engine/members/convert.h"
#include "engine/members/type_of.h"
#include "engine/objects/object.h"

namespace engine {

namespace {

class Author {
 public:
    Author(Authoring& authoring, const FieldRange& range) : m_Authoring(authoring), m_Range(range) {}

    bool Fits() const { return m_Fits; }

    void Read(const TypeInfo& type, void* place, const Json& json) {
        switch (type.Kind) {
            case TypeKind::Bool:
                return json.is_boolean() ? Assign(type, place, json.get<bool>()) : Expect("true or false", json);
            case TypeKind::Float:
            case TypeKind::Double:
                return json.is_number() ? Assign(type, place, Limit(json.get<double>())) : Expect("a number", json);
            case TypeKind::Enum:
                return ReadEnum(type, place, json);
            case TypeKind::Text:
                return json.is_string() ? Assign(type, place, json.get<std::string>()) : Expect("a text", json);
            case TypeKind::TextView:
                if (!json.is_string()) return Expect("a text", json);
                *static_cast<std::string_view*>(place) = json.get_ref<const std::string&>();
                return;
            case TypeKind::Optional:
                return json.is_null() ? Reset(type, place) : Read(*type.Inner, type.Optional->Fill(place), json);
            case TypeKind::Object:
                return ReadReference(*type.Class, place, json);
            case TypeKind::Record:
                return ReadRecord(type, place, json);
            case TypeKind::Class:
                return ReadClass(*type.Class, place, json);
            case TypeKind::List:
                return ReadList(type, place, json);
            case TypeKind::Map:
                return ReadMap(type, place, json);
            default:
                ReadInteger(type, place, json);
        }
    }

 private:
    void Complain(const std::string& expected) {
        m_Fits = false;
        m_Authoring.Complain(expected);
    }
    void Expect(const std::string& wanted, const Json& found) { Complain(wanted + ", found " + found.dump()); }

    double Limit(double number) const {
        return std::max(m_Range.Absolute ? std::abs(number) : number, m_Range.Minimum);
    }

    void ReadInteger(const TypeInfo& type, void* place, const Json& json) {
        if (type.Kind > TypeKind::UInt64) return Complain("nothing: files cannot hold this field");
        if (!json.is_number()) return Expect("a number", json);
        bool ranged = m_Range.Absolute || m_Range.Minimum > -1e300;
        int64_t number = ranged ? int64_t(Limit(json.get<double>())) : json.get<int64_t>();
        // Masks with all bits set may be written as -1.
        int64_t beyond = type.Size < 8 ? number >> (8 * type.Size) : 0;
        if (beyond != 0 && beyond != -1) return Expect("a number of " + std::to_string(8 * type.Size) + " bits", json);
        SetNumber(type, place, number);
    }

    void ReadEnum(const TypeInfo& type, void* place, const Json& json) {
        if (json.is_number_integer()) return SetNumber(type, place, json.get<int64_t>());
        const EnumNames* names = type.Names();
        auto value = json.is_string() && names ? names->Parse(json.get<std::string>()) : std::nullopt;
        value ? SetNumber(type, place, *value) : Expect("a value of " + TypeTitle(type), json);
    }

    void ReadReference(const ClassInfo& info, void* place, const Json& json) {
        if (json.is_null()) return std::memset(place, 0, sizeof(AnyRef)), void();
        Ref<Object> object;
        if (json.is_string() && info.Type) object = m_Authoring.Resolve(json.get<std::string>(), *info.Type);
        void* target = PointerIn(object, info);
        target ? SetReference(place, target, *object) : Expect("a reference to " + info.Title(), json);
    }

    void ReadRecord(const TypeInfo& type, void* place, const Json& json) {
        if (json.is_null()) return Reset(type, place);
        std::shared_ptr<void> record = type.Class->InPlace ? type.Class->InPlace->Make(nullptr) : nullptr;
        if (!record) return Complain("a class that can be made, but it is " + type.Class->Title());
        Read(*type.Class->InPlace, record.get(), json);
        type.Record->Set(place, record, record.get());
    }

    void ReadClass(const ClassInfo& info, void* object, const Json& json) {
        if (&info == &ClassOf<Quaternion>() && json.is_array() && json.size() == 3) {
            Vector3 degrees;
            ReadClass(ClassOf<Vector3>(), &degrees, json);
            *static_cast<Quaternion*>(object) = Quaternion::Euler(degrees);
        } else if (json.is_object()) {
            for (const auto& [name, value] : json.items()) {
                if (!AuthorField(info, object, name, value, m_Authoring)) {
                    Complain("a field of " + info.Title() + ", found \"" + name + "\"");
                }
            }
        } else if (json.is_array() && json.size() <= info.Fields().size()) {
            for (size_t i = 0; i < json.size(); ++i) {
                AuthorField(info, object, info.Fields()[i].Name, json[i], m_Authoring);
            }
        } else {
            Expect(info.Title(), json);
        }
    }

    void ReadList(const TypeInfo& type, void* place, const Json& json) {
        if (!json.is_array()) return Expect("a list [...]", json);
        const ListSteps& list = *type.List;
        if (list.Insert) Reset(type, place);
        for (size_t i = 0; i < json.size(); ++i) {
            void* element = list.Insert ? list.Insert(place, i) : i < list.Count(place) ? list.At(place, i) : nullptr;
            if (!element) return Expect("at most " + std::to_string(i) + " elements", json);
            Read(*type.Inner, element, json[i]);
        }
    }

    void ReadMap(const TypeInfo& type, void* place, const Json& json) {
        if (!json.is_object()) return Expect("a map {...}", json);
        Reset(type, place);
        for (const auto& [name, value] : json.items()) {
            Temporary key(*type.Key);
            Assign(*type.Key, key.Place(), name);
            Read(*type.Inner, type.Map->Find(place, key.Place(), true), value);
        }
    }

    Authoring& m_Authoring;
    const FieldRange& m_Range;
    bool m_Fits = true;
};

class Copier {
 public:
    explicit Copier(const CopyMap& copies) : m_Copies(copies) {}

    void CopyAll(const ClassInfo* info, void* to, void* from) {
        for (; info; info = info->Base) {
            for (const FieldInfo& field : info->Fields()) {
                if (!field.Authored) continue;
                if (field.Getter)
                    CopyProperty(field, to, from);
                else
                    Copy(*field.Type, field.Place(to), field.Place(from));
            }
            to = static_cast<std::byte*>(to) + info->BaseOffset;
            from = static_cast<std::byte*>(from) + info->BaseOffset;
        }
    }

 private:
    void Copy(const TypeInfo& type, void* to, void* from) {
        switch (type.Kind) {
            case TypeKind::Object:
                return CopyReference(*type.Class, to, from);
            case TypeKind::Record:
                return CopyRecord(type, to, from);
            case TypeKind::Class:
                if (type.Class->MadeByScripts || type.Class->Fields().empty()) break;
                return CopyAll(type.Class, to, from);
            case TypeKind::List:
                return CopyList(type, to, from);
            case TypeKind::Map:
                if (!type.Map->Entry) break;
                return CopyMap(type, to, from);
            default:
                break;
        }
        CopyValue(type, to, from);
    }

    void CopyReference(const ClassInfo& info, void* to, const void* from) {
        std::memcpy(to, from, sizeof(AnyRef));
        void* target = static_cast<const AnyRef*>(to)->get();
        if (!target || !info.Steps || !info.Steps->ToObject) return;
        auto copy = m_Copies.find(info.Steps->ToObject(target));
        if (copy != m_Copies.end()) SetReference(to, PointerIn(copy->second, info), *copy->second);
    }

    // Each owner gets records of its own.
    void CopyRecord(const TypeInfo& type, void* to, const void* from) {
        std::shared_ptr<void> original = type.Record->Get(from);
        DescribedObject actual = Identify(*type.Class, original.get());
        std::shared_ptr<void> copy =
            original && actual.Class->Described() ? actual.Class->InPlace->Make(nullptr) : nullptr;
        if (!copy) return type.Handle(Step::Assign, to, from);
        CopyAll(actual.Class, copy.get(), actual.Pointer);
        type.Record->Set(to, copy, actual.Class->Cast(copy.get(), *type.Class));
    }

    void CopyList(const TypeInfo& type, void* to, void* from) {
        const ListSteps& list = *type.List;
        if (type.Inner->Kind <= TypeKind::Text || !list.Erase) return type.Handle(Step::Assign, to, from);
        Reset(type, to);
        for (size_t i = 0; i < list.Count(from); ++i) Copy(*type.Inner, list.Insert(to, i), list.At(from, i));
    }

    void CopyMap(const TypeInfo& type, void* to, void* from) {
        Reset(type, to);
        for (size_t i = 0; i < type.Map->Count(from); ++i) {
            auto [key, value] = type.Map->Entry(from, i);
            Copy(*type.Inner, type.Map->Find(to, key, true), value);
        }
    }

    void CopyProperty(const FieldInfo& field, void* to, void* from) {
        CallFrame get(*field.Getter), set(*field.Setter);
        get.AddObject(from);
        get.Invoke();
        set.AddObject(to);
        const TypeInfo &given = *field.Getter->Result, &taken = *field.Setter->Parameters[1].Type;
        Slot& result = get.Result();
        if (taken.Kind == TypeKind::Reference) {
            void* pointer = given.Kind == TypeKind::Reference ? result.As<void*>()
                            : given.Kind == TypeKind::Record  ? given.Record->Get(&result).get()
                                                              : &result;
            set.AddObject(pointer);
        } else if (given.Kind == TypeKind::TextView && taken.Kind == TypeKind::Text) {
            set.Make().As<std::string>() = result.As<std::string_view>();
        } else if (given.Kind == taken.Kind) {
            Copy(taken, &set.Make(), &result);
        } else {
            throw std::logic_error(std::string(field.Name) + " is read as " + TypeTitle(given) + " and written as " +
                                   TypeTitle(taken));
        }
        set.Invoke();
    }

    const engine::CopyMap& m_Copies;
};

}  // namespace

bool AuthorField(const ClassInfo& info, void* object, std::string_view name, const Json& value, Authoring& authoring) {
    const FieldInfo* field = info.FindField(name, object);
    if (!field || !field->Authored) return false;
    Author author(authoring, field->Range);
    if (!field->Getter) {
        author.Read(*field->Type, field->Place(object), value);
        return true;
    }
    CallFrame set(*field->Setter);
    set.AddObject(object);
    Slot& slot = set.Make();
    const TypeInfo& type = *field->Setter->Parameters[1].Type;
    if (type.Kind == TypeKind::Reference)
        author.Read(*type.Class->InPlace, set.MakeReferenced(), value);
    else
        author.Read(type, &slot, value);
    if (author.Fits()) set.Invoke();
    return true;
}

void CopyFields(const ClassInfo& info, void* to, void* from, const CopyMap& copies) {
    Copier(copies).CopyAll(&info, to, from);
}

}  // namespace engine
