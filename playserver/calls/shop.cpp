#include "playserver/calls.h"
#include "playserver/rewards.h"

namespace playserver
{

namespace
{

// Takes the gems, and tells how many are left.
Json Sell(Account& account, const Json& cost, base::Symbol idKey, const Json& id)
{
    const double price = GemPrice(cost);
    Spend(At(account.details, "red_rubies"_sym), price);
    Json& spent = At(account.details, "red_rubies_spent"_sym);
    spent = spent.To<std::int64_t>(0) + static_cast<std::int64_t>(price);
    Json answer = Accept();
    answer.Set("okay"_sym, true);
    answer.Set(idKey, id);
    answer.Set("currency_remaining"_sym, At(account.details, "red_rubies"_sym));
    return answer;
}

// Adds it to a list of what is owned, or denies what is owned already.
void Own(Json::List& owned, const Json& entry)
{
    if (std::find(owned.begin(), owned.end(), entry) != owned.end())
        throw Denial("You have this already");
    owned.push_back(entry);
}

Json SellHero(Visit& visit, const Json& definition)
{
    Account& account = visit.Change();
    const Json& id = definition["id"_sym];
    Json* const hero = FindRecord(At(account.details, "heroes"_sym), "hero_id"_sym, id.To<std::int64_t>(0));
    if (!hero || hero->Read("owned"_sym, false))
        throw Denial("You have this already");
    hero->Set("owned"_sym, 1);
    return Sell(account, definition["cost"_sym], "hero_id"_sym, id);
}

Json SellClickSkin(Visit& visit, const Json& definition)
{
    Account& account = visit.Change();
    const Json& id = definition["id"_sym];
    if (FindRecord(At(account.details, "clickskins"_sym), "click_skin_id"_sym, id.To<std::int64_t>(0)))
        throw Denial("You have this already");
    Json skin;
    skin.Set("click_skin_id"_sym, id);
    skin.Set("active"_sym, 0);
    ListAt(account.details, "clickskins"_sym).push_back(std::move(skin));
    return Sell(account, definition["cost"_sym], "click_skin_id"_sym, id);
}

Json SellFamiliarSkin(Visit& visit, const Json& definition)
{
    Account& account = visit.Change();
    Own(ListAt(account.details, "unlocked_familiar_skins"_sym), definition["id"_sym]);
    return Sell(account, definition["cost"_sym], "familiar_skin_id"_sym, definition["id"_sym]);
}

}

Json BuyGemItem(Visit& visit)
{
    const std::string type = visit.request.Text("item_type");
    if (type == "hero")
        return SellHero(visit, visit.GetRecord("hero", "item_id"));
    if (type == "click_skin")
        return SellClickSkin(visit, visit.GetRecord("click_skin", "item_id"));
    if (type == "familiar_skin")
        return SellFamiliarSkin(visit, visit.GetRecord("familiar_skin", "item_id"));
    throw Refusal("There are no such things");
}

// Codes are given out by others; this server knows none.
Json RedeemCoupon(Visit&)
{
    throw Denial("This code isn't valid");
}

Json BuyHeroSkin(Visit& visit)
{
    const Json& skin = visit.GetRecord("hero_skin", "skin_id");
    Account& account = visit.Change();
    Own(ListAt(account.details, "unlocked_hero_skins"_sym), skin["id"_sym]);
    return Sell(account, skin["cost"_sym], "skin_id"_sym, skin["id"_sym]);
}

Json BuyFamiliar(Visit& visit)
{
    const Json& familiar = visit.GetRecord("familiar", "familiar_id");
    Account& account = visit.Change();
    const Json& id = familiar["id"_sym];
    if (FindRecord(At(account.details, "familiars"_sym), "familiar_id"_sym, id.To<std::int64_t>(0)))
        throw Denial("You have this already");
    Json owned;
    owned.Set("familiar_id"_sym, id);
    owned.Set("assignment"_sym, Json::Dictionary());
    ListAt(account.details, "familiars"_sym).push_back(std::move(owned));
    return Sell(account, familiar["cost"_sym], "familiar_id"_sym, id);
}

}
