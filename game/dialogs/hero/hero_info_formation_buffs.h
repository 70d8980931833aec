#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

// The number of others' abilities that reach a hero: green arrows upwards for what helps him, red ones downwards for
// what doesn't. Nothing in the game makes one yet.
class HeroInfoFormationBuffs : public engine::Drawable
{
public:
    HeroInfoFormationBuffs();
    void Init(Hero& hero); // again whenever his formation has changed
    bool HasFormationBuffs() const { return hasFormationBuffs; }
    Callback<void()> OnFormationBuffsClicked;

private:
    struct Column {
        Ref<engine::Drawable> more; // after the last arrow, if there are too many
        std::vector<Ref<engine::Drawable>> arrows; // those beyond the count are hidden
        std::int32_t count = 0; // of abilities
    };
    Column AddColumn(std::string_view moreGraphic, std::string_view arrowGraphic);
    void Layout();
    void Clicked() { OnFormationBuffsClicked(); }

    Ref<engine::Drawable> clickRegion;
    Column helping;
    Column hindering;
    bool hasFormationBuffs = false;
};

}
