/*
 * Turns the party's gold into a lasting deposit, kept as an account stat and shown as stacks on
 * two of the effect's keys. AreaCompleted draws by chance, deposits, empties the purse and
 * registers CarryOff for the formation's next way off. CarryOff takes over the formation's
 * callback and walks him past the left edge under a shower of coins, and HasLeft calls it at the
 * end. RemoveEffect also runs HasLeft, so a walk cut short doesn't hold up the formation. Areas
 * passed offline go through CatchUp, and Devrinna's ultimate adds to the deposit and swaps his
 * idle and walk sequences.
 */
#include "game/effects/heroes/wezzo/wezzo_offshore_accounting_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/looks_random.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

using engine::Drawable;

namespace
{

constexpr std::int32_t buffs[] = {1, 2}; // indexes of the effect's keys
constexpr std::int32_t leaving = 8, changedIdle = 4, changedWalk = 5; // sequences of his figure

void Loop(Drawable& figure, std::int32_t sequence)
{
    figure.SetStopAtEnd(false);
    figure.SetSequence(sequence);
    figure.gotoAndPlay(0);
}

void Face(Drawable& figure, float direction)
{
    figure.SetScaleX(std::abs(figure.ScaleX()) * direction);
}

}

// Coins that fly from the party's purse into his arms.
class WezzoOffshoreAccountingHandler::GoldShower : public base::Object
{
public:
    explicit GoldShower(FormationCharacter& carrier)
        : carrier(&carrier),
          layer(carrier.GameController().GameScreen().GooberFlyLayer())
    {
        engine::EnterFrameManager::Instance().Add(this, Bind<&GoldShower::Update>(this));
    }

    // May run twice: from Update when the time is up, then from StopGold, which still holds the
    // shower. The exchange leaves the second run no coins.
    void End()
    {
        engine::EnterFrameManager::Instance().Remove(this);
        for (const Ref<Drawable>& coin : std::exchange(coins, {}))
            coin->RemoveFromParent();
    }

private:
    void Update(float elapsed)
    {
        constexpr float pourTime = 1, flyTime = 5, perSecond = 240, speed = 1800;
        passed += elapsed;
        if (passed > flyTime || !carrier)
            return End();
        // Pours by time, not by frame: after half a second 120 coins are out however long the
        // frames were, and from one second on the total stays at 240.
        for (; poured < perSecond * std::min(passed, pourTime); ++poured)
            Pour();
        // Taken anew each frame, since he walks while the coins fly.
        const Vector2 arms = carrier->Position() - Vector2{0, 100};
        std::erase_if(coins, [&](const Ref<Drawable>& coin) {
            const Vector2 way = arms - coin->Position();
            const float step = speed * elapsed, distance = way.Length();
            // A coin arrives within 25 or within one step, whichever is more. A frame of 0.05
            // seconds has a step of 90; without this the coin would shoot past him and turn back.
            // It also keeps a distance of 0 out of the division below.
            if (distance < std::max(25.f, step)) {
                coin->RemoveFromParent();
                return true;
            }
            coin->SetXYUnrounded(coin->Position() + way * (step / distance));
            return false;
        });
    }
    void Pour()
    {
        const auto coin = New<Drawable>(69);
        coin->SetMouseEnabled(false);
        coin->SetScale(0.75f);
        coin->SetPosition(Vector2{75, 50} + Vector2{engine::LooksJitter(10), engine::LooksJitter(10)});
        layer.addChild(coin);
        coins.push_back(coin);
    }

    // Weak, so that Update notices when the figure is gone and ends the shower.
    const Weak<FormationCharacter> carrier;
    Drawable& layer;
    std::vector<Ref<Drawable>> coins;
    float passed = 0; // seconds
    // Counts arrived coins too; the size of the list would shrink with them and let Update pour
    // on.
    int poured = 0;
};

