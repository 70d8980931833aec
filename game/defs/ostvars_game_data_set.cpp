/*
 * Holds the game's definitions, read from the server's JSON answers, and hands them out by id, by
 * name or grouped by hero, season or tier. ReadData fills the tables in a fixed order, and an
 * answer may bring just some of them: lists derived from a table are rebuilt when that table
 * comes. MakeGameDataLoadedCallbacks then lets definitions finish themselves and puts the tutorial
 * states in order. Upgrades go another way, as their effects are made when a getter first hands
 * them out. Spans from the grouped getters point into shared lists, so they last only until those
 * lists are rebuilt.
 */
#include "game/defs/ostvars_game_data_set.h"

#include "base/memory.h"
#include "base/text.h"
#include "engine/core/sound_player.h"
#include "engine/data/def_table.h"
#include "engine/display/graphic_factory.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/defs/affiliation_def.h"
#include "game/defs/area_set_def.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/background_def.h"
#include "game/defs/battle/distraction_def.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/campaigns/cinematic_def.h"
#include "game/defs/campaigns/location_def.h"
#include "game/defs/campaigns/map_def.h"
#include "game/defs/campaigns/trials_difficulty_def.h"
#include "game/defs/campaigns/trials_role_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/features/change_log_def.h"
#include "game/defs/features/corrupted_gem_shop_item_def.h"
#include "game/defs/features/guide_quest_def.h"
#include "game/defs/features/guide_quest_set_def.h"
#include "game/defs/features/music_album_def.h"
#include "game/defs/features/music_track_def.h"
#include "game/defs/features/news_def.h"
#include "game/defs/features/quest_def.h"
#include "game/defs/features/shop_category_def.h"
#include "game/defs/features/shop_display_def.h"
#include "game/defs/features/social_link_def.h"
#include "game/defs/features/sound_def.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/defs/features/twitch_benefit_def.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/game_texts.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/click_skin_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/items/familiar_skin_def.h"
#include "game/defs/items/legendary_effect_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/pigment_effect_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/language_def.h"
#include "game/defs/progress/achievement_def.h"
#include "game/defs/progress/challenge_set_def.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/patron_perk_def.h"
#include "game/defs/progress/patron_perk_tier_def.h"
#include "game/defs/progress/patron_shop_item_def.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/defs/progress/reset_tier_def.h"
#include "game/defs/progress/reset_upgrade_def.h"
#include "game/defs/progress/season_buff_def.h"
#include "game/defs/progress/season_def.h"
#include "game/defs/progress/season_reward_def.h"
#include "game/defs/progress/season_reward_tier_def.h"
#include "game/defs/stat_def.h"
#include "game/effects/actions/effect_action_parser.h"
#include "game/tutorial/tutorial_state_def.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/external_achievement_def.h"

