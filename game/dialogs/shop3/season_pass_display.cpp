/*
 * Builds a picture of what a season's pass gives. Init clears the last season, then ShowRewards
 * walks the rewards once: buffs go into small fans, a core or a familiar takes the one place
 * beside the buffs card, and skins and chests are collected by hero for ShowHeroes, which needs
 * them complete. New fans and heroes get their places in Layout, so it has to follow Init. Hero
 * items and buff icons are lent, and Clear gives them back.
 */
#include "game/dialogs/shop3/season_pass_display.h"

#include "engine/foundation/safe_read.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_card_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/season_def.h"
#include "game/defs/progress/season_reward_def.h"
#include "game/dialogs/shop3/season_valdrun_display_item.h"
#include "game/dialogs/widgets/arc.h"
#include "game/game_text.h"
#include "game/widgets/chest_card.h"
#include "game/widgets/ui_constants.h"

#include <numbers>

namespace game
{

namespace
{

// Four fans fill two rows of two; at six icons the step in LayoutBuffFans is down to 20 degrees.
constexpr std::size_t mostBuffFans = 4, mostInFan = 6, singlesInFan = 3;
constexpr float titleWidth = 380, noteWidth = 426, besideMiddle = 110, fanRadius = 100, buffIcon = 92; // unscaled

OstvarsGameController* Controller()
{
    return Game::Instance().ActiveValdrunsInstance()->Controller();
}

// 0 without effects; callers look the ID up and have to cope with a null definition.
std::int32_t FirstID(const SeasonRewardDef& reward, Symbol key)
{
    return reward.Effects.empty() ? 0 : SafeRead::Int(reward.Effects.front(), key);
}

// Hidden from the start, because ShowCore and ShowFamiliar read visibility to see whether the
// other has taken the place.
template <class T>
Ref<T> AddHidden(engine::Drawable& to)
{
    const auto node = New<T>();
    node->SetVisible(false);
    to.addChild(node);
    return node;
}

}

SeasonPassDisplay::SeasonPassDisplay() : banner(New<engine::Drawable>()), buffsCardDef(New<ChestCardDef>())
{
    floor = AddHidden<engine::Drawable>(*this);
    floor->LoadFromGraphicName("Shop2BubbleBack");
    addChild(banner);
    // Whether bannerTitle exists is decided once, here; Init and Layout test it to choose the
    // blank banner and to place the labels.
    if (GameSettings::Instance().Language() != GameLanguage::English) {
        bannerTitle = engine::AddLabel(*this, game::Text("season_pass"_sym, "Season Pass"), "Zhavarr26",
            {.width = titleWidth, .align = "center", .outlined = true});
        bannerNote = engine::AddLabel(*this,
            game::Text("season_pass_shop_note"_sym,
                "Items displayed are unlocked through the completion of Season challenges"),
            "Zhavarr14", {.width = noteWidth, .align = "center", .color = Color::Black});
    }
    heroFan = New<Arc>();
    addChild(heroFan);
    buffsCard = New<ChestCard>();
    addChild(buffsCard);
    coreCard = AddHidden<ChestCard>(*this);
    stand = AddHidden<engine::Drawable>(*this);
    familiar = AddHidden<engine::Drawable>(*this);
    familiar->UseRealTime = true;
    // A definition made here instead of looked up: its texts stay, and Init adds the season's
    // picture.
    buffsCardDef->CardName = game::Text("season_buffs_card_name"_sym, "Season Buffs");
    buffsCardDef->CardDescription
        = game::Text("season_buffs_card_desc"_sym, "Powerful buffs which last the entire Season!");
    buffsCardDef->CardRarity = Rarity::Epic;
}

void SeasonPassDisplay::Init(std::int32_t seasonID)
{
    // Comes before the lookup, so that an unknown season shows no rewards of the last one.
    Clear();
    const SeasonDef* const season = OstvarsGameDataSet::Instance().GetSeasonDefByID(seasonID);
    if (!season)
        return;
    banner->LoadFromGraphicID(bannerTitle ? season->BlankBannerGraphicID : season->BannerGraphicID);
    ShowRewards(*season);
    buffsCardDef->CardGraphic = season->BuffBoxGraphicID;
    buffsCard->Init(Controller(), *buffsCardDef, true);
    buffsCard->StartFloat(1);
}

// --- Its rewards

void SeasonPassDisplay::ShowRewards(const SeasonDef& season)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // Hero ID to picture; the first skin and the first chest found for a hero stay.
    GraphicByHero skins, chests;
    Set<std::int32_t> shownBuffs;
    std::vector<std::int32_t> singles; // single buffs share a fan
    const auto flushSingles = [&] {
        AddBuffFan(singles);
        singles.clear();
    };
    const auto showBuffs = [&](const SeasonRewardDef& reward) {
        const auto isNew = [&](const Json& effect) {
            return effect.Has("buff_id"_sym) && !shownBuffs.Contains(SafeRead::Int(effect, "buff_id"_sym));
        };
        // A reward is passed over when it adds no new buff; one new buff is enough to show its
        // repeated ones as well.
        if (buffFans.size() == mostBuffFans || std::ranges::none_of(reward.Effects, isNew))
            return;
        // The last fan goes to the singles that wait: with three fans and one waiting buff, that
        // buff gets the fourth and this reward isn't shown.
        if (buffFans.size() + 1 == mostBuffFans && !singles.empty())
            return flushSingles();
        std::vector<std::int32_t> graphics;
        for (const Json& effect : reward.Effects) {
            const BuffDef* const buff = definitions.GetBuffDefByID(SafeRead::Int(effect, "buff_id"_sym));
            if (!buff || graphics.size() == mostInFan) // there is no room for more
                continue;
            shownBuffs.Add(buff->ID);
            // Several effects appear once each. A sole effect appears as often as its count: 3
            // gives three icons, 10 is cut to six, and a negative count gives none instead of a
            // huge size.
            const std::int32_t count = reward.HasMultipleRewardEffects() ? 1 : SafeRead::Int(effect, "count"_sym, 1);
            graphics.insert(graphics.end(), std::size_t(std::clamp(count, 0, std::int32_t(mostInFan))), buff->Graphic);
        }
        // A lone icon joins the singles, three of which make a fan; two or more get their own fan
        // at once, and an empty list ends in AddBuffFan's first test.
        if (graphics.size() != 1 || reward.HasMultipleRewardEffects())
            return AddBuffFan(graphics);
        singles.push_back(graphics.front());
        if (singles.size() == singlesInFan)
            flushSingles();
    };
    for (const SeasonRewardDef* const reward : definitions.GetSeasonRewardsBySeasonID(season.ID)) {
        // What the season gives without the pass isn't shown.
        if (!reward->RequiresPass)
            continue;
        if (reward->Type == SeasonRewardType::Chests) {
            const ChestTypeDef* const chest = definitions.GetChestTypeDefByID(FirstID(*reward, "chest_type_id"_sym));
            if (chest && chest->IsHeroChest() && !chests.Contains(chest->Heroes.front()))
                chests[chest->Heroes.front()] = chest->StoreGraphicID;
        } else if (reward->Type == SeasonRewardType::ValdrunSkin) {
            const HeroSkinDef* const skin = definitions.GetHeroSkinDefByID(FirstID(*reward, "skin_id"_sym));
            if (skin && !skins.Contains(skin->HeroID))
                skins[skin->HeroID] = skin->LargeGraphicID();
        } else if (reward->Type == SeasonRewardType::TikkorCore) {
            ShowCore(*reward);
        } else if (reward->Type == SeasonRewardType::Familiar) {
            ShowFamiliar(*reward);
        } else if (reward->Type == SeasonRewardType::Buff) {
            showBuffs(*reward);
        }
    }
    ShowHeroes(season, skins, chests);
}

