/*
 * Turns a text formula into a tree of nodes and gives its value whenever asked. Init parses the
 * text, Start lets the nodes subscribe to what they depend on, and Stop undoes that. GetValue
 * walks the tree anew at each call. When something changes, the node concerned calls
 * FireAmountUpdated, which hands on the value of the whole formula and not that of the node. A
 * formula that can't be read leaves no tree; Start and Stop then do nothing and the value is 0.
 */
#include "game/effects/core/amount_expression_handler.h"

#include "base/log.h"
#include "base/number.h"
#include "base/subscriptions.h"
#include "base/text.h"
#include "engine/core/util/parser.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/amount_expression_node.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/upgrade_effect_watcher.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stack_watcher.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

namespace
{

using Node = AmountExpressionNode;

class NumberNode : public Node
{
public:
    explicit NumberNode(Quad value) : value(value) { }
    Quad GetValue() const override { return value; }

private:
    const Quad value;
};

// A number in the data of the key
class DataNode : public Node
{
public:
    DataNode(EffectKeyHandler& owner, Symbol key) : owner(owner), key(key) { }
    Quad GetValue() const override { return SafeRead::Quad(owner.EffectData(), key); }

private:
    EffectKeyHandler& owner;
    const Symbol key;
};

// An operation on one or two others
class OperatorNode : public Node
{
public:
    using Operation = Quad (*)(Quad, Quad);
    OperatorNode(Operation operation, Ref<Node> left, Ref<Node> right = nullptr)
        : operation(operation),
          left(std::move(left)),
          right(std::move(right))
    {
    }

    Quad GetValue() const override
    {
        const Quad first = left->GetValue();
        // An operation on one value still gets a second argument, a default Quad, and has to
        // ignore it.
        return operation(first, right ? right->GetValue() : Quad());
    }
    void Add() override
    {
        left->Add();
        if (right)
            right->Add();
    }
    void Remove() override
    {
        left->Remove();
        if (right)
            right->Remove();
    }

private:
    const Operation operation;
    const Ref<Node> left;
    const Ref<Node> right;
};

// The value of something that changes
class ListeningNode : public Node
{
public:
    explicit ListeningNode(AmountExpressionHandler& formula) : formula(formula) { }
    // Sends no value along, because this node may be one operand among several and the handler has
    // to work out the whole formula.
    void Changed() { formula.FireAmountUpdated(); }

protected:
    AmountExpressionHandler& formula;
};

struct UpgradeListeners {
    bool DPS = false;
    bool Description = false;
};

// Gives the amount of one effect of an upgrade, though the handler of that effect may appear,
// vanish or be replaced while the node listens. Two groups of subscriptions deal with this:
// toUpgrade lasts from Add to Remove and tells when to look for the handler again, while toHandler
// belongs to the handler found last and is renewed with it.
class UpgradeAmountNode : public ListeningNode
{
public:
    UpgradeAmountNode(AmountExpressionHandler& formula, OstvarsGameController& controller, bool greatest,
        std::int32_t upgradeId, std::int32_t effectIndex, UpgradeListeners listeners)
        : ListeningNode(formula),
          controller(controller),
          greatest(greatest),
          upgradeId(upgradeId),
          effectIndex(effectIndex),
          listeners(listeners),
          watcher(New<UpgradeEffectWatcher>(&controller, upgradeId))
    {
    }

    void Add() override
    {
        ActiveCampaignEventDispatcher& events = controller.ActiveCampaign().EventDispatcher();
        toUpgrade(watcher->OnUpgradeAvailableChanged, Bind<&UpgradeAmountNode::UpgradeChanged>(this));
        // A hero who chooses his specializations anew gets other effects of the same upgrades.
        toUpgrade(events.UpgradePurchased, Bind<&UpgradeAmountNode::UpgradeChanged>(this));
        watcher->Activate(false);
        // Follow announces nothing by itself, so the first value is there for GetValue but isn't
        // reported from here.
        Follow(FindHandler());
        if (listeners.DPS)
            toUpgrade(events.DPSChanged, Bind<&UpgradeAmountNode::Changed>(this));
    }
    void Remove() override
    {
        toUpgrade.Clear();
        Follow(nullptr);
        watcher->Deactivate();
    }
    Quad GetValue() const override
    {
        if (!handler)
            return 0;
        if (!greatest)
            return handler->GetSampleEffectAmount();
        // Starting at 0 keeps the result from falling below 0: amounts of 10 and 25 give 25, and
        // no keys give 0.
        Quad most = 0;
        for (const Ref<EffectKey>& key : handler->AllEffectKeys())
            most = Quad::Max(most, key->GetDefaultComputedAmount());
        return most;
    }

private:
    EffectKeyHandler* FindHandler() const
    {
        return controller.GameInstance().HeroHandler().GetActiveUpgradeEffectHandler(upgradeId, effectIndex);
    }
    void UpgradeChanged()
    {
        EffectKeyHandler* const now = FindHandler();
        // A purchase may concern another upgrade. If the handler is still the same, its own
        // subscriptions report its changes and nothing has to be renewed.
        if (now == handler)
            return;
        Follow(now);
        Changed();
    }
    void Follow(EffectKeyHandler* other)
    {
        toHandler.Clear();
        handler = other;
        if (!other)
            return;
        const auto changed = Bind<&UpgradeAmountNode::Changed>(this);
        if (listeners.Description)
            toHandler(other->Parent().OnDescriptionUpdated, changed);
        toHandler(other->OnAbilityEffectAmountUpdated, changed);
        toHandler(other->Parent().OnBonusesChanged, changed);
        toHandler(other->OnComputedAmountChanged, changed);
    }

