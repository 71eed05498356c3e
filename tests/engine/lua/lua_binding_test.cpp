/*
 * Exercises the binding between C++ types and Lua scripts from both sides. The fixture describes a
 * few types, exposes them to a LuaState and gives scripts a live Bag as the global bag. Most tests
 * then feed tables of short scripts to Run and compare the text of the first result, or of the
 * error. The rows of a table share one state and one bag, so a row may rely on what the rows above
 * it changed. Classes that scripts reach by name must be described before an Expose.
 */
#include <gtest/gtest.h>

#include "engine/lua/lua_state.h"
#include "engine/members/describe.h"
#include "engine/objects/app.h"
#include "tests/support/log_recorder.h"

namespace engine {
namespace {

// The gap in the numbers tells a value's number from its position: the script that assigns 5 must
// get Angry, though Angry is second in the list.
NAMED_ENUM(Mood, Calm, Angry = 5);
NAMED_ENUM(Weather, Sunny);

struct Item {
    int Id = 0;
    std::string Name = "item";
    // The defaults make this the default constructor too, which Constructor<>() and the plain
    // member Best need.
    Item(int id = 0, const std::string& name = "item") : Id(id), Name(name) {}
    virtual ~Item() = default;
    std::string Label() const { return Name + "/" + std::to_string(Id); }
};

struct Sword : Item {
    Sword(int id, int sharpness) : Item(id), Sharpness(sharpness) {}
    int Sharpness;
};

struct Pet : Referable {
    int Age = 2;
};

// Carries a 64-bit integer through scripts whole. A Lua number is a double here and cannot hold
// 9007199254740993, which is 2^53 + 1.
struct Boxed {
    int64_t Number = 0;
};

// Has whatever scripts can meet.
class Bag : public Component {
 public:
    int Size = 3;
    // 2^40 is too large for 32 bits, yet a double holds it exactly, so scripts can read it as a
    // plain number.
    uint64_t Large = 1ull << 40;
    std::string Owner = "me";
    std::optional<std::string> Title;
    Mood State = Mood::Angry;
    Vector3 Place = {1, 2, 3};
    Item Best;
    // Must stay above Items and Slots, whose initializers copy this pointer. All three then share
    // one record, which the identity and lifetime tests count on.
    std::shared_ptr<Item> First = std::make_shared<Item>(Item{1, "first"});
    std::vector<int> Numbers = {10, 20, 30};
    std::vector<std::shared_ptr<Item>> Items = {First, nullptr};
    std::array<std::shared_ptr<Item>, 2> Slots = {First, nullptr};
    OrderedMap<std::string, int> Prices = {{"sword", 5}, {"bow", 4}};
    // Unlike Prices it has no order of its own, and the binding refuses to enumerate it.
    std::unordered_map<int, int> Counts = {{1, 2}};
    std::vector<uint8_t> Bytes;
    // Owned by the bag alone: scripts may change a pet in place, but assigning one to a slot is an
    // error.
    std::array<std::unique_ptr<Pet>, 1> Pets = {std::make_unique<Pet>()};
    Multicast<Bag&, int> OnChange;
    Callback<const std::string&> OnName;
    Callback<const Item&> OnItem;
    Value Anything;
    // Static, so a script's change outlives the fixture: after ScriptsReachMembers, Made stays 8
    // for the rest of the process.
    static inline int Made = 7;
    static inline std::vector<int> Known = {1};

