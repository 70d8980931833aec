/*
 * Builds the data for each kind of drop and hands it to Activate, which lends a drop for it and
 * starts it. The adding methods begin with MakeData, directly or through GoldData, GemData or
 * EventData, then set size, animation, text and fly target, fill the payload, and activate last.
 * Split shares an amount among several drops without losing any of it. A sack carries the finished
 * data of its contents in its payload until it is opened. Special drops take their target and
 * effect from definitions, and the effect is applied only when the payload's callback runs.
 */
#include "base/log.h"
#include "base/number.h"
#include "base/text.h"
#include "engine/core/util/looks_random.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/game_text.h"
#include "game/rules/game_rules.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/corrupted_gem_info.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_token_info.h"
#include "game/user/party/user_instance_buff_handler.h"
#include "game/visuals/drops/drop_targets.h"
#include "game/visuals/drops/goober.h"
#include "game/visuals/drops/goober_data.h"
#include "game/visuals/drops/goober_manager.h"
#include "game/visuals/drops/goober_payload.h"
#include "game/visuals/effects/battle_text.h"

// How each kind of drop looks, how it comes out, and what it gives.
namespace game
{

namespace
{

constexpr std::int32_t GemGraphic = 557;
constexpr std::int32_t TimeGateGraphic = 3378;
constexpr std::int32_t SmallDrop = 24;
constexpr std::int32_t BuffDrop = 30;
constexpr std::int32_t LargeDrop = 64;
constexpr std::int32_t ChestDrop = 96;
constexpr std::int32_t MostFromSack = 15; // drops of one amount
constexpr std::int32_t SackRange = 55;
constexpr std::int32_t SackHeight = 80;

// Cuts the fraction toward zero, so 12.9 becomes 12 and -3.7 becomes -3.
Vector2 Whole(Vector2 place)
{
    return {std::trunc(place.x), std::trunc(place.y)};
}

// Replaces the default range of 5 by 5. Kinds that never come through here or MakeDrop still pop
// out, because a fresh GooberData has the first enumerator, PopOut, as its animation.
void MakePopOut(GooberData& data, std::int32_t xRange, std::int32_t height)
{
    data.Animation = AnimationType::PopOut;
    data.XRange = xRange;
    data.YRange = height;
}

// Sets the horizontal range only; YRange keeps the value it had, which is 5 in fresh data.
void MakeDrop(GooberData& data, std::int32_t range)
{
    data.Animation = AnimationType::Drop;
    data.XRange = range;
}

// Calls add(part, index) for each drop: equal whole parts, and what is left in the last one. An amount below 1 makes no
// drop.
template <class N, class Add>
void Split(N amount, std::int32_t drops, const Add& add)
{
    // Fewer drops when there isn't at least 1 for each: 3 among 5 makes three drops of 1, and 2.5
    // among 5 makes two, of 1 and 1.5.
    if (amount < N(drops))
        drops = static_cast<std::int32_t>(static_cast<double>(amount));
    // Reached for an amount below 1, a negative one, or a count of zero or less. Then add is never
    // called and the amount goes to nobody.
    if (drops <= 0)
        return;
    // Rounding down keeps the sum of the equal parts within the amount. 10 among 4 has a share of
    // 2, so the parts are 2, 2, 2 and 4; with 10.5 the last is 4.5.
    const N share = N::Floor(amount / N(drops));
    N left = amount;
    for (std::int32_t i = 0; i < drops; ++i) {
        // The last drop takes whatever is left, so that the parts add up to the amount, fraction
        // included.
        const N part = i + 1 < drops ? share : left;
        left -= part;
        if (part > N(0))
            add(part, i);
    }
}

// Russian puts the name before the amount, the other languages after it. The placeholder stays in
// the text, since each drop has its own amount.
std::string GoldText()
{
    const std::string name = Text("goober_gold_name"_sym);
    if (GameSettings::Instance().Language() == GameLanguage::Russian)
        return name + ": +%AMOUNT%";
    return "+%AMOUNT% " + name;
}

}

// --- Data

Ref<GooberData> GooberManager::MakeData(
    std::int32_t graphicID, std::int32_t graphicIDLarge, std::int32_t size, Callback<Vector2()> flyTo) const
{
    // New data is picked up by hovering, pops out and flies to its target unless the caller
    // changes that. It also makes its own payload, so no two drops share one.
    const auto data = New<GooberData>();
    data->DropGraphicID = graphicID;
    data->PickupGraphicID = graphicIDLarge;
    // One size for both sides; -1 keeps the graphic's own width and height.
    data->InitWidth = data->InitHeight = size;
    data->GooberFlyLocation = std::move(flyTo);
    // Stamped when the data is made, not when the drop is picked up. The contents of a sack
    // therefore carry the count from the moment the sack appeared.
    data->Payload->InstanceStartCount = controller.GameInstance().InstanceStartCount;
    return data;
}

// Sets no text: a caller that wants one over the drop has to add it.
Ref<GooberData> GooberManager::GoldData(Quad amount, bool special) const
{
    const GameRules* const rules = controller.CurrentRules();
    // There may be no current rules, and then the default icons are used. The member pointer lets
    // one helper serve all four icons.
    const auto icon
        = [&](std::int32_t GameRules::* ofRules, std::int32_t usual) { return rules ? rules->*ofRules : usual; };
    const Ref<GooberData> data = special
        ? MakeData(icon(&GameRules::BonusGoldIcon, GameRules::DefaultBonusGoldIcon),
              icon(&GameRules::BonusGoldIconLarge, GameRules::DefaultBonusGoldIconLarge), SmallDrop, &DropTargets::Gold)
        : MakeData(icon(&GameRules::GoldIcon, GameRules::DefaultGoldIcon),
              icon(&GameRules::GoldIconLarge, GameRules::DefaultGoldIconLarge), SmallDrop, &DropTargets::Gold);
    data->GooberType = "gold"_sym;
    data->TextColor = BattleText::GoldColor;
    data->Payload->InitGold(amount);
    return data;
}

// Turns the flash on for every gem drop; a caller that doesn't want it must turn it off
// afterwards, as DropRubyGoobers does.
Ref<GooberData> GooberManager::GemData(double amount) const
{
    const Ref<GooberData> data = MakeData(GemGraphic, GemGraphic, SmallDrop, &DropTargets::Gems);
    data->GooberType = "ruby"_sym;
    data->FlashOnPickup = true;
    data->Text = "+%AMOUNT% " + Text("gems"_sym, "Gems");
    data->Payload->InitRuby(amount);
    return data;
}

Ref<GooberData> GooberManager::EventData(std::int32_t eventID, std::int32_t tokenGraphic, std::int32_t amount) const
{
    const Ref<GooberData> data = MakeData(tokenGraphic, tokenGraphic, LargeDrop, {});
    // Set after MakeData because the callback is bound to the data itself, which has to exist
    // first. It captures only the event's ID.
    data->GooberFlyLocation = Bind(data.Get(), [eventID] { return DropTargets::EventTokens(eventID); });
    data->GooberType = "event"_sym;
    data->Payload->InitEventToken(amount);
    return data;
}

// --- Gold

void GooberManager::AddGoldGoobers(Quad gold, Vector2 place, std::int32_t numberOfGoobers, std::int32_t maxX,
    std::int32_t maxFlipHeight, float delayPerGoober, bool specialGoober, bool pickUpImmediately,
    Callback<void(GooberData&)> onPreActivate)
{
    // Looked up once for all the drops. Without a screen nobody reads it, so the lookup is left
    // out.
    const std::string text = controller.GameInstance().IsHeadless() ? std::string() : GoldText();
    Split(gold, numberOfGoobers, [&](Quad part, std::int32_t i) {
        const Ref<GooberData> data = GoldData(part, specialGoober);
        MakePopOut(*data, maxX, maxFlipHeight);
        data->PickupAnimationOnGooberGraphic = true;
        data->Text = text;
        // The caller's last chance to change the data, with the amount, ranges and text already
        // set. After Activate the drop is running, or may even have ended.
        onPreActivate(*data);
        // The drops come out one after another: with a delay of 0.1 the first comes at 0, the
        // third at 0.2.
        Activate(data, place, float(i) * delayPerGoober, pickUpImmediately ? Pickup::Now : Pickup::Later);
    });
}

// Looks like gold but credits none: the amount is 0 and picking it up runs the caller's callback
// instead.
void GooberManager::AddFakeGoldGoober(Vector2 place, Callback<Vector2()> flyTo, Callback<void(GooberPayload&)> pickedUp,
    std::int32_t xRange, std::int32_t maxFlipHeight, bool specialGoober, float delay, bool pickUpImmediately)
{
    const Ref<GooberData> data = GoldData(0, specialGoober);
    MakePopOut(*data, xRange, maxFlipHeight);
    // Replaces "gold", so that the pick-up plays the common sound and doesn't advance the scale of
    // gold sounds.
    data->GooberType = "generic"_sym;
    data->PickupAnimationOnGooberGraphic = true;
    data->GooberFlyLocation = std::move(flyTo);
    data->Payload->InitCallback(std::move(pickedUp));
    Activate(data, place, delay, pickUpImmediately ? Pickup::Now : Pickup::Later);
}

// Right of the formation, in the upper half.
Vector2 GooberManager::RandomDropPlace() const
{
    const Rect formation = controller.GetFormation().FormationBounds();
    const Rect& area = controller.PlayAreaRect().PlayArea();
    // Starts 30 to the right of the formation's edge. A drop left of that edge counts as reached
    // by the heroes and would be picked up at the next update.
    const float left = formation.x + formation.width + 30;
    // With an area from 0 to 600, top is 280, and a part from 0 to 1 gives a y from 280 to 580.
    const float top = area.y + area.height / 2 - 20;
    return Whole(
        {left + engine::LooksPart() * (area.x + area.width - left), top + engine::LooksPart() * area.height / 2});
}

void GooberManager::DropGoldGoobers(
    Quad gold, std::int32_t numberOfGoobers, std::int32_t dropRangeX, float delayPerGoober)
{
    // The limit lowers the number of drops, not the gold, because Split still shares out the whole
    // amount: 100 gold in 10 drops, limited to 3, comes as 33, 33 and 34.
    if (OverrideMaxGoobers > 0)
        numberOfGoobers = std::min(numberOfGoobers, OverrideMaxGoobers);
    Split(gold, numberOfGoobers, [&](Quad part, std::int32_t i) {
        const Ref<GooberData> data = GoldData(part, false);
        MakeDrop(*data, dropRangeX);
        data->FlashOnPickup = true;
        data->Text = "+%AMOUNT%  " + Text("goober_gold_name"_sym);
        Activate(data, RandomDropPlace(), float(i) * delayPerGoober);
    });
}

// --- Gems and pieces

void GooberManager::AddSoftCurrencyGoobers(double amount, Vector2 place, std::int32_t numberOfGoobers,
    std::int32_t maxX, std::int32_t maxFlipHeight, float delayPerGoober, bool pickUpImmediately)
{
    Split(Quad(amount), numberOfGoobers, [&](Quad part, std::int32_t i) {
        const Ref<GooberData> data = GemData(static_cast<double>(part));
        MakePopOut(*data, maxX, maxFlipHeight);
        Activate(data, place, float(i) * delayPerGoober, pickUpImmediately ? Pickup::Now : Pickup::Later);
    });
}

// Each drop is worth one gem, so numberOfGoobers is also the amount. That is why
// OverrideMaxGoobers isn't applied here: fewer drops would mean fewer gems.
void GooberManager::DropRubyGoobers(std::int32_t numberOfGoobers, std::int32_t dropRangeX, float delayPerGoober)
{
    for (std::int32_t i = 0; i < numberOfGoobers; ++i) {
        const Ref<GooberData> data = GemData(1);
        MakeDrop(*data, dropRangeX);
        data->FlashOnPickup = false;
        Activate(data, RandomDropPlace(), float(i) * delayPerGoober);
    }
}

// --- Sacks

std::vector<Ref<GooberData>> GooberManager::ContentOf(const ChestLootList& loot, bool fromBoss) const
{
    // Each loot entry may give a chest, up to 15 gem drops and up to 15 time gate drops, in this
    // order. Nothing is activated yet; the data waits in the sack's payload.
    std::vector<Ref<GooberData>> content;
    for (const Ref<ChestLootDetails>& details : loot) {
        // An ID of 0 means no chest and isn't looked up. An ID without a definition adds no chest
        // either, but the entry's gems and pieces still come.
        if (const ChestTypeDef* chest = details->AddChestID > 0
                ? OstvarsGameDataSet::Instance().GetChestTypeDefByID(details->AddChestID)
                : nullptr) {
            // The chest's own picture stands far below its place, as the dialog that opens it needs it.
            const std::int32_t picture = chest->InventoryGraphicID > 0 ? chest->InventoryGraphicID : chest->GraphicID;
            const Ref<GooberData> data = MakeData(picture, picture, ChestDrop, &DropTargets::Chests);
            data->GooberType = "chest"_sym;
            data->FlipCount = 0;
            data->PickupPopScaleEnd = 2;
            data->Payload->InitChest(details->AddChestID, 1);
            content.push_back(data);
        }
        // 40 gems make fourteen drops of 2 and a last one of 12. An amount of 0 makes none.
        Split(Quad(details->AddSoftCurrencyAmount), MostFromSack, [&](Quad part, std::int32_t) {
            content.push_back(GemData(static_cast<double>(part)));
            MakePopOut(*content.back(), SackRange, SackHeight);
        });
        Split(Quad(details->AddTimeGatePieceAmount), MostFromSack, [&](Quad part, std::int32_t) {
            const Ref<GooberData> data
                = MakeData(TimeGateGraphic, TimeGateGraphic, SmallDrop, &DropTargets::TimeGatePieces);
            MakePopOut(*data, SackRange, SackHeight);
            data->GooberType = "time_gate"_sym;
            data->FlashOnPickup = true;
            data->Text = "+%AMOUNT% " + Text("time_gate_piece"_sym, "Time Gate Piece");
            // A Quad becomes an integer by way of double, which would cut off a fraction.
            data->Payload->InitTimeGate(static_cast<std::int32_t>(static_cast<double>(part)));
            content.push_back(data);
        });
    }
    // Marked at the end in one place, so that a kind added above can't miss it.
    for (const Ref<GooberData>& data : content)
        data->FromBoss = fromBoss;
    return content;
}

// The returned drop belongs to the pool. GooberComplete gives it back there, so the reference
// mustn't be used as this sack after that.
Goober& GooberManager::AddLootSackGoober(
    std::int32_t graphicID, Vector2 place, const ChestLootList& loot, Callback<void()> clicked, bool fromBoss)
{
    // Size -1 shows the sack as large as its graphic. It gets no fly callback, because one would
    // win over the FlyX and FlyY set below.
    const Ref<GooberData> data = MakeData(graphicID, graphicID, -1, {});
    const Rect& area = controller.PlayAreaRect().PlayArea();
    // The middle of the play area, where the sack flies to open.
    data->FlyX = std::int32_t(area.x + area.width / 2);
    data->FlyY = std::int32_t(area.y + area.height / 2);
    data->Animation = AnimationType::Hop;
    data->FinishAnimation = FinishAnimationType::OpenFrameFade;
    // Keeps IsHoveredOrReached from picking the sack up when the pointer or the heroes come near.
    data->ActivationType = ActivateType::Click;
    data->GooberType = "chestloot"_sym;
    data->Clicked = std::move(clicked);
    // The contents are fixed now, when the sack appears, and not when it is opened.
    data->Payload->InitGoobers(ContentOf(loot, fromBoss));
    return Activate(data, place);
}

// --- Quests, events, buffs

void GooberManager::AddQuestGoober(std::int32_t graphicID, Vector2 place)
{
    const Ref<GooberData> data = MakeData(graphicID, graphicID, LargeDrop, &DropTargets::QuestItems);
    data->GooberType = "quest"_sym;
    data->FlipCount = 0;
    data->PickupPopScaleStart = 0.5f;
    data->Payload->InitQuest(1);
    Activate(data, place);
}

void GooberManager::AddEventGoober(std::int32_t eventID, std::int32_t tokenGraphic, Vector2 place)
{
    Activate(EventData(eventID, tokenGraphic, 1), place);
}

// The range is unnamed because it isn't used: tokens keep the default pop-out with its range of 5.
void GooberManager::DropEventGoobers(std::int32_t numEventTokens, SpecialEventTokenInfo& token,
    std::int32_t numberOfGoobers, std::int32_t, float delayPerGoober)
{
    if (OverrideMaxGoobers > 0)
        numberOfGoobers = std::min(numberOfGoobers, OverrideMaxGoobers);
    // A token without an event gets ID 0, which is passed on to the fly target.
    const std::int32_t eventID = token.FromEvent ? token.FromEvent->EventID : 0;
    // 7 tokens in 3 drops come as 2, 2 and 3, so the limit above changes the number of drops but
    // not the tokens.
    Split(Quad(numEventTokens), numberOfGoobers, [&](Quad part, std::int32_t i) {
        Activate(EventData(eventID, token.GraphicID, static_cast<std::int32_t>(static_cast<double>(part))),
            RandomDropPlace(), float(i) * delayPerGoober);
    });
}

// The drops are only pictures: the gems are counted elsewhere.
void GooberManager::DropCorruptedGemGoobers(CorruptedGemInfo& gem, std::int32_t amount, Monster& monster)
{
    // Only the ID goes into the fly callback, so the drops don't hold on to gem or monster.
    const std::int32_t eventID = gem.FromEvent ? gem.FromEvent->EventID : 0;
    // One picture for each gem, without a limit. The payload callback is left empty, as there is
    // nothing to credit.
    for (std::int32_t i = 0; i < amount; ++i)
        AddGenericGoober(gem.DoodadGraphicID, gem.DoodadGraphicID, Whole(monster.Position()),
            Bind(this, [eventID] { return DropTargets::CorruptedGems(eventID); }), {});
}

void GooberManager::AddBuffGoober(
    BuffDef& buff, Vector2 place, std::int32_t xRange, std::int32_t maxFlipHeight, float delay)
{
    // The target is a zero point rather than an empty callback, which would leave the choice to
    // FlyX and FlyY.
    const Ref<GooberData> data = MakeData(buff.Graphic, buff.Graphic, BuffDrop, [] { return Vector2{}; });
    MakePopOut(*data, xRange, maxFlipHeight);
    data->GooberType = "buff"_sym;
    data->FlashOnPickup = true;
    data->Payload->InitBuff(buff);
    Activate(data, place, delay);
}

// --- Others'

void GooberManager::AddGenericGoober(std::int32_t graphicID, std::int32_t graphicIDLarge, Vector2 place,
    Callback<Vector2()> flyTo, Callback<void(GooberPayload&)> pickedUp, Callback<void(GooberData&)> customInit)
{
    const Ref<GooberData> data = MakeData(graphicID, graphicIDLarge, LargeDrop, std::move(flyTo));
    // Runs on data that has its graphics, size and target already, so it can change any of them.
    // The payload's callback is set afterwards and therefore comes last, whatever customInit did
    // to the payload.
    customInit(*data);
    data->Payload->InitCallback(std::move(pickedUp));
    Activate(data, place);
}

void GooberManager::DropGenericGoober(std::int32_t graphicID, std::int32_t graphicIDLarge, Vector2 place,
    std::int32_t dropRangeX, Callback<Vector2()> flyTo, float delay, Callback<void(GooberPayload&)> pickedUp)
{
    const Ref<GooberData> data = MakeData(graphicID, graphicIDLarge, LargeDrop, std::move(flyTo));
    MakeDrop(*data, dropRangeX);
    data->Payload->InitCallback(std::move(pickedUp));
    Activate(data, place, delay);
}

void GooberManager::AddSpecialGoober(Vector2 place, const SpecialGooberData& special)
{
    // Odds of 100 or more always drop, without drawing a number. With odds of 30 a draw of 30
    // still drops and 31 doesn't.
    if (special.Odds <= 99 && engine::Utils::GetRandom(0, 100) > special.Odds)
        return;
    // The target is chosen now, the effect applied on pick-up. The lambda has its own copy of the
    // effect, so special may be gone by then.
    AddGenericGoober(special.GraphicId, special.GraphicId, place, SpecialFlyLocation(special.FlyLocation),
        Bind(this, [this, effect = special.CompleteEffect](GooberPayload&) { PickupSpecial(effect); }));
}

// "buff", or "hero,ID" for where that hero stands.
Callback<Vector2()> GooberManager::SpecialFlyLocation(Symbol location) const
{
    const std::vector<std::string_view> parts = base::Split(location.Text(), ",");
    if (parts.front() == "buff")
        return &DropTargets::EffectBuffs;
    if (parts.front() == "hero") {
        const std::optional<std::int64_t> id = parts.size() > 1 ? base::ParseInteger(parts[1]) : std::nullopt;
        if (!id)
            base::Log::Error(base::Concat("Invalid hero fly location: ", location.Text()));
        else {
            for (FormationSlot* slot : controller.GetFormation().Slots())
                if (const Hero* hero = slot->GetHero(); hero && hero->Def().ID == *id)
                    return Bind(slot, [slot] { return slot->GetHeroGlobalPosition(); });
            base::Log::Error(base::Concat("Could not find slot for hero: ", *id));
        }
    }
    return [] { return Vector2{}; };
}

// An effect of any other type is only logged and changes nothing. Buff IDs without a definition
// are skipped, and the remaining ones still start.
void GooberManager::PickupSpecial(const Json& effect) const
{
    const Symbol type = SafeRead::GetSymbol(effect, "type"_sym);
    const std::vector<std::int32_t> ids = SafeRead::ListInt(effect, "ids"_sym);
    if (type == "add_effect_stack"_sym)
        return AddEffectStacks(ids);
    if (type != "buff_add_or_stack"_sym)
        return base::Log::Info("Unsetpayload arrived");
    for (const std::int32_t id : ids)
        if (BuffDef* buff = OstvarsGameDataSet::Instance().GetBuffDefByID(id))
            controller.GameInstance().BuffHandler().ActivateNonInventoryBuff(
                *buff, buff->Duration, buff->Duration, false, false, true);
}

// One more for each running effect of these definitions on the heroes.
void GooberManager::AddEffectStacks(const std::vector<std::int32_t>& effectIDs) const
{
    const auto raise = [&](Effect& effect) {
        if (std::ranges::find(effectIDs, effect.Def().ID) == effectIDs.end())
            return;
        // An effect can own several keys, and each one with stacks goes up by one. Keys without
        // stacks are left alone.
        for (EffectKey* key : effect.AllOwnedEffectKeys())
            if (EffectStacks* stacks = key->ParentEffectKeyHandler().Stacks())
                stacks->SetStackCount(double(stacks->StackCount() + 1));
    };
    for (FormationSlot* slot : controller.GetFormation().Slots()) {
        Hero* const hero = slot->GetHero();
        if (!hero)
            continue;
        for (Effect* effect : hero->ActiveFormationAbilities())
            raise(*effect);
        // An effect is found once for each of its keys. The set keeps it once, so that it isn't
        // raised again for every key.
        Set<Effect*> effects;
        hero->EffectKeys().FindEffectKey(ParentMode::IncludeParents, [&](EffectKey& key) {
            effects.Add(&key.ParentEffect());
            // Nothing counts as found, so the search goes on to the next key. The counts are
            // raised only after it has ended.
            return false;
        });
        for (Effect* effect : effects)
            raise(*effect);
    }
}

}
