/*
 * Shows a season reward as a picture, in the style of a tile or of a card. Init clears the last
 * reward and picks by type a Show method, which makes its parts at first use, fills them and adds
 * them as children. Layout then places the parts that are children at that moment, so it has to
 * follow each Init. Clear gives borrowed graphics back and takes the children off but keeps the
 * parts for the next reward.
 */
#include "game/dialogs/seasons/season_reward_graphic.h"

#include "base/text.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/graphic_stack_display.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_card_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/click_skin_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/defs/progress/season_buff_def.h"
#include "game/defs/progress/season_def.h"
#include "game/defs/progress/season_reward_def.h"
#include "game/dialogs/seasons/season_colors.h"
#include "game/dialogs/widgets/arc.h"
#include "game/hud/topbar/season_buff_item.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_seasons_handler.h"
#include "game/user/features/user_legendary_handler.h"
#include "game/user/features/user_loot_handler.h"
#include "game/visuals/effects/particle_system.h"
#include "game/widgets/chest_card.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

// Above largestPile a tile writes the number of chests instead of piling them up. mostInFan limits
// each kind of buff, not the whole fan: two kinds can bring 100 graphics.
constexpr std::int32_t equipmentSlots = 6, largestPile = 7, mostInFan = 50, arrowsOnTile = 4, arrowsOnCard = 7;
constexpr float equipmentScale = 0.4f, equipmentShare = 0.42f; // of the height
constexpr float figureUpScale = 3, iconUpScale = 2, buffGap = 8;

const OstvarsGameDataSet& Definitions()
{
    return OstvarsGameDataSet::Instance();
}

OstvarsGameController* Controller()
{
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    return party ? party->Controller() : nullptr;
}

std::string Times(std::int32_t count)
{
    return base::Concat("x", engine::Utils::FormatBigNumber(count, true, 6, 4, 3));
}

// Always as many, whatever the player's choice for effects.
Ref<ParticleSystem> MakeArrows(SeasonRewardGraphic::Style style)
{
    const bool isCard = style == SeasonRewardGraphic::Style::Card;
    const float seconds = isCard ? 6.2f : 2.4f;
    const auto arrows = New<ParticleSystem>();
    arrows->UseRealTime = true;
    arrows->SetParticleGraphic("CompleteAdventureArrow");
    arrows->InitialRotation = 90; // upwards
    arrows->OverrideParticleChanceOfSpawning = 1;
    // Rate times lifetime is the number in flight. A tile gets 4 / 2.4 = 1.67 arrows a second,
    // each living 2.4 seconds, so about 4 are seen at once; a card gets 7 / 6.2 = 1.13 for about
    // 7.
    arrows->SpawnRate = float(isCard ? arrowsOnCard : arrowsOnTile) / seconds;
    arrows->SetTimeToLive(seconds);
    // Negative y is up. Layout works out from this and the lifetime where the arrows start, so it
    // follows a change made here.
    arrows->InitialVelocity = {0, isCard ? -13.f : -9.5f};
    arrows->VelocityJitter = {0, isCard ? 14.f : 11.f};
    arrows->SetBaseScale(0.3f);
    arrows->ScaleJitter = 0.2f;
    // Alpha goes from 0 to 0.7 and back to 0 over an arrow's life, so that none pops up or
    // vanishes at once.
    for (const float alpha : {0.f, 0.7f, 0.f})
        arrows->AlphaLerp.Add(alpha);
    arrows->ParticleLayer().SetTint(Color::FromHex(0xA6E05E));
    return arrows;
}

}

SeasonRewardGraphic::SeasonRewardGraphic(Style style) : style(style)
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
}

void SeasonRewardGraphic::Clear()
{
    // Old arrows have to go, because Layout spreads new ones over the area just when it finds no
    // active ones.
    if (arrows) {
        arrows->Deactivate();
        arrows->RemoveAllParticles();
    }
    if (card)
        card->Clear();
    if (stack)
        stack->Clear();
    if (arc)
        arc->Clear();
    // The arc was built from these same graphics, so it is cleared before they return to the pool.
    // The exchange empties the list as well, so nothing here holds on to a graphic that someone
    // else may take next.
    for (const Ref<engine::Drawable>& graphic : std::exchange(arcGraphics, {}))
        ReturnPoolDrawable(graphic);
    for (const Ref<SeasonBuffItem>& buff : std::exchange(buffs, {}))
        SeasonBuffItem::GiveBack(buff);
    if (picture)
        picture->Clear();
    // The amount and the equipment keep their contents and are merely taken off. Layout asks
    // contains for each, so a part left from an earlier reward takes no room.
    RemoveAllChildren();
}