    // Becomes the property Space together with SetSpace. Writing bag.Space = 2 stores 10 - 2 = 8
    // in Size.
    int Space() const { return 10 - Size; }
    void SetSpace(int space) { Size = 10 - space; }
    Ref<Bag> Self() { return this; }
    Item& Front() { return *First; }
    std::vector<Item> Copies() const { return {Item{4, "copy"}}; }
    // Each form answers with the kind of its parameter, so a script's result shows which overload
    // was chosen. A Sword fits the Item form as well, but the closer form has to win.
    std::string Put(int) { return "int"; }
    std::string Put(const std::string&) { return "text"; }
    std::string Put(float, float) { return "floats"; }
    std::string Put(const Item&) { return "item"; }
    std::string Put(const Sword&) { return "sword"; }
    // The reference parameters come back to scripts as further results: bag:TryGet(2) gives true,
    // "n2" and the place. Scripts may leave them out or pass nil. Both are filled even when the
    // answer is false.
    bool TryGet(int id, std::string& name, Vector3& place) const {
        name = "n" + std::to_string(id);
        place = Place;
        return id > 0;
    }
    void Fail() { throw std::runtime_error("the bag is torn"); }
    std::string Exact(int64_t number) { return std::to_string(number); }
    // Scripts may pass the bytes as a table or as a string: {1, 2, 3} gives 6 and '\1\2' gives 3.
    int Sum(const std::vector<uint8_t>& bytes) {
        int sum = 0;
        for (uint8_t byte : bytes) sum += byte;
        return sum;
    }
    std::string Open(int id, bool loud) { return std::to_string(id) + (loud ? "!" : "."); }
    void Change(int value) { OnChange(*this, value); }
    static int Double(int value) { return 2 * value; }
};

// Vectors are ordinary Lua tables that the script side defines itself. The binding takes a Vector3
// from a table made by New with numbers in it; a bare {} or a z that is a table is refused.
constexpr const char* Geometry = R"(
    Vector3 = {class = 'Vector3'}
    Vector3.__index = Vector3
    function Vector3.New(x, y, z) return setmetatable({x = x, y = y, z = z}, Vector3) end
    function Vector3.Get(v) return v.x, v.y, v.z end
)";

class LuaBinding : public testing::Test {
 protected:
    // GoogleTest builds a fixture for each test, so every test starts with a new App, LuaState and
    // Bag, while the descriptions are made again for the same types.
    LuaBinding() {
        Describe<Item>("Item").Constructor<>().Fields<&Item::Id, &Item::Name>().Method<&Item::Label>();
        // The 9 stands in for a missing last argument: Game.Sword(3) has Id 3 and Sharpness 9,
        // which add up to the 12 expected below.
        Describe<Sword>("Game.Sword").Base<Item>().Constructor<int, int>({9}).Field<&Sword::Sharpness>();
        // Number is named twice: as a field that scripts can set, and as the integer for which a
        // Boxed may be passed, as in bag:Exact(b).
        Describe<Boxed>("Boxed").Constructor<>().Integer<&Boxed::Number>().Field<&Boxed::Number>();
        Describe<Pet>("Pet").Field<&Pet::Age>();
        DescribeEnum<Mood>("Mood");
        DescribeEnum<Weather>("Weather");
        Describe<Bag>("Bag")
            .Base<Component>()
            .Fields<&Bag::Size, &Bag::Large, &Bag::Owner, &Bag::Title, &Bag::State, &Bag::Place, &Bag::Best,
                    &Bag::First, &Bag::Numbers, &Bag::Items>()
            .ReadOnly<&Bag::Slots>()
            .Fields<&Bag::Prices, &Bag::Counts, &Bag::Bytes, &Bag::Pets, &Bag::OnChange, &Bag::OnName, &Bag::OnItem>()
            .Transient<&Bag::Anything>()
            .Static<&Bag::Made, &Bag::Known>()
            .Property<&Bag::Space, &Bag::SetSpace>()
            .Methods<&Bag::Self, &Bag::Front, &Bag::Copies, Takes<int>(&Bag::Put), Takes<const std::string&>(&Bag::Put),
                     Takes<float, float>(&Bag::Put), Takes<const Item&>(&Bag::Put), Takes<const Sword&>(&Bag::Put),
                     &Bag::TryGet, &Bag::Fail, &Bag::Exact, &Bag::Sum>()
            .Method<&Bag::Open>("Open", {true})
            .Methods<&Bag::Change, &Bag::Double>();
        // Follows the descriptions it is to publish. Geometry must run before a script calls
        // Vector3.New.
        Lua.Expose();
        Lua.Run(Geometry);
        Carrier = SceneObject::Create("Carrier");
        TheBag = Carrier->Add<Bag>();
        Lua.SetGlobal("bag", TheBag);
    }

