/*
 * Shows one reward as a card, or a card back with a question mark when there is none. Init clears
 * the old content, fills the parts that the look asks for and lists what still bars the reward;
 * Layout must follow, as it depends on which parts are visible. Texts are stacked from the top and
 * requirements from the bottom, and the picture gets what is left between them. Mouse clicks
 * arrive through the ground, gamepad buttons through OnGamepadButton.
 */
#include "game/dialogs/seasons/season_reward_preview_box.h"

#include "base/text.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/tmp_text.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/season_reward_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/seasons/season_colors.h"
#include "game/dialogs/seasons/season_note.h"
#include "game/dialogs/seasons/season_reward_graphic.h"
#include "game/dialogs/seasons/season_reward_ground.h"
#include "game/dialogs/seasons/season_reward_state_icon.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_season_reward_data.h"
#include "game/user/account/user_seasons_handler.h"

#include <ranges>

namespace game
{

namespace
{

constexpr float edge = 12, compactEdge = 8, gap = 6, rim = 4;
constexpr Vector2 buttonSize{100, 27};
constexpr float markShare = 0.55f; // of the empty card's width
const Color locked = Color::FromHex(0xFF8F8F), warning = Color::FromHex(0xEBC933);

}

SeasonRewardPreviewBox::SeasonRewardPreviewBox()
    : ground(New<SeasonRewardGround>()),
      graphic(New<SeasonRewardGraphic>(SeasonRewardGraphic::Style::Card)),
      repeatable(New<SeasonRewardStateIcon>())
{
    ground->OnClick = Bind(this, [this] { OnClick(); });
    // The light promises a click, so it shows only if a callback is set at the moment the mouse
    // enters.
    ground->OnMouseIn = Bind(this, [this] { light->SetVisible(bool(OnClick)); });
    ground->OnMouseOut = Bind(this, [this] { light->SetVisible(false); });
    addChild(ground);
    back = engine::AddPanel(*this, "Seasons_CardBack");
    backMark = engine::AddIcon(*this, "Seasons_Question", {});
    // These cover the ground, so clicks on the empty card must pass through them.
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{back, backMark})
        part->SetMouseEnabled(false);
    addChild(graphic);
    note = engine::AddLabel(*this, "", "Verdana13", {.align = "center", .color = SeasonColors::Pale});
    note->tmpText().SetRichTextEnabled(true);
    name = engine::AddLabel(*this, "", "Zhavarr22", {.align = "center", .outlined = true});
    repeatable->Init(SeasonRewardStateIcon::State::Repeatable);
    addChild(repeatable);
    coreButton = engine::AddButton(*this, "Button_SimpleBlue", game::Text("preview"_sym, "Preview"), buttonSize);
    coreButton->OnClick = Bind<&SeasonRewardPreviewBox::PreviewCore>(this);
    requirementsGround = engine::AddBox(*this, {}, Color::Black);
    requirementsGround->SetAlpha(0.6f);
    shopButton = engine::AddButton(*this, "Button_SimpleBlue", game::Text("open_shop"_sym, "Open Shop"), buttonSize);
    shopButton->OnClick = Bind<&SeasonRewardPreviewBox::OpenShop>(this);
    if (engine::IsConsole()) {
        coreButton->SetConsoleButton(engine::GamepadButton::X, 22);
        shopButton->SetConsoleButton(engine::GamepadButton::A, 18);
    }
    light = AddSeasonLight(*this);
    // Starts as the empty card. This has to come after all parts are made, because Init and Clear
    // touch them.
    Init(nullptr);
}

