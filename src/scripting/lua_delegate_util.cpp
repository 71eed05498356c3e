/*
 * Adds Lua functions to an event's listeners and takes them out again. Both operations work on a
 * copy of the list, so the one passed in keeps its listeners. Combine notes the target of each
 * callback it makes in s_Dict, and Remove searches that record for the function.
 */
#include "scripting/lua_delegate_util.h"

#include "engine/members/function_of.h"
#include "engine/objects/app.h"

using engine::AnyMulticast;
using engine::Record;
using engine::TypeInfo;
using engine::Value;

namespace {

AnyMulticast& ListOf(const Record& listeners) {
    return *static_cast<AnyMulticast*>(listeners.Pointer.get());
}

// A list of its own, made of a callback or a list of them. Empty for anything else.
Record CopyListeners(const Value& source) {
    auto* record = std::get_if<Record>(&source.Data());
    const TypeInfo* type = record ? record->Class->InPlace : nullptr;
    if (!type || !type->Callback) return {};
    // A single callback and a list of its kind lead to the same list type, so the result is a list
    // either way.
    const TypeInfo& listType = type->Callback->ListType();
    Record listeners{listType.Make(nullptr), listType.Class};
    if (type == &listType)
        ListOf(listeners).Add(ListOf(*record));
    else
        ListOf(listeners).Add(*static_cast<engine::AnyCallback*>(record->Pointer.get()));
    return listeners;
}

}  // namespace

Value LuaDelegateUtil::Combine(const Value& source, const Function& luaFunction) {
    Record listeners = CopyListeners(source);
    if (!listeners.Pointer) return nullptr;
    if (!luaFunction) return source;
    const TypeInfo& type = *listeners.Class->InPlace;
    Record added{type.Make(nullptr), type.Class};
    type.Callback->Bind(added.Pointer.get(), luaFunction);
    ListOf(listeners).Add(ListOf(added));

    auto& made = engine::Single<LuaDelegateUtil>().s_Dict;
    // Targets that no event holds any more are dropped here, or the record would grow with each
    // listener.
    std::erase_if(made, [](const auto& target) { return target.expired(); });
    made.push_back(ListOf(added).Copy().front().Target());
    return listeners;
}

Value LuaDelegateUtil::Remove(const Value& source, const Function& luaFunction) {
    Record listeners = CopyListeners(source);
    if (!listeners.Pointer || !luaFunction) return source;
    auto& made = engine::Single<LuaDelegateUtil>().s_Dict;
    for (auto entry = made.begin(); entry != made.end(); ++entry) {
        auto target = entry->lock();
        // Compares the Lua functions themselves, since two shared pointers may stand for the same
        // one.
        if (!target || !dynamic_cast<const engine::LuaTarget&>(*target).Function->RawEquals(*luaFunction)) continue;
        // The function may also listen to another event. An entry whose target is not in this list
        // is passed over and kept.
        if (!ListOf(listeners).RemoveTarget(*target)) continue;
        made.erase(entry);
        return ListOf(listeners) ? Value(listeners) : Value();
    }
    return source;
}
