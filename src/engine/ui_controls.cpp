/*
 * Turns touches, keys and selection into the state, value and look of controls. Switches, sliders,
 * scroll bars, choice boxes and text fields each have a change() that checks or limits a new
 * value, stores it, shows it and calls `changed` if the value is new and the caller wants it told.
 * Controls that are switched on stand in one shared list, through which a direction key finds its
 * next neighbour. A choice box opens a copy of its hidden list with one entry for each option, and
 * a text field edits UTF-8 bytes with a caret that is kept at the start of a letter.
 */
#include "engine/ui_controls.h"

#include "core/utf8.h"
#include "engine/input.h"

namespace engine {
namespace {

/// All that are switched on, for those who move among them with keys.
std::vector<Handle<Control>>& controls() { static std::vector<Handle<Control>> all; return all; }

constexpr bool isUpright(Direction direction) { return direction == Direction::up || direction == Direction::down; }
// Coordinates grow to the right and upwards, so these two count from the far end.
constexpr bool isReversed(Direction direction) { return direction == Direction::left || direction == Direction::down; }

/// Where a finger is along a bar, 0..1 in its direction.
float shareAt(const Box& bar, vec2 local, Direction direction, float free) {
    // `free` is the share that a handle covers. Its middle can travel from free / 2 to 1 - free /
    // 2, which is stretched to 0..1: with 0.2, a finger at 0.9 already means 1.
    const Area area = bar.rect();
    const float share = isUpright(direction) ? (local.y - area.y) / std::max(area.height, 1e-3f) : (local.x - area.x) / std::max(area.width, 1e-3f);
    const float room = std::max(1 - free, 1e-3f), at = clamp01((share - free / 2) / room);
    return isReversed(direction) ? 1 - at : at;
}

/// Hangs a box between two shares of its parent along a direction; across it keeps its anchors.
void span(Box& box, Direction direction, float low, float high) {
    // Mirrors the stretch: 0 to 0.3 becomes 0.7 to 1. The exchange hands out the old `high` while
    // it stores the new one.
    if (isReversed(direction)) low = std::exchange(high, 1 - low), low = 1 - low;
    vec2 from = box.anchorLow, to = box.anchorHigh;
    (isUpright(direction) ? from.y : from.x) = low;
    (isUpright(direction) ? to.y : to.x) = high;
    box.anchorLow = from, box.anchorHigh = to;
}

}  // namespace

// ---- all controls ----

Control::State Control::state() const {
    // Disabled goes before all else. A press whose finger has slid off no longer counts as
    // pressed, but comes back when the finger does.
    if (!usable()) return State::disabled;
    if (isDown && isInside) return State::pressed;
    return isInside || isSelected ? State::highlighted : State::normal;
}

// Without a target of its own, the control colours the graphic on its node. `atOnce` skips the
// fade.
void Control::showState(bool atOnce) {
    if (!node) return;
    const Handle<Graphic> graphic = target ? target : node->get<Graphic>();
    if (!graphic) return;
    const State now = state();
    const StateColours& all = colours;
    const Colour colour = now == State::disabled ? all.disabled : now == State::pressed ? all.pressed
                          : now == State::highlighted ? all.highlighted : all.normal;
    graphic->fadeColour(colour, atOnce ? 0 : all.seconds, false);
    const Asset<Sprite>& sprite = now == State::disabled ? sprites.disabled : now == State::pressed ? sprites.pressed
                                  : now == State::highlighted ? sprites.highlighted : Asset<Sprite>();
    auto* const picture = dynamic_cast<SpritePicture*>(graphic.get());
    if (!picture || (!sprite && !isSpriteChanged)) return;
    // The usual sprite is noted on the first swap alone; going from one special sprite to another
    // must not overwrite it. A state without a sprite brings it back and clears the flag.
    if (!std::exchange(isSpriteChanged, bool(sprite))) usualSprite = picture->sprite();
    picture->sprite = sprite ? sprite : usualSprite;
}

void Control::pointerDown(Touch&) {
    isDown = true;
    showState();
}
void Control::switchedOn() {
    controls().push_back(this);
    showState(true);
}
void Control::switchedOff() {
    std::erase(controls(), Handle<Control>(this));
    // Otherwise a control switched off in the middle of a press would still look pressed when it
    // returns.
    isInside = isDown = false;
    if (ui::selected() == node) ui::select({});
    showState(true);
}

// Picks the neighbour for a direction key among usable, navigable controls of the same sheet. If
// none lies ahead, the selection stays.
void Control::pointerMove(Touch& touch) {
    const vec2 way = normalized(touch.direction);
    const auto middle = [](const Control& one) {
        // Corners 0 and 2 lie opposite each other, so their mean is the middle wherever the pivot
        // is.
        const Box* box = one.node->box();
        return box ? (box->corners()[0] + box->corners()[2]).xy() / 2 : one.node->position().xy();
    };
    const vec2 from = middle(*this);
    Handle<Node> best;
    float bestScore = 0;
    for (const Handle<Control>& one : controls()) {
        if (!one || one.get() == this || !one->isUsable() || !one->navigable || sheetOf(*one->node) != sheetOf(*node)) continue;
        const vec2 there = middle(*one) - from;
        // The share straight ahead over the squared distance: 100 ahead scores 0.01, while 100
        // ahead and 100 aside scores 0.005. Whatever lies behind scores 0 and can't win.
        const float ahead = dot(there, way), score = ahead > 0 ? ahead / std::max(dot(there, there), 1e-3f) : 0;
        if (score > bestScore) bestScore = score, best = one->node;        // near, and straight ahead
    }
    if (best) ui::select(best);
}

// ---- switches ----

void Switch::switchedOn() {
    if (group && !std::ranges::count(group->members, Handle<Switch>(this))) group->members.push_back(this);
    Control::switchedOn();
    // A switch that arrives switched on turns the others of its group off. Its own value is
    // already set, so it tells nothing of itself.
    if (group && value) change(true, true);
}
void Switch::switchedOff() {
    if (group) std::erase(group->members, Handle<Switch>(this));
    Control::switchedOff();
}

void Switch::showMark() { if (mark) mark->fadeAlpha(value ? 1 : 0, 0); }

void Switch::change(bool on, bool tells) {
    if (group && active()) {
        // Where one switch must stay on, the chosen one can't be turned off directly, just by
        // choosing another.
        if (!on && value && !group->mayBeOff && group->chosen().get() == this) return;
        // Goes through a copy, since listeners called in the loop may switch members on or off and
        // so change the list.
        if (on)
            for (const Handle<Switch>& other : std::vector(group->members))
                if (other && other.get() != this && other->value) {
                    // Written directly, because change(false) would refuse to turn off the chosen
                    // switch. The others are off before this one's value is set.
                    other->value = false;
                    other->showMark();
                    if (tells) other->changed(false);
                }
    }
    if (std::exchange(value, on) == on) return;
    showMark();
    if (tells) changed(on);
}

// The first member that is on, or an empty handle.
Handle<Switch> SwitchGroup::chosen() const {
    for (const Handle<Switch>& one : members) if (one && one->isOn()) return one;
    return {};
}

// ---- sliders and scroll bars ----

void Slider::change(float to, bool tells) {
    // `low` may be the larger end, so the limits are sorted before the clamp. Rounding comes
    // first, so an end that isn't whole can still be reached.
    to = std::clamp(whole ? std::round(to) : to, std::min(low(), high()), std::max(low(), high()));
    const bool isNew = std::exchange(value, to) != to;
    showValue();
    if (isNew && tells) changed(to);
}
void Slider::showValue() {
    // The bar reaches from the start to the value. The handle gets both anchors at one point and
    // so keeps its own length.
    if (bar) span(*bar, direction, 0, share());
    if (handle) span(*handle, direction, share(), share());
}
void Slider::follow(const Touch& touch) {
    // Measures in the box in which showValue() hangs the handle or bar, so that finger and handle
    // use the same shares.
    const Handle<Node> rail = handle ? handle->node->parent() : bar ? bar->node->parent() : node;
    const Box* box = rail ? rail->box() : nullptr;
    const std::optional<vec2> at = box && isUsable() ? toLocal(*box, touch.at, touch.camera.get()) : std::nullopt;
    if (at) set(low + (high - low) * shareAt(*box, *at - grip, direction, 0));
}
void Slider::pointerDown(Touch& touch) {
    Control::pointerDown(touch);
    // Cleared first, as follow() subtracts it: a touch beside the handle must bring the handle
    // right to the finger, not shifted by an earlier grip.
    grip = {};
    const std::optional<vec2> held = handle ? toLocal(*handle, touch.at, touch.camera.get()) : std::nullopt;
    if (held && handle->contains(*held)) grip = *held;             // it stays under the finger where it was taken
    else follow(touch);
}
void Slider::pointerDrag(Touch& touch) { follow(touch); }
void Slider::pointerMove(Touch& touch) {
    // Keys along the slider change the value, by 1 for whole ones or else by a tenth of the range;
    // keys across it move the selection on. Reversed sliders turn the sign, so that the key still
    // pushes the handle its own way.
    const float along = (isUpright(direction) ? touch.direction.y : touch.direction.x) * (isReversed(direction) ? -1.0f : 1.0f);
    if (along == 0) return Control::pointerMove(touch);
    set(value + along * (whole ? 1 : (high - low) / 10));
}

void ScrollBar::change(float to, bool tells) {
    to = clamp01(to);
    // Snaps to equal steps: 5 of them allow 0, 0.25, 0.5, 0.75 and 1, so 0.6 becomes 0.5. The test
    // also keeps a single step from dividing by zero.
    if (steps > 1) to = std::round(to * static_cast<float>(steps - 1)) / static_cast<float>(steps - 1);
    const bool isNew = std::exchange(value, to) != to;
    showValue();
    if (isNew && tells) changed(to);
}
void ScrollBar::showValue() {
    // The handle covers `size` of the rail and slides in what is left: value 0.5 with size 0.2
    // spans 0.4 to 0.6.
    if (handle) span(*handle, direction, value * (1 - clamp01(size)), value * (1 - clamp01(size)) + clamp01(size));
}
void ScrollBar::follow(const Touch& touch) {
    const Handle<Node> rail = handle ? handle->node->parent() : node;
    const Box* box = rail ? rail->box() : nullptr;
    const std::optional<vec2> at = box && isUsable() ? toLocal(*box, touch.at, touch.camera.get()) : std::nullopt;
    // Passing the size as `free` makes this the reverse of showValue().
    if (at) set(shareAt(*box, *at - grip, direction, clamp01(size)));
}
void ScrollBar::pointerDown(Touch& touch) {
    Control::pointerDown(touch);
    grip = {};
    const std::optional<vec2> held = handle ? toLocal(*handle, touch.at, touch.camera.get()) : std::nullopt;
    const Area area = handle ? handle->rect() : Area{};
    // Measured from the handle's middle, which is what shareAt() works with, not from its pivot.
    if (held && handle->contains(*held)) grip = *held - vec2{area.x + area.width / 2, area.y + area.height / 2};
    else follow(touch);
}
void ScrollBar::pointerDrag(Touch& touch) { follow(touch); }

// ---- choices ----

void ChoiceBox::created() {
    // The list is a pattern for open() to copy and stays hidden itself. The first value is limited
    // and shown without telling anybody.
    if (list) list->node->setActive(false);
    change(value, false);
}

void ChoiceBox::change(int option, bool tells) {
    // -1 without options; the value is then 0 and the caption is blank. With 3 options, 7 becomes
    // 2.
    const int last = static_cast<int>(options().size()) - 1;
    option = std::clamp(option, 0, std::max(last, 0));
    const bool isNew = std::exchange(value, option) != option;
    const ChoiceOption shownOption = last < 0 ? ChoiceOption{} : options()[static_cast<size_t>(option)];
    if (caption) caption->text = shownOption.text;
    if (captionPicture) {
        captionPicture->sprite = shownOption.picture;
        captionPicture->setOn(bool(shownOption.picture));
    }
    if (isNew && tells) changed(option);
}

void ChoiceBox::open() {
    // Does nothing if the list is already open, or without a pattern to copy.
    if (shown || !list || !itemText) return;
    const Handle<Sheet> sheet = sheetOf(*node);
    // Whatever else is touched closes the list.
    blocker = newNode("blocker", sheet ? sheet->node : node);
    blocker->add<Box>()->fill();
    blocker->add<TouchArea>();
    const Handle<PointerHooks> hooks = blocker->add<PointerHooks>();
    hooks->on(PointerEvent::click).set([this](Touch&) { close(); });

    shown = clone(list->node, list->node->parent(), Keep::local);
    shown->setActive(true);
    const auto same = [&](Handle<Node> original) {                 // the copy's own part
        // Notes the child numbers from the original up to the list, then walks them backwards down
        // the copy. Child 0 of child 2 is noted as 0, 2 and found again by 2, then 0.
        std::vector<int> way;
        for (Handle<Node> one = original; one && one != list->node; one = one->parent()) way.push_back(one->index());
        Handle<Node> found = shown;
        for (auto step = way.rbegin(); step != way.rend(); ++step) found = found->child(*step);
        return found;
    };
    // An entry is the whole switch around the text, if there is one, or else just the text's node.
    const Handle<Switch> original = itemText->node->nearest<Switch>();
    const Handle<Node> pattern = original ? same(original->node) : same(itemText->node);
    for (int i = 0; i < static_cast<int>(options().size()); ++i) {
        const ChoiceOption& option = options()[static_cast<size_t>(i)];
        const Handle<Node> item = clone(pattern, pattern->parent(), Keep::local);
        item->name = "item " + std::to_string(i);
        const Handle<Label> text = item->all<Label>(Inactive::see).empty() ? Handle<Label>() : item->all<Label>(Inactive::see).front();
        if (text) text->text = option.text;
        if (itemPicture)
            for (const Handle<SpritePicture>& picture : item->all<SpritePicture>(Inactive::see))
                if (picture->node->name == itemPicture->node->name) picture->sprite = option.picture, picture->setOn(bool(option.picture));
        item->setActive(true);
        if (const Handle<Switch> entry = item->get<Switch>()) {
            // Marked before the listener is added, so that showing the present choice isn't taken
            // for a new one.
            entry->setQuietly(i == value);
            // Ignores whether the entry went on or off: a tap on the present choice turns it off,
            // and the list has to close then as well.
            listening.push_back(entry->changed.add([this, i](bool) { choose(i), close(); }));
        }
    }
    pattern->setActive(false);
    // In front of the blocker, in the place where it was.
    if (sheet) shown->setParent(sheet->node, Keep::world);
}

void ChoiceBox::close() {
    if (!shown) return;
    listening.clear();
    // The handles are emptied before anything is destroyed, so a close() called meanwhile returns
    // at once.
    destroy(std::exchange(shown, {}));
    destroy(std::exchange(blocker, {}));
}

// ---- text fields ----

namespace {

/// The next or last letter's start.
size_t letterAfter(const std::string& text, size_t at) {
    // Steps over the bytes that continue a letter in UTF-8, which start with the bits 10: from 0
    // in "éa" it goes to 2. At the end of the text it stays there.
    if (at < text.size()) ++at;
    while (at < text.size() && (text[at] & 0xC0) == 0x80) ++at;
    return at;
}
size_t letterBefore(const std::string& text, size_t at) {
    if (at > 0) --at;
    while (at > 0 && (text[at] & 0xC0) == 0x80) --at;
    return at;
}
// Counts the bytes that start a letter, so "né" has 2 letters in 3 bytes.
int lettersIn(std::string_view text) {
    return static_cast<int>(std::ranges::count_if(text, [](char c) { return (c & 0xC0) != 0x80; }));
}

bool fits(TextKind kind, char32_t letter, const std::string& text, size_t at) {
    // A minus fits just at the very front, and once.
    const bool isDigit = letter >= '0' && letter <= '9', isSign = letter == '-' && at == 0 && !text.starts_with('-');
    switch (kind) {
        case TextKind::whole: return isDigit || isSign;
        case TextKind::number: return isDigit || isSign || (letter == '.' && text.find('.') == std::string::npos);
        // No space at the front or right after another one, and no control characters.
        case TextKind::name: return letter > ' ' || (letter == ' ' && at > 0 && text[at - 1] != ' ');
        default: return true;
    }
}

}  // namespace

void TextField::change(const std::string& text, bool tells) {
    const std::string next = validUtf8(text);
    // Returns without showing anything, so callers that may have moved the caret call showValue()
    // themselves.
    if (next == value) return;
    value = next;
    // A shorter text pulls the caret back to its end; one inside a letter goes to that letter's
    // start. In "aéb", 2 becomes 1.
    caret = std::min(caret, value.size());
    while (caret > 0 && caret < value.size() && (value[caret] & 0xC0) == 0x80) --caret;
    showValue();
    if (tells) changed(value);
}

// Builds the new text in a copy and tells of it once, however many letters came. Letters that
// don't fit are skipped, but a full field ends the loop.
void TextField::insert(const std::string& typed) {
    const std::string letters = validUtf8(typed);
    std::string text = value;
    for (size_t at = 0; at < letters.size();) {
        char32_t letter = nextCharacter(letters, at);
        if (maxLength > 0 && lettersIn(text) >= maxLength) break;
        if ((letter < ' ' && !(letter == '\n' && multiline)) || !fits(kind, letter, text, caret)) continue;
        // `check` gets the caret counted in letters, not bytes, and may swap the letter or drop it
        // by returning 0.
        if (check) letter = check(text, lettersIn(std::string_view(text).substr(0, caret)), letter);
        if (!letter) continue;
        std::string bytes;
        appendCharacter(bytes, letter);
        text.insert(caret, bytes);
        // Moved along before change() runs, which limits the caret by the new text.
        caret += bytes.size();
    }
    change(text, true);
    showValue();
}

void TextField::focus(bool on) {
    // Also ends repeated calls: losing the selection after Return asks again to stop editing, and
    // `ended` must not be called twice.
    if (on == isEditing || (on && (readOnly || !isUsable()))) return;
    isEditing = on;
    if (on) {
        caret = value.size();
        ui::select(node);
    }
    showValue();
    focused(on);
    if (!on) ended(value);
}

void TextField::pointerClick(Touch&) { focus(); }
void TextField::pointerSelect(Touch& touch) { Control::pointerSelect(touch); }
void TextField::pointerDeselect(Touch& touch) {
    Control::pointerDeselect(touch);
    focus(false);
}

void TextField::pointerWhileSelected(Touch&) {
    // A field can be selected by keys without being edited; it then ignores what is typed.
    if (!isEditing) return;
    using input::wentDown;
    // Both keep the text as it is; Escape doesn't bring back the old one.
    if (wentDown(Key::Escape) || (wentDown(Key::Return) && !multiline)) return focus(false);
    std::string text = value;
    size_t at = caret;
    // `at` steps back first, and the bytes between it and the old caret go: in "né" that is 1 to
    // 3, both bytes of the last letter.
    if (wentDown(Key::Backspace)) at = letterBefore(text, at), text.erase(at, caret - at);
    if (wentDown(Key::Delete)) text.erase(at, letterAfter(text, at) - at);
    if (wentDown(Key::LeftArrow)) at = letterBefore(text, at);
    if (wentDown(Key::RightArrow)) at = letterAfter(text, at);
    if (wentDown(Key::Home)) at = 0;
    if (wentDown(Key::End)) at = text.size();
    if (at != caret || text != value) {
        // Set before change(), which limits it, and shown afterwards even if just the caret moved.
        caret = at;
        change(text, true);
        showValue();
    }
    // Reached in fields of several lines; in the others Return has ended the editing above.
    if (wentDown(Key::Return)) insert("\n");
    if (!input::typed().empty()) insert(input::typed());
}

void TextField::showValue() {
    if (!label) return;
    // One star for each letter, not each byte, so the caret's letter count below fits the stars as
    // well as the text.
    std::string seen = kind == TextKind::password ? std::string(static_cast<size_t>(lettersIn(value)), '*') : value;
    label->marks = false;                              // what players type is shown as it is
    label->text = seen;
    if (placeholder) placeholder->setOn(value.empty());
    if (!isEditing) {
        if (caretMark) caretMark->node->setActive(false);
        return;
    }
    // Made at the first editing, then hidden and shown again. It takes no touches, so they reach
    // what lies beneath it.
    if (!caretMark) {
        const Handle<Node> mark = newNode("caret", label->node);
        mark->add<Box>()->extra = vec2{2, static_cast<float>(label->size()) * 1.2f};
        caretMark = mark->add<SpritePicture>();
        caretMark->takesTouches = false;
    }
    caretMark->colour = label->colour;
    caretMark->node->setActive(true);
    const vec2 pen = label->penBefore(seen, static_cast<size_t>(lettersIn(std::string_view(value).substr(0, caret))));
    // The mark hangs by its middle: for letters of size 20 it is 24 high with its middle 7 above
    // the pen, and so reaches from 5 below to 19 above.
    caretMark->node->setLocalPosition({pen.x, pen.y + static_cast<float>(label->size()) * 0.35f, 0});
}

}  // namespace engine
