/*
 * Draws a map pin with a player's hero in it, and beside it a box with role, name, damage and
 * perhaps a start button. Init fills everything for one player and subscribes to his damage. From
 * then on each update runs ShowDPS, which renews the number and lays out the box again. Clear ends
 * the updates but leaves the picture.
 */
#include "game/dialogs/trials/trials_role_marker.h"

#include "base/text.h"
#include "engine/display/drawable_button.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/trials_player_def.h"
#include "game/defs/campaigns/trials_role_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/trials/trials_look.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr Vector2 feet{0, -40};
constexpr float figureScale = 0.6f;
constexpr std::int32_t maskLayer = 2;
constexpr Vector2 boxPlace{56, -115}, boxSize{150, 78}, startSize{98, 40};
constexpr float padding = 12, ownWidth = 226;

// True while the current objective of the running instance is this role's adventure. Without an
// instance or an objective it is false.
bool IsPlaying(const TrialsRoleDef& role)
{
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    const AdventureDef* const adventure = party ? party->GetActiveCampaignData().CurrentObjective() : nullptr;
    return adventure && adventure->ID == role.AdventureID;
}

}

TrialsRoleMarker::TrialsRoleMarker()
    : pin(engine::AddGraphic(*this, "Trials_RolePin")),
      mask(engine::AddGraphic(*this, "Trials_RolePinMask")),
      figure(engine::AddGraphic(*this, "", feet)),
      frame(engine::AddPanel(*this, "Trials_Shade")),
      role(engine::AddLabel(*this, "", "Zhavarr14")),
      name(engine::AddLabel(*this, "", "Verdana12", {.color = TrialsLook::Pale})),
      dps(engine::AddLabel(*this, "", "Verdana12", {.color = TrialsLook::Butter})),
      startButton(engine::AddButton(*this, "Button_SimpleGreen", "", startSize))
{
    IsGamepadTraversible = true;
    startButton->SetButtonText(game::Text("start"_sym, "Start"), "Zhavarr16");
    mask->SetMask(maskLayer);
    // Cuts the figure to the shape of the pin, so a large hero does not stick out of it.
    figure->SetMaskedBy(mask);
    figure->SetScale(figureScale);
    figure->UseRealTime = true;
}

void TrialsRoleMarker::Init(TrialsPlayerDef& shown)
{
    // A marker can be given another player. Without this the former one's damage updates would
    // still arrive here.
    Clear();
    player = &shown;
    damage(player->OnDPSUpdated, Bind<&TrialsRoleMarker::ShowDPS>(this));
    pin->gotoAndStop(player->IsActivePlayer() ? 1 : 0);
    HeroDef* const def = player->GetHeroDef();
    // A player may have no hero. Then the pin stays empty, while the box is filled as usual.
    figure->SetVisible(def);
    if (def) {
        const HeroDef& hero = def->GetQueryHeroDef(DefQueryType::Base);
        figure->LoadFromGraphicID(hero.Graphic);
        figure->SetSequence(hero.AnimationFrames.Idle());
        figure->gotoAndPlay(0);
    }
    engine::ChangeText(*role, player->RoleDef->Name);
    TrialsLook::ShowPlayerName(*name, player->Name());
    // Just the active player gets the button, and not while he is already in that adventure. This
    // has to be settled before ShowDPS, which makes room for a visible button.
    startButton->SetVisible(player->IsActivePlayer() && !IsPlaying(*player->RoleDef));
    ShowDPS();
}

// Places the whole box and not just the number, since a longer number can widen it.
void TrialsRoleMarker::ShowDPS()
{
    engine::ChangeText(*dps, base::Concat(player->DPS(), " ", game::Text("DPS_TEXT"_sym, "DPS")));
    const engine::Arrangement lines = engine::Column(2, {role, name, dps});
    lines.PlaceAt(boxPlace + Vector2{padding, std::floor((boxSize.y - lines.Size().y) / 2)});
    const float beside = startButton->Visible() ? startSize.x + padding : 0;
    const float width = std::max(startButton->Visible() ? ownWidth : boxSize.x, lines.Size().x + 2 * padding + beside);
    frame->SetPosition(boxPlace);
    frame->SetWidth(width);
    frame->SetHeight(boxSize.y);
    // Sits 8 inside the lower right corner and so moves along when the box widens.
    startButton->SetPosition(boxPlace + Vector2{width - startSize.x - 8, boxSize.y - startSize.y - 8});
}

}