void WezzoOffshoreAccountingHandler::AddEffect()
{
    using H = WezzoOffshoreAccountingHandler;
    SetBuffs();
    ShowDeposit(Deposited());
    listen(campaignEvents->AreaCompleted, Bind<&H::AreaCompleted>(this));
    listen(campaignEvents->HeroTransitionOffComplete, Bind<&H::StopGold>(this));
    listen(campaignEvents->DevrinnaUltimateUsed, Bind<&H::Change>(this));
    listen(campaignEvents->DevrinnaUltimateEnded, Bind<&H::ChangeBack>(this));
    if (hero)
        listen(hero->EffectKeys().EffectKeyAmountChanged, Bind<&H::AmountChanged>(this));
}

void WezzoOffshoreAccountingHandler::RemoveEffect()
{
    formation->RemoveTransitionOverride(
        TransitionDirection::OffToRight, Bind<&WezzoOffshoreAccountingHandler::CarryOff>(this));
    // If he is still walking, this calls the formation's callback, which would otherwise never
    // come.
    HasLeft();
    StopGold();
    ChangeBack();
    // Clears only the stacks on the keys. The account keeps the deposit, and AddEffect shows it
    // again.
    ShowDeposit(0);
    for (const std::int32_t index : buffs)
        if (EffectKeyHandler* const buff = effect->GetEffectKeyAtIndex(index))
            buff->SetAmount(0);
}

// --- The deposit

void WezzoOffshoreAccountingHandler::SetBuffs()
{
    const Symbol names[] = {"traveling_entertainer_buff"_sym, "busking_buff"_sym};
    for (std::size_t i = 0; i < std::size(buffs); ++i)
        if (EffectKeyHandler* const buff = effect->GetEffectKeyAtIndex(buffs[i])) {
            buff->SetAmount(SafeRead::Float(Data(), names[i]));
            buff->ApplyEffect();
        }
}

void WezzoOffshoreAccountingHandler::AmountChanged(EffectKeyCollection&, EffectKey& key)
{
    if (&key == effectKey)
        SetBuffs();
}

std::int32_t WezzoOffshoreAccountingHandler::Deposited() const
{
    return static_cast<std::int32_t>(StacksDataBinderHandler::GetAccountStat(*gameInstance, "WezzoDeposit"_sym));
}

void WezzoOffshoreAccountingHandler::ShowDeposit(std::int32_t count)
{
    for (const std::int32_t index : buffs)
        if (const EffectKeyHandler* const buff = effect->GetEffectKeyAtIndex(index))
            if (EffectStacks* const stacks = buff->Stacks())
                stacks->SetStackCount(count);
}

// Stacks above the limit stay: the limit falls whenever the adventure begins again.
void WezzoOffshoreAccountingHandler::Deposit(double stacks)
{
    // With a multiplier of 1.5 and area 101 as the highest, the limit is 150: a deposit of 145
    // plus 9 becomes 150, while one of 160 is left as it is. At area 1 the limit is 0.
    const double limit = std::trunc(SafeRead::Float(Data(), "deposit_stack_cap_mult"_sym)
        * static_cast<float>(activeCampaign->HighestAvailableAreaLevel() - 1));
    const double now = std::min(Deposited() + std::trunc(stacks), limit);
    if (now <= Deposited())
        return;
    StacksDataBinderHandler::SetAccountStat(*gameInstance, "WezzoDeposit"_sym, base::ToInt32(now));
    ShowDeposit(Deposited());
}

std::int32_t WezzoOffshoreAccountingHandler::GoldExponent() const
{
    // A negative exponent counts as 0.
    return std::max(0, static_cast<std::int32_t>(engine::Utils::OrdersOfMagnitude(activeCampaign->Gold())));
}

void WezzoOffshoreAccountingHandler::AreaCompleted()
{
    if (gameInstance->InOfflineMode()) // CatchUp counts those areas
        return;
    // The amount is a percentage: 20 becomes a chance of 0.2, and a draw at or above it leaves the
    // gold alone.
    if (engine::Utils::RandomFloat() >= static_cast<float>(effectKey->GetDefaultComputedAmount()) * 0.01f)
        return;
    // Must come before the purse is emptied, because the exponent is read from the gold.
    Deposit(GoldExponent());
    activeCampaign->SetGold(0);
    const TransitionOverride carry = Bind<&WezzoOffshoreAccountingHandler::CarryOff>(this);
    formation->RemoveTransitionOverride(TransitionDirection::OffToRight, carry); // of an area that nobody left
    formation->AddTransitionOverride(TransitionDirection::OffToRight, carry);
}

