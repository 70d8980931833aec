/*
 * Shows the adventure's title, its time limit, the quest and the area bar, and opens a tooltip
 * with the adventure in full. Init sets the adventure, UpdateObjective refreshes the time limit,
 * and Layout places all parts. Layout keeps the size it was given, so that a new title or a limit
 * that comes or goes can lay the box out again; before the first Layout that size is 0 and they
 * leave it to come. UpdateObjective and Layout raise the count of unbakeable components while they
 * change things and must lower it again at their end.
 */
#include "game/hud/topbar/objective_progress_box.h"

#include "engine/core/util/utils_font.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area_level.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/objective_condition.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/hud/topbar/area_level_bar.h"
#include "game/hud/topbar/objective_tool_tip.h"
#include "game/hud/topbar/quest_objective_display.h"
#include "game/user/account/user_options.h"
#include "game/visuals/familiars/familiar_display.h"
#include "game/visuals/familiars/familiar_slot.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float outerPadding = 10, innerPadding = 4;
constexpr float conditionWidth = 90;

// A part of the box's height, in whole pixels.
float Part(float designed, std::int32_t height)
{
    // At FixedHeight a designed size comes out unchanged; at a height of 95, half of that, 40
    // becomes 20.
    return std::nearbyint(designed / ObjectiveProgressBox::FixedHeight * float(height));
}

void Resize(engine::Drawable& panel, float width, float height)
{
    panel.SetWidth(width);
    panel.SetHeight(height);
}

}

// The bake handler, the listening to pointer moves and the familiar slot are added only here. A
// subclass that passes its own parts to the protected constructor goes without them.
ObjectiveProgressBox::ObjectiveProgressBox(OstvarsGameController& controller)
    : ObjectiveProgressBox(controller, New<QuestObjectiveDisplay>(controller), New<AreaLevelBar>(controller))
{
    if (GameSettings::Instance().Language() != GameLanguage::Chinese)
        AddUIBakeHandler();
    engine::MouseUpdater::Instance().MouseMove.Add(Bind<&ObjectiveProgressBox::PointerMoved>(this));
    AddFamiliarSlot();
}

ObjectiveProgressBox::ObjectiveProgressBox(
    OstvarsGameController& controller, Ref<QuestObjectiveDisplay> quest, Ref<AreaLevelBar> areas)
    : controller(controller),
      titleFonts(engine::Utils::GetFontList("Zhavarr18", "Zhavarr9")),
      questDisplay(std::move(quest)),
      areaBar(std::move(areas)),
      condition(New<engine::Drawable>()),
      toolTip(New<ObjectiveToolTip>(controller))
{
    SetName("objective progress box");
    titlePanel = engine::AddPanel(*this, "QuestBar_BGTop");
    questPanel = engine::AddPanel(*this, "QuestBar_BGMid");
    popOutArrow = engine::AddGraphic(*this, "Icon_AreaNav");
    popOutArrow->SetScale(1.25f);
    popOutArrow->SetMouseEnabled(false);
    addChild(questDisplay);
    title = engine::AddLabel(*this, "", titleFonts.front(), {.outlined = true});
    conditionDivider = engine::AddPanel(*this, "QuestBar_BGDivider");
    conditionIcon = engine::AddIcon(*condition, "Icon_ObjectiveTimer", {32, 32});
    passedMark = engine::AddIcon(*condition, "CheckIcon", {22, 22}, {5, 5});
    failedMark = engine::AddIcon(*condition, "CrossIcon", {22, 22}, {5, 5});
    conditionText = engine::AddLabel(*condition, "", "Zhavarr18", {.outlined = true});
    addChild(condition);
    condition->SetVisible(false);
    conditionDivider->SetVisible(false);
    addChild(areaBar);
    leftFlair = engine::AddGraphic(*this, "BorderFlair_3");
    rightFlair = engine::AddGraphic(*this, "BorderFlair_3");
    // Mirrored, it reaches to the left from its position, which is why Layout puts it at the right
    // edge of the box.
    rightFlair->SetScaleX(-1);
    leftFlair->SetMouseEnabled(false);
    rightFlair->SetMouseEnabled(false);
    // Empty until Layout gives it the size of the title strip.
    popOutArea = engine::AddBox(*this, {}, Color::Clear);
    popOutArea->Events().MouseEnter.Add(Bind<&ObjectiveProgressBox::PointerEntered>(this));
    popOutArea->Events().MouseDown.Add(Bind<&ObjectiveProgressBox::ShowToolTip>(this));

    // Shown before the bar's callback is set below, so this first setting can't come back as a
    // toggle by the user.
    ShowAutoProgress();
    UserOptions::Instance().OnAutoProgressChanged.Add(Bind<&ObjectiveProgressBox::ShowAutoProgress>(this));
    areaBar->AutoProgressChanged = Bind<&ObjectiveProgressBox::AutoProgressChanged>(this);
    toolTip->OnSeeAll = Bind<&ObjectiveProgressBox::ShowCampaignMap>(this);
}