void SeasonRewardGraphic::Init(const SeasonRewardDef& reward)
{
    Clear();
    // A card that the reward brings along wins over its type. Without one, the card style goes
    // through the switch as a tile does.
    if (ChestCardDef* const shown = style == Style::Card ? reward.GetChestCardDef() : nullptr)
        return ShowCard(*shown);
    // An empty Json stands in when there are no effects, since front() needs at least one.
    const Json effect = reward.Effects.empty() ? Json() : reward.Effects.front();
    const auto number = [&effect](Symbol key) { return SafeRead::Int(effect, key); };
    switch (reward.Type) {
    case SeasonRewardType::SeasonBuff:
        return ShowSeasonBuffs(reward);
    case SeasonRewardType::Chests:
        return ShowChests(number("chest_type_id"_sym), number("count"_sym), reward.Position.width == 1);
    case SeasonRewardType::Buff:
        return ShowBuffs(reward);
    case SeasonRewardType::ItemLevels:
        return ShowItemLevels(number("hero_id"_sym), number("count"_sym));
    case SeasonRewardType::ValdrunSkin:
        if (const HeroSkinDef* const skin = Definitions().GetHeroSkinDefByID(number("skin_id"_sym))) {
            const HeroDef* const hero = Definitions().GetHeroDefByID(skin->HeroID);
            // A skin whose hero has no definition is still shown, with sequence 0.
            const std::int32_t sequence = !hero ? 0
                : style == Style::Card          ? hero->AnimationFrames.Walk()
                                                : hero->AnimationFrames.Idle();
            ShowFigure(skin->LargeGraphicID(), sequence);
        }
        return;
    case SeasonRewardType::Feat:
        if (const HeroFeatDef* const feat = Definitions().GetHeroFeatDefByID(number("feat_id"_sym)))
            ShowHeroWithCard(feat->HeroID, feat->GetChestCardDef());
        return;
    case SeasonRewardType::LegendaryCurrency:
        return ShowIcon(UserLegendaryHandler::PointsGraphicID, Times(number("count"_sym)));
    case SeasonRewardType::TikkorCore:
    case SeasonRewardType::TikkorCoreExp:
        if (const TikkorCoreDef* const core = Definitions().GetTikkorCoreDefByID(number("tikkor_core_id"_sym))) {
            // Added before the icon, so that the arrows rise behind it.
            if (reward.Type == SeasonRewardType::TikkorCoreExp)
                ShowArrows();
            ShowIcon(core->GraphicID,
                reward.Type == SeasonRewardType::TikkorCore
                    ? ""
                    : base::Concat("+", engine::Utils::FormatBigNumber(number("amount"_sym), true, 7, 4, 3), " XP"));
        }
        return;
    case SeasonRewardType::SeasonFavor:
        // The currency comes from the reward's season, the effect gives just the percentage. With
        // the usual rounding mode 2.5 becomes 2 and 3.5 becomes 4.
        if (const ResetCurrencyDef* const favor
            = UserData::Instance().SeasonsHandler().GetSeasonResetCurrencyDef(reward.SeasonID))
            ShowIcon(favor->GraphicID,
                base::Concat("+", std::nearbyint(SafeRead::Double(effect, "percent"_sym)), "%")); // halves to even
        return;
    case SeasonRewardType::SeasonCurrency:
        if (const SeasonDef* const season = Definitions().GetSeasonDefByID(reward.SeasonID))
            ShowIcon(season->LargeCurrencyGraphicID, Times(number("amount"_sym)));
        return;
    case SeasonRewardType::TimeGatePieces:
        return ShowIcon(UIConstants::TimeGatePieceGraphicID, Times(number("count"_sym)));
    case SeasonRewardType::Familiar:
        if (const FamiliarDef* const familiar = Definitions().GetFamiliarDefByID(number("familiar_id"_sym)))
            ShowFigure(familiar->XLGraphicID());
        return;
    case SeasonRewardType::Loot:
        if (const LootDef* const loot = Definitions().GetLootDefByID(number("loot_id"_sym)))
            ShowHeroWithCard(loot->HeroID, reward.GetChestCardDef());
        return;
    case SeasonRewardType::Gems:
        return ShowIcon(UIConstants::GemPileGraphicID, Times(number("amount"_sym)));
    case SeasonRewardType::ClickSkin:
        if (const ClickSkinDef* const skin = Definitions().GetClickSkinDefByID(number("click_skin_id"_sym)))
            ShowFigure(skin->GraphicID);
        return;
    // Written out instead of a default, so that a compiler that checks enum switches can warn
    // about a new type without a picture.
    case SeasonRewardType::Unknown:
        return;
    }
}

