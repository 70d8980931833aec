#pragma once

#include "engine/display/graphic_loader.h"

namespace engine
{

// Loads graphics described by JSON. They are packaged with the program, with images in the resource folder "Textures/",
// and are never unloaded.
class GraphicLoaderJSON : public GraphicLoader
{
public:
    void LoadFromResource(std::string_view resource, bool allowUnload = false) final;
    void LoadFromJSON(std::string resource, const base::Json& file);
    // Lets workers decode the first images of a file that will be loaded soon.
    static void DecodeAhead(std::string_view resource, std::size_t images);

protected:
    GraphicLoaderJSON() : GraphicLoader({}) { }

    // Fills graphicDefs. The images listed in "files" are loaded already. Returns false if the file is invalid.
    virtual bool ReadJSON(const base::Json& file) = 0;

private:
    bool Read(ByteReader&) final { return false; }
};

}
