/*
 * Tries how buffs act on actors in the arena: what they forbid, which effects they show, and how
 * they are renewed or ended. Most tests change buffs directly through an actor's CBufferManage,
 * while others send server messages or go through the interface's buff manager. Visible effects
 * are counted over the whole scene after some frames have played. The hero is made in the
 * fixture's constructor, once the buff rows are in place.
 */
#include "tables/records/buff_info.h"
#include "tests/combat/arena.h"
#include "ui/hud/ui_buff_manager.h"

namespace {

struct Buffs : Arena {
    // Unknown has no row in the buff table, so it stands for an id that the client cannot look up.
    enum { Stun = 1, OtherStun, Silence, Root, Glow, SameGlow, PetRoot, Unknown };

    Buffs() {
        AddEffect(50, "Glow");
        auto add = [](uint16_t id, uint8_t type, uint16_t effect = 0, uint8_t pet = 0) {
            AddRow(CBuffInfo{.Id = id,
                             .BuffType = type,
                             .EffectId = effect,
                             .EffectPlace = 502,
                             .EffectRelevance = 3,
                             .BuffPet = pet});
        };
        // Two stuns and two glows exist so that one buff of a kind can end while another still
        // holds. Both glows name effect 50, which lets them share it.
        add(Stun, EBaseBufferType::BT_Stn);
        add(OtherStun, EBaseBufferType::BT_Stn);
        add(Silence, EBaseBufferType::BT_CannotAttack);
        add(Root, EBaseBufferType::BT_CannotMove);
        add(Glow, EBaseBufferType::BT_Attribute, 50);
        add(SameGlow, EBaseBufferType::BT_Attribute, 50);
        add(PetRoot, EBaseBufferType::BT_CannotMove, 0, 1);
        // Bolt thereby obeys whatever forbids skills, while Heal keeps the default and stays
        // usable even under a stun.
        Date[Bolt]->ReticentRelease = 2;
        AddHero();
    }
    // A negative id ends the buff.
    static void Apply(CBufferManage& buffs, const std::vector<int>& changes) {
        // The cast to void gives both branches of the conditional the same type. New buffs start
        // at level 1 with a time of 100, long enough to outlast the frames that a test plays.
        for (int id : changes) id > 0 ? void(buffs.AddBuff(id, 1, 100)) : buffs.DelBuff(-id);
    }
    int EffectsSoon() { return Play(10), EffectsInUse(); }
};

}  // namespace

TEST_F(Buffs, HoldTheActorUntilTheLastOfTheirKindEnds) {
    // A second stun with the same id renews the first instead of stacking, so a single removal
    // frees the actor. In the last case the reused record must not keep the stun's type, and
    // ending a root that was never given must do no harm.
    const struct {
        std::vector<int> changes;
        bool moves, usesSkills, isClearHeaded;
    } cases[] = {
        {{Stun}, false, false, false},
        {{Silence}, true, false, true},
        {{Root}, false, true, true},
        {{Stun, OtherStun, -Stun}, false, false, false},
        {{Stun, Stun, -Stun}, true, true, true},
        // The new buff gets the record that the stun has had.
        {{Stun, -Stun, Unknown, -Root}, true, true, true},
    };
    CBufferManage& buffs = *Me->AttributeEffect->BuffManager;
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::PrintToString(c.changes));
        Apply(buffs, c.changes);
        // Despite its name, IsDizzyEffect is true while the actor is not stunned, just as the
        // other two are true while moving and using skills are allowed.
        EXPECT_EQ(std::tuple(buffs.IsMove(), buffs.IsUseSkill(), buffs.IsDizzyEffect()),
                  std::tuple(c.moves, c.usesSkills, c.isClearHeaded));
        EXPECT_EQ(Book().GetReticentSkill(Bolt), c.usesSkills);
        EXPECT_TRUE(Book().GetReticentSkill(Heal));
        // All cases work on the same hero, so each has to leave it without buffs.
        buffs.Clear();
    }
}

TEST_F(Buffs, ASummonedCreatureTakesOnlyBuffsThatAreMeantForIt) {
    auto pet = AddWolf({3, 0, 0});
    // These two fields make the wolf a summoned creature of the hero, and have to be set before
    // any buff is given.
    pet->BaseAttribute()->SecondType = MonsterSecondType::NPC_SECOND_TYPE_SUMMON;
    pet->BaseAttribute()->MasterCRID = uint32_t(Me->BaseAttribute()->CRID);
    CBufferManage& buffs = *pet->AttributeEffect->BuffManager;
    // Stun is refused because its row does not have the pet flag. PetRoot has it and takes hold,
    // so the wolf keeps a clear head but cannot move.
    Apply(buffs, {Stun, Unknown, PetRoot});
    EXPECT_FALSE(buffs.IsHaveBuff(Stun));
    EXPECT_TRUE(buffs.IsDizzyEffect());
    EXPECT_FALSE(buffs.IsMove());
}

