/*
 * Finds the elements that handle a pointer, works out whether a finger at their centre would reach
 * them, and presses or types into them. FindHandlers collects candidates, Inspect adds the
 * position and the reason for being blocked, Match narrows them by id, path or text, and Best
 * picks one. Click may scroll a list first and then sends the pointer events itself through Press.
 * Scene objects can vanish while a coroutine waits, or inside a handler that was just called, so
 * references are tested again after such points. The wait command polls with the same Match, Best
 * and FindText.
 */
#include "game/testing/bridge/commands/BridgeUi.h"

#include "engine/math/Rounding.h"
#include "engine/scene/Scenes.h"
#include "engine/text/Numbers.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/events/EventSystem.h"
#include "game/shop/minigames/MiniGameWidgets.h"
#include "game/testing/bridge/BridgeCommands.h"
#include "game/testing/bridge/commands/BridgeScreen.h"
#include "game/testing/bridge/commands/BridgeTexts.h"

#include <algorithm>

using engine::Canvas;
using engine::EventSystem;
using engine::Json;
using engine::Label;
using engine::PointerEvent;
using engine::PointerHit;
using engine::Rectangle;
using engine::Ref;
using engine::SceneObject;
using engine::Vector2;

namespace {

// Limits one ui.texts answer; what goes beyond it is counted in `skipped`.
constexpr size_t MaxTexts = 300;
// Applies to each part of a label and again to the joined whole.
constexpr size_t MaxLabelLength = 80;
constexpr size_t MaxLabelParts = 3;
// Waited after a scroll, and also added to the duration registered for ui.click, which can't know
// beforehand whether it will scroll.
constexpr float RevealSettleSeconds = 0.3f;
constexpr float MaxHoldSeconds = 30;

// Describes an element by the labels inside it: a button with "Buy" and "100" becomes "Buy | 100".
// Match compares the text selector with this result, so a change of separator or limits also
// changes what text= finds.
std::string LabelOf(const SceneObject& object) {
    std::string joined;
    size_t parts = 0;
    for (const auto& label : object.GetAllInChildren<Label>()) {
        const std::string text = BridgeTexts::Clean(label->Text(), MaxLabelLength);
        // Empty labels are skipped before the count, so they don't use up one of the three parts.
        if (text.empty()) continue;
        joined += (joined.empty() ? "" : " | ") + text;
        if (++parts == MaxLabelParts) break;
    }
    // Three parts of 80 characters and two separators come to about 246, hence the second cut.
    return BridgeTexts::Clean(joined, MaxLabelLength);
}

// Looks at the graphic the control itself names, and at the object's own one if there is none. An
// element without any graphic does not count as transparent, so a bare touch area can still be
// pressed.
bool IsTransparent(const engine::Component& main) {
    const auto* control = dynamic_cast<const engine::Selectable*>(&main);
    Ref<engine::Graphic> graphic = control ? control->targetGraphic : nullptr;
    if (!graphic) graphic = main.Object().Get<engine::Graphic>();
    return graphic && graphic->InheritedAlpha() < BridgeScreen::MinVisibleAlpha;
}

bool IsDisabled(const engine::Component& main) {
    // Tested before Selectable because this button answers through its own Interactable(). A
    // component that is neither is never reported as disabled.
    if (const auto* key = dynamic_cast<const MiniGames::CustomButton*>(&main)) return !key->Interactable();
    const auto* control = dynamic_cast<const engine::Selectable*>(&main);
    return control && !control->CanBeUsed();
}

/// Fills in where the element is, and what keeps a finger from it.
void Inspect(BridgeUi::Target& target) {
    // Without a Canvas no position is worked out and the centre stays at zero.
    if (!Canvas::Of(*target.object)) {
        target.blocked = "не в Canvas";
        return;
    }
    target.center = BridgeScreen::CenterOf(*target.object);
    // The first reason found wins: a disabled button beyond the edge is reported as
    // interactable=false. The ray comes last and is cast only for a centre that is on the screen.
    if (IsDisabled(*target.main)) {
        target.blocked = "interactable=false";
    } else if (IsTransparent(*target.main)) {
        target.blocked = "прозрачна";
    } else if (!BridgeScreen::Contains(target.center)) {
        target.blocked = "за краем экрана";
    } else if (target.hit = BridgeScreen::TouchedAt(target.center); !target.hit.object) {
        target.blocked = "луч ни во что не попал";
    } else if (!target.hit.object->IsBelow(*target.object)) {
        // A hit on a child, such as the label of a button, counts as reaching the button. Anything
        // else is named as the cover.
        target.blocked = "закрыта: " + BridgeUi::PathOf(*target.hit.object);
    }
}

// typeid of a reference gives the class of the real object, not engine::Component.
std::string TypeOf(const engine::Component& component) { return engine::ShortTypeName(typeid(component)); }

/// Of several handlers on an object, a control describes it best.
int Rank(const engine::Component& component) {
    // The strongest role is tested first, so a control that also handles clicks still gets 2. A
    // component that takes no press gets -1, the value FindHandlers starts from, and so can't be
    // chosen.
    if (dynamic_cast<const engine::Selectable*>(&component)) return 2;
    if (dynamic_cast<const engine::PointerClickHandler*>(&component)) return 1;
    return dynamic_cast<const engine::PointerDownHandler*>(&component) ? 0 : -1;
}

// Gives at most one target per object, with only the object, handler and path filled in. Until
// Inspect has run, `blocked` is empty and IsClickable() says yes, so callers must inspect before
// they trust it.
std::vector<BridgeUi::Target> FindHandlers() {
    std::vector<BridgeUi::Target> found;
    for (const auto& rectangle : engine::Scenes::FindAll<Rectangle>()) {
        Ref<engine::Component> best;
        int bestRank = -1;
        for (const auto& component : rectangle->Object().Components()) {
            // With <= the first of equal rank stays. Ranks 1, 2, 1 in component order leave the
            // second component as the best.
            if (!component->IsActiveAndEnabled() || Rank(*component) <= bestRank) continue;
            best = component;
            bestRank = Rank(*component);
        }
        if (!best) continue;
        found.push_back({.object = rectangle->Object(), .main = best, .path = BridgeUi::PathOf(rectangle->Object())});
    }
    return found;
}

Json ListElements(const BridgeArgs& args) {
    const bool all = args.Bool("all");
    const std::string under = args.Str("under");
    std::vector<BridgeUi::Target> targets = FindHandlers();
    // Filtered by path first, so that no rays are cast for elements that won't be listed.
    std::erase_if(targets, [&](auto& target) { return !engine::ContainsIgnoringCase(target.path, under); });
    for (auto& target : targets) Inspect(target);
    // Reading order depends on the centres, so this has to follow Inspect.
    BridgeScreen::Sort(targets);

    Json items = Json::array();
    int notClickable = 0;
    for (const auto& target : targets) {
        if (target.IsClickable() || all) {
            items.push_back(BridgeUi::Describe(target));
        } else {
            ++notClickable;
        }
    }
    Json answer = {{"screen", BridgeScreen::Size()}, {"items", std::move(items)}};
    // With all=1 the blocked elements are in the list themselves, so a count would add nothing.
    if (!all) answer["notClickable"] = notClickable;
    if (!EventSystem::Current()) answer["warning"] = "в сцене нет EventSystem: нажать ничего нельзя";
    return answer;
}

Json Texts(const BridgeArgs& args) {
    const bool all = args.Bool("all");
    Json texts = Json::array();
    int behind = 0, skipped = 0;
    for (const auto& visible : BridgeTexts::Visible(args.Str("under"), args.Str("grep"))) {
        // Covered texts are counted ahead of the limit, so they take no place in the answer.
        if (!visible.behind.empty() && !all) {
            ++behind;
            continue;
        }
        // The loop goes on after the limit in order to count: 320 uncovered texts give 300 entries
        // and skipped=20.
        if (texts.size() == MaxTexts) {
            ++skipped;
            continue;
        }
        Json text = {{"text", visible.text}, {"path", visible.path}};
        BridgeScreen::AddPlace(text, visible.center);
        if (!visible.behind.empty()) text["behind"] = visible.behind;
        texts.push_back(std::move(text));
    }
    Json answer = {{"texts", std::move(texts)}};
    if (behind > 0) answer["behind"] = behind;
    if (skipped > 0) answer["skipped"] = skipped;
    return answer;
}

// Shared by Click and its registered duration. hold=45 becomes 30, and a negative value becomes 0,
// which Press takes as a tap of one frame.
float HoldOf(const BridgeArgs& args) { return std::clamp(args.Float("hold"), 0.f, MaxHoldSeconds); }

/// A tap of a synthetic finger. It is always lifted, and clicks only while somebody still wants that.
engine::Task<> Press(Ref<SceneObject> root, Vector2 point, PointerHit hit, float hold,
                     engine::CancellationToken cancellation) {
    PointerEvent event;
    event.position = event.pressPosition = point;
    event.clickCount = 1;
    event.clickTime = engine::Time::Real();
    event.isEligibleForClick = true;
    event.hit = event.pressHit = hit;

    engine::DeliverUpwards<engine::PointerEnterHandler>(root, event);
    event.rawPressTarget = root;
    // Goes up from the touched object to the nearest handler of the press, which also gets the
    // release.
    event.pressTarget = engine::DeliverUpwards<engine::PointerDownHandler>(root, event);
    const Ref<SceneObject> clicked = engine::FindHandler<engine::PointerClickHandler>(root);
    event.clickTarget = clicked;
    // When nothing handles the press, the click handler stands in, so the release below still has
    // a receiver.
    if (!event.pressTarget) event.pressTarget = clicked;

    // The failure is kept rather than thrown at once, because the release and exit events have to
    // be sent after a cancelled wait too. Otherwise a control could stay pressed.
    std::exception_ptr failure;
    try {
        if (hold > 0) {
            co_await engine::DelayReal(hold, cancellation);
        } else {
            // Even a plain tap leaves a frame between press and release, so the game can react to
            // the press.
            co_await engine::NextFrame(cancellation);
        }
    } catch (...) {
        failure = std::current_exception();
    }

    // Tested again because the object may have been destroyed during the wait.
    if (event.pressTarget) engine::Deliver<engine::PointerUpHandler>(*event.pressTarget, event);
    // No click after a cancelled wait, nor when the handler found from the touched object is no
    // longer the one found at the press.
    if (!failure && clicked && engine::FindHandler<engine::PointerClickHandler>(root) == clicked) {
        engine::Deliver<engine::PointerClickHandler>(*clicked, event);
    }
    engine::DeliverUpwards<engine::PointerExitHandler>(root, event);
    if (failure) std::rethrow_exception(failure);
}

/// Scrolls the list containing the element until it is visible. Returns whether there was anything to scroll.
engine::Task<bool> TryReveal(Ref<SceneObject> object) {
    const auto view = object->GetInParents<engine::ScrollView>();
    if (!view || !view->content) co_return false;
    const Rectangle& viewport = view->View();
    const engine::Vector3 center = object->Get<Rectangle>()->WorldCenter();
    const engine::Vector3 local = viewport.Object().PointToLocal(center);
    const engine::Area& area = viewport.Local();
    // The centre is already inside the visible part, so something else blocks the element and
    // scrolling won't help. Click then keeps its first result.
    if (local.x >= area.min.x && local.x < area.max.x && local.y >= area.min.y && local.y < area.max.y) co_return false;

    Rectangle& content = *view->content;
    // The content's position is set relative to its parent, so the distance is measured there.
    // Subtracting two converted points leaves the pure shift: with the viewport's centre at y=0
    // and the element at y=-500, the content moves by +500.
    const SceneObject& space = content.Object().Parent() ? *content.Object().Parent() : viewport.Object();
    const engine::Vector3 way = space.PointToLocal(viewport.WorldCenter()) - space.PointToLocal(center);
    // Motion left from an earlier scroll would carry the content away from the position set next.
    view->StopMotion();
    // Moves only along the axes the list scrolls on.
    content.SetAnchoredPosition(content.AnchoredPosition() +
                                Vector2(view->horizontal ? way.x : 0, view->vertical ? way.y : 0));
    // Gives the list time to settle before Click matches and casts rays again. The references
    // taken above are not used after this wait, when the objects may be gone.
    co_await engine::DelayReal(RevealSettleSeconds);
    co_return true;
}

Json Type(const BridgeArgs& args) {
    const auto value = args.Find("value");
    // Only a missing value is refused. An empty one is accepted and clears the field.
    if (!value) throw BridgeException("нужен аргумент value");
    BridgeUi::RequireSelector(args);
    const auto matches = BridgeUi::Match(args);
    const BridgeUi::Target* target = BridgeUi::Best(matches);
    if (!target) throw BridgeException("поле не найдено; что есть на экране: ui.list?all=1", 404);
    if (!target->IsClickable() && !args.Bool("force")) {
        throw BridgeException(
            fmt::format("поле {} нельзя нажать: {}. Ввести всё равно: force=1", target->path, target->blocked), 409);
    }
    const auto field = target->object->Get<engine::InputField>();
    if (!field) {
        throw BridgeException(fmt::format("{} не поле ввода, а {}", target->path, TypeOf(*target->main)));
    }
    const bool submit = args.Bool("submit");
    field->SetText(*value);
    // The text is set directly, without key presses, so the end of editing has to be announced
    // here. The field's own text is sent, since the field may not keep the value exactly as given.
    field->endedEdit.Raise(field->Text());
    // The handlers of endedEdit may have destroyed the field. The same goes for the object below,
    // which Describe would dereference.
    if (submit && field) field->submitted.Raise(field->Text());
    return {{"typed", target->object ? BridgeUi::Describe(*target) : Json()}};
}

}  // namespace

