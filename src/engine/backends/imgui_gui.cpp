/*
 * Runs Dear ImGui as the engine's debug GUI. `begin` hands over the input and opens one window as
 * large as the screen, the widget calls fill it, and `end` turns ImGui's triangles into a mesh for
 * the painter. Widgets with an area are placed there, while those without follow the open row or
 * column, which `inRow` and `isFirst` keep track of. ImGui counts y downwards and the engine
 * upwards, so events and triangles are turned over on their way.
 */
#include "engine/backends/imgui_gui.h"

#include <imgui.h>
#include <imgui_internal.h>
#include <imgui_stdlib.h>

namespace engine {
namespace {

// The keys that matter while a text is edited, by the names that windows report.
constexpr std::pair<const char*, ImGuiKey> editKeys[] = {
    {"Left", ImGuiKey_LeftArrow}, {"Right", ImGuiKey_RightArrow}, {"Up", ImGuiKey_UpArrow},
    {"Down", ImGuiKey_DownArrow}, {"Home", ImGuiKey_Home}, {"End", ImGuiKey_End}, {"Delete", ImGuiKey_Delete},
    {"Backspace", ImGuiKey_Backspace}, {"Return", ImGuiKey_Enter}, {"Escape", ImGuiKey_Escape}, {"Tab", ImGuiKey_Tab}};

class ImGuiPort final : public GuiPort {
  public:
    explicit ImGuiPort(Painter& painter) : painter(painter), context(ImGui::CreateContext()) {
        ImGuiIO& io = ImGui::GetIO();
        // Without this ImGui would write its settings and log files to the working folder.
        io.IniFilename = io.LogFilename = nullptr;
        // A key's place in `editKeys` serves as its number, and `take` sets `KeysDown` by the same
        // index.
        for (size_t i = 0; i < std::size(editKeys); ++i) io.KeyMap[editKeys[i].second] = static_cast<int>(i);
        unsigned char* pixels = nullptr;
        int width = 0, height = 0;
        // This also builds the font atlas, which has to be there before the first `NewFrame`.
        io.Fonts->GetTexDataAsAlpha8(&pixels, &width, &height);
        Asset<Texture> font = makeAsset<Texture>(width, height, PixelFormat::alpha);
        // The pixels belong to ImGui's atlas, so the texture gets its own copy.
        std::copy_n(pixels, font->bytes().size(), font->bytes().begin());
        font->name = "debug font";
        material = makeAsset<Material>("ui");
        material->set("_MainTex", font);
    }
    ~ImGuiPort() override { ImGui::DestroyContext(context); }

    void begin(vec2 size, float delta, const std::vector<InputEvent>& events) override {
        ImGuiIO& io = ImGui::GetIO();
        // `take` needs this height to turn the fingers' places over, so it is set before the
        // events are read.
        io.DisplaySize = {std::max(size.x, 1.0f), std::max(size.y, 1.0f)};
        // ImGui demands a step above zero, also when no time has passed.
        io.DeltaTime = std::max(delta, 1e-4f);
        for (const InputEvent& event : events) take(event, io);
        ImGui::NewFrame();
        ImGui::SetNextWindowPos({0, 0});
        ImGui::SetNextWindowSize(io.DisplaySize);
        ImGui::Begin("debug", nullptr, ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoBackground |
                                           ImGuiWindowFlags_NoSavedSettings | ImGuiWindowFlags_NoBringToFrontOnFocus);
        // The window itself counts as a column. The closing methods never remove this entry, so
        // `inRow.back()` is there throughout the frame.
        inRow = {false};
        isFirst = true;
        // Counting from 0 in each frame gives a widget the same ID again, as long as the calls
        // come in the same order. ImGui knows by it which one is held or edited.
        widgets = 0;
    }

