#include "exposed.h"

#include "engine/members/describe.h"
#include "engine/physics/collider.h"
#include "engine/widgets/label.h"
#include "engine/widgets/progress_bar.h"
#include "scripting/lua_delegate_util.h"
#include "scripting/lua_helper.h"
#include "scripting/lua_int64.h"
#include "scripting/lua_script_mgr.h"

using engine::Describe;
using engine::Takes;
using engine::Value;

// The host itself, which panels hand to their scripts.
static void ExposeHost() {
    using Host = LuaScriptMgr;
    Describe<Host>("LuaScriptMgr")
        .Hidden()
        .Property<&Host::Instance>()
        .Method<[](Host& host, const std::string& name, const Value::List& arguments) {
            return host.CallLuaFunction(name, arguments);
        }>("CallLuaFunction")
        .Methods<&Host::GetLuaFunction, &Host::GetLuaTable, &Host::Loader, &Host::DoFile, &Host::DoString, &Host::Start,
                 &Host::Update, &Host::LateUpate, &Host::FixedUpdate, &Host::Destroy>()
        .Method<[](Host& host, const Value&) { host.LuaGC(); }>("LuaGC", {nullptr})
        .Method<&Host::SendGMmsg>("SendGMmsg", {Value::List()})
        .Method<&Host::PrintLua>("PrintLua", {Value::List()})
        .Method<[](Host& host, const Value&) { host.LuaMem({}); }>("LuaMem", {nullptr});
}

static void ExposeHelper() {
    using Function = const std::shared_ptr<engine::LuaFunction>&;
    Describe<LuaHelper>("LuaHelper")
        .Methods<&LuaHelper::GetType, &LuaHelper::GetComponent, &LuaHelper::GetComponentInChildren,
                 &LuaHelper::GetComponentsInChildren, &LuaHelper::GetAllChild, &LuaHelper::Action, &LuaHelper::OnClick,
                 &LuaHelper::OnClickWithLuaTable, Takes<Function>(&LuaHelper::OnPress),
                 Takes<Function, int>(&LuaHelper::OnPress), &LuaHelper::AddObjOnClickEvent, &LuaHelper::CoolDown,
                 &LuaHelper::HpMpTweenShow, &LuaHelper::StopSkillCDAndMpHpCoroutines>()
        .Method<&LuaHelper::OnClick>("OnDragStart")
        .Method<&LuaHelper::OnClick>("OnDragEnd")
        .Method<Takes<Function, int>(&LuaHelper::OnPress)>("OnHover");
}

static void ExposeInt64() {
    using Int = LuaInt64;
    Describe<Int>("LuaInt64")
        .Constructor<int64_t>()
        .Constructor<const Int::Bytes&>()
        .Integer<&Int::value>()
        .Text<[](const Int& number) { return number.ToString(); }>()
        .Field<&Int::value>()
        .Method<[](const Int::Bytes& bytes) { return Int(bytes); }>("Convert")
        .Methods<Takes<>(&Int::GetBytes), Takes<const std::string&>(&Int::GetBytes), Takes<int64_t>(&Int::CompareTo),
                 Takes<const Int&>(&Int::CompareTo), Takes<const Value&>(&Int::CompareTo), Takes<int64_t>(&Int::Equals),
                 Takes<const Int&>(&Int::Equals), Takes<const Value&>(&Int::Equals), &Int::GetHashCode>()
        .Method<&Int::ToString>("ToString", {""})
        .Method<[](const Int::Bytes& bytes) { return Int(bytes).ToString(); }>("ToString");
}

static void ExposeDelegates() {
    Describe<LuaDelegateUtil>("LuaDelegateUtil").Methods<&LuaDelegateUtil::Combine, &LuaDelegateUtil::Remove>();
}

void ExposeScripting() {
    ExposeHost();
    ExposeHelper();
    ExposeInt64();
    ExposeDelegates();
}