namespace game
{

using engine::DefTable;

namespace
{

// Definitions grouped by an id, such as that of their hero. The pointers own nothing: the Refs in
// the tables keep the definitions alive, so a list must be rebuilt when its table changes.
template <class Def>
using Lists = Dictionary<std::int32_t, std::vector<Def*>>;

// Groups a table by the member that is passed in: &LootDef::HeroID gives one list for each hero
// that has loot. Within a list the table's order is kept, and callers that need another order sort
// afterwards.
template <class Def>
void SortInto(Lists<Def>& lists, const std::vector<Ref<Def>>& table, std::int32_t Def::* by)
{
    // Without this a second read would enter the same definitions twice.
    lists.Clear();
    for (const Ref<Def>& definition : table)
        lists[definition->*by].push_back(definition);
}

template <class Def>
std::span<Def* const> ListOf(const Lists<Def>& lists, std::int32_t id)
{
    // Find adds no entry for an unknown id, so asking leaves the lists as they are and gives an
    // empty span.
    const auto* list = lists.Find(id);
    return list ? std::span<Def* const>(*list) : std::span<Def* const>();
}

// Goes through the table from the front, so the first of several equal names wins. A name that is
// not there gives null.
template <class Def>
Def* FindByName(const std::vector<Ref<Def>>& table, std::string_view name)
{
    const auto found = std::ranges::find(table, name, &Def::Name);
    return found == table.end() ? nullptr : found->Get();
}

// The server may cut a large table into pieces called name_0, name_1 and so on. A whole one may follow them.
template <class Code>
bool ForEachPiece(const Json& answer, Symbol table, const Code& code)
{
    bool found = false;
    // Runs the code on one table if the answer has it. The result ends the loop over the numbers
    // below.
    const auto use = [&](std::string_view name) {
        // The pointer is not checked here: ReadData has by then turned away any answer that is not
        // a dictionary.
        const Json::Dictionary& tables = *answer.AsDictionary();
        const Json* piece = tables.Find(name);
        if (piece)
            code(*piece);
        // Gathered over all calls, because the last try of the loop fails even when pieces came
        // before it.
        found |= piece != nullptr;
        return piece != nullptr;
    };
    // Stops at the first gap: if the answer has name_0, name_1 and name_3, the last one is not
    // read.
    for (std::int32_t number = 0; use(base::Concat(table, "_", number));)
        ++number;
    use(table.Text());
    return found;
}

// Effects that are made of texts get ids of their own, above those of the table. Many definitions make some while they
// are read.
void ReserveEffectIDs(const Json& answer)
{
    constexpr std::int32_t step = 1000;
    // Stays 0 when the answer brings no effects, which makes 1000 the lowest start.
    std::int32_t greatest = 0;
    ForEachPiece(answer, "effect_defines"_sym, [&](const Json& piece) {
        for (const Json& record : piece.Items())
            greatest = std::max(greatest, record.Read("id"_sym, 0));
    });
    // Goes to the next full thousand above the greatest id: 2345 gives 3000, and 3000 gives 4000.
    // The outer max keeps a later answer with smaller ids from moving the counter back onto ids
    // that were already given out.
    EffectDef::NextAvailableTmpID = std::max(EffectDef::NextAvailableTmpID, (greatest / step + 1) * step);
}

// Does for definitions kept in dictionaries what the method of the same name in Tables does for
// those in a DefTable.
template <class Key, class Def>
void TellAllDataLoaded(const Dictionary<Key, Ref<Def>>& definitions, Symbol table)
{
    for (const auto& [key, definition] : definitions)
        engine::ForRecord(table, definition->ID, [&] { definition->AllDataLoaded(); });
}

// Walks the value depth first and appends each text it meets, through arrays and dictionaries of
// any depth. The keys of dictionaries are not collected, and equal texts are all kept.
void CollectTexts(const Json& value, std::vector<std::string>& into)
{
    if (const auto text = value.AsText())
        into.emplace_back(*text);
    for (const Json& item : value.Items())
        CollectTexts(item, into);
    if (const Json::Dictionary* fields = value.AsDictionary())
        for (const auto& [key, field] : *fields)
            CollectTexts(field, into);
}

}

// The data behind all getters: one DefTable for each type in the tuple, and beside them the
// dictionaries and lists that need another key or order. Const getters of the data set can still
// change it, as when they mark a hero in heroesWithEffects.
struct OstvarsGameDataSet::Tables : base::Object {
    template <class Def>
    const std::vector<Ref<Def>>& All() const
    {
        return std::get<DefTable<Def>>(byType).All();
    }
    template <class Def>
    Def* Find(std::int32_t id) const
    {
        return std::get<DefTable<Def>>(byType).Find(id);
    }
    template <class Def>
    void Add(Ref<Def> definition)
    {
        std::get<DefTable<Def>>(byType).Add(std::move(definition));
    }
    // Tells whether the answer had the table, so that callers rebuild what hangs on it only then.
    // The idKey is for tables whose id field has another name, such as sound_id.
    template <class Def>
    bool Read(const Json& answer, Symbol name, Symbol idKey = "id"_sym)
    {
        if (!answer.Has(name))
            return false;
        std::get<DefTable<Def>>(byType).Read(name, idKey, answer[name]);
        return true;
    }
    // All pieces go into the same DefTable under the name of the uncut table. The result is true
    // if at least one piece was there.
    template <class Def>
    bool ReadPieces(const Json& answer, Symbol name)
    {
        return ForEachPiece(
            answer, name, [&](const Json& piece) { std::get<DefTable<Def>>(byType).Read(name, "id"_sym, piece); });
    }
    template <class Key, class Def>
    static void ReadByKey(Dictionary<Key, Ref<Def>>& definitions, const Json& answer, Symbol name, Symbol keyName,
        Symbol idKey = "id"_sym);
    // The fold calls the tables one after another in the order of the type arguments, so the order
    // written at the call is the order in which definitions are finished.
    template <class... Defs>
    void TellAllDataLoaded() const
    {
        (std::get<DefTable<Defs>>(byType).TellAllDataLoaded(), ...);
    }

    void ReadGraphics(const Json& answer);
    void ReadSounds(const Json& answer); // and music
    void ReadUpgrades(const Json& answer, bool newEffects);
    void ReadSeasons(const Json& answer);
    // Rebuilds all lists by season, whichever of the three tables has changed.
    void SortSeasons();

    // Tables are picked by type, and std::get compiles only if that type stands here exactly once.
    // A new definition type has to be added before Read, Find or All can be used with it.
    // Achievements, effect keys and rules are not here because they have dictionaries of their
    // own.
    std::tuple<DefTable<AffiliationDef>, DefTable<PremiumItemDef>, DefTable<AreaDef>, DefTable<BuffDef>,
        DefTable<CampaignDef>, DefTable<ChangeLogDef>, DefTable<NewsDef>, DefTable<ChestTypeDef>, DefTable<EffectDef>,
        DefTable<HeroDef>, DefTable<ExternalAchievementDef>, DefTable<LootDef>, DefTable<MonsterDef>,
        DefTable<SoundDef>, DefTable<MusicTrackDef>, DefTable<StatDef>, DefTable<MusicAlbumDef>, DefTable<UpgradeDef>,
        DefTable<LanguageDef>, DefTable<AttackDef>, DefTable<QuestDef>, DefTable<BackgroundDef>, DefTable<LocationDef>,
        DefTable<MapDef>, DefTable<ResetCurrencyDef>, DefTable<AreaSetDef>, DefTable<CinematicDef>,
        DefTable<ResetTierDef>, DefTable<ResetUpgradeDef>, DefTable<DistractionDef>, DefTable<TutorialStateDef>,
        DefTable<FamiliarDef>, DefTable<HeroSkinDef>, DefTable<FamiliarSkinDef>, DefTable<TwitchBenefitDef>,
        DefTable<ClickSkinDef>, DefTable<ChallengeSetDef>, DefTable<HeroFeatDef>, DefTable<PatronDef>,
        DefTable<PatronPerkDef>, DefTable<PatronPerkTierDef>, DefTable<PatronShopItemDef>, DefTable<TikkorPieceDef>,
        DefTable<TikkorCoreDef>, DefTable<AdventureDef>, DefTable<SocialLinkDef>, DefTable<TrialsRoleDef>,
        DefTable<TrialsDifficultyDef>, DefTable<LegendaryEffectDef>, DefTable<ShopDisplayDef>,
        DefTable<ShopCategoryDef>, DefTable<CorruptedGemShopItemDef>, DefTable<PigmentEffectDef>, DefTable<SeasonDef>,
        DefTable<SeasonRewardTierDef>, DefTable<SeasonRewardDef>, DefTable<SeasonBuffDef>, DefTable<GuideQuestDef>,
        DefTable<GuideQuestSetDef>>
        byType;
    // Null until the first answer with text_defines; later answers are read into the same object.
    Ref<GameTexts> texts;
    Dictionary<std::int32_t, Ref<AchievementDef>> achievements;
    // By key, not by id. Besides the records of the server it holds those that
    // GetEffectKeyDefByKey made for keys it did not know.
    Dictionary<Symbol, Ref<EffectKeyDef>> effectKeys;
    Dictionary<Symbol, Ref<GameRuleDef>> rules;
    // Definitions of all sizes of each graphic set, entered when the set was first seen.
    std::vector<Ref<engine::GraphicDef>> graphics;
    // Ids of the default sizes in graphics; one id stands for its whole set.
    Set<std::int32_t> knownGraphics;
    std::vector<Ref<ChangeLogDef>> changeLog; // without what newer clients will bring
    std::vector<Ref<ShopCategoryDef>> shopCategories; // in the order of the shop
    // Points into the table of external achievements, so it is rebuilt whenever that table is
    // read.
    Dictionary<std::int32_t, ExternalAchievementDef*> achievementsByPS4ID;

