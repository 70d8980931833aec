/*
 * Keeps the state of a menu that shows one page beside its list of entries: page says which one,
 * pageLayer holds it, and lastEntry remembers where the selection returns. Callers use Show and
 * Hide, while the other overrides answer the engine's dialog and gamepad code. The same object can
 * be shown repeatedly, each time for another controller.
 */
#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

class ChangelogList;
class ConsoleHoverButton;
class ConsoleNewsletterBanner;
class ConsoleSettingsScrollWindow;
class CreditsPanel;
class NewsPanel;
class NewsletterPanel;

// The pause menu of consoles: entries on the left, beside them the news or what an entry shows. B leads back.
class ConsoleMainMenuDialog : public engine::Dialog
{
public:
    explicit ConsoleMainMenuDialog(engine::Drawable* parentClip);
    void Show(OstvarsGameController* of); // null: no party is on the screen

    void Hide(bool instant = false) override;
    void FinishHide() override;
    void ResolutionChanged(std::int32_t width, std::int32_t height) override;
    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    // News is the start page and the one Back returns to. Newsletter has no entry of its own and
    // is opened with Y.
    enum class Page : std::uint8_t { News, Controls, Changelog, Settings, Newsletter, Credits };

    ConsoleHoverButton& AddEntry(std::string_view label, Callback<void()> chosen);
    void AddEntry(std::string_view label, Page page);
    void ShowPage(Page page);
    void LeavePage();
    void Back();
    void Layout();
    void LayoutPage(const Rect& area);
    void Ask(std::string_view question, std::string_view yes, std::string_view no, void (*answeredYes)());

    // Has to stay before the next members: column, edge, logo and version are made inside it, and
    // members are initialised in the order of their declaration.
    const Ref<engine::Drawable> body; // measured for 1920 x 1080
    const Ref<engine::Drawable> column, edge, logo, version;
    const Ref<engine::Drawable> prompts;
    std::vector<Ref<ConsoleHoverButton>> entries;
    Weak<engine::IGamepadElement> lastEntry; // the selected entry after closing a page

    const Ref<engine::Drawable> pageLayer;
    // These Refs keep the pages alive while they aren't attached to pageLayer.
    const Ref<NewsPanel> news;
    const Ref<ConsoleNewsletterBanner> banner;
    const Ref<engine::Drawable> controls;
    const Ref<ChangelogList> changelog;
    const Ref<ConsoleSettingsScrollWindow> settings;
    const Ref<NewsletterPanel> newsletter;
    const Ref<CreditsPanel> credits;
    Page page = Page::News;
    Weak<OstvarsGameController> controller;
};

}