// --- Parts

void SeasonRewardGraphic::ShowIcon(std::int32_t graphicID, std::string_view written)
{
    // The handler is added together with the picture, once. Adding it in each call would restart a
    // figure several times for one graphic.
    if (!picture) {
        picture = engine::AddIcon(*this, "", {});
        picture->Contents().OnGraphicReady.Add(Bind<&SeasonRewardGraphic::MoveFigure>(this));
    }
    // Set before the graphic changes, so that one which is ready at once isn't played with the
    // flag of the last reward. ShowFigure turns it on afterwards.
    isFigure = false;
    addChild(picture);
    picture->SetGraphicByID(graphicID);
    // Without a text the label is not added, and since Clear has taken it off, an old amount
    // doesn't come back.
    if (written.empty())
        return;
    if (!amount)
        amount = engine::AddLabel(*this, "", "Zhavarr18", {.align = "center", .outlined = true});
    addChild(amount);
    engine::ChangeText(*amount, written);
}

void SeasonRewardGraphic::ShowFigure(std::int32_t graphicID, std::int32_t sequence)
{
    ShowIcon(graphicID);
    isFigure = true;
    picture->Contents().UseRealTime = true;
    picture->Contents().SetSequence(sequence);
    // Needed for a graphic that was ready before isFigure was set. One that loads later gets there
    // through OnGraphicReady.
    MoveFigure();
}

// Icons stand still once they have loaded.
void SeasonRewardGraphic::MoveFigure()
{
    if (isFigure)
        picture->Contents().gotoAndPlay(0);
}

void SeasonRewardGraphic::ShowCard(ChestCardDef& shown)
{
    // The same card serves here and in ShowHeroWithCard. Init's last argument turns it face up
    // here and face down there.
    if (!card)
        card = New<ChestCard>();
    addChild(card);
    card->Init(Controller(), shown, true);
    if (shown.CardHeroID > 0)
        card->ShowEquippedHero();
    card->StartFloat(1);
}

// The card lies face down.
void SeasonRewardGraphic::ShowHeroWithCard(std::int32_t heroID, ChestCardDef* shown)
{
    const HeroDef* const hero = Definitions().GetHeroDefByID(heroID);
    // Without the hero the card isn't shown either. Without a card the hero stays, and Layout
    // gives it the whole width.
    if (!hero)
        return;
    ShowFigure(hero->GraphicLarge(), hero->AnimationFrames.Idle());
    if (!shown)
        return;
    if (!card)
        card = New<ChestCard>();
    addChild(card);
    card->Init(Controller(), *shown, false);
    card->StartFloat(1);
}

void SeasonRewardGraphic::ShowChests(std::int32_t chestTypeID, std::int32_t count, bool isNarrow)
{
    const ChestTypeDef* const chest = Definitions().GetChestTypeDefByID(chestTypeID);
    if (!chest)
        return;
    // A tile shows 8 chests as one icon with the count, and up to 7 as a pile if the reward isn't
    // narrow. The card style piles them up whatever the count.
    if (style == Style::Tile && (count > largestPile || isNarrow))
        return ShowIcon(chest->StoreGraphicID, Times(count));
    if (!stack)
        stack = New<engine::GraphicStackDisplay>();
    addChild(stack);
    stack->Init(chest->StoreGraphicID, count);
}

