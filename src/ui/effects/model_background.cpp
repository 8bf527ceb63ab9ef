/*
 * Puts window backgrounds and chosen pictures onto the model stage that all windows share, and
 * shows a picture of the stage when a match begins. Each started UIModelBG joins the shared list
 * bgs, and its pictures get copies on the stage that its window then switches, while the pictures
 * themselves go off. When a window ends, the newest one left gets the background back. The start
 * of a match clears the list and the copies.
 */
#include "ui/effects/model_background.h"

#include "resources/manager.h"
#include "ui/effects/pictures.h"
#include "ui/framework/covered.h"
#include "ui/framework/windows.h"

using engine::Handle;
using engine::ShownSprite;

// Null if the manager in use is not a Windows. Callers then go without stage, camera and battle
// event.
static Windows* windows() { return dynamic_cast<Windows*>(&UIManager::Singleton()); }
/// What is seen behind the figures; none without a stage.
static Handle<ShownSprite> background() { return windows() ? windows()->stage().background() : Handle<ShownSprite>(); }

template <class Act> static Connection whenBattleBegins(Act act) { return windows() ? windows()->onBattleEnter.add(act) : Connection(); }

// ---- the background ----

void UIModelBG::created() { if (!node->get<UIHideBackWindow>()) node->add<UIHideBackWindow>(); }

void UIModelBG::show(Handle<UIGyroRotaterY> gyro) const {
    const Handle<ShownSprite> seen = background();
    if (!seen) return;
    seen->sprite = sprite();
    if (gyro) gyro->BindTrans(seen->node);
}

void UIModelBG::started() {
    if (windows()) windows()->Enable3DModelCamera(true);
    // The former front window's gyro lets go of the background before the new one is bound, as
    // both would turn the same node.
    if (!bgs.empty() && bgs.back().gyro) bgs.back().gyro->BindTrans({});
    mergeImages();
    bgs.push_back({this, node->get<UIGyroRotaterY>()});
    show(bgs.back().gyro);
}

void UIModelBG::mergeImages() {
    for (const Handle<engine::SpritePicture>& image : childImage) {
        const Handle<ShownSprite> copy = image && windows() ? windows()->stage().AddModelBGChildSprite(*image) : Handle<ShownSprite>();
        if (!copy) continue;
        childRender.push_back(copy);
        // The copy on the stage now stands for the picture. If the picture plays a sequence, the
        // copy gets a follower that takes over its sprites.
        image->setOn(false);
        if (image->node->get<UISequeueImage>()) copy->node->add<UIModelBGEx_SRSequence>()->src = image;
        if (const Handle<UIModelBGPosSync> sync = image->node->get<UIModelBGPosSync>()) sync->target = copy->node;
    }
}

/// All windows share one stage: who is covered leaves it to the one in front.
void UIModelBG::everyFrame() {
    const bool isSeen = !isCovered(*node);
    for (const Handle<ShownSprite>& copy : childRender)
        if (copy && copy->on() != isSeen) copy->setOn(isSeen);
    // Written in each frame, so a sprite that was changed meanwhile arrives, and a window that is
    // uncovered takes the stage back by itself.
    if (const Handle<ShownSprite> seen = background(); isSeen && seen && sprite()) seen->sprite = sprite();
}

void UIModelBG::switchedOn() {
    SpritePicture::switchedOn();
    battle = whenBattleBegins([this] { OnBattleEnter(); });
    for (const Handle<ShownSprite>& copy : childRender) if (copy) copy->setOn(true);
    // childRender is filled only where windows() has given a stage, and this call relies on that.
    if (!childRender.empty()) windows()->Enable3DModelCamera(true);
}
void UIModelBG::switchedOff() {
    SpritePicture::switchedOff();
    battle = {};
    for (const Handle<ShownSprite>& copy : childRender) if (copy) copy->setOn(false);
}

void UIModelBG::ending() {
    const auto own = std::ranges::find(bgs, Handle<UIModelBG>(this), &BGData::bg);
    // No entry is left if a match has begun or started() never ran. The stage's sprite and camera
    // then stay as they are.
    if (own == bgs.end()) return;
    if (own->gyro) own->gyro->Clear();
    bgs.erase(own);
    for (const Handle<ShownSprite>& copy : std::exchange(childRender, {})) if (copy) ResManger::Destroy(copy->node);
    // If windows A and B were opened in this order and B ends, A is shown again. If A ends first,
    // B is simply set once more. Only the last one to go empties the background and switches the
    // camera off.
    if (!bgs.empty()) return bgs.back().bg->show(bgs.back().gyro);
    if (const Handle<ShownSprite> seen = background()) seen->sprite = engine::Asset<engine::Sprite>();
    if (windows()) windows()->Enable3DModelCamera(false);
}

// The list belongs to all windows, so the first one that hears of the match empties it for the
// others too, while the copies are destroyed by their own windows.
void UIModelBG::OnBattleEnter() {
    for (const Handle<ShownSprite>& copy : std::exchange(childRender, {})) if (copy) ResManger::Destroy(copy->node);
    bgs.clear();
    sprite = engine::Asset<engine::Sprite>();
    setOn(false);
}

void UIModelBGEx_SRSequence::everyFrame() {
    const Handle<ShownSprite> host = node->get<ShownSprite>();
    const bool isSeen = src && src->node->active() && !isCovered(*src->node);
    // Only the copy's sprite is switched and not this component, so the check goes on and can show
    // the copy again. It also goes dark when its source is gone.
    host->setOn(isSeen);
    if (!isSeen) return;
    host->sprite = src->sprite();
    src->setOn(false);                                 // whoever plays it has switched it on again
}

void UIModelBGPosSync::switchedOn() { battle = whenBattleBegins([this] { setOn(false); }); }

void UIModelBGPosSync::everyFrame() {
    if (!target || !windows()) return;
    const Handle<engine::Sheet> sheet = engine::sheetOf(*node);
    const Handle<engine::Camera> camera = sheet ? sheet->usedCamera() : Handle<engine::Camera>();
    const vec3 place = node->position(), screen = camera ? camera->toScreen(place) : place;
    // Keeps the target's distance from the stage camera: a target at z 5 and a camera at -10 give
    // a depth of 15. Only its place on the screen follows the picture.
    const float depth = target->position().z - windows()->stage().camera->node->position().z;
    target->setPosition(windows()->ScreenToWorldPointBy3DCamera({screen.x, screen.y, depth}));
}

// ---- a match begins ----

void UIBattleBG::switchedOn() { battle = whenBattleBegins([this] { OnBattleEnter(); }); }

void UIBattleBG::OnBattleEnter() {
    setOn(false);
    ResManger::unloadAllUnused();
    const Handle<engine::Node> picture = ResManger::newGameObject("[BattleBG]", "UIBattleBG, 21");
    picture->setParent(node, engine::Keep::local);
    picture->setIndex(0);
    picture->add<engine::Box>()->fill();
    const Handle<engine::TexturePicture> shown = picture->add<engine::TexturePicture>();
    // With a stage its own picture is used, otherwise a shot of the scene.
    shown->texture = windows()->stage() ? windows()->stage().picture() : windows()->TakeSceneShot(0);
    shown->markAll();
    // The list is emptied before the calls, so each callback runs once, and one that is added
    // during them waits for the next time. The picture is already in place when they run.
    for (const std::function<void()>& then : std::exchange(callbacks, {})) then();
}
