/*
 * Keeps the player's click skins as copies of the definitions, the usual skin last. Reading the
 * server's details rebuilds the list and settles which skin is active; after that SwapSkin moves
 * the mark. A bought skin comes in through AddClickSkin, and saving turns the mark back into an
 * id.
 */
#include "game/user/features/user_click_skin_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/defs/items/click_skin_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/gem_purchase.h"

namespace game
{

namespace
{

constexpr std::int32_t usualSkinID = 1; // everybody has it, the server doesn't know it

}

ClickSkinDef* UserClickSkinHandler::ActiveSkin() const
{
    const auto active = std::ranges::find_if(skins, &ClickSkinDef::Active, &Ref<ClickSkinDef>::Get);
    return active == skins.end() ? nullptr : active->Get();
}

void UserClickSkinHandler::SwapSkin(ClickSkinDef& skin)
{
    // The match is by address, so pass a skin from ClickSkins(): with another copy, none would
    // stay active.
    for (const Ref<ClickSkinDef>& other : skins)
        other->Active = other == &skin;
    unknownActiveSkin = -1;
    ParentUser().EventDispatcher().FireClickSkinAssigned(skin);
}

void UserClickSkinHandler::ActivateNextSkin()
{
    if (skins.empty())
        return;
    const auto active = std::ranges::find_if(skins, &ClickSkinDef::Active, &Ref<ClickSkinDef>::Get);
    // Wraps round: after the last entry, or when none is active, the first one is next.
    const auto next = active == skins.end() ? active : std::next(active);
    SwapSkin(next == skins.end() ? *skins.front() : **next);
}

void UserClickSkinHandler::AddClickSkin(std::int32_t skinID)
{
    const ClickSkinDef* const def = OstvarsGameDataSet::Instance().GetClickSkinDefByID(skinID);
    const auto isOwned = [=](const Ref<ClickSkinDef>& skin) { return skin->Owned && skin->ID == skinID; };
    if (!def || std::ranges::any_of(skins, isOwned))
        return;
    const Ref<ClickSkinDef> skin = def->Copy();
    skin->Owned = true;
    // Goes in before the last entry, the usual skin: 4, 1 and a new 7 give 4, 7, 1.
    skins.insert(skins.empty() ? skins.end() : skins.end() - 1, skin);
    ParentUser().EventDispatcher().FireClickSkinUnlocked(*skin);
}

void UserClickSkinHandler::BuyClickSkin(std::int32_t skinID, LootCallback done)
{
    ServerRequests::Instance().BuyGemItem("click_skin", skinID, Bind(this, [this, done](const Json& answer) {
        done(BookGemPurchase(
            ParentUser(), answer, "click_skin_id"_sym, "click_skin", Bind<&UserClickSkinHandler::AddClickSkin>(this)));
    }));
}

void UserClickSkinHandler::ReadData(const Json& details)
{
    if (!details.Has("clickskins"_sym))
        return;
    skins.clear();
    unknownActiveSkin = -1;
    const auto add = [this](std::int32_t id, bool owned, bool active) {
        const ClickSkinDef* const def = OstvarsGameDataSet::Instance().GetClickSkinDefByID(id);
        if (!def) {
            if (owned && active)
                unknownActiveSkin = id;
            return;
        }
        skins.push_back(def->Copy());
        skins.back()->Owned = owned;
        if (ClickSkinDef* const before = active ? ActiveSkin() : nullptr)
            before->Active = false;
        skins.back()->Active = active;
    };
    for (const Json& record : details["clickskins"_sym].Items())
        add(SafeRead::Int(record, "click_skin_id"_sym), true, SafeRead::Int(record, "active"_sym) == 1);
    // Comes after the records, so that it ends up last and is active only if no listed skin is.
    // That includes the case of an active skin without a definition, whose id waits in
    // unknownActiveSkin.
    add(usualSkinID, false, !ActiveSkin());
}

void UserClickSkinHandler::AddSaveData(Json& save, bool includeAll)
{
    if (!includeAll)
        return;
    const ClickSkinDef* const active = ActiveSkin();
    // The usual skin isn't owned, so while it is active this saves -1, or the id of the chosen
    // skin that has no definition.
    save.Set("active_click_skin"_sym, active && active->Owned ? active->ID : unknownActiveSkin);
}

}
