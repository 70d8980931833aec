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
#include "game/defs/effects/effect_def.h"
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

constexpr std::int32_t markID = 797, portentUpgrade = 5377;
constexpr float seconds = 30;

}

FormationCharacterAnimationVelmiraUltimate::FormationCharacterAnimationVelmiraUltimate(FormationCharacter& character)
    : FormationCharacterAnimation(character),
      mark(OstvarsGameDataSet::Instance().GetEffectDefByID(markID))
{
    time.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(&character.GameController());
}

void FormationCharacterAnimationVelmiraUltimate::Start(const AttackRun& run)
{
    using Self = FormationCharacterAnimationVelmiraUltimate;
    FormationCharacterAnimation::Start(run);
    SetExpectingHeroGraphicChange(false);
    run.Attack->KeepInUse();
    if (attack) // an earlier one's effects go on with this one
        attack->FinishedUse();
    attack = run.Attack;
    for (const Ref<Monster>& monster : std::vector(attack->Controller().GetArea().ActiveMonsters()))
        Mark(*monster);

    listen.Clear();
    ActiveCampaignEventDispatcher& events = attack->Controller().ActiveCampaign().EventDispatcher();
    listen(events.MonsterSpawned, Bind<&Self::MonsterCame>(this));
    listen(events.MonsterKilled, Bind<&Self::MonsterGone>(this));
    listen(events.MonsterDeactivated, Bind<&Self::MonsterGone>(this));
    listen(events.VelmiraTotalGivenPortentAmountChanged, Bind<&Self::AmountChanged>(this));
    time.Start(seconds, Bind<&Self::EffectsEnd>(this));
    PlayWithManagedCallback(Graphic(), run.Sequences->Ultimate(), Bind(this, [this](bool) { Complete(); }));
}

Quad FormationCharacterAnimationVelmiraUltimate::Amount() const
{
    const VelmiraPortentHandler* const portents
        = attack->Controller().GameInstance().HeroHandler().GetUpgradeHandler<VelmiraPortentHandler>(portentUpgrade);
    return portents ? portents->GetTotalGivenPortentAmount() : 0;
}

void FormationCharacterAnimationVelmiraUltimate::AmountChanged()
{
    const Quad amount = Amount();
    for (const auto& [monster, effect] : marks)
        effect->BaseEffectKey().SetEffectAmount(amount);
}

void FormationCharacterAnimationVelmiraUltimate::Mark(Monster& monster)
{
    if (!mark || marks.Contains(&monster))
        return;
    const auto effect = New<Effect>(&attack->Controller(), attack->Source(), mark, &monster, true);
    effect->BaseEffectKey().SetEffectAmount(Amount());
    effect->RemoveOnFinish();
    effect->CheckRequirementsAndApply();
    marks[&monster] = effect;
}

void FormationCharacterAnimationVelmiraUltimate::Unmark(Monster& monster)
{
    if (const Ref<Effect> effect = marks.Get(&monster)) {
        marks.Remove(&monster);
        effect->UnApplyDestroy();
    }
}

void FormationCharacterAnimationVelmiraUltimate::MonsterCame(ActiveCampaignData&, Monster& monster)
{
    if (const Hero* const hero = attack->GetHero(); hero && !hero->Benched())
        Mark(monster);
}

void FormationCharacterAnimationVelmiraUltimate::MonsterGone(ActiveCampaignData&, Monster& monster)
{
    Unmark(monster);
}

void FormationCharacterAnimationVelmiraUltimate::EffectsEnd()
{
    listen.Clear();
    for (const auto& [monster, effect] : std::exchange(marks, {}))
        effect->UnApplyDestroy();
    std::exchange(attack, nullptr)->FinishedUse();
}

}