// The adventure is kept by plain pointer for the tooltip, so it has to live until the next Init
// replaces it.
void ObjectiveProgressBox::Init(AdventureDef* to)
{
    adventure = to;
    const std::string name = adventure ? adventure->DisplayName(controller.GameInstance()) : "";
    // The adventure itself is already replaced here; an equal name only spares the new layout.
    if (title->Text() == name)
        return;
    engine::ChangeText(*title, name);
    // The font and the position of the title depend on its text.
    if (width > 0)
        Layout(width, height);
}

void ObjectiveProgressBox::Update(float elapsed)
{
    questDisplay->Update(elapsed);
    areaBar->Update(elapsed);
}

// --- The adventure's time limit

void ObjectiveProgressBox::UpdateObjective(AdventureDef* objective)
{
    QuellaneGameInstance& party = controller.GameInstance();
    // Comes before the check for an objective, so the toggle is right even without one. The time
    // limit then stays as it was last shown.
    ShowAutoProgress();
    if (!objective)
        return;
    objective->UpdateObjectiveCompleted(party);
    const std::vector<ObjectiveCondition*> conditions = objective->ObjectiveConditions(party);
    // Only the first time limit counts if there are several.
    const auto limit = std::ranges::find(conditions, ConditionType::TimeLimit, &ObjectiveCondition::Condition);
    const bool isLimited = limit != conditions.end();
    const bool hasPassed = isLimited && objective->LocalComplete(party);
    // Passing wins over failing, so the two marks never show together.
    const bool hasFailed = isLimited && !hasPassed && objective->UserHasFailed(party);
    std::string text;
    Color color = Color::White;
    if (hasPassed) {
        text = game::Text("passed"_sym, "Passed");
        color = {0, 1, 0, 1};
    } else if (hasFailed) {
        text = game::Text("failed"_sym, "Failed");
        color = UIConstants::RedText;
    } else if (isLimited) {
        // Without a remaining time the text stays empty, but the icon still shows.
        if (const std::optional<std::int32_t> left = (*limit)->TimeRemaining(party))
            text = engine::Utils::FormatTime2(*left, engine::Utils::TimeResolution::Seconds, true, 2);
    }
    // The colour and the marks follow from the same state as the text, so they are renewed
    // together with it and need no check of their own.
    if (condition->Visible() == isLimited && conditionText->Text() == text)
        return;
    IncrementUnbakeableComponents();
    // Has to be read before SetVisible below, after which the two would be equal.
    const bool moved = condition->Visible() != isLimited;
    condition->SetVisible(isLimited);
    conditionDivider->SetVisible(isLimited);
    engine::ChangeText(*conditionText, text);
    conditionText->SetTint(color);
    passedMark->SetVisible(hasPassed);
    failedMark->SetVisible(hasFailed);
    // A limit that comes or goes changes the room for the title, which takes a full layout. That
    // one places the condition's text as well, through PlaceCondition.
    if (moved && width > 0)
        Layout(width, height); // the title moves
    else
        PlaceConditionText();
    DecrementUnbakeableComponents();
}

// Needs the title in its final place, as the icon is centred on the title's text. With a title
// strip 40 high the icon is 32 and the marks are 22, so their offset of 5 centres them on it.
void ObjectiveProgressBox::PlaceCondition(float x)
{
    const float size = titlePanel->Height() - 8;
    conditionIcon->SetSize(size, size, 2);
    for (engine::UniformScaledGraphic* const mark : {passedMark.Get(), failedMark.Get()})
        mark->SetSize(size - 10, size - 10, 2);
    PlaceConditionText();
    condition->SetPosition({x, title->Y() + (title->TextHeight() - size) / 2});
}