TEST_F(Buffs, ShareAnEffectThatEndsWithTheLastOfThem) {
    CBufferManage& buffs = *Me->AttributeEffect->BuffManager;
    // Giving Glow twice counts once, so one removal ends it and only SameGlow still holds the
    // effect.
    Apply(buffs, {Glow, SameGlow, Glow, -Glow});
    EXPECT_EQ(EffectsSoon(), 1);
    buffs.HideBuffEffects();
    EXPECT_EQ(EffectsSoon(), 0);
    buffs.ShowBuffEffects();
    EXPECT_EQ(EffectsSoon(), 1);
    Apply(buffs, {-SameGlow});
    EXPECT_EQ(EffectsSoon(), 0);

    Apply(buffs, {Glow, SameGlow});
    // Nothing is hidden at this point, so showing again must not start a second copy.
    buffs.ShowBuffEffects();
    EXPECT_EQ(EffectsSoon(), 1) << "they came while the others were hidden";
    Apply(buffs, {-Glow});
    EXPECT_EQ(EffectsSoon(), 1);
    buffs.Clear();
    EXPECT_EQ(EffectsSoon(), 0);
    // Clear has to forget who shared the effect as well, or this buff would not start it afresh.
    Apply(buffs, {SameGlow});
    EXPECT_EQ(EffectsSoon(), 1);
}

TEST_F(Buffs, OfADeadActorStayUnseenWhenItComesIntoSight) {
    auto wolf = AddWolf({3, 0, 0});
    // The same wolf serves both rounds. Glow is given on plane 7, and the effects are counted
    // after the move to plane 0: none at health 0, one at health 100.
    for (auto [health, effects] : {std::pair(0.0f, 0), {100.0f, 1}}) {
        wolf->BaseAttribute()->Health = health;
        for (int plane : {7, 0}) {
            wolf->BaseAttribute()->PlaneID = plane;
            Scene->AgentManager->SetPlaneAgentLayer(wolf);
            if (plane == 7) wolf->AttributeEffect->AddEffect(Glow, 1, 100);
        }
        EXPECT_EQ(EffectsSoon(), effects);
    }
}

TEST_F(Buffs, ABuffThatComesAgainIsRenewedAndTheServersTimesMayEndIt) {
    CBufferManage& buffs = *Me->AttributeEffect->BuffManager;
    auto figures = [&] {
        return std::tuple(buffs.GetBuffLevel(Root), buffs.GetBuffTime(Root), buffs.GetBuffLayer(Root));
    };
    Apply(buffs, {Root, Stun, Silence});
    buffs.SetBuffLayer(Root, 3);
    buffs.AddBuff(Root, 2, 30);
    // Renewal takes over the new level and time and sets the layers back from 3 to 0.
    EXPECT_EQ(figures(), std::tuple(2, 30.0f, 0));

    auto entry = [](uint16_t id, float seconds) { return ::Message(id, uint16_t(1), seconds); };
    // The length of 29 is 4 bytes for the actor's id, 1 for the count and 3 entries of 8 bytes
    // each. A remaining time of 0.9 ends the root, while -1 and 1 leave their buffs in place.
    Me->UpdateActor(
        NUPL_SINGLE_STATE_DATA,
        ::Message(Me->BaseAttribute()->CRID, uint8_t(3), entry(Stun, -1), entry(Root, 0.9f), entry(Silence, 1)), 29);
    EXPECT_EQ(figures(), std::tuple(0, 0.0f, 0));
    EXPECT_TRUE(buffs.IsHaveBuff(Stun) && buffs.IsHaveBuff(Silence));
}

TEST_F(Buffs, ABuffThatEndsAndIsGivenAgainAtOnceStays) {
    // The bits of the first eight states.
    auto tell = [&](uint8_t states) {
        auto message = ::Message(uint8_t(1));
        for (int group = 1; group < 16; ++group) message->WriteByte(0);
        for (int byte : {1, int(states), 0}) message->WriteByte(uint8_t(byte));
        Me->UpdateActor(NUPL_SKILL_STATE, message, uint16_t(message->Length()));
    };
    CBufferManage& buffs = *Me->AttributeEffect->BuffManager;
    tell(1 << Stun);
    EXPECT_TRUE(buffs.IsHaveBuff(Stun));
    Scene->UIBuffManager->RemoveBuffInfo(Me->BaseAttribute()->CRID, Stun);
    EXPECT_FALSE(buffs.IsHaveBuff(Stun));
    // The bits are the same as in the first message, so comparing them only with the last ones
    // received would miss that the buff has ended in between.
    tell(1 << Stun);
    EXPECT_TRUE(buffs.IsHaveBuff(Stun));
}

TEST_F(Buffs, TheSkillBarHearsOfEachBuffThatForbidsSkills) {
    int refreshes = 0;
    Scene->UserInfo()->InitMainPanelShow = [&] { ++refreshes; };
    // Two refreshes are one for the start and one for the end. Root forbids moving but not skills,
    // so the bar is left alone.
    for (auto [buff, expected] : {std::pair<int, int>(Stun, 2), {Silence, 2}, {Root, 0}, {Glow, 0}}) {
        Apply(*Me->AttributeEffect->BuffManager, {buff, -buff});
        EXPECT_EQ(std::exchange(refreshes, 0), expected) << buff;
    }
}

TEST_F(Buffs, AChangeOfShapeEndsOnlyOwnEffects) {
    auto first = AddWolf({3, 0, 0}), second = AddWolf({6, 0, 0});
    for (const Ref<Agent>& actor : std::vector<Ref<Agent>>{Me, first, second})
        actor->AttributeEffect->AddEffect(Glow, 1, 100);
    // Sharing goes by actor: the three wear the same effect id, yet each has its own copy, and
    // clearing one actor takes away just that copy.
    EXPECT_EQ(EffectsSoon(), 3);
    first->SkillMng->ClearData(true);
    EXPECT_EQ(EffectsSoon(), 2);
    Book().ClearData(true);
    EXPECT_EQ(EffectsSoon(), 1);
}
