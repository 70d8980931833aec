#pragma once

#include "engine/display/graphic_loader.h"

namespace engine
{

// Loads graphics that JSON describes. They are packaged with the program, their pictures in the resources' folder
// "Textures/", and are never unloaded.
class GraphicLoaderJSON : public GraphicLoader
{
public:
    void LoadFromResource(std::string_view resource, bool allowUnload = false) final;
    void LoadFromJSON(std::string resource, const base::Json& file);

protected:
    GraphicLoaderJSON() : GraphicLoader({}) { }

    // Fills graphicDefs; the pictures that "files" names are there. False when something is wrong.
    virtual bool ReadJSON(const base::Json& file) = 0;

private:
    bool Read(ByteReader&) final { return false; }
};

}
