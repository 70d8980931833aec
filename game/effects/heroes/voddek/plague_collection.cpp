/*
 * Holds the plague effects that one hero has put on one monster, and shows their stacks by kind on
 * an overlay. AddPlague applies an effect and ties its changes to Update, which counts all plagues
 * anew; the questions about missing or full kinds read only that tally. A plague is counted by the
 * stacks of its base key, or by its growing keys if it has none, and adding and reading stacks
 * choose between them in the same way.
 */
#include "game/effects/heroes/voddek/plague_collection.h"

#include "base/text.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/multiplier_over_time_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

using engine::Drawable;

namespace
{

std::size_t KindOf(const Effect& plague)
{
    // The position in PlagueEffectIDs is the index of the kind throughout, in the tally and on the
    // overlay. The plague's ID must be in that list, as the result is otherwise its size and no
    // kind.
    return static_cast<std::size_t>(std::ranges::find(PlagueEffectIDs, plague.Def().ID) - PlagueEffectIDs.begin());
}

// A plague without stacks of its own grows with time.
std::vector<MultiplierOverTimeHandler*> GrowingKeys(const Effect& plague)
{
    std::vector<MultiplierOverTimeHandler*> found;
    for (const EffectKey* const key : plague.AllOwnedEffectKeys())
        if (auto* const growing = key->GetActiveEffectKeyHandler<MultiplierOverTimeHandler>())
            found.push_back(growing);
    return found;
}

}

PlagueCollection::PlagueCollection(Hero& voddek, Monster& monster) : voddek(voddek), monster(&monster)
{
    // The same look is handed over to add the overlay and later to remove it.
    look.ManualGraphic = "voddek_plague";
    look.OffsetY = -40;
    ShowOverlay();
}

void PlagueCollection::ShowOverlay()
{
    if (overlay || !monster || monster->Controller().GameInstance().IsHeadless())
        return;
    overlay = New<PlagueOverlay>();
    monster->AddOverlay(look).SetManualGraphic(*overlay);
}

void PlagueCollection::Remove()
{
    // Stack listeners go first, so plagues that lose stacks while they end do not start a recount.
    listen.Clear();
    // The list is emptied before the first plague is destroyed, so a recount from a growing key
    // finds none that is half gone.
    for (const Ref<Effect>& plague : std::exchange(plagues, {}))
        plague->UnApplyDestroy();
    if (std::exchange(overlay, nullptr) && monster)
        monster->RemoveOverlay(look, false);
}

std::vector<std::int32_t> PlagueCollection::MissingPlagues() const
{
    std::vector<std::int32_t> missing;
    for (std::size_t i = 0; i < kinds.size(); ++i)
        if (kinds[i].count == 0)
            missing.push_back(PlagueEffectIDs[i]);
    return missing;
}

bool PlagueCollection::HasMaxPlagues() const
{
    // The maximum is that of a single plague, but the count is the sum of its kind. Two plagues
    // with 3 and 2 stacks are full at a maximum of 5.
    return HasAllPlagues() && std::ranges::all_of(kinds, [](const Stacks& kind) { return kind.count >= kind.most; });
}

void PlagueCollection::AddPlague(EffectDef& def, std::int32_t stacks, Quad bonusMult)
{
    constexpr std::int32_t most = 4; // of a kind
    // Further plagues of a kind that has four are dropped silently, as are those for a monster
    // that is gone.
    if (!monster
        || std::ranges::count(plagues, def.ID, [](const Ref<Effect>& plague) { return plague->Def().ID; }) >= most)
        return;
    const auto plague = New<Effect>(&monster->Controller(), &voddek, &def, monster);
    plague->SetStaticBonusMult(bonusMult);
    plague->CheckRequirementsAndApply();
    // It must be in the list before any recount, because Update looks only there.
    plagues.push_back(plague);
    if (EffectStacks* const own = plague->BaseEffectKey().Stacks()) {
        // Set before the listener is added, so the recount comes from the direct call below.
        own->SetStackCount(stacks);
        listen(own->OnStacksUpdated, Bind<&PlagueCollection::Update>(this));
        return Update(); // it may have begun with this count
    }
    // Here the hook has to come first: no direct recount follows, so the tally depends on the
    // growing keys reporting the stacks added below.
    for (MultiplierOverTimeHandler* const growing : GrowingKeys(*plague))
        growing->UpdateFunction.Add(Bind<&PlagueCollection::Update>(this));
    AddStacks(*plague, stacks);
}