void ObjectiveProgressBox::PlaceConditionText()
{
    const float size = titlePanel->Height() - 8;
    // Centres the text in what the icon leaves of the condition's width: with an icon of 32 and a
    // text 40 wide, x is 32 + (90 - 32 - 40) / 2 = 41.
    conditionText->SetPosition(
        {size + (conditionWidth - size - conditionText->TextWidth()) / 2, (size - conditionText->TextHeight()) / 2});
}

// --- Auto-progress

void ObjectiveProgressBox::ShowAutoProgress()
{
    areaBar->SetAutoProgress(UserOptions::Instance().ShouldAutoProgress(&controller.GameInstance()));
}

// A party whose area is done goes on at once.
void ObjectiveProgressBox::AutoProgressChanged(bool on)
{
    QuellaneGameInstance& party = controller.GameInstance();
    // The choice is stored first, since the check below asks the options and not the button
    // whether to go on.
    UserOptions::Instance().AutoProgressManualToggle(party, on);
    const ActiveCampaignData& campaign = controller.ActiveCampaign();
    if (UserOptions::Instance().ShouldAutoProgress(&party) && campaign.CurrentArea()
        && campaign.CurrentArea()->IsComplete())
        controller.SetActiveAreaByID(campaign.HighestAvailableAreaLevel(), true);
}

// There is no slot on consoles, without the rule, or unless the rule's "global" is true.
// familiarSlot then stays null, which Layout checks.
void ObjectiveProgressBox::AddFamiliarSlot()
{
    const GameRuleDef* const rule
        = OstvarsGameDataSet::Instance().GetGameRuleDefByRuleName("auto_progress_familiar_slot"_sym);
    if (engine::IsConsole() || !rule || !SafeRead::Bool(rule->Rule, "global"_sym))
        return;
    FamiliarDisplay& familiars = controller.GetFamiliarDisplay();
    familiarSlot = New<FamiliarSlot>(familiars);
    familiarSlot->SetAssignment(
        AssignmentType::AutoProgress, 0, Bind<&AreaLevelBar::FamiliarTurnOnAutoProgress>(areaBar.Get()));
    addChild(familiarSlot);
    familiars.AddSlot(*familiarSlot);
}

// Lays the slot over the bar's auto-progress button. The slot must exist, and the bar must have
// been laid out, as the button's size and position are read from it.
void ObjectiveProgressBox::PlaceFamiliarSlot()
{
    const engine::DrawableButton& toggle = areaBar->AutoProgressButton();
    const Vector2 size = toggle.Background().Size();
    familiarSlot->SetScale(Scale() * 0.75f);
    familiarSlot->CutoutBox().SetNineRect(DefaultNineRect);
    Resize(familiarSlot->CutoutBox(), size.x, size.y);
    familiarSlot->SaveTrueBounds(std::int32_t(size.x), std::int32_t(size.y));
    // The button's position is relative to the bar, so the bar's own is added.
    familiarSlot->SetPosition(areaBar->Position() + toggle.Position());
}

// --- Layout

void ObjectiveProgressBox::FitTitle()
{
    // Passes a copy, so that the text can't change under SetText while it sets the same label. The
    // room comes from titleWidth and the title strip, which Layout must have set before.
    title->SetText(std::string(title->Text()), titleWidth, titlePanel->Height() - 6, titleFonts); // inside of its rim
}

