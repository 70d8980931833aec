/*
 * Builds the sidebar beside the chest dialog: a title, the scrolling chest list and up to two
 * buttons, over a gradient with drifting particles. It decides nothing itself, as clicks on the
 * list and the buttons are bound straight to methods of the dialog, which therefore has to outlive
 * the panel. Layout works from the bottom up: the buttons are placed first, and the list gets the
 * space between them and the title. The owner starts and stops the particles and disables the
 * panel's input as needed.
 */
#include "game/dialogs/open_chest/open_chest_inventory_panel.h"

#include "engine/display/drop_shadow_text.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/dialogs/chests/open_chest_dialog.h"
#include "game/dialogs/open_chest/chest_scroll.h"
#include "game/game_text.h"
#include "game/visuals/effects/particle_system.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

const Color feltLow = Color::FromHex(0x2a2142), feltHigh = Color::FromHex(0x3d3059);
const Color duskLow{0.48f, 0.23f, 0.47f, 0.45f}, duskHigh{0.48f, 0.23f, 0.47f, 0};
const Color firefly = Color::FromHex(0xffd98a);
constexpr float margin = 8, greyed = 0.4f;

bool InEnglish()
{
    return GameSettings::Instance().Language() == GameLanguage::English;
}

}

OpenChestInventoryPanel::OpenChestInventoryPanel(OpenChestDialog& of)
    : dialog(of),
      background(engine::AddBox(*this, {}, feltLow)),
      backgroundGradient(engine::AddBox(*this, {}, duskLow)),
      fireflies(New<ParticleSystem>()),
      mainTitle(New<engine::DropShadowText>()),
      chestScroll(New<ChestScroll>(of))
{
    // Children added later are drawn over earlier ones, so the particles lie above the backgrounds
    // but behind the title, the list and the buttons.
    addChild(&fireflies->ParticleLayer());
    addChild(fireflies);
    divider = engine::AddPanel(*this, "BGThick_Solid_BreakLine");
    addChild(mainTitle);
    addChild(chestScroll);
    visitShopButton = engine::AddButton(*this, "Button_SimpleBlue", "", {164, 74});
    codeRedemptionButton = engine::AddButton(*this, "Button_SimpleBlue", "", {164, 74});
    codeRedemptionButton->SetVisible(GameSettings::Instance().NewCodeRedemption);
    for (const Ref<engine::DrawableButton>& button : {visitShopButton, codeRedemptionButton}) {
        button->MatchTextSize = false;
        button->SetUseDropShadow(true);
        button->SetDropShadowTint(UIConstants::ButtonColors::BlueShadow);
    }
    chestScroll->ChestClicked = Bind<&OpenChestDialog::SidebarChestClicked>(&dialog);
    visitShopButton->OnClick = Bind<&OpenChestDialog::VisitShopClicked>(&dialog);
    codeRedemptionButton->OnClick = Bind<&OpenChestDialog::CodeLockboxClicked>(&dialog);
    SetUpParticles();
}

void OpenChestInventoryPanel::SetUpParticles()
{
    fireflies->SetParticleGraphic("GlowCircle20");
    fireflies->RemoveDrawablesWhenDone = false;
    fireflies->SpawnRate = 5;
    fireflies->SetBaseScale(0.2f);
    fireflies->ScaleJitter = 0.1f;
    fireflies->InitialVelocity = {0, -45};
    fireflies->VelocityDamp = 0.003f;
    fireflies->SetTimeToLive(6);
    fireflies->AlphaJitter = 0.5f;
    // The arguments are a value and the part of the lifetime at which it holds: a particle fades
    // in during the first tenth of its life, then fades out slowly until the end.
    fireflies->AlphaLerp.Add(0, 0);
    fireflies->AlphaLerp.Add(1, 0.1f);
    fireflies->AlphaLerp.Add(0, 1);
    fireflies->TintLerp.Add(firefly);
}

void OpenChestInventoryPanel::StartParticleSystem()
{
    OstvarsGameController* const controller = dialog.Controller();
    // The particles also run without a controller, in which case no game instance is passed.
    fireflies->Activate(controller ? &controller->GameInstance() : nullptr);
}

void OpenChestInventoryPanel::StopParticleSystem()
{
    fireflies->Deactivate();
}

void OpenChestInventoryPanel::SetEnabled(bool to)
{
    // The list has no disabled look of its own here, so it is faded and its children are cut off
    // from the mouse, while the buttons are disabled directly.
    chestScroll->SetAlpha(to ? 1 : greyed);
    chestScroll->SetMouseChildren(to);
    visitShopButton->SetEnabled(to);
    codeRedemptionButton->SetEnabled(to);
}

void OpenChestInventoryPanel::Layout(std::int32_t width, std::int32_t height)
{
    background->Sprite().SetAsBox(width, height, feltLow, feltHigh);
    backgroundGradient->Sprite().SetAsBox(width, height, duskLow, duskHigh);
    fireflies->SpawnShape = ParticleSystem::GetBoxSpawnShape({0, float(height) / 2, float(width), float(height)});
    // Centred on nothing but the right edge, the divider reaches 5 beyond the panel at the top and
    // the bottom.
    divider->SetPosition({float(width), -5});
    divider->SetHeight(float(height) + 10);
    mainTitle->SetTextAreaWidth(float(width));
    mainTitle->SetText(game::Text("CHEST_TEXT"_sym, "Chest\nInventory"), "Zhavarr20", "center", 0.9f);
    mainTitle->SetPosition({0, 15});

    // Both buttons share a square at the bottom.
    const bool hasCodes = GameSettings::Instance().NewCodeRedemption;
    const std::int32_t buttonWidth = width - 2 * std::int32_t(margin);
    // Two buttons and their gaps fill the square. For a width of 200 each is 84 high, which leaves
    // 16 between them and 8 at either end.
    const std::int32_t buttonHeight = width / 2 - 16;
    const auto place = [&](engine::DrawableButton& button, float part, std::string_view text) {
        button.SetDimensions(buttonWidth, buttonHeight);
        // The part is where the button's middle lies within the square. In a panel of 200 by 800
        // the square starts at 600, so 0.25 gives 608 to 692 and 0.75 gives 708 to 792. A lone
        // shop button at 0.5 takes 658 to 742.
        button.SetPosition({margin, std::floor(float(height - width) + part * float(width) - float(buttonHeight) / 2)});
        button.SetButtonText(text, InEnglish() ? "Zhavarr20" : "Zhavarr18");
    };
    place(*visitShopButton, hasCodes ? 0.75f : 0.5f,
        game::Text("OPENCHESTINVENTORYPANEL_VISIT_THE_TEXT"_sym, "Visit the Shop"));
    // Placed even while hidden, because the height of the list below is measured from it.
    place(*codeRedemptionButton, 0.25f, game::Text("unlock_locked_chest"_sym, "Unlock a Locked Chest"));

    // Needs the title's text and width to be set already, since they determine its height.
    const float top = mainTitle->Y() + std::ceil(mainTitle->TextHeight()) + 25;
    chestScroll->SetPosition({0, top});
    chestScroll->Layout(width, std::int32_t(codeRedemptionButton->Y() - 25 - top));
}

}
