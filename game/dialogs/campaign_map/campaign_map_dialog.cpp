#include "game/dialogs/campaign_map/campaign_map_dialog.h"

#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/game_text.h"
#include "game/user/party/user_instance_objective_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t width = 760, height = 560;
constexpr Rect list{20, 50, width - 40, height - 70};
constexpr std::int32_t rowHeight = 84, rowGap = 6;
constexpr Vector2 buttonSize{120, 40};

}

CampaignMapDialog::CampaignMapDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      frame(New<GenericDialogBackground>(game::Text("CAMPAIGNMAPDIALOG_CAMPAIGN_MAP_TEXT"_sym, "Campaign Map"), width,
          height, Bind<&CampaignMapDialog::CloseClicked>(this))),
      adventures(New<Window>())
{
    AddMap();
    addChild(frame);
    message = engine::AddLabel(*this, "", "Verdana16", {.at = list.Position(), .width = list.width, .align = "center"});
    addChild(adventures);
    adventures->SetPosition(list.Position());
    adventures->Layout(std::int32_t(list.width), std::int32_t(list.height), 1, {0, rowGap});
    adventures->DisplayItemSource = Bind<&CampaignMapDialog::MakeRow>(this);
    adventures->DisplayItemReturn = Bind<&CampaignMapDialog::RowLeft>(this);
    const auto blessings = engine::AddButton(
        *this, "Button_SimpleBlue", game::Text("BLESSINGS_TEXT"_sym, "Blessings"), buttonSize, {20, 6});
    blessings->OnClick = Bind<&CampaignMapDialog::BlessingsClicked>(this);
    DialogWidth = width;
    DialogHeight = height;
    DismissOnReload = false;
    BlockerInfo = engine::DialogBlockerInfo(Color::Black);
}

// Fills the screen behind the list.
void CampaignMapDialog::AddMap()
{
    constexpr Vector2 mapSize{1600, 900};
    const engine::EngineSettings& settings = engine::EngineSettings::Instance();
    const Vector2 screen{float(settings.ScreenWidth), float(settings.ScreenHeight)};
    const float scale = std::max(screen.x / mapSize.x, screen.y / mapSize.y);
    const auto map = engine::AddGraphic(*this, "map_lanterns", (Vector2{width, height} - mapSize * scale) / 2);
    map->SetScale(scale);
    map->SetMouseEnabled(false);
    engine::AddBox(*this, {map->X(), map->Y(), mapSize.x * scale, mapSize.y * scale}, Color(0.23f, 0.16f, 0.32f, 0.36f))
        ->SetMouseEnabled(false);
}

void CampaignMapDialog::Show(
    OstvarsGameController* by, UserInstanceObjectiveHandler& of, Callback<void()> closed, bool allowClose)
{
    controller = by;
    objectives = &of;
    onClose = std::move(closed);
    AllowClose = allowClose;
    frame->CloseButton().SetVisible(allowClose);
    adventures->Clear();
    engine::ChangeText(*message, "...");
    objectives->GetCampaignDetails(Bind<&CampaignMapDialog::Loaded>(this));
    ShowDialog();
}

void CampaignMapDialog::Loaded(const Campaigns& loaded)
{
    campaigns = loaded;
    std::vector<AdventureDef*> open;
    for (const Ref<CampaignDef>& campaign : campaigns)
        for (const Ref<AdventureDef>& adventure : campaign->Adventures())
            if (campaign->IsAdventureAvailable(adventure->ID, 0, 0) && !campaign->IsTimeGate())
                open.push_back(adventure);
    engine::ChangeText(*message, open.empty() ? "No adventure is open." : "");
    adventures->SetItems(open, std::int32_t(list.width) - adventures->ScrollBarWidth(), rowHeight);
}

Ref<engine::Drawable> CampaignMapDialog::MakeRow(AdventureDef* adventure)
{
    const auto row = New<engine::Drawable>();
    row->IsGamepadTraversible = true;
    const float rowWidth = list.width - float(adventures->ScrollBarWidth());
    const float textWidth = rowWidth - buttonSize.x - 40;
    engine::AddPanel(*row, "ContainerBox2", {0, 0, rowWidth, rowHeight});
    engine::AddLabel(*row, adventure->Name, "Zhavarr18", {.at = {14, 10}, .outlined = true});
    engine::AddLabel(*row, adventure->Description, "Verdana12", {.at = {14, 36}, .width = textWidth});
    const auto start = engine::AddButton(*row, "Button_SimpleGreen", game::Text("start_adventure"_sym, "Start"),
        buttonSize, {rowWidth - buttonSize.x - 14, (rowHeight - buttonSize.y) / 2});
    start->SetName("start " + adventure->Name);
    start->OnClick = Bind(this, [this, chosen = Ref(adventure)] {
        objectives->StartAdventure(*chosen, Bind<&CampaignMapDialog::AdventureStarted>(this));
    });
    return row;
}

void CampaignMapDialog::BlessingsClicked()
{
    GameDialogs::Instance().ShowBlessingsDialog(controller);
}

void CampaignMapDialog::CloseClicked()
{
    onClose();
    Hide();
}

}
