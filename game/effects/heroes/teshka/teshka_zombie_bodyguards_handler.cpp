/*
 * Keeps a companion figure in each guarded slot and a stream of drops that runs from it to the
 * hero. The event handlers only remove, pose or strike what is there; Update compares the slots
 * that should be guarded with `bodyguards` every frame and adds or removes the difference.
 * Anything that empties the map is therefore made good by the next Update. A struck guard passes
 * its hit to the stream, which shows it on a drop that starts later. The damage percentage is
 * worked out apart from all this, from the effect's data.
 */
#include "game/effects/heroes/teshka/teshka_zombie_bodyguards_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/looks_random.h"
#include "engine/core/util/utils_collections.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/visuals/characters/formation_character.h"

#include <numbers>

namespace game
{

using engine::Drawable;
using engine::LooksPart;

namespace
{

constexpr float fadeTime = 0.25f; // seconds
constexpr float pi = std::numbers::pi_v<float>;

// A full fade takes `fadeTime`: from 0.2, a shown frame of 0.05 s gives 0.2 + 0.05 / 0.25 = 0.4.
// The clamp absorbs long frames.
float Fade(float alpha, bool isShown, float elapsed)
{
    return std::clamp(alpha + (isShown ? elapsed : -elapsed) / fadeTime, 0.f, 1.f);
}

}

// Drops of blood on a bow. Some are larger: they are damage that she takes over.
class TeshkaZombieBodyguardsHandler::LifeStream : public base::Object
{
public:
    // Drops begin evenly spaced, number 25 of 50 at 0.5 of the way, so that the stream is full
    // from the start and not a single clump. It still fades in, since `alpha` begins at 0.
    LifeStream(Drawable& layer, Vector2 from, Vector2 to) : from(from), to(to)
    {
        constexpr std::size_t count = 50;
        for (std::size_t i = 0; i < count; ++i) {
            drops.push_back(New<Drop>());
            BeginDrop(*drops.back(), static_cast<float>(i) / count);
            layer.addChild(drops.back());
        }
    }
    void AddHit() { ++unshownHits; }
    void Update(float elapsed, bool isShown)
    {
        constexpr float speed = 100, bow = 1.2f; // how much longer it is than the straight way
        // Part of the way covered in this frame. Points 200 apart make a bow of 240, so 0.12 s
        // moves a drop by 12 / 240 = 0.05. The lower limit of 1 prevents a division by zero when
        // both ends coincide.
        const float step = speed * elapsed / std::max(1.f, (to - from).Length() * bow);
        alpha = Fade(alpha, isShown, elapsed);
        for (const Ref<Drop>& drop : drops) {
            // Drops go on moving and restarting while the stream is hidden, so waiting hits are
            // used up then too. The varied start keeps drops that finish together from staying
            // together.
            if ((drop->Way += step) >= 1)
                BeginDrop(*drop, 0.1f * LooksPart());
            Place(*drop);
        }
    }
    // The drops are children of the layer, and letting go of the stream does not detach them. The
    // owner has to call this first.
    void End()
    {
        for (const Ref<Drop>& drop : drops)
            drop->RemoveFromParent();
    }

private:
    struct Drop : Drawable {
        Drop() : Drawable("circle_16")
        {
            SetMouseEnabled(false);
            SetTint({1, 0, 0, 1});
        }
        float Way = 0; // a part of it
        Vector2 Offset; // in the middle of the way
        float Waves = 0;
        float Amplitude = 0;
    };

