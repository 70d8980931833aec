/*
 * Turns effect keys that come, change or go into what a hero shows and computes: overlays,
 * visuals, replaced graphics, alignment tags and stats. WatchEffectKeys binds the handlers to a
 * collection. Coming and going keys first apply or undo their visible changes, then end in
 * FollowKey like changed amounts do, and it recomputes just what ReactionsTo lists for the key's
 * name. Maps and sets keyed by the effect key remember what was applied, so that removal can find
 * it again. Formation abilities are tracked as their effects switch on and off, and requests to
 * retarget them are gathered into one pass after the frame.
 */
#include "base/number.h"
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/sim_context.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/alignment_utils.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/visuals/effects/effect_alpha.h"
#include "game/visuals/effects/effect_greyscale.h"
#include "game/visuals/effects/effect_red_sparks.h"
#include "game/visuals/effects/effect_stars.h"

namespace game
{

// The effect keys that act on a hero, and the formation abilities that it gives and gets.

namespace
{

bool HasOverlay(const Json& data)
{
    return data.Has("active_graphic_id"_sym) || data.Has("overlay"_sym);
}

// The handlers of these keys show the overlay themselves; the last two on the monsters that the hero hits.
bool ShowsItself(Symbol key)
{
    return key == "hero_dps_increase_base_plus_attack_speed_diff"_sym
        || key == "hero_dps_increase_mult_attack_speed_diff"_sym || key == "immolation"_sym
        || key == "vicious_damage"_sym;
}

// The text is a name, and for alpha a percentage may follow after a comma. "alpha,25" gives 0.25,
// while "alpha" alone, or with a number that can't be parsed, gives 0.4. An unknown name gives
// null, which the caller skips.
Ref<EffectKeyVisual> MakeVisual(std::string_view text)
{
    const std::vector<std::string_view> parts = base::Split(text, ",");
    const std::string_view name = parts.front();
    if (name == "alpha")
        return New<EffectAlpha>(
            parts.size() > 1 ? static_cast<float>(base::ParseReal(parts[1]).value_or(40)) / 100 : 0.4f);
    if (name == "stars")
        return New<EffectStars>();
    if (name == "red_sparks")
        return New<EffectRedSparks>();
    if (name == "greyscale")
        return New<EffectGreyscale>();
    return nullptr;
}

// The values that a hero must compute again when a key changes. Kept by the key's name, since each key of the party is
// announced to all its heroes.
using Reactions = std::uint8_t;
// Each value is a bit of its own, so one key can ask for several reactions. The highest is 64,
// which leaves room for one more in the eight bits.
constexpr Reactions changesCooldown = 1, changesUltimateCooldown = 2, changesMaxHealth = 4, changesOverwhelm = 8,
                    clampsHealth = 16, changesCrits = 32, overridesCooldown = 64;

// Works out the reactions once for a name and then answers from the map. Names without a reaction
// are kept too, as 0, so they also cost one lookup. The result must depend on nothing but the
// name, since all heroes share the map.
Reactions ReactionsTo(Symbol name)
{
    static Dictionary<Symbol, Reactions> known;
    if (const Reactions* reactions = known.Find(name))
        return *reactions;
    Reactions reactions = 0;
    // A name matches if it equals one of the keys or belongs to one of the chains. Several of the
    // calls below may match the same name, and their bits are then combined.
    const auto add = [&](Reactions reaction, std::initializer_list<Symbol> chains, std::initializer_list<Symbol> keys) {
        if (std::ranges::find(keys, name) != keys.end() || std::ranges::any_of(chains, [name](Symbol chain) {
                return EffectKeyCollection::EffectInChain(name, chain);
            }))
            reactions |= reaction;
    };
    add(changesCooldown, {"base_attack_speed_mod"_sym, "base_cooldown_reduce_mod"_sym}, {});
    add(overridesCooldown, {}, {"base_attack_cooldown_override"_sym, "fizzet_base_attack_cooldown_override"_sym});
    add(changesUltimateCooldown,
        {"ult_attack_speed_mod"_sym, "ultimate_cooldown_reduce_mod"_sym, "ultimate_cooldown_overrides"_sym}, {});
    add(changesMaxHealth, {"max_health_mod"_sym, "max_health_mod_share"_sym}, {});
    add(changesOverwhelm, {"overwhelm_mod"_sym, "overwhelm_other"_sym}, {"base_overwhelm"_sym});
    add(clampsHealth, {}, {"clamp_valdrun_health"_sym});
    add(changesCrits, {"base_crit_chance_mod"_sym, "base_crit_damage_mod"_sym},
        {"set_base_crit_chance"_sym, "set_base_crit_damage"_sym});
    return known[name] = reactions;
}

// A request that formation abilities choose their targets again after this pass.
class RetargetRequest : public base::Object
{
public:
    // Set by the first request and cleared when the pass starts. Requests in between change
    // nothing.
    bool IsWaiting = false;
};

}

bool Hero::CheckHasEffect(Symbol key, bool includeParents) const
{
    return effects->HasEffect(key, includeParents ? ParentMode::IncludeParents : ParentMode::DontIncludeParents);
}

SourceGroupedEffectKeyTracker<Effect*>& Hero::IncomingFormationAbilities()
{
    return incomingFormationAbilities;
}

SourceGroupedEffectKeyTracker<Symbol>& Hero::IncomingTrackedEffects()
{
    return incomingTrackedEffects;
}

SourceGroupedEffectKeyTracker<UpgradeDef*>& Hero::IncomingUpgrades()
{
    return incomingUpgrades;
}

void Hero::WatchEffectKeys(EffectKeyCollection& keys)
{
    // A collection that is already watched stops here, otherwise its handlers would be bound twice
    // and each key would be handled twice.
    if (!watchedEffectKeys.Add(&keys))
        return;
    incomingFormationAbilities.AddEffectKeyCollection(keys);
    incomingTrackedEffects.AddEffectKeyCollection(keys);
    incomingUpgrades.AddEffectKeyCollection(keys);
    keys.EffectKeyAdded.Add(Bind<&Hero::EffectKeyAdded>(this));
    keys.EffectKeyRemoved.Add(Bind<&Hero::EffectKeyRemoved>(this));
    keys.EffectKeyAmountChanged.Add(Bind<&Hero::CheckEffectAmountChanged>(this));
    // Custom events are heard just from the collection that `effects` points to. The pointer must
    // be the same when UnwatchEffectKeys runs, or this binding stays behind.
    if (&keys == effects)
        keys.EffectKeyCustomEvent.Add(Bind<&Hero::EffectKeyCustomEvent>(this));
}

void Hero::UnwatchEffectKeys(EffectKeyCollection& keys)
{
    // Undoes each step of WatchEffectKeys. A binding that is added there needs its counterpart
    // here.
    if (!watchedEffectKeys.Remove(&keys))
        return;
    incomingFormationAbilities.RemoveEffectKeyCollection(keys);
    incomingTrackedEffects.RemoveEffectKeyCollection(keys);
    incomingUpgrades.RemoveEffectKeyCollection(keys);
    keys.EffectKeyAdded.Remove(Bind<&Hero::EffectKeyAdded>(this));
    keys.EffectKeyRemoved.Remove(Bind<&Hero::EffectKeyRemoved>(this));
    keys.EffectKeyAmountChanged.Remove(Bind<&Hero::CheckEffectAmountChanged>(this));
    if (&keys == effects)
        keys.EffectKeyCustomEvent.Remove(Bind<&Hero::EffectKeyCustomEvent>(this));
}

// --- A key comes, changes or goes

void Hero::EffectKeyAdded(EffectKeyCollection&, EffectKey& key)
{
    const Json& data = key.Data();
    // A watched collection can announce keys that target something else. This test holds back
    // overlays and visuals alone; the steps after them run for each announced key.
    const bool isForMe = OstvarsObjects::GetThisAs<Hero>(key.Target()) == this;
    if (controller && controller->Inited() && !controller->GameInstance().IsHeadless() && isForMe) {
        if (HasOverlay(data) && !ShowsItself(key.Key()) && !SafeRead::Bool(data, "active_graphic_owner_only"_sym))
            UpdateOverlayOf(key);
        const auto looks = data["visual_effect"_sym].As<std::string>(); // effects of hits have an object there
        if (looks && !effectKeyVisuals.Contains(&key))
            if (const Ref<EffectKeyVisual> visual = MakeVisual(*looks)) {
                // A visual is registered for a benched hero too, but not started. EffectKeyRemoved
                // stops what is registered, so Stop may reach a visual that was not started here.
                effectKeyVisuals.Add(&key, visual);
                if (!benched)
                    visual->Start(*this);
            }
    }
    // EffectKeyRemoved makes the same test before it takes the graphics back. The two must stay
    // alike, or a replaced picture would remain or one would be cleared that this key never set.
    if (!key.ParentEffectKeyHandler().HasPlainData()) {
        ChangeGraphicsBy(data, true);
        if (data.Has("alternate_attack_sequence"_sym))
            attackAnimationChangers.Add(&key);
    }
    ReplaceAlignment(key, true);
    Effect& effect = key.ParentEffect();
    // Add succeeds for the first key of an effect, so an effect with several keys is announced
    // once. Without a campaign the effect isn't recorded at all.
    if (campaign && effect.Def().IsPositionalFormationAbility() && activePositionalFormationAbilities.Add(&effect))
        campaign->EventDispatcher().FireActivePositionalAbilityAdded(*this, effect);
    FollowKey(key, KeyNews::CameOrWent);
}

void Hero::EffectKeyRemoved(EffectKeyCollection&, EffectKey& key)
{
    if (const bool* shown = activeGraphicEffects.Find(&key)) {
        // Copied before the entry goes, because the pointer leads into the map.
        const bool shows = *shown;
        activeGraphicEffects.Remove(&key);
        // The overlay is found by a source built anew from the key's data, so the data must still
        // describe the overlay that was shown.
        if (shows)
            RemoveOverlayGraphic(OverlaySource(key.Data()));
    }
    // The reference keeps the visual alive after the map has let go of it, so that it can still be
    // stopped.
    if (const Ref<EffectKeyVisual> visual = effectKeyVisuals.Get(&key)) {
        effectKeyVisuals.Remove(&key);
        visual->Stop();
    }
    if (!key.ParentEffectKeyHandler().HasPlainData())
        ChangeGraphicsBy(key.Data(), false);
    attackAnimationChangers.Remove(&key);
    ReplaceAlignment(key, false);
    Effect& effect = key.ParentEffect();
    // Removal comes before the test of the campaign, unlike in EffectKeyAdded, so the effect
    // leaves the set even when there is nobody to tell.
    if (activePositionalFormationAbilities.Remove(&effect) && campaign)
        campaign->EventDispatcher().FireActivePositionalAbilityRemoved(*this, effect);
    FollowKey(key, KeyNews::CameOrWent);
}

void Hero::CheckEffectAmountChanged(EffectKeyCollection&, EffectKey& key)
{
    FollowKey(key, KeyNews::AmountChanged);
}

void Hero::FollowKey(EffectKey& key, KeyNews news)
{
    // For the attack cooldown the news matters: a chain key that comes or goes needs just the
    // rescaling, while a changed amount, or an override key with either news, needs the reduction
    // computed again. The other reactions are the same for both.
    const Reactions wanted = ReactionsTo(key.Key());
    // When a key of these chains comes or goes, their listener has just computed the reduction. The time that is left
    // is scaled again all the same: it makes the fastest attacks, below a second, come sooner.
    if (wanted & changesCooldown && news == KeyNews::CameOrWent) {
        if (controller)
            UpdateAttackCooldown();
    } else if (wanted & (changesCooldown | overridesCooldown))
        CalculateAttackCooldownReduction();
    if (wanted & changesUltimateCooldown)
        CalculateUltimateCooldownReduction();
    if (wanted & changesMaxHealth)
        UpdateMaxHealthEffects();
    // The amount may have become zero or left it, which hides or shows the overlay.
    // EffectKeyRemoved drops the entry before it calls this, so a key that goes doesn't bring its
    // overlay back.
    if (activeGraphicEffects.Contains(&key))
        UpdateOverlayOf(key);
    if (wanted & changesOverwhelm)
        UpdateOverwhelm();
    if (wanted & clampsHealth)
        ClampHealth();
    if (wanted & changesCrits)
        critHandler.CheckEffectAmountChanged(key.Key());
}

void Hero::EffectKeyCustomEvent(EffectKeyCollection&, EffectKey& key, Symbol event)
{
    // Makes the key's overlay play once. Nothing happens if the key has no entry or its overlay
    // isn't found.
    if (event == "active_graphic_play"_sym && activeGraphicEffects.Contains(&key))
        if (OverlayGraphic* overlay = FindOverlay(OverlaySource(key.Data()))) {
            overlay->Properties.PlayMode = OverlayPlayMode::PlayOnce;
            OverlayUpdated(*overlay);
        }
}

void Hero::UpdateOverlayOf(EffectKey& key)
{
    // The flag goes in as the present state and comes back as the new one. It is stored even when
    // false: the entry marks the key as one to follow, so an overlay hidden at amount 0 can appear
    // once the amount changes.
    bool shown = activeGraphicEffects.Get(&key);
    const bool hasAmount = key.GetDefaultComputedAmount() != 0;
    ShowGraphicOverlayFromData(key.Data(), hasAmount, shown, &key.ParentEffectKeyHandler(), &key);
    activeGraphicEffects[&key] = shown;
}

// A key may replace the hero's picture. The skin may have its own variant of the new one.
void Hero::ChangeGraphicsBy(const Json& data, bool added)
{
    // The data names a property, and the worn skin may hold a graphic under it. If the effect
    // brings graphic 7 and the skin has 12 under that property, the result is 12; with no skin, no
    // name or no such property it stays 7.
    const auto variant = [&](Symbol name, std::int32_t graphic) {
        const Symbol property = SafeRead::GetSymbol(data, name);
        const HeroSkinDef* worn = SkinDef();
        return worn && property != Symbol() ? SafeRead::Int(worn->Properties, property, graphic) : graphic;
    };
    // An entry for one place wins over the common one. Data with just the common entry changes
    // both the world graphic and the portrait.
    const auto ownOrBoth = [&data](Symbol own) { return data.Has(own) ? own : "change_ostvar_graphic_id"_sym; };
    const Symbol world = ownOrBoth("change_ostvar_world_graphic_id"_sym);
    const Symbol portrait = ownOrBoth("change_ostvar_portrait_graphic_id"_sym);
    if (data.Has(world)) {
        // This keeps the effect's graphic before the skin has its say, with the property name
        // beside it. The override that is set next gets the skin's variant.
        graphicOfEffect = added ? std::optional(SafeRead::Int(data, world)) : std::nullopt;
        overrideSkinKey = added ? SafeRead::GetSymbol(data, "override_name"_sym) : Symbol();
        SetOverrideHeroGraphic(added ? std::optional(variant("override_name"_sym, *graphicOfEffect)) : std::nullopt);
    }
    if (data.Has(portrait))
        SetOverrideHeroPortraitGraphic(
            added ? std::optional(variant("portrait_override_name"_sym, SafeRead::Int(data, portrait))) : std::nullopt);
}

void Hero::ReplaceAlignment(EffectKey& key, bool added)
{
    if (type != HeroType::Hero || key.Key() != "change_hero_alignment_tag"_sym)
        return;
    // The key is the source of its replacements, so its removal takes back its own tags and not
    // those of another key.
    const Weak<base::Object> source = &key;
    bool changed = false;
    if (added)
        for (const Symbol tag : SafeRead::ListSymbol(key.Data(), "tags"_sym)) {
            // A tag may belong to both axes and then replaces both. A tag of neither is ignored,
            // and if no tag counts, TagsChanged isn't called.
            const bool isLaw = AlignmentUtils::LCAlignmentTagsByTag().Contains(tag);
            const bool isGood = AlignmentUtils::GEAlignmentTagsByTag().Contains(tag);
            if (isLaw)
                lawReplacements.Push(source, tag);
            if (isGood)
                goodReplacements.Push(source, tag);
            changed |= isLaw || isGood;
        }
    else {
        changed = lawReplacements.Pop(source);
        // A separate statement, because joining the two calls with || would skip this one whenever
        // the first had removed something.
        changed |= goodReplacements.Pop(source);
    }
    if (changed)
        TagsChanged();
}

// --- Formation abilities

const Set<Effect*>& Hero::ActiveFormationAbilities() const
{
    return activeFormationAbilities;
}

const Set<Effect*>& Hero::ActivePositionalFormationAbilities() const
{
    return activePositionalFormationAbilities;
}

bool Hero::IsActiveFormationAbility(const Effect& effect) const
{
    // The set holds pointers to non-const effects. The cast serves the lookup, and the effect
    // isn't changed.
    return activeFormationAbilities.Contains(const_cast<Effect*>(&effect));
}

void Hero::OutgoingEffectActivated(Effect& effect)
{
    if (effect.Def().IsFormationAbility && activeFormationAbilities.Add(&effect))
        OnFormationAbilityAdded(effect);
    // Spares the search through all upgrades in the usual case, where no key changes base amounts.
    if (!effects->HasEffect("change_upgrade_base_amount"_sym, ParentMode::IncludeParents))
        return;
    // One match is enough, since the call takes no upgrade and is made for the hero as a whole.
    for (const auto& [id, applied] : effectsByUpgradeID)
        if (std::ranges::find(applied, &effect, &Ref<Effect>::Get) != applied.end())
            return ChangeUpgradeBaseAmount(); // it leaves out upgrades that are inactive
}

void Hero::OutgoingEffectDeactivated(Effect& effect)
{
    if (activeFormationAbilities.Remove(&effect))
        OnFormationAbilityRemoved(effect);
}

void Hero::RetargetFormationAbilities()
{
    if (controller)
        RetargetAllFormationEffects(*controller);
    else
        ReportNoParty("RetargetAllFormationEffects");
}

void Hero::RetargetAllFormationEffects(OstvarsGameController& party)
{
    RetargetRequest& request = party.GetSimContext().Get<RetargetRequest>();
    // The old value tells whether a pass is already queued. If five heroes ask in one frame, the
    // first queues it and the other four return here.
    if (std::exchange(request.IsWaiting, true))
        return;
    engine::EnterFrameManager::Instance().AddPostFrame(
        &request, Bind(&request, [party = &party] { RetargetThisFrame(*party); }));
}

void Hero::RetargetThisFrame(OstvarsGameController& party)
{
    RetargetRequest& request = party.GetSimContext().Get<RetargetRequest>();
    // Without a waiting request there is nothing to do. The flag is cleared before the work, so
    // that a request made during the pass can queue the next one.
    if (!std::exchange(request.IsWaiting, false))
        return;
    // Must stay ahead of the loops. A request made while abilities choose targets is added under
    // the same object, and a later removal would take it out again.
    engine::EnterFrameManager::Instance().RemovePostFrame(&request);
    // Collected first, with references: retargeting can switch effects on and off, which would
    // change the sets during the walk or free an effect.
    std::vector<Ref<Effect>> abilities;
    for (const Hero* hero : party.GameInstance().HeroHandler().HeroesInInstance())
        if (!hero->benched)
            for (Effect* ability : hero->activeFormationAbilities)
                abilities.emplace_back(ability);
    for (const Ref<Effect>& ability : abilities)
        if (ability->EffectActive())
            ability->ReceiveAllFormationAbilitiesRequestsRetarget();
    party.ActiveCampaign().RetargetGameRuleGlobalEffects();
}

// --- Overwhelm

std::int32_t Hero::Overwhelm() const
{
    return overwhelm;
}

void Hero::UpdateOverwhelm()
{
    // In play the base is the highest of this value and the base_overwhelm amounts, then the chain
    // modifies it, and a positive fixed amount replaces the result. With 5 here, keys of 10 and 8,
    // and a chain that doubles, the count is 20; a fixed amount of 3 would make it 3.
    std::int32_t count = def.InitialBaseOverwhelm;
    if (level > 0 && controller) {
        const EffectKeyQueryParams& query = controller->ControllerQueryParams();
        for (EffectKey* key : effects->GetEffectsByKey("base_overwhelm"_sym, ParentMode::IncludeParents, &query))
            count = std::max(count, static_cast<std::int32_t>(key->GetDefaultComputedAmount()));
        const EffectKeyQueryParams all{
            .Controller = controller, .IncludeFromDeadHeroes = true, .IncludeBenchedHeroes = true};
        // The cast drops the fraction, so 12.9 becomes 12.
        count = static_cast<std::int32_t>(effects->GetEffectChainValue("overwhelm_mod"_sym, count, all));
        const auto fixed = static_cast<std::int32_t>(
            effects->GetEffectKeyValue("fixed_overwhlem"_sym, "amount"_sym, 0, EffectKeyCombineMode::Additive, query));
        if (fixed > 0)
            count = fixed;
    } else if (def.OverwhelmStartIncrease > 0)
        count = def.OverwhelmStartIncrease + 5;
    // The event is sent just when the count differs from the old one, so this may be called
    // freely.
    if (std::exchange(overwhelm, count) != count && campaign)
        campaign->EventDispatcher().FireHeroOverwhelmThresholdChanged(this);
}

}