    OstvarsGameController& controller;
    const bool greatest; // of its keys' amounts
    const std::int32_t upgradeId;
    const std::int32_t effectIndex;
    const UpgradeListeners listeners;
    const Ref<UpgradeEffectWatcher> watcher;
    Weak<EffectKeyHandler> handler;
    base::Subscriptions toUpgrade;
    base::Subscriptions toHandler;
};

class UpgradeStacksNode : public ListeningNode
{
public:
    UpgradeStacksNode(AmountExpressionHandler& formula, OstvarsGameController& controller, std::int32_t upgradeId,
        std::optional<std::int32_t> effectIndex)
        : ListeningNode(formula),
          watcher(New<EffectStackWatcher>(&controller, upgradeId, effectIndex))
    {
    }

    void Add() override
    {
        watcher->OnStacksUpdated.Add(Bind<&UpgradeStacksNode::Changed>(this));
        watcher->Activate(false);
    }
    void Remove() override
    {
        // Bind has to name the same method and object as in Add for the two to match.
        watcher->OnStacksUpdated.Remove(Bind<&UpgradeStacksNode::Changed>(this));
        watcher->Deactivate();
    }
    Quad GetValue() const override { return watcher->StackCount(); }

private:
    const Ref<EffectStackWatcher> watcher;
};

// Counts the effect that has put a key of that name on a hero.
class HeroEffectInternalCountNode : public ListeningNode
{
public:
    HeroEffectInternalCountNode(
        AmountExpressionHandler& formula, OstvarsGameController& controller, std::int32_t heroId, Symbol key)
        : ListeningNode(formula),
          controller(controller),
          heroId(heroId),
          key(key)
    {
    }

    void Add() override
    {
        hero = controller.GetUserData().HeroHandler().GetHeroByID(heroId);
        if (hero)
            FindEffect();
    }
    void Remove() override
    {
        listeners.Clear();
        effect = nullptr;
        hero = nullptr;
    }
    Quad GetValue() const override { return effect ? effect->Count() : 0; }

private:
    // Either waits or follows. Without a matching key it listens for one to be added to the hero;
    // once one is there, it drops that listener and follows the count of the effect behind the
    // key.
    void FindEffect()
    {
        listeners.Clear();
        const EffectKey* const found
            = hero->EffectKeys()
                  .GetEffectsByKey(key, ParentMode::DontIncludeParents, &controller.ControllerQueryParams())
                  .FirstOrDefault();
        if (!found) {
            listeners(hero->EffectKeys(), key, Bind<&HeroEffectInternalCountNode::KeysChanged>(this));
            return;
        }
        effect = &found->ParentEffect();
        listeners(effect->OnCountChanged, Bind<&HeroEffectInternalCountNode::Changed>(this));
        // If the key is there from the beginning, this runs inside Add, so Start itself can
        // already report an amount.
        Changed();
    }
    void KeysChanged(EventCallbackType type)
    {
        if (type == EventCallbackType::Added)
            FindEffect();
    }

    OstvarsGameController& controller;
    const std::int32_t heroId;
    const Symbol key;
    Hero* hero = nullptr;
    Ref<Effect> effect;
    base::Subscriptions listeners;
};

// Counts the keys on the hero of the upgrade that the effect comes from.
class CountUpgradeEffectsOnTargetNode : public ListeningNode
{
public:
    CountUpgradeEffectsOnTargetNode(AmountExpressionHandler& formula, IEffectSource* source, Symbol key)
        : ListeningNode(formula),
          key(key),
          upgrade(OstvarsObjects::GetThisAs<UpgradeDef>(source)),
          hero(OstvarsObjects::GetThisAs<Hero>(source))
    {
        // The data set's definition takes the place of the one from the source and is what
        // GetKeysBySource is asked for. Should the lookup give none, Add and GetValue treat that
        // like a source without an upgrade.
        if (upgrade && hero)
            upgrade = OstvarsGameDataSet::Instance().GetUpgradeDefByID(upgrade->ID);
    }