    void BeginDrop(Drop& drop, float way)
    {
        constexpr std::int32_t mostHits = 9; // of a drop
        constexpr float radius = 8; // of the picture
        // One drop can take over several waiting hits. With 4 waiting and a LooksPart of 0.5 it
        // takes 1 + 2 = 3 and leaves 1 for the next drop; the outer minimum keeps it from taking
        // more than there are.
        const std::int32_t taken = unshownHits > 0
            ? std::min(unshownHits,
                  1 + static_cast<std::int32_t>(LooksPart() * static_cast<float>(std::min(unshownHits, mostHits))))
            : 0;
        unshownHits -= taken;
        // Three hits give 0.25 * 2 / 9, about 0.06, on top of the basic alpha and scale. Without a
        // hit this is negative, but then neither use below reads it.
        const float large = 0.25f * static_cast<float>(taken - 1) / mostHits;
        drop.SetAlpha(taken > 0 ? 0.75f + large : 0.15f);
        drop.SetScale(taken > 0 ? 0.5f + large : std::lerp(0.3f, 0.4f, LooksPart()));
        drop.Way = way;
        // Has to follow SetScale: the shift by the scaled radius centers the picture on its path,
        // 4 each way at a scale of 0.5.
        drop.Offset = engine::LooksInCircle(15) - Vector2{radius, radius} * drop.ScaleX();
        drop.Waves = 5 * LooksPart();
        drop.Amplitude = 25 * LooksPart();
    }
    void Place(Drop& drop) const
    {
        // `bulge` is 0 at both ends and 1 halfway, so offsets and waves vanish where the drop
        // leaves and arrives. The parabola takes `height` off y at its peak: for points 200 apart
        // that is 55 at half the way and 41.25 at a quarter.
        const float bulge = std::sin(pi * drop.Way), height = 0.275f * (to - from).Length();
        Vector2 place = Lerp(from, to, drop.Way) + drop.Offset * bulge;
        place.y
            += bulge * drop.Amplitude * std::sin(pi * drop.Way * drop.Waves) - 4 * height * drop.Way * (1 - drop.Way);
        drop.SetXYUnrounded(place);
        // Add takes 105 off the figure's y for the start of the stream. Giving it back here sorts
        // a new drop at the figure's own position.
        drop.SetZ(place.y + 105);
        drop.SetAlphaMultiplier(alpha);
    }

