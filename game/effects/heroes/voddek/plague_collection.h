#pragma once

#include "base/subscriptions.h"
#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/battle/overlay_def.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

constexpr std::array<std::int32_t, 3> PlagueEffectIDs = {501, 502, 503}; // Pilfer, Pain, Traitor

// Shows an icon and the number of stacks for each kind that a monster has.
class PlagueOverlay : public engine::Drawable
{
public:
    PlagueOverlay();
    void Show(std::size_t kind, std::int32_t stacks, std::int32_t most);

private:
    struct Kind {
        Ref<engine::Drawable> icon;
        Ref<engine::Drawable> count;
    };
    std::array<Kind, PlagueEffectIDs.size()> kinds;
};

// The plagues that Voddek has put on one monster. Owned by his handler.
class PlagueCollection : public base::Object
{
public:
    PlagueCollection(Hero& voddek, Monster&);
    Monster* GetMonster() const { return monster; } // none when its life has ended
    std::vector<std::int32_t> MissingPlagues() const;
    bool HasAllPlagues() const { return MissingPlagues().empty(); }
    bool HasMaxPlagues() const;
    void AddPlague(EffectDef&, std::int32_t stacks, Quad bonusMult); // at most 4 of a kind
    void IncrementAllPlagues(std::int32_t stacks);
    void CopyTo(PlagueCollection&) const;
    void SetOverlayVisible(bool);
    void Remove();

private:
    struct Stacks {
        std::int32_t count = 0;
        std::int32_t most = 0;
    };
    static Stacks StacksOf(const Effect&);
    static void AddStacks(const Effect&, std::int32_t);
    void ShowOverlay();
    void Update();

    Hero& voddek;
    const Weak<Monster> monster;
    std::vector<Ref<Effect>> plagues;
    base::Subscriptions listen;
    std::array<Stacks, PlagueEffectIDs.size()> kinds; // all effects of each together
    OverlayDef look;
    Ref<PlagueOverlay> overlay; // none as long as nobody sees the party
};

}
