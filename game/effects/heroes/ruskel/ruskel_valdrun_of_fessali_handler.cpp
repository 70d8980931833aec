/*
 * Spreads a timed blessing from hero to hero. A regular attack by Ruskel or by a hero in blessed
 * leads through AttackStarted to Bless, which begins or renews a record with the effect, the
 * overlay and the time of one hero. Update ages these records while the game's timers run, and
 * EndBlessing takes them out again, whether the time is up, a hero is benched or the handler's own
 * effect ends. Changes in the number of blessed heroes are announced by an event; the texts read
 * the same number through GetActiveFessaliCount.
 */
#include "game/effects/heroes/ruskel/ruskel_valdrun_of_fessali_handler.h"

#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t markerEffect = 669;
constexpr std::int32_t overlayGraphic = 8366;

OverlayDef OverlayLook()
{
    OverlayDef look;
    look.OffsetY = -40;
    look.FramePercent = 0;
    return look;
}

}

void RuskelValdrunOfFessaliHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    hero = OstvarsObjects::GetThisAs<Hero>(key.Target());
}

void RuskelValdrunOfFessaliHandler::AddEffect()
{
    using H = RuskelValdrunOfFessaliHandler;
    listen(campaignEvents->HeroAttackStarted, Bind<&H::AttackStarted>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::HeroMoved>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&H::Update>(this));
    // Ruskel's own overlay stays at zero fill: Update moves only the overlays of records in
    // blessed, and he has none there.
    ShowOverlay(*hero, overlayGraphic, OverlayLook());
}

void RuskelValdrunOfFessaliHandler::RemoveEffect()
{
    EndAll();
}

// --- Blessings

void RuskelValdrunOfFessaliHandler::AttackStarted(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    // The attacker needs a slot, because the heroes to bless are found through its neighbors.
    if ((&attacker != hero && !blessed.Contains(&attacker)) || !attack.IsRegularHeroAttack() || attack.IsUltimate()
        || !attacker.Slot())
        return;
    // Renewing a blessing leaves the count as it is, so the event is fired only if somebody is
    // newly blessed.
    const std::size_t before = blessed.Count();
    for (FormationSlot* const slot : attacker.Slot()->Neighbors())
        if (Hero* const near = slot->GetHero(); near && near != hero && !near->IsEscort())
            Bless(*near);
    if (blessed.Count() != before)
        campaignEvents->FireNumValdrunsOfFessaliChanged();
}

// With 3 seconds in the data and a time factor of 1, a hero gets 3 seconds, or 6 if Ruskel has the
// known_associate effect and the hero's tags match the expression.
float RuskelValdrunOfFessaliHandler::BlessingTime(const Hero& one) const
{
    const bool isAssociate = hero->EffectKeys().HasEffect("known_associate"_sym, ParentMode::DontIncludeParents)
        && one.ParseTagExpression("ollevard|merrovantis", false, false);
    return SafeRead::Float(Data(), "seconds"_sym) * timeFactor * (isAssociate ? 2 : 1);
}

// Blessings don't add up: a hero who already has one keeps the same record, with the amount
// brought up to date and the time starting again from zero.
void RuskelValdrunOfFessaliHandler::Bless(Hero& one)
{
    const Quad amount = effectKey->GetDefaultComputedAmount();
    Ref<Blessing> blessing = blessed.Get(&one);
    if (!blessing) {
        blessing = New<Blessing>();
        blessing->effect = Begin(OstvarsGameDataSet::Instance().GetEffectDefByID(markerEffect), one,
            {.Amount = amount, .Owner = hero, .Source = hero});
        blessing->overlay = &ShowOverlay(one, overlayGraphic, OverlayLook());
        blessed[&one] = blessing;
    }
    if (blessing->effect)
        blessing->effect->BaseEffectKey().SetAmount(amount);
    blessing->seconds = BlessingTime(one);
    blessing->passed = 0;
}

