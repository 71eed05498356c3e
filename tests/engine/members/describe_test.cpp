#include "engine/members/describe.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include <map>

#include "engine/objects/app.h"

namespace engine {
namespace {

NAMED_ENUM(Mood, Calm, Angry = 5);

struct Part {
    int Id = 0;
    std::string Text = "none";
    Ref<SceneObject> Owner;
};

struct Everything {
    bool Flag = false;
    uint8_t Byte = 0;
    int64_t Long = 0;
    float Size = 1;
    std::string Name;
    std::optional<std::string> Title;
    Mood State = Mood::Calm;
    Vector3 Place;
    Quaternion Turn;
    Color Tint;
    Ref<SceneObject> Target;
    Part Inner;
    std::shared_ptr<Part> Shared;
    std::vector<int> Numbers;
    std::array<float, 2> Pair = {1, 2};
    std::vector<Part> Parts;
    OrderedMap<int, std::string> Names;
    int Secret = 7;
    std::string SetText;

    const std::string& Text() const { return SetText; }
    void Write(const std::string& text) { SetText = text; }
};

void ExposeEverything() {
    Describe<Part>("Part").Fields<&Part::Id, &Part::Text, &Part::Owner>();
    Describe<Everything>("Everything")
        .Fields<&Everything::Flag, &Everything::Byte, &Everything::Long>()
        .Field<&Everything::Size>("Size", AtLeast(0.5))
        .Fields<&Everything::Name, &Everything::Title, &Everything::State, &Everything::Place, &Everything::Turn,
                &Everything::Tint, &Everything::Target, &Everything::Inner, &Everything::Shared, &Everything::Numbers,
                &Everything::Pair, &Everything::Parts, &Everything::Names>()
        .Transient<&Everything::Secret>()
        .AuthoredProperty<&Everything::Text, &Everything::Write>("Written");
}

// Knows one object, "Hero", and remembers what was complained about.
struct OneObject : Authoring {
    Ref<Object> Resolve(const std::string& reference, const std::type_info& wanted) override {
        return reference == "Hero" && wanted == typeid(SceneObject) ? Hero : nullptr;
    }
    void Complain(const std::string& expected) override { Complaints += expected + ";"; }

