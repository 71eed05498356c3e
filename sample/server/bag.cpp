// The bags and the equipment of the players. A newcomer's bag holds one of everything that can be tried.
#include <algorithm>
#include <memory>
#include <utility>

#include "sample/server/game.h"
#include "sample/server/keepsakes.h"
#include "sample/server/records.h"
#include "sample/server/subjects.h"

namespace sample {

namespace {

enum : int { USE_ITEM = 11005, PICKED_UP = 22199, COMBAT_POWER = 22359, BAG_ITEM = 22900 };

// Rows of the tables "item" and "equip".
constexpr U32 Whistle = 22001, Pill = 25201, SmallPotion = 30101, ManaPowder = 30102, GreenStone = 30201,
              RockMask = 31001, JadeSword = 1000011, GoldStaff = 1000012, RedCoat = 1500011, WhiteWings = 3000001;

struct Piece {
    U32 Row;
    Outfit::Slot Slot;
    float Power;
};
constexpr Piece s_Pieces[] = {{JadeSword, Outfit::Weapon, 45},
                              {GoldStaff, Outfit::Weapon, 45},
                              {RedCoat, Outfit::Coat, 30},
                              {WhiteWings, Outfit::Wings, 20}};

// Things of one kind in a cell. What is worn has its slot for a cell.
struct Stack {
    static constexpr U8 Carried = 0, Worn = 6;

    I32 Id;
    U32 Row;
    U8 Panel, Cell;
    U16 Count;

    NLOHMANN_DEFINE_TYPE_INTRUSIVE(Stack, Id, Row, Panel, Cell, Count)
};

class Bag {
 public:
    std::vector<Stack> Stacks;
    // The client of this visit has been told what is in it.
    bool IsKnown = false;

    Stack* At(U8 panel, U8 cell) {
        auto found = std::ranges::find_if(Stacks, [&](auto& one) { return one.Panel == panel && one.Cell == cell; });
        return found == Stacks.end() ? nullptr : &*found;
    }
    U8 FreeCell() {
        U8 cell = 0;
        while (At(Stack::Carried, cell)) ++cell;
        return cell;
    }
    Stack& Add(U32 row, U16 count) {
        auto stack = std::ranges::find(Stacks, row, &Stack::Row);
        if (stack == Stacks.end())
            return Stacks.emplace_back(Stack{++m_LastId, row, Stack::Carried, FreeCell(), count});
        stack->Count = U16(stack->Count + count);
        return *stack;
    }

    NLOHMANN_DEFINE_TYPE_INTRUSIVE(Bag, Stacks, m_LastId)

 private:
    I32 m_LastId = 0;
};

void ShowStack(const Player& player, const Stack& stack) {
    player.Send(Message(BAG_ITEM).Add(stack.Id, stack.Row, stack.Panel, stack.Cell, stack.Count));
}

void FillForNewcomer(Bag& bag, const Role& role) {
    constexpr U8 Swordsman = 1;
    for (U32 row : {role.Profession == Swordsman ? JadeSword : GoldStaff, RedCoat, WhiteWings, Whistle, RockMask})
        bag.Add(row, 1);
    bag.Add(Pill, 3);
    bag.Add(GreenStone, 2);
}

// No two pieces of a bag are for the same slot. Wings stay on.
void PutOnOrOff(Game& game, Player& player, Bag& bag, Stack& stack, const Piece& piece) {
    constexpr U8 ChangeEquipment = 63, NotStrengthened = 0;
    Outfit& outfit = player.Character.Outfit;
    bool putsOn = stack.Panel == Stack::Carried;
    if (outfit.Shape != 0 || (!putsOn && piece.Slot == Outfit::Wings)) return;
    stack.Cell = putsOn ? U8(piece.Slot) : bag.FreeCell();
    stack.Panel = putsOn ? Stack::Worn : Stack::Carried;
    ShowStack(player, stack);
    if (putsOn)
        outfit.Worn[piece.Slot] = piece.Row;
    else
        outfit.Worn.erase(piece.Slot);
    game.Tell(player.Where().Scene,
              Command(player.Id(), ChangeEquipment).Add(U8(piece.Slot), NotStrengthened, putsOn ? piece.Row : 0));
    outfit.Power += putsOn ? piece.Power : -piece.Power;
    player.Send(Message(COMBAT_POWER).Add(outfit.Power));
}

// Answers whether that uses one up. Medicine that would change nothing is kept.
bool Apply(Game& game, Player& player, U32 row) {
    constexpr float Healing = 50, Mana = 30;
    switch (row) {
        case Pill:
        case SmallPotion:
            if (player.Character.Health >= Role::MaxHealth) return false;
            game.Tell(player.Where().Scene, HealthChange(player.Id(), player.Id(), Healing, false));
            game.SetHealth(player, player.Character.Health + Healing);
            return true;
        case ManaPowder:
            if (player.Character.Mana >= Role::MaxMana) return false;
            game.SetMana(player, player.Character.Mana + Mana);
            return true;
        case Whistle:
            GiveMount(game, player);
            return true;
        case RockMask:
            SwitchShape(game, player);
            return false;
        default:
            return false;
    }
}

void UseItem(Game& game, Player& player, Bag& bag, Message& request) {
    request.Take<I32>();
    U8 panel = request.Take<U8>();
    Stack* stack = bag.At(panel, request.Take<U8>());
    if (!stack || !player.InScene || !player.IsAlive()) return;
    if (auto piece = std::ranges::find(s_Pieces, stack->Row, &Piece::Row); piece != std::end(s_Pieces))
        return PutOnOrOff(game, player, bag, *stack, *piece);
    if (!Apply(game, player, stack->Row)) return;
    --stack->Count;
    ShowStack(player, *stack);
    std::erase_if(bag.Stacks, [](const Stack& one) { return one.Count == 0; });
}

}  // namespace

void AddBag(Game& game) {
    auto bags = std::make_shared<std::map<U32, Bag>>();
    Keep(game, "bags", bags);
    game.Entered += [bags](Player& player) {
        auto [entry, isNew] = bags->try_emplace(player.Character.Id);
        if (isNew) FillForNewcomer(entry->second, player.Character);
        entry->second.IsKnown = false;
    };
    game.Ready += [bags](Player& player) {
        Bag& bag = (*bags)[player.Character.Id];
        if (std::exchange(bag.IsKnown, true)) return;
        for (const Stack& stack : bag.Stacks) ShowStack(player, stack);
    };
    game.PickedUp += [bags](Player& player, U32 row) {
        player.Send(Message(PICKED_UP).Add(U8(0), I32(1), row, U16(1), I32(0)));
        ShowStack(player, (*bags)[player.Character.Id].Add(row, 1));
    };
    game.Messages[USE_ITEM] += [&game, bags](Player& player, Message& request) {
        UseItem(game, player, (*bags)[player.Character.Id], request);
    };
}

}  // namespace sample
