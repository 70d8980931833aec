/*
 * Keeps track of a gold piece that Skelv can find and lose, and which gives him a buff while he
 * has it. A kill may drop the coin, PickUp makes it his once it has flown to him, and a sword
 * strike or his ultimate may lose it again. SetPiece is the way from one state to the next and
 * tells the others through PieceChanged if he gains or loses it. A statistic of the party
 * remembers the piece while the ability is away.
 */
#include "game/effects/heroes/skelv/skelv_one_gold_piece_handler.h"

#include "engine/core/simple_tween.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/drops/goober_data.h"
#include "game/visuals/drops/goober_manager.h"

namespace game
{

using engine::SimpleTween;

namespace
{

constexpr std::int32_t swordAttack = 486;
constexpr std::int32_t coinGraphic = 12853, smallCoinGraphic = 12854;

Vector2 HandOf(const Hero& hero) // on the screen
{
    // A hero without a slot has no place on the screen, so the zero point stands in for it.
    return hero.Slot() ? hero.Slot()->GetTargetLocationGlobal() - Vector2{0, 60} : Vector2();
}

}

// Benched and dead heroes are included, so questions about the piece are answered for them too. No
// hero or no party gives null.
SkelvOneGoldPieceHandler* SkelvOneGoldPieceHandler::Of(Hero* hero)
{
    const OstvarsGameController* const party = hero ? hero->Controller() : nullptr;
    return party ? GetHandler<SkelvOneGoldPieceHandler>(hero, "skelv_one_gold_piece"_sym,
                       ParentMode::DontIncludeParents, &party->ControllerIncludeBenchedAndDeadHeroesQueryParams())
                 : nullptr;
}

void SkelvOneGoldPieceHandler::AddEffect()
{
    using H = SkelvOneGoldPieceHandler;
    if (!hero)
        return;
    // PickUp stores 1 and a loss stores 0. A coin that is still in flight is not stored, so here
    // it counts as lost.
    piece = StatHandlerInstanced().SkelvOneGoldPiece == 1 ? Piece::PickedUp : Piece::Lost;
    PieceChanged(); // also without the piece: who asked before he had the ability got no answer
    listen(campaignEvents->MonsterKilled, Bind<&H::MonsterKilled>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&H::AttackEnded>(this));
}

void SkelvOneGoldPieceHandler::RemoveEffect()
{
    // The statistic is left alone on purpose of this rule: Remember is not called, so AddEffect
    // can give the piece back.
    if (hero)
        SetPiece(Piece::Lost); // until he has the ability again
    HideLoss();
}

void SkelvOneGoldPieceHandler::SetPiece(Piece to)
{
    // Compared before and after, so a step that makes no difference to having the piece neither
    // switches the buff nor fires the event.
    const bool had = HasShinyGoldPiece();
    piece = to;
    if (had != HasShinyGoldPiece())
        PieceChanged();
}

void SkelvOneGoldPieceHandler::PieceChanged()
{
    EffectKeyHandler* const buff = effect->GetEffectKeyByKey("buff_upgrades"_sym);
    if (!buff)
        return;
    // The buff is switched before the event is fired, so listeners find it already in its new
    // state.
    if (HasShinyGoldPiece())
        buff->ApplyEffect();
    else
        buff->UnapplyEffect(UnapplyReason::MayReturn);
    OnGoldPieceChanged()(*activeCampaign, *hero, HasShinyGoldPiece());
}

void SkelvOneGoldPieceHandler::Remember(QuellaneGameInstance& party, bool has)
{
    party.StatHandler().SetStatValue("SkelvOneGoldPiece"_sym, has ? 1 : 0);
}

bool SkelvOneGoldPieceHandler::GetHasOneGoldPiece(Hero* hero)
{
    const auto* const handler = Of(hero);
    return handler && handler->HasShinyGoldPiece();
}

// --- He finds it

void SkelvOneGoldPieceHandler::MonsterKilled(ActiveCampaignData&, Monster& monster)
{
    // The amount is in percent: at 25, a roll of 0.3 drops nothing. While a coin is dropped or
    // picked up, kills drop no other.
    if (piece != Piece::Lost
        || engine::Utils::RandomDouble() > static_cast<double>(effectKey->GetDefaultComputedAmount() / 100))
        return;
    SetPiece(Piece::Dropped);
    HideLoss();
    // The pickup is bound to the party and not to this handler, so it is still remembered if the
    // ability ends while the coin flies. The other two callbacks need the handler and are bound to
    // it.
    controller->GetGooberManager().AddGenericGoober(smallCoinGraphic, coinGraphic, monster.Position(),
        Bind(this, [this] { return HandOf(*hero); }),
        Bind(gameInstance, [party = gameInstance, finder = Weak<Hero>(hero)] { PickUp(*party, finder); }),
        Bind(this, [](GooberData& coin) { coin.FlyTime = 1; }));
}

void SkelvOneGoldPieceHandler::PickUp(QuellaneGameInstance& party, Hero* hero)
{
    // Stored first and in any case. The handler is looked up afresh, since the hero may be gone,
    // have lost the ability or belong to another party by now.
    Remember(party, true);
    if (auto* const handler = Of(hero); handler && handler->gameInstance == &party)
        handler->SetPiece(Piece::PickedUp);
}

// --- He loses it

void SkelvOneGoldPieceHandler::AttackEnded(ActiveCampaignData&, Hero& by, HeroAttackInstance& attack)
{
    // Strikes with the sword put the piece at risk, other attacks do not. The chance in the data
    // is in percent.
    if (&by == hero && attack.GetAttackDef() && attack.GetAttackDef()->ID == swordAttack)
        PerhapsLose(SafeRead::Int(Data(), "loss_chance"_sym) / 100.);
}

void SkelvOneGoldPieceHandler::CannonLaunched()
{
    PerhapsLose(UltLossChance());
}

double SkelvOneGoldPieceHandler::GetUltLossChance(Hero* hero)
{
    const auto* const handler = Of(hero);
    return handler ? handler->UltLossChance() : 0;
}

// The shorter the cooldown of his ultimate, the smaller the chance.
double SkelvOneGoldPieceHandler::UltLossChance() const
{
    const AttackDef* const ultimate = hero->UltimateAttack();
    if (!ultimate)
        return 0;
    // These numbers belong to the ultimate's own data, not to this effect's.
    const Json& data = ultimate->AnimationInfo()->AllData;
    const double seconds = SafeRead::Double(data, "seconds_per_stack"_sym, 4.5);
    // Counts the full steps by which the cooldown is shortened. With the defaults, 100 seconds cut
    // to 82 are 18 / 4.5 = 4 stacks, so the chance is 0.4 * (1 - 0.025 * 4) = 0.36. Cut to 80 it
    // is the same, as parts of a step are dropped. A step of 0 or less counts no stacks and avoids
    // the division.
    const double stacks
        = seconds > 0 ? std::floor((ultimate->BaseCooldownTime - ultimate->CooldownTime()) / seconds) : 0;
    return SafeRead::Int(data, "base_chance_to_drop_coin"_sym, 40) / 100.
        * (1 - SafeRead::Double(data, "reduction_per_stack"_sym, 2.5) / 100 * stacks);
}

void SkelvOneGoldPieceHandler::PerhapsLose(double chance)
{
    constexpr float soon = 3;
    if (!HasShinyGoldPiece() || engine::Utils::RandomDouble() > chance)
        return;
    SetPiece(Piece::Lost);
    // Unlike RemoveEffect, a real loss is stored, so the piece does not come back with the
    // ability.
    Remember(*gameInstance, false);
    if (!gameInstance->IsHeadless())
        ShowLoss();
    StartTimer(afterLoss, soon, Bind(this, [this] {
        // Asked when the timer ends, not when a coin is found. A coin that has dropped but is
        // still flying counts as well.
        if (piece != Piece::Lost)
            StatHandlerInstanced().CountForAccount("SkelvMyGoldPiece"_sym);
    }));
}

void SkelvOneGoldPieceHandler::ShowLoss()
{
    constexpr float depth = 500;
    engine::Drawable& layer = controller->GameScreen().GooberFlyLayer();
    // HandOf gives a place on the screen, which has to be turned into one within the layer.
    const Vector2 hand = layer.GlobalToLocal(HandOf(*hero));
    const auto coin = New<engine::Drawable>(coinGraphic);
    coin->SetMouseEnabled(false);
    coin->SetPosition(hand);
    layer.addChild(coin);
    lost = coin;
    // The coin sinks and fades together: halfway it is 250 below the hand and half transparent. It
    // leaves the layer when the tween finishes.
    const auto fall = New<SimpleTween>(Bind(coin,
                                           [coin = coin.Get(), hand](float part) {
                                               coin->SetXYUnrounded(hand + Vector2{0, depth * part});
                                               coin->SetAlpha(1 - part);
                                           }),
        &SimpleTween::StrongEaseInOut, 0.f, 1.f, 3.f);
    fall->OnFinish = Bind<&engine::Drawable::RemoveFromParent>(coin.Get());
}

void SkelvOneGoldPieceHandler::HideLoss()
{
    // Called when a new coin drops, too, so the lost one is not seen falling beside it.
    if (lost)
        lost->RemoveFromParent();
}

}
