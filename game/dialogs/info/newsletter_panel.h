#pragma once

#include "engine/display/node/drawable.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

// Subscribes the player to the newsletter, changes the address or ends the subscription: one card after another.
class NewsletterPanel : public engine::Drawable
{
public:
    NewsletterPanel();
    void Init(); // the first card; what it says depends on the account
    void EditAddress(); // on cards that ask for one
    void Close();
    float Width() const override;
    float Height() const override;
    Callback<void()> ParentLayout; // the card's size has changed
    Callback<void()> OnClose;

private:
    using Choices = std::vector<std::pair<std::string, Callback<void()>>>;
    enum class Field : std::uint8_t { None, Address };
    enum class Goal : std::uint8_t { SignUp, ChangeAddress };
    enum class Picture : std::uint8_t { None, Reward };

    void Show(std::string_view what, std::string_view more, Field, const Choices&, Picture = Picture::None);
    void AskForAddress();
    void ShowSignUpPage(std::string_view invitation);
    void AskForNewAddress();
    void AskWhetherToLeave();
    void Submit(Goal);
    void Submitted(const Json& answer, Goal);
    void Leave();
    void Left(const Json& answer);
    void Say(std::string_view what, std::string_view more = {});
    void SayFailed();

    const Ref<FancyIconDisplay> card;
};

}
