/*
 * Locks a hero in his slot, disables and scales him and lays a gem over him, for as long as the
 * effect lasts. AddEffect keeps the slot in place, and RemoveEffect reads it to tell whether there
 * is a lock to undo. The effect ends itself through Free, when damage takes a monster past a share
 * of its health or when a monster is deactivated.
 */
#include "game/effects/heroes/kruv/kruv_imprisonment_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/flash_effect.h"

namespace game
{

void KruvImprisonmentHandler::AddEffect()
{
    listen(campaignEvents->MonsterDamaged, Bind<&KruvImprisonmentHandler::MonsterDamaged>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&KruvImprisonmentHandler::Free>(this));
    prisoner = OstvarsObjects::GetThisAs<Hero>(effect->DefaultTarget());
    if (!prisoner)
        return;
    // Comes before the look for a slot, so a hero without one is disabled too, though no lock or
    // gem follows.
    Begin(EffectDef::GetEffectDefFromString("disable_hero_properties,0,0,0,1"), *prisoner);
    place = prisoner->Slot();
    if (!place)
        return;
    place->SetLock("kruv_imprisonment"_sym, true);
    gem = New<engine::Drawable>(SafeRead::Int(Data(), "gem_graphic_id"_sym));
    gem->SetMouseEnabled(false);
    gem->SetY(static_cast<float>(SafeRead::Int(Data(), "gem_graphic_y"_sym)));
    gem->SetStopAtEnd(true);
    gem->gotoAndPlay(0);
    place->SlotExtrasOver().addChild(gem);
    Scale(SafeRead::Float(Data(), "hero_scale_percent"_sym));
}

void KruvImprisonmentHandler::RemoveEffect()
{
    // Emptying place first makes a second call return at once.
    FormationSlot* const left = std::exchange(place, nullptr);
    if (!left)
        return;
    left->SetLock("kruv_imprisonment"_sym, false);
    if (gem)
        std::exchange(gem, nullptr)->RemoveFromParent();
    if (prisoner)
        Scale(1);
}

void KruvImprisonmentHandler::MonsterDamaged(ActiveCampaignData&, Monster& monster, Quad, Quad lost)
{
    // The setting is used as a fraction. With 0.5 and a maximum of 1000 the limit is 500: a hit
    // that takes 200 and leaves 400 passes it, as 600 was above. The next hit, from 400, doesn't.
    const Quad limit = SafeRead::Quad(Data(), "remove_when_owner_passes_health_percent"_sym) * monster.MaxHealth();
    const bool passes = monster.Health() + lost > limit && monster.Health() <= limit;
    if (passes || !monster.HasHealth())
        Free();
}

void KruvImprisonmentHandler::Free()
{
    effect->UnApplyDestroy();
}

// Takes a second for each unit of change, and he is white meanwhile.
void KruvImprisonmentHandler::Scale(float to)
{
    // Stays empty without a slot or in a headless game; the scale changes all the same.
    Callback<void()> scaled;
    if (prisoner->Slot() && !gameInstance->IsHeadless()) {
        const auto flash = New<FlashEffect>();
        prisoner->Slot()->HeroGraphic().AddLiveEffect(flash);
        // The flash is asked for its target only when the scaling is done, since it may have none
        // by then.
        scaled = Bind(flash, [flash = flash.Get()] {
            if (engine::Drawable* const figure = flash->Target())
                figure->RemoveLiveEffect(flash);
        });
    }
    prisoner->SetScaleMod("kruv_imprisonment"_sym, to, false, -1, std::move(scaled));
}

}