void ObjectiveProgressBox::Layout(std::int32_t toWidth, std::int32_t toHeight)
{
    IncrementUnbakeableComponents();
    width = toWidth;
    height = toHeight;
    const auto fullWidth = float(width);
    const float titleHeight = Part(40, height), questHeight = Part(FixedHeight - 87, height);
    Resize(*titlePanel, fullWidth, titleHeight);
    Resize(*questPanel, fullWidth, questHeight);
    questPanel->SetY(titleHeight);
    popOutArea->Sprite().SetAsBox(width, std::int32_t(titleHeight), Color::Clear);
    popOutArrow->SetPosition({10, (titleHeight - popOutArrow->Height()) / 2});

    const float arrowEnd = popOutArrow->X() + popOutArrow->Width();
    conditionDivider->SetHeight(titleHeight);
    conditionDivider->SetX(arrowEnd + 5 + conditionWidth);
    // The title starts after the divider if there is a limit, otherwise right after the arrow.
    // With the arrow ending at 40, the divider stands at 135; without a limit the title starts at
    // 44 and a box 520 wide leaves it 466.
    const float left
        = (condition->Visible() ? conditionDivider->X() + conditionDivider->Width() : arrowEnd) + innerPadding;
    titleWidth = fullWidth - outerPadding - left;
    // The order matters: fitting can change the text's size, which the centring uses, and the
    // condition is then aligned with the title.
    FitTitle();
    title->SetPosition({left + (titleWidth - title->TextWidth()) / 2, (titleHeight - title->TextHeight()) / 2});
    PlaceCondition(arrowEnd + innerPadding);

    questDisplay->SetPosition({24, titleHeight + 3});
    questDisplay->Layout(width - 48, std::int32_t((FixedHeight - 90) / FixedHeight * float(height)));
    areaBar->SetY(titleHeight + questHeight);
    areaBar->Layout(width, std::int32_t(50 / FixedHeight * float(height)));
    // The bar's position must be set by now: the lower edges of the flairs lie 16 below its top.
    const float flairY = areaBar->Y() + 16 - leftFlair->Height();
    leftFlair->SetPosition({-3, flairY});
    rightFlair->SetPosition({fullWidth + 1, flairY});
    // Comes after the bar's Layout, because the slot copies the place of its button.
    if (familiarSlot)
        PlaceFamiliarSlot();
    DecrementUnbakeableComponents();
}

// While the pointer is over it, things change too often for a baked picture.
void ObjectiveProgressBox::PointerMoved(Vector2 position)
{
    const bool isOver = ScreenBounds().Contains(position);
    // Acts only when the pointer crosses the edge of the box, not on each move.
    if (std::exchange(mouseOver, isOver) != isOver)
        AllowUIBake(!isOver);
}

void ObjectiveProgressBox::AllowBaking()
{
    AllowUIBake(true);
}

// --- The adventure in full

// The pointer also enters when a click closes a dialog that covered the box. The tooltip must not open then.
void ObjectiveProgressBox::PointerEntered()
{
    // A pointer that hasn't moved since its last press is still where it went down, so this entry
    // comes from a click. A press on the title itself opens the tooltip all the same, through
    // MouseDown.
    const engine::MouseUpdater& mouse = engine::MouseUpdater::Instance();
    if (mouse.MousePos != mouse.MouseDownPos())
        ShowToolTip();
}

void ObjectiveProgressBox::ShowToolTip()
{
    if (!adventure)
        return;
    toolTip->Show(titlePanel->ScreenBounds().Position() - Vector2{outerPadding, 0}, *adventure, *this);
    // This can run while the tooltip is open and the handler is in place, so it is removed first
    // to keep it registered once.
    engine::MouseUpdater::Instance().MouseDown.Remove(Bind<&ObjectiveProgressBox::Pressed>(this));
    engine::MouseUpdater::Instance().MouseDown.Add(Bind<&ObjectiveProgressBox::Pressed>(this));
}

// The title has a button, which must not slide away under the pointer.
void ObjectiveProgressBox::Pressed(Vector2 position)
{
    // The tooltip also hides itself when the pointer leaves, and this handler then stays until the
    // next press. If the tooltip has slid back by then, Hide does nothing.
    if (!toolTip->ScreenBounds().Contains(position))
        HideToolTip();
}

void ObjectiveProgressBox::HideToolTip()
{
    engine::MouseUpdater::Instance().MouseDown.Remove(Bind<&ObjectiveProgressBox::Pressed>(this));
    toolTip->Hide();
}

bool ObjectiveProgressBox::ToolTipOpen() const
{
    return toolTip->Showing();
}

void ObjectiveProgressBox::ShowCampaignMap()
{
    HideToolTip();
    GameDialogs::Instance().ShowCampaignMapDialog(&controller, &controller.GameInstance().ObjectiveHandler());
}

}