    // Making the effects of all upgrades would take a good part of the start.
    void MakeEffects(UpgradeDef& upgrade) const
    {
        // The check lets several getters call this for the same upgrade without making its effects
        // twice.
        if (!upgrade.HasEffects())
            engine::ForRecord("upgrade_defines"_sym, upgrade.ID, [&] { upgrade.AllDataLoaded(); });
    }
    // Each list goes by required level, then by required upgrade.
    Lists<UpgradeDef> upgradesOfHeroes;
    Set<std::int32_t> heroesWithEffects; // heroes whose upgrades have effects already
    Lists<LootDef> lootOfHeroes;
    Lists<HeroSkinDef> skinsOfHeroes;
    // Each list goes by required season level, lowest first.
    Lists<SeasonBuffDef> buffsOfSeasons;
    // Each list goes by tier id.
    Lists<SeasonRewardTierDef> tiersOfSeasons;
    // Each list goes by CoolRank, greatest first.
    Lists<SeasonRewardDef> rewardsOfSeasons;
    // The inner key is the tier id. Within a tier the rewards keep the table's order, unlike those
    // in rewardsOfSeasons.
    Dictionary<std::int32_t, Lists<SeasonRewardDef>> rewardsOfTiers; // by season
};

// Records without the key are left out.
template <class Key, class Def>
void OstvarsGameDataSet::Tables::ReadByKey(
    Dictionary<Key, Ref<Def>>& definitions, const Json& answer, Symbol name, Symbol keyName, Symbol idKey)
{
    // The id is read only to name the record to ForRecord; the definition is stored under keyName,
    // which may be another field.
    for (const Json& record : answer[name].Items())
        engine::ForRecord(name, record.Read(idKey, 0), [&] {
            // Leaves the lambda only, so the loop goes on with the next record.
            if (!record.Has(keyName))
                return;
            Key key{};
            // Chosen at compile time, because a symbol and a number are read by different calls
            // and only one of the two fits the type of the key.
            if constexpr (std::is_same_v<Key, Symbol>)
                key = SafeRead::GetSymbol(record, keyName);
            else
                key = SafeRead::Int(record, keyName);
            // A known definition is read into again rather than replaced, so pointers and
            // references that others hold to it stay good and show the new data.
            const Ref<Def> known = definitions.Get(key);
            const Ref<Def> definition = known ? known : New<Def>();
            definition->ReadData(record);
            definitions.Add(key, definition);
        });
}

// Their definitions are made anew each time: the factory puts them in the place of the old ones.
void OstvarsGameDataSet::Tables::ReadGraphics(const Json& answer)
{
    ForEachPiece(answer, "graphic_defines"_sym, [&](const Json& piece) {
        for (const Json& record : piece.Items())
            engine::ForRecord("graphic_defines"_sym, record.Read("id"_sym, 0), [&] {
                const auto set = New<engine::GraphicDefNameSet>(record);
                // A set may have no default size; it is then neither given to the factory nor
                // listed.
                const engine::GraphicDef* usual = set->GetDefaultSize();
                // The factory gets only sets whose default size lies outside the Character folder
                // and has a version or an asset id above 0. The list below takes the others as
                // well.
                if (usual && usual->Folder.find("Character/") == std::string::npos
                    && (usual->Version > 0 || usual->AssetID > 0))
                    engine::GraphicFactory::Instance().AddGraphicName(*set);
                // Add is true only for an id that was not there yet. Reading the table a second
                // time thus does not list a set twice, and the list goes on holding the
                // definitions from the first time.
                if (usual && knownGraphics.Add(usual->ID)) // the factory, too, keeps what it had
                    graphics.insert(graphics.end(), set->Defs.begin(), set->Defs.end());
            });
    });
}

void OstvarsGameDataSet::Tables::ReadSounds(const Json& answer)
{
    // The sound player has its own table by id. It is rebuilt only when sounds came, and cleared
    // first so that it holds just what the table holds now.
    if (Read<SoundDef>(answer, "sound_defines"_sym, "sound_id"_sym)) {
        auto& sounds = engine::SoundPlayer::Instance().IDTable;
        sounds.Clear();
        for (const Ref<SoundDef>& sound : All<SoundDef>())
            sounds.Add(sound->ID(), sound);
    }
    // Comes after the sounds because each track is asked for its SoundDef here. Tracks without one
    // add no name.
    if (Read<MusicTrackDef>(answer, "music_track_defines"_sym)) {
        std::vector<std::string> names;
        for (const Ref<MusicTrackDef>& track : All<MusicTrackDef>())
            if (const SoundDef* sound = track->GetSoundDef())
                names.push_back(sound->Name());
        engine::SoundPlayer::Instance().SetStreamingSoundNames(names);
    }
}

// Sorts the upgrades by hero if any came, and drops effects that are out of date. None are made
// here: that waits for GetUpgradesByHeroId, GetUpgradeDefByID or UpgradeDefines.
void OstvarsGameDataSet::Tables::ReadUpgrades(const Json& answer, bool newEffects)
{
    if (ReadPieces<UpgradeDef>(answer, "upgrade_defines"_sym)) {
        SortInto(upgradesOfHeroes, All<UpgradeDef>(), &UpgradeDef::HeroID);
        for (auto& [hero, upgrades] : upgradesOfHeroes)
            std::ranges::stable_sort(upgrades, {}, [](const UpgradeDef* upgrade) {
                // The level decides first and the required upgrade breaks ties: (10, 7) comes
                // before (10, 9), and both come before (20, 0). Upgrades equal in both stay in the
                // table's order.
                return std::pair(upgrade->RequiredLevel, upgrade->RequiredUpgradeID);
            });
        // The lists may now hold upgrades without effects, so each hero has to be gone through
        // again when next asked for.
        heroesWithEffects.Clear();
    }
    // Needed even if no upgrades came: those already there may hold effects made from the earlier
    // effects or effect keys. The heroes must be unmarked along with it, or GetUpgradesByHeroId
    // would hand out upgrades whose effects were forgotten.
    if (newEffects) {
        heroesWithEffects.Clear();
        for (const Ref<UpgradeDef>& upgrade : All<UpgradeDef>())
            upgrade->ForgetEffects();
    }
}

void OstvarsGameDataSet::Tables::ReadSeasons(const Json& answer)
{
    // The result is not needed, as no list is built from the seasons themselves.
    Read<SeasonDef>(answer, "season_defines"_sym);
    // The three results are kept apart so that all three tables are read. Joined with || in a
    // single condition, the first one found would keep the others from being read.
    const bool tiers = Read<SeasonRewardTierDef>(answer, "season_reward_tier_defines"_sym);
    const bool rewards = Read<SeasonRewardDef>(answer, "season_reward_defines"_sym);
    const bool buffs = Read<SeasonBuffDef>(answer, "season_buff_defines"_sym);
    if (tiers || rewards || buffs)
        SortSeasons();
}

void OstvarsGameDataSet::Tables::SortSeasons()
{
    SortInto(tiersOfSeasons, All<SeasonRewardTierDef>(), &SeasonRewardTierDef::SeasonID);
    for (auto& [season, tiers] : tiersOfSeasons)
        std::ranges::stable_sort(tiers, {}, &SeasonRewardTierDef::TierID);

    SortInto(rewardsOfSeasons, All<SeasonRewardDef>(), &SeasonRewardDef::SeasonID);
    // SortInto clears only the lists it is given, so this one has to be emptied by hand.
    rewardsOfTiers.Clear();
    for (auto& [season, rewards] : rewardsOfSeasons) {
        // Has to run before the reversal below, so that the rewards of a tier stay in the table's
        // order.
        for (SeasonRewardDef* reward : rewards)
            rewardsOfTiers[season][reward->TierID].push_back(reward);
        // Rewards of equal rank are in reverse order.
        std::ranges::reverse(rewards);
        // Greatest rank first. Rewards A, B and C with ranks 1, 2 and 1 are turned round to C, B,
        // A and then sorted to B, C, A. The sort must be stable, or the reversal would be lost.
        std::ranges::stable_sort(rewards, std::greater(), &SeasonRewardDef::CoolRank);
    }

    SortInto(buffsOfSeasons, All<SeasonBuffDef>(), &SeasonBuffDef::SeasonID);
    for (auto& [season, buffs] : buffsOfSeasons) {
        // The same turn as for the rewards: of two buffs that need the same level, the later one
        // in the table comes first.
        std::ranges::reverse(buffs);
        std::ranges::stable_sort(buffs, {}, &SeasonBuffDef::RequiredSeasonLevel);
    }
}

// All getters go through tables, so it has to exist before the first answer is read.
OstvarsGameDataSet::OstvarsGameDataSet() : tables(New<Tables>()) { }

// Definitions may ask for those of the tables above theirs while they are read; all else waits for AllDataLoaded.
void OstvarsGameDataSet::ReadData(const Json& answer, bool makeLoadedCallbacks)
{
    // Anything but a dictionary is dropped whole: allDataLoaded keeps its value and no callbacks
    // are made, even if they were asked for.
    if (!answer.AsDictionary())
        return;
    if (answer.Has("current_time"_sym))
        UserData::Instance().SetServerReferenceTime(SafeRead::UInt(answer, "current_time"_sym));
    // Has a name so that it lasts until the function returns, which takes in the callbacks at the
    // end.
    const base::BulkMemory together;
    // From here to the callbacks the getters hand out upgrades without making their effects, since
    // the tables may be only partly read.
    allDataLoaded = false;
    // Must come before the first table, because definitions that make effects while being read
    // take their ids at once.
    ReserveEffectIDs(answer);
    Tables& all = *tables;

    all.Read<AffiliationDef>(answer, "affiliation_defines"_sym, "affiliation_id"_sym);
    if (answer.Has("text_defines"_sym)) {
        // The texts are made and installed once, before they are filled for the first time.
        if (!all.texts)
            engine::TextDefines::Install(all.texts = New<GameTexts>());
        all.texts->Read(answer["text_defines"_sym]);
        all.texts->TranslateEngine();
    }
    all.Read<PremiumItemDef>(answer, "premium_item_defines"_sym);
    all.ReadByKey(all.achievements, answer, "achievement_defines"_sym, "id"_sym);
    all.Read<AreaDef>(answer, "adventure_area_defines"_sym);
    all.Read<BuffDef>(answer, "buff_defines"_sym);
    all.Read<CampaignDef>(answer, "campaign_defines"_sym);
    all.Read<ChangeLogDef>(answer, "changelog_defines"_sym);
    all.Read<NewsDef>(answer, "news_defines"_sym, "news_id"_sym);
    all.Read<ChestTypeDef>(answer, "chest_type_defines"_sym);
    // The keys come before the effects, which may ask for them while they are read.
    all.ReadByKey(all.effectKeys, answer, "effect_key_defines"_sym, "key"_sym, "effect_key_id"_sym);
    // ReadPieces has to stay on the left: with the two sides swapped, an answer with new keys
    // would skip reading its effects. Either table alone is enough to put effects already made out
    // of date.
    const bool newEffects
        = all.ReadPieces<EffectDef>(answer, "effect_defines"_sym) || answer.Has("effect_key_defines"_sym);
    all.ReadGraphics(answer);
    all.Read<HeroDef>(answer, "hero_defines"_sym);
    if (all.Read<ExternalAchievementDef>(answer, "external_achievement_defines"_sym)) {
        all.achievementsByPS4ID.Clear();
        // If two achievements share a PS4 id, the later one in the table is kept.
        for (const Ref<ExternalAchievementDef>& achievement : all.All<ExternalAchievementDef>())
            all.achievementsByPS4ID[achievement->PS4ID] = achievement;
    }
    if (all.ReadPieces<LootDef>(answer, "loot_defines"_sym))
        SortInto(all.lootOfHeroes, all.All<LootDef>(), &LootDef::HeroID);
    all.Read<MonsterDef>(answer, "monster_defines"_sym);
    all.ReadSounds(answer);
    all.Read<StatDef>(answer, "stat_defines"_sym);
    all.Read<MusicAlbumDef>(answer, "music_album_defines"_sym);
    // Comes after the effects, as it has to know whether they changed.
    all.ReadUpgrades(answer, newEffects);
    all.Read<LanguageDef>(answer, "language_defines"_sym);
    all.Read<AttackDef>(answer, "attack_defines"_sym);
    all.Read<QuestDef>(answer, "quest_defines"_sym);
    all.Read<BackgroundDef>(answer, "background_defines"_sym);
    all.Read<LocationDef>(answer, "location_defines"_sym);
    all.Read<MapDef>(answer, "map_defines"_sym);
    all.Read<ResetCurrencyDef>(answer, "reset_currency_defines"_sym);
    all.Read<AreaSetDef>(answer, "area_set_defines"_sym);
    all.Read<CinematicDef>(answer, "cinematics_defines"_sym);
    all.Read<ResetTierDef>(answer, "reset_tier_defines"_sym);
    all.Read<ResetUpgradeDef>(answer, "reset_upgrade_defines"_sym);
    all.Read<DistractionDef>(answer, "distraction_defines"_sym, "distraction_id"_sym);
    all.Read<TutorialStateDef>(answer, "tutorial_state_defines"_sym);
    all.Read<FamiliarDef>(answer, "familiar_defines"_sym);
    // Rules are kept under their name; a record without rule_name is left out.
    all.ReadByKey(all.rules, answer, "game_rule_defines"_sym, "rule_name"_sym);
    if (all.Read<HeroSkinDef>(answer, "hero_skin_defines"_sym))
        SortInto(all.skinsOfHeroes, all.All<HeroSkinDef>(), &HeroSkinDef::HeroID);
    all.Read<FamiliarSkinDef>(answer, "familiar_skin_defines"_sym);
    all.Read<TwitchBenefitDef>(answer, "twitch_benefit_defines"_sym, "benefit_id"_sym);
    all.Read<ClickSkinDef>(answer, "click_skin_defines"_sym);
    all.Read<ChallengeSetDef>(answer, "challenge_set_defines"_sym);
    all.Read<HeroFeatDef>(answer, "hero_feat_defines"_sym);
    all.Read<PatronDef>(answer, "patron_defines"_sym);
    all.Read<PatronPerkDef>(answer, "patron_perk_defines"_sym);
    all.Read<PatronPerkTierDef>(answer, "patron_perk_tier_defines"_sym);
    all.Read<PatronShopItemDef>(answer, "patron_shop_item_defines"_sym);
    all.Read<TikkorPieceDef>(answer, "tikkor_tile_defines"_sym, "tile_id"_sym);
    all.Read<TikkorCoreDef>(answer, "tikkor_core_defines"_sym, "core_id"_sym);
    all.Read<AdventureDef>(answer, "adventure_defines"_sym);
    all.Read<SocialLinkDef>(answer, "social_link_defines"_sym, "social_link_id"_sym);
    all.Read<TrialsRoleDef>(answer, "trials_role_defines"_sym);
    all.Read<TrialsDifficultyDef>(answer, "trials_difficulty_defines"_sym);
    all.Read<LegendaryEffectDef>(answer, "legendary_effect_defines"_sym);
    all.Read<ShopDisplayDef>(answer, "shop_display_defines"_sym);
    if (all.Read<ShopCategoryDef>(answer, "shop_category_defines"_sym)) {
        // This is a copy of the Refs, so sorting it leaves the table itself in its own order.
        // Categories with equal Order stay as the table has them.
        all.shopCategories = all.All<ShopCategoryDef>();
        std::ranges::stable_sort(all.shopCategories, {}, &ShopCategoryDef::Order);
    }
    all.Read<CorruptedGemShopItemDef>(answer, "corrupted_gem_shop_item_defines"_sym);
    all.Read<PigmentEffectDef>(answer, "pigment_effect_defines"_sym);
    all.ReadSeasons(answer);
    all.Read<GuideQuestDef>(answer, "collection_quest_defines"_sym, "collection_quest_id"_sym);
    all.Read<GuideQuestSetDef>(answer, "collection_quest_set_defines"_sym, "collection_quest_id"_sym);

    // A caller that reads several answers can pass false and call MakeGameDataLoadedCallbacks
    // after the last one. Until then upgrades come without new effects and the change log is not
    // renewed.
    if (makeLoadedCallbacks)
        MakeGameDataLoadedCallbacks();
}

void OstvarsGameDataSet::MakeGameDataLoadedCallbacks()
{
    // Set before the callbacks, so that a definition asking for upgrades from its AllDataLoaded
    // already gets them with their effects.
    allDataLoaded = true;
    Tables& all = *tables;
    // Filtered as a copy: GetChangelogDefineByID still finds the entries that are taken out here.
    all.changeLog = all.All<ChangeLogDef>();
    std::erase_if(
        all.changeLog, [version = GameSettings::Instance().MobileClientVersion](const Ref<ChangeLogDef>& entry) {
            // An entry for exactly this version stays: a client at 500 keeps 500 and loses 501.
            return entry->RequiredVersion > version;
        });

    all.TellAllDataLoaded<HeroSkinDef, FamiliarSkinDef>(); // they complete their cards, which packs copy
    TellAllDataLoaded(all.achievements, "achievement_defines"_sym);
    all.TellAllDataLoaded<AreaDef, BuffDef, CampaignDef, ChangeLogDef, ChestTypeDef>();
    TellAllDataLoaded(all.effectKeys, "effect_key_defines"_sym);
    // UpgradeDef is not among these types; MakeEffects calls its AllDataLoaded when an upgrade is
    // first asked for.
    all.TellAllDataLoaded<HeroDef, LootDef, MonsterDef, SoundDef, MusicTrackDef, MusicAlbumDef, StatDef, EffectDef,
        PremiumItemDef, AdventureDef, ResetTierDef, ResetUpgradeDef, DistractionDef, TutorialStateDef>();
    TellAllDataLoaded(all.rules, "game_rule_defines"_sym);
    all.TellAllDataLoaded<LocationDef, MapDef, AffiliationDef, ShopDisplayDef, ShopCategoryDef, CorruptedGemShopItemDef,
        SeasonDef, SeasonRewardTierDef, SeasonRewardDef, SeasonBuffDef, PigmentEffectDef>();

    // A copy again, so that the numbering does not change the order of TutorialStateDefines.
    auto states = all.All<TutorialStateDef>();
    std::ranges::stable_sort(states, {}, &TutorialStateDef::Order);
    std::int32_t index = 0;
    // The index starts at 1 and has no gaps, whatever the orders are: 10, 20 and 20 become 1, 2
    // and 3.
    for (const Ref<TutorialStateDef>& state : states)
        state->Index = ++index;
    // Stands last so that whatever reacts to it finds the definitions finished and the tutorial
    // states numbered.
    OnDefsUpdated();
}

AchievementDef* OstvarsGameDataSet::GetAchievementDefByID(std::int32_t id) const
{
    // An unknown id gives an empty Ref, and so null.
    return tables->achievements.Get(id);
}

ExternalAchievementDef* OstvarsGameDataSet::GetExternalAchievementByPS4ID(std::int32_t id) const
{
    return tables->achievementsByPS4ID.Get(id);
}

GameRuleDef* OstvarsGameDataSet::GetGameRuleDefByRuleName(Symbol name) const
{
    return tables->rules.Get(name);
}

ShopCategoryDef* OstvarsGameDataSet::GetShopCategoryByName(std::string_view name) const
{
    // Searches the sorted list, not the table, so of several categories with the same name the one
    // with the lowest Order is found.
    return FindByName(tables->shopCategories, name);
}

SocialLinkDef* OstvarsGameDataSet::GetSocialLinkDefByName(std::string_view name) const
{
    return FindByName(tables->All<SocialLinkDef>(), name);
}

TutorialStateDef* OstvarsGameDataSet::GetTutorialStateDefByName(std::string_view name) const
{
    return FindByName(tables->All<TutorialStateDef>(), name);
}

// Gives a definition for any key and so returns a reference. One made here stays in the
// dictionary, and a record that comes later for the same key is read into it by ReadByKey, so the
// reference remains good.
EffectKeyDef& OstvarsGameDataSet::GetEffectKeyDefByKey(Symbol key)
{
    // The brackets enter an empty Ref for a new key, which is filled below.
    Ref<EffectKeyDef>& definition = tables->effectKeys[key];
    if (!definition) {
        definition = New<EffectKeyDef>();
        definition->Key = key;
        // There is no record to tell this, so the parser is asked whether the key is one of its
        // actions.
        definition->IsInstantAction = EffectActionParser::IsAction(key);
    }
    return *definition;
}

std::span<UpgradeDef* const> OstvarsGameDataSet::GetUpgradesByHeroId(std::int32_t heroID) const
{
    const auto upgrades = ListOf(tables->upgradesOfHeroes, heroID);
    // The order of the two tests matters: before all data is loaded no hero may be marked, or
    // their effects would not be made later. Add marks the hero and tells whether that was new, so
    // the upgrades are gone through once for each hero. The mark is set before the effects are
    // made, so a request for the same hero from within returns at once.
    if (allDataLoaded && tables->heroesWithEffects.Add(heroID))
        for (UpgradeDef* const upgrade : upgrades)
            tables->MakeEffects(*upgrade);
    return upgrades;
}

// Makes the effects of this one upgrade and does not mark its hero; GetUpgradesByHeroId later
// passes over those that have them.
UpgradeDef* OstvarsGameDataSet::GetUpgradeDefByID(std::int32_t id) const
{
    UpgradeDef* const upgrade = tables->Find<UpgradeDef>(id);
    if (allDataLoaded && upgrade)
        tables->MakeEffects(*upgrade);
    return upgrade;
}

// The first call after loading makes all effects still lacking, which is the cost that MakeEffects
// otherwise spreads out. Later calls still check each upgrade, so keep the reference rather than
// call this in a loop.
const std::vector<Ref<UpgradeDef>>& OstvarsGameDataSet::UpgradeDefines() const
{
    if (allDataLoaded)
        for (const Ref<UpgradeDef>& upgrade : tables->All<UpgradeDef>())
            tables->MakeEffects(*upgrade);
    return tables->All<UpgradeDef>();
}

std::span<LootDef* const> OstvarsGameDataSet::GetLootDefsByHeroID(std::int32_t heroID) const
{
    return ListOf(tables->lootOfHeroes, heroID);
}

std::span<HeroSkinDef* const> OstvarsGameDataSet::GetHeroSkinDefsByHeroID(std::int32_t heroID) const
{
    return ListOf(tables->skinsOfHeroes, heroID);
}

std::span<SeasonBuffDef* const> OstvarsGameDataSet::GetSeasonBuffs(std::int32_t seasonID) const
{
    return ListOf(tables->buffsOfSeasons, seasonID);
}

std::span<SeasonRewardTierDef* const> OstvarsGameDataSet::GetSeasonRewardTiersBySeasonID(std::int32_t seasonID) const
{
    return ListOf(tables->tiersOfSeasons, seasonID);
}

SeasonRewardTierDef* OstvarsGameDataSet::GetSeasonRewardTierDefBySeasonIDAndTierID(
    std::int32_t seasonID, std::int32_t tierID) const
{
    const auto tiers = GetSeasonRewardTiersBySeasonID(seasonID);
    // Looks only within the season's own list; an unknown season gives an empty list and so null.
    const auto found = std::ranges::find(tiers, tierID, &SeasonRewardTierDef::TierID);
    return found == tiers.end() ? nullptr : *found;
}

std::span<SeasonRewardDef* const> OstvarsGameDataSet::GetSeasonRewardsBySeasonID(std::int32_t seasonID) const
{
    return ListOf(tables->rewardsOfSeasons, seasonID);
}

std::span<SeasonRewardDef* const> OstvarsGameDataSet::GetSeasonRewardDefsBySeasonIDAndTierID(
    std::int32_t seasonID, std::int32_t tierID) const
{
    // Two steps, season and then tier. Neither adds an entry, and a miss in either gives an empty
    // span.
    const auto* tiers = tables->rewardsOfTiers.Find(seasonID);
    return tiers ? ListOf(*tiers, tierID) : std::span<SeasonRewardDef* const>();
}

// Puts in a tier that did not come through ReadData. All season lists are rebuilt, so spans taken
// from them before the call must not be used after it.
void OstvarsGameDataSet::AddSeasonRewardTier(Ref<SeasonRewardTierDef> tier)
{
    tables->Add(std::move(tier));
    tables->SortSeasons();
}

// Spans taken earlier end here too, those of tiers and buffs included, because SortSeasons
// rebuilds everything.
void OstvarsGameDataSet::AddSeasonReward(Ref<SeasonRewardDef> reward)
{
    tables->Add(std::move(reward));
    tables->SortSeasons();
}

const std::vector<Ref<engine::GraphicDef>>& OstvarsGameDataSet::GraphicDefs() const
{
    return tables->graphics;
}

// Empty until MakeGameDataLoadedCallbacks has run for the first time, even if the entries have
// been read.
const std::vector<Ref<ChangeLogDef>>& OstvarsGameDataSet::ChangeLogDefines() const
{
    return tables->changeLog;
}

const std::vector<Ref<ShopCategoryDef>>& OstvarsGameDataSet::ShopCategories() const
{
    return tables->shopCategories;
}

const Dictionary<std::int32_t, Ref<AchievementDef>>& OstvarsGameDataSet::AchievementDefines() const
{
    return tables->achievements;
}

const Dictionary<Symbol, Ref<GameRuleDef>>& OstvarsGameDataSet::GameRuleDefinesByRuleName() const
{
    return tables->rules;
}

// The texts come in the order in which CollectTexts meets them; a description that is a plain text
// gives a list of one.
std::vector<std::string> OstvarsGameDataSet::GetAllDescriptionStrings(const Json& description)
{
    std::vector<std::string> texts;
    CollectTexts(description, texts);
    return texts;
}

// Getters that are the same for all tables
#define LOOKUP(Def, Name)                                                                                              \
    Def* OstvarsGameDataSet::Name(std::int32_t id) const                                                               \
    {                                                                                                                  \
        return tables->Find<Def>(id);                                                                                  \
    }
// Hands out the table itself in its own order, without a copy. Upgrades, the change log and the
// shop categories have getters written out above, as they need effects, a filter or a sorted list.
#define TABLE(Def, Name)                                                                                               \
    const std::vector<Ref<Def>>& OstvarsGameDataSet::Name() const                                                      \
    {                                                                                                                  \
        return tables->All<Def>();                                                                                     \
    }

// A type named here has to be in the tuple of Tables. UpgradeDef must stay out of these lines,
// since a plain lookup would hand out upgrades whose effects were not made.
LOOKUP(AdventureDef, GetAdventureDefByID)
LOOKUP(AffiliationDef, GetAffiliationDefByID)
LOOKUP(AreaSetDef, GetAreaSetDefByID)
LOOKUP(AttackDef, GetAttackDefByID)
LOOKUP(BackgroundDef, GetBackgroundDefByID)
LOOKUP(BuffDef, GetBuffDefByID)
LOOKUP(CampaignDef, GetCampaignDefByID)
LOOKUP(ChallengeSetDef, GetChallengeSetDefByID)
LOOKUP(ChestTypeDef, GetChestTypeDefByID)
LOOKUP(CinematicDef, GetCinematicDefByID)
LOOKUP(ClickSkinDef, GetClickSkinDefByID)
LOOKUP(DistractionDef, GetDistractionDefByID)
LOOKUP(EffectDef, GetEffectDefByID)
LOOKUP(FamiliarDef, GetFamiliarDefByID)
LOOKUP(FamiliarSkinDef, GetFamiliarSkinDefByID)
LOOKUP(HeroDef, GetHeroDefByID)
LOOKUP(HeroFeatDef, GetHeroFeatDefByID)
LOOKUP(HeroSkinDef, GetHeroSkinDefByID)
LOOKUP(LanguageDef, GetLanguageDefByID)
LOOKUP(LegendaryEffectDef, GetLegendaryEffectDefByID)
LOOKUP(LocationDef, GetLocationDefByID)
LOOKUP(LootDef, GetLootDefByID)
LOOKUP(MapDef, GetMapDefByID)
LOOKUP(MonsterDef, GetMonsterDefByID)
LOOKUP(MusicTrackDef, GetMusicTrackDefByID)
LOOKUP(PatronDef, GetPatronDefByID)
LOOKUP(PatronPerkDef, GetPatronPerkDefByID)
LOOKUP(PatronPerkTierDef, GetPatronPerkTierDefByID)
LOOKUP(PatronShopItemDef, GetPatronShopItemDefByID)
LOOKUP(PremiumItemDef, GetPremiumItemDefByID)
LOOKUP(QuestDef, GetQuestDefByID)
LOOKUP(ResetCurrencyDef, GetResetCurrencyDefByID)
LOOKUP(ResetTierDef, GetResetTierDefByID)
LOOKUP(ResetUpgradeDef, GetResetUpgradeDefByID)
LOOKUP(SeasonDef, GetSeasonDefByID)
LOOKUP(SeasonBuffDef, GetSeasonBuffDefByID)
LOOKUP(SeasonRewardDef, GetSeasonRewardDefByID)
LOOKUP(SeasonRewardTierDef, GetSeasonRewardTierDefByID)
LOOKUP(SocialLinkDef, GetSocialLinkDefByID)
LOOKUP(SoundDef, GetSoundDefByID)
LOOKUP(TikkorCoreDef, GetTikkorCoreDefByID)
LOOKUP(TikkorPieceDef, GetTikkorPieceDefByID)
LOOKUP(TrialsDifficultyDef, GetTrialsDifficultyDefByID)
LOOKUP(TrialsRoleDef, GetTrialsRoleDefByID)
LOOKUP(TutorialStateDef, GetTutorialStateDefByID)
LOOKUP(ChangeLogDef, GetChangelogDefineByID)
LOOKUP(CorruptedGemShopItemDef, GetCorruptedGemShopItemByID)
LOOKUP(ExternalAchievementDef, GetExternalAchievementByID)
LOOKUP(MusicAlbumDef, GetMusicAlbumDefById)
LOOKUP(PigmentEffectDef, GetPigmentEffectByID)
LOOKUP(TwitchBenefitDef, GetTwitchBenefitByID)
LOOKUP(GuideQuestDef, GetGuideQuestDefByID)
LOOKUP(GuideQuestSetDef, GetGuideQuestSetDefByID)

TABLE(AdventureDef, AdventureDefines)
TABLE(AffiliationDef, AffiliationDefs)
TABLE(AreaDef, AreaDefines)
TABLE(AttackDef, AttackDefines)
TABLE(BackgroundDef, BackgroundDefines)
TABLE(BuffDef, BuffDefines)
TABLE(CampaignDef, CampaignDefines)
TABLE(ChestTypeDef, ChestTypeDefines)
TABLE(CinematicDef, CinematicDefines)
TABLE(ExternalAchievementDef, ExternalAchievementDefines)
TABLE(FamiliarDef, FamiliarDefines)
TABLE(GuideQuestDef, GuideQuestDefines)
TABLE(HeroDef, HeroDefines)
TABLE(HeroFeatDef, HeroFeatDefines)
TABLE(HeroSkinDef, HeroSkinDefines)
TABLE(LanguageDef, LanguageDefines)
TABLE(LocationDef, LocationDefines)
TABLE(LootDef, LootDefines)
TABLE(MapDef, MapDefines)
TABLE(MonsterDef, MonsterDefines)
TABLE(MusicTrackDef, MusicTrackDefines)
TABLE(NewsDef, NewsDefines)
TABLE(PatronDef, PatronDefines)
TABLE(PatronPerkDef, PatronPerkDefines)
TABLE(PatronPerkTierDef, PatronPerkTierDefines)
TABLE(PatronShopItemDef, PatronShopItemDefines)
TABLE(PremiumItemDef, PremiumItemDefines)
TABLE(ResetCurrencyDef, ResetCurrencyDefines)
TABLE(ResetTierDef, ResetTierDefines)
TABLE(ResetUpgradeDef, ResetUpgradeDefines)
TABLE(SeasonDef, SeasonDefines)
TABLE(SeasonRewardDef, SeasonRewardDefines)
TABLE(SeasonRewardTierDef, SeasonRewardTierDefines)
TABLE(ShopDisplayDef, ShopDisplays)
TABLE(SocialLinkDef, SocialLinkDefines)
TABLE(StatDef, StatDefines)
TABLE(TikkorCoreDef, TikkorCoreDefines)
TABLE(TikkorPieceDef, TikkorPieceDefines)
TABLE(TrialsDifficultyDef, TrialsDifficultyDefines)
TABLE(TrialsRoleDef, TrialsRoleDefines)
TABLE(TutorialStateDef, TutorialStateDefines)

}