// Buffs of several kinds stand in a fan.
void SeasonRewardGraphic::ShowBuffs(const SeasonRewardDef& reward)
{
    std::vector<std::pair<const BuffDef*, std::int32_t>> held;
    for (const Json& effect : reward.Effects)
        held.emplace_back(
            Definitions().GetBuffDefByID(SafeRead::Int(effect, "buff_id"_sym)), SafeRead::Int(effect, "count"_sym, 1));
    // One buff without a definition drops the whole picture, so that it doesn't show half a
    // reward. The code below can then use the pointers unchecked.
    if (held.empty() || std::ranges::count(held, nullptr, &std::pair<const BuffDef*, std::int32_t>::first) > 0)
        return;
    // A single kind is no fan, however many there are: three of it are one icon with the count.
    if (held.size() == 1)
        return ShowIcon(held.front().first->Graphic, held.front().second > 1 ? Times(held.front().second) : "");
    // Counts of 2 and 3 put five graphics into the fan, those of a kind side by side. Each one
    // from the pool has to go into arcGraphics, because Clear returns what it finds there.
    for (const auto& [buff, count] : held)
        for (std::int32_t i = 0; i < std::min(count, mostInFan); ++i) {
            arcGraphics.push_back(GetPoolDrawable());
            arcGraphics.back()->LoadFromGraphicID(buff->Graphic);
        }
    if (!arc)
        arc = New<Arc>();
    addChild(arc);
    arc->Init(arcGraphics);
}

void SeasonRewardGraphic::ShowSeasonBuffs(const SeasonRewardDef& reward)
{
    const SeasonDef* const season = Definitions().GetSeasonDefByID(reward.SeasonID);
    const auto count = std::int32_t(reward.UnlockSeasonBuffIDs.size());
    // The card style writes no number, since it lists the buffs themselves below the box.
    if (season)
        ShowIcon(season->BuffBoxGraphicID, style == Style::Tile && count > 1 ? Times(count) : "");
    // Ids without a definition are passed over. The items are on loan like the graphics of the
    // fan, and buffs is how Clear finds them again.
    if (style == Style::Card)
        for (const std::int32_t id : reward.UnlockSeasonBuffIDs)
            if (SeasonBuffDef* const buff = Definitions().GetSeasonBuffDefByID(id)) {
                buffs.push_back(SeasonBuffItem::Take());
                buffs.back()->Init(*buff, "Verdana13", SeasonColors::Night);
                addChild(buffs.back());
            }
}

void SeasonRewardGraphic::ShowArrows()
{
    if (!arrows)
        arrows = MakeArrows(style);
    addChild(arrows);
    // The particles lie in a layer of their own, which is a second child. Clear takes off both, so
    // both are added each time.
    addChild(&arrows->ParticleLayer());
    arrows->Activate(nullptr);
}

void SeasonRewardGraphic::ShowItemLevels(std::int32_t heroID, std::int32_t count)
{
    const HeroDef* const hero = Definitions().GetHeroDefByID(heroID);
    if (!hero)
        return;
    // The order of the calls is the order of drawing: arrows at the back, then the equipment, then
    // the hero.
    ShowArrows();
    if (style == Style::Card)
        ShowEquipment(heroID);
    ShowFigure(hero->GraphicLarge(), hero->AnimationFrames.Idle());
    if (style == Style::Card)
        return;
    // ShowFigure hands no text to ShowIcon, so the label is added here. In the card style the
    // equipment stands in its place.
    if (!amount)
        amount = engine::AddLabel(*this, "", "Zhavarr18", {.align = "center", .outlined = true});
    addChild(amount);
    engine::ChangeText(*amount, base::Concat("iLvls\n+", count));
}

