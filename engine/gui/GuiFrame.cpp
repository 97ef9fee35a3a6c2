/*
 * Runs the ImGui frame behind the debug windows. The first Begin of a frame rebuilds the fonts if
 * the text size changed, passes on input and opens one window over the whole screen; further calls
 * return at once. End closes it and merges ImGui's draw lists into one DrawList, or returns an
 * empty one if there was no Begin. ImGui counts y from the top and the engine from the bottom, so
 * the pointer is flipped on the way in and the triangles on the way out.
 */
#include "engine/gui/GuiFrame.h"

#include "engine/draw/Screen.h"
#include "engine/frame/Time.h"
#include "engine/input/Input.h"
#include "engine/window/Window.h"

#include <imgui.h>
#include <imgui_internal.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace engine {

namespace {

constexpr float textSize = 15;
const std::string fontFolder = "/usr/share/fonts/truetype/dejavu/";
// In the order of GuiFrame::Font: 0 regular, 1 bold, 2 italic.
constexpr const char* fontFiles[] = {"DejaVuSansCondensed.ttf", "DejaVuSansCondensed-Bold.ttf",
                                     "DejaVuSansCondensed-Oblique.ttf"};
// Latin, Cyrillic, and the dashes and quotes between words.
constexpr ImWchar characters[] = {0x20, 0xFF, 0x400, 0x4FF, 0x2010, 0x2044, 0x20AC, 0x20AC, 0x2116, 0x2116, 0};

// Keys for editing and, with Ctrl, the shortcuts; the typed characters arrive through TextTyped.
constexpr std::pair<ImGuiKey, Button> editKeys[] = {{ImGuiKey_LeftArrow, Button::LeftArrow},
                                                    {ImGuiKey_RightArrow, Button::RightArrow},
                                                    {ImGuiKey_Home, Button::Home},
                                                    {ImGuiKey_End, Button::End},
                                                    {ImGuiKey_Delete, Button::Delete},
                                                    {ImGuiKey_Backspace, Button::Backspace},
                                                    {ImGuiKey_Enter, Button::Enter},
                                                    {ImGuiKey_Escape, Button::Escape},
                                                    {ImGuiKey_A, Button::A},
                                                    {ImGuiKey_C, Button::C},
                                                    {ImGuiKey_V, Button::V},
                                                    {ImGuiKey_X, Button::X},
                                                    {ImGuiKey_Z, Button::Z}};

// ImGui reads the pointer after the return, so the text is kept in a static until the next call.
const char* ReadClipboard(void*) {
    static std::string text;
    text = Clipboard::Text();
    return text.c_str();
}

}  // namespace

GuiFrame::GuiFrame() {
    ImGui::CreateContext();
    ImGuiIO& io = ImGui::GetIO();
    io.IniFilename = nullptr;
    // Promises that VtxOffset is honoured, as End does; ImGui can then exceed 65,536 vertices per
    // list with 16-bit indices.
    io.BackendFlags |= ImGuiBackendFlags_RendererHasVtxOffset;
    io.GetClipboardTextFn = ReadClipboard;
    io.SetClipboardTextFn = [](void*, const char* text) { Clipboard::SetText(text); };
#if IMGUI_VERSION_NUM < 19150
    // The engine's button numbers serve as indices here; TakeInput fills KeysDown by the same
    // numbers.
    for (auto [key, button] : editKeys) io.KeyMap[key] = static_cast<int>(button);
#endif
    Input::TextTyped().SubscribeForever(
        [](const std::string& text) { ImGui::GetIO().AddInputCharactersUTF8(text.c_str()); });

    ImGuiStyle& style = ImGui::GetStyle();
    style.FrameRounding = 4;
    style.Colors[ImGuiCol_Button] = style.Colors[ImGuiCol_FrameBg] = {0.24f, 0.28f, 0.34f, 1};
    style.Colors[ImGuiCol_ButtonHovered] = style.Colors[ImGuiCol_FrameBgHovered] = {0.31f, 0.37f, 0.45f, 1};
    style.Colors[ImGuiCol_ButtonActive] = style.Colors[ImGuiCol_FrameBgActive] = {0.18f, 0.45f, 0.68f, 1};
    style.Colors[ImGuiCol_CheckMark] = {0.45f, 0.78f, 1, 1};
}

// Has to run outside an ImGui frame, because the atlas is locked during one.
void GuiFrame::MakeFonts(float pixels) {
    _fontPixels = pixels;
    ImFontAtlas& atlas = *ImGui::GetIO().Fonts;
    atlas.Clear();
    for (int i = 0; i < 3; ++i) {
        std::string file = fontFolder + fontFiles[i];
        _fonts[i] = atlas.AddFontFromFileTTF(file.c_str(), pixels, nullptr, characters);
        if (!_fonts[i]) throw std::runtime_error("The font " + file + " is missing");
    }
    unsigned char* pixelBytes = nullptr;
    int width = 0, height = 0;
    atlas.GetTexDataAsRGBA32(&pixelBytes, &width, &height);
    auto* first = reinterpret_cast<uint32_t*>(pixelBytes);
    // Copies the pixels, four bytes to a uint32_t, because the atlas frees its own right after.
    _glyphs = std::make_shared<Image>(Image{width, height, {first, first + size_t(width) * height}, 0});
    atlas.ClearTexData();
    atlas.SetTexID(this);  // any non-null value: this is the only texture
}

