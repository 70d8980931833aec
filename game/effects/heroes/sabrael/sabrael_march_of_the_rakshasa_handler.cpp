/*
 * Picks some of the spawning monsters as disguised, and briefly shows another graphic when Sabrael
 * hits one. The spawn handler filters and draws lots, lets the base class give the debuffs and
 * notes a graphic in trueForms. A later hit recognizes the monster by its debuff and passes it to
 * ShowTrueForm, which replaces the form shown before. There is one drawable and one tween for all
 * monsters, so both must be reset together.
 */
#include "game/effects/heroes/sabrael/sabrael_march_of_the_rakshasa_handler.h"

#include "engine/core/util/looks_random.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/play_with_callback.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/account/user_event_dispatcher.h"

namespace game
{

using engine::SimpleTween;

void SabraelMarchOfTheRakshasaHandler::AddEffect()
{
    using H = SabraelMarchOfTheRakshasaHandler;
    GenericDebuffOnSpawnActiveEffectKeyHandler::AddEffect();
    listen(campaignEvents->AttemptedMonsterHit, Bind<&H::MonsterHit>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&H::MonsterDeactivated>(this));
}

void SabraelMarchOfTheRakshasaHandler::RemoveEffect()
{
    GenericDebuffOnSpawnActiveEffectKeyHandler::RemoveEffect();
    trueForms.Clear();
    HideTrueForm();
}

void SabraelMarchOfTheRakshasaHandler::CampaignEvents_MonsterSpawned(ActiveCampaignData& campaign, Monster& monster)
{
    // The amount is a percentage: at 25, a draw of 0.2 goes on and a draw of 0.4 stops here.
    // Leaving before the base class is called means that the monster gets no debuffs.
    if (!monster.Def().ParseTagExpression(SafeRead::GetString(Data(), "filter_targets_by_tags"_sym))
        || engine::Utils::RandomDouble() > static_cast<double>(effectKey->GetDefaultComputedAmount() / 100))
        return;
    GenericDebuffOnSpawnActiveEffectKeyHandler::CampaignEvents_MonsterSpawned(campaign, monster);
    const std::vector<std::int32_t> forms = SafeRead::ListInt(Data(), "rakshasa_monster_graphics"_sym);
    // Chosen once at the spawn, so that each hit on this monster shows the same form.
    if (!forms.empty())
        trueForms[&monster] = forms[std::size_t(engine::LooksRandom().Next(0, std::int32_t(forms.size())))];
    UserEvents().FireSimpleEvent(*gameInstance, "SabraelMarchSpotted"_sym);
}

void SabraelMarchOfTheRakshasaHandler::MonsterDeactivated(ActiveCampaignData&, Monster& monster)
{
    trueForms.Remove(&monster);
}

// --- The true form

void SabraelMarchOfTheRakshasaHandler::MonsterHit(
    ActiveCampaignData&, Hero& by, Monster& monster, HeroAttackInstance&, const DamageResult& result)
{
    // The debuff must be on the monster itself, not on its parents. It decides here, not
    // trueForms, so a monster without a noted graphic can still pass.
    if (&by == hero && result.Hit && gameInstance->FullUI()
        && monster.EffectKeys().HasEffect("sabrael_march_of_the_rakshasa_debuff"_sym, ParentMode::DontIncludeParents))
        ShowTrueForm(monster);
}

void SabraelMarchOfTheRakshasaHandler::ShowTrueForm(Monster& monster)
{
    const std::vector<std::int32_t> forms = SafeRead::ListInt(Data(), "rakshasa_monster_graphics"_sym);
    if (forms.empty() || !monster.Parent())
        return;
    // Must come before shown is replaced: it takes the old form off the screen and stops the tween
    // that is bound to it.
    HideTrueForm();
    shown = New<engine::Drawable>(trueForms.Get(&monster, forms.front()));
    shown->SetMouseEnabled(false);
    shown->SetMouseChildren(false);
    shown->SetPosition(monster.Position() + SafeRead::Vector2(Data(), "rakshasa_graphic_offset"_sym));
    shown->SetZ(monster.Z() - 1);
    shown->SetScaleX(-1);
    monster.Parent()->addChild(shown);
    // The fade waits for the graphic, or part of it would run while there is nothing to see.
    if (shown->Loaded())
        Fade(*shown);
    else
        shown->OnGraphicReady.Add(Bind<&SabraelMarchOfTheRakshasaHandler::Fade>(this));
    // The form also leaves the screen when its sequence ends, even if the fade isn't finished;
    // shown keeps its reference until HideTrueForm.
    engine::PlayWithCallback::Play(*shown, SafeRead::Int(Data(), "rakshasa_get_hit_seq"_sym),
        Bind<&engine::Drawable::RemoveFromParent>(shown.Get()));
}

void SabraelMarchOfTheRakshasaHandler::Fade(engine::Drawable& form)
{
    // A graphic may become ready after another hit has replaced its form. Without this check the
    // late one would take the tween away from the form on screen.
    if (shown != &form)
        return;
    fade.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
    // The easing starts slowly, so the form stays clear at first: halfway through the time, alpha
    // is still 0.75.
    fade.Init(Bind<&engine::Drawable::SetAlpha>(&form), &SimpleTween::QuadEaseIn, 1, 0,
        SafeRead::Float(Data(), "rakshasa_fade_time"_sym));
}

void SabraelMarchOfTheRakshasaHandler::HideTrueForm()
{
    fade.Stop();
    // The local reference keeps the drawable alive while it is removed, after shown has already
    // been cleared.
    if (const Ref<engine::Drawable> hidden = std::exchange(shown, nullptr))
        hidden->RemoveFromParent();
}

}
