/*
 * Begins the effects listed in the key's data on the hero and has their amount expressions updated
 * when something they may depend on changes. The event handlers filter what concerns this hero and
 * pass it to CalculateLater, which queues a single post-frame call of Calculate however many
 * changes come before it.
 */
#include "game/effects/heroes/drusemara/drusemara_assist_the_puppet_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/amount_expression_handler.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void DrusemaraAssistThePuppetHandler::AddEffect()
{
    using H = DrusemaraAssistThePuppetHandler;
    if (!hero)
        return;
    buffs.clear();
    // A record that gives no definition is skipped, so there may be fewer buffs than records.
    for (const Json& record : Data()["effects"_sym].Items())
        if (const Ref<EffectDef> def = EffectDef::GetEffectDefFromJSONObject(record))
            buffs.push_back(Begin(def, *hero, {.Owner = hero}));
    listen(hero->EffectKeys().EffectKeyAdded, Bind<&H::KeysChanged>(this));
    listen(hero->EffectKeys().EffectKeyRemoved, Bind<&H::KeysChanged>(this));
    listen(campaignEvents->HeroUpgradeAdded, Bind<&H::UpgradeAdded>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::CalculateLater>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&H::AttackEnded>(this));
}

void DrusemaraAssistThePuppetHandler::RemoveEffect()
{
    // With the list emptied first, Calculate notifies nobody. It is called to lower isWaiting and
    // to withdraw a post-frame call that may still be queued for this handler.
    buffs.clear();
    Calculate();
}

void DrusemaraAssistThePuppetHandler::UpgradeAdded(ActiveCampaignData&, Hero& upgraded)
{
    if (&upgraded == hero)
        CalculateLater();
}

void DrusemaraAssistThePuppetHandler::AttackEnded(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    if (&attacker == hero && attack.IsUltimate())
        CalculateLater();
}

void DrusemaraAssistThePuppetHandler::KeysChanged(EffectKeyCollection&, EffectKey& key)
{
    constexpr std::int32_t upgrades[] = {8639, 8642, 8643, 8644}; // calculating guidance, the inner circle
    // The key must come from an upgrade, and from one of the four above; keys from other sources
    // leave the amounts alone.
    const auto* const from = OstvarsObjects::GetThisAs<UpgradeDef>(key.Source());
    if (from && std::ranges::find(upgrades, from->ID) != std::end(upgrades))
        CalculateLater();
}

void DrusemaraAssistThePuppetHandler::CalculateLater()
{
    if (!std::exchange(isWaiting, true))
        engine::EnterFrameManager::Instance().AddPostFrame(
            this, Bind<&DrusemaraAssistThePuppetHandler::Calculate>(this));
}

void DrusemaraAssistThePuppetHandler::Calculate()
{
    // The flag and the registration go before the loop. If a notification leads to CalculateLater
    // again, that request then queues a new pass instead of being swallowed or removed.
    isWaiting = false;
    engine::EnterFrameManager::Instance().RemovePostFrame(this);
    for (const Ref<Effect>& buff : buffs)
        for (const Ref<EffectKeyHandler>& key : buff->EffectKeyHandlers())
            if (AmountExpressionHandler* const amount = key->GetAmountExpression())
                amount->FireAmountUpdated();
}

}