    const Vector2 from;
    const Vector2 to;
    std::vector<Ref<Drop>> drops;
    std::int32_t unshownHits = 0;
    float alpha = 0;
};

// What the guarded hero still bears. Without a handler the amount comes from the usual effect's
// definition, and without that it is 0. An amount of 30 gives 70, 130 gives 0 and -5 gives 100.
Quad TeshkaZombieBodyguardsHandler::GetUnsharedDamagePercent(Hero* hero)
{
    constexpr std::int32_t usualEffect = 1420;
    const auto* const handler
        = GetHandler<TeshkaZombieBodyguardsHandler>(hero, "teshka_zombie_bodyguards"_sym, ParentMode::IncludeParents);
    const EffectDef* const usual = OstvarsGameDataSet::Instance().GetEffectDefByID(usualEffect);
    const Quad shared = handler ? handler->effectKey->GetDefaultComputedAmount()
        : usual                 ? SafeRead::Quad(usual->DescriptionData, "amount"_sym)
                                : 0;
    return 100 - Quad::Min(100, Quad::Max(0, shared));
}

void TeshkaZombieBodyguardsHandler::AddEffect()
{
    using H = TeshkaZombieBodyguardsHandler;
    // Without a hero nothing is listened to, which is why the handlers below use `hero` unchecked.
    if (!hero)
        return;
    listen(campaignEvents->HeroSkinChanged, Bind<&H::SkinChanged>(this));
    listen(campaignEvents->AreaChangedTransitionComplete, Bind<&H::StandStill>(this));
    listen(campaignEvents->TeshkaZombieBodyguardDamageAbsorbed, Bind<&H::DamageAbsorbed>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&H::Update>(this));
}

void TeshkaZombieBodyguardsHandler::RemoveEffect()
{
    RemoveAll();
}

void TeshkaZombieBodyguardsHandler::Update(float elapsed)
{
    // A stream's end point is fixed when it is made, so a move of the hero means building all of
    // them anew.
    if (std::exchange(ownSlot, hero->Slot()) != hero->Slot())
        RemoveAll();
    const std::vector<FormationSlot*> guarded = GuardedSlots();
    std::vector<FormationSlot*> left;
    // Collected first, because Remove changes the map that this loop walks. A guard also goes if
    // its slot no longer lists the figure.
    for (const auto& [slot, bodyguard] : bodyguards)
        if (!engine::Utils::Contains(guarded, slot)
            || !engine::Utils::Contains(slot->CompanionGraphics(), bodyguard.Figure.Get()))
            left.push_back(slot);
    for (FormationSlot* const slot : left)
        Remove(*slot);
    for (FormationSlot* const slot : guarded)
        if (!bodyguards.Contains(slot))
            Add(*slot);
    for (const auto& [slot, bodyguard] : bodyguards) {
        bodyguard.Figure->SetAlphaMultiplier(Fade(bodyguard.Figure->AlphaMultiplier(), hero->Alive(), elapsed));
        // GuardedSlots lets only slots with a hero through, and the others were removed above, so
        // GetHero can be used here without a test.
        bodyguard.Stream->Update(elapsed, hero->Alive() && slot->GetHero()->Alive() && !controller->Transitioning());
    }
}

std::vector<std::int32_t> TeshkaZombieBodyguardsHandler::Graphics() const
{
    const std::vector<std::int32_t> usual{18233, 18234, 18235};
    const Json chosen = GetPropertyValue("zombie_graphic_ids"_sym, Json());
    // A property that is no list, or has one entry that is no integer, gives the usual graphics as
    // a whole. An empty list stays empty, and GuardedSlots then asks for no guards.
    if (!chosen.AsList())
        return usual;
    std::vector<std::int32_t> ids;
    for (const Json& one : chosen.Items())
        if (const auto id = one.As<std::int32_t>())
            ids.push_back(*id);
        else
            return usual;
    return ids;
}

std::vector<FormationSlot*> TeshkaZombieBodyguardsHandler::GuardedSlots() const
{
    // An empty result makes Update remove whatever guards there are.
    if (gameInstance->IsHeadless() || !hero->Slot() || Graphics().empty())
        return {};
    std::vector<FormationSlot*> slots = parentEffectKeyHandler->GetAllCachedSlotTargets();
    std::erase_if(slots, [](const FormationSlot* slot) { return !slot->GetHero() || slot->GetHero()->IsEscort(); });
    return slots;
}

void TeshkaZombieBodyguardsHandler::Add(FormationSlot& slot)
{
    const std::vector<std::int32_t> graphics = Graphics();
    const auto poses = New<AnimationSequencesDef>();
    if (Data().Has("zombie_sequences"_sym))
        poses->ReadData(Data()["zombie_sequences"_sym]);
    FormationCharacter& figure = slot.AddCompanionGraphic(50, 5);
    figure.SetAnimationFrames(*poses);
    // Needs at least one graphic, which GuardedSlots ensures before Update calls this. With three
    // graphics, slot 7 takes index 1.
    figure.SetHeroGraphicByID(graphics[static_cast<std::size_t>(slot.SlotID()) % graphics.size()], true);
    figure.SetAlphaMultiplier(hero->Alive() ? 1 : 0);
    figure.SetNormalCompanionState();
    bodyguards[&slot] = {&figure,
        New<LifeStream>(*CharacterLayer(), figure.DefaultPosition - Vector2{0, 105},
            hero->Slot()->SlotBasePosition() - Vector2{0, 85})};
}

void TeshkaZombieBodyguardsHandler::Remove(FormationSlot& slot)
{
    // The copy keeps the stream alive after its entry is gone, so that it can still be ended.
    const Bodyguard gone = bodyguards.Get(&slot);
    bodyguards.Remove(&slot);
    gone.Stream->End();
    // The slot may have dropped the figure already; that is one of the reasons why Update calls
    // this.
    if (gone.Figure && engine::Utils::Contains(slot.CompanionGraphics(), gone.Figure.Get()))
        slot.RemoveCompanion(*gone.Figure);
}

void TeshkaZombieBodyguardsHandler::RemoveAll()
{
    // Starts from the beginning each time, since Remove takes the entry out of the map.
    while (!bodyguards.IsEmpty())
        Remove(*(*bodyguards.begin()).key);
}

void TeshkaZombieBodyguardsHandler::SkinChanged(ActiveCampaignData&, Hero& changed)
{
    if (&changed == hero)
        RemoveAll(); // the next Update brings others
}

void TeshkaZombieBodyguardsHandler::StandStill()
{
    for (const auto& [slot, bodyguard] : bodyguards)
        if (bodyguard.Figure)
            bodyguard.Figure->SetNormalCompanionState();
}

void TeshkaZombieBodyguardsHandler::DamageAbsorbed(ActiveCampaignData&, Hero& guarded)
{
    const Bodyguard* const struck = bodyguards.Find(guarded.Slot());
    if (!struck || !struck->Figure)
        return;
    // The figure reacts at once, the stream only when one of its drops restarts.
    struck->Figure->Hit();
    struck->Stream->AddHit();
}

}
