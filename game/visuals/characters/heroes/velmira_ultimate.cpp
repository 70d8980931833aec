/*
 * Puts a sign effect on the active monsters, and on those that come later, for thirty seconds.
 * Start makes a VelmiraSigns, which keeps its own time apart from the hero's sequence. It listens
 * to the campaign's events: a spawn adds a sign, a death or deactivation takes it off, and a
 * changed portent total is written into the signs already given.
 */
#include "game/visuals/characters/heroes/velmira_ultimate.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/velmira/velmira_portent_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

constexpr std::int32_t signID = 797, portentUpgrade = 5377;
constexpr float seconds = 30;

}

void FormationCharacterAnimationVelmiraUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimation::Start(run);
    // The former signs end before new ones are made, so that two sets don't run side by side.
    if (signs)
        signs->End();
    const auto made = New<VelmiraSigns>(*run.Attack);
    signs = made;
    made->Begin(seconds, AftermathLimit::Adventure);
    PlayWithManagedCallback(Graphic(), run.Sequences->Ultimate(), Bind(this, [this](bool) { Complete(); }));
}

VelmiraSigns::VelmiraSigns(HeroAttackInstance& attack)
    : Aftermath(attack),
      sign(OstvarsGameDataSet::Instance().GetEffectDefByID(signID))
{
    ActiveCampaignEventDispatcher& events = Party().ActiveCampaign().EventDispatcher();
    listen(events.MonsterSpawned, Bind<&VelmiraSigns::MonsterCame>(this));
    listen(events.MonsterKilled, Bind<&VelmiraSigns::MonsterLeft>(this));
    listen(events.MonsterDeactivated, Bind<&VelmiraSigns::MonsterLeft>(this));
    listen(events.VelmiraTotalGivenPortentAmountChanged, Bind<&VelmiraSigns::AmountChanged>(this));
    // Goes through a copy, because applying an effect may change the list of active monsters.
    for (const Ref<Monster>& monster : std::vector(Party().GetArea().ActiveMonsters()))
        Mark(*monster);
}

Quad VelmiraSigns::Amount() const
{
    const VelmiraPortentHandler* const portents
        = Party().GameInstance().HeroHandler().GetUpgradeHandler<VelmiraPortentHandler>(portentUpgrade);
    // Without the upgrade's handler the signs are still given, with amount 0.
    return portents ? portents->GetTotalGivenPortentAmount() : 0;
}

void VelmiraSigns::Mark(Monster& monster)
{
    // One sign per monster. If Apply gives none, nothing is noted, so a later spawn tries again.
    if (!marks.Contains(&monster))
        if (const Ref<Effect> mark = Apply(sign, monster, {.Amount = Amount(), .IsUserAction = true}))
            marks[&monster] = mark;
}

void VelmiraSigns::MonsterCame(ActiveCampaignData&, Monster& monster)
{
    // While the hero is benched newcomers get no sign, but those already given stay.
    if (const Hero* const hero = Attack().GetHero(); hero && !hero->Benched())
        Mark(monster);
}

// Forgets its sign, so that the monster gets a new one if it comes back.
void VelmiraSigns::MonsterLeft(ActiveCampaignData&, Monster& monster)
{
    const Ref<Effect> mark = marks.Get(&monster);
    // Taken out of the map before it is destroyed, so that whatever this sets off finds no entry.
    // If a monster is killed and then deactivated, the second call finds no mark.
    marks.Remove(&monster);
    if (mark)
        mark->UnApplyDestroy();
}

void VelmiraSigns::AmountChanged()
{
    const Quad amount = Amount();
    // A sign got its amount when it was applied, so a new total has to be set on each one.
    for (const auto& [monster, mark] : marks)
        if (monster)
            mark->BaseEffectKey().SetEffectAmount(amount);
}

}
