/*
 * Lists the texts that can be read on the screen now, in reading order, each with its centre, its
 * path and the window that covers it, if there is one. Visible goes through the labels, drops the
 * hidden, filtered and off-screen ones, and has Clean strip the tags and spare spaces from the
 * rest.
 */
#include "game/testing/bridge/commands/BridgeTexts.h"

#include "engine/render/cameras/Camera.h"
#include "engine/scene/Scenes.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "game/testing/bridge/commands/BridgeScreen.h"
#include "game/testing/bridge/commands/BridgeUi.h"
#include "game/ui/Window.h"

using engine::SceneObject;
using engine::Vector2;

namespace {

// Counted in UTF-16 units, as Clean cuts by them.
constexpr size_t MaxTextLength = 200;

/// The window that a finger would touch in place of the text.
std::string CoveringWindow(const SceneObject& text, const Vector2& center) {
    const engine::PointerHit hit = BridgeScreen::TouchedAt(center);
    const auto window = hit.object ? hit.object->GetInParents<UI::Window>() : nullptr;
    // A text inside the touched window isn't covered by it. Only the centre is tested, so a window
    // over just the edge of a text isn't reported.
    return !window || text.IsBelow(window->Object()) ? "" : window->Object().name;
}

// A point behind the camera can still project to a pixel within the screen, so the depth has to be
// checked separately. A canvas without a camera has no such depth and is never behind.
bool IsBehindCamera(const SceneObject& text) {
    const auto camera = engine::Canvas::Of(text)->ViewCamera();
    return camera && camera->WorldToScreen(text.Get<engine::Rectangle>()->WorldCenter()).z < camera->nearPlane;
}

// Goes all the way up, since one disabled canvas among the parents hides the text even if a nearer
// one is enabled.
bool IsInShownCanvas(const SceneObject& text) {
    bool hasCanvas = false;
    for (const SceneObject* place = &text; place; place = place->Parent()) {
        const auto canvas = place->Get<engine::Canvas>();
        if (canvas && !canvas->IsEnabled()) return false;
        hasCanvas |= bool(canvas);
    }
    return hasCanvas;
}

// The order matters: IsInShownCanvas proves that there is a canvas before IsBehindCamera
// dereferences it. The lower of the two alphas decides, so 1 with an inherited 0.005 is invisible.
bool IsVisible(const engine::Label& label) {
    return label.IsActiveAndEnabled() &&
           std::min(label.color.a, label.InheritedAlpha()) >= BridgeScreen::MinVisibleAlpha &&
           IsInShownCanvas(label.Object()) && !IsBehindCamera(label.Object());
}

}  // namespace

std::string BridgeTexts::Clean(std::string_view text, size_t maxLength) {
    std::string clean;
    bool hasSpace = false;
    const std::u32string characters = engine::ToUtf32(text);
    for (size_t i = 0; i < characters.size(); ++i) {
        if (characters[i] == '<') {
            // A "<" with no ">" after it is kept as plain text, so "3 < 5" survives.
            if (const size_t end = characters.find('>', i); end != characters.npos) {
                i = end;
                continue;
            }
        }
        if (engine::IsWhiteSpace(characters[i])) {
            hasSpace = true;
            continue;
        }
        // A space is written only once a visible character follows, which joins runs into one and
        // drops those at both ends.
        if (hasSpace && !clean.empty()) clean += ' ';
        hasSpace = false;
        clean += engine::ToUtf8(std::u32string_view(&characters[i], 1));
    }
    const std::string_view kept = engine::CutUtf16(clean, maxLength);
    // The ellipsis comes on top of maxLength, and only when something was cut.
    return std::string(kept) + (kept.size() < clean.size() ? "…" : "");
}

std::vector<BridgeTexts::Text> BridgeTexts::Visible(std::string_view under, std::string_view grep) {
    std::vector<Text> found;
    for (const auto& label : engine::Scenes::FindAll<engine::Label>()) {
        if (!IsVisible(*label) || engine::IsBlank(label->Text())) continue;
        // The filter sees the raw text, with its tags and original spacing, and not the cleaned
        // text that is returned.
        if (!engine::ContainsIgnoringCase(label->Text(), grep)) continue;
        const SceneObject& object = label->Object();
        const Vector2 center = BridgeScreen::CenterOf(object);
        if (!BridgeScreen::Contains(center)) continue;
        std::string text = Clean(label->Text(), MaxTextLength), path = BridgeUi::PathOf(object);
        // A label made of nothing but tags passes the blank test above and is dropped here.
        if (text.empty() || !engine::ContainsIgnoringCase(path, under)) continue;
        found.push_back({center, std::move(path), std::move(text), CoveringWindow(object, center)});
    }
    BridgeScreen::Sort(found);
    return found;
}