void RuskelValdrunOfFessaliHandler::Update(float elapsed)
{
    if (!controller->ShouldGameTimersRun())
        return;
    const std::size_t before = blessed.Count();
    for (const auto& [one, blessing] : blessed) {
        blessing->passed += elapsed;
        if (blessing->passed >= blessing->seconds) {
            EndBlessing(*one);
        } else if (blessing->overlay) {
            // Here passed is still below seconds, so the divisor is above zero and the result
            // stays below 1: 1.5 of 3 seconds fill half.
            blessing->overlay->Properties.FramePercent = blessing->passed / blessing->seconds;
            one->OverlayUpdated(*blessing->overlay);
        }
    }
    if (blessed.Count() != before)
        campaignEvents->FireNumValdrunsOfFessaliChanged();
    // The 1 stands for Ruskel, who is not in blessed: ten slots need nine blessed heroes. An empty
    // slot or an escort is enough to prevent it.
    const bool isAll = !blessed.IsEmpty() && blessed.Count() + 1 >= formation->Slots().size();
    allBlessedFor = isAll ? allBlessedFor + elapsed : 0;
    // The cast drops fractions: 12.9 seconds are reported as 12.
    StatHandlerInstanced().RaiseForAccount("RuskelMaxSecondsAllFessali"_sym, static_cast<std::int32_t>(allBlessedFor));
}

// The hero must be in blessed, as the record is used without a check. No event is fired here, so
// that callers can fire one for however many blessings they end.
void RuskelValdrunOfFessaliHandler::EndBlessing(Hero& one)
{
    // This reference keeps the record alive after Remove, for the two calls that still need its
    // effect and overlay.
    const Ref<Blessing> ended = blessed.Get(&one);
    blessed.Remove(&one);
    allBlessedFor = 0;
    End(ended->effect);
    HideOverlay(ended->overlay);
}

void RuskelValdrunOfFessaliHandler::EndAll()
{
    for (const auto& [one, blessing] : blessed)
        EndBlessing(*one);
    campaignEvents->FireNumValdrunsOfFessaliChanged();
}

void RuskelValdrunOfFessaliHandler::HeroMoved(ActiveCampaignData&, Hero& moved)
{
    // Moving from one slot to another keeps a blessing; only the bench ends it.
    if (!moved.Benched())
        return;
    // When Ruskel himself is benched, everybody's blessing ends, not just the spreading.
    if (&moved == hero) {
        EndAll();
    } else if (blessed.Contains(&moved)) {
        EndBlessing(moved);
        campaignEvents->FireNumValdrunsOfFessaliChanged();
    }
}

// --- Texts

std::int32_t RuskelValdrunOfFessaliHandler::GetActiveFessaliCount() const
{
    return static_cast<std::int32_t>(blessed.Count()) + 1;
}

std::string RuskelValdrunOfFessaliHandler::GetEffectDescription(bool) const
{
    return Text("valdrun_of_fessali_desc"_sym,
        "Every time a Valdrun of Fessali attacks they enlist all adjacent Valdruns as Valdrun of Fessali for 3 seconds "
        "increasing their damage by 100%");
}

std::string RuskelValdrunOfFessaliHandler::GetYsmorrandBonusDescription(bool shortForm) const
{
    if (shortForm)
        return {};
    // The first purchased upgrade in this order decides. Its amount is multiplied by the number of
    // Valdruns: 85 with Ruskel and two blessed heroes gives 255%.
    for (const auto& [id, amount] : {std::pair(4343, 85), {4344, 100}, {4345, 125}}) {
        const UpgradeDef* const upgrade = OstvarsGameDataSet::Instance().GetUpgradeDefByID(id);
        const Hero* const owner = upgrade ? UserData::Instance().HeroHandler().GetHeroByID(upgrade->HeroID) : nullptr;
        if (owner && owner->IsUpgradePurchased(id))
            return base::Concat("\n", Text("valdruns_of_fessali"_sym, "Valdruns of Fessali"), ": ",
                GetActiveFessaliCount(), "\n", Text("cur_bonus"_sym, "Current Bonus"), ": ",
                engine::Utils::FormatBigNumber(amount * GetActiveFessaliCount()), "%");
    }
    return {};
}

}