void PlagueCollection::IncrementAllPlagues(std::int32_t stacks)
{
    // Loops over a copy, so the list may change while stacks are added.
    for (const Ref<Effect>& plague : std::vector(plagues))
        AddStacks(*plague, stacks);
}

void PlagueCollection::CopyTo(PlagueCollection& other) const
{
    // The bonus goes along with the stacks, and the other collection applies its own limit for
    // each kind. The copied list keeps the loop finite even if the other collection is this one.
    for (const Ref<Effect>& plague : std::vector(plagues))
        other.AddPlague(plague->Def(), StacksOf(*plague).count, plague->GetStaticBonusMult());
}

void PlagueCollection::AddStacks(const Effect& plague, std::int32_t count)
{
    if (EffectStacks* const own = plague.BaseEffectKey().Stacks())
        return own->AddStackCount(count);
    for (MultiplierOverTimeHandler* const growing : GrowingKeys(plague))
        growing->AddStacks(count);
}

PlagueCollection::Stacks PlagueCollection::StacksOf(const Effect& plague)
{
    // No maximum is given as 0, which the overlay treats as fully opaque.
    if (const EffectStacks* const own = plague.BaseEffectKey().Stacks())
        return {static_cast<std::int32_t>(own->StackCount()), static_cast<std::int32_t>(own->MaxStacks().value_or(0))};
    const std::vector<MultiplierOverTimeHandler*> growing = GrowingKeys(plague);
    // The first growing key speaks for all of them, since AddStacks gives each the same number.
    return growing.empty() ? Stacks() : Stacks{growing.front()->CurrentStacks(), growing.front()->MaxStacks()};
}

void PlagueCollection::Update()
{
    kinds = {};
    for (const Ref<Effect>& plague : plagues) {
        const Stacks stacks = StacksOf(*plague);
        Stacks& all = kinds[KindOf(*plague)];
        all.count += stacks.count;
        // Overwritten and not summed, as it is the limit of one plague.
        all.most = stacks.most;
    }
    if (!plagues.empty()) // the party may have come to the screen since the first one
        ShowOverlay();
    // Kinds without stacks are passed on too, or their icons would stay visible after the last
    // plague.
    if (overlay)
        for (std::size_t i = 0; i < kinds.size(); ++i)
            overlay->Show(i, kinds[i].count, kinds[i].most);
}

void PlagueCollection::SetOverlayVisible(bool visible)
{
    if (overlay)
        overlay->SetAlpha(visible ? 1 : 0);
}

// --- The overlay

PlagueOverlay::PlagueOverlay() : Drawable(6829)
{
    // The overlay must not catch clicks meant for what lies beneath it.
    SetMouseEnabled(false);
    SetMouseChildren(false);
    // In the order of PlagueEffectIDs, because Show gets an index into that list.
    constexpr std::array<std::pair<std::int32_t, Vector2>, PlagueEffectIDs.size()> icons
        = {{{6831, {0, 18}}, {6830, {18, -18}}, {6832, {-18, -18}}}};
    for (std::size_t i = 0; i < kinds.size(); ++i) {
        const auto& [graphic, place] = icons[i];
        kinds[i].icon = New<Drawable>(graphic);
        kinds[i].icon->SetPosition(place);
        addChild(kinds[i].icon);
        kinds[i].count = engine::AddLabel(*this, "", "Zhavarr14", {.outlined = true});
        Show(i, 0, 0);
    }
}

void PlagueOverlay::Show(std::size_t kind, std::int32_t stacks, std::int32_t most)
{
    const auto& [icon, count] = kinds[kind];
    icon->SetVisible(stacks > 0);
    count->SetVisible(stacks > 0);
    if (stacks <= 0)
        return;
    // Opacity runs from 0.4 up to 1: 5 stacks of 10 give 0.6 * 0.5 + 0.4 = 0.7. Several plagues of
    // a kind can exceed the maximum of one, hence the cap.
    icon->SetAlpha(most > 0 ? std::min(1.f, 0.6f * static_cast<float>(stacks) / static_cast<float>(most) + 0.4f) : 1);
    engine::ChangeText(*count, base::Concat(stacks));
    // Centres the number on its icon. This follows the change of text because the size depends on
    // it.
    count->SetPosition(icon->Position() - Vector2{count->TextWidth(), count->TextHeight()} / 2);
}

}
