/*
 * Runs a small endless fight with a gold economy around it and lays out every panel by the size of
 * the screen. Build throws the whole display tree away and makes it anew, at the start and
 * whenever the window changes, while gold, the typed name and the heroes' levels live outside the
 * tree and survive. A looping timer asks the fight for blows. The fight asks back for damage by
 * hero name and reports gold when it arrives. All gold goes through SetGold, which also decides
 * which heroes can be taught.
 */
#include "game/debug/showcase.h"

#include "base/text.h"
#include "engine/core/sound_player.h"
#include "engine/core/util/utils_text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/drawable_toggle_switch.h"
#include "engine/display/multi_transform_tweener.h"
#include "engine/display/play_with_callback.h"
#include "engine/display/sprite/masked_info.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/tmp_text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_bar.h"
#include "engine/ui/scroll/scroll_pane.h"
#include "game/debug/demo_graphics.h"
#include "game/debug/showcase_fight.h"
#include "platform/input/gui.h"

namespace game
{

using base::Color;
using base::New;
using base::Rect;
using base::Ref;
using engine::Drawable;
using engine::DrawableButton;

namespace
{

// fieldArea is shared: MakeTop draws the box there and Gui lays the live text field over it, so
// both move together.
constexpr float barHeight = 176, listWidth = 270;
constexpr Rect fieldArea{112, 58, 190, 30};

// The order gives the places in the bar and the doubling prices. The fight looks its damage up by
// these names, so each of its heroes needs an entry here.
constexpr std::array team{"hedda", "tamsin", "orlo", "marta", "bodo", "nils", "bramble"};
constexpr const char* lessons[][2]{{"Icon_SelfDPS", "A sharper tool"}, {"Icon_GlobalDPS", "Working together"},
    {"Icon_IncreaseHealth", "Thick socks"}, {"Icon_GoldFind", "Deeper pockets"}, {"Icon_UpgradeAbility", "A new trick"},
    {"Icon_KillMonster", "Know your burrs"}, {"Icon_ClickDamage", "Firm knocking"}, {"Icon_KillBoss", "Old stumps"}};

float ScreenWidth()
{
    return float(engine::EngineSettings::Instance().ScreenWidth);
}

float ScreenHeight()
{
    return float(engine::EngineSettings::Instance().ScreenHeight);
}

}

// The graphics are read before anything is built from them. The started flag keeps an early change
// of resolution from building without them.
void Showcase::StartGame()
{
    ReadDemoGraphics(server);
    started = true;
    Build();
    attacks.Start(0.9f, base::Bind<&Showcase::NextAttack>(this), engine::Repeat::Loop);
}

// The window has another size: everything has its place by the screen's edges.
void Showcase::ResolutionChanged()
{
    GameManager::ResolutionChanged();
    if (started)
        Build();
}

// The order is the stacking: later parts lie above earlier ones. MakeBar has to come after
// MakeTop, because it ends in SetGold, which writes into goldText.
void Showcase::Build()
{
    rootDrawable->RemoveAllChildren();
    MakePlace();
    MakeFight();
    MakeMap(); // what it hides of its land takes the pointer too, so the rest lies above
    MakeTop();
    MakeList();
    MakeBar();
}

void Showcase::MakePlace()
{
    // The larger ratio wins, so that a layer of 1918 by 1080 covers the screen both ways. At 1280
    // by 1024 that is max(0.948, 0.667) = 0.948, and the sides run over the edge.
    for (const char* layer : {"meadow_far", "meadow_middle", "meadow_near"})
        AddGraphic(*rootDrawable, layer, {0, 0})->SetScale(std::max(ScreenHeight() / 1080, ScreenWidth() / 1918));
}

void Showcase::MakeFight()
{
    // On a screen 1080 high the spread is 1.5 and the fight's origin lies at y = 816; the fighters
    // stand upwards from there.
    const float spread = ScreenHeight() / 720;
    fight = New<ShowcaseFight>(spread);
    fight->SetPosition({0, 544 * spread});
    // In screen units, not stretched by the spread: the spot of the coin that MakeTop draws at
    // {262, 10}.
    fight->GoldCounter = {276, 24};
    // The result of the search is used unchecked, so a hero without a card must never strike.
    // Damage grows evenly: level 1 gives 12, level 3 gives 36.
    fight->DamageOf = Bind(this, [this](std::string_view hero) {
        return (*std::ranges::find(cards, hero, [](const auto& card) { return card->hero; }))->level * Quad(12);
    });
    fight->OnGold = Bind(this, [this](Quad more) { SetGold(gold + more); });
    fight->OnClicked = Bind<&Showcase::HeroClicked>(this);
    rootDrawable->addChild(fight);
}

void Showcase::HeroClicked(Drawable& hero)
{
    engine::SoundPlayer::Instance().PlaySound("click");
    const std::string name = engine::Utils::Capitalized(hero.Name());
    // Markup is taken out of the typed name before the colour is put around it, or braces typed by
    // the player would be read as formatting.
    Say(typed.empty()
            ? name + " nods."
            : base::Concat(name, " nods to ", Drawable::WithColor("b6f07a", Drawable::WithoutMarkup(typed)), "."));
    fight->Strike(hero);
}

void Showcase::NextAttack()
{
    fight->NextAttack();
}

// The one place where gold changes after the start, so that the counter and the buttons can't
// disagree with it. A price equal to the gold can still be paid. With the first 400 and prices of
// 60, 120, 240 and 480, three heroes can be taught.
void Showcase::SetGold(Quad to)
{
    gold = to;
    ChangeText(*goldText, engine::Utils::FormatBigNumber(gold));
    for (const Ref<Card>& card : cards)
        card->button->SetEnabled(card->cost <= gold);
}

// --- The interface

void Showcase::MakeTop()
{
    AddPanel(*rootDrawable, "DPSBar_BGBottom", {0, 48, 420, 52});
    AddPanel(*rootDrawable, "DPSBar_BGTop", {0, 0, 420, 50});
    AddLabel(*rootDrawable, "The Lamp Road", "Zhavarr22", {.at = {16, 12}});
    AddGraphic(*rootDrawable, "DPSBar_Coin", {262, 10})->SetScale(0.6f);
    goldText = AddLabel(*rootDrawable, "", "Zhavarr22", {.at = {310, 12}});
    AddLabel(*rootDrawable, "Your name", "Verdana14", {.at = {16, 64}});
    AddPanel(*rootDrawable, "ContainerBox2", fieldArea);
    AddLabel(*rootDrawable, "Sound", "Verdana14", {.at = {316, 64}});
    const auto sound = New<engine::DrawableToggleSwitch>();
    sound->SetPosition({370, 65});
    sound->SetName("sound");
    // The switch shows sound on, the player stores muted, hence the negation both here and in the
    // click.
    sound->SetState(!engine::SoundPlayer::Instance().Muted());
    sound->OnClick = base::Bind(this, [](bool on) { engine::SoundPlayer::Instance().SetMuted(!on); });
    rootDrawable->addChild(sound);
    // Takes what is left between the panels on the left and the list on the right: 560 on a screen
    // 1280 wide.
    answer = AddLabel(*rootDrawable, "Everybody brings {the tool of the trade}#ffd34a.", "Verdana18",
        {.at = {430, 20}, .width = ScreenWidth() - 430 - listWidth - 20, .align = "center", .outlined = true});
}

void Showcase::Say(std::string_view text)
{
    ChangeText(*answer, text);
}

// What can be learned, under a mask.
void Showcase::MakeList()
{
    const Rect area{ScreenWidth() - listWidth, 0, listWidth, 270};
    Drawable& frame = *AddPanel(*rootDrawable, "BGStandard", area);
    frame.SetName("list");
    frame.SetMouseWheel(true);
    // Five of the eight lessons fit at once, in a window 226 by 230; the others are reached by
    // scrolling.
    constexpr std::int32_t lineHeight = 46, lines = 5;
    const auto pane = New<engine::ScrollPane>(std::int32_t(listWidth) - 44, lineHeight, 1, lines);
    for (const auto& [icon, name] : lessons) {
        const auto line = New<Drawable>();
        AddIcon(*line, icon, {38, 38}, {4, 4});
        AddLabel(*line, name, "Verdana14", {.at = {52, 14}});
        pane->AddItem(line);
    }
    // This box only gives the mask its shape. It has the size of the visible part of the pane and
    // must share its position, or rows would be cut off in the wrong place.
    const auto window = New<Drawable>();
    window->Sprite().SetAsBox(std::int32_t(listWidth) - 44, lineHeight * lines);
    window->SetMask(1);
    window->SetMouseEnabled(false);
    pane->SetMaskedBy(window, engine::MaskType::Mask);
    bar = New<engine::ScrollBar>();
    bar->SetScrollPane(pane);
    bar->Init({.height = lineHeight * lines});
    bar->SetPosition({listWidth - 30, 20});
    for (Drawable* part : {window.Get(), static_cast<Drawable*>(pane.Get())}) {
        part->SetPosition({12, 20});
        frame.addChild(part);
    }
    frame.addChild(bar);
    // The wheel is caught by the whole frame, so it turns the list over the rim and the bar as
    // well.
    frame.Events().MouseWheel.Add(base::Bind<&Showcase::ListTurned>(this));
}

void Showcase::ListTurned(Drawable&, float by)
{
    bar->MouseWheel(by);
}

void Showcase::MakeBar()
{
    const float top = ScreenHeight() - barHeight;
    AddPanel(*rootDrawable, "BottomBar_BG", {-6, top, ScreenWidth() + 12, barHeight + 12});
    Quad cost = 60;
    // The old cards are kept aside until the new ones have taken over their levels and prices. At
    // the first build there are none, and each hero stays at level 1 with a starting price twice
    // that of the one before.
    const auto before = std::exchange(cards, {});
    for (const char* hero : team) {
        const std::size_t i = cards.size();
        cards.push_back(New<Card>(*this, hero, cost, 20 + float(i) * 134, top + 10));
        cost = cost * 2;
        if (i < before.size())
            cards[i]->Learn(before[i]->level, before[i]->cost);
    }
    const auto mapButton = AddButton(*rootDrawable, "Button_SimpleBlue", "The map", {200, 48});
    mapButton->OnClick = base::Bind(this, [this] { mapWindow->SetVisible(!mapWindow->Visible()); });
    const auto together = AddButton(*rootDrawable, "Button_SimpleRed", "All together (hold)", {200, 48});
    engine::Column(22, {mapButton, together}).PlaceAt({ScreenWidth() - 230, top + 26});
    together->SetHold(true);
    together->OnClick = base::Bind(this, [this] { fight->StrikeTogether(); });
    // The gold is the same, but the counter and the buttons are new and know nothing of it yet.
    SetGold(gold);
}

// The button is a child of the root, not of the frame, so it is placed in screen units just below
// it. Learn comes last because it writes into levelText and the button.
Showcase::Card::Card(Showcase& showcase, const char* hero, Quad cost, float x, float y)
    : showcase(showcase),
      hero(hero),
      cost(cost),
      button(New<DrawableButton>("Button_SimpleGreenLevelUp", "-"))
{
    Drawable& frame = *AddPanel(*showcase.rootDrawable, "BottomBar_HeroContainerTop", {x, y, 124, 117});
    AddIcon(frame, base::Concat("portrait_", hero), {116, 109}, {4, 4});
    levelText = AddLabel(frame, "", "Zhavarr14", {.at = {0, 92}, .width = 124, .align = "center", .outlined = true});
    button->MatchTextSize = false;
    button->SetDimensions(124, 40);
    button->SetPosition({x, y + 119});
    button->SetName(base::Concat("teach ", hero));
    button->RepeatOnHold = true;
    button->OnClick = base::Bind<&Card::LevelUp>(this);
    showcase.rootDrawable->addChild(button);
    Learn(1, cost);
}

// The price is saved first, since Learn overwrites it, and gold is taken last, so that SetGold
// compares with the new price. From 400 gold at a price of 60, 340 remain and the next level costs
// 75. Nothing here checks the gold; that is left to the enabled state of the button.
void Showcase::Card::LevelUp()
{
    engine::SoundPlayer::Instance().PlaySound("level_up");
    const Quad paid = cost;
    Learn(level + 1, cost * 1.25);
    showcase.SetGold(showcase.gold - paid);
}

// Takes no gold, so MakeBar can use it to restore a card after a rebuild.
void Showcase::Card::Learn(std::int32_t toLevel, Quad nextCost)
{
    level = toLevel;
    cost = nextCost;
    ChangeText(*levelText, base::Concat(engine::Utils::Capitalized(hero), " ", level));
    button->SetButtonText(engine::Utils::FormatBigNumber(cost, true), "Zhavarr18");
}

void Showcase::MakeMap()
{
    constexpr float width = 640, height = 380, rim = 10;
    mapWindow = AddPanel(
        *rootDrawable, "BGThick", {(ScreenWidth() - width) / 2 - rim, 110, width + 2 * rim, height + 2 * rim});
    // Hidden at each build, so a change of resolution also closes an open map.
    mapWindow->SetVisible(false);
    map = New<engine::PanZoomContainer>();
    map->SetName("land");
    map->SetPosition({rim, rim});
    mapWindow->addChild(map);
    map->SetSize(std::int32_t(width), std::int32_t(height));
    map->SetContents(New<Drawable>("map_lanterns"), nullptr, {.useOriginalScale = true});
    map->SetEnabled(true);
}

void Showcase::GameUpdate()
{
    GameManager::GameUpdate();
    map->Update();
}

void Showcase::Gui()
{
    GameManager::Gui();
    // The field is drawn outside the display tree, so the camera's scale has to be applied by
    // hand. At scale 2 it starts at x = (112 + 8) * 2 = 240 and is 348 wide.
    const float scale = camera->Scale();
    platform::GuiStyle style;
    style.fontSize = 16 * scale;
    platform::Gui::SetNextControlName("name");
    // The field keeps no text of its own: it is given the last one and returns the edited one each
    // time.
    typed = platform::Gui::TextField(
        {(fieldArea.x + 8) * scale, fieldArea.y * scale, (fieldArea.width - 16) * scale, fieldArea.height * scale},
        typed, 16, style);
}

}
