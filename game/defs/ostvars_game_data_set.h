/*
 * Declares the shared set of definitions through which the game turns an id, a name or an owning
 * record into a definition. ReadData takes in an answer, AllDataLoaded tells whether the last one
 * is complete, and OnDefsUpdated informs listeners when a load is done. Single lookups give plain
 * pointers, lookups by hero or season give spans, and the list methods give whole tables by
 * reference. Generated season tiers and rewards join the ones that were read. The tables sit
 * behind a struct that is merely declared here, so its layout can change without recompiling the
 * includers.
 */
#pragma once

#include "base/singleton.h"
#include "engine/data/game_data_set.h"
#include "engine/display/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/tutorial/forward.h"
#include "game/user/forward.h"

namespace game
{

// All definitions. They live for the whole run and are updated in place. A lookup that finds nothing gives none,
// silently, also for ids 0 and −1.
//
// Texts are asked of engine::TextDefines::Instance(): reading the definitions installs them there.
class OstvarsGameDataSet : public engine::GameDataSet, public base::Singleton<OstvarsGameDataSet>
{
public:
    // Defined out of line, because Tables is incomplete in this header and can't be created from
    // it.
    OstvarsGameDataSet();

    // With makeLoadedCallbacks off, the data is read without the callbacks, which
    // MakeGameDataLoadedCallbacks can run on its own.
    void ReadData(const Json& answer, bool makeLoadedCallbacks) override; // also for the defines of other answers
    void MakeGameDataLoadedCallbacks() override;
    // Speaks of the last read, so a true that was seen earlier says nothing once another read has
    // begun.
    bool AllDataLoaded() const { return allDataLoaded; }
    // A listener must cope with being called more than once. Pointers to definitions stay good
    // across a load, but values copied out of them may be stale and should be fetched again here.
    Event<void()> OnDefsUpdated; // after every completed load
    // The pointer doesn't pass ownership: callers may keep it but must not delete it. Test it
    // before use, as ChallengeDef::ListStrongestHeroes does with its hero.
    AchievementDef* GetAchievementDefByID(std::int32_t) const;
    AdventureDef* GetAdventureDefByID(std::int32_t) const;
    AffiliationDef* GetAffiliationDefByID(std::int32_t) const;
    AreaSetDef* GetAreaSetDefByID(std::int32_t) const;
    AttackDef* GetAttackDefByID(std::int32_t) const;
    BackgroundDef* GetBackgroundDefByID(std::int32_t) const;
    BuffDef* GetBuffDefByID(std::int32_t) const;
    CampaignDef* GetCampaignDefByID(std::int32_t) const;
    ChallengeSetDef* GetChallengeSetDefByID(std::int32_t) const;
    ChestTypeDef* GetChestTypeDefByID(std::int32_t) const;
    CinematicDef* GetCinematicDefByID(std::int32_t) const;
    ClickSkinDef* GetClickSkinDefByID(std::int32_t) const;
    DistractionDef* GetDistractionDefByID(std::int32_t) const;
    EffectDef* GetEffectDefByID(std::int32_t) const;
    FamiliarDef* GetFamiliarDefByID(std::int32_t) const;
    FamiliarSkinDef* GetFamiliarSkinDefByID(std::int32_t) const;
    HeroDef* GetHeroDefByID(std::int32_t) const;
    HeroFeatDef* GetHeroFeatDefByID(std::int32_t) const;
    HeroSkinDef* GetHeroSkinDefByID(std::int32_t) const;
    LanguageDef* GetLanguageDefByID(std::int32_t) const;
    LegendaryEffectDef* GetLegendaryEffectDefByID(std::int32_t) const;
    LocationDef* GetLocationDefByID(std::int32_t) const;
    LootDef* GetLootDefByID(std::int32_t) const;
    MapDef* GetMapDefByID(std::int32_t) const;
    MonsterDef* GetMonsterDefByID(std::int32_t) const;
    MusicTrackDef* GetMusicTrackDefByID(std::int32_t) const;
    PatronDef* GetPatronDefByID(std::int32_t) const;
    PatronPerkDef* GetPatronPerkDefByID(std::int32_t) const;
    PatronPerkTierDef* GetPatronPerkTierDefByID(std::int32_t) const;
    PatronShopItemDef* GetPatronShopItemDefByID(std::int32_t) const;
    PremiumItemDef* GetPremiumItemDefByID(std::int32_t) const;
    QuestDef* GetQuestDefByID(std::int32_t) const;
    ResetCurrencyDef* GetResetCurrencyDefByID(std::int32_t) const;
    ResetTierDef* GetResetTierDefByID(std::int32_t) const;
    ResetUpgradeDef* GetResetUpgradeDefByID(std::int32_t) const;
    SeasonDef* GetSeasonDefByID(std::int32_t) const;
    SeasonBuffDef* GetSeasonBuffDefByID(std::int32_t) const;
    SeasonRewardDef* GetSeasonRewardDefByID(std::int32_t) const;
    SeasonRewardTierDef* GetSeasonRewardTierDefByID(std::int32_t) const;
    SocialLinkDef* GetSocialLinkDefByID(std::int32_t) const;
    SoundDef* GetSoundDefByID(std::int32_t) const;
    TikkorCoreDef* GetTikkorCoreDefByID(std::int32_t) const;
    TikkorPieceDef* GetTikkorPieceDefByID(std::int32_t) const;
    TrialsDifficultyDef* GetTrialsDifficultyDefByID(std::int32_t) const;
    TrialsRoleDef* GetTrialsRoleDefByID(std::int32_t) const;
    TutorialStateDef* GetTutorialStateDefByID(std::int32_t) const;
    UpgradeDef* GetUpgradeDefByID(std::int32_t) const;
    ChangeLogDef* GetChangelogDefineByID(std::int32_t) const;
    CorruptedGemShopItemDef* GetCorruptedGemShopItemByID(std::int32_t) const;
    ExternalAchievementDef* GetExternalAchievementByID(std::int32_t) const;
    // Same result type and same argument type as the lookup above, but a different numbering. The
    // compiler can't notice when an id of one kind is passed to the other.
    ExternalAchievementDef* GetExternalAchievementByPS4ID(std::int32_t) const;
    MusicAlbumDef* GetMusicAlbumDefById(std::int32_t) const;
    PigmentEffectDef* GetPigmentEffectByID(std::int32_t) const;
    TwitchBenefitDef* GetTwitchBenefitByID(std::int32_t) const;
    GameRuleDef* GetGameRuleDefByRuleName(Symbol) const;
    ShopCategoryDef* GetShopCategoryByName(std::string_view) const;
    SocialLinkDef* GetSocialLinkDefByName(std::string_view) const;
    TutorialStateDef* GetTutorialStateDefByName(std::string_view) const;
    // Gives a reference, so there is no null to test. As it may add to the table it isn't const
    // and can't be called through a const reference to the set. A mistyped key isn't reported as
    // missing but leaves a new entry behind.
    EffectKeyDef& GetEffectKeyDefByKey(Symbol); // one that the table lacks is made, and stays
    // By RequiredLevel, then RequiredUpgradeID.
    std::span<UpgradeDef* const> GetUpgradesByHeroId(std::int32_t) const;
    // A span doesn't own the list it shows. Use it at once and don't keep it across a read or an
    // added reward, which may move the list; the definitions it points to can be kept.
    std::span<LootDef* const> GetLootDefsByHeroID(std::int32_t) const;
    std::span<HeroSkinDef* const> GetHeroSkinDefsByHeroID(std::int32_t) const;
    std::span<SeasonBuffDef* const> GetSeasonBuffs(std::int32_t seasonID) const; // by level
    std::span<SeasonRewardTierDef* const> GetSeasonRewardTiersBySeasonID(std::int32_t) const; // by tier id
    // Both arguments are plain integers, so the compiler accepts them swapped: the season comes
    // first, then the tier.
    SeasonRewardTierDef* GetSeasonRewardTierDefBySeasonIDAndTierID(std::int32_t, std::int32_t) const;
    std::span<SeasonRewardDef* const> GetSeasonRewardsBySeasonID(std::int32_t) const; // highest CoolRank first
    // The same pair of ids as above, but a span, since one tier can hold several rewards.
    std::span<SeasonRewardDef* const> GetSeasonRewardDefsBySeasonIDAndTierID(std::int32_t, std::int32_t) const;
    // Into all these tables, for generated bonus tracks.
    void AddSeasonRewardTier(Ref<SeasonRewardTierDef>);
    // Takes a Ref, so the tables share ownership and a generated reward outlives the code that
    // made it.
    void AddSeasonReward(Ref<SeasonRewardDef>);
    // In these lists const protects the vector, not its elements: a definition reached through a
    // Ref can still be altered, and whoever else holds it sees the change. Bind the result to a
    // reference, or the whole vector is copied.
    const std::vector<Ref<AdventureDef>>& AdventureDefines() const;
    const std::vector<Ref<engine::GraphicDef>>& GraphicDefs() const;
    const std::vector<Ref<AffiliationDef>>& AffiliationDefs() const;
    const std::vector<Ref<AreaDef>>& AreaDefines() const;
    const std::vector<Ref<AttackDef>>& AttackDefines() const;
    const std::vector<Ref<BackgroundDef>>& BackgroundDefines() const;
    const std::vector<Ref<BuffDef>>& BuffDefines() const;
    const std::vector<Ref<CampaignDef>>& CampaignDefines() const;
    const std::vector<Ref<ChangeLogDef>>& ChangeLogDefines() const;
    const std::vector<Ref<ChestTypeDef>>& ChestTypeDefines() const;
    const std::vector<Ref<CinematicDef>>& CinematicDefines() const;
    const std::vector<Ref<ExternalAchievementDef>>& ExternalAchievementDefines() const;
    const std::vector<Ref<FamiliarDef>>& FamiliarDefines() const;
    const std::vector<Ref<GuideQuestDef>>& GuideQuestDefines() const;
    const std::vector<Ref<HeroDef>>& HeroDefines() const;
    const std::vector<Ref<HeroFeatDef>>& HeroFeatDefines() const;
    const std::vector<Ref<HeroSkinDef>>& HeroSkinDefines() const;
    const std::vector<Ref<LanguageDef>>& LanguageDefines() const;
    const std::vector<Ref<LocationDef>>& LocationDefines() const;
    const std::vector<Ref<LootDef>>& LootDefines() const;
    const std::vector<Ref<MapDef>>& MapDefines() const;
    const std::vector<Ref<MonsterDef>>& MonsterDefines() const;
    const std::vector<Ref<MusicTrackDef>>& MusicTrackDefines() const;
    const std::vector<Ref<NewsDef>>& NewsDefines() const;
    const std::vector<Ref<PatronDef>>& PatronDefines() const;
    const std::vector<Ref<PatronPerkDef>>& PatronPerkDefines() const;
    const std::vector<Ref<PatronPerkTierDef>>& PatronPerkTierDefines() const;
    const std::vector<Ref<PatronShopItemDef>>& PatronShopItemDefines() const;
    const std::vector<Ref<PremiumItemDef>>& PremiumItemDefines() const;
    const std::vector<Ref<ResetCurrencyDef>>& ResetCurrencyDefines() const;
    const std::vector<Ref<ResetTierDef>>& ResetTierDefines() const;
    const std::vector<Ref<ResetUpgradeDef>>& ResetUpgradeDefines() const;
    const std::vector<Ref<SeasonDef>>& SeasonDefines() const;
    const std::vector<Ref<SeasonRewardDef>>& SeasonRewardDefines() const;
    const std::vector<Ref<SeasonRewardTierDef>>& SeasonRewardTierDefines() const;
    const std::vector<Ref<ShopCategoryDef>>& ShopCategories() const;
    const std::vector<Ref<ShopDisplayDef>>& ShopDisplays() const;
    const std::vector<Ref<SocialLinkDef>>& SocialLinkDefines() const;
    const std::vector<Ref<StatDef>>& StatDefines() const;
    const std::vector<Ref<TikkorCoreDef>>& TikkorCoreDefines() const;
    const std::vector<Ref<TikkorPieceDef>>& TikkorPieceDefines() const;
    const std::vector<Ref<TrialsDifficultyDef>>& TrialsDifficultyDefines() const;
    const std::vector<Ref<TrialsRoleDef>>& TrialsRoleDefines() const;
    const std::vector<Ref<TutorialStateDef>>& TutorialStateDefines() const;
    // The copy holds the same Refs in its own order, so sorting it moves no definition and leaves
    // the table as other users expect it.
    const std::vector<Ref<UpgradeDef>>& UpgradeDefines() const; // sort a copy
    // A dictionary, so a loop gives pairs of key and definition, unlike the vectors above.
    const Dictionary<std::int32_t, Ref<AchievementDef>>& AchievementDefines() const;
    const Dictionary<Symbol, Ref<GameRuleDef>>& GameRuleDefinesByRuleName() const;
    GuideQuestDef* GetGuideQuestDefByID(std::int32_t) const;
    GuideQuestSetDef* GetGuideQuestSetDefByID(std::int32_t) const;
    // Every text in a description, depth first.
    static std::vector<std::string> GetAllDescriptionStrings(const Json&);

private:
    // Whoever adds a table does it where this struct is defined; this header then needs a change
    // just for the new lookup.
    struct Tables;

    // Starts false, so code that asks before the first read learns that nothing is there yet.
    bool allDataLoaded = false; // since the last read
    // In a const method the pointer is const but the tables behind it are not, so the compiler
    // won't object to a lookup that alters them.
    Ref<Tables> tables;
};

}
