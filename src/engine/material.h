#pragma once
// Materials: a shader and the values of its properties.
//
// A value is looked for in this order: the drawn thing's own overrides, its material, the global ones, the shader's
// defaults. Properties that the shader lacks are kept without effect, so a later shader may use them.
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/assets.h"
#include "engine/on_card.h"
#include "engine/texture.h"
#include "math/floats.h"

namespace engine {

/// A property's name, as a number that stays the same while the program runs.
struct PropertyName {
    int id;
    PropertyName(std::string_view name);
    PropertyName(const char* name) : PropertyName(std::string_view(name)) {}
    PropertyName(const std::string& name) : PropertyName(std::string_view(name)) {}
    explicit PropertyName(int id) : id(id) {}
    const std::string& text() const;
};

struct TextureSlot {
    Asset<Texture> texture{};
    vec2 scale{1, 1}, offset{};
};

/// Numbers and colours are vectors with unused parts.
using PropertyValue = std::variant<vec4, TextureSlot, std::vector<vec4>, std::vector<mat4>>;

class Properties {
  public:
    void set(PropertyName name, float value) { put(name, vec4{value, 0, 0, 0}); }
    void set(PropertyName name, int value) { put(name, vec4{static_cast<float>(value), 0, 0, 0}); }
    void set(PropertyName name, vec4 value) { put(name, value); }
    void set(PropertyName name, Colour value) { put(name, vec4{value.r, value.g, value.b, value.a}); }
    void set(PropertyName name, std::vector<vec4> values) { put(name, std::move(values)); }
    void set(PropertyName name, const std::vector<Colour>& values);
    void set(PropertyName name, std::vector<mat4> values) { put(name, std::move(values)); }
    void set(PropertyName name, Asset<Texture> texture);         ///< keeps scale and offset
    void place(PropertyName name, vec2 scale, vec2 offset);      ///< of a texture

    void put(PropertyName name, PropertyValue value) { values.insert_or_assign(name.id, std::move(value)); }
    const PropertyValue* find(PropertyName name) const;
    void clear() { values.clear(); }
    bool empty() const { return values.empty(); }

  private:
    std::map<int, PropertyValue> values;
};

/// Values that hold for all materials without an own one.
Properties& globalProperties();

ENUM(Blend, none, alpha, add, multiply, premultiplied)
ENUM(Cull, back, front, none)

/// What one drawing pass does besides running its program.
struct ShaderPass {
    Blend blend = Blend::none;
    Cull cull = Cull::back;
    bool depthTest = true, depthWrite = true;
    bool once = false;                                           ///< no pixel twice, so that flat shadows don't add up
    int detail = 0;                                              ///< the highest level that `maxDetail` allows is drawn
    std::string define{};                                        ///< tells the source which pass it is
    FIELDS(ShaderPass, blend, cull, depthTest, depthWrite, once, detail, define)
};

/// A file `data/shaders/NAME.glsl`: a JSON head with properties, keywords and passes, then the source of both stages.
/// docs/shaders.md tells how to write one.
class Shader {
  public:
    std::string name;
    std::string source;
    int firstLine = 1;                                           ///< of the source in its file, for messages
    int queue = 2000;
    int maxDetail = 1000000;
    std::vector<ShaderPass> passes{1};
    std::set<std::string, std::less<>> keywords;
    Properties defaults;
    OnCard card;

    /// Also by the names in `data/shaders/aliases.json`. A missing or broken one is named in the log and gives `lit`.
    static Asset<Shader> find(std::string_view name);
    static bool exists(std::string_view name);
    static Asset<Shader> plain();                                ///< one colour, and no file behind it
    /// Throws std::runtime_error with the line.
    static Asset<Shader> parse(std::string name, std::string_view text);
};

class Material : public Properties {
  public:
    explicit Material(Asset<Shader> shader);
    explicit Material(std::string_view shader) : Material(Shader::find(shader)) {}

    std::string name;
    /// 2000 is solid, from 2500 on things are see-through and drawn from far to near.
    int queue = 2000;

    const Asset<Shader>& shader() const { return program; }
    void setShader(Asset<Shader>);                               ///< takes over the new shader's queue
    /// Whether the shader knows the property.
    bool has(PropertyName property) const;
    /// As float, int, vec4, Colour, Asset<Texture>, std::vector<vec4> or std::vector<mat4>; of another kind, or unknown
    /// to material and shader: the type's default.
    template <class T> T get(PropertyName property) const;
    void keyword(std::string_view keyword, bool on);
    bool keyword(std::string_view keyword) const { return words.contains(keyword); }
    const std::set<std::string, std::less<>>& keywords() const { return words; }

  private:
    Asset<Shader> program;
    std::set<std::string, std::less<>> words;
};

}  // namespace engine
