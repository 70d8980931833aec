/*
 * Chooses, for each campaign, the saved formation that a core loads. Show blanks the panel and
 * asks for the saves; when they arrive, SavesLoaded fills the campaign box and selects the party's
 * current campaign. CampaignSelected then looks up the core's save for that campaign and sets the
 * preview, text and buttons to match. Choosing another save writes it to the core and runs
 * CampaignSelected again, so the display is built in one place.
 */
#include "game/dialogs/automation/settings/tikkor_auto_config_formation_panel.h"

#include "base/sort_key.h"
#include "base/text.h"
#include "engine/display/drawable_button.h"
#include "engine/ui/kit.h"
#include "engine/ui/lists/dropdown_box.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/battle/formation_save_v2_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/patron_def.h"
#include "game/dialogs/dialog_types.h"
#include "game/dialogs/formation_save/formation_save_preview_portrait.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_instance_formation_save_handler.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/party/user_instance_data.h"

namespace game
{

namespace
{

constexpr std::int32_t boxHeight = 30;
constexpr Vector2 buttonSize{116, 32};
constexpr float gap = 8, infoHeight = 34;

// Events come last, by name.
bool ComesBefore(const TikkorFormationData& a, const TikkorFormationData& b)
{
    // When just one of the two is an event, the other comes first. Two events compare by name, and
    // two ordinary entries by campaign, patron and tier, so (1, 0, 0) precedes (1, 2, 1), which
    // precedes (2, 0, 0).
    if (a.IsEventCampaign != b.IsEventCampaign)
        return b.IsEventCampaign;
    if (a.IsEventCampaign)
        return base::SortKey(a.CampaignName) < base::SortKey(b.CampaignName);
    return std::tie(a.CampaignID, a.PatronID, a.PatronTier) < std::tie(b.CampaignID, b.PatronID, b.PatronTier);
}

}

TikkorAutoConfigFormationPanel::TikkorAutoConfigFormationPanel()
    : TikkorAutoConfigPanel(TikkorAutoTask::Formation, game::Text("set_formation"_sym, "Set Formation"),
          game::Text("pick_formation_to_be_loaded"_sym,
              "Pick a formation to be automatically loaded during adventures on the selected campaign.")),
      campaigns(New<engine::DropdownBox<std::int32_t>>()),
      preview(New<FormationSavePreviewPortrait>(false)),
      info(engine::AddLabel(*this, "", "Verdana12", {.width = 1, .align = "center"})),
      chooseButton(engine::AddButton(*this, "Button_SimpleGreen", game::Text("choose"_sym, "Choose"), buttonSize)),
      editButton(engine::AddButton(
          *this, "Button_SimpleBlue", game::Text("specs_slash_feats"_sym, "Specializations/Feats"), buttonSize))
{
    info->IsCheckedText = true;
    addChild(preview);
    addChild(campaigns);
    campaigns->MakeMenu();
    campaigns->OnItemSelected.Add(Bind<&TikkorAutoConfigFormationPanel::CampaignSelected>(this));
    chooseButton->OnClick = Bind<&TikkorAutoConfigFormationPanel::ChooseFormation>(this);
    editButton->OnClick = Bind<&TikkorAutoConfigFormationPanel::EditFormation>(this);
}

void TikkorAutoConfigFormationPanel::Show()
{
    // Forgets the previous core's choice, so that nothing of it can be edited or shown while the
    // saves load.
    campaignID = 0;
    formation = nullptr;
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{campaigns, preview, info})
        part->SetVisible(false); // until the saves have come
    chooseButton->SetEnabled(false);
    editButton->SetEnabled(false);
    controller->GameInstance().FormationSaveHandler().FillAllSaveData(
        Bind(this, [this, asked = Ref<TikkorCoreData>(core)](bool success) {
            if (success && core == asked)
                SavesLoaded();
        }));
}

// --- Campaigns

void TikkorAutoConfigFormationPanel::SavesLoaded()
{
    const UserInstanceFormationSaveHandler& saves = controller->GameInstance().FormationSaveHandler();
    std::vector<std::int32_t> ids;
    // A campaign is listed only if it has both formation data and an entry among the saves.
    for (const auto& [id, data] : saves.TikkorFormationLookup())
        if (saves.FormationSavesByCampaign().Contains(id))
            ids.push_back(id);
    // The ids were taken from this same lookup, so both Find calls succeed and can be
    // dereferenced.
    std::ranges::sort(ids, [&](std::int32_t a, std::int32_t b) {
        return ComesBefore(**saves.TikkorFormationLookup().Find(a), **saves.TikkorFormationLookup().Find(b));
    });
    const UserInstanceData* const party = UserData::Instance().GetInstanceData(core->InstanceID);
    const std::int32_t current = party ? party->GetInstanceSummary().FormationCampaignID : -1;
    campaigns->SetVisible(!ids.empty());
    // The box takes its width from picture, which Place sets; the panel must therefore be laid out
    // before Init.
    campaigns->Init(
        {ids, Bind<&TikkorAutoConfigFormationPanel::CampaignName>(this)}, std::int32_t(picture.width), boxHeight);
    // The current campaign is selected even if it is not among the ids, so the player can read
    // that it has no saves.
    campaigns->SetSelectedItem(current); // also without saves
}