std::string BridgeUi::PathOf(const SceneObject& object) {
    std::string path;
    for (const SceneObject* part = &object; part; part = part->Parent()) {
        std::string name = part->name;
        if (const SceneObject* parent = part->Parent()) {
            int same = 0, index = 0;
            for (const SceneObject* sibling : parent->Children()) {
                // Taken before the count goes up, so it is the number of earlier siblings with
                // this name. Of three called Item the second gets index 1 and becomes "Item[1]"; a
                // name without a twin gets no index. Paths therefore change when such siblings are
                // added or removed.
                if (sibling == part) index = same;
                if (sibling->name == part->name) ++same;
            }
            if (same > 1) name += fmt::format("[{}]", index);
        }
        path = path.empty() ? name : name + "/" + path;
    }
    return path;
}

// id=0 counts as no id. Match does not check this itself: with no selector at all it would go on
// to compare labels.
void BridgeUi::RequireSelector(const BridgeArgs& args) {
    if (args.Int("id") == 0 && !args.Has("path") && !args.Has("text")) throw BridgeException("нужен id, path или text");
}

// Uses a single selector: id goes before path, and path before text. Path and text are tried
// exactly first and loosened only if nothing fits. Only the matches are inspected, not every
// handler in the scene.
std::vector<BridgeUi::Target> BridgeUi::Match(const BridgeArgs& args) {
    std::vector<Target> targets = FindHandlers();
    // Copies instead of erasing, so that the second, looser pass still has the full list.
    const auto keep = [&](auto fits) {
        std::vector<Target> kept;
        std::copy_if(targets.begin(), targets.end(), std::back_inserter(kept), fits);
        return kept;
    };
    std::vector<Target> matches;
    if (const int id = args.Int("id")) {
        matches = keep([&](const Target& target) { return target.object->InstanceId() == id; });
    } else if (const std::string path = args.Str("path"); !path.empty()) {
        matches = keep([&](const Target& target) { return target.path == path; });
        // The slash makes the ending start at a whole name: path=Buy fits Shop/Buy but not
        // Shop/QuickBuy.
        if (matches.empty()) matches = keep([&](const Target& target) { return target.path.ends_with("/" + path); });
    } else {
        const std::string text = args.Str("text");
        // The exact pass lets text=OK choose the button "OK" even when another reads "OK, later".
        matches = keep([&](const Target& target) { return engine::EqualIgnoringCase(LabelOf(*target.object), text); });
        if (matches.empty()) {
            matches =
                keep([&](const Target& target) { return engine::ContainsIgnoringCase(LabelOf(*target.object), text); });
        }
    }
    for (Target& target : matches) Inspect(target);
    BridgeScreen::Sort(matches);
    return matches;
}