    void label(Area area, const std::string& text, const Style& style) override {
        Widget widget(*this, area);
        // A size of 26 with a font of 13 gives a scale of 2. It must be set before the text is
        // measured, and it is put back below because it holds for the whole window.
        ImGui::SetWindowFontScale(style.size / ImGui::GetFont()->FontSize);
        const ImVec2 at = ImGui::GetCursorScreenPos();
        const ImVec2 size = ImGui::CalcTextSize(text.data(), text.data() + text.size());
        const ImVec2 low{at.x - 3, at.y - 1}, high{at.x + size.x + 3, at.y + size.y + 1};
        ImGui::GetWindowDrawList()->AddRectFilled(low, high, 0x80000000);                      // readable on anything
        ImGui::PushStyleColor(ImGuiCol_Text, {style.colour.r, style.colour.g, style.colour.b, style.colour.a});
        ImGui::TextUnformatted(text.data(), text.data() + text.size());
        ImGui::PopStyleColor();
        ImGui::SetWindowFontScale(1);
    }
    bool button(Area area, const std::string& text) override {
        Widget widget(*this, area);
        return ImGui::Button(text.c_str(), {area.width, area.height});
    }
    bool textArea(Area area, std::string& text) override {
        Widget widget(*this, area);
        // The label is empty, so the ID rests on the number that `Widget` has pushed.
        return ImGui::InputTextMultiline("", &text, {area.width, area.height});
    }
    void line(vec2 from, vec2 to, Colour colour) override {
        ImGui::GetWindowDrawList()->AddLine({from.x, from.y}, {to.x, to.y},
                                            ImGui::GetColorU32({colour.r, colour.g, colour.b, colour.a}));
    }
    void openRow() override { open(true); }
    void openColumn() override { open(false); }
    void closeRow() override { close(); }
    void closeColumn() override { close(); }
    void openScroll(Area area) override {
        next(area);
        // The result is not needed: ImGui wants `EndChild` whether or not the child can be seen.
        ImGui::BeginChild(static_cast<ImGuiID>(++widgets), {area.width, area.height});
        inRow.push_back(false);
        isFirst = true;
    }
    void closeScroll() override {
        // A close without its open is ignored, which also keeps the window's own entry.
        if (inRow.size() < 2) return;
        ImGui::EndChild();
        inRow.pop_back();
        isFirst = false;
    }
    void space(float pixels) override {
        next({0, 0, 0, 0});
        // 10 pixels are a gap of 10 to the side in a row, and of 10 downwards in a column.
        ImGui::Dummy({pixels, inRow.back() ? 0 : pixels});
    }
    bool wantsInput() const override { return busy; }

    void end() override {
        // A finger on the empty background holds that, too; but what lies below is meant.
        const ImGuiID held = ImGui::GetActiveID();
        // Asked before `End`, while the debug window is still the current one, for `MoveId` is
        // that window's.
        busy = ImGui::IsAnyItemHovered() || (held != 0 && held != ImGui::GetCurrentWindow()->MoveId);
        ImGui::End();
        ImGui::Render();
        draw(*ImGui::GetDrawData());
    }

  private:
    /// Places one widget and gives it a name of its own.
    struct Widget {
        // The place is settled first, then the number is pushed. The destructor takes it off again
        // after the widget's call, also when that returns a value.
        Widget(ImGuiPort& gui, const Area& area) {
            gui.next(area);
            ImGui::PushID(++gui.widgets);
        }
        ~Widget() { ImGui::PopID(); }
    };

    // An area with a size sets the place outright. Otherwise ImGui goes on to the next line by
    // itself, and only a row has to call it back, except before its first widget.
    void next(const Area& area) {
        if (area.width > 0 || area.height > 0) ImGui::SetCursorScreenPos({area.x, area.y});
        else if (inRow.back() && !isFirst) ImGui::SameLine();
        isFirst = false;
    }
    void open(bool row) {
        // The group is itself a widget of the row or column around it, so it is placed before its
        // own entry goes onto the stack.
        next({0, 0, 0, 0});
        ImGui::BeginGroup();
        inRow.push_back(row);
        isFirst = true;
    }
    void close() {
        if (inRow.size() < 2) return;
        ImGui::EndGroup();
        inRow.pop_back();
        // The closed group counts as a widget of the outer one, so what follows it in a row goes
        // beside it.
        isFirst = false;
    }

