/*
 * Holds what a drop is worth and passes it to its owner on pickup. An Init method sets the type
 * together with the fields that type uses. Execute then checks that the party is still in the same
 * run, announces the drop and switches on the type to credit it. The Init methods leave
 * InstanceStartCount alone, so the maker of a payload has to set it as well. Nothing marks a
 * payload as spent: a second Execute would credit it again.
 */
#include "game/visuals/drops/goober_payload.h"

#include "base/log.h"
#include "base/number.h"
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_token_info.h"
#include "game/user/features/user_special_events.h"
#include "game/user/features/user_time_gate_handler.h"
#include "game/user/party/user_instance_buff_handler.h"
#include "game/visuals/drops/goober_data.h"

namespace game
{

void GooberPayload::InitGold(Quad amount)
{
    Type = PayloadType::Gold;
    Amount = amount;
}

void GooberPayload::InitQuest(std::int32_t amount)
{
    Type = PayloadType::QuestItem;
    Amount = amount;
}

void GooberPayload::InitChest(std::int32_t id, std::int32_t amount)
{
    Type = PayloadType::Chest;
    Amount = amount;
    chestID = id;
}

void GooberPayload::InitRuby(double amount)
{
    Type = PayloadType::Ruby;
    Amount = amount;
}

void GooberPayload::InitEventToken(std::int32_t amount)
{
    Type = PayloadType::Event;
    Amount = amount;
}

void GooberPayload::InitBuff(BuffDef& of)
{
    Type = PayloadType::Buff;
    // Only the address is kept, so the definition must outlive the payload.
    buff = &of;
}

void GooberPayload::InitGoobers(std::vector<Ref<GooberData>> content)
{
    Type = PayloadType::Goobers;
    Goobers = std::move(content);
}

void GooberPayload::InitTimeGate(std::int32_t amount)
{
    Type = PayloadType::TimeGate;
    Amount = amount;
}

void GooberPayload::InitCallback(Callback<void(GooberPayload&)> callback)
{
    Type = PayloadType::Callback;
    onPickup = std::move(callback);
}

bool GooberPayload::Execute(OstvarsGameController& controller)
{
    QuellaneGameInstance& party = controller.GameInstance();
    // Comes before the event and the credit, so a stale drop does neither. One made in run 4 and
    // picked up in run 5 ends here with false.
    if (InstanceStartCount != party.InstanceStartCount) {
        base::Log::Warning(base::Concat("Attempted to Credited goober from Instance ", InstanceStartCount,
            " but current Instance is:", party.InstanceStartCount));
        return false;
    }
    ActiveCampaignData& campaign = controller.ActiveCampaign();
    UserData& user = controller.GetUserData();
    // Fired before the switch, so listeners still see the totals without this drop.
    campaign.EventDispatcher().FireGooberCollected(*this);
    // For the types that count in whole numbers. Gold passes the Quad itself on, since its sums
    // may outgrow 32 bits.
    const auto amount = base::ToInt32(static_cast<double>(Amount));
    switch (Type) {
    case PayloadType::Gold:
        campaign.AddGold(Amount, true);
        break;
    case PayloadType::QuestItem:
        // Between areas there is no level to count for: the item adds nothing, yet the result is
        // still true.
        if (AreaLevel* level = campaign.CurrentArea())
            level->AddQuestProgress(amount);
        break;
    case PayloadType::Chest: // the server has given it already
        controller.ChestFound(chestID, amount);
        break;
    case PayloadType::Ruby:
        user.SetRedRubies(user.RedRubies() + amount);
        campaign.EventDispatcher().FireGemGooberCollected(amount, LootSourceType::Boss);
        user.EventDispatcher().FireRedRubiesFound(amount);
        break;
    case PayloadType::Event:
        // This looks up the event that is active at pickup, not at the time of the drop. If there
        // is none, or it has no token, nothing is released.
        if (const SpecialEventHandler* event = user.SpecialEvents().GetActiveEvent(); event && event->EventToken)
            event->EventToken->UnBufferTokens(amount);
        break;
    case PayloadType::Buff:
        if (buff)
            party.BuffHandler().BuffPickedUp(*buff);
        break;
    case PayloadType::Goobers: // the manager spills them
        break;
    case PayloadType::TimeGate:
        user.TimeGateHandler().GatePieces += amount;
        campaign.EventDispatcher().FireTimeGatePieceGooberCollected();
        break;
    case PayloadType::Callback:
        onPickup(*this);
        break;
    }
    return true;
}

}