// The result points into the given vector, which must outlive it and stay unchanged. If nothing
// can be pressed, the first match is returned, so that the caller can say what blocks it.
const BridgeUi::Target* BridgeUi::Best(const std::vector<Target>& matches) {
    if (matches.empty()) return nullptr;
    const auto clickable =
        std::find_if(matches.begin(), matches.end(), [](auto& match) { return match.IsClickable(); });
    return clickable == matches.end() ? &matches.front() : &*clickable;
}

Json BridgeUi::Describe(const Target& target) {
    Json json = {{"id", target.object->InstanceId()}, {"path", target.path}, {"type", TypeOf(*target.main)}};
    const auto field = target.object->Get<engine::InputField>();
    if (const auto toggle = target.object->Get<engine::Toggle>()) json["on"] = toggle->IsOn();
    if (const auto slider = target.object->Get<engine::Slider>()) json["value"] = engine::ShortNumber(slider->Value());
    // An input field reports its content as `value`, also when that is empty, and then has no
    // `text`: its inner labels would only repeat the content or the placeholder.
    if (field) {
        json["value"] = field->Text();
    } else if (const std::string label = LabelOf(*target.object); !label.empty()) {
        json["text"] = label;
    }
    BridgeScreen::AddPlace(json, target.center);
    if (!target.IsClickable()) json["blocked"] = target.blocked;
    return json;
}