    void Add() override
    {
        if (!upgrade || !hero)
            return;
        listeners(hero->IncomingUpgrades().OnSourceAdded, Bind<&CountUpgradeEffectsOnTargetNode::SourceChanged>(this));
        listeners(
            hero->IncomingUpgrades().OnSourceRemoved, Bind<&CountUpgradeEffectsOnTargetNode::SourceChanged>(this));
    }
    void Remove() override { listeners.Clear(); }
    Quad GetValue() const override
    {
        if (!upgrade || !hero)
            return 0;
        // Say the upgrade has 3 keys on the hero and 2 of them are named like key: the result is
        // 2, or 3 if key is empty.
        return std::ranges::count_if(hero->IncomingUpgrades().GetKeysBySource(upgrade),
            [this](const EffectKey* each) { return key.IsEmpty() || each->Key() == key; });
    }

private:
    void SourceChanged(UpgradeDef* changed)
    {
        // Compares IDs, so another definition object of the same upgrade counts as well.
        if (changed && changed->ID == upgrade->ID)
            Changed();
    }

    const Symbol key; // empty: any
    UpgradeDef* upgrade;
    Hero* hero;
    base::Subscriptions listeners;
};

class BonusNode : public ListeningNode
{
public:
    BonusNode(AmountExpressionHandler& formula, Effect& effect, bool asMult)
        : ListeningNode(formula),
          effect(effect),
          asMult(asMult)
    {
    }

    void Add() override { effect.OnBonusesChanged.Add(Bind<&BonusNode::Changed>(this)); }
    void Remove() override { effect.OnBonusesChanged.Remove(Bind<&BonusNode::Changed>(this)); }
    Quad GetValue() const override
    {
        const Quad factor = effect.GetBonusMult();
        // A multiplier of 1.25 comes out as 1.25 for "bonus_mult" and as 25 for "bonus".
        return asMult ? factor : (factor - 1) * 100;
    }

private:
    Effect& effect;
    const bool asMult; // otherwise the amount is in percent
};

std::optional<std::int32_t> WholeNumber(std::string_view text)
{
    // A number too big for 32 bits, such as 3000000000, counts as unreadable instead of wrapping
    // to some other ID.
    const auto number = base::ParseInteger(text);
    return number && std::in_range<std::int32_t>(*number) ? std::optional(static_cast<std::int32_t>(*number))
                                                          : std::nullopt;
}

// The percentage compounds: 10 percent and a count of 3 give 1.1 * 1.1 * 1.1 = 1.331, and a count
// of 0 gives 1.
Quad Compound(Quad percent, Quad count)
{
    return Quad::Pow(1 + percent / 100, static_cast<double>(count));
}

}

// Makes nodes of a formula; no node is an error.
class AmountExpressionHandler::Visitor : public engine::TagVisitor<Ref<Node>, Ref<Node>>
{
public:
    using Arguments = std::span<const engine::CallArgument<Ref<Node>>>;

    explicit Visitor(AmountExpressionHandler& formula) : formula(formula) { }

    Ref<Node> Evaluate(std::string_view token) override
    {
        if (const auto number = base::ParseReal(token))
            return New<NumberNode>(*number);
        // Whatever isn't a number is taken for a key of the data, so a misspelt name still makes a
        // node and doesn't count as an error here.
        return New<DataNode>(*formula.owner, Symbol(token));
    }
    bool ShouldEvaluateArgument(std::string_view function, std::int32_t) override
    {
        // Arguments of these two are formulas themselves. Those of the others are IDs and names
        // that Call reads as raw text; evaluated, a word like "dps_update" would turn into a
        // DataNode. A new function that takes formulas has to be added here.
        return function == "mult_stack" || function == "mult_stack_percent";
    }
    Ref<Node> Call(std::string_view function, Arguments arguments) override;
    Ref<Node> Error() override { return nullptr; }
    bool IsError(const Ref<Node>& node) override { return !node; }
    Ref<Node> CombineInternal(char op, Ref<Node> a, Ref<Node> b) override
    {
        if (op == '+')
            return New<OperatorNode>([](Quad x, Quad y) { return x + y; }, std::move(a), std::move(b));
        // The language that Init sets up has just + and * between two values, so anything but + is
        // a product here. Another operator needs a branch of its own.
        return New<OperatorNode>([](Quad x, Quad y) { return x * y; }, std::move(a), std::move(b));
    }
    Ref<Node> UnaryInternal(char, Ref<Node> value) override
    {
        return New<OperatorNode>([](Quad x, Quad) { return -x; }, std::move(value));
    }
    Ref<Node> GetFinalValue(Ref<Node> value) override { return value; }

private:
    Ref<Node> UpgradeAmount(Arguments arguments, bool greatest) const;

