#pragma once

#include "game/battle/offline/i_offline_catch_up.h"
#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/user/forward.h"
#include "game/visuals/forward.h"

namespace game
{

// Oshvel draws a card every few areas. It sets him a task; the more of it he does, the more stacks the card's key of
// the effect has. What he has gathered is kept when he discards the card. The party's statistics remember it all.
class OshvelFA1Handler : public BaseActiveEffectKeyHandler, public IOfflineCatchUp
{
public:
    void CatchUp(const OfflineSpan&) override;

    // The looks of a shot, which depend on the card that he holds; 1 or white without a card.
    std::int32_t GetProjectileGraphicId() const;
    std::int32_t GetProjectileImpactGraphicId() const;
    Color GetProjectileTrailTintColor() const;

    // For texts. A hero without cards gets neutral values: empty, 0 or false.
    static std::string GetActiveCardOnHero(Hero*);
    static bool GetActiveCardHasObjectiveOnHero(Hero*);
    static std::string GetObjectiveNameForCurrentCardOnHero(Hero*);
    static std::int32_t GetAreasTillNextCardDrawForHero(Hero*);
    static std::int32_t GetSessionStacksOnHero(Hero*);
    static std::int32_t GetStacksByCardTypeOnHero(Hero*, OshvelCardType);
    static std::int32_t GetObjectivesTillNextCurrentCardStackOnHero(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    struct Card;

    // The deck
    void BuildDeck();
    Card* FindCard(OshvelCardType) const; // or none
    Card* ActiveCard() const; // or none
    static Card* ActiveCardOn(Hero*); // or none
    void Draw(bool onlyGoodCards);
    OshvelCardType Choose(bool onlyGoodCards) const;
    void Take(Card&, bool isNew); // not new: it was drawn in an earlier session
    void Discard(Card&);

    // The card's task
    void SetDone(std::int32_t);
    void AddDone(std::int32_t more);
    void MonsterKilled() { AddDone(1); }
    void BossSackOpened() { AddDone(1); }
    void GemsCollected(ActiveCampaignData&, std::int32_t amount, LootSourceType);

    // Stacks
    void CountSessionStacks(Card&);
    std::int32_t Stacks(const Card&) const;
    std::int32_t StoredStacks(const Card&) const;
    void StoreStacks(const Card&, std::int32_t);
    void SyncStacks(const Card&);
    void SyncAllStacks();

    // Areas
    void AreaCompleted();
    void PassArea();
    void AreasSkipped(ActiveCampaignData&, std::int32_t from, std::int32_t to);

    // Looks
    void TransitionComplete();
    void HeroAttackEnded();
    void ShowDraw();
    void ShowActiveCard();

    std::vector<Ref<Card>> deck;
    base::Subscriptions task; // what counts for it
    OshvelCardType discarded{}; // by the last draw
    bool owesAnimation = false; // of that draw
    base::Subscriptions untilAttackEnds;
    engine::SimpleTimer longestPause;
};

}