    static void take(const InputEvent& event, ImGuiIO& io) {
        const auto point = [&] { return ImVec2(event.at.x, io.DisplaySize.y - event.at.y); };
        switch (event.kind) {
            case InputEvent::fingerDown: case InputEvent::fingerMove: case InputEvent::fingerUp:
                // Only the first finger plays the mouse.
                if (event.id != 0) break;
                io.MousePos = point();
                // A move leaves the button as it was.
                if (event.kind != InputEvent::fingerMove) io.MouseDown[0] = event.kind == InputEvent::fingerDown;
                break;
            case InputEvent::wheel: io.MouseWheel += event.at.x; break;
            case InputEvent::typed: io.AddInputCharactersUTF8(event.text.c_str()); break;
            case InputEvent::keyDown: case InputEvent::keyUp:
                for (size_t i = 0; i < std::size(editKeys); ++i)
                    if (event.text == editKeys[i].first) io.KeysDown[i] = event.kind == InputEvent::keyDown;
                break;
            default: break;
        }
    }

    /// One mesh with a section for each of the GUI's own draw calls, seen from straight ahead, a pixel a metre.
    void draw(const ImDrawData& data) {
        if (data.TotalVtxCount == 0) return;
        const float height = data.DisplaySize.y;
        Asset<Mesh> mesh = makeAsset<Mesh>();
        mesh->name = "debug gui";
        mesh->sections.clear();
        Stage stage;
        // A deque, because the stage's items point to its elements: a vector would move them as it
        // grows.
        std::deque<Properties> clips;
        for (const ImDrawList* list : std::span(data.CmdLists, data.CmdListsCount)) {
            // Each list counts its vertices from 0. If the lists before hold 100, corner 4 of this
            // one becomes 104, plus the command's own offset.
            const auto before = static_cast<uint32_t>(mesh->vertices.size());
            for (const ImDrawVert& vertex : list->VtxBuffer) {
                mesh->vertices.push_back({vertex.pos.x, height - vertex.pos.y, 0});
                mesh->uv[0].push_back({vertex.uv.x, vertex.uv.y});
                const ImVec4 tint = ImGui::ColorConvertU32ToFloat4(vertex.col);
                mesh->colours.push_back({tint.x, tint.y, tint.z, tint.w});
            }
            for (const ImDrawCmd& command : list->CmdBuffer) {
                auto& section = mesh->sections.emplace_back();
                const ImDrawIdx* corners = list->IdxBuffer.Data + command.IdxOffset;
                for (unsigned i = 0; i < command.ElemCount; ++i)
                    section.push_back(before + command.VtxOffset + corners[i]);
                const ImVec4& clip = command.ClipRect;
                // Turned over, the lower edge comes first: at a height of 600, a clip from 100 to
                // 250 downwards becomes 350 to 500 upwards.
                clips.emplace_back().set("_ClipRect", vec4{clip.x, height - clip.w, clip.z, height - clip.y});
                stage.items.push_back({.mesh = mesh, .section = static_cast<int>(mesh->sections.size()) - 1,
                                       .material = material, .overrides = &clips.back(),
                                       .order = static_cast<int>(stage.items.size())});
            }
        }
        View view;
        view.ortho = true;
        view.halfHeight = height / 2;
        view.size = {data.DisplaySize.x, height};
        // For 800 by 600 the eye is at (400, 300) and sees 300 up and down, thus exactly 0 to 600.
        view.position = {data.DisplaySize.x / 2, height / 2, -1};
        view.clear = Clear::nothing;
        painter.draw(view, stage);
    }

    Painter& painter;
    ImGuiContext* context;
    Asset<Material> material;
    std::vector<bool> inRow;                                     // for each open group, the innermost last
    bool isFirst = true, busy = false;
    int widgets = 0;
};

}  // namespace

std::unique_ptr<GuiPort> makeGui(Painter& painter) { return std::make_unique<ImGuiPort>(painter); }

}  // namespace engine