Json BridgeUi::FindText(std::string_view needle, std::string_view under) {
    for (const auto& visible : BridgeTexts::Visible(under, {})) {
        if (!visible.behind.empty() || !engine::ContainsIgnoringCase(visible.text, needle)) continue;
        return {{"path", visible.path}, {"text", visible.text}};
    }
    // Empty braces make a null Json, which the wait for a text takes as "not there yet".
    return {};
}

// The arguments are taken by value, because the coroutine still needs them after it has been
// suspended.
engine::Task<Json> BridgeUi::Click(BridgeArgs args) {
    const bool force = args.Bool("force");
    const float hold = HoldOf(args);
    RequireSelector(args);
    std::vector<Target> matches = Match(args);
    if (matches.empty()) throw BridgeException("элемент не найден; что есть на экране: ui.list?all=1", 404);
    // Copied, because a second Match replaces the vector that Best points into.
    Target target = *Best(matches);
    if (!target.IsClickable() && co_await TryReveal(target.object)) {
        // Scrolling makes the old centre and hit stale, so the element is sought and inspected
        // anew.
        matches = Match(args);
        if (const Target* revealed = Best(matches)) target = *revealed;
    }
    if (!target.IsClickable() && !force) {
        throw BridgeException(
            fmt::format("нельзя нажать {}: {}. Нажать всё равно: force=1", target.path, target.blocked), 409);
    }
    // Described before the press, since the click may close the window and destroy the element.
    Json answer = {{"clicked", Describe(target)}};
    if (matches.size() > 1) answer["matches"] = matches.size();
    if (target.IsClickable()) {
        // Starts from the object the ray touched, perhaps a child of the target, and lets the
        // events travel up from there as for a real finger.
        co_await Press(target.hit.object, target.center, target.hit, hold, args.Cancellation);
    } else {
        // With force the events go straight to the element, with an empty hit, past whatever
        // covers it.
        co_await Press(target.object, target.center, {}, hold, args.Cancellation);
    }
    co_return answer;
}