// The compact setting is kept even for the empty card, since Layout reads it; the rest of the look
// matters only with a reward.
void SeasonRewardPreviewBox::Init(const SeasonRewardDef* shown, const SeasonRewardPreviewLook& look)
{
    Clear();
    reward = shown;
    isCompact = look.Compact;
    ground->SetRarity(shown ? shown->GetRarity() : Rarity::Common);
    back->SetVisible(!shown);
    backMark->SetVisible(!shown);
    if (!shown)
        return;
    graphic->Init(*shown);
    note->SetVisible(!look.Note.empty());
    engine::ChangeText(*note, base::Concat("<i>", look.Note, "</i>"));
    name->SetVisible(look.ShowName);
    name->SetText(shown->Name, isCompact ? "Zhavarr16" : "Zhavarr22", "center", isCompact ? 0.8f : 1);
    repeatable->SetVisible(shown->IsRepeatable);
    // FindCore reads the reward, which is why that was set above and the empty card has already
    // returned.
    coreButton->SetVisible(look.ShowPreviewCoreButton && FindCore());
    if (look.ShowRequirements)
        ShowRequirements(
            !look.IsOpenOnCampaignMap && UserData::Instance().SeasonsHandler().ActiveSeasonID == shown->SeasonID);
}

void SeasonRewardPreviewBox::Clear()
{
    reward = nullptr;
    graphic->Clear();
    // The exchange empties the list at once while the loop walks the old entries. Dropping the
    // references alone would not take icons and labels off the card, so each is removed from its
    // parent.
    for (const Requirement& each : std::exchange(requirements, {})) {
        each.icon->RemoveFromParent();
        each.text->RemoveFromParent();
    }
    // Hiding the shop button here also matters to ShowRequirements, which only ever adds to its
    // visibility.
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{note, name, repeatable, coreButton, requirementsGround, shopButton})
        part->SetVisible(false);
}

// --- Requirements

void SeasonRewardPreviewBox::ShowRequirements(bool mayOpenShop)
{
    using enum SeasonRewardStateIcon::State;
    // A reward without user data, or one already owned, lists nothing, and the dark ground stays
    // hidden.
    const UserSeasonRewardData* const data = UserData::Instance().SeasonsHandler().GetUserSeasonRewardData(reward->ID);
    if (!data || data->IsOwned())
        return;
    for (const auto& [key, text] : data->LockedReasons()) {
        const bool needsPass = key == "season_item_locked_pass";
        AddRequirement(text, std::int32_t(needsPass ? LockedPass : Locked));
        // Once one reason has shown the button, later ones must not hide it: with a missing pass
        // first and a missing level second, it stays visible.
        shopButton->SetVisible(shopButton->Visible() || (needsPass && mayOpenShop));
    }
    // Warnings come after the locked reasons, and so stand below them on the card.
    for (const std::string& text : data->Warnings)
        AddRequirement(text, std::int32_t(Warning));
    requirementsGround->SetVisible(!requirements.empty());
}

// The state travels as a number because the header only declares the icon class ahead and can't
// name its nested enum there.
void SeasonRewardPreviewBox::AddRequirement(std::string_view text, std::int32_t state)
{
    const auto kind = SeasonRewardStateIcon::State(state);
    const Ref<SeasonRewardStateIcon> icon = New<SeasonRewardStateIcon>();
    icon->Init(kind);
    addChild(icon);
    requirements.push_back({icon,
        engine::AddLabel(
            *this, text, "Verdana12", {.color = kind == SeasonRewardStateIcon::State::Warning ? warning : locked})});
}

void SeasonRewardPreviewBox::OpenShop()
{
    UserData::Instance().SeasonsHandler().OpenSeasonPassInShop("season_reward_preview_season_pass_req_item");
}

// Needs a reward, and for a core reward at least one effect, since the id is read from the first
// one. Other types of reward give null.
TikkorCoreDef* SeasonRewardPreviewBox::FindCore() const
{
    return reward->Type == SeasonRewardType::TikkorCore
        ? OstvarsGameDataSet::Instance().GetTikkorCoreDefByID(
              SafeRead::Int(reward->Effects.front(), "tikkor_core_id"_sym))
        : nullptr;
}

