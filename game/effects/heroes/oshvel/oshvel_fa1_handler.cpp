/*
 * Runs Oshvel's cards: completed areas lead to draws, the card he holds turns events of play into
 * task progress, and progress becomes stacks on keys of the effect. The held card's type, its
 * progress and the area count live in the party's stats, so AddEffect can go on with the same card
 * after rebuilding the deck from data. PassArea calls Draw, which chooses, discards the old card
 * and takes the new one, in an order the stack counts rely on. The look of such a draw waits for
 * the area transition and for the hero's attack to end.
 */
#include "game/effects/heroes/oshvel/oshvel_fa1_handler.h"

#include "base/log.h"
#include "base/number.h"
#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/party/party_stat_field.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/formation_character_animation_oshvel_card_animator.h"

namespace game
{

namespace
{

// Ties a card type to its two spellings: Shown is matched with "type" in the data and is the name
// given to texts, while InData begins the keys of other values, as in "the_fates_bias".
struct CardName {
    OshvelCardType Type;
    std::string_view Shown;
    std::string_view InData;
};

constexpr CardName cardNames[] = {{OshvelCardType::Knight, "Knight", "knight"}, {OshvelCardType::Moon, "Moon", "moon"},
    {OshvelCardType::Gem, "Gem", "gem"}, {OshvelCardType::The_Fates, "The Fates", "the_fates"},
    {OshvelCardType::Flames, "Flames", "flames"}};

// These cards are kept out of a draw made before any area was completed.
bool IsBad(OshvelCardType card)
{
    return card == OshvelCardType::The_Fates || card == OshvelCardType::Flames;
}

// Writes the field first and reports it afterwards, so whoever reacts to the report reads the new
// value. An unchanged value is not reported.
void Remember(UserInstanceStatHandler& stats, std::int32_t PartyStats::* field, Symbol name, std::int32_t value)
{
    if (std::exchange(stats.*field, value) != value)
        stats.StatChanged(name);
}

}

// One card of the deck, read from the ability's data. Its sessionStacks alone can change; they are
// worked out from the stored progress, so a rebuilt deck gets them back through Take.
struct OshvelFA1Handler::Card : base::Object {
    Card(const CardName& name, const Json& data);

    const OshvelCardType type;
    const std::string name;
    const Symbol biasKey; // of the ability's data, as is the next
    const Symbol stacksPerStackKey;
    const Symbol graphicKey; // of his skin

    // The data holds percent: a probability of 25 becomes 0.25.
    const float weight;
    // Not below 0, because it is the upper bound of a clamp whose lower bound is 0.
    const std::int32_t mostSessionStacks;
    // 1 if the data has none; 0 means that the task gives no stacks.
    const std::int32_t tasksPerStack;
    const std::optional<std::string> taskName;
    const std::optional<std::int32_t> stacksPerStack; // none: each counts
    const float keptOnDiscard; // part of the stored stacks
    const bool discardsAllCards;
    const PartyStatField* const storage; // or none
    // -1 if the data has none. SyncStacks shows stacks for indices above 0 only.
    const std::int32_t keyIndex; // within the effect
    const bool keyIsOnlyActiveWithCard;
    const std::int32_t heroGraphic;
    const std::int32_t projectileGraphic;
    const std::int32_t impactGraphic;
    const Color trailTint;

