/*
 * Shows the party's gold, gold find and damage per second beside two banners. UpdateDisplay reads
 * the figures from a campaign and passes them to the setters, which touch a label only when its
 * text changes. Layout scales the banners, shares the remaining width between two columns of text,
 * then tries smaller sets of fonts until the text fits. Fonts are therefore unset until the first
 * Layout, and a change of the player's display option runs Layout again. Changes to labels are
 * bracketed by a raised and lowered count of unbakeable components, which must stay balanced.
 */
#include "game/hud/topbar/dps_display.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/tmp_text.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/dialogs/widgets/dps_details_panel.h"
#include "game/game_text.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_options.h"
#include "game/visuals/effects/battle_text.h"
#include "game/widgets/counting_text.h"

namespace game
{

namespace
{

constexpr float fullHeight = 100, fullWidth = 480; // at which the banners have their own size
// The third value, 0, shows the static figure alone.
constexpr std::int32_t bothFigures = 2, onlyAverage = 1; // values of UserOptions::DPSDisplay
constexpr float smallerBy = 11; // pixels of height, for each smaller set of fonts
// Bounds the search for fonts in Layout: from a height of 100, seven steps of 11 end at 23, where
// SetFonts has already reached its smallest set.
constexpr std::int32_t mostReductions = 7;
const Color yellow = Color::FromHex(0xffe9b0);

// This setting decides between static damage with a separate average and a details panel, and a
// single modified figure.
bool ShowsStaticDamage()
{
    return GameSettings::Instance().NewDPS;
}

std::string Amount(Quad value)
{
    return engine::Utils::FormatBigNumber(value);
}

Ref<engine::Drawable> AddFigure(engine::Drawable& to)
{
    return engine::AddLabel(to, "", "Zhavarr32", {.align = "center", .outlined = true});
}

Ref<engine::Drawable> AddCaption(engine::Drawable& to)
{
    return engine::AddLabel(to, "", "Zhavarr15", {.align = "center", .outlined = true, .color = yellow});
}

}

DpsDisplay::DpsDisplay(OstvarsGameController& controller)
    : controller(controller),
      goldBanner(engine::AddGraphic(*this, "DPSBar_RedBanner")),
      dpsBanner(engine::AddGraphic(*this, "DPSBar_BlueBanner")),
      goldText(AddFigure(*this)),
      goldFindText(AddCaption(*this)),
      mainDPSText(New<CountingText>()),
      averageDPSText(AddFigure(*this)),
      staticCaption(AddCaption(*this)),
      averageCaption(AddCaption(*this)),
      adventureGold(New<engine::Drawable>()),
      detailsArrow(engine::AddGraphic(*this, "Icon_AreaNav")),
      detailsArea(engine::AddBox(*this, {}, Color::Clear))
{
    SetName("DPS display");
    // Taken from the gold label, so both large figures have the same color while the number is at
    // rest.
    mainDPSText->BaseColor = goldText->Tint();
    mainDPSText->ValueUpColor = BattleText::Healing;
    mainDPSText->ValueDownColor = BattleText::Taken;
    mainDPSText->SetMouseEnabled(false);
    mainDPSText->SetText("", "Zhavarr32", "center");
    mainDPSText->tmpText().SetOutline(Color::FromHex(0x35203f), 0.35f);
    mainDPSText->OnAnimationChanged = Bind<&DpsDisplay::Counting>(this);
    addChild(mainDPSText);
    // The graphic may arrive after ShowAdventureGold has asked for it, so its frame is chosen
    // again on arrival.
    adventureGold->OnGraphicLoaded.Add(Bind<&DpsDisplay::PlaceAdventureGold>(this));
    // Mirrors the arrow.
    detailsArrow->SetScaleX(-1);
    detailsArrow->SetMouseEnabled(false);
    detailsArea->Events().MouseEnter.Add(Bind<&DpsDisplay::ShowDetails>(this));
    detailsArea->Events().MouseClick.Add(Bind<&DpsDisplay::ShowDetails>(this));
    UserOptions::Instance().OnForceScientificChanged.Add(Bind<&DpsDisplay::NotationChanged>(this));
    controller.GetUserData().EventDispatcher().DPSDisplayStyleChanged.Add(Bind<&DpsDisplay::DisplayStyleChanged>(this));
    // Both calls are virtual, but during construction they run this class's versions, not those of
    // a derived class. With no campaign yet, gold and damage start at 0 and gold find is empty.
    ShowChosenFigures();
    UpdateDisplay(nullptr);
}

void DpsDisplay::Init(ActiveCampaignData& of)
{
    if (ShowsStaticDamage()) {
        // The panel is made once and then given the campaign of each new run.
        if (!details) {
            engine::Drawable* const staysOpenOver[]{this};
            details = New<DPSDetailsPanel>(staysOpenOver);
        }
        details->Init(of);
    }
    // Also repeats the layout if there has been one, which gives a panel just made its place.
    DisplayStyleChanged();
}

// --- Figures

void DpsDisplay::UpdateDisplay(ActiveCampaignData* of)
{
    // Null means the campaign shown last. The pointer is kept without ownership, so that campaign
    // has to outlive its use here.
    if (of)
        campaign = of;
    SetGold(campaign ? campaign->Gold() : 0);
    SetGoldFind(campaign ? campaign->GoldMultiplier() : 1);
    // In this mode the average label is hidden by ShowChosenFigures and is not updated.
    if (!ShowsStaticDamage())
        return SetDPS(campaign ? campaign->ModifiedAttackBasedDPS() : 0, false);
    SetDPS(campaign ? campaign->StaticAttackBasedDPS() : 0, false);
    SetAverageDPS(campaign ? campaign->AveragedDPS() : Quad());
}

void DpsDisplay::ChangeText(engine::Drawable& label, std::string_view text, std::string_view font)
{
    // Skips labels that already have this text in this font, so repeated updates don't disturb the
    // baked picture.
    if (label.Text() == text && label.Font() == font)
        return;
    IncrementUnbakeableComponents();
    label.SetText(text, font, "center");
    DecrementUnbakeableComponents();
}

// In smaller letters rather than on another line.
void DpsDisplay::ChangeFigure(engine::Drawable& label, std::string_view text, std::string_view font)
{
    // Compares the text alone. A figure that was narrowed keeps its small font while its text
    // stays the same, instead of being set wide and narrowed again at each update. New fonts have
    // to go through ChangeText, as in SetFonts.
    if (label.Text() == text)
        return;
    ChangeText(label, text, font);
    if (label.NumTextLines() > 1)
        ChangeText(label, text, narrowFont);
}

void DpsDisplay::SetGold(Quad gold)
{
    ChangeFigure(*goldText, Amount(Quad::Round(gold)), numberFont);
}

void DpsDisplay::SetGoldFind(Quad multiplier)
{
    // A multiplier of 1.25 is a bonus of 0.25 and reads "+25% Gold Find". A multiplier of 1 gives
    // an empty label, and one below 1 gets no plus sign.
    const Quad bonus = multiplier - 1;
    std::string text;
    if (bonus != 0) {
        const std::string name = game::Text("gold_find"_sym, "Gold Find");
        const std::string percent
            = base::Concat(bonus > 0 ? "+" : "", engine::Utils::FormatBigNumber(bonus * 100, true), "%");
        // Russian puts the name first, with a colon.
        text = GameSettings::Instance().Language() == GameLanguage::Russian
            ? base::Concat(name, ":", goldFindGap, percent)
            : base::Concat(percent, goldFindGap, name);
    }
    ShowGoldFind(text);
}

// In smaller letters rather than on another line.
void DpsDisplay::ShowGoldFind(std::string_view text)
{
    // The same text is fitted again only after SetFonts has cleared goldFindFits.
    if (goldFindFits && goldFindText->Text() == text)
        return;
    ChangeText(*goldFindText, text, captionFont);
    // goldFindGap may hold a line break instead of a space, so the allowed number of lines is
    // taken from the text itself.
    const auto lines = 1 + std::int32_t(std::ranges::count(text, '\n'));
    goldFindText->FitTextOnLines(lines, {captionFont, "Zhavarr13", "Zhavarr12", "Zhavarr11", "Zhavarr10", "Zhavarr9"});
    goldFindFits = true;
}

void DpsDisplay::SetDPS(Quad dps, bool animate)
{
    mainDPSText->SetValue(std::max(dps, Quad()), animate, numberFont); // below 0: not calculated yet
}

// No value reads "--", while a measured 0 is shown as a number.
void DpsDisplay::SetAverageDPS(std::optional<Quad> dps)
{
    ChangeFigure(*averageDPSText, dps ? Amount(*dps) : "--", averageFont);
}

engine::Drawable* DpsDisplay::GetDPSText() const
{
    return mainDPSText;
}

// Raises the count while the number is animated and lowers it afterwards. The notices have to come
// in pairs, or the count would drift.
void DpsDisplay::Counting(bool counts)
{
    counts ? IncrementUnbakeableComponents() : DecrementUnbakeableComponents();
}

// A change of notation alters the texts themselves, so they are all built again, from the active
// campaign.
void DpsDisplay::NotationChanged()
{
    UpdateDisplay(&controller.ActiveCampaign());
}

void DpsDisplay::DisplayStyleChanged()
{
    ShowChosenFigures();
    // Before the first Layout the width is 0 and there is nothing to arrange.
    if (width > 0)
        Layout(width, height);
}

// With static damage, 0 shows the static figure and its caption, 1 the average and its caption,
// and 2 both figures without captions. Otherwise the large number stands over the average's
// caption, whose wording SetFonts changes for that case.
void DpsDisplay::ShowChosenFigures()
{
    const bool isStatic = ShowsStaticDamage();
    const std::int32_t chosen = isStatic ? std::int32_t(UserOptions::Instance().DPSDisplay) : 0;
    mainDPSText->SetVisible(chosen != onlyAverage);
    staticCaption->SetVisible(isStatic && chosen == 0);
    averageDPSText->SetVisible(chosen != 0);
    averageCaption->SetVisible(!isStatic || chosen == onlyAverage);
    detailsArrow->SetVisible(isStatic);
    detailsArea->SetVisible(isStatic);
}

void DpsDisplay::ShowDetails()
{
    // There is no panel before Init, nor without static damage.
    if (details)
        details->Show();
}

// --- Layout

void DpsDisplay::SetFonts(float room)
{
    struct Step {
        float Above;
        std::string_view Number, Caption;
    };
    // Ordered from large to small, as the first step below the room is taken. A room of 60 passes
    // over 76 and 64 and takes the step of 53: Zhavarr24 with Zhavarr11.
    static constexpr Step steps[]{{76, "Zhavarr32", "Zhavarr15"}, {64, "Zhavarr28", "Zhavarr13"},
        {53, "Zhavarr24", "Zhavarr11"}, {42, "Zhavarr20", "Zhavarr9"}, {31, "Zhavarr16", "Zhavarr9"}};
    numberFont = narrowFont = "Zhavarr14";
    captionFont = "Zhavarr9";
    if (const auto* const step = std::ranges::find_if(steps, [room](const Step& s) { return room > s.Above; });
        step != std::end(steps)) {
        numberFont = step->Number;
        captionFont = step->Caption;
        // The narrow font is two steps further down, Zhavarr16 for a room of 60. The last two
        // steps have no such neighbour and keep Zhavarr14.
        if (std::end(steps) - step > 2)
            narrowFont = step[2].Number;
    }
    // When both figures are shown, the average stands in the caption's place and takes its font.
    averageFont = UserOptions::Instance().DPSDisplay == bothFigures ? captionFont : numberFont;

    const bool isStatic = ShowsStaticDamage();
    ChangeText(*goldText, std::string(goldText->Text()), numberFont);
    // Fonts or width may have changed under the same text, so the fitting has to be done again.
    goldFindFits = false;
    ShowGoldFind(std::string(goldFindText->Text()));
    // Uses the width of the text area, so Layout has to set that before it calls SetFonts.
    mainDPSText->EnableDynamicResizing(std::int32_t(mainDPSText->TextAreaWidth()), narrowFont);
    mainDPSText->SetText(std::string(mainDPSText->Text()), numberFont);
    ChangeText(*averageDPSText, std::string(averageDPSText->Text()), averageFont);
    ChangeText(*staticCaption, game::Text("base_dps"_sym, "Base DPS"), captionFont);
    ChangeText(*averageCaption,
        isStatic ? game::Text("averaged_dps"_sym, "Averaged DPS") : game::Text("dps_average"_sym, "DPS Average"),
        captionFont);
}

float DpsDisplay::ColumnHeight() const
{
    return goldText->TextLineHeight() + averageCaption->TextLineHeight(); // the other captions may be empty
}

// Order matters: scaled banners give the width of the columns, that width decides which fonts fit,
// and the fonts give the height from which the rows are placed.
void DpsDisplay::Layout(std::int32_t toWidth, std::int32_t toHeight)
{
    IncrementUnbakeableComponents();
    width = toWidth;
    height = toHeight;
    const float scale = float(width) / fullWidth;
    for (engine::Drawable* const banner : {goldBanner.Get(), dpsBanner.Get()}) {
        banner->SetScaleX(scale);
        banner->SetScaleY(float(height) / fullHeight);
    }
    // Half of what the banners, a margin of 12 on each side and a gap of 2 leave. At a width of
    // 480 with banners 100 wide, each column gets 127.
    const float column = (float(width) - (24 * scale + 2 + goldBanner->Width() + dpsBanner->Width())) / 2;
    goldBanner->SetX(12 * scale);
    const float goldX = goldBanner->X() + goldBanner->Width();
    dpsBanner->SetX(goldX + column);
    const float dpsX = dpsBanner->X() + dpsBanner->Width();
    for (engine::Drawable* const text :
        {goldText.Get(), goldFindText.Get(), static_cast<engine::Drawable*>(mainDPSText), averageDPSText.Get(),
            staticCaption.Get(), averageCaption.Get()})
        text->SetTextAreaWidth(column);

    auto room = float(height);
    SetFonts(room);
    // Takes smaller fonts while the two rows are too high or the gold wraps, and gives up after
    // the last permitted step.
    for (std::int32_t i = 0; i < mostReductions && (ColumnHeight() > room || goldText->NumTextLines() > 1); ++i)
        SetFonts(room -= smallerBy);

    // Centers the two rows on the banner: a banner 100 high and rows of 47 together start at 26.5.
    const float top = (goldBanner->Height() - ColumnHeight()) / 2, below = top + goldText->TextLineHeight();
    goldText->SetPosition({goldX, top});
    goldFindText->SetPosition({goldX, below});
    mainDPSText->SetPosition({dpsX, top});
    staticCaption->SetPosition({dpsX, below});
    // Alone, the average moves up into the row of the large number.
    averageDPSText->SetPosition({dpsX, UserOptions::Instance().DPSDisplay == onlyAverage ? top : below});
    averageCaption->SetPosition({dpsX, below});
    detailsArrow->SetPosition({float(width - 15), (room - detailsArrow->Height()) / 2});
    detailsArea->SetPosition(dpsBanner->Position());
    detailsArea->Sprite().SetAsBox(std::int32_t(dpsBanner->Width() + column), std::int32_t(room), Color::Clear);
    ShowAdventureGold();
    // Opens to the right of the display, 30 away from its edge.
    if (details) {
        details->SetPosition({X() + float(width) + 30, Y()});
        details->Layout();
    }
    DecrementUnbakeableComponents();
}

// Some adventures collect something else than gold.
void DpsDisplay::ShowAdventureGold()
{
    // Another icon is used only if the rules ask for it and theirs differs from the default;
    // without rules the usual banner stays.
    const GameRules* const rules = controller.CurrentRules();
    const bool isOther = rules && rules->ShowOnGoldBanner && rules->GoldIconLarge != GameRules::DefaultGoldIconLarge;
    goldBanner->SetSequence(isOther ? 1 : 0);
    if (!isOther)
        return void(adventureGold->RemoveFromParent());
    adventureGold->LoadFromGraphicID(rules->GoldIconLarge);
    const Rect banner = goldBanner->GetBounds();
    adventureGold->SetPosition(
        {banner.width / 2 + rules->GoldBannerOffsetX, banner.height * 0.8f + rules->GoldBannerOffsetY});
    goldBanner->addChild(adventureGold);
    // Covers a graphic that is loaded already; a later one is handled through OnGraphicLoaded.
    PlaceAdventureGold();
}

void DpsDisplay::PlaceAdventureGold()
{
    IncrementUnbakeableComponents();
    // Stops on the last frame, counted from 0; before loading there is no frame to choose.
    if (adventureGold->Loaded())
        adventureGold->gotoAndStop(adventureGold->TotalFrames() - 1);
    DecrementUnbakeableComponents();
}

Vector2 DpsDisplay::GoldIconPosition() const
{
    const Rect banner = goldBanner->ScreenBounds();
    // The middle of the banner, 5 lower.
    return banner.Position() + Vector2{banner.width / 2, banner.height / 2 + 5};
}

}