std::string TikkorAutoConfigFormationPanel::CampaignName(std::int32_t id) const
{
    const Ref<TikkorFormationData>* const data
        = controller->GameInstance().FormationSaveHandler().TikkorFormationLookup().Find(id);
    if (!data) { // the party's own may be without saves
        const CampaignDef* const campaign = OstvarsGameDataSet::Instance().GetCampaignDefByID(id);
        return campaign ? campaign->Name : "";
    }
    const PatronDef* const patron = OstvarsGameDataSet::Instance().GetPatronDefByID((*data)->PatronID);
    // Only the first word of the patron's name is used. A patron "Aster Vale" at tier 2 turns
    // "North Road" into "(Aster 2) North Road".
    return patron ? base::Concat("(", base::Split(patron->Name, " ").front(), " ", (*data)->PatronTier, ") ",
                        (*data)->CampaignName)
                  : (*data)->CampaignName;
}

void TikkorAutoConfigFormationPanel::CampaignSelected(const std::int32_t& id)
{
    // Kept even when the campaign has no formation yet, because ChooseFormation passes it to the
    // dialog.
    campaignID = id;
    formation = nullptr;
    const UserInstanceFormationSaveHandler& saves = controller->GameInstance().FormationSaveHandler();
    const Ref<TikkorFormationData>* const places = saves.TikkorFormationLookup().Find(id);
    const auto* const all = saves.FormationSavesByCampaign().Find(id);
    // The core stores just the id of a save. If no save of this campaign has that id any more,
    // formation stays null and the panel reports that none is set.
    if (const std::int32_t* const saveID = core->FormationSaves.Find(id); saveID && all)
        for (const Ref<FormationSaveV2Def>& save : *all)
            if (save->SaveID == *saveID)
                formation = save;
    info->SetVisible(true);
    preview->SetVisible(formation && places);
    // Choosing needs saves to pick from, but no formation set so far. Editing needs a formation
    // with something in it, and EditFormation relies on this button being disabled otherwise.
    chooseButton->SetEnabled(all && places);
    editButton->SetEnabled(formation && !formation->Formation.empty());
    if (!formation || !places) {
        // A campaign with saves but no chosen one gets the first text; one without an entry among
        // the saves gets the second.
        engine::ChangeText(*info,
            all ? game::Text("TIKKORAUTOCONFIGFORMATIONPANEL_NO_FORMATION_TEXT"_sym,
                      "No formation set for the selected campaign.")
                : game::Text("TIKKORAUTOCONFIGFORMATIONPANEL_NO_SAVES_TEXT"_sym,
                      "No saves for selected campaign. Create some, then come back."));
        return;
    }
    // Markup is stripped from the saved name so that it cannot style the label. The second line
    // reads like "3 / 12 Familiars": those in the formation, then those the user has.
    engine::ChangeText(*info,
        base::Concat(engine::Drawable::WithoutMarkup(formation->Name), "\n", formation->GetFamiliarCount(), " / ",
            UserData::Instance().FamiliarHandler().FamiliarsByID().Count(), " ",
            game::Text("FAMILIARS_TEXT"_sym, "Familiars")));
    preview->Init(controller, formation->Formation, 0, (*places)->Formation);
    preview->Layout(std::int32_t(picture.width), std::int32_t(picture.height));
    // The bounds are read after Init and Layout, when the preview has its formation and size, and
    // half of the spare room goes on each side.
    preview->SetPosition({picture.x + std::floor((picture.width - preview->FormationBoundsWidth()) / 2),
        picture.y + std::floor((picture.height - preview->FormationBoundsHeight()) / 2)});
}

// --- The formation

void TikkorAutoConfigFormationPanel::ChooseFormation()
{
    GameDialogs::Instance().ShowFormationSaveDialog(
        controller, campaignID, Bind<&TikkorAutoConfigFormationPanel::SelectFormation>(this));
}

void TikkorAutoConfigFormationPanel::SelectFormation(FormationSaveV2Def& save)
{
    // The campaign comes from the save itself, not from campaignID, so the entry in the core
    // always pairs a save with its own campaign.
    core->FormationSaves[save.CampaignID] = save.SaveID;
    // Saved at once, without waiting for the dialog to close.
    UserData::Instance().TikkorHandler().MakeSaveTikkorCall(*core);
    CampaignSelected(save.CampaignID);
}

void TikkorAutoConfigFormationPanel::EditFormation()
{
    // The callback keeps its own reference to the edited formation, because the member may point
    // to another one, or to none, by the time the edit ends.
    GameDialogs::Instance().ShowFormationSaveEditDialog(controller, *formation,
        Bind(this, [this, edited = formation](const FormationSaveEditData& choices, bool changed) {
            if (changed)
                controller->GameInstance().FormationSaveHandler().ReSpecAndReFeatFormation(
                    *edited, choices.Specs, choices.Feats, {});
        }));
}

void TikkorAutoConfigFormationPanel::Place(const Rect& room)
{
    campaigns->SetPosition(room.Position());
    campaigns->Layout(room.width, boxHeight);
    const float buttonsTop = room.Bottom() - buttonSize.y, infoTop = buttonsTop - gap - infoHeight;
    const float top = room.y + boxHeight + gap;
    // The picture gets what the fixed parts leave: 38 above for the box and its gap, 82 below for
    // gap, text, gap and buttons. A room 300 high leaves 180.
    picture = {room.x, top, room.width, infoTop - gap - top};
    info->SetTextAreaWidth(room.width);
    info->SetPosition({room.x, infoTop});
    engine::Spread({chooseButton, editButton}).PlaceIn({room.x, buttonsTop, room.width, buttonSize.y});
}

}
