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
        .Property<&Host::Instance>("Instance")
        .Method<[](Host& host, const std::string& name, const Value::List& arguments) {
            return host.CallLuaFunction(name, arguments);
        }>("CallLuaFunction")
        .Method<&Host::GetLuaFunction>("GetLuaFunction")
        .Method<&Host::GetLuaTable>("GetLuaTable")
        .Method<&Host::Loader>("Loader")
        .Method<&Host::DoFile>("DoFile")
        .Method<&Host::DoString>("DoString")
        .Method<&Host::Start>("Start")
        .Method<&Host::Update>("Update")
        .Method<&Host::LateUpate>("LateUpate")
        .Method<&Host::FixedUpdate>("FixedUpdate")
        .Method<[](Host& host, const Value&) { host.LuaGC(); }>("LuaGC", {nullptr})
        .Method<&Host::SendGMmsg>("SendGMmsg", {Value::List()})
        .Method<&Host::PrintLua>("PrintLua", {Value::List()})
        .Method<[](Host& host, const Value&) { host.LuaMem({}); }>("LuaMem", {nullptr})
        .Method<&Host::Destroy>("Destroy");
}

static void ExposeHelper() {
    using Function = const std::shared_ptr<engine::LuaFunction>&;
    Describe<LuaHelper>("LuaHelper")
        .Method<&LuaHelper::GetType>("GetType")
        .Method<&LuaHelper::GetComponent>("GetComponent")
        .Method<&LuaHelper::GetComponentInChildren>("GetComponentInChildren")
        .Method<&LuaHelper::GetComponentsInChildren>("GetComponentsInChildren")
        .Method<&LuaHelper::GetAllChild>("GetAllChild")
        .Method<&LuaHelper::Action>("Action")
        .Method<&LuaHelper::OnClick>("OnClick")
        .Method<&LuaHelper::OnClickWithLuaTable>("OnClickWithLuaTable")
        .Method<&LuaHelper::OnClick>("OnDragStart")
        .Method<&LuaHelper::OnClick>("OnDragEnd")
        .Method<Takes<Function>(&LuaHelper::OnPress)>("OnPress")
        .Method<Takes<Function, int>(&LuaHelper::OnPress)>("OnPress")
        .Method<Takes<Function, int>(&LuaHelper::OnPress)>("OnHover")
        .Method<&LuaHelper::AddObjOnClickEvent>("AddObjOnClickEvent")
        .Method<&LuaHelper::CoolDown>("CoolDown")
        .Method<&LuaHelper::HpMpTweenShow>("HpMpTweenShow")
        .Method<&LuaHelper::StopSkillCDAndMpHpCoroutines>("StopSkillCDAndMpHpCoroutines");
}

static void ExposeInt64() {
    using Int = LuaInt64;
    Describe<Int>("LuaInt64")
        .Constructor<int64_t>()
        .Constructor<const Int::Bytes&>()
        .Integer<&Int::value>()
        .Text<[](const Int& number) { return number.ToString(); }>()
        .Field<&Int::value>("value")
        .Method<[](const Int::Bytes& bytes) { return Int(bytes); }>("Convert")
        .Method<Takes<>(&Int::GetBytes)>("GetBytes")
        .Method<Takes<const std::string&>(&Int::GetBytes)>("GetBytes")
        .Method<Takes<int64_t>(&Int::CompareTo)>("CompareTo")
        .Method<Takes<const Int&>(&Int::CompareTo)>("CompareTo")
        .Method<Takes<const Value&>(&Int::CompareTo)>("CompareTo")
        .Method<Takes<int64_t>(&Int::Equals)>("Equals")
        .Method<Takes<const Int&>(&Int::Equals)>("Equals")
        .Method<Takes<const Value&>(&Int::Equals)>("Equals")
        .Method<&Int::GetHashCode>("GetHashCode")
        .Method<&Int::ToString>("ToString", {""})
        .Method<[](const Int::Bytes& bytes) { return Int(bytes).ToString(); }>("ToString");
}

static void ExposeDelegates() {
    Describe<LuaDelegateUtil>("LuaDelegateUtil")
        .Method<&LuaDelegateUtil::Combine>("Combine")
        .Method<&LuaDelegateUtil::Remove>("Remove");
}

void ExposeScripting() {
    ExposeHost();
    ExposeHelper();
    ExposeInt64();
    ExposeDelegates();
}