    std::int32_t sessionStacks = 0; // since it was drawn
};

namespace
{

// A card without the entry has no storage, silently; a name that matches no stat field is logged
// and then treated alike. Such a card counts stacks while it is held but keeps none afterwards.
const PartyStatField* FindStorage(const Json& card)
{
    const Symbol name = SafeRead::GetSymbol(card, "stack_storage"_sym);
    const PartyStatField* const field = name.IsEmpty() ? nullptr : PartyStatField::Find(name);
    if (!name.IsEmpty() && !field)
        base::Log::Warning(base::Concat("Oshvel's cards can't keep their stacks in ", name));
    return field;
}

}

OshvelFA1Handler::Card::Card(const CardName& names, const Json& data)
    : type(names.Type),
      name(names.Shown),
      biasKey(base::Concat(names.InData, "_bias")),
      stacksPerStackKey(base::Concat(names.InData, "_stacks_per_stack")),
      graphicKey(base::Concat(names.InData, "_graphic_id")),
      weight(static_cast<float>(SafeRead::Int(data, "probability"_sym)) / 100),
      mostSessionStacks(std::max(0, SafeRead::Int(data, "max_stacks_per_draw"_sym))),
      tasksPerStack(SafeRead::Int(data, "objectives_per_stack"_sym, 1)),
      taskName(SafeRead::FindString(data, "objectives_name"_sym)),
      stacksPerStack(SafeRead::NullableInt(data, "stacks_per_stacks"_sym)),
      keptOnDiscard(SafeRead::Float(data, "discard_multiplier"_sym)),
      discardsAllCards(SafeRead::Bool(data, "discard_on_all"_sym)),
      storage(FindStorage(data)),
      keyIndex(SafeRead::Int(data, "effect_stack_index"_sym, -1)),
      keyIsOnlyActiveWithCard(SafeRead::Bool(data, "effect_only_while_active"_sym)),
      heroGraphic(SafeRead::Int(data, "hero_graphic"_sym)),
      projectileGraphic(SafeRead::Int(data, "projectile_graphic"_sym)),
      impactGraphic(SafeRead::Int(data, "projectile_hit_graphic"_sym)),
      trailTint(SafeRead::Color(data, "projectile_trail_tint"_sym, {1, 0, 1, 1}))
{
}

// Goes on with the stored card, or draws one if the stored type is 0. That draw leaves out the bad
// cards as long as no area has been completed.
void OshvelFA1Handler::AddEffect()
{
    if (!hero)
        return;
    using H = OshvelFA1Handler;
    // Must come before the stats are looked at, since ActiveCard finds the stored type in the
    // deck.
    BuildDeck();
    listen(hero->EffectKeys().EffectKeyAdded, Bind<&H::SyncAllStacks>(this));
    listen(campaignEvents->EffectDataChanged, Bind<&H::SyncAllStacks>(this));
    listen(campaignEvents->AreaCompleted, Bind<&H::AreaCompleted>(this));
    listen(campaignEvents->BonusHighestAreaLevels, Bind<&H::AreasSkipped>(this));
    listen(campaignEvents->AreaChangedTransitionComplete, Bind<&H::TransitionComplete>(this));
    const PartyStats& stats = StatHandlerInstanced();
    if (stats.OshvelFA1ActiveType == 0)
        Draw(stats.OshvelAreasComplete == 0);
    else if (Card* const card = ActiveCard())
        Take(*card, false);
    // Shown at once, without the animation, which only a draw in PassArea asks for.
    ShowActiveCard();
}

// The stored type and progress stay as they are, so that the next AddEffect can take up the same
// card. Nothing is discarded here; just the key that depends on holding the card is withdrawn.
void OshvelFA1Handler::RemoveEffect()
{
    task.Clear();
    untilAttackEnds.Clear();
    if (const Card* const card = ActiveCard(); card && card->keyIsOnlyActiveWithCard)
        if (EffectKeyHandler* const key = effect->GetEffectKeyAtIndex(card->keyIndex))
            key->UnapplyEffect(UnapplyReason::MayReturn);
}

// --- The deck

void OshvelFA1Handler::BuildDeck()
{
    deck.clear();
    for (const Json& data : Data()["cards"_sym].Items()) {
        const std::string type = SafeRead::GetString(data, "type"_sym);
        const auto name = std::ranges::find(cardNames, type, &CardName::Shown);
        // Unknown types are skipped, and of two entries with the same type the first one counts,
        // so FindCard has one answer for each type.
        if (name != std::end(cardNames) && !FindCard(name->Type))
            deck.push_back(New<Card>(*name, data));
    }
}

OshvelFA1Handler::Card* OshvelFA1Handler::FindCard(OshvelCardType type) const
{
    const auto found = std::ranges::find(deck, type, [](const Ref<Card>& card) { return card->type; });
    return found == deck.end() ? nullptr : found->Get();
}

OshvelFA1Handler::Card* OshvelFA1Handler::ActiveCard() const
{
    // Read from the stats each time and not cached: as soon as Draw writes another type, every
    // method here sees the other card.
    return FindCard(static_cast<OshvelCardType>(gameInstance->StatHandler().OshvelFA1ActiveType));
}

// Replaces the card in a fixed order: choose, clear the stored type, discard, reset the progress,
// store the new type, take. If nothing could be chosen, the hero is left without a card.
void OshvelFA1Handler::Draw(bool onlyGoodCards)
{
    const Symbol activeType = "OshvelActiveFA1Type"_sym;
    // Chosen while the old card is still active, because Choose leaves out the active one.
    const OshvelCardType drawn = Choose(onlyGoodCards);
    Card* const before = ActiveCard();
    discarded = before ? before->type : OshvelCardType::None;
    // With no card active, Discard can sync the real stacks; if The Fates were still active,
    // Stacks would give 0 for each card.
    Remember(StatHandlerInstanced(), &PartyStats::OshvelFA1ActiveType, activeType, 0);
    if (before)
        Discard(*before);
    // After Discard has moved the old card's stacks to storage, and before the new type is stored,
    // so that the new card starts its task at 0.
    SetDone(0);
    Remember(StatHandlerInstanced(), &PartyStats::OshvelFA1ActiveType, activeType, static_cast<std::int32_t>(drawn));
    if (Card* const card = FindCard(drawn))
        Take(*card, true);
}

OshvelCardType OshvelFA1Handler::Choose(bool onlyGoodCards) const
{
    Dictionary<OshvelCardType, float> weights;
    // The ability's data can shift the odds: a probability of 25 with a bias of 10 gives 0.25 +
    // 0.10 = 0.35. The card he holds is left out, so the same card is not drawn twice in a row.
    for (const Ref<Card>& card : deck)
        if (card != ActiveCard() && !(onlyGoodCards && IsBad(card->type)))
            weights[card->type] = card->weight + static_cast<float>(SafeRead::Int(Data(), card->biasKey)) / 100;
    return engine::Utils::WeightedRandomSelector(weights, OshvelCardType::None);
}

// Starts the card's task and applies its key. The stored type must already be this card's, because
// AddDone counts for ActiveCard. What happens once per draw depends on isNew; otherwise each
// return to a stored card would count it again.
void OshvelFA1Handler::Take(Card& card, bool isNew)
{
    using H = OshvelFA1Handler;
    if (card.keyIsOnlyActiveWithCard)
        if (EffectKeyHandler* const key = effect->GetEffectKeyAtIndex(card.keyIndex))
            key->ApplyEffect();
    switch (card.type) {
    case OshvelCardType::Knight:
        task(campaignEvents->MonsterKilled, Bind<&H::MonsterKilled>(this));
        break;
    case OshvelCardType::Moon:
        if (isNew)
            StatHandlerInstanced().CountForAccount("OshvelAchievement"_sym);
        task(campaignEvents->BossLootSackOpened, Bind<&H::BossSackOpened>(this));
        break;
    case OshvelCardType::Gem:
        task(campaignEvents->GemGooberCollected, Bind<&H::GemsCollected>(this));
        break;
    case OshvelCardType::Flames:
        if (isNew)
            AddDone(1);
        break;
    default:
        break;
    }
    // For a card from an earlier session this restores its stacks from the stored progress.
    CountSessionStacks(card);
    SyncAllStacks(); // while The Fates are drawn no card counts
}

// Moves the session's stacks to storage, then keeps a part of the total, rounded up: 6 stored and
// 3 from the session make 9, and with a multiplier of 0.5 that is 4.5, so 5 are kept. A card with
// discardsAllCards applies its own multiplier to the whole deck.
void OshvelFA1Handler::Discard(Card& card)
{
    task.Clear();
    StoreStacks(card, StoredStacks(card) + std::exchange(card.sessionStacks, 0));
    for (const Ref<Card>& one : deck)
        if (card.discardsAllCards || one == &card)
            StoreStacks(*one, base::ToInt32(std::ceil(card.keptOnDiscard * static_cast<float>(StoredStacks(*one)))));
    // Needed even if just this card changed: its session stacks are already 0, so
    // CountSessionStacks would notice no difference later.
    SyncAllStacks();
    if (card.keyIsOnlyActiveWithCard)
        if (EffectKeyHandler* const key = effect->GetEffectKeyAtIndex(card.keyIndex))
            key->UnapplyEffect(UnapplyReason::MayReturn);
}

// --- Its task

void OshvelFA1Handler::SetDone(std::int32_t to)
{
    Remember(StatHandlerInstanced(), &PartyStats::OshvelFA1ActiveStat, "OshvelFA1ActiveStat"_sym, to);
    // During Draw's reset no card is active, so nothing is counted for the old card or the new
    // one.
    if (Card* const card = ActiveCard())
        CountSessionStacks(*card);
}

void OshvelFA1Handler::AddDone(std::int32_t more)
{
    SetDone(StatHandlerInstanced().OshvelFA1ActiveStat + more);
}

// Gems from sources other than a boss don't count. Each gem is a step of the task, not each
// pickup.
void OshvelFA1Handler::GemsCollected(ActiveCampaignData&, std::int32_t amount, LootSourceType source)
{
    if (source == LootSourceType::Boss)
        AddDone(amount);
}

// --- Stacks

void OshvelFA1Handler::CountSessionStacks(Card& card)
{
    const std::int32_t done = StatHandlerInstanced().OshvelFA1ActiveStat;
    // Whole stacks only, up to the card's limit: 12 done at 5 per stack give 2, while 23 would
    // give 4 and are cut to 3 if that is the limit. The test for 0 prevents a division by zero.
    const std::int32_t stacks
        = card.tasksPerStack == 0 ? 0 : std::clamp(done / card.tasksPerStack, 0, card.mostSessionStacks);
    if (std::exchange(card.sessionStacks, stacks) != stacks)
        SyncStacks(card);
}

std::int32_t OshvelFA1Handler::StoredStacks(const Card& card) const
{
    return card.storage ? static_cast<std::int32_t>(card.storage->Get(gameInstance->StatHandler())) : 0;
}

// Leaves the stat alone, and unreported, if nothing would change or the card has no storage.
void OshvelFA1Handler::StoreStacks(const Card& card, std::int32_t stacks)
{
    if (!card.storage || stacks == StoredStacks(card))
        return;
    card.storage->Set(StatHandlerInstanced(), stacks);
    StatHandlerInstanced().StatChanged(card.storage->Name);
}

std::int32_t OshvelFA1Handler::Stacks(const Card& card) const
{
    // The Fates suspend the stacks of the whole deck, stored ones included. The stored values
    // aren't touched, so they count again once another card is active.
    const Card* const active = ActiveCard();
    return active && active->type == OshvelCardType::The_Fates ? 0 : StoredStacks(card) + card.sessionStacks;
}

void OshvelFA1Handler::SyncStacks(const Card& card)
{
    const EffectKeyHandler* const key = card.keyIndex > 0 ? effect->GetEffectKeyAtIndex(card.keyIndex) : nullptr;
    EffectStacks* const shown = key ? key->Stacks() : nullptr;
    if (!shown)
        return;
    std::int32_t stacks = Stacks(card);
    // Several gathered stacks can make one on the key: 17 at 5 each show 3. A positive value in
    // the ability's data replaces the card's own, so with 4 there they show 4. It has no effect on
    // a card that has no such number itself.
    if (card.stacksPerStack) {
        const std::int32_t changed = SafeRead::Int(Data(), card.stacksPerStackKey);
        const std::int32_t each = changed > 0 ? changed : *card.stacksPerStack;
        stacks = each == 0 ? 0 : stacks / each;
    }
    shown->SetStackCount(stacks);
}

// Also runs when a key is added to the hero or effect data changes, as either can alter which key
// shows the stacks or how many make one.
void OshvelFA1Handler::SyncAllStacks()
{
    for (const Ref<Card>& card : deck)
        SyncStacks(*card);
}

// --- Areas

void OshvelFA1Handler::AreaCompleted()
{
    if (!gameInstance->InOfflineMode()) // CatchUp counts those areas
        PassArea();
}

void OshvelFA1Handler::PassArea()
{
    UserInstanceStatHandler& stats = StatHandlerInstanced();
    Remember(stats, &PartyStats::OshvelAreasComplete, "OshvelAreasComplete"_sym, stats.OshvelAreasComplete + 1);
    // With 4 here, cards are drawn when the count reaches 4, 8, 12 and so on. The count was raised
    // just above and is read anew through the reference. A missing or negative value means no
    // draws, and 0 must not reach the modulo.
    const std::int32_t each = SafeRead::Int(Data(), "a_discard"_sym);
    if (each <= 0 || stats.OshvelAreasComplete % each != 0)
        return;
    Draw(false);
    // A flag and not a counter: several draws in one catch-up lead to a single animation, from the
    // card discarded last to the one now held.
    owesAnimation = true;
}

void OshvelFA1Handler::AreasSkipped(ActiveCampaignData&, std::int32_t from, std::int32_t to)
{
    // The first area counts, the last doesn't: from 48 to 52 passes 48, 49, 50 and 51, and a Moon
    // held at 50 gets one step. The card is looked up for each area because PassArea may have
    // replaced it.
    for (std::int32_t area = from; area < to; ++area) {
        const Card* const card = ActiveCard();
        if (area % 5 == 0 && card && card->type == OshvelCardType::Moon)
            AddDone(1);
        PassArea();
    }
}

// Does for areas passed offline what events do in play. Progress is added before PassArea, so that
// it goes to the card held in that area and is stored if that area brings a draw. The Gem's
// progress is estimated with a random number.
void OshvelFA1Handler::CatchUp(const OfflineSpan& span)
{
    for (std::int32_t area = span.StartArea; area < span.EndArea; ++area) {
        const Card* const card = ActiveCard();
        if (area % 5 == 0 && card && card->type == OshvelCardType::Gem)
            AddDone(engine::Utils::GetRandom(3, 6));
        if (area % 5 == 0 && card && card->type == OshvelCardType::Moon)
            AddDone(1);
        PassArea();
    }
}

// --- Looks

void OshvelFA1Handler::TransitionComplete()
{
    untilAttackEnds.Clear(); // a long one may have outlasted another area
    // The flag stays set while an attack is awaited, so if another area comes first, its
    // transition tries again.
    if (!owesAnimation)
        return;
    if (hero->Attacking()) // changing the graphic now would end the attack
        untilAttackEnds(campaignEvents->HeroAttackEnded, Bind<&OshvelFA1Handler::HeroAttackEnded>(this));
    else
        ShowDraw();
}

void OshvelFA1Handler::HeroAttackEnded()
{
    // The event also comes for other heroes, so the wait goes on until this one has finished.
    if (hero->Attacking())
        return;
    untilAttackEnds.Clear();
    ShowDraw();
}

void OshvelFA1Handler::ShowDraw()
{
    constexpr float longest = 3;
    owesAnimation = false;
    const Card* const drawn = ActiveCard();
    // Without a figure there is nothing to animate; the form is set directly and attacks aren't
    // paused.
    if (!Character())
        return ShowActiveCard();
    PauseAttacks(AttacksPausedFlags::All);
    // Ends the pause even if the animation doesn't reach its last callback. That callback stops
    // this timer first, so attacks aren't resumed a second time.
    StartTimer(longestPause, longest, Bind<&OshvelFA1Handler::ResumeAttacks>(this));
    Character()->GetAnimation<FormationCharacterAnimationOshvelCardAnimator>()->Start(discarded,
        drawn ? drawn->type : OshvelCardType::None, {}, Bind<&OshvelFA1Handler::LeaveForm>(this),
        Bind<&OshvelFA1Handler::ShowActiveCard>(this), Bind(this, [this](OshvelCardType) {
            longestPause.Stop();
            ResumeAttacks();
        }));
}

void OshvelFA1Handler::ShowActiveCard()
{
    // Can be called by the animation after the ability has ended; he then leaves the form instead
    // of taking the card's.
    const Card* const card = Active() ? ActiveCard() : nullptr;
    if (card)
        TakeForm(card->graphicKey, card->heroGraphic);
    else
        LeaveForm();
}

// --- For projectiles and texts

std::int32_t OshvelFA1Handler::GetProjectileGraphicId() const
{
    const Card* const card = ActiveCard();
    return card ? card->projectileGraphic : 1;
}

std::int32_t OshvelFA1Handler::GetProjectileImpactGraphicId() const
{
    const Card* const card = ActiveCard();
    return card ? card->impactGraphic : 1;
}

Color OshvelFA1Handler::GetProjectileTrailTintColor() const
{
    const Card* const card = ActiveCard();
    return card ? card->trailTint : Color::White;
}

// None both for a hero without this handler and for one who holds no card, so the texts below need
// a single check.
OshvelFA1Handler::Card* OshvelFA1Handler::ActiveCardOn(Hero* of)
{
    const auto* const handler = GetHandler<OshvelFA1Handler>(of);
    return handler ? handler->ActiveCard() : nullptr;
}

std::string OshvelFA1Handler::GetActiveCardOnHero(Hero* of)
{
    const Card* const card = ActiveCardOn(of);
    return card ? card->name : "";
}

bool OshvelFA1Handler::GetActiveCardHasObjectiveOnHero(Hero* of)
{
    const Card* const card = ActiveCardOn(of);
    return card && card->taskName;
}

std::string OshvelFA1Handler::GetObjectiveNameForCurrentCardOnHero(Hero* of)
{
    const Card* const card = ActiveCardOn(of);
    return card ? card->taskName.value_or("") : "";
}

std::int32_t OshvelFA1Handler::GetSessionStacksOnHero(Hero* of)
{
    const Card* const card = ActiveCardOn(of);
    return card ? card->sessionStacks : 0;
}

// Works for any card in the deck, held or not. It gives the gathered stacks, before SyncStacks
// divides them, and 0 while The Fates are held.
std::int32_t OshvelFA1Handler::GetStacksByCardTypeOnHero(Hero* of, OshvelCardType type)
{
    const auto* const handler = GetHandler<OshvelFA1Handler>(of);
    const Card* const card = handler ? handler->FindCard(type) : nullptr;
    return card ? handler->Stacks(*card) : 0;
}

std::int32_t OshvelFA1Handler::GetObjectivesTillNextCurrentCardStackOnHero(Hero* of)
{
    const Card* const card = ActiveCardOn(of);
    if (!card || card->tasksPerStack <= 0)
        return 0;
    const std::int32_t done = of->Controller()->GameInstance().StatHandler().OshvelFA1ActiveStat;
    const bool isFull = done / card->tasksPerStack >= card->mostSessionStacks;
    // At 5 per stack, 12 done leave 3 and 10 done leave 5. With the session's stacks at their
    // limit there is no next one, hence 0.
    return isFull ? 0 : card->tasksPerStack - done % card->tasksPerStack;
}

std::int32_t OshvelFA1Handler::GetAreasTillNextCardDrawForHero(Hero* of)
{
    const auto* const handler = GetHandler<OshvelFA1Handler>(of);
    const std::int32_t each = handler ? SafeRead::Int(handler->Data(), "a_discard"_sym) : 0;
    // With a draw every 4 areas, 10 completed leave 2 and 8 leave 4. So 0 means that no cards are
    // drawn at all, not that a draw is due.
    return each > 0 ? each - handler->gameInstance->StatHandler().OshvelAreasComplete % each : 0;
}

}
