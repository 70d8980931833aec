/*
 * Shows the engine's and the game's widgets together on two panels, with tooltips and some larger
 * widgets beside them. StartGame reads the graphics, makes the dialog layers and then builds the
 * sheet from methods that each add their widgets to it and return an Arrangement for Row, Column
 * and Framed to place. Callbacks of the widgets write to one shared label, the answer, so that a
 * press has a visible effect. GameUpdate drives the bars, the gamepad and, once Tab was pressed,
 * the sheet of states.
 */
#include "game/debug/widget_sheet.h"

#include "base/text.h"
#include "engine/display/drawable_toggle_switch.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_bottom_context_menu.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/lists/carousel.h"
#include "engine/ui/lists/carousel_scroll.h"
#include "engine/ui/lists/comparison_filter.h"
#include "engine/ui/lists/dropdown_box.h"
#include "engine/ui/lists/filter_box.h"
#include "engine/ui/lists/filter_panel.h"
#include "engine/ui/lists/single_sort.h"
#include "engine/ui/scroll/button_scrollable.h"
#include "engine/ui/widgets/console_split_progress_bar.h"
#include "engine/ui/widgets/left_right_buttons.h"
#include "engine/ui/widgets/numeric_text_field.h"
#include "engine/ui/widgets/progress_bar.h"
#include "engine/ui/widgets/star_box_indicator.h"
#include "engine/ui/widgets/tab_bar.h"
#include "engine/ui/widgets/text_field.h"
#include "game/debug/demo_graphics.h"
#include "game/debug/widget_states.h"
#include "game/defs/items/rarity.h"
#include "game/widgets/colored_game_tool_tip.h"
#include "platform/app/time.h"
#include "platform/input/input.h"
#include "platform/input/key_code.h"

