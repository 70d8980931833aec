/*
 * Works out which campaign keys invert the targets of a formation ability and records them on the
 * effect. Init listens for keys being added or removed; a change to one of three named keys drops
 * the cached sources and has the affected effects set up again. ApplySourceEffectInversionSources
 * then rebuilds the cache on demand and fills the effect's InversionSources, which the description
 * postfix later reads to name the upgrades responsible.
 */
#include "game/battle/formation/formation_target_inversion_handler.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/effects/level_effect.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_effect.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_reset_upgrade_handler.h"

namespace game
{

namespace
{

const EffectKeyDef& InversionKeyDef()
{
    return OstvarsGameDataSet::Instance().GetEffectKeyDefByKey("invert_formation_ability_targets"_sym);
}

// Gathers the upgrade ids that the keys of this name carry in their data. Two keys with the same
// id count once.
Set<std::int32_t> NamedUpgrades(const EffectKeyCollection& keys, Symbol name)
{
    Set<std::int32_t> upgrades;
    for (const EffectKey* key : keys.GetEffectsByKey(name, ParentMode::DontIncludeParents))
        upgrades.Add(SafeRead::Int(key->Data(), "upgrade_id"_sym));
    return upgrades;
}

}

FormationTargetInversionHandler::FormationTargetInversionHandler(OstvarsGameController& controller)
    : controller(controller)
{
}

void FormationTargetInversionHandler::Init()
{
    // A second call must not add the listeners again, or each change would be handled twice.
    if (std::exchange(hasListeners, true))
        return;
    EffectKeyCollection& keys = controller.ActiveCampaign().EffectKeys();
    keys.EffectKeyAdded.Add(Bind<&FormationTargetInversionHandler::KeysChanged>(this));
    keys.EffectKeyRemoved.Add(Bind<&FormationTargetInversionHandler::KeysChanged>(this));
}

void FormationTargetInversionHandler::KeysChanged(EffectKeyCollection&, EffectKey& key)
{
    if (key.Key() == "include_positional_blessings"_sym) {
        // The cache has to go before the blessings are switched off and on, since effects set up
        // again on the way would otherwise get the old sources.
        sources.reset();
        UserResetUpgradeHandler& blessings = UserData::Instance().ResetUpgradeHandler();
        blessings.InstanceDeactivated(controller.GameInstance());
        blessings.InstanceActivated(controller.GameInstance());
    } else if (key.Key() == "uninvert_invert"_sym || key.Key() == "invert_formation_ability_targets"_sym) {
        // Reset first here as well: retargeting may ask for the sources and must find the new
        // ones.
        sources.reset();
        Hero::RetargetAllFormationEffects(controller);
    }
}

const FormationTargetInversionHandler::Sources& FormationTargetInversionHandler::GetSources()
{
    if (!sources) {
        sources.emplace();
        const EffectKeyCollection& keys = controller.ActiveCampaign().EffectKeys();
        sources->blessingUpgrades = NamedUpgrades(keys, "include_positional_blessings"_sym);
        // An upgrade named here loses its inversion. With inverting keys from upgrades 12 and 40
        // and 40 named, only the key of 12 is kept. Keys whose source is no upgrade cannot be
        // named and stay.
        const Set<std::int32_t> without = NamedUpgrades(keys, "uninvert_invert"_sym);
        for (EffectKey* key :
            keys.GetEffectsByKey("invert_formation_ability_targets"_sym, ParentMode::DontIncludeParents)) {
            const UpgradeDef* upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(key->Source());
            if (!upgrade || !without.Contains(upgrade->ID))
                sources->keys.emplace_back(key);
        }
    }
    return *sources;
}

// Only positional formation abilities qualify, and the key's definition can rule out single
// effects, upgrades and targeting names. Effects that come from a LevelEffect are left alone too.
bool FormationTargetInversionHandler::CanBeInverted(const Effect& effect, Symbol target)
{
    if (!effect.Def().IsPositionalFormationAbility())
        return false;
    const EffectKeyDef& inversion = InversionKeyDef();
    const UpgradeDef* upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(effect.Source());
    return !inversion.BlacklistEffectIds.Contains(effect.Def().ID)
        && !(upgrade && inversion.BlacklistUpgradeIds.Contains(upgrade->ID))
        && !inversion.BlacklistTargetingNames.Contains(target) && !OstvarsObjects::IsThis<LevelEffect>(effect.Source());
}

void FormationTargetInversionHandler::ApplySourceEffectInversionSources(Effect* effect, Symbol target)
{
    if (!effect)
        return;
    // Cleared before the checks, so that an effect which no longer qualifies ends up with no
    // sources.
    effect->InversionSources().Clear();
    // GetSources stands first because it also fills the sources member, which the loop below reads
    // directly.
    if (GetSources().keys.empty() || !CanBeInverted(*effect, target))
        return;
    const bool isBlessing = dynamic_cast<ResetEffect*>(effect->Source());
    for (const Weak<EffectKey>& key : sources->keys) {
        // The cache holds weak references, so a key may be gone by now.
        if (!key)
            continue;
        const UpgradeDef* upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(key->Source());
        // Other effects take each living key; a blessing takes only those whose upgrade is listed
        // in blessingUpgrades.
        if (!isBlessing || (upgrade && sources->blessingUpgrades.Contains(upgrade->ID)))
            effect->InversionSources().Add(key);
    }
}

std::string FormationTargetInversionHandler::GetInvertedTargetingDescriptionPostfix(Effect* effect)
{
    if (!effect || !effect->IsTargetingInverted())
        return {};
    std::vector<std::string> names;
    for (const Weak<EffectKey>& key : effect->InversionSources()) {
        IEffectSource* source = key ? key->Source() : nullptr;
        const UpgradeDef* upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(source);
        if (!upgrade)
            continue;
        // The same source can be both an upgrade and a hero's. Upgrade A of hero B and upgrade C
        // without a hero give "A (B), C".
        const Hero* hero = OstvarsObjects::GetThisAs<Hero>(source);
        names.push_back(hero ? base::Concat(upgrade->Name(), " (", hero->Def().Name(), ")") : upgrade->Name());
    }
    // Inverted, but no source is a living key with an upgrade; the text still needs a name to fill
    // in.
    if (names.empty())
        names.push_back(Text("unknown"_sym, "Unknown"));
    return "\n\n"
        + base::Replace(InversionKeyDef().GetDescriptionString(EffectDescriptionType::Normal), "$formatted_sources",
            base::Join(names, ", "));
}

}
