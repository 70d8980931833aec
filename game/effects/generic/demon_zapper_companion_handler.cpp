#include "game/effects/generic/demon_zapper_companion_handler.h"

#include "base/log.h"
#include "engine/core/enter_frame_manager.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/keys/effect_key.h"
#include "game/visuals/background/background_effect_region.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

constexpr std::int32_t attackID = 320, graphicID = 8447;
constexpr Vector2 place = {1000, 800};

}

void DemonZapperCompanionHandler::Init(EffectKey& key)
{
    sequences = key.Data()["animation_sequences"_sym];
    attack = OstvarsGameDataSet::Instance().GetAttackDefByID(attackID);
    // Without the attack the character still appears, but it just idles, as Wait then starts no
    // cooldown.
    if (!attack)
        base::Log::Error("demon_zapper_companion: its attack is missing");
}

void DemonZapperCompanionHandler::AddEffect()
{
    // Attacking takes a Hero, so a blank one is made for it and held as long as the effect lasts.
    owner = New<Hero>(*New<HeroDef>());
    owner->Init({});
    zapper = New<FormationCharacter>(*controller);
    zapper->SetMouseEnabled(false);
    if (!formation->Slots().empty())
        zapper->SetParentSlot(formation->Slots().front());
    zapper->SetHeroGraphicByID(graphicID, true);
    const auto poses = New<AnimationSequencesDef>();
    poses->ReadData(sequences);
    zapper->SetAnimationFrames(*poses);
    zapper->DefaultPosition = place; // where attacks return to
    zapper->DefaultDepth = place.y;
    zapper->RestoreDefaultPosition();
    controller->GameScreen().CharacterLayer().addChild(zapper);

    const auto def = New<BackgroundEffectRegionDef>();
    def->Effect = "walk_around"_sym;
    def->Region = {-180, -80, 370, 200};
    region = New<BackgroundEffectRegion>(def);
    region->StaticPosition = true;
    PlaceRegion();
    listen(campaignEvents->AreaChanged, Bind<&DemonZapperCompanionHandler::PlaceRegion>(this));
    Wait();
}

void DemonZapperCompanionHandler::RemoveEffect()
{
    // The search has to end before `zapper` is emptied, or a later frame could find a fiend and
    // attack through a null reference.
    searching.Clear();
    zapper->StopAnimation();
    zapper->RemoveFromParent();
    zapper = nullptr;
    controller->GetArea().GetParalaxBackground().RemoveEffectRegion(*region);
    owner = nullptr;
}

// Each area begins with regions of its own only.
void DemonZapperCompanionHandler::PlaceRegion()
{
    controller->GetArea().GetParalaxBackground().AddEffectRegion(place, region, true);
}

void DemonZapperCompanionHandler::Wait()
{
    // Guards against an attack's callback that comes after the effect has ended, when `zapper` is
    // null.
    if (!Active())
        return;
    zapper->Idle(); // whatever the party does
    if (attack)
        StartTimer(cooldown, attack->CooldownTime(), Bind<&DemonZapperCompanionHandler::BeginSearch>(this));
}

void DemonZapperCompanionHandler::BeginSearch()
{
    // There may be no fiend when the cooldown ends, so the search repeats each frame until one
    // turns up.
    searching(engine::EnterFrameManager::Instance(), Bind<&DemonZapperCompanionHandler::FindFiend>(this));
}

void DemonZapperCompanionHandler::FindFiend()
{
    // Takes the first match in the area's order, not the nearest. Monsters in transition are
    // passed over, and with no match the next frame tries again.
    for (const Ref<Monster>& monster : controller->GetArea().ActiveMonsters())
        if (!monster->Transitioning() && monster->Def().ParseTagExpression("fiend"))
            return Attack(*monster);
}

void DemonZapperCompanionHandler::Attack(Monster& fiend)
{
    // Without this the next frame would start another attack while this one is still running.
    searching.Clear();
    // Gold and quest progress are blocked when the attack asks for its targets, not when the fiend
    // is found.
    const auto aim = [fiend = Weak<Monster>(&fiend)](MonsterTargetSource& targets) {
        fiend->SetBlockGold(true);
        fiend->SetBlockQuestProgress(true);
        targets.AddManualBaseTarget(*fiend, 1);
    };
    // `attack` can't be null here, because the search begins only from the cooldown that Wait
    // starts if there is one.
    zapper->Attack(*owner, *attack, false, Bind<&DemonZapperCompanionHandler::Wait>(this), Quad(), Bind(this, aim));
}

}