void BridgeUi::Register() {
    BridgeCommands::Add("ui.list",
                        "[all=1] [under=<часть пути>] - что сейчас можно нажать: id, путь, надпись, x/y в долях экрана "
                        "(0..1, от левого верхнего угла); all=1 - и закрытые, с причиной",
                        ListElements);
    BridgeCommands::Add("ui.texts",
                        "[under=<часть пути>] [grep=<подстрока>] [all=1] - видимые надписи верхнего слоя; all=1 - и "
                        "под другими окнами, с полем behind",
                        Texts);
    // The registered duration is the hold plus the settling time: hold=2 gives 2.3 seconds.
    BridgeCommands::AddAsync(
        "ui.click",
        "id=<id> | path=<путь или его конец> | text=<надпись> [hold=<сек>] [force=1] - нажатие как пальцем; элемент в "
        "списке прокрутки сначала прокручивается в видимую часть",
        Click, [](const BridgeArgs& args) { return HoldOf(args) + RevealSettleSeconds; });
    BridgeCommands::Add("ui.type", "id|path|text value=<текст> [submit=1] [force=1] - ввести текст в поле ввода", Type);
    BridgeCommands::AddRaw("screenshot", "[scale=0.5] [quality=70] - JPEG кадра игры (curl -o shot.jpg)",
                           BridgeScreen::Screenshot);
}