void GuiFrame::TakeInput() {
    ImGuiIO& io = ImGui::GetIO();
    io.DisplaySize = {Screen::Width(), Screen::Height()};
    // ImGui asserts on a delta of 0, which a clock that stood still would give. Unscaled time
    // keeps the windows alive at scale 0.
    io.DeltaTime = std::max(Time::UnscaledDelta(), 1e-4f);

    // The first finger counts as the mouse.
    auto touches = Input::Touches();
    Vector2 pointer = touches.empty() ? Input::MousePosition() : touches[0].position;
    // When the finger lifts, the pointer stays at the touch for that frame, so ImGui sees the
    // release where it happened.
    bool isTouched =
        !touches.empty() && touches[0].phase != TouchPhase::Ended && touches[0].phase != TouchPhase::Cancelled;
    io.MousePos = {pointer.x, Screen::Height() - pointer.y};
    // WentDown adds a press that was released again within the frame.
    io.MouseDown[0] = isTouched || Input::IsHeld(Button::MouseLeft) || Input::WentDown(Button::MouseLeft);
    io.MouseWheel = Input::Scroll().y;

    io.KeyCtrl = Input::IsHeld(Button::LeftCtrl) || Input::IsHeld(Button::RightCtrl);
    io.KeyShift = Input::IsHeld(Button::LeftShift) || Input::IsHeld(Button::RightShift);
#if IMGUI_VERSION_NUM < 19150
    for (auto [key, button] : editKeys) {
        io.KeysDown[static_cast<int>(button)] = Input::IsHeld(button) || Input::WentDown(button);
    }
#else
    io.AddKeyEvent(ImGuiMod_Ctrl, io.KeyCtrl);
    io.AddKeyEvent(ImGuiMod_Shift, io.KeyShift);
    for (auto [key, button] : editKeys) io.AddKeyEvent(key, Input::IsHeld(button) || Input::WentDown(button));
#endif
}

void GuiFrame::Begin(float scale) {
    if (_hasBegun) return;
    // Rounded, so small changes of scale keep the atlas: 1 and 1.02 both give 15, while 1.5 gives
    // 23.
    float pixels = std::round(textSize * scale);
    if (pixels != _fontPixels) MakeFonts(pixels);
    // NewFrame reads the input and the fonts, so both have to be ready before it.
    TakeInput();
    ImGui::NewFrame();
    _hasBegun = true;

    ImGui::SetNextWindowPos({0, 0});
    ImGui::SetNextWindowSize(ImGui::GetIO().DisplaySize);
    ImGui::PushStyleVar(ImGuiStyleVar_WindowPadding, {0, 0});
    ImGui::Begin("Gui", nullptr,
                 ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoBackground | ImGuiWindowFlags_NoMove |
                     ImGuiWindowFlags_NoSavedSettings | ImGuiWindowFlags_NoScrollWithMouse);
    ImGui::PopStyleVar();
}

const DrawList& GuiFrame::End() {
    // The same list is refilled, so a reference returned earlier shows the new frame from here on.
    _list.vertices.clear();
    _list.indices.clear();
    _list.commands.clear();
    if (!_hasBegun) {
        ImGui::GetIO().ClearInputCharacters();  // they were meant for the game
        // A text field that stayed active would write its old text back when its window opens again.
        if (ImGui::GetActiveID() != 0) ImGui::ClearActiveID();
#if IMGUI_VERSION_NUM >= 19150
        ImGui::GetCurrentContext()->DeactivatedItemData.ID = 0;
#endif
        return _list;
    }
    _hasBegun = false;
    ImGui::End();
    ImGui::Render();

    float height = Screen::Height();
    const ImDrawData& data = *ImGui::GetDrawData();
    for (int i = 0; i < data.CmdListsCount; ++i) {
        const ImDrawList& from = *data.CmdLists[i];
        auto firstVertex = static_cast<uint32_t>(_list.vertices.size());
        auto firstIndex = static_cast<uint32_t>(_list.indices.size());
        for (const ImDrawVert& vertex : from.VtxBuffer) {
            _list.vertices.push_back({{vertex.pos.x, height - vertex.pos.y}, {vertex.uv.x, vertex.uv.y}, vertex.col});
        }
        for (const ImDrawCmd& command : from.CmdBuffer) {
            for (uint32_t index = 0; index < command.ElemCount; ++index) {
                // Indices count from the start of their ImGui list. With 100 vertices merged
                // before it, index 5 becomes 105, plus the command's VtxOffset.
                _list.indices.push_back(firstVertex + command.VtxOffset +
                                        from.IdxBuffer[int(command.IdxOffset + index)]);
            }
            // Flipping swaps the edges: on a screen 1080 high, a clip from 100 to 300 below the
            // top becomes 780 to 980.
            const ImVec4& clip = command.ClipRect;
            _list.commands.push_back(
                {_glyphs, {clip.x, height - clip.w, clip.z, height - clip.y}, firstIndex, command.ElemCount});
            // Indices are appended in command order, so the next command starts where this one
            // ends.
            firstIndex += command.ElemCount;
        }
    }
    return _list;
}

}  // namespace engine
