#pragma once

#include "game/app/game_manager.h"
#include "platform/sound/audio_source.h"

namespace game
{

// Shows what everything else stands on, all at once: places, figures, texts, a masked list, a text field, sounds. It is
// where one looks first when something seems broken.
class Showcase : public GameManager
{
public:
    explicit Showcase(std::string server) : server(std::move(server)) { }

    void Gui() override;

protected:
    void StartGame() override;

private:
    engine::Drawable& Add(engine::Drawable& to, std::string_view graphic, float x, float y);
    engine::Drawable& AddPanel(std::string_view graphic, const base::Rect& area);
    engine::Drawable& Write(engine::Drawable& to, std::string_view text, std::string_view font, float x, float y);
    void MakeList();
    void HeroClicked(engine::Drawable& hero);
    void ListTurned(engine::Drawable& list, float turn);

    std::string server;
    std::string typed;
    base::Ref<engine::Drawable> list;
    base::Ref<engine::Drawable> answer;
    base::Ref<platform::AudioSource> sounds;
};

}
