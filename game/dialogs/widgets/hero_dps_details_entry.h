#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/widgets/forward.h"
#include "game/widgets/hover_tip.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// Damage per second of a hero or a party: as calculated without chance, and as measured.
struct DamageFigures {
    Quad Base;
    std::optional<Quad> Average; // none: not measured yet

    static DamageFigures Of(const Hero& hero); // nothing while it is dead
    static DamageFigures Of(const ActiveCampaignData& party);
};

// A hero in the breakdown of the damage: both figures, and his part of the party's.
class HeroDPSDetailsEntry : public engine::Drawable
{
public:
    explicit HeroDPSDetailsEntry(Vector2 size);
    void Init(Hero& shown);
    Hero* AssignedHero() const { return hero; }
    engine::Drawable& Portrait() const;
    HoverTip& NameTip() { return nameTip; } // of the portrait
    // `highest`: of all heroes. Animated, the base figure counts to a new value, and isn't touched without one.
    void UpdateDPSNumbers(const DamageFigures& party, const DamageFigures& highest, bool animate);

private:
    struct Column {
        Ref<CountingText> amount;
        Ref<engine::Drawable> share;
    };
    Column AddColumn(float x, float width);
    static void ShowShare(const Column& column, std::optional<Quad> amount, std::optional<Quad> ofParty);

    Ref<engine::Drawable> panel;
    Ref<engine::UniformScaledGraphic> portrait;
    Ref<engine::Drawable> portraitFrame;
    HoverTip nameTip;
    Column base;
    Column average;
    Quad shownBase;
    Hero* hero = nullptr;
};

}