    // The text of the first result, or of the error.
    std::string Run(const std::string& script) {
        try {
            // The "=" makes Lua use the rest of the name as it stands, which is why errors begin
            // with "script:1:". A script that returns no value yields "nothing".
            LuaResults results = Lua.Run(script, "=script");
            return results ? results->at(0).ToText() : "nothing";
        } catch (const LuaError& error) {
            std::string text = error.what();
            // Drops the traceback, so that the expected texts need only the message. Without a
            // traceback find gives npos, and substr keeps the whole text.
            return text.substr(0, text.find("\nstack traceback"));
        }
    }

    // Members are destroyed from the last to the first, so the references and the Lua state go
    // while the App still exists.
    App Game;
    LuaState Lua;
    Ref<SceneObject> Carrier;
    Ref<Bag> TheBag;
};

TEST_F(LuaBinding, ScriptsReachMembers) {
    // "True" is the text of a boolean handed to C++, "true" the one from Lua's own tostring. Lists
    // of the bag count from 0, the scripts' own tables from 1. Large can be compared with 2 ^ 64
    // because 2^64 - 1 rounds up to it as a double.
    const struct {
        const char* script;
        const char* result;
    } cases[] = {
        // Fields, properties and methods, also those of the bases.
        {"bag.Size = bag.Size + 1 return bag.Size", "4"},
        {"bag.Space = 2 return bag.Size", "8"},
        {"return bag.Large", "1099511627776"},
        {"return bag.Name", "Carrier"},
        {"return bag:Open(3)", "3!"},
        {"return bag:Open(3, false)", "3."},
        {"return Bag.Made + Bag.Double(4)", "15"},
        {"Bag.Made = 8 return bag.Made", "8"},
        {"return tostring(bag)", "Carrier (Bag)"},
        // Texts: nil and "" differ.
        {"return tostring(bag.Title)", "nil"},
        {"bag.Title = '' return '<' .. bag.Title .. '>'", "<>"},
        {"bag.Title = nil return tostring(bag.Title)", "nil"},
        // Enumerations.
        {"return bag.State == Mood.Angry", "True"},
        {"bag.State = Mood.Calm return bag.State.Name .. bag.State.Number", "Calm0"},
        {"bag.State = 5 return tostring(bag.State)", "Angry"},
        // Tables that scripts make themselves.
        {"bag.Place = Vector3.New(4, 5, 6) return bag.Place.y", "5"},
        {"local found, name, place = bag:TryGet(2) return tostring(found) .. name .. place.z", "truen26"},
        {"local found, name = bag:TryGet(0, nil, nil) return tostring(found) .. name", "falsen0"},
        // Records, parts and identity.
        {"bag.Best.Name = 'best' return bag.Best:Label()", "best/0"},
        {"return bag.Best == bag.Best and bag:Self() == bag and bag.First == bag.Items[0]", "True"},
        {"bag.First = Item() return bag.First.Name", "item"},
        {"local s = Game.Sword(3) bag.First = s return bag.First.Sharpness + bag.First.Id", "12"},
        {"bag.Best = bag.Items[0] return bag.Best.Name", "first"},
        {"return bag:Copies()[0].Name", "copy"},
        // Overloads.
        {"return bag:Put(1)", "int"},
        {"return bag:Put('1')", "text"},
        {"return bag:Put(1, 2)", "floats"},
        {"return bag:Put(Item())", "item"},
        {"return bag:Put(Game.Sword(1, 2))", "sword"},
        // 64-bit integers, as numbers, texts and boxes.
        {"return bag:Exact(5000)", "5000"},
        {"return bag:Exact('9007199254740993')", "9007199254740993"},
        {"bag.Large = '18446744073709551615' return bag.Large == 2 ^ 64", "True"},
        {"local b = Boxed() b.Number = '9007199254740993' return bag:Exact(b)", "9007199254740993"},
        // Anything at all.
        {"bag.Anything = {5} return bag.Anything[1]", "5"},
        {"bag.Anything = bag return bag.Anything == bag", "True"},
        {"return bag.Host:GetComponent('Bag') == bag", "True"},
    };
    for (const auto& c : cases) EXPECT_EQ(Run(c.script), c.result) << c.script;
}

TEST_F(LuaBinding, ListsAndMapsAreLive) {
    // Numbers is carried from row to row: {11, 20, 30, 40} after the second, {5, 20, 30, 40} after
    // the third, and {5, 30, 40} once 20 is removed, which sums to 75. A table with one bad
    // element is refused as a whole: after {6, {}} the list still begins with 4.
    const struct {
        const char* script;
        const char* result;
    } cases[] = {
        {"return bag.Numbers.Count + bag.Numbers.Length", "6"},
        {"local n = bag.Numbers n:Add(40) n[0] = 11 return bag.Numbers[0] + bag.Numbers[3]", "51"},
        {"bag.Numbers:Insert(1, 5) bag.Numbers:RemoveAt(0) return bag.Numbers[0]", "5"},
        {"return bag.Numbers:Remove(20) and bag.Numbers:IndexOf(30) or 'none'", "1"},
        {"local s = 0 local e = bag.Numbers:GetEnumerator() while e:MoveNext() do s = s + e.Current end return s",
         "75"},
        {"bag.Numbers:Clear() return bag.Numbers.Count", "0"},
        {"return bag.Items[1] == nil", "True"},
        {"bag.Pets[0].Age = 3 return bag.Pets[0].Age", "3"},
        {"return bag.Slots.Length .. bag.Slots[0].Name", "2first"},
        {"return bag.Prices:Get('bow') + bag.Prices.Count", "6"},
        {"bag.Prices:Set('axe', 3) return bag.Prices:Contains('axe') and not bag.Prices:Contains('ox')", "True"},
        {"local t = '' local e = bag.Prices:GetEnumerator() "
         "while e:MoveNext() do t = t .. e.Current.Key .. e.Current.Value end return t",
         "sword5bow4axe3"},
        {"return bag.Prices:Remove('sword') and bag.Prices.Count", "2"},
        {"return bag.Counts:Get(1)", "2"},
        {"return bag:Sum({1, 2, 3}) + bag:Sum('\\1\\2')", "9"},
        {"bag.Bytes = {7, 8} return bag.Bytes[1]", "8"},
        {"bag.Numbers = {4, 5} return bag.Numbers.Count .. bag.Numbers[1]", "25"},
        {"return pcall(function() bag.Numbers = {6, {}} end) or bag.Numbers[0]", "4"},
        {"Bag.Known:Add(2) return bag.Known.Count", "2"},
        {"local n = bag.Numbers bag.Numbers = Bag.Double and bag.Numbers return n == bag.Numbers", "True"},
    };
    for (const auto& c : cases) EXPECT_EQ(Run(c.script), c.result) << c.script;
    // Scripts worked on the C++ map itself: with sword removed, bow has moved to the front.
    EXPECT_EQ(TheBag->Prices.First().first, "bow");
}

TEST_F(LuaBinding, CallbacksTakeLuaFunctions) {
    std::string heard;
    TheBag->OnChange += [&](Bag&, int value) { heard += std::to_string(value); };
    // Adds the same function twice next to the C++ listener. Both entries count, so one Change
    // runs hear two times.
    Run(R"(
        heard = ''
        function hear(b, value) heard = heard .. value .. (b == bag and 'b' or '?') end
        bag.OnChange = bag.OnChange + hear + hear
    )");
    TheBag->Change(1);
    EXPECT_EQ(heard, "1");
    EXPECT_EQ(Run("return heard"), "1b1b");
    // Removing hear takes away one of its two entries. The call from the script then reaches the
    // C++ listener and the remaining entry once each.
    Run("bag.OnChange = bag.OnChange - hear bag.OnChange(bag, 2)");
    EXPECT_EQ(heard, "12");
    EXPECT_EQ(Run("return heard"), "1b1b2b");
    // Assigning nil drops the C++ listener too, and an empty callback reads as nil.
    EXPECT_EQ(Run("bag.OnChange = nil return tostring(bag.OnChange)"), "nil");
    // Two callbacks made from the same Lua function compare equal, though they were assigned
    // separately.
    EXPECT_EQ(Run("bag.OnName = print before = bag.OnName bag.OnName = print return bag.OnName == before"), "True");
    EXPECT_EQ(Run("bag.OnName = hear return bag.OnName == before"), "False");
    EXPECT_EQ(Run("bag.OnChange = hear bag.OnChange = bag.OnChange - hear return tostring(bag.OnChange)"), "nil");
}

TEST_F(LuaBinding, MistakesAreErrorsWithATellingText) {
    // Reading and writing an unknown member give different messages. An empty slot of the fixed
    // array Slots is an error, while one in the list Items reads as nil. Best is refused for First
    // although both are Items: it lives inside the bag by value, and First needs a shared_ptr. The
    // last two rows call the getter of Size directly with foreign userdata, so the getter itself
    // has to check its object.
    const struct {
        const char* script;
        const char* error;
    } cases[] = {
        {"return bag.Sise", "script:1: unknown member name Sise"},
        {"bag.Sise = 1", "script:1: field or property Sise does not exist"},
        {"bag.Name = 'x'", "script:1: Component.Name can only be read"},
        {"bag.Size = 'x'", "script:1: Bag.Size: expected number, found string"},
        {"bag.Open(3, true)", "script:1: Bag.Open: expected Bag as the object before \":\", found number"},
        {"bag:Open()", "script:1: Bag.Open: expected 2 arguments, found 0"},
        {"bag:Open(1, true, 3)", "script:1: Bag.Open: expected 2 arguments, found 3"},
        {"bag:Open({})", "script:1: Bag.Open: expected number as argument 1, found table"},
        {"bag:Put({})", "script:1: Bag.Put: none of its 5 forms takes (Bag, table)"},
        {"bag:Fail()", "script:1: the bag is torn"},
        {"bag.Place = {}", "script:1: Bag.Place: expected Vector3, found table"},
        {"bag.Place = Vector3.New(4, 5, {})", "script:1: Bag.Place: expected Vector3, found table"},
        {"bag.Title = {}", "script:1: Bag.Title: expected string or nil, found table"},
        {"bag.State = Weather.Sunny", "script:1: Bag.State: expected Mood, found Enum"},
        {"bag.First = bag", "script:1: Bag.First: expected Item, found Bag"},
        {"bag.First = bag.Best", "script:1: Bag.First: expected Item, found Item"},
        {"return bag.Numbers[3]", "script:1: array index out of bounds: 3"},
        {"bag.Numbers[-1] = 1", "script:1: array index out of bounds: -1"},
        {"bag.Numbers:Add('x')", "script:1: expected number, found string"},
        {"return bag.Slots[1]", "script:1: array index 1 is null"},
        {"bag.Slots:Add(Item())", "script:1: the length of an array is fixed"},
        {"bag.Numbers.Add({}, 1)", "script:1: trying to index an invalid Array reference"},
        {"bag.Numbers.Add(bag.Counts, 1)", "script:1: expected a list, found map of number"},
        {"bag.Counts.Get(bag.Numbers, 1)", "script:1: expected a map, found list of number"},
        {"bag.Pets[0] = bag.Pets[0]", "script:1: scripts cannot give away what is owned"},
        {"bag.Counts:GetEnumerator()", "script:1: this map has no order to walk it in"},
        {"return Mood.Happy", "script:1: field Happy does not exist"},
        {"local b = Bag()", "script:1: unknow function __call"},
        {"getmetatable(bag).Size[1](io.stdout)", "script:1: Bag.Size: expected an object of the class, found userdata"},
        {"getmetatable(bag).Size[1](newproxy())",
         "script:1: Bag.Size: expected an object of the class, found userdata"},
    };
    for (const auto& c : cases) EXPECT_EQ(Run(c.script), c.error) << c.script;
    // A refused value changes nothing.
    EXPECT_EQ(std::tuple(TheBag->Place, TheBag->Title, TheBag->State),
              std::tuple(Vector3(1, 2, 3), std::nullopt, Mood::Angry));
}

TEST_F(LuaBinding, DestroyedObjectsAreNilToCppAndAnErrorToScripts) {
    // Keeps a list, a part, a shared record and an enumerator in globals before the bag goes. The
    // first two depend on the bag and become errors, the enumerator just ends, and the record
    // lives on.
    Run("list = bag.Numbers best = bag.Best first = bag.First enumerator = list:GetEnumerator()");
    Ref<Transform> placement = &Carrier->Placement();
    DestroyNow(Carrier);
    Game.Step();
    const struct {
        const char* script;
        const char* result;
    } cases[] = {
        {"return bag.Size", "script:1: Bag.Size: expected an object of the class, found a Bag that is gone"},
        {"return tostring(bag)", "null"},
        {"return list[0]", "script:1: trying to index an invalid Array reference"},
        {"return best.Id", "script:1: Item.Id: expected an object of the class, found a Item that is gone"},
        {"return enumerator:MoveNext()", "False"},
        {"return first.Name", "first"},
    };
    for (const auto& c : cases) EXPECT_EQ(Run(c.script), c.result) << c.script;
    // In Lua the global still holds an object that prints as "null", but C++ reads it as nil.
    EXPECT_TRUE(Lua.Read("bag").IsNil());
    // The other direction: a Ref whose object is gone arrives in Lua as a real nil.
    Lua.SetGlobal("gone", placement);
    EXPECT_EQ(Run("return tostring(gone)"), "nil");
}

TEST_F(LuaBinding, RecordsLiveAsLongAsEitherSideHoldsThem) {
    // Watches the record without holding it, so that expired() tells when the last owner on either
    // side has let go.
    std::weak_ptr<Item> first = TheBag->First;
    // The scripts meet the record as a part of the bag first.
    Run("held = bag:Front() assert(held == bag.First) bag.Items:Clear()");
    // Items was cleared by the script, so First and Slots[0] are the last C++ owners. With both
    // empty, the script's held alone keeps the record alive.
    TheBag->First = nullptr;
    TheBag->Slots[0] = nullptr;
    Lua.CollectGarbage();
    EXPECT_FALSE(first.expired());
    Run("held = nil");
    // Setting held to nil does not free the record by itself; Lua lets go of it when it collects.
    Lua.CollectGarbage();
    EXPECT_TRUE(first.expired());

    Run("bag.OnItem = function(item) kept = item name = item.Name end");
    // The Item is a temporary that ends with this statement. The script can read it during the
    // call, but what it kept afterwards refers to an object that is gone.
    TheBag->OnItem(Item(1, "passing"));
    EXPECT_EQ(Run("return name"), "passing");
    EXPECT_EQ(Run("return kept.Name"),
              "script:1: Item.Name: expected an object of the class, found a Item that is gone");

    // The pointer shares ownership, so the record survives the collection of the script's own
    // value.
    auto made = Lua.Run("return Item()")->at(0).GetRecord<Item>();
    Lua.CollectGarbage();
    EXPECT_EQ(made->Name, "item");
}

TEST_F(LuaBinding, TheEngineServesScriptsUnderPlainNames) {
    // Stand-alone script classes that keep their parts by position, unlike Vector3 with its named
    // fields. The local inside the loop gives each New its own class.
    Lua.Run(R"(
        for _, name in ipairs({'Ray', 'Bounds', 'Color'}) do
            local class = {class = name}
            class.__index = class
            function class.New(...) return setmetatable({...}, class) end
            function class.Get(value) return unpack(value) end
            _G[name] = class
        end
    )");
    // Clock.Now adds 0, since no step has run in this test. Text counts characters and not UTF-8
    // bytes, and its positions start at 0. The null in the Json list keeps its place, so "x" is at
    // 2 and Count is 3.
    const struct {
        const char* script;
        const char* result;
    } cases[] = {
        {"local o = SceneObject('a') local c = SceneObject('b', o.Transform) return o.Transform:Child(0) == "
         "c.Transform",
         "True"},
        {"bag.Transform.Position = Vector3.New(1, 2, 3) return bag.Transform.LocalPosition.z", "3"},
        {"bag:CallAfter('Fail', 1) return bag:IsCallPending('Fail')", "True"},
        {"Clock.TimeScale = 2 return Clock.TimeScale + Clock.Now", "2"},
        {"Preferences.SetInt('a', 5) return Preferences.GetInt('a') + Preferences.GetInt('b', 2)", "7"},
        {"TouchEvents.Selected = bag.Host return TouchEvents.Selected == bag.Host", "True"},
        {"return Text.Length('你') .. Text.Substring('abc', 1) .. Text.Substring('abc', 0, 1)", "1bca"},
        {"local j = Json.Parse('{\"a\": [1, null, \"x\"]}') return j:Get('a'):Get(2) .. j:Get('a').Count", "x3"},
        {"local b = Rect(1, 2, 3, 4) b.width = 5 return b.width * b.height", "20"},
        {"return select(2, pcall(Json.Parse, '{')):match('parse error')", "parse error"},
    };
    for (const auto& c : cases) EXPECT_EQ(Run(c.script), c.result) << c.script;
    // Sends a Bounds out to C++ and back in; its second part must still be the vector of twos.
    Lua.SetGlobal("box", Lua.Run("return Bounds.New(Vector3.New(1, 1, 1), Vector3.New(2, 2, 2))")->at(0));
    EXPECT_EQ(Run("return box[2].x"), "2");
}

struct Tomb {
    float Bury(const Vector3& place, float depth) const { return place.y - depth; }
};

TEST_F(LuaBinding, TheLogTellsOfVectorsForClassesWithoutATable) {
    // No Expose follows: handing the object over is enough for scripts to call its methods.
    Describe<Tomb>("Tomb").Hidden().Method<&Tomb::Bury>();
    Lua.SetGlobal("tomb", std::make_shared<Tomb>());
    // Made just before the call, so it gathers what the call logs: one line for the vector and
    // none for the float.
    LogRecorder log;
    EXPECT_EQ(Run("return tomb:Bury(Vector3.New(1, 5, 3), 2)"), "3");
    EXPECT_EQ(log.Texts, std::vector<std::string>{"checkType::::paramType::::Vector3"});
}

struct Bottom {
    int Depth = 3;
};
struct Middle : Bottom {};
struct Top : Middle {};

TEST_F(LuaBinding, BasesMayBeDescribedLaterOrNever) {
    Describe<Top>("Top").Base<Middle>().Constructor<>();
    Lua.Expose();
    // Top names Middle as its base, but Middle has no description yet, so the inherited Depth is
    // unknown to scripts. The object is kept in top to be asked again later.
    EXPECT_EQ(Run("top = Top() return top.Depth"), "script:1: unknown member name Depth");
    std::vector<const ClassInfo*> missing = ClassInfo::MissingBases();
    // Counts one class instead of comparing the whole list, which may name other bases as well.
    EXPECT_EQ(std::count(missing.begin(), missing.end(), &ClassOf<Middle>()), 1);

    // Bottom declares Depth, yet it can be described as a field of Middle, so Bottom needs no
    // description here. After the next Expose even the existing top finds it.
    Describe<Middle>("Middle").Field<&Middle::Depth>();
    Lua.Expose();
    EXPECT_EQ(Run("return top.Depth"), "3");
    missing = ClassInfo::MissingBases();
    EXPECT_EQ(std::count(missing.begin(), missing.end(), &ClassOf<Middle>()), 0);
}

TEST_F(LuaBinding, TheHostMayReachMembersInItsOwnWay) {
    Describe<Bottom>("Own.Bottom").Constructor<>().Field<&Bottom::Depth>();
    // Registered before the Expose that names it. The source returns the function used for reads:
    // rawget takes the member from the metatable without running __index again, a table holds its
    // getter at [1], and anything else, such as a method, is returned as it is. Depth 3 thus reads
    // as 30.
    Lua.Register("Own_Index", R"(
        return function(object, name)
            local member = rawget(getmetatable(object), name)
            return type(member) == 'table' and member[1](object) * 10 or member
        end)");
    Lua.Expose({.Read = "Own_Index"});
    EXPECT_EQ(Run("return Own.Bottom().Depth"), "30");
}

}  // namespace
}  // namespace engine
