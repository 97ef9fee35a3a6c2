/*
 * Compares the neighbours of each trigger with the guests it had in the previous pass, and tells
 * listeners on both sides who came and who left. TellTriggers gathers the events of all triggers
 * before it calls a listener, because listeners may disable colliders. Guests of a trigger that
 * goes away are parked by LeaveBehind and join the exits of the next pass.
 */
#include "engine/physics/internal/Triggers.h"

#include "engine/physics/internal/Listeners.h"

#include <algorithm>

namespace engine::physics {

namespace {

// Keeps references and ids rather than Shape pointers, because a shape can be destroyed before its
// event is told.
struct Meeting {
    Ref<Collider> trigger;
    uint32_t triggerId;
    Ref<Collider> other;
    uint32_t otherId;
};

std::vector<Meeting>& LeftBehind() {
    static auto& meetings = *new std::vector<Meeting>;
    return meetings;
}

bool MayMeet(const Shape& trigger, const Shape& other) {
    // Of two triggers the older one keeps the pair.
    if (other.isTrigger && other.id <= trigger.id) return false;
    // Without the null test, two shapes that belong to no body would count as parts of the same
    // one.
    if (&trigger.object == &other.object || (trigger.body && trigger.body == other.body)) return false;
    return Layers::Collide(trigger.Layer(), other.Layer());
}

// Merges the sorted guests with the sorted neighbours. With guests 2, 5, 9 and neighbours 5, 7, 9,
// of which only 5 and 7 overlap, 2 and 9 leave, 5 stays and 7 comes. Newcomers go only into
// `came`; TellTriggers adds them to the guests.
void FindGuests(Shape& trigger, World& world, std::vector<Meeting>& came, std::vector<Meeting>& left) {
    static auto& near = *new World::Found;
    auto [center, extents] = trigger.convex.Bounds();
    world.FindNear(center, extents, near);

    // Both lists are sorted by id. Shapes that stay are compacted in the old one.
    auto known = trigger.inside.begin(), staying = known;
    auto leave = [&](const Shape::Guest& guest) {
        left.push_back({trigger.collider, trigger.id, guest.collider, guest.id});
    };
    for (Shape* other : near) {
        for (; known != trigger.inside.end() && known->id < other->id; ++known) leave(*known);
        bool wasIn = known != trigger.inside.end() && known->id == other->id;
        // A pair is measured only if one of the two was updated this round; otherwise the last
        // result stands.
        bool hasChanged = trigger.changedIn == world.round || other->changedIn == world.round;
        bool isIn =
            MayMeet(trigger, *other) && (hasChanged ? Measure(trigger.convex, other->convex).distance < 0 : wasIn);
        if (isIn && !wasIn) came.push_back({trigger.collider, trigger.id, other->collider, other->id});
        if (!wasIn) continue;
        if (isIn) {
            *staying++ = *known;
        } else {
            leave(*known);
        }
        ++known;
    }
    for (; known != trigger.inside.end(); ++known) leave(*known);
    trigger.inside.erase(staying, trigger.inside.end());
}

}  // namespace

void LeaveBehind(Shape& trigger) {
    for (const Shape::Guest& guest : trigger.inside) {
        LeftBehind().push_back({trigger.collider, trigger.id, guest.collider, guest.id});
    }
}

void TellTriggers() {
    World& world = World::Get();
    world.Sync();
    if (!world.hasChanged) return;
    std::vector<Meeting> came, left = std::exchange(LeftBehind(), {});
    for (Shape* trigger : world.Triggers()) FindGuests(*trigger, world, came, left);
    // Reset before the listeners run, so that what they change counts for the next pass.
    world.hasChanged = false;
    ++world.round;

    for (const Meeting& meeting : left) {
        TellListeners<TriggerListener>(meeting.trigger,
                                       [&](TriggerListener& listener) { listener.OnTriggerExit(meeting.other); });
        TellListeners<TriggerListener>(meeting.other,
                                       [&](TriggerListener& listener) { listener.OnTriggerExit(meeting.trigger); });
    }
    for (const Meeting& meeting : came) {
        // A listener may have disabled one of them meanwhile.
        Shape* trigger = Shape::Of(meeting.trigger, meeting.triggerId);
        if (!trigger || !Shape::Of(meeting.other, meeting.otherId)) continue;
        // Keeps the guests sorted for the next merge. Adding before telling means that a trigger
        // disabled by its listener still parks this guest's exit.
        auto place = std::ranges::lower_bound(trigger->inside, meeting.otherId, {}, &Shape::Guest::id);
        trigger->inside.insert(place, {meeting.otherId, meeting.other});
        TellListeners<TriggerListener>(meeting.trigger,
                                       [&](TriggerListener& listener) { listener.OnTriggerEnter(*meeting.other); });
        TellListeners<TriggerListener>(meeting.other,
                                       [&](TriggerListener& listener) { listener.OnTriggerEnter(*meeting.trigger); });
    }
}

}  // namespace engine::physics