void SeasonRewardPreviewBox::PreviewCore()
{
    TikkorCoreDef* const core = FindCore();
    // Without an active instance the dialog is opened with a null controller.
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    if (core)
        GameDialogs::Instance().ShowTikkorShopPreviewDialog(party ? party->Controller() : nullptr, *core);
}

// --- Layout

void SeasonRewardPreviewBox::Layout(float width, float height)
{
    // The size is also what Width and Height report from now on.
    size = {width, height};
    const float inset = isCompact ? compactEdge : edge, room = width - 2 * inset;
    ground->SetSize(std::int32_t(width), std::int32_t(height));
    back->SetPosition({rim, rim});
    back->SetWidth(width - 2 * rim);
    back->SetHeight(height - 2 * rim);
    light->SetPosition(back->Position());
    light->SetWidth(back->Width());
    light->SetHeight(back->Height());
    const float mark = std::floor(std::min(width, height) * markShare);
    backMark->SetSize(mark, mark);
    backMark->SetPosition({std::floor((width - mark) / 2), std::floor((height - mark) / 2)});

    float bottom = height - inset;
    if (!requirements.empty()) {
        // The button's room is taken from every line, so that no text runs beneath it.
        const float shopWidth = shopButton->Visible() ? buttonSize.x + gap : 0;
        // Lines are placed from the bottom upwards, so going through them in reverse leaves the
        // first one on top.
        for (const Requirement& each : requirements | std::views::reverse) {
            const float left = inset + SeasonRewardStateIcon::size.x + gap;
            // The width must be set before the height is read, because wrapping decides how tall
            // the text is.
            each.text->SetTextAreaWidth(width - left - inset - shopWidth);
            // A line is as tall as the taller of text and icon, and both are centred in it.
            const float line = std::max(each.text->TextHeight(), SeasonRewardStateIcon::size.y);
            bottom -= line;
            each.text->SetPosition({left, bottom + std::floor((line - each.text->TextHeight()) / 2)});
            each.icon->SetPosition({inset, bottom + std::floor((line - SeasonRewardStateIcon::size.y) / 2)});
            bottom -= gap;
        }
        // The loop has already left a gap of 6 above the first line; half a gap more puts the
        // ground's top 9 above it. Its lower end is 6 from the card's edge.
        const float top = bottom - gap / 2;
        requirementsGround->SetPosition({6, top});
        requirementsGround->Sprite().SetAsBox(std::int32_t(width - 12), std::int32_t(height - top - 6), Color::Black);
        shopButton->SetPosition({width - inset - buttonSize.x, std::floor((top + height - 6 - buttonSize.y) / 2)});
        bottom = top;
    }

    float top = inset;
    repeatable->SetPosition({width - inset - SeasonRewardStateIcon::size.x, inset});
    coreButton->SetPosition({width - inset - buttonSize.x, inset});
    // Hidden texts take no room, so the name moves up when there is no note.
    for (engine::Drawable* const text : {note.Get(), name.Get()})
        if (text->Visible()) {
            text->SetTextAreaWidth(room);
            text->SetPosition({inset, top});
            top += text->TextHeight() + 3;
        }
    graphic->SetPosition({inset, top + inset / 2});
    // With an inset of 12, a height of 400 and neither texts nor requirements, top is 12 and
    // bottom 388: the picture starts at 18 and is 364 tall, which leaves 6 at both ends. If the
    // texts use up the room, the height stays at 1 instead of turning zero or negative.
    graphic->Layout(room, std::max(bottom - top - inset, 1.f));
}

bool SeasonRewardPreviewBox::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // The card's own click comes first, so while OnClick is set, pressing A never reaches the shop
    // button, which uses A too.
    if (button == engine::GamepadButton::A && mode == engine::GamepadButtonMode::Down && OnClick) {
        OnClick();
        return true;
    }
    return std::ranges::any_of(std::array{shopButton, coreButton}, [&](const Ref<engine::DrawableButton>& each) {
        return each->Visible() && each->OnGamepadButton(button, mode);
    });
}

}