// A card for each slot, face down where the hero wears nothing.
void SeasonRewardGraphic::ShowEquipment(std::int32_t heroID)
{
    std::array<LootDef*, equipmentSlots> worn{};
    // Slots count from 1, the array from 0: slot 3 goes to worn[2]. Other slot numbers are
    // skipped, as they would write outside the array. If two items share a slot, the later one
    // stays.
    for (LootDef* const loot : UserData::Instance().LootHandler().GetLootByHeroID(heroID))
        if (loot->SlotID >= 1 && loot->SlotID <= equipmentSlots)
            worn[std::size_t(loot->SlotID - 1)] = loot;
    if (!equipment)
        equipment = New<Arc>();
    // Clear doesn't empty this arc, so that is done here before it is filled again.
    equipment->Clear();
    // Cards of an earlier call stay in the list and are used again. The first time it fills with
    // nulls, for which the loop makes cards.
    equipmentCards.resize(equipmentSlots);
    for (std::size_t i = 0; i < equipmentSlots; ++i) {
        if (!equipmentCards[i])
            equipmentCards[i] = New<ChestCard>();
        // Init takes a reference, so an empty slot needs a definition too and gets a blank one.
        // Whether something is worn decides which side is up.
        const Ref<ChestCardDef> shown = worn[i] ? Ref(worn[i]->GetChestCardDef()) : New<ChestCardDef>();
        equipmentCards[i]->SetCardScale(equipmentScale);
        equipmentCards[i]->Init(Controller(), *shown, worn[i] != nullptr, {}, false, true);
        equipmentCards[i]->Layout();
    }
    equipment->Init(std::vector<Ref<engine::Drawable>>(equipmentCards.begin(), equipmentCards.end()));
    addChild(equipment);
}

// --- Layout