void SeasonPassDisplay::ShowCore(const SeasonRewardDef& reward)
{
    TikkorCoreDef* const core
        = OstvarsGameDataSet::Instance().GetTikkorCoreDefByID(FirstID(reward, "tikkor_core_id"_sym));
    ChestCardDef* const card = core ? core->GetChestCardDef() : nullptr;
    // Whichever of core and familiar comes first in the rewards keeps the place; a later core can
    // only replace an earlier core.
    if (!card || familiar->Visible())
        return;
    coreCard->Init(Controller(), *card, true);
    coreCard->StartFloat(1);
    coreCard->SetVisible(true);
}

void SeasonPassDisplay::ShowFamiliar(const SeasonRewardDef& reward)
{
    const FamiliarDef* const def
        = OstvarsGameDataSet::Instance().GetFamiliarDefByID(FirstID(reward, "familiar_id"_sym));
    if (!def || coreCard->Visible())
        return;
    stand->LoadFromGraphicID(UIConstants::FamiliarPedestalGraphicID);
    familiar->LoadFromGraphicID(def->XLGraphicID());
    familiar->gotoAndPlay(0);
    for (const Ref<engine::Drawable>& part : {floor, stand, familiar})
        part->SetVisible(true);
}

void SeasonPassDisplay::AddBuffFan(std::span<const std::int32_t> graphics)
{
    if (graphics.empty())
        return;
    std::vector<Ref<engine::Drawable>> icons;
    for (const std::int32_t id : graphics.first(std::min(graphics.size(), mostInFan))) {
        icons.push_back(GetPoolDrawable());
        icons.back()->LoadFromGraphicID(id);
    }
    buffFans.push_back(New<Arc>());
    addChild(buffFans.back());
    buffFans.back()->Init(icons);
    // After Init, since this takes the refs out of icons; buffIcons holds them for Clear.
    std::ranges::move(icons, std::back_inserter(buffIcons));
}

