#pragma once

#include "engine/display/drawable_button.h"
#include "engine/names.h"

// The parts of an interface, each made and added to its parent in one line, and rows and columns that place them:
//
//     frame = AddPanel(*this, "BGStandard");
//     message = AddLabel(*this, "Leave the road?", "Verdana14", {.width = 300, .align = "center"});
//     go = AddButton(*this, "Button_SimpleGreen", "Go home", {110, 34});
//     stay = AddButton(*this, "Button_SimpleRed", "Stay", {110, 34});
//     const Vector2 size = Framed(frame, 24, Column(20, {message, Row(30, {go, stay})}, Across::Middle)).PlaceAt({});
namespace engine
{

// Drawn at its own size.
Ref<Drawable> AddGraphic(Drawable& to, std::string_view graphic, Vector2 at = {});
void StretchGraphic(Drawable& graphic, Vector2 size); // a loaded one; SetWidth and SetHeight are for panels

// Stretched, with corners that keep their size.
Ref<Drawable> AddPanel(Drawable& to, std::string_view graphic, const Rect& area = {});

Ref<Drawable> AddBox(Drawable& to, const Rect& area, const Color& color);

// Centred in a box, as large as fits.
Ref<UniformScaledGraphic> AddIcon(Drawable& to, std::string_view graphic, Vector2 box, Vector2 at = {});

struct LabelLook {
    Vector2 at;
    float width = 0; // longer texts get more lines; 0: no limit
    std::string_view align = "left";
    bool outlined = false; // readable on any picture
    Color color = Color::FromHex(0xfff3d2);
};
// The pointer passes through it.
Ref<Drawable> AddLabel(Drawable& to, std::string_view text, std::string_view font, const LabelLook& look = {});
// Keeps font, alignment and spacing.
void ChangeText(Drawable& label, std::string_view text);
// On one line of the label's area, without markup: as much of the text as fits, and "...".
void ChangeLine(Drawable& label, std::string_view text);

// As wide as its text if the size is 0.
Ref<DrawableButton> AddButton(
    Drawable& to, std::string_view graphic, std::string_view text, Vector2 size = {}, Vector2 at = {});

// The position of parts across their row or column.
enum class Across : std::uint8_t { Start, Middle, End };

// Nodes of one parent, in rows and columns. Measured when it is made, so describe it after texts and sizes are set, and
// place it at once. Texts count with their written size; hidden nodes take no room.
class Arrangement
{
public:
    Arrangement(Drawable* node); // null takes no room
    Arrangement(Drawable& node) : Arrangement(&node) { }
    template <class T>
    Arrangement(const Ref<T>& node) : Arrangement(static_cast<Drawable*>(node.Get()))
    {
    }

    Vector2 Size() const { return size; }
    Vector2 PlaceAt(Vector2 corner) const; // returns its size
    // Springs take the room that is left over.
    void PlaceIn(const Rect& area) const;
    void PlaceInMiddleOf(const Rect& area) const;

private:
    enum class Kind : std::uint8_t { Node, Space, Spring, Row, Column, Frame };

    Arrangement(Kind kind, float gap, Across across, std::vector<Arrangement> parts);
    bool TakesRoom() const { return kind != Kind::Node || node; }
    bool HasSpring() const; // at any depth
    void PlaceParts(const Rect& area) const;

    friend Arrangement Row(float, std::vector<Arrangement>, Across);
    friend Arrangement Column(float, std::vector<Arrangement>, Across);
    friend Arrangement Framed(Drawable*, float, Arrangement, Vector2);
    friend Arrangement Space(Vector2);
    friend Arrangement Spring();
    friend Arrangement Spread(std::vector<Arrangement>);

    Kind kind = Kind::Node;
    Across across = Across::Start;
    float gap = 0; // between the parts, or inside a frame's edge
    Drawable* node = nullptr;
    std::vector<Arrangement> parts;
    Vector2 size;
};

Arrangement Row(float gap, std::vector<Arrangement> parts, Across across = Across::Middle);
Arrangement Column(float gap, std::vector<Arrangement> parts, Across across = Across::Start);
// Stretches the panel round its contents, but not below the least size.
Arrangement Framed(Drawable* panel, float padding, Arrangement contents, Vector2 least = {});
Arrangement Space(Vector2 size);
Arrangement Spring(); // pushes apart what stands on its two sides
// A row over the whole width, with the same gap beside all parts.
Arrangement Spread(std::vector<Arrangement> parts);

}