    AmountExpressionHandler& formula;
};

Ref<Node> AmountExpressionHandler::Visitor::Call(std::string_view function, Arguments arguments)
{
    OstvarsGameController& controller = *formula.controller;
    const auto whole = [&](std::size_t index) { return WholeNumber(arguments[index].Unparsed); };
    if (function == "upgrade_amount" || function == "max_upgrade_amount")
        return UpgradeAmount(arguments, function == "max_upgrade_amount");
    if (function == "upgrade_stacks" && !arguments.empty()) {
        // The index may be left out but not misspelt: upgrade_stacks(12) goes without one,
        // upgrade_stacks(12, 1) passes 1, and upgrade_stacks(12, x) drops through to the null at
        // the end, which is an error.
        const auto index = arguments.size() > 1 ? whole(1) : std::nullopt;
        if (whole(0) && (index || arguments.size() == 1))
            return New<UpgradeStacksNode>(formula, controller, *whole(0), index);
    }
    if (function == "hero_effect_internal_count" && arguments.size() == 2 && whole(0))
        return New<HeroEffectInternalCountNode>(formula, controller, *whole(0), Symbol(arguments[1].Unparsed));
    if (function.starts_with("mult_stack") && arguments.size() == 2 && arguments[0].Parsed && arguments[1].Parsed) {
        // The plus sign turns the lambda into a function pointer, so that both branches have one
        // type. With 10 percent and a count of 3 the percent form gives (1.331 - 1) * 100 = 33.1.
        const auto operation = function == "mult_stack" ? &Compound : +[](Quad percent, Quad count) {
            return (Compound(percent, count) - 1) * 100;
        };
        return New<OperatorNode>(operation, arguments[0].Parsed, arguments[1].Parsed);
    }
    Effect& effect = formula.owner->Parent();
    if (function == "count_upgrade_effects_on_target" && arguments.size() <= 1)
        return New<CountUpgradeEffectsOnTargetNode>(
            formula, effect.Source(), arguments.empty() ? Symbol() : Symbol(arguments[0].Unparsed));
    if (function == "bonus" || function == "bonus_mult")
        return New<BonusNode>(formula, effect, function == "bonus_mult");
    return nullptr;
}

// The arguments are the upgrade's id, perhaps the index of an effect, and perhaps "dps_update" or "desc_update" for
// what else it listens to.
Ref<Node> AmountExpressionHandler::Visitor::UpgradeAmount(Arguments arguments, bool greatest) const
{
    UpgradeListeners listeners;
    // Ends up as the count of arguments without the closing word. (57, 2, dps_update) leaves 2 and
    // reads index 2; (57, dps_update) leaves 1 and takes index 0. A lone argument is read as the
    // ID and isn't tested for the words.
    std::size_t numbers = arguments.size();
    if (numbers > 1) {
        listeners.DPS = arguments.back().Unparsed == "dps_update";
        listeners.Description = arguments.back().Unparsed == "desc_update";
        if (listeners.DPS || listeners.Description)
            --numbers;
    }
    if (numbers == 0)
        return nullptr;
    const auto id = WholeNumber(arguments[0].Unparsed);
    const auto index = numbers > 1 ? WholeNumber(arguments[1].Unparsed) : std::optional(0);
    if (!id || !index)
        return nullptr;
    return New<UpgradeAmountNode>(formula, *formula.controller, greatest, *id, *index, listeners);
}

void AmountExpressionHandler::Init(OstvarsGameController& party, EffectKeyHandler& ofHandler, std::string_view formula)
{
    static const engine::ParseParams language("+*", "-");
    controller = &party;
    owner = &ofHandler;
    // controller and owner have to be set before the parsing, since the visitor hands them to the
    // nodes it makes. Nodes keep references to them, so both must outlive the tree.
    Visitor visitor(*this);
    root = Parser::VisitWith(language, formula, visitor);
    if (!root)
        base::Log::Warning(base::Concat(
            "Effect ", owner->Parent().Def().ID, ": the formula \"", formula, "\" can't be read and counts as 0"));
}

// Start and Stop have to alternate: the nodes subscribe at each Add without asking whether they
// already have.
void AmountExpressionHandler::Start()
{
    if (root)
        root->Add();
}

void AmountExpressionHandler::Stop()
{
    if (root)
        root->Remove();
}

// Before Start and after Stop, nodes that find their source in Add, such as UpgradeAmountNode,
// count as 0.
Quad AmountExpressionHandler::GetValue() const
{
    return root ? root->GetValue() : Quad();
}

void AmountExpressionHandler::FireAmountUpdated()
{
    // The value is worked out here only if somebody takes it. OnUpdated comes after it and carries
    // none, so its listeners have to ask for the amount themselves.
    if (OnAmountUpdated)
        OnAmountUpdated(GetValue());
    OnUpdated();
}

}