void SeasonPassDisplay::ShowHeroes(const SeasonDef& season, const GraphicByHero& skins, const GraphicByHero& chests)
{
    std::vector<std::int32_t> ids = season.KeyValdrunIDs;
    // Stable, so heroes with equal ShopDisplayOrder keep the season's order.
    std::ranges::stable_sort(
        ids, {}, [&](std::int32_t id) { return season.GetValdrunLayoutData(id).ShopDisplayOrder; });
    for (const std::int32_t id : ids)
        heroes.Add().Init(id, skins.Get(id), chests.Get(id));
    const std::vector<Ref<engine::Drawable>> nodes(heroes.All().begin(), heroes.All().end());
    heroFan->Init(nodes);
}

void SeasonPassDisplay::Clear()
{
    // The fan lets go of its nodes before they are returned to their lender; the buff fans and
    // icons below follow the same order.
    heroFan->Clear();
    heroes.Return();
    for (const Ref<Arc>& fan : std::exchange(buffFans, {})) {
        fan->Clear();
        fan->RemoveFromParent();
    }
    for (const Ref<engine::Drawable>& icon : std::exchange(buffIcons, {})) {
        icon->RemoveFromParent();
        ReturnPoolDrawable(icon);
    }
    // Hiding these also frees the place that ShowCore and ShowFamiliar compete for.
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{coreCard, floor, stand, familiar})
        part->SetVisible(false);
    familiar->stop();
    coreCard->EndFloat();
    buffsCard->EndFloat();
}

// --- Layout

void SeasonPassDisplay::Layout(float width, float scale)
{
    // At width 1000 and scale 1 the buffs card lies at 390 and the core card at 610.
    const float middle = width / 2, side = besideMiddle * scale, cardY = 336 * scale;
    banner->SetScale(1.22f * scale);
    banner->SetPosition({middle, 95 * scale});
    if (bannerTitle) {
        bannerTitle->SetScale(scale);
        bannerNote->SetScale(scale);
        // Measured after scaling. Title and note form a block centred on 77: at scale 1, heights
        // of 30 and 20 put them at 52 and 82.
        const float title = bannerTitle->TextHeight(), note = bannerNote->TextHeight();
        bannerTitle->SetPosition({middle - titleWidth * scale / 2, 77 * scale - (title + note) / 2});
        bannerNote->SetPosition({middle - noteWidth * scale / 2, bannerTitle->Y() + title});
    }
    for (const auto& [card, x] : {std::pair(coreCard, middle + side), std::pair(buffsCard, middle - side)}) {
        card->SetCardScale(scale);
        card->Layout();
        card->SetPosition({x, cardY});
    }
    stand->SetScale(0.5f * scale);
    stand->SetPosition({middle + side, 460 * scale});
    floor->SetScaleX(2 * scale);
    floor->SetScaleY(0.5f * scale);
    floor->SetPosition(stand->Position());
    familiar->SetScale(2 * scale);
    familiar->SetPosition({stand->X(), stand->Y() - 100 * scale});
    const float half = float(buffsCard->CardWidth()) / 2;
    // Uses the card's width, so the card must be laid out by now. Each column's middle lies
    // halfway between a card's outer edge and the display's: at width 1000 and scale 1, with cards
    // 120 wide, 165 and 835.
    LayoutBuffFans((middle - side - half) / 2, (middle + side + half + width) / 2, scale);
    for (const Ref<SeasonValdrunDisplayItem>& hero : heroes.All())
        hero->Layout(scale);
    heroFan->Layout(1000 * scale, 10, false, false);
    heroFan->SetPosition({middle, 750 * scale});
}

// Each lies in the middle of its column, beside the cards, and is as wide as the column at most.
void SeasonPassDisplay::LayoutBuffFans(float left, float right, float scale)
{
    // left is the middle of a column that starts at 0, so twice left is its width: 165 gives 330,
    // less a margin of 8.
    const float rowHeight = 575 * scale / 3, columnWidth = 2 * left - 8 * scale;
    for (std::size_t i = 0; i < buffFans.size(); ++i) {
        Arc& fan = *buffFans[i];
        const auto count = float(fan.GraphicsCount());
        // More icons stand closer: three get 38 degrees between neighbours and reach 38 to each
        // side, six get 20 and reach 50.
        const float step = 56 - 6 * count, halfAngle = step * (count - 1) / 2 * std::numbers::pi_v<float> / 180;
        // Half the fan's width in radii; the cap at 90 degrees keeps a wider angle from giving a
        // smaller sine.
        const float reach = std::sin(std::min(halfAngle, std::numbers::pi_v<float> / 2));
        // Three icons take 2 * 100 * 0.616 + 92, about 215; at scale 1 a column of 150 thus
        // shrinks the fan to about 0.7.
        const float fanScale = std::min(scale, columnWidth / (2 * fanRadius * reach + buffIcon));
        fan.Layout(fanRadius, step, false, false);
        fan.SetScale(fanScale);
        // Fans 0 and 1 share the first row, 2 and 3 the second; even ones go left.
        const Vector2 middle{i % 2 == 0 ? left : right, 40 * scale + rowHeight * float(i / 2 + 1)};
        fan.SetPosition(middle - Vector2{buffIcon, buffIcon} * (fanScale / 2));
    }
}

}