void WezzoOffshoreAccountingHandler::CatchUp(const OfflineSpan& span)
{
    // Uses the average instead of a draw for each area: a chance of 25%, 40 areas and an exponent
    // of 12 give 0.25 * 40 * 12 = 120 stacks. The gold itself is not taken here.
    Deposit(std::floor(static_cast<float>(effectKey->GetDefaultComputedAmount()) * 0.01f
        * static_cast<float>(span.EndArea - span.StartArea) * static_cast<float>(GoldExponent())));
}

// --- His way off

void WezzoOffshoreAccountingHandler::CarryOff(Callback<void()> done)
{
    constexpr float speed = 300, beyondEdge = 150;
    // Good for one way off only; AreaCompleted registers it again after the next lucky draw.
    formation->RemoveTransitionOverride(
        TransitionDirection::OffToRight, Bind<&WezzoOffshoreAccountingHandler::CarryOff>(this));
    FormationCharacter* const figure = Character();
    // With no figure to walk, the formation is told at once, or it would wait for nothing.
    if (!figure)
        return done();
    onLeft = std::move(done);
    figure->StopAnimation(); // an attack would wait for its own frames
    Face(figure->HeroGraphic(), -1);
    Loop(figure->HeroGraphic(), leaving);
    const float edge = static_cast<float>(controller->PlayAreaRect().PlayAreaLeft());
    // With the edge at 0 and his slot at 450 he covers 600, which at speed 300 makes a duration of
    // 2.
    const float from = hero->Slot()->SlotBasePosition().x, to = edge - beyondEdge;
    walk.Init(Bind<&WezzoOffshoreAccountingHandler::Walk>(this), engine::SimpleTween::EaseLinear, from, to,
        std::abs(from - to) / speed);
    walk.OnFinish = Bind<&WezzoOffshoreAccountingHandler::HasLeft>(this);
    // An earlier shower must end before gold is replaced, since this is the handler's only hold on
    // it.
    StopGold();
    if (!gameInstance->IsHeadless())
        gold = New<GoldShower>(*figure);
}

void WezzoOffshoreAccountingHandler::Walk(float x)
{
    // Without a figure the tween still runs to its end, so HasLeft is called all the same.
    if (FormationCharacter* const figure = Character())
        figure->SetHeroPos({x, hero->Slot()->SlotBasePosition().y}, false);
}

void WezzoOffshoreAccountingHandler::HasLeft()
{
    walk.Stop();
    if (!onLeft)
        return;
    if (FormationCharacter* const figure = Character())
        Face(figure->HeroGraphic(), 1);
    onLeft.CallOnce();
}

void WezzoOffshoreAccountingHandler::StopGold()
{
    if (const Ref<GoldShower> ended = std::exchange(gold, nullptr))
        ended->End();
}

// --- Devrinna's ultimate

void WezzoOffshoreAccountingHandler::Change()
{
    // One percent of the deposit, but at least 1: 30 gives 1, and 250 gives 2.5, which Deposit
    // cuts to 2.
    Deposit(std::max(1., Deposited() * 0.01));
    FormationCharacter* const figure = Character();
    // The flag is set only when there is a figure, so ChangeBack has nothing to undo otherwise.
    // The deposit above is made in either case.
    if (!figure || std::exchange(hasChanged, true))
        return;
    hero->AnimationFrames().OverrideIdle = changedIdle;
    hero->AnimationFrames().OverrideWalk = changedWalk;
    // A running attack keeps its own sequence.
    if (!hero->Attacking())
        Loop(figure->HeroGraphic(), changedIdle);
}

void WezzoOffshoreAccountingHandler::ChangeBack()
{
    if (!std::exchange(hasChanged, false))
        return;
    hero->AnimationFrames().OverrideIdle.reset();
    hero->AnimationFrames().OverrideWalk.reset();
    hero->AnimationFrames().OverrideGetHit.reset();
    if (FormationCharacter* const figure = Character(); figure && !hero->Attacking())
        figure->SetNormalGraphicState();
}

}