void SeasonRewardGraphic::Layout(float width, float height)
{
    // Kept for PlaceStack, which may run long after this call.
    size = {width, height};
    const bool hasEquipment = equipment && contains(equipment);
    // The equipment takes the upper 42 percent: of a height of 310 it gets floor(130.2) = 130, and
    // the hero stands in the 180 below.
    const float top = hasEquipment ? std::floor(height * equipmentShare) : 0;
    if (hasEquipment) {
        equipment->Layout(220, 6, false, true);
        // Shrinks below a width of 400 but never grows: 300 gives 0.75, 600 gives 1.
        equipment->SetScale(std::min(1.f, width / 400));
        equipment->SetPosition({width / 2, top / 2});
    }
    const bool hasPicture = picture && contains(picture), hasCard = card && contains(card);
    if (hasPicture) {
        // Buffs take their room from the bottom. With a height of 300 and two buffs 40 high, the
        // picture keeps 300 - 2 * 48 = 204. The buffs then begin at 212 and 260, and the last one
        // ends at 300.
        float room = height - top;
        for (const Ref<SeasonBuffItem>& buff : buffs) { // tell below what they do
            buff->Layout(std::int32_t(width));
            room -= buff->Height() + buffGap;
        }
        float y = top + room + buffGap;
        for (const Ref<SeasonBuffItem>& buff : buffs) {
            buff->SetPosition({0, y});
            y += buff->Height() + buffGap;
        }
        // A figure shares the width with its label or card. An icon keeps all of it, because its
        // amount is written over the lower part.
        const bool isBeside = isFigure && ((amount && contains(amount)) || hasCard);
        // Tall buffs can push room below 0, so the height is held at 1 or more.
        picture->SetSize(isBeside ? width / 2 : width, std::max(room, 1.f), isFigure ? figureUpScale : iconUpScale);
        // With a card the hero moves to the right half and the card takes the left. With a label
        // the hero stays on the left.
        picture->SetPosition({hasCard ? width / 2 : 0, top});
    }
    if (amount && contains(amount)) {
        amount->SetTextAreaWidth(width);
        // The text is centred in an area as wide as the whole, so x shifts its middle. Beside a
        // figure and with a width of 200, the area starts at 50 and its middle is 150, that of the
        // right half. On an icon, a text 60 wide gets x = min(56, 70) = 56 and spans 126 to 186.
        // One 120 wide gets min(56, 40) = 40 and ends just at 200.
        amount->SetPosition(isFigure ? Vector2{width / 4, std::floor((height - amount->TextHeight()) / 2)}
                                     : Vector2{std::floor(std::min(width * 0.28f, (width - amount->TextWidth()) / 2)),
                                           height - amount->TextHeight()});
    }
    if (arrows && contains(arrows)) {
        const bool isCard = style == Style::Card;
        const Vector2 room = isCard ? Vector2{200, 150} : isFigure ? Vector2{75, 70} : Vector2{110, 60};
        const Vector2 middle{isCard || !isFigure ? width / 2 : width / 4, height / 2}; // of what they rise behind
        // At a base scale of 0.3 this is 10.5 to the left and 13.5 down, which brings the arrow's
        // middle, not its corner, to the chosen point.
        const Vector2 toCorner = Vector2{-35, 45} * arrows->BaseScaleX; // an arrow begins at its lower left
        // Half the way an arrow rises in its life: 9.5 * 2.4 / 2 = 11.4 on a tile and 13 * 6.2 / 2
        // = 40.3 on a card. Starting that much lower puts the middle of the flight at the middle
        // of the area.
        const float halfRise = -arrows->InitialVelocity.y * arrows->Lifetime / 2;
        const Vector2 start = middle - room / 2 + toCorner + Vector2{0, halfRise};
        arrows->SpawnShape = ParticleSystem::GetBoxSpawnShape({start.x, start.y, room.x, room.y});
        // Gives the first arrows ages of 0, 0.6, 1.2 seconds and so on for a tile, as if they had
        // been rising for a while. Otherwise the area would start empty and take a whole lifetime
        // to fill. A later Layout leaves those in flight alone.
        if (arrows->NumActiveParticles() == 0) // some are on their way already
            for (float age = 0; age < arrows->Lifetime; age += 1 / arrows->SpawnRate)
                arrows->SpawnNewParticle(age);
    }
    if (arc && contains(arc)) {
        const auto count = float(arcGraphics.size());
        const float arcScale = style == Style::Card ? 1 : 0.6f;
        // In the card style the graphics stand in a full ring, 12 of them 30 degrees apart; the
        // max keeps the division from meeting a 0. On a tile the step shrinks as the number grows,
        // so the fan opens about as far: 3 at 34 degrees and 5 at 17 both span 68, and 7 at 12
        // span 72.
        if (style == Style::Card)
            arc->Layout(80, 360 / std::max(count, 1.f), false, false);
        else if (count > 7)
            arc->Layout(220, 7, false, false);
        else if (count > 5)
            arc->Layout(180, 12, false, false);
        else
            arc->Layout(count > 3 ? 140 : 70, count > 3 ? 17 : 34, false, false);
        arc->SetScale(arcScale);
        constexpr float halfGraphic = 32; // their corners stand on the arc
        // Half a graphic goes off to the left, 19.2 at the tile's scale of 0.6, to centre it in
        // spite of its corner. For a ring the radius of 80 comes off the height too, so that its
        // centre and not its top is in the middle.
        arc->SetPosition({width / 2 - halfGraphic * arcScale,
            height / 2 - (style == Style::Card ? 80 + halfGraphic : halfGraphic) * arcScale});
    }
    if (hasCard) {
        const float room = hasPicture ? width / 2 : width; // beside the hero
        // The tighter side decides: beside a hero in an area of 400 by 300, room is 200, and
        // min(1, 200 / 220) gives about 0.91.
        card->SetCardScale(std::min(height / 300, room / 220));
        card->Layout();
        card->SetPosition({room / 2, height / 2});
    }
    // The pile can't be measured before its graphics have loaded, so placing it waits for them.
    if (stack && contains(stack))
        stack->DoWhenAllGraphicsReady(Bind<&SeasonRewardGraphic::PlaceStack>(this));
}

void SeasonRewardGraphic::PlaceStack()
{
    // Comes first, because the totals used below are those of the pile as laid out.
    stack->Layout(100);
    // The check keeps an empty pile from dividing by 0. A pile of 50 by 40 in an area of 200 by
    // 100 could grow by 4 and by 2.5, but iconUpScale stops it at 2.
    if (stack->TotalWidth > 0 && stack->TotalHeight > 0)
        stack->SetScale(std::min({size.x / stack->TotalWidth, size.y / stack->TotalHeight, iconUpScale}));
    stack->SetPosition(size / 2);
}

}