namespace game
{

using engine::Arrangement;
using engine::Column;
using engine::DialogManager;
using engine::Drawable;
using engine::DrawableButton;
using engine::Row;

namespace
{

constexpr Vector2 buttonSize{104, 34};
constexpr float rowGap = 12;

// Returns the widget with its own type, so that it can be made, added and kept in one expression.
template <class T>
Ref<T> Add(Drawable& to, const Ref<T>& widget)
{
    to.addChild(widget);
    return widget;
}

}

void WidgetSheet::StartGame()
{
    // The order matters: the graphics are read before any widget names one, and MakeLayers must
    // run before the sheet can be added to the UI layer.
    ReadDemoGraphics(server);
    engine::EngineSettings::Instance().IsConsole = onConsole;
    MakeLayers();
    sheet = New<Drawable>();
    DialogManager::Instance().UILayer()->addChild(sheet);
    // Added before the widgets it frames, so that it is drawn behind them.
    const Ref<Drawable> frame = AddPanel(*sheet, "BGStandard");
    // Made before the rows, because their callbacks write to it and Tabs already selects a tab
    // while the rows are being built.
    answer = AddLabel(*sheet, "", "Verdana14");
    Framed(frame, 24, Column(rowGap, {Tabs(), Buttons(), Fields(), Bars(), answer}), {760, 0}).PlaceAt({20, 40});
    const Ref<Drawable> lists = AddPanel(*sheet, "BGStandard");
    Framed(lists, 24, Row(2 * rowGap, {Lists(), Pickers(), Pages()}, engine::Across::Start), {760, 0})
        .PlaceAt({20, 430});
    MakeToolTips();
    ShowBoxes();
    ShowShopLists();
    // Comes after all the widgets, so the gamepad finds a full sheet when it asks for its
    // elements.
    if (onConsole)
        UseGamepad();
}

void WidgetSheet::MakeLayers()
{
    DialogManager& dialogs = DialogManager::Instance();
    // Goes through the setters of the manager and gives each a new layer. Later children are drawn
    // above earlier ones, so the order of this list is the order of the layers: UI lowest, then
    // tooltips, and the over layer on top.
    for (const auto set : {&DialogManager::SetUILayer, &DialogManager::SetTooltipLayer, &DialogManager::SetMidLayer,
             &DialogManager::SetTutorialLayer, &DialogManager::SetOverLayer})
        (dialogs.*set)(*Add(*rootDrawable, New<Drawable>()));
    dialogs.Enable();
}

void WidgetSheet::ResolutionChanged()
{
    GameManager::ResolutionChanged();
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    // Also guards the time before StartGame: the sheet is made after the layers, so once it exists
    // the manager has layers to resize.
    if (sheet)
        DialogManager::Instance().ResolutionChanged(screen.ScreenWidth, screen.ScreenHeight);
}

void WidgetSheet::GameUpdate()
{
    GameManager::GameUpdate();
    // A fixed step instead of the real time: the bars advance by one second in 50 updates, however
    // long these take.
    for (const Ref<engine::ProgressBar>& bar : bars)
        bar->Update(0.02f);
    if (onConsole)
        engine::GamepadManager::Instance().Update(platform::Time::DeltaTime());
    // Works once. The states stay from then on, and later presses of Tab do nothing here.
    if (platform::Input::GetKeyDown(platform::KeyCode::Tab) && !states)
        ShowStates();
    if (states)
        states->Update();
}

void WidgetSheet::ShowStates()
{
    // Hides the sheet and the tooltips without removing them. The states go on the UI layer next
    // to the sheet, not into it, or they would be hidden with it.
    sheet->SetVisible(false);
    DialogManager::Instance().TooltipLayer()->SetVisible(false);
    states = Add(*DialogManager::Instance().UILayer(), New<WidgetStates>());
}

engine::GamepadElements WidgetSheet::GetAllGamepadElements() const
{
    // Collected from the sheet anew at each call, so widgets added later are included.
    return engine::GamepadManager::Instance().GetAllChildrenElements(*sheet);
}

engine::IGamepadElement* WidgetSheet::GetDefaultGamepadElement() const
{
    // Needs at least one element on the sheet, since front() of an empty list is undefined.
    return GetAllGamepadElements().front();
}

void WidgetSheet::UseGamepad()
{
    // Set ahead of Initialize, so that the manager already finds a named controller when it
    // starts.
    platform::Input::SetJoystickNames({"Controller (XBOX 360 For Windows)"});
    engine::GamepadManager::Instance().Initialize();
    const Ref<DrawableButton> end = AddButton(*sheet, "Button_SimpleRed", "End it", {160, 34}, {540, 200});
    end->SetConsoleButton(engine::GamepadButton::A, 0, true);
    end->OnClick = Bind(this, [this] { ChangeText(*answer, "Ended"); });
    const auto prompts = Add(*sheet, New<engine::GamepadBottomContextMenu>("ConsoleContextBG", true));
    prompts->Init(std::array{engine::ConsoleButtonData("[LeftStick] Choose"),
        engine::ConsoleButtonData(
            engine::GamepadButton::X, "Hold $ to {end} it", "Zhavarr20", -1, Color::FromHex(0xffd765))});
    prompts->Layout();
    // Aligns the prompts to the right edge at 760, which needs the width that Layout has just
    // settled: a menu 300 wide starts at 460.
    prompts->SetPosition({760 - prompts->Width(), 406});
    // Pushed last, when the button and the prompts are in place, because from here on the manager
    // may ask this object for its elements.
    engine::GamepadManager::Instance().PushOwner(*this);
}

// --- The rows of the sheet

Arrangement WidgetSheet::Tabs()
{
    const auto tabs = Add(*sheet, New<engine::TabBar>());
    // The names are string literals, so the captured pointers stay valid after the loop.
    for (const char* name : {"Heroes", "Monsters", "Skins", "Familiars"})
        tabs->AddTab(name, Bind(this, [this, name] { ChangeText(*answer, name); }));
    tabs->Layout(130, 38, 6);
    tabs->SetSelectedTab(2);
    return tabs;
}

Arrangement WidgetSheet::Buttons()
{
    // Makes a grid with a row for each colour and a column for each state. The states are posed by
    // choosing a frame, so all of them can be seen at once without a pointer.
    std::vector<Arrangement> rows;
    for (const char* tone : {"Green", "Blue", "Yellow", "Red"}) {
        std::vector<Arrangement> row;
        for (const char* state : {"Normal", "Hovered", "Toggled", "Disabled"}) {
            const Ref<DrawableButton> button
                = AddButton(*sheet, std::string("Button_Simple") + tone, state, buttonSize);
            // The first letter tells the four states apart here and below; a further state would
            // need a letter of its own.
            button->SetEnabled(*state != 'D');
            // Follows SetEnabled, so that the frame chosen here is the last one set.
            button->Background().gotoAndStop(*state == 'H' ? button->HoverFrame
                    : *state == 'T'                        ? button->ToggledStateNormalFrame
                    : *state == 'D'                        ? button->DisabledFrame
                                                           : button->NormalFrame);
            row.push_back(button);
        }
        rows.push_back(Row(rowGap, row));
    }
    const Ref<DrawableButton> ask = AddButton(*sheet, "Button_SimpleBlue", "Leave the road", {160, 34});
    ask->OnClick = Bind<&WidgetSheet::AskToLeave>(this);
    return Row(2 * rowGap, {Column(8, rows), ask}, engine::Across::Start);
}

Arrangement WidgetSheet::Fields()
{
    const auto name = Add(*sheet, New<engine::TextField>(20, "Your name", 3));
    name->Layout(190, 30);
    name->SetName("name");
    const auto secret = Add(*sheet, New<engine::TextField>(20, "", 4));
    secret->Password = true;
    secret->SetText("lamps");
    secret->Layout(120, 30);
    const auto place = Add(*sheet, New<engine::NumericTextField>());
    // The type is chosen in the callback of Init, before SetVector2Int fills in a pair of numbers.
    place->Init(
        [](engine::NumericTextField& field) { field.SetTextFieldType(engine::NumericTextFieldType::Vector2Int); });
    place->SetVector2Int({12, 40});
    place->Layout(180, 30);
    const auto toggle = Add(*sheet, New<engine::DrawableToggleSwitch>());
    toggle->SetState(true);
    return Row(2 * rowGap, {name, secret, place, toggle});
}

Arrangement WidgetSheet::Bars()
{
    std::vector<Arrangement> row;
    // Adds one bar filled to an amount out of 500: 350 gives 70%, 420 gives 84% and 500 a full
    // bar.
    const auto add = [&](Quad amount, bool animate) {
        // The bar is also kept in the member list, because GameUpdate has to advance it. This
        // reference points into that vector and is used only until the next call, whose
        // emplace_back may move the elements.
        const Ref<engine::ProgressBar>& bar = bars.emplace_back(
            Add(*sheet, New<engine::ProgressBar>("QuestBar_QuestProgressBorder", "QuestBar_QuestProgressBar")));
        bar->Layout(180, 24);
        // Gives each bar a low start, so that the animated one has a visible way to go to its
        // amount.
        bar->UpdateBar(0.2, false);
        bar->UpdateBar(amount, 500, animate);
        row.push_back(bar);
    };
    add(350, false);
    add(420, true);
    add(500, false);
    return Row(rowGap, row);
}

Arrangement WidgetSheet::Lists()
{
    std::vector<std::string> places;
    // Makes 50 × 5 = 250 lines, far more than fit into the window, so that there is something to
    // scroll.
    for (int i = 1; i <= 50; ++i)
        for (const char* place : {"Gate Lane", "Barley Corner", "Late Snow", "Stitchbridge", "Cold Stairs"})
            places.push_back(base::Concat(place, " ", i));
    const auto list = Add(*sheet, New<engine::ScrollWindow<std::string>>());
    // Set before SetItems, so that the list can turn its texts into drawables as soon as it has
    // them.
    list->DisplayItemSource = Bind<&WidgetSheet::MakeLine>(this);
    list->Layout(190, 190);
    list->SetItems(places, 160, 22);
    return list;
}

// Wraps the label in a drawable of its own, which the list can place as one item.
Ref<Drawable> WidgetSheet::MakeLine(const std::string& text)
{
    const auto line = New<Drawable>();
    AddLabel(*line, text, "Verdana12");
    return line;
}

Arrangement WidgetSheet::Pickers()
{
    // A null item stands for no single filter and is answered with "all".
    const auto tell
        = Bind(this, [this](engine::TitledFilterItem* item) { ChangeText(*answer, item ? "filter" : "all"); });
    const auto order = Add(*sheet, New<engine::DropdownBox<std::string>>());
    order->SetName("order");
    // The function turns an item into the text to show; the items are texts already, so it returns
    // them unchanged. The selection below has to name one of them.
    order->Init({{"Strongest first", "Fastest first", "Hungriest first", "By height of hat", "By name", "By age"},
                    [](const std::string& text) { return text; }},
        190, 27);
    order->SetSelectedItem("Fastest first");
    const auto sort = Add(*sheet, New<engine::SingleSort>(engine::SortKeys{"level"_sym, "name"_sym}, nullptr));
    sort->Layout(190);
    const auto filters = Add(*sheet,
        New<engine::FilterPanel>(engine::FilterGroups{{"trade"_sym, {"any_trade"_sym, "miller"_sym}},
                                     {"rarity"_sym, {"all_rarities"_sym, "rare"_sym}}},
            engine::SortKeys{"level"_sym, "name"_sym}, tell, nullptr));
    filters->Layout(300);
    const auto steps = Add(*sheet, New<engine::ButtonScrollable<std::string>>());
    steps->Layout(190, 30);
    steps->Init({"1280 x 720", "1920 x 1080"}, 0, false, "Verdana12");
    return Column(rowGap, {order, sort, filters, steps});
}

Arrangement WidgetSheet::Pages()
{
    const auto carousel = Add(*sheet, New<engine::Carousel<std::string, Drawable>>(3));
    // Makes the card for one item at the size the pane asks for, the box first so that the text is
    // drawn over it.
    carousel->Pane->DisplayItemSource = Bind(this, [](const std::string& text, float width, float height) {
        const auto card = New<Drawable>();
        AddPanel(*card, "ContainerBox2", {0, 0, width, height});
        AddLabel(*card, text, "Verdana12", {.at = {10, 10}});
        return card;
    });
    // Buttons and Dots are used only after AddButtons and AddDots have made them. The layout of
    // the whole carousel comes last, when its parts have their sizes.
    carousel->AddButtons();
    carousel->Buttons->SetSize(30, 60);
    carousel->AddDots("Shop2PageButton");
    carousel->Pane->SetItems(std::vector<std::string>{"Ada", "Greta", "Pelle", "Hum", "Marta"}, 80, 70);
    carousel->Pane->Layout(170, 150, {10, 10});
    carousel->Dots->SetSize(14);
    carousel->Layout(250, 175);
    return carousel;
}

// --- Boxes over the sheet

void WidgetSheet::MakeToolTips()
{
    // Shows a tip against a plain rectangle in place of a widget, on the tooltip layer and thus
    // over the sheet. The data passed in are members, so they live on after this method while the
    // tips are up.
    const auto show = [&](ToolTipData& data, const Rect& source, ToolTipPosition position) {
        const auto tip = New<ColoredGameToolTip>();
        tip->Init(data, {.textAlignment = "center", .showArrow = true});
        tip->Show(*DialogManager::Instance().TooltipLayer(), source, position, 6);
    };
    potion.BuildFrom("Honey from the Humming Mill",
        "Heals every hero for a third of their health. Sticks to the reins, so it works for a minute.", {},
        Rarity::Rare, "Health +33%");
    // The cost is filled in before the tip is shown, because show hands the data to the tip at
    // once.
    potion.Cost = 1250;
    potion.CostMet = true;
    show(potion, {900, 60, 160, 30}, ToolTipPosition::Below);
    // Has only a description, and is placed above its rectangle, so both the short form and the
    // other direction can be seen.
    conditions.BuildFromDescription("Light all forty-two lamps and bring the miller his left boot.");
    show(conditions, {900, 360, 160, 30}, ToolTipPosition::Above);
}

void WidgetSheet::AskToLeave()
{
    // Returns without waiting for a choice; the result comes later through Answered, which writes
    // it to the label.
    DialogManager::Instance().ShowMessageBox("The lamps stay lit, and your heroes keep their boots on. Promise.",
        "Go home", "Stay", Bind<&WidgetSheet::Answered>(this));
}

void WidgetSheet::Answered(bool ok)
{
    ChangeText(*answer, ok ? "Went home" : "Stayed");
}

void WidgetSheet::ShowBoxes()
{
    const auto star = Add(*sheet, New<engine::StarBoxIndicator>());
    star->Init("Something new", nullptr);
    // The panels start at 20 and are given a width of 760, so what stands at 790 or further right
    // is beside them.
    star->SetPosition({900, 440});
}

void WidgetSheet::ShowShopLists()
{
    // Has the same groups and sort keys as the FilterPanel in Pickers, so the two forms can be
    // compared.
    const auto filters = Add(*sheet,
        New<engine::FilterBox>(engine::FilterGroups{{"trade"_sym, {"any_trade"_sym, "miller"_sym}},
                                   {"rarity"_sym, {"all_rarities"_sym, "rare"_sym}}},
            engine::SortKeys{"level"_sym, "name"_sym}, nullptr, nullptr));
    filters->Layout(480);
    filters->SetPosition({790, 515});
    const auto compared = Add(*sheet, New<engine::ComparisonFilter<std::string>>());
    compared->Init("Boots", {{"left", "right"}, [](const std::string& text) { return text; }}, 200, 48, nullptr);
    compared->SetPosition({790, 600});

    const auto offers = Add(*sheet, New<engine::CarouselScroll<std::string, DrawableButton>>());
    // Makes the button for an offer from its name. All four functions are set before the first
    // AddItem, so the scroll has them whenever it needs them.
    offers->GetItem = Bind(this, [](const std::string& name) {
        const auto offer = New<DrawableButton>("Button_SimpleBlue", name);
        offer->SetDimensions(100, 44);
        return offer;
    });
    // These offers have nothing to do when they are moved, paused or given back, so empty
    // functions are enough for the three.
    offers->SetItemIndexPosition = [](DrawableButton&, Vector2) { };
    offers->PauseItem = [](DrawableButton&) { };
    offers->ReturnItem = [](DrawableButton*) { };
    for (const char* name : {"Boots", "Honey", "Lamp", "Reins", "Mill", "Hat"})
        offers->AddItem(name, {100, 44}, false, false);
    offers->Init();
    offers->Layout(226, 106, {8, 8}, 1);
    offers->SetPosition({1040, 592});
}

}