    Ref<Object> Hero = SceneObject::Create("Hero");
    std::string Complaints;
};

TEST(Describe, AuthoredFieldsAreReadFromJson) {
    App app;
    ExposeEverything();
    const struct {
        const char* field;
        const char* json;
        std::function<bool(const Everything&)> holds;
    } cases[] = {
        {"Flag", "true", [](auto& all) { return all.Flag; }},
        {"Byte", "200", [](auto& all) { return all.Byte == 200; }},
        {"Long", "-9007199254740993", [](auto& all) { return all.Long == -9007199254740993; }},
        {"Size", "0.1", [](auto& all) { return all.Size == 0.5f; }},
        {"Name", "\"a\"", [](auto& all) { return all.Name == "a"; }},
        {"Title", "\"\"", [](auto& all) { return all.Title == ""; }},
        {"State", "\"Angry\"", [](auto& all) { return all.State == Mood::Angry; }},
        {"State", "5", [](auto& all) { return all.State == Mood::Angry; }},
        {"Place", "[1, 2, 3]", [](auto& all) { return all.Place == Vector3(1, 2, 3); }},
        {"Turn", "[0, 90, 0]", [](auto& all) { return all.Turn == Quaternion::Euler(0, 90, 0); }},
        {"Turn", "[0, 1, 0, 0]", [](auto& all) { return all.Turn == Quaternion(0, 1, 0, 0); }},
        {"Tint", "[0, 0.5, 1]", [](auto& all) { return all.Tint == Color(0, 0.5f, 1, 1); }},
        {"Target", "\"Hero\"", [](auto& all) { return all.Target->Name == "Hero"; }},
        {"Inner", R"({"Id": 3})", [](auto& all) { return all.Inner.Id == 3 && all.Inner.Text == "none"; }},
        {"Shared", R"({"Text": "x"})", [](auto& all) { return all.Shared->Text == "x"; }},
        {"Numbers", "[4, 5]",
         [](auto& all) {
             return all.Numbers == std::vector{4, 5};
         }},
        {"Pair", "[8]", [](auto& all) { return all.Pair[0] == 8 && all.Pair[1] == 2; }},
        {"Parts", R"([{"Id": 1}, {"Owner": "Hero"}])",
         [](auto& all) { return all.Parts.size() == 2 && all.Parts[1].Owner->Name == "Hero"; }},
        {"Names", R"({"12": "a", "3": "b"})", [](auto& all) { return all.Names.First().first == 12; }},
        {"Written", "\"w\"", [](auto& all) { return all.SetText == "w"; }},
    };
    for (const auto& c : cases) {
        Everything all;
        OneObject file;
        EXPECT_TRUE(AuthorField(ClassOf<Everything>(), &all, c.field, Json::parse(c.json), file)) << c.field;
        EXPECT_TRUE(c.holds(all)) << c.field << " from " << c.json;
        EXPECT_EQ(file.Complaints, "");
    }
}

TEST(Describe, ValuesThatDoNotFitAreComplainedAboutAndChangeNothing) {
    App app;
    ExposeEverything();
    const struct {
        const char* field;
        const char* json;
        const char* complaint;
    } cases[] = {
        {"Flag", "1", "true or false, found 1;"},
        {"Byte", "\"x\"", "a number, found \"x\";"},
        {"Byte", "300", "a number of 8 bits, found 300;"},
        {"State", "\"angry\"", "a value of Mood, found \"angry\";"},
        {"Place", "[1, 2, 3, 4]", "Vector3, found [1,2,3,4];"},
        {"Target", "\"Villain\"", "a reference to SceneObject, found \"Villain\";"},
        {"Inner", R"({"Idd": 3})", "a field of Part, found \"Idd\";"},
        {"Pair", "[1, 2, 3]", "at most 2 elements, found [1,2,3];"},
        {"Written", "3", "a text, found 3;"},
    };
    for (const auto& c : cases) {
        Everything all;
        all.SetText = "before";
        OneObject file;
        EXPECT_TRUE(AuthorField(ClassOf<Everything>(), &all, c.field, Json::parse(c.json), file)) << c.field;
        EXPECT_EQ(file.Complaints, c.complaint);
        EXPECT_EQ(std::tuple(all.Flag, all.Byte, all.State, all.Place, all.SetText),
                  std::tuple(false, 0, Mood::Calm, Vector3(), "before"))
            << c.field;
    }
    Everything all;
    OneObject file;
    EXPECT_FALSE(AuthorField(ClassOf<Everything>(), &all, "Secret", 1, file));
}

TEST(Describe, CopiesLeadIntoTheCopyAndOwnTheirRecords) {
    App app;
    ExposeEverything();
    Ref<SceneObject> original = SceneObject::Create("Original"), copy = SceneObject::Create("Copy"),
                     outside = SceneObject::Create("Outside");
    Everything from, to;
    from.Name = "n";
    from.Target = outside;
    from.Shared = std::make_shared<Part>(Part{1, "shared", original});
    from.Parts = {{2, "part", original}};
    from.Names = {{3, "c"}, {1, "a"}};
    from.Secret = 8;
    from.SetText = "text";
    CopyFields(ClassOf<Everything>(), &to, &from, {{original.get(), copy.get()}});

    EXPECT_EQ(to.Name, "n");
    EXPECT_EQ(to.Target, outside);
    EXPECT_EQ(to.Shared->Text, "shared");
    EXPECT_NE(to.Shared, from.Shared);
    EXPECT_EQ(to.Shared->Owner, copy);
    EXPECT_EQ(to.Parts.at(0).Owner, copy);
    EXPECT_EQ(to.Names.First().second, "c");
    EXPECT_EQ(to.Secret, 7);
    EXPECT_EQ(to.SetText, "text");
}

struct Named {
    virtual ~Named() = default;
    int Calls = 0;
    void Count() { ++Calls; }
};

class Actor : public Component, public Named {
 public:
    std::string Heard;
    void Hear(const std::string& text) { Heard += text; }
    void Shout(const std::string& text, int times) {
        while (times-- > 0) Heard += text;
    }
    Routine Walk() {
        Heard += "step";
        co_await NextFrame();
        Heard += "stop";
    }
};

// The class itself is not described.
class Hero final : public Actor {};

TEST(Describe, MethodsAreCalledByTheirNames) {
    App app;
    Describe<Named>("Named").Method<&Named::Count>();
    Describe<Actor>("Actor")
        .Base<Named>()
        .Method<&Actor::Hear>()
        .Method<&Actor::Shout>("Shout", {2})
        .Method<&Actor::Walk>();
    Ref<SceneObject> object = SceneObject::Create("Actor");
    Ref<Hero> hero = object->Add<Hero>();

    EXPECT_TRUE(CallByName(object, "Hear", "a"));
    EXPECT_TRUE(CallByName(object, "Shout", "b"));
    EXPECT_FALSE(CallByName(object, "Sing"));
    hero->CallAfter("Count", 0);
    hero->StartRoutine("Walk");
    EXPECT_EQ(hero->Heard, "abbstep");
    app.Step();
    EXPECT_EQ(hero->Heard, "abbstepstop");
    EXPECT_EQ(hero->Calls, 1);
}

struct Box {
    int Weight = 0;
    virtual ~Box() = default;
    virtual void Open() {}
};

template <class Key, class T>
struct Shelf : Part, Box {
    std::map<Key, T> Content;
    static inline int Count = 0;
    static Shelf Make(const std::map<Key, T>& /*content*/) { return {}; }
    void Open() override {}
    void Add(Key /*key*/) {}
    void Add(Key /*key*/, const T& /*value*/) {}
    const T& First() const noexcept { return Content.begin()->second; }
    template <class Order>
    void Sort() {}
};

template <class T>
int CountOf(const std::vector<T>& list) {
    return int(list.size());
}

TEST(Describe, MembersHaveTheNamesThatTheyHaveInCode) {
    using Books = Shelf<int, std::string>;
    Describe<Books>("Shelf")
        .Fields<&Books::Id, &Books::Weight>()
        .Static<&Books::Count>()
        .Properties<&Books::First>()
        .Methods<&Books::Open, &Books::Make, Takes<int>(&Books::Add), Takes<int, const std::string&>(&Books::Add),
                 &Books::Sort<std::less<std::string>>, &CountOf<std::pair<int, int>>, &ExposeEverything>();
    std::string names;
    for (const FieldInfo& field : ClassOf<Books>().Fields()) names += field.Name + std::string(" ");
    for (const MethodInfo& method : ClassOf<Books>().Methods()) names += method.Name + std::string(" ");
    EXPECT_EQ(names, "Id Weight Count First Open Make Add Add Sort CountOf ExposeEverything ");
}

TEST(Describe, ALaterDescriptionReplacesTheEarlier) {
    App app;
    Describe<Part>("Part").Field<&Part::Id>();
    Describe<Part>("Part").Field<&Part::Text>();
    Part part;
    void* object = &part;
    EXPECT_FALSE(ClassInfo::Find("Part")->FindField("Id", object));
    EXPECT_TRUE(ClassInfo::Find("Part")->FindField("Text", object));
}

}  // namespace
}  // namespace engine
