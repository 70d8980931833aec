/*
 * Shows the damage and level of the player's clicks and buys more levels with the campaign's gold.
 * The button, a familiar in the slot and a key all lead to a purchase.
 * SetButtonStatesAndLevelUpText is the centre: from the wanted amount and the gold it works out
 * how many levels can be bought, then refreshes button and texts, and LevelUp buys that number.
 * Init sets the campaign and has to come before the gold events, whose handler uses it unchecked.
 * Layout stores the size, from which the scale and the later placing of texts follow.
 */
#include "game/hud/bottombar/click_damage_box.h"

#include "engine/core/util/utils_font.h"
#include "engine/display/text/tmp_text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/party_share_of_clicks.h"
#include "game/defs/items/click_skin_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/game_text.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/bottombar/hero_box_level_up_button.h"
#include "game/hud/bottombar/swap_hero_icon.h"
#include "game/hud/bottombar/unbaked.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_options.h"
#include "game/user/features/user_click_skin_handler.h"
#include "game/visuals/familiars/familiar_display.h"
#include "game/visuals/familiars/familiar_slot.h"

namespace game
{

namespace
{

constexpr std::int32_t clickDamageSeat = 99;

Ref<engine::DropShadowText> AddText(engine::Drawable& to)
{
    const auto text = New<engine::DropShadowText>(1, Color::White, Color(0.2f, 0.2f, 0.2f, 0.7f));
    text->tmpText().SetOutline(Color::FromHex(0x35203f), 0.3f);
    to.addChild(text);
    return text;
}

// Picks by screen height and language: at 1000 German gets Zhavarr10 and the others Zhavarr14, at
// 1080 they get Zhavarr12 and Zhavarr16. It is asked again at each layout of the texts, so a
// change of either shows at the next one.
std::string_view TextFont()
{
    const std::int32_t height = engine::EngineSettings::Instance().ScreenHeight;
    const bool german = GameSettings::Instance().Language() == GameLanguage::German; // has longer words
    if (height < 900)
        return german ? "Zhavarr9" : "Zhavarr12";
    return height < 1080 ? german ? "Zhavarr10" : "Zhavarr14" : german ? "Zhavarr12" : "Zhavarr16";
}

}

ClickDamageBox::ClickDamageBox(OstvarsGameController* controller)
    : background(engine::AddPanel(*this, "BottomBar_HeroContainerTop")),
      levelUpButton(New<HeroBoxLevelUpButton>(controller)),
      upgradeBarBG(engine::AddPanel(*this, "BottomBar_HeroContainerBottom")),
      levelUpgradeBar(engine::AddPanel(*this, "QuestBar_QuestProgressBar")),
      lvlText(AddText(*this)),
      iconGraphic(engine::AddIcon(*this, "Icon_ClickDamage", {161, 152})),
      titleText(AddText(*this)),
      dmgText(AddText(*this)),
      controller(controller),
      swapIcon(New<SwapHeroIcon>()),
      familiarSlot(New<FamiliarSlot>(controller->GetFamiliarDisplay()))
{
    SetName("click damage");
    // Index 1 puts the button just in front of the background and behind the bar, icon and texts,
    // which the initialisers have already added.
    addChildAt(levelUpButton, 1);
    levelUpButton->SetInFormation(true);
    levelUpButton->OnClick = Bind<&ClickDamageBox::LevelUp>(this);
    levelUpButton->Button().SetName("level click damage");
    iconGraphic->SetMouseEnabled(false);
    iconGraphic->SetMouseChildren(false);
    // Added last, so the slot lies in front of the pieces above. The swap icon stays without a
    // parent until ShowSwapIcon decides.
    addChild(familiarSlot);
    controller->OnResize.Add(Bind<&SwapHeroIcon::ClosePanels>(swapIcon.Get()));
    controller->GetFamiliarDisplay().AddSlot(*familiarSlot);
}

engine::DrawableButton& ClickDamageBox::LevelUpButton() const
{
    return levelUpButton->Button();
}

void ClickDamageBox::Init(ActiveCampaignData& of, Quad gold)
{
    // Comes first because the calls below read the campaign through this field; without it the
    // refresh returns early.
    campaign = &of;
    levelUpButton->Init(of, nullptr);
    // Fetches the amount chosen in the bottom bar before the next line refreshes the button with
    // the gold that was passed in.
    HeroLevelAmountEvent(of, -1);
    SetButtonStatesAndLevelUpText(gold);
    familiarSlot->SetAssignment(AssignmentType::Seat, clickDamageSeat, Bind(this, [this] {
        LevelUp();
        return true;
    }));
    familiarSlot->Dropable = familiarSlot->IsClickDamage = true;
    swapIcon->Init(*controller);
    ShowSwapIcon();
    // Needs ShowSwapIcon to have run: the swap icon has a parent just when there is more than one
    // skin. Otherwise the icon stays as it was.
    if (ClickSkinDef* const skin = UserData::Instance().ClickSkinHandler().ActiveSkin(); skin && swapIcon->HasParent())
        ClickSkinAssigned(*skin);
}

void ClickDamageBox::AttachChangeListener(ActiveCampaignData& of)
{
    // The exchange sets the flag and returns its old value, so a second call adds no listeners and
    // no change is handled twice.
    if (std::exchange(eventsAdded, true))
        return;
    of.EventDispatcher().GoldChanged.Add(Bind<&ClickDamageBox::GoldChanged>(this));
    of.EventDispatcher().ClickLevelChanged.Add(Bind<&ClickDamageBox::GoldChanged>(this));
    of.EventDispatcher().DisplayValuesUpdated.Add(Bind<&ClickDamageBox::GoldChanged>(this));
    of.EventDispatcher().HeroLevelAmount.Add(Bind<&ClickDamageBox::HeroLevelAmountEvent>(this));
    UserEventDispatcher& account = UserData::Instance().EventDispatcher();
    account.ClickSkinAssigned.Add(Bind<&ClickDamageBox::ClickSkinAssigned>(this));
    account.ClickSkinUnlocked.Add(Bind<&ClickDamageBox::ShowSwapIcon>(this));
    UserOptions::Instance().OnForceScientificChanged.Add(Bind<&ClickDamageBox::GoldChanged>(this));
    UserOptions::Instance().ScaleActiveFamiliarsChanged.Add(Bind<&ClickDamageBox::LayoutFamiliarSlot>(this));
}

// --- Levels

void ClickDamageBox::GoldChanged()
{
    if (HasParent() && !controller->GameInstance().IsHeadless())
        SetButtonStatesAndLevelUpText(campaign->Gold());
}

void ClickDamageBox::HeroLevelAmountEvent(ActiveCampaignData& of, std::int32_t amount)
{
    // -1 asks for the amount currently chosen in the bottom bar; other amounts are taken from the
    // event.
    if (amount == -1)
        amount = BottomBar::ChosenLevelUpAmount(*controller);
    levelUpAmount = amount == BottomBar::LEVEL_TO_UPGRADE ? 1 : amount; // clicks have no upgrades
    SetButtonStatesAndLevelUpText(of.Gold());
}

void ClickDamageBox::SetButtonStatesAndLevelUpText(Quad gold)
{
    GameRules* const rules = controller->CurrentRules();
    if (!campaign || !rules)
        return;
    // The callback gives the price of a number of levels from the campaign, so the shared helper
    // can weigh click levels against the gold like any other cost.
    maxLevelUpAllowed = HeroBoxLevelUpButton::GetMaxAmountOfLevels(*rules, levelUpAmount, gold,
        Bind(this, [this](std::int32_t levels) { return campaign->FutureClickLevelCost(levels); }));
    // True if the whole wanted amount can be bought, or nothing at all. With 10 wanted, a result
    // of 10 or 0 gives true and a result of 4 gives false.
    levelUpButton->SetFullLevel(maxLevelUpAllowed == levelUpAmount || maxLevelUpAllowed < 1);
    levelUpButton->ShowLevels(maxLevelUpAllowed, gold);
    LayoutTexts();
}

void ClickDamageBox::LevelUp()
{
    if (!campaign)
        return;
    SetButtonStatesAndLevelUpText(campaign->Gold()); // out of view it isn't kept up to date
    if (maxLevelUpAllowed < 1)
        return;
    campaign->BuyClickLevels(maxLevelUpAllowed);
    // The purchase changed both the gold and the next price. GoldChanged can't be relied on for
    // this, as it does nothing while the box has no parent.
    SetButtonStatesAndLevelUpText(campaign->Gold());
}

// Clicks the inner button instead of calling LevelUp, so the button's state has to be brought up
// to date first. Without a campaign the click still happens, and LevelUp then returns at once.
void ClickDamageBox::PressLevelUpButton()
{
    if (campaign)
        SetButtonStatesAndLevelUpText(campaign->Gold());
    LevelUpButton().Clicked();
}

// --- Skins

void ClickDamageBox::Hide()
{
    swapIcon->ClosePanels();
}

// Called at Init and again when a skin is unlocked, so the icon appears as soon as a second skin
// is owned.
void ClickDamageBox::ShowSwapIcon()
{
    if (UserData::Instance().ClickSkinHandler().ClickSkins().size() > 1)
        addChild(swapIcon);
    else
        swapIcon->RemoveFromParent();
}

void ClickDamageBox::ClickSkinAssigned(ClickSkinDef& skin)
{
    iconGraphic->SetGraphicByID(skin.IconID);
}

// --- Layout

float ClickDamageBox::LayoutScale() const
{
    return float(layoutHeight) / 244;
}

void ClickDamageBox::Layout(std::int32_t width, std::int32_t height)
{
    layoutWidth = width;
    layoutHeight = height;
    const float scale = LayoutScale();
    // At height 244 the picture takes 160, the bar starts at 159 with a height of 28, and the
    // button starts at 187 with a height of 50, so it ends at 237. Heights are cut to whole units.
    const std::int32_t pictureHeight = std::int32_t(scale * 160);
    const auto size = [](engine::Drawable& node, float w, float h) {
        node.SetWidth(w);
        node.SetHeight(h);
    };
    size(*background, float(width), float(pictureHeight - 1));
    iconGraphic->SetPosition({4, 4});
    iconGraphic->SetSize(float(width - 8), float(pictureHeight - 8), 10);

    const auto barY = float(pictureHeight - 1), barHeight = std::trunc(scale * 28);
    upgradeBarBG->SetY(barY);
    size(*upgradeBarBG, float(width), barHeight);
    levelUpgradeBar->SetPosition({3, barY + 1});
    size(*levelUpgradeBar, float(width - 6), barHeight - 5);
    levelUpButton->SetY(barY + barHeight);
    levelUpButton->Layout(width, std::int32_t(scale * 50), scale);
    swapIcon->Layout(scale);
    swapIcon->SetPosition({3, 3});
    const std::string_view font = TextFont();
    titleText->SetTextAreaWidth(float(width - 8));
    titleText->SetText(game::Text("click_damage_text"_sym, "Click Damage"), font);
    // Long translations may fall back to smaller fonts, down to Zhavarr9, to stay on one line.
    titleText->FitTextOnLines(1, engine::Utils::GetFontList(font, "Zhavarr9"));
    // Must follow the title's fitting and the placing of the level bar, because it centres the
    // texts by their measured width and reads the bar's position and height.
    LayoutTexts();

    familiarSlot->SetPosition({0, levelUpButton->Y() - 2});
    familiarSlot->CutoutBox().SetNineRect(DefaultNineRect);
    size(familiarSlot->CutoutBox(), float(width), std::trunc(scale * 50));
    familiarSlot->SaveTrueBounds(width, std::int32_t(scale * 50));
    LayoutFamiliarSlot();
}

// Kept apart from Layout so that a change of the player's option can rescale the slot alone.
void ClickDamageBox::LayoutFamiliarSlot()
{
    familiarSlot->SetScale(UserOptions::Instance().ScaleActiveFamiliars ? LayoutScale() : 1);
}

// Runs on each refresh as well as on layout, because new numbers change the widths that the
// centring depends on. The default size of 169 by 244 gives it something to work with before the
// first Layout.
void ClickDamageBox::LayoutTexts()
{
    const std::string_view font = TextFont();
    lvlText->SetText(
        game::Text("hero_list_item_level"_sym, "Lvl $(amount)", {{"$(amount)", controller->GameInstance().ClickLevel}}),
        font);
    dmgText->SetText(
        campaign ? engine::Utils::FormatBigNumber(Quad::Round(ClickDamageWithShare(*campaign))) : "", font);
    const auto middle = [this](const engine::Drawable& text) { return (float(layoutWidth) - text.TextWidth()) / 2; };
    // The 160 must stay the same as in Layout. With a picture height of 160 and a line height of
    // 20, the damage starts at 160 - 50 = 110 and the title at 132.
    const float pictureHeight = std::trunc(LayoutScale() * 160), lineHeight = dmgText->TextHeight();
    dmgText->SetPosition({middle(*dmgText), pictureHeight - 2.5f * lineHeight});
    titleText->SetPosition({middle(*titleText), dmgText->Y() + lineHeight + 2});
    lvlText->SetPosition(
        {middle(*lvlText), levelUpgradeBar->Y() + (levelUpgradeBar->Height() - lvlText->TextHeight()) / 2});
}

}
