#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/heroes/forward.h"
#include "game/dialogs/hero/i_ability_stat_box.h"
#include "game/names.h"

namespace game
{

// A hero's ability scores, a box for each; subclasses place them. It follows its hero.
class AbilityStatDisplayBase : public engine::Drawable
{
public:
    // Events show the scores of the table, without their sum.
    void Init(Hero&, bool inEventDialog);
    static std::string GetMouseOverText(const Hero&, Symbol stat);

protected:
    struct Box {
        Symbol stat;
        Ref<engine::Drawable> node;
        IAbilityStatBox* contents; // the same object
    };

    AbilityStatDisplayBase();
    void AddBox(Box);
    std::span<const Box> Boxes() const { return boxes; }

private:
    void ScoreChanged(std::int32_t heroID);

    std::vector<Box> boxes; // in the order of the stats
    Hero* hero = nullptr;
    bool isInEventDialog = false;
};

template <class TBox>
class AbilityStatDisplay : public AbilityStatDisplayBase
{
public:
    AbilityStatDisplay();
    std::vector<TBox*> Stats() const
    {
        std::vector<TBox*> found;
        for (const Box& box : Boxes())
            found.push_back(static_cast<TBox*>(box.node.Get()));
        return found;
    }
};

std::span<const Symbol> AbilityStats(); // the last one is their sum

template <class TBox>
AbilityStatDisplay<TBox>::AbilityStatDisplay()
{
    for (const Symbol stat : AbilityStats()) {
        const auto box = New<TBox>();
        AddBox({stat, box, box.Get()});
    }
}

}
